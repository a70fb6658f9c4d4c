/*
 * Plays one show by setting poses on the building's chip objects from the tick that
 * Performance::Update hands to Perform. The musicians and the rope walker move from tick 9; the
 * other two appear at 59, change poses from 79 and end differently from 141 on.
 */
#include "game/town/behaviours/sangaku.h"

#include "game/data/chip_model.h"
#include "game/shared/util.h"
#include "game/town/buildings/building.h"

namespace game {

namespace {

// Its chip objects: three musicians with a note over each, a walker on the rope and two who come on later.
constexpr int32_t MUSICIANS = 3, ROPE_WALKER = 3, JUGGLER = 4, ACROBAT = 5, FIRST_NOTE = 6;

// Ticks of the show.
constexpr int32_t MUSIC_BEGINS = 9, STARS_ENTER = 59, STARS_BEGIN = 79, STARS_BOW = 141, SHOW_TICKS = 162;
constexpr int32_t TICKS_PER_POSE = 4;

void SetPose(framework::ChipObject& object, int32_t pose) { object.Frame = object.InitialFrame() + pose; }

}  // namespace

Sangaku::Sangaku() : Performance(SHOW_TICKS) {}

Sangaku::Definition Sangaku::GetDefinition() const { return Models({ChipModel::ID_SANGAKU}); }

void Sangaku::Update() {
    // Set in each update before the base class runs, so it holds between shows too.
    for (int32_t k = 0; k < MUSICIANS; ++k) library::At(GetBuilding().Objects, FIRST_NOTE + k).KeepFlip = true;
    Performance::Update();
}

void Sangaku::Perform(int32_t frame) {
    if (frame < MUSIC_BEGINS) return;
    const auto object = [this](int32_t index) -> auto& { return library::At(GetBuilding().Objects, index); };

    // Changes every 4 ticks: 0 at ticks 9 and 10, 1 from 11 to 14, then 0 again.
    const int32_t beat = (frame + 1) / TICKS_PER_POSE % 2;
    for (int32_t k = 0; k < MUSICIANS; ++k) {
        SetPose(object(k), 1 + beat);
        SetPose(object(FIRST_NOTE + k), beat);
        object(FIRST_NOTE + k).Show = true;
    }
    // Counts from 0 at tick 9, so step % 8 repeats the walk every 32 ticks.
    const int32_t step = (frame - MUSIC_BEGINS) / TICKS_PER_POSE;
    const int32_t along = Util::Easing2(0, 4, 8, step % 8, 0);
    SetPose(object(ROPE_WALKER), 1 + step % 2);
    object(ROPE_WALKER).Offset = {along, along / 2};

    framework::ChipObject &juggler = object(JUGGLER), &acrobat = object(ACROBAT);
    if (frame == STARS_ENTER) juggler.Show = acrobat.Show = true;
    if (frame >= STARS_BEGIN) {
        const int32_t turn = (frame - STARS_BEGIN) / TICKS_PER_POSE % 2;
        juggler.Play = frame >= STARS_BOW;
        SetPose(juggler, 2 + turn);
        SetPose(acrobat, frame >= STARS_BOW ? 0 : 1 + turn);
    }
    // Tick 161 is the last one that Perform gets in a show.
    if (frame + 1 == SHOW_TICKS) {
        juggler.Reset();
        acrobat.Reset();
    }
}

}  // namespace game
