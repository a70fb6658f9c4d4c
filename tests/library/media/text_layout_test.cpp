#include "library/media/text_layout.h"

#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/text_format.h"
#include "library/media/resource_manager.h"
#include "library/media/seb_data.h"
#include "library/types/text.h"
#include "tests/library/graphics/drawn.h"
#include "tests/library/language/language_scope.h"

namespace library {
namespace {

using testing::ElementsAre;
using testing::Field;
using Block = TextLayout::TextBlock;

// A block as a line of text: 12,16 "word".
std::string Describe(const Block& block) {
    // Cuts after one decimal and does not round: 12.000000 becomes 12.0, and 11.96 would become
    // 11.9.
    const auto number = [](float value) {
        return std::to_string(value).substr(0, std::to_string(value).find('.') + 2);
    };
    std::string text = number(block.x) + "," + number(block.y) + " ";
    if (block.kind == Block::Kind::Text) return text + block.text;
    return text + (block.kind == Block::Kind::Button ? "button" : "picture") + " " + number(block.width);
}

std::vector<std::string> Describe(const TextLayout& layout) {
    std::vector<std::string> blocks;
    for (const Block& block : layout.GetTextBlocks()) blocks.push_back(Describe(block));
    return blocks;
}

class TextLayoutTest : public testing::Test {
protected:
    // The cache and the pictographs are static, so one test would otherwise see what another has
    // left there.
    TextLayoutTest() { TextLayout::ClearCache(); }
    ~TextLayoutTest() override { TextLayout::ClearPictographs(); }

    // A size of -1 sets no limit. Anchors add a side and a height: 1, 2, 4 for left, centre, right
    // and 16, 32, 64 for top, middle, bottom, so 17 is the upper left. SetText comes last, when
    // the other settings are in place.
    static TextLayout Make(std::string_view text, float width = -1, float height = -1, int anchor = 17,
                           bool autoScale = false) {
        TextLayout layout(autoScale, false);
        layout.SetSize(width, height);
        layout.SetAnchor(anchor);
        layout.SetLineSpace(4);
        layout.SetText(text);
        return layout;
    }
    static std::vector<std::string> Lay(std::string_view text, float width = -1, float height = -1, int anchor = 17) {
        return Describe(Make(text, width, height, anchor));
    }

