// The places that the game proposes for a building, in young and in old towns.
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/play/building/site_judge.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/save/save_data.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "library/types/geometry/dir.h"
#include "tests/support/kept_saves.h"
#include "tests/support/proposals.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"
#include "tests/support/town_plan.h"

namespace game {
namespace {

// Checks which place the game offers for a building, in a new town and in kept saves. Some tests
// ask a SiteJudge directly; others take a building in hand through BuildMode, let the game run a
// little and read where the cursor has come to rest. The offer depends on the view, the money, the
// story flags and the touch guide, so these are set before BuildMode is called. Where several
// offers are tried in one town, trial buildings are removed and the mode is left again, so that
// one offer does not shape the next.
TEST_F(GameTest, EveryProposedPlaceHasAWayToItsDoorAndLeavesTheOthersTheirs) {
    SetPainting(false);
    constexpr int32_t PITCH = 10;
    // Shared by all the towns, so that its count at the end covers the whole run.
    ProposalTrial trial(*this);
    const std::vector<std::function<void()>> towns = {[&] { NewGame(), CloseScreens(); },
                                                      [&] { LoadKeptSave(*this, KeptSave::SecondYear); },
                                                      [&] { LoadKeptSave(*this, KeptSave::TwelfthYear); }};
    for (const auto& open : towns) {
        open();
        Frames(4);
        CloseScreens();
        for (const int32_t model : {ChipModel::ID_IMMIGRANT, ChipModel::ID_CHAYA, ChipModel::ID_YASHIKI,
                                    ChipModel::ID_GOKAIJO, ChipModel::ID_RANCH, ChipModel::ID_FARM, ChipModel::ID_LIGHT,
                                    ChipModel::ID_KIDO, ChipModel::ID_ARCHER, ChipModel::ID_GATE1}) {
            // Reports every fault and goes on, so that one run shows all the bad places.
            for (const std::string& fault : trial.Try(ChipModel::Get(model), PITCH)) ADD_FAILURE() << fault;
        }
        // Leaves the town before the next entry opens another game.
        ReturnToTitle(*this);
    }
    // Without this the test would also pass if hardly any place had been tried.
    EXPECT_GT(trial.tried_, 100);
}

TEST_F(GameTest, NoPlaceIsProposedWhereARoadWillGoOn) {
    NewGame();
    CloseScreens();
    const auto is_road = [](const library::Location& cell) {
        return Map().GetMapChipFromLocation(cell)->Check(ChipModel::FLAG_ROAD);
    };
    ChipModel& tea_house = ChipModel::Get(ChipModel::ID_CHAYA);
    int32_t ends = 0;
    Map().ForEachChip(Map().Lot.Range(), [&](const MapChip& chip) {
        const library::Location next = GetCell(chip);
        for (int32_t dir = 0; dir < library::Dir::END; ++dir) {
            // Swapping the two parts of a step along one axis gives a step across it: 1,0 becomes
            // 0,1.
            const library::Location back = library::Dir::GetCellOffset(dir), side(back.Yi, back.Xi);
            // Looks for the end of a road: a free cell with two road cells in line behind it, and
            // no road to either side of the nearer one. The road would naturally be continued over
            // this cell.
            const bool is_free = !chip.Building() && !is_road(next);
            if (!is_free || !is_road(next + back) || !is_road(next + back + back) || is_road(next + back + side) ||
                is_road(next + back - side))
                continue;
            ++ends;
            const SiteJudge judge(Map(), {tea_house, tea_house.frame_});
            // Starts from the very cell in front of the road with a filter that accepts all, so
            // only the judge's own rule can keep the building off it.
            const auto site = judge.Choose(next, [](const library::Location&) { return true; });
            // Leaves only the lambda when it fails; the walk goes on with the next chip.
            ASSERT_TRUE(site);
            EXPECT_NE(site->anchor, next);
        }
    });
    EXPECT_GT(ends, 1);
}

// Gives the cursor 20 frames to reach the offered place. The building stays in hand, so the caller
// has to change back or take another.
library::Location TakeInHand(RunningGame& game, int32_t model) {
    RunningGame::Play().BuildMode(&ChipModel::Get(model), -1);
    game.Frames(20);
    return RunningGame::Play().GetCursorLocation();
}

TEST_F(GameTest, AWardGateIsProposedAcrossARoad) {
    NewGame();
    CloseScreens();
    const library::Location cell = TakeInHand(*this, ChipModel::ID_KIDO);
    EXPECT_TRUE(Map().GetMapChipFromLocation(cell)->Check(ChipModel::FLAG_ROAD)) << cell.ToString();
    // Uses the frame that the form has chosen for the gate: there must be road before each of its
    // entrances, not just beneath it.
    for (const Entrance& side : GetEntrances(ChipModel::Get(ChipModel::ID_KIDO), Play().command_.buildFrame_, cell))
        EXPECT_TRUE(Map().GetMapChipFromLocation(side.cell)->Check(ChipModel::FLAG_ROAD)) << side.cell.ToString();
    EXPECT_TRUE(Shows("住所"));
    Shot("ward_gate");
}

TEST_F(GameTest, ATowerIsProposedNearTheHall) {
    LoadKeptSave(*this, KeptSave::SecondYear);
    CloseScreens();
    const Building& hall = *App().GetTownHall();
    // Once from the corner of the lot and once from the hall itself, as the offer must not depend
    // on where the player happens to look.
    for (const library::Location& view :
         {library::Location(Map().Lot.Range().X, Map().Lot.Range().Y), hall.RightBottom()}) {
        App().World().SetCursor(library::Point(Map().GetCellCenter(view)));
        const library::Location way = TakeInHand(*this, ChipModel::ID_ARCHER) - hall.RightBottom();
        // Counts steps along both axes: 6 and 3 make 9 and pass, 6 and 4 make 10 and do not.
        EXPECT_LT(std::abs(way.Xi) + std::abs(way.Yi), 10) << way.ToString();
        Shot("tower" + std::to_string(view.Xi));
        Play().ChangeBack();
        Frames();
    }
}

TEST_F(GameTest, WhoChangesOverToAnotherBuildingIsOfferedAFreePlace) {
    NewGame();
    CloseScreens();
    const library::Location built = TakeInHand(*this, ChipModel::ID_CHAYA);
    // Put on the map directly, while the form still holds a tea house at this cell. The fish store
    // taken next would stand on an occupied place if the cursor were simply kept.
    Map().Build(ChipModel::ID_CHAYA, built.Xi, built.Yi, true);
    EXPECT_TRUE(Play().CheckBuildPermission(TakeInHand(*this, ChipModel::ID_FISH_STORE)));
}

TEST_F(GameTest, NobodyGetsThroughAWardGateSideways) {
    NewGame();
    ChipModel& gate = ChipModel::Get(ChipModel::ID_KIDO);
    // Asks for the entrances as seen from 0,0, so that their cells are offsets and can be compared
    // with the way. The search has no end of its own and needs a way that one of the rotations
    // leads to.
    const auto find_frame = [&](const library::Location& way) {  // that leads to the next cell there
        int32_t dir = 0;
        while (std::ranges::count(GetEntrances(gate, gate.Core()->GetRotationFrame(dir), {0, 0}), way,
                                  &Entrance::cell) == 0)
            ++dir;
        return gate.Core()->GetRotationFrame(dir);
    };
    // The light only serves to find a fit spot; it is removed with its surroundings in the next
    // step.
    const library::Location middle = BuildNear(ChipModel::ID_LIGHT).RightBottom();
    // Clears from 1 before to 3 after the middle along X, and one row to either side.
    Map().ForEachChip({middle.Xi - 1, middle.Yi - 1, 5, 3}, [&](MapChip& chip) { Map().Destruct(chip, false); });
    Map().Build(gate.id_, middle.Xi, middle.Yi, find_frame({0, 1}), true);
    // Walls in the cell at 2,0 on three sides. The gate tried at 1,0 then has this pocket at one
    // door and the first gate at the other, and the first gate lets people through along Y only.
    // So there is no way to its doors.
    for (const auto& [xi, yi] : {std::pair(1, -1), {1, 1}, {2, -1}, {2, 1}, {3, 0}})
        Map().Build(ChipModel::ID_LIGHT, middle.Xi + xi, middle.Yi + yi, 0, true);
    const int32_t across = find_frame({1, 0});
    EXPECT_EQ(SiteJudge(Map(), {gate, across}).Judge({middle + library::Location(1, 0), across}),
              Drawback::DoorBlocked);
}

// Takes each shop of each street in hand, as one who was led to it, and builds where the cursor then stands.
int32_t TryStreetMarks(RunningGame& game) {
    // The story, the money and the state of the streets are all set first, because marks are the
    // subject here and must not be missing for another reason.
    TownPlan::SkipStory();
    AppData& app = RunningGame::App();
    GameForm& play = RunningGame::Play();
    GameMap& map = RunningGame::Map();
    app.On(SaveData::FLAG_BUILDGUIDE);
    S::Money = 100'000;  // nobody is led to what he cannot pay
    for (SpecialtyTownData* const street : SpecialtyTownData::data()) street->state_ = SpecialtyTownData::STATE_FINDED;
    int32_t made = 0;
    for (ChipModel* const shop : ProposalTrial::GetModels()) {
        // A shop that belongs to no street cannot have a mark.
        if (shop->relativeSpecialtyTowns_.empty()) continue;
        // Starts with the view far off, so that the check below proves that the view was led to
        // the place.
        app.World().Camera.SetCenter(0, 0);
        // Comes before BuildMode, which looks for the place on behalf of one who is being led.
        app.TouchGuide()->Add(TouchGuide::ID_BUILD, {shop->id_}, /*prioritize=*/true);
        play.BuildMode(shop, -1);
        game.Ticks(10);
        const library::Location cell = play.GetCursorLocation();
        // No marks means that no street is possible here at present; such a shop is passed over
        // and not counted.
        if (!play.hints_.buildGoodMarkers_.empty()) {
            const library::Point center = map.GetCellCenter(cell);
            // The map of marks is read row first, so Yi comes before Xi.
            EXPECT_NE(play.hints_.buildGoodMap_[cell.Yi][cell.Xi], 0) << shop->name_ << " at " << cell.ToString();
            EXPECT_TRUE(app.IsInView(library::PointF(center))) << shop->name_;
            MapChip& site = library::Deref(map.Build(shop->id_, cell.Xi, cell.Yi, play.command_.buildFrame_, true));
            // The mark has to keep its promise: the finished building must really belong to a
            // street.
            EXPECT_FALSE(library::Deref(site.Building()).specialtyTowns_.empty())
                << shop->name_ << " at " << cell.ToString();
            // Removed again, so that the next shop meets the same town and not a street made by
            // this one.
            map.Destruct(site, false);
            ++made;
        }
        play.ChangeBack();
        app.TouchGuide()->Remove(TouchGuide::ID_BUILD);
    }
    return made;
}

TEST_F(GameTest, WhoIsLedToAShopBeginsOnAMarkAndMakesAStreetThere) {
    SetPainting(false);
    NewGame();
    CloseScreens();
    // A new town has too little for a street, so two shops are set up first.
    BuildNear(ChipModel::ID_CHAYA);
    BuildNear(ChipModel::ID_VEGETABLE_STORE);
    EXPECT_GT(TryStreetMarks(*this), 0);
    ReturnToTitle(*this);
    LoadKeptSave(*this, KeptSave::SecondYear);
    EXPECT_GT(TryStreetMarks(*this), 0);
}

// As the first lessons lead a player to build, so that the next place on the road lies behind the gate's roof.
TEST_F(GameTest, AShopBesideTwoOnTheGateRoadIsNotHiddenByTheGate) {
    NewGame();
    CloseScreens();
    TownPlan::SkipStory();
    S::Money = 100'000;
    const library::Location behind_gate = Map().entryPoints_.at(0)->GetInGate() + library::Location(-1, 0);
    const auto build = [&](int32_t id, int32_t steps) {
        const ChipModel& shop = ChipModel::Get(id);
        // The shops stand 2 cells and 1 cell from behind_gate, so the cell that continues their
        // row is behind_gate itself.
        const library::Location cell = behind_gate - library::Location(0, steps);
        const int32_t to_road = shop.Core()->GetRotationFrame(library::Dir::RIGHT);
        // Makes sure that the chosen rotation has its door on the road; the row would prove
        // nothing otherwise.
        ASSERT_TRUE(SiteJudge::IsOnRoad(Map(), {ChipModel::Get(id), to_road}, cell));
        Map().Build(id, cell.Xi, cell.Yi, to_road, /*skip=*/true);
    };
    build(ChipModel::ID_CHAYA, 2);
    build(ChipModel::ID_VEGETABLE_STORE, 1);
    ChipModel& fishmonger = ChipModel::Get(ChipModel::ID_FISH_STORE);
    App().On(SaveData::FLAG_BUILDGUIDE);
    App().TouchGuide()->Add(TouchGuide::ID_BUILD, {fishmonger.id_}, /*prioritize=*/true);
    const library::Point view = Map().GetCellCenter(behind_gate);
    // Centers the view on the hidden cell, which makes it the nearest place to offer and so the
    // hardest to pass over.
    App().World().Camera.SetCenter(view.X, view.Y);
    Play().BuildMode(&fishmonger, -1);
    Ticks(10);
    Frames();
    Shot("gate_road");
    const library::Location cell = Play().GetCursorLocation();
    const int32_t frame = Play().command_.buildFrame_;
    EXPECT_TRUE(SiteJudge::IsOnRoad(Map(), {fishmonger, frame}, cell)) << cell.ToString();
    // The share that can be seen must be above 60 at the offered place and is below 40 behind the
    // gate, so the two cells differ clearly and not by chance.
    EXPECT_GT(ProposalTrial::MeasureSeen(fishmonger, frame, cell), 60) << cell.ToString();
    EXPECT_LT(ProposalTrial::MeasureSeen(fishmonger, frame, behind_gate), 40);
    EXPECT_NE(Play().hints_.buildGoodMap_[cell.Yi][cell.Xi], 0);
    // The hidden cell may not carry a mark either, or the player would be sent to a place the game
    // itself avoids.
    EXPECT_EQ(Play().hints_.buildGoodMap_[behind_gate.Yi][behind_gate.Xi], 0);
}

TEST_F(GameTest, NobodySpeaksOfMarksWhereThereAreNone) {
    NewGame();
    CloseScreens();
    App().On(SaveData::FLAG_BUILDGUIDE);
    ChipModel& fishmonger = ChipModel::Get(ChipModel::ID_FISH_STORE);
    // Returns whether the explanation has been given so far. That is remembered between calls, so
    // the case that expects silence has to come first.
    const auto hears = [&] {
        App().TouchGuide()->Add(TouchGuide::ID_BUILD, {fishmonger.id_}, /*prioritize=*/true);
        Play().BuildMode(&fishmonger, -1);
        Ticks(10);
        const bool heard = App().CheckAlreadyEvent(EventData::ID_BUILDGUIDE_EXPLAIN);
        // The explanation lies above the form and is closed before the mode is left.
        CloseScreens();
        Play().ChangeBack();
        return heard;
    };
    BuildNear(ChipModel::ID_CHAYA);
    EXPECT_FALSE(hears());
    // With the second shop in town a street becomes possible for the fishmonger, so there are
    // marks to speak of.
    BuildNear(ChipModel::ID_VEGETABLE_STORE);
    EXPECT_TRUE(hears());
}

TEST_F(GameTest, WhoIsLedToAShopThatHasNoMarkHearsWhatTheStreetNeeds) {
    NewGame();
    CloseScreens();
    TownPlan::SkipStory();
    S::Money = 100000;
    App().On(SaveData::FLAG_BUILDGUIDE);
    ChipModel& fishmonger = ChipModel::Get(ChipModel::ID_FISH_STORE);
    // The shop counts as found, yet no partner has been built, so there is no mark to lead to; the
    // line must then say what the street needs.
    fishmonger.ChangeState(ChipModel::STATE_FINDED);
    App().TouchGuide()->Add(TouchGuide::ID_BUILD, {fishmonger.id_}, /*prioritize=*/true);
    Play().BuildMode(&fishmonger, -1);
    Frames(20);
    Shot("street");
    EXPECT_TRUE(Shows("隣どうしに並ぶとできます"));
}

}  // namespace
}  // namespace game
