// What the program tells its developer. Lines are written only while Config::PRINT is set. Any thread;
// the drawing counters belong to the main thread.
#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace library {

class Image;
class Material;

class LogListener {
public:
    virtual ~LogListener() = default;
    virtual void OnRecvLog(const std::string& log) = 0;
};

class Log {
public:
    Log() = delete;

    static constexpr std::string_view PREF_LOG = "@PREF_LOG";

    // These return the line, "Io:the text" when there is an error.
    static std::string Info(std::string_view text);
    static std::string Info(std::string_view text, const std::exception& error);
    static std::string Info(const std::exception& error);  // the empty text
    // The same, and the listener hears of it.
    static std::string Error(std::string_view text);
    static std::string Error(std::string_view text, const std::exception& error);
    static std::string Error(const std::exception& error);

    // For whoever catches an error that should not have happened, or misses a picture or a sound, and goes on.
    // It is written whatever Config::PRINT says, and fails tests and headless runs: see engine::SwallowedErrors.
    static void Swallowed(std::string_view where, const std::exception& error);
    static void Swallowed(std::string_view text);

    static void Print(std::string_view text);
    static void Println(std::string_view text);
    static void DebugLog(std::string_view text);  // whatever Config::PRINT says
    static void DebugLog(const std::exception& error);

    // The class of the error without its ending: "EOF" of an EOFException.
    static std::string GetThrowableName(const std::exception& error);
    static std::string GetThrowableLog(std::string_view text, const std::exception& error);
    static std::string GetThrowableText(const std::exception& error);  // all of it: "EOF: the data ends too early"

    static void SetListener(std::shared_ptr<LogListener> listener);  // none removes it

    // A log that stays on the device, a line for each Write.
    static void Write(std::string_view text);
    static std::string Read();
    static void Delete();

    // What is drawn, by name, while a measurement runs. The drawing layer tests the flags first.
    using DrawCalls = std::vector<std::pair<std::string, int32_t>>;  // in the order of their first call
    struct MeshLog {
        std::string Image;
        float X = 0, Y = 0, Z = 0;
    };
    static inline bool IsLoggingDrawCall = false;
    static inline bool IsLoggingMesh = false;

    static void StartLogDrawCall();
    static const DrawCalls& EndLogDrawCall();
    static void AddLogDrawCall(std::string_view name, int32_t count);
    static void AddLogDrawCall(const Image* image, int32_t count);
    static void AddLogDrawCall(const Material* material, int32_t count);
    static void StartLogMesh();
    static void AddLogMesh(const Image* image, float x, float y, float z);
    static const std::vector<MeshLog>& EndLogMesh();
};

}  // namespace library
