/*
 * Paints the title screen's logo, icon, buttons and cursor and puts them into the package together
 * with the scenery. Paint is the entry: it calls the painters of the three layers twice each, for
 * day and for night, and then adds the procession and the controls. ByNight turns a finished day
 * picture into its moonlit version and is shared with the painters of the layers.
 */
#include "content/pictures/title/title.h"

#include "tools/art/interface/logo.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"

namespace art::content {

namespace {

Picture Name() {  // at half size, hanging from the origin
    const Picture letters = Lettered("M I Y A K O", DigitSize::Short, {White, GoldPale, Clear});
    // Leaves 7 pixels on either side of the letters, matching the offset at which they are drawn.
    Picture plaque(letters.Width() + 14, 15);
    Plate(plaque, plaque.Area(), Ink, 3, Corner::Notch);
    Bevel(plaque, plaque.Area().Inset(1), GoldPale, TileDeep, GoldDark, 3, Corner::Notch);
    plaque.Draw(letters, {7, 3});
    const Picture logo = Logo();
    Picture p = GoldCloud(240, 112,
                          {{16, 25, 196, 18},
                           {34, 34, 202, 18},
                           {3, 47, 220, 18},
                           {18, 60, 208, 18},
                           {10, 72, 226, 16},
                           {44, 82, 168, 17}});
    p.Draw(logo, {14, 0});
    p.Draw(plaque, {140, 94});
    // The origin moves to the middle of the upper edge before enlarging, so it is given in small
    // pixels.
    return Enlarged(p.WithOrigin({p.Width() / 2, 0}));
}

}  // namespace

// Each colour is dimmed by the moonlight first and the lamp's light is added undimmed: 200, 100,
// 100 without a lamp becomes 72, 43, 70.
pack::Bitmap ByNight(const Picture& layer, const Light& lamps) {
    pack::Bitmap night(layer.Area());
    EachPixel(layer.Area(), [&](int x, int y) {
        const Rgb c = RgbOf(layer.At(x, y)) * MOONLIGHT + lamps.At(x, y);
        // Clear pixels are skipped, or the layer would hide those behind it. The shifts need each
        // part of c to lie within 0 to 255.
        if (layer.At(x, y)) night.Set(x, y, 0xFF000000 | c.r << 16 | c.g << 8 | c.b);
    });
    return night;
}

Picture WindowIcon() {  // "capital" in gold on a lacquered plaque
    Picture p(32, 32);
    Plate(p, p.Area(), RedDeep, 4);
    Bevel(p, p.Area().Inset(1), GoldPale, Gold, GoldDark, 3);
    Bevel(p, p.Area().Inset(3), RedDark, Red, Vermilion, 2);
    // Trimmed first, so the visible strokes are centred and not the cell of the letter.
    p.Draw(Boxed(Headline("都", 22, GOLD_DIGITS).Trimmed(), 32, 32), {});
    return p;
}

void Paint(pack::Package& package) {
    package.Loose("icon.png", Enlarged(WindowIcon(), 4));
    // The day picture must come first in the pair; the night picture goes into an image of the
    // same name with N added.
    const auto layer = [&](const std::string& name, pack::Bitmap (*paint)(bool)) {
        package.Set(name, {{package.Image(name).Add(paint(false))}, {package.Image(name + "N").Add(paint(true))}});
    };
    layer("Bg3", Sky);
    layer("Bg2", Hills);
    layer("Bg1", Street);
    PaintProcession(package);

    package.Simple("Title_", {Name()});
    SetOn(package, "Menu", "Titlemenu", {Key(110, 24, Tone::Indigo), Key(110, 24, Tone::Red)});
    const Picture blossom = Over(Embossed(BlossomShape(11), ramp::yellow), Centred(Picture::Typed(".4.\n404\n.4.")));
    SetOn(package, "Cursor", "Titlemenu", {blossom, blossom});
    package.Simple("Progressbar", {Trough(36, 8), Moved(Filling(4, ramp::yellow), {2, 2})});
}

}  // namespace art::content
