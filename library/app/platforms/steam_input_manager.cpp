/*
 * Draws small buttons on the screen and gives each a touch area through the caller's delegate. The
 * Draw methods share one path: DrawSeb paints the picture, GetArea works out its box at the same
 * point and scale, and the delegate registers that box with the id and value that DrawSeb asks
 * about to see whether the button is held. The state of the review button is read once from the
 * preferences and then kept in a static field, which OpenReview sets to hide the button.
 */
#include "library/app/platforms/steam_input_manager.h"

#include <algorithm>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/screens/trophy_management_form.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/media/seb.h"
#include "library/types/numbers.h"
#include "library/types/geometry/rect.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t BINDING_TOUCH = 20211130, KEYBOARD_TOUCH = 20220329, REVIEW_TOUCH = 20220418;

// On other platforms the Draw methods return before they paint or add a touch area.
bool IsShown() { return Config::Platform() == Config::Platforms::x86; }

// The touch area of a button that is drawn at (x, y).
Rect GetArea(const Seb& seb, float x, float y, float scale) {
    // The box is relative to the point of drawing, so its corner is scaled as well as its size: at
    // scale 0.5, a box from -40 with a width of 80, drawn at x = 100, gives an area from 80 that
    // is 40 wide.
    const RectF box = seb.GetBRect();
    return {ToInt(x + scale * box.X), ToInt(y + scale * box.Y), ToInt(scale * box.Width), ToInt(scale * box.Height)};
}

}  // namespace

void SteamButton::Update() {
    // A pulse set by SetPulse lasts until Pulse takes it or this clears it.
    x_ = y_ = 0;
    state_ = pulse_ = false;
}

// A single visible pixel with a channel below 230 keeps the whole picture as it is, so a picture
// already turned dark is not turned back by a second call. Otherwise the XOR inverts red, green
// and blue and leaves alpha alone: 0xFFF0F0F0 becomes 0xFF0F0F0F. Fully transparent pixels neither
// count in the test nor change.
void SteamButton::CreateVisibility(Image& img) {
    constexpr uint32_t WHITE = 230;  // and more, of 255
    std::vector<uint32_t> pixels = img.GetARGBPixels(0, 0, img.GetWidth(), img.GetHeight());
    const auto is_coloured = [](uint32_t pixel) {
        return pixel >> 24 != 0 &&
               ((pixel >> 16 & 0xFF) < WHITE || (pixel >> 8 & 0xFF) < WHITE || (pixel & 0xFF) < WHITE);
    };
    if (std::ranges::any_of(pixels, is_coloured)) return;
    for (uint32_t& pixel : pixels) {
        if (pixel >> 24 != 0) pixel ^= 0xFFFFFF;
    }
    img.SetARGBPixels(0, 0, img.GetWidth(), img.GetHeight(), pixels);
}

// Larger and lighter while the player holds it.
void SteamInputManager::DrawSeb(Graphics& g, Seb& seb, float x, float y, float scale, int32_t id, int32_t value) {
    const SurfaceBase* const surface = SurfaceManagerBase::CurrentSurface();
    const bool is_held = surface && surface->CheckTouch(id, value);
    // Only the picture grows, for example from 0.5 to 0.55; the callers work out the touch area
    // from the plain scale, so it keeps its size under the finger.
    const float size = is_held ? scale * 1.1f : scale;
    g.PushOrigin(0, 0, false);
    g.PushMatrix(Matrix::Scale(size, size));
    if (is_held) g.PushBlendMode(Graphics::BLEND_COLOR, 255, 255, 255, 128);
    // Undoes the pushes in reverse order when the scope is left, and takes back the blend mode
    // only if it was pushed, so that the stacks of g stay balanced.
    const ScopeExit end([&] {
        if (is_held) g.PopBlendMode();
        g.PopMatrix();
        g.PopOrigin();
    });
    seb.Draw(g, x, y, 0, -1);
}

// Times a long press in debug builds. ENTER stores the time, and an ON more than 3000 ms later
// opens the trophy form. Both buttons that call this share the one time stamp.
void SteamInputManager::WatchPress(int32_t type) {
    constexpr int64_t LONG = 3000;  // milliseconds
    const int64_t now = JSystem::CurrentTimeMillis();
    if (type == TouchEvent::TYPE_ENTER) downButtonTime_ = now;
    if (!Config::DEBUG || type != TouchEvent::TYPE_ON || now - downButtonTime_ <= LONG) return;
    // Starts the count again; without this, each further ON of the same press would push another
    // form.
    downButtonTime_ = now;
    FormManagerBase::GetInstance().Push(std::make_shared<TrophyManagementForm>());
}

