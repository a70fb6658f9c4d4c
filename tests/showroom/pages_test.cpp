// Every page must look as it did. After a change that is meant to show, renew the pictures and look at them:
//
//     RENEW_PICTURES=1 ./check -R showroom

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>
#include <string_view>

#include "engine/gpu/picture_codec.h"
#include "tests/engine/temporary_folder.h"
#include "examples/showroom/showroom.h"
#include "tests/folders.h"
#include "tests/swallowed.h"

namespace showroom {
namespace {

constexpr int PAGES_WIDTH = 852, PAGES_HEIGHT = 480;
constexpr int SMALL_DIFFERENCE = 12;        // of a colour; another processor may round otherwise
constexpr double MOST_DIFFERENT = 0.00002;  // of all pixels: fewer than a changed digit has

std::vector<uint8_t> ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// The part of the pixels that differ clearly; 1 when the sizes do.
double Difference(const engine::Pixels& a, const engine::Pixels& b) {
    if (a.width != b.width || a.height != b.height) return 1;
    std::size_t different = 0;
    for (std::size_t i = 0; i < a.rgba.size(); i += 4) {
        int largest = 0;
        for (std::size_t c = i; c < i + 4; ++c) largest = std::max(largest, std::abs(a.rgba[c] - b.rgba[c]));
        if (largest > SMALL_DIFFERENCE) ++different;
    }
    return static_cast<double>(different) * 4 / static_cast<double>(a.rgba.size());
}

// Shows the page, does `steps` there (see engine/input/input_steps.h) and compares what the player sees then.
void Compare(const std::string& name, int page, const std::string& steps, int width = PAGES_WIDTH,
             int height = PAGES_HEIGHT) {
    const std::filesystem::path stored = std::filesystem::path(tests::SourcePath()) / "tests/showroom/pictures";
    const std::filesystem::path drawn = std::filesystem::path(tests::BuildPath()) / "pictures";
    std::filesystem::create_directories(drawn);
    const std::string file = name + ".png";
    const engine::TemporaryFolder data;
    engine::Options options;
    options.width = width;
    options.height = height;
    options.data_folder = data.path;
    options.assets_folder = tests::BuildPath("assets");
    options.seed = 1;
    options.fixed_clock = options.headless = true;
    options.input_file = data.path + "/steps";
    std::ofstream(options.input_file) << "wait 2\n" << steps << "\nshot " << (drawn / file).string() << "\nquit\n";
    Showroom program(page, true);
    ASSERT_EQ(engine::Run(program, options), name == "forms_fault" ? 1 : 0);

    if (std::getenv("RENEW_PICTURES")) {
        std::filesystem::create_directories(stored);
        std::filesystem::copy_file(drawn / file, stored / file, std::filesystem::copy_options::overwrite_existing);
    }
    const auto now = engine::DecodePicture(ReadFile(drawn / file));
    const auto before = engine::DecodePicture(ReadFile(stored / file));
    ASSERT_TRUE(now);
    ASSERT_TRUE(before) << "There is no such picture yet: " << stored / file;
    EXPECT_LE(Difference(*now, *before), MOST_DIFFERENT) << "Compare " << drawn / file << " with " << stored / file;
}

TEST(Showroom, EveryPageLooksAsBefore) {
    int number = 0;
    for (const PageEntry& entry : Pages()) Compare(entry.name, ++number, "");
}

int FindPage(std::string_view name) {
    const auto page = std::ranges::find_if(Pages(), [&](const PageEntry& entry) { return entry.name == name; });
    return static_cast<int>(page - Pages().begin()) + 1;
}

TEST(Showroom, WordsAreTypedOut) { Compare("talk_typed", FindPage("talk"), "wait 30"); }

// Music, an effect over it, and a jingle.
TEST(Showroom, ThePackagesSoundsPlay) {
    Compare("sound_played", FindPage("sound"), "tap 110 130\nwait 3\ntap 110 300\nwait 1\ntap 470 130\nwait 3");
}

TEST(Showroom, TheHostsOwnBoxesLookAsBefore) {
    const int page = FindPage("device");
    Compare("question", page, "tap 150 180\nwait 2\nkey tab");
    Compare("text_entry", page, "tap 150 330\nwait 3\nkey backspace\ntext 町");
    Compare("note", page, "tap 150 280\nwait 8");
}

// Fingers, mouse, wheel and controller, each on the area that it means.
TEST(Showroom, TheHandsReachTheirAreas) {
    Compare("hands_played", FindPage("hands"),
            "wait 12\nfinger 120 200 120 124 5\ntap 120 130\nwait 2\nfinger 370 154 370 154 2\ntap 420 214\nwait 2\n"
            "pinch 400 330 60 160 5\nfinger 300 300 360 280 3\nwheel 2\nwait 12\npad down\npad a\n"
            "tap 760 360\nwait 3");
}

// A screen is loaded, one is laid upon it and taken off again by the back key, which then asks whether to end.
TEST(Showroom, FormsComeAndGo) {
    const int page = FindPage("forms");
    const std::string load = "wait 12\ntap 300 210\nwait 20\n", push = "tap 110 150\nwait 3\n";
    Compare("forms_pushed", page, load + push + push);
    Compare("forms_end", page, load + push + "key escape\nwait 3\nkey escape\nwait 5");
    Compare("forms_fault", page, "wait 12\n" + push + "tap 150 300\nwait 5");
    EXPECT_SWALLOWED("この画面は壊れています");
}

// A finger flicks a list over its end, the mouse scrolls a window, and keys and a controller walk the menus in English.
TEST(Showroom, TheWidgetsObeyEveryHand) {
    const int page = FindPage("widgets");
    Compare(
        "widgets_bounce", page,
        "wait 12\nfinger 80 140 80 140 2\nwait 5\nfinger 230 140 230 140 2\nwait 5\nfinger 426 100 426 300 3\nwait 1");
    Compare("widgets_rows", page,
            "wait 12\ntap 80 36\nwait 5\ntap 230 36\nwait 5\ndrag 630 136 630 250 5\nwait 2\ntap 426 220\nwait 12");
    Compare("widgets_question", page,
            "wait 12\ntap 40 455\nwait 2\nkey up\nwait 2\npad right\nwait 2\npad a\nwait 3\nkey right\nwait 12");
}

// Upright, square and wide, from 100 to 300 per cent.
TEST(Showroom, ThePadAndTheControlsFitEveryWindow) {
    const int pad = FindPage("pad");
    const std::string start = "wait 12\n", right = "key right\nwait 3\n", rest = "wait 14";
    Compare("pad_small", pad, start + "pad right\nwait 3\npad l\nwait 3", 240, 400);
    Compare("pad_pulled", pad, start + "finger 240 770 240 770 2\nwait 4\ntap 320 680\nwait 3\ntap 320 680\n" + rest,
            480, 800);
    Compare("pad_tiny", pad, start + "key down\nwait 2\n" + right + right + right + "tap 30 570\n" + rest, 360, 600);
    Compare("debug_pad_upright", FindPage("debug_pad"), start + "tap 432 780\n" + rest, 480, 800);
    Compare("marked_list_large", FindPage("marked_list"),
            start + "finger 650 290 650 520 6\nwait 3\nfinger 300 500 300 500 2\n" + rest, 720, 1200);
    Compare("controls_square", FindPage("controls"),
            start + "drag 262 168 180 200 5\ntap 84 272\nwait 2\npad down\nwait 2\nkey right\n" + rest, 480, 480);
    Compare("numbers_again", FindPage("numbers"), start + "key escape\nwait 5\ntap 300 200\n" + rest, 640, 480);
}

std::string Taps(std::initializer_list<const char*> places) {
    std::string steps;
    for (const char* place : places) steps += std::string("tap ") + place + "\nwait 3\n";
    return steps;
}

// The village's keys, and what is done with its tools: a new road, a bath, a house moved, a tree felled.
constexpr const char *NIGHT = "575 25", *PAUSE = "654 25", *SAVE = "732 25", *LOAD = "810 25";
std::string EditVillage() {
    return Taps({"280 453", "226 300", "266 280", "186 320", "686 453", "626 400"}) +
           Taps({"164 453", "226 220", "66 160", "222 453", "386 180"});
}

TEST(Showroom, TheVillageIsMovedZoomedAndBuiltIn) {
    const int page = FindPage("map");
    Compare("map_built", page, "wait 5\n" + EditVillage() + "wait 20");
    Compare("map_dust", page, "wait 20\n" + Taps({"222 453", "386 180", "226 220"}));
    Compare("map_near", page, "wait 40\npinch 426 240 60 400 10\nwait 10\nfinger 400 200 500 260 10\nwait 20");
    Compare("map_far", page, "wait 5\n" + Taps({NIGHT}) + "wheel -3\nwait 15\ndrag 400 300 400 250 8\nwait 20");
}

// The near corner of the town, with the wall, a gate, the cliff and the sky.
TEST(Showroom, TheCapitalHasNightsAndSeasons) {
    constexpr const char* SEASON = "497 25";
    Compare("capital_winter_night", FindPage("capital"),
            "wait 12\n" + Taps({SEASON, SEASON, SEASON, NIGHT}) + "wheel -8\nwait 15\ndrag 200 400 500 120 8\nwait 10");
}

// Flags flutter by the application's clock, which no save holds: the loaded village is seen in both their poses.
TEST(Showroom, TheVillageComesBackFromItsSaveDotForDot) {
    const auto file = [](const char* name) { return std::string(tests::BuildPath("pictures/map_")) + name + ".png"; };
    const auto shot = [&](const char* name) { return "wait 20\nshot " + file(name) + "\n"; };
    Compare("map_loaded", FindPage("map"),
            "wait 5\n" + EditVillage() + "wheel 1\nwait 15\n" + Taps({NIGHT, PAUSE, SAVE}) + shot("saved") +
                Taps({PAUSE, NIGHT, "300 160"}) + "finger 400 200 500 260 10\nwheel -2\nwait 15\n" + Taps({PAUSE}) +
                shot("changed") + Taps({LOAD}) + shot("loaded_before") + "wait 4");
    const std::vector<uint8_t> saved = ReadFile(file("saved"));
    EXPECT_FALSE(saved == ReadFile(file("changed")));
    EXPECT_TRUE(saved == ReadFile(file("loaded")) || saved == ReadFile(file("loaded_before")));
}

}  // namespace
}  // namespace showroom
