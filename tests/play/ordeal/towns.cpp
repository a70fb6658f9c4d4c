// Towns that the other trials begin with.
#include "tests/play/ordeal/ordeals.h"
#include "tests/play/robot/robot.h"
#include "tests/support/kept_saves.h"
#include "tests/support/running_game.h"

namespace ordeal {

namespace {

constexpr const char* RECORD = "rs/0001";  // of the first slot

}  // namespace

std::vector<library::Bytes> FoundTowns(game::RunningGame& game) {
    std::vector<library::Bytes> towns;
    const auto keep = [&] { towns.push_back(game.Host().host.files->Read(RECORD).value()); };
    robot::Robot player(game, robot::Temper::Careful, 1);
    player.BeginPlay(0);
    for (const int32_t year : {1, 5}) {
        player.PlayUntil(year, 10);
        player.Save();
        keep();
    }
    ReadKeptSave(game, game::KeptSave::TwelfthYear);
    keep();
    return towns;
}

void LoadTown(game::RunningGame& game, const library::Bytes& town) {
    game.Host().host.files->Write(RECORD, town);
    game.LoadGame();
    game.CloseScreens();
}

}  // namespace ordeal
