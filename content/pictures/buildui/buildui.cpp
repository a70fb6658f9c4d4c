// The build menu: a lacquer cabinet with a compartment for each building.
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

// Three across fill a view of 240, and four rows leave room for the bar below. The name stands on the lower part.
Picture Compartment(bool chosen) {
    Picture p = Framed(Frame::Slot, 74, 42);
    if (chosen) Bevel(p, p.Area(), Coral, Vermilion, Red, 2);
    const Rect view = p.Area().Inset(chosen ? 3 : 2);
    p.Fill(view, [&](int x, int y) {
        const bool odd_cell = ((x + 2 * y + 3) / 20 + (x - 2 * y + 123) / 20) % 2;
        return chosen ? (odd_cell ? GoldLight : GoldPale) : odd_cell ? Earth : Paper;
    });
    return p;
}

Picture Tab(bool current) {  // the name of the current one is written in green, the others in a light colour
    Picture p(64, 16);
    const Rect r{0, current ? 0 : 1, 64, 24};
    Plate(p, r, Ink, 4);
    Bevel(p, r.Inset(1), current ? White : Red, current ? Paper : RedDark, current ? Sand : RedDeep, 3);
    if (current) p.Hline(4, 1, 56, Vermilion);
    return p;
}

Picture PriceBar() {  // the name is white on the lacquer, the price black on the paper
    Picture p = LacquerBar(240, 25);
    Plate(p, {84, 5, 152, 19}, GoldDark, 3, Corner::Notch);
    Plate(p, {85, 6, 150, 17}, Paper, 3, Corner::Notch);
    return p;
}

}  // namespace

void Paint(pack::Package& package) {
    pack::Sheet& sheet = package.Image("BuildUi_");
    package.Set("Box", pack::FramesOf(sheet, {Compartment(false), Compartment(true)}));
    package.Set("Tab", {ThreeParts(sheet.Add(Tab(false)), 6), ThreeParts(sheet.Add(Tab(true)), 6)});
    // The outer outline, the inner one, the one between them, and the ground.
    package.Set(
        "Color",
        {{Sample(sheet, Ink)}, {Sample(sheet, GoldLight)}, {Sample(sheet, GoldDark)}, {Sample(sheet, RedDeep)}});
    package.Simple("BuildBar", {PriceBar()});
    package.Simple("BuildStr", {Japanese("建築", GOLD_DIGITS)});
}

}  // namespace art::content
