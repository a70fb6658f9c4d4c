// A program that is killed while it saves must find its last complete save again.
#include <gtest/gtest.h>
#include <poll.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <random>

#include "engine/testing/test_host.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "tests/library/io/hex.h"

namespace library {
namespace {

constexpr int32_t SLOT = 1;

// Saves differ in size, and each byte depends on the number of the save.
Bytes MakeSave(int32_t number) {
    Bytes save = Written([&](OutputStream& stream) { StreamUtil::WriteInt(stream, number); });
    // Save 38 has 4 + 1 * 1000 bytes, since 38 % 37 is 1, and each byte after the number is 38.
    // Multiples of 37 consist of the number alone.
    save.resize(4 + static_cast<std::size_t>(number % 37) * 1000, static_cast<uint8_t>(number));
    return save;
}

// 0 when nothing was saved yet.
int32_t LoadSave() {
    const Bytes save = RecordStore::ReadRecord(0, SLOT);
    if (save.empty()) return 0;
    ByteArrayInputStream stream(save);
    const int32_t number = StreamUtil::ReadInt(stream);
    // Rebuilds the save from its stored number, so a mixture of two saves is noticed.
    EXPECT_EQ(save, MakeSave(number));
    return number;
}

[[noreturn]] void SaveForEver(int report, int32_t number) {
    for (;; ++number) {
        RecordStore::WriteRecord(0, SLOT, MakeSave(number));
        // Reports a number only after its save has returned, so each reported save must be found
        // again. _exit leaves the child without running the test program's cleanup.
        if (write(report, &number, sizeof number) != sizeof number) _exit(1);
    }
}

TEST(KilledWriter, NeverLosesTheLastSave) {
    const char* const wanted = std::getenv("MIYAKO_KILLS");
    const int kills = wanted ? std::atoi(wanted) : 25;
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("miyako-killed-writer-" + std::to_string(getpid()));
    engine::TestHost host;
    // A fixed seed, so each run draws the same pauses.
    std::mt19937 random(1);
    int32_t saves = 0;
    for (int i = 0; i < kills; ++i) {
        host.host.files = engine::OpenFiles(folder.string());  // as the program does when it starts again
        const int32_t loaded = LoadSave();
        ASSERT_GE(loaded, saves) << "after " << i << " kills";
        // One more than reported is possible: the kill can fall between the finished save and its
        // report.
        ASSERT_LE(loaded, saves + 1) << "after " << i << " kills";
        EXPECT_LE(Storage::Open(Storage::MEDIA_RECORDSTORE)->GetFiles().size(), 1u);

        int report[2];
        ASSERT_EQ(pipe(report), 0);
        const pid_t writer = fork();
        ASSERT_GE(writer, 0);
        if (writer == 0) SaveForEver(report[1], loaded + 1);
        // Without this the parent would itself hold the pipe open, and the read loop below would
        // wait for ever instead of meeting the end.
        close(report[1]);
        pollfd first_save{report[0], POLLIN, 0};
        // Waits for the first report, so that the kill hits a writer already at work.
        poll(&first_save, 1, 10'000);
        usleep(random() % 5000);
        kill(writer, SIGKILL);
        waitpid(writer, nullptr, 0);
        // Stands if no report arrived; otherwise the loop leaves the last reported number here.
        saves = loaded;
        while (read(report[0], &saves, sizeof saves) == sizeof saves) {}
        close(report[0]);
    }
    EXPECT_GT(saves, kills);
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace library
