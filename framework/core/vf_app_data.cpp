/*
 * Registers the game's one state object and passes its save operations on to the save manager. The
 * manager is looked up anew at each call, so it need not exist when this object is made.
 */
#include "framework/core/vf_app_data.h"

#include "framework/core/types.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/ui/view/vf_touch_guide.h"
#include "library/types/errors.h"

namespace framework {

namespace {
VfSaveManager& Saves() { return library::Deref(VfSaveManager::GetInstance()); }
}  // namespace

VfAppData::VfAppData() : touchGuide_(Types::TouchGuide.Create()) { instance_ = this; }

VfAppData::~VfAppData() {
    // If a newer object has registered itself meanwhile, the end of the older one must not clear
    // it.
    if (instance_ == this) instance_ = nullptr;
}

void VfAppData::ResetTouchGuide() { touchGuide_ = Types::TouchGuide.Create(); }

void VfAppData::SaveSystem() { Saves().SaveSystem(); }
void VfAppData::NewGame(int32_t slot, const std::vector<std::any>& args) { Saves().NewGame(slot, args); }
void VfAppData::LoadGame(int32_t slot) { Saves().LoadGame(slot); }
void VfAppData::SaveGame(bool waitForUpdated) { Saves().SaveGame(waitForUpdated); }
void VfAppData::AutoSave() { Saves().AutoSave(); }

}  // namespace framework
