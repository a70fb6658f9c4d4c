/*
 * Lets the player pick one of four save slots, shown two to a page. Init reads a summary of every
 * slot into saveInfo_, and from then on the keys, the questions and the drawing work from those
 * summaries, with page_ and select_ together naming the slot. Keys and touches change these two,
 * and Update puts the row right before it acts on Select. Questions are forms pushed above this
 * one, whose callbacks carry on. Closing with RESULT_CONTINUE leaves the choice to be read through
 * SaveSlot().
 */
#include "game/forms/title/save_form.h"

#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/window.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/sub_form.h"
#include "game/forms/title/menu_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/shared/draw_scopes.h"
#include "library/app/canvas.h"
#include "library/io/log.h"
#include "library/media/text_layout.h"

namespace game {

using framework::VfSoftLabel;
using framework::Window;
using library::Graphics;
using library::Keys;
using library::Rect;

namespace {

constexpr std::string_view WILL_BE_OVERWRITTEN = "今のセーブデータに\n上書きされます";

// The tabs part the values for <0>, <1> and <2>, so their order must match the pattern: town A in
// year 3, month 4 gives 「A」（3年4月）.
std::string Describe(const SavedTown& town) {
    return Macro::LT("「<0>」（<1>年<2>月）", library::TextLayout::PlainText(town.info.name_) + "\t" +
                                                  std::to_string(town.info.Year()) + "\t" +
                                                  std::to_string(town.info.Month()));
}

}  // namespace

bool SaveForm::Init() {
    MyFormBase::Init();
    for (int32_t slot = 0; slot < std::ssize(saveInfo_); ++slot) {
        Summary& summary = library::At(saveInfo_, slot);
        summary = {.used = SaveManager::GetInstance().ExistsGame(slot), .town = {}, .info = {}};
        if (!summary.used) continue;
        summary.town = SaveManager::GetInstance().ReadTown(slot);
        // A town whose saved is 0 still counts as readable and stays in the summary, but its info
        // then comes from SaveInfo::Load.
        if (summary.town && summary.town->saved != 0) {
            summary.info = summary.town->info;
            continue;
        }
        try {
            summary.info = SaveInfo::Load(slot);
        } catch (const library::Error& error) {
            library::Log::Info("SaveInfo", error);  // its game may still load
        }
    }
    // The remainder turns a slot back into its page: slots 1 and 3 both give page 1. GetNewerRow
    // looks at the rows of page_, so the page has to be set first.
    page_ = S::System::CurrentSave % PAGE_MAX;
    select_ = GetNewerRow();
    lastPage_ = page_;
    return true;
}

void SaveForm::OnUpdateSoftLabel(framework::SoftButton&, framework::SoftButton& softR, framework::SoftButton&) {
    softR = VfSoftLabel::MODORU;
}

int32_t SaveForm::GetTouchValue(int32_t type, int32_t index) {
    if (type == GameView::VALUE_PAGE) return page_;
    return type == GameView::VALUE_SELECT ? select_ : MyFormBase::GetTouchValue(type, index);
}

void SaveForm::SetTouchValue(int32_t type, int32_t value) {
    switch (type) {
    case GameView::VALUE_PAGE: page_ = value; break;
    case GameView::VALUE_SELECT: select_ = value; break;
    default: MyFormBase::SetTouchValue(type, value);
    }
}

bool SaveForm::Update() {
    library::Canvas& canvas = GetCanvas();
    formMan_->DrawAllForms();
    UpdateComponents();
    if (canvas.CheckKeyRepeat(Keys::Left) || canvas.CheckKeyRepeat(Keys::Right)) page_ = (page_ + 1) % PAGE_MAX;
    if (canvas.CheckKeyRepeat(Keys::Up) || canvas.CheckKeyRepeat(Keys::Down)) select_ = (select_ + 1) % ROW_END;
    // The comparison with the last frame notices a page turned by key or by touch alike, and the
    // newer save of that page becomes the choice.
    if (std::exchange(lastPage_, page_) != page_) select_ = GetNewerRow();
    // Must come after the changes above and before Select. An unused suspended row cannot stay
    // chosen, so UseEmptySlot is reached with ROW_NORMAL.
    if (!GetSummary(ROW_SUSPENDED).used) select_ = ROW_NORMAL;

    if (canvas.CheckKeyPulse(Keys::Select)) {
        GetSummary(select_).used ? OpenMenu() : UseEmptySlot();
    } else if (VfSoftLabel::MODORU) {
        Pop();
    }
    return true;
}

void SaveForm::OpenMenu() {
    // The player's next save would take the place of the other one without a question.
    const std::optional<SavedTown>& normal = GetSummary(ROW_NORMAL).town;
    const std::string question = select_ == ROW_SUSPENDED && normal
                                     ? LT("<0>が\n消えます。\n新しく始めますか？", Describe(*normal))
                                     : LT(WILL_BE_OVERWRITTEN);
    Push(std::make_shared<MenuForm>(question), [this](VfFormBase& menu) {
        switch (menu.result_) {
        case MenuForm::RESULT_CONTINUE: Continue(); break;
        case MenuForm::RESULT_NEW_GAME: NewGame(); break;
        case MenuForm::RESULT_DELETE: Delete(); break;
        }
    });
}

// Of those that can be read.
int32_t SaveForm::GetNewerRow() const {
    const Summary &suspended = GetSummary(ROW_SUSPENDED), &normal = GetSummary(ROW_NORMAL);
    // Without a suspended save the normal row is taken, even an empty one. If both are used and
    // one can be read, that one wins; if neither can, the suspended row does.
    const bool is_normal =
        !suspended.used || (normal.town && (!suspended.town || normal.town->IsNewerThan(*suspended.town)));
    return is_normal ? ROW_NORMAL : ROW_SUSPENDED;
}

// Whichever of the two goes on, the game soon saves itself over the suspended one, and the player over the other.
void SaveForm::Continue() {
    // Both refer into saveInfo_, so equal addresses below mean that the chosen row is itself the
    // newer one.
    const std::optional<SavedTown>&chosen = GetSummary(select_).town, &newer = GetSummary(GetNewerRow()).town;
    // The question is for a newer, different town that would be lost, such as a normal save of
    // year 5 when the suspended one of year 3 is chosen. A choice that cannot be read passes
    // straight on to loading.
    if (!chosen || !newer || &chosen == &newer || chosen->IsLike(*newer)) {
        Pop(RESULT_CONTINUE);
        return;
    }
    Push(LT("新しいほうの都\n<0>が\n消えます。古いほうで続けますか？", Describe(*newer)), YES_NO, NO,
         [this](VfFormBase& answer) {
             if (answer.result_ == YES) Pop(RESULT_CONTINUE);
         });
}

void SaveForm::UseEmptySlot() {
    // An absent or unreadable suspended save raises no question.
    if (!GetSummary(ROW_SUSPENDED).town) return NewGame();
    Push(LT(WILL_BE_OVERWRITTEN), YES_NO, NO, [this](VfFormBase& answer) {
        if (answer.result_ == YES) NewGame();
    });
}

void SaveForm::NewGame() { Push(screens::MakeAreaSelect(SaveSlot())); }

void SaveForm::Delete() {
    SaveManager::GetInstance().DeleteGame(SaveSlot());
    // Clearing the summary shows the row as empty without reading the slots again. After a
    // suspended save is deleted, the next Update moves the choice to ROW_NORMAL.
    library::At(saveInfo_, SaveSlot()) = {};
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SaveForm::Draw(Graphics& g) {
    constexpr int32_t PITCH = 47, HEIGHT = 41;  // of the rows
    const framework::WindowInfo window = Window::Draw2(
        g, LT("セーブスロット"),
        {.wider = -21, .taller = -50, .header = -4, .page = page_, .pages = PAGE_MAX, .flags = Window::HideBox});
    const Rect box = window.Box;
    g.SetColor(Ink::HEADING);
    g.DrawText(select_ == ROW_SUSPENDED ? "中断データから再開" : "セーブデータを読込", box.X, window.Header.Y,
               box.Width, Graphics::ANCHOR_CENTER);
    for (int32_t row = 0; row < ROW_END; ++row)
        DrawRow(g, window, row, {box.X, box.Y + row * PITCH, box.Width, HEIGHT});
    if (MenuForm* const menu = formMan_->GetForm<MenuForm>()) {
        // Set anew on each draw, so the menu follows the chosen row: 47 lower for row 1 than for
        // row 0.
        menu->SetMenuPosition(
            library::Point(g.GetOriginX() + box.Right() - 78, g.GetOriginY() + box.Y + select_ * PITCH + 24));
    }
    g.SetColor(125, 158, 116);
    g.DrawText("データを選択してください", box.X, window.Footer.Y, box.Width, Graphics::ANCHOR_CENTER);
    DrawComponents(g);
}

void SaveForm::DrawRow(Graphics& g, const framework::WindowInfo& window, int32_t row, const Rect& box) const {
    const Summary& summary = GetSummary(row);
    const bool is_missing = row == ROW_SUSPENDED && !summary.used;
    constexpr auto STRETCH = library::Seb::WrapModes::Scale;
    R::Com::Wndbox().DrawRectLayer(g, box, 0, 0, STRETCH, STRETCH);
    R::Com::Saveload().Draw(g, box.X + 10, box.Y + (summary.info ? 6 : 13), row == ROW_SUSPENDED ? 1 : 0, -1);

    const FontScope font(g, 10);
    if (is_missing) {
        g.DrawString("中断データなし", box.Center().X + 7, box.Y + 15, Graphics::ANCHOR_CENTER, Ink::BODY);
        const OpacityScope half(g, 128);
        g.FillRect(box.X, box.Y, box.Width, box.Height, Graphics::BLACK);
        return;
    }
    // Reaches 5 beyond the box above and below, which makes 51 at a pitch of 47, so no dead strip
    // lies between the rows. A missing suspended save has returned before this and gets no touch
    // area.
    GameView::AddTouch(g, GameView::ID_DLGSEL, box.X, box.Y - 5, box.Width, box.Height + 10,
                       GameView::VALUE_SELECT | row);
    if (!summary.info) return DrawName(g, row, box, summary.used ? "内容不明のデータ" : "空きスロット", box.Y + 16);

    const SaveInfo& info = *summary.info;
    DrawName(g, row, box, library::TextLayout::PlainText(info.name_), box.Y + 9);
    const std::string date =
        Format(info.Year(), 2) + "\t" + std::to_string(info.Month()) + "\t" + Format(info.Week(), 2);
    g.SetColor(Ink::BODY);
    g.DrawText(LT("<0>年 <1>月 <2>週", date), window.Area.X, box.Y + 25, window.Area.Width * 55 / 100,
               Graphics::ANCHOR_LEFT);
    g.DrawString(YEN(info.money_), window.Area.Right(), box.Y + 25, Graphics::ANCHOR_RIGHT);
}

// On a band while the row is chosen.
void SaveForm::DrawName(Graphics& g, int32_t row, const Rect& box, const std::string& name, int32_t y) const {
    // A name 60 wide is widened to 84 and starts 35 left of the box's centre; the band adds 5 on
    // both sides.
    const int32_t width = std::clamp(g.StringWidth(name), 84, 114), x = box.Center().X + 7 - width / 2;
    const Rect band(x - 5, y - 2, width + 10, 14);
    const bool is_chosen = row == select_;
    if (is_chosen) g.FillRect(band.X, band.Y, band.Width, band.Height, Window::SelectBackColor());
    g.SetColor(is_chosen ? Window::SelectTextColor() : Ink::BODY);
    g.DrawText(name, x, y, width, Graphics::ANCHOR_CENTER);
    if (view_->CheckTouch(GameView::ID_DLGSEL, GameView::VALUE_SELECT | row)) {
        g.FillRect(band.X, band.Y, band.Width, band.Height, Rgb(255, 255, 255, 128));
    }
    // The finger is hidden while the menu or a question lies above this form.
    if (is_chosen && IsTop()) R::Com::FingerL().Draw(g, band.Right() + 7, y + 4);
}

}  // namespace game
