// While the game loads, two courtiers keep a ball in the air.
#include "tools/art/interface/extras.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/town/plants.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

// WIDTH and HEIGHT include the frame; RIM is what it takes on each side, leaving 150 by 98 for the
// picture.
constexpr int WIDTH = 164, HEIGHT = 112, RIM = 7;

// Raked sand before a palace wall. The players stand 20 pixels above the window's lower edge.
Picture Court() {
    // Rows: the wall's tiles begin at WALL and take 6, its face goes on to GROUND, with 4 rows of
    // stone at the foot, and the sand fills the rest.
    constexpr int WALL = 52, GROUND = 76;
    Picture p(WIDTH, HEIGHT, {}, Frost);
    p.Fill({0, 0, WIDTH, 24}, WaterLight);
    for (Rect cloud : {Rect{0, 21, 70, 5}, {96, 17, 50, 5}, {112, 21, 60, 5}, {62, 33, 44, 5}})
        Plate(p, cloud, White, 2);
    p.Disc(60, 62, 44, 20, JadePale);
    p.Disc(118, 62, 40, 15, JadePale);
    p.Fill({0, WALL, WIDTH, 6}, [](int x, int y) {
        return y == WALL ? TilePale : y == WALL + 5 ? TileDark : x % 4 ? TileLight : Tile;
    });
    p.Fill({0, WALL + 6, WIDTH, GROUND - WALL - 6}, [](int x, int y) {
        if (y >= GROUND - 4) return y == GROUND - 1 || (x + y / 2 * 5) % 10 == 0 ? StoneDark : Stone;
        return x % 27 < 2 ? (x % 27 ? Red : Vermilion) : y < WALL + 8 ? Plaster : Silk;
    });
    p.Fill({0, GROUND, WIDTH, HEIGHT - GROUND}, [](int, int y) { return y % 5 == 1 ? Sand : Earth; });
    p.Disc(WIDTH / 2, 92, 56, 10, Paper);
    p.Draw(CherryTree(Season::Spring).day, {21, 72});
    p.Draw(PineTree(Season::Spring).day, {146, 72});
    // The crop cuts off what would show beyond the frame; moving the rest by RIM puts it back at
    // its old coordinates, so it still fits under the frame.
    return Moved(p.Cropped(p.Area().Inset(RIM)), {RIM, RIM});
}

}  // namespace

void Paint(pack::Package& package) {
    Picture cloth(128, 128);
    cloth.Fill(cloth.Area(), Brocade(Weave::Waves, TileDeep, WaterDeep));
    package.Simple("Bg", {cloth});

    Picture frame = Framed(Frame::Window, WIDTH, HEIGHT);  // its corner fittings reach over the picture
    // Only the window's plain filling is erased. Fittings that reach inside the rim have other
    // colours and stay, so they lie over the court.
    EachPixel(frame.Area().Inset(RIM), [&](int x, int y) {
        if (frame.At(x, y) == Paper || frame.At(x, y) == Earth) frame.Erase(x, y);
    });
    pack::Sheet& window = package.Image("Window");
    // Packed once and used twice: the whole window, and its inside as a part of the same piece.
    const pack::Piece whole = window.Add(Over(Court(), frame));
    package.Set("Window", {{whole, whole.Part(frame.Area().Inset(RIM))}});

    std::vector<Picture> ball;
    for (int step = 0; step < 4; ++step) ball.push_back(Standing(KemariBall(8, step)));
    SetOn(package, "Ball", "Ball", ball);
    Picture shadow(8, 3, {4, 1});
    shadow.Ellipse(shadow.Area(), BarkLight);
    SetOn(package, "BallShadow", "Ball", {shadow});
    SetOn(package, "Chara", "Chara",
          {KemariPlayer(0, Kick::Wait), KemariPlayer(0, Kick::Kick), KemariPlayer(0, Kick::Hold),
           KemariPlayer(1, Kick::Wait), KemariPlayer(1, Kick::Kick)});

    Picture track(132, 7), filled(130, 5);  // at half size; the filling starts one unit inside
    Plate(track, track.Area(), GoldDark, 1);
    track.Fill(track.Area().Inset(1), Ink);
    const Picture gold = Filling(5, ramp::yellow);
    // Column 0 of the filling is repeated across the bar, so only its shading from top to bottom
    // counts.
    filled.Fill(filled.Area(), [&](int, int y) { return gold.At(0, y); });
    SetOn(package, "Bar", "Bar", Enlarged({track, filled}));
}

}  // namespace art::content