    engine::TestHost host{320, 240};
};

// --- Markup ----------------------------------------------------------------------------------------------------

TEST_F(TextLayoutTest, WhatIsNoTagIsText) {
    // Both <br> and a newline end a line, and so does \r\n, as one break. Tags in capitals, as in
    // the next check, stay text.
    EXPECT_THAT(Lay("a<br>b\nc"), ElementsAre("0.0,0.0 a", "0.0,16.0 b", "0.0,32.0 c"));
    EXPECT_THAT(Lay("a<BR>b</po>1<2"), ElementsAre("0.0,0.0 a<BR>b</po>1<2"));
    EXPECT_THAT(Lay("a<" + std::string(40, 'x') + ">"), ElementsAre("0.0,0.0 a" + std::string(40, 'x') + ">"));
    EXPECT_THAT(Lay(""), ElementsAre());
    EXPECT_THAT(Lay("a\r\nb"), ElementsAre("0.0,0.0 a", "0.0,16.0 b"));
}

TEST_F(TextLayoutTest, TagsChangeTheLook) {
    // Each tag begins a new block, so the nine letters give nine blocks. A colour may be
    // hexadecimal or three decimal numbers; one that cannot be read gives the default black.
    const TextLayout layout =
        Make("a<co=ff0000>b</co>c<co=0,255,0>d<co=zz>e</co><st=1>f</st><bl=10>g</bl><bo=0000ff>h</bo>i");
    const auto& blocks = layout.GetTextBlocks();
    ASSERT_EQ(blocks.size(), 9u);
    EXPECT_EQ(blocks[1].color, 0xFFFF0000);
    EXPECT_EQ(blocks[2].color, 0xFF000000);
    EXPECT_EQ(blocks[3].color, 0xFF00FF00);
    EXPECT_EQ(blocks[4].color, 0xFF000000);
    EXPECT_EQ(blocks[5].font.GetStyle(), Font::STYLE_BOLD);
    EXPECT_EQ(blocks[6].blink, 10);
    EXPECT_TRUE(blocks[7].isBold);
    EXPECT_EQ(blocks[7].borderColor, 0xFF0000FF);
    EXPECT_FALSE(blocks[8].isBold);
    EXPECT_EQ(blocks[8].blink, 0);
    EXPECT_EQ(blocks[8].font.GetStyle(), Font::STYLE_PLAIN);
}

TEST_F(TextLayoutTest, ALineIsAsHighAsItsLargestLetters) {
    // The smaller letters are centred on the line: (24 - 12) / 2 = 6. The next line starts at 24 +
    // 4 = 28.
    EXPECT_THAT(Lay("a<si=24>b</si>c\nd"), ElementsAre("0.0,6.0 a", "6.0,0.0 b", "18.0,6.0 c", "0.0,28.0 d"));
}

TEST_F(TextLayoutTest, NoTagMakesALayoutFail) {
    engine::Gui& gui = host.host.gui;
    gui.Begin(320, 240);
    Graphics g;
    g.ResetRender();
    // There is nothing to compare: the test passes if neither layout nor drawing throws or hangs.
    // The sizes 0 and 5 leave less room than one letter needs.
    for (const char* text : {"<pic=>a", "<pic=,x,y,z>a", "<btn=>a", "<btn=x,,,,,,>a", "<si=-1>a", "<si=999999999999>a",
                             "<st=9>a", "<st=-1>a", "<co=,>a", "<bl=-5>a", "<bo=>a", "<po=>a", "<ff><ff>", "<ff>a", "<",
                             "<>", "<=>", "<<<>>>", "\xFF\xFE<co=\xFF>"}) {
        for (const float size : {-1.0f, 0.0f, 5.0f, 100.0f}) {
            TextLayout layout = Make(text, size, size);
            layout.Flush();
            layout.Draw(g, 0, 0);
            layout.AdjustSize();
        }
    }
    // Sizes are capped at 200.
    EXPECT_EQ(Make("<si=999999>a").GetTextBlocks()[0].font.GetHeight(), 200);
}

TEST_F(TextLayoutTest, APlayersNameIsPlain) {
    // The name is put in after the tags have been read, so tags inside it are shown as letters and
    // change no colour.
    TextLayout::SetReplaceWord("<name>", "<co=ff0000>京<pic=,x>");
    const TextLayout layout = Make("<name>へ<co=00ff00>ようこそ" + std::string(40, 'x') + "</co>");
    EXPECT_EQ(layout.GetTextBlocks()[0].text, "<co=ff0000>京<pic=,x>へ");
    EXPECT_EQ(layout.GetTextBlocks()[0].color, 0xFF000000);
    TextLayout::SetReplaceWord("<name>", "都");
    EXPECT_THAT(Lay("<name>へ"), ElementsAre("0.0,0.0 都へ"));
    // The words are static; an empty one undoes this for the tests that follow.
    TextLayout::SetReplaceWord("<name>", "");
}

TEST(TextLayoutTexts, TagsAreTakenOut) {
    const std::string text = "<po=cm>a<co=255,0,0>b</co><si=12>c</si><pic=get,-1>d<br>e<btn=1>f<co=>g<x>";
    // Takes out tags with a readable value and line breaks, but leaves buttons, a colour without a
    // value and unknown tags as they stand.
    EXPECT_EQ(TextLayout::RemoveTag(text), "abcde<btn=1>f<co=>g<x>");
    EXPECT_EQ(TextLayout::RemoveColorTag(text), "<po=cm>ab<si=12>c</si><pic=get,-1>d<br>e<btn=1>f<co=>g<x>");
    EXPECT_EQ(TextLayout::RemovePositionTag("<po=cm>a</po><po>"), "a<po>");
}

// --- Lines -----------------------------------------------------------------------------------------------------

TEST_F(TextLayoutTest, JapaneseBreaksAnywhere) {
    // 36 pixels hold three letters. Without the text format the full stop wraps like a letter;
    // with it, it hangs over the edge and is not counted in the width.
    EXPECT_THAT(Lay("都の名。前", 36), ElementsAre("0.0,0.0 都の名", "0.0,16.0 。前"));
    TextLayout hanging(false, false);
    hanging.SetSize(36, -1);
    hanging.SetLineSpace(4);
    hanging.SetTextFormat(true);
    hanging.SetText("都の名。前");
    EXPECT_THAT(Describe(hanging), ElementsAre("0.0,0.0 都の名。", "0.0,16.0 前"));
    EXPECT_EQ(hanging.GetTextWidth(), 36);
    hanging.SetMultiLine(false);
    hanging.SetText("都の名前");
    EXPECT_EQ(hanging.GetTextWidth(), 48);
}

TEST_F(TextLayoutTest, EnglishKeepsWords) {
    const LanguageScope english(Language::ENGLISH);
    EXPECT_THAT(Lay("the old town", 54), ElementsAre("0.0,0.0 the old ", "0.0,16.0 town"));
    EXPECT_THAT(Lay("the town", 24), ElementsAre("0.0,0.0 the ", "0.0,16.0 town"));
    // A tag inside a word is no place to break: "then" needs 24 after the 12 of "a ", more than
    // 30, so both of its blocks move down together.
    EXPECT_THAT(Lay("a the<co=ff0000>n</co> b", 30),
                ElementsAre("0.0,0.0 a ", "0.0,16.0 the", "18.0,16.0 n", "24.0,16.0  ", "0.0,32.0 b"));
    // The space at the line's end is not counted when aligning: "the old" is 42 wide, and 54 - 42
    // = 12.
    EXPECT_THAT(Lay("the old town", 54, -1, 4), ElementsAre("12.0,0.0 the old ", "30.0,16.0 town"));
    // The first word has no room: from there on the text breaks anywhere.
    EXPECT_THAT(Lay("longest of all", 30), ElementsAre("0.0,0.0 longe", "0.0,16.0 st of", "0.0,32.0 all"));
    // A long word later on begins a line of its own, without an empty one before it.
    EXPECT_THAT(Lay("a longest b", 30), ElementsAre("0.0,0.0 a ", "0.0,16.0 longe", "0.0,32.0 st b"));
    // The first word fills the line exactly, so the space after it is dropped and does not begin
    // the next line.
    EXPECT_THAT(Lay("aaaaa longest", 30), ElementsAre("0.0,0.0 aaaaa", "0.0,16.0 longe", "0.0,32.0 st"));
}

// At some scales a letter is no whole number of pixels wide.
TEST_F(TextLayoutTest, ABoxOfTheTextsOwnWidthHoldsIt) {
    for (const float scale : {100.0f, 130.0f, 170.0f, 225.0f, 290.0f}) {
        for (int letters = 1; letters < 60; ++letters) {
            const std::string text(static_cast<std::size_t>(letters), 'a');
            TextLayout layout(false, false);
            layout.SetGraphicsScale(scale);
            // The box is exactly as wide as the text measures. If layout and measuring summed up
            // fractions differently, the last letter would wrap and there would be two blocks.
            layout.SetSize(Font().MeasureF(text, scale), TextLayout::NO_LIMIT);
            layout.SetText(text);
            ASSERT_EQ(layout.GetTextBlocks().size(), 1u) << letters << " letters at " << scale;
        }
    }
}

TEST_F(TextLayoutTest, MarksStayWithTheirLetter) {
    // The combining mark takes no width of its own, so it still fits after two letters of 12 and
    // is not torn from the one before it.
    EXPECT_THAT(Lay("かか\u3099か", 24), ElementsAre("0.0,0.0 かか\u3099", "0.0,16.0 か"));
}

TEST_F(TextLayoutTest, AnchorsAlignLinesAndText) {
    // Two lines are 12 + 4 + 12 = 28 high: at the bottom of 60 they start at 32, in the middle at
    // 16.
    EXPECT_THAT(Lay("aa\nb", 60, 60, 4 | 64), ElementsAre("48.0,32.0 aa", "54.0,48.0 b"));
    EXPECT_THAT(Lay("aa\nb", 60, 60, 2 | 32), ElementsAre("24.0,16.0 aa", "27.0,32.0 b"));
    // Without a box the anchor refers to the origin itself, so the text lies around it or before
    // it, at negative places.
    EXPECT_THAT(Lay("aa\nb", -1, -1, 2 | 32), ElementsAre("-6.0,-14.0 aa", "-3.0,2.0 b"));
    EXPECT_THAT(Lay("aa\nb", -1, -1, 4 | 64), ElementsAre("-12.0,-28.0 aa", "-6.0,-12.0 b"));
    EXPECT_THAT(Lay("a\nb", 60, 20, 1 | 32), ElementsAre("0.0,0.0 a", "0.0,16.0 b"));  // too high for its box
    // A position tag overrides the layout's anchor. With r alone, in the next check, it moves its
    // own line and leaves the height as it was.
    EXPECT_THAT(Lay("<po=rb>a", 60, 60), ElementsAre("54.0,48.0 a"));
    EXPECT_THAT(Lay("a\n<po=r>b", 60, 60), ElementsAre("0.0,0.0 a", "54.0,0.0 b"));
}

TEST_F(TextLayoutTest, PagesBeginOnALineOfTheirOwn) {
    // 44 holds three lines, 3 * 16 - 4, so a page is 48 high and b starts there, although the
    // first page has one line.
    EXPECT_THAT(Lay("a<ff>b", 60, 44), ElementsAre("0.0,0.0 a", "0.0,48.0 b"));
    EXPECT_THAT(Lay("a\nb\nc\n<FF>\nd", 60, 44), ElementsAre("0.0,0.0 a", "0.0,16.0 b", "0.0,32.0 c", "0.0,48.0 d"));
    EXPECT_THAT(Lay("a<ff>b", 60, 5), ElementsAre("0.0,0.0 a", "0.0,32.0 b"));
}

TEST_F(TextLayoutTest, ShrinksUntilItFits) {
    // At 9 four letters fit across, but two lines need 9 + 4 + 9 = 22; at 8 they need 20, which
    // fits.
    const TextLayout tall = Make("都の名前です", 36, 20, 17, true);
    EXPECT_EQ(tall.GetRenderingFontSize(), 8);
    EXPECT_EQ(tall.GetRenderingRequestFontSize(), 12);
    EXPECT_LE(tall.GetHeight(), 21);
    const TextLayout hopeless = Make("a\nb\nc\nd\ne", 36, 5, 17, true);
    // Even at size 1, where shrinking ends, five lines with four spaces need 5 + 16 = 21, more
    // than the box has.
    EXPECT_EQ(hopeless.GetRenderingFontSize(), 1);
    EXPECT_EQ(hopeless.GetRenderingHeight(), 21);
    EXPECT_EQ(TextLayout::StringWidthF(Font(), std::string(200, 'a')), 1000);
}

TEST_F(TextLayoutTest, SizesOfTheText) {
    TextLayout layout = Make("都の名\n前", 100, 50);
    EXPECT_EQ(layout.GetHeight(), 28);
    EXPECT_EQ(layout.GetLineStep(), 16);
    EXPECT_EQ(layout.GetTextWidth(), 36);
    layout.AdjustSize();
    // The height is cut to whole lines: 50 holds three, which take 44.
    EXPECT_EQ(layout.GetRenderingHeight(), 44);
    layout.SetText("");
    EXPECT_EQ(layout.GetHeight(), 0);
    EXPECT_EQ(layout.GetTextWidth(), 0);
    EXPECT_EQ(layout.GetRenderingFontSize(), -1);
    EXPECT_EQ(layout.GetLineHeight(), 12);
}

TEST_F(TextLayoutTest, LocalisedOnlyWhenAsked) {
    const LanguageScope english(Language::ENGLISH);
    EXPECT_EQ(Make("a").GetRenderingFontSize(), 12);
    // The second argument asks for localising: in English 12 is drawn as 10, while GetFont still
    // answers the size that was set.
    TextLayout layout(false, true);
    layout.SetText("a");
    EXPECT_EQ(layout.GetRenderingFontSize(), 10);
    EXPECT_EQ(layout.GetFont().GetHeight(), 12);
}

TEST_F(TextLayoutTest, AWidthDoesNotDependOnWhatWasMeasuredBefore) {
    const LanguageScope english(Language::ENGLISH);
    const TextFormat ten("10");
    const float formatted = TextLayout::StringWidthF(&ten, Font(), "town");
    const float plain = TextLayout::StringWidthF(Font(), "town");  // 12 pixels, localised to 10
    EXPECT_EQ(plain, 20);
    // The same widths are measured again in the other order. A cache that mixed up the two calls
    // would answer with whichever came first.
    TextLayout::ClearCache();
    EXPECT_EQ(TextLayout::StringWidthF(Font(), "town"), plain);
    EXPECT_EQ(TextLayout::StringWidthF(&ten, Font(), "town"), formatted);
}

// --- Typing ----------------------------------------------------------------------------------------------------

class TypingTest : public TextLayoutTest {
protected:
    // Moves the clock and the frame number on together. The layout notices neither until Frame is
    // called.
    void Pass(int milliseconds) {
        host.clock.AdvanceFrame(milliseconds);
        ++host.host.frame;
    }
    // Counts the letters of one drawing. Draw by itself does not type on, so this may be called
    // between steps without changing them; the record is emptied first to leave out earlier
    // drawings.
    int Typed(TextLayout& layout) {
        host.host.gui.Begin(320, 240);
        host.fonts.texts.clear();
        Graphics g;
        g.ResetRender();
        layout.Draw(g, 0, 0);
        int letters = 0;
        for (const engine::DrawnText& text : host.fonts.texts) letters += Length(text.text);
        return letters;
    }
};

TEST_F(TypingTest, TheTypedWidthBeginsAtNothing) {
    TextLayout layout(false, false);
    layout.SetSize(100, -1);
    layout.SetAnchor(Graphics::ANCHOR_CENTER);
    layout.SetText("都");
    EXPECT_GT(layout.GetTextBlocks()[0].x, 0);
    // StringWidth measures what has been typed so far, not the place of the block, which the
    // centring has already moved to the right.
    EXPECT_EQ(layout.StringWidth(), 0);
    layout.Flush();
    EXPECT_EQ(layout.StringWidth(), layout.GetTextWidth());
}

TEST_F(TypingTest, FollowsTheClock) {
    TextLayout layout = Make("都の名前は みやこ。よいところ");
    EXPECT_EQ(Typed(layout), 0);
    layout.Frame();
    EXPECT_EQ(Typed(layout), 1);
    Pass(500);
    layout.Frame();
    // The first Frame shows one letter, then each 50 milliseconds add one: 1 + 500 / 50 = 11. Ten
    // wide letters and a space make 126 pixels.
    EXPECT_EQ(Typed(layout), 11);
    EXPECT_EQ(layout.StringWidth(), 126);
    layout.Frame();  // again in the same frame
    EXPECT_EQ(Typed(layout), 12);
    EXPECT_FALSE(layout.IsEnd());
    layout.Flush();
    EXPECT_TRUE(layout.IsEnd());
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
    layout.Reset();
    EXPECT_EQ(Typed(layout), 0);
}

TEST_F(TypingTest, GoesOnWhenTheClockIsSetBack) {
    TextLayout layout = Make("都の名前は みやこ。よいところ");
    layout.Frame();
    Pass(500);
    layout.Frame();
    layout.Frame();
    EXPECT_EQ(Typed(layout), 12);
    // An hour back, a normal step, then a smaller step back: each time exactly one letter follows,
    // so the typing neither stops nor jumps.
    for (const int milliseconds : {-3'600'000, 50, -300}) {
        const int before = Typed(layout);
        Pass(milliseconds);
        layout.Frame();
        EXPECT_EQ(Typed(layout), before + 1) << milliseconds;
    }
}

TEST_F(TypingTest, RunsForHours) {
    TextLayout layout = Make("ab\ncd");
    layout.SetSpeed(1500);
    layout.Frame();
    EXPECT_EQ(layout.GetNextHeight(), 12);
    // Time and speed multiply to 4,500,000,000 here, more than 32 bits can hold.
    Pass(3'000'000);
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
    EXPECT_EQ(layout.GetNextHeight(), 28);
    const LanguageScope english(Language::ENGLISH);
    layout.SetSpeed(1000);
    EXPECT_EQ(layout.GetSpeed(), 1500);
}

TEST_F(TypingTest, Blinks) {
    TextLayout layout = Make("a<bl=2>b</bl>");
    layout.Flush();
    std::string seen;
    for (int i = 0; i < 6; ++i) {
        seen += std::to_string(Typed(layout));
        Pass(50);
        layout.Frame();
    }
    // The letter a is in each drawing; b is shown for two frames and hidden for two, which is what
    // a blink of 2 means.
    EXPECT_EQ(seen, "221122");
}

TEST_F(TypingTest, OnlyWhatLiesInTheBoxIsDrawn) {
    TextLayout layout = Make("a\nb\nc\nd", 50, 30);
    layout.Flush();
    EXPECT_EQ(Typed(layout), 2);
    Graphics g;
    g.ResetRender();
    host.fonts.texts.clear();
    // The last argument scrolls by 32: the lines at 32 and 48 are drawn in place of those at 0 and
    // 16.
    layout.Draw(g, 10, 10, 32);
    ASSERT_EQ(host.fonts.texts.size(), 2u);
    EXPECT_EQ(host.fonts.texts[0].text, "c");
    EXPECT_EQ(host.fonts.texts[0].y, 0);
}

// --- Pictographs -------------------------------------------------------------------------------------------------

MATCHER_P4(Covers, left, top, right, bottom, "") {
    return IsNear(arg, RectangleF(float(left), float(top), float(right), float(bottom)));
}

// Registers a picture named coin with two frames, at u 0 and 20, so a drawn figure's u tells the
// frame. Its sprite is 10 by 8, set off by 1, 2 and with a margin of 1 it takes up 10 + 2 = 12
// pixels in a line.
class PictographTest : public TypingTest {
protected:
    PictographTest() {
        Graphics::SetImageExpand(0);
        package_->img.push_back(Image::CreateImage(64, 64, Image::Format::ARGB32, Image::Filter::Point));
        package_->img.back()->SetAlphaType(Image::ALPHATYPE_OPAQUE);
        const auto piece = [](int32_t frame, int32_t u) {
            return Sprite{.FrameNo = frame, .TexId = 0, .U = u, .W = 10, .H = 8, .X = 1, .Y = 2};
        };
        const std::vector<std::vector<Sprite>> layers = {{piece(0, 0), piece(1, 20)}};
        const auto seb = std::make_shared<Seb>(SebData::Read(SebData::Write({2, layers, {}})));
        seb->Resource = package_;
        TextLayout::AddPictograph({.Key = "coin", .Seb = seb, .Margin = 1});
    }

