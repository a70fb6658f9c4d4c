// Scripts that open and close windows, on the stack of a running game.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/script/formula_base.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/script/script_engine.h"
#include "tests/tea_house/tea_house_program.h"

namespace tea_house {
namespace {

using framework::FormManager;
using framework::FormStyles;
using framework::ScriptEngine;
using framework::VfFormBase;
using testing::ElementsAre;
using testing::IsEmpty;

// Runs scripts through ScriptEngine on a started game and checks when their remaining lines go on:
// after a window closes, after a wait or pause, or in a loaded game. Commands serves as the
// formula engine and records what was said, while the fixture opens a town window for the scripts
// to work above. The tests start scripts with Execute, let time pass with game.Frames or
// ScriptEngine::Update, and compare the record so far. Popping the window kept in Commands
// releases a script that stopped at its open command.
class Window : public VfFormBase {
public:
    explicit Window(FormStyles style) : VfFormBase(style) {}
    const char* ClassName() const override { return "Window"; }
    bool Update() override {
        // The exchange empties the member before the call, so the function runs in one frame only,
        // and one that it assigns to update itself stays for the next frame.
        if (auto act = std::exchange(update, nullptr)) act();
        return true;
    }
    std::function<void()> update;  // once
};

class Commands : public framework::FormulaFront<Commands, framework::FormulaArgs> {
public:
    enum { SAY, OPEN, WAIT, PAUSE, CHECK };
    Commands() {
        AddProperty(SAY, "say", "s", nullptr);
        AddProperty(OPEN, "open", nullptr, nullptr);
        AddProperty(WAIT, "wait", "i", nullptr);
        AddProperty(PAUSE, "pause", "i", nullptr);
        AddProperty(CHECK, "check", nullptr, nullptr);
    }
    std::vector<std::string> said;
    // Holds the latest window only: a second open command replaces it, so a test has to pop the
    // first before the script goes on.
    std::shared_ptr<Window> window;

private:
    void CallProperty(int32_t id, Values value, framework::FormulaArgs*) override {
        FormManager& forms = FormManager::GetInstance();
        switch (id) {
        case SAY: said.push_back(value[0].ToString()); break;
        case OPEN: forms.Push(window = std::make_shared<Window>(FormStyles::Dialog)); break;
        case WAIT: forms.SetWait(value[0].ToInt()); break;
        case PAUSE: ScriptEngine::Controller::Pause(value[0].ToInt()); break;
        }
    }
    // The terms of a row are a script as well.
    framework::FormulaValue GetProperty(int32_t, Values, framework::FormulaArgs*) override {
        // Runs a second script while the outer line is still working out its argument, which is
        // the nesting that the pause test needs.
        return ScriptEngine::Execute("RETURN 1 == 2");
    }
};

class Scripts : public testing::Test {
protected:
    Scripts() {
        ScriptEngine::SetFormulaEngine(commands);
        ScriptEngine::NewGame();
        game.Start();
        town = game.Open(std::make_shared<Window>(FormStyles::Game));
    }
    // The engine uses commands by reference, as the record shows, so it gets its usual formula
    // back here, before the members are destroyed.
    ~Scripts() override { ScriptEngine::SetFormulaEngine(framework::Formula::instance()); }

