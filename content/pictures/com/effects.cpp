// What glitters, spins and plays.
#include <cmath>

#include "content/pictures/com/com.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/widgets.h"

namespace art::content {
namespace {

std::vector<Picture> SpinningCoin() {
    // The hole is centred like the disc, so the two middles meet.
    const Picture coin = Over(Embossed(DiscShape(8), ramp::yellow), Centred(Picture(2, 2, {}, WoodDeep)));
    std::vector<Picture> frames;
    // One turn of the coin: full face for two frames, then narrowing to its edge and widening
    // again. The last 5 leads back to the first 8, which closes the loop.
    for (int width : {8, 8, 5, 2, 5}) {
        Picture p(width, 8);
        p.Ellipse(p.Area(), Ink);
        p = Embossed(p, ramp::yellow);
        // Half turned, the hole shrinks to one column in the middle of five. It keeps rows 3 and
        // 4, the middle of eight. On the edge of width 2 there is none.
        if (width == 5) p.Vline(2, 3, 2, WoodDeep);
        // The full face is taken from the coin above, which has the round hole. Boxes of one size
        // keep the middle still while the width changes.
        frames.push_back(Boxed(width == 8 ? coin : p, 10, 10));
    }
    return frames;
}

std::vector<Picture> Glitter() {  // sparks that wake one after the other and rise
    constexpr Point SPARKS[] = {{-8, -4}, {7, -11}, {-3, -18}, {9, -1}, {-10, -14}, {2, -8}};
    constexpr int REACH[] = {1, 2, 4, 4, 3, 2, 1};
    // Seventeen frames are just enough: the last spark, number 5, starts at frame 10 and lives
    // seven frames, up to 16. More sparks, or a longer life, need more frames.
    std::vector<Picture> frames(17, Picture(32, 36, {16, 30}));
    // Each spark starts two frames after the one before. It grows and fades by REACH and rises a
    // pixel every second frame, three in all.
    for (int spark = 0; spark < 6; ++spark)
        for (int age = 0; age < 7; ++age)
            frames[2 * spark + age].Draw(Sparkle(REACH[age]), SPARKS[spark] - Point{0, age / 2});
    return frames;
}

std::vector<Picture> Fizzle() {
    std::vector<Picture> frames;
    for (int age = 0; age < 8; ++age) {
        Picture puffs(48, 48, {24, 28});
        // The discs swell and then shrink: 6, 10, 10, 9, 7, 6, 4, 3. Meanwhile they drift apart
        // and rise a pixel per frame. A way of 3 is 3 pixels at age 0 and 27 / 2 = 13 at age 7.
        for (Point way : {Point{-3, 0}, {3, 1}, {-1, -3}, {2, -2}, {0, 2}})
            puffs.DrawFlat(DiscShape(age < 2 ? 6 + 4 * age : 13 - 3 * age / 2),
                           {way.x * (age + 2) / 2, way.y * (age + 2) / 2 - age}, Ink);
        // Embossed only after all five discs are drawn flat, so that where they overlap they are
        // shaded as one cloud.
        frames.push_back(Embossed(puffs, ramp::plaster));
    }
    return frames;
}

Picture Aura(const Ramp& ramp, int flicker) {  // tongues of flame round somebody who gives his all
    Picture p(34, 40, {17, 38});
    p.Fill(p.Area(), [&](int x, int y) {
        // Tongues repeat every 8 pixels. A flicker of 1 shifts them by 4, half of that, so tips
        // and gaps change places between the two frames.
        const double across = (x + .5) / 16, tongue = std::abs(Wrap(x + 4 * flicker, 8) - 4);
        // The flame is at most 28 + 2 * 4 = 36 high and fits into the 38 rows above the origin.
        // The maximum keeps the root from a negative number in the outermost columns, where across
        // passes 1.
        const double top = 28 * std::sqrt(std::max(0., 1 - across * across)) + 2 * tongue, depth = top + y;
        // Below y = -8 half an ellipse, ten pixels deep, rounds off the foot.
        const bool below = y > -8 && std::hypot(across, (y + 8) / 10.) > 1;
        return depth < 0 || below || std::abs(across) > 1 ? Clear : ramp[depth < 3 ? 3 : depth < 9 ? 4 : 5];
    });
    return p;
}

Picture StorytellersRoom() {
    // The screen leaves one pixel of wood at the top and the sides. The storyteller is not in the
    // picture, since his frames are the set BiwaMaster.
    Picture room(158, 38, {}, WoodDeep);
    room.Draw(GoldScreen(156, 37, 11), {1, 1});
    Picture cushion(26, 6);
    cushion.Ellipse(cushion.Area(), Ink);
    room.Draw(Embossed(cushion, ramp::red), {16, 28});
    room.Draw(BeckoningCat(false), {122, 35});
    return room;
}

}  // namespace

void PaintEffects(pack::Package& package) {
    SetOn(package, "MoneyAnim", "MoneyIcon", SpinningCoin());
    SetOn(package, "Kiran", "Kiran", {Sparkle(2, Gold), Sparkle(4, Gold), Sparkle(5, Gold), Sparkle(3, Gold)});
    SetOn(package, "Kirakira", "Kirakira", Glitter());
    std::vector<Picture> built = Burst(11, 7, RoseLight);
    built.emplace_back();  // the code stays on the last frame
    SetOn(package, "BuildEffect", "Kirakira", built);
    SetOn(package, "ItemUseSuccess", "ItemUseSuccess", Burst(34, 10, GoldLight));
    SetOn(package, "ItemUseFailure", "ItemUseFailure", Fizzle());
    // Two frames of flicker for each colour: 0 and 1 are gold, 2 and 3 red.
    SetOn(package, "Aura", "Aura", {Aura(ramp::gold, 0), Aura(ramp::gold, 1), Aura(ramp::red, 0), Aura(ramp::red, 1)});
    SetOn(package, "AssistanttHappy", "Resource", {BeckoningCat(false), BeckoningCat(true)});
    SetOn(package, "BiwaBg", "BiwaBg", {StorytellersRoom()});
    SetOn(package, "BiwaMaster", "BiwaMaster", {Storyteller(0), Storyteller(1), Storyteller(2)});
}

}  // namespace art::content
