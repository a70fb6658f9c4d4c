// What the list of saves says of a slot. It is kept in the system save, so that no game has to be read for it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "library/types/bytes.h"

namespace game {

class GameCalender;

struct SaveInfo {
    static SaveInfo Of(int32_t slot, const GameCalender& date, std::string name, int64_t money);
    static SaveInfo OfCurrentPlay(int32_t slot);
    static std::optional<SaveInfo> Load(int32_t slot);  // none: the slot is empty
    library::Bytes ToBytes() const;

    int32_t Year() const { return static_cast<int32_t>(date_ / YEAR); }
    int32_t Month() const { return static_cast<int32_t>(date_ % YEAR / MONTH); }
    int32_t Week() const { return static_cast<int32_t>(date_ % MONTH); }

    static constexpr int64_t YEAR = 1000000, MONTH = 10000;  // in date_

    int32_t id_ = 0;  // the slot
    int64_t date_ = 0;
    std::string name_;  // of the capital
    int64_t money_ = 0;
};

}  // namespace game
