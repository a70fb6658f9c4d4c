// The bars at the edges of the town, boxes, balloons and gauges.
#include "content/pictures/com/com.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"

namespace art::content {
namespace {

using pack::FramesOf;
using pack::Sheet;

// The last three rows are counted up from y = 17, so they fall on 17, 18 and 19, the bottom of a
// picture 20 high. Whoever changes the height must move that start too. Rows 1 to 16 stay plain
// red for what PaintTopBar lays on them.
Picture Beam(int width) {
    Picture p(width, 20, {}, Red);
    p.Hline(0, 0, width, Coral);
    int y = 17;
    for (Colour line : {RedDark, GoldLight, Ink}) p.Hline(0, y++, width, line);
    return p;
}

// Year, month and week, each set four pixels below the top of its number.
std::vector<Picture> DateMarks(bool japanese) {
    // In the order of "YMW" below, since one index picks from both. The widest sign has ten
    // columns and is drawn from x = 1, which just fills a mark of 11.
    constexpr std::string_view KANJI[] = {R"(
.9.......
.99999999
9....9...
..999999.
..9..9...
..9..9...
999999999
.....9...
.....9...
)",
                                          R"(
..999999.
..9....9.
..999999.
..9....9.
..9....9.
..999999.
..9....9.
.9.....9.
9....999.
)",
                                          R"(
9..9999999
.9.9..9..9
...9.999.9
99.9..9..9
.9.9999999
.9.9.9.9.9
.9.9.999.9
.99......9
9..9999999
)"};
    std::vector<Picture> marks;
    for (int i = 0; i < 3; ++i) {
        // The size is the same for both languages, because the Japanese marks are shown through
        // the frames of the English ones.
        Picture mark(11, 9);
        if (japanese) mark.Draw(Picture::Typed(KANJI[i]), {1, 0});
        else mark.Draw(Lettered(std::string(1, "YMW"[i]), DigitSize::Short, {GoldLight, GoldLight, Clear}), {0, 1});
        // The shift comes before the enlargement and so counts in small pixels.
        marks.push_back(Enlarged(Moved(mark, {0, -3})));
    }
    return marks;
}

// Drawn at half size. The date is light on dark lacquer, the money is written in black on a slip of paper.
void PaintTopBar(pack::Package& package) {
    // All three pieces of the bar come from Beam, so their edge lines meet at the same rows. The
    // middle one is just four pixels wide.
    Picture left = Beam(142), right = Beam(98);
    DrawFrame(left, Frame::Well, {12, 1, 111, 17});
    Plate(right, {8, 1, 88, 16}, RedDeep, 2);
    // One pixel in from the plate on every side (8 + 1 = 9, 88 - 2 = 86, 16 - 2 = 14), which
    // leaves a rim of RedDeep round the paper.
    Bevel(right, {9, 2, 86, 14}, Sand, Paper, White, 1);
    right.Draw(Icon("money"), {1, 1});
    SetOn(package, "Topbar", "Topbar", Enlarged({left, Beam(4), right}));

    std::vector<Picture> badges;
    // The frame number is the numeric value of the season, so the order of the enum decides which
    // badge is shown. The origin is set after enlarging and counts in full pixels.
    for (int season = 0; season < 4; ++season)
        badges.push_back(Enlarged(SeasonBadge(Season(season))).WithOrigin({0, 1}));
    SetOn(package, "Season", "Season", badges);
    package.Set("Calender", FramesOf(package.Image("Calender"), DateMarks(false)));
    // A sheet of its own that is only rendered as a picture. FramesOf is called to fill it and its
    // result is dropped: the frames set above serve both languages, so number, order and size of
    // the marks must agree.
    Sheet japanese(0);
    FramesOf(japanese, DateMarks(true));
    package.Translate("Calender", "Japanese.lproj", japanese.Render());

    // The three plates begin above the picture at y = -4, so their upper corners are cut off and
    // the tag seems to come out of the bar. Each is one pixel narrower at the left, right and
    // bottom than the one before: -4 + 24 = 20, then 19, then 18.
    Picture tag(72, 20);  // hangs from the bar, at three quarters of its size
    Plate(tag, {0, -4, 72, 24}, Ink, 4);
    Plate(tag, {1, -4, 70, 23}, GoldDark, 3);
    Plate(tag, {2, -4, 68, 22}, JadeDeep, 2);
    package.Set("Pointbar", {ThreeParts(package.Image("Pointbar").Add(tag), 6)});
}

void PaintBottomBars(pack::Package& package) {
    package.Set("Btmbar", pack::OneByOne(ThreeParts(package.Image("Btmbar").Add(LacquerBar(136, 18)), 4)));
    // The weave starts at column 1 and row 3. That keeps three rows of lacquer above it and leaves
    // column 0 for the gold line, which runs over the same 16 rows.
    Picture end = LacquerBar(74, 19), items(46, 16);
    end.Fill({1, 3, 73, 16}, Brocade(Weave::Waves, TileDeep, WaterDeep));
    end.Vline(0, 3, 16, GoldLight);
    package.Set("Btminfobar",
                {{package.Image("Btminfobar").Add(LacquerBar(240, 19))}, {package.Image("BtminfobarParts").Add(end)}});
    // The key is 15 high in a picture of 16 and sits one row down, so that the chest can start a
    // pixel above it.
    items.Draw(Key(46, 15, Tone::Indigo), {0, 1});
    items.Draw(Icon("chest"), {2, 0});
    SetOn(package, "Itembox", "Itembox", {items});
}

