#include "tools/art/export/ground.h"

#include <filesystem>

#include "tools/art/base/png.h"

namespace art {
namespace {

constexpr int WIDTH = 40, HEIGHT = 20, COLUMNS = 16;

struct Border {
    Floor floor, other;
};
constexpr Border BORDERS[] = {{Floor::Earth, Floor::Grass}, {Floor::Garden, Floor::Earth},
                              {Floor::Grass, Floor::Water}, {Floor::Earth, Floor::Water},
                              {Floor::Flags, Floor::Water}, {Floor::Water, Floor::Earth}};
constexpr Floor PLAIN[] = {Floor::Grass, Floor::Earth, Floor::Flags, Floor::Garden, Floor::Gravel};

// One cell cut out of a painted ground.
Picture Cut(const Ground& ground, int x, int y) {
    const Point corner{(x - y) * WIDTH / 2 - WIDTH / 2, (x + y) * HEIGHT / 2};
    Picture painted(WIDTH, HEIGHT, Point{} - corner), cell(WIDTH, HEIGHT);
    ground.Paint(painted);
    EachPixel(painted.Area(), [&](int px, int py) {
        if (Ground::CellAt(px, py) == Point{x, y}) cell.Put(px - corner.x, py - corner.y, painted.At(px, py));
    });
    return cell;
}

Picture BorderCell(Season season, const Border& b, int mask) {
    Ground g(season);
    g.Lay(b.floor, -3, -3, 7, 7);
    if (mask & 1) g.Lay(b.other, -3, -3, 3, 7);
    if (mask & 2) g.Lay(b.other, 1, -3, 3, 7);
    if (mask & 4) g.Lay(b.other, -3, -3, 7, 3);
    if (mask & 8) g.Lay(b.other, -3, 1, 7, 3);
    return Cut(g, 0, 0);
}

}  // namespace

Picture GroundSheet(Season season) {
    Picture sheet(COLUMNS * WIDTH, int(std::size(BORDERS) + std::size(PLAIN)) * HEIGHT);
    int row = 0;
    for (const Border& b : BORDERS) {
        for (int mask = 0; mask < COLUMNS; ++mask)
            sheet.Draw(BorderCell(season, b, mask), {mask * WIDTH, row * HEIGHT});
        ++row;
    }
    for (Floor floor : PLAIN) {
        Ground g(season);
        g.Lay(floor, -Ground::REACH, -Ground::REACH, 2 * Ground::REACH, 2 * Ground::REACH);
        for (int i = 0; i < COLUMNS; ++i) sheet.Draw(Cut(g, i % 4, i / 4), {i * WIDTH, row * HEIGHT});
        ++row;
    }
    return sheet;
}

void ExportGround(const std::string& folder) {
    std::filesystem::create_directories(folder);
    for (int i = 0; i < 4; ++i) SavePng(GroundSheet(Season(i)), folder + "/" + std::string(SEASON_NAMES[i]) + ".png");
}

}  // namespace art
