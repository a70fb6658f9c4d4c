/*
 * Ties the play's state to the world that is loaded. The map is looked up in that world and
 * remembered, the story's features are bits of a slot in the save, and cell indices become
 * isometric points by plain arithmetic. Questions about forms go to the FormManager. ClearPlay has
 * to run before another play is read, since an empty block of a save leaves standing whatever is
 * there.
 */
#include "game/state/app_data.h"

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/widgets/toast_component.h"
#include "framework/world/world_component.h"
#include "game/battle/raid_town.h"
#include "game/data/chip_model.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/screens.h"
#include "game/state/store.h"
#include "game/state/timer.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"
#include "library/io/config.h"

namespace game {

AppData::AppData() = default;
AppData::~AppData() = default;

void AppData::Init() {
    library::Config::Init(library::IApplication::GetProperty("MIDlet-Jar-URL").value_or(""));
    screens::Start();
}

GameMap* AppData::FindMap() const {
    // The remembered map serves only while it is undisposed and belongs to the present world.
    // Being shared, it stays allocated, so IsDisposed can still be read after the world has let go
    // of it.
    if (!map_ || map_->IsDisposed || !world_ || map_->World != world_.get()) {
        GameMap* const map = world_ ? world_->GetObject<GameMap>() : nullptr;
        map_ = map ? std::static_pointer_cast<GameMap>(map->shared_from_this()) : nullptr;
    }
    return map_.get();
}

SaveData* AppData::Save() const { return S::Current(); }

void AppData::ClearPlay() {
    // Has to come before battleInfo_ is reset, which is the only sign here that a raid was on.
    if (battleInfo_) SetRaidMoveCosts(false);  // the play was left in the middle of a raid
    map_.reset();
    frmComp_.reset();
    battleInfo_.reset();
    challengeBattle_.reset();
    // A new Town, not null: AddDevelopPoints dereferences it.
    town_ = std::make_unique<Town>();
    recordReports_ = {};
    strTable_.clear();
    reservers_.clear();
    jobMasterTask_.clear();
    townDevelopPrize_.clear();
    productItems_.clear();
    requestAutoSave_ = false;
    Store::GetInstance().Init();
    TimeManager::Clear();
}

// Of several bits in `flag` one is enough: 6 against a slot holding 2 gives true.
bool AppData::Check(int32_t flag) const { return (S::Flag & flag) != 0; }
void AppData::On(int32_t flag) { S::Flag |= flag; }
void AppData::Off(int32_t flag) { S::Flag &= ~flag; }

// --- Places -----------------------------------------------------------------------------------------------------

library::Point AppData::GetIsometric(int32_t xi, int32_t yi) {
    // Cell (3, 1) lies 2 × STEP_X across and 4 × STEP_Y down.
    return {(xi - yi) * GameMap::STEP_X, (xi + yi) * GameMap::STEP_Y};
}

// The offsets run along the cell's own axes: ofsx 1 goes 2 right and 1 down, ofsy 1 goes 2 left
// and 1 down, and both together 2 straight down.
library::Point AppData::GetCellCenter(int32_t xi, int32_t yi, int32_t ofsx, int32_t ofsy) {
    return GetIsometric(xi, yi) + library::Point((ofsx - ofsy) * 2 + GameMap::STEP_X, ofsx + ofsy + GameMap::STEP_Y);
}

int32_t AppData::GetRoadModelId() const { return S::Area == 1 ? ChipModel::ID_ROAD2 : ChipModel::ID_ROAD; }

// --- Screens ----------------------------------------------------------------------------------------------------

bool AppData::IsTopForm(const library::FormBase* form) const {
    return framework::FormManager::GetInstance().GetTopForm() == form;
}

bool AppData::Push(std::shared_ptr<library::FormBase> form) {
    framework::FormManager& forms = framework::FormManager::GetInstance();
    return forms.Push(forms.GetCurrentForm(), std::move(form));
}

bool AppData::RemoveAllMenuForms() {
    screens::CloseMenus();
    return true;
}

bool AppData::AbortDialog(std::string_view text) {
    return framework::ToastComponent::Add(text, framework::ToastComponent::Red);
}

bool AppData::IsSideSensorHousing() const {
    const library::Alignment side = framework::VfGamePad::GetInstance().GetSensorHousing();
    return side == library::Alignment::Left || side == library::Alignment::Right;
}

}  // namespace game
