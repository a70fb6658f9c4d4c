#include "library/online/ads/interstitial_ad.h"

#include <algorithm>

#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/io/system/jsystem.h"
#include "library/io/system/jthread.h"
#include "library/language/language.h"
#include "library/native/plugin_call.h"
#include "library/online/ads/ad_mob_view.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr JavaClassRef AD_INTERSTITIAL{"velmo.android.plugin.ad.Interstitial"};
constexpr int64_t AD_POLL = 10, AD_LOAD_LIMIT = 20'000;  // milliseconds

void DrawAdNote(Graphics& g, const std::string& text, float x, float y, float width, float height, float margin) {
    g.SetColor(0, 0, 0, 128);
    g.FillRect(x, y, width, height);
    g.SetColor(255, 255, 255);
    g.DrawRect(x, y, width, height);
    g.DrawString(text, x + margin, y + height / 2, Graphics::ANCHOR_MIDDLE);
}

}  // namespace

void InterstitialAd::SetAdUnitId(const std::string& adUnitId) { adUnitId_ = ChooseAdUnitId(adUnitId); }

bool InterstitialAd::Load() {
    if (!adUnitId_) throw ArgumentError("広告IDが未設定");
    try {
        if (IsAndroidRun())
            object_ = PluginBase::CallStatic<JavaObjectRef>(AD_INTERSTITIAL, "startInterstitialAd", {*adUnitId_});
    } catch (const std::exception& error) { Log::Info("An advertisement", error); }
    WaitUntilLoaded();
    return object_ != nullptr;
}

void InterstitialAd::WaitUntilLoaded() const {
    showLoading_ = true;
    const ScopeExit end([] { showLoading_ = false; });
    const int64_t limit = JSystem::CurrentTimeMillis() + AD_LOAD_LIMIT;
    while (GetState() == State::Load && JSystem::CurrentTimeMillis() <= limit) JThread::Sleep(AD_POLL);
}

void InterstitialAd::Show() {
    if (!object_) return;
    WaitUntilLoaded();
    if (isEnabledCountDown_) {
        showCountBegin_ = JSystem::CurrentTimeMillis();
        showCountDown_ = true;
        JThread::Sleep(COUNTDOWN_MILISECOND);
        showCountDown_ = false;
    }
    PluginBase::Call(object_, "show", {});
    while (GetState() == State::Show) JThread::Sleep(AD_POLL);
    Dispose();
}

InterstitialAd::State InterstitialAd::GetState() const {
    return object_ ? static_cast<State>(PluginBase::Call<int32_t>(object_, "getState", {})) : State::None;
}

void InterstitialAd::Dispose() {
    showLoading_ = showCountDown_ = false;
    object_ = nullptr;
}

void InterstitialAd::DrawLoading(Graphics& g) {
    const bool counts_down = isEnabledCountDown_ && showCountDown_;
    if (!counts_down && !showLoading_) return;
    const IApplication& application = IApplication::GetCurrentApp();
    const float ratio = application.GetScaleRatio();
    const float right = static_cast<float>(application.GetWidth()) * 100 / ratio;
    const float bottom = static_cast<float>(application.GetHeight()) * 100 / ratio;
    const int64_t now = JSystem::CurrentTimeMillis();
    g.PushFont(counts_down ? 9 : 10);
    const ScopeExit restore([&g, scale = g.GetScale()] {
        g.Scale(scale);
        g.PopFont();
    });
    g.Scale(ratio);
    if (counts_down) {
        const int64_t seconds = std::max<int64_t>((showCountBegin_ - now + COUNTDOWN_MILISECOND + 1000) / 1000, 0);
        const std::string text = Language::LT("広告まで <0>秒", seconds);
        const float width = g.StringWidthF(text) + 20;
        DrawAdNote(g, text, right - width + 10, bottom - 22, width, 17, 5);
    } else {
        const std::string text = Language::LT("広告読み込み中");
        const float width = g.StringWidthF(text + "...") + 24, height = static_cast<float>(g.GetFont().GetHeight() + 4);
        DrawAdNote(g, text + std::string(static_cast<std::size_t>(now / 200 % 4), '.'), (right - width) / 2,
                   (bottom - height) / 2, width, height, 12);
    }
}

}  // namespace library
