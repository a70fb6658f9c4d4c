// For developers: a raid of exactly the monsters that they ask for, against all shikigami.
#include <algorithm>
#include <utility>

#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/types/geometry/dir.h"

namespace game {

using library::At;
using library::Canvas;
using library::Dir;
using library::Rect;

namespace {

// Keeps one row for each monster that is not a shikigami. Left and right change the count of the
// selected row. Deciding twice, first to reach the button and then to press it, hands the rows
// above 0 to a dummy quest.
class BattleTest final : public Screen {
public:
    BattleTest() : Screen(TYPE_BATTLE_TEST) {
        for (const MonsterData* monster : MonsterData::data()) {
            if (monster->type_ != MonsterData::Types::Shikigami) troops_.push_back({monster});
        }
        // Stable, so monsters with the same sort_ keep the order of the data.
        std::ranges::stable_sort(troops_, {}, [](const Troop& troop) { return troop.monster->sort_; });
    }

private:
    static constexpr int32_t SHOW_BATTLETEST_H = 7, MOST = 99;
    enum : int32_t { FOCUS_LIST, FOCUS_START };

    struct Troop {
        const MonsterData* monster;
        int32_t count = 0;
    };

    void OnUpdate() override {
        const int32_t row = select_;
        ScrollControl(Count(troops_), SHOW_BATTLETEST_H);
        // Moving to another row takes the focus back to the list, so the next decision reaches the
        // button again instead of starting the raid.
        if (select_ != row) focus_ = FOCUS_LIST;
        int32_t& count = At(troops_, select_).count;
        if (GetCanvas().CheckKeyRepeat(Canvas::KEY_LEFT)) count = std::max(count - 1, 0);
        if (GetCanvas().CheckKeyRepeat(Canvas::KEY_RIGHT)) count = std::min(count + 1, MOST);
        // The exchange sets the focus and returns the old one in one step: the first decision
        // finds FOCUS_LIST and merely moves on, the second finds FOCUS_START and begins.
        if (Decided() && std::exchange(focus_, FOCUS_START) == FOCUS_START) Begin();
    }

    void Begin() {
        const auto quest = MakeDummyBattle(1);
        for (const auto& [monster, count] : troops_) {
            if (count > 0) quest->battleEnemies_.push_back({monster->id_, count});
        }
        // With all counts at 0 nothing happens and the screen stays open.
        if (quest->battleEnemies_.empty()) return;
        if (const auto reason = apdat_->DoCheckBattleMode(nullptr, nullptr)) return Tell(*reason);
        apdat_->StartBattleMode(quest, /*test=*/true);
        // Comes after both early returns, so a raid that is refused leaves the shikigami as they
        // were.
        for (MonsterData* shikigami : MonsterData::GetList(MonsterData::Types::Shikigami)) {
            shikigami->ChangeState(MonsterData::STATE_OPEN);
        }
        Pop();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "戦闘テスト", {.header = WindowShape::NARROW});
        DrawList(g, window, {.count = Count(troops_), .rows = SHOW_BATTLETEST_H, .top = 11, .pitch = 20},
                 [&](int32_t row, int32_t y) { DrawRow(g, window.Area, row, y); });
        g.SetColor(Graphics::BLACK);
        window.DrawCommand("戦闘開始", window.Footer,
                           {.active = focus_ == FOCUS_START, .touch = GameView::VALUE_FOCUS | FOCUS_START});
    }

    void DrawRow(Graphics& g, const Rect& inside, int32_t row, int32_t y) const {
        const auto& [monster, count] = At(troops_, row);
        {
            // The block ends the clip and the scale before the name is drawn; without it the text
            // would be cut and shrunk too.
            const ClipScope clip(g, inside.X - 4, y - 6, 24, 19);
            const ScaleScope scale(g, 0.67F);
            AppDraw::DrawMonster(g, inside.X + 8, y + 12 + monster->imageOffset_, R::Monster::STAND_R, 0, monster);
        }
        Pen(g).Left(monster->name_, inside.X + 22, y, 96);
        const int32_t x = inside.Right() - 30, selects = GameView::VALUE_SELECT | row;
        GameView::DrawArrow(g, x + 10, y - 3, Dir::RIGHT, selects, true, anchor::LEFT);
        // At 0 there is nothing to take away, so the number and the left arrow are left out.
        if (count == 0) return;
        Pen(g).Center(std::to_string(count), x, y, 18);
        GameView::DrawArrow(g, x - 10, y - 3, Dir::LEFT, selects, true, anchor::RIGHT);
    }

    std::vector<Troop> troops_;
};

}  // namespace

screens::ScreenPtr screens::MakeBattleTest() { return std::make_shared<BattleTest>(); }

}  // namespace game
