/*
 * Opens the share chooser with a text, a link and perhaps a picture. ShareScreenshot2 asks the
 * registered capture function for a picture and passes the resulting path to Share, which waits on
 * a thread of its own until the file exists. SetCapture must therefore have been called before
 * ShareScreenshot2.
 */
#include "library/io/sns_share_util.h"

#include <utility>

#include "engine/host.h"
#include "library/io/jthread.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"

namespace library {

namespace {

constexpr int64_t FRAME = 50;  // milliseconds

SNSShareUtil::Capture& TheCapture() {
    static SNSShareUtil::Capture capture;
    return capture;
}

std::string Translate(std::string_view text) {
    // Empty text skips the language lookup.
    return text.empty() ? "" : StringUtil::Replace(Language::LT(text), "<br>", "\n");
}

}  // namespace

void SNSShareUtil::ShareText(std::string_view text, const std::string& url) { Share(Translate(text), url, ""); }

void SNSShareUtil::Share(const std::string& text, const std::string& url, const std::string& imagePath) {
    if (imagePath.empty()) {
        VelmoPlugin::ShowShareChooser(text, url, "");
        return;
    }
    // Captured by copy, because the caller's strings may be gone while the thread still waits.
    JThread([=] {
        while (!VelmoPlugin::FileExists(imagePath)) JThread::Sleep(FRAME);
        JThread::Sleep(FRAME);
        VelmoPlugin::ShowShareChooser(text, url, imagePath);
    }).Start();
}

void SNSShareUtil::ShareScreenshot2(std::string_view text, const std::string& url, const OnCaptureCompleted& method) {
    VelmoPlugin::DeleteTmpCaptureDirectory();
    if (!TheCapture()) throw StateError("nobody takes pictures");
    // Translating here also turns the view into a string that the callback owns.
    TheCapture()(GetCaptureTables(), [=, text = Translate(text)](const std::vector<std::string>& files) {
        // Called even when no picture was made; only the sharing is skipped then.
        if (method) method();
        if (files.empty()) return;
        const std::string path = engine::GetHost().files->Folder() + "/pictures/" + files.front();
        Log::Println("[SNSShareUtil.ShareScreenshot] textureUrl = " + path);
        Share(text, url, path);
    });
}

void SNSShareUtil::ShareScreenshot(std::string_view /*text*/, const std::string& /*url*/, OnCaptureCompleted method) {
    Log::Info("ストレージにアクセス出来ないのでこの機能は廃止中");
    JThread([method = std::move(method)] {
        JThread::Sleep(2000);
        // Nothing is captured or shared; the caller still gets its callback, two seconds later.
        if (method) engine::MainThread::Call(method);
    }).Start();
}

std::vector<std::string> SNSShareUtil::GetCaptureTables() {
    const engine::Screen& screen = *engine::GetHost().screen;
    // A single entry: a screen of 1280 by 720 gives "1280:720,_share_screenshot".
    return {std::to_string(screen.Width()) + ":" + std::to_string(screen.Height()) + ",_share_screenshot"};
}

void SNSShareUtil::SetCapture(Capture capture) { TheCapture() = std::move(capture); }

}  // namespace library
