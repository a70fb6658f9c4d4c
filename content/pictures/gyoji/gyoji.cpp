// The sixteen rites of the year. Each is a scene in two beats, which the game shows in turn as the layers of a frame.
#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/scenery.h"
#include "tools/art/interface/tableau.h"
#include "tools/art/people/beasts.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"
#include "tools/packer/package.h"

namespace art::content {
namespace {

using enum Season;
using Sky = Tableau::Sky;
using Floor = Tableau::Floor;

// Country hands this height to its Tableau. WindingStream and WelcomingFires fill their water with
// literal boxes that end at it (48 + 32 and 70 + 10), so those boxes have to change along with it.
constexpr int HEIGHT = 80;

// Somebody who looks towards the middle of the scene from its left or its right, or into it with his back to us.
Extra Lefty(std::string_view trade) { return Extra(trade, Facing::Right).BareHanded(); }
// The facings run diagonally: Down is a front view turned to the left, while Left shows the back,
// which is why Watcher and not Righty uses it.
Extra Righty(std::string_view trade) { return Extra(trade, Facing::Down).BareHanded(); }
Extra Watcher(std::string_view trade, bool on_left) { return Extra(trade, on_left ? Facing::Up : Facing::Left).BareHanded(); }

// Beat 0 leaves the figure where it is and beat 1 lifts it by 2 pixels. Callers pass 1 - beat, or
// another 0 or 1, to make a second figure jump in the opposite beat.
Picture Hop(const Picture& who, int beat) { return Moved(who, {0, -2 * beat}); }

// Each rite begins here, directly or through Court or Feast, and draws the rest on top. Court and
// Feast pass no sky, so their scenes are by day.
Tableau Country(Season season, Floor floor, Sky sky = Sky::Day) {
    Tableau t(HEIGHT, sky);
    t.Hills(season);
    t.Lay(floor, season);
    return t;
}

// The wall goes up before the hall, so that the hall stands in front of it. The hall sits at x 90,
// the axis about which the rites arrange their figures.
Tableau Court(Season season, Floor floor = Floor::Paving) {
    Tableau t = Country(season, floor);
    t.Wall();
    t.Hall(90, 7, ramp::jade);
    return t;
}

// The curtain is hung after the roofs and so covers them where they meet; the cloth's ramp is what
// tells the three feasts apart.
Tableau Feast(Season season, const Ramp& cloth, Floor floor) {
    Tableau t = Country(season, floor);
    t.Roofs();
    t.Curtain(cloth);
    return t;
}

// SevenHerbs, FirstArrow and WhiteHorseFeast share this drawing, so a change to it shows in three
// rites.
Picture NewYearPine() {
    return Sign("....l....\n...jlh...\n.l.jih...\njlhjih.l.\njihjihjlh\njihjihjih\nnhnnhnnhn\n.n4nhn4n.\n.9988887.\n.6666666.\n.9988887.");
}

// SowingPrayer and SummerCleansing hang it from a line and add the beat to x, so that it sways by
// one pixel.
Picture PaperStreamer() { return Picture::Typed("W.\nWW\n.W\nWW\nW.\nWS"); }

// Only the fire, the sparks and the figures depend on the beat; the cottages, the glow and the
// bamboo come out the same in both pictures, so that they stay still when the game alternates the
// two.
Picture NewYearBonfire(int beat) {
    Tableau t = Country(Winter, Floor::Snow, Sky::Night);
    t.Cottage(22, true);
    t.Cottage(158, true);
    t.Moonlight();
    t.Glow({90, 67}, 74);
    for (int i = -3; i <= 3; ++i) {  // a cone of bamboo
        // The feet stand 6 pixels apart and the tops 2 apart on the other side, so the poles cross
        // at three quarters of their length: for i = 1 from x 96 to x 88, passing x 90 near y 22.
        // For a negative odd i, i % 2 is -1, which still counts as true, so the two greens
        // alternate on both sides.
        t.Line({90 + 6 * i, 67}, {90 - 2 * i, 7 + std::abs(i)}, i % 2 ? Leaf : Grass);
        t.Draw(Picture::Typed("i.j\n.i.\nh.i"), {89 - 3 * i, 4 + 2 * std::abs(i)});
    }
    // Put at {90, 22}, where the poles cross, and drawn after them to cover the crossing; the fire
    // comes later and burns in front.
    t.Draw(Sign(".WWWWW.\nWWW4WWW\n.W444W.\n..W4W..\n...8..."), {90, 22});
    t.Draw(Fire(44, 46, beat), {90, 68});
    t.Draw(Sign("9988779988779988779988779988779988\n.67766776677667766776677667766776."), {90, 70});
    // The remainders scatter the sparks over x 58 to 123 and y 8 to 43. Each climbs 5 pixels in
    // beat 1, or comes in again from below: spark 0 goes from y 32 to y 27. The 60 keeps the sum
    // positive; without it spark 0 would get -5 % 36 = -5 and leave the range.
    for (int i = 0; i < 12; ++i) t.Draw(Sparkle(1 + i % 2, Gold), {58 + i * 37 % 66, 8 + (i * 17 - beat * 5 + 60) % 36});
    t.Stand(Lefty("old_man").Offers(), {54, 66});
    t.Stand(Hop(Lefty("child_with_a_top").Waves(beat), beat), {38, 75});
    t.Stand(Righty("priestess").Waves(beat), {128, 66});
    t.Stand(Righty("farmer").Laughs(beat), {146, 75});
    return t;
}

Picture Moonviewing(int beat) {
    Tableau t = Country(Summer, Floor::Lawn, Sky::Night);
    t.Moonlight();
    t.Draw(FullMoon(), {92, 17});
    // The wisps are drawn after the moon, so they pass in front of it, and they drift one pixel to
    // the right with the beat.
    for (Rect wisp : {Rect{100, 24, 30, 2}, {108, 27, 34, 1}, {52, 9, 28, 2}, {44, 12, 22, 1}}) {
        t.Fill({wisp.x + beat, wisp.y, wisp.w, wisp.h}, TilePale);
    }
    t.Mat({36, 60, 108, 17}, ramp::maroon);
    // at.y % 4 / 2 is 1 for the clumps at y 62 and 74 and 0 for those at 72 and 64, so only two of
    // the four bend in beat 1.
    for (Point at : {Point{10, 62}, {24, 72}, {168, 64}, {156, 74}}) t.Draw(Pampas(Autumn), at + Point{beat * (at.y % 4 / 2), 0});
    t.Stand(Sign(R"(
.....WW.....
....WWSU....
...WW..WW...
..WWSUWWSU..
.WW..WW..WW.
WWSUWWSUWWSU
eeeeeeeeeedd
...edddcc...
...edaacc...
...edddcc...
)"), {91, 69});
    t.Stand(Watcher("courtier", true).Sits(), {58, 73});
    t.Stand(Watcher("court_lady", false).Sits(), {120, 73});
    // The beat picks the rabbit's picture as well as the height of its hop, so it must be 0 or 1
    // and can't run on as a counter.
    t.Stand(Hop(animal::Rabbit()[beat], beat), {76, 77});
    return t;
}

Picture FlowerFestival(int beat) {
    Tableau t = Country(Spring, Floor::Earth);
    t.Wall();
    for (Point at : {Point{16, 54}, {46, 50}, {136, 50}, {166, 55}}) t.Draw(Upright(CherryTree(Spring, at.x % 3)), at);
    // A little hall thatched with flowers, in which the statue stands in a basin of sweet tea.
    t.Mat({68, 60, 44, 8}, ramp::red);
    // The colour function receives scene coordinates, not offsets into the box, so at == x picks
    // the left column of each post: a lit edge beside a dark one.
    for (int x : {74, 104}) t.Fill({x, 30, 2, 33}, [=](int at, int) { return at == x ? Vermilion : RedDark; });
    // Row by row the thatch widens by one flower on each side: row 0 has two, at x 85 and 90, and
    // row 3 has eight, from x 70 to x 105.
    for (int row = 0; row < 4; ++row)
        for (int i = 0; i <= 2 * row + 1; ++i) {
            const Picture flower = Sticker(".CD.\nC99D\nB98C\n.BC.");
            // Where i + row divides by 3 the flower changes its dye. Adding the row shifts these
            // flowers from one row to the next, so they run in diagonals, not in columns.
            t.Draw((i + row) % 3 ? flower : flower.Recoloured("DCB", row % 2 ? "WWS" : "543"), {85 - 5 * row + 5 * i, 14 + 4 * row});
        }
    t.Draw(Sign("0.......\n9..999..\n9.90998.\n9.96968.\n99.998..\n.999988.\n..9998.8\n..9998.8\n..9988..\n..9887..\n..8.87.."), {90, 55});
    t.Draw(Sign("NOOOOOOOOOOOOOOOOOON\nNdeeddddddddddddcccQ\n.NNNNNNNNNNNNNQQQQQ.\n..QQQQQQQQQQLLLLLL..\n....LL........LL...."), {90, 62});
    // In beat 1 the ladle is swapped for one with a thread of tea falling from its end, and is
    // held one pixel higher.
    t.Stand(Over(Lefty("monk").Offers(), Picture::Typed(beat ? "......ee\ncccccced\n.......d\n.......d" : "......ee\nccccccdd"), {7, -13 - beat}), {66, 70});
    t.Stand(Righty("girl_with_pinwheel").Laughs(beat), {116, 72});
    t.Stand(Righty("court_lady").Stands(), {136, 75});
    t.Stand(Lefty("old_man").Stands(), {42, 75});
    // The last argument shifts the petals by 2 pixels right and down in beat 1, so they seem to
    // fall. WindingStream does the same.
    t.Strew(Picture::Typed("DC"), 16, {2 * beat, 2 * beat});
    return t;
}

Picture SowingPrayer(int beat) {
    Tableau t = Country(Spring, Floor::Lawn);
    t.Cottage(150);
    t.Draw(Plum(Spring), {20, 54});
    // The beds widen towards the viewer: row 0 starts at x 70 and is 104 wide, row 4 starts at x
    // 58 and is 136 wide. They are 4 high at a distance of 5, which leaves a line of lawn between
    // them.
    for (int row = 0; row < 5; ++row) t.Mat({70 - 3 * row, 54 + 5 * row, 104 + 8 * row, 4}, ramp::bark);
    // Two rows of eleven seedlings, drawn in pairs: i / 2 chooses the column, i % 2 the row.
    // Seedling 0 is at {76, 53} and seedling 1 at {72, 58}, half a step to the left.
    for (int i = 0; i < 22; ++i) t.Draw(Picture::Typed("j.j\n.i."), {76 + i / 2 * 9 - i % 2 * 4, 53 + i % 2 * 5});
    for (int x : {34, 62}) t.Fill({x, 30, 1, 30}, Leaf);
    t.Line({34, 34}, {62, 34}, Gold);
    for (int x : {39, 47, 55}) t.Draw(PaperStreamer(), {x + beat, 35});
    t.Stand(Sign(".WW...5o..0998\nWWWS.5oo4.9887\neeeeeeeeeeeedd\n.c..........c.\n.c..........c.\n.c..........c."), {48, 60});
    // The origin {0, 9} is the lowest pixel of the stick, so the offset used with the diviner
    // below places the end he holds, and the paper sits near the top.
    const Picture wand = Over(Picture(1, 10, {0, 9}, Wood), Sign("W.W\nWWW\nW.W\nS.S"), {0, -7});
    t.Stand(Over(Lefty("diviner").Waves(beat), wand, {-7 + 2 * beat, -14}), {26, 73});
    for (int i = 0; const char* trade : {"farmer", "rice_planter", "courtier"}) {
        const Point at{88 + 32 * i, 70 + i % 2 * 6};
        // The increment stands here because the place above still needs the old i. In beat 0 only
        // the middle one throws; in beat 1 the outer two do and he waits.
        const bool throws = (i++ + beat) % 2;
        t.Stand(throws ? Righty(trade).Offers() : Righty(trade).Waves(0), at);
        if (throws) t.Draw(Picture::Typed("...0.\n.0...\n...0.\n0....\n..0.."), at + Point{-14, -8});
    }
    return t;
}

Picture WindingStream(int beat) {
    Tableau t = Country(Spring, Floor::Lawn);
    t.Hall(150, 3, ramp::bark);
    // The stream's centre line swings between y 56 and y 70. The water and the cups both ask this
    // function, so the cups stay in the stream if its course is changed.
    const auto middle = [](int x) { return 63 + 7 * std::sin(x / 17.); };
    // The distance from the centre line decides the colour: stones beyond 4.3, nothing beyond 5.5,
    // dark water above -3. At x 0 the centre is y 63, so y 58 is bank, y 59 dark water and y 60
    // open water. The box has to hold the whole swing, which needs about y 50 to 76.
    t.Fill({0, 48, Tableau::WIDTH, 32}, [&](int x, int y) {
        const double off = y - middle(x);
        if (std::abs(off) > 5.5) return Clear;
        if (std::abs(off) > 4.3) return Scatter(x / 3) % 2 ? Stone : StoneLight;
        // Glints lie on each third row, up to four pixels in 19; 5 * y staggers them between rows,
        // and 3 * beat carries them 3 pixels to the right, the way the cups float.
        return off < -3 ? WaterDark : y % 3 == 0 && Wrap(x + 5 * y - 3 * beat, 19) < 4 ? Frost : Water;
    });
    for (Point at : {Point{12, 52}, {48, 49}}) t.Draw(Upright(CherryTree(Spring, at.x % 3)), at);
    t.Draw(Upright(Willow(Spring)), {108, 50});
    // The beat is already added to x when the centre line is looked up, so a cup that drifts 2
    // pixels also follows the bend.
    for (int x : {46 + 2 * beat, 104 + 2 * beat, 160 + 2 * beat}) t.Draw(Sign("5WWWWW4\n.44433.\n..322.."), {x, int(middle(x)) + 3});
    t.Mat({14, 54, 30, 8}, ramp::red);
    t.Mat({120, 54, 32, 8}, ramp::red);
    t.Mat({64, 70, 36, 9}, ramp::red);
    const Picture slip = Sign("WW\nkW\nWk\nkW\nWS");
    // This slip rises by a pixel in beat 1 while the lady's sinks by one, so the two don't move in
    // step.
    t.Draw(Over(Lefty("poet").Sits(), slip, {8, -5 - beat}), {28, 60});
    t.Draw(Over(Righty("court_lady").Sits(), slip, {-9, -6 + beat}), {137, 60});
    t.Draw(Watcher("courtier", true).Sits(), {81, 77});
    t.Strew(Picture::Typed("DC"), 10, {2 * beat, 2 * beat});
    return t;
}

Picture SevenHerbs(int beat) {
    Tableau t = Country(Winter, Floor::Snow);
    t.Cottage(30);
    t.Draw(Plum(Winter), {150, 52});
    t.Draw(NewYearPine(), {56, 52});
    t.Disc(92, 71, 22, 5, Sand);
    // The fire is drawn before the pot, which therefore hides the tips of the flames.
    t.Draw(Fire(20, 12, beat), {92, 73});
    t.Draw(Sign(R"(
....kkkkkkkkkkkkkkkkkk....
..kkWWWiWWWWjWWWiWWWSSkk..
.kWWjWWWWhWWWWWWWWhWWjSSk.
.wkkWWWiWWWWiWjWWWWSSSkkK.
wwVwkkkkkkkkkkkkkkkkkkkkKK
.wVwwwwwwwwwwwwwwwwkkkkkK.
.wVwwwwwwwwwwwwwwwwkkkkkK.
..wwwwwwwwwwwwwwwwkkkkkK..
...wwwwwwwwwwwwkkkkkkKK...
.....kkkkkkkkkkkkkKKK.....
)"), {92, 65});
    // The steam has a cycle of six pictures. The plume at x 85 shows picture 1 and then 4, the one
    // at x 98 shows 2 and then 5: each moves on by half a cycle, and the two are never alike.
    for (int x : {85, 98}) t.Draw(Steam(20, White, TilePale)[(3 * beat + x) % 6], {x, 53});
    t.Stand(Lefty("cook").Offers(), {68, 69});
    t.Line({74, 58}, {85 + 3 * beat, 55}, WoodDark);
    const Picture bowl = Sign("WjWiW\n43332\n.322.");
    t.Stand(Over(Righty("child_with_a_top").Laughs(beat), bowl, {-7, -5}), {120, 72});
    t.Stand(Over(Righty("old_man").Offers(), bowl, {-8, -7}), {142, 75});
    t.Stand(Sign(".j..i.j..ji.\njih.jhih.ih.\n.ihWihjiWh..\n989898989877\n.878787877.."), {40, 75});
    return t;
}

Picture SummerCleansing(int beat) {
    Tableau t = Country(Summer, Floor::Paving);
    t.Hall(90, 3, ramp::bark);
    // The second argument comes to 43, 42, 41 and 40 from left to right, so no two cedars are the
    // same.
    for (int x : {8, 30, 150, 172}) t.Draw(Cedar(Summer, 44 - x % 7), {x, 52});
    // Rows whose y divides by 8 are dark and make the joints of the bamboo; y is the scene's, so
    // the joints of both poles are level.
    for (int x : {62, 117}) t.Fill({x, 20, 2, 52}, [=](int at, int y) { return y % 8 ? (at == x ? GrassLight : Leaf) : LeafDark; });
    t.Hline(58, 23, 65, GoldDark);
    // She is drawn before the reed ring, which then passes in front of her, so she seems to step
    // through it.
    t.Stand(Righty("priestess").Steps(2 * beat), {91, 67});
    Picture ring = Ring(24, 6, Grass);  // of woven reeds
    ring.Fill(ring.Area(), [&](int x, int y) {
        // One turn of the angle times 21 is about 132, or 22 strands of 6, so the pattern closes
        // almost without a seam where atan2 jumps. Adding the distance from the centre slants the
        // strands. The 99 keeps the sum positive before the cast, which would otherwise round
        // towards zero and widen a strand there.
        const int twist = Wrap(int(std::atan2(y + .5, x + .5) * 21 + std::hypot(x + .5, y + .5) + 99), 6);
        return !ring.At(x, y) ? Clear : twist == 0 ? LeafDark : twist < 3 ? GrassLight : Grass;
    });
    // The padding gives the outline a free pixel on each side to be drawn in; without it the
    // outline would have no room at the picture's edge.
    t.Draw(ring.Padded(1).Outlined(), {91, 49});
    // The outer two hang from the rope at y 23; the inner two start at y 31, about where the inner
    // edge of the ring is.
    for (int x : {67, 84, 96, 112}) t.Draw(PaperStreamer(), {x + beat, x > 70 && x < 100 ? 31 : 24});
    t.Stand(Lefty("diviner").Waves(beat), {46, 72});
    t.Stand(Righty("carpenter").Stands(), {134, 72});
    t.Stand(Righty("girl_with_pinwheel").Laughs(beat), {152, 76});
    t.Draw(Hydrangea(Summer), {16, 76});
    return t;
}

Picture TwoStars(int beat) {
    Tableau t = Country(Summer, Floor::Lawn, Sky::Night);
    t.Moonlight();
    for (int i = 0; i < 150; ++i) {  // the river of heaven
        // Two scattered numbers from 0 to 10 are added, so offsets near 0 are the most frequent
        // and the river is densest, and whitest, in the middle. The x below also grows with y, so
        // it slants from x 74 at the top to x 103 in row 29. The beat plays no part, so these
        // stars keep their places.
        const int y = i % 30, off = int(Scatter(i) % 11 + Scatter(i, 1) % 11) - 10;
        t.Put(74 + y + off, y, std::abs(off) < 3 ? White : std::abs(off) < 6 ? TilePale : Tile);
    }
    // The two stars stand on either side of the river and twinkle in turn: this one grows from 4
    // to 6 while the other shrinks from 6 to 4.
    t.Draw(Sparkle(4 + 2 * beat, RoseLight), {62, 17});
    t.Draw(Sparkle(6 - 2 * beat, WaterLight), {114, 9});
    t.Glow({90, 71}, 60);
    for (int x : {22, 158}) {
        t.Draw(Upright(Bamboo(Summer, x % 3)), {x, 68});
        for (int i = 0; const Colour dye : {Rose, GoldLight, WaterLight, White, Vermilion, PurpleLight}) {
            // The factors 11 and 7 spread the six paper strips without a visible row: they begin
            // at x offsets 0, 11, 22, 5, 16 and 27. Strips with an odd and an even i sway in
            // opposite beats.
            t.Draw(Picture(2, 6, {}, dye).Padded(1).Outlined(), {x - 14 + i * 11 % 28 + (i + beat) % 2, 26 + i * 7 % 22});
            ++i;
        }
    }
    t.Stand(Watcher("tea_girl", false).Waves(beat), {46, 73});
    t.Stand(Lefty("court_lady").Laughs(beat), {80, 73});
    t.Stand(Righty("poet").Stands(), {102, 73});
    t.Stand(Hop(Watcher("child_with_a_top", true).Waves(beat), beat), {134, 75});
    return t;
}

Picture IrisDay(int beat) {
    Tableau t = Country(Summer, Floor::Earth);
    for (int x : {28, 152}) {
        t.Cottage(x);
        for (int i = -3; i <= 3; ++i) t.Draw(Picture::Typed("j.\nih\nih\n.h\n.h"), {x + 6 * i, 32});
    }
    t.Fill({66, 5, 1, 52}, WoodDark);
    t.Draw(Sparkle(3, Gold), {66, 4});
    for (int i = 0; const Ramp& dye : {ramp::iron, ramp::red, ramp::blue}) {  // carp swim in the wind
        // The two initialisers run in order, so the length still sees the old i: the carp are 40,
        // 34 and 28 long and hang at y 12, 23 and 34.
        const int length = 40 - 6 * i, top = 12 + 11 * i++;
        // One pixel larger on each side than the box filled below, to leave room for the outline.
        Picture carp(length + 2, 16, {1, 8});
        carp.Fill({0, -7, length, 14}, [&](int x, int y) {
            // The wave is scaled by how far along the body a pixel lies: the mouth, held at the
            // pole, stays still and the tail swings by up to 2.2. The beat shifts its phase.
            const double along = double(x) / length, off = y + .5 - along * 2.2 * std::sin(x / 5. + 3 * beat);
            // Half the body's thickness: about 3.5 at the mouth, 4.2 at a quarter of the length,
            // 1.9 just before the tail at 0.8. There the second formula takes over at 2, so the
            // outline hardly jumps, and flares to almost 5.
            const double half = along < .8 ? 4.2 - 6 * std::pow(std::abs(along - .25), 1.6) : 2 + 14 * (along - .8);
            // The second condition cuts a wedge out of the last tenth, which forks the tail.
            if (std::abs(off) > half || (along > .9 && std::abs(off) < 25 * (along - .9))) return Clear;
            if (x < 2) return White;
            return x > 8 && along < .8 && Wrap(x + 2 * std::abs(y), 5) == 0 ? dye[5] : dye[off > 1.5 ? 2 : 3];
        });
        carp.Draw(Picture::Typed("WWW\nWKW\nWWW"), {3, -2});
        t.Draw(carp.Outlined(), {68, top});
    }
    const Picture iris = Sign("..z..\n.zzy.\nzy9yx\ny.y.x\nj.i.h\ni.i.h\n.ihh.\n.ihn.");
    for (int x : {6, 15, 25, 34, 146, 156, 165, 174}) t.Draw(iris, {x, 76 + x % 3});
    const Picture helmet = Sign("9.....8\n.9...8.\n..998..\n.44433.\n4443333");
    for (int side : {0, 1}) {  // a duel with iris leaves
        const Point at{side ? 106 : 76, 73};
        const Extra boy = side ? Righty("child_with_a_top") : Lefty("child_with_a_top");
        // The boys take turns: the one whose up is 1 jumps and holds his leaf high, its tip 15
        // across and 22 up; the other's reaches 18 across and 14 up. The factor towards mirrors
        // the right one.
        const int up = (beat + side) % 2, towards = side ? -1 : 1;
        t.Stand(Hop(Over(boy.Offers(), helmet, {0, -17}), up), at);
        for (int thick : {0, 1}) t.Line(at + Point{7 * towards, thick - 8}, at + Point{(18 - 3 * up) * towards, thick - 14 - 8 * up}, thick ? LeafDark : Grass);
    }
    t.Stand(Righty("nurse").Laughs(beat), {132, 68});
    return t;
}

Picture WelcomingFires(int beat) {
    Tableau t = Country(Summer, Floor::Earth, Sky::Night);
    for (int x : {24, 70, 160}) t.Cottage(x, true);
    t.Moonlight();
    const Picture great = Picture::Typed("....9....\n....5....\n595959595\n....9....\n...5.5...\n..9...9..\n55.....55");
    // Swapping the two fire colours between the beats makes the great sign flicker without a
    // second drawing.
    t.Draw(beat ? great.Recoloured("59", "95") : great, {122, 17});  // written in fire on the mountain
    t.Fill({0, 70, Tableau::WIDTH, 10}, [&](int x, int y) {
        return y == 70 ? TileDeep : y % 3 == 0 && Wrap(x + 7 * y + 2 * beat, 23) < 5 ? Tile : WaterDeep;
    });
    for (int x : {24, 70, 160}) {
        t.Glow({x, 56}, 20);
        t.Draw(Fire(7, 9, beat + x), {x, 57});
    }
    for (int i = 0; i < 6; ++i) {  // lanterns float down the river
        // The lanterns drift 2 pixels to the right and lie in two rows, at y 76 and 78. The river
        // is painted before them, so they float on it.
        const Point at{14 + 30 * i + 2 * beat, 76 + i % 2 * 2};
        t.Draw(Sign("90009\n90W09\n89098\nbbbbb"), at);
        t.Hline(at.x - 2, at.y + 1, 5, GoldDark);
    }
    t.Stand(Righty("old_man").Sits(), {42, 63});
    t.Stand(Righty("nurse").Offers(), {90, 64});
    t.Stand(Over(Lefty("girl_with_pinwheel").Offers(), Sign(".a.\n595\n504\n544\n.a."), {10, -2 - beat}), {124, 66});
    return t;
}

Picture FirstArrow(int beat) {
    Tableau t = Feast(Winter, ramp::blue, Floor::Earth);
    t.Draw(NewYearPine(), {10, 56});
    for (int x : {146, 164}) t.Fill({x, 52, 2, 20}, WoodDark);
    Picture target = Embossed(DiscShape(26), ramp::white);
    for (int radius : {11, 6}) target.Draw(Ring(radius, 2, Night));
    target.Draw(Ring(2, 2, Vermilion));
    // The target gives way by one pixel in beat 1, when the arrow has struck.
    t.Draw(target, {156 + beat, 52});
    t.Stand(Lefty("courtier").Sits(), {76, 58});
    t.Stand(beat ? Lefty("court_lady").Laughs(0) : Lefty("court_lady").Sits(), {100, 58});
    t.Stand(Lefty("archer").Offers(), {36, 73});
    // A tall bow, drawn and loosed.
    const auto bow = [&](int y) { return Point{46 - y * y / (beat ? 70 : 44), 59 + y}; };
    // The curve bends more while the bow is drawn: its upper end, at y -16, is 5 pixels behind the
    // grip in beat 0 and 3 in beat 1. Each sixth row from the grip is coloured as a binding.
    for (int y = -16; y <= 14; ++y) t.Draw(Picture::Typed(std::abs(y) % 6 ? "32" : "98"), bow(y));
    // Drawn, the string runs from both ends to the hand at {32, 61}. Loosed, -end - 2 turns -16
    // into 14 and 14 into -16, so each end is joined to the other and the string is straight.
    for (int end : {-16, 14}) t.Line(bow(end), beat ? bow(-end - 2) : Point{32, 61}, White);
    t.Draw(Sticker("WW4..............\n.ddddddddddddddOv\nSS3.............."), beat ? Point{139, 50} : Point{31, 59});
    if (beat) {
        t.Draw(Sparkle(5), {160, 45});
        for (int i = 0; i < 3; ++i) t.Hline(112 + 5 * i % 9, 60 + 2 * i, 16, White);
    }
    return t;
}

Picture DemonChase(int beat) {
    Tableau t = Country(Winter, Floor::Snow, Sky::Evening);
    t.Wall();
    t.Hall(44, 5, ramp::slate);
    const Picture mask = Sign(R"(
.0.........0.
.90.kkkkk.09.
..9kkwkwkk9..
.kk5544444kk.
.k5kk444kk3k.
.55W0k4k0W33.
.54444344433.
.54W11111W33.
..4W14441W3..
...4433333...
)");
    const Picture club = Sign("...Nw\n..NwwO\n.Owww.\n.www..\n.ww...\nww....\nw.....");
    t.Stand(Hop(Over(Over(Lefty("wrestler").Steps(2 * beat), mask, {0, -13}), club, {11, -9}), beat), {132, 72});
    // Steps and hop run opposite to the first demon's, so that one is in the air while the other
    // lands. The same mask serves both; here only its skin is recoloured.
    t.Stand(Hop(Over(Lefty("carpenter").Steps(2 - 2 * beat), mask.Recoloured("543", "$ts"), {0, -11}), 1 - beat), {161, 66});
    for (int i = 0; const char* trade : {"diviner", "tea_girl", "child_with_a_top"}) {
        // Neighbours throw in opposite beats. The places zigzag, with feet at y 66, 77 and 70, so
        // that the three don't stand in a line.
        t.Stand((i + beat) % 2 ? Lefty(trade).Waves(0) : Lefty(trade).Offers(), {22 + 22 * i, 66 + i % 2 * 9 + 2 * i});
        ++i;
    }
    for (int i = 0; i < 12; ++i) {  // beans
        // The beans follow a flat arc whose top is at x 98: bean 0 starts at {72, 53}, bean 6 at
        // {96, 46}. The height is worked out from the shifted x, so in beat 1 they move along the
        // arc and not merely sideways.
        const int x = 72 + 4 * i + 2 * beat, off = x - 98;
        t.Draw(Picture::Typed("97\n76"), {x, 44 + off * off / 70 + i * 5 % 14});
    }
    // The flash is beside the demon who is in the air in this beat.
    t.Draw(Sparkle(3), beat ? Point{122, 50} : Point{152, 46});
    return t;
}

Picture SumoBanquet(int beat) {
    Tableau t = Feast(Summer, ramp::red, Floor::Paving);
    for (int i = 0; const char* trade : {"courtier", "court_lady", "monk", "poet"}) {
        // Two guests sit at x 12 and 32, two at 148 and 168. Their feet are lower the further they
        // are from the middle, at y 66 and 64, which bends the row round the ring.
        const int x = i < 2 ? 12 + 20 * i : 108 + 20 * i;
        const Extra guest = i < 2 ? Lefty(trade) : Righty(trade);
        t.Stand((i++ + beat) % 2 ? guest.Waves(0) : guest.Laughs(0), {x, 60 + std::abs(x - 90) / 12});
    }
    // The same disc again 3 pixels higher leaves this one showing as the side of the mound. In the
    // same way the earth, 2 smaller than the gold disc, leaves a rim that reads as the rope.
    t.Disc(90, 69, 48, 11, Bark);
    t.Disc(90, 66, 48, 11, Sand);
    t.Disc(90, 66, 41, 9, GoldDark);
    t.Disc(90, 66, 39, 7.6, Earth);
    t.Stand(Over(Righty("diviner").Waves(beat), Sign(".99.\n9448\n9448\n.87.\n.a.."), {8, -15}), {118, 58});
    // Both wrestlers and the spark move by the same amount, so they stay locked 18 pixels apart
    // while the bout sways to and fro.
    const int push = beat ? 2 : -2;
    t.Stand(Lefty("wrestler").Offers(), {81 + push, 70});
    t.Stand(Righty("wrestler").Offers().Recoloured("xyz", "gHI"), {99 + push, 70});
    t.Draw(Sparkle(3 + 2 * beat), {90 + push, 43});
    t.Draw(Sign(".PP.P\nPPPqP\n.qq.."), {beat ? 114 : 66, 72});
    return t;
}

Picture ChrysanthemumDay(int beat) {
    Tableau t = Feast(Autumn, ramp::purple, Floor::Earth);
    for (int i = 0; i < 7; ++i) {  // prize flowers, one to a pot
        const Ramp dye = i % 3 == 0 ? ramp::yellow : i % 3 == 1 ? ramp::white : ramp::pink;
        Picture flower = Embossed(DiscShape(15), dye, 2);
        for (int petal = 0; petal < 12; ++petal) {
            // 0.5236 is a twelfth of a full turn in radians, so the twelve petals go round exactly
            // once. The casts round towards the centre on all sides, which keeps the flower even.
            const double turn = petal * .5236;
            flower.Line({int(3 * std::cos(turn)), int(3 * std::sin(turn))}, {int(7 * std::cos(turn)), int(7 * std::sin(turn))}, dye[2]);
        }
        flower.Draw(Embossed(DiscShape(3), ramp::orange));
        // The first and last pots stand in front at y 74, at the sides of the mat; the other five
        // form a row behind it.
        const Point foot{12 + 26 * i, i == 0 || i == 6 ? 74 : 57};
        t.Stand(Sign("....h....\nji..h....\n.iihh.ji.\n....hiih.\n....h....\n$$$tttsss\n.$Wttsss.\n.$tttsss."), foot);
        t.Draw(flower, foot - Point{(i + beat) % 2, 16});
    }
    t.Mat({44, 65, 92, 13}, ramp::red);
    const Picture cup = Sign("49W93\n.432.");
    // One drinks while the other lowers the cup: his goes from 6 to 9 pixels up, hers from 9 to 6.
    t.Draw(Over(Lefty("old_man").Sits(), cup, {8, -6 - 3 * beat}), {66, 75});
    t.Draw(Over(Righty("court_lady").Sits(), cup, {-9, -9 + 3 * beat}), {114, 75});
    t.Draw(Sign("..WS..\n..WS..\n.WWSS.\nWW98SU\nWWWSSU\n333222"), {90, 75});
    return t;
}

Picture FreedBirds(int beat) {
    Tableau t = Country(Autumn, Floor::Lawn);
    t.Draw(FarHall(10, 3, ramp::slate), {156, 47});
    t.Draw(Upright(MapleTree(Autumn)), {16, 58});
    Picture cage(22, 24, {11, 23});
    cage.Fill(cage.Area(), [](int x, int y) {
        // The distance from the cage's axis: above y -12 it is measured from a centre, which gives
        // a round dome; below, only sideways, which gives straight walls. Both limits are then the
        // same number, 10.
        const double dome = y < -12 ? std::hypot(x + .5, y + 12) : std::abs(x + .5);
        if (dome > 10 || y > -1) return Clear;
        if (y > -3) return y == -1 ? RedDark : Red;
        // Inside the door the bars that would fall at x 3 and 6 are left out; the edge of the cage
        // and the hoop at y -13 are drawn all the same.
        const bool is_door = x > 0 && x < 8 && y > -13;
        return dome > 9 || y == -13 || (!is_door && Wrap(x, 3) == 0) ? GoldDeep : Clear;
    });
    t.Stand(cage, {82, 73});
    t.Stand(Lefty("monk").Offers(), {62, 73});
    t.Stand(Hop(Lefty("girl_with_pinwheel").Waves(beat), beat), {42, 76});
    t.Stand(Watcher("pedlar", true).Waves(beat), {124, 75});
    t.Stand(Watcher("nurse", false).Laughs(beat), {148, 73});
    const std::vector<Picture> dove = Signs(R"(
..WW.......|...........
..WWW......|...........
...WWW..WW.|........WW.
WW.SWWWWWk8|WW.WWWWWWk8
.SWWWWWWS..|.SWWWWWWS..
...SSSSS...|...WWWSS...
...........|..WWS......
...........|..SS.......
)");
    // Neighbouring doves show opposite wing beats. They climb 9 pixels each, odd ones 20 further
    // left, so the flock rises in two lines: dove 0 at {96, 60}, dove 1 at {85, 51}.
    for (int i = 0; i < 6; ++i) t.Draw(dove[(i + beat) % 2], {96 + 9 * i - i % 2 * 20 + beat, 60 - 9 * i - beat});
    return t;
}

Picture WhiteHorseFeast(int beat) {
    Tableau t = Court(Winter);
    for (int x : {66, 116}) t.Draw(NewYearPine(), {x, 53});
    t.Draw(Plum(Spring), {12, 56});
    const NamedMount white{"white", Mount::Horse, {ramp::white, ramp::grey, ramp::red, ramp::gold, ramp::pink}};
    t.Stand(Lefty("court_lady").Laughs(beat), {28, 68});
    t.Stand(Righty("courtier").Stands(), {164, 64});
    for (int i = 0; i < 2; ++i) {
        const int x = 76 + 54 * i;
        // The stride is 1 or 3, opposite steps of the walk, and adding i keeps the two horses out
        // of step.
        t.Stand(DrawRider(white, nullptr, 1 + 2 * ((beat + i) % 2), Facing::Down), {x, 72});
        t.Stand(Righty("ox_cart_driver").Steps(2 * beat), {x - 23, 77});
    }
    return t;
}

}  // namespace

void Paint(pack::Package& package) {
    // The place in this table is the number of the rite's image and of its frame, so new rites go
    // at the end; moving one would change which scene a number shows.
    constexpr Picture (*RITES[])(int beat) = {
        NewYearBonfire, Moonviewing,    FlowerFestival, SowingPrayer, WindingStream, SevenHerbs,       SummerCleansing, TwoStars,
        IrisDay,        WelcomingFires, FirstArrow,     DemonChase,   SumoBanquet,   ChrysanthemumDay, FreedBirds,      WhiteHorseFeast};
    pack::Frames frames;
    for (int number = 0; const auto rite : RITES) {
        pack::Sheet& sheet = package.Image(number++);
        // A braced list is evaluated from left to right, so beat 0 is added to the sheet before
        // beat 1. Each frame holds the two as its layers.
        frames.push_back({sheet.Add(rite(0)), sheet.Add(rite(1))});
    }
    package.Set("Bg", frames);
}

}  // namespace art::content
