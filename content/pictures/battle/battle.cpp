// A raid: the summoning of spirits, the bait, the gauges and the verdict.
#include <cmath>
#include <numbers>

#include "tools/art/interface/icons.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/town/parts.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

using pack::Bitmap;

constexpr double TURN = 2 * std::numbers::pi;

// Angles are counted in turns: 0 points away from the viewer and the count runs clockwise. Depth
// is halved to lay the circle flat, so OnGround(18, 0) gives {0, -9} and OnGround(18, .25) gives
// {18, 0}.
Point OnGround(double reach, double turns) {
    return {int(std::lround(reach * std::sin(turns * TURN))), -int(std::lround(reach / 2 * std::cos(turns * TURN)))};
}

// The diviner's five-pointed star in its ring, lying about the origin.
Picture Seal(int reach, double turns, Colour line) {
    Picture p(2 * reach + 3, reach + 3, {reach + 1, reach / 2 + 1});
    // At 18, the widest reach used here, 120 dots lie about 0.94 of a pixel apart, so the ring has
    // no gaps.
    for (int i = 0; i < 120; ++i) p.Draw(Picture(1, 1, {}, line), OnGround(reach, i / 120.));
    // Steps of two fifths of a turn join each point to the next but one, and five of them close
    // the star.
    for (int i = 0; i < 5; ++i)
        p.Line(OnGround(reach - 1, turns + i * .4), OnGround(reach - 1, turns + (i + 1) * .4), White);
    return p;
}

// Ten moments of a pillar of light over a seal.
Bitmap Pillar(int step, const Ramp& ramp) {
    // Indexed by step, which must stay within 0 to 9. The zero widths leave the first and the last
    // moment with the seal alone.
    constexpr int REACH[] = {6, 11, 15, 16, 16, 16, 16, 16, 17, 18}, WIDTH[] = {0, 1, 3, 8, 11, 9, 6, 3, 1, 0};
    Bitmap p({-20, -44, 41, 56});
    // The seal fades only at the end: opacity 255 up to step 6, then 185, 115 and 45.
    p.Draw(Bitmap(Seal(REACH[step], step * .02, ramp[4]), step < 7 ? 255 : 255 - 70 * (step - 6)));
    EachPixel({-WIDTH[step], -44, 2 * WIDTH[step], 50}, [&](int x, int y) {
        // Half a pixel is added so that the columns on either side mirror each other and out stays
        // below 1, which keeps the root real.
        const double out = std::abs(x + .5) / WIDTH[step];
        // The foot is rounded like the front of an ellipse as flat as the seal. Opacity grows
        // downwards in bands of four rows: 28 at y = -44, 224 at -16, 230 from -12 on.
        if (y < WIDTH[step] / 2. * std::sqrt(1 - out * out))
            p.Blend(x, y, pack::Argb(out < .55 ? White : ramp[4], std::min(230, (y + 48) / 4 * 28)));
    });
    return p;
}

// Paper charms and sparks that wind upwards before whoever comes or goes.
Picture Flurry(int step) {
    const Picture charm = Sign("WWW\nW3W\nW3W\nWWS");
    Picture p(44, 56, {22, 46});
    // The first two moments stay empty. Two of the five are charms until step 6; from step 7 all
    // are sparks, shrinking from 3 to 1. Each step also lifts them by 3.
    for (int i = 0; step > 1 && i < 5; ++i)
        p.Draw(step < 7 && i % 2 ? charm : Sparkle(std::min(4, 10 - step), PurpleLight),
               OnGround(8 + step, i * .2 + step * .07) - Point{0, 3 * step + i - 4});
    return p;
}

void PaintMagic(pack::Package& package) {
    std::vector<Picture> turning, sparks;
    // Twelve steps of a sixtieth make a fifth of a turn, after which a five-pointed star looks the
    // same, so the loop closes without a jump.
    for (int step = 0; step < 12; ++step) turning.push_back(Seal(18, step / 60., PurpleLight).Outlined(Purple));
    SetOn(package, "MagicCircle", "MagicCircle", turning);
    pack::Sheet& sheet = package.Image("SummonEffect");
    pack::Frames coming(20), going(10), golden(10), plain(10);
    for (int step = 0; step < 10; ++step) {
        sparks.push_back(Flurry(step));
        coming[step] = {sheet.Add(Pillar(step, ramp::purple))};
        coming[10 + step] = {sheet.Add(sparks.back())};
        // This one skips the two opening moments and so rests on the last one for three frames,
        // steps 7 to 9.
        going[step] = {sheet.Add(Pillar(std::min(step + 2, 9), ramp::sky))};
        golden[step] = {sheet.Add(Pillar(step, ramp::gold))};
        plain[step] = {package.Image("MagicEffect").Add(Pillar(step, ramp::jade))};
    }
    package.Set("SummonEffect", coming);
    package.Set("SummonPick", going);
    package.Set("SummonEffect2", golden);
    package.Set("MagicEffect", plain);
    SetOn(package, "MagicEffect2", "MagicEffect2", sparks);
    SetOn(package, "MagicFinish", "MagicFinish", Burst(20, 8, PurpleLight));
    SetOn(package, "Arrow", "Arrow", {Moved(Standing(Embossed(ArrowShape(15, Way::Down), ramp::red)), {0, -4})});
}

