// The game as its player starts it.

#include <gtest/gtest.h>
#include <sys/wait.h>

#include <array>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <string>

#include "engine/gpu/picture_codec.h"
#include "tests/engine/temporary_folder.h"
#include "tests/folders.h"

namespace {

class Play : public testing::Test {
protected:
    struct Result {
        int exit_code = -1;
        std::string words;  // all that it says
    };

    // From inside the folder, which also keeps the player's data.
    Result Run(const std::string& options, const std::string& environment = "") const {
        const std::string command = "cd " + folder_.path + " && env " + environment + " " + tests::BuildPath("miyako") +
                                    " --data " + folder_.path + "/data " + options + " 2>&1";
        Result result;
        FILE* const output = ::popen(command.c_str(), "r");
        std::array<char, 4096> part;
        for (std::size_t n; (n = std::fread(part.data(), 1, part.size(), output)) > 0;)
            result.words.append(part.data(), n);
        const int status = ::pclose(output);
        if (WIFEXITED(status)) result.exit_code = WEXITSTATUS(status);
        return result;
    }
    void Write(const std::string& name, const std::string& text) const {
        std::ofstream(folder_.path + "/" + name) << text;
    }
    std::string Read(const std::string& name) const {
        std::ifstream file(folder_.path + "/" + name, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    engine::TemporaryFolder folder_;
};

TEST_F(Play, SavesAPictureOfTheLastFrameAndEvenTheFirstIsWhole) {
    const Result result = Run("--headless --size 640x360 --frames 1 --shot a.png");
    EXPECT_EQ(result.exit_code, 0) << result.words;
    const std::string file = Read("a.png");
    const auto picture = engine::DecodePicture({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width, 640);
    EXPECT_EQ(picture->height, 360);
    EXPECT_GT(picture->rgba[2], 0) << "The corner is black";
}

TEST_F(Play, TheSameSeedClockAndInputGiveTheSamePicture) {
    Write("right", "wait 110\nkey right\nwait 5\nshot right.png\nquit\n");
    Write("slots", "wait 110\nkey return\nwait 5\nshot slots.png\nquit\n");
    const std::string options = "--headless --size 320x180 --clock fixed --seed 7 --input ";
    ASSERT_EQ(Run(options + "right").exit_code, 0);
    const std::string first = Read("right.png");
    ASSERT_EQ(Run(options + "right").exit_code, 0);
    ASSERT_EQ(Run(options + "slots").exit_code, 0);
    EXPECT_GT(first.size(), 1000u);
    EXPECT_TRUE(first == Read("right.png"));
    EXPECT_FALSE(first == Read("slots.png"));
}

TEST_F(Play, SaysInASentenceWhatIsWrong) {
    const std::string no_display = "-u DISPLAY -u WAYLAND_DISPLAY";
    struct Case {
        std::string options, environment, expected;
    };
    for (const Case& c : {Case{"--frames 1", no_display, "--headless"}, Case{"--sise 10x10", "", "--sise"},
                          Case{"--language fr", "", "--language"}, Case{"--headless --input missing", "", "missing"},
                          Case{"--headless --frames 1 --shot nowhere/a.png", "", "nowhere/a.png"},
                          Case{"--headless --frames 1 --data /dev/null/a", "", "/dev/null"},
                          Case{"--headless --frames 1 --data .", "flock .", "already running"}}) {
        const Result result = Run(c.options, c.environment);
        EXPECT_NE(result.exit_code, 0) << c.options;
        EXPECT_NE(result.words.find(c.expected), std::string::npos) << result.words;
        EXPECT_EQ(std::count(result.words.begin(), result.words.end(), '\n'), 1) << result.words;
    }
}

}  // namespace
