// The library's own art: its dialogs, balloons, waiting marks and small buttons.
#include <cmath>

#include "content/pictures/dedazive/pad_buttons.h"
#include "tools/art/interface/icons.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/packer/package.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

using pack::FramesOf;
using pack::Joined;
using pack::Piece;
using pack::Sheet;

void PaintWindow(pack::Package& package, Sheet& sheet) {
    const Picture title = Plaque(96, 21, TileDeep);  // without brocade, since the library's titles can be long
    // The window's nine parts and the title's three make up frame 0 together; the three buttons
    // below follow as frames 1 to 3, all with ends of six pixels.
    const Piece window = sheet.Add(Framed(Frame::Window, 96, 96));
    pack::Frames frames{Joined(NineParts(window, 16), ThreeParts(sheet.Add(title), 6))};
    const Picture chosen = Plaque(60, 16, TileDeep);  // its words are light blue
    for (const Picture& button : {Key(60, 16, Tone::Paper), chosen, Highlight(60, 20, false)})
        frames.push_back(ThreeParts(sheet.Add(button), 6));
    package.Set("Window", frames);

    // The frame ends one pixel above its pieces, and the tail is drawn four above them.
    pack::Frames balloon = pack::OneByOne(NineParts(sheet.Add(Bubble(42, 32).Cropped({0, 0, 42, 33})), 5, 8, 9));
    // Comes after the balloon's parts, which are frames of their own here, unlike in a set that
    // joins them into one.
    balloon.push_back({sheet.Add(Moved(BubbleTail(Way::Down), {2, 2}))});
    package.Set("Balloon", balloon);
}

void PaintWaiting(pack::Package& package, Sheet& sheet) {
    Picture plate = Centred(Picture(56, 56));
    // Drawn opaque and made faint below, at 160 of 255, so that what is behind the plate shows
    // through.
    Plate(plate, plate.Area(), Ink, 6);
    package.Set("ConnectingBg", {{sheet.Add(pack::Bitmap(plate, 160))}});
    package.Set("ConnectingAnim", FramesOf(sheet, {DrumCrest(36)}));
    package.Set("AutoSave",
                FramesOf(sheet, {Moved(Centred(Lettered("SAVE", DigitSize::Short, WHITE_DIGITS)), {0, 17})}));
    package.Set("Doravure", FramesOf(sheet, {BeckoningCat(true)}));

    // Built from back to front about one middle: disc, red face, cat, words. A later drawing
    // covers an earlier one, so the order matters. The margin of 14 is added before the
    // enlargement and grows with the rest.
    Picture seal = Centred(Picture(64, 64));
    seal.Draw(Embossed(DiscShape(44), ramp::yellow), {0, -8});
    // A ring as thick as its radius has no hole, so this is a full red disc. It shares the offset
    // of the gold one, and with 19 against 22 pixels of radius leaves a gold rim.
    seal.Draw(Ring(19, 19, Red), {0, -8});
    seal.Draw(BeckoningCat(true), {0, 4});
    seal.Draw(Centred(Lettered("M I Y A K O", DigitSize::Short, {White, Paper, Clear})), {0, 24});
    package.Set("Splash", FramesOf(sheet, {Enlarged(seal.Trimmed().Padded(14).WithOrigin({}))}));

    std::vector<Picture> flashing;
    // Twelve frames in one colouring and four in the other, so the flash takes a quarter of the
    // round.
    for (int frame = 0; frame < 16; ++frame)
        flashing.push_back(Centred(Lettered("NEW", DigitSize::Short, frame < 12 ? LOSS_DIGITS : GOLD_DIGITS)));
    package.Set("NewText", FramesOf(sheet, flashing));
}

