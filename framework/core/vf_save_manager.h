// Keeps the system save, which is there from the start on, and the games in their slots.
#pragma once

#include <any>
#include <cstdint>
#include <vector>

#include "library/app/save_recorder_base.h"

namespace framework {

class VfSystemData;

class VfSaveManager : public library::SaveRecorderBase {
public:
    static VfSaveManager* GetInstance();  // null: there is none yet
    static inline bool UseBackup = false;

    virtual VfSystemData* system() const = 0;  // null: none is loaded

    bool ExistsSystem() const;
    virtual void NewSystem() = 0;
    virtual void LoadSystem() = 0;
    virtual void SaveSystem() = 0;

    virtual void NewGame(int32_t slot, const std::vector<std::any>& args) = 0;
    virtual void LoadGame(int32_t slot) = 0;
    virtual void SaveGame(bool waitForUpdated) = 0;
    virtual void AutoSave() = 0;
};

}  // namespace framework
