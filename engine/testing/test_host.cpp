/*
 * Fills a Host with doubles, keeps a typed reference to each, and makes it the installed host
 * until the destructor puts back the one before. The doubles go in ahead of `loop`, which is built
 * on that host; preferences and options follow in the body.
 */
#include "engine/testing/test_host.h"

#include <memory>

namespace engine {

namespace {

template <class Double, class Interface>
Double& Install(std::unique_ptr<Interface>& member) {
    auto owned = std::make_unique<Double>();
    // Taken before the move, which leaves `owned` null.
    Double& reference = *owned;
    member = std::move(owned);
    return reference;
}

}  // namespace

TestHost::TestHost(int width, int height)
    : gpu(Install<RecordingGpu>(host.gpu)),
      clock(Install<TestClock>(host.clock)),
      screen(Install<TestScreen>(host.screen)),
      files(Install<MemoryFiles>(host.files)),
      assets(Install<MemoryAssets>(host.assets)),
      fonts(Install<RecordingFonts>(host.fonts)),
      sound(Install<SilentSound>(host.sound)),
      network(Install<OfflineNetwork>(host.network)),
      dialogs(Install<RecordingDialogs>(host.dialogs)),
      loop(host) {
    host.preferences = std::make_unique<Preferences>(files, "preferences");
    screen.SetSize(width, height);
    host.options.width = width;
    host.options.height = height;
    host.options.headless = true;
    host.options.fixed_clock = true;
    host.seed = 1;
    before_ = InstallHost(&host);
    MainThread::Adopt();
}

TestHost::~TestHost() {
    MainThread::Close();
    // Hosts that overlap must therefore end in the reverse order of their making.
    InstallHost(before_);
}

}  // namespace engine
