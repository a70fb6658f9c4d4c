// What the application tells the online services around it (the game's server, notices, analytics,
// advertisements and web views) and asks of them. They put their own in place; without them nothing happens.
// Main thread, unless it says otherwise.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace library {

class Graphics;

class OnlineServices {
public:
    static OnlineServices& Get();
    static void Set(OnlineServices* services);  // null: none
    virtual ~OnlineServices() = default;

    virtual void OnCreate() {}     // before the first form
    virtual void OnSuspend() {}    // to the background: notices for the player are planned
    virtual void OnResume() {}     // and withdrawn again
    virtual void OnFocus() {}      // the player is back at the window, perhaps from the browser beside it
    virtual void OnQuit() {}       // no frame follows
    virtual void OnTerminate() {}  // the application ends itself

    virtual void UpdateNotices() {}      // once a frame, before the forms
    virtual void Update() {}             // once a frame
    virtual void AllowReservedSave() {}  // an update has failed: what waits to be saved may go

    virtual bool IsPlaying() const { return false; }  // the player is in the game, not in its menus
    virtual void SetGameState(bool /*playing*/) {}

    // Requests that may wait. The second runs on a worker.
    virtual bool HasAsyncConnects() { return false; }
    virtual void ExecuteAsyncConnects() {}
    virtual void Save() {}

    // Where the shop of this device has an application, for a link to it in another shop. None: the link stays.
    virtual std::optional<std::string> GetStorePage(const std::string& /*url*/) { return std::nullopt; }

    // False: there is no banner on this device.
    virtual bool ShowBanner(int32_t /*size*/, const std::string& /*unit*/, int32_t /*location*/) { return false; }
    virtual void RemoveBanner() {}
    enum class BannerStates : int32_t { None, Waiting, Started, Loaded };  // the last: it shows an advertisement
    virtual BannerStates GetBannerState() const { return BannerStates::None; }
    virtual void StartBanner() {}
    virtual int32_t GetBannerHeight() const { return 0; }  // pixels

    // Which language the player uses, as the parts of a page's address. `now`: he has just chosen it.
    virtual void ReportLanguage(const std::vector<std::string>& /*page*/, bool /*now*/) {}

    virtual bool GoBackInWeb() { return false; }  // true: a page fills the screen and took the back key
    virtual void DrawAdvertisement(Graphics& /*g*/) {}
};

}  // namespace library
