/*
 * Opens and closes the way from a gate in one of the two front walls to the edge of the map.
 * Opening runs a road along the middle line of the strip before the gate, bridges a river in its
 * path, and outside mountain areas clears the rest of the strip to ground. Closing puts wall where
 * the gate was and turns the ground of the strip, its road included, to wasteland. Both work from
 * the gate's footprint and rotation, which are copied when an Approach is made.
 */
#include "game/forms/play/building/gates.h"

#include "framework/core/vf_util.h"
#include "game/data/area_data.h"
#include "game/data/chip_model.h"
#include "game/forms/play/building/placement.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/media/seb.h"

namespace game {

using library::Location;
using library::Rect;

namespace {

// The strip of land before a gate.
class Approach {
public:
    Approach(GameMap& map, const Building& gate)
        : map_(map), gate_(gate.GetFootprint()), is_in_column_(gate.IsTurned()) {}

    void Open() {
        const Location outward = is_in_column_ ? Location(1, 0) : Location(0, 1);
        // One cell back from the middle, towards the town. It is joined to the road only if it is
        // bare ground, so whatever has been built there stays.
        MapChip* const inside = map_.GetMapChipFromLocation(GetMiddle() - outward);
        if (inside && inside->ModelId() == ChipModel::ID_GROUND) Put(AppData::GetInstance().GetRoadModelId(), *inside);

        const bool is_narrow = AreaData::Get(S::Area).Check(AreaData::FLAG_MOUNTAIN);
        map_.ForEachChip(GetStrip(), [&](MapChip& chip) {
            // In the mountains only the middle line is opened, and the cells beside it keep what
            // they hold.
            if (IsOnRoad(chip) || !is_narrow) Clear(chip);
        });
    }

    void Close() {
        map_.ForEachChip(gate_, [&](const MapChip& chip) {
            // The last frame must agree with what a later gate looks for: 1 in the right wall, 0
            // in the bottom one.
            map_.Build(ChipModel::ID_WALL, chip.Xi(), chip.Yi(), is_in_column_ ? 1 : 0, false);
        });
        map_.ForEachChip(GetStrip(), [&](MapChip& chip) {
            if (chip.Check(ChipModel::FLAG_ROAD) || chip.ModelId() == ChipModel::ID_BRIDGE) map_.Destruct(chip);
            // The model is read again after Destruct, so a road that has just become ground is
            // overgrown in the same pass. A cell left as river stays river.
            if (chip.ModelId() == ChipModel::ID_GROUND) Overgrow(chip);
        });
    }

private:
    Location GetMiddle() const { return {gate_.X + gate_.Width / 2, gate_.Y + gate_.Height / 2}; }

    Rect GetStrip() const {
        // The length is that of the whole map, more than is left beyond the gate, so the strip
        // reaches the edge wherever the gate stands.
        if (is_in_column_) return {gate_.Right(), gate_.Y, map_.Width(), gate_.Height};
        return {gate_.X, gate_.Bottom(), gate_.Width, map_.Height()};
    }

    bool IsOnRoad(const MapChip& chip) const {
        return is_in_column_ ? chip.Yi() == GetMiddle().Yi : chip.Xi() == GetMiddle().Xi;
    }

    void Put(int32_t modelId, const MapChip& chip) { map_.Build(modelId, chip.Xi(), chip.Yi(), false); }

    void Clear(MapChip& chip) {
        if (chip.ModelId() != ChipModel::ID_RIVER) Uproot(chip);
        // Read only after Uproot, which may have changed the model. River off the middle line
        // falls through to the return below and gets no effect.
        const int32_t left = chip.ModelId();
        if (left == ChipModel::ID_GROUND || left == ChipModel::ID_WASTELAND) {
            Put(IsOnRoad(chip) ? AppData::GetInstance().GetRoadModelId() : ChipModel::ID_GROUND, chip);
        } else if (left == ChipModel::ID_RIVER && IsOnRoad(chip)) {
            map_.Build(ChipModel::ID_BRIDGE, chip.Xi(), chip.Yi(), library::Seb::GetFlipFrame(0, !is_in_column_),
                       false);
        } else {
            return;
        }
        MyEffect::AddDestruct(chip.X(), chip.Y(), chip.GetFloorHeight());
    }

    void Uproot(MapChip& chip) {
        // Taken before Destruct, while the chip still knows its building. A 2 × 2 building that
        // reaches into the strip with one column goes whole: Clear then deals with the cells in
        // the strip, and the two outside it stay wasteland.
        const Rect cells = chip.GetFootprint();
        const bool is_building = chip.Building() != nullptr;
        map_.Destruct(chip);
        if (!is_building) return;
        map_.ForEachChip(cells, [&](const MapChip& cell) {
            if (cell.ModelId() != ChipModel::ID_RIVER) Put(ChipModel::ID_WASTELAND, cell);
        });
    }

    void Overgrow(MapChip& chip) {
        const IntTable& frames = ChipModel::Get(ChipModel::ID_WASTELAND).random_;
        const int32_t drawn = framework::VfUtil::RandomChoice(frames, 1);
        // A draw of -1 falls back to frame 0.
        chip.SetModelId(ChipModel::ID_WASTELAND, drawn == -1 ? 0 : library::At(frames, drawn)[0]);
        // SetModelId changes the chip directly and not through Build, so the changed area is
        // reported here.
        map_.AddUpdateArea(chip.GetFootprint());
    }

    GameMap& map_;
    const Rect gate_;
    const bool is_in_column_;  // of the right wall; else it stands in the bottom one
};

}  // namespace

void BuildGate(GameMap& map, const Building& gate) { Approach(map, gate).Open(); }

void DestructGate(GameMap& map, Building& gate, bool destructChip) {
    // Made before Destruct, because it reads the footprint and rotation from the building. Close
    // needs both afterwards.
    Approach approach(map, gate);
    if (destructChip) map.Destruct(library::Deref(gate.Mapchip()));
    approach.Close();
}

}  // namespace game
