/*
 * Ends the program on the main thread, whichever thread asks for it, and passes questions about
 * memory to JavaPlugin.
 */
#include "library/types/jruntime.h"

#include <malloc.h>

#include <cstdlib>

#include "engine/system/main_thread.h"
#include "library/io/system/jthread.h"
#include "library/native/java_plugin.h"

namespace library {

JRuntime& JRuntime::GetRuntime() {
    static JRuntime runtime;
    return runtime;
}

void JRuntime::Exit(int32_t status) {
    if (!engine::MainThread::IsCurrent()) {
        engine::MainThread::Post([status] { GetRuntime().Exit(status); });
        // Exit may not return, so another thread unwinds from here while the posted call ends the
        // program.
        throw ThreadAbort{};
    }
    JThread::EndAll();
    std::exit(status);
}

int64_t JRuntime::FreeMemory() { return JavaPlugin::FreeMemory(); }

int64_t JRuntime::TotalMemory() { return JavaPlugin::TotalMemory(); }

void JRuntime::Gc() { malloc_trim(0); }

}  // namespace library
