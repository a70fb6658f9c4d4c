#include "engine/text/freetype_fonts.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <fstream>
#include <set>

#include "engine/text/letters.h"
#include "engine/system/log.h"
#include "engine/testing/recording_gpu.h"
#include "tests/engine/temporary_folder.h"

namespace engine {
namespace {

std::size_t CountQuads(const RecordingGpu& gpu) {
    std::size_t quads = 0;
    for (const RecordingGpu::Call& call : gpu.calls) quads += call.vertices.size() / 4;
    return quads;
}

TEST(Fonts, WidthsAreExactSums) {
    RecordingGpu gpu;
    const std::unique_ptr<Fonts> fonts = CreateFonts(gpu);
    const FaceId face = fonts->Find("Fonts/default-ja");
    ASSERT_NE(face, 0);
    EXPECT_NE(fonts->Find("Fonts/default"), 0);
    EXPECT_EQ(fonts->Find("Fonts/default-fr"), 0);

    struct Case {
        const char* text;
        float width;  // of the size
    };
    for (const Case& c :
         {Case{"都", 1}, Case{"a", 0.5f}, Case{"ﾒ", 0.5f}, Case{"～", 1}, Case{"〜", 1}, Case{"¥", 0.5f}, Case{"\b", 0},
          Case{"か\u3099", 1}, Case{"", 0}, Case{"都の名 ab.\b", 5.0f}}) {
        for (const int size : {1, 7, 12, 27, 36}) {
            EXPECT_EQ(fonts->Measure(face, c.text, size, FONT_NORMAL), c.width * static_cast<float>(size)) << c.text;
        }
    }
    EXPECT_EQ(fonts->Measure(face, " ", 13, FONT_BOLD), fonts->Measure(face, ".", 13, FONT_NORMAL));
    EXPECT_EQ(fonts->Measure(0, "都", 12, FONT_NORMAL), 0);
    EXPECT_EQ(fonts->Measure(face, "都", 0, FONT_NORMAL), 0);
}

TEST(Fonts, OnlyNewLettersAreUploaded) {
    RecordingGpu gpu;
    const std::unique_ptr<Fonts> fonts = CreateFonts(gpu);
    fonts->Draw(1, "建 建\b", 24, FONT_NORMAL, 10.4f, 5, 0x80112233);
    ASSERT_EQ(gpu.calls.size(), 1u);
    const RecordingGpu::Call call = gpu.calls[0];
    ASSERT_EQ(call.vertices.size(), 8u) << "blanks and end marks draw nothing";
    EXPECT_EQ(call.vertices[0].rgba, 0x80332211u);
    EXPECT_EQ(call.vertices[4].x, call.vertices[0].x + 36);
    EXPECT_EQ(call.vertices[0].x, std::floor(call.vertices[0].x));

    // Twice the dots, the same picture.
    const auto pages = gpu.textures;
    gpu.calls.clear();
    fonts->Draw(1, "建", 36, FONT_NORMAL, 0, 0, 0xFF000000);
    EXPECT_EQ(gpu.calls[0].vertices[0].u, call.vertices[0].u);
    EXPECT_EQ(gpu.textures.begin()->second.rgba, pages.begin()->second.rgba);
    fonts->Draw(1, "築", 36, FONT_NORMAL, 0, 0, 0xFF000000);
    EXPECT_NE(gpu.textures.begin()->second.rgba, pages.begin()->second.rgba);
}

TEST(Fonts, SeparateVoicingMarksJoinTheirLetter) {
    RecordingGpu gpu;
    const std::unique_ptr<Fonts> fonts = CreateFonts(gpu);
    for (const auto& [parts, whole] : {std::pair{"か\u3099", "が"},
                                       {"つ\u3099", "づ"},
                                       {"ほ\u309A", "ぽ"},
                                       {"ウ\u3099", "ヴ"},
                                       {"ハ\u309A", "パ"},
                                       {"あ\u3099", "あ"}}) {
        gpu.calls.clear();
        fonts->Draw(1, parts, 12, FONT_NORMAL, 0, 0, 0xFF000000);
        fonts->Draw(1, whole, 12, FONT_NORMAL, 0, 0, 0xFF000000);
        ASSERT_EQ(gpu.calls.size(), 2u);
        EXPECT_EQ(gpu.calls[0].vertices.size(), 4u);
        EXPECT_EQ(gpu.calls[0].vertices[0].u, gpu.calls[1].vertices[0].u) << whole;
    }
}

TEST(Fonts, WhatNoFaceHasShowsAsASquare) {
    Letters letters("/usr/share/fonts");
    EXPECT_EQ(letters.DrawSmooth(U'😀', 24, FONT_NORMAL).alpha, letters.DrawSmooth(U'□', 24, FONT_NORMAL).alpha);
    EXPECT_GT(letters.DrawSmooth(U'한', 24, FONT_NORMAL).width, 12) << "the spare face";
}

TEST(Fonts, SharpSizesUseWholeDots) {
    for (const auto& [size, cut] : {std::pair{8, Cut{0, 1}},
                                    {12, {12, 1}},
                                    {13, {12, 1}},
                                    {16, {16, 1}},
                                    {20, {0, 1}},
                                    {24, {12, 2}},
                                    {27, {14, 2}},
                                    {36, {12, 3}},
                                    {48, {16, 3}}}) {
        EXPECT_EQ(CutFor(size), cut) << size;
    }
}

TEST(Fonts, DotsAreAsWideAsThoseOfThePicturesAround) {
    for (const auto& [size, dot, cut] : {std::tuple{24, 2.0f, Cut{12, 2}},
                                         {48, 4.0f, {12, 4}},
                                         {48, 2.0f, {12, 4, true}},
                                         {72, 3.0f, {12, 6, true}},
                                         {27, 2.25f, {14, 2}},
                                         {20, 2.0f, {0, 1}}}) {
        EXPECT_EQ(CutFor(size, dot), cut) << size << " pixels, dots of " << dot;
    }
}

// The columns of their cell that Latin letters and digits use.
std::set<int> ColumnsOf(int dots, int style) {
    Letters letters("/usr/share/fonts");
    std::set<int> columns;
    for (char character = '0'; character <= 'z'; ++character) {
        if (!std::isalnum(character)) continue;
        const Letter letter = letters.DrawDots(static_cast<char32_t>(character), dots, style);
        for (int i = 0; i < int(letter.alpha.size()); ++i) {
            if (letter.alpha[std::size_t(i)]) columns.insert(letter.left + i % letter.width);
        }
    }
    return columns;
}

TEST(Fonts, LettersDoNotTouch) {
    for (const int dots : {12, 14, 16}) EXPECT_EQ(ColumnsOf(dots, FONT_BOLD), ColumnsOf(dots, FONT_NORMAL)) << dots;
    EXPECT_EQ(ColumnsOf(16, FONT_BOLD), (std::set{0, 1, 2, 3, 4, 5, 6}));
}

TEST(Fonts, FineLettersHaveSmootherSteps) {
    Letters letters("/usr/share/fonts");
    const Letter coarse = letters.DrawDots(U'/', 12, FONT_NORMAL), fine = letters.DrawFine(U'/', 12, FONT_NORMAL);
    EXPECT_EQ(fine.width, 2 * coarse.width);
    const auto ink = [](const Letter& letter) { return std::count(letter.alpha.begin(), letter.alpha.end(), 255); };
    EXPECT_NE(ink(fine), 4 * ink(coarse));
}

TEST(Fonts, DamagedFacesAreLeftOut) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/truetype/dotgothic16";
    std::filesystem::create_directories(path);
    std::ofstream(path + "/DotGothic16-Regular.ttf") << "no face at all";
    std::vector<std::string> lines;
    const LogSink before = SetLogSink([&](std::string_view line) { lines.emplace_back(line); });
    RecordingGpu gpu;
    const std::unique_ptr<Fonts> fonts = CreateFonts(gpu, folder.path);
    for (const int size : {8, 12, 16, 36}) {
        EXPECT_EQ(fonts->Measure(1, "都a", size, FONT_NORMAL), 1.5f * static_cast<float>(size));
        fonts->Draw(1, "都a", size, FONT_BOLD | FONT_ITALIC, 0, 0, 0xFF000000);
    }
    SetLogSink(before);
    EXPECT_EQ(CountQuads(gpu), 0u);
    EXPECT_GE(lines.size(), 2u);
}

}  // namespace
}  // namespace engine
