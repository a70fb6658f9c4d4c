/*
 * Describes how vehicle rows are read and saved, and picks their pictures by row id. The save
 * carries state_ and acquired_, while the other fields come from the text file alone.
 */
#include "game/data/vehicle_data.h"

#include "framework/core/data/data_fields.h"
#include "game/resources/r.h"
#include "game/save/save_data.h"
#include "library/types/graph.h"

namespace game {

namespace {

struct VehicleSets {
    int32_t stand, move;
};

// Indexed with id_, so the rows must keep the order of the ids in VehicleData: ID_TURTLE is 4 and
// takes the fifth row. The cloud has one picture for both standing and moving.
constexpr VehicleSets SEBTABLE[] = {
    {R::Body::HORSE_STAND_U, R::Body::HORSE_WALK_U},   {R::Body::COW_STAND_U, R::Body::COW_WALK_U},
    {R::Body::CAMEL_STAND_U, R::Body::CAMEL_WALK_U},   {R::Body::OOWASI_STAND_U, R::Body::OOWASI_WALK_U},
    {R::Body::TURTLE_STAND_U, R::Body::TURTLE_WALK_U}, {R::Body::CLOUD_WALK_U, R::Body::CLOUD_WALK_U},
    {R::Body::CAR_STAND_U, R::Body::CAR_WALK_U},
};

}  // namespace

const framework::DataFormat& VehicleData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(VehicleData, icon_, price_, altitude_, buyRatio_, ratio_, build_, job_, moveSpeed_, moveRange_,
                    motionIdle_, motionMove_, state_, acquired_),
        "vehicles.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_VEHICLES,
        SAVED_FIELDS(VehicleData, state_, acquired_)};
    return format;
}

int32_t VehicleData::GetStandSebId() const { return library::At(SEBTABLE, id_).stand; }
int32_t VehicleData::GetMoveSebId() const { return library::At(SEBTABLE, id_).move; }
int32_t VehicleData::GetShadowAlpha(int32_t h) const { return library::Graph::Easing(128, 64, 25, h, 0); }

}  // namespace game
