/*
 * Draws the scenes, cards, verses and gauges of the contests and enters them in the package as
 * sheets and named sets of frames. Paint runs the painters one after another, and the package is
 * all that they share. A picture is first added to a sheet, which gives back a piece; frames are
 * then lists of such pieces, so one drawing can serve several sets. The number of a frame carries
 * meaning, which is why some sets leave empty frames between their groups.
 */
#include "content/pictures/competition/competition.h"

#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/packer/parts.h"

namespace art::content {

namespace {

constexpr int FOREGROUND = 10;  // added to the frame of a scene

// Without an image name, each layer goes to a sheet of its own from STRETCHES, so there may be no
// more layers than names there. A front of zero width means that nothing stands before the scene.
struct Venue {
    const char* image;
    std::vector<Picture> layers;
    Picture front;
    int low_cut;   // rows that the low window lacks at the top
    int card_top;  // of what the card shows
};

// In the order of the kinds of contest.
void PaintVenues(pack::Package& package) {
    constexpr int LOW_HEIGHT = 125, RIM = 4, CARD = 42;
    constexpr const char* STRETCHES[] = {"BgKeiba00", "BgKeiba01", "BgKeiba02"};
    const Venue venues[] = {
        {"BgSumou", {SumoRing()}, SumoRoof(), 15, 62},
        {"BgKemari", {KemariCourt()}, KemariBoughs(), 11, 28},
        {"BgPoem", {PoetryHall()}, {}, 13, 40},
        {nullptr, {RaceCourse(Stretch::Start), RaceCourse(Stretch::Middle), RaceCourse(Stretch::Goal)}, {}, 14, 42}};

    // Scenes take frames 0 to 3, and the fronts of kinds 0 and 1 take 10 and 11, hence twelve in
    // all. A front for kind 2 would need frame 12 and thus a longer list.
    pack::Frames full(FOREGROUND + 2), low(full.size());
    std::vector<Picture> cards;
    for (std::size_t kind = 0; kind < std::size(venues); ++kind) {
        const Venue& venue = venues[kind];
        // The picture is added once, and both windows use that piece. The low one takes 125 rows
        // from low_cut on and shifts them up to begin at row 0. For sumo these are rows 15 to 139,
        // the last of the scene, so low_cut cannot go beyond 15.
        const auto add = [&](std::size_t frame, const char* image, const Picture& picture) {
            const pack::Piece whole = package.Image(image).Add(picture);
            full[frame].push_back(whole);
            low[frame].push_back(whole.Part({0, venue.low_cut, WIDTH, LOW_HEIGHT}).Moved({0, -venue.low_cut}));
        };
        // The three stretches of the race all land in frame 3, as three pieces from three sheets.
        for (std::size_t i = 0; i < venue.layers.size(); ++i) add(kind, venue.image ? venue.image : STRETCHES[i], venue.layers[i]);
        if (venue.front.Width() > 0) add(kind + FOREGROUND, venue.image, venue.front);

        Picture card = Plaque(CARD + 2 * RIM, CARD + 2 * RIM, RedDark);
        // The card shows the middle columns, 59 to 100, of the first layer. Fronts are therefore
        // missing from it, and the race is shown by its start.
        card.Draw(venue.layers.front().Cropped({(WIDTH - CARD) / 2, venue.card_top, CARD, CARD}), {RIM, RIM});
        cards.push_back(card);
    }
    package.Set("Bg", full);
    package.Set("BgMini", low);
    SetOn(package, "Wndbg", "Wndbg", cards);
}

// What is still rolled up. Its origin is at the top of the edge where the picture comes out.
Picture RolledScroll() {
    constexpr int TALL = 148;
    Picture p(14, TALL + 12, {12, 6});
    // The rod reaches from row -5 to 152 and the cloth from 0 to 147, so five rows of gold stick
    // out at either end. The rod comes first because the cloth has to cover its middle.
    p.Fill({-8, -5, 6, TALL + 10}, [](int x, int) { return ramp::gold[x < -6 ? 4 : x < -3 ? 3 : 2]; });
    const Shader brocade = Brocade(Weave::Waves, Jade, JadeLight);
    p.Fill({-11, 0, 12, TALL}, [&](int x, int y) { return x == -9 ? JadePale : x > -3 ? JadeDark : brocade(x, y); });
    return p.Outlined();
}

// Lines of the old anthologies. Each syllable has 16 rows, and the origin is above the middle of the first.
pack::Frames Verses(pack::Sheet& sheet) {
    constexpr int SYLLABLE = 16, FIRST_LONG = 10;
    constexpr std::string_view SHORT[] = {"ひさかたの", "あしひきの", "はるのよの"},
                               LONG[] = {"ひかりのとけき", "はなのちるらむ", "つきをみるかな"};
    const auto write = [&](std::string_view line) {
        // Holds for kana in UTF-8; a Latin letter or a plain space would shift the cuts. Five kana
        // are 15 bytes and make a strip of 80 rows, with their middles at 8, 24, 40, 56 and 72.
        constexpr std::size_t BYTES = 3;  // of a kana
        Picture strip(18, SYLLABLE * int(line.size() / BYTES), {9, 0});
        for (std::size_t i = 0; i < line.size() / BYTES; ++i) {
            // Trimming first makes the visible strokes the thing that is centred, not the cell of
            // the font.
            strip.Draw(Centred(Japanese(line.substr(i * BYTES, BYTES), INK_DIGITS).Trimmed()), {0, SYLLABLE * int(i) + SYLLABLE / 2});
        }
        return pack::Frame{sheet.Add(strip)};
    };
    // Short lines fill frames 0 to 2 and long ones 10 to 12. One index runs through both lists, so
    // LONG must be at least as long as SHORT.
    pack::Frames frames(FIRST_LONG + std::size(LONG));
    for (std::size_t i = 0; i < std::size(SHORT); ++i) {
        frames[i] = write(SHORT[i]);
        frames[FIRST_LONG + i] = write(LONG[i]);
    }
    return frames;
}

void PaintKemari(pack::Package& package) {
    std::vector<Picture> ball;
    for (int step = 0; step < 4; ++step) ball.push_back(Standing(KemariBall(8, step)));
    SetOn(package, "Ball", "Ball00", ball);
    Picture shadow(8, 4, {4, 2});
    shadow.Ellipse(shadow.Area(), Night);
    package.Set("BallShadow", {{package.Image("Ball00").Add({shadow, 130})}});
    package.Simple("KemariCount", {Centred(Plaque(38, 24, RedDark))});
    SetOn(package, "NumKemari", "NumKemari", Numerals(DigitSize::Large, GOLD_DIGITS));
}

void PaintRace(pack::Package& package) {
    Picture course(164, 14);  // the horses' marks run from 4 to 152
    course.Draw(Trough(156, 6), {0, 7});
    course.Draw(Sticker("bWKWK\nbKWKW\nbWKWK\nbKWKW\nb....\nb....\nb....\nb....\nb....\nb...."), {152, 0});
    // The player's mark is the larger one, 6 against 4. Frame 0 is the course, 1 his own mark and
    // 2 a rival's.
    const Picture own = Embossed(TriangleShape(6, Way::Down), ramp::water), rival = Embossed(TriangleShape(4, Way::Down), ramp::red);
    SetOn(package, "KeibaGauge", "KeibaGauge", {course, own, rival});

    // Each beckons outward, and turns red under a finger.
    pack::Frames arrows;
    for (const Way way : {Way::Up, Way::Down}) {
        // Up takes frames 0 to 2. Growing the list to 5 leaves 3 and 4 empty, and down follows in
        // 5 to 7.
        arrows.resize(way == Way::Up ? 0 : 5);
        const Picture shape = ArrowShape(11, way), gold = Embossed(shape, ramp::yellow);
        // At rest, one pixel further out, and red.
        for (const Picture& arrow : {gold, Moved(gold, {0, way == Way::Up ? -1 : 1}), Embossed(shape, ramp::red)}) {
            arrows.push_back({package.Image("KeibaArrow").Add(Moved(arrow, {0, 3}))});
        }
    }
    package.Set("KeibaArrow", arrows);
}

}  // namespace

}  // namespace art::content

void art::content::Paint(pack::Package& package) {
    PaintVenues(package);
    PaintOfficials(package);
    PaintKemari(package);
    PaintRace(package);
    package.Set("Poem", Verses(package.Image("Poem")));
    package.Simple("Scroll", {RolledScroll()});
    package.Simple("DashPoint", {DrumCrest(30)});
    package.Simple("Button", {Key(80, 28, Tone::Indigo, Press::Off), Studded(Key(80, 28, Tone::Indigo))});
    package.Set("ResultBox", {NineParts(package.Image("ResultBox").Add(Framed(Frame::Window, 48, 48)), 14)});
}
