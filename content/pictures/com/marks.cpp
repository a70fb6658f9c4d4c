// Words, stars, hearts, faces and prizes.
#include "tools/art/interface/marks.h"

#include "content/pictures/com/com.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"

namespace art::content {
namespace {

// Takes the place of a bright ramp on the same shape, so that an empty star or heart covers
// exactly the same pixels as a full one.
constexpr Ramp UNLIT{{Heather, Heather, Mist, Plaster, Plaster, Silk}};

Picture Word(std::string_view word, DigitTone tone) { return Lettered(word, DigitSize::Short, tone); }

// The third colour is Clear in both, since these letters always lie on a seal or a key.
constexpr DigitTone ON_SEAL{White, GoldPale, Clear}, ON_KEY{White, White, Clear};

// The outer plate shows as a rim, `rim` pixels wide, round the inner one. The letters are trimmed
// first, so that blank margins do not push them off the middle of the box.
Picture Seal(const Picture& letters, int width, int height, const Ramp& ramp, int rim = 1) {
    Picture p(width, height);
    Plate(p, p.Area(), ramp[0], 2 * rim);
    Plate(p, p.Area().Inset(rim), ramp[2], rim);
    p.Draw(Boxed(letters.Trimmed(), width, height), {});
    return p;
}

// Four pixels more than the letters leave two on each side, one for the rim and one for the plate.
Picture Seal(std::string_view word, const Ramp& ramp) {  // light letters on a small plate
    const Picture letters = Word(word, ON_SEAL);
    return Seal(letters, letters.Width() + 4, 11, ramp);
}

// A loop in which a streak of light runs over it once.
std::vector<Picture> Gleaming(const Picture& plain, int frames = 30) {
    // All frames start as the plain picture and only the last five are changed, so the picture
    // rests most of the time. The count must be at least 5, or the index below would be negative.
    std::vector<Picture> loop(frames, plain);
    const Rect r = plain.Area();
    for (int step = 0; step < 5; ++step)
        loop[frames - 5 + step].Fill(r.Inset(1), [&](int x, int y) {
            // Distance from a diagonal on which x + y is constant. Its place moves in sixths of
            // width plus height: on a seal of 25 by 13 it stands at 6, 12, 19, 25 and 31, so the
            // streak runs from the upper left to the lower right.
            const int off = x - r.x + y - r.y - (r.w + r.h) * (step + 1) / 6;
            const Colour c = plain.At(x, y);
            // The streak is five pixels wide, two on either side of its middle, and two steps
            // lighter than what it crosses. Dark tones are left out, which keeps outlines and
            // shadows still. The test for c comes first, so that PlaceOf is not asked about an
            // empty pixel.
            return c && PlaceOf(c).tone > 1 && std::abs(off) < 3 ? Lighter(Lighter(c)) : Clear;
        });
    return loop;
}

// Rounds up, so the middle column of an odd width belongs to the left: 11 gives 6, and 5 remain
// for the right.
Picture LeftHalf(const Picture& p) { return p.Cropped({0, 0, (p.Width() + 1) / 2, p.Height()}); }

// The frames of both languages have one size.
void SetBilingual(pack::Package& package, const char* name, const std::vector<Picture>& english,
                  const std::vector<Picture>& japanese) {
    // Only the English pictures make the frames. The Japanese sheet is filled and rendered by
    // itself and put in place of the image, so both lists need the same count, order and sizes.
    SetOn(package, name, name, english);
    pack::Sheet sheet(0);
    FramesOf(sheet, japanese);
    package.Translate(name, "Japanese.lproj", sheet.Render());
}

void PaintBilingualWords(pack::Package& package) {
    // Drawn at a third. It stands out beyond the corner that it marks, so that the small picture there stays whole.
    constexpr Point BEYOND{6, 10};
    // Drawn small and doubled, which makes its rim two pixels wide.
    const Picture fresh = Enlarged(Seal("NEW", ramp::red), 2);
    // The signs are drawn at full size instead, on a seal with the measures of the doubled one.
    // The rim of 2 matches it as well.
    SetBilingual(package, "New", {fresh.WithOrigin(BEYOND)},
                 {Seal(Japanese("新着", ON_SEAL), fresh.Width(), fresh.Height(), ramp::red, 2).WithOrigin(BEYOND)});
    // The fixed seal of 25 by 13 keeps both words to one size, however long they are.
    const auto got = [](const Picture& word) { return Gleaming(Seal(word, 25, 13, ramp::red)); };
    SetBilingual(package, "Get", got(Word("GET", ON_SEAL)), got(Headline("入手", 10, ON_SEAL)));
    // The purse hangs over the left edge of the seal. Trimming closes the picture round both, and
    // the origin goes back to its corner. Seal and purse are the same for both words, and so is
    // the size.
    const auto bought = [](const Picture& word) {
        return Over(Seal(word, 54, 15, ramp::red), Icon("purse"), {-13, -1}).Trimmed().WithOrigin({});
    };
    SetBilingual(package, "Text", {bought(Word("BIG BUY!", ON_SEAL))}, {bought(Headline("大人買い", 12, ON_SEAL))});
    const auto key = [](const Picture& word) { return Gleaming(Signed(Key(30, 16, Tone::Green), word.Trimmed())); };
    SetBilingual(package, "Use", key(Word("USE", ON_KEY)), key(Headline("使う", 11, ON_KEY)));
}

void PaintWords(pack::Package& package) {
    PaintBilingualWords(package);
    SetOn(package, "Max", "Max", {Seal("MAX", ramp::red)});
    SetOn(package, "Best", "Best", {Seal("BEST!", ramp::purple)});
    SetOn(package, "Full", "Full", {Centred(Lettered("FULL", DigitSize::Small, GOLD_DIGITS))});
    SetOn(package, "Level", "Level", {Word("Lv", BLUE_DIGITS).Cropped({0, -2, 13, 11})});
    SetOn(package, "Levelup", "Levelup",
          {Standing(Word("LEVEL UP!", GOLD_DIGITS).Padded(1).Outlined(Vermilion, true))});
    SetOn(package, "Ampm", "Ampm", {Word("AM", WHITE_DIGITS), Word("PM", WHITE_DIGITS)});
    std::vector<Picture> days;
    // Sunday is frame 0 and Saturday frame 6. The signs share the image of AM and PM.
    for (const char* const day : {"日", "月", "火", "水", "木", "金", "土"})
        days.push_back(Japanese(day, WHITE_DIGITS));
    SetOn(package, "Week", "Ampm", days);
    SetOn(package, "Surprise", "Surprise", {Standing(Word("!!", LOSS_DIGITS))});
    SetOn(package, "Attension", "Surprise",
          {Over(Embossed(DiscShape(11), ramp::yellow), Centred(Word("!", INK_DIGITS)))});
    // A single empty pixel, for a set that shows nothing.
    SetOn(package, "Space", "Resource", {Picture(1, 1)});
    SetOn(package, "Reserve", "Reserve", {Standing(Icon("flag"))});
}

void PaintRatings(pack::Package& package) {
    // Sets the origin to the upper left corner, so that halves, highlights and features can be
    // placed by counting from there.
    const auto token = [](const Picture& shape, const Ramp& ramp) { return Embossed(shape, ramp).WithOrigin({}); };
    const Picture star_shape = Picture::Typed(R"(
.....K.....
....KKK....
....KKK....
KKKKKKKKKKK
.KKKKKKKKK.
..KKKKKKK..
..KKKKKKK..
..KKKKKKK..
.KKKK.KKKK.
.KK.....KK.
)");
    const Picture star = token(star_shape, ramp::yellow), no_star = token(star_shape, UNLIT);
    // None, half and full. The half is the left side of the lit star over an unlit one, so the
    // outline stays whole.
    SetOn(package, "Star", "Star", {no_star, Over(no_star, LeftHalf(star)), star});
    SetOn(package, "EstimationStar", "Star", Gleaming(star));
    SetOn(package, "HotelPopularity", "Star", {no_star, star});
    // From the lowest grade to the highest: wood, pale slate and yellow stand for bronze, silver
    // and gold.
    SetOn(package, "IconGrade", "IconGrade",
          {token(star_shape, ramp::wood), token(star_shape, ramp::slate.Paler()), star});

    // Frame 0 is the empty heart, 2 and 3 are the halves that fill it, 6 is the whole one.
    Picture heart = token(HeartShape(11), ramp::rose);
    heart.Draw(Picture::Typed("WW\nW."), {3, 3});
    const Picture no_heart = token(HeartShape(11), UNLIT), left = LeftHalf(heart);
    // Takes the columns that LeftHalf leaves and moves them back to where they were, so that left
    // and right together make the whole heart.
    const Picture right =
        Moved(heart.Cropped({left.Width(), 0, heart.Width() - left.Width(), heart.Height()}), {left.Width(), 0});
    // Frame 1 repeats the empty heart, 4 is the empty heart with its left half filled, and 5 is
    // whole like 6.
    SetOn(package, "Affinity", "Affinity", {no_heart, no_heart, left, right, Over(no_heart, left), heart, heart});

    Picture poor = Picture(13, 12);  // a triangle, a circle and a double circle, as a teacher marks
    // The tip has two points, at 6 and 7, which puts it exactly in the middle of a width of 13.
    poor.Polygon({{6, 0}, {7, 0}, {13, 12}, {0, 12}}, Ink);
    // One box for all three marks, because the shapes differ in size.
    const auto mark = [](const Picture& shape, const Ramp& ramp) { return Boxed(Embossed(shape, ramp), 16, 16); };
    SetOn(package, "Compati", "Compati",
          {mark(poor, ramp::sky), mark(Ring(7, 3, Ink), ramp::grass),
           Over(mark(Ring(7, 2, Ink), ramp::red), mark(Ring(3, 3, Ink), ramp::yellow))});

    const auto face = [&](const Ramp& ramp, std::string_view features) {
        return Over(token(DiscShape(9), ramp), Picture::Typed(features), {2, 3});
    };
    // Calm, blushing and delighted, told apart by eyes, cheeks and mouth on the same disc.
    SetOn(package, "Face", "Face",
          {face(ramp::yellow, "..1.1..\n..1.1..\n.......\n..111.."),
           face(ramp::yellow, "..1.1..\n..1.1..\nB.....B\n.1...1.\n..111.."),
           face(ramp::pink, ".1...1.\n1.1.1.1\n.......\n.11111.\n..141..")});
}

// Frames 0 to 4 are the places of a contest, cups and then medals. From frame 5 on they come again, as medals only.
void PaintPrizes(pack::Package& package) {
    const Ramp metals[] = {ramp::yellow, ramp::slate.Paler(), ramp::wood.Paler()};
    // Places count from 0, the number on the medal from 1. The first three take their metal and
    // the others jade, which also keeps the index inside the array.
    const auto medal = [&](int place) {
        const Picture number = Lettered(std::to_string(place + 1), DigitSize::Short, {Ink, Ink, Clear}).Trimmed();
        return Standing(Over(Embossed(DiscShape(11), place < 3 ? metals[place] : ramp::jade.Paler()), Centred(number)));
    };
    const Picture cup = Standing(Icon("trophy"));
    // Recoloured pairs the two strings letter by letter, so they must be equally long. Silver and
    // bronze are thus the same cup in other colours.
    std::vector<Picture> prizes{cup, cup.Recoloured("09843", "WvOts"), cup.Recoloured("09843", "edchn"), medal(3),
                                medal(4)};
    // Place n, counted from 0, is frame 5 + n. The last is frame 10, the medal with a 6.
    for (int place = 0; place < 6; ++place) prizes.push_back(medal(place));
    SetOn(package, "Trophy", "Trophy", prizes);
    const auto pin = [](const Ramp& ramp) {
        // Disc and point are joined before they are embossed, so no edge shows between them.
        return Embossed(Over(DiscShape(15), TriangleShape(4, Way::Down), {0, 9}), ramp);
    };
    SetOn(package, "RankingBg", "RankingBg", {pin(ramp::blue), pin(ramp::red)});
}

}  // namespace

void PaintMarks(pack::Package& package) {
    PaintWords(package);
    PaintRatings(package);
    PaintPrizes(package);
}

}  // namespace art::content
