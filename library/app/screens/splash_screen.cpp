/*
 * Draws the logo by elapsed time and not by counted frames, so its speed does not depend on the
 * frame rate. Draw takes the start time at its first call, paints through DrawLogo, and after 3000
 * milliseconds marks itself disposed and calls OnFinishedMethod.
 */
#include "library/app/screens/splash_screen.h"

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/media/dedazive.h"
#include "library/types/graph.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

void SplashScreen::Draw() {
    constexpr int64_t DURATION = 3000;
    const int64_t now = JSystem::CurrentTimeMillis();
    if (beginTime_ == 0 || now < beginTime_) beginTime_ = now;  // the clock may have been set
    const int64_t time = now - beginTime_;
    DrawLogo(time);
    if (time < DURATION || isDisposed_) return;
    // Set before the call, so a Draw from within it does not call it again.
    isDisposed_ = true;
    if (OnFinishedMethod) OnFinishedMethod();
}

void SplashScreen::DrawLogo(int64_t time) const {
    constexpr int32_t APPEARS = 300, DISAPPEARS = 2000, FADE = 500;
    Canvas& canvas = Canvas::GetInstance();
    Graphics& g = canvas.BeginPaint();
    const ScopeExit end([&canvas] { canvas.EndPaint(); });
    const IApplication& application = IApplication::GetCurrentApp();
    const int32_t screen_width = application.GetWidth(), screen_height = application.GetHeight();
    g.FillRect(0, 0, static_cast<float>(screen_width), static_cast<float>(screen_height),
               Graphics::GetColorOfRGB(41, 49, 57));

    const auto frame = static_cast<int32_t>(time);
    // The logo starts to appear at 300, is full at 800, holds until 2000 and is gone at 2500; this
    // relies on Easing keeping its end values outside the 500.
    const int32_t alpha = frame < DISAPPEARS ? Graph::Easing(0, 255, FADE, frame - APPEARS, 0)
                                             : Graph::Easing(255, 0, FADE, frame - DISAPPEARS, 0);
    const Sprite logo = Dedazive::Splash().GetSprite(0, 0);
    const int32_t width = canvas.GetWidth() / 2, height = Div(logo.H * width, logo.W);
    // With a canvas 320 wide on a screen of 400 the logo is 160 wide and x is 80 + 40 = 120, so
    // its middle lies at 200, the middle of the screen.
    const int32_t x = canvas.GetWidth() / 4 + (screen_width - canvas.GetWidth()) / 2;
    const int32_t y = (screen_height - canvas.GetHeight()) / 2 + canvas.GetHeight() / 2 - height / 2;
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.DrawScaledImage(Dedazive::Splash().GetImage(logo.TexId).get(), Rect(x, y, width, height),
                      {logo.U, logo.V, logo.W, logo.H});
    g.SetRenderMode();
}

}  // namespace library
