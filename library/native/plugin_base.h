// Calls to the device's side from any thread. They run on the main thread, one after the other, and the
// caller waits; what fails there is thrown here.
#pragma once

#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/system/main_thread.h"
#include "library/native/device_side.h"

namespace library {

// Runs `work` on the main thread and brings its result back.
template <class Work>
auto OnMainThread(const Work& work) {
    using Result = std::invoke_result_t<Work>;
    if constexpr (std::is_void_v<Result>) {
        engine::MainThread::Call(std::cref(work));
    } else {
        std::optional<Result> result;
        engine::MainThread::Call([&] { result.emplace(work()); });
        return std::move(*result);
    }
}

class PluginBase {
public:
    PluginBase() = delete;

    static void CallStatic(JavaClassRef javaClass, std::string_view methodName, const JValues& args) {
        CallStatic<JValue>(javaClass, methodName, args);
    }
    static void Call(const JavaObjectRef& javaObject, std::string_view methodName, const JValues& args) {
        Call<JValue>(javaObject, methodName, args);
    }

    template <class T>
    static T CallStatic(JavaClassRef javaClass, std::string_view methodName, const JValues& args) {
        return Ask<T>([&] { return GetDeviceSide()->CallStatic(javaClass, methodName, args); });
    }
    template <class T>
    static T Call(const JavaObjectRef& javaObject, std::string_view methodName, const JValues& args) {
        return Ask<T>([&]() -> JValue { return Deref(javaObject).Call(methodName, args); });
    }
    template <class T>
    static T GetStatic(JavaClassRef javaClass, std::string_view fieldName) {
        return Ask<T>([&] { return GetDeviceSide()->GetStatic(javaClass, fieldName); });
    }
    template <class T>
    static T Get(const JavaObjectRef& javaObject, std::string_view fieldName) {
        return Ask<T>([&]() -> JValue { return Deref(javaObject).Get(fieldName); });
    }

private:
    template <class T, class Question>
    static T Ask(const Question& question) {
        return JResult<T>::Take(OnMainThread(question));
    }
};

}  // namespace library
