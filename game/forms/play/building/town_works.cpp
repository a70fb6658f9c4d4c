/*
 * Checks and prices what the player does to the town, then pays for it and changes the map. The
 * quotes only read, and the commands carry a change out without asking again, so a caller must
 * quote first on the same state of the town. Build and Move both prepare the footprint through
 * UpdateBuildGround before the building is set there. Removal goes another way: DestructRun saves
 * what belongs to the player before the cells are emptied, while Destruct keeps nothing.
 */
#include "game/forms/play/building/town_works.h"

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/play/building/gates.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/house.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "game/town/buildings/building.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

using library::Deref;
using library::Location;
using library::Rect;

namespace {

Quote QuotePrice(int64_t price) {
    return {AppData::GetInstance().CheckMoney(price) ? Quote::Refusal::None : Quote::Refusal::Money, price};
}

void PayForWorks(int64_t price) {
    if (price > 0) AppData::GetInstance().SubMoney(price, AppData::REPORT_FACILITY);
}

// The ward gate is shut in a raid and the statue awake: their next frame shows it.
int32_t GetFrameToBuild(const Placement& placement) {
    const int32_t id = placement.model.id_;
    // Just these two have a second look: a gate turned to frame 0 is built with frame 0 in peace
    // and with 1 in a raid.
    const bool is_alert = id == ChipModel::ID_KIDO || id == ChipModel::ID_VELMO_BOSATSU;
    return placement.frame + (is_alert && AppData::GetInstance().IsBattleScene() ? 1 : 0);
}

// The lowest number from 1 up that no other building of that model has: with 1, 2 and 4 taken it
// is 3. The building itself already stands on the map and is passed over, or its own number would
// count as taken.
int32_t FindFreeNumber(const GameMap& map, const Building& building) {
    const auto is_taken = [&](int32_t number) {
        return std::ranges::any_of(map.AllBuildings(), [&](const Building* other) {
            return other != &building && other->ModelId() == building.ModelId() && other->number_ == number;
        });
    };
    int32_t number = 1;
    while (is_taken(number)) ++number;
    return number;
}

void PlayBuildSound(const ChipModel& model) {
    AppData::GetInstance().PlaySe(model.buildTime_ >= 1 ? R::Sound::CONSTRUCTION2 : R::Sound::SECCHI);
}

}  // namespace

// --- Building -----------------------------------------------------------------------------------------------

Quote TownWorks::QuoteBuild(const Placement& placement, const Location& anchor) const {
    const ChipModel& model = placement.model;
    const int64_t price = model.GetBuildPrice();
    // The first failing check decides: place, then amulet, then money. A site that is both blocked
    // and too dear is thus refused for its place.
    if (!IsPlaceFor(map_, placement, anchor)) return {Quote::Refusal::Place, price};
    if (model.Check(ChipModel::FLAG_AMULET) && Deref(model.GetAmuletItem()).GetStock() < 1)
        return {Quote::Refusal::Amulet, price};
    return QuotePrice(price);
}

void TownWorks::Build(const Placement& placement, const Location& anchor) {
    AppData& apdat = AppData::GetInstance();
    ChipModel& model = placement.model;
    map_.ChangeAtOnce([&] {
        PayForWorks(model.GetBuildPrice());
        // Name, or the plain PopStock below, takes one entry from the stock, so an empty one is
        // filled first.
        if (model.IsStock() && model.stocks_.empty()) model.PushNewStock();
        UpdateBuildGround(anchor, model, placement.frame);
        Building* const building =
            map_.Build(model.id_, anchor.Xi, anchor.Yi, GetFrameToBuild(placement), false)->Building();

        if (building) {
            building->life_ = building->GetLifeMax();
            auto* const statue = building->FindExtension<Velmobosatsu>();
            if (statue && apdat.IsBattleScene()) statue->Init();
        }
        // An amulet costs its item and neither gets a name nor touches the stock. A building takes
        // its name from the stock entry, and whatever else is built just uses the entry up.
        if (model.Check(ChipModel::FLAG_AMULET)) {
            Deref(model.GetAmuletItem()).SubStock(1);
        } else if (building) {
            Name(*building, model);
        } else {
            model.PopStock();
        }
        Announce(model, building);
        if (model.Check(ChipModel::FLAG_GATE)) BuildGate(map_, Deref(building));
        if (model.id_ == ChipModel::ID_DOSOJIN) apdat.DoDosojin(Deref(building));
    });
    if (!model.Check(ChipModel::FLAG_AMULET)) RerouteRaiders();
}

// One from the stock is the building that it was.
void TownWorks::Name(Building& building, ChipModel& model) const {
    // PopStock both hands over the entry and removes it. Without one the building keeps the name
    // and level it was made with and gets the lowest free number.
    if (const std::optional<ChipModel::Stock> stock = model.PopStock()) {
        building.name_ = stock->Name;
        building.number_ = stock->Number;
        building.level_ = stock->Level;
    } else {
        building.number_ = FindFreeNumber(map_, building);
    }
}

