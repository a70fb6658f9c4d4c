/*
 * Plugs the game into the framework: record names, data tables, the formula engine, save slots,
 * and the classes that the framework creates in its own places. Nothing is loaded or shown here;
 * the framework makes the objects later from what is registered.
 */
#include "game/registration.h"

#include "framework/core/boot/velmo_engine.h"
#include "framework/core/class_table.h"
#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "game/data/tables.h"
#include "game/forms/parts/form_parts.h"
#include "game/forms/parts/my_form_base.h"
#include "game/forms/play/game_form.h"
#include "game/forms/title/boot_form.h"
#include "game/forms/title/save_form.h"
#include "game/forms/title/title_form.h"
#include "game/online/my_billing.h"
#include "game/online/velmo_service.h"
#include "game/people/human.h"
#include "game/resources/resource.h"
#include "game/save/save_manager.h"
#include "game/state/app_com.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/behaviours/behaviour.h"
#include "game/town/map/game_map.h"

namespace game {

// MakeProgram calls this for each program, before it looks for its module, so each step must bear
// being repeated.
void InitGame() {
    using framework::ClassTable;
    using framework::FormStyles;
    using framework::Types;
    using framework::VelmoEngine;

    // This only gives the records their names; packages are read later by Resource::Load and
    // LoadSeasons.
    Resource::Init();
    RegistTables();
    framework::ScriptEngine::SetFormulaEngine(CustomFormula::instance());  // it looks the tables up

    SaveData::RegistSlots();
    SystemData::RegistSlots();
    Types::SaveManager.Set<SaveManager>();
    SaveManager::UseBackup = true;

    // Saves hold these names.
    ClassTable<framework::WorldObject>::Regist<GameMap>("game.GameMap");
    // Renaming the class in C++ is harmless, but the string must stay, or older saves no longer
    // find it. A Human is made with the map it belongs to.
    ClassTable<framework::MapObject, framework::VfMap*>::Regist<Human>("game.Human");
    RegisterBehaviours();

    Types::AppData.Set<AppData>();
    Types::CommonControl.Set<AppCom>();
    Types::VelmoService.Set<VelmoService>();
    Types::Billing.Set<MyBilling>();
    VelmoEngine::GetFormType(FormStyles::Boot).Set<BootForm>();
    VelmoEngine::GetFormType(FormStyles::Title).Set<TitleForm>();
    VelmoEngine::GetFormType(FormStyles::Game).Set<GameForm>();
    VelmoEngine::GetFormType(FormStyles::Dialog).Set<SaveForm>();
    VelmoEngine::GetFormType(FormStyles::FullDialog).Set<DebugForm>();
    InitFormParts();
}

}  // namespace game
