// The yearly review: a band for each of its four exams, and the board on which the town gets its stars.
#include "tools/art/interface/frames.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/scenery.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/town/extras.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

// The dye runs from dark to light and is used by index; the two names are looked up by Extra and
// Icon.
struct Exam {
    Ramp dye;
    std::string_view examiner, icon;
};
// The order of the rows is the order of the frames in the three sets of PaintGauges, which has
// room for exactly four.
constexpr Exam EXAMS[] = {{ramp::grass, "cook", "food"},
                          {{{TileDark, Tile, Water, WaterLight, Frost, White}}, "carpenter", "life"},
                          {{{PurpleDark, RoseDark, Rose, RoseLight, RosePale, White}}, "dancer", "amusement"},
                          {{{JadeDark, Jade, JadeLight, JadePale, GrassPale, White}}, "monk", "culture"}};

// The game stretches it to its height, so it has no pattern.
Picture Band(const Ramp& dye) {
    // The last fill leaves one row of Paper above and one below, at y 1 and 40, as bright lines
    // inside the rim.
    Picture p(48, 42);
    Plate(p, p.Area(), dye[1], 2);
    Plate(p, p.Area().Inset(1), Paper, 1);
    p.Fill({1, 2, 46, 38}, dye[3]);
    return p;
}

// With the name of the exam above his head.
Picture Examiner(const Exam& exam) {
    // The figure goes last, over the disc he stands on. Ring and icon share the point {41, 21},
    // hence the centring of the icon.
    Picture p(56, 46);
    p.Disc(27, 38, 25, 4, exam.dye[2]);
    p.Draw(Ring(12, 12, exam.dye[5]), {41, 21});
    p.Draw(Centred(Icon(exam.icon)), {41, 21});
    p.Draw(Extra(exam.examiner, Facing::Right).BareHanded().Offers(), {20, 40});
    return p;
}

void PaintGauges(pack::Package& package) {
    // A track of 12 has a rim of 2 on each side, so 8 dark rows are left for the fill of 6.
    constexpr int TRACK_HEIGHT = 12, FILL_HEIGHT = 6;
    pack::Sheet& sheet = package.Image("Rankingbar");
    // Four frames for each part: bands from 0, tracks from 4, fills from 8, ticks from 12. The
    // carpenter, exam 1, has 1, 5, 9 and 13.
    pack::Frames gauge(16), examiners, colours;
    for (int i = 0; const Exam& exam : EXAMS) {
        Picture track(48, TRACK_HEIGHT), fill(24, FILL_HEIGHT);
        Plate(track, track.Area(), exam.dye[0], 2);
        Plate(track, track.Area().Inset(1), exam.dye[5], 1);
        track.Fill(track.Area().Inset(2), Night);
        // Shaded by row to look round: 0 is palest, 1 and 2 light, 3 and 4 plain gold, 5 dark.
        fill.Fill(fill.Area(), [](int, int y) { return y == 0 ? GoldPale : y < 3 ? GoldLight : y < 5 ? Gold : GoldDark; });
        gauge[i] = ThreeParts(sheet.Add(Band(exam.dye)), 4);
        gauge[i + 4] = ThreeParts(sheet.Add(track), 3);
        gauge[i + 8] = {sheet.Add(fill)};
        // The tick is as high as the dark inside of the track, 8, and its origin sets it two rows
        // down, past the rim.
        gauge[i + 12] = {sheet.Add(Picture(1, TRACK_HEIGHT - 4, {0, -2}, Heather))};
        examiners.push_back({sheet.Add(Examiner(exam))});
        // From light to dark: steps 3, 2 and 1 of the dye.
        colours.push_back({Sample(sheet, exam.dye[3]), Sample(sheet, exam.dye[2]), Sample(sheet, exam.dye[1])});
        ++i;
    }
    package.Set("Gauge", gauge);
    package.Set("Icon", examiners);
    package.Set("Color", colours);
}

