// A fixture whose every test has a new play with empty streets. The program itself is started once for a whole suite:
// reading its pictures takes longer than most of these tests.
#pragma once

#include <optional>

#include "tests/support/running_game.h"
#include "tests/support/town_plan.h"

namespace game {

class PlannedTown : public testing::Test {
public:
    static void SetUpTestSuite() { game_.emplace(); }
    static void TearDownTestSuite() { game_.reset(); }

protected:
    void SetUp() override {
        game_->NewGame();
        TownPlan::SkipStory();
        plan.emplace(Map());
        plan->LayOut();
    }

    static AppData& App() { return RunningGame::App(); }
    static GameMap& Map() { return RunningGame::Map(); }
    static void Frames(int32_t count = 1) { game_->Frames(count); }
    static void Ticks(int32_t count = 1) { game_->Ticks(count); }
    static bool TickUntil(const std::function<bool()>& holds, int32_t most) { return game_->TickUntil(holds, most); }
    static void Shot(const std::string& name) { game_->Shot(name); }

    std::optional<TownPlan> plan;

private:
    inline static std::optional<RunningGame> game_;
};

}  // namespace game