    Commands commands;
    TeaHouse game;
    std::shared_ptr<Window> town;
};

TEST_F(Scripts, GoOnWhenTheirWindowCloses) {
    ScriptEngine::Execute("[say]a\n[open]\n[say]b\n[open]\n[say]c");
    game.Frames(2);
    EXPECT_THAT(commands.said, ElementsAre("a"));
    commands.window->Pop();
    game.Frames(2);
    EXPECT_THAT(commands.said, ElementsAre("a", "b"));
    // This is the second window: the script went on after the first Pop, said b and opened
    // another.
    commands.window->Pop();
    game.Frames(2);
    ScriptEngine::Update();
    EXPECT_THAT(commands.said, ElementsAre("a", "b", "c"));
    EXPECT_EQ(ScriptEngine::GetDelayScripts(), 0);
}

TEST_F(Scripts, RunOnlyOnceWhenTheGameGoesOnBelowAWindow) {
    ScriptEngine::Execute("[open]\n[say]b");
    game.Frames(2);
    // Update is called directly while the window still stands, which lets the script go on early.
    // The later Pop must not run the same line again.
    ScriptEngine::Update();
    EXPECT_THAT(commands.said, ElementsAre("b"));
    commands.window->Pop();
    game.Frames(2);
    EXPECT_THAT(commands.said, ElementsAre("b"));
}

TEST_F(Scripts, GoOnWhenAWaitEnds) {
    ScriptEngine::Execute("[wait]3\n[say]b");
    game.Frames(2);
    EXPECT_THAT(commands.said, IsEmpty());
    // Two frames were too few for a wait of 3; five in all are enough.
    game.Frames(3);
    EXPECT_THAT(commands.said, ElementsAre("b"));
    EXPECT_TRUE(ScriptEngine::Update());
    EXPECT_THAT(commands.said, ElementsAre("b"));
}

TEST_F(Scripts, WaitForAWindowThatIsThereAlready) {
    town->update = [&] {
        ScriptEngine::Execute("[open]");
        // A separate script, but it starts while the window of the first is already open, so it
        // has to wait for that one too.
        ScriptEngine::Execute("[say]b");
    };
    game.Frames(2);
    EXPECT_THAT(commands.said, IsEmpty());
    commands.window->Pop();
    game.Frames(2);
    EXPECT_THAT(commands.said, ElementsAre("b"));
}

TEST_F(Scripts, ATickEndsWithAWindow) {
    ScriptEngine::Execute("[open]", nullptr, {}, 0, 1);
    ScriptEngine::Execute("[say]b", nullptr, {}, 0, 1);
    EXPECT_TRUE(ScriptEngine::Update());
    // The first Update ran the script that opens a window. With that window standing, the second
    // returns false and leaves b unsaid.
    EXPECT_FALSE(ScriptEngine::Update());
    EXPECT_THAT(commands.said, IsEmpty());
    game.Frames();
    commands.window->Pop();
    game.Frames(2);
    ScriptEngine::Update();
    ScriptEngine::Update();
    EXPECT_THAT(commands.said, ElementsAre("b"));
}

TEST_F(Scripts, PauseAlsoInALineThatRanAnother) {
    // The argument calls GetProperty, which executes another script in mid-line. The pause must
    // still hold the outer script, so b comes only with the next Update.
    ScriptEngine::Execute("[pause]check\n[say]b");
    EXPECT_THAT(commands.said, IsEmpty());
    ScriptEngine::Update();
    EXPECT_THAT(commands.said, ElementsAre("b"));
}

TEST_F(Scripts, EndWithTheirGame) {
    framework::VfSaveManager& saves = *framework::VfSaveManager::GetInstance();
    saves.NewGame(0, {});
    ScriptEngine::Execute("[open]\n[say]old");
    ScriptEngine::Execute("[say]old", nullptr, {}, 0, 1);
    saves.SaveGame(false, false);
    // Gives every pending script its chance: the window closes between frames, and two Updates
    // follow for the delayed ones.
    const auto close_window = [&] {
        game.Frames(2);
        commands.window->Pop();
        game.Frames(2);
        ScriptEngine::Update();
        ScriptEngine::Update();
    };
    saves.NewGame(1, {});
    close_window();
    EXPECT_THAT(commands.said, IsEmpty());

    ScriptEngine::Execute("[open]\n[say]older");
    saves.LoadGame(0);
    close_window();
    // One "old" comes from each of the two scripts pending at the save. "older" belonged to the
    // game that the load replaced.
    EXPECT_THAT(commands.said, ElementsAre("old", "old"));
}

TEST_F(Scripts, GoOnInALoadedGame) {
    framework::VfSaveManager::GetInstance()->NewGame(0, {});
    ScriptEngine::Execute("[say]a\n[pause]1\n[say]b");
    framework::VfSaveManager::GetInstance()->SaveGame(false, false);
    game.Stop();
    // Clears the engine between the two runs, so the pending script counted below can come only
    // from the save.
    ScriptEngine::NewGame();

    game.Start();
    framework::VfSaveManager::GetInstance()->LoadGame(0);
    EXPECT_EQ(ScriptEngine::GetDelayScripts(), 1);
    // Uses up the pause of 1, so the record still ends with a; the next Update says b.
    ScriptEngine::Update();
    EXPECT_THAT(commands.said, ElementsAre("a"));
    ScriptEngine::Update();
    EXPECT_THAT(commands.said, ElementsAre("a", "b"));
}

TEST_F(Scripts, RowsStayNewUntilTheirFormCloses) {
    Tea green, black;
    green.new_ = black.new_ = true;
    const auto list = std::make_shared<Window>(FormStyles::Dialog);
    FormManager::GetInstance().Push(list);
    list->update = [&] { green.SetRead(true); };
    game.Frames();
    // Reading inside the window's update only marks the row: both flags stay set until the window
    // closes, then both clear. In the town, new_ clears at once and read_ stays.
    EXPECT_TRUE(green.new_ && green.read_);
    list->Pop();
    game.Frames(2);
    EXPECT_FALSE(green.new_ || green.read_);
    black.SetRead(true);  // in the town itself
    EXPECT_FALSE(black.new_);
    EXPECT_TRUE(black.read_);
}

}  // namespace
}  // namespace tea_house
