/*
 * Shows a message with one or more buttons and hands the answer to a callback. The constructor
 * makes the buttons and fits the window to the wrapped text; Update reads the keys, and Draw
 * places the buttons together with their touch areas. Every answer goes through End, which stores
 * it and marks the form; the next Update pops it, and Finish calls the callback. dialogResult_ is
 * shared by all dialogs, so a new one overwrites the answer of the one before.
 */
#include "library/app/screens/dialog_form.h"

#include <algorithm>
#include <array>
#include <utility>

#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/dialog.h"
#include "library/app/forms/form_manager_base.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/storage/record_store.h"
#include "library/io/string_util.h"
#include "library/media/dedazive.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t WINDOW_WIDTH = 200;
constexpr int32_t MARGIN = 8;        // beside the message
constexpr int32_t MESSAGE_TOP = 31;  // below the title
constexpr int32_t ROW_HEIGHT = 21;   // of buttons
constexpr int32_t BUTTON_HEIGHT = 16, BUTTON_GAP = 6;
constexpr int32_t TEXT_HEIGHT = 12;

// Also those that are broken at the edge.
int32_t CountLines(std::string_view message, int32_t width) {
    TextLayout text;
    text.SetSize(static_cast<float>(width), TextLayout::NO_LIMIT);
    text.SetText(message);
    // At least 1, because GetLineSpace divides by it.
    return std::max(Div(text.GetHeight(), text.GetLineHeight()), 1);
}

// Few lines stand apart, many move together: 1 to 4 lines get 6, 8 lines get 3, and from 24 on it
// is 1.
int32_t GetLineSpace(int32_t lines) { return std::clamp(24 / lines, 1, 6); }

}  // namespace

// --- The window ---------------------------------------------------------------------------------------------

DialogForm::DialogForm(int32_t type, std::string_view title, std::string_view message, std::string_view cmds,
                       bool cmdsVertical)
    : LibraryFormBase(FORMID_DIALOG),
      cmdsVertical_(cmdsVertical),
      title_(title),
      message_(message),
      buttons_(MakeButtons(type, cmds)) {
    // Otherwise GetResult would still give the answer of an earlier dialog while this one is open.
    dialogResult_ = RESULT_OPEN;
    const int32_t count = GetButtonCount();
    // Side by side, the buttons share the width: 2 get (198 − 12) / 2 = 93, 3 get (198 − 18) / 3 =
    // 60. A single one gets 100.
    buttonWidth_ = cmdsVertical_ ? 192 : count < 2 ? 100 : std::min(100, (198 - BUTTON_GAP * count) / count);
    const int32_t lines = CountLines(message_, WINDOW_WIDTH - 2 * MARGIN), line_space = GetLineSpace(lines);
    // Two lines in a row layout need 58 + 2 × (6 + 12) = 94, unless the screen is too low for
    // that.
    ResizeWindow(WINDOW_WIDTH, LimitHeight(GetHeightWithoutMessage() + lines * (line_space + TEXT_HEIGHT)), line_space);
}

std::vector<DialogForm::Button> DialogForm::MakeButtons(int32_t type, std::string_view cmds) {
    constexpr std::array<int32_t, 3> ANSWERS = {Dialog::BUTTON_YES, Dialog::BUTTON_NO, Dialog::BUTTON_CANCEL};
    const bool is_question = type == Dialog::DIALOG_YESNO || type == Dialog::DIALOG_YESNOCANCEL;
    const bool is_note = type == Dialog::DIALOG_INFO || type == Dialog::DIALOG_WARNING || type == Dialog::DIALOG_ERROR;
    std::vector<std::string> texts = StringUtil::Split(cmds, ",");
    const bool is_usual = texts.empty();
    if (is_usual && is_question) texts = {LT("はい"), LT("いいえ")};
    if (is_usual && type == Dialog::DIALOG_YESNOCANCEL) texts.push_back(LT("中止"));
    // Also reached by types that are neither question nor note, so there is at least one button
    // for Decide to read.
    if (texts.empty()) texts = {LT("了解")};

    std::vector<Button> buttons;
    for (std::string& text : texts) {
        auto result = static_cast<int32_t>(buttons.size());
        // A question answers by place: yes, no, cancel, and cancel again from the fourth label on.
        // Notes answer OK whichever label is pressed. With labels of its own, any other type keeps
        // the numbers 0, 1, 2.
        if (is_question) result = result < 3 ? ANSWERS[static_cast<std::size_t>(result)] : Dialog::BUTTON_CANCEL;
        else if (is_note || is_usual) result = Dialog::BUTTON_OK;
        buttons.push_back({std::move(text), result});
    }
    return buttons;
}

