// The soft keys and the view's built-in controls. All but the marker are drawn at two thirds of their size.
#include <cmath>

#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/packer/package.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

using pack::FramesOf;
using pack::Sheet;

// Paints the controls from plain shapes and files them on three sheets, for small controls, keys
// and the direction pad. Each painter returns its pictures in a fixed order, and that order
// becomes the order of the frames in the set, so a picture put in between would shift those after
// it. The backing is shared by the band, the keypad and the full pad, which keeps their pattern
// and beam alike.
constexpr int PAD_WIDTH = 360;
// This order sets the frames of Keys: the first key takes 0 to 2, the second 3 to 5, and so on.
// The third kind, pressed down, is thus frame 8.
constexpr Press STATES[] = {Press::Off, Press::Up, Press::Down};

// Dark lacquer with a pattern of waves, under a red beam.
Picture Backing(int width, int height) {
    Picture p(width, height);
    p.Fill(p.Area(), Brocade(Weave::Waves, RedDeep, Ink));
    // The beam takes the rows 0 to 6, one for each colour. Band cuts at row 7 and relies on that
    // count.
    int y = 0;
    for (Colour line : {Ink, Coral, Red, Red, RedDark, GoldLight, Ink}) p.Hline(0, y++, width, line);
    return p;
}

Picture Band() {  // above the view, so its beam runs along the bottom
    const Picture backing = Backing(PAD_WIDTH, 67);
    // Rows 7 to 66 move up to 0 to 59, and the beam then fills 60 to 66. It is moved and not
    // mirrored, so its light still falls from above.
    Picture p = backing.Cropped({0, 7, PAD_WIDTH, 67});
    p.Draw(backing.Cropped({0, 0, PAD_WIDTH, 7}), {0, 60});
    return p;
}

Picture CornerPlate() {  // behind the left key, where the keys lie over the town
    Picture p(93, 59);
    // The plate sticks out of the picture by 20 pixels on the left and 21 below, so only its upper
    // and right edges and the corner between them show. Each ring covers the inside of the one
    // before, hence from the outside in.
    const Rect plate{-20, 0, 113, 80};
    int inset = 0;
    for (Colour ring : {Ink, Vermilion, Red, GoldLight, RedDeep}) Plate(p, plate.Inset(inset++), ring, 6);
    return p;
}

std::vector<Picture> Keys() {
    std::vector<Picture> keys;
    for (Press press : STATES) keys.push_back(Boxed(Studded(Key(82, 42, Tone::Indigo, press, 5), press), 90, 44));
    for (Press press : STATES) keys.push_back(Key(48, 28, Tone::Paper, press));
    for (Press press : STATES) keys.push_back(Key(48, 28, Tone::Wood, press));
    for (Press press : STATES) keys.push_back(Key(60, 33, Tone::Wood, press, 5));
    return keys;
}

std::vector<Picture> Arrows() {
    const auto arrow = [](Way way, const Ramp& ramp) {
        // The padding comes before the outline, to leave it a free pixel all round.
        return Embossed(TriangleShape(10, way), ramp, 2).Padded(1).Outlined(Ink);
    };
    return {arrow(Way::Left, ramp::yellow), arrow(Way::Left, ramp::red),  arrow(Way::Right, ramp::yellow),
            arrow(Way::Right, ramp::red),   arrow(Way::Up, ramp::yellow), arrow(Way::Down, ramp::yellow)};
}

std::vector<Picture> PlusAndMinus() {
    // The frames run plus up, plus down, minus up, minus down. These keys have no Off state.
    const Picture plus = CrossShape(14, 4), minus(14, 4, {}, Ink);
    std::vector<Picture> keys;
    for (const Picture& sign : {plus, minus})
        for (Press press : {Press::Up, Press::Down})
            keys.push_back(Signed(Key(28, 30, Tone::Indigo, press, 6), Embossed(sign, ramp::white), press));
    return keys;
}

// Four corners that lie about their points, then the left, right, top and bottom edge.
pack::Frames Marker(Sheet& sheet) {
    constexpr int SIDE = 40;
    // With the origin at {4, 4} the box reaches from -4 to 43. The insets 2, 3 and 4 put the left
    // edges of the rings at -2, -1 and 0, and erasing 1 to 38 leaves a frame three pixels thick
    // with an empty middle.
    Picture box(SIDE + 8, SIDE + 8, {4, 4});
    int inset = 2;
    for (Colour ring : {RedDark, Vermilion, GoldPale}) Plate(box, box.Area().Inset(inset++), ring, 2);
    EachPixel({1, 1, SIDE - 2, SIDE - 2}, [&](int x, int y) { box.Erase(x, y); });
    const pack::Frame parts = NineParts(sheet.Add(box), 8);
    // Parts on the far side are pulled back by SIDE, so that each lies about its own point. The
    // innermost pixel of the right edge, at 39, comes to -1.
    const auto from = [&](int part, int x, int y) { return pack::Frame{parts.at(part).Moved({-x, -y})}; };
    return {from(0, 0, 0), from(2, SIDE, 0), from(8, SIDE, SIDE), from(6, 0, SIDE),
            from(3, 0, 0), from(5, SIDE, 0), from(1, 0, 0),       from(7, 0, SIDE)};
}

