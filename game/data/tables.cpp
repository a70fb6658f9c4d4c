#include "game/data/tables.h"

#include "framework/core/data/data_manager.h"
#include "game/data/area_data.h"
#include "game/data/biwa_data.h"
#include "game/data/build_category.h"
#include "game/data/bullet_data.h"
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/data/competition_data.h"
#include "game/data/culture.h"
#include "game/data/customer_zone.h"
#include "game/data/event_data.h"
#include "game/data/event_message_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/gyoji_effect_data.h"
#include "game/data/item_data.h"
#include "game/data/item_effect_data.h"
#include "game/data/item_product_data.h"
#include "game/data/job_data.h"
#include "game/data/manual_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/specialty_town_data.h"
#include "game/data/talk_data.h"
#include "game/data/vehicle_data.h"

namespace game {

// A new game resets them in this order: the characters come before their customer zones.
void RegistTables() {
    // Any other row that only a save knows would be blank, and would outlive that play.
    framework::DataManager::MayAddSavedRow = [](const framework::DataTable& table, int32_t id) {
        return &table == &QuestData::Table() && QuestData::IsRandomId(id);  // a new game removes these again
    };
    framework::DataManager::SetTables<AreaData, BiwaData, BuildCategory, BulletData, CategoryData, Character, ChipModel,
                                      CombinationData, CompetitionData, Culture, CustomerZone, EventData,
                                      EventMessageData, GyojiData, GyojiEffectData, ItemData, ItemEffectData,
                                      ItemProductData, JobData, ManualData, MonsterData, QuestData, SpecialtyTownData,
                                      TalkData, VehicleData>();
}

}  // namespace game