int32_t DialogForm::GetHeightWithoutMessage() const {
    return cmdsVertical_ ? GetButtonCount() * ROW_HEIGHT + 37 : ROW_HEIGHT + 37;
}

// The screen stays visible around it: above and below, where it is higher than wide.
int32_t DialogForm::LimitHeight(int32_t height) {
    if (!IApplication::FindCurrentApp()) return height;
    const library::Size screen = GetScreenSize();
    // A screen of 320 × 240 leaves 220 for the window, one of 240 × 320 leaves 260.
    return std::min(height, screen.Height - (screen.Height < screen.Width ? 20 : 60));
}

void DialogForm::ResizeWindow(int32_t windowW, int32_t windowH, int32_t lineSpace) {
    windowSize_ = {windowW, windowH};
    textLay_ = TextLayout(true, true);  // what is too long for the screen gets smaller letters
    // The message gets what title and buttons leave over: of a height of 94 in a row layout, 94 −
    // 58 = 36, just two lines of 18.
    textLay_.SetSize(static_cast<float>(windowW - 2 * MARGIN), static_cast<float>(windowH - GetHeightWithoutMessage()));
    textLay_.SetLineSpace(lineSpace == -1 ? GetLineSpace(CountLines(message_, windowW - 2 * MARGIN)) : lineSpace);
    textLay_.SetColor(COLOR_TEXT);
    textLay_.SetText(message_);
    textLay_.Flush();
}

// --- Life ---------------------------------------------------------------------------------------------------

void DialogForm::Start(int32_t type, std::string_view title, std::string_view message, std::string_view cmds,
                       OnFinishMethod onFinish) {
    // Everything is captured by reference, so the lambda has to run before Start returns.
    IApplication::RunOnUiThread([&] {
        const auto form = std::make_shared<DialogForm>(type, title, message, cmds);
        form->SetOnFinish(std::move(onFinish));
        FormManagerBase::GetInstance().Push(form);
    });
}

bool DialogForm::IsEnd() {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    const FormBase* const top = forms ? forms->GetTopForm() : nullptr;
    // Only the top form counts: a dialog covered by another kind of form is taken as ended, and so
    // is an empty stack.
    return !top || top->GetId() != FORMID_DIALOG;
}

bool DialogForm::Init() {
    LibraryFormBase::Init();
    select_ = 0;
    SetSoftLabel("", "戻る");
    return true;
}

bool DialogForm::Update() {
    LibraryFormBase::Update();
    // Comes before the keys, so a further press can't change an answer that is already given.
    if (end_) return Pop();
    if (GetButtonCount() > 1) {
        SelectByKeys(cmdsVertical_ ? Canvas::KEY_UP : Canvas::KEY_LEFT,
                     cmdsVertical_ ? Canvas::KEY_DOWN : Canvas::KEY_RIGHT, GetButtonCount());
    }
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
        Decide();
        // Leaves at once, so that a back label pressed in the same update does not replace the
        // answer.
        return true;
    }
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && canvas_->CheckKeyPulse(Canvas::KEY_0)) CountRemoval();
    if (IsPushSoftLabel("戻る", 0)) Back();
    return true;
}

// Whoever presses the key often enough deletes all saves.
void DialogForm::CountRemoval() {
    constexpr int32_t FIRST_WARNING = 5, PRESSES = 10;
    // Presses 1 to 4 show nothing, the 5th says that 5 are left, the 9th that 1 is left, and the
    // 10th deletes. The count then stays at 10, and more presses do nothing.
    if (removeCount_ == PRESSES || ++removeCount_ < FIRST_WARNING) return;
    message_ = "セーブデータ削除まで\nあと " + std::to_string(PRESSES - removeCount_) + "回";
    if (removeCount_ == PRESSES) {
        RecordStore::OpenRecordStore(0)->RemoveAllRecord();
        message_ = "セーブデータを削除しました";
    }
    textLay_.SetText(message_);
}

