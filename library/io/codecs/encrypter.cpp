#include "library/io/codecs/encrypter.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace library {

namespace {

struct CipherKeys {
    std::mutex mutex;  // saves are written by a worker
    Encrypter::Key current = std::make_shared<const Bytes>(Bytes{0});
    Encrypter::Key stored;
    std::vector<Encrypter::Key> stack;
};

CipherKeys& GetKeys() {
    static CipherKeys* const keys = new CipherKeys;  // workers may outlive the statics
    return *keys;
}

Encrypter::Key Copy(std::span<const int8_t> key) { return std::make_shared<const Bytes>(key.begin(), key.end()); }

void Xor(std::span<uint8_t> data, const uint8_t* key) {
    for (std::size_t i = 0; i < data.size(); ++i) data[i] ^= key[i];
}

}  // namespace

void Encrypter::SetEncryptionKey(Key key) {
    CipherKeys& keys = GetKeys();
    const std::lock_guard lock(keys.mutex);
    keys.current = std::move(key);
    keys.stack.clear();
}

void Encrypter::SetEncryptionKey(std::span<const int8_t> key) { SetEncryptionKey(Copy(key)); }

void Encrypter::PushEncryptionKey(Key key) {
    CipherKeys& keys = GetKeys();
    const std::lock_guard lock(keys.mutex);
    keys.stack.push_back(std::exchange(keys.current, std::move(key)));
}

void Encrypter::PushEncryptionKey(std::span<const int8_t> key) { PushEncryptionKey(Copy(key)); }

void Encrypter::PopEncryptionKey() {
    CipherKeys& keys = GetKeys();
    const std::lock_guard lock(keys.mutex);
    if (keys.stack.empty()) return;
    keys.current = std::move(keys.stack.back());
    keys.stack.pop_back();
}

void Encrypter::BackupKey() {
    CipherKeys& keys = GetKeys();
    const std::lock_guard lock(keys.mutex);
    keys.stored = keys.current;
}

void Encrypter::RestoreKey() {
    CipherKeys& keys = GetKeys();
    const std::lock_guard lock(keys.mutex);
    if (keys.stored) keys.current = keys.stored;
}

void Encrypter::Encode(std::span<uint8_t> data) {
    CipherKeys& keys = GetKeys();
    Key key;
    {
        const std::lock_guard lock(keys.mutex);
        key = keys.current;
    }
    if (!data.empty()) Encode(data, Deref(key));
}

void Encrypter::Encode(std::span<uint8_t> data, std::span<const uint8_t> key) {
    if (data.empty()) return;
    if (key.empty()) ThrowOutOfRange(0, 0);
    // A short key is laid out several times, so that whole stretches are enciphered in wide words.
    std::array<uint8_t, 2048> stretch;
    if (key.size() < stretch.size() && key.size() < data.size()) {
        const std::size_t repeats = stretch.size() / key.size();
        for (std::size_t i = 0; i < repeats; ++i) std::ranges::copy(key, stretch.begin() + i * key.size());
        key = std::span(stretch).first(repeats * key.size());
    }
    for (; data.size() > key.size(); data = data.subspan(key.size())) Xor(data.first(key.size()), key.data());
    Xor(data, key.data());
}

}  // namespace library
