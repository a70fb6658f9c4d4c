// The places that the game proposes for a building, in young and in old towns.
#include "game/data/chip_model.h"
#include "game/forms/play/game_form.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "tests/support/kept_saves.h"
#include "tests/support/proposals.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

TEST_F(GameTest, EveryProposedPlaceHasAWayToItsDoorAndLeavesTheOthersTheirs) {
    SetPainting(false);
    constexpr int32_t PITCH = 10;
    ProposalTrial trial(*this);
    const std::vector<std::function<void()>> towns = {[&] { NewGame(), CloseScreens(); },
                                                      [&] { LoadKeptSave(*this, KeptSave::SecondYear); },
                                                      [&] { LoadKeptSave(*this, KeptSave::TwelfthYear); }};
    for (const auto& open : towns) {
        open();
        Frames(4);
        CloseScreens();
        for (const int32_t model :
             {ChipModel::ID_IMMIGRANT, ChipModel::ID_CHAYA, ChipModel::ID_YASHIKI, ChipModel::ID_GOKAIJO,
              ChipModel::ID_RANCH, ChipModel::ID_FARM, ChipModel::ID_LIGHT, ChipModel::ID_KIDO}) {
            for (const std::string& fault : trial.Try(ChipModel::Get(model), PITCH)) ADD_FAILURE() << fault;
        }
        ReturnToTitle(*this);
    }
    EXPECT_GT(trial.tried_, 100);
}

}  // namespace
}  // namespace game
