// The next rung of the combat training: who waits behind the curtain, and what a win brings.
#include <algorithm>

#include "game/battle/challenge_battle.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "library/io/array_util.h"
#include "library/types/graph.h"

namespace game {

using library::ArrayUtil;
using library::At;
using library::Deref;
using library::Graph;
using library::Rect;

namespace {

// Shows the ChallengeBattle that AppData keeps for the current S::CombatLevel. OnInit fetches or
// creates it, frame_ then times the smoke, the curtain and the prizes, and after that a decision
// leads through a check and a question to Begin. While S::CombatWait is above 0 there is no fight
// to show: the curtain stays down and the prizes are question marks.
class CombatTraining final : public Screen {
public:
    CombatTraining() : Screen(TYPE_COMBAT_TRAINING) {}

private:
    static constexpr int32_t PER_ROW = 3, ROWS = 3;
    static constexpr int32_t SMOKE_FRAME = 10, OPEN_FRAME = 20;  // a fight that was seen before begins open

    static bool IsOffered() { return S::CombatWait < 1; }

    void OnInit() override {
        apdat_->TouchGuide()->Remove(TouchGuide::ID_COMBAT_TRAINING);
        S::CombatRemindCount = 0;
        S::CombatRemindWait = 0;
        apdat_->KillEvent(EventData::ID_COMBAT_REMIND);

        // Starting at 20 skips the smoke, its sound and the rise of the curtain; just a newly made
        // fight goes back to 0.
        frame_ = OPEN_FRAME;
        if (!IsOffered()) return;
        // A reference to AppData's own pointer, so the assignment below replaces the stored fight.
        // Coming back at the same level finds the same fight, with its monsters and prizes.
        std::shared_ptr<ChallengeBattle>& fight = apdat_->challengeBattle_;
        if (!fight || fight->level_ != S::CombatLevel) {
            fight = std::make_shared<ChallengeBattle>();
            fight->Init(S::CombatLevel);
            frame_ = 0;
        }
        LineUpEnemies(*fight);
    }

    // One of each kind, the strongest first.
    void LineUpEnemies(const ChallengeBattle& fight) {
        for (const std::vector<int32_t>& wave : fight.monsters_) {
            for (const int32_t id : wave) {
                if (std::ranges::count(enemies_, id, &MonsterData::id_) == 0) enemies_.push_back(&MonsterData::Get(id));
            }
        }
        // Shuffled before a stable sort, so kinds of equal rank stand in random order while the
        // ranks still fall. Cutting to 9 afterwards drops the weakest.
        ArrayUtil::Shuffle(enemies_);
        std::ranges::stable_sort(enemies_, std::greater{}, &MonsterData::rank_);
        if (Count(enemies_) > PER_ROW * ROWS) enemies_.resize(PER_ROW * ROWS);
    }

    void OnUpdate() override {
        if (frame_ == SMOKE_FRAME) apdat_->PlaySe(R::Sound::BOMB);
        if (frame_ < OPEN_FRAME || !IsOffered() || !Decided()) return;
        if (const auto reason = apdat_->DoCheckBattleMode(nullptr, nullptr)) return Tell(*reason);
        Confirm("戦闘演習を開始します", [this] { Begin(); });
    }

    void Begin() {
        using enum MonsterData::Types;
        const auto quest = MakeDummyBattle(S::CombatLevel - 1);
        for (const MonsterData::Types type : {Yokai, Ghost, Bandit})
            quest->monsterTypes_.push_back(static_cast<int32_t>(type));
        apdat_->StartBattleMode(quest, /*test=*/false);
        S::CombatWait = HotelTime::Calender().Week() > 2 ? 2 : 1;  // so that about a month passes
        OnBack();
    }

    // Begin leaves by this way too, so the mark for a new fight goes out whether the player turns
    // back or fights.
    void OnBack() override {
        S::CombatNew = 0;
        Pop();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "戦闘演習", {.wider = 10, .taller = -60, .header = WindowShape::NARROW});
        const Rect inside = window.Area;
        DrawGround(g, inside.X, inside.Y);
        DrawPrizes(g, {inside.X + 94, inside.Y, inside.Width - 88, inside.Height + 5});
        if (S::CombatNew == 1) AppDraw::DrawNew(g, window.Box.Left + 2, window.Box.Top - 1, 0, 0.3F);
        if (frame_ < OPEN_FRAME) return;
        IsOffered() ? DrawCommand(g, window, "戦闘を開始する")
                    : DrawHint(g, window, LT("<0>ヶ月後に実施できます", S::CombatWait));
    }

