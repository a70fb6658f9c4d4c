// Farmers in their fields, and at the warehouse.
#include "game/data/chip_model.h"
#include "game/people/fieldwork.h"
#include "game/people/stays/scripts.h"
#include "library/media/seb.h"

namespace game::stays {

namespace {

// Grows the crop in each tick of useTime_, then empties the farmer's stamina on the next frame and
// stands him still for five.
End Till(Stay& s, int32_t seb, int32_t frame) {
    if (s.For(s.model.useTime_)) {
        s.Pose(seb, frame);
        GrowCrop(s.building);
    }
    if (s.Now()) s.human.stamina_ = 0;
    s.Play(5, Body::STAND_D);
    return End::ByLength;
}

}  // namespace

// Frames 0 to 5 show picture 1, frames 6 to 11 picture 2.
End Paddy(Stay& s) { return Till(s, Body::FARM, 1 + s.Frame() / 6 % 2); }

End DryField(Stay& s) { return Till(s, Body::PLOW, library::Mod(s.Frame() / 4, Body::Plow().Length())); }

End Warehouse(Stay& s) {
    s.Wait(20);
    // This falls on frame 20, between the two waits.
    if (s.Now()) s.human.PutHarvest(true);
    s.Wait(20);
    return End::BySteps;
}

}  // namespace game::stays
