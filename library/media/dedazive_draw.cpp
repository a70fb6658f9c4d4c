// The shared art in motion, and the buttons that show the surface, the controller and the form around them.
#include <algorithm>
#include <array>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/types/graph.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// Both buttons may have the same touch id; these values tell them apart.
constexpr int32_t PRIVACY_TOUCH = 310, CURRENCY_TOUCH = 561;  // values of their touch areas
// Added on all four sides: a button of 100 by 20 answers on 120 by 40.
constexpr int32_t TOUCH_MARGIN = 10;
constexpr int32_t ALL_LAYERS = -1;

// `last_time` is the moment of the last whole step in milliseconds, not that of the last draw.
struct Spinner {
    int64_t last_time = 0;
    int32_t frame = 0;
};
Spinner connecting;

// `frame` counts draws from 0 to 11; the place is in units before scaling.
struct AutoSaveMark {
    int32_t frame = 0, x = 0, y = 0;
};
AutoSaveMark autosave;

// While it lives, what is drawn is scaled, or turned, about its place.
class MatrixScope {
public:
    MatrixScope(Graphics& g, const Matrix& matrix) : g_(g) { g.PushMatrix(matrix); }
    // Popping in the destructor keeps the matrix stack balanced even when a draw throws.
    ~MatrixScope() { g_.PopMatrix(); }
    // A copy would pop the same matrix a second time.
    MatrixScope(const MatrixScope&) = delete;
    MatrixScope& operator=(const MatrixScope&) = delete;

private:
    Graphics& g_;
};

// Step 11 gives 330 degrees and step 12 is back at 0, which is why the callers count modulo 12.
Matrix Turned(int32_t step) { return Matrix::Rotate(static_cast<float>(step * 30 % 360)); }

// Takes only the size from `box`; its own X and Y are dropped.
Rect PlaceButton(const Rect& box, int32_t x, int32_t y, int32_t anchor) {
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, box.Width, box.Height, anchor);
    return {left, top, box.Width, box.Height};
}

bool IsPressed(int32_t id, int32_t value) {
    const SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    return surface && surface->CheckTouch(id, value);
}

// The button opens a page when the player lets go of it.
void AddTouchArea(const Graphics& g, int32_t id, const Rect& button, int32_t value, const std::string& address) {
    SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    if (!surface) return;
    // The address is captured by value: the handler runs after this call, when the string the
    // caller built for it is gone.
    const auto on_touch = [address](const TouchEvent& event) {
        if (event.type == TouchEvent::TYPE_UP) Canvas::OpenBrowser(address);
    };
    // The origin of `g` is added because the button is placed relative to it. With origin 0, a
    // button at 50 that is 80 wide gets an area from 40, 100 wide.
    surface->AddTouchComponent(id, button.X + g.GetOriginX() - TOUCH_MARGIN, button.Y + g.GetOriginY() - TOUCH_MARGIN,
                               button.Width + 2 * TOUCH_MARGIN, button.Height + 2 * TOUCH_MARGIN, value,
                               TouchOption::Create(TouchOption::FLAG_SAME_ID)->OnTouchEvent(on_touch));
}

// Pixels of the screen to one of the game's.
float ScreenScale() {
    // The ratio is in percent, so 200 gives 2. Without an application the scale is 1.
    const IApplication* application = IApplication::FindCurrentApp();
    return application ? application->GetScaleRatio() / 100 : 1;
}

}  // namespace

void Dedazive::DrawConnectingAnim(Graphics& g, bool bg) {
    const SurfaceBase* surface = SurfaceManagerBase::CurrentSurface();
    // Without a surface there is no middle to find: nothing is drawn and the animation stays where
    // it was.
    if (surface) DrawConnectingAnim(g, surface->GetGameWidth() / 2, surface->GetGameHeight() / 2, bg);
}

