// The floors that the map does not know: steps, decks, the arch of a bridge, the water of the hot spring.
#include "game/data/chip_model.h"
#include "game/data/vehicle_data.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;
using library::IApplication;
using library::Id;
using library::Point;
using library::PointF;
using library::Rect;
using library::Seb;
using library::ToInt;

namespace {

using FloorInfo = Human::FloorInfo;

// A height that goes from `from` to `to` over `length` cells after `start`.
int32_t GetSlope(float from, float to, float start, float length, float where) {
    return ToInt(Graph::Easing(from, to, length, where - start, 0.f));
}

// Its pieces: in the middle, with both ramps, with the one down, with the one up.
int32_t GetBridgeHeight(int32_t piece, float along) {
    constexpr float DECK = 5, RAMP = 0.25f;
    if (along < RAMP && (piece == 1 || piece == 3)) return GetSlope(0, DECK, 0, RAMP, along);
    return piece == 1 || piece == 2 ? GetSlope(DECK, 0, 1 - RAMP, RAMP, along) : ToInt(DECK);
}

// `in` is the place within the cell, from 0 to 1, as in the unturned building.
int32_t GetRaisedFloor(const MapChip& chip, const PointF& in) {
    switch (chip.ModelId()) {
    case ChipModel::ID_OTERA: return GetSlope(5, 0, 0.7f, 0.25f, in.Y);
    case ChipModel::ID_WAKA: return GetSlope(6, 0, 0.5f, 0.4f, in.Y);
    case ChipModel::ID_KOYUMI: return in.Y >= 0.5f && chip.IsSubstantialBuilding() ? 1 : 0;
    case ChipModel::ID_HOUMOTSU: return GetSlope(5, 2, 0.7f, 0.25f, in.Y);
    case ChipModel::ID_KANGEN: return GetSlope(4, 0, 0.7f, 0.3f, in.X);
    case ChipModel::ID_BRIDGE: return GetBridgeHeight(Seb::GetRemoveFlipFrame(chip.Frame()), in.X);
    default: return 0;
    }
}

bool IsInPool(const PointF& in) { return in.X >= 0.9f && in.X < 1.5f && in.Y >= 0.5f && in.Y < 1.2f; }

std::optional<FloorInfo> GetFlight(const Human& rider) {
    const VehicleData* const mount = VehicleData::FromId(rider.rideOnVehicle_);
    if (!mount || mount->altitude_ <= 0) return std::nullopt;
    const Id task = rider.task_->FirstId();
    if (task == HumanTask::ID_GET_VEHICLE || task == HumanTask::ID_RIDE_ON) return std::nullopt;
    const int32_t risen = rider.flyRiseFrame_ > 0 ? rider.flyRiseFrame_ : Human::FLY_RISE_TICKS;
    return FloorInfo{.height = Graph::Easing(0, mount->altitude_, Human::FLY_RISE_TICKS, risen, 0)};
}

}  // namespace

int32_t GetBathingFrame(int32_t dir) { return dir * 5 + IApplication::TotalFrames() / 2 % 3; }

std::optional<FloorInfo> Human::GetFloorInfo() const {
    if (const std::optional<FloorInfo> flight = GetFlight(*this)) return flight;
    const PointF cells = map_->GetCellLocationF(Position);
    const MapChip* const chip = map_->GetMapChipFromLocation(ToInt(cells.X), ToInt(cells.Y));
    if (!chip) return std::nullopt;

    const Building* const building = chip->Building();
    const auto from_corner = [&](int32_t xi, int32_t yi) {
        const PointF in = cells - PointF(Point(xi, yi));
        return building && building->IsTurned() ? PointF(in.Y, in.X) : in;
    };
    if (building && building->ModelId() == ChipModel::ID_ONSEN) {
        const Rect footprint = building->GetFootprint();
        if (!IsInPool(from_corner(footprint.X, footprint.Y))) return std::nullopt;
        return FloorInfo{.body = R::Body::ONSEN, .frame = GetBathingFrame(dir_)};
    }
    const int32_t height = GetRaisedFloor(*chip, from_corner(chip->Xi(), chip->Yi()));
    return height > 0 ? std::optional(FloorInfo{.height = height}) : std::nullopt;
}

}  // namespace game
