// Models that join their neighbours, such as roads, water and walls: for each way that the eight cells around can go
// on with them, the frame that fits. The sets of a folder are its file "merge.sys".
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace library {
class InputStream;
class JarInflater;
}  // namespace library

namespace framework {

class VfMap;
class VfMapChip;

enum class MergeVerifyType : int32_t {
    Target,  // the cell that is merged
    Around,  // a neighbour of it
};

class MergeChipSet {
public:
    static constexpr int32_t PATTERNS = 49;

    // [row][column], the cell in the middle. A neighbour that is set must go on with the model; others do not matter.
    using Pattern = std::array<std::array<bool, 3>, 3>;
    // [x][y], the cell in the middle; null outside the map, which counts as going on.
    using Around = std::array<std::array<const VfMapChip*, 3>, 3>;

    static std::vector<MergeChipSet>& Data(std::string_view folder);  // the list of a folder stays where it is
    static void LoadAll(std::string_view folder, const library::JarInflater& jar);

    static std::span<const Pattern, PATTERNS> GetPatterns();
    // A key has the bit 5 × row + column for each cell that is set.
    static int32_t GetKey(int32_t pattern);
    static int32_t GetIdFromKey(int32_t key);  // −1: there is no such pattern

    explicit MergeChipSet(std::string_view folder);

    void Deserialize(library::InputStream& stream);

    // Whether it has a frame for that layer of the cell; −1 stands for the cell's building. The fullest pattern wins.
    bool Merge(VfMap& map, const VfMapChip& target, int32_t layer, const Around& around, int32_t& toModelId,
               int32_t& toFrame) const;

    std::string folder_;
    int32_t id_ = 0;
    std::string name_;
    std::vector<int32_t> modelIds_;
    std::array<int32_t, PATTERNS> frames_;  // −1: none. Without one for pattern 0, the lone cell, it never merges
};

}  // namespace framework
