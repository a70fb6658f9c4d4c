// The device's side in a running program, with an input file for the player.

#include <gmock/gmock.h>

#include <fstream>
#include <thread>

#include "engine/host.h"
#include "library/native/device_side.h"
#include "library/native/velmo_plugin.h"
#include "tests/engine/temporary_folder.h"

namespace library {
namespace {

class Questions : public engine::Program {
public:
    std::vector<int32_t> codes;
    std::string text;
    int32_t worker_code = 0;

    void OnStart() override {
        VelmoPlugin::Init(nullptr, 0, false);
        engine::GetHost().preferences->Set("unsaved", 1);
        for (const int32_t type : {0, 4, 3, 3}) codes.push_back(VelmoPlugin::ShowDialog(type, "title", "text", ""));
        text = VelmoPlugin::ImeOnBlock("春", 0, 0);
        worker_ = std::thread([this] {
            worker_code = VelmoPlugin::ShowDialog(3, "from", "a worker", "");
            engine::MainThread::Post([] { engine::GetHost().quit_requested = true; });
        });
    }
    void OnQuit() override { worker_.join(); }

private:
    std::thread worker_;
};

TEST(DevicePlay, ThePlayerAnswersByKeys) {
    const engine::TemporaryFolder folder;
    engine::Options options;
    options.headless = options.fixed_clock = true;
    options.data_folder = folder.path;
    options.input_file = folder.path + "/input";
    options.frames = 500;
    std::ofstream(options.input_file)
        << "wait 3\nkey return\nwait 3\nkey escape\nwait 3\nkey return\nwait 3\n"
           "key right\nkey return\nwait 3\nkey end\ntext の都\nkey return\nwait 3\nkey escape\n";
    Questions program;
    ASSERT_EQ(engine::Run(program, options), 0);
    SetDeviceSide(nullptr);
    EXPECT_THAT(program.codes, testing::ElementsAre(1, 2, 4, 8));
    EXPECT_EQ(program.text, "春の都");
    EXPECT_EQ(program.worker_code, 8);
    const auto files = engine::OpenFiles(folder.path);
    EXPECT_EQ(engine::Preferences(*files, "preferences").GetInt("unsaved"), 1);
}

}  // namespace
}  // namespace library
