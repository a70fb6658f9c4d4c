// Those who speak to the player, drawn whole. A set looks to the left; its twin with a U looks to the right.
#include "content/pictures/resident/portraits.h"
#include "tools/art/people/folk.h"
#include "tools/packer/family.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

// Pairs a posture with a face, draws every speaker in each such gesture and packs the drawings as
// sets. The sheets of the speakers are joined into a family first, in the order of Speakers(). The
// add step then walks the speakers in that same order, so that drawing and sheet match, and gives
// back one frame for the whole family. The paired gestures in the table become sets of two frames,
// once for each way of looking.
struct Gesture {
    Posture posture;
    Expression expression;
};

constexpr Expression SPEAKING{Eyes::Open, true}, SMILING{Eyes::Smiling}, LAUGHING{Eyes::Smiling, true};

constexpr Gesture CALM{{.tools = Tools::Carried}, {}};
constexpr struct {
    const char* name;
    Gesture frames[2];
} SETS[] = {
    {"Talk", {CALM, {{.lean = {0, -1}, .tools = Tools::Carried}, SPEAKING}}},
    {"Bow",
     {{{.near = {0, -7}, .far = {3, -7}}, SMILING},
      {{.lean = {1, 1}, .near = {0, -7}, .far = {3, -7}, .nod = {1, 2}}, {Eyes::Closed}}}},
    {"Crap",
     {{{.near = {-1, -8}, .far = {8, -10}}, SMILING}, {{.near = {4, -9}, .far = {6, -9}, .nod = {0, 1}}, LAUGHING}}},
    {"Happy",
     {{{.lean = {0, 1}, .near = Grip, .far = Grip}, SMILING},
      {{.legs = Legs::NearPassing, .lean = {0, -1}, .near = Raise, .far = Raise}, LAUGHING}}},
};

}  // namespace

void Paint(pack::Package& package) {
    pack::Family sheets;
    for (const Speaker& speaker : Speakers()) sheets.Join(package.Image(speaker.sheet));
    // The gesture is taken by value because its facing is overwritten here; the table itself stays
    // constant.
    const auto add = [&](Gesture gesture, Facing facing, bool bust) {
        gesture.posture.facing = facing;
        std::vector<pack::Bitmap> all;
        for (const Speaker& speaker : Speakers()) {
            const Look look = Townsperson(speaker.head, speaker.outfit, speaker.hat);
            const Picture figure = DrawFigure(look, gesture.posture, gesture.expression).Trimmed();
            // Trimming may leave the figure smaller than its shadow, so the bitmap spans both. A
            // bust gets no shadow.
            pack::Bitmap drawn(pack::Union(figure.Area(), GroundShadow().Area()));
            if (!bust) drawn.Draw(pack::Bitmap(GroundShadow(), SHADOW_ALPHA));
            drawn.Draw(figure);
            all.push_back(bust ? drawn.Within(BUST) : drawn);
        }
        // A bust is lifted until the lower edge of BUST lies on the origin, while a whole figure
        // keeps the origin it was drawn with.
        return pack::Frame{sheets.Add(all).Moved({0, bust ? -BUST.Bottom() : 0})};
    };

    SetOn(package, "Portrait", "Portraits", Portraits());
    package.Set("Bustup", {add({}, Facing::Right, true), add({{}, SPEAKING}, Facing::Right, true)});
    for (const auto& [name, frames] : SETS)
        for (Facing facing : {Facing::Down, Facing::Right})
            package.Set(name + std::string(facing == Facing::Right ? "U" : ""),
                        {add(frames[0], facing, false), add(frames[1], facing, false)});
}

}  // namespace art::content
