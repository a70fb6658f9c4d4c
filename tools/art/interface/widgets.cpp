#include "tools/art/interface/widgets.h"

#include "tools/art/base/chance.h"

namespace art {
namespace {

struct Tones {
    Colour light, face, shade, lip;
};

Tones TonesOf(Tone tone, Press press) {
    constexpr Tones ALL[] = {{Coral, Vermilion, Red, RedDark},       {Grass, Leaf, LeafDark, JadeDark},
                             {BlueLight, Blue, WaterDeep, TileDeep}, {WoodPale, WoodLight, Wood, WoodDark},
                             {GoldPale, GoldLight, Gold, GoldDark},  {White, Paper, Earth, Sand}};
    return press == Press::Off ? Tones{Heather, Dusk, Night, Night} : ALL[int(tone)];
}

int LipOf(const Picture& key) { return key.Height() < 20 ? 1 : key.Height() < 32 ? 2 : 4; }

Rect FaceOf(const Picture& key, Press press) {
    const int lip = LipOf(key);
    return {1, press == Press::Down ? 1 + lip : 1, key.Width() - 2, key.Height() - 2 - lip};
}

Picture Roller(int height) {  // an ivory rod with golden ends
    constexpr Colour SHADES[] = {WoodPale, White, Paper, Paper, Paper, Earth, Earth, Sand};
    const Picture knob = Picture::Typed("..dccb..\n.998887.");
    Picture rod(10, height);
    for (int i = 0; i < 8; ++i) rod.Vline(1 + i, 3, height - 6, SHADES[i]);
    EachPixel(knob.Area(), [&](int x, int y) {
        rod.Put(1 + x, 1 + y, knob.At(x, y));
        rod.Put(1 + x, height - 2 - y, knob.At(x, y));
    });
    return rod.Outlined(WoodDeep);
}

void PaintPine(Picture& p, Point foot, int height) {
    for (int i = 0; i < height; ++i) {
        const int bend = std::abs(i * 24 / height % 12 - 6) - 3;
        p.Hline(foot.x + bend, foot.y - i, 3 - 2 * i / height, Wood);
    }
    constexpr Point BOUGHS[] = {{-9, 45}, {10, 60}, {-6, 80}, {3, 100}};  // aside, and per cent of the height
    for (Point bough : BOUGHS) {
        const Point at{foot.x + bough.x, foot.y - height * bough.y / 100};
        p.Line({foot.x, at.y + 5}, at, Wood);
        for (int lobe : {-5, 5, 0}) {
            p.Disc(at.x + lobe, at.y - (lobe ? 0 : 2), 5.4, 2.6, Leaf);
            p.Disc(at.x + lobe - 1, at.y - (lobe ? 1 : 3), 4.2, 1.6, Grass);
        }
    }
}

}  // namespace

Picture Key(int width, int height, Tone tone, Press press, int cut) {
    const Tones t = TonesOf(tone, press);
    Picture key(width, height);
    const Rect face = FaceOf(key, press);
    Plate(key, key.Area(), Ink, cut);
    if (press == Press::Down) {
        Bevel(key, face, t.lip, t.shade, t.shade, cut - 1);
        return key;
    }
    Plate(key, key.Area().Inset(1), t.lip, cut - 1);
    Bevel(key, face, t.light, t.face, t.shade, cut - 1);
    if (height >= 24 && width > 30)
        key.Hline(face.x + 2, face.y + 2, 3, t.light);  // a glint, so that it looks polished
    return key;
}

Picture Signed(Picture key, const Picture& sign, Press press) {
    const Rect face = FaceOf(key, press);
    key.Draw(Boxed(sign.Trimmed(), face.w, face.h), {face.x, face.y});
    return key;
}

Picture Studded(Picture key, Press press) {
    const Picture stud =
        Picture::Typed(press == Press::Off ? ".VV..\nVUVVk\nVVVVk\n.VVkk\n..kk." : ".99..\n9W986\n99886\n.8866\n..66.");
    const Rect face = FaceOf(key, press);
    for (int x : {face.x + 1, face.Right() - 6}) key.Draw(stud, {x, face.y + face.h / 2 - 2});
    return key;
}

Picture Framed(Frame kind, int width, int height) {
    Picture p(width, height);
    DrawFrame(p, kind, p.Area());
    return p;
}

Picture Highlight(int width, int height, bool touched) {
    Picture p(width, height);
    Plate(p, p.Area(), GoldDark, 2);
    Bevel(p, p.Area().Inset(1), touched ? White : GoldPale, touched ? GoldPale : GoldLight, touched ? GoldLight : Gold,
          1);
    return p;
}

Picture Plaque(int width, int height, Colour face) {
    Picture p(width, height);
    Plate(p, p.Area(), Ink, 3);
    Bevel(p, p.Area().Inset(1), GoldPale, face, GoldDark, 2);
    return p;
}

Picture TitleBar(int width, int height, int ends) {
    Picture p(width, height);
    Plate(p, p.Area(), Ink, 3);
    Bevel(p, p.Area().Inset(1), GoldPale, GoldLight, GoldDark, 2);
    const Rect cloth = p.Area().Inset(2), field{ends - 7, 1, width - 2 * ends + 14, height - 2};
    Plate(p, cloth, WaterDeep, 1);
    p.Fill(cloth.Inset(1), Brocade(Weave::Waves, WaterDeep, Blue));
    Plate(p, field, GoldLight, 4, Corner::Notch);
    Plate(p, field.Inset(1), TileDeep, 4, Corner::Notch);
    p.Hline(2, 1, width - 4, GoldPale);
    p.Hline(3, height - 2, width - 6, GoldDark);
    return p;
}

Picture LacquerBar(int width, int height) {
    Picture p(width, height, {}, RedDeep);
    int y = 0;
    for (Colour line : {Ink, Vermilion, GoldLight}) p.Hline(0, y++, width, line);
    return p;
}

Picture Handscroll(int width, int height, const Ramp& mount, int portrait) {
    Picture p(width, height);
    int inset = 2;
    for (Colour band : {WoodDeep, mount[3], mount[2], GoldLight, White})
        p.Fill({5, inset, width - 5, height - 2 * inset++}, band);
    p.Vline(10, 6, height - 12, Earth);  // the roller's shadow
    p.Draw(Roller(height), {0, 0});
    p.Fill({width - portrait, 5, portrait, height - 10}, mount[5]);
    for (int x : {width - portrait, width - 3}) p.Fill({x, 4, 1, height - 8}, GoldLight);
    p.Fill({width - 2, 2, 1, height - 4}, mount[2]);
    p.Fill({width - 1, 2, 1, height - 4}, WoodDeep);
    return p;
}

Picture Trough(int width, int height) {
    Picture p(width, height);
    Plate(p, p.Area(), Ink, height > 5 ? 2 : 1);
    Bevel(p, p.Area().Inset(1), WoodDeep, WoodDeep, WoodDark, height > 5 ? 1 : 0);
    return p;
}

Picture Filling(int height, const Ramp& ramp) {
    Picture p(32, height);
    p.Fill(p.Area(), [&](int, int y) { return ramp[3 * y < height ? 4 : y < height - (height + 2) / 5 ? 3 : 2]; });
    return p;
}

Picture Bubble(int width, int height, int cut, Colour line) {
    Picture p(width, height);
    Plate(p, p.Area(), line, cut);
    Plate(p, p.Area().Inset(1), Earth, cut - 1);
    Plate(p, {1, 1, width - 2, height - 3}, White, cut - 1);
    return p;
}

Picture BubbleTail(Way way) {
    const Picture tail = Picture::Typed(".a...\nWWa..\nWWWa.\nWWWWa\nWWWa.\nWWa..\n.a...");
    return Pointing(tail.WithOrigin({1, 0}), way);
}

Picture GoldScreen(int width, int height, int floor) {
    constexpr int LEAF = 19;  // the width of a panel
    const int wall = height - floor;
    Picture p(width, height);
    p.Fill(p.Area(), [](int x, int) { return x / LEAF % 2 ? GoldLight : GoldPale; });
    for (int x = width - 13, i = 0; x > 0; x -= 62, ++i) PaintPine(p, {x, wall}, wall * (i % 2 ? 5 : 7) / 10);
    for (int x = -8, i = 0; x < width; x += 41, ++i) Plate(p, {x, wall - 9 - i % 2 * 5, 36, 5}, White, 2);
    for (int x = LEAF; x < width; x += LEAF) p.Vline(x, 0, wall, Gold);
    p.Fill({0, wall - 3, width, 2}, PurpleDark);
    p.Hline(0, wall - 1, width, RedDeep);
    p.Fill({0, wall, width, floor}, [&](int x, int y) {
        const int row = (y - wall) % 12;
        if (row == 11) return Leaf;
        return Wrap(x + (y - wall) / 12 * 23, 46) == 0 || y == wall ? Grass : row % 2 ? GrassPale : GrassLight;
    });
    return p;
}

}  // namespace art
