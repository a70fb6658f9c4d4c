// What the player reads of a place before he builds there.
#include <algorithm>
#include <set>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/forms/play/building/site_judge.h"
#include "game/forms/play/game_form.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"
#include "tests/support/town_plan.h"

namespace game {
namespace {

using library::Location;

using Pairs = std::set<std::pair<const Building*, int32_t>>;  // who feels it, and the row

// Holds what the game foretells about neighbours against what happens once the building stands,
// and checks that the play screen says so. FindPairs lists the combinations in force on the map,
// and TryAround takes that list before and after building on a place, compares the difference with
// the forecast of a SiteJudge and clears the place again. The last two tests leave the building as
// a ghost, put the cursor beside a tea house and read the text shown there. They take their places
// from a judge too, so the map must not change between choosing a cell and moving the cursor to
// it.
Pairs FindPairs(const GameMap& map) {
    Pairs pairs;
    for (const Building* const b : map.AllBuildings()) {
        // The position in the list is the number of the row, the same that CombinationData::Get
        // takes; a count of 0 means that the row is not in force.
        for (int32_t row = 0; row < std::ssize(b->combinations_); ++row)
            if (b->combinations_[row] > 0) pairs.emplace(b, row);
    }
    return pairs;
}

// Builds at every other place within reach of that cell, compares, and removes it again. Returns how many were bad.
int32_t TryAround(GameMap& map, ChipModel& model, const Location& middle) {
    constexpr int32_t REACH = 4;
    int32_t bad_places = 0;
    // One judge serves for all the places, which works because each trial building is gone before
    // the next place is judged.
    const SiteJudge judge(map, {model, model.frame_});
    const Pairs before = FindPairs(map);
    std::vector<Location> places;
    // The places are gathered first, as building while walking over the map would change what
    // later cells are judged by. The square is 9 by 9 cells, of which every other one is due, at
    // most 41.
    map.ForEachChip({middle.Xi - REACH, middle.Yi - REACH, 2 * REACH + 1, 2 * REACH + 1}, [&](const MapChip& chip) {
        const bool is_due = (chip.Xi() + chip.Yi()) % 2 == 0;
        // Relies on the order of Drawback: what comes up to TakesRoad rules a place out, while a
        // bad neighbour ranks above it and so stays in the trial.
        if (is_due && judge.Judge({GetCell(chip), model.frame_}) > Drawback::TakesRoad) places.push_back(GetCell(chip));
    });
    for (const Location& cell : places) {
        const Site site{cell, model.frame_};
        std::set<int32_t> foretold, made;
        // Asked before building, since afterwards the site would be taken by the trial itself.
        for (const NeighbourPair& pair : judge.FindPairs(site)) foretold.insert(pair.row->id_);
        const bool warns = judge.Judge(site) == Drawback::BadNeighbour;
        MapChip& built = library::Deref(map.Build(model.id_, cell.Xi, cell.Yi, model.frame_, /*skip=*/true));
        bool is_bad = false;
        for (const auto& pair : FindPairs(map)) {
            // Pairs from before are left out, so only what this building brought is compared. Two
            // buildings that feel the same row count once, as in the forecast.
            if (before.contains(pair)) continue;
            made.insert(pair.second);
            is_bad |= !CombinationData::Get(pair.second).IsGood();
        }
        map.Destruct(built, false);
        EXPECT_EQ(foretold, made) << model.name_ << " at " << cell.ToString();
        EXPECT_EQ(warns, is_bad) << model.name_ << " at " << cell.ToString();
        bad_places += is_bad;
    }
    return bad_places;
}

TEST_F(GameTest, ThePlayerIsWarnedOfABadNeighbourExactlyWhereOneWouldBe) {
    SetPainting(false);
    NewGame();
    CloseScreens();
    TownPlan::SkipStory();
    for (const CombinationData* const row : CombinationData::data()) {
        // Each row is tried both ways round, because the player may build either of the two first.
        for (const auto& [stands, comes] : {std::pair(row->facilities_[0], row->aroundFacility_[0]),
                                            std::pair(row->aroundFacility_[0], row->facilities_[0])}) {
            SCOPED_TRACE(ChipModel::Get(stands).name_);
            Building& b = BuildNear(stands);
            const int32_t bad_places = TryAround(Map(), ChipModel::Get(comes), b.RightBottom());
            // Guards against an empty trial as well: a bad row must show at least one bad place,
            // and a good row none.
            EXPECT_EQ(bad_places > 0, !row->IsGood());
            // Cleared away so that the next pair does not meet this building as a neighbour.
            Map().Destruct(*Map().GetMapChipFromLocation(b.RightBottom()), false);
        }
    }
}

TEST_F(GameTest, TheLineNamesTheNeighbourWhoWouldMindAndTheOneWhoWouldBePleased) {
    NewGame();
    CloseScreens();
    TownPlan::SkipStory();
    const Building& tea_house = BuildNear(ChipModel::ID_CHAYA);
    const auto is_pleased = [](const NeighbourPair& pair) { return pair.row->IsGood(); };
    // The tower is the one who is minded, and the partner from row 0 the one who pleases.
    for (const int32_t id : {int32_t{ChipModel::ID_ARCHER}, CombinationData::Get(0).aroundFacility_[0]}) {
        ChipModel& model = ChipModel::Get(id);
        SCOPED_TRACE(model.name_);
        Play().BuildMode(&model, -1);
        Ticks(10);
        EXPECT_EQ(Play().GetDrawback(), Drawback::None) << "a bad neighbour was proposed";
        // Takes the placement from the form, so the judge reckons with the same model and frame as
        // the ghost in hand.
        const SiteJudge judge(Map(), Play().GetPlacement());
        Location beside = Location::Null;
        // A later match replaces an earlier one, so the last fitting cell is used. For the good
        // partner the place must have no drawback and also bring a good row, or there would be
        // nothing to read.
        Map().ForEachChip(tea_house.GetAroundRect(Building::AROUND_RANGE), [&](const MapChip& chip) {
            const Site site{GetCell(chip), model.frame_};
            const Drawback drawback = judge.Judge(site);
            if (drawback == Drawback::BadNeighbour ||
                (drawback == Drawback::None && std::ranges::any_of(judge.FindPairs(site), is_pleased)))
                beside = site.anchor;
        });
        ASSERT_FALSE(beside.IsEmpty());
        const library::Point center = Map().GetCellCenter(beside);
        App().World().SetCursor(center.X, center.Y);
        Frames(2);
        Shot("neighbour_" + std::to_string(id));
        EXPECT_EQ(Play().GetDrawback() == Drawback::BadNeighbour, id == ChipModel::ID_ARCHER);
        EXPECT_TRUE(Shows(tea_house.Model()->name_));
        Play().ChangeBack();
    }
}

TEST_F(GameTest, WhoPlantsAGardenReadsWhichShopGains) {
    NewGame();
    CloseScreens();
    TownPlan::SkipStory();
    const Building& tea_house = BuildNear(ChipModel::ID_CHAYA);
    // Dereferenced twice, the iterator and then the pointer in it, so the data must hold a garden
    // with a land bonus.
    ChipModel& pine = **std::ranges::find_if(ChipModel::data(), [](const ChipModel* model) {
        return model->Check(ChipModel::FLAG_GARDEN) && model->Check(ChipModel::FLAG_LAND_BONUS);
    });
    Play().BuildMode(&pine, -1);
    Frames(10);
    EXPECT_TRUE(Shows(Macro::LT("<0>の地価アップ", tea_house.Model()->name_))) << "at the proposed place";
    const SiteJudge judge(Map(), Play().GetPlacement());
    // The footprint with one ring around it, thus 3 by 3 for a shop of one cell. The walk below
    // covers one ring more, 5 by 5.
    const library::Rect around = GameMap::WithRing(tea_house.GetFootprint());
    Location beside = Location::Null, apart = Location::Null;
    // Cells in the inner ring touch the shop and become beside, those in the outer ring become
    // apart. Places with a drawback are left out, since their warning could stand in the line
    // instead.
    Map().ForEachChip(GameMap::WithRing(around), [&](const MapChip& chip) {
        if (judge.Judge({GetCell(chip), pine.frame_}) != Drawback::None) return;
        (around.Contains(chip.Xi(), chip.Yi()) ? beside : apart) = GetCell(chip);
    });
    for (const Location& cell : {beside, apart}) {
        ASSERT_FALSE(cell.IsEmpty());
        const library::Point place = Map().GetCellCenter(cell);
        App().World().SetCursor(place.X, place.Y);
        Frames(2);
        // At either place one of the two lines must appear and the other must not.
        EXPECT_EQ(Shows(Macro::LT("<0>の地価アップ", tea_house.Model()->name_)), cell == beside);
        EXPECT_EQ(Shows(Macro::LT("お店の隣へどうぞ")), cell == apart);
    }
}

}  // namespace
}  // namespace game
