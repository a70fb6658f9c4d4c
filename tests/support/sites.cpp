/*
 * Scans the lot for the anchor nearest to the wanted cell whose whole footprint is bare ground,
 * and builds there.
 */
#include "tests/support/sites.h"

#include <optional>

#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/state/app_data.h"

namespace game {

Building& BuildNear(int32_t modelId, library::Location cell) {
    GameMap& map = AppData::GetInstance().Map();
    if (cell.IsEmpty()) cell = map.Lot.Range().Center();
    const ChipModel& model = ChipModel::Get(modelId);
    const library::Size size = model.GetSize(model.frame_);

    std::optional<library::Location> best;
    map.ForEachChip(map.Lot.Range(), [&](const MapChip& anchor) {
        int32_t bare = 0;
        // The anchor is the footprint's lower right cell: a model 2 wide and 3 high at (10, 12)
        // covers columns 9 to 10 and rows 10 to 12.
        map.ForEachChip({anchor.Xi() - size.Width + 1, anchor.Yi() - size.Height + 1, size.Width, size.Height},
                        [&](const MapChip& chip) {
                            bare += chip.ModelId() == ChipModel::ID_GROUND && map.CheckLot(chip.Xi(), chip.Yi());
                        });
        if (bare < size.Width * size.Height) return;
        // Only a strictly nearer anchor replaces the best one, so among equals the first one
        // visited stays.
        if (!best || CellDistance(CellOf(anchor), cell) < CellDistance(*best, cell)) best = CellOf(anchor);
    });
    return library::Deref(map.Build(modelId, best.value().Xi, best->Yi, model.frame_, /*skip=*/true)->Building());
}

}  // namespace game
