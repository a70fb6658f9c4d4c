/*
 * Shows a help window about the cursor mode, at most once in a run. Update advances the animation
 * and closes the form when the screen cursor is off or a closing key is pressed. Draw paints the
 * window and registers the touch that OnTouchEvent passes on as a dialog command.
 */
#include "library/app/screens/controller_form.h"

#include <utility>

#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "library/types/scope_exit.h"

namespace library {

void ControllerForm::Start() {
    // The flag is set before the form is pushed, so a second call does nothing even while the
    // first window is open.
    if (!std::exchange(disp, true)) FormManagerBase::GetInstance().Push(std::make_shared<ControllerForm>());
}

bool ControllerForm::Init() {
    LibraryFormBase::Init();
    frame_ = 0;
    SetSoftLabel("", "戻る");
    return true;
}

bool ControllerForm::Update() {
    constexpr int32_t FRAME_MAX = 24;
    LibraryFormBase::Update();
    frame_ = (frame_ + 1) % FRAME_MAX;
    const bool is_over =
        !canvas_->IsScreenCursor() || canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || IsPushSoftLabel("戻る", 0);
    // While nothing closes the form this is true and Pop isn't called.
    return !is_over || Pop();
}

bool ControllerForm::OnTouchEvent(const TouchEvent& event) {
    if (event.component && event.component->id == ID_DLGCMD) OnTouchDlgCmd(event.type, event.component->value, event);
    return false;
}

void ControllerForm::Draw(Graphics& g) {
    constexpr std::string_view TEXT =
        "<btn=10>ボタンを押すとカーソルモードになります。<br><btn=16,1>/<btn=29,0>でカーソルを移動して<br>"
        "<btn=3>/<btn=0>ボタンでタッチしたのと同じ動きをするよ<br>もう一度、<btn=10>ボタンを押すと元に戻ります。";
    g.PushOrigin(0, 0, false);
    const ScopeExit pop([&g] { g.PopOrigin(); });
    Darken(g, 128);
    const library::Size screen = GetScreenSize();
    const auto x = static_cast<float>(screen.Width / 2 - 155), y = static_cast<float>(screen.Height / 2 - 85);
    Seb& picture = Dedazive::ScreenCursor();
    picture.Draw(g, x, y, 0, Dedazive::SCREEN_CURSOR_WINDOW);
    TextLayout::Draw(g, LT(TEXT), {x + 24, y + 16, 263, 80}, Graphics::GetColorOfRGB(30, 30, 30), 6,
                     Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);

    // Two pictures take turns: 0 for frame_ 0 to 11, 1 for 12 to 23.
    const int32_t frame = frame_ / 12;
    g.PushMatrix(Matrix::Scale(0.5f, 0.5f));
    picture.Draw(g, x + 100, y + 120, frame, Dedazive::SCREEN_CURSOR_FINGER);
    g.PopMatrix();
    picture.Draw(g, x + 171, y + 102, frame, Dedazive::SCREEN_CURSOR_DORAVURE_PS4);
    AddTouch(ID_DLGCMD);
}

}  // namespace library
