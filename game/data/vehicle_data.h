// An animal or a conveyance that residents come by and ride through the town.
#pragma once

#include "game/data/row.h"

namespace game {

class VehicleData : public FindableRow<VehicleData> {
public:
    enum : int32_t { ID_HORSE, ID_COW, ID_CAMEL, ID_EAGLE, ID_TURTLE, ID_CLOUD, ID_CAR };

    static constexpr int64_t FLAG_FLY = 1;

    int32_t icon_ = 0;
    int32_t price_ = 0;
    int32_t altitude_ = 0;
    int32_t buyRatio_ = 0;   // below 100 it is had only on a special stay
    int32_t ratio_ = 0;      // percent that its owner thinks of riding
    int32_t build_ = 0;      // the model where it is had
    int32_t job_ = 0;        // that it takes; −1: any
    int32_t moveSpeed_ = 0;  // percent
    int32_t moveRange_ = 0;  // added to its rider's
    int32_t motionIdle_ = 0, motionMove_ = 0;

    bool acquired_ = false;  // somebody has had it, and the player was told

    static const framework::DataFormat& GetFormat();

    int32_t GetStandSebId() const;  // of R::Body, facing up
    int32_t GetMoveSebId() const;
    int32_t GetShadowAlpha(int32_t h) const;
    int32_t GetRideFrames() const { return 20; }
};

}  // namespace game
