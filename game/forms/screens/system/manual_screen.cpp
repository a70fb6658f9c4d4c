// How to play. The engine turns and draws the pages; on the last one, about the game, two shikigami dance.
#include <array>

#include "framework/core/screens/vf_manual_form_engine.h"
#include "game/data/manual_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"

namespace game {

using framework::VfManualFormEngine;
using library::At;
using library::Rect;

namespace {

// Leaves the pages to an engine and adds only the picture on the last one. Until that page
// OnUpdate holds frame_ at 0, so the dance starts from its first step when the page is reached.
// OnDraw then derives a beat from frame_, which moves the cloud, the statue and both dancers
// together.
class ManualScreen final : public Screen {
public:
    ManualScreen()
        : Screen(TYPE_MANUAL), book_(SetEngine(std::make_shared<VfManualFormEngine>(ManualData::Get(0).texts_))) {}

private:
    struct DanceStep {
        int32_t set, frame;
    };
    struct Dancer {
        int32_t monster, x;
        std::array<DanceStep, 2> steps;
    };
    // Each has a monster id, an offset from the middle and one picture per beat: monster 7 stands
    // 45 to the right and alternates between set 2, frame 0 and set 34, frame 1.
    static constexpr std::array<Dancer, 2> DANCERS{{{0, -45, {{{2, 1}, {26, 0}}}}, {7, 45, {{{2, 0}, {34, 1}}}}}};
    static constexpr int32_t STATUE_FRAME = 30;

    void OnUpdate() override {
        if (!book_.IsLastPage()) frame_ = 0;
    }

    void OnDraw(Graphics& g) override {
        if (!book_.IsLastPage()) return;
        const Rect box = book_.WndInfo().Box;
        // Changes every ten frames: 0 to 9 give beat 0, 10 to 19 give beat 1, and 20 starts over.
        const int32_t beat = frame_ / 10 % 2, x = box.Center().X, y = box.Bottom() - 60;
        const ScaleScope scale(g, 1.5F);
        DrawSprite(g, R::Body::CloudWalkD(), x, y - 3, beat);
        DrawSprite(g, R::Chip::Velmobosatsu(), x - 47, y - 1 - 1.5F * beat, STATUE_FRAME);
        for (const Dancer& dancer : DANCERS) {
            const DanceStep& step = At(dancer.steps, beat);
            AppDraw::DrawMonster(g, x + dancer.x, y, step.set, step.frame, MonsterData::FromId(dancer.monster));
        }
    }

    const VfManualFormEngine& book_;
};

}  // namespace

screens::ScreenPtr screens::MakeManual() { return std::make_shared<ManualScreen>(); }

}  // namespace game
