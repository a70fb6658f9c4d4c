// Stores of other devices, which have nothing here.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/io/streams/data_stream.h"
#include "library/types/bytes.h"

namespace library {

// The scratch pad of the old phones.
class ScratchPad {
public:
    // No object can be made; the static functions are the whole interface, and they answer as a
    // store without content.
    ScratchPad() = delete;

    // The stream functions return null, so a caller has to test the pointer before reading or
    // writing.
    static std::unique_ptr<DataInputStream> OpenDataInputStream(int32_t, int32_t, int32_t) { return nullptr; }
    static std::unique_ptr<DataOutputStream> OpenDataOutputStream(int32_t, int32_t, int32_t) { return nullptr; }
    static std::unique_ptr<InputStream> Open(int32_t, int32_t, int32_t, int32_t) { return nullptr; }
    static std::optional<Bytes> ReadByteArray(int32_t, int32_t, int32_t) { return std::nullopt; }
    // Unlike ReadByteArray, the number readers cannot report absence: their 0 looks the same as a
    // stored 0.
    static int32_t ReadInt(int32_t, int32_t) { return 0; }
    static int64_t ReadLong(int32_t, int32_t) { return 0; }
    static int32_t GetSPSize(int32_t) { return 0; }
    // The data is dropped without an error, and a later ReadByteArray still returns nothing.
    static void WriteByteArray(int32_t, int32_t, std::span<const uint8_t>) {}
    static void WriteInt(int32_t, int32_t, int32_t) {}
    static void WriteLong(int32_t, int32_t, int64_t) {}
};

// The save store of a console.
class XGameSaveManager {
public:
    XGameSaveManager() = delete;

    // Stands in for the second name when a caller of Read, Delete, Exists or GetSize gives only
    // one.
    static constexpr std::string_view DEFAULT_BLOB_NAME = "data";

    static void Initialize() {}
    // Resuming repeats the initialization, so code put into Initialize would run on each resume
    // too.
    static void OnResume() { Initialize(); }
    static void OnSuspend() {}
    static void Write(std::string_view, std::span<const uint8_t>) {}
    static void Write(std::string_view, std::string_view, std::span<const uint8_t>) {}
    // No value, false from Exists and −1 from GetSize agree with each other, and match what
    // Storage answers for a missing file.
    static std::optional<Bytes> Read(std::string_view, std::string_view = DEFAULT_BLOB_NAME) { return std::nullopt; }
    static void Delete(std::string_view, std::string_view = DEFAULT_BLOB_NAME) {}
    static bool Exists(std::string_view, std::string_view = DEFAULT_BLOB_NAME) { return false; }
    static int32_t GetSize(std::string_view, std::string_view = DEFAULT_BLOB_NAME) { return -1; }
    static std::vector<std::string> GetFiles() { return {}; }
    static void CheckUpdateProviderHandle() {}
    static void CloseGameSaveHandles() {}
};

}  // namespace library
