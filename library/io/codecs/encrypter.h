// A repeating XOR key over bytes in memory. Enciphering twice restores them.
#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "library/types/bytes.h"

namespace library {

class Encrypter {
public:
    Encrypter() = delete;

    using Key = std::shared_ptr<const Bytes>;

    // The current key, one for the whole program; until it is set it changes nothing.
    static void SetEncryptionKey(Key key);  // forgets the keys below it
    static void SetEncryptionKey(std::span<const int8_t> key);
    static void PushEncryptionKey(Key key);
    static void PushEncryptionKey(std::span<const int8_t> key);
    static void PopEncryptionKey();
    static void BackupKey();
    static void RestoreKey();

    static void Encode(std::span<uint8_t> data);
    static void Encode(std::span<uint8_t> data, std::span<const uint8_t> key);
    static void Decode(std::span<uint8_t> data) { Encode(data); }
    static void Decode(std::span<uint8_t> data, std::span<const uint8_t> key) { Encode(data, key); }
};

}  // namespace library
