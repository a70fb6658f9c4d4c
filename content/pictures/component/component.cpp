// Windows, menus, notices and pointers of the screen kit.
#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/packer/package.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

using pack::FramesOf;
using pack::Joined;
using pack::Sample;
using pack::Sheet;

// The code reads a row's colour in the middle of the bar's left end, and the colours of text from frame 3.
void PaintWindows(pack::Package& package) {
    // Painters here name their image by index and text, add pictures to that sheet, and then name
    // sets made from the pieces they got back.
    Sheet& sheet = package.Image(0, "Windows");
    constexpr int SIDE = 128, TITLE_END = 36, ROW_END = 6;
    // The same cut serves all four rows of Window and Box: six pixels at either end stay as drawn,
    // and what lies between is the middle part.
    const auto row = [&](const Picture& bar) { return ThreeParts(sheet.Add(bar), ROW_END); };
    const pack::Piece window = sheet.Add(Framed(Frame::Window, SIDE, SIDE));
    const pack::Piece title = sheet.Add(TitleBar(SIDE, 20, TITLE_END));
    package.Set("Window", {Joined(NineParts(window, 16), ThreeParts(title, TITLE_END)),
                           row(Key(76, 16, Tone::Gold)),
                           row(Key(76, 16, Tone::Gold, Press::Down)),
                           {Sample(sheet, White), Sample(sheet, WoodDeep), Sample(sheet, RedDeep)}});
    package.Set("Box", {NineParts(sheet.Add(Framed(Frame::Card, 106, 106)), 5),
                        row(Highlight(76, 16, false)),
                        row(Highlight(76, 16, true)),
                        {Sample(sheet, Ink), Sample(sheet, RedDeep)}});

    // TALK is both the side of the balloon and the base of the tail positions below, so a new size
    // moves the right and lower tails with it.
    constexpr int TALK = 80, CORNER = 6;
    pack::Frame talk = NineParts(sheet.Add(Bubble(TALK, TALK, 5)), 8);
    // The index is int(way), so the order must stay that of Way: the top edge, the right edge at x
    // = 79, the bottom edge at y = 79, the left edge.
    constexpr Point TAILS[] = {{CORNER, 0}, {TALK - 1, CORNER}, {CORNER, TALK - 1}, {0, CORNER}};
    // The tails go into the same frame as the balloon's parts and come after them, in the order of
    // WAYS.
    for (Way way : WAYS) talk.push_back(sheet.Add(BubbleTail(way)).Moved(TAILS[int(way)]));
    package.Set("Talk", {talk});

    // The bubble moves three pixels right to make room for its tail. The left end below is
    // therefore 9 wide, three for the tail and six for the bubble, against 6 on the right.
    const Picture aside = Over(Moved(Bubble(76, 18), {3, 0}), BubbleTail(Way::Left), {3, 5});
    package.Set("SideFukidashi", {ThreeParts(sheet.Add(aside), 9, 6)});

    pack::Frames scroll;
    // Cuts a bar into two ends of two pixels and the h - 4 rows between them. Each part becomes a
    // frame of its own, so the track fills frames 0 to 2, the blue bar 3 to 5 and the yellow bar 6
    // to 8.
    const auto add_upright = [&](const Picture& bar) {  // top, bottom, middle
        const pack::Piece whole = sheet.Add(bar);
        const int w = bar.Width(), h = bar.Height();
        for (const pack::Frame& part :
             pack::OneByOne({whole.Part({0, 0, w, 2}), whole.Part({0, h - 2, w, 2}), whole.Part({0, 2, w, h - 4})}))
            scroll.push_back(part);
    };
    Picture track(3, 68);
    Bevel(track, track.Area(), Wood, Sand, Earth, 0);
    add_upright(track);
    for (const Ramp& ramp : {ramp::blue, ramp::yellow})
        add_upright(Embossed(Picture(3, 66, {}, Ink), ramp).WithOrigin({}));
    package.Set("Scroll", scroll);
}

// Light words stand on an entry, dark ones on the chosen entry.
void PaintMenus(pack::Package& package) {
    Sheet& sheet = package.Image(1, "Menus");
    pack::Frames menu;
    // Frames 0 and 1 are the low entry in indigo and gold, 2 and 3 the same pair three pixels
    // taller. The text colours follow as frame 4.
    for (int height : {26, 29})
        for (Tone tone : {Tone::Indigo, Tone::Gold}) menu.push_back(ThreeParts(sheet.Add(Key(76, height, tone)), 7));
    menu.push_back({Sample(sheet, Ink), Sample(sheet, RedDark), Sample(sheet, Vermilion)});
    package.Set("Menu", menu);

    std::vector<Picture> large;
    for (Tone tone : {Tone::Indigo, Tone::Red, Tone::Green, Tone::Wood})
        large.push_back(Key(50, 50, tone, Press::Up, 5));
    package.Set("PopupBtn", FramesOf(sheet, large));

    // One drawing serves both buttons: the second is the same piece moved by 80, which leaves a
    // gap of four pixels after a width of 76.
    const pack::Piece command = sheet.Add(Key(76, 25, Tone::Gold));
    package.Set("BillingCommand", {Joined(ThreeParts(command, 7), ThreeParts(command.Moved({80, 0}), 7))});
    package.Set("InfoBar", {ThreeParts(sheet.Add(LacquerBar(76, 18)), 6)});

    // Drawn at 0.6. The rising arrow and the speaker stand in the wide right end; the rising scroll has its words lower.
    constexpr int WIDTH = 76, LEFT = 14, RIGHT = 57, SPEAKER = 41;
    // Frames 2 to 9 stay empty; they hold the numbers 10 and 11 in place for the taller scrolls.
    pack::Frames scrolls(12);
    int look = 0;
    for (const Ramp& mount : {ramp::purple, ramp::red}) {
        scrolls[look] = ThreeParts(sheet.Add(Handscroll(WIDTH, 34, mount, SPEAKER)), LEFT, RIGHT);
        // Purple gives frames 0 and 10, red 1 and 11. The step of look belongs in this second
        // statement, after both have used it. Of the 76 pixels, 14 and 57 are ends, so five are
        // left for the middle.
        scrolls[10 + look++] = ThreeParts(sheet.Add(Handscroll(WIDTH, 39, mount, SPEAKER)), LEFT, RIGHT);
    }
    package.Set("PopupMsg", scrolls);
}