void SteamInputManager::DrawButton(Graphics& g, int32_t x, int32_t y, int32_t id, const AddTouchDelegate& method) {
    constexpr int32_t GLYPH_OFFSET = 14, GLYPH = 24;
    if (!IsShown()) return;
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    DrawSeb(g, Dedazive::ButtonGamePad(), left, top, 0.5f, id, BINDING_TOUCH);
    const Rect area = GetArea(Dedazive::ButtonGamePad(), left, top, 0.5f);
    method(
        g, id, area.X, area.Y, area.Width, area.Height, BINDING_TOUCH,
        TouchOption::Create()->Margin(15, 15, 15, 15)->OnTouchEvent([](const TouchEvent& e) { WatchPress(e.type); }));
    // The glyph's place is handed to the canvas already multiplied by the ratio, unlike the touch
    // area, which stays in the units of g. With a ratio of 200 and x = 50 it lands at (50 - 14) *
    // 2 = 72.
    const float scale = IApplication::GetCurrentApp().GetScaleRatio() / 100;
    Canvas::GetInstance().SetJoystickButtonDraw(Joystick::ZL, ToInt(static_cast<float>(x - GLYPH_OFFSET) * scale),
                                                ToInt(static_cast<float>(y - GLYPH_OFFSET) * scale), GLYPH, 100);
}

void SteamInputManager::DrawKeyboardButton(Graphics& g, int32_t x, int32_t y, int32_t id,
                                           const AddTouchDelegate& method) {
    if (!IsShown() || Config::IsXboxConsole()) return;
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    DrawSeb(g, Dedazive::ButtonKeyboard(), left, top, 0.5f, id, KEYBOARD_TOUCH);
    const Rect area = GetArea(Dedazive::ButtonKeyboard(), left, top, 0.5f);
    // WatchPress needs the events before the click too, since it measures from ENTER; the page
    // opens on the click alone.
    const auto on_touch = [](const TouchEvent& event) {
        WatchPress(event.type);
        if (event.type != TouchEvent::TYPE_CLICK) return;
        Canvas::OpenBrowser(HelpAddress + "/xbox/#controlmap");
    };
    method(g, id, area.X, area.Y, area.Width, area.Height, KEYBOARD_TOUCH,
           TouchOption::Create()->Margin(15, 15, 15, 15)->OnTouchEvent(on_touch));
}

void SteamInputManager::DrawReviewButton(Graphics& g, int32_t x, int32_t y, float scale, int32_t anchor, int32_t id,
                                         const AddTouchDelegate& method, Joystick::Buttons button) {
    constexpr int32_t BUTTON_SCALE = 67;
    if (!IsShown() || Config::IsXbox()) return;
    // Reads the preference only while the state is -1, so a later change to it goes unnoticed
    // until ReadReviewAgain resets the state.
    if (steamThanksState_ == -1) steamThanksState_ = engine::GetHost().preferences->GetInt(PREF_STEAM_REVIEW);
    if (steamThanksState_ == 1) return;

    Seb& seb = Dedazive::ButtonReview();
    const float size = scale * 0.15f;
    const Rect box = seb.GetBRect();
    // Half the drawn size moves the point inwards from the anchored edge: with scale 1 and a box
    // 400 wide, dx is 0.15 * 200 = 30, added for LEFT and subtracted for RIGHT. Without an anchor
    // flag for an axis, that coordinate stays as given.
    const int32_t dx = ToInt(size * static_cast<float>(box.Width / 2)),
                  dy = ToInt(size * static_cast<float>(box.Height / 2));
    if (anchor & Graphics::ANCHOR_LEFT) x += dx;
    if (anchor & Graphics::ANCHOR_RIGHT) x -= dx;
    if (anchor & Graphics::ANCHOR_TOP) y += dy;
    if (anchor & Graphics::ANCHOR_BOTTOM) y -= dy;

    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    DrawSeb(g, seb, left, top, size, id, REVIEW_TOUCH);
    const Rect area = GetArea(seb, left, top, size);
    const auto on_touch = [](const TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_CLICK) OpenReview();
    };
    method(g, id, area.X, area.Y, area.Width, area.Height, REVIEW_TOUCH,
           TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY)
               ->Margin(5, 5, 5, 5)
               ->Button(button, 0, 0, 0, BUTTON_SCALE)
               ->OnTouchEvent(on_touch));
    // The touch option has been given the button in any case; this only adds its picture at the
    // upper right corner of the area.
    if (button != Joystick::None && !Config::FRAMEWORK) {
        Joystick::ShowButton(g, button, static_cast<float>(area.X + area.Width), static_cast<float>(area.Y),
                             BUTTON_SCALE);
    }
}

void SteamInputManager::OpenReview() {
    // Set before the page opens, so the next DrawReviewButton already returns early; the saved
    // preference carries this over to the next start.
    steamThanksState_ = 1;
    engine::Preferences& preferences = *engine::GetHost().preferences;
    preferences.Set(PREF_STEAM_REVIEW, int32_t{1});
    preferences.Save();
    const std::string& product = Config::MAINPRODUCT_ID;
    engine::GetHost().network->OpenAddress(ShopAddress + "/pdp" + (product.empty() ? "" : "?productid=" + product));
}

std::shared_ptr<Image> SteamInputManager::GetMouseButtonImage(int32_t /*button*/) {
    return Dedazive::RightClick().GetImage(0);
}

}  // namespace library