void PaintBoxes(pack::Package& package) {
    // Two plates, one inside the other, give a rim one pixel wide. Rim and corners have to stay
    // within the 4 pixels that NineParts is given.
    Picture slot(72, 72);
    Plate(slot, slot.Area(), Sand, 3);
    Plate(slot, slot.Area().Inset(1), Paper, 2);
    package.Set("RoundBox", {NineParts(package.Image("RoundBox").Add(slot), 4)});
    package.Set("Foodwindow", {NineParts(package.Image("Foodwindow").Add(Framed(Frame::Board, 60, 60)), 6)});
    SetOn(package, "Wndbox", "Wndbox", {Framed(Frame::Card, 200, 41)});
    // Slot and highlight have the same size, so the second frame fits exactly over the first.
    SetOn(package, "IconBg", "IconBg", {Framed(Frame::Slot, 16, 16), Highlight(16, 16, false)});
    SetOn(package, "Grbar", "Grbar", {Highlight(52, 16, false), Highlight(52, 16, true)});

    Picture waiting = Plaque(86, 27, WaterDeep), pressed(90, 21);
    // Inset by 3 to keep the rim of the plaque free of the weave.
    waiting.Fill(waiting.Area().Inset(3), Brocade(Weave::Waves, WaterDeep, TileDark));
    SetOn(package, "LoadBox", "LoadBox", {Enlarged(waiting)});
    Plate(pressed, pressed.Area(), White, 3);
    // Both frames measure 90 by 21, so the box does not jump when one takes the place of the
    // other.
    SetOn(package, "Questbox", "Questbox", {Plaque(90, 21, Paper), pressed});

    const auto bar = [&](const char* name, const Picture& body) {
        package.Set(name, {ThreeParts(package.Image(name).Add(body), 6)});
    };
    bar("Menuprgbar", Plaque(76, 20, WaterDeep));
    bar("Getbar", Plaque(76, 16, Red));
    // Held by reference, because both balloons must land in the package's own sheet; a copy would
    // be thrown away with them.
    Sheet& balloons = package.Image("Resource");
    package.Set("Fukidashi2", {ThreeParts(balloons.Add(Bubble(68, 18)), 6)});
    package.Set("Fukidashi3", {ThreeParts(balloons.Add(Bubble(68, 20, 5, GoldDeep)), 6)});
}

void PaintGauges(pack::Package& package) {
    // The trough in three layers, then a frame for each filling.
    const auto gauge = [&](const char* set, const char* image, int height, int filling,
                           std::initializer_list<Ramp> ramps) {
        Sheet& sheet = package.Image(image);
        // Frame 0 is the trough, and the fillings follow from frame 1 in the order of the ramps. A
        // filling is lower than its trough: 6 in 8, 4 in 8 or 5 in 9.
        pack::Frames frames{ThreeParts(sheet.Add(Trough(36, height)), 2)};
        for (const Ramp& ramp : ramps) frames.push_back({sheet.Add(Filling(filling, ramp))});
        // A null name means that the caller still has to rearrange the frames and sets them
        // itself.
        if (set) package.Set(set, frames);
        return frames;
    };
    gauge("Gauge", "Gauge", 8, 6, {ramp::grass, ramp::sky, ramp::red});
    pack::Frames praise = gauge(nullptr, "EstimationGauge", 9, 5, {ramp::gold});
    // The trough comes again at the end, which gives trough, gold, trough.
    praise.push_back(praise[0]);
    package.Set("EstimationGague", praise);
    pack::Frames guest = gauge(nullptr, "PassBar", 8, 4, {ramp::pink, ramp::yellow});
    // Here the trough is doubled at the front, so the pink and yellow fillings move to frames 2
    // and 3.
    guest.insert(guest.begin(), pack::Frame(guest[0]));
    package.Set("PassBar", guest);
    gauge("Limitbar", "Limitbar", 8, 4, {ramp::red});
    gauge("Stamina", "Stamina", 8, 4, {ramp::grass});
    gauge("ChargeG00", "ChargeG00", 8, 4, {ramp::gold});
    // This gauge and the next add their pieces to the images of PassBar and EstimationGauge,
    // though they are sets of their own.
    gauge("InviteGauge", "PassBar", 8, 4, {ramp::pink});
    gauge("PopularityGauge", "EstimationGauge", 9, 5, {ramp::gold});
    // Without ramps only the trough is made and the 4 has no effect. Its filling is the separate
    // set Bar, drawn on the same image.
    gauge("BarBg", "Bar", 8, 4, {});
    SetOn(package, "Bar", "Bar", {Filling(4, ramp::sky)});

    Sheet& power = package.Image("Power");  // a row of cells two pixels apart, in layers 4 to 6
    // The end piece is added once and stands in layers 4 and 6, on both sides of the cell in layer
    // 5. The empty pieces before it only fill layers 0 to 3. The filling in frame 1 is four rows
    // high, as is the space between the cell's top and bottom lines.
    const pack::Piece end = power.Add(Picture(1, 6, {}, Ink));
    package.Set("Power", {{{}, {}, {}, {}, end, power.Add(Picture::Typed("KK\naK\naK\naK\naK\nKK")), end},
                          {power.Add(Picture::Typed("l\nj\ni\nh"))}});
}

}  // namespace

void PaintBars(pack::Package& package) {
    PaintTopBar(package);
    PaintBottomBars(package);
    PaintBoxes(package);
    PaintGauges(package);
}

}  // namespace art::content
