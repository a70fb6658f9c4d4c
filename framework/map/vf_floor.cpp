/*
 * Keeps the cells of a storey in two forms: cells_ owns them, and the grid mapchips_ holds plain
 * pointers, null where there is no cell. A save is one flag per grid place, row by row, with the
 * cell's own data after each true flag, so reading needs an Init with the same width and height
 * first.
 */
#include "framework/map/vf_floor.h"

#include "framework/map/vf_map.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::At;
using library::StreamUtil;

void VfFloor::Init(VfMap* map, int32_t rank, int32_t width, int32_t height) {
    map_ = map;
    rank_ = rank;
    // Height counts rows and comes first, so a cell is found as [yi][xi].
    mapchips_.assign(height, std::vector<VfMapChip*>(width));
    cells_.clear();
}

VfMapChip& VfFloor::AddCell(int32_t xi, int32_t yi) {
    VfMapChip*& entry = At(At(mapchips_, yi), xi);
    entry = cells_.emplace_back(map_->MakeCell()).get();
    entry->Init(map_, rank_, xi, yi);
    return *entry;
}

void VfFloor::Serialize(library::OutputStream& stream) const {
    for (const std::vector<VfMapChip*>& row : mapchips_) {
        for (const VfMapChip* chip : row) {
            StreamUtil::WriteBoolean(stream, chip != nullptr);
            if (chip) chip->Serialize(stream);
        }
    }
    OnSerialize(stream);
}

void VfFloor::Deserialize(library::InputStream& stream) {
    for (int32_t yi = 0; yi < std::ssize(mapchips_); ++yi) {
        for (int32_t xi = 0; xi < std::ssize(mapchips_[yi]); ++xi) {
            if (StreamUtil::ReadBoolean(stream)) AddCell(xi, yi).Deserialize(stream);
        }
    }
    OnDeserialize(stream);
}

}  // namespace framework
