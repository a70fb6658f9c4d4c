// The game's state, which its own class holds: class AppData : public VfAppData. There is one, made at the start.
#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <vector>

namespace framework {

class VfTouchGuide;

class VfAppData {
public:
    VfAppData();
    virtual ~VfAppData();
    VfAppData(const VfAppData&) = delete;
    VfAppData& operator=(const VfAppData&) = delete;

    static VfAppData* GetInstance() { return instance_; }  // null: there is none yet

    // Makes the game's forms and starts: VelmoEngine::GetInstance().Start(boot form).
    virtual void Init() = 0;
    virtual int32_t GetAppliVersion() const { return 100; }  // 100 is 1.00

    // The save manager does these. Errors reach the caller.
    void SaveSystem();
    void NewGame(int32_t slot, const std::vector<std::any>& args = {});
    void LoadGame(int32_t slot);
    void SaveGame(bool waitForUpdated);
    void AutoSave();

    VfTouchGuide* TouchGuide() const { return touchGuide_.get(); }
    void ResetTouchGuide();  // a new one, without guides

private:
    static inline VfAppData* instance_ = nullptr;

    std::shared_ptr<VfTouchGuide> touchGuide_;
};

}  // namespace framework
