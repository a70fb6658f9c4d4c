// The real game with its real content, in the process of a test. It starts at the title, with nothing saved:
//
//     #include "game/data/chip_model.h"
//     #include "game/forms/screens/openers.h"
//     #include "game/forms/screens/sub_form.h"
//     #include "game/town/map/game_map.h"
//
//     TEST_F(GameTest, ATeaHouseEarnsMoney) {
//         NewGame();
//         Map().Build(ChipModel::ID_CHAYA, 10, 12, true);
//         Ticks(2000);
//         Open(screens::MakeHotelInfo());
//         EXPECT_TRUE(Shows("都情報"));
//         Shot("capital");
//     }
//
// Nothing reaches a GPU or the disk, unless the environment names a folder for the pictures of Shot:
//
//     MIYAKO_SHOTS=/tmp/shots [MIYAKO_SIZE=720x1280] [MIYAKO_LANGUAGE=en] test_game_… --gtest_filter=…
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/testing/test_host.h"
#include "framework/ui/view/vf_soft_label.h"
#include "library/app/forms/form_base.h"
#include "library/app/input/keypad.h"

namespace game {

class AppData;
class GameForm;
class GameMap;

class RunningGame {
public:
    // The environment has the last word on what a test leaves as it is here.
    struct Device {
        int32_t width = 0, height = 0;  // pixels; 1280 by 720
        std::string language = {};      // "ja", or "en"
        std::string shots = {};         // the folder of the pictures
        bool has_pixels = true;         // touches go by what is seen under them; measurements need none
        // With a seed it is the program's own run with `--seed`, `--clock fixed` and `--data`: the same steps give the
        // same play. Without a folder the saves stay in memory.
        uint64_t seed = 0;
        std::string data = {};
        std::function<void(engine::TestHost& host)> prepare = {};  // the last word, before the game starts
    };

    RunningGame() : RunningGame(Device{}) {}
    explicit RunningGame(const Device& device);
    ~RunningGame();

    // --- Plays. Each ends on the play screen, which has had one frame --------------------------------------------

    // Equal seeds give equal plays. The greeting of the first frame is read away.
    void NewGame(int32_t area = 0, int64_t seed = 1, bool takeOver = false);
    void LoadGame(int32_t slot = 0);
    void SaveAndLoad();  // through the slot of the play
    // The program ends and comes up to the title again; saves and settings stay.
    void Restart(const std::function<void()>& meanwhile = {});

    static AppData& App();
    static GameMap& Map();
    static GameForm& Play();

    // --- Time ---------------------------------------------------------------------------------------------------

    void Frames(int32_t count = 1);                                              // updated and drawn
    bool RunUntil(const std::function<bool()>& condition, int32_t most = 1000);  // frames; false: it never held
    // Updates of the play screen alone, many times quicker. Whatever opens above it is read away with CloseScreens.
    void Ticks(int32_t count = 1);
    bool TickUntil(const std::function<bool()>& condition, int32_t most = 100000);
    void Draw();                                                  // the last frame once more: nothing moves on
    double LastFrameMilliseconds() const { return last_frame_; }  // of the main thread's work

    // --- The player. Each takes the few frames until the game has answered ----------------------------------------

    void Press(library::Keys key);
    void Press(const framework::SoftButton& label);  // the test fails unless a soft key shows it
    void Tap(int32_t x, int32_t y);                  // in units of the view
    void TapArea(int32_t id, int32_t value);         // the test fails unless the last frame had that touch area
    void Do(std::string_view steps);                 // lines of an input file: "key return\ndrag 1 2 3 4 5"
    void EnterText(const std::string& text);         // into the device's text entry, which is open or about to be

    // --- Screens ------------------------------------------------------------------------------------------------

    void Open(std::shared_ptr<library::FormBase> form);  // on top, and it has finished opening
    // Goes back, or where there is no way back decides, until the play screen is on top.
    void CloseScreens();
    enum class Attempt { Back, Decide, Next };
    static Attempt GetAttempt(int32_t number);  // what CloseScreens tries
    static library::FormBase* Top();
    static std::string TopName();  // "TitleForm"; of a sub-screen its type, "TYPE_SHOP"
    static bool IsPlayOnTop();

    const std::vector<engine::DrawnText>& Texts() const;  // of the last frame, in pixels of the screen
    bool Shows(std::string_view part) const;              // of one of them
    void Shot(const std::string& name);                   // the last frame as NAME.png, when pictures are wanted
    void SetPainting(bool paints);  // frames that are not painted are much quicker, and their pictures empty

    engine::TestHost& Host() { return host_; }  // sound and assets are replaced; for pictures screen, GPU and fonts too

private:
    void Start();
    void Quit();
    engine::RecordingFonts& Fonts() const { return static_cast<engine::RecordingFonts&>(*host_.host.fonts); }

    engine::TestHost host_;
    const std::string shots_;
    double last_frame_ = 0;
    std::unique_ptr<engine::Program> program_;
};

class GameTest : public testing::Test, public RunningGame {
protected:
    using RunningGame::RunningGame;
};

}  // namespace game
