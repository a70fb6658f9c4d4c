// What a menu row, a reward or a message is about: a row of a table, or a number.
#pragma once

#include <cstdint>
#include <span>
#include <string>

#include "library/types/bytes.h"

namespace framework {

class VfDataPack {
public:
    virtual ~VfDataPack() = default;

    virtual const void* Data() const { return nullptr; }  // packs with the same are about the same thing
    virtual std::string Name() const { return ""; }

    // Around the packing and the loading of a game: what several packs share is kept once. There are no packs yet.
    static void BeginSerialize() {}
    static library::Bytes EndSerialize() { return {}; }
    static void BeginDeserialize(std::span<const uint8_t> /*data*/) {}
    static void EndDeserialize() {}
};

}  // namespace framework
