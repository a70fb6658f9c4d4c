/*
 * Works out where someone at an edge cell comes in, by stepping from loc_ along dir_, and saves
 * that cell, its direction and its wait as four integers.
 */
#include "game/town/map/entry_point_info.h"

#include "game/town/map/game_map.h"
#include "library/io/streams/stream_util.h"
#include "library/types/geometry/dir.h"

namespace game {

library::Point EntryPointInfo::GetEnterPosition() const { return map_->GetCellCenter(loc_); }

library::Location EntryPointInfo::GetAppearMonster() const { return loc_ + library::Dir::GetCellOffset(dir_); }

library::Location EntryPointInfo::GetInGate() const {
    const library::Location step = library::Dir::GetCellOffset(dir_);
    // From (5, 39) with a step of (0, -1) this tries (5, 38), then (5, 37), until a lot or the
    // map's end.
    for (library::Location cell = loc_ + step; map_->CheckDataRange(cell.Xi, cell.Yi); cell = cell + step) {
        if (map_->CheckLot(cell.Xi, cell.Yi)) return cell;
    }
    return loc_ + step;
}

void EntryPointInfo::Serialize(library::OutputStream& stream) const {
    for (const int32_t number : {loc_.Xi, loc_.Yi, dir_, appearWait_}) library::StreamUtil::WriteInt(stream, number);
}

void EntryPointInfo::Deserialize(library::InputStream& stream) {
    // The order must be that of Serialize; map_ is not in the stream and stays as constructed.
    for (int32_t* number : {&loc_.Xi, &loc_.Yi, &dir_, &appearWait_}) *number = library::StreamUtil::ReadInt(stream);
}

}  // namespace game