// A finger taps beside its target from the lower right, and a small ring runs out from there. Drawn at two thirds.
pack::Frames TouchGuide(Sheet& sheet) {
    // One entry for each of the twenty frames, in pixels from the target. TOUCH is the index of
    // the first 0, so the two must be changed together.
    constexpr int AWAY[] = {9, 9, 8, 6, 3, 0, 0, 0, 0, 0, 2, 4, 6, 7, 8, 9, 9, 9, 9, 9}, TOUCH = 5;
    pack::Frames frames;
    for (int away : AWAY) {
        // The size is made an int before the subtraction; unsigned, the five frames before the
        // touch would wrap to huge numbers instead of going below zero.
        const int since = int(frames.size()) - TOUCH;
        // Stays an empty piece outside frames 5 to 11, so the finger is the second piece in all
        // frames. Within them the radius grows from 4 to 10, and the line thins from the fifth
        // ring on.
        pack::Piece ring;
        if (since >= 0 && since < 7)
            ring = sheet.Add(Ring(4 + since, since < 4 ? 2 : 1, GoldPale).Padded(1).Outlined(Vermilion));
        // Half as far aside as down, in whole pixels: 9 gives {4, 9} and 3 gives {1, 3}. The
        // pressed finger is drawn just where the distance is 0.
        frames.push_back({ring, sheet.Add(LargeFinger(away == 0)).Moved({away / 2, away})});
    }
    return frames;
}

void PaintPointers(pack::Package& package) {
    Sheet& sheet = package.Image(2, "Pointers");
    package.Set("Finger", FramesOf(sheet, {Finger(Way::Up), Finger(Way::Right), Finger(Way::Down), Finger(Way::Left)}));
    package.Set("Push", FramesOf(sheet, MoreMark()));
    package.Set("TouchGuide", TouchGuide(sheet));
}

void PaintGet(pack::Package& package) {
    // Both languages go through the same box of 28 by 13, so that the Japanese word fits the frame
    // cut for the English one.
    const auto boxed = [](const Picture& word) { return Boxed(word.Trimmed(), 28, 13); };
    package.Set("Get", FramesOf(package.Image(4, "Get"), {boxed(Lettered("GET!", DigitSize::Short, LOSS_DIGITS))}));
    Sheet japanese(0);
    // Called to place the word on the sheet; the frames it returns are dropped, since Translate is
    // given the image alone.
    FramesOf(japanese, {boxed(Headline("入手", 11, LOSS_DIGITS))});
    package.Translate("Get", "Japanese.lproj", japanese.Render());
}

void PaintGoodNews(pack::Package& package) {
    Sheet& sheet = package.Image(3, "GoodNews");
    // One shape in seven colourings: the tones 5, 4 and 3 are exchanged for the three characters
    // of each string in turn, and the first string leaves them as they are.
    std::vector<Picture> confetti;
    for (const char* const tones : {"543", "098", "jih", "$ts", "DCB", "zyx", "WWS"})
        confetti.push_back(Picture::Typed(".554\n5443\n443.").Recoloured("543", tones));
    package.Set("Confetti", FramesOf(sheet, confetti));

    Picture room(76, 81, {}, WoodDeep);
    // Two pixels smaller each way than the room and set in by one, which leaves an even border of
    // WoodDeep.
    room.Draw(GoldScreen(74, 79, 26), {1, 1});
    package.Set("NoticeBg", FramesOf(sheet, {room}));
    package.Set("NoticeEffect", FramesOf(sheet, Burst(18, 4, Coral)));
    // Eleven equal frames with the paw down, then a twelfth with it up.
    std::vector<Picture> cat(11, BeckoningCat(false));
    cat.push_back(BeckoningCat(true));
    package.Set("Chara1", FramesOf(sheet, cat));
    // The origin lies in the middle of the width, just below the middle of the height. The shadow
    // goes in as a bitmap because it is faint, at 96 of 255.
    Picture shadow(16, 5, {8, 3});
    shadow.Ellipse(shadow.Area(), JadeDark);
    package.Set("CharaShadow", {{sheet.Add(pack::Bitmap(shadow, 96))}});
}

}  // namespace

void Paint(pack::Package& package) {
    PaintWindows(package);
    PaintMenus(package);
    PaintPointers(package);
    PaintGoodNews(package);
    PaintGet(package);
}

}  // namespace art::content