void DialogForm::Decide() { End(At(buttons_, select_).result); }

void DialogForm::Back() { End(RESULT_BACK); }

void DialogForm::End(int32_t result) {
    // result_ is what this dialog's callback gets; the static copy outlives the form for
    // GetResult.
    result_ = dialogResult_ = result;
    end_ = true;
}

bool DialogForm::Finish() {
    LibraryFormBase::Finish();
    // Emptied before the call, so the callback runs once at most. A dialog that is finished
    // without an answer passes RESULT_OPEN.
    if (const OnFinishMethod method = std::exchange(onFinish_, nullptr)) method(result_);
    return true;
}

// --- Drawing ------------------------------------------------------------------------------------------------

void DialogForm::Draw(Graphics& g) {
    if (end_) return;
    g.PushOrigin(0, 0, false);
    const ScopeExit pop([&g] { g.PopOrigin(); });
    const float scale = IApplication::GetCurrentApp().GetScaleRatio() / 100;
    // Undoes the scale to get drawing units: 960 pixels at 200 per cent are 480.
    const float width = g.GetRenderRect().width / scale, height = g.GetRenderRect().height / scale;
    if (bgDraw_) g.FillRect(0, 0, width, height, Graphics::GetColorOfRGB(0, 0, 0, 192));
    const int32_t x = ToInt(width / 2) - windowSize_.Width / 2, y = ToInt(height / 2) - windowSize_.Height / 2;
    DrawWindow(g, x, y, windowSize_.Width, windowSize_.Height, title_);
    textLay_.Draw(g, static_cast<float>(x + MARGIN), static_cast<float>(y + MESSAGE_TOP));

    const int32_t count = GetButtonCount(), middle = x + (windowSize_.Width - buttonWidth_) / 2;
    for (int32_t i = 0; i < count; ++i) {
        const int32_t step = buttonWidth_ + BUTTON_GAP;
        // Centres the whole row. Three buttons of 60 have a step of 66 and a middle of x + 70, so
        // they start at x + 4, x + 70 and x + 136.
        const int32_t left = cmdsVertical_ ? middle : middle - (count - 1) * step / 2 + step * i;
        // In a column of three the tops lie 62, 41 and 20 above the lower edge; a row lies at 20
        // as well.
        const int32_t top = y + windowSize_.Height - (cmdsVertical_ ? ROW_HEIGHT * (count - i) - 1 : 20);
        DrawButton(g, i, left, top);
        AddTouches(i, left, top);
    }
}

void DialogForm::DrawButton(Graphics& g, int32_t index, int32_t x, int32_t y) const {
    constexpr int32_t SELECTED_FRAME = 2, FRAME = 1, LINE_SPACE = 6;
    const bool is_selected = index == select_;
    const auto left = static_cast<float>(x), top = static_cast<float>(y);
    Dedazive::Window().DrawHorizontalLayer(g, left, top, buttonWidth_, is_selected ? SELECTED_FRAME : FRAME, 0);
    TextLayout::Draw(g, At(buttons_, index).text, {left, top, static_cast<float>(buttonWidth_), BUTTON_HEIGHT},
                     is_selected ? COLOR_SELECTED : COLOR_TEXT, LINE_SPACE,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// Larger than the buttons. A single one is pressed anywhere.
void DialogForm::AddTouches(int32_t index, int32_t x, int32_t y) const {
    const int32_t count = GetButtonCount();
    if (count < 2) {
        AddTouch(ID_DLGCMD);
    } else if (!cmdsVertical_) {
        AddTouch(ID_DLGCMD, x, y - 12, buttonWidth_, 40, VALUE_SELECT + index);
    } else {
        const bool is_first = index == 0, is_last = index == count - 1;
        // Areas in a column meet without gaps: each covers y − 2 to y + 19, one row of 21. The
        // first reaches 12 further up, the last 12 further down.
        AddTouch(ID_DLGCMD, x, y - (is_first ? 14 : 2), buttonWidth_, is_first || is_last ? 33 : 21,
                 VALUE_SELECT + index);
    }
}

}  // namespace library