void TownWorks::Announce(const ChipModel& model, const Building* building) const {
    PlayBuildSound(model);
    if (!building || !model.Check(ChipModel::FLAG_BUILDING)) return;
    if (model.buildTime_ != 0) return MyEffect::AddBuild(*building);
    map_.ForEachChip(building->GetFootprint(), [](const MapChip& chip) {
        MyEffect::AddSmoke(chip.GetCenter().X, chip.GetCenter().Y, chip.GetGroundHeight());
    });
}

// Something may now stand in their way.
void TownWorks::RerouteRaiders() const {
    if (!AppData::GetInstance().IsBattleScene()) return;
    for (Human* human : map_.GetObjects<Human>()) {
        // Raiders busy with something other than walking keep their task. For a walker the queue
        // goes along with the task, so that nothing of the old way is left.
        if (human->type_ != Human::TYPE_MONSTER || human->task_->FirstId() != HumanTask::ID_MOVE) continue;
        human->task_->Clear();
        human->ClearQueue();
    }
}

Quote TownWorks::QuoteLay(const Placement& placement, const Rect& range) const {
    // Charged by the cell: 6 cells to lay at a price of 50 make 300, and a range with none to lay
    // costs 0.
    return QuotePrice(placement.model.GetBuildPrice() * std::ssize(GetCellsToLay(map_, placement, range)));
}

void TownWorks::Lay(const Placement& placement, const Rect& range) {
    // Priced before the first cell is laid, while GetCellsToLay still finds the same cells as the
    // loop below.
    PayForWorks(QuoteLay(placement, range).price);
    map_.ChangeAtOnce([&] {
        for (MapChip* chip : GetCellsToLay(map_, placement, range))
            map_.Build(placement.model.id_, chip->Xi(), chip->Yi(), placement.frame, false);
    });
    AppData::GetInstance().PlaySe(R::Sound::SECCHI);
}

// --- Moving -------------------------------------------------------------------------------------------------

Quote TownWorks::QuoteMove(const Placement& placement, const Location& anchor) const {
    return {IsPlaceFor(map_, placement, anchor) ? Quote::Refusal::None : Quote::Refusal::Place};
}

void TownWorks::Move(const Placement& placement, const Location& anchor) {
    const Location& from = placement.from;
    MapChip& chip = Deref(map_.GetMapChipFromLocation(from));
    map_.ChangeAtOnce([&] {
        if (chip.Model() != &placement.model) {  // it has become another one in the meantime
            // Removed before the new ground is laid, since the two footprints may overlap and
            // Destruct puts a road on the old one. The return leaves just the lambda: sound and
            // rerouting still follow.
            Destruct(chip);
            UpdateBuildGround(anchor, placement.model, placement.frame);
            map_.Build(placement.model.id_, anchor.Xi, anchor.Yi, placement.frame, false);
            return;
        }
        Building& building = Deref(chip.Building());
        const bool is_gate = building.Check(ChipModel::FLAG_GATE);
        // Done while the building still stands at its old place, as its footprint tells which
        // cells to reset.
        LeaveGround(building);
        // The wall closes before the new ground is laid, since the two places may overlap.
        if (is_gate) DestructGate(map_, building, false);
        // `from` marks the building's own cells, so that the clearing doesn't tear down what is
        // being moved.
        UpdateBuildGround(anchor, placement.model, placement.frame, from);
        // The same Building object lives on at the new place, which the reference used below
        // relies on.
        map_.Replace(from.Xi, from.Yi, anchor.Xi, anchor.Yi, placement.frame);
        building.ReplaceEnd();
        if (is_gate) BuildGate(map_, building);
    });
    PlayBuildSound(placement.model);
    RerouteRaiders();
}

// --- Removing -----------------------------------------------------------------------------------------------

Quote TownWorks::QuoteRemove(const MapChip& chip) const {
    if (!CanDestructNow(&chip)) return {Quote::Refusal::Place};
    if (chip.Check(ChipModel::FLAG_GATE) && map_.GetGates().size() < 2) return {Quote::Refusal::LastGate};
    return QuotePrice(chip.Check(ChipModel::FLAG_CONTINUE) ? 0 : chip.Model()->removal_);
}

void TownWorks::Remove(MapChip& chip) {
    PayForWorks(Deref(chip.Model()).removal_);
    map_.ChangeAtOnce([&] { DestructRun(chip); });
    AppData::GetInstance().PlaySe(R::Sound::TEKKYO);
}

void TownWorks::RemoveRange(int32_t modelId, const Rect& range) {
    map_.ChangeAtOnce([&] {
        map_.ForEachChip(range, [&](MapChip& chip) {
            if (chip.ModelId() == modelId && CanDestruct(&chip)) map_.Destruct(chip);
        });
    });
    AppData::GetInstance().PlaySe(R::Sound::TEKKYO);
}

