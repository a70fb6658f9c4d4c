// Before a poetry contest: who meets whom. The player swaps the town's poets. There is no way back: that key too
// starts the contest.
#include <array>
#include <optional>
#include <utility>

#include "game/competition/poem/poem_object.h"
#include "game/data/character.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/shared/screen.h"
#include "game/people/figure_draw.h"
#include "game/resources/r.h"
#include "library/app/touch/touch_option.h"
#include "library/media/seb.h"

namespace game {

using framework::Window;
using library::At;
using library::Rect;
using library::Seb;
using library::TouchOption;

namespace {

// A swap takes two decisions: the first lifts a poet into held_, the second exchanges them with
// the poet of the chosen bout. The screen works on its own list, and the new order reaches the
// caller only through on_start_, once the start is confirmed. Bouts pair own_ and rivals_ by
// index, so there must be at least as many rivals as own poets.
class PoemFormation final : public Screen {
public:
    using Team = std::vector<screens::Poet>;

    PoemFormation(Team own, Team rivals, std::function<void(const Team&)> onStart)
        : Screen(TYPE_POEM_FORMATION),
          own_(std::move(own)),
          rivals_(std::move(rivals)),
          on_start_(std::move(onStart)) {}

private:
    // Indexed by bout, so a team can have at most three poets.
    static constexpr std::array<std::string_view, 3> TURN_NAME = {"先鋒戦", "中堅戦", "大将戦"};
    static constexpr int32_t POET = 42, SITTING = 0, LIFTED = 2;  // a set of the package "body", and its frames

    int32_t StartButton() const { return Count(own_); }  // for the cursor it is the row below the bouts

    void OnUpdate() override {
        // While a poet is held the row of the start button is left out, so with three poets the
        // cursor has 3 rows instead of 4. That keeps the contest from starting in the middle of a
        // swap.
        StepUpDown(select_, held_ ? Count(own_) : StartButton() + 1);
        // Puts the poet down where they were, as nothing moves before the second decision.
        if (Soft::CANCEL.IsPush()) held_.reset();
        if (!Decided()) return;
        if (select_ == StartButton()) return OnBack();
        // Holding bout 0 and choosing bout 2 turns {A, B, C} into {C, B, A}. Choosing the held
        // bout itself swaps the poet with themselves and so just puts them down.
        if (held_) std::swap(At(own_, *held_), At(own_, select_));
        // Must follow the swap, which still needs the old value. It clears held_ after a swap and
        // otherwise fills it with the chosen bout.
        held_ = held_ ? std::nullopt : std::optional(select_);
    }

    void OnBack() override {
        // The function captures this screen, which therefore has to exist until the question is
        // answered. The order is handed over first and the screen closes afterwards.
        Confirm("歌合を開始します", [this] {
            on_start_(own_);
            Pop(YES);
        });
    }

    void OnUpdateSoftLabel(SoftButton& /*softL*/, SoftButton& softR, SoftButton& /*softM*/) override {
        // Without a held poet the label stays as it was passed in.
        if (held_) softR = Soft::CANCEL;
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "歌合編成", {.wider = 10, .taller = 4, .header = WindowShape::NARROW});
        const Rect box = window.Box;
        // Shares the height among the bouts: a box of 126 gives three bouts 40 each. An empty team
        // would divide by zero here.
        const int32_t pitch = (box.Height - 6) / Count(own_);
        // The hint replaces the whole footer, button and touch area included, in keeping with
        // OnUpdate, which bars the start while a poet is held.
        held_ ? DrawHint(g, window, "誰と入れ替えますか？") : DrawFooter(g, window);
        const FontScope font(g, 9);
        for (int32_t bout = 0; bout < Count(own_); ++bout) {
            DrawBout(g, bout, {box.X + 5, box.Y + 4 + pitch * bout, box.Width - 10, pitch - 2});
        }
    }

    void DrawFooter(Graphics& g, const WindowInfo& window) const {
        constexpr int32_t BUTTON = 54;
        const bool is_selected = select_ == StartButton();
        Pen(g, Ink::HEADING)
            .Left("順番を変える人を選んでください", window.Box.Left + 4, window.Footer.Y,
                  window.Box.Width() - BUTTON - 12);
        g.SetColor(Graphics::BLACK);
        // The touch value carries the same number as the button's row, so touch and cursor both
        // end in the same test in OnUpdate.
        window.DrawCommandBox(std::string_view("開始する"), {window.Box.Right - BUTTON, window.Footer.Y}, BUTTON,
                              {.cursor = is_selected, .touch = GameView::VALUE_SELECT | StartButton()});
    }

    void DrawBout(Graphics& g, int32_t bout, const Rect& card) const {
        const screens::Poet &own = At(own_, bout), &rival = At(rivals_, bout);
        R::Com::RoundBox().DrawRectLayer(g, card.X, card.Y, card.Width, card.Height, 0, 0);
        g.FillRect(card.X + 4, card.Y + 4, 30, card.Height - 8,
                   bout == select_ ? Window::SelectBackColor() : Rgb(230, 230, 230));
        Pen(g, Ink::HEADING).Center(At(TURN_NAME, bout), card.Center().X, card.Y + 6, 110);
        DrawStrength(g, own, card.X + 68, card.Y + 18);
        DrawStrength(g, rival, card.Right() - 68, card.Y + 18);

        // Alternates between 0 and 1 every two frames.
        const int32_t floor = card.Bottom() - 7, wriggle = frame_ / 2 % 2;
        // The rival's frame is flipped, so the two poets mirror each other across the card.
        PoemObject::DrawChara(g, card.Right() - 20, floor, POET, Seb::GetFlipFrame(SITTING, true), *rival.chara);
        // An empty held_ is equal to no bout, so without a held poet all of them sit. The lifted
        // poet and the hand both add wriggle and so move as one.
        if (bout == held_) {
            PoemObject::DrawChara(g, card.X + 20, floor - 10 + wriggle, POET, LIFTED, *own.chara,
                                  FaceFlag::OpenEye | FaceFlag::OpenMouth);
            R::Com::FingerCatch().Draw(g, card.X + 18, floor - 28 + wriggle);
        } else {
            PoemObject::DrawChara(g, card.X + 20, floor, POET, SITTING, *own.chara);
        }
        if (bout == select_) DrawFinger(g, card.X - 1, card.Center().Y);
        GameView::AddTouch(g, GameView::ID_DLGSEL, card.X, card.Y, card.Width, card.Height,
                           GameView::VALUE_SELECT | bout, TouchOption::Create(TouchOption::FLAG_MARKER));
    }

    static void DrawStrength(Graphics& g, const screens::Poet& poet, int32_t x, int32_t y) {
        Seb &label = R::Game::RankStr(), &grade = R::Com::RankGrade();
        label.DrawAnchor(g, x + 6, y + 3, 0, anchor::RIGHT);
        grade.DrawAnchor(g, x + 8, y, PoemObject::GetRank(poet.power), anchor::LEFT);
        Pen(g, Ink::BODY).Center(poet.chara->name_, x, y + 17, 60);
    }

    Team own_;
    const Team rivals_;
    const std::function<void(const Team&)> on_start_;
    std::optional<int32_t> held_;  // the bout whose poet hangs at the finger
};

}  // namespace

screens::ScreenPtr screens::MakePoemFormation(std::vector<Poet> own, std::vector<Poet> rivals,
                                              std::function<void(const std::vector<Poet>& own)> onStart) {
    return std::make_shared<PoemFormation>(std::move(own), std::move(rivals), std::move(onStart));
}

}  // namespace game
