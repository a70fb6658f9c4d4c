// A block of land, four cells by four. The town grows by these: one that touches it is found, a woodcutter develops
// it, and then it is opened. GameMap::Area is its name for everybody else.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/size.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace game {

class GameMap;
class MapChip;

class LandArea {
public:
    static constexpr int32_t DefaultWidth = 4, DefaultHeight = 4;  // smaller in the first row and column

    static constexpr int32_t STATE_UNFINDED = 0;   // not even drawn
    static constexpr int32_t STATE_FINDED = 1;     // next to the town
    static constexpr int32_t STATE_OPEND = 2;      // part of it
    static constexpr int32_t STATE_LANDSCAPE = 3;  // before the front walls: never opened

    explicit LandArea(const GameMap& map) : map_(&map) {}

    void ChangeState(int32_t state) { state_ = state; }

    library::Location BlockLocation() const;                                      // its column and row in areaMap_
    library::Rect GetCells() const { return {mapXi_, mapYi_, width_, height_}; }  // all of them
    // Without the strips along the town on which the wall stands: GetSize leaves out those to the right and below,
    // GetRect all four.
    library::Size GetSize() const;
    library::Rect GetRect() const;
    library::Point GetCenter() const;

    bool CanOpen() const;
    void StartDevelop(int32_t number);            // `number` developments came before
    static int32_t GetRaidLevel(int32_t number);  // of the raid that may come of it
    library::Point GetWoodCutter() const;
    bool IsCut(const MapChip& chip) const;  // a cell of forest that he has cleared for himself

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    int32_t mapXi_ = 0, mapYi_ = 0;  // its top left cell
    int32_t width_ = 0, height_ = 0;
    int32_t state_ = STATE_UNFINDED;

    bool developNow_ = false;
    int32_t developTime_ = 0, progress_ = 0;  // ticks
    library::Location woodCutterLoc_;         // (0, 0): none
    int32_t woodCutterDir_ = 0;
    bool sleep_ = false;  // a raid holds the work up

    // The raid that a development may bring. It is saved while one of the first two is set.
    bool enemyReserve_ = false;  // it will come
    bool occurEnemy_ = false;    // it has come
    int32_t enemyLevel_ = 0;
    std::optional<std::vector<int32_t>> enemyTypes_;
    std::optional<std::vector<std::array<int32_t, 2>>> enemies_;
    int32_t enemyBoss_ = -1, enemyTarget_ = -1, enemyTargetNum_ = 0;

private:
    void DecideRaid(int32_t number);
    library::Location ChooseWoodCutterCell() const;
    void SerializeRaid(library::OutputStream& stream) const;
    void DeserializeRaid(library::InputStream& stream);

    const GameMap* map_;
};

}  // namespace game
