// The tests' village as a town to build in.
#include <array>

#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"
#include "tests/fixtures/village.h"
#include "examples/showroom/town/map_form.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

// clang-format off
const fixture::Village::Rows VILLAGE = {
    "TT.T....~~..T..TT.T.",
    "T..*.T..~~...*...T.T",
    ".######.~~.#######..",
    ".#mmm.T.~~.#T.bb*.T.",
    "T#mmm*..~~.#*.bb....",
    ".#L=.h.t~~.#h.=L.h..",
    ".#.=====__=======.T.",
    "..*=L.T.~~.L*=.ss...",
    ".h.=ss..~~.t.=====*.",
    ".=======__====..T=..",
    "T..=*h.L~~..T=.h.=.T",
    "...=.=..~~~*.=====..",
    ".bb=.=T.~~~~.=L..T..",
    ".bb=.=.*.~~~.=.~~...",
    ".=====L..T~~.=.~~*T.",
    "..T..=.t..~~GGG#####",
    "T..*.====.~~.=..T...",
    ".T...T....~~.=*...T.",
    "...T...*.T~~.=..T..T",
    "TT..T..T..~~.=T..TT.",
};
// clang-format on

// Some 20 pixels high, in a robe and a black cap.
void DrawFigure(library::Graphics& g, float x, float y, const MapScene::Figure& figure) {
    using library::Dir;
    constexpr std::array ROBES = {VERMILION, BLUE, GOLD, PURPLE, JADE_LIGHT, ROSE, WHITE};
    constexpr uint32_t SKIN = 0xFFFFD9B0;
    // Changes every three ticks of walking: steps 0 to 2 give 0, steps 3 to 5 give 1. Whoever
    // stands has steps 0 and keeps his feet apart.
    const int32_t pace = figure.steps / 3 % 2;
    // Seen from the front when going right or down; the other two directions show the back of the
    // head.
    const bool faces = figure.dir == Dir::RIGHT || figure.dir == Dir::DOWN;
    // Tells apart the two directions that share a view: it moves the knot of hair one pixel left
    // and the eyes two pixels right.
    const float side = figure.dir == Dir::UP || figure.dir == Dir::RIGHT ? 1 : 0;
    // The body rises one pixel on every other pace, while the feet stay on y.
    const float top = y - 17 - static_cast<float>(pace);
    // The feet are at x - 3 and x + 1, and at pace 1 they close up to x - 2 and x.
    g.FillRect(x - 3 + static_cast<float>(pace), y - 3, 2, 3, INK);
    g.FillRect(x + 1 - static_cast<float>(pace), y - 3, 2, 3, INK);
    // Drawn after the feet, whose top row it covers, and before the robe, which leaves one pixel
    // of it as an outline.
    g.FillRect(x - 5, top + 7, 10, 8, INK);
    // The robes repeat when there are more looks than colours: look 9 of 7 colours takes index 2,
    // GOLD.
    g.FillRect(x - 4, top + 8, 8, 6, ROBES[static_cast<std::size_t>(figure.look) % ROBES.size()]);
    g.FillRect(x - 4, top + 11, 8, 1, WOOD_DARK);
    g.FillRect(x - 4, top, 8, 8, INK);
    g.FillRect(x - 1 - side, top - 3, 3, 3, INK);
    // Five rows of face in front, from behind a single row of neck.
    g.FillRect(x - 3, top + (faces ? 2 : 6), 6, faces ? 5 : 1, SKIN);
    if (!faces) return;
    g.FillRect(x - 3 + 2 * side, top + 3, 1, 2, INK);
    g.FillRect(x + 2 * side, top + 3, 1, 2, INK);
}

MapScene MakeVillageScene() {
    using enum fixture::ModelId;
    const auto village = std::make_shared<fixture::Village>();
    MapScene scene;
    // The local pointer ends with this function; the holder keeps the village, and so its models,
    // for as long as the scene lives.
    scene.holder = village;
    scene.folder = fixture::FOLDER;
    scene.file = village->AddMap(VILLAGE);
    scene.ground = GROUND;
    scene.middle = {8, 8};
    scene.sky = FROST;
    scene.nightSky = TILE_DEEP;
    // Their order is the order of the keys along the bottom, after the two for moving and
    // destroying.
    scene.tools = {{"道", ROAD}, {"水", WATER}, {"塀", WALL}, {"木", TREE},
                   {"灯", LAMP}, {"家", HUT},   {"店", SHOP}, {"湯", BATH}};
    scene.flat = {GROUND, ROAD, WATER};
    scene.walls = {WALL};
    scene.lamps = {{LAMP, 0xF0A840, 70}, {TEA_HOUSE, 0xA05020, 50}};
    scene.dust = village->Package().GetSeb(fixture::DUST);
    scene.words = {"こんにちは", "いい天気", "お茶にしよう"};
    // Also sets the round of talk: 48 people with 12 ticks each come to 576 ticks before the same
    // one speaks again.
    scene.people = 48;
    scene.shops = {TEA_HOUSE, SHOP};
    scene.drawFigure = DrawFigure;
    return scene;
}

}  // namespace

std::unique_ptr<Page> MakeMapPage() { return MakeScenePage(MakeVillageScene); }

}  // namespace showroom
