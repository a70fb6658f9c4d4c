// The five buttons under a chosen rectangle of the town.
#include "game/forms/screens/build/replace_range.h"

#include <algorithm>
#include <array>
#include <functional>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/building/placement.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/build/range_move.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

// `select_` picks one of COMMANDS. A direction goes through `MakePlan`, the checks of `AskToMove`
// and then `MoveReplaceRange`; removal goes through `Ask` straight to `RemoveAll`. The screen
// stays open after a move so that the next can follow, and closes itself only after a removal.
class ReplaceRangeBar final : public Screen {
public:
    explicit ReplaceRangeBar(const library::Rect& cells)
        : Screen(TYPE_REPLACE_RANGE), range_(AppData::GetInstance().Map(), cells) {}

    screens::ReplaceRange Describe() const { return {range_.Cells(), library::At(COMMANDS, select_)}; }

private:
    static constexpr int32_t REMOVE = -1;
    // `select_` is an index into this, so the order here is also that of the buttons on the
    // screen.
    static constexpr std::array<int32_t, 5> COMMANDS = {library::Dir::DOWN, library::Dir::LEFT, library::Dir::UP,
                                                        library::Dir::RIGHT, REMOVE};

    GameForm& Play() const { return library::Deref(apdat_->frmGame_); }

    void OnUpdate() override {
        apdat_->World().Refresh();  // the play screen draws the rectangle
        StepSideways(select_, Count(COMMANDS));
        if (!Decided()) return;
        const int32_t command = library::At(COMMANDS, select_);
        // The plan is a temporary that ends with this statement. Whatever needs it later must take
        // a copy.
        if (command != REMOVE) return AskToMove(range_.MakePlan(command));
        // The list of buildings serves only to choose the answer that is preselected. `RemoveAll`
        // is not given it.
        Ask(LT("選択した範囲を全て撤去します"), range_.FindRemovable(), [this] {
            Play().BuildBefore();
            range_.RemoveAll();
            Play().BuildAfter();
            Pop(RESULT_DONE);
        });
    }

    // What is dear goes only if he means it.
    void Ask(const std::string& question, const std::vector<Building*>& losses, std::function<void()> yes) {
        // One dear building is enough to preselect NO. An empty list holds none, so it preselects
        // YES.
        const bool is_dear = std::ranges::any_of(losses, [](const Building* b) { return IsDear(*b); });
        // The answer comes through a callback, so `yes` is moved into it and does not depend on
        // this call's own variable.
        Push(question, YES_NO, is_dear ? NO : YES, [yes = std::move(yes)](const VfFormBase& answer) {
            if (answer.result_ == YES) yes();
        });
    }

    // The order of the checks matters: with nothing to move, the button does nothing at all; what
    // forbids the move is told before any question is put; and only a move that destroys something
    // needs a yes.
    void AskToMove(const RangeMove::Plan& plan) {
        if (plan.buildings.empty()) return;
        if (plan.leavesLots) return Tell("範囲外に出てしまうので\n移動できません");
        if (plan.obstacle) return Tell(LT("<0>とぶつかるので\n移動できません", plan.obstacle->name_));
        if (plan.destructs.empty()) return MoveReplaceRange(plan);
        // The plan is captured as a copy, because `plan` refers to the temporary made in
        // `OnUpdate`.
        Ask(LT("<0>個の設置物が破壊されます\n移動を実行しますか？", Count(plan.destructs)), plan.destructs,
            [this, plan] { MoveReplaceRange(plan); });
    }

    // The view goes along.
    void MoveReplaceRange(const RangeMove::Plan& plan) {
        // Both ways of changing the town, this one and the removal, stand between `BuildBefore`
        // and `BuildAfter`.
        Play().BuildBefore();
        range_.Move(plan);
        Play().BuildAfter();

        framework::WorldComponent& world = apdat_->World();
        const library::Point shift = library::Dir::GetIsometricOffset(plan.dir) * GameMap::STEP_Y;
        // Worked out before the camera moves and set after it, so that the cursor ends exactly one
        // shift from where it was, whatever moving the camera does to it.
        const library::Point cursor = world.Cursor() + shift;
        world.Camera.SetPosition(world.Camera.Position() + shift);
        world.SetCursor(cursor);
        // This is a reference into the play screen, so the assignment changes its drag. An empty
        // point must stay empty: adding the shift would turn "no end" into a real position.
        if (library::Point& drag_end = Play().drag_.touchBuildDragEnd_; !drag_end.IsEmpty())
            drag_end = drag_end + shift;
    }

    void OnDraw(Graphics& g) override {
        constexpr int32_t SIZE = 40, PITCH = 45, REMOVE_FRAME = 4;
        constexpr int32_t HAND = 6;  // has room at the first button
        const ViewScope whole_view(g);
        // The row is 45 * 4 + 40 = 220 wide. In a view of 240 it starts at 120 - 110 + 6 = 16.
        const int32_t left = view_->GetGameWidth() / 2 - (PITCH * (Count(COMMANDS) - 1) + SIZE) / 2 + HAND;
        for (int32_t i = 0; i < Count(COMMANDS); ++i) {
            const library::Rect button(left + PITCH * i, view_->GetGameHeight() - 60, SIZE, SIZE);
            // The touch value is the flag with the index in its low bits, which the flag must
            // leave free for 0 to 4. `CheckTouch` and `AddTouch` have to use the same value, or a
            // held button would not light up.
            const int32_t command = library::At(COMMANDS, i), value = GameView::VALUE_SELECT | i;
            const bool is_held = view_->CheckTouch(GameView::ID_DLGSEL, value);
            {
                // A held button is drawn a tenth larger and brighter. The inner block ends both
                // scopes before the finger is drawn, which keeps its normal size and colour.
                const ScaleScope scaled(g, is_held ? 0.55f : 0.5f);
                const RenderModeScope lit(g, Graphics::OP_ADD, 255, is_held ? 64 : 0);
                // A direction serves directly as the frame number. REMOVE is -1 and needs a frame
                // of its own.
                R::Game::ReplaceButton().DrawAnchor(g, button.Center().X, button.Center().Y,
                                                    command == REMOVE ? REMOVE_FRAME : command, anchor::MIDDLE);
            }
            GameView::AddTouch(g, GameView::ID_DLGSEL, button.X, button.Y, SIZE, SIZE, value,
                               library::TouchOption::Create()->Margin(0, 0, 0, 0));
            if (i == select_) DrawFinger(g, button.X - 2, button.Center().Y);
        }
    }

    // One object for the life of the screen: it remembers the buildings of the first move. A new
    // one for each move would also take up those that the rectangle has come to cover since.
    RangeMove range_;
};

}  // namespace

screens::ScreenPtr screens::MakeReplaceRange(const library::Rect& cells) {
    return std::make_shared<ReplaceRangeBar>(cells);
}

std::optional<screens::ReplaceRange> screens::FindReplaceRange() {
    // The cast is unchecked, so no other class may use this screen type. A null pointer stays null
    // through it.
    const auto* const bar = static_cast<ReplaceRangeBar*>(SubForm::Find(SubForm::TYPE_REPLACE_RANGE));
    return bar ? std::optional(bar->Describe()) : std::nullopt;
}

}  // namespace game