void Dedazive::DrawConnectingAnim(Graphics& g, int32_t x, int32_t y, bool bg) {
    constexpr int64_t STEP = 100, FORGOTTEN = 10'000;  // milliseconds
    const int64_t now = JSystem::CurrentTimeMillis();
    // Starts anew at frame 0 when the clock was set back or nothing was drawn for over 10 seconds.
    // The first draw comes this way too, as `last_time` is still 0.
    if (now < connecting.last_time || now - connecting.last_time > FORGOTTEN) {
        connecting = {now, 0};
    } else {
        const int64_t steps = (now - connecting.last_time) / STEP;
        // Moves on by whole steps only: after 250 ms it advances 200, and the other 50 count
        // towards the next step. Were it set to `now`, draws less than 100 ms apart would never
        // reach a step and the picture would stand still.
        connecting.last_time += steps * STEP;
        connecting.frame = static_cast<int32_t>((connecting.frame + steps) % 12);
    }
    const auto fx = static_cast<float>(x), fy = static_cast<float>(y);
    // Drawn before the matrix is pushed, so the background does not turn.
    if (bg) ConnectingBg().Draw(g, fx, fy);
    const MatrixScope turned(g, Turned(connecting.frame));
    ConnectingAnim().Draw(g, fx, fy, 0, ALL_LAYERS);
}

void Dedazive::SetAutoSavePosition(int32_t x, int32_t y) {
    autosave.x = x;
    autosave.y = y;
}

void Dedazive::DrawAutoSaveAnim(Graphics& g, bool bg, bool scaling) {
    const float scale = scaling ? ScreenScale() : 1;
    // The matrix below scales the art about its place and does not move it, so the place is scaled
    // here: at scale 2, 100 becomes 200.
    const float x = scale * static_cast<float>(autosave.x), y = scale * static_cast<float>(autosave.y);
    const MatrixScope scaled(g, Matrix::Scale(scale, scale));
    autosave.frame = (autosave.frame + 1) % 12;
    if (bg) {
        g.SetColor(0, 0, 0, 128);
        // Starting 30 to the left puts `x` on the middle column of the 61 wide box.
        g.FillRect(x - scale * 30, y, 61, 61);
    }
    {
        // The inner block ends both matrices before AutoSave is drawn, which would otherwise be
        // halved and turned as well.
        const MatrixScope half(g, Matrix::Scale(0.5f, 0.5f));
        const MatrixScope turned(g, Turned(autosave.frame));
        ConnectingAnim().Draw(g, x, y + scale * 37, 0, ALL_LAYERS);
    }
    AutoSave().Draw(g, x, y, 0, ALL_LAYERS);
}

void Dedazive::DrawPrivacyPolicy(Graphics& g, int32_t x, int32_t y, int32_t anchor, int32_t touchId) {
    const Rect button = PlaceButton(PrivacyPolicy().GetBRect(), x, y, anchor);
    // Frame 1 is the pressed look. The touch is asked for before the area is added below, so the
    // answer rests on what the surface already holds.
    const int32_t frame = IsPressed(touchId, PRIVACY_TOUCH) ? 1 : 0;
    PrivacyPolicy().Draw(g, static_cast<float>(button.X), static_cast<float>(button.Y), frame, ALL_LAYERS);
    AddTouchArea(g, touchId, button, PRIVACY_TOUCH, SiteAddress + "/privacy.html?pid=" + std::to_string(Config::PID));
}

