// Pictures of the screen in other sizes, for the shops' pages and to share. A worker goes through the sizes;
// everything that touches the screen runs on the main thread.
#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "engine/gpu/picture_codec.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/nexa_util.h"
#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

// TakePicture waits this long twice, before it sets the aspect ratio and again after it, so each
// picture takes at least 20 counted frames.
constexpr int32_t SETTLE_FRAMES = 10;  // that a new aspect ratio needs

struct Shot {
    // ReadShot leaves both sides at 0 or makes both positive. SavePicture tests the width alone to
    // choose between the whole screen and a cut of the view.
    int32_t width = 0, height = 0;  // 0: as the view is
    std::string suffix;
};

// "1280:720,_switch"; each part may be missing.
Shot ReadShot(std::string_view entry) {
    const std::vector<std::string> parts = SplitAll(entry, ",");
    Shot shot;
    if (const std::string size(Trim(parts[0])); !size.empty()) {
        const std::vector<std::string> sides = SplitAll(size, ":");
        shot.width = JInteger::ParseInt(Trim(At(sides, 0)));
        shot.height = JInteger::ParseInt(Trim(At(sides, 1)));
        // This leaves TakePicture and ends the whole series in the worker's catch, unlike an error
        // while saving, which costs one picture.
        if (shot.width <= 0 || shot.height <= 0) throw FormatError("no size of a picture: " + size);
    }
    if (parts.size() > 1) shot.suffix = Trim(parts[1]);
    return shot;
}

FormManagerBase::CaptureTables GetShopTables() {
    const engine::Screen& screen = *engine::GetHost().screen;
    if (screen.Width() == 1280 && screen.Height() == 720) return {"1280:720,_1280_720_switch"};
    if (screen.Width() == 1920 && screen.Height() == 1080) return {"1920:1080,_1920_1080_androidLand"};
    if (Config::LANDSCAPE_GAME) return {"2796:1290,_i67", "2208:1242,_i55", "2732:2048,_iPro"};
    return {"1290:2796,_i67", "1242:2208,_i55", "2048:2732,_iPro"};
}

std::shared_ptr<Image> ReadScreen() {
    const engine::Host& host = engine::GetHost();
    // The pixels are read back from the GPU, so this must run on the main thread once a frame has
    // been painted.
    const engine::PixelArea area = {0, 0, host.screen->Width(), host.screen->Height()};
    return Image::Load(engine::EncodePngUpwards(area.width, area.height, host.gpu->ReadPixels(0, area)),
                       Image::Format::ARGB32, Image::Filter::Trilinear);
}

// The picture keeps its width; what is missing below becomes black.
std::shared_ptr<Image> FitToSize(std::shared_ptr<Image> image, const Shot& shot) {
    // The height that the screen's width needs for the wanted ratio. A screen 1280 wide and a shot
    // of 1920:1080 give 1280 * 1080 / 1920 = 720. The 0.1 keeps a quotient that falls just short
    // of a whole number from losing a row.
    const int32_t width = image->GetWidth(),
                  height = ToInt(static_cast<double>(width) * shot.height / shot.width + 0.1);
    // A picture that is too high needs no new image: Resize below reads only the first rows. Of
    // 1280 by 800 with a height of 720, the lowest 80 rows are left out.
    if (image->GetHeight() < height) {
        const auto padded = Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Trilinear);
        padded->Clear(0xFF000000);
        padded->SetARGBPixels(0, 0, width, image->GetHeight(), image->GetARGBPixels(0, 0, width, image->GetHeight()));
        image = padded;
    }
    image->Resize(shot.width, shot.height, 0, 0, width, height);
    return image;
}

std::shared_ptr<Image> CutOutView(std::shared_ptr<Image> image, const SurfaceBase& view) {
    const float scale = IApplication::GetCurrentApp().GetScaleRatio();
    // The view's last row is not read, and the result loses one more. At a scale of 150, a view of
    // 960 by 541 becomes 640 by 359: 960 * 100 / 150 is 640, and 540 * 100 / 150 less one is 359.
    const int32_t height = view.GetHeight() - 1;
    image->Resize(ToInt(static_cast<float>(view.GetWidth()) * 100 / scale + 0.1f),
                  ToInt(static_cast<float>(height) * 100 / scale - 1 + 0.1f), view.GetX(), view.GetY(), view.GetWidth(),
                  height);
    return image;
}

// The file's name; empty when it could not be saved.
std::string SavePicture(const SurfaceBase& view, const Shot& shot, bool to_tmp) {
    const std::shared_ptr<Image> image =
        shot.width > 0 ? FitToSize(ReadScreen(), shot) : CutOutView(ReadScreen(), view);
    const std::string name = "{date}_gm" + StringUtil::Format(Config::PID, 3, U'0', false) + shot.suffix + ".png";
    const Bytes png = NexaUtil::EncodeToPNG(*image->GetImage());
    // Stays empty unless the plugin fills it in; Capture2 then leaves the picture out of its list.
    std::string saved;
    if (to_tmp) {
        VelmoPlugin::SaveToTmpCaptureDirectory(name, png, &saved);
    } else {
        VelmoPlugin::SaveToSd(name, png, &saved);
    }
    return saved;
}

}  // namespace

// What the capture changes, and how it was before.
struct FormManagerBase::Capturing {
    // Capture2 fills these by position, so their order must match its initialiser. The worker
    // carries its own copy to EndCapture.
    bool paused, advertises, fullscreen;
};

