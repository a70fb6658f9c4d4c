#include "game/registration.h"

#include "framework/core/types.h"
#include "game/data/tables.h"
#include "game/resources/resource.h"
#include "game/save/save_manager.h"

namespace game {

void InitGame() {
    Resource::Init();
    RegistTables();

    SaveData::RegistSlots();
    SystemData::RegistSlots();
    framework::Types::SaveManager.Set<SaveManager>();
    SaveManager::UseBackup = true;
}

}  // namespace game
