/*
 * Takes the town into a raid and back out of it. The steps share no variables of their own; they
 * work through what they leave on people, buildings and the map. Residents hidden and work halted
 * before the fight are found in that state afterwards and set going again. Costs of movement are
 * switched for the raid and switched back, and the route costs of neighbours are worked out anew
 * after each switch, once all the changes are in place.
 */
#include "game/battle/raid_town.h"

#include "game/battle/battle_info.h"
#include "game/battle/combat/bullet.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/amulet.h"
#include "game/town/behaviours/archer.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "library/media/seb.h"

namespace game {

using framework::RouteMap;

namespace {

constexpr int32_t PEACE_FRAME = 0, RAID_FRAME = 1;  // of wooden gates and the guardian statue
constexpr int32_t REBUILD_TIME = 1200;              // ticks
constexpr int32_t MENDED_GATE_LIFE = 100;
constexpr int32_t NO_BALLOON = -1;
constexpr int32_t SNOW_ON_ROOF = ChipModel::SEASONAL_SETS + R::SeasonChip::ROOF_SNOW;

void SendIndoors(Human& human) {
    human.PutHarvest(/*evt=*/true);
    human.massBuyCharge_.reset();
    // The order of the cases matters: whoever has a home is put there even when riding, and only
    // those without one are told apart further.
    if (human.home_) {
        StopFighter(human);
        human.ChangeState(Human::STATE_HOME);
        human.Position = human.home_->GetCenter();
    } else if (human.state_ == Human::STATE_RIDE) {
        return;  // unseen in its cart
    } else if (human.type_ == Human::TYPE_RESIDENTS || human.IsInvited() || human.type_ == Human::TYPE_VEHICLE) {
        // LowerDefences looks for this state and sets it back to STATE_NORMAL.
        human.ChangeState(Human::STATE_HIDE);  // and goes on afterwards
    } else {
        human.World->Remove(human);
    }
}

void ShowRaidFrame(Building& b, int32_t frame) {
    if (b.ModelId() != ChipModel::ID_KIDO && b.ModelId() != ChipModel::ID_VELMO_BOSATSU) return;
    // The piece stays mirrored if it was.
    b.SetFrame(library::Seb::GetFlipFrame(frame, library::Seb::IsFlipFrame(b.frame_)), /*refresh=*/false);
}

// The finer gates have doors, with three frames for each way that they face.
void ShowGateDoors(Building& gate, bool is_shut) {
    constexpr int32_t TURNED_FRAME = 3, DOOR_FRAMES = 3;
    if (gate.ModelId() != ChipModel::ID_GATE2 && gate.ModelId() != ChipModel::ID_GATE3) return;
    framework::ChipObject& doors = library::At(gate.Objects, 0);
    // Counted from the initial frame, so repeated calls do not add up. A turned gate that is shut
    // shows the initial frame + 1 + 3.
    doors.Frame = doors.InitialFrame() + (is_shut ? 1 : 0) + (gate.frame_ == TURNED_FRAME ? DOOR_FRAMES : 0);
}

// Raiders do not walk through their targets, nor climb the wall right beside them; and those of a request do not
// roam along the outside of the wall.
void SteerRaiders(const GameMap& map, const BattleInfo& raid) {
    constexpr auto LAYER = RouteMap::CorrectLayer::Global;
    constexpr int32_t TARGET = 1000, WALL_AT_TARGET = 20000, OUTSIDE_WALL = 5000;  // percent of the usual cost
    RouteMap& routes = library::Deref(map.Route);
    routes.SetCollectEnable(LAYER, true);
    // Clears what the last raid marked, as LowerDefences only switches the layer off.
    routes.ResetCollectCost(LAYER);
    const auto deter = [&](const MapChip& chip, int32_t ratio) {
        routes.SetCollectCost(LAYER, chip.Xi(), chip.Yi(), RouteMap::CorrectPass::NG, ratio);
    };
    for (const auto& target : raid.targets_) {
        map.ForEachChip(target->GetFootprint(), [&](const MapChip& chip) {
            deter(chip, TARGET);
            for (const MapChip* const next : NeighborsOf(chip)) {
                if (next->ModelId() == ChipModel::ID_WALL) deter(*next, WALL_AT_TARGET);
            }
        });
    }
    if (!raid.quest_) return;
    map.ForEachChip(map.WholeArea(), [&](const MapChip& wall) {
        if (wall.ModelId() != ChipModel::ID_WALL) return;
        for (const MapChip* const next : NeighborsOf(wall)) {
            // Walls and gates are passed over here; only other cells beyond the town's border are
            // marked.
            const bool is_barrier = next->ModelId() == ChipModel::ID_WALL || next->Check(ChipModel::FLAG_GATE);
            if (!is_barrier && !map.CheckLot(next->Xi(), next->Yi())) deter(*next, OUTSIDE_WALL);
        }
    });
}

void Man(Building& b) {
    // What is broken stays broken; everything else starts the raid with full life.
    if (!b.IsBroken()) b.life_ = b.GetLifeMax();
    ShowRaidFrame(b, RAID_FRAME);
    ShowGateDoors(b, /*is_shut=*/true);
    if (auto* const charm = b.FindExtension<Amulet>()) charm->Init(b);
    if (auto* const archer = b.FindExtension<Archer>()) archer->TakePost();
    if (auto* const statue = b.FindExtension<Velmobosatsu>()) statue->Init();
    if (auto* const house = b.FindExtension<House>()) {
        house->bonfire_ = House::BONFIRE_LIT;
        house->protect_ = false;  // the road god of the last raid may be gone
    }
}

// Houses are left to their residents, and a building site has no life to lose.
void Rebuild(AppData& apdat, Building& b) {
    if (!b.IsBroken() || b.IsConstructing() || b.Check(ChipModel::FLAG_HOUSE)) return;
    if (b.Check(ChipModel::FLAG_GATE)) {
        // A gate stands again at once with this fixed life, and skips the work below.
        b.life_ = MENDED_GATE_LIFE;
        return;
    }
    b.ResetObjects();
    b.StartWorking(Building::WorkingModes::Build, REBUILD_TIME, /*realtime=*/false);
    if (apdat.IsInView(b.GetCenter())) S::ReserveSe = R::Sound::CONSTRUCTION2;
}

}  // namespace

void SetRaidMoveCosts(bool in_raid) {
    for (const ChipModel* const model : ChipModel::data()) {
        // Models with one cost for both have nothing to switch, and those without a core have
        // nowhere to put it. Neighbours' route costs are not refreshed here, so the caller has to
        // do that afterwards.
        if (model->moveCostBattle_ == model->moveCostNG_ || !model->Core()) continue;
        model->Core()->SetRoute(model->moveGroups_, model->moveCostOK_,
                                in_raid ? model->moveCostBattle_ : model->moveCostNG_);
    }
}

void ClearStreets() {
    for (Human* const human : AllWalkers()) {
        if (!human->IsDisposed && human->state_ != Human::STATE_COMPETITION) SendIndoors(*human);
    }
    for (Building* const b : AppData::GetInstance().Map().AllBuildings()) {
        if (!b->Check(ChipModel::FLAG_BATTLE)) b->IsWorkingAdvance = false;
        b->SetFukidashi(NO_BALLOON, 0, 0);  // it would hang over the fight for as long as that stands still
        b->ResetObjects();
        if (!b->Check(ChipModel::FLAG_NIGHT_HIDE)) continue;
        // Of these buildings' objects only the snow on the roof remains visible. LowerDefences
        // resets the objects once the raid is over.
        for (framework::ChipObject& object : b->Objects) object.Show = object.Seb == SNOW_ON_ROOF;
    }
}

void RaiseDefences(const BattleInfo& raid) {
    AppData& apdat = AppData::GetInstance();
    GameMap& map = apdat.Map();
    for (Building* const b : map.AllBuildings()) Man(*b);
    // Man has just taken protect_ from every house, so this has to come after it, for the road
    // gods that stand now.
    for (const Building* const road_god : map.BuildingsOf(ChipModel::ID_DOSOJIN)) apdat.DoDosojin(*road_god);
    // The new costs and the marks of SteerRaiders have to be in place before
    // UpdateNeighborRouteCost runs.
    SetRaidMoveCosts(true);
    SteerRaiders(map, raid);
    map.UpdateNeighborRouteCost();
    map.UpdateLighting();
    apdat.World().Refresh();
}

void LowerDefences() {
    AppData& apdat = AppData::GetInstance();
    GameMap& map = apdat.Map();
    library::Deref(map.Route).SetCollectEnable(RouteMap::CorrectLayer::Global, false);
    for (Human* const human : AllWalkers()) {
        // Fighters are removed whatever their state; of the others, those in hiding take up their
        // way again.
        if (human->IsFighter()) apdat.World().Remove(*human);
        else if (human->state_ == Human::STATE_HIDE) human->ChangeState(Human::STATE_NORMAL);
    }
    for (Bullet* const bullet : apdat.World().GetObjects<Bullet>()) apdat.World().Remove(*bullet);

    for (Building* const b : map.AllBuildings()) {
        // The reset comes before the frames are set, so that it cannot undo the position of the
        // gate doors.
        if (b->Check(ChipModel::FLAG_NIGHT_HIDE | ChipModel::FLAG_GATE) || b->FindExtension<Archer>())
            b->ResetObjects();
        ShowRaidFrame(*b, PEACE_FRAME);
        ShowGateDoors(*b, /*is_shut=*/false);
        Rebuild(apdat, *b);
        // Work halted by ClearStreets goes on, and so does the rebuilding begun just above.
        b->IsWorkingAdvance = true;
        b->shakeFrame_ = 0;
    }
    SetRaidMoveCosts(false);
    map.UpdateWalls();
    map.UpdateNeighborRouteCost();
}

}  // namespace game