void PaintNumbers(pack::Package& package) {
    std::vector<Picture> score = Numerals(DigitSize::Large, WHITE_DIGITS);
    const Picture unit = Headline("点", 11, WHITE_DIGITS).Trimmed();
    // The unit becomes frame 10, after the digits. It is moved down so that its foot is level with
    // that of the 0: if that ends at 14 and the unit is 11 high, by 3.
    score.push_back(Moved(Cornered(unit), {0, score[0].Area().Bottom() - unit.Height()}));
    SetOn(package, "NumRanking1", "NumRanking1", score);
    SetOn(package, "NumRanking2", "NumRanking2", Numerals(DigitSize::Short, GOLD_DIGITS, "+-"));
    SetOn(package, "NumRanking3", "NumRanking3", Enlarged(Numerals(DigitSize::Large, GOLD_DIGITS)));
}

// The capital's roofs between clouds of gold leaf, as on a screen in the Hall of State.
Picture Backdrop() {
    // Painted from far to near, each layer over the last: sky, grey peaks, green hills, halls,
    // clouds, and the cloth at the bottom.
    constexpr int WIDTH = 208, HEIGHT = 168;
    Picture p = BandedSky(WIDTH, HEIGHT, {{0, WaterLight}, {48, Frost}, {80, Silk}});
    for (Point peak : {Point{26, 62}, {176, 56}}) PaintHill(p, peak, 80, 140, {TileLight, TilePale, TilePale, Frost}, 0);
    for (Point peak : {Point{6, 92}, {104, 104}, {200, 88}}) PaintHill(p, peak, 70, 144, {Jade, JadeLight, JadePale}, 5);
    p.Draw(FarHall(12, 5, ramp::slate), {22, 128});
    p.Draw(FarHall(19, 2, ramp::jade), {184, 130});
    p.Draw(Clouds(false, p.Area(), {{-20, -6, 110, 14}, {150, 2, 80, 12}, {-10, 40, 50, 11}, {-20, 124, 70, 14},
                                    {150, 126, 80, 14}, {-30, 132, 270, 20}}));
    // Covers the last 29 rows, 139 to 167, with a dark edge on the row above.
    p.Fill({0, 139, WIDTH, HEIGHT}, Brocade(Weave::Waves, RedDark, Red));  // behind the stars
    p.Hline(0, 138, WIDTH, RedDeep);
    return p;
}

void PaintBoard(pack::Package& package) {
    SetOn(package, "Rankingbg", "Rankingbg", {Backdrop()});

    Picture name = Plaque(150, 30, WoodPale);
    // The inset of 3 keeps the rim of the plaque, while the grain replaces its plain inside.
    name.Fill(name.Area().Inset(3), WoodGrain(WoodPale, Earth, Paper));
    SetOn(package, "Namebar", "Namebar", {name});

    Picture total = Plaque(124, 52, Jade);
    total.Fill(total.Area().Inset(3), Brocade(Weave::Waves, JadeDark, Jade));
    SetOn(package, "Rankingwindow", "Rankingwindow", {total});

    const Picture shape = StarShape(20), lit = Embossed(shape, ramp::yellow, 2);
    // It has the size and origin of the lit star, so that the half lies exactly over its left
    // side; from x 0 on it is clear.
    Picture half(lit.Width(), lit.Height(), lit.Origin());
    half.Fill(lit.Area(), [&](int x, int y) { return x < 0 ? lit.At(x, y) : Clear; });
    // Frames in order: outlined in white, unlit, half lit, lit.
    SetOn(package, "Rankstar", "Rankstar",
          {lit.Padded(1).Outlined(White, true), Embossed(shape, ramp::stone, 2), half, lit});
}

}  // namespace

// The three use different sheets, so none waits for another.
void Paint(pack::Package& package) {
    PaintGauges(package);
    PaintNumbers(package);
    PaintBoard(package);
}

}  // namespace art::content