// A ring of four keys round a fifth. A lit key is cut out at the place where the pad draws it.
std::vector<Picture> FullPad() {
    constexpr Point MIDDLE{180, 92};
    // Up, right, down, left and then the middle key. The array ahead and WAYS are read with the
    // same index, so all three must keep this order. The places are measured on the whole pad.
    constexpr Rect PLACES[] = {
        {117, 1, 126, 63}, {210, 27, 62, 128}, {117, 118, 126, 63}, {88, 27, 62, 128}, {130, 41, 100, 100}};
    std::vector<Picture> frames{Backing(PAD_WIDTH, 180)};
    frames[0].Draw(Ring(88, 88, Ink), MIDDLE);
    frames[0].Draw(Ring(87, 2, GoldDark), MIDDLE);
    for (int key = 0; key < 5; ++key) {
        const bool is_select = key == 4;
        Picture shape(180, 180, {90, 90});
        shape.Fill(shape.Area(), [&](int x, int y) {
            const double u = x + .5, v = y + .5, far = std::hypot(u, v);
            if (is_select) return far < 43 ? Ink : Clear;
            // A key owns the quarter where its own direction outweighs the sideways distance by
            // more than 3, which leaves a gap along the diagonals. At u 60.5, v 0.5 the right key
            // wins, as 60.5 is more than 3.5; at 50.5, 48.5 no key does.
            const double ahead[] = {-v, u, v, -u};
            return far > 47 && far < 83 && ahead[key] > std::abs(key % 2 ? v : u) + 3 ? Ink : Clear;
        });
        // Lit and unlit keys share this painter and differ only in colour, so a lit one covers its
        // unlit place exactly. The arrow sits 65 out, halfway between the radii 47 and 83. Frame 0
        // is the whole unlit pad, and key n lights up in frame n + 1.
        const auto paint = [&](const Ramp& body, const Ramp& sign) {
            Picture p = Embossed(shape, body, 4);
            if (is_select) p.Draw(Embossed(BlossomShape(44), sign, 2), {0, -1});
            else p.Draw(Embossed(Pointing(Moved(TriangleShape(13, Way::Right), {65, 0}), WAYS[key]), sign, 2));
            return Moved(p, MIDDLE);
        };
        frames[0].Draw(paint(is_select ? ramp::red : ramp::blue, ramp::yellow));
        frames.push_back(paint(ramp::yellow, ramp::red).Cropped(PLACES[key]));
    }
    return frames;
}

std::vector<Picture> Batteries() {  // five levels, then charging
    std::vector<Picture> frames;
    for (int level = 0; level <= 5; ++level) {
        Picture p(26, 15);
        Plate(p, {0, 1, 23, 13}, Silk, 1);
        p.Fill({23, 5, 2, 5}, Silk);
        p.Fill({1, 2, 21, 11}, Ink);
        // Bar i starts at 2 + 5i, so four bars end at column 20, one short of the inner edge.
        // Charging is level 5 but shows four bars, with the bolt on top. A lone bar is red.
        for (int i = 0; i < std::min(level, 4); ++i) p.Fill({2 + 5 * i, 3, 4, 9}, level == 1 ? Vermilion : Grass);
        if (level == 5)
            p.Draw(Sticker("....99.\n...99..\n..99...\n.999999\n999999.\n...99..\n..99...\n.99...."), {7, 2});
        frames.push_back(p);
    }
    return frames;
}

}  // namespace

void Paint(pack::Package& package) {
    Sheet& controls = package.Image(0, "Controls");
    Sheet& keys = package.Image(1, "Keys");
    Sheet& pad = package.Image(2, "Pad");
    constexpr DigitTone SMALL_PRINT{Paper, Paper, RedDeep};

    package.Set("Arrow", FramesOf(controls, Arrows()));
    package.Set("Marker", Marker(controls));
    package.Set("PlusMinus", FramesOf(controls, PlusAndMinus()));
    package.Set(
        "Track",
        FramesOf(controls, {Signed(Key(16, 24, Tone::Red), Picture::Typed("9.9\n9.9\n9.9\n9.9\n9.9\n9.9\n8.8"))}));

    package.Set("Button", FramesOf(keys, Keys()));
    package.Set("Copyright",
                FramesOf(keys, {Japanese("みやこ", SMALL_PRINT), Lettered("MIYAKO", DigitSize::Short, SMALL_PRINT)}));
    package.Set("Velmo", FramesOf(keys, {Boxed(CatFace(false), 22, 24), Boxed(CatFace(true), 22, 24)}));
    package.Set("PadOn", FramesOf(keys, {Embossed(CrossShape(18, 6), ramp::blue),
                                         Embossed(TriangleShape(9, Way::Down), ramp::blue)}));
    package.Set("Battery", FramesOf(keys, Batteries()));
    std::vector<Picture> watch = Numerals(DigitSize::Medium, WHITE_DIGITS, ":");
    // All signs move by the same amount, so digits and colon stay in line.
    for (Picture& sign : watch) sign = Moved(sign, {1, 2});
    package.Set("Watch", FramesOf(keys, watch));

    package.Set("Keypad", FramesOf(pad, {Band(), Backing(PAD_WIDTH, 100)}));
    package.Set("Soft", FramesOf(pad, {CornerPlate(), CornerPlate().Mirrored().WithOrigin({})}));
    package.Set("FullPad", FramesOf(pad, FullPad()));
}

}  // namespace art::content
