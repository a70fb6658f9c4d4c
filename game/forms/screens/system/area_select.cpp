// The beginning of a play: the player chooses the land and names the capital.
#include <optional>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "game/data/area_data.h"
#include "game/data/character.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/online/main_panel.h"
#include "game/resources/r.h"
#include "game/save/new_play.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/app/touch/touch_option.h"
#include "library/io/log.h"
#include "library/media/seb.h"

namespace game {

using framework::Window;
using library::At;
using library::Rect;
using library::Seb;
using library::TouchOption;

namespace {

// Works over several updates. Deciding an open land shows the name panel, whose answer is left in
// name_; a later OnUpdate takes it from there, asks about carrying data over if a play has been
// finished, and Begin starts the game in the given slot.
class AreaSelect final : public Screen {
public:
    explicit AreaSelect(int32_t slot) : Screen(TYPE_AREA_SELECT), slot_(slot) {}

private:
    // The mark that opens double speed in the settings also serves as the sign of a finished play.
    static bool HasFinishedAPlay() { return S::System::OpenHighspeed == 1; }
    // Some lands are open from the start; one finished play opens all the others.
    static bool IsOpen(const AreaData& area) { return area.Check(AreaData::FLAG_INIT_FIND) || HasFinishedAPlay(); }

    void OnInit() override { R::Area::Load(); }
    // Pairs with the Load in OnInit, since SubForm::Finish skips this for a screen that never
    // began.
    void OnFinish() override { R::Area::Dispose(); }

    void OnUpdate() override {
        // Takes the answer out and leaves nothing behind, so each name is handled once. The return
        // keeps the same update from also moving the cursor.
        if (const std::optional<std::string> name = std::exchange(*name_, std::nullopt)) return OnNamed(*name);
        StepUpDown(select_, Count(areas_));
        const AreaData* const area = Chosen(areas_);
        if (!area || !IsOpen(*area)) return;
        // The callback holds a copy of the shared pointer and not `this`, so it may still write
        // when the screen is gone. It only stores the name; acting on it is left to OnUpdate.
        std::make_shared<MainPanel>(LT("都の名前"), LT("ほがらか京"))
            ->Show([name = name_](const MainPanel::Result& typed) { *name = typed; });
    }

    void OnNamed(const std::string& name) {
        // After no finished play there is nothing to carry over, so the question is left out.
        if (!HasFinishedAPlay()) return Begin(name, false);
        Push("周回データを使いますか？", YES_NO, [this, name](VfFormBase& question) {
            // Without an answer the player is back at the list. The name has been taken out of
            // name_ by then and has to be typed again.
            if (question.result_ != NO_ANSWER) Begin(name, question.result_ == YES);
        });
    }

    void Begin(const std::string& name, bool carries_over) {
        // The new play is set up before its form is made, and the form takes over last. If a step
        // throws, the current form has not been changed, so the player stays here and is told.
        try {
            apdat_->NewGame(slot_, {NewPlay{name, At(areas_, select_)->id_, carries_over}});
            apdat_->frmGame_ = std::make_shared<GameForm>();
            formMan_->ChangeCurrentForm(apdat_->frmGame_, false);
        } catch (const std::exception& error) {
            library::Log::Swallowed("beginning a play", error);
            Tell("ゲームの開始に失敗しました");
        }
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "はじめから", {.wider = -10, .taller = -16, .header = WindowShape::NARROW});
        const Rect box = window.Box, inside = window.Area;
        const AreaData& shown = *At(areas_, select_);
        const Pen label(g, Ink::HEADING);
        label.Left("マップ選択", inside.X, box.Y + 6, 84);
        label.Right("ｸﾘｱﾎﾟｲﾝﾄ", inside.Right(), box.Y + 6, 80);

        Seb& picture = R::Area::Bg();
        // The lower edge of the picture, from which the person and the rows are measured. With
        // box.Y at 40 and a picture 100 high it is 161, and the rows start at 167, 185 and so on.
        const int32_t ground = box.Y + 21 + picture.GetBRect(0).Height;
        picture.DrawAnchor(g, box.Center().X, box.Y + 21, shown.map_, anchor::CENTER);
        DrawPerson(g, Character::Advisor(), Pose::Standing, box.Center().X + 30, ground - 6);

        for (int32_t row = 0; row < Count(areas_); ++row) DrawRow(g, inside, row, ground + 6 + row * 18);
        // For a closed land the condition for opening it takes the place of its description.
        IsOpen(shown) ? DrawHint(g, window, shown.explain_)
                      : DrawHint(g, window, "一度クリアすると選べます", Ink::GREYED);
    }

    void DrawRow(Graphics& g, const Rect& inside, int32_t row, int32_t y) const {
        const AreaData& area = *At(areas_, row);
        const bool is_open = IsOpen(area);
        if (row == select_) g.FillRect(inside.X - 1, y - 1, inside.Width + 2, 14, Window::SelectBackColor());
        const Pen pen(g, is_open ? Ink::BODY : Ink::GREYED);
        pen.Left(std::to_string(row + 1) + (Macro::Jp() ? "." : ". ") + LT(area.name_), inside.X, y, inside.Width - 66);
        // Only -1 means that the land has no score; a score of 0 is shown as a number.
        if (const int64_t best = S::System::AreaHighscore(area.id_); best != -1) {
            pen.Right(POINT(best), inside.Right(), y, 62);
        } else {
            Pen(g, is_open ? Ink::LACKING : Ink::GREYED).Right("未ｸﾘｱ", inside.Right(), y, 62);
        }
        // Closed lands get a touch area too, so that they can be marked and looked at; OnUpdate
        // refuses to begin with them. The marker flag makes the first tap only mark the row.
        GameView::AddTouch(g, GameView::ID_DLGSEL, inside.X, y, inside.Width, 12, GameView::VALUE_SELECT | row,
                           TouchOption::Create(TouchOption::FLAG_MARKER));
        if (row == select_) R::Com::FingerL().Draw(g, inside.Right() + 10, y + 6);
    }

    const int32_t slot_;
    const std::vector<AreaData*> areas_ = AreaData::Select([](const AreaData&) { return true; });
    // Where the name panel, which may outlive this screen, leaves its answer.
    const std::shared_ptr<MainPanel::Result> name_ = std::make_shared<MainPanel::Result>();
};

}  // namespace

screens::ScreenPtr screens::MakeAreaSelect(int32_t slot) { return std::make_shared<AreaSelect>(slot); }

}  // namespace game
