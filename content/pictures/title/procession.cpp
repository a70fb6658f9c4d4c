// The ox cart in the middle of the view, and by night its torch bearers. The game darkens all but the flames.
#include <cmath>
#include <numbers>

#include "content/pictures/title/title.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/frames.h"
#include "tools/art/interface/shapes.h"

namespace art::content {
namespace {

// Paints the cart, the torch bearer and the flames in four steps each, and the lights as separate
// pictures to be added to the scene. Cart puts together ox, cabin and wheel from the same step, so
// that legs, jolt and spokes keep time. Everything about the cart is painted rolling to the right
// and mirrored as a whole for the night, so the lights that go with it must be placed for the
// mirrored cart. PaintProcession runs the painters and fills the sets.
constexpr int STEPS = 4;
constexpr Point AXLE{-22, -14};  // the cart is painted rolling to the right
// In the cabin's own coordinates. CartLights uses it too, to put the lamp behind the blind, so
// both move together.
constexpr Rect BLIND{-30, -40, 17, 9};

Picture Wheel(int step) {
    constexpr int SPOKES = 8;
    Picture p(30, 30, {15, 15});
    for (int i = 0; i < SPOKES; ++i) {
        // Each step turns the wheel by a quarter of the gap between two spokes, 11.25 degrees.
        // After four steps a spoke stands where the next one was, and the loop closes without a
        // jump.
        const double turn = (i + double(step) / STEPS) * 2 * std::numbers::pi / SPOKES;
        const auto out = [turn](double far) {
            // Rounds down on both sides of zero; a plain cast would round towards the hub and make
            // the spokes uneven.
            return Point{int(std::floor(far * std::cos(turn))), int(std::floor(far * std::sin(turn)))};
        };
        p.Line(out(2) + Point{0, 1}, out(11) + Point{0, 1}, RedDeep);
        p.Line(out(2), out(11), Vermilion);
    }
    // The rim covers the outer ends of the spokes, and the hub, drawn last, the inner ones. The
    // studs sit on the rim and so must follow it.
    p.Draw(Embossed(Ring(13, 3, Ink), {{Ink, Ink, Night, Dusk, Heather, Mist}}));
    for (int i = 0; i < SPOKES; ++i) {
        const double turn = (i + double(step) / STEPS) * 2 * std::numbers::pi / SPOKES;
        p.Put(int(std::floor(11.6 * std::cos(turn))), int(std::floor(11.6 * std::sin(turn))), GoldLight);
    }
    p.Draw(Embossed(DiscShape(4), ramp::yellow));
    return p;
}

Picture Cabin(const Ramp& cloth) {
    Picture p(100, 60, {50, 58});
    p.Fill({-44, -19, 68, 2}, [](int x, int y) {
        return x < -41 || x > 20 ? Gold : y == -19 ? Dusk : Night;
    });  // the shaft
    p.Fill({-37, -44, 31, 25}, Brocade(Weave::Rings, cloth[2], cloth[3]));
    // The heights are negative, and so is their remainder: -44, -36, -28 and -20 give -4 and
    // become gold.
    for (int x : {-38, -7}) p.Fill({x, -44, 2, 25}, [](int, int y) { return y % 8 == -4 ? GoldLight : Night; });
    p.Fill({-38, -22, 33, 3}, [](int x, int y) { return y == -22 ? GoldLight : x % 5 ? Red : Gold; });
    p.Fill(BLIND.Inset(-1), GoldLight);
    p.Fill(BLIND, [](int x, int y) { return (x - BLIND.x) % 6 == 5 ? LeafDark : y % 2 ? GrassLight : GrassPale; });
    // The sleeves of the lady inside hang out from under the front blind, layer over layer.
    p.Fill({-5, -42, 2, 15}, [](int, int y) { return y % 2 ? Grass : GrassPale; });
    int layer = 0;
    for (Colour silk : {White, RoseLight, Rose, Red}) {
        // Each layer lies 2 lower than the last and sticks out one pixel further, from 3 wide at
        // the top to 6 at the bottom.
        p.Fill({-5, -27 + 2 * layer, 3 + layer, 2}, silk);
        ++layer;
    }
    p.Fill({-45, -56, 47, 13}, [](int x, int y) {  // the roof: wickerwork, arched, and turned up at the eaves
        const double out = std::abs(x + 22) / 23.;
        // Here out runs from 0 at the ridge, x = -22, to 1 at the eaves. In the middle the roof
        // fills -53 to -44. At x = -45 the curve has sunk by its full 7 and the tip turns up by 1,
        // which leaves -47 to -46.
        const int top = -53 + int(7 * std::min(out / .8, 1.) * std::min(out / .8, 1.)) - (out > .9),
                  bottom = out > .9    ? -46
                           : out > .78 ? -45
                                       : -44;
        if (y < top || y > bottom) return Clear;
        return y == bottom              ? Gold
               : y == bottom - 1        ? Night
               : y == top               ? GrassLight
               : Wrap(x + 2 * y, 4) < 2 ? JadeLight
                                        : Jade;
    });
    for (int x : {-42, -1}) p.Draw(Picture::Typed(".4.\n.4.\n.9.\n543\n543\n4.3"), {x - 1, -44});
    return p.Outlined(Ink);
}

Picture Ox(int step, bool white) {
    const Picture body = Picture::Typed(R"(
.......................W......W..
.......................WS....WS..
........................WSwwwS...
...wwVVVw54443wVVVww...wwVVwwww..
.wwVVwwww54443wwwwwww4wBkwwwwwww.
.wVwwwwww99998wwwwwww4wwkwwwWKww.
kwwwwwww5444443wwwwwww4wwwwwWKwww
kwwwwwww5449943wwwwwww4wwwwwwwCCC
kwwwwwww5449843wwwwwww4wkwwwwCCAB
kwwwwwww5444443wwwwwww4wwkkwwCCCB
k.wwwwww9999988wwwwwww43kk.kkkBB.
k.wwwwww4.4.3.3wwwwwwk98.........
kkwwwwwwwwwwwwwwwwwwkk87.........
k.kwwwwkkkkkkkkkwwwwk............
...kwwkkkkkkkkkkkwwk.............
)");
    constexpr int STRIDE[] = {2, 0, -2, 0};
    Picture p(40, 26, {3, 25});
    for (bool near : {false, true})
        for (int hip : {3, 17}) {
            // Legs move in diagonal pairs: near hind with far fore, and the other two against
            // them. On the odd steps one pair passes under the body with its hooves a pixel off
            // the ground, the first pair in step 1 and the second in step 3.
            const int stride = STRIDE[step] * (near == (hip == 3) ? 1 : -1),
                      lifted = step % 2 && (near == (step == 1)) == (hip == 3);
            // The shift grows towards the hoof. With a stride of 2 it is 0 at -7, 1 at -5 and 2 at
            // -2, so the leg slants while its top stays at the hip.
            for (int y = -7; y < -1 - lifted; ++y)
                p.Hline(hip + (near ? 0 : 1) + stride * (y + 8) / 6, y, 3,
                        y == -2 - lifted ? Plaster
                        : near           ? Dusk
                                         : Night);
        }
    // The body goes over the tops of the legs and rises a pixel on the odd steps, when the legs
    // pass each other.
    p.Draw(body, {0, -21 - step % 2});
    // Recoloured before the outline is drawn, so the outline is Ink by day and by night.
    return (white ? p.Recoloured("wVkWS", "SWU98") : p).Outlined(Ink);
}

pack::Bitmap Cart(int step, bool night) {
    Picture p(120, 64, {60, 60}), shadow = p;
    shadow.Ellipse({-44, -4, 48, 7}, Night);
    shadow.Ellipse({6, -4, 34, 6}, Night);
    // The driver walks along only by day, and his shadow with him.
    if (!night) {
        const Look& cowherd = LookOfTrade("ox_cart_driver");
        p.Draw(DrawFigure(cowherd, {Pose::Walk, step, Facing::Right, HandsOf(cowherd)}), {49, -1});
        shadow.Ellipse({42, -3, 14, 5}, Night);
    }
    p.Draw(Ox(step, night), {6, 0});
    // The cabin sinks by a pixel in step 2, as if over a bump. The wheel comes last because it
    // stands in front of the cabin.
    p.Draw(Cabin(night ? ramp::red : ramp::purple), {0, step == 2 ? 1 : 0});
    p.Draw(Wheel(step), AXLE);
    // The shadow is translucent and the rest is not, so the two are joined only here. Both are
    // mirrored alike, or the shadow would part from the cart.
    pack::Bitmap cart(night ? shadow.Mirrored() : shadow, 70);
    cart.Draw(night ? p.Mirrored() : p);
    return cart;
}

Picture Bearer(int step) {  // a paper spirit who walks to the left; the torch ends at (-7, -24)
    Picture p = Picture::Typed(R"(
.cb...........
cbba..........
.cb...........
.dc...kk......
.dc..kkk......
.dc.WWWWWW....
.dcWWWWWWWS...
.dcWKWWKWWS...
.dcWKWWKWWS...
.dcCWWWWCWS...
.dc.WW3WWS....
WWWWWWWWWWWWS.
WWWWWW33WWWWSS
.dcSW3333WSSS.
.dc.WW33WS....
....W3WW3S....
....WWWWWS....
....WWWWWS....
)");
    constexpr std::string_view LEGS[] = {"WWWS.WWS.\nWWS...SSS\nWS.....SU", "..WWWSS..\n..WWSSU..\n..WS.....",
                                         ".WWSWWSS.\nSSU..WWS.\nSU....WS.", "..WWWSS..\n..SSWWS..\n....WS..."};
    // The legs are set on below the last row of the body, so the picture grows downwards.
    p = Over(p, Picture::Typed(LEGS[step]), {2, p.Height()});
    return Moved(p.Padded(1).Outlined(), {-8, -22 - step % 2});
}

Picture Flame(int flicker, int height, const std::array<Colour, 4>& from_outside) {  // the origin is its root
    Picture p(13, height + 3, {6, height});
    p.Fill(p.Area(), [&](int x, int y) {
        // Here up is 0 at the lowest row and 1 at the tip. Odd flickers are a pixel shorter. The
        // sway grows with the square of the height, so the root stays on the torch, and 1.57 is
        // about a quarter turn, so four flickers make a full swing.
        const double up = (2. - y) / (height + 2 - flicker % 2),
                     sway = up * up * 2.4 * std::sin(flicker * 1.57 + up * 3);
        // The width is nothing at both ends and greatest a third of the way up: about 4 pixels to
        // each side for a height of 12. Depth, counted from the edge inwards, picks the colour.
        const double half = height * .9 * std::sqrt(up) * (1 - up), depth = half - std::abs(x - sway);
        return up <= 0 || up >= 1 || depth < 0 ? Clear
                                               : from_outside[std::clamp(int(depth * 1.1 + (up < .4 ? .5 : 0)), 0, 3)];
    });
    return p;
}

// Lamplight in three even steps, to be added.
Light Glow(int across, int down, Rgb step) {
    Light glow(2 * across, 2 * down, {across, down});
    EachPixel(glow.Area(), [&](int x, int y) {
        const double far = std::hypot((x + .5) / across, (y + .5) / down);
        // A pixel gains one step for each reach it lies within. With {26, 14, 2} the middle comes
        // to {78, 42, 6} and the outermost band stays at {26, 14, 2}.
        for (double reach : {1., .72, .42})
            if (far < reach) glow.Set(x, y, glow.At(x, y) + step);
    });
    return glow;
}

// Drawn 5 to the left of the cart's origin and 15 above it: the lamp behind the blind, and ghost fires that follow.
pack::Frames CartLights(pack::Sheet& sheet) {
    constexpr Point FROM_CART{5, 15};
    Light blind = Glow(26, 20, {26, 17, 3});
    // Replaces the glow with an even, brighter light over the blind itself. Its sides are odd, so
    // it lies exactly about the middle.
    EachPixel({-BLIND.w / 2, -BLIND.h / 2, BLIND.w, BLIND.h}, [&](int x, int y) { blind.Set(x, y, {200, 125, 10}); });
    // The night cart is mirrored, so the middle of the blind is at x = 22 and not at -22. With
    // FROM_CART added the lamp lands at {27, -21}.
    const pack::Piece lamp = sheet.Add(blind)
                                 .Blended(pack::Blend::Light)
                                 .Moved(FROM_CART + Point{-BLIND.x - BLIND.w / 2, BLIND.y + BLIND.h / 2});
    const pack::Piece halo = sheet.Add(Glow(10, 11, {6, 16, 26})).Blended(pack::Blend::Light);
    // Divisible by 12, the length of four flickers at three frames each, and also one full turn of
    // the bobbing below. Both therefore end where they began.
    constexpr int LOOP = 48;
    pack::Frames frames(LOOP, {lamp});
    for (int frame = 0; frame < LOOP; ++frame)
        for (Point home : {Point{-34, -30}, {-6, -44}, {56, -34}}) {
            const Point at =
                home + Point{0, int(std::lround(2.5 * std::sin(frame * 2 * std::numbers::pi / LOOP + home.x)))};
            frames[frame].push_back(halo.Moved(at - Point{0, 3}));
            // Halving home.x gives -17, -3 and 28, so the three fires do not flicker in step. The
            // flame follows its halo in the frame and is not blended as light.
            frames[frame].push_back(
                sheet.Add(Flame(Wrap(frame / 3 + home.x / 2, STEPS), 9, {Blue, WaterLight, Frost, White})).Moved(at));
        }
    return frames;
}

}  // namespace

void PaintProcession(pack::Package& package) {
    constexpr int NIGHT_FRAME = 5, FLAME_POINT = -10;
    // The cart's frames 0 to 3 are the day and 5 to 8 the night; frame 4 stays empty.
    pack::Frames cart(NIGHT_FRAME + STEPS), bearer, flames;
    for (int step = 0; step < STEPS; ++step) {
        cart[step] = {package.Image("Gissha").Add(Cart(step, false))};
        cart[NIGHT_FRAME + step] = {package.Image("Gissha").Add(Cart(step, true))};
        // The second piece only marks where the flame belongs. It rises with the same step % 2 as
        // the bearer, which keeps the fire on the torch.
        bearer.push_back({package.Image("ShikiTorch").Add(Bearer(step)),
                          pack::Piece::Marker(FLAME_POINT, {-7, -23 - step % 2, 1, 1})});
        flames.push_back({package.Image("Torch").Add(Flame(step, 12, {Vermilion, Coral, GoldLight, GoldPale}))});
    }
    package.Set("Gissha", cart);
    package.Set("ShikiTorch", bearer);
    package.Set("Torch", flames);
    pack::Sheet& lights = package.Image("Light");
    const auto added = [&](const Light& light) { return lights.Add(light).Blended(pack::Blend::Light); };
    package.Set("TorchLight",
                {{added(Glow(22, 22, {26, 14, 2})).Moved({0, -2}), added(Glow(36, 13, {24, 14, 2})).Moved({4, 23})}});
    package.Set("Light", CartLights(lights));
}

}  // namespace art::content
