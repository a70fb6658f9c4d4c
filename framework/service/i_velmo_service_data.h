// A part of the service that keeps something in the system save and with each game. Main thread.
#pragma once

#include <span>
#include <string_view>

#include "library/types/bytes.h"

namespace framework {

class IVelmoServiceData {
public:
    virtual ~IVelmoServiceData() = default;

    virtual std::string_view TAG() const = 0;  // under which its bytes are stored
    virtual void Init() {}
    virtual void Finish() {}
    virtual void LoadSystem(std::span<const uint8_t> /*data*/) {}
    virtual library::Bytes WriteSystem() { return {}; }
    virtual void NewGame(bool take) = 0;  // `take`: it carries over from a finished one
    virtual void LoadGame(std::span<const uint8_t> data) = 0;
    virtual library::Bytes WriteGame() = 0;
};

}  // namespace framework
