// Cards, boxes and gauges, and the small scenes behind people. The origin is the upper left corner.
#include "content/pictures/game/game.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/scenery.h"
#include "tools/art/interface/widgets.h"

namespace art::content {
namespace {

// A petition: the client's picture on brocade, then paper for the words. The chosen one has a rim of gold.
Picture QuestCard(const Ramp& mount, Colour paper, bool chosen) {
    Picture p(202, 40);
    Plate(p, p.Area(), Ink, 3);
    // The choice changes the rim alone; the brocade keeps the mount, so a chosen card can still be
    // told by its colour.
    const Ramp& rim = chosen ? ramp::yellow : mount;
    Bevel(p, p.Area().Inset(1), rim[4], rim[3], rim[2], 2);
    // The fields leave three pixels at the rim and column 40 for the line between them: 3 + 37 =
    // 40, and 41 + 158 = 199 = 202 - 3.
    p.Fill({3, 3, 37, 34}, Brocade(Weave::Waves, mount[4], mount[5]));
    p.Fill({41, 3, 158, 34}, paper);
    p.Vline(40, 3, 34, rim[2]);
    // The rule turns red on the two dark papers that PaintPanels hands in; another dark paper
    // would have to be named here too.
    p.Hline(45, 19, 150, paper == RedDeep || paper == RedDark ? Red : Earth);
    return p;
}

// Drawn at half size: a bronze vessel with a window, behind which the water rises by nine dots in a day.
void PaintWaterClock(pack::Package& package) {
    const Picture vessel = Sticker(R"(
09999999999987
.776666666667.
.9TTTTuYTTTT7.
.9SSSSSuSUUU7.
.9SSSSSSSSSS7.
.9SSSSWuSSUU7.
.9SSSSuYSSSS7.
.9SSSSSSSUUU7.
.9SSSSSSSSSS7.
.9SSSSSSSSUU7.
.9SSSSSSSSSS7.
.9uuuuuuuuuu7.
.998888888877.
.87........76.
)");
    Picture water(10, 10, {}, Water);
    water.Draw(Picture::Typed("vWWvvvWWvv\nuuuuuuuuuu\n.u........\n.u.....RRR\n.u........\n.......RRR"));
    // Frame 0 is the vessel, frame 1 the water. Their moves are counted in dots, before the
    // enlarging.
    SetOn(package, "WaterClock", "WaterClock", Enlarged({Moved(vessel, {1, -3}), Moved(water, {4, 0})}));
}

Picture Highway() {
    Picture p(192, 18, {}, Frost);
    for (int x : {20, 84, 150}) PaintHill(p, {x, 1 + x % 3}, 44, 16, {TileLight, TilePale}, 0);
    p.Fill({0, 11, 192, 3}, [](int x, int y) { return y == 11 && x % 6 < 2 ? Clear : Grass; });
    p.Fill({0, 14, 192, 4}, [](int x, int y) { return y == 14 || (y == 16 && x % 24 < 3) ? Sand : Earth; });
    const Picture pine = Picture::Typed("..ihh..\n.hhhnn.\n...b.ih\nihhbhnn\nhnnb...\n...b...\n..bb...");
    // The place also picks the tree: 8 and 112 divide by 4 and get the other colours.
    for (int x : {8, 46, 58, 112, 170}) p.Draw(x % 4 ? pine : pine.Recoloured("ihn", "DCB"), {x, 6});
    p.Draw(FarHall(8, 1, ramp::slate), {138, 14});
    return p;
}

Picture TrainingGround() {
    Picture p(90, 70, {}, WaterLight);
    PaintHill(p, {24, 3}, 50, 30, {Jade, JadeLight}, 0);
    PaintHill(p, {74, 7}, 40, 30, {Leaf, Grass}, 0);
    // Below the sand, each sixth row has streaks of five pixels, 23 apart, which shift from row to
    // row: in row 36 the first covers x = 4 to 8.
    p.Fill({0, 28, 90, 42},
           [](int x, int y) { return y < 32 || (y % 6 == 0 && Wrap(x + y * 5, 23) < 5) ? Sand : Earth; });
    // The hem hangs a pixel lower at 8 to 15 of each 22 pixels, about the middle of the span
    // between two posts.
    p.Fill({0, 15, 90, 14}, [](int x, int y) {
        return y > 26 + x % 22 / 8 % 2 ? Clear : (y - 15) / 4 % 2 ? Purple : White;
    });
    // The posts come after the curtain, to stand in front of it.
    for (int x = 1; x < 90; x += 22) p.Fill({x - 1, 12, 2, 19}, WoodDark);
    // The outer pixel of the scene is given up for the wooden frame, so the size stays 90 by 70.
    Picture framed(90, 70, {}, WoodDeep);
    framed.Draw(p.Cropped(p.Area().Inset(1)), {1, 1});
    return framed;
}

Picture Blind() {
    Picture p(88, 68);
    p.Fill(p.Area(), [](int, int y) { return y % 3 == 2 ? GoldDark : y % 3 ? Sand : WoodPale; });
    for (Rect band : {Rect{0, 0, 88, 9}, {0, 64, 88, 4}, {14, 0, 5, 68}, {69, 0, 5, 68}})
        p.Fill(band, Brocade(Weave::Checks, Jade, JadeDark));
    p.Draw(DrumCrest(30), {44, 35});
    return p;
}

// The gold line lies in row head, and the band fills the rows from 2 up to it: with a head of 13,
// rows 2 to 12.
Picture Headed(int width, int height, int head, Colour band) {
    Picture p = Plaque(width, height, Paper);
    p.Fill({2, 2, width - 4, head - 2}, band);
    p.Hline(2, head, width - 4, GoldDark);
    return p;
}

}  // namespace

void PaintPanels(pack::Package& package) {
    pack::Frames cards;
    for (const auto& [image, mount] :
         {std::pair{"QuestBox1", ramp::pink}, {"QuestBox2", ramp::grass}, {"QuestBox3", ramp::grape}})
        for (bool chosen : {false, true}) {
            // The size is read before the card is added: 0 to 3 are the pink and grass cards on
            // light paper, 4 and 5 the grape ones on dark red.
            const Colour paper = cards.size() < 4 ? (chosen ? White : Paper) : chosen ? RedDark : RedDeep;
            cards.push_back({package.Image(image).Add(QuestCard(mount, paper, chosen))});
        }
    package.Set("QuestBox", cards);
    Picture face(20, 17);
    face.Fill(face.Area(), Brocade(Weave::Waves, Frost, White));
    SetOn(package, "QuestFace", "QuestFace", {Enlarged(face)});
    SetOn(package, "QuestTab", "QuestTab", {Plaque(80, 30, WaterDeep)});
    Picture master = Headed(104, 50, 13, Red);
    master.Ellipse({5, 39, 22, 8}, GoldLight);
    SetOn(package, "Jobmaxwindow", "Jobmaxwindow", {master});
    SetOn(package, "CultureBox", "CultureBox", {Headed(200, 72, 19, WaterDeep)});
    SetOn(package, "TravelMap", "Travelbg", {Highway()});
    package.Set("Enshubg",
                {{package.Image("Enshubg0").Add(TrainingGround())}, {package.Image("Enshubg1").Add(Blind())}});
    PaintWaterClock(package);

    pack::Sheet& time = package.Image("Timebar");  // the fillings lie three pixels inside
    // Frames 0 and 1 are the same trough, added once; the four fillings follow as 2 to 5.
    pack::Frames bars(2, ThreeParts(time.Add(Over(Plaque(42, 12, Gold), Trough(38, 8), {2, 2})), 4));
    for (const Ramp& dye : {ramp::grass, ramp::sky, ramp::red, ramp::gold}) bars.push_back({time.Add(Filling(6, dye))});
    package.Set("Timebar", bars);
    SetOn(package, "TuneGauge", "TuneGauge", {Trough(8, 10), Highlight(8, 10, false)});
    package.Set("LandBar", {ThreeParts(package.Image("Interface0").Add(Plaque(48, 14, LeafDark)), 4)});
    package.Set("PointBack", {ThreeParts(package.Image("Interface0").Add(Plaque(48, 14, JadeDeep)), 4)});
    package.Set("Townbar", {ThreeParts(package.Image("Townbar").Add(TitleBar(120, 20, 28)), 28)});
}

}  // namespace art::content
