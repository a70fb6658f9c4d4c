// Turns the application object into a running game: storage, the system save, the service, and the boot form.
#pragma once

#include <exception>
#include <memory>
#include <string_view>

#include "framework/core/types.h"

namespace library {
class IApplication;
class SoundPlayer;
}  // namespace library

namespace framework {

class VelmoEngine {
public:
    static constexpr std::string_view PREF_STARTUP = "@VFW_STARTUP";  // a start is under way, or has failed
    static constexpr std::string_view PREF_ERROR = "@VFW_ERROR";      // the text of the last crash

    static VelmoEngine& GetInstance();  // made on first use
    static void Release();              // the program ends: the game's objects go
    static library::IApplication& App();
    static library::SoundPlayer& Sound();

    // --- The steps of a start, in this order ------------------------------------------------------------------

    void Awake();
    void Init();  // makes the game's application data, which calls Start
    // `boot` becomes the first form. Before Init it is only remembered; Init starts then.
    void Start(std::shared_ptr<VfFormBase> boot);
    void StartInitialize();  // storage and screen
    bool HasLoadError() const { return loadError_ != nullptr; }
    void DoLoadError();  // asks the player what to do about a damaged system save

    // --- Later ------------------------------------------------------------------------------------------------

    void Load_system();  // or makes a new one
    void Reboot();       // back to the boot form
    void NewGame();      // forgets the scripts of the last one
    void SaveGame() {}
    void SaveSystem() {}

    // The game's form of that style: VelmoEngine::GetFormType(FormStyles::Boot).Set<BootForm>().
    static TypeWrapper<VfFormBase>& GetFormType(FormStyles style);

private:
    VelmoEngine() = default;

    void CopyInitialSaves();
    void LoadSystemSave();
    void ShowBootForm();

    std::shared_ptr<VfAppData> apdat_;
    std::shared_ptr<VfSaveManager> saveManager_;
    std::shared_ptr<VfFormBase> bootForm_;       // the first form, once the start has succeeded
    std::shared_ptr<VfFormBase> startBootForm_;  // of the last Start
    bool startingNow_ = false;
    bool initialized_ = false;
    bool startReserved_ = false;
    bool startInitialized_ = false;
    std::exception_ptr loadError_;
};

}  // namespace framework
