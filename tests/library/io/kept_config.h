// Puts every setting back at the end of a test.
#pragma once

#include <vector>

#include "library/io/config.h"

namespace library {

class KeptConfig {
public:
    KeptConfig() = default;
    KeptConfig(const KeptConfig&) = delete;
    KeptConfig& operator=(const KeptConfig&) = delete;
    ~KeptConfig() {
        for (const ConfigValue& setting : settings_) Config::Set(setting.name, setting.value);
    }

private:
    const std::vector<ConfigValue> settings_ = {
#define KEPT_SETTING(type, name, value) {#name, Config::name},
        LIBRARY_CONFIG_KEYS(KEPT_SETTING)
#undef KEPT_SETTING
    };
};

}  // namespace library
