// A charm card calls up to three shikigami out of smoke, and the player takes one of them.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/app/touch/touch_option.h"
#include "library/io/array_util.h"

namespace game {

using framework::VfUtil;
using framework::Window;
using library::ArrayUtil;
using library::At;
using library::Rect;
using library::TouchOption;

namespace {

// Picks up to three callable shikigami, lets them appear and waits for a choice. The flag
// is_choosing_ divides the two phases: until it is set, OnUpdate just runs Reveal and the cards
// take no touches. Take is the one way to RESULT_DONE, and a single candidate goes there without a
// reveal.
class ShikigamiDraw final : public Screen {
public:
    ShikigamiDraw() : Screen(TYPE_GETSHKIGAMI_SELECT) {}

private:
    static constexpr int32_t CARDS = 3, REVEAL_FRAME = 10;

    // Those that came before come again, so that going back draws no others.
    void OnInit() override {
        candidates_ = MonsterData::SelectCallable();
        ArrayUtil::Shuffle(candidates_);
        // A lower key comes first, and taking off 10 puts found ones ahead: rank 3 gives -7,
        // before an unfound rank 1. The shuffle beforehand settles the order of equal keys.
        std::ranges::stable_sort(candidates_, {}, [](const MonsterData* monster) {
            return monster->rank_ - (monster->state_ == MonsterData::STATE_FINDED ? 10 : 0);
        });
        if (Count(candidates_) > CARDS) candidates_.resize(CARDS);
        // This mark is what takes 10 off their keys when the screen is opened again.
        for (MonsterData* candidate : candidates_) candidate->ChangeState(MonsterData::STATE_FINDED);
        if (candidates_.empty()) Pop();
    }

    void OnUpdate() override {
        if (Count(candidates_) == 1) return Take(*candidates_.front());
        if (!is_choosing_) return Reveal();
        StepSideways(select_, Count(candidates_));
        if (MonsterData* const chosen = Chosen(candidates_)) Take(*chosen);
    }

    void Reveal() {
        if (frame_ == REVEAL_FRAME) apdat_->PlaySe(R::Sound::SE_01);
        // The wait is 30 frames at first, and 16 once the event has been seen.
        if (frame_ < (apdat_->CheckAlreadyEvent(EventData::ID_USE_SHIKIFUDA2) ? 16 : 30)) return;
        // Set before the event is tried, so that Reveal isn't entered again when this screen goes
        // on.
        is_choosing_ = true;
        apdat_->TryExecEvent(EventData::ID_USE_SHIKIFUDA2, std::to_string(Count(candidates_)), {Count(candidates_)});
    }

    void Take(MonsterData& shikigami) {
        screens::ShowNewShikigami(shikigami);
        Pop(RESULT_DONE);
    }

    void OnUpdateSoftLabel(SoftButton& /*softL*/, SoftButton& softR, SoftButton& /*softM*/) override {
        if (!is_choosing_) softR = Soft::NONE;
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "式神選択", {.wider = 12, .taller = -30, .side = -2});
        const Rect box = window.Box;
        Pen(g, Ink::HEADING).Center("使役する式神を選びましょう", window.Header.X, window.Header.Y, box.Width);
        const FontScope font(g, SMALL_FONT);
        for (int32_t i = 0; i < Count(candidates_); ++i) {
            // Divided by CARDS and not by the number of candidates, so two cards keep the width of
            // a third and the last place stays empty.
            const auto place = VfUtil::GetDivisionArea(box.X + 5, box.Right() - 5, 2, i, CARDS);
            DrawCard(g, i, {place.Left, box.Y + 5, place.Width(), box.Height - 10});
        }
        DrawFace(g, Character::Get(Character::ID_ZUMBEL), box.X, window.Footer.Y - 1);
        if (frame_ < REVEAL_FRAME) return;
        g.SetColor(Ink::HEADING);
        Fukidashi::ShowSideFukidashi(g, box.X + 20, window.Footer.Y, box.Width - 20,
                                     At(candidates_, select_)->explain_);
    }

    void DrawCard(Graphics& g, int32_t index, const Rect& card) const {
        const MonsterData& shikigami = *At(candidates_, index);
        R::Com::RoundBox().DrawRectLayer(g, card.X, card.Y, card.Width, card.Height, 0, 0);
        // Before frame 10 a card shows just its box and the effect. The sound in Reveal falls on
        // the frame at which the pictures appear.
        if (frame_ >= REVEAL_FRAME) {
            if (index == select_)
                g.FillRect(card.X + 4, card.Y + 4, card.Width - 8, card.Height - 8, Window::SelectBackColor());
            DrawMonsterBlack(g, card.Center().X, card.Y + 36, R::Monster::STAND_R, 0, shikigami);
            Pen(g, Ink::HEADING).Center(shikigami.feature_, card.Center().X, card.Y + 44, card.Width - 10);
            DrawFigures(g, shikigami, card);
            if (index == select_) DrawFinger(g, card.X + 4, card.Y + 26);
        }
        // Drawn after the picture and the figures, so that it lies over them; halving frame_ holds
        // each step of the effect for two frames.
        DrawEffect(g, R::Effect::Repair(), card.Center().X, card.Y + 28, frame_ / 2);
        if (!is_choosing_) return;
        // The index is packed into the touch value beside VALUE_SELECT, so a touch tells which
        // card was meant.
        GameView::AddTouch(g, GameView::ID_DLGSEL, card.X, card.Y, card.Width, card.Height,
                           GameView::VALUE_SELECT | index, TouchOption::Create(TouchOption::FLAG_MARKER));
    }

    // Its three statuses and its cost in mana, two in a line.
    static void DrawFigures(Graphics& g, const MonsterData& shikigami, const Rect& card) {
        // One cell more than there are statuses: with three, cells 0 to 2 hold them and cell 3, on
        // the right of the second line, holds the mana cost.
        for (int32_t cell = 0; cell <= Count(MonsterData::STATUSNAMES3); ++cell) {
            const auto place = VfUtil::GetDivisionArea(card.X + 6, card.Right() - 6, 3, cell % 2, 2);
            const int32_t y = card.Y + 62 + 15 * (cell / 2);
            if (cell < Count(MonsterData::STATUSNAMES3)) {
                const int32_t value = shikigami.GetStatus(MonsterData::Status{cell});
                Pen(g, Ink::HEADING).Left(At(MonsterData::STATUSNAMES3, cell), place.Left, y, 11);
                // Changes just the width: 7 stays whole, 45 shrinks to 0.8 and 120 to 0.65, which
                // leaves longer numbers room beside the label.
                const ScaleScope narrow(g, value < 10 ? 1 : value < 100 ? 0.8F : 0.65F, 1);
                DrawNumber(g, R::Com::Num17(), value, place.Right, y, anchor::RIGHT);
            } else {
                DrawManaCost(g, shikigami.summonCost_, place.Right - 10, y);
            }
        }
    }

    // Its order is that of the cards, so select_ and the touch values index it directly.
    std::vector<MonsterData*> candidates_;
    bool is_choosing_ = false;
};

}  // namespace

screens::ScreenPtr screens::MakeShikigamiDraw() { return std::make_shared<ShikigamiDraw>(); }

}  // namespace game
