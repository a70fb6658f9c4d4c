// The running program.
#pragma once

#include <cstdint>

namespace library {

class JRuntime {
public:
    static JRuntime& GetRuntime();

    [[noreturn]] void Exit(int32_t status);  // ends the workers first, on the main thread
    int64_t FreeMemory();                    // bytes
    int64_t TotalMemory();
    void Gc();  // gives memory that is free back to the device
};

}  // namespace library
