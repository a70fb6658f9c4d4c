/*
 * Turns the map into a grid of streets with bare blocks between them, then finds sites along those
 * streets and fills them with buildings and people. The search behind Place, Move and Settle
 * accepts a site only if the whole edge it faces is road, so it depends on the streets that LayOut
 * lays. PlaceAt goes past the search and takes its anchor as given. The two ways of adding a
 * walker need a building that already stands.
 */
#include "tests/support/town_plan.h"

#include "framework/map/chip_rotation.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/forms/play/building/placement.h"
#include "game/forms/play/building/town_works.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/inn.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"

namespace game {

using library::Deref;
using library::Dir;
using library::Location;
using library::Rect;
using library::Size;
using library::StateError;

namespace {

// One street cell and three cells of block. After LayOut a footprint four cells wide or deep would
// always cover a street, and FindSite refuses that.
constexpr int32_t STREET_SPACING = 4;

int32_t GetFrame(const ChipModel& model, TownPlan::Facing facing) {
    if (!model.rotation_ || facing == TownPlan::Facing::Down) return model.frame_;
    // A model may have no picture for this direction; a negative entry becomes frame 0.
    return std::max(model.rotation_->Frames[Dir::RIGHT], 0);
}

void OpenAllLand(GameMap& map) {
    // Opening one area can make others openable, so the passes repeat until one of them opens
    // nothing. The flag is cleared before each pass and set again by the first area opened in it.
    for (bool has_grown = true; std::exchange(has_grown, false);) {
        for (std::vector<LandArea>& row : map.areaMap_) {
            for (LandArea& area : row) {
                // The outer loop ends only because an opened area no longer meets this condition.
                if (area.state_ != LandArea::STATE_FINDED || !area.CanOpen()) continue;
                map.OpenArea(area, /*develop=*/false, /*debug=*/true);  // LayStreets clears it
                has_grown = true;
            }
        }
    }
    map.UpdateWalls();
    map.UpdateViewRange();
}

// One street runs from the gate, and one along the front wall.
void LayStreets(GameMap& map) {
    // The grid is anchored to the gate's column and to the row just inside the front wall,
    // wherever these lie on the map.
    const int32_t gate = map.entryPoints_.at(0)->loc_.Xi, front = map.wallBottom_ - 1;
    map.ForEachChip(map.WholeArea(), [&](MapChip& chip) {
        const bool is_wall = chip.ModelId() == ChipModel::ID_WALL || chip.Check(ChipModel::FLAG_GATE);
        if (is_wall || !map.CheckLot(chip.Xi(), chip.Yi())) return;
        if (chip.Building()) map.Destruct(chip, false);
        // Looked at after the demolition, so that whatever it leaves behind is turned into ground
        // as well.
        if (chip.ModelId() != ChipModel::ID_GROUND) {
            chip.SetLayers({});
            map.Build(ChipModel::ID_GROUND, chip.Xi(), chip.Yi(), true);
        }
        // Cells left of the gate or above the front row give negative differences, which still
        // divide evenly: with the gate in column 10, columns 2, 6, 10 and 14 become streets.
        if ((chip.Xi() - gate) % STREET_SPACING == 0 || (chip.Yi() - front) % STREET_SPACING == 0) {
            map.Build(AppData::GetInstance().GetRoadModelId(), chip.Xi(), chip.Yi(), true);
        }
    });
}

}  // namespace

void TownPlan::LayOut() {
    // The people go first, because a Human keeps its home in home_ and LayStreets tears the houses
    // down.
    for (Human* const human : Deref(map_.World).GetObjects<Human>()) {
        Deref(human->GetCharacter()).state_ = Character::STATE_FINDED;
        human->Dispose();
    }
    // The land comes before the streets: LayStreets passes over cells outside the lot, so land
    // opened after it would have none.
    map_.ChangeAtOnce([this] { OpenAllLand(map_); });
    map_.ChangeAtOnce([this] { LayStreets(map_); });
    // Comes last, so that effects started by the opening, the demolition or the building go too.
    DropEffects();
}

void TownPlan::SkipStory() {
    for (EventData* const event : EventData::data()) event->Kill();
}

void TownPlan::DropEffects() {
    for (MyEffect* const effect : AppData::GetInstance().World().GetObjects<MyEffect>()) effect->Dispose();
}

// --- Buildings ----------------------------------------------------------------------------------------------

std::optional<Location> TownPlan::FindSite(const ChipModel& model, Facing facing) const {
    // The size is asked for the frame that will be built, since a turned picture may cover other
    // cells.
    const Size size = model.GetSize(GetFrame(model, facing));
    // Compares the number of passing cells with the area, so one cell off the lot, or one that is
    // not visited at all, rules the rectangle out.
    const auto all_are = [this](const Rect& cells, auto test) {
        int32_t count = 0;
        map_.ForEachChip(cells,
                         [&](const MapChip& chip) { count += map_.CheckLot(chip.Xi(), chip.Yi()) && test(chip); });
        return count == cells.Width * cells.Height;
    };
    const auto is_bare = [](const MapChip& chip) {
        return !chip.Building() && chip.Check(ChipModel::FLAG_SUMMON) && !chip.Check(ChipModel::FLAG_ROAD);
    };
    const auto is_road = [](const MapChip& chip) { return chip.Check(ChipModel::FLAG_ROAD); };
    const Location gate = map_.entryPoints_.at(0)->GetInGate();
    std::optional<Location> best;
    int32_t least = INT32_MAX;
    map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
        const int32_t distance = std::abs(chip.Xi() - gate.Xi) + std::abs(chip.Yi() - gate.Yi);
        // Skips the costly tests for anchors no nearer to the gate than the best so far; among
        // equals the first one stays.
        if (distance >= least) return;
        const Rect site = GetFootprint({chip.Xi(), chip.Yi()}, size);
        // Bottom() and Right() lie one past the site. A site 3 wide and 2 high at (5, 5) needs
        // road in row 7, columns 5 to 7, or when facing right in column 8, rows 5 to 6.
        const Rect front = facing == Facing::Down ? Rect(site.X, site.Bottom(), site.Width, 1)
                                                  : Rect(site.Right(), site.Y, 1, site.Height);
        if (all_are(site, is_bare) && all_are(front, is_road)) best = Location(chip.Xi(), chip.Yi()), least = distance;
    });
    return best;
}

