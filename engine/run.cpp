/*
 * Builds the engine's parts from the options, runs the program with them and takes them down
 * again. Run installs an empty Host and lets Furnish fill it, each part before those made from it;
 * then the frame loop drives the program. A std::exception on the way is logged and becomes exit
 * code 1.
 */
#include <climits>
#include <csignal>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <random>
#include <stdexcept>

#include <malloc.h>
#include <unistd.h>

#include "engine/frame_loop.h"
#include "engine/text/freetype_fonts.h"
#include "engine/gpu/gl_gpu.h"
#include "engine/headless_screen.h"
#include "engine/host.h"
#include "engine/system/lockstep.h"
#include "engine/system/log.h"
#include "engine/sound/mixer.h"
#include "engine/dialogs/panel_dialogs.h"
#include "engine/sdl_screen.h"
#include "engine/system/swallowed_errors.h"

namespace engine {

namespace {

// XDG_DATA_HOME counts only as an absolute path, as the XDG rules ask; an empty or relative one
// falls through to HOME. Without HOME the folder lies below the current one.
std::string DataFolder(const Options& options) {
    if (!options.data_folder.empty()) return options.data_folder;
    if (const char* shared = std::getenv("XDG_DATA_HOME"); shared && shared[0] == '/')
        return std::string(shared) + "/miyako";
    const char* const home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/miyako";
}

std::string AssetsFolder(const Options& options) {
    if (!options.assets_folder.empty()) return options.assets_folder;
    char program[PATH_MAX];
    // readlink writes no closing zero, so the length must bound the string. /opt/town/game gives
    // /opt/town/assets. On failure the path is empty, rfind gives npos, npos + 1 wraps to 0, and
    // "assets" in the current folder remains.
    const ssize_t length = readlink("/proc/self/exe", program, sizeof program);
    const std::string path(program, length > 0 ? static_cast<std::size_t>(length) : 0);
    return path.substr(0, path.rfind('/') + 1) + "assets";
}

InputSteps ReadSteps(const std::string& file) {
    if (file.empty()) return {};
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error("Cannot read the input file " + file + ".");
    return InputSteps(std::string(std::istreambuf_iterator<char>(stream), {}));
}

uint64_t NewSeed() {
    std::random_device chance;
    const uint64_t high = chance();
    // The lowest bit is set so that the seed is never 0, which in Options stands for a new one.
    return high << 32 | chance() | 1;
}

std::unique_ptr<SdlScreen> OpenWindow(const Options& options, Assets& assets) {
    auto window = std::make_unique<SdlScreen>(options.width, options.height, "Miyako");
    if (const auto file = assets.Read("icon.png")) {
        if (std::optional<Pixels> icon = DecodePicture(*file)) window->SetIcon(std::move(*icon));
    }
    return window;
}

// Pictures come and go by the megabyte. What is freed must return to the system, and not leave holes between the rest.
void KeepMemorySmall() {
    constexpr int LARGE = 128 * 1024;  // bytes; left alone, the limit grows with the largest that was ever freed
    // Setting these limits stops glibc from adapting them. Larger blocks are then mapped on their
    // own and go back to the system as soon as they are freed.
    mallopt(M_MMAP_THRESHOLD, LARGE);
    mallopt(M_TRIM_THRESHOLD, LARGE);
}

// A terminal that is closed ends the program as a logout does: the town is saved.
void HearHangUp() {
    // nohup starts a program with SIGHUP ignored. signal returns that earlier state, and it is put
    // back so that the program outlives its terminal.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// The order matters: preferences come out of files, the locale out of preferences, the icon and
// the sounds out of assets, and the GPU draws with the context that the window brings.
// CreateDialogs gets the whole host and so comes last.
void Furnish(Host& host, const Options& options) {
    host.options = options;
    host.seed = options.seed != 0 ? options.seed : NewSeed();
    if (options.fixed_clock) {
        host.clock = std::make_unique<FixedClock>();
    } else {
        host.clock = std::make_unique<RealClock>();
    }
    host.files = OpenFiles(DataFolder(options));
    host.files_lock = std::make_unique<FolderLock>(host.files->Folder());
    host.assets = OpenAssets(AssetsFolder(options));
    host.preferences = std::make_unique<Preferences>(*host.files, "preferences");
    host.locale = options.language.empty() ? ReadLocale(*host.preferences) : Locale::Of(options.language);
    const bool has_zone = !host.preferences->GetString("host.time_zone", "").empty();
    if (!options.fixed_clock && !has_zone) TakeMachinesZone(host.locale);
    if (options.headless) {
        host.screen = std::make_unique<HeadlessScreen>(options.width, options.height);
        host.network = CreateOfflineNetwork();
    } else {
        host.screen = OpenWindow(options, *host.assets);
        host.network = CreateNetwork();
    }
    auto gpu = std::make_unique<GlGpu>(!options.headless);
    gpu->SetPainting(!options.unpainted);
    host.gpu = std::move(gpu);
    host.fonts = CreateFonts(*host.gpu);
    host.sound = CreateSound(*host.assets, *host.clock, !options.headless);
    host.dialogs = CreateDialogs(host);
}

}  // namespace

int Run(Program& program, const Options& options) {
    KeepMemorySmall();
    HearHangUp();
    Host host;
    MainThread::Adopt();
    InstallHost(&host);
    int exit_code = 0;
    try {
        // Read first, so that a missing input file is reported before a window opens.
        InputSteps steps = ReadSteps(options.input_file);
        Furnish(host, options);
        if (options.fixed_clock) Lockstep::Start();
        FrameLoop loop(host, std::move(steps));
        loop.Run(program);
        host.preferences->Save();  // what was set since the last time
        if (loop.HasFailedShots() || host.has_failed) exit_code = 1;
        if (options.headless && SwallowedErrors::Count() > 0) exit_code = 1;
    } catch (const std::exception& error) {
        LogLine(error.what());
        exit_code = 1;
    }
    MainThread::Close();
    // Withdrawn before host is destroyed on return; otherwise the installed pointer would outlive
    // it.
    InstallHost(nullptr);
    return exit_code;
}

}  // namespace engine
