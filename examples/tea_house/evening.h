// In the evening somebody tells a tale in the tea house, with pauses: a script. The evening can be saved in the middle
// of it, and goes on where it was.
#pragma once

#include <cstdint>
#include <string>

#include "framework/script/formula_base.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/core/save/vf_save_data.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/save/vf_system_data.h"

namespace tea_house {

class SystemData : public framework::VfSystemData {
public:
    static inline int32_t SYSSAVEI_NIGHTS = -1;  // of the slots, as the list of saves shows them: one for each
};

class SaveData : public framework::VfSaveData {
public:
    static constexpr int32_t SLOTS = 2;  // of the player, of the house itself

    static inline int32_t SAVEI_SUM = -1, SAVEI_NIGHT = -1, SAVES_TALE = -1, SAVEB_LEDGER = -1;
    static void RegisterSlots();
};

class SaveManager : public framework::VfGameSaveManager<SystemData, SaveData> {
public:
    static SaveManager& GetInstance() { return static_cast<SaveManager&>(*VfSaveManager::GetInstance()); }

    library::Bytes ledger_;  // a large block of the save

protected:
    void OnInitGame() override;
    void OnLoadGame() override;
    void OnPreSaveGame() override;
    library::Bytes OnPackSummary(int32_t slot) override;
    void OnPostSaveGame(int32_t slot, const library::Bytes& summary) override;
    std::optional<library::Bytes> OnPack(int32_t id) override;
    std::vector<SaveSlotInfo> GetSaveSlotInfo() const override { return {{0, false}, {0, true}}; }
};

// [語る]text   [間]ticks   [お代]price
class EveningFormula : public framework::FormulaFront<EveningFormula, framework::FormulaArgs> {
public:
    enum { TELL, PAUSE, PAY };
    EveningFormula();

protected:
    void CallProperty(int32_t id, Values value, framework::FormulaArgs* args) override;
};

class EveningForm : public framework::VfFormBase {
public:
    static constexpr int32_t ID_TELL = 211, ID_SAVE = 212, ID_LOAD = 213;

    EveningForm() : VfFormBase(framework::FormStyles::Game) {}
    const char* ClassName() const override { return "EveningForm"; }
    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    bool OnTouchEvent(const library::TouchEvent& event) override;

    static void Tell();

private:
    std::string note_;  // what became of the last save or load
};

}  // namespace tea_house
