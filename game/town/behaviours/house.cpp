/*
 * Links a home with the person who lives in it. While the house is being built, its progress
 * follows whether the resident is at home; once it stands, a house without a resident looks for
 * one from time to time and shows a balloon if nobody is found.
 */
#include "game/town/behaviours/house.h"

#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"

namespace game {

House::Definition House::GetDefinition() const {
    return Models({ChipModel::ID_HOUSE1, ChipModel::ID_HOUSE2, ChipModel::ID_HOUSE3, ChipModel::ID_HOUSE4,
                   ChipModel::ID_HOUSE5, ChipModel::ID_VELMOHOUSE});
}

Human* House::GetResidents() const {
    const Character* const chara = Character::FromId(charaId_);
    return chara ? AppData::GetInstance().SearchHuman(*chara) : nullptr;
}

void House::Update() {
    constexpr int32_t VACANCY_CHECK_FRAMES = 200;
    game::Building& house = GetBuilding();
    if (house.IsConstructing()) {
        // Without a resident the flag keeps its last value.
        if (const Human* const resident = GetResidents())
            house.IsWorkingAdvance = resident->state_ == Human::STATE_HOME;
    } else if (charaId_ == -1 && library::IApplication::TotalFrames() % VACANCY_CHECK_FRAMES == 0) {
        FindResident();
    }
}

void House::FindResident() {
    constexpr int32_t BALLOON_TICKS = 60;
    // The link is found from the person's side, through home_. The first match is kept, and with
    // charaId_ set Update stops searching.
    for (const Human* const h : library::Deref(GetMap().World).GetObjects<Human>()) {
        if (h->type_ != Human::TYPE_RESIDENTS || h->home_ != &GetBuilding()) continue;
        charaId_ = h->charaId_;
        return;
    }
    GetBuilding().SetFukidashi(Fukidashi::AKIYA, BALLOON_TICKS, 0);
}

// bonfire_ and protect_ are not part of the save.
void House::Serialize(library::OutputStream& stream) { WriteInts(stream, {charaId_}); }
void House::Deserialize(library::InputStream& stream) { ReadInts(stream, {&charaId_}); }

}  // namespace game
