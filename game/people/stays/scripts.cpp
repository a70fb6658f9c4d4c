/*
 * Chooses the script that Stay::Run plays for a building, and looks up the players of games for
 * several. Find goes by the model's id first and by its flags after that; a null result makes Run
 * abandon the stay. FindPlayer counts only those whose target is still this building, and
 * HaveAllArrived relies on it to tell who is on the way from who has given up.
 */
#include "game/people/stays/scripts.h"

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/town/behaviours/behaviour.h"

namespace game::stays {

namespace {

// Only the length is set here; PayByModel takes care of charge and satisfaction.
End PlainVisit(Stay& s) {
    s.Wait(s.model.useTime_);
    return End::BySteps;
}

// Run has already turned away those who do not work at the workshop.
End NothingToShow(Stay&) { return End::ByLength; }

}  // namespace

Stay::Script Find(const ChipModel& model) {
    switch (model.id_) {
    case ChipModel::ID_FARM: return Paddy;
    case ChipModel::ID_FIELD: return DryField;
    case ChipModel::ID_WAREHOUSE: return Warehouse;
    case ChipModel::ID_FISH_STORE:
    case ChipModel::ID_VEGETABLE_STORE:
    case ChipModel::ID_FLOWER_STORE: return Store;
    case ChipModel::ID_RICE:
    case ChipModel::ID_UDONYA:
    case ChipModel::ID_KORIYA: return Eatery;
    case ChipModel::ID_CHAYA: return TeaHouse;
    case ChipModel::ID_SAKAYA: return SakeHouse;
    case ChipModel::ID_MANJU:
    case ChipModel::ID_KARAGASHI: return Confectioner;
    case ChipModel::ID_SOBA: return SobaShop;
    case ChipModel::ID_PARK: return ParkMeeting;
    case ChipModel::ID_TOUKEI: return CockPit;
    case ChipModel::ID_KEMARI: return KemariGround;
    case ChipModel::ID_SUMOGOYA: return SumoHut;
    case ChipModel::ID_KOYUMI: return Archery;
    case ChipModel::ID_GOKAIJO: return GoParlour;
    case ChipModel::ID_GICCHOUBA: return MalletBall;
    case ChipModel::ID_TSURIDONO: return Fishing;
    case ChipModel::ID_RANCH: return RanchFence;
    case ChipModel::ID_HUREAI: return PettingYard;
    case ChipModel::ID_HUNAASOBI: return BoatRide;
    case ChipModel::ID_KESYOU: return MakeUp;
    case ChipModel::ID_YUYA: return BathHouse;
    case ChipModel::ID_ONSEN: return HotSpring;
    case ChipModel::ID_DAIBUTSU: return GreatBuddha;
    case ChipModel::ID_SHRINE: return Shrine;
    case ChipModel::ID_WAKA: return Poetry;
    case ChipModel::ID_KACHOEN: return Aviary;
    case ChipModel::ID_KANGEN: return MusicHall;
    case ChipModel::ID_KAGURA: return KaguraStage;
    case ChipModel::ID_SANGAKU: return AcrobatHall;
    }
    // Asked before the visit flag, so a model with both flags counts as a workshop.
    if (model.Check(ChipModel::FLAG_WORKSHOP)) return NothingToShow;
    return model.Check(ChipModel::FLAG_VISIT) ? PlainVisit : nullptr;
}

Human* FindPlayer(const Stay& s, int64_t id) {
    Human* const player = library::Deref(s.human.World).GetObject<Human>(id);
    return player && player->TargetBuild() == &s.building ? player : nullptr;
}

// Stops at the first player still on the way, so later ids are checked on a later call. With one
// arrived, one gone and one walking, the second is struck off and the answer is false. A list with
// nobody left gives true.
bool HaveAllArrived(const Stay& s, std::span<int64_t> humanIds) {
    for (int64_t& id : humanIds) {
        if (id == Behaviour::NOBODY) continue;
        const Human* const player = FindPlayer(s, id);
        if (!player) id = Behaviour::NOBODY;
        else if (player->task_->FirstId() != HumanTask::ID_STAY) return false;
    }
    return true;
}

}  // namespace game::stays
