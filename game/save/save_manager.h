// Makes a new play, and puts into the save and takes out of it all that is no table. There are two plays, each with a
// slot that the player writes and one that the game writes by itself.
#pragma once

#include "framework/core/save/vf_save_manager.h"
#include "game/save/save_data.h"
#include "game/save/saved_town.h"
#include "game/save/system_data.h"

namespace game {

class SaveManager : public framework::VfGameSaveManager<SystemData, SaveData> {
public:
    enum : int32_t { SLOT_SAVE1, SLOT_SAVE2, SLOT_AUTO1, SLOT_AUTO2, SLOT_END };
    static constexpr int32_t PLAYS = 2;  // a slot belongs to play slot % PLAYS

    static SaveManager& GetInstance();

    // Also when only its record is there: the list of saves may be older than that, or have been reset.
    bool ExistsGame(int32_t slot) const override;
    std::optional<SavedTown> ReadTown(int32_t slot) const;  // none: it cannot be read, at least now
    void DeleteGame(int32_t slot);

protected:
    void OnSaveSystem() override;
    void OnInitGame() override;                                  // nothing of the last play is left
    void OnNewGame(const std::vector<std::any>& args) override;  // a NewPlay
    void OnLoadGame() override;
    void OnCheckGame() override;
    void OnGameLoaded() override;
    void OnPrePack() override;
    std::optional<library::Bytes> OnPack(int32_t id) override;
    void OnPostPack(framework::SaveDataBase::Bins& bins) override;
    library::Bytes OnPackSummary(int32_t slot) override;
    void OnPostSaveGame(int32_t slot, const library::Bytes& summary) override;
    std::vector<SaveSlotInfo> GetSaveSlotInfo() const override;

private:
    void WakeUp() const;  // a play begins, or goes on
};

}  // namespace game