// What lures the raiders stands on an offering tray, and steams or glitters.
void PaintBait(pack::Package& package) {
    const Picture tray =
        Sign("555555444444444443\n.3333333333333322.\n....5444114433....\n....5444114433....\n...554444444333...");
    const Picture food = Over(Over(tray, Standing(Icon("fish")), {5, -4}), Standing(Icon("food")), {-4, -4});
    const Picture gold = Over(Over(tray, Standing(Icon("chest")), {-2, -4}), Standing(Icon("money")), {9, 2});
    constexpr Point GLINTS[] = {{-7, -17}, {12, -11}, {3, -19}};
    // Each picture of steam is held for two frames. Each glint takes four, swelling to 4 and dying
    // down to 1, so the treasure has 3 * 4 = 12.
    pack::Frames meal, treasure;
    for (const Picture& steam : Steam(12))
        meal.insert(meal.end(), 2,
                    {package.Image("Feed").Add(food), package.Image("Yuge").Add(steam).Moved({-4, -19})});
    for (Point at : GLINTS)
        for (int reach : {2, 4, 3, 1})
            treasure.push_back(
                {package.Image("Takara").Add(gold), package.Image("TakaraEff").Add(Sparkle(reach)).Moved(at)});
    package.Set("Feed", meal);
    package.Set("Takara", treasure);
}

Picture Niche(bool chosen) {
    Picture p(74, 54);
    Bevel(p, p.Area(), chosen ? GoldPale : PurpleLight, chosen ? Gold : Purple, chosen ? GoldDark : Night, 2);
    p.Fill(p.Area().Inset(2), Brocade(Weave::Rings, chosen ? Purple : Night, PurpleDark));
    // The seal spans rows 28 to 46 of 54, so it lies like a floor below the middle. Only the white
    // star is recoloured, not the ring.
    p.Draw(Seal(18, 0, chosen ? GoldLight : Purple).Recoloured("W", chosen ? "9" : "y"), {37, 37});
    return p;
}

void PaintMenu(pack::Package& package) {
    pack::Sheet& sheet = package.Image("ShikigamiUi");
    package.Set("SummonBox", pack::FramesOf(sheet, {Niche(false), Niche(true)}));
    // Cropping away the lower 8 of 24 rows takes off the bottom edge, so the tab is open below.
    const auto tab = [&](Colour face) {
        return ThreeParts(sheet.Add(Plaque(64, 24, face).Cropped({0, 0, 64, 16})), 6);
    };
    package.Set("SummonTab", {tab(PurpleDark), tab(Purple)});
    // The outer outline, the inner one, the one between them, and the ground.
    package.Set(
        "SummonColor",
        {{Sample(sheet, Ink)}, {Sample(sheet, GoldLight)}, {Sample(sheet, GoldDark)}, {Sample(sheet, TileDeep)}});
    Picture bar = LacquerBar(240, 25).Recoloured("14", "ky");
    bar.Fill({0, 3, 42, 22}, Brocade(Weave::Waves, PurpleDark, Purple));
    SetOn(package, "SummonBar", "ShikigamiBar", {bar});
    const Picture card = Over(Seal(18, 0, PurpleLight), Standing(Icon("spirit_card")), {0, -2});
    // Its name stands above; the clear corners keep the seal where the others have theirs.
    const Picture called_back = Over(card, Embossed(ArrowShape(11, Way::Up), ramp::sky), {12, -9});
    SetOn(package, "ShikigamiPick", "ShikigamiPick",
          {Over(Over(called_back, Picture(1, 1), {0, -32}), Picture(1, 1), {0, 13})});
}

Picture Hourglass(int run) {  // 0 to 5: how much of the sand has fallen
    Picture p(9, 13);
    p.Fill(p.Area(), [&](int x, int y) {
        // Rows 0 and 12 are the caps. Between them the glass narrows from three pixels either side
        // of column 4 to that column alone at row 6.
        const int from_neck = std::abs(y - 6);
        if (from_neck == 6) return x < 7 ? Vermilion : Red;
        if (std::abs(x - 4) > std::min(from_neck, 3)) return Clear;
        // With run at 2 the sand fills rows 3 to 5 above and 10 to 11 below. Column 4 carries the
        // falling thread until run is 5, when the upper half is empty.
        return (y < 6 ? y > run : y > 11 - run || (x == 4 && run < 5)) ? Gold : Frost;
    });
    return p.Padded(1).Outlined(Ink);
}

