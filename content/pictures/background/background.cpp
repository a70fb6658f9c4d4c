// What the town floats in, and what is seen where the land is still unknown: peaks in a sea of mist. It is paler by day
// and darker by night than any ground, so that the town stands out.
#include "tools/art/base/chance.h"
#include "tools/art/interface/scenery.h"
#include "tools/packer/package.h"

namespace art::content {
namespace {

// The game cuts a picture that is taller than the view, and would stretch a shorter one.
constexpr Rect AREA{0, 0, 480, 640};

struct Peak {
    Point top;
    int height;

    int Foot() const { return height * 3 / 4; }  // how far below the top the mist begins
    int HalfWidth() const { return height + 4; }
};
constexpr Peak PEAKS[] = {{{28, 84}, 40},   {{72, 98}, 28},   {{226, 100}, 26}, {{396, 78}, 44},  {{350, 96}, 28},
                          {{196, 176}, 44}, {{150, 194}, 28}, {{446, 196}, 30}, {{40, 290}, 42},  {{86, 306}, 26},
                          {{330, 282}, 38}, {{190, 392}, 44}, {{234, 410}, 26}, {{420, 404}, 34}, {{52, 500}, 40},
                          {{310, 512}, 42}, {{180, 584}, 34}};

// Its left face is lit, and it ends level inside its streak of mist. The high ones wear snow.
Picture Mountain(const Peak& peak) {
    const int half = peak.HalfWidth(), height = peak.height, seed = peak.top.x;
    Picture p(2 * half, peak.Foot() + 4, {half, 0});
    p.Fill(p.Area(), [&](int x, int y) {
        const int far = std::max(std::abs(x) - 2, 0), knoll = std::abs(Wrap(far + seed + (x < 0) * 9, 22) - 11);
        const int ridge = (far * 36 - far * far * 6 / half + knoll * std::min(far, 12)) / 40;
        if (y < ridge) return Clear;
        const int spur = y / 4 + std::abs(Wrap(y + seed, 14) - 7) - 3, gully = Wrap(x + y + y / 5 % 2, 15);
        const bool shaded = x > spur || (gully < 2 && y > ridge + 3 && y < ridge + 11);
        if (height > 36 && far < 11 && y < 9 + std::abs(Wrap(x, 8) - 4)) return shaded ? Frost : White;
        return shaded ? TileLight : TilePale;
    });
    return p;
}

Picture Peaks() {
    Picture p(AREA.w, AREA.h);
    for (const Peak& peak : PEAKS) DrawAround(p, Mountain(peak), peak.top);
    return p;
}

// A streak for each mountain, wider than its foot.
std::vector<Rect> FootMist() {
    std::vector<Rect> streaks;
    for (const Peak& peak : PEAKS) {
        const int half = peak.HalfWidth() + 10;
        streaks.push_back({peak.top.x - half, peak.top.y + peak.Foot() - 2, 2 * half, 13});
    }
    return streaks;
}

// Each bank is three streaks that step to one side. They flow together with the `streaks` that are given.
Picture Banks(std::initializer_list<Point> places, std::vector<Rect> streaks = {}) {
    for (Point at : places) {
        Dice dice(at.x + at.y);
        const int step = dice.OneIn(2) ? 30 : -30;
        streaks.push_back({at.x - 50, at.y, 96 + dice.Roll(24), 13});
        streaks.push_back({at.x - 40 + step, at.y + 8, 84 + dice.Roll(20), 13});
        streaks.push_back({at.x - 20 - step * 3 / 2, at.y - 6, 50, 11});
    }
    return Clouds(false, AREA, streaks);
}

Picture Veil(bool night) {
    Picture p = night ? Peaks().Recoloured("NOvW", "LQNv") : Peaks();
    p.Draw(Banks({{150, 118}, {300, 222}, {20, 228}, {210, 316}, {60, 420}, {440, 330}, {190, 490}, {430, 580}})
               .Recoloured("0986", night ? "SSSS" : "WWvv"));
    p.Draw(Banks({{50, 114},
                  {386, 112},
                  {180, 210},
                  {56, 322},
                  {326, 312},
                  {204, 426},
                  {420, 432},
                  {48, 532},
                  {310, 546},
                  {190, 610},
                  {96, 34},
                  {330, 26}},
                 FootMist())
               .Recoloured("0986", night ? "OSOO" : "W098"));
    return night ? p.Recoloured("OS", "QL") : p;
}

Picture Day() {
    Picture sky(AREA.w, AREA.h, {}, WaterLight);
    sky.Draw(Veil(false));
    for (Point lead : {Point{214, 42}, {84, 166}, {400, 254}, {130, 366}})
        for (int i = 0; i < 3; ++i) {
            const Picture crane = FlyingCrane(i % 2 == 0);
            sky.Draw(crane, lead + Point{-17 * i, i == 1 ? 11 : 2 * i});
        }
    return sky;
}

Picture ByNight() {
    Picture sky(AREA.w, AREA.h, {}, TileDeep);
    PaintStars(sky, 420, AREA.h);
    sky.Draw(FullMoon(), {200, 62});
    sky.Draw(Veil(true));
    return sky;
}

}  // namespace

void Paint(pack::Package& package) {
    package.Set("Bg", {{package.Image("BgDay").Add(Day())}, {package.Image("BgNight").Add(ByNight())}});
}

}  // namespace art::content
