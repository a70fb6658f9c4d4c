/*
 * Holds the text drawing to its measures: widths that add up exactly, quads that reach the GPU and
 * letters stored once in a texture. Most tests go through CreateFonts with a RecordingGpu, which
 * keeps the vertices of the draws and the textures for comparison; those with Letters look below
 * that, at the width and alpha of single letters. Some results depend on the fonts installed on
 * the machine.
 */
#include "engine/text/freetype_fonts.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <numeric>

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
    // Full letters are one size wide and half ones half of it; voicing marks and \b add nothing.
    // The last text makes 3 + 4 * 0.5 = 5, and at odd sizes such as 7 a half letter stays 3.5,
    // unrounded.
    for (const Case& c : {Case{"都", 1}, Case{"7", 0.5f}, Case{"ﾒ", 0.5f}, Case{"ﾋﾟ", 0.5f}, Case{"～", 1},
                          Case{"〜", 1}, Case{"\b", 0}, Case{"か\u3099", 1}, Case{"", 0}, Case{"都の名12ﾒﾓ\b", 5.0f}}) {
        for (const int size : {1, 7, 12, 27, 36}) {
            EXPECT_EQ(fonts->Measure(face, c.text, size, FONT_NORMAL), c.width * static_cast<float>(size)) << c.text;
        }
    }
    // Bold takes no more room, and a pair of letters is not moved closer.
    EXPECT_EQ(fonts->Measure(face, "ab", 13, FONT_BOLD),
              fonts->Measure(face, "a", 13, FONT_NORMAL) + fonts->Measure(face, "b", 13, FONT_NORMAL));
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
    // The colour goes in as ARGB and reaches the vertex with red and blue exchanged.
    EXPECT_EQ(call.vertices[0].rgba, 0x80332211u);
    EXPECT_EQ(call.vertices[4].x, call.vertices[0].x + std::round(fonts->Measure(1, "建 ", 24, FONT_NORMAL)));
    // Letters start on whole pixels, though 10.4 was asked for.
    EXPECT_EQ(call.vertices[0].x, std::floor(call.vertices[0].x));

    const auto pages = gpu.textures;
    gpu.calls.clear();
    fonts->Draw(1, "建", 24, FONT_NORMAL, 0, 0, 0xFF000000);
    EXPECT_EQ(gpu.calls[0].vertices[0].u, call.vertices[0].u);
    // The same letter leaves the texture as it was; the new one further down changes it.
    EXPECT_EQ(gpu.textures.begin()->second.rgba, pages.begin()->second.rgba);
    fonts->Draw(1, "築", 24, FONT_NORMAL, 0, 0, 0xFF000000);
    EXPECT_NE(gpu.textures.begin()->second.rgba, pages.begin()->second.rgba);
}

TEST(Fonts, SeparateVoicingMarksJoinTheirLetter) {
    RecordingGpu gpu;
    const std::unique_ptr<Fonts> fonts = CreateFonts(gpu);
    // Equal u means that both texts were drawn from the same stored letter. あ has no voiced form,
    // so its mark is dropped.
    for (const auto& [parts, whole] : {std::pair{"か\u3099", "が"},
                                       {"つ\u3099", "づ"},
                                       {"ほ\u309A", "ぽ"},
                                       {"ウ\u3099", "ヴ"},
                                       {"ハ\u309A", "パ"},
                                       {"カﾞ", "ガ"},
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
    EXPECT_EQ(letters.Draw(U'😀', 24, FONT_NORMAL).alpha, letters.Draw(U'□', 24, FONT_NORMAL).alpha);
    EXPECT_GT(letters.Draw(U'한', 24, FONT_NORMAL).width, 12) << "the spare face";
}

TEST(Fonts, EnglishNeedsAboutHalfACellForALetter) {
    Letters letters;
    const std::string text = "Build a tea house by the road, and the travellers will come.";
    // At size 100 this is the average share of a cell, between 42 and 50 of 100. An i is less than
    // half as wide as an m, so Latin letters are not set in fixed cells.
    EXPECT_NEAR(letters.Measure(text, 100) / static_cast<float>(text.size()), 46, 4);
    EXPECT_LT(letters.Width('i'), letters.Width('m') / 2);
}

TEST(Fonts, LettersKeepTheirWeightAndTheirCellAtEverySize) {
    Letters letters;
    for (const char32_t character : {U'饅', U'鍛', U'ｾ', U'8', U'M'}) {
        // Ink is the sum of alpha over the square of the size, so a weight that holds gives about
        // the same number at any size; a fifth more or less than at 64 is let through.
        const auto ink = [&](int size) {
            const Letter letter = letters.Draw(character, size, FONT_NORMAL);
            EXPECT_LE(letter.left + letter.width, letters.Width(character) * size / Letters::CELL + 2) << size;
            return std::accumulate(letter.alpha.begin(), letter.alpha.end(), 0.0) / (size * size);
        };
        for (int size = 16; size < 64; ++size) EXPECT_NEAR(ink(size) / ink(64), 1, 0.2) << size;
    }
}

TEST(Fonts, DamagedFacesAreLeftOut) {
    const TemporaryFolder folder;
    const std::string path = folder.path + "/opentype/mplus";
    std::filesystem::create_directories(path);
    std::ofstream(path + "/Mplus2-SemiBold.otf") << "no face at all";
    std::vector<std::string> lines;
    // Refers to lines, so the former sink must be back before they go.
    const LogSink before = SetLogSink([&](std::string_view line) { lines.emplace_back(line); });
    RecordingGpu gpu;
    const std::unique_ptr<Fonts> fonts = CreateFonts(gpu, folder.path);
    for (const int size : {8, 12, 16, 36}) {
        // Without a usable face, widths are still counted in cells: 1 for 都 and 0.5 for a.
        EXPECT_EQ(fonts->Measure(1, "都a", size, FONT_NORMAL), 1.5f * static_cast<float>(size));
        fonts->Draw(1, "都a", size, FONT_BOLD | FONT_ITALIC, 0, 0, 0xFF000000);
    }
    SetLogSink(before);
    EXPECT_EQ(CountQuads(gpu), 0u);
    EXPECT_GE(lines.size(), 2u);
}

}  // namespace
}  // namespace engine
