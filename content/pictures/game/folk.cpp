// People who belong to the map and not to the town's register. Their feet are at the origin.
#include "tools/art/people/folk.h"

#include "content/pictures/game/game.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/text.h"
#include "tools/art/people/sketch.h"
#include "tools/art/town/parts.h"
#include "tools/packer/family.h"

namespace art::content {
namespace {

constexpr Expression JOY{Eyes::Smiling, true}, CALM{Eyes::Closed};

// The hand is counted from the leaning body, the tip from the feet: Swinging adds lean to hand but
// not to tip. WOUND, with lean {-1, 0} and hand {-8, -15}, is gripped at {-9, -15}, while its tip
// stays at {-14, -22}.
struct Swing {
    Point lean, hand, tip;
};
constexpr Swing READY{{}, {4, -7}, {12, -15}}, LIFTED{{}, {-8, -15}, {-9, -25}}, WOUND{{-1, 0}, {-8, -15}, {-14, -22}},
    STRUCK{{1, 1}, {4, -7}, {13, -8}};

// The figure takes lean and hand apart, the rod needs their sum. The tool goes on last, so that
// its shaft passes in front of the body.
Picture Swinging(const Look& look, const Swing& swing, std::string_view head, Expression face = {}) {
    const Point grip = swing.hand + swing.lean;
    // A hand behind the body (x below 0, as in LIFTED and WOUND) leaves the far arm stretched
    // ahead. Otherwise the far hand joins the tool: for READY at {6, -8}, two right of the near
    // one and one up.
    const Limb far = swing.hand.x < 0 ? Limb(Ahead) : Limb(swing.hand.x + 2, swing.hand.y - 1);
    Sketch blade, tool;
    blade.Typed(swing.tip - Point{1, 2}, head).Outline();
    tool.Rod(grip, swing.tip, ramp::wood).Below(blade).Hand(grip);
    return Over(DrawFigure(look, {Facing::Right, Legs::FarAhead, swing.lean, {swing.hand.x, swing.hand.y}, far}, face),
                tool);
}

Picture Snore(int step) {
    const Picture z = Picture::Typed("WWWW\n..W.\n.W..\nWWWW").Padded(1).Outlined(WaterDeep);
    Picture all;
    // The count includes step itself: step 0 shows one letter, step 2 three, at {0, -5}, {4, -10}
    // and {8, -15}.
    for (int i = 0; i <= step; ++i) all = Over(all, z, {4 * i, -5 - 5 * i});
    return all;
}

// The axe falls in frame 8, when the game opens the land; the last frame is his fright at a raid. In that
// one and in frame 0, in which a raid throws him through the air, he is alone: one log is split, the next not yet set up.
void PaintWoodcutter(pack::Package& package) {
    constexpr std::string_view AXE = ".nm.\n.mm.\nMmmn\nMmmn\nPPPM";
    const Look& look = LookOfTrade("farmer");
    const Picture log = Moved(Sign(".eeee.\nePddPe\nceeeeb\ncdccbb\ncdcbcb\ndccbcb"), {14, 2});
    const Picture half = Sign(".ee\ncPe\ncPe\ncPe\ncPe\nbed"), fallen = Sign("ePPPPe\ncdccbb\n.cbbb.");
    // One side is typed and its mirror image makes the other. Both start from the log's place at
    // 14, so a gap of 2 puts them at 12 and 16.
    const auto apart = [](const Picture& piece, int gap) {
        return Over(Moved(piece, {14 - gap, 2}), piece.Mirrored(), {14 + gap, 2});
    };
    const Picture chips = Picture::Typed("P.........e\nee.......PP\n...........\n..P.....e..");
    pack::Sheet& sheet = package.Image("Woodcutter");
    pack::Frames frames;
    // A row's place is its frame number, so a row put in or taken out also shifts the 8 and 9 of
    // the chips below. Frame 1 holds the log two pixels above its place in frame 2.
    const std::pair<Swing, Picture> steps[] = {{READY, {}},
                                               {READY, Moved(log, {0, -2})},
                                               {READY, log},
                                               {LIFTED, log},
                                               {LIFTED, log},
                                               {WOUND, log},
                                               {WOUND, log},
                                               {READY, log},
                                               {STRUCK, apart(half, 2)},
                                               {STRUCK, apart(half, 4)},
                                               {STRUCK, apart(fallen, 5)}};
    for (const auto& [swing, wood] : steps)
        frames.push_back({sheet.Add(Over(wood, Swinging(look, swing, AXE)).Trimmed())});
    // The chips are a second piece of frames that must exist already, so this comes after the
    // loop. They lie at y = -10 in frame 8 and at -13 in frame 9.
    for (int i : {8, 9}) frames[i].push_back(package.Image("WoodcutterEffect").Add(Moved(chips, {9, 14 - 3 * i})));
    frames.push_back({sheet.Add(Swinging(look, READY, AXE, {Eyes::Wide, true}).Trimmed())});
    package.Set("Woodcutter", frames);

    // He is drawn without Swinging, so the axe is left out.
    const Picture dozing = DrawFigure(look, {Facing::Right, Legs::Sitting, {0, 3}, Ahead, Behind, {1, 1}}, CALM);
    std::vector<Picture> sleep, snores;
    for (int step = 0; step < 3; ++step) {
        // The same letters serve both sets: alone here, and over the sleeper, moved by {9, -14},
        // in the other.
        snores.push_back(Snore(step));
        sleep.push_back(Over(Over(log, dozing), snores.back(), {9, -14}).Trimmed());
    }
    SetOn(package, "WoodcutterSleep", "Woodcutter", sleep);
    SetOn(package, "Zzz", "Zzz", snores);
}

// Frame 0 is the mat, 1 to 5 pound, 10 to 14 give the last blow and cheer. Each worker brings his mortar.
void PaintPounding(pack::Package& package) {
    constexpr std::string_view PESTLE = "YYyk\nvvvv\nYYyk\nYyyk\nYyyk";
    const Look& look = LookOfTrade("carpenter");
    const Picture mortar =
        Moved(Sign(".eeWWWed.\neeWWWWSdc\ndeeSSSdcb\ndddccccbb\n.ddcccbb.\n.ddcccbb.\ndddccccbb"), {13, 2});
    // The mortar goes below the worker, so the pestle stays in sight. The shift takes the feet to
    // -9 and the mortar from 13 to 4, which brings the pair about the origin.
    const auto at_work = [&](const Picture& worker) { return Moved(Over(mortar, worker), {-9, 0}).Trimmed(); };
    Picture mat(36, 16, {18, 8});
    // The inset keeps a pixel free for the outline. Sand falls on every fourth pixel of a row, two
    // further along in the next, which looks woven.
    mat.Ellipse(mat.Area().Inset(1), [](int x, int y) { return (x + 2 * y) % 4 ? WoodPale : Sand; });
    std::vector<Picture> pictures{mat.Outlined(Wood)};
    for (const Swing& swing : {READY, LIFTED, WOUND, STRUCK, STRUCK})
        pictures.push_back(at_work(Swinging(look, swing, PESTLE)));
    // Six pictures stand so far; empty ones fill 6 to 9, so that the next lands on frame 10.
    pictures.resize(10);
    for (const Swing& swing : {WOUND, READY, STRUCK, STRUCK})
        pictures.push_back(at_work(Swinging(look, swing, PESTLE, CALM)));
    pictures.push_back(at_work(DrawFigure(look, {.near = Raise, .far = Raise}, JOY)));
    pack::Frames frames;
    for (const Picture& p : pictures)
        frames.push_back({package.Image("Mochitsuki").Add(pack::Mirrorable(pack::Bitmap(p)))});
    package.Set("Mochitsuki", frames);
}

// She lifts her bells and shakes them (1 to 4), turns once about (5 to 10), and bows (11 to 14).
std::vector<Picture> Dance() {
    using enum Facing;
    constexpr Tools HELD = Tools::Carried;
    // A row's place is its frame number. In the shaking, carried and swung bells take turns.
    const Posture steps[] = {{Down, Legs::Standing, {}, Grip, Hang, {}, HELD},
                             {Down, Legs::Standing, {0, 1}, Grip, Reach, {}, HELD},
                             {Down, Legs::NearAhead, {}, Reach, Reach, {}, Tools::Swung},
                             {Down, Legs::Standing, {}, Grip, Raise, {}, HELD},
                             {Down, Legs::Standing, {0, 1}, Reach, Raise, {}, Tools::Swung},
                             {Left, Legs::NearAhead, {}, Grip, Raise, {}, HELD},
                             {Up, Legs::FarAhead, {}, Grip, Raise, {}, HELD},
                             {Right, Legs::NearAhead, {}, Reach, Reach, {}, Tools::Swung},
                             {Right, Legs::Standing, {}, Grip, Raise, {}, HELD},
                             {Right, Legs::Standing, {0, 1}, Reach, Raise, {}, Tools::Swung},
                             {Right, Legs::FarAhead, {}, Grip, Reach, {}, HELD},
                             {Down, Legs::NearAhead, {}, Reach, Raise, {}, Tools::Swung},
                             {Down, Legs::Standing, {}, Reach, Reach, {}, Tools::Swung},
                             {Down, Legs::Standing, {0, 1}, Grip, Hang, {1, 0}, HELD},
                             {Down, Legs::Standing, {1, 2}, Grip, Hang, {1, 1}, HELD}};
    std::vector<Picture> frames;
    for (const Posture& step : steps) {
        // The lean is asked first: frame 4 has a raised arm like frame 3, but it bends by 1, so
        // its eyes are closed and not smiling.
        const Eyes eyes = step.lean.y ? Eyes::Closed : step.far == Raise ? Eyes::Smiling : Eyes::Open;
        frames.push_back(DrawFigure(LookOfTrade("shrine_dancer"), step, {eyes}).Trimmed());
    }
    return frames;
}

// 1 and 2 murmur the spell, 3 casts it.
std::vector<Picture> Conjuring() {
    Look look = Townsperson(126, 147, 4);
    look.tool = LookOfTrade("diviner").tool;
    // It captures look by reference, so a change to look shows in the poses drawn after it.
    const auto pose = [&](const Posture& posture, Expression face) {
        return DrawFigure(look, posture, face).Trimmed();
    };
    std::vector<Picture> frames{pose({.facing = Facing::Down}, {}),
                                pose({Facing::Down, Legs::Standing, {}, Grip, Touch, {}, Tools::Carried}, CALM)};
    // Set only now, so that frames 0 and 1 are drawn without it, 2 and 3 with it.
    look.around = LookOfTrade("diviner").around;
    frames.push_back(
        pose({Facing::Down, Legs::Standing, {0, 1}, Grip, Touch, {}, Tools::Carried}, {Eyes::Closed, true}));
    frames.push_back(pose({Facing::Down, Legs::FarAhead, {}, Raise, Reach, {}, Tools::Lifted}, {Eyes::Open, true}));
    return frames;
}

}  // namespace

void PaintFolk(pack::Package& package) {
    PaintWoodcutter(package);
    PaintPounding(package);
    SetOn(package, "Miko", "Miko", Dance());
    SetOn(package, "Priest", "Priest", Conjuring());
    // The bar in each row parts two pictures typed side by side.
    SetOn(package, "Pigeon", "Pigeon", Signs(R"(
......UU.|..OO.....
.....UKU8|..OOO.UU.
V.OOOIIU.|V..OOUKU8
VVOOOUUU.|VVUUUIIU.
..VUUUV..|..VUUUV..
....4....|.........
)"));
    package.Simple("RedFace", {RedFace()});
}

}  // namespace art::content
