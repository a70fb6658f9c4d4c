/*
 * Starts a piece of work on the device and waits for it: CallStatic gets an object back, asks it
 * isRunning until it says no, sleeping a millisecond in between, and then takes its getResult.
 */
#include "library/native/async_thread.h"

#include "library/io/system/jthread.h"
#include "library/native/plugin_call.h"

namespace library {

std::optional<std::string> AsyncThread::CallStatic(JavaClassRef javaClass, std::string_view methodName,
                                                   const JValues& args) {
    if (!IsAndroidRun()) return std::nullopt;
    const auto work = PluginBase::CallStatic<JavaObjectRef>(javaClass, methodName, args);
    if (!work) return std::nullopt;
    while (PluginBase::Call<bool>(work, "isRunning", {})) JThread::Sleep(1);
    return PluginBase::Call<std::optional<std::string>>(work, "getResult", {});
}

}  // namespace library
