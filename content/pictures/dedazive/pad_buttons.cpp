/*
 * Draws controller buttons as small pictures about their middle and lists them for one legend.
 * Named, placed and pictured buttons start from the same dark cap, while the directional cross has
 * a shape of its own. Lit directions travel as a mask of four bits, which the drawing loops read
 * side by side with STEPS. The list has 44 entries for any legend; just the first four and the
 * shoulders at 6 to 9 depend on it.
 */
#include "content/pictures/dedazive/pad_buttons.h"

#include "tools/art/interface/frames.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/interface/text.h"

namespace art::content {
namespace {

// Odd, so that there is a middle pixel: a button reaches from -6 to 6.
constexpr int SIZE = 13;
constexpr int LEFT = 1, UP = 2, RIGHT = 4, DOWN = 8, ALL = 15;  // lit directions
// Entry i belongs to bit i of the mask: LEFT is bit 0 and DOWN bit 3. A change of order here must
// be made in the constants above too.
constexpr Point STEPS[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};

// The dark plate is one pixel smaller all round and its corners are cut by one less, so the light
// rim follows the outline.
Picture Cap(int cut) {
    Picture p = Centred(Picture(SIZE, SIZE));
    Plate(p, p.Area(), Silk, cut);
    Plate(p, p.Area().Inset(1), TileDark, cut - 1);
    return p;
}

Picture Named(std::string_view name, int cut) {
    Picture p = Cap(cut);
    // The larger letters are for single characters on round buttons and shoulders. A cut of 3
    // marks a stick, whose letter must leave room for the lit marks, and names such as "ZL" are
    // too long.
    const DigitSize size = name.size() == 1 && cut != 3 ? DigitSize::Short : DigitSize::Small;
    p.Draw(Centred(Lettered(name, size, {White, White, Clear}).Trimmed()));
    return p;
}

Picture Round(std::string_view name) { return Named(name, 4); }
Picture Shoulder(std::string_view name) { return Named(name, 2); }

Picture Place(int lit) {  // one of four buttons, told by where it lies
    Picture p = Cap(4);
    // For DOWN, which is 8, just i = 3 finds its bit set: that button is drawn three pixels wide
    // and gold, the other three as single dots.
    for (int i = 0; i < 4; ++i)
        p.DrawFlat(CrossShape(3, lit >> i & 1 ? 3 : 1), {STEPS[i].x * 3, STEPS[i].y * 3},
                   lit >> i & 1 ? GoldLight : TileLight);
    return p;
}

Picture Cross(int lit) {
    Picture p = Centred(Picture(SIZE, SIZE));
    p.DrawFlat(CrossShape(SIZE, 5), {}, Silk);
    p.DrawFlat(CrossShape(SIZE - 2, 3), {}, TileDark);
    // Each mark is a square of three pixels centred four from the middle. On the right it covers 3
    // to 5, where the dark arm ends, so the light rim stays whole.
    for (int i = 0; i < 4; ++i)
        if (lit >> i & 1) p.Fill({STEPS[i].x * 4 - 1, STEPS[i].y * 4 - 1, 3, 3}, Vermilion);
    return p;
}

Picture Stick(std::string_view side, int lit) {
    Picture p = Named(side, 3);
    // Marks are bars of two by five on the rim. 11 / 2 gives 5 and -11 / 2 gives -5, so the left
    // and upper bars move one further: they cover -6 and -5, the opposite ones 5 and 6.
    for (int i = 0; i < 4; ++i) {
        const Point step = STEPS[i];
        if (lit >> i & 1)
            p.Fill({step.x ? step.x * 11 / 2 - (step.x < 0) : -2, step.y ? step.y * 11 / 2 - (step.y < 0) : -2,
                    step.x ? 2 : 5, step.y ? 2 : 5},
                   Vermilion);
    }
    return p;
}

Picture Pictured(std::string_view rows) { return Over(Cap(4), Centred(Picture::Typed(rows))); }

}  // namespace

// The position in the list is the button's index, so a new entry in the middle would shift all
// that follow.
std::vector<Picture> PadButtons(Legend legend) {
    std::vector<Picture> all;
    // Places stand in the same four slots as the letters: the lower button where A is, then right,
    // left and upper for B, X and Y.
    if (legend == Legend::Places) all = {Place(DOWN), Place(RIGHT), Place(LEFT), Place(UP)};
    else all = {Round("A"), Round("B"), Round("X"), Round("Y")};
    for (const char* const side : {"L", "R"}) all.push_back(Stick(side, 0));
    // Rows are chosen by int(legend) and must stay in the order of Legend.
    constexpr const char* SHOULDERS[][4] = {{"L", "R", "ZL", "ZR"}, {"L1", "R1", "L2", "R2"}, {"LB", "RB", "LT", "RT"}};
    for (const char* const name : SHOULDERS[int(legend)]) all.push_back(Shoulder(name));
    for (const char* const sign : {"+", "-"}) all.push_back(Round(sign));
    for (int lit : {LEFT, UP, RIGHT, DOWN}) all.push_back(Cross(lit));
    for (const char* const side : {"L", "R"})
        for (int lit : {LEFT, UP, RIGHT, DOWN}) all.push_back(Stick(side, lit));
    for (const char* const name : {"SL", "SR", "SL", "SR"}) all.push_back(Shoulder(name));
    all.push_back(Cross(ALL));
    for (const char* const side : {"L", "R"}) all.push_back(Stick(side, ALL));
    all.push_back(Pictured("...W...\n..WWW..\n.WWWWW.\nWWWWWWW\n.WW.WW.\n.WW.WW."));
    // None, all, the upright pair and the level pair; the cross takes them first, then the left
    // and the right stick.
    constexpr int GROUPS[] = {0, ALL, UP | DOWN, LEFT | RIGHT};
    for (int lit : GROUPS) all.push_back(Cross(lit));
    for (const char* const side : {"L", "R"})
        for (int lit : GROUPS) all.push_back(Stick(side, lit));
    return all;
}

}  // namespace art::content
