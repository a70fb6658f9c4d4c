// Bandits, ghosts, imps and the spirits of paper: the people's kit with heads and weapons of their own.
#include "content/pictures/monster/monster.h"
#include "tools/art/people/faces.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/spirits.h"
#include "tools/art/people/things.h"
#include "tools/art/people/wardrobe.h"

namespace art::content {

namespace {

// clang-format off
constexpr Art GLOWING{-1, -17, R"(
.......|TT..TT.|.......|.......
TT..TT.|TT..TT.|TT..TT.|.......
.T...T.|TT..TT.|.......|ff..ff.
)"};
// The bars split the drawing into four panels of seven columns, one for each state of the eyes.
// The second opens the sockets one row higher, and the last turns each socket into a cross. At -1,
// -17 a panel covers columns -1 to 5 and rows -17 to -15: rows count downwards, so negative ones
// lie above the figure's origin.
constexpr Art SOCKETS{-1, -17, R"(
.......|##..##.|.......|#.#.#.#
##..##.|##..##.|##..##.|.#...#.
##..##.|##..##.|##..##.|#.#.#.#
)"};
// Keeps the left edge of the paired eyes but starts two rows higher, so its five rows still end at
// -15. The pupil is two columns wide in the first and third panels, one in the second, and the
// last panel has only a lid.
constexpr Art ONE_EYE{-1, -19, R"(
..!!!..|.!PPP!.|..!!!..|.......
.PPPPP.|PPPPPPP|.PPPPP.|.......
PPP##PP|PPP#PPP|PPP##PP|!.....!
PPP##PP|PPPPPPP|PPP##PP|.!!!!!.
.PPPPP.|.PPPPP.|.PPPPP.|.......
)"};

// A part holds its front drawing first and its back drawing second; the empty second one leaves
// nothing to see from behind. The teeth start at row -14, right under SOCKETS, which end at -15,
// and share their left edge at -1. Move one and the other must follow, or the skull comes apart.
constexpr Part TEETH{Art{-1, -14, R"(
SSS#SSS
.#S#S#.
.SSSSS.
)"}, {}};
// Seen from the front the head is turned, so only the left ear shows. The back view is just the
// two ears standing out at the sides, which leaves the middle to the fur or hair of the wearer.
constexpr Part APE_FACE{Art{-7, -19, R"(
.....DDd.Ddd..
....DDDDDDddd.
Dd..DDDDDDddd.
dd..DDDDDDddd.
.4...DDDDDdd..
.....DDD4Dddd.
.....DDoooodd.
......ddddd4..
)"}, Art{-7, -17, R"(
Dd...........dd
d4...........d4
)"}};
// The fifteen columns run from -7 to 7, so the whiskers reach equally far on both sides, but the
// muzzle sits right of the middle. The nose is in the tenth column, at x = 2, which is the centre
// of the columns -1 to 5 that the eyes use.
constexpr Part WHISKERED{Art{-7, -15, R"(
!!.......R...!!
.......PPPP....
!!.....P!!P..!!
)"}, {}};
// Runs from x = 1 to x = 8, three columns beyond the eyes' last one, on the side to which a front
// view looks.
constexpr Part BEAK{Art{1, -14, R"(
TTTTt...
TTttttt.
.fffffff
)"}, {}};
// One drawing serves front and back. It is worn in the slot of the knot, so a figure with these
// ears cannot have tied hair as well.
constexpr Part CAT_EARS = AllRound({-5, -25, R"(
H.........h
Hh.......hh
Hxh.....hxh
hxhh...hhxg
)"});
// Spans rows -18 to -12. It is worn as a brow, the slot that beards and fangs also use, so it
// replaces them and cannot be combined with them.
constexpr Part RED_MASK{Art{-2, -18, R"(
RRRRrrrr
RRRRrrrr
RRRRrrrr
RRRRrrrj
RRRRrrrj
RP###Prj
.RRrrrj.
)"}, {}};
// The band comes down from the upper left, and the patch itself fills columns 3 to 5 in rows -16
// and -15. That is the right-hand eye of a pair; the left-hand one stays open below the band.
constexpr Part EYE_PATCH{Art{-4, -19, R"(
##........
..##......
....####..
.......###
.......###
)"}, {}};
// Like the cat ears it takes the slot of the knot and leaves the hair free, so one wearer has it
// over curls and the other over a mane.
constexpr Part ONE_HORN = AllRound({0, -26, R"(
.T.
.Tt
TTt
Ttf
)"});
// folded of one sheet, with the helmet
constexpr Part PAPER_HEAD{Art{-8, -28, R"(
.D.............d.
.DD.....D.....dd.
..DD...DDd...dd..
..DDd.DDDdd.Ddd..
...DdDDDTddd4d...
....DDDTTtddd....
...DDDDDtddddd...
..DDDDDDDdddddd..
.DDDDDDDDddddddd.
DD444444444444444
...SSSSSSSSSSs...
...SSSSSSSSSSs...
...SSSSSSSSSSs...
...SSSSSSSSSSs...
....SSSSSSSSs....
.....SSSSSSs.....
......sssss......
)"}, Art{-8, -28, R"(
.D.............d.
.DD.....D.....dd.
..DD...DDd...dd..
..DDd.DDDdd.Ddd..
...DdDDDDddd4d...
....DDDDDdddd....
...DDDDDDddddd...
..DDDDDDDdddddd..
.DDDDDDDDddddddd.
DD444444444444444
...SSSSSSszzzz...
...SSSSSSszzzz...
...SSSSSSszzzz...
...SSSSSSszzzz...
....SSSSSszzz....
.....SSSSszz.....
......sssss......
)"}};
// Fills the same rows as PAPER_HEAD, -28 to -12, with the brim at -19. The cap leans to one side,
// so the back view has to lean the other way: counting from 0, the tip is in column 3 of 13 in
// front and column 9 behind, which is x = -3 and x = 3. Reshape both drawings together.
constexpr Part CALENDAR_HEAD{Art{-6, -28, R"(
...D.........
...DDd.......
...DDddd.....
..DDPDddd....
..DDPDdPdd...
..DDDDdPddd..
.DDPDDddddd4.
.DDPDPdPdPd4.
.DDDDDdddddd4
4444444444444
.SSSSSSSSSSs.
.SSSSSSSSSSs.
.SSSSSSSSSSs.
.SSSSSSSSSSs.
..SSSSSSSSs..
...SSSSSSs...
....sssss....
)"}, Art{-6, -28, R"(
.........d...
.......DDd...
.....DDDdd...
....DDPDddd..
...DDDPDdPd..
..DPDDDDdPd..
.DDPDDPDddd4.
.DDDDDPDdPd4.
DDDDDDDDdddd4
4444444444444
.SSSSSSszzzz.
.SSSSSSszzzz.
.SSSSSSszzzz.
.SSSSSSszzzz.
..SSSSSszzz..
...SSSSszz...
....sssss....
)"}};
// The front leaves a slit open at columns -2 to 4 in rows -17 to -15, the rows in which eyes are
// drawn. The ends of the scarf trail away from where the figure looks: out to x = -11 in front and
// x = 11 behind, hence the different left edges.
constexpr Part NIGHT_HOOD{Art{-11, -22, R"(
.........ddddd...
.......dDDDDddd..
RR....dDDDdddddd.
.Rr...dDMMMMmmmn.
..rrjddDdddddddd4
.Rr...dDd.......4
Rj....dDd.......4
......dDdd......4
......dDDDDDdddd4
.......dDDddddd4.
.........44444...
)"}, Art{-6, -22, R"(
....ddddd.........
..dDDDDdddd.......
.dDDDddddddd....Rr
.RRRRrrrrrrj...rj.
dDDdddddddRrrrrj..
dDddddddddd4...Rr.
dDddddddddd4....rj
.ddddddddd44......
.ddddddddd4.......
..dddddd44........
....44444.........
)"}};

// The 29 columns run from -14 to 14, so the wings are centred on the figure and one drawing can
// serve both views. An added column on one side needs its twin on the other, and a new left edge.
constexpr Part WINGS = AllRound({-14, -19, R"(
HH.........................hh
hHHH.....................hhhg
.hhHHH.................hhhhg.
HHhhhHHh.............hhhhhggg
.hhhhhhhh...........hhhhhhgg.
..gHhhhhhh.........hhhhhggg..
.HHhhhhhhhh.......hhhhhhhggg.
...gghhhhhhh.....hhhhhhggg...
....hhghhhhhh...hhhhhhghg....
.......hghhhh...hhhhghg......
..........hg.....hg..........
)"});
// Five drums on a hoop, centred on x = 0 with columns -13 to 13. The hoop stays open at the
// bottom, in row -15, where the body of the wearer comes through.
constexpr Part DRUMS = AllRound({-13, -29, R"(
............RRr............
....RRr.tttRPPPj.ttt.RRr...
...RPPPjt..RP#Pj...tRPPPj..
...RP#Pj....rjj.....RP#Pj..
....rjj..............rjj...
...t...................t...
..t.....................t..
..t.....................t..
.RRr...................RRr.
RPPPj.................RPPPj
RP#Pj.................RP#Pj
.rjj...................rjj.
..t.....................t..
...t...................t...
....tt...............tt....
)"});
// The tails belong on the side away from where the figure looks: columns -12 to -5 in front, 0 to
// 9 behind. Both views fill rows -13 to -6 and join the body at the lowest row.
constexpr Part TWO_TAILS{Art{-12, -13, R"(
..Hh....
..hh....
..Ss....
Hh.Ss...
hh.Ss...
Ss..Ss..
.Ss.Sss.
..SSssss
)"}, Art{0, -13, R"(
......Hh..
......hh..
......Ss..
.....Ss.Hh
.....Ss.hh
....Ss..Ss
..SSs.SSs.
SSsssssz..
)"}};
// Changes sides between the views as TWO_TAILS does, but hangs lower. It mixes hair and skin
// letters, so the tail follows the colours of the wearer's coat.
constexpr Part BUSHY_TAIL{Art{-12, -10, R"(
.Hhh....
HhhSs...
hhSSsh..
hSSshhs.
.Sshhsss
..hhssz.
)"}, Art{0, -9, R"(
.....Hhh.
...SSHhhg
..hSSshhg
.ShhSSsg.
SSshhsz..
.ssshg...
)"}};
// Laid over a bare top in the skin's own letters, so that bones and body share one colour and only
// the dark gaps make the ribs. The back view has the spine running down its middle column.
constexpr Part RIBS{Art{-3, -11, R"(
...S...
S##S##s
SSSSsss
S##S##s
.SSsss.
)"}, Art{-3, -11, R"(
...S...
SS#S#ss
S##S##s
SS#S#ss
...S...
)"}};
// The empty rows and dots are part of the drawing: they hold the flakes apart and clear of the
// head, so they must not be trimmed.
constexpr Part SNOW = AllRound({-15, -27, R"(
..P...........................
.PcP......................P...
..P......................PcP..
..........................P...
..............................
..............................
..............................
..............................
..............................
P.............................
............................P.
)"});

// Things held have 0, 0 for a place, because they go where the hand is. Each drawing has exactly
// one @, which marks the hold; here it is in the tenth of eleven rows, so the blade rises above
// the hand.
constexpr Art SWORD{0, 0, "P.....\nPM....\nPM....\n.PM...\n.PM...\n.PM...\n..PM..\n..PM..\n..TTTt\n....@.\n....t."};
// The hold is in the eighteenth of twenty rows, which puts seventeen rows above the hand.
constexpr Art GREAT_SWORD{0, 0, R"(
P....
PM...
PMm..
PMm..
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
.PMm.
TTTtf
..R..
..@..
..r..
..T..
)"};
constexpr Art KNIFE{0, 0, "P..\nPM.\nPMm\nPMm\nPMm\n.w.\n.@."};
constexpr Art STONE{0, 0, ".Ppq.\nPppqq\nppqqq\n.q@q."};
constexpr Art PERSIMMON{0, 0, ".LlL.\nRRrrj\nRrrrj\n.r@j."};
constexpr Art TORCH{0, 0, "..R..\n.RR..\n.RTR.\nRTTRr\nRTPTr\n.TPt.\n.vvv.\n..w..\n..w..\n..@..\n..v.."};
// The hold is in the top row, unlike the weapons with a handle below, so the chain hangs down from
// the hand.
constexpr Art CHAIN{0, 0, "@...\n.M..\n.n..\n..M.\n..n.\n.MMm\n.Mmn"};
constexpr Art THROWING_STAR{0, 0, "..M..\n..Mm.\nMM#mn\n.mn..\n.@n.."};
constexpr Art CLUB{0, 0, ".WWw...\nWWwwv..\nWvwwv..\nWWwvv..\n.WWwv..\n..Wwv..\n...Ww..\n....w..\n.....@.\n......v"};
constexpr Art FEATHER_FAN{0, 0, "L.L.l\nLLLll\n.Lli.\nLLlli\n..w..\n..@.."};
constexpr Art ICICLE{0, 0, ".P.\n.PM\nPPM\nPMm\nPMm\n.Mm\n.M.\n.@.\n.m."};
// Held near the middle, in the eighth of fourteen rows, so it covers the body above and below the
// hand.
constexpr Art SHIELD{0, 0, R"(
WWWWWWw.
WwwWwwv.
#######.
WwwWwwv.
#######.
WwwWwwv.
WwRRrwv.
W@RPrwv.
Wwrrjwv.
WwwWwwv.
WwwWwwv.
WwwWwwv.
WwwWwwv.
vvvvvvv.
)"};
// The first bow is for the front view and the second, its mirror image, for the back view; Goblin
// picks by facing. The stave bends towards the side the figure looks to, and the string is on the
// side of the body.
constexpr Art BOWS[] = {{0, 0, "jr..\np.R.\np.R.\np..R\np..R\np..R\np..T\np..@\np..T\np..R\np.R.\np.R.\njr.."},
                    {0, 0, "..rj\n.R.p\n.R.p\nR..p\nR..p\nR..p\nT..p\n@..p\nT..p\nR..p\n.R.p\n.R.p\n..rj"}};
// clang-format on

enum class Fights : uint8_t { Striking, Shooting, Casting };

// Turns an act into a posture. Standing, breathing and walking are the same for everyone; the
// manner of fighting matters only in WindUp and Strike. The posture lists facing, legs, shift of
// the body, the two arms, nod of the head and how tools are held.
Posture PostureIn(Act act, Facing f, Fights how) {
    const bool front = IsFront(f);
    // Front views look right and back views left, so a distance multiplied by this points forwards
    // in both, and by its negative backwards.
    const int ahead = front ? 1 : -1;
    // The plain standing posture is the base for Stand and Breathe, and also what an act without a
    // case of its own would get.
    Posture p = PostureOf({.facing = f});
    switch (act) {
    case Act::Stand: break;
    case Act::Breathe: p.nod = {0, 1}; break;
    // The two steps take frames 0 and 2 of the walk and skip the one between.
    case Act::StepA: return PostureOf({Pose::Walk, 0, f});
    case Act::StepB: return PostureOf({Pose::Walk, 2, f});
    case Act::Guard: return {f, Legs::FarAhead, {0, 2}, Touch, Ahead, {0, 1}, Tools::Carried};
    // The blow throws body and head one column back, against the direction of looking, and lifts
    // the body by one row.
    case Act::Hurt: return {f, Legs::NearPassing, {-ahead, -1}, Grip, Grip, {-ahead, 0}, Tools::Carried};
    case Act::Beaten: return {f, Legs::Sitting, {0, 3}, Behind, Ahead, {-1, 1}};
    case Act::WindUp:
    case Act::Strike: {
        const bool strikes = act == Act::Strike;
        if (how == Fights::Shooting) {
            // The bow arm stays put in both acts, and only the string hand moves. In front the bow
            // is at 10, -10 and the string hand goes from 0, -11 in WindUp to -8, -11 in Strike;
            // from behind the x values change sign and the bow is held at -13.
            const Limb bow{10 * ahead, front ? -10 : -13}, string{strikes ? -8 * ahead : 0, -11};
            // The bow goes to the second arm in front and to the first from behind. Goblin puts
            // the drawing of the bow in other or tool by the same test, so the two must change
            // together, or the bow ends up in the hand that draws the string.
            return {f, Legs::FarAhead, {}, front ? string : bow, front ? bow : string, {}, Tools::Lifted};
        }
        // Only the Strike of a caster is special, with arms spread to both sides and the body
        // leaning forward by one. Its WindUp falls through to the working pose below.
        if (how == Fights::Casting && strikes)
            return {f,
                    Legs::FarAhead,
                    {ahead, 0},
                    front ? Limb(-8, -10) : Limb(-10, -13),
                    front ? Limb(10, -11) : Limb(8, -10),
                    {ahead, 0},
                    Tools::Lifted};
        // The flag serves as the frame number: 0 raises for WindUp, 1 brings down for Strike.
        // Strikers get here in both acts, casters only in WindUp.
        p = PostureOf({Pose::Work, strikes, f});
        p.legs = Legs::FarAhead;
        // Strikers close the far hand on the weapon too; casters keep the far arm of the working
        // pose.
        if (how == Fights::Striking) p.far = Grip;
    }
    }
    return p;
}

// Builds one monster from its id, its look, its way of fighting and the rows it hovers above the
// ground. The ids in the list below have gaps and are grouped by kind, with 53 and 56 at the end,
// so a place in the list says nothing about the id.
Monster Goblin(int id, const Look& look, Fights how = Fights::Striking, int floats = 0) {
    // The picture is drawn anew at each call. The look must be captured by value, because the
    // argument is a temporary that is gone when the function is used; the parts it points to are
    // constants that last.
    return {
        id, [=](Act act, Facing f) {
            // A copy for this call alone, since the bow changes hands with the facing and the
            // captured look has to stay as it was given.
            Look armed = look;
            // Replaces whatever the look has in that hand. The shooters in the list therefore name
            // neither tool nor other; a thing named there would vanish in one view and sit in the
            // string hand in the other.
            if (how == Fights::Shooting) (IsFront(f) ? armed.other : armed.tool) = &BOWS[!IsFront(f)];
            const Eyes eyes = act == Act::Hurt ? Eyes::Wide : act == Act::Beaten ? Eyes::Closed : Eyes::Open;
            // The second value of the face is set for giving a blow as well as for taking one.
            const Picture p = DrawFigure(armed, PostureIn(act, f, how), {eyes, act == Act::Strike || act == Act::Hurt});
            // Moving the origin down within the picture makes the figure stand higher: with floats
            // at 3 it hovers three rows up. Once beaten it counts as 0, so that it sits on the
            // ground.
            return p.WithOrigin(p.Origin() + Point{0, act == Act::Beaten ? 0 : floats});
        }};
}

}  // namespace

// clang-format off
std::vector<Monster> Goblins() {
    using namespace ramp;
    using enum Fights;
    namespace s = spirit;
    // The colours of a ramp go from dark to light. The ghostly one ends in White twice, so its two
    // lightest shades merge and the skin looks washed out.
    constexpr Ramp bone = white, moonlit = slate.Paler(), pale{{Dusk, Heather, TilePale, Frost, White, White}};
    // A look that names no build takes the default one. Fields in the looks below must keep the
    // order in which Look declares them, as C++ demands of designated initialisers.
    constexpr Build SMALL = Build::Small, CHILD = Build::Child, STOUT = Build::Big;
    return {
        // spirits
        Goblin(0, {.dyes = {.skin = white, .a = red, .b = white, .c = white, .d = red}, .build = SMALL, .skull = &PAPER_HEAD,
                   .top = &top::court_robe, .lower = &lower::hakama, .tool = &SWORD}),
        Goblin(1, {.dyes = {.skin = white, .a = white, .b = jade, .c = jade, .d = jade, .pattern = Pattern::Dots}, .build = SMALL,
                   .skull = &CALENDAR_HEAD, .top = &top::court_robe, .lower = &lower::hakama}, Shooting),
        Goblin(7, {.dyes = {.skin = jade.Paler(), .hair = yellow, .a = yellow, .c = soot}, .build = CHILD, .hair = &hair::spiky,
                   .top = &top::bare, .lower = &s::tiger_skin, .tool = &tool::drumstick, .other = &tool::drumstick, .around = &DRUMS},
               Casting, 2),
        Goblin(9, {.dyes = {.skin = white, .hair = pink, .b = yellow, .c = pink}, .build = CHILD, .ornament = &ornament::hare_ears,
                   .brow = &WHISKERED, .top = &s::fur, .lower = &s::paws, .tool = &tool::mallet}),
        // animals that walk upright
        Goblin(16, {.dyes = {.skin = wood, .hair = umber, .b = straw, .d = pink}, .build = CHILD, .brow = &APE_FACE, .top = &s::fur,
                    .lower = &s::paws, .tool = &PERSIMMON}),
        Goblin(23, {.dyes = {.skin = white, .hair = white, .a = white, .b = white, .c = white, .d = red}, .build = STOUT, .hair = &hair::mane,
                    .eyes = &eyes::stern, .brow = &APE_FACE, .top = &top::bare_chest, .lower = &s::paws, .tool = &CLUB}),
        // ghosts
        Goblin(29, {.dyes = {.skin = bone, .a = maroon, .b = white, .c = soot}, .eyes = &SOCKETS, .brow = &TEETH, .top = &top::bare,
                    .lower = &lower::tassets, .over = &RIBS, .hat = &hat::soldier_hat, .tool = &SWORD}),
        Goblin(31, {.dyes = {.skin = bone, .a = grape, .d = purple}, .eyes = &SOCKETS, .brow = &TEETH, .top = &top::bare,
                    .lower = &lower::short_robe, .over = &RIBS, .hat = &hat::headband, .pack = &luggage::quiver}, Shooting),
        Goblin(32, {.dyes = {.skin = soot, .a = lake, .b = soot, .c = rust}, .eyes = &GLOWING, .top = &top::armour,
                    .lower = &lower::tassets, .hat = &hat::helmet, .tool = &tool::spear}, Striking, 1),
        Goblin(33, {.dyes = {.skin = pale, .a = white, .c = red, .d = white}, .hair = &hair::court, .eyes = &eyes::sleepy, .brow = &brow::rouge,
                    .top = &top::court_robe, .lower = &s::wisp, .hat = &hat::wimple, .other = &tool::fan}, Casting, 3),
        Goblin(36, {.dyes = {.skin = pale, .hair = sky, .a = white, .b = water, .c = sky, .d = blue}, .hair = &hair::princess, .eyes = &eyes::lashed,
                    .top = &top::court_robe, .lower = &lower::train, .tool = &ICICLE, .around = &SNOW}, Casting, 1),
        // goblins
        Goblin(40, {.dyes = {.a = sky, .c = white, .d = red, .pattern = Pattern::Check}, .build = CHILD, .hair = &hair::shaven, .eyes = &ONE_EYE,
                    .brow = &s::tongue, .top = &top::kosode, .lower = &lower::short_robe, .tool = &tool::ladle}),
        Goblin(41, {.dyes = {.skin = wood, .hair = umber, .b = straw}, .build = SMALL, .skull = &s::badger_skull, .glint = &s::glint, .top = &s::fur,
                    .lower = &s::paws, .hat = &s::leaf, .other = &s::flask, .pack = &BUSHY_TAIL}, Casting),
        Goblin(42, {.dyes = {.skin = grass, .hair = lake, .b = straw}, .build = SMALL, .hair = &s::dish, .brow = &s::beak, .top = &s::fur,
                    .lower = &s::paws, .tool = &s::cucumber, .pack = &s::shell}),
        Goblin(44, {.dyes = {.skin = white, .hair = rust, .a = red, .c = yellow, .d = yellow, .pattern = Pattern::Dots}, .build = SMALL,
                    .hair = &hair::cropped, .knot = &CAT_EARS, .brow = &WHISKERED, .top = &top::sashed, .lower = &lower::short_robe,
                    .tool = &tool::fan, .pack = &TWO_TAILS}),
        Goblin(45, {.dyes = {.skin = soot.Paler(), .hair = soot.Paler(), .a = white, .b = white, .d = red}, .eyes = &GLOWING, .brow = &BEAK, .top = &top::kosode,
                    .lower = &lower::gathered, .over = &over::pompoms, .hat = &hat::pillbox, .tool = &FEATHER_FAN, .pack = &WINGS}, Casting, 2),
        Goblin(46, {.dyes = {.skin = red, .a = yellow, .c = soot}, .build = STOUT, .hair = &s::horned, .eyes = &eyes::stern, .brow = &s::fangs,
                    .top = &top::bare_chest, .lower = &s::tiger_skin, .tool = &s::iron_club}),
        Goblin(47, {.dyes = {.skin = blue, .hair = rust, .a = yellow, .c = soot}, .build = STOUT, .hair = &hair::curly, .knot = &ONE_HORN,
                    .eyes = &eyes::bright, .brow = &s::fangs, .top = &top::bare_chest, .lower = &s::tiger_skin, .tool = &CLUB, .other = &tool::gourd}),
        Goblin(48, {.dyes = {.skin = tanned, .hair = white, .a = pine, .c = straw, .d = red}, .build = SMALL, .hair = &hair::mane, .eyes = &eyes::bright,
                    .brow = &s::fangs, .top = &top::sashed, .lower = &lower::long_robe, .tool = &tool::ladle, .other = &tool::sprig,
                    .pack = &luggage::herb_basket, .straps = &straps::herb_basket}, Casting),
        // bandits
        Goblin(51, {.dyes = {.a = grape, .b = umber, .d = jade}, .build = SMALL, .hair = &hair::shaggy, .top = &top::kosode, .lower = &lower::trousers,
                    .hat = &s::scarf, .pack = &s::swag}),
        Goblin(52, {.dyes = {.skin = tanned, .a = umber, .b = slate, .c = hemp, .d = soot}, .hair = &hair::shaggy, .knot = &knot::whisk, .eyes = &eyes::stern,
                    .brow = &brow::stubble, .top = &top::work_coat, .lower = &lower::short_robe, .tool = &KNIFE}),
        Goblin(54, {.dyes = {.hair = brown, .a = hemp, .b = umber, .c = soot, .d = green}, .build = SMALL, .hair = &hair::spiky, .ornament = &ornament::streamers,
                    .eyes = &eyes::stern, .top = &top::corded, .lower = &lower::short_robe, .tool = &STONE, .other = &STONE}),
        Goblin(55, {.dyes = {.a = slate, .b = umber, .c = umber}, .hair = &hair::cropped, .eyes = &eyes::mild, .brow = &brow::full_beard, .top = &top::armour,
                    .lower = &lower::tassets, .hat = &hat::soldier_hat, .other = &SHIELD}),
        Goblin(57, {.dyes = {.hair = maroon, .a = soot, .b = maroon, .c = red, .d = orange, .pattern = Pattern::Waves}, .hair = &hair::spiky, .eyes = &eyes::stern,
                    .brow = &brow::grin, .top = &top::kosode, .lower = &lower::trousers, .tool = &TORCH, .other = &TORCH}, Casting),
        Goblin(58, {.dyes = {.a = lake, .b = soot, .c = grey, .d = purple}, .hair = &hair::parted, .knot = &knot::horse_tail, .eyes = &eyes::sleepy,
                    .top = &top::corded, .lower = &lower::gaiters, .tool = &tool::sickle, .other = &CHAIN}),
        Goblin(59, {.dyes = {.a = pine, .b = umber, .c = lake, .d = green}, .hair = &hair::cropped, .eyes = &eyes::stern, .top = &top::kosode,
                    .lower = &lower::gaiters, .hat = &hat::cheek_cloth, .pack = &luggage::quiver}, Shooting),
        Goblin(60, {.dyes = {.a = rust, .b = white, .c = white, .d = purple}, .hair = &hair::mane, .eyes = &eyes::merry, .brow = &brow::whiskers,
                    .top = &top::court_robe, .lower = &lower::gathered, .over = &over::pompoms, .hat = &hat::pillbox, .tool = &tool::paper_wand}, Casting),
        Goblin(61, {.dyes = {.a = white, .b = indigo, .c = soot, .d = red}, .hair = &hair::peaked, .knot = &knot::top, .eyes = &eyes::stern,
                    .brow = &brow::sideburns, .top = &top::kosode, .lower = &lower::hakama, .over = &over::surcoat, .tool = &GREAT_SWORD}),
        Goblin(62, {.dyes = {.a = indigo, .b = indigo, .c = grey, .d = indigo}, .top = &top::kosode, .lower = &lower::trousers, .hat = &NIGHT_HOOD,
                    .tool = &KNIFE, .other = &THROWING_STAR}),
        Goblin(63, {.dyes = {.a = soot, .b = rust, .c = white, .d = white}, .hair = &hair::shaven, .eyes = &eyes::stern, .top = &top::surplice,
                    .lower = &lower::hakama, .over = &over::beads, .hat = &hat::wimple, .tool = &s::iron_club}),
        Goblin(64, {.dyes = {.skin = tanned, .hair = brown, .a = maroon, .b = umber, .c = straw}, .hair = &hair::mane, .eyes = &eyes::stern, .brow = &brow::full_beard,
                    .top = &top::kosode, .lower = &lower::gaiters, .over = &over::straw_cape, .tool = &CLUB}),
        Goblin(65, {.dyes = {.skin = tanned, .a = blue, .b = white, .c = white, .d = red, .pattern = Pattern::Bands}, .hair = &hair::shaggy, .brow = &EYE_PATCH,
                    .top = &top::kosode, .lower = &lower::short_robe, .hat = &hat::kerchief, .tool = &SWORD}),
        Goblin(66, {.dyes = {.hair = white, .a = purple, .b = soot, .c = yellow, .d = red}, .hair = &hair::mane, .knot = &ONE_HORN, .eyes = &GLOWING,
                    .brow = &RED_MASK, .top = &top::armour, .lower = &lower::hakama, .over = &over::surcoat, .tool = &GREAT_SWORD, .other = &KNIFE}),
        // from the moon
        Goblin(53, {.dyes = {.skin = powdered, .hair = moonlit, .a = white, .b = sky, .c = yellow, .d = yellow}, .build = SMALL, .hair = &hair::banged,
                    .knot = &knot::loops, .ornament = &ornament::crescent, .top = &top::tufted, .lower = &lower::gathered, .tool = &tool::spear}, Striking, 2),
        Goblin(56, {.dyes = {.skin = powdered, .hair = white, .a = sky, .b = white, .c = yellow, .d = yellow}, .hair = &hair::parted, .knot = &knot::horse_tail,
                    .ornament = &ornament::crescent, .top = &top::armour, .lower = &lower::gathered, .over = &over::stole}, Shooting, 2),
    };
}
// clang-format on

}  // namespace art::content
