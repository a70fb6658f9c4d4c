#include "library/io/log.h"

#include <algorithm>
#include <mutex>
#include <typeinfo>

#include "engine/host.h"
#include "engine/system/log.h"
#include "engine/system/swallowed_errors.h"
#include "library/graphics/image.h"
#include "library/graphics/material.h"
#include "library/io/config.h"
#include "library/types/class_name.h"
#include "library/types/errors.h"

namespace library {

namespace {

// Never freed: threads may log until the end.
struct Listener {
    std::mutex mutex;
    std::shared_ptr<LogListener> listener;
};

Listener& TheListener() {
    static Listener* const listener = new Listener;
    return *listener;
}

void Tell(const std::string& line) {
    std::shared_ptr<LogListener> listener;
    {
        const std::lock_guard lock(TheListener().mutex);
        listener = TheListener().listener;
    }
    if (listener) listener->OnRecvLog(line);
}

std::string NameOf(const std::exception& error) {
    const auto* own = dynamic_cast<const library::Error*>(&error);
    return own ? own->Name() : ClassName(typeid(error));
}

std::string Describe(const std::exception& error) { return NameOf(error) + ": " + error.what(); }

void CutEnd(std::string& text, std::string_view end) {
    if (text.ends_with(end)) text.resize(text.size() - end.size());
}

std::string NameOf(const Image* image) {
    return image && !image->GetName().empty() ? image->GetName() : std::string("unknown");
}

struct DrawLog {
    Log::DrawCalls calls;
    std::vector<Log::MeshLog> meshes;
};

DrawLog& TheDrawLog() {
    static DrawLog log;
    return log;
}

}  // namespace

std::string Log::Info(std::string_view text) {
    if (!text.empty()) Print(text);
    return std::string(text);
}

std::string Log::Info(std::string_view text, const std::exception& error) {
    std::string line = Info(GetThrowableLog(text, error));
    DebugLog(error);
    return line;
}

std::string Log::Info(const std::exception& error) {
    DebugLog(error);
    return {};
}

std::string Log::Error(std::string_view text) {
    std::string line = Info(text);
    Tell(line);
    return line;
}

std::string Log::Error(std::string_view text, const std::exception& error) {
    std::string line = Info(text, error);
    Tell(line);
    return line;
}

std::string Log::Error(const std::exception& error) {
    DebugLog(error);
    Tell(Describe(error));
    return {};
}

void Log::Print(std::string_view text) {
    if (Config::PRINT) engine::LogLine(text);
}

void Log::Println(std::string_view text) { Print(text); }

void Log::DebugLog(std::string_view text) { engine::LogLine(text); }

void Log::DebugLog(const std::exception& error) {
    if (Config::PRINT) engine::LogLine(Describe(error));
}

std::string Log::GetThrowableName(const std::exception& error) {
    std::string name = NameOf(error);
    CutEnd(name, "Exception");
    CutEnd(name, "Error");
    return name;
}

void Log::Swallowed(std::string_view where, const std::exception& error) {
    Swallowed(std::string(where) + ": " + GetThrowableText(error));
}

void Log::Swallowed(std::string_view text) { engine::SwallowedErrors::Report(std::string(text)); }

std::string Log::GetThrowableLog(std::string_view text, const std::exception& error) {
    std::string line = GetThrowableName(error);
    if (!text.empty()) line.append(":").append(text);
    return line;
}

std::string Log::GetThrowableText(const std::exception& error) {
    const std::string name = GetThrowableName(error);
    return (name.empty() ? "" : name + ": ") + error.what();
}

void Log::SetListener(std::shared_ptr<LogListener> listener) {
    const std::lock_guard lock(TheListener().mutex);
    TheListener().listener.swap(listener);
}

void Log::Write(std::string_view text) {
    engine::MainThread::Call([text] {
        engine::Preferences& preferences = *engine::GetHost().preferences;
        std::string log = preferences.GetString(PREF_LOG).append(text);
        if (!text.ends_with('\n')) log += '\n';
        preferences.Set(PREF_LOG, std::move(log));
        preferences.Save();
    });
    Info(text);
}

std::string Log::Read() {
    std::string log;
    engine::MainThread::Call([&log] { log = engine::GetHost().preferences->GetString(PREF_LOG); });
    return log;
}

void Log::Delete() {
    engine::MainThread::Call([] {
        engine::GetHost().preferences->Delete(PREF_LOG);
        engine::GetHost().preferences->Save();
    });
}

void Log::StartLogDrawCall() {
    TheDrawLog().calls.clear();
    IsLoggingDrawCall = true;
}

const Log::DrawCalls& Log::EndLogDrawCall() {
    IsLoggingDrawCall = false;
    return TheDrawLog().calls;
}

void Log::AddLogDrawCall(std::string_view name, int32_t count) {
    DrawCalls& calls = TheDrawLog().calls;
    const auto known = std::find_if(calls.begin(), calls.end(), [&](const auto& call) { return call.first == name; });
    if (known != calls.end()) {
        known->second += count;
    } else {
        calls.emplace_back(name, count);
    }
}

void Log::AddLogDrawCall(const Image* image, int32_t count) { AddLogDrawCall(NameOf(image), count); }

void Log::AddLogDrawCall(const Material* material, int32_t count) {
    if (!material) {
        AddLogDrawCall("null", count);
        return;
    }
    std::string name = std::to_string(material->GetRenderQueue()) + " " + material->GetShader().name;
    if (material->HasImage()) name += " : " + NameOf(material->GetImage().get());
    AddLogDrawCall(name, count);
}

void Log::StartLogMesh() {
    TheDrawLog().meshes.clear();
    IsLoggingMesh = true;
}

void Log::AddLogMesh(const Image* image, float x, float y, float z) {
    TheDrawLog().meshes.push_back({NameOf(image), x, y, z});
}

const std::vector<Log::MeshLog>& Log::EndLogMesh() {
    IsLoggingMesh = false;
    return TheDrawLog().meshes;
}

}  // namespace library