    void DrawGround(Graphics& g, int32_t x, int32_t y) const {
        enum : int32_t { GROUND, CURTAIN };
        DrawSprite(g, R::Game::Enshubg(), x, y, GROUND);
        const ClipScope clip(g, x + 1, y + 1, 88, 68);
        // From the back to the front, so that the nearer rows cover those behind.
        for (int32_t i = Count(enemies_) - 1; i >= 0; --i) DrawEnemy(g, i, x, y);
        // Rises between frame 5 and frame 20, so it is up just as the screen begins to take a
        // decision.
        const int32_t lifted = IsOffered() ? Graph::Easing(0, 70, 15, frame_ - 5, 80) : 0;
        DrawSprite(g, R::Game::Enshubg(), x + 1, y + 1 - lifted, CURTAIN);
        const int32_t rows = (Count(enemies_) + PER_ROW - 1) / PER_ROW;
        if (rows > 0 && frame_ >= OPEN_FRAME) DrawSpeech(g, "勝負だ!!", x + 44, y + 66, 8 * rows + 17);
    }

    // The rows fill from the front, and who is left alone in one stands in its middle.
    void DrawEnemy(Graphics& g, int32_t index, int32_t left, int32_t top) const {
        const int32_t row = index / PER_ROW, count = Count(enemies_);
        const bool is_alone = index == count - 1 && index % PER_ROW == 0;
        // Two enemies take columns 2 and 1. With four, index 3 is alone in row 1 and gets column
        // 1: x is left + 14 + 12 + 26 = left + 52, and y is top + 54.
        const int32_t column = count == 2 ? 2 - index : is_alone ? 1 : index % PER_ROW;
        const int32_t x = left + 14 + 12 * (row % 2) + 26 * column, y = top + 66 - 12 * row;
        // The monsters appear from frame 12, when the smoke that started at frame 10 is already
        // drawn over them.
        if (frame_ > SMOKE_FRAME + 1)
            AppDraw::DrawMonster(g, x, y, R::Monster::STAND_R, BlinkFrame(), At(enemies_, index));
        if (frame_ >= SMOKE_FRAME && frame_ < OPEN_FRAME)
            DrawEffect(g, R::Effect::Smoke3(), x, y - 5, (frame_ - SMOKE_FRAME) / 2);
    }

    void DrawPrizes(Graphics& g, const Rect& area) const {
        const int32_t x = area.Center().X;
        R::Com::Level().DrawAnchor(g, x, area.Y + 2, 0, anchor::RIGHT);
        DrawNumber(g, R::Com::NumLevel(), S::CombatLevel, x + 4, area.Y + 1, anchor::LEFT);
        Pen(g, Ink::HEADING).Center("報酬", x, area.Y + 20, area.Width);

        const FontScope font(g, SMALL_FONT);
        const ClipScope clip(g, area.X, area.Y, area.Width, area.Height);
        // Has to return before the Deref below, since without an offer OnInit makes no fight and
        // the pointer may be null.
        if (!IsOffered()) {
            for (const int32_t y : {40, 56}) Pen(g, Ink::GREYED).Center("？？？", x, area.Y + y, area.Width);
            return;
        }
        int32_t row = 0;
        for (const auto& [item, amount] : Deref(apdat_->challengeBattle_).prizeList_) {
            // Row 0 rises from frame 12 to 17, and each further row starts 3 frames later. The
            // next line raises row inside its call, so this must be worked out first.
            const int32_t sunk = Graph::Easing(40, 0, 5, frame_ - 12 - 3 * row, 80);
            DrawPrize(g, ItemData::Get(item), amount, x, area.Y + 38 + 17 * row++ + sunk, area.Width);
        }
    }

    std::vector<MonsterData*> enemies_;
};

}  // namespace

screens::ScreenPtr screens::MakeCombatTraining() { return std::make_shared<CombatTraining>(); }

}  // namespace game
