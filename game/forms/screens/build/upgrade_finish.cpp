// A renovation is done. The building gets its new level when the player has seen what that brings.
#include <algorithm>

#include "framework/world/live_ref.h"
#include "game/data/chip_model.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/buildings/building.h"
#include "library/types/graph.h"

namespace game {

namespace {

// While this screen is open the building still has its old level. `OnInit` tries out the new one
// only to read its figures, and `OnUpdate` grants it when the player has decided.
class UpgradeFinish final : public Screen {
public:
    explicit UpgradeFinish(Building& building) : Screen(TYPE_UPGRADE_FINISH), building_(&building) {}

private:
    struct Figures {
        int32_t landValue = 0, quality = 0, charge = 0;
    };

    Figures Measure() const { return {building_->GetLandValue(), building_->GetQuality(), building_->GetCharge()}; }

    // The getters work from the state of the building, so the level is raised for the second
    // reading and put back at once. At level 2, `before_` is read at 2 and `after_` at 3, and the
    // building is left at 2. If it were not put back, `OnUpdate` would raise it to 4 and the
    // drawing would show a level too many.
    void OnInit() override {
        before_ = Measure();
        ++building_->level_;
        after_ = Measure();
        --building_->level_;
        apdat_->PlayJingle(R::Sound::HAPPY);
    }

    void OnUpdate() override {
        constexpr int32_t BALLOON_LENGTH = 20;
        if (!Decided()) return;
        // Experience starts again from nothing; none is carried over. The level goes up before the
        // balloon is set and the work is completed, so both meet the building at its new level.
        building_->exp_ = 0;
        ++building_->level_;
        building_->SetFukidashi(Fukidashi::UPGRADE_KANRYOU, BALLOON_LENGTH, 0);
        building_->CompleteWorking();
        Pop();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, building_->GetModelName(), {.wider = -12, .header = WindowShape::NARROW});
        DrawPicture(g, window.Center(), window.Box.Top + 5);

        const int32_t label = window.Area.X, arrow = window.Center() + 32;
        const Pen heading(g, Ink::HEADING), body(g, Ink::BODY);
        // The pointer to member takes the same figure from both readings. The old value ends 10
        // before the arrow and the new one begins 10 after it, so `draw_value` must honour the
        // anchor it is given, or the two would run into the arrow.
        const auto draw_line = [&](std::string_view name, int32_t y, int32_t Figures::*figure, auto draw_value) {
            heading.Left(name, label, y, 60);
            draw_value(before_.*figure, arrow - 10, y, anchor::RIGHT);
            R::Com::Barw().DrawAnchor(g, arrow, y + 3, 1, anchor::CENTER);
            draw_value(after_.*figure, arrow + 10, y, anchor::LEFT);
        };
        draw_line(
            "地価", window.Box.Bottom - 56, &Figures::landValue,
            [&](int32_t value, int32_t x, int32_t y, int32_t at) { GUtil::DrawNumLandValue(g, value, x, y + 1, at); });
        draw_line("人気", window.Box.Bottom - 38, &Figures::quality,
                  [&](int32_t value, int32_t x, int32_t y, int32_t at) {
                      DrawNumber(g, R::Com::NumLand1(), value, x, y + 1, at);
                  });
        draw_line("商品価格", window.Box.Bottom - 20, &Figures::charge,
                  [&](int32_t value, int32_t x, int32_t y, int32_t at) {
                      // A pen has a method for each side and takes no anchor, so the anchor is
                      // turned into the choice of method here.
                      at == anchor::LEFT ? body.Left(YEN(value), x, y, 46) : body.Right(YEN(value), x, y, 46);
                  });
        Pen(g, Ink::HEADING)
            .Center("施設のレベルが上がりました!!", window.Footer.X, window.Footer.Y, window.Box.Width() - 24);
        DrawPushMark(g, window);
        DecideByAnyTap();
    }

    void DrawPicture(Graphics& g, int32_t center, int32_t top) const {
        // `frame_ % 6 / 2` runs 0, 0, 1, 1, 2, 2 and begins again: three pictures of the box, each
        // held for two frames.
        const library::Rect stage =
            DrawStage(g, center, top, R::Event::MiniHappy(), frame_, R::Event::Box(), frame_ % 6 / 2);
        AppDraw::DrawModelInBox(g, *building_->Model(), stage, building_->frame_);
        DrawEffect(g, R::Effect::Repair(), center, stage.Center().Y, frame_ / 2);
        // One is added because the building does not have its new level yet.
        DrawLevel(g, building_->level_ + 1, center - 13, stage.Bottom() - 10);
        if (frame_ < 2) return;
        // The words appear from frame 2 on. `drop` is how far they still are below their place,
        // which is 8 above the top of the stage.
        const int32_t drop = library::Graph::Easing(20, 0, 5, frame_ - 3, 80);
        R::Com::Levelup().DrawAnchor(g, center, stage.Y + drop - 8, 0, anchor::CENTER);
    }

    const framework::LiveRef<Building> building_;
    // Filled once in `OnInit`, so that drawing never has to touch the level.
    Figures before_, after_;
};

}  // namespace

// Opens the screen itself, where the `Make` functions of other screens leave that to their caller.
void screens::ShowUpgradeFinish(Building& building) {
    AppData::GetInstance().Push(std::make_shared<UpgradeFinish>(building));
}

}  // namespace game
