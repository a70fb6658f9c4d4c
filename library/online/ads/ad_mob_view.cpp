#include "library/online/ads/ad_mob_view.h"

#include "engine/host.h"
#include "library/app/canvas.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/native/display_metrics.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr JavaClassRef AD_BANNER{"velmo.android.plugin.ad.AdMobView"};

}  // namespace

std::unique_ptr<AdMobView> AdMobView::Create(int32_t adSize, const std::string& adUnitId, int32_t location) {
    Log::Info("AdMobPlugin CreateAdMobView(" + adUnitId + ")");
    if (!IsAndroidRun()) return nullptr;
    VelmoPlugin::SetParam("ADMOB_SCREEN_HEIGHT", std::to_string(engine::GetHost().screen->Height()));
    auto admob = PluginBase::CallStatic<JavaObjectRef>(AD_BANNER, "createAdMobView",
                                                       {adSize, adUnitId, Config::FULLSCREEN, location});
    return admob ? std::make_unique<AdMobView>(std::move(admob)) : nullptr;
}

AdMobView::~AdMobView() {
    try {
        PluginBase::CallStatic(AD_BANNER, "removeAdMobView", {});
    } catch (const std::exception& error) { Log::Swallowed("Removing the banner", error); }
}

void AdMobView::Start() { PluginBase::Call(admob_, "start", {}); }
bool AdMobView::IsStart() const { return PluginBase::Call<bool>(admob_, "isStart", {}); }
bool AdMobView::IsLoad() const { return PluginBase::Call<bool>(admob_, "isLoad", {}); }

int32_t AdMobView::GetAdHeight(const AdMobView* banner) {
    constexpr float USUAL = 50;  // at a density of 1
    if (Config::AD_SIZE != SIZE_ADAPTIVE)
        return ScaleToRendering(static_cast<float>(ToInt(USUAL * DisplayMetrics::Density())));
    return banner ? ScaleToRendering(static_cast<float>(PluginBase::Call<int32_t>(banner->admob_, "getAdHeight", {})))
                  : 0;
}

void AdMobView::SetAdmobPosition(int32_t pos) {
    VelmoPlugin::PutPreference("ADMOB_POSITION", ToBytes(std::to_string(pos)));
    Canvas::GetInstance().RemoveAdMobView();
}

std::string ChooseAdUnitId(const std::string& units) {
    constexpr const char* BLANKS = " \t\r\n";
    if (units.find('@') == std::string::npos) return units;
    const std::string_view mark = Language::Japanese() ? "@ja" : "@en";
    for (std::size_t at = 0; (at = units.find(mark, at)) != std::string::npos;) {
        at += mark.size();
        const std::size_t begin = units.find_first_not_of(BLANKS, at);
        if (begin == at || begin == std::string::npos || units[begin] == '@') continue;
        return units.substr(begin, units.find_first_of(std::string(BLANKS) + '@', begin) - begin);
    }
    return "";
}

}  // namespace library
