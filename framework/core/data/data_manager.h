// All data tables of the game. The game lists them once, before the framework starts; tables are loaded, reset
// and restored in this order:
//
//     DataManager::SetTables<Character, ChipModel, ItemData>();
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "framework/core/data/data_table.h"

namespace library {
class JarInflater;
}

namespace framework {

class DataManager {
public:
    DataManager() = delete;

    template <class... Rows>
    static void SetTables() {
        SetTables({&Rows::Table()...});
    }
    static void SetTables(std::vector<DataTable*> tables);
    static std::span<DataTable* const> GetTables();
    static DataTable* FindTable(std::string_view class_name);  // "data.QuestData"; null: there is none

    static void Init();  // a debug build refuses two tables with the same save slot

    // Any thread, while nobody reads a table.
    static void LoadAllData(std::span<const uint8_t> data);  // an archive
    static void LoadAllData(library::JarInflater& jar);

    // The tile map makes its models of the rows of chip models here, right after a table has been read.
    using OnTableLoaded = void (*)(DataTable& table);
    static void SetOnTableLoaded(OnTableLoaded method);

    static void NewGame();                          // also before a save is loaded
    static inline bool AutoValueInitialize = true;  // a new game gives fields their first values again
    // Whether a save may bring a row that its table lacks; else it is left out. Null: any may come.
    static inline bool (*MayAddSavedRow)(const DataTable& table, int32_t id) = nullptr;
};

}  // namespace framework
