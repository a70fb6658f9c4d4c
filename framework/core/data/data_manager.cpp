/*
 * Takes the whole set of tables through their common steps: the check of save slots, loading from
 * an archive and the reset for a new game. One shared state holds the table list and the callback,
 * and the steps walk that list in its order, so SetTables has to come first. Loading ends by
 * settling which fields NewGame may reset.
 */
#include "framework/core/data/data_manager.h"

#include <algorithm>

#include "framework/core/data/data_format.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/media/text_table.h"
#include "library/types/errors.h"

namespace framework {

namespace {

struct State {
    std::vector<DataTable*> tables;
    DataManager::OnTableLoaded on_table_loaded = nullptr;
};

// Made on first use, so a call during static initialization finds it ready.
State& GetState() {
    static State state;
    return state;
}

}  // namespace

void DataManager::SetTables(std::vector<DataTable*> tables) { GetState().tables = std::move(tables); }
std::span<DataTable* const> DataManager::GetTables() { return GetState().tables; }
void DataManager::SetOnTableLoaded(OnTableLoaded method) { GetState().on_table_loaded = method; }

DataTable* DataManager::FindTable(std::string_view class_name) {
    const auto tables = GetTables();
    const auto table =
        std::find_if(tables.begin(), tables.end(), [&](auto* t) { return t->ClassName() == class_name; });
    return table == tables.end() ? nullptr : *table;
}

void DataManager::Init() {
    if (!library::Config::DEBUG) return;
    const auto tables = GetTables();
    // Each table is compared with those before it, so a pair is met once; −1 means no slot and may
    // repeat.
    for (std::size_t i = 0; i < tables.size(); ++i) {
        const int32_t slot = tables[i]->GetFormat().BinId;
        if (slot == -1) continue;
        for (std::size_t before = 0; before < i; ++before) {
            if (tables[before]->GetFormat().BinId != slot) continue;
            throw library::StateError(std::string(tables[before]->GetFormat().Members.row_class) + " と " +
                                      std::string(tables[i]->GetFormat().Members.row_class) +
                                      " に同じ保存先が設定されています。");
        }
    }
}

void DataManager::LoadAllData(std::span<const uint8_t> data) {
    library::JarInflater jar(library::Bytes(data.begin(), data.end()));
    LoadAllData(jar);
}

void DataManager::LoadAllData(library::JarInflater& jar) {
    for (DataTable* table : GetTables()) {
        const std::string& file = table->GetFormat().File;
        if (file.empty()) continue;
        table->LoadAll(jar, file);
        if (GetState().on_table_loaded) GetState().on_table_loaded(*table);
    }
    library::TextTable::Load(jar);
    // These passes wait until every file is read, so OnLoadAll can reach rows of tables further
    // down the list. First values are compared last: a field that differs between rows by then is
    // not reset.
    for (DataTable* table : GetTables()) table->OnLoadAll();
    for (DataTable* table : GetTables()) table->UpdateInitialValues();
}

void DataManager::NewGame() {
    if (AutoValueInitialize) {
        for (DataTable* table : GetTables()) table->SetInitialValues();
    }
    // A second pass, so no reset can wipe out what a row's OnNewGame has set in another table.
    for (DataTable* table : GetTables()) table->OnNewGame();
}

}  // namespace framework