void Dedazive::DrawCurrencyPolicy(Graphics& g, int32_t x, int32_t y, int32_t style, int32_t anchor, int32_t touchId) {
    // Players get it only in the iPhone build in Japanese; editor and debug builds show it
    // regardless, so that it can be seen there.
    const bool applies = Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && Language::Japanese();
    if (!Config::NEXA_EDITOR && !Config::DEBUG && !applies) return;
    const Rect button = PlaceButton(CurrencyPolicy().GetBRect(2 * style), x, y, anchor);
    // Each style has two frames, resting and pressed: style 1 uses 2 and 3. The size above is
    // taken from the resting one.
    const int32_t frame = 2 * style + (IsPressed(touchId, CURRENCY_TOUCH) ? 1 : 0);
    const auto left = static_cast<float>(button.X), top = static_cast<float>(button.Y);
    CurrencyPolicy().Draw(g, left, top, frame, ALL_LAYERS);

    const auto middle = static_cast<float>(button.Y + button.Height / 2);
    g.SetColor(Graphics::BLACK);
    g.PushFont(style == 0 ? 8 : 5);
    // Style 0 holds the text on one centred line; other styles break it into two lines, 3 above
    // and 5 below the middle, in a smaller font.
    if (style == 0) {
        g.DrawString("資金決済法に基づく表示", static_cast<float>(button.X + button.Width / 2), middle + 1,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    } else {
        g.DrawString("資金決済法に", left + 4, middle - 3, Graphics::ANCHOR_MIDDLE);
        g.DrawString("基づく表示", left + 4, middle + 5, Graphics::ANCHOR_MIDDLE);
    }
    g.PopFont();
    AddTouchArea(g, touchId, button, CURRENCY_TOUCH,
                 PortalAddress + "/notice/" + std::to_string(Config::PID) + ".html");
}

void Dedazive::DrawButtons(Graphics& g, int32_t x, int32_t y, int32_t buttonFrame, int32_t layer, bool autoKeyReverse,
                           bool force) {
    constexpr int32_t START_BUTTON = 7, FIRST_DIRECTION = 16, LAST_DIRECTION = 19, OTHER_DIRECTIONS = 16;
    const bool is_pc = Config::APPLI_TYPE == Config::APPLITYPE_STEAM;
    const Canvas& canvas = Canvas::GetInstance();
    if (is_pc && buttonFrame != START_BUTTON && !force) return;  // these builds know no controller
    // Frames 0 and 1 here mean confirm and cancel, and the canvas says which buttons these are.
    // The `else` matters: a 0 that has become 1 must not be exchanged again.
    if (autoKeyReverse && buttonFrame == 0) {
        buttonFrame = canvas.GetJoystickKeyOK();
    } else if (autoKeyReverse && buttonFrame == 1) {
        buttonFrame = canvas.GetJoystickKeyCancel();
    }
    // On layer 1 the directions have a second set of frames: 16 to 19 become 32 to 35.
    if (layer == 1 && buttonFrame >= FIRST_DIRECTION && buttonFrame <= LAST_DIRECTION) buttonFrame += OTHER_DIRECTIONS;

    constexpr std::array<SebIndex, 3> SETS = {BUTTONS_SWITCH, BUTTONS_PS4, BUTTONS_XBOX};
    // Types 1, 2 and 3 pick the Switch, PS4 and Xbox sets. With another type nothing is drawn, but
    // the form is still told below.
    const int32_t family = canvas.GetJoystickButtonType() - 1;
    if (family >= 0 && family < static_cast<int32_t>(SETS.size())) {
        Get(SETS[static_cast<std::size_t>(family)])
            .Draw(g, static_cast<float>(x), static_cast<float>(y), buttonFrame, 0);
    }
    const FormManagerBase* forms = FormManagerBase::FindInstance();
    FormBase* form = forms && AutoCancelJoystick ? forms->GetCurrentForm() : nullptr;
    // The form gets the frame after the exchanges above, that is, the button really shown.
    if (form) form->SetAutoCancelJoystick(buttonFrame);
}

void Dedazive::DrawNewText(Graphics& g, float x, float y, int32_t frame, float scale) {
    // Push and pop hang on the same test, so they stay paired.
    if (scale != 1) g.PushMatrix(Matrix::Scale(scale, scale));
    NewText().Draw(g, x, y, frame % 16, ALL_LAYERS);
    if (scale != 1) g.PopMatrix();
}

void Dedazive::DrawTouchEffect(Graphics& g, float x, float y, int32_t frame, int32_t maxFrame) {
    constexpr int32_t SOURCE = 80;  // pixels each way
    // At least 1, so the easing is never given an empty length.
    const int32_t length = std::max(maxFrame, 1);
    const int32_t alpha = Graph::Easing(255, 0, length, frame, 0);
    if (alpha <= 0) return;
    const float growth = Graph::Easing(1.0f, 1.5f, static_cast<float>(length), static_cast<float>(frame), 0.0f);
    // At screen scale 1 the picture starts 80 wide and grows towards 120 while it fades.
    const float size = ScreenScale() * growth * SOURCE;
    g.SetRenderMode(Graphics::OP_ADD, alpha, 255 - alpha);
    g.DrawScaledImage(GetImage(IMG_TOUCH_EFFECT), {x - size / 2, y - size / 2, size, size}, {0, 0, SOURCE, SOURCE});
    // Back to the default mode, or later draws would be added to the screen too.
    g.SetRenderMode();
}

}  // namespace library
