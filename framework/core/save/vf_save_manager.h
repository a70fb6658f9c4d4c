// Keeps the system save, which is there from the start on, and the games in their slots. The game derives its own from
// VfGameSaveManager, with its own classes of saves, and fills the hooks:
//
//     class SaveManager : public VfGameSaveManager<SystemData, SaveData> { … };
//
// Record 0 is the system save, record slot + 1 the game of that slot.
#pragma once

#include <any>
#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/core/save/save_data_base.h"
#include "library/app/save/save_scheduler.h"
#include "library/types/bytes.h"
#include "library/types/errors.h"

namespace framework {

class VfSaveData;
class VfSystemData;

class VfSaveManager : public library::SaveScheduler {
public:
    // A slot as the player sees it, and whether this is the record that the game writes by itself.
    struct SaveSlotInfo {
        int32_t Index;
        bool Auto;
    };

    VfSaveManager();
    ~VfSaveManager() override;

    static VfSaveManager* GetInstance();   // null: there is none yet
    static inline bool UseBackup = false;  // a copy of each record that was loaded and has run

    VfSystemData* system() const { return system_.get(); }  // null: none is loaded
    VfSaveData* save() const { return save_.get(); }        // null: there is no game
    int32_t Slot = -1;                                      // of the game; −1: there is none
    std::atomic<bool> IsInitialized = false;                // it has been made or loaded completely

    bool ExistsSystem() const;
    virtual bool ExistsGame(int32_t /*slot*/) const { return false; }

    // Errors reach the caller. Any thread.
    virtual void NewSystem();
    void ReplaceSystem();  // by a new one, on the disk too; what was there is set aside
    virtual void LoadSystem();
    void SaveSystem();
    library::Bytes AddDebts(const library::Bytes& system) const;  // of this device, to a system save that it receives
    void OnRecordsReplaced();  // other saves lie on the disk: the present game is never written over them
    virtual void NewGame(int32_t slot, const std::vector<std::any>& args);  // its record comes with the first save
    virtual void LoadGame(int32_t slot);                                    // may offer the player the copy before it
    void OnGameRuns();  // a frame of it was updated and drawn: its record is good enough to become the copy
    void SaveGame(bool waitForUpdated) { SaveGame(false, waitForUpdated); }
    void AutoSave() { SaveGame(true, false); }
    // At once, or with `waitForUpdated` when the update of this frame has ended.
    void SaveGame(bool automatic, bool waitForUpdated) { RequestSave(automatic, waitForUpdated); }

    void InitGame();                            // the tables and the game as at the start of a play
    int32_t GetSaveSlot(bool automatic) const;  // that a save of the present game is written to
    int32_t GetPlay() const;                    // the Index of the present game's slots; −1: there is none
    bool ExistsPlay(int32_t play) const;        // one of its slots has a game

protected:
    virtual std::shared_ptr<VfSystemData> MakeSystem() const;
    virtual std::shared_ptr<VfSaveData> MakeSave() const;

    // --- Hooks ------------------------------------------------------------------------------------------------

    virtual void OnNewSystem() {}
    virtual void OnLoadSystem() {}
    virtual void OnSaveSystem() {}
    virtual void OnInitGame() {}
    virtual void OnNewGame(const std::vector<std::any>& /*args*/) {}
    virtual void OnLoadGame() {}     // takes the game's own blocks
    virtual void OnCheckGame() {}    // all is read and linked; it throws to refuse the record
    virtual void OnGameLoaded() {}   // the record in the slot is the game that runs now
    virtual void OnPreSaveGame() {}  // before anything is packed
    virtual void OnPrePack() {}
    virtual std::optional<library::Bytes> OnPack(int32_t /*id*/) { return std::nullopt; }  // a block that is no table's
    virtual void OnPostPack(SaveDataBase::Bins& /*bins*/) {}
    // What the list of saves shall say of the game, taken with the blocks: the game goes on while they are written.
    virtual library::Bytes OnPackSummary(int32_t /*slot*/) { return {}; }
    virtual void OnPostSaveGame(int32_t /*slot*/, const library::Bytes& /*summary*/) {}  // its record is on the disk
    virtual std::vector<SaveSlotInfo> GetSaveSlotInfo() const { return {}; }  // by slot; none: each is its own

    void StartSaveGame(bool automatic, bool log) override;
    BackgroundSave MakeAutoSave() override;

private:
    void ReadSystem(const library::Bytes& record);  // a record that cannot be read leaves the old one in place
    void OpenGame(int32_t slot, bool is_new);
    void CloseGame();
    void ReadGame(const library::Bytes& record);
    bool IsCopyOfGameSound(int32_t slot);
    bool OfferBackup(int32_t slot) const;
    SaveSnapshot MakeSnapshot();
    library::Bytes Pack(int32_t id);
    void FinishSave(int32_t slot, const library::Bytes& summary);
    library::Bytes PackSystem();
    void SaveSystemLater();

    std::shared_ptr<VfSystemData> system_;
    std::shared_ptr<VfSaveData> save_;
    std::atomic<bool> isBackupDue_ = false;
};

template <class S, class G>
class VfGameSaveManager : public VfSaveManager {
public:
    // A NullError when there is none.
    S& System() const { return static_cast<S&>(library::Deref(system())); }
    G& Save() const { return static_cast<G&>(library::Deref(save())); }

protected:
    std::shared_ptr<VfSystemData> MakeSystem() const override { return std::make_shared<S>(); }
    std::shared_ptr<VfSaveData> MakeSave() const override { return std::make_shared<G>(); }
};

}  // namespace framework
