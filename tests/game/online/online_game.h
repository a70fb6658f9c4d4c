// The running game, with a data folder that names the test's server for everything.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/testing/doubles.h"
#include "game/online/velmo_service.h"
#include "tests/game/online/maker_server.h"
#include "tests/support/running_game.h"

namespace game {

// Apart, since the server must be there before the game starts and until it has ended.
struct Outside {
    using Folder = decltype(engine::MemoryFiles::files);

    ~Outside();
    void Connect(engine::TestHost& host, const std::string& certificate);

    MakerServer server;
    std::vector<std::string> browsed;
    std::function<void(const Folder&)> after_each_write;
};

class OnlineTest : public testing::Test, public Outside, public RunningGame {
protected:
    OnlineTest();

    static VelmoService& Client() { return VelmoService::GetInstance(); }
    Folder& Files();
    void RestartWith(const Folder& files);
    // The play in the first slot has been saved. Now its suspended game and the second play are the same.
    void MakeOtherRecords();
    void PutBack(const Folder& files, int32_t slot);  // its record alone
    void OnWorker(std::function<void()> work);        // frames go on until it has ended; its errors are thrown here
    std::string LastDialog() { return Host().dialogs.questions.empty() ? "" : Host().dialogs.questions.back().text; }
};

}  // namespace game
