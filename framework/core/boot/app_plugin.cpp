#include "framework/core/boot/app_plugin.h"

#include "library/app/application.h"
#include "library/io/log.h"

namespace framework {

namespace {
void OnMainThread() {
    library::IApplication::RunOnUiThread([] {});
}
}  // namespace

void AppPlugin::Init(int32_t /*language*/, bool /*log*/, std::string_view /*key*/) {}

void AppPlugin::Finish() { OnMainThread(); }

void AppPlugin::LaunchMailer(const std::string& /*subject*/, const std::string& /*text*/) {
    library::IApplication::RunOnUiThread([] { library::Log::Info("LaunchMailer[Platform Unknown]"); });
}

int32_t AppPlugin::ShowPurchaseLog(const std::string& /*title*/, int32_t /*num*/, const std::string& /*text*/,
                                   bool /*log*/) {
    OnMainThread();
    return 0;
}

bool WebBoxPlugin::Create() {
    OnMainThread();
    return false;
}

void WebBoxPlugin::SetViewRect(int32_t /*x*/, int32_t /*y*/, int32_t /*width*/, int32_t /*height*/) { OnMainThread(); }
void WebBoxPlugin::LoadUrl(const std::string& /*url*/) { OnMainThread(); }
void WebBoxPlugin::Dispose() { OnMainThread(); }
void WebBoxPlugin::SetVisible(bool /*visible*/) { OnMainThread(); }

bool WebBoxPlugin::Visible() {
    OnMainThread();
    return false;
}

}  // namespace framework