void PaintButtons(pack::Package& package, Sheet& sheet) {
    // Draws key and sign small and enlarges them together, so that both keep the same pixel size.
    // The origin stays where Signed leaves it.
    const auto halved = [&](std::string_view name, const Picture& sign, Tone tone = Tone::Indigo) {
        package.Set(name, FramesOf(sheet, {Enlarged(Signed(Key(24, 24, tone, Press::Up, 5), sign))}));
    };
    // As above, but the origin is put in the middle before the enlargement, for buttons that are
    // placed by their centre.
    const auto centred = [&](std::string_view name, const Picture& sign) {  // in the title's corners
        package.Set(name, FramesOf(sheet, {Enlarged(Centred(Signed(Key(24, 24, Tone::Indigo, Press::Up, 5), sign)))}));
    };
    centred("ButtonLanguage", Icon("globe"));
    centred("ButtonGamePad", Icon("controller"));
    centred("ButtonKeyboard", Icon("keyboard"));
    halved("ButtonReview", Icon("rank"));
    halved("ButtonCancel", Icon("no"), Tone::Paper);
    halved("ButtonMigration", Icon("move"), Tone::Paper);
    halved("ButtonStorageDelete", Icon("remove"), Tone::Paper);
    halved("DataTransfer", Icon("save"));
    halved("Ranking", Icon("trophy"));
    package.Set("Linked", FramesOf(sheet, {Enlarged(Centred(Signed(Key(24, 24, Tone::Green), Icon("globe"))))}));
    package.Set("Unlinked",
                FramesOf(sheet, {Enlarged(Centred(Signed(Key(24, 24, Tone::Green, Press::Off), Icon("no"))))}));
    package.Set("Emoji", FramesOf(sheet, {Icon("smile"), Icon("heart"), Icon("rank")}));

    std::vector<Picture> privacy, currency;
    // The same words serve the raised and the pressed key; the press is handed to Signed as well
    // as to Key, so that the words go with the key's state.
    const Picture words = Lettered("PRIVACY", DigitSize::Short, {WoodDeep, WoodDeep, Clear});
    for (Press press : {Press::Up, Press::Down})
        privacy.push_back(Signed(Key(52, 15, Tone::Paper, press), words, press));
    // Gives the wide key up and down as frames 0 and 1, then the small one up and down as 2 and 3.
    // They carry no words.
    for (Point size : {Point{100, 15}, Point{39, 22}})
        for (Press press : {Press::Up, Press::Down}) currency.push_back(Key(size.x, size.y, Tone::Paper, press));
    package.Set("PrivacyPolicy", FramesOf(sheet, privacy));
    package.Set("CurrencyPolicy", FramesOf(sheet, currency));
}

void PaintPadButtons(pack::Package& package) {
    Sheet& sheet = package.Image(2, "PadButtons");
    // PadButtons returns its pictures in one order for all legends, so a frame number means the
    // same button in the three sets.
    const auto family = [&](std::string_view name, content::Legend legend) {
        pack::Frames frames;  // drawn at a quarter
        // A button is 13 pixels wide with its origin on the middle one. Four times as large it
        // reaches from -24 to 28, and the move by -2 makes that -26 to 26, even on both sides.
        for (const Picture& button : PadButtons(legend))
            frames.push_back({sheet.Add(Enlarged(button, 4)).Moved({-2, -2})});
        package.Set(name, frames);
    };
    family("ButtonsSwitch", content::Legend::Letters);
    family("ButtonsPs4", content::Legend::Places);
    family("ButtonsXbox", content::Legend::Triggers);
}

// The cat asks for a review, and shows how the cursor is moved with a controller.
void PaintPleas(pack::Package& package) {
    Sheet& sheet = package.Image(3, "Pleas");
    // Twelve empty pieces come first. The cat with its paw up is therefore piece 12, with its paw
    // down 13, the balloon 14 and the finger 15, all in a single frame.
    pack::Frame review(12);
    for (bool paw_up : {true, false}) {
        Picture cat = Enlarged(BeckoningCat(paw_up));
        // Two stars on either side. The comparison adds one pixel to the height of one pair: with
        // the paw up the inner stars sit at -13 and the outer at -26, with the paw down at -14 and
        // -25, so they bob in turn.
        for (int side : {-1, 1})
            for (Point at : {Point{40, -14}, Point{62, -26}})
                cat = Over(cat, Embossed(StarShape(15), ramp::yellow), {side * at.x, at.y + (paw_up == (at.x == 40))});
        review.push_back(sheet.Add(cat).Moved({90, 83}));
    }
    // The tail starts on row 21, the last of the bubble's 22, so that the two join without a gap.
    review.push_back(sheet.Add(Over(Bubble(180, 22), BubbleTail(Way::Down), {116, 21})));
    review.push_back(sheet.Add(Finger(Way::Right)).Moved({12, 4}));
    package.Set("Review", {review});
    // Put sets each picture at a place given here, with no set to name the pieces. The title bar
    // begins at row 48, right below the window.
    Sheet& skin = package.Image("ReviewWindow");
    skin.Put(Framed(Frame::Window, 48, 48), {0, 0});
    skin.Put(TitleBar(48, 20, 16), {0, 48});

    pack::Frames lesson;
    // One flag drives the cat's paw and the finger, which keeps the two in step in both frames.
    for (bool pressing : {false, true}) {
        const Piece cat =
            sheet.Add(Over(Enlarged(BeckoningCat(pressing)), Enlarged(Icon("controller")), {-16, -25})).Moved({30, 56});
        lesson.push_back(
            {sheet.Add(Framed(Frame::Window, 310, 170)), sheet.Add(Enlarged(LargeFinger(pressing))), cat, cat});
    }
    package.Set("ScreenCursor", lesson);
}

