/*
 * Shows a window that asks for a review, after an optional fade, and opens the shop's page from
 * its button. A touch on the window becomes a click of the select key, so Update handles touch and
 * keys alike. The first select opens the page and leaves the form up with its thanks; the next one
 * closes it. result_ carries this step: Update decides by it what select does, and drawing picks
 * the texts and the touch area by it.
 */
#include "library/app/screens/review_form.h"

#include "library/app/canvas.h"
#include "library/app/screens/review_manager.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t FADE_FRAMES = 20;
constexpr int32_t LINE_SPACE = 6;
constexpr int32_t CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// Layers of the pictures
constexpr int32_t FIGURE = 12, FUKIDASHI = 14, HAND = 15;

}  // namespace

ReviewForm::ReviewForm(int32_t viewW, int32_t viewH, int32_t touchDlgCmd)
    : LibraryFormBase(FORMID_REVIEW), viewW_(viewW), viewH_(viewH), touchDlgCmd_(touchDlgCmd) {}

bool ReviewForm::Init() {
    LibraryFormBase::Init();
    frame_ = 0;
    result_ = RESULT_NONE;
    // During the fade Update reads no keys, so no label is shown until it ends. fadeFrame_ is left
    // alone here, which is why FadeIn works before the form is pushed.
    SetSoftLabel("", fadeFrame_ == SHOWN ? "戻る" : "");
    return true;
}

bool ReviewForm::Update() {
    LibraryFormBase::Update();
    if (fadeFrame_ != SHOWN) {
        // The twentieth call ends the fade; the window and its touch area appear from the next
        // drawing on.
        if (++fadeFrame_ < FADE_FRAMES) return true;
        fadeFrame_ = SHOWN;
        canvas_->SetInputGuard(100);
        SetSoftLabel("", "戻る");
        return true;
    }
    frame_ = (frame_ + 1) % 20;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        // Checked before OpenPage sets the result, or the press that opens the page would also
        // close the form.
        if (result_ == RESULT_REVIEW) return Pop();
        OpenPage();
    }
    if (!IsPushSoftLabel("戻る", 0)) return true;
    result_ = RESULT_CANCEL;
    ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
    return Pop();
}

// The review counts as finished once the page is opened; whether one was written isn't known here.
void ReviewForm::OpenPage() {
    Canvas::OpenBrowser(Config::URL_REVIEW);
    result_ = RESULT_REVIEW;
    ReviewManager::ChangeState(ReviewManager::STATE_FINISH, 0);
}

bool ReviewForm::OnTouchEvent(const TouchEvent& event) {
    if (event.component && event.component->id == touchDlgCmd_)
        OnTouchDlgCmd(event.type, event.component->value, event);
    // Every touch is reported as taken, also outside the window. The base's handler isn't called,
    // since touchDlgCmd_ may differ from the ID it looks for.
    return false;
}

// --- Drawing ------------------------------------------------------------------------------------------------

void ReviewForm::Draw(Graphics& g) {
    constexpr int32_t DARK = 128;
    g.PushOrigin(0, 0, false);
    // Puts the origin back on the early return during the fade as well.
    const ScopeExit pop([&g] { g.PopOrigin(); });
    Darken(g, fadeFrame_ == SHOWN ? DARK : Graph::Easing(0, DARK, 10, fadeFrame_, 0));
    if (fadeFrame_ != SHOWN) return;

    const int32_t left = viewW_ / 2 - 100, top = viewH_ / 2 - 65;
    const auto x = static_cast<float>(viewW_ / 2), y = static_cast<float>(viewH_ / 2);
    DrawFrame(g, x - 100, y - 65);
    g.DrawString(titleMessage_, x, y - 61, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_TOP, titleColor_);
    Dedazive::Review().Draw(g, x - 90, y - 43, 0, FIGURE + frame_ / 10);
    if (fukidashiVisible_) {
        DrawFukidashi(g, x + static_cast<float>(fukidashiOffsetX_), y + static_cast<float>(fukidashiOffsetY_));
    }
    DrawButton(g, x, y);
    // Once the page was opened, a touch anywhere in the view closes the form. Before that the area
    // is the window, 130 high, and 16 more below it.
    if (result_ == RESULT_REVIEW) AddTouch(touchDlgCmd_, 0, 0, viewW_, viewH_, VALUE_SELECT);
    else AddTouch(touchDlgCmd_, left, top, 200, 146, VALUE_SELECT);
}

// Pieces of 16 pixels; what lies between the corners is stretched.
void ReviewForm::DrawFrame(Graphics& g, float x, float y) const {
    constexpr int32_t SKIN = 34, PIECE = 16;
    Image* const skin = Dedazive::GetImage(SKIN);
    // Each row is 16 + 168 + 16 = 200 wide, and only the middle piece is stretched across.
    const auto draw_row = [&](float top, float height, int32_t source, int32_t source_height) {
        g.DrawScaledImage(skin, {x, top, PIECE, height}, {0, source, PIECE, source_height});
        g.DrawScaledImage(skin, {x + PIECE, top, 168, height}, {PIECE, source, PIECE, source_height});
        g.DrawScaledImage(skin, {x + 184, top, PIECE, height}, {2 * PIECE, source, PIECE, source_height});
    };
    draw_row(y, PIECE, 0, PIECE);
    draw_row(y + PIECE, 98, PIECE, PIECE);
    draw_row(y + 114, PIECE, 2 * PIECE, PIECE);
    // The title's strip lies over the top of the frame, so it has to come last. The rows before it
    // add up to 16 + 98 + 16 = 130.
    draw_row(y, 20, 3 * PIECE, 20);
}

void ReviewForm::DrawFukidashi(Graphics& g, float x, float y) const {
    Dedazive::Review().Draw(g, x - 90, y - 34, 0, FUKIDASHI);
    TextLayout::Draw(g, result_ == RESULT_REVIEW ? thanksMessage_ : fukidashiMessage_, {x - 84, y - 30, 168, 14},
                     fukidashiColor_, LINE_SPACE, CENTRED);
}

void ReviewForm::DrawButton(Graphics& g, float x, float y) const {
    g.FillRect(x - 60, y + 43, 120, 16, selectColor_);
    TextLayout::Draw(g, result_ == RESULT_REVIEW ? endMessage_ : writeMessage_, {x - 60, y + 43, 120, 16}, writeColor_,
                     LINE_SPACE, CENTRED);
    // frame_ runs from 0 to 19, so the hand shifts by one pixel every 5 frames, while the figure
    // changes its picture every 10.
    Dedazive::Review().Draw(g, x - 74 + static_cast<float>(frame_ / 5 % 2), y + 46, 0, HAND);
}

}  // namespace library
