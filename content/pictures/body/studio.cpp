/*
 * Turns postures and loose pictures into pieces, and pieces into frames. The constructor first
 * fills the slot images and joins all the outfits; only then can Person work, which takes the
 * layers in the order that Assemble gives, cuts head, hat and luggage from the slots and asks a
 * Costumes for the body. Costumes draws a posture in all its looks at once and remembers the
 * piece. One Studio goes through all the painters, so a posture that one of them has used costs
 * the next nothing.
 */
#include "content/pictures/body/studio.h"

#include <cmath>

#include "tools/art/people/folk.h"
#include "tools/art/people/layout.h"

namespace art::content {

namespace {

// Food and Plate in the header pass 1 and 2 as plain numbers, which must stay equal to FOOD and
// PLATE.
enum Slots { HEAD = 0, FOOD = 1, PLATE = 2, BEHIND = 8, OVER = 9, HAT = 10, SHADOW = 15 };

}  // namespace

// Sheets and looks grow in step, for Cell makes one picture per look and adds them in that order.
// Join everything before the first Cell: pieces already remembered are not drawn again for a later
// look.
void Costumes::Join(pack::Sheet& sheet, const Look& look) {
    sheets_.Join(sheet);
    looks_.push_back(look);
}

Piece Costumes::Cell(Layer layer, Posture posture) {
    // Strips what doesn't change the picture before the search. Postures that differ in the nod
    // share a body, and for other layers the facing alone counts.
    posture.nod = {};
    if (layer != Layer::Body) posture = {.facing = posture.facing};
    for (const Drawn& drawn : drawn_)
        if (drawn.layer == layer && drawn.posture == posture) return drawn.piece;
    std::vector<pack::Bitmap> all;
    for (const Look& look : looks_) all.push_back(DrawLayer(look, layer, posture).Trimmed());
    return drawn_.emplace_back(Drawn{layer, posture, sheets_.Add(all)}).piece;
}

Studio::Studio(pack::Package& package) : package(package) {
    for (const Numbered& outfit : Outfits()) clothes_.Join(package.Numbered(outfit.number, outfit.name), outfit.look);
    for (const auto& [number, name, look] : BackPieces())
        package.Numbered(number, name).Put(OverSheet(look, look, look), {});

    // A set that is drawn without a person shows these: a farmer with his bundle.
    const Look somebody = Townsperson(22, 100, 1), bundle = LuggageOf(Luggage::Bag);
    package.Image(HEAD).Put(HeadSheet(somebody), {});
    package.Image(HAT).Put(HatSheet(somebody), {});
    package.Image(BEHIND).Put(BehindSheet(bundle), {});
    package.Image(OVER).Put(OverSheet(bundle, bundle, bundle), {});
    package.Image(FOOD).Put(DishSheet(Dish::Rice), {});
    package.Image(PLATE).Put(DishSheet(Dish::Buns), {});
}

// The x and y of the cell are the offset of its corner from the point asked for; the size comes
// from the source.
Piece Studio::Slot(int slot, Rect source, Rect cell, Point at) const {
    return package.Image(slot).Cut(source, at + Point{cell.x, cell.y});
}

Piece Studio::Served(int slot, Facing facing, Point bottom) const {
    return Turned(Slot(slot, DishSource(0), DISH_CELL, bottom), facing);
}

Piece Studio::Shadow() { return package.Image(SHADOW, "Shadow").Add(pack::Mirrorable({GroundShadow(), SHADOW_ALPHA})); }

Frame Studio::Head(Facing facing, Point at) { return {Slot(HEAD, HeadSource(facing), HEAD_CELL, at)}; }

Frame Studio::Person(const Posture& posture, const Wearing& wearing) {
    const Facing facing = posture.facing;
    Costumes& dress = wearing.costume ? *wearing.costume : clothes_;
    Frame frame;
    if (wearing.shadow) frame.push_back(Shadow());
    for (const auto [layer, at] : Assemble(posture)) {
        if (layer == Layer::Fall) frame.push_back(Slot(HEAD, FallSource(facing), HEAD_CELL, at));
        if (layer == Layer::Head) frame = frame + Head(facing, at);
        // The body is not moved by its place, unlike head, hat and luggage, which are put where
        // Assemble says.
        if (layer == Layer::Body) frame.push_back(dress.Cell(layer, posture));
        if (layer == Layer::Hat && wearing.hat)
            frame.push_back(wearing.costume_hat ? dress.Cell(layer, posture).Moved(at)
                                                : Slot(HAT, HatSource(facing), HAT_CELL, at));
        // Seen from the front, the pack comes from the BEHIND sheet and the straps from OVER;
        // otherwise both come from OVER.
        if (wearing.luggage && (layer == Layer::Pack || layer == Layer::Straps))
            frame.push_back(layer == Layer::Pack && IsFront(facing) ? Slot(BEHIND, BehindSource(facing), PACK_CELL, at)
                                                                    : Slot(OVER, OverSource(facing), PACK_CELL, at));
    }
    return frame;
}

Piece Studio::Prop(std::string_view image, const Picture& picture, Facing facing) {
    return Turned(package.Image(image).Add(pack::Mirrorable(picture)), facing);
}

Piece Studio::ByGender(int image, const Picture& his, const Picture& hers, Facing facing) {
    // The first call joins the image and the next number as a pair, and later calls add to the
    // same pair. His picture must come first.
    const auto [pair, is_new] = pairs_.try_emplace(image);
    if (is_new)
        for (int number : {image, image + 1}) pair->second.Join(package.Image(number));
    return Turned(pair->second.Add({his, hers}), facing);
}

// The letters follow the order of DIRECTIONS, so neither can be changed alone.
void Studio::SetFour(const std::string& name, const std::function<Frames(Facing)>& frames) {
    for (int direction = 0; direction < 4; ++direction)
        package.Set(name + "URDL"[direction], frames(DIRECTIONS[direction]));
}

Frame operator+(Frame below, const Frame& above) {
    below.insert(below.end(), above.begin(), above.end());
    return below;
}

Frame Moved(Frame frame, Point by) {
    for (Piece& piece : frame) piece = piece.Moved(by);
    return frame;
}

Piece Turned(const Piece& piece, Facing facing) { return IsMirrored(facing) ? piece.Mirrored().Moved({1, 0}) : piece; }

// Grows the list if needed and never shortens it; frames already in the way are replaced. One
// frame put at 10 into a list of 3 makes 11, with 3 to 9 empty.
void PutAt(Frames& frames, int first, const Frames& more) {
    frames.resize(std::max(frames.size(), std::size_t(first) + more.size()));
    std::ranges::copy(more, frames.begin() + first);
}

}  // namespace art::content

void art::content::Paint(pack::Package& package) {
    Studio studio(package);
    PaintEveryday(studio);
    PaintWork(studio);
    PaintRiding(studio);
    PaintPastimes(studio);
    PaintSumo(studio);
}
