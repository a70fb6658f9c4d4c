#include "tools/art/town/plants.h"

#include <cmath>

#include "tools/art/base/chance.h"

namespace art {
namespace {

struct Foliage {  // from deep shade to sunlit
    Colour tones[5];
};
constexpr Foliage BLOSSOM{{RoseDark, Rose, RoseLight, RoseLight, RosePale}},
    FRESH{{LeafDark, Leaf, Grass, Grass, GrassLight}}, SUMMER{{JadeDark, LeafDark, Leaf, Leaf, Grass}},
    RUST{{RedDark, Red, Orange, Orange, Gold}}, CRIMSON{{RedDark, Red, Vermilion, Vermilion, Coral}},
    GOLDEN{{GoldDeep, GoldDark, Gold, Gold, GoldLight}}, SNOW{{Heather, TilePale, Frost, White, White}},
    SNOWY_PINE{{JadeDark, LeafDark, Leaf, Frost, White}};

const Foliage& InSeason(Season s, const Foliage& spring, const Foliage& autumn) {
    return s == Season::Spring ? spring : s == Season::Summer ? SUMMER : s == Season::Autumn ? autumn : SNOW;
}

// Trees are drawn around the foot of their trunk.
Picture Canvas() { return Picture(72, 84, {36, 76}); }

struct Mass {  // a rounded part of the crown
    int x, y, rx, ry;
};

// Fills masses with small overlapping clumps. Lower clumps are laid first, so every clump shows the
// shaded rim of the one above it.
void Grow(Picture& p, const std::vector<Mass>& masses, const Foliage& leaves, double size, int seed) {
    struct Clump {
        double x, y;
        int tone;
    };
    for (const Mass& m : masses) {
        std::vector<Clump> clumps;
        int row = 0;
        for (double y = -m.ry; y <= m.ry; y += size, ++row)
            for (double x = -m.rx + row % 2 * size * .6; x <= m.rx; x += size * 1.25) {
                const uint32_t h = Scatter(int(x * 8), int(y * 8), seed + m.x * 31 + m.y);
                const double cx = x + (h % 5 - 2.) * .35, cy = y + (h / 5 % 5 - 2.) * .3, nx = cx / m.rx,
                             ny = cy / m.ry;
                if (nx * nx + ny * ny > 1) continue;
                const double light = -.45 * nx - .85 * ny + (h / 25 % 5 - 2.) * .09;
                clumps.push_back({m.x + cx, m.y + cy, (light > -.65) + (light > -.25) + (light > .2) + (light > .62)});
            }
        std::stable_sort(clumps.begin(), clumps.end(), [](const Clump& a, const Clump& b) { return a.y > b.y; });
        for (const Clump& c : clumps) {
            p.Disc(c.x + .4, c.y + .9, size, size * .85, leaves.tones[std::max(0, c.tone - 1)]);
            p.Disc(c.x, c.y, size * .95, size * .75, leaves.tones[c.tone]);
        }
    }
}

// A trunk or a branch through given points, lit from the left; it grows thinner.
void Trunk(Picture& p, const std::vector<Point>& way, int width) {
    for (std::size_t k = 0; k + 1 < way.size(); ++k) {
        const Point a = way[k], b = way[k + 1];
        const int steps = std::max({std::abs(b.x - a.x), std::abs(b.y - a.y), 1}), w = std::max(1, width - int(k));
        for (int i = 0; i <= steps; ++i) {
            const int x = a.x + (b.x - a.x) * i / steps, y = a.y + (b.y - a.y) * i / steps;
            p.Put(x, y, w > 1 ? Wood : WoodDark);
            for (int d = 1; d < w; ++d) p.Put(x + d, y, d == w - 1 ? WoodDeep : WoodDark);
        }
    }
}

// Petals or leaves on the ground around the trunk.
Picture Strewn(const Foliage& leaves, int seed) {
    Picture p(56, 30, {28, 15});
    Dice dice(seed);
    for (int i = 0; i < 46; ++i) {
        const double angle = dice.Between(0, 6.28), far = std::sqrt(dice.Between(0, 1)) * 24;
        const int x = int(std::cos(angle) * far), y = int(std::sin(angle) * far * .5);
        p.Put(x, y, leaves.tones[3]);
        if (dice.Roll(3)) p.Put(x + 1, y, leaves.tones[dice.OneIn(2) ? 3 : 2]);
    }
    return p;
}

Sprite Planted(const Picture& drawn, int reach, const Picture& floor = {}) {  // in the middle of its cell
    const auto in_cell = [](const Picture& p) { return p.WithOrigin(p.Origin() - Point{0, 10}); };
    Sprite s = PaintedSprite(in_cell(drawn), {7, 7, 13, 13}, reach);
    if (floor.Width()) s.floor = in_cell(floor);
    return s;
}

Sprite LeafyTree(const Foliage& leaves, int kind, int seed, bool bare, bool sheds) {
    static const std::vector<Mass> crowns[] = {
        {{9, -23, 11, 8}, {-11, -24, 11, 8}, {0, -30, 14, 10}, {-3, -38, 9, 7}},
        {{10, -25, 10, 8}, {-9, -22, 12, 7}, {-5, -32, 12, 9}, {6, -35, 9, 7}},
        {{-8, -20, 9, 7}, {8, -21, 10, 7}, {0, -28, 12, 9}},
    };
    Picture p = Canvas();
    Trunk(p, {{-2, 0}, {-1, -10}, {-3, -20}}, 5);
    Trunk(p, {{0, -10}, {7, -19}}, 2);
    Trunk(p, {{-2, -11}, {-9, -18}}, 2);
    p.Put(-3, 0, WoodDark);
    p.Put(3, 0, WoodDeep);
    std::vector<Mass> crown = crowns[kind % 3];
    if (bare) {  // twigs, each with its load of snow
        for (Mass& m : crown) {
            Trunk(p, {{-1, -18}, {m.x - m.rx / 2, m.y}, {m.x - m.rx, m.y - m.ry}}, 2);
            Trunk(p, {{0, -18}, {m.x + m.rx / 2, m.y}, {m.x + m.rx, m.y - m.ry}}, 2);
        }
        for (Mass& m : crown) m = {m.x, m.y - m.ry / 2, m.rx * 3 / 4, 3};
    }
    Grow(p, crown, leaves, bare ? 2 : 3.1, seed);
    return Planted(p.Outlined(), 15, sheds ? Strewn(leaves, seed + kind) : Picture());
}

const Foliage& Evergreen(Season s) { return s == Season::Winter ? SNOWY_PINE : SUMMER; }

// Sets flowers at these places; a flower's middle comes to lie on its place.
void Bloom(Picture& p, const Picture& flower, const std::vector<Point>& places) {
    for (Point at : places) p.Draw(flower, at - Point{flower.Width() / 2, flower.Height() / 2});
}

// A blade that rises from `foot` and bends over to the side; answers its tip.
Point Blade(Picture& p, Point foot, int height, int bend, Colour colour) {
    Point at = foot;
    for (int i = 1; i <= height; ++i) {
        const Point next{foot.x + bend * i * i / (height * height), foot.y - i};
        p.Line(at, next, colour);
        at = next;
    }
    return at;
}

}  // namespace

Sprite CherryTree(Season s, int kind) {
    return LeafyTree(InSeason(s, BLOSSOM, RUST), kind, 1, s == Season::Winter,
                     s == Season::Spring || s == Season::Autumn);
}

Sprite MapleTree(Season s, int kind) {
    return LeafyTree(InSeason(s, FRESH, CRIMSON), kind + 1, 2, s == Season::Winter, s == Season::Autumn);
}

Sprite PineTree(Season s, int kind) {
    Picture p = Canvas();
    Trunk(p, {{0, 0}, {3, -10}, {-2, -22}, {1, -36}}, 4);
    Trunk(p, {{2, -12}, {11, -17}}, 2);
    Trunk(p, {{-1, -22}, {-10, -25}}, 2);
    Grow(p, {{12, -19, 10, 4}, {-11, -27, 10, 4}, {7, -32, 9, 4}, {-1, -41, 11, 5}},
         s == Season::Winter ? SNOWY_PINE : SUMMER, 2.2, 3);
    if (kind % 2) p = p.Mirrored();
    return Planted(p.Outlined(), 13);
}

Sprite Willow(Season s) {
    const Foliage& leaves = InSeason(s, FRESH, GOLDEN);
    Picture p = Canvas();
    const auto tress = [&](int x, int top, int length, int width, int tone) {  // hangs from the crown and thins out
        for (int k = 0; k < length; ++k) {
            const int w = std::max(1, width - k * width / length), from = x + x * k / 60 - w / 2;
            for (int d = 0; d < w; ++d) {
                const int rim = d == 0 ? 1 : d == w - 1 && w > 2 ? -1 : 0;
                p.Put(from + d, top + k, leaves.tones[std::clamp(tone + rim, 0, 4)]);
            }
        }
    };
    for (int x = -12; x <= 12; x += 4) tress(x, -30, 17 + std::abs(x) / 2, 5, 1);
    Trunk(p, {{-2, 0}, {0, -12}, {-2, -26}}, 5);
    constexpr int lengths[] = {24, 19, 26, 16, 21, 27, 20};
    for (int k = 0; k < 7; ++k)
        tress(-16 + k * 5, -34 + (k * 5 - 16) * (k * 5 - 16) / 40, lengths[k], 6, k > 4 ? 2 : 3);
    Grow(p, {{-6, -35, 10, 6}, {7, -34, 9, 6}, {0, -39, 11, 6}}, leaves, 2.6, 4);
    return Planted(p.Outlined(), 15);
}

Sprite Bamboo(Season s, int kind) {
    const Foliage& leaves = s == Season::Winter ? SNOWY_PINE : FRESH;
    Picture p = Canvas();
    for (int k = 0; k < 5; ++k) {  // canes lean apart; their leaves hang in flat tiers
        const int x = -9 + k * 4 + int(Scatter(k, kind) % 2), foot = int(Scatter(k, kind, 1) % 5),
                  top = -42 - int(Scatter(k, kind, 2) % 14);
        const auto lean = [&](int y) { return x + (foot - y) * (k - 2) / 36; };
        for (int y = foot; y > top; --y) {
            const bool knot = (foot - y) % 9 == 8;
            p.Put(lean(y), y, knot ? GrassLight : Grass);
            p.Put(lean(y) + 1, y, knot ? Grass : LeafDark);
        }
        for (int n = 3; n >= 0; --n) {
            const int y = top + n * 6, side = (n + k) % 2 ? 1 : -1;
            Grow(p, {{lean(y) + side * 3, y, 5, 2}}, leaves, 1.3, kind + k + n);
            p.Put(lean(y) + side * 8, y + 2, Grass);
            p.Put(lean(y) + side * 9, y + 3, Leaf);
        }
    }
    return Planted(p.Outlined(), 11);
}

Sprite Bush(Season s, int kind) {
    const Foliage &evergreen = s == Season::Winter ? SNOWY_PINE : SUMMER, &azalea = InSeason(s, BLOSSOM, CRIMSON);
    Picture p = Canvas();
    Grow(p, {{-3, -2, 7, 5}, {4, -1, 6, 4}}, kind % 3 == 1 ? azalea : evergreen, 2.3, kind);
    return Planted(p.Outlined(), 10);
}

Picture Upright(const Sprite& tree) { return tree.day.WithOrigin(tree.day.Origin() + Point{0, 10}).Trimmed(); }

Picture Plum(Season s) {
    Picture p = Canvas();
    Trunk(p, {{-2, 0}, {-4, -7}, {1, -14}, {-1, -22}, {2, -34}}, 5);
    Trunk(p, {{-3, -8}, {-11, -14}, {-13, -26}}, 3);
    Trunk(p, {{2, -14}, {10, -17}, {13, -29}}, 3);
    Trunk(p, {{-1, -22}, {-7, -27}, {-6, -33}}, 2);
    Trunk(p, {{10, -17}, {17, -19}}, 1);
    Trunk(p, {{-11, -14}, {-17, -16}}, 1);
    if (s == Season::Summer || s == Season::Autumn) {
        Grow(p, {{-11, -21, 7, 5}, {11, -24, 7, 5}, {-1, -30, 9, 6}}, s == Season::Summer ? FRESH : GOLDEN, 2.3, 7);
        if (s == Season::Summer) Bloom(p, Picture::Typed("l9\n98"), {{-12, -18}, {10, -21}, {2, -26}});
        return p.Outlined().Trimmed();
    }
    if (s == Season::Winter) Bloom(p, Picture::Typed(".WWW.\nWWvvv"), {{-8, -14}, {7, -18}, {-3, -25}});
    const Picture flower = Picture::Typed(".CB.\nC0BB\nBBBA\n.BA.");
    Bloom(p, flower, {{-14, -26}, {-9, -22}, {-17, -17}, {-6, -33}, {3, -35}, {4, -28}, {13, -30}, {16, -20}});
    Bloom(p, s == Season::Winter ? flower.Recoloured("CBA", "532") : flower.Recoloured("CBA", "WDC"),
          {{-14, -21}, {-8, -28}, {-1, -30}, {10, -25}, {15, -25}, {3, -22}, {-11, -12}, {9, -14}});
    return p.Outlined().Trimmed();
}

Picture Camellia(Season s) {
    constexpr Foliage GLOSSY{{JadeDeep, JadeDark, Jade, Jade, JadeLight}},
        SNOWY{{JadeDeep, JadeDark, Jade, JadeLight, White}};
    Picture p = Canvas();
    Trunk(p, {{-1, 0}, {-1, -9}}, 3);
    Grow(p, {{0, -12, 10, 6}, {0, -19, 8, 9}}, s == Season::Winter ? SNOWY : GLOSSY, 2.3, 9);
    const std::vector<Point> places{{-7, -11}, {1, -9}, {8, -14}, {-2, -17}, {4, -22}, {-5, -24}};
    if (s == Season::Winter || s == Season::Spring)
        Bloom(p, Picture::Typed(".444.\n44943\n43833\n.332."),
              {places.begin(), places.end() - (s == Season::Spring) * 2});
    if (s == Season::Autumn) Bloom(p, Picture::Typed("4\n3"), places);
    return p.Outlined().Trimmed();
}

Picture Azalea(Season s) {
    constexpr Foliage MAGENTA{{LeafDark, RoseDark, Rose, Rose, RoseLight}};
    Picture p = Canvas();
    const Foliage& leaves = s == Season::Spring ? MAGENTA : s == Season::Autumn ? RUST : Evergreen(s);
    Grow(p, {{3, -9, 8, 6}, {-6, -3, 7, 5}, {7, -1, 6, 4}}, leaves, 2, 11);
    if (s == Season::Spring || s == Season::Summer)
        Bloom(p, Picture::Typed(s == Season::Spring ? ".D.\nDWD\n.D." : ".C.\nCBC"),
              {{-9, -4}, {-3, -2}, {1, -12}, {7, -9}, {8, -1}});
    return p.Outlined().Trimmed();
}

Picture Hydrangea(Season s) {
    Picture p = Canvas();
    Grow(p, {{0, -9, 9, 7}, {0, -3, 12, 5}}, s == Season::Spring ? FRESH : Evergreen(s), 2.8, 13);
    const Picture head = Picture::Typed("..v$$..\n.v$v$$t\nv$$$t$t\n$v$t$tt\n.$t$tts\n..tts..");
    const std::vector<Point> some{{-8, -8}, {3, -15}, {4, -3}}, others{{-4, -14}, {9, -8}, {-5, -2}};
    if (s == Season::Summer) {
        Bloom(p, head.Recoloured("v$ts", "Dzyx"), others);
        Bloom(p, head, some);
    } else {
        Bloom(p, head.Recoloured("v$ts", s == Season::Spring ? "llji" : s == Season::Autumn ? "TEAm" : "WWvO"), some);
    }
    return p.Outlined().Trimmed();
}

Picture Chrysanthemum(Season s) {
    Picture p = Canvas();
    const Picture head = Picture::Typed("..9.9..\n.90909.\n9009998\n.99898.\n9898887\n.8.8.7.");
    const Picture bud = Picture::Typed(s == Season::Winter   ? ".WW.\nWWWv\n.88."
                                       : s == Season::Spring ? ".l.\nllj"
                                                             : ".99.\n9998\nj88i");
    struct Stem {
        Point foot;
        int height;
        std::string_view colours;
    };
    for (const Stem& stem :
         {Stem{{0, -4}, 17, "0987"}, {{-8, 0}, 14, "WWSU"}, {{8, 0}, 15, "DCBA"}, {{0, 4}, 12, "98o6"}}) {
        const Point top = Blade(p, stem.foot, stem.height - (s == Season::Autumn ? 2 : 5), 0, LeafDark);
        Grow(p, {{stem.foot.x, stem.foot.y - 4, 5, 3}}, s == Season::Spring ? FRESH : Evergreen(s), 1.6, stem.height);
        Bloom(p, s == Season::Autumn ? head.Recoloured("0987", stem.colours) : bud, {top});
    }
    return p.Outlined().Trimmed();
}

Picture Bellflower(Season s) {
    Picture p = Canvas();
    Grow(p, {{0, -1, 9, 3}}, s == Season::Winter ? SNOW : FRESH, 1.7, 15);
    const Picture star = Picture::Typed(s == Season::Spring   ? ".z.\nzzy\n.y."
                                        : s == Season::Winter ? ".W.\nEEM"
                                                              : "..z..\nzzzyy\n.zWy.\n.yyy.\ny...x");
    for (Point stem : {Point{-6, 10}, {-2, 17}, {0, 7}, {3, 13}, {6, 8}})
        Bloom(p, star, {Blade(p, {stem.x, -2}, stem.y, stem.x / 2, s == Season::Winter ? Bark : Leaf)});
    return p.Outlined().Trimmed();
}

Picture Pampas(Season s) {
    const Foliage& leaves = s == Season::Spring ? FRESH : s == Season::Summer ? SUMMER : GOLDEN;
    Picture p = Canvas();
    for (int i = -6; i <= 6; ++i)
        Blade(p, {i * 2 / 3, 1}, 17 - std::abs(i) - Wrap(i, 2) * 3, i * 3 / 2,
              leaves.tones[Wrap(i, 2) ? 1 : 4 - (i > 0)]);
    if (s == Season::Spring) return p.Outlined().Trimmed();
    Picture plume = Picture::Typed("...WWW..\n.WWWSSW.\nWWSp..Sp\nWSp.....\nSp......\np.......");
    if (s == Season::Summer) plume = plume.Recoloured("WSp", "lji");
    for (Point stem : {Point{-9, 17}, {-4, 24}, {3, 22}, {7, 15}})
        p.Draw(plume, Blade(p, {stem.x / 3, 0}, stem.y, stem.x * 2 / 3, leaves.tones[2]) - Point{0, 5});
    return p.Outlined().Trimmed();
}

Picture Cedar(Season s, int height) {
    constexpr Foliage NEEDLES{{JadeDeep, JadeDark, LeafDark, Leaf, Grass}},
        SNOWY{{JadeDeep, JadeDark, LeafDark, Frost, White}};
    const Foliage& needles = s == Season::Winter ? SNOWY : NEEDLES;
    Picture p = Canvas();
    Trunk(p, {{-1, 0}, {-1, -8}}, 3);
    const int tiers = height / 8;
    for (int tier = 0; tier < tiers; ++tier) {  // skirts with a ragged hem, from the lowest up
        const double wide = (3 + height * .19) * (1 - .72 * tier / tiers);
        const int hem = -5 - tier * (height - 13) / std::max(1, tiers - 1), rows = 11;
        EachPixel({-16, hem - rows, 33, rows + 3}, [&](int x, int y) {
            const double down = double(y - hem + rows) / rows, across = x / wide;
            if (std::fabs(across) > down * .9 + .08 || y > hem + 1 - Wrap(x + tier, 3) - across * across * 2) return;
            const double light = -across * 1.1 + (tier == tiers - 1 ? .5 : down * 1.3 - .55) + Wrap(x + y / 2, 3) * .12;
            p.Put(x, y, needles.tones[1 + (light > -.1) + (light > .55) + (light > 1.3 - .5 * (s == Season::Winter))]);
        });
    }
    return p.Outlined().Trimmed();
}

Picture WildTree(Season s, int height, int seed) {
    const Foliage* autumn[] = {&RUST, &GOLDEN, &SUMMER, &CRIMSON};
    const Foliage& spring = seed % 8 == 6 ? BLOSSOM : seed % 2 ? FRESH : SUMMER;
    const Foliage& leaves = s == Season::Autumn ? *autumn[seed % 4] : s == Season::Spring ? spring : Evergreen(s);
    const int r = height / 4;
    Picture p = Canvas();
    Trunk(p, {{-2, 0}, {-1, -height / 2}}, 3 + height / 32);
    Grow(p, {{r * 2 / 3, -r * 2, r, r * 2 / 3}, {-r * 2 / 3, -r * 2 + 1, r, r * 2 / 3}, {0, -r * 3 + 1, r + 1, r}},
         leaves, 2.7, seed);
    return p.Outlined().Trimmed();
}

Picture Shrub(Season s, int radius) {
    Picture p = Canvas();
    Grow(p, {{0, -radius * 2 / 3, radius, radius * 3 / 4}}, Evergreen(s), 1.9, radius);
    return p.Outlined().Trimmed();
}

Picture DwarfPine(Season s) {
    Picture p = Canvas();
    Trunk(p, {{-1, 0}, {2, -7}, {-2, -14}, {0, -22}}, 3);
    Trunk(p, {{2, -8}, {7, -11}}, 1);
    Grow(p, {{7, -12, 5, 2}, {-6, -17, 6, 2}, {1, -24, 7, 3}}, Evergreen(s), 1.8, 3);
    return p.Outlined().Trimmed();
}

Picture Reeds(Season s) {
    const bool green = s == Season::Spring || s == Season::Summer;
    Picture p = Canvas();
    for (int i = -3; i <= 3; ++i)
        Blade(p, {i, 0}, 9 - std::abs(i) + Wrap(i, 2) * 2, i,
              green ? (i % 2 ? Leaf : GrassLight) : (i % 2 ? GoldDark : Sand));
    if (green) Bloom(p, Picture::Typed(".z.\ny9y\ny.x"), {{-3, -10}, {3, -11}});
    return p.Outlined().Trimmed();
}

}  // namespace art