void PaintGauges(pack::Package& package) {
    // At half size. The game shows as much of the bright ring as has been regained, and the points in it.
    constexpr Point MIDDLE{15, 15};
    const Picture dial = Over(Over(Embossed(DiscShape(28), ramp::gold), Ring(13, 13, Ink)), Ring(8, 8, PurpleDark));
    SetOn(package, "ManaGauge", "ManaGauge",
          Enlarged({Moved(dial, MIDDLE), Moved(Over(Ring(13, 4, Purple), Ring(12, 2, PurpleLight)), MIDDLE)}));

    pack::Frames life;  // at a third of their size: a trough and its filling, each in three layers
    // Each gauge adds two frames, trough then filling, in the order of this list: 0 and 1, 2 and
    // 3, 4 and 5.
    for (const auto& [image, dye] :
         {std::pair{"ShikiLifeGauge", ramp::grass}, {"EnemyLifeGauge", ramp::red}, {"BossLifeGauge", ramp::orange}}) {
        pack::Sheet& sheet = package.Image(image);
        // The first column serves as both ends, which gives the filling the same three layers as
        // its trough.
        const pack::Piece filling = sheet.Add(Filling(7, dye)), end = filling.Part({0, 0, 1, 7});
        life.push_back(ThreeParts(sheet.Add(Trough(36, 10)), 3));
        life.push_back({end, filling, end});
    }
    package.Set("LifeGauge", life);

    std::vector<Picture> time{Over(Plaque(56, 12, Night), Trough(38, 8), {15, 2}),
                              Moved(Filling(4, ramp::yellow), {18, 4})};
    // Frames 2 to 9 stay empty so that the hourglasses start at 10 and end at 15.
    time.resize(10);
    for (int run = 0; run < 6; ++run) time.push_back(Hourglass(run));
    SetOn(package, "Time", "Time", time);
}

// The card that tells how to win, in strips: top, heading, line, heading, line, bottom; from frame 10 on its corners.
void PaintConditions(pack::Package& package) {
    constexpr int WIDTH = 190;
    // The insets are at the sides only, so strips stacked on one another show an unbroken border
    // of one pixel of ink and two of gold.
    const auto strip = [](int height, const Shader& field) {
        Picture p(WIDTH, height, {}, Ink);
        p.Fill(p.Area().Inset(1, 0), Gold);
        p.Fill(p.Area().Inset(3, 0), field);
        return p;
    };
    const auto plain = [](Colour colour) { return [colour](int, int) { return colour; }; };
    const Picture rim = Plaque(WIDTH, 12, Gold);
    std::vector<Picture> parts{rim.Cropped({0, 0, WIDTH, 4}), strip(22, Brocade(Weave::Waves, RedDark, Red)),
                               strip(22, plain(Paper)),       strip(22, Brocade(Weave::Waves, TileDeep, WaterDeep)),
                               strip(22, plain(Paper)),       rim.Cropped({0, 8, WIDTH, 4})};
    // Six strips and then four empty frames put the corners at 10 to 13.
    parts.resize(10);
    parts.insert(parts.end(), 4,
                 Cornered(Over(Embossed(BlossomShape(11), ramp::yellow), Centred(Picture::Typed(".4.\n404\n.4.")))));
    SetOn(package, "Condition", "Condition", parts);
}

void PaintVerdict(pack::Package& package) {
    const auto band = [&](const char* name, int height, Weave weave, Colour ground, Colour thread, Colour hem) {
        Picture p(80, height, {}, hem);
        p.Fill(p.Area().Inset(0, 2), Brocade(weave, ground, thread));
        SetOn(package, name, name, {p});
    };
    band("BandYerrow", 64, Weave::Rings, GoldLight, Gold, GoldDeep);
    band("BandGreen", 44, Weave::Waves, Jade, JadeLight, JadeDeep);
    band("BandBlack", 44, Weave::Waves, Ink, Night, Dusk);
    SetOn(package, "EffectRing", "EffectRing", {Over(Ring(32, 6, GoldLight), Ring(31, 3, White))});

    const auto banner = [&](const char* name, const char* english, const char* japanese, DigitTone tone, Colour edge) {
        // Both languages go into a box of one size, so that the banner keeps its measure whichever
        // is shown.
        const auto word = [&](const char* text) {
            return Enlarged(Boxed(Headline(text, 30, tone).Trimmed().Padded(1).Outlined(edge, true), 170, 40));
        };
        package.Simple(name, {word(english)});
        package.Translate(name, "Japanese.lproj", word(japanese));
    };
    banner("Win", "VICTORY!", "勝利!", GOLD_DIGITS, Vermilion);
    banner("Lose", "DEFEAT", "敗北", BLUE_DIGITS, WaterDeep);
}

}  // namespace

void Paint(pack::Package& package) {
    PaintMagic(package);
    PaintBait(package);
    PaintMenu(package);
    PaintGauges(package);
    PaintConditions(package);
    PaintVerdict(package);
}

}  // namespace art::content
