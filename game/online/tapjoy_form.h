// An offer wall pays the player in tickets for looking at advertisements. This build has none: it shows no offers, and
// only hands out the tickets that it is told of. No screen leads here.
#pragma once

#include <cstdint>
#include <memory>

#include "game/forms/parts/my_form_base.h"

namespace library {
class ResourceManager;
}

namespace game {

// The tickets that wait to be handed out. They are kept with the preferences.
class Tapjoy {
public:
    Tapjoy() = delete;
    static constexpr const char* PREFS_KEY = "_Tapjoy";

    static int32_t GetBalance();
    static void AddBalance(int32_t add);
    static void SubBalance(int32_t sub) { AddBalance(-sub); }  // down to 0
    static void HandOut();                                     // all of them, as coins of the present game
    static void ForgetHandedOut();                             // the program was killed before they were gone
};

class TapjoyForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_TAPJOY = 907;

    static bool AcquireBalance();  // opens the form; false: there are no tickets, no game is played, or it is open
    static void ShowOfferwall();

    TapjoyForm();
    const char* ClassName() const override { return "TapjoyForm"; }
    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    bool Finish() override;

private:
    static constexpr int32_t MAKET_ITEM_GET_END_FRAME = 25;   // the words begin to show
    static constexpr int32_t MAKET_ITEM_GET_END_FRAME2 = 50;  // all is there
    enum Sets : int32_t {
        RESBILLING_TICKET = 2,
        RESBILLING_FOUNDATION = 5,
        RESBILLING_JUMP_ASSIST01 = 7,
        RESBILLING_GET,
        RESBILLING_EFFECT00
    };

    void DrawStage(library::Graphics& g, int32_t left, int32_t top) const;
    void DrawWords(library::Graphics& g, int32_t left, int32_t top) const;

    std::shared_ptr<library::ResourceManager> resBilling;
    int32_t balance = 0, frame = 0;
};

}  // namespace game