void TownWorks::DestructRun(MapChip& chip) {
    if (Building* const building = chip.Building()) {
        ChipModel& model = Deref(building->Model());
        building->AbandonUpgrade();
        while (building->PickTip()) continue;  // they are the player's
        // Number, level and name wait in the stock until Name gives them back the next time the
        // model is built.
        if (model.IsStock() || model.HasLevel())
            model.PushStock(building->number_, building->level_, 0, building->name_, false);
        // Done while the house still stands, since a resident who is inside is set down at its
        // centre.
        Evict(*building);
        if (model.Check(ChipModel::FLAG_GATE)) return DestructGate(map_, *building, true);
    }
    // Noted first, because after the removal the chip no longer tells how far the building
    // reached.
    const Rect cells = chip.GetFootprint();
    map_.Destruct(chip);
    map_.ForEachChip(cells, [&](MapChip& below) {
        if (below.Check(ChipModel::FLAG_DESTRUCT)) map_.Destruct(below);
    });
}

void TownWorks::Destruct(MapChip& chip) {
    // Asked before the removal, after which the chip belongs to no building. Something that was no
    // building leaves no road behind.
    const bool was_built = chip.Building();
    const Rect cells = chip.GetFootprint();
    map_.Destruct(chip);
    if (!was_built) return;
    const int32_t road = AppData::GetInstance().GetRoadModelId();
    map_.ForEachChip(cells, [&](const MapChip& below) { map_.Build(road, below.Xi(), below.Yi(), false); });
}

void TownWorks::Evict(const Building& house) const {
    const House* const home = house.FindExtension<House>();
    if (!home || home->charaId_ == -1) return;
    Human* const resident = AppData::GetInstance().SearchHuman(Character::Get(home->charaId_));
    if (!resident) return;
    resident->home_ = nullptr;
    // One who is out just loses the home and goes on. One inside would be left in a house that is
    // gone, so he is put at its centre and let out.
    if (resident->state_ != Human::STATE_HOME) return;
    resident->Position = house.GetCenter();
    resident->ChangeState(Human::STATE_NORMAL);
}

// --- The ground ---------------------------------------------------------------------------------------------

void TownWorks::LeaveGround(const Building& building) {
    if (!Deref(building.Core()).CheckSpace(building.frame_)) return;
    map_.ForEachChip(building.GetFootprint(), [](MapChip& chip) {
        if (chip.Length() == 0 || chip.GetLayer(0).ModelId() != ChipModel::ID_GROUND)
            chip.SetModelId(ChipModel::ID_GROUND, 0);
    });
}

void TownWorks::UpdateBuildGround(const Location& anchor, ChipModel& model, int32_t frame,
                                  const Location& replaceFrom) {
    const Building* const moved = replaceFrom ? map_.GetBuildingFromLocation(replaceFrom.Xi, replaceFrom.Yi) : nullptr;
    const Rect cells = GetFootprint(anchor, model.GetSize(frame));
    const bool covers_ground = !Deref(model.Core()).CheckSpace(frame);
    // The footprint runs from the anchor towards lower coordinates: 3 by 1 cells at (10, 5) have
    // their middle at (9, 5).
    const Location middle(anchor.Xi - cells.Width / 2, anchor.Yi - cells.Height / 2);

    map_.ForEachChip(cells, [&](MapChip& chip) {
        const bool is_own = moved && chip.Building() == moved;
        if (covers_ground && !is_own) ClearCell(chip, -1);
        if (model.Ground() == -1) return;

        // The road runs through the middle of a gate.
        const bool is_post = model.Check(ChipModel::FLAG_GATE) && GetCell(chip) != middle;
        const int32_t ground = is_post ? ChipModel::ID_GROUND : model.Ground();
        if (is_own) {
            // Under the moved building the base is exchanged in place, since destroying and
            // building there would hit the building itself.
            if (chip.Length() == 0 || chip.GetLayer(0).ModelId() != ground) chip.SetModelId(ground, 0);
            return;
        }
        ClearCell(chip, ground);
        // ClearCell may have stopped at the right ground already, and then it isn't built a second
        // time.
        if (chip.ModelId() != ground) map_.Build(ground, chip.Xi(), chip.Yi(), true);
    });
}

// Takes off all that can be removed, down to that model. The count ends it where the refilled ground can be too.
void TownWorks::ClearCell(MapChip& chip, int32_t keptModelId) {
    for (int32_t left = chip.Length() + 1; left > 0; --left) {
        if (!chip.Check(ChipModel::FLAG_DESTRUCT) || chip.ModelId() == keptModelId) return;
        map_.Destruct(chip);
    }
}

}  // namespace game