Building& TownPlan::Place(int32_t modelId, Facing facing) {
    const std::optional<Location> anchor = FindSite(ChipModel::Get(modelId), facing);
    if (!anchor) throw StateError("no room for " + ChipModel::Get(modelId).name_);
    PlaceAt(modelId, facing, *anchor);
    return Deref(map_.GetBuildingFromLocation(anchor->Xi, anchor->Yi));
}

void TownPlan::PlaceAt(int32_t modelId, Facing facing, const Location& anchor) {
    map_.Build(modelId, anchor.Xi, anchor.Yi, GetFrame(ChipModel::Get(modelId), facing), true);
}

// The building still stands during the search, so its own cells are not bare and no site that
// overlaps them is found. Without a site it stays where it is.
bool TownPlan::Move(Building& building, Facing facing) {
    ChipModel& model = Deref(building.Model());
    const std::optional<Location> anchor = FindSite(model, facing);
    if (anchor) TownWorks(map_).Move({model, GetFrame(model, facing), building.RightBottom()}, *anchor);
    return anchor.has_value();
}

void TownPlan::Remove(Building& building) { TownWorks(map_).DestructRun(Deref(building.Mapchip())); }

// Steps to the side on which FindSite asks for road, so for a building set by Place this is a
// street cell.
Location TownPlan::GetDoorstep(const Building& building) {
    return building.RightBottom() + Dir::GetCellOffset(building.IsTurned() ? Dir::RIGHT : Dir::DOWN);
}

// --- People -------------------------------------------------------------------------------------------------

Human& TownPlan::Settle(Character& chara) {
    // The hut is placed before the character moves in, so a full town throws while the character
    // is still untouched.
    return Deref(AppData::GetInstance().ImmigrationResidents(chara, &Place(ChipModel::ID_HOUSE1)));
}

Human& TownPlan::AddLodger(Character& chara, Building& home) {
    Human& lodger = *Deref(map_.World).Add(std::make_shared<Human>(&map_, Human::TYPE_RESIDENTS, chara.id_));
    lodger.home_ = &home;
    lodger.Position = home.GetCenter();
    // Home and position are set before the state, so that STATE_HOME begins with both in place.
    lodger.ChangeState(Human::STATE_HOME);
    return lodger;
}

Human& TownPlan::AddGuest(Character& chara, Building& inn) {
    Human& guest = *Deref(map_.World).Add(std::make_shared<Human>(&map_, Human::TYPE_TRAVELLER, chara.id_));
    // The stay is recorded on both sides: here with the inn, and below in the guest's home_,
    // checkIn_ and appearTime_. The building must therefore have the Inn extension.
    Deref(inn.GetExtension<Inn>()).AddGuest(guest);
    guest.home_ = &inn;
    guest.checkIn_ = true;
    guest.appearTime_ = HotelTime::Time();
    guest.Position = inn.GetCenter();
    guest.ChangeState(Human::STATE_HOME);
    return guest;
}

std::vector<Character*> TownPlan::GetSettlers() {
    return Character::Select([](const Character& chara) { return chara.Check(Character::FLAG_RESIDENTS); });
}

}  // namespace game
