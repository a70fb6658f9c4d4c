/*
 * Handles one rectangular area of land: which cells of it are free, whether and how it is
 * developed, and how it is stored. CanOpen tells whether development may begin, and StartDevelop
 * sets the time, settles whether a raid comes and picks the woodcutter's cell. That cell then
 * decides which trees count as cut and where the woodcutter is shown. The free cells depend on the
 * map's lot at the moment of asking, so they are worked out anew on each call. The raid's data
 * goes into the save only while a raid is planned or under way, and reading must follow the order
 * of writing.
 */
#include "game/town/map/land_area.h"

#include <algorithm>
#include <cstdlib>
#include <limits>

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/town/map/game_map.h"
#include "game/town/save_versions.h"
#include "library/io/streams/stream_util.h"

namespace game {

using framework::VfUtil;
using library::Location;
using library::Rect;
using library::StreamUtil;

namespace {

constexpr int32_t FIRST_DEVELOP_TICKS = 400, TICKS_PER_DEVELOPMENT = 100;
constexpr int32_t MAX_SAFE_IN_A_ROW = 2;  // developments without a raid
constexpr int32_t NO_LIST = -1;           // in a save, in place of a count

bool HasShikigami() {
    return std::ranges::any_of(MonsterData::GetList(MonsterData::Types::Shikigami),
                               [](const MonsterData* row) { return row->state_ == MonsterData::STATE_OPEN; });
}

// A missing list is stored as -1 and an empty one as 0, so the two stay apart when read back.
template <class List, class Write>
void WriteOptionalList(library::OutputStream& stream, const std::optional<List>& list, Write write) {
    StreamUtil::WriteInt(stream, list ? static_cast<int32_t>(list->size()) : NO_LIST);
    if (list) std::ranges::for_each(*list, write);
}

template <class Item, class Read>
void ReadOptionalList(library::InputStream& stream, std::optional<std::vector<Item>>& list, Read read) {
    const int32_t count = StreamUtil::ReadInt(stream);
    list.reset();
    // The list is made at its full length first and its items are then filled in place, in the
    // order they were written.
    if (count != NO_LIST)
        std::ranges::for_each(list.emplace(StreamUtil::CheckCount(stream, count, sizeof(Item))), read);
}

}  // namespace

// --- Where it lies ------------------------------------------------------------------------------------------

Location LandArea::BlockLocation() const {
    // Divides rounding up: 0 stays 0, the cells from 1 to DefaultWidth give 1, and the next one
    // gives 2.
    return {(mapXi_ + DefaultWidth - 1) / DefaultWidth, (mapYi_ + DefaultHeight - 1) / DefaultHeight};
}

// CheckLot counts as 1 or 0 here, so a column or row is given up where the lot begins right behind
// the area.
library::Size LandArea::GetSize() const {
    return {width_ - map_->CheckLot(mapXi_ + width_, mapYi_), height_ - map_->CheckLot(mapXi_, mapYi_ + height_)};
}

// Does the same on the left and at the top, moving the start while the far edge stays. An area 10
// wide with the lot on both sides has size 9 and left 1, so it begins one cell later and is 8
// wide.
Rect LandArea::GetRect() const {
    const library::Size size = GetSize();
    const int32_t left = map_->CheckLot(mapXi_ - 1, mapYi_ + size.Height / 2);
    const int32_t top = map_->CheckLot(mapXi_ + left + size.Width / 2, mapYi_ - 1);
    return {mapXi_ + left, mapYi_ + top, size.Width - left, size.Height - top};
}

library::Point LandArea::GetCenter() const {
    const library::RectF cells = GetRect();
    // The middle between first and last cell may fall between two: cells 4 to 7 give 5.5, which is
    // why the position is asked for in fractions.
    const float xi = cells.X + (cells.Width - 1) * 0.5f, yi = cells.Y + (cells.Height - 1) * 0.5f;
    return library::Point(map_->GetCellPositionF(xi, yi)) + library::Point(GameMap::STEP_X, GameMap::STEP_Y);
}

// --- Developing it ------------------------------------------------------------------------------------------

bool LandArea::CanOpen() const {
    // An area that starts at the map's first column or row can never be opened.
    if (state_ != STATE_FINDED || mapXi_ == 0 || mapYi_ == 0 || developNow_) return false;
    const auto is_town = [this](int32_t xi, int32_t yi) {
        const LandArea* const area = map_->GetArea(xi, yi);
        return area && area->state_ == STATE_OPEND;
    };
    // One cell beyond each side is tried, in line with the area's first cell. Touching the town at
    // a corner is not enough.
    return is_town(mapXi_, mapYi_ - 1) || is_town(mapXi_ + width_, mapYi_) || is_town(mapXi_, mapYi_ + height_) ||
           is_town(mapXi_ - 1, mapYi_);
}

// The number counts developments from 0: the first takes 400 ticks and has no raid, the fourth has
// number 3 and takes 700.
void LandArea::StartDevelop(int32_t number) {
    developNow_ = true;
    developTime_ = FIRST_DEVELOP_TICKS + number * TICKS_PER_DEVELOPMENT;
    progress_ = 0;
    // Cleared before DecideRaid, which sets the reserve only when a raid comes and otherwise
    // leaves it alone.
    sleep_ = enemyReserve_ = false;
    if (number > 0) DecideRaid(number);
    woodCutterLoc_ = ChooseWoodCutterCell();
}

// The second development teaches the player about raids. Later a coin decides, but luck does not last.
void LandArea::DecideRaid(int32_t number) {
    // Without an open Shikigami there is no raid, but the development still counts as a safe one.
    // The count is shared by all areas; once it stands at 2 the coin no longer helps, and the next
    // development with a Shikigami brings a raid.
    if (!HasShikigami() || (number != 1 && VfUtil::Random(2) == 1 && S::DevelopSafety < MAX_SAFE_IN_A_ROW)) {
        ++S::DevelopSafety;
        return;
    }
    S::DevelopSafety = 0;
    enemyReserve_ = true;
    enemyLevel_ = GetRaidLevel(number);
    enemyTypes_ = std::vector{static_cast<int32_t>(MonsterData::Types::Animal)};
}

// Multiplied before dividing, so the fraction is dropped only at the end: numbers 1 and 2 give
// level 4, 3 gives 5, 4 gives 6, and both 5 and 6 give 7.
int32_t LandArea::GetRaidLevel(int32_t number) { return (number - 1) * 75 / 100 + 4; }

// Among trees if there are any, never in the river if he can help it, and as near the middle as may be.
Location LandArea::ChooseWoodCutterCell() const {
    constexpr int32_t OUTWEIGHS_DISTANCE = 100;
    const Rect cells = GetRect();
    // One cell before the middle both ways, so that the three by three cells IsCut looks at from
    // there lie around the middle.
    const library::Point middle = cells.Center() - library::Point(1, 1);
    std::vector<Location> best;
    int32_t lowest = std::numeric_limits<int32_t>::max();
    map_->ForEachChip(cells, [&](const MapChip& chip) {
        int32_t score = std::abs(chip.Xi() - middle.X) + std::abs(chip.Yi() - middle.Y);
        // The lowest score wins. A forest cell 6 steps away has -94 and beats open ground in the
        // very middle with 0, while a river cell 2 steps away has 102.
        if (chip.ModelId() == ChipModel::ID_FOREST) score -= OUTWEIGHS_DISTANCE;
        if (chip.ModelId() == ChipModel::ID_RIVER) score += OUTWEIGHS_DISTANCE;
        // A better score throws out the cells gathered so far, and equal ones are kept for the
        // draw at the end.
        if (score < lowest) best.clear();
        lowest = std::min(lowest, score);
        if (score == lowest) best.emplace_back(chip.Xi(), chip.Yi());
    });
    return best.empty() ? Location() : best[VfUtil::Random(static_cast<int32_t>(best.size()))];
}

bool LandArea::IsCut(const MapChip& chip) const {
    if ((!developNow_ && !occurEnemy_) || chip.ModelId() != ChipModel::ID_FOREST) return false;
    constexpr int32_t TREE = 3;  // cells that one hides behind it
    const int32_t x = chip.Xi() - woodCutterLoc_.Xi, y = chip.Yi() - woodCutterLoc_.Yi;
    // Of the nine cells from the woodcutter onwards, the two far off the diagonal keep their
    // trees: 2, 1 is cut but 2, 0 is not.
    return std::min(x, y) >= 0 && std::max(x, y) < TREE && std::abs(x - y) <= 1;
}

library::Point LandArea::GetWoodCutter() const {
    // The cell 0, 0 stands for none chosen, and the area's middle is used instead.
    return woodCutterLoc_.Xi == 0 && woodCutterLoc_.Yi == 0 ? GetCenter() : map_->GetCellCenter(woodCutterLoc_);
}

// --- Its save -----------------------------------------------------------------------------------------------

void LandArea::Serialize(library::OutputStream& stream) const {
    for (const int32_t number : {mapXi_, mapYi_, width_, height_, state_}) StreamUtil::WriteInt(stream, number);
    StreamUtil::WriteBoolean(stream, developNow_);
    StreamUtil::WriteInt(stream, progress_);
    StreamUtil::WriteInt(stream, developTime_);
    StreamUtil::WriteBoolean(stream, enemyReserve_);
    StreamUtil::WriteBoolean(stream, occurEnemy_);
    StreamUtil::WriteLocation(stream, woodCutterLoc_);
    StreamUtil::WriteInt(stream, woodCutterDir_);
    StreamUtil::WriteBoolean(stream, sleep_);
    // Both flags are already written by now, so the reader knows from them whether this part
    // follows.
    if (enemyReserve_ || occurEnemy_) SerializeRaid(stream);
}

void LandArea::Deserialize(library::InputStream& stream) {
    for (int32_t* number : {&mapXi_, &mapYi_, &width_, &height_, &state_}) *number = StreamUtil::ReadInt(stream);
    developNow_ = StreamUtil::ReadBoolean(stream);
    progress_ = StreamUtil::ReadInt(stream);
    developTime_ = StreamUtil::ReadInt(stream);
    enemyReserve_ = StreamUtil::ReadBoolean(stream);
    occurEnemy_ = StreamUtil::ReadBoolean(stream);
    // A save without these fields goes straight on to the next one; reading them anyway would
    // shift all that follows. The members then keep the values they had.
    if (SaveHas(TownRecord::WoodCutter)) {
        woodCutterLoc_ = StreamUtil::ReadLocation(stream);
        woodCutterDir_ = StreamUtil::ReadInt(stream);
    }
    if (SaveHas(TownRecord::WoodCutterSleep)) sleep_ = StreamUtil::ReadBoolean(stream);
    if (enemyReserve_ || occurEnemy_) DeserializeRaid(stream);
}

void LandArea::SerializeRaid(library::OutputStream& stream) const {
    const auto write = [&](int32_t number) { StreamUtil::WriteInt(stream, number); };
    write(enemyLevel_);
    WriteOptionalList(stream, enemyTypes_, write);
    // Only the number of pairs is stored, not the length of each, so that length must stay the
    // same for old saves to be read.
    WriteOptionalList(stream, enemies_, [&](const auto& pair) { std::ranges::for_each(pair, write); });
    for (const int32_t number : {enemyBoss_, enemyTarget_, enemyTargetNum_}) write(number);
}

void LandArea::DeserializeRaid(library::InputStream& stream) {
    const auto read = [&](int32_t& number) { number = StreamUtil::ReadInt(stream); };
    read(enemyLevel_);
    ReadOptionalList(stream, enemyTypes_, read);
    ReadOptionalList(stream, enemies_, [&](auto& pair) { std::ranges::for_each(pair, read); });
    for (int32_t* number : {&enemyBoss_, &enemyTarget_, &enemyTargetNum_}) read(*number);
}

}  // namespace game