// Goes on in Capture2 once the permission is granted; when it is refused, nothing changes and the
// method is not called. The answer keeps the view alive but holds the manager as a bare pointer,
// so the manager must outlive it.
void FormManagerBase::Capture(SurfaceBase& view, std::optional<CaptureTables> captureTables, OnCaptureCompleted method,
                              bool saveToTmpDirectory, bool fullscreen) {
    const auto answer = [=, this, view = view.shared_from_this()](bool permitted) {
        if (permitted) Capture2(*view, captureTables, method, saveToTmpDirectory, fullscreen);
        return false;
    };
    IApplication::GetCurrentApp().RequestPermission(IApplication::Permissions::WRITE_EXTERNAL_STORAGE, "", false,
                                                    answer);
}

void FormManagerBase::Capture2(SurfaceBase& view, std::optional<CaptureTables> captureTables, OnCaptureCompleted method,
                               bool saveToTmpDirectory, bool fullscreen) {
    // A second request is dropped, and its method is not called.
    if (capturing_) return;  // one at a time
    Canvas& canvas = Canvas::GetInstance();
    // Must be read before the lines below change all three.
    const Capturing before = {pause_, Config::ADMOB_ENABLE, canvas.IsFullscreen()};
    // Forms get no updates while paused, but painting goes on, and the pictures depend on that.
    SetPause(true);
    if (Config::NEXA_EDITOR) Config::ADMOB_ENABLE = false;
    if (fullscreen) canvas.Fullscreen(true);
    capturing_ = true;
    const CaptureTables tables = captureTables ? *captureTables : GetShopTables();
    // TakePicture sleeps until frames have passed and one has been painted. On the main thread it
    // would hold up the very frames it waits for.
    JThread([=, this, view = view.shared_from_this()] {
        std::vector<std::string> files;
        std::string failure;
        try {
            for (const std::string& entry : tables) {
                if (std::string file = TakePicture(*view, entry, saveToTmpDirectory); !file.empty())
                    files.push_back(file);
            }
        } catch (const std::exception& error) { failure = Log::GetThrowableText(error); }
        // The state is restored before the method or the message, so whoever is told finds the
        // capture over. The lambda refers to locals of the worker, so it must have run before the
        // worker goes on.
        engine::MainThread::Call([&] { EndCapture(before); });
        if (!failure.empty()) {
            VelmoPlugin::ShowToast(failure, 0);
        } else if (method) {
            // Runs on the worker thread, not on the main thread. After a failure it is not called,
            // even if some files were saved.
            method(files);
        }
    }).Start();
}

void FormManagerBase::CaptureWithoutAdvertisement(SurfaceBase& view) {
    JThread([this, view = view.shared_from_this()] {
        const auto advertise = [](bool enable) {
            IApplication::RunOnUiThread([&] {
                Config::ADMOB_ENABLE = enable;
                Canvas::GetInstance().UpdateAdMobView();
            });
        };
        advertise(false);
        IApplication::RunOnUiThread([&] { Capture(*view, std::nullopt, nullptr, false, true); });
        while (IsCapturing()) JThread::Sleep(1);
        // Capture2 noted the advertisements as off, so EndCapture leaves them off. They come back
        // here.
        advertise(true);
    }).Start();
}

std::string FormManagerBase::TakePicture(const SurfaceBase& view, const std::string& entry, bool to_tmp) {
    const Shot shot = ReadShot(entry);
    WaitFrames(SETTLE_FRAMES);
    // An entry without a size keeps the ratio that an earlier entry has set.
    if (shot.width > 0) {
        IApplication::RunOnUiThread([&] { Canvas::GetInstance().SetAspectRatio(shot.width, shot.height); });
    }
    WaitFrames(SETTLE_FRAMES);

    // Shared by the worker and the method that runs after painting. The flag is set last, so the
    // worker reads the name only when it is complete.
    struct Answer {
        std::string file;
        std::atomic<bool> is_there = false;
    };
    const auto answer = std::make_shared<Answer>();
    IApplication::RunOnUiThread([&] {
        // There is one place for such a method, which is enough because capturing_ lets one series
        // run at a time. It is set on the main thread, where Paint takes it out.
        afterPaint_ = [=, view = view.shared_from_this()] {
            try {
                answer->file = SavePicture(*view, shot, to_tmp);
            } catch (const std::exception& error) { Log::Info("Capture", error); }  // the others may succeed
            // Set after a failure too, or the worker would wait for ever; the name is then empty.
            answer->is_there = true;
        };
    });
    while (!answer->is_there) JThread::Sleep(1);
    return answer->file;
}

void FormManagerBase::WaitFrames(int32_t frames) {
    const auto now = [] { return IApplication::RunOnUiThread([] { return IApplication::TotalFrames(); }); };
    // With 500 frames counted at the start and 10 to wait, this ends once the count reaches 510.
    for (const int32_t end = now() + frames; now() < end;) JThread::Sleep(1);
}

void FormManagerBase::EndCapture(const Capturing& before) {
    capturing_ = false;
    Config::ADMOB_ENABLE = before.advertises;
    Canvas::GetInstance().Fullscreen(before.fullscreen);
    // Puts the earlier pause back instead of clearing it, so a game that was already paused stays
    // so.
    SetPause(before.paused);
}

}  // namespace library
