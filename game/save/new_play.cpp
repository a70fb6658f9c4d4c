/*
 * Builds the start of a new play on top of freshly set tables: it loads the land's map, plants
 * forest, numbers what stands there, finds the first research and residents, and moves people into
 * houses. What a former play hands over is applied after that. Only then are news and pop-ups
 * cleared and the first means given, so the order in SetUpPlay matters. The steps share the map,
 * the data tables and the slots of S.
 */
#include "game/save/new_play.h"

#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/area_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "framework/ui/widgets/vf_popup_message_component.h"
#include "game/save/s.h"
#include "game/save/take_data.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// The world owns the map; the reference is good for as long as it stays there. Area map 2, for
// example, is read from "map02.mab".
GameMap& LoadLand(const AreaData& area) {
    GameMap& map = *AppData::GetInstance().World().Add(std::make_shared<GameMap>());
    map.Load(ChipModel::MAPFOLDER, "map0" + std::to_string(area.map_) + ".mab");
    return map;
}

// Over most of the land that the town may open one day.
void GrowForest(GameMap& map) {
    // About one wasteland chip in ten stays open, or one in five by the sea.
    const int32_t one_glade_in = S::Area == AreaData::ID_SEA ? 5 : 10;
    map.BeginUpdate();
    for (const std::vector<LandArea>& row : map.areaMap_) {
        for (const LandArea& area : row) {
            // Areas that are already open keep their look, and those that begin at or beyond the
            // wall are not planted.
            if (area.state_ == LandArea::STATE_OPEND || area.mapYi_ >= map.wallBottom_ || area.mapXi_ >= map.wallRight_)
                continue;
            for (int32_t yi = area.mapYi_; yi < area.mapYi_ + area.height_; ++yi) {
                for (int32_t xi = area.mapXi_; xi < area.mapXi_ + area.width_; ++xi) {
                    // Whatever the map file has put there, be it road, water or building, is left
                    // standing.
                    if (map.GetMapchip(xi, yi)->ModelId() != ChipModel::ID_WASTELAND) continue;
                    if (framework::VfUtil::Random(one_glade_in) != 0) map.Build(ChipModel::ID_FOREST, xi, yi, true);
                }
            }
        }
    }
    map.EndUpdate();
}

// What stands on the map, or lies in stock, is the player's, and gets its numbers.
void CountFirstBuildings(ChipModel& model, const GameMap& map) {
    if (model.IsKnownInThisLand()) model.state_ = ChipModel::STATE_FINDED;
    // Numbers start at 1 and go on from the buildings to the stock: with two standing and three in
    // stock, those in stock get 3, 4 and 5, and number_ is left at 6 for the next one.
    model.number_ = 1;
    for (Building* building : map.BuildingsOf(model.id_)) {
        building->number_ = model.number_++;
        building->initialBuild_ = true;
        ++model.initialBuildNum_;
        model.state_ = ChipModel::STATE_FINDED;
        model.acquired_ = model.builded_ = true;
    }
    for (ChipModel::Stock& stock : model.stocks_) stock.Number = model.number_++;
}

void FindFirstResearches() {
    for (ItemData* research : ItemData::researchItems_) {
        if (!research->Check(ItemData::FLAG_INIT_FIND)) continue;
        research->ChangeState(ItemData::STATE_FINDED);
        // After ChangeState, so that a mark it may set does not remain.
        research->new_ = false;
    }
}

// The states are changed first, because the selection below asks for residents who are already
// found.
void MoveFirstResidentsIn(const GameMap& map) {
    for (Character* chara : Character::data()) {
        if (chara->Check(Character::FLAG_INIT_FIND)) chara->ChangeState(Character::STATE_FINDED);
    }
    const std::vector<Character*> people = Character::Select([](const Character& chara) {
        return chara.state_ == Character::STATE_FINDED && chara.Check(Character::FLAG_RESIDENTS);
    });
    // A copy, so that the list stays fixed while people move in.
    const std::vector<Building*> houses = map.BuildingsOf(ChipModel::ID_HOUSE1).Copy();
    // With three people and two houses, the third stays found but without a home; spare houses
    // stay empty.
    for (std::size_t i = 0; i < std::min(people.size(), houses.size()); ++i) {
        AppData::GetInstance().ImmigrationResidents(*people[i], houses[i]);
        people[i]->payImmigrant_ = true;
    }
}

// Without a house the camera stays where it was.
void LookAtFirstHouse(const GameMap& map) {
    const BuildingView houses = map.BuildingsOf(ChipModel::ID_HOUSE1);
    if (houses.empty()) return;
    const library::PointF centre = houses[0]->GetCenter();
    AppData::GetInstance().World().Camera.SetCenter(centre.X - 20, centre.Y + 60);
}

// What the player starts with is no news, and needs no research.
void TakeStartForGranted() {
    framework::VfPopupMessageComponent::Clear();
    for (ItemData* research : ItemData::researchItems_) research->ForgoResearch();
    for (ChipModel* model : ChipModel::data()) model->TakeForGranted();
    for (Character* chara : Character::data()) chara->new_ = false;
}

// A land's gift does not count for the record.
void GiveFirstMeans() {
    // The record is compared before the land's gift is added, and it takes the name with it, so
    // strName must be set by then.
    if (S::Money > S::System::MoneyHighscore) {
        S::System::strMoneyHighscoreName = S::strName.Value();
        S::System::MoneyHighscore = S::Money;
    }
    if (S::Area == AreaData::ID_MOUNTAIN) S::Point = 150;
    if (S::Area == AreaData::ID_SEA) S::Money = 10000;
}

}  // namespace

// Name and area come first because later steps read them: GrowForest asks for the area,
// GiveFirstMeans for both.
void SetUpPlay(const NewPlay& play) {
    S::strName = play.name;
    S::Area = play.area;
    S::Gametime = AppData::GetGameTime(1, 4, 1);

    GameMap& map = LoadLand(AreaData::Get(play.area));
    GrowForest(map);
    for (ChipModel* model : ChipModel::data()) CountFirstBuildings(*model, map);
    FindFirstResearches();
    MoveFirstResidentsIn(map);
    // A handover needs take_ to be there; without it Deref throws, with the play half set up.
    if (play.takeOver) library::Deref(AppData::GetInstance().take_).Apply(map);
    LookAtFirstHouse(map);
    TakeStartForGranted();
    GiveFirstMeans();
}

}  // namespace game
