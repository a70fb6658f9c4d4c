// The board on which a contest's places are written: from right to left in Japanese, else from the top down.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
}

namespace game {

class ResultTable {
public:
    struct Record {
        std::string name_;
        bool my_ = false;
        int32_t points_ = -1;  // kicks; −1: none are shown
    };

    enum class Reveal { AtOnce, OneByOne };

    static std::string GetRankText(int32_t rank, bool isRace);

    int32_t GetOwnRank() const;
    // `step` counts from the beginning of the last scene.
    bool IsComplete(int32_t step) const { return step >= GetStepOf(records_.size()); }
    void Draw(library::Graphics& g, const library::Rect& view, int32_t step) const;  // nothing without records

    std::string title_;
    std::vector<Record> records_;  // the winner first
    Reveal reveal_ = Reveal::OneByOne;
    bool isRace_ = false;

private:
    int32_t GetStepOf(std::size_t record) const;
    library::Rect DrawColumns(library::Graphics& g, const library::Rect& view, int32_t step) const;
    library::Rect DrawRows(library::Graphics& g, const library::Rect& view, int32_t step) const;
    template <class DrawRecord>
    void ForEachShown(library::Graphics& g, int32_t step, DrawRecord draw) const;
};

}  // namespace game
