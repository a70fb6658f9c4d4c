// Whole stretches of the game, played by the robot.
#include "tests/play/robot/robot.h"
#include "tests/play/robot/transcript.h"

#include <cstdlib>
#include <fstream>
#include <iterator>

#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "tests/engine/temporary_folder.h"
#include "tests/folders.h"
#include "tests/support/kept_saves.h"

namespace robot {
namespace {

using game::RunningGame;
using testing::IsEmpty;
namespace S = game::S;

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

TEST(RobotPlay, TheFirstTwoYearsBringAHallGuestsAndAVictory) {
    RunningGame game({.seed = 1});
    Robot robot(game, Temper::Careful);
    Transcript transcript;
    robot.GetHands().on_frame = [&] { transcript.Watch(); };
    robot.BeginPlay(0);
    robot.PlayUntil(3, 1);
    EXPECT_THAT(transcript.Faults(), IsEmpty());
    EXPECT_THAT(robot.Stumbles(), IsEmpty());
    EXPECT_GE(game.App().GetResidentsNum(), 10);
    EXPECT_GE(game.App().town_->GetTownHallLevel(), 1);
    EXPECT_TRUE(game.App().Check(game::SaveData::FLAG_TRAVELLER));
    EXPECT_GE(S::BattleWins, 1);
    EXPECT_GE(S::DevelopCount, 1);
}

TEST(RobotPlay, TheLastMonthsLeadToTheScoreAndIntoASecondPlayOnAnotherLand) {
    RunningGame game({.seed = 1});
    game::ReadKeptSave(game, game::KeptSave::TwelfthYear);
    game.Restart();
    Robot robot(game, Temper::Idle);
    robot.ContinuePlay();
    robot.PlayUntil(Robot::HasEnded);
    robot.Save();

    game.Restart();
    robot.BeginPlay(1);
    robot.PlayUntil(1, 6);
    EXPECT_THAT(robot.Stumbles(), IsEmpty());
    EXPECT_FALSE(Robot::HasEnded());
    EXPECT_EQ(game.App().GetRoadModelId(), 93);
}

TEST(RobotPlay, ItsInputFileMakesTheProgramWriteTheSameSave) {
    const engine::TemporaryFolder own, repeated;
    const std::string device = " --seed 7 --size 320x240 --language en";
    const std::string play = tests::BuildPath("tests/robot") + device + " --until 1/5 --out " + own.path;
    const std::string repeat = tests::BuildPath("miyako") + device + " --headless --unpainted --clock fixed --data " +
                               repeated.path + " --input " + own.path + "/play-1.txt";
    ASSERT_EQ(std::system((play + " > /dev/null && " + repeat).c_str()), 0);
    for (const std::string record : {"/rs/0000", "/rs/0001", "/rs/0003"}) {  // the system's, the play's, its autosave
        const std::string save = ReadFile(own.path + "/data" + record);
        EXPECT_FALSE(save.empty());
        EXPECT_TRUE(save == ReadFile(repeated.path + record)) << record;
    }
}

}  // namespace
}  // namespace robot
