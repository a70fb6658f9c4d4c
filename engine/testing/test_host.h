// A whole host of doubles for the life of a test. Any member of `host` may be replaced; the settings lie
// in its files. `loop` makes frames without a pause, and PumpFrame works.
#pragma once

#include "engine/frame_loop.h"
#include "engine/host.h"
#include "engine/testing/doubles.h"
#include "engine/testing/recording_dialogs.h"
#include "engine/testing/recording_fonts.h"
#include "engine/testing/recording_gpu.h"

namespace engine {

class TestHost {
public:
    explicit TestHost(int width = 1280, int height = 720);
    ~TestHost();
    TestHost(const TestHost&) = delete;
    TestHost& operator=(const TestHost&) = delete;

    Host host;

    // The doubles it starts with. Don't use one that was replaced.
    RecordingGpu& gpu;
    TestClock& clock;
    TestScreen& screen;
    MemoryFiles& files;
    MemoryAssets& assets;
    RecordingFonts& fonts;
    SilentSound& sound;
    OfflineNetwork& network;
    RecordingDialogs& dialogs;

    FrameLoop loop;

private:
    Host* before_ = nullptr;
};

}  // namespace engine