// No font of the game has these letters.
void PaintLanguageTitles(Sheet& sheet) {
    constexpr std::string_view THAI = R"(
K...KKK..................
.K.K..K..................
..K...K..................
......K..................
......K...KK..KK...KK...K
......K...KK.K..K..KK...K
......K....K.K..K..K....K
......K....KK...K...KK..K
......K....KK...K..K....K
......KKK..K....K..K....K
......KKK..K....K..KKKKKK
)",
                               HINDI = R"(
...KKKKK...............KKK....
..K.....KK............K...K...
..K.......K...........K....K..
KKKKKKKKKKKKKKKKKKKKKKKKKKKKKK
..K......K............K....K..
..K...KKKK..........KKK....K..
..K..K......KKKKKKKK.......K..
..K...KKKK..KK.....K.......K..
..K..K....K.KK.....K..KK...K..
..K..K...K..........KKKK...K..
..K...K................K...K..
.......KKK..............K.....
)";
    // Two boxes of 152 by 42 stand one below the other, at 210 and 252. The step must equal the
    // height of the box, or the titles would overlap or drift apart.
    int top = 210;
    for (std::string_view rows : {THAI, HINDI}) {
        // Padding comes before the outline to give it room, and both before the enlargement. The
        // twelve typed rows of HINDI and a pixel above and below make 14, three times which is the
        // full 42 of the box.
        sheet.Put(Boxed(Enlarged(Picture::Typed(rows).Padded(1).Outlined(Paper, true), 3), 152, 42), {104, top});
        top += 42;
    }
}

pack::Bitmap Ripple() {
    // A bitmap, because the three rings differ in opacity. The widest has a radius of 36 about
    // {40, 40}, which leaves four pixels free at the edges.
    pack::Bitmap ripple({0, 0, 80, 80});
    // As thick as its radius, so a faint full disc; the bright ring drawn next covers its rim.
    ripple.Draw(pack::Bitmap(Ring(26, 26, GoldPale), 56), {40, 40});
    ripple.Draw(pack::Bitmap(Ring(28, 3, White), 220), {40, 40});
    ripple.Draw(pack::Bitmap(Ring(36, 1, GoldPale), 160), {40, 40});
    return ripple;
}

// What lies beside the game: the edges of the screen, and a phone's corners, camera and home bar on a developer's.
void PaintSurround(pack::Package& package, Sheet& sheet) {
    Sheet& safe_area = package.Image("Safearea");
    package.Set("SafeareaBg", {{safe_area.Add(Picture(8, 8, {}, RedDeep))}});
    Picture cloth(128, 128);
    cloth.Fill(cloth.Area(), Brocade(Weave::Waves, TileDeep, TileDark));
    package.Set("SteamBg", FramesOf(package.Image(4, "Surround"), {cloth}));

    Picture glass(64, 64, {32, 32}, Ink), housing(60, 156, {30, 78}), home(100, 4, {50, 10});
    // Cuts a round hole out of the dark square, which leaves its four corners. The area runs from
    // -32 to 31, so half a pixel is added to measure from pixel centres; without it the hole would
    // sit off the middle.
    EachPixel(glass.Area(), [&](int x, int y) {
        if (std::hypot(x + .5, y + .5) < 32) glass.Erase(x, y);
    });
    // Six columns stay clear on the left and right, so the plate is 48 wide within a picture of
    // 60.
    Plate(housing, housing.Area().Inset(6, 0), Ink, 6);
    Plate(home, home.Area(), Silk, 1);
    // Takes one quarter of the square and moves it so that all four lie at the same place, from
    // -32 up to the origin. The quarter at {0, 0} moves by -32 both ways, the one at {-32, -32}
    // not at all.
    const auto corner = [&](int x, int y) { return Moved(glass.Cropped({x, y, 32, 32}), {-32 - x, -32 - y}); };
    package.Set("IPhoneX", FramesOf(sheet, {corner(-32, -32), corner(0, -32), corner(-32, 0), corner(0, 0), housing,
                                            housing, home}));
}

}  // namespace

// Image indexes do not follow the order of the calls: 4 and 5 are asked for before 2 and 3. Some
// images have a name and no index.
void Paint(pack::Package& package) {
    package.Set("RightClick", FramesOf(package.Image(0, "RightClick"), {Enlarged(Icon("mouse"))}));
    // Shared by the dialogs, the waiting marks and the phone's parts, and therefore handed to
    // their painters; most other painters ask for an image of their own.
    Sheet& sheet = package.Image(1, "Dialogs");
    PaintWindow(package, sheet);
    PaintWaiting(package, sheet);
    PaintSurround(package, sheet);
    PaintButtons(package, package.Image(5, "Buttons"));
    PaintPadButtons(package);
    PaintPleas(package);
    PaintLanguageTitles(package.Image("LanguageTitles"));
    package.Image("TouchEffect").Add(Ripple());
}

}  // namespace art::content
