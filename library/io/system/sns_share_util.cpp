#include "library/io/system/sns_share_util.h"

#include <utility>

#include "engine/host.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"

namespace library {

namespace {

constexpr int64_t FRAME = 50;  // milliseconds

}  // namespace

void SNSShareUtil::ShareText(std::string_view text, const std::string& url) { Share(Translate(text), url, ""); }

std::string SNSShareUtil::Translate(std::string_view text) {
    return text.empty() ? "" : StringUtil::Replace(Language::LT(text), "<br>", "\n");
}

void SNSShareUtil::Share(const std::string& text, const std::string& url, const std::string& imagePath) {
    if (imagePath.empty()) {
        VelmoPlugin::ShowShareChooser(text, url, "");
        return;
    }
    JThread([=] {
        while (!VelmoPlugin::FileExists(imagePath)) JThread::Sleep(FRAME);
        JThread::Sleep(FRAME);
        VelmoPlugin::ShowShareChooser(text, url, imagePath);
    }).Start();
}

void SNSShareUtil::ShareScreenshot(std::string_view /*text*/, const std::string& /*url*/, OnCaptureCompleted method) {
    Log::Info("ストレージにアクセス出来ないのでこの機能は廃止中");
    JThread([method = std::move(method)] {
        JThread::Sleep(2000);
        if (method) engine::MainThread::Call(method);
    }).Start();
}

}  // namespace library
