// Sharing what the player sees.

#include "engine/host.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/io/log.h"
#include "library/io/system/sns_share_util.h"
#include "library/native/velmo_plugin.h"

namespace library {

void SNSShareUtil::ShareScreenshot2(std::string_view text, const std::string& url, const OnCaptureCompleted& method) {
    VelmoPlugin::DeleteTmpCaptureDirectory();
    const auto share = [=, text = Translate(text)](const std::vector<std::string>& files) {
        if (method) method();
        if (files.empty()) return;
        const std::string path = engine::GetHost().files->Folder() + "/pictures/" + files.front();
        Log::Println("[SNSShareUtil.ShareScreenshot] textureUrl = " + path);
        Share(text, url, path);
    };
    SurfaceBase& surface = Deref(SurfaceManagerBase::CurrentSurface());
    FormManagerBase::GetInstance().Capture(surface, GetCaptureTables(), share, false, true);
}

std::vector<std::string> SNSShareUtil::GetCaptureTables() {
    const Canvas& canvas = Canvas::GetInstance();
    return {std::to_string(canvas.GetWidth()) + ":" + std::to_string(canvas.GetHeight()) + ",_share_screenshot"};
}

}  // namespace library
