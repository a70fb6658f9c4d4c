// Marks over the town, arrows, keys and words.
#include <cmath>

#include "content/pictures/game/game.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/town/parts.h"

namespace art::content {
namespace {

using pack::Bitmap;

// The tail starts on the bubble's last row and not below it, so that no line is left between the
// two.
Picture Balloon(int width, int height) {  // the origin is the tip of its tail
    return Standing(Over(Bubble(width, height), BubbleTail(Way::Down), {width / 2 - 3, height - 1}));
}
// The balloon has one size and is not fitted to the sign. The 14 is counted upwards from the tip
// of the tail.
Picture Says(const Picture& sign) { return Over(Balloon(21, 21), Centred(sign), {0, -14}); }

// The ripple repeats after six, which is also the number of frames, so the last leads back into
// the first.
std::vector<Picture> Pennant(const Ramp& cloth, int height, const Picture& crest) {
    std::vector<Picture> frames;
    for (int step = 0; step < 6; ++step) {
        Picture flat(17, 12, {}, cloth[3]), p(24, height + 6, {3, height + 4});
        // The crest sits at 7, left of the middle, because the cut in the cloth begins at 12.
        flat.Draw(Centred(crest), {7, 6});
        EachPixel(flat.Area(), [&](int x, int y) {
            // The ripple runs two pixels away from the pole with each frame. Beside the pole the
            // cloth keeps a sag of 1, as though tied; further out it goes from 0 to 2.
            const int wave = Wrap(x / 2 - step, 6), sag = x < 2 ? 1 : std::min(std::abs(wave - 3), 2);
            // Only plain cloth is shaded by the wave. A crest must not use cloth[3], or it would
            // be taken for cloth.
            const Colour c = flat.At(x, y);
            // This cuts the swallowtail: rows 0 and 11 are 17 pixels long, rows 5 and 6 only 12.
            if (x < 12 + std::abs(2 * y - 11) / 2)
                p.Put(x + 1, y - height + sag, c != cloth[3] ? c : cloth[wave == 1 ? 2 : wave == 4 ? 4 : 3]);
        });
        p.Vline(-1, -height, height, WoodPale);
        p.Vline(0, -height, height, Wood);
        p.Draw(Picture::Typed("09\n98"), {-1, -height - 2});
        frames.push_back(p.Outlined().Trimmed());
    }
    return frames;
}

// The light at the edge of the view towards which the map scrolls; it fades inwards from the origin.
Bitmap EdgeGlow(Way way) {
    constexpr int DEPTH = 16;
    // The areas, like the distances below, go by Way: up, right, down, left. Those of right and
    // down lie on the negative side of the origin, so their distances are -1 - x and -1 - y.
    constexpr Rect AREAS[] = {{0, 0, 4, DEPTH}, {-DEPTH, 0, DEPTH, 4}, {0, -DEPTH, 4, DEPTH}, {0, 0, DEPTH, 4}};
    Bitmap glow(AREAS[int(way)]);
    EachPixel(glow.Area(), [&](int x, int y) {
        const int in[] = {y, -1 - x, -1 - y, x};
        // The division makes four bands of 4 pixels, with alpha 220, 165, 110 and 55. A greater
        // DEPTH would bring it to 0 and below.
        glow.Set(x, y, pack::Argb(GoldLight, 220 - in[int(way)] / 4 * 55));
    });
    return glow;
}

void PaintArrows(pack::Package& package) {
    const auto arrow = [](int size, Way way, const Ramp& ramp) {
        return Cornered(Embossed(ArrowShape(size, way), ramp));
    };
    const Picture up = arrow(9, Way::Up, ramp::red), down = arrow(9, Way::Down, ramp::blue);
    SetOn(package, "UpDown", "UpDown", {up, down, arrow(9, Way::Right, ramp::grass), up, down});
    SetOn(package, "Up", "Up", {arrow(7, Way::Up, ramp::red)});

    constexpr Point INWARDS[] = {{0, 29}, {-9, 0}, {0, -9}, {9, 0}};  // the upper one clears the top bar
    std::vector<Picture> drag, scroll, keys;
    pack::Frames glows;
    // One round fills all four lists, so they share the order of WAYS.
    for (Way way : WAYS) {
        drag.push_back(Embossed(StreetArrowShape(17, way), ramp::yellow));
        scroll.push_back(Moved(Embossed(TriangleShape(8, way), ramp::red), INWARDS[int(way)]));
        glows.push_back({package.Image(int(way) % 2 ? "TouchBarh" : "TouchBarw").Add(EdgeGlow(way))});
        keys.push_back(
            Signed(Key(38, 38, Tone::Indigo, Press::Up, 6), Embossed(StreetArrowShape(24, way), ramp::yellow)));
    }
    // The fifth key follows the four arrows as frame 4.
    keys.push_back(Signed(Key(38, 38, Tone::Wood, Press::Up, 6), Icon("remove")));
    SetOn(package, "TouchArrow", "TouchArrow", drag);
    SetOn(package, "TouchScrArrow", "TouchArrow", scroll);
    package.Set("TouchScrBar", glows);
    SetOn(package, "ReplaceButton", "ReplaceButton", Enlarged(keys));
}

// Shown at two thirds, so a key of 24 dots, doubled, is 32 units wide.
void PaintCommands(pack::Package& package) {
    const auto key = [](Tone tone, const Picture& sign) {
        return Centred(Enlarged(Signed(Key(25, 26, tone, Press::Up, 6), sign)));
    };
    // Clear pixels are let through before PlaceOf is asked. The rest keep two shades of the icon:
    // tones above 1 turn white, the others deep red.
    std::vector<Picture> keys{key(Tone::Red, Icon("yes").Mapped([](Colour c) {
                                  return !c ? Clear : PlaceOf(c).tone > 1 ? White : RedDeep;
                              })),
                              key(Tone::Paper, Icon("rotate")), key(Tone::Paper, Icon("back"))};
    // Frames 3 to 7 stay empty, so that the two blank keys become 8 and 9.
    keys.resize(8);
    keys.insert(keys.end(), 2, Centred(Enlarged(Key(25, 26, Tone::Indigo, Press::Up, 6))));
    SetOn(package, "BuildCommand", "BuildCommand", keys);

    pack::Frames buttons;  // the game writes on them in blue
    // The two strings pair up by place: W turns to %, P to Z, p to X and q to V.
    Picture off = Key(64, 32, Tone::Paper).Recoloured("WPpq", "%ZXV");
    for (const auto& [image, body] : {std::pair{"ButtonGray", off},
                                      {"ButtonGreen", Key(64, 32, Tone::Paper).Recoloured("Ppq", "lji")},
                                      {"ButtonOrange", Key(64, 32, Tone::Gold)},
                                      {"ButtonRed", Key(64, 32, Tone::Red)}})
        buttons.push_back(ThreeParts(package.Image(image).Add(body), 8));
    package.Set("Button", buttons);
    SetOn(package, "LotitemButton", "LotitemButton", {Signed(Key(26, 24, Tone::Wood), Icon("chest"))});
}

// Frame 0 is the entry of the build menu, frame 1 the mark over a building.
void PaintTools(pack::Package& package) {
    const Picture hut = Sign(R"(
.......NNNNNNNNNNN.......
......OONONONONONQQ......
.....OONONONONONONQQ.....
...OONONONONONONONOQQQ...
OOOOOOOOOOOOOOOOOOOOOOOQQ
.LLLLLLLLLLLLLLLLLLLLLLL.
....bUUUUUbUUUUUbUUUb....
....cSSSSSctttttcSSTb....
....cScWcSct$t$tcSSTb....
....cSWcWSct$t$tcSSTb....
....cSSSSScaaaaacSSTb....
....cdddddcaaaaacddcb....
....cdddddcaaaaacddcb....
...%%%%%%%%%%%%%%%%ZZX...
)");
    // The same picture serves twice: as the menu's entry in Destruct and alone in Destruct2.
    const Picture wreck = Over(Over(hut, Icon("build").Mirrored(), {22, -22}), Sparkle(4), {5, -13});
    const Picture moving = Over(Over(hut, Embossed(StreetArrowShape(12, Way::Left), ramp::yellow), {-20, -13}),
                                Embossed(StreetArrowShape(12, Way::Right), ramp::yellow), {19, -2});
    // The origin is the middle, and the diamond reaches 18 of 20 pixels aside and 9 of 10 up,
    // which leaves a free rim for the embossing.
    Picture plot(40, 20, {20, 10});
    plot.Polygon({{0, -9}, {18, 0}, {0, 9}, {-18, 0}}, Ink);
    plot = Over(Embossed(plot, ramp::grass, 2), Standing(Icon("environment")), {-7, 2});
    SetOn(package, "Destruct2", "Destruct2", {wreck});
    SetOn(package, "Expand", "Expand", {Over(plot, Standing(Icon("land_tablet")), {7, 4})});
    // The entry becomes frame 0 on one image, the balloon frame 1 on another. The balloon is
    // lifted by 8, so that its tip hangs above the origin.
    const auto with_mark = [&](const char* set, const char* image, const Picture& entry, const char* second,
                               const char* icon) {
        package.Set(set,
                    {{package.Image(image).Add(entry)}, {package.Image(second).Add(Moved(Says(Icon(icon)), {0, -8}))}});
    };
    with_mark("Destruct", "Destruct", wreck, "Hammer", "build");
    with_mark("Change", "Change", moving, "Change2", "move");
}

void PaintMarks(pack::Package& package) {
    SetOn(package, "Flag", "Flag", Pennant(ramp::blue, 30, Picture::Typed(".WWW.\nWWWWW\nWW8WW\nWWWWW\n.WWW.")));
    SetOn(package, "Flag2", "Flag2",
          Pennant(ramp::red, 46, Picture::Typed("9.....9\n9WWWWW9\n.W1W1W.\n.WWWWW.\n..W.W..")));
    SetOn(package, "FengshuiMarker", "FengshuiMarker",
          {Over(Embossed(DiscShape(11), ramp::gold), Ring(4, 2, White)),
           Over(Embossed(DiscShape(13), ramp::rose), Sparkle(5, GoldPale))});
    Picture medal = Balloon(23, 22).Recoloured("Wp", "09");
    SetOn(package, "TipMedal", "Tip", {Over(Over(medal, Sparkle(3), {10, -24}), Sparkle(2), {-11, -8})});
    SetOn(package, "Choice", "Choice", {Balloon(29, 31)});
    SetOn(package, "ShopFukidashi", "ShopFukidashi", {Says(Icon("shop"))});
    SetOn(package, "Store", "Store", {Says(Icon("rice_sack"))});
    SetOn(package, "Sale", "Store", {Says(Icon("purse"))});
    SetOn(package, "Unknown", "Unknown", {Says(Icon("help"))});
    SetOn(package, "Casket", "Casket00", {Standing(Icon("chest"))});

    // One empty picture stands for no guests, so the frame number is the number of guests.
    std::vector<Picture> guests(1), arrival;  // a lantern is lit for each guest
    const Picture lantern = Sign(".aa.\n5954\n5043\n5443\n.aa.");
    for (int count = 1; count < 10; ++count) {
        // The first row is centred by its own length: three lanterns stand at -5, 0 and 5. From
        // the sixth on, -i / 5 is -1 and opens a row 6 pixels higher, which starts at the left
        // end, -10.
        Picture row;
        for (int i = 0; i < count; ++i)
            row = Over(row, lantern, {i % 5 * 5 - (std::min(count, 5) - 1) * 5 / 2, -i / 5 * 6});
        guests.push_back(row);
    }
    SetOn(package, "InnMark", "InnMark", guests);
    // The balloon shoots up to 10, sinks to 8, rests there and leaves upwards at 11.
    for (int up : {0, 4, 7, 9, 10, 10, 9, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 8, 9, 11})
        arrival.push_back(Moved(Says(Icon("night")), {0, -up}));
    SetOn(package, "CheckIn", "Checkin", arrival);

    const Picture shut = Sign("..5.4.3..\n...543...\n..98887..\n.5544443.\n554494433\n544989433\n544494332\n.4443332.");
    // Only the two upper rows differ from the shut purse; the equal size keeps its body in place
    // when it opens.
    const Picture open = Sign(".5544433.\n.5111113.\n..98887..\n.5544443.\n554494433\n544989433\n544494332\n.4443332.");
    SetOn(package, "Wallet", "Wallet", Enlarged({Cornered(shut), Cornered(open)}));
    const Picture bale =
        Sign("..ee6eeee6e..\n.ePP6PPPP6epq\neppp7pppp7pPq\neppp7pppp7qp7\nqqqq6qqqq6qq7\n.77767777677.");
    SetOn(package, "Tawara", "Tawara", {bale.Mirrored(), bale});

    std::vector<Picture> requests;
    // A name's place in this list is its frame number, so a new one belongs at the end.
    for (const char* icon : {"hall", "people", "road_god", "festival", "timber", "raid", "work", "letter"})
        requests.push_back(Icon(icon));
    SetOn(package, "IconQuest", "QuestIcon", requests);
    package.Image("IconToushi").Add(Icon("money"));
    SetOn(package, "QuestStar", "QuestStar",
          {Cornered(Embossed(StarShape(12), ramp::grey)), Cornered(Embossed(StarShape(12), ramp::yellow))});
    SetOn(package, "Weather", "Weather", {Icon("sun"), Icon("cloud"), Icon("wave"), Icon("snowflake")});
}

Picture Verdict(std::string_view word, const Ramp& ramp, DigitTone tone) {
    Picture p = Plaque(104, 38, ramp[2]);
    p.Fill(p.Area().Inset(3), Brocade(Weave::Waves, ramp[2], ramp[3]));
    // The blank around the letters is trimmed first, or it would count in the centring. The origin
    // is the middle of the plaque.
    return Over(Centred(p), Centred(Headline(word, 26, tone).Trimmed()));
}

// The Japanese verdicts go in under the image names Lose and Win, not as frames of Result, and
// with their origin set back from the middle.
void PaintWords(pack::Package& package) {
    SetOn(package, "StrCritical", "StrCritical", {Lettered("CRITICAL!", DigitSize::Small, GOLD_DIGITS)});
    SetOn(package, "RankStr", "RankStr", {Lettered("RANK", DigitSize::Short, BLUE_DIGITS)});
    // At 21 by 13 its middle pixel is {10, 6}, where the word is centred.
    Picture seal = Plaque(21, 13, Red);
    SetOn(package, "Ok", "Ok",
          {Enlarged(Over(seal, Centred(Lettered("OK", DigitSize::Short, {White, White, Clear})), {10, 6}))});
    package.Set("Result", {{package.Image("Lose").Add(Verdict("LOSE", ramp::blue, BLUE_DIGITS))},
                           {package.Image("Win").Add(Verdict("WIN!", ramp::red, GOLD_DIGITS))}});
    package.Translate("Lose", "Japanese.lproj", Verdict("負け", ramp::blue, BLUE_DIGITS).WithOrigin({}));
    package.Translate("Win", "Japanese.lproj", Verdict("勝ち", ramp::red, GOLD_DIGITS).WithOrigin({}));
}

}  // namespace

void PaintSigns(pack::Package& package) {
    PaintArrows(package);
    PaintCommands(package);
    PaintTools(package);
    PaintMarks(package);
    PaintWords(package);
}

}  // namespace art::content