    std::vector<RectangleF> Draw(TextLayout& layout) {
        // The text is typed to its end first, since a picture not yet reached would not be drawn.
        layout.Flush();
        host.host.gui.Begin(320, 240);
        Graphics g;
        g.ResetRender();
        Graphics::SetImageExpand(0);
        host.gpu.calls.clear();
        layout.Draw(g, 100, 100);
        std::vector<RectangleF> areas;
        for (const DrawnFigure& figure : FiguresOf(host.gpu)) areas.push_back(figure.area);
        return areas;
    }

    std::shared_ptr<ResourceManager> package_ = ResourceManager::Create();
};

TEST_F(PictographTest, StandsBetweenWordsAndGrowsWithThem) {
    EXPECT_THAT(Lay("a<pic=coin>b"), ElementsAre("0.0,0.0 a", "6.0,0.0 picture 12.0", "18.0,0.0 b"));
    EXPECT_THAT(Lay("<pic=coin,0,,5>b"), ElementsAre("0.0,0.0 picture 17.0", "17.0,0.0 b"));
    // At twice the letter size the picture doubles too, to 24. Values that are no numbers are
    // passed over.
    EXPECT_THAT(Lay("<si=24><pic=coin,x,x,x,x>b"), ElementsAre("0.0,0.0 picture 24.0", "24.0,0.0 b"));
    // An unknown picture takes no room, and the text goes on after it.
    EXPECT_THAT(Lay("<pic=gem>b<btn=1>"), ElementsAre("0.0,0.0 picture 0.0", "0.0,0.0 b", "6.0,0.0 button 14.0"));

    TextLayout layout = Make("a<pic=coin>b");
    // The letter a takes 6 and the sprite's offset is 1, 2, so the 10 by 8 picture begins at 100 +
    // 6 + 1 = 107 and 102.
    EXPECT_THAT(Draw(layout), ElementsAre(Covers(107, 102, 117, 110)));
    layout.SetFontSize(24);
    layout.SetText("<pic=coin,0,1,2,3>");
    // The offsets from the tag are added to the sprite's and doubled with the letters: 100 + 2 *
    // (1 + 2) = 106 and 100 + 2 * (2 + 3) = 110.
    EXPECT_THAT(Draw(layout), ElementsAre(Covers(106, 110, 126, 126)));
    TextLayout::SetPictographVisible(false);
    EXPECT_THAT(Draw(layout).size(), 1u);  // a new paint shows them again
}

TEST_F(PictographTest, IsAnimatedByTheDrawsOfItsText) {
    TextLayout layout = Make("<pic=coin,∞,2>");
    std::string frames;
    for (int i = 0; i < 6; ++i) {
        Draw(layout);
        // Frame 1 begins at 20 / 64, about 0.31, so 0.1 parts the two. No time passes between the
        // draws: two draws per frame come from the draws alone.
        frames += FiguresOf(host.gpu).at(0).vertices[0].u < 0.1f ? '0' : '1';
    }
    EXPECT_EQ(frames, "001100");
}

TEST_F(PictographTest, IsOneStepOfTheTyping) {
    TextLayout layout = Make("ab<pic=coin>cd");
    layout.Frame();
    Pass(100);
    layout.Frame();
    // Three steps have been made, a, b and the picture, but Typed counts letters alone.
    EXPECT_EQ(Typed(layout), 2);
    Pass(50);
    layout.Frame();
    EXPECT_EQ(Typed(layout), 3);
    Pass(50);
    layout.Frame();
    EXPECT_TRUE(layout.IsEnd());
}

// --- The static calls ----------------------------------------------------------------------------------------------

TEST_F(TypingTest, TextsDrawnAtOnceAreShownWhole) {
    host.host.gui.Begin(320, 240);
    Graphics g;
    g.ResetRender();
    // Two letters of 12 fit across 30, so the text breaks at the tag; centred, they leave (30 -
    // 24) / 2 = 3 on the left.
    const RectF area = TextLayout::Draw(g, "都の<co=ff0000>名前", {10, 20, 30, 40}, Graphics::BLUE, 4, 18);
    EXPECT_EQ(area, RectF(3, 20, 24, 40));
    ASSERT_EQ(host.fonts.texts.size(), 2u);
    EXPECT_EQ(host.fonts.texts[0].argb, Graphics::BLUE);
    EXPECT_EQ(host.fonts.texts[1].y, 36);
    // Without a line space a text is one line, which shrinks to the box.
    EXPECT_EQ(TextLayout::Draw(g, "都の名前", {0, 0, 24, 40}, Graphics::BLUE, 0, 17).Width, 24);
}

}  // namespace
}  // namespace library
