// The host runs a program frame by frame and lends it the device. The library's application object is
// such a program; everything above talks to the device only through GetHost().
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

#include "engine/system/clock.h"
#include "engine/dialogs/dialogs.h"
#include "engine/system/files.h"
#include "engine/text/fonts.h"
#include "engine/gpu/gpu.h"
#include "engine/dialogs/gui.h"
#include "engine/input/input.h"
#include "engine/system/main_thread.h"
#include "engine/system/network.h"
#include "engine/options.h"
#include "engine/system/preferences.h"
#include "engine/screen.h"
#include "engine/sound/sound.h"

namespace engine {

// An error that leaves one of these is logged, and the loop goes on.
class Program {
public:
    virtual ~Program() = default;
    virtual void OnCreate() {}  // once, the window exists
    virtual void OnStart() {}   // once, before the first frame
    // Each frame, in this order:
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnInput() {}  // only when a touch changed
    virtual void OnDraw() {}   // exactly once
    // Between frames:
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnPause(bool /*paused*/) {}               // minimised or hidden
    virtual bool MayClose() { return true; }               // the player closes the window; false: he is asked first
    virtual void OnQuit() {}                               // once, no frame follows; see MainThread::Close
    virtual int GetTargetFrameRate() const { return 20; }  // read again each frame
    virtual bool KeepsPicture() const { return false; }    // OnDraw will draw nothing: the last picture stays
};

class FrameLoop;

struct Host {
    Options options;
    Locale locale;
    std::unique_ptr<Clock> clock;
    std::unique_ptr<Files> files;
    std::unique_ptr<FolderLock> files_lock;
    std::unique_ptr<Assets> assets;
    std::unique_ptr<Preferences> preferences;
    std::unique_ptr<Screen> screen;
    std::unique_ptr<Gpu> gpu;
    std::unique_ptr<Fonts> fonts;
    std::unique_ptr<Sound> sound;
    std::unique_ptr<Network> network;
    std::unique_ptr<Dialogs> dialogs;
    Input input;         // for the program
    Input dialog_input;  // what the player does while a dialog holds the program up
    Gui gui;
    uint64_t seed = 0;                         // every source of chance begins from it
    std::atomic<uint64_t> chance_sources = 0;  // begun so far
    int64_t frame = 0;                         // drawn so far
    bool quit_requested = false;
    std::atomic<bool> has_failed = false;  // the program could not go on: it ends with a code other than 0
    FrameLoop* loop = nullptr;
};

// Throws std::logic_error while no host runs. Tests install their own (engine/testing/test_host.h).
Host& GetHost();
bool HasHost();

// Null while no host runs. For what may be cleaned up after the end of the program.
Host* FindHost();

// Becomes the host of GetHost; null for none. Returns the one before.
Host* InstallHost(Host* host);

// For what holds up the main thread, such as a question to the player: takes input, runs main-thread
// tasks, shows the program's last picture with the dialogs above it and waits until the next frame is
// due. None of the program's callbacks is called meanwhile. Call it until the answer is there, or until
// the program is to quit.
void PumpFrame();

// Runs the program until it asks to quit or the window is closed. Returns the exit code.
int Run(Program& program, const Options& options);

}  // namespace engine
