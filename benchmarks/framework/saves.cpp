// What the frame pays in which the game saves by itself, for a save of 1 MB. The worker's share is measured too.
#include <benchmark/benchmark.h>

#include <string>

#include "engine/testing/test_host.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/types.h"
#include "framework/core/save/vf_save_data.h"
#include "framework/core/save/vf_save_manager.h"
#include "framework/core/save/vf_system_data.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace framework {
namespace {

// Times the two halves of an automatic save apart: MakeAutoSave, which the frame has to wait for,
// and the `write` of what it returns, which is the worker's share. Play prepares a game with 1,500
// residents and some 300 save fields, and Manager packs 200,000 numbers as the town. Both
// benchmarks build their own Play, but the fields and rows are registered only once for the whole
// process.
class Resident : public BaseData<Resident> {
public:
    int32_t age_ = 30, job_ = 4, house_ = 120, money_ = 5000, love_ = -1, health_ = 90, skill_ = 7, days_ = 4000;
    std::vector<int32_t> friends_{1, 2, 3, 4, 5, 6};
    std::string called_ = "お茶屋の娘";

    // Built at the first call and then shared. The strings at the end repeat the members' names,
    // so whoever renames or adds a field has to change both lists.
    static const DataFormat& GetFormat() {
        static const DataFormat format{
            DATA_FIELDS(Resident, age_, job_, house_, money_, love_, health_, skill_, days_, friends_, called_),
            "",
            DataLoad::None,
            0,
            {"age_", "job_", "house_", "money_", "love_", "health_", "skill_", "days_", "friends_", "called_"}};
        return format;
    }
};

class Manager : public VfSaveManager {
public:
    using VfSaveManager::MakeAutoSave;

protected:
    // The town, as it is packed: number by number.
    std::optional<library::Bytes> OnPack(int32_t) override {
        library::ByteArrayOutputStream stream;
        for (int32_t i = 0; i < 200'000; ++i) library::StreamUtil::WriteInt(stream, i);
        return std::move(stream).ToByteArray();
    }
};

struct Play {
    Play() {
        // The library may call a benchmark several times to find its number of iterations, and
        // each call builds a Play. The static variable keeps the fields and the ids from being
        // registered a second time.
        static const bool registered = [] {
            for (int i = 0; i < 300; ++i) VfSaveData::Int(i);
            for (int i = 0; i < 2; ++i) VfSaveData::Binary();
            for (int32_t id = 0; id < 1500; ++id) Resident::Add(id);
            return true;
        }();
        static_cast<void>(registered);
        InitFramework();
        engine::MainThread::Adopt();
        DataManager::SetTables<Resident>();
        saves.NewSystem();
        saves.NewGame(0, {});
    }
    // The list of tables belongs to the process, not to this object, so it is emptied here.
    ~Play() { DataManager::SetTables<>(); }

    // Declared before `saves`, so the host is there first and goes last.
    engine::TestHost host;
    Manager saves;
};

void AutoSaveFrame(benchmark::State& state) {
    Play play;
    // The result is dropped without a call of `write`, so the loop holds only the frame's share.
    for (auto _ : state) benchmark::DoNotOptimize(play.saves.MakeAutoSave());
    // One save is written after the timing, so that there is a file whose size can be reported.
    play.saves.MakeAutoSave().write();
    state.counters["save_bytes"] = static_cast<double>(play.host.files.Size("rs/0001"));
}
BENCHMARK(AutoSaveFrame)->Unit(benchmark::kMillisecond);

void AutoSaveWorker(benchmark::State& state) {
    Play play;
    // Made once outside the loop: each iteration writes the same save again.
    const auto save = play.saves.MakeAutoSave();
    for (auto _ : state) save.write();
}
BENCHMARK(AutoSaveWorker)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace framework
