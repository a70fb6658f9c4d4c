// A resident is the first to own a kind of mount.
#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/shared/app_draw.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "library/types/geometry/dir.h"

namespace game {

using library::Dir;
using library::Rect;

namespace {

class NewVehicle final : public Notice {
public:
    // The sentence names the owner first, yet the owner is <1>, because Words gets the vehicle
    // first. Swapping either the marks or the arguments alone would exchange the two names.
    NewVehicle(VehicleData& vehicle, const Character& owner)
        : Notice(TYPE_NEW_VEHICLE, EventKind::Special, "乗り物の入手",
                 LT("<co=3c64c8><1></co>さんが<br><co=3c64c8><0></co>を<br>手に入れました!!",
                    Words(vehicle.name_, owner.name_))),
          vehicle_(vehicle),
          owner_(owner) {}

private:
    void OnRead() override {
        vehicle_.ChangeState(VehicleData::STATE_FINDED);
        // The names go in the same order as in the constructor, the vehicle as 0 and the owner as
        // 1.
        apdat_->TryExecEvent(EventData::ID_VEHICLE_EXPLAIN, Words(vehicle_.name_, owner_.name_));
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect inside = DrawShowcase(g);
        const int32_t set = BodySet::GetSeb(vehicle_.GetMoveSebId(), Dir::DOWN);
        // The counter is multiplied before the division, so that speeds between full hundreds
        // still tell: a counter of 30 at speed 150 gives 45, while 150 / 100 taken first would
        // leave 30.
        const int32_t frame = BodySet::GetFrame(set, loopCounter_ * vehicle_.moveSpeed_ / 100, true);
        AppDraw::DrawChara(g, inside.Center().X, inside.Bottom() - 7, set, frame, &owner_);
    }

    VehicleData& vehicle_;
    const Character& owner_;
};

}  // namespace

void screens::ShowNewVehicle(VehicleData& vehicle, Character& owner) { Notice::Show<NewVehicle>(vehicle, owner); }

}  // namespace game
