// What lies on the cells of the map. The origin is the upper left corner of the cell's box, unless said otherwise.
#include <cmath>

#include "content/pictures/game/game.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/town/chip_set.h"

namespace art::content {
namespace {

using pack::Argb;
using pack::Bitmap;

constexpr Point CENTRE{CHIP_WIDTH / 2, CHIP_HEIGHT / 2};
constexpr double SIDE = 20;
// Bit i belongs to entry i of the distances in Inside, so the two orders go together. On the
// screen these are the upper left, upper right, lower right and lower left edges.
enum Edge { FIRST_COLUMN = 1, FIRST_ROW = 2, LAST_COLUMN = 4, LAST_ROW = 8, ALL_EDGES = 15 };

// How far a pixel lies inside the nearest of these edges of its cell.
double Inside(int x, int y, int edges = ALL_EDGES) {
    // An edge falls one pixel for two across, so the way aside is halved. In the top row the pixel
    // one right of CENTRE.x has v = .25 and is inside, the next has -.25 and is outside.
    const double aside = (x + .5 - CENTRE.x) / 2, u = y + 1 + aside, v = y + 1 - aside;
    const double to[] = {u, v, SIDE - u, SIDE - v};
    // With no edge chosen the answer stays SIDE; beyond a chosen edge it is negative.
    double nearest = SIDE;
    for (int i = 0; i < 4; ++i)
        if (edges >> i & 1) nearest = std::min(nearest, to[i]);
    return nearest;
}

// The painter is asked only about pixels inside the diamond; the corners of the box get 0.
Bitmap Cell(const std::function<uint32_t(int x, int y)>& paint) {
    Bitmap cell({0, 0, CHIP_WIDTH, CHIP_HEIGHT});
    EachPixel(cell.Area(), [&](int x, int y) { cell.Set(x, y, Inside(x, y) > 0 ? paint(x, y) : 0); });
    return cell;
}

// A cord along these edges, whose colour fades towards the inside.
Bitmap Border(int edges, const Ramp& ramp) {
    return Cell([&](int x, int y) {
        // Cell still cuts at all four edges; only the depth is counted from the chosen ones.
        const double depth = Inside(x, y, edges);
        if (depth < 3) return Argb(depth < 1 ? ramp[1] : depth < 2 ? White : ramp[3]);
        // The light ends at depth 9, except with all edges, where it stays at 90 to the middle.
        return Argb(ramp[3], depth < 5 ? 150 : depth < 7 || edges == ALL_EDGES ? 90 : depth < 9 ? 40 : 0);
    });
}

// A pane of coloured light with a joint around it, so that cells can be counted.
Bitmap Pane(const Ramp& ramp, uint8_t alpha, const Picture& crest = {}) {
    Bitmap pane = Cell([&](int x, int y) {
        const double depth = Inside(x, y);
        // The outermost pixel stays empty and the next is the rim, whatever alpha is: with 0 just
        // the rim remains.
        return depth < 1 ? 0 : depth < 2 ? Argb(ramp[5], 230) : Argb(ramp[3], alpha);
    });
    pane.Draw(Centred(crest), CENTRE);
    return pane;
}

// One of the four corners of a cell, seen from its centre.
Picture Bracket(Way way) {
    Picture p(CHIP_WIDTH, CHIP_HEIGHT);
    p.Fill(p.Area(), [&](int x, int y) {
        const bool near[] = {y<4, x> 31, y > 14, x < 8};
        return near[int(way)] && Inside(x, y) > 0 && Inside(x, y) < 3 ? Ink : Clear;
    });
    return Embossed(p.WithOrigin(CENTRE), ramp::yellow).Trimmed();
}

// The cut through the ground below one lower edge of a cell: turf, soil, a wall of boulders.
Picture Cliff(bool lit) {
    constexpr int DEPTH = 17;
    const int tone = lit ? 3 : 2, left = lit ? 0 : CENTRE.x;
    Picture p(CHIP_WIDTH, CHIP_HEIGHT + DEPTH + 2);
    for (int along = 0; along < CENTRE.x; ++along) {
        // Both halves fall towards the cell's lowest point. The lit one counts from the left
        // corner, the other starts at the middle, so its along is turned round.
        const int top = CENTRE.y + (lit ? along : CENTRE.x - 1 - along) / 2, sod = 2 + (along % 5 < 2);
        const int bottom = DEPTH - (along % 10 == 5 ? 2 : along % 10 == 4 || along % 10 == 6);
        for (int down = 0; down <= bottom; ++down) {
            // The courses begin at 7, below the soil, each shifted by half a boulder of 10. Adding
            // 10 keeps the remainder from going negative at down = 0, where course is -2.
            const int course = FloorDiv(down - 7, 5), row = Wrap(down - 7, 5), at = (along + course * 5 + 10) % 10;
            // Besides the seams, rows 1 and 4 lose columns 1 and 9, which rounds the boulders'
            // corners.
            const bool joint = row == 0 || at == 0 || (row % 3 == 1 && at % 8 == 1);
            Colour c = ramp::stone[joint ? tone - 2 : row == 1 ? tone + 1 : tone];
            // Soil replaces stone above 7 and turf then replaces soil above sod, so these lines
            // must keep their order.
            if (down < 7) c = ramp::wood[down <= sod || (down == 5 && along % 7 < 2) ? tone - 1 : tone];
            if (down < sod) c = ramp::bark[tone - 2];
            p.Put(left + along, top + down, down == bottom ? Dusk : c);
        }
    }
    return p.Trimmed();
}

// A curtain of light with paper charms, standing on one edge of the cell.
Bitmap Ward(Way way, int step) {
    constexpr int HEIGHT = 14;
    // An edge takes one half of the box: Up is the upper right one, Right the lower right, Down
    // the lower left, Left the upper left.
    const bool right = way == Way::Up || way == Way::Right, far = way == Way::Up || way == Way::Left;
    Bitmap ward({right ? CENTRE.x : 0, -HEIGHT, CENTRE.x, CHIP_HEIGHT + HEIGHT});
    // A charm is three pixels wide, so the next column of light would cut into it; the charms wait
    // on a bitmap of their own.
    Bitmap charms(ward.Area());
    const Picture charm = Picture::Typed("WWW\nW3W\nW3W\nWWW\nW3W\nWWW");
    for (int out = 0; out < CENTRE.x; ++out) {
        const int x = right ? CENTRE.x + out : CENTRE.x - 1 - out, foot = far ? out / 2 : CHIP_HEIGHT - 1 - out / 2;
        // The bright rows are 0, 6 and 12 for step 0, then 2 and 8, then 4 and 10, so step has to
        // be 0 to 2. The foot is white in each of them.
        for (int up = 0; up < HEIGHT; ++up)
            ward.Set(x, foot - up,
                     up % 6 == 2 * step || !up ? Argb(White, 220 - 12 * up) : Argb(WaterLight, 170 - 11 * up));
        if (out % 10 == 5) charms.Draw(charm, {x - 1, foot - 10 - (step + out / 10) % 2});
    }
    ward.Draw(charms);
    return ward;
}

// A ring on the ground about the origin.
Bitmap Halo(int reach, int rim, const Ramp& ramp) {
    Bitmap halo({-reach, -reach / 2, 2 * reach, reach});
    EachPixel(halo.Area(), [&](int x, int y) {
        // y counts double, which presses the circle to half its height.
        const double depth = reach - std::hypot(x + .5, 2 * y + 1);
        if (depth > 0) halo.Set(x, y, depth < rim ? Argb(ramp[5]) : Argb(ramp[3], depth < 2 * rim ? 200 : 70));
    });
    return halo;
}

}  // namespace

void PaintGround(pack::Package& package) {
    const auto set = [&](const char* name, const char* image, const std::vector<Bitmap>& bitmaps) {
        pack::Frames frames;
        for (const Bitmap& bitmap : bitmaps) frames.push_back({package.Image(image).Add(bitmap)});
        package.Set(name, frames);
    };
    for (const auto& [name, dye] :
         {std::pair{"BlueRange", ramp::blue}, {"RedRange", ramp::red}, {"GreenRange", ramp::jade}}) {
        std::vector<Bitmap> borders;
        // After the four single edges come the corners where two meet: left, right, top, bottom.
        // The last has all four.
        for (int edges : std::initializer_list<int>{FIRST_COLUMN, FIRST_ROW, LAST_COLUMN, LAST_ROW,
                                                    LAST_ROW | FIRST_COLUMN, FIRST_ROW | LAST_COLUMN,
                                                    FIRST_ROW | FIRST_COLUMN, LAST_ROW | LAST_COLUMN, ALL_EDGES})
            borders.push_back(Border(edges, dye));
        set(name, "Frame", borders);
    }
    const Picture star =
        Picture::Typed("......WW......\nWWWWWWWWWWWWWW\n..WWW....WWW..\n...WW.WW.WW...\n..WWWW..WWWW..");
    const Picture ring = Picture::Typed("...WWWWWW...\nWWW......WWW\nW..........W\nWWW......WWW\n...WWWWWW...");
    set("Select", "Frame", {Border(ALL_EDGES, ramp::yellow)});
    set("Road", "Frame", {Pane(ramp::earth, 170)});
    const Picture soles =
        Picture::Typed("....WW......\n..WWWW......\n...WW...WW..\n......WWWW..\n.......WW...");
    set("Range", "Frame",
        {Pane(ramp::blue, 110), Pane(ramp::jade, 120), Pane(ramp::purple, 110), Pane(ramp::red, 110),
         Pane(ramp::orange, 230, soles)});
    set("SummonGrid", "Frame", {Pane(ramp::sky, 0)});  // the way of the raiders shows through it
    set("BuildEnable", "BuildEnable", {Pane(ramp::purple, 130, star)});
    set("FengshuiChip", "FengshuiChip", {Pane(ramp::gold, 150, ring), Pane(ramp::rose, 170, star)});
    std::vector<Bitmap> pulse, wards;
    // The division goes by pairs of steps: alpha falls in twenties from 190 at step 0 to 90 at 9
    // to 11, and is back at 170 at 19, ready for 190 again.
    for (int step = 0; step < 20; ++step) pulse.push_back(Pane(ramp::gold, 90 + 20 * (std::abs(step - 10) / 2)));
    set("FunctionChip", "FunctionChip", pulse);
    // Five frames for each way, running through steps 0, 1, 2, 0, 1.
    for (Way way : WAYS)
        for (int step = 0; step < 5; ++step) wards.push_back(Ward(way, step % 3));
    set("BonfireProtect", "BonfireBlue", wards);
    set("Fault", "Fault", {Cliff(true), Over(Cliff(true), Cliff(false)), Cliff(false)});

    // These lie about their origin.
    set("SelectChip", "SelectChip", {Bracket(Way::Up), Bracket(Way::Right), Bracket(Way::Down), Bracket(Way::Left)});
    set("Mark", "Mark", {Halo(11, 2, ramp::sky)});
    package.Set("Circle", {{package.Image("Circle").Add(Halo(80, 3, ramp::sky))},
                           {package.Image("Circle2").Add(Halo(80, 3, ramp::pink))}});
}

}  // namespace art::content
