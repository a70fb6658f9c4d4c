/*
 * Chooses the frame with which a model joins its neighbours. A pattern is a bit key of 3 × 3
 * cells, and its place in KEYS is its id, which also indexes GRIDS and frames_. Merge builds a key
 * from the real neighbours and takes the fullest pattern contained in it that has a usable frame.
 * The map itself decides, through OnMapChipMergeVerification, which models go together.
 */
#include "framework/map/merge_chip_set.h"

#include <algorithm>
#include <bit>

#include "framework/core/boot/tool_versions.h"
#include "framework/map/folder_lists.h"
#include "framework/map/model_core.h"
#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"

namespace framework {

using library::At;
using library::StreamUtil;

namespace {

constexpr int32_t COUNT = MergeChipSet::PATTERNS;

// The order is fixed, as the ids index frames_. 64 is the middle alone, 66 adds the cell above it.
// The last key has all nine cells and serves as a mask in GetIdFromKey, so it must stay last.
constexpr std::array<uint32_t, COUNT> KEYS = {
    64,                                                    // alone
    66,   192,  2112, 96,   68,   4160, 1088, 65,          // one neighbour
    194,  2240, 2144, 98,   2114, 224,                     // two
    226,  2242, 2272, 2146, 198,  6336, 3168, 99,          // three
    2274, 230,  2246, 6338, 6368, 3170, 3296, 227,  2147,  // four
    231,  6342, 7392, 3171, 2278, 6370, 3298, 2275,        // five
    2279, 6374, 7394, 3299,                                // six
    6375, 7398, 7395, 3303,                                // seven
    7399,                                                  // all
};

// Five bits to a row, of which three are used: the middle is bit 6, the lower right cell bit 12.
constexpr uint32_t Bit(std::size_t row, std::size_t column) { return 1u << (5 * row + column); }

constexpr auto GRIDS = [] {
    std::array<MergeChipSet::Pattern, COUNT> grids{};
    for (std::size_t id = 0; id < COUNT; ++id) {
        for (std::size_t cell = 0; cell < 9; ++cell) grids[id][cell / 3][cell % 3] = KEYS[id] & Bit(cell / 3, cell % 3);
    }
    return grids;
}();

// In which they are tried: the fullest first, equal ones by their ids.
constexpr auto ORDER = [] {
    // Each key has one to nine cells, so every place is filled: 7399 comes first, 64 last.
    std::array<std::size_t, COUNT> order{};
    std::size_t next = 0;
    for (int cells = 9; cells > 0; --cells) {
        for (std::size_t id = 0; id < COUNT; ++id) {
            if (std::popcount(KEYS[id]) == cells) order[next++] = id;
        }
    }
    return order;
}();

// One matching layer is enough, the building, as layer −1, being asked first. A cell with neither
// building nor layers does not go on.
bool GoesOn(VfMap& map, const MergeChipSet& set, int32_t model, const VfMapChip* cell) {
    if (!cell) return true;
    for (int32_t layer = cell->Building() ? -1 : 0; layer < cell->Length(); ++layer) {
        if (map.OnMapChipMergeVerification(set, model, MergeVerifyType::Around, *cell, layer)) return true;
    }
    return false;
}

}  // namespace

std::vector<MergeChipSet>& MergeChipSet::Data(std::string_view folder) {
    return GetFolderList<std::vector<MergeChipSet>>(folder);
}

// A file that cannot be read adds nothing: a map that finds some sets takes them for all.
void MergeChipSet::LoadAll(std::string_view folder, const library::JarInflater& jar) {
    const auto stream = ToolVersions::MapEditor.OpenRead(jar, "merge.sys");
    if (!stream) return;
    std::vector<MergeChipSet> sets(static_cast<std::size_t>(StreamUtil::ReadCount(*stream, 16)), MergeChipSet(folder));
    // All sets are read before the first one is added, so an error on the way leaves the folder's
    // list as it was.
    for (MergeChipSet& set : sets) set.Deserialize(*stream);
    std::ranges::move(sets, std::back_inserter(Data(folder)));
}

std::span<const MergeChipSet::Pattern, COUNT> MergeChipSet::GetPatterns() { return GRIDS; }

int32_t MergeChipSet::GetKey(int32_t pattern) { return static_cast<int32_t>(At(KEYS, pattern)); }

// Bits outside the nine cells are dropped, then the key must match exactly: 66 gives 1, and 0
// gives −1.
int32_t MergeChipSet::GetIdFromKey(int32_t key) {
    const auto found = std::ranges::find(KEYS, static_cast<uint32_t>(key) & KEYS.back());
    return found == KEYS.end() ? -1 : static_cast<int32_t>(found - KEYS.begin());
}

MergeChipSet::MergeChipSet(std::string_view folder) : folder_(folder) { frames_.fill(-1); }

void MergeChipSet::Deserialize(library::InputStream& stream) {
    id_ = StreamUtil::ReadInt(stream);
    name_ = StreamUtil::ReadString(stream).value_or("");
    for (int32_t count = StreamUtil::ReadCount(stream, 4); count > 0; --count) {
        modelIds_.push_back(StreamUtil::ReadInt(stream));
    }
    for (int32_t count = StreamUtil::ReadCount(stream, 8); count > 0; --count) {
        const int32_t pattern = GetIdFromKey(StreamUtil::ReadInt(stream));
        const int32_t frame = StreamUtil::ReadInt(stream);
        // The frame of an unknown pattern has been read all the same, or the next pair would start
        // in the wrong place.
        if (pattern != -1) At(frames_, pattern) = frame;
    }
}

// The models are tried in the order of modelIds_, and the first with a usable frame wins. On false
// the results are −1 and 0.
bool MergeChipSet::Merge(VfMap& map, const VfMapChip& target, int32_t layer, const Around& around, int32_t& toModelId,
                         int32_t& toFrame) const {
    toModelId = -1;
    toFrame = 0;
    if (frames_[0] == -1) return false;
    for (const int32_t model : modelIds_) {
        if (!map.OnMapChipMergeVerification(*this, model, MergeVerifyType::Target, target, layer)) continue;
        const library::Seb* const seb = library::Deref(At(ModelCore::Data(folder_), model)).GetSeb();
        if (!seb) continue;

        // Each neighbour is asked once; the patterns are then only compared.
        uint32_t key = Bit(1, 1);
        for (std::size_t cell = 0; cell < 9; ++cell) {
            const std::size_t row = cell / 3, column = cell % 3;
            // The neighbours come as [x][y], the bits go by row and column, hence the swapped
            // indices.
            if (cell != 4 && GoesOn(map, *this, model, around[column][row])) key |= Bit(row, column);
        }
        for (const std::size_t pattern : ORDER) {
            // A pattern fits if it asks for no cell that the key lacks. For the key 98, above and
            // left, 98 is tried before 66, 96 and 64. A frame beyond the end of the Seb is passed
            // over like a missing one.
            if (frames_[pattern] == -1 || (KEYS[pattern] & ~key) != 0 || frames_[pattern] >= seb->Length()) continue;
            toModelId = model;
            toFrame = frames_[pattern];
            return true;
        }
    }
    return false;
}

}  // namespace framework
