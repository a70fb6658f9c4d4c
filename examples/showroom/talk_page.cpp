// Speech: words that are typed out, and balloons over the street.

#include <limits>

#include "library/media/balloon.h"
#include "library/media/text_layout.h"
#include "tests/library/language/language_scope.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/library_paint.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Balloon;
using library::Graphics;
using library::Language;
using library::LanguageScope;
using library::TextLayout;

// Nine pieces, 6 wide and 8, 3 and 9 high. Below them the tail, beside it a heart.
constexpr std::string_view FRAME = R"(
..bbbbbbbbbbbbbb..
.bWWWWWWWWWWWWWWb.
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
bWWWWWWWWWWWWWWWWb
.beeeeeeeeeeeeeeb.
..bbbbbbbbbbbbbb..
...........BB.BB..
...........BCBBB..
...WWWWW...BBBBB..
...WWWWW....BBB...
...bWWWb.....B....
....bbb...........
)";
// Frame numbers in the balloon's set, following the nine pieces of the frame, which are 0 to 8.
constexpr int TAIL = 9, HEART = 10;

std::shared_ptr<library::ResourceManager> MakeTalkPackage() {
    const auto piece = [](int frame, int u, int v, int width, int height) {
        return library::Sprite{.FrameNo = frame, .TexId = 0, .U = u, .V = v, .W = width, .H = height};
    };
    std::vector<library::Sprite> pieces;
    // Upper edges of the three rows of pieces, and the end of the last. The height of a row is the
    // difference to the next entry: 8, 3 and 9. Piece 7 is in row 2 and column 1, so it is cut at
    // 6, 11 with a size of 6 by 9.
    constexpr int TOPS[] = {0, 8, 11, 20};
    for (int i = 0; i < 9; ++i) {
        const int row = i / 3;
        pieces.push_back(piece(i, i % 3 * 6, TOPS[row], 6, TOPS[row + 1] - TOPS[row]));
    }
    // Both are cut from below the frame, which ends at row 20. The sizes must follow the drawing
    // in FRAME.
    pieces.push_back(piece(TAIL, 0, 20, 11, 6));
    pieces.push_back(piece(HEART, 11, 20, 5, 5));
    PackageOfPictures pictures;
    pictures.AddPicture(FRAME);
    pictures.AddSeb({11, {pieces}, {}});
    return pictures.Load();
}

class TalkPage : public Page {
public:
    TalkPage() {
        Start(japanese_, "ようこそ、<co=c8373c>みやこ</co>へ！<br>茶屋を 一軒 建ててみよう。");
        // Holds until the end of the constructor, so the Japanese text has to be started before
        // it.
        const LanguageScope english(Language::ENGLISH);
        Start(english_, "Welcome to <co=c8373c>Miyako</co>! Why not begin with a tea house?");
    }

    void Update(const Pointer& pointer) override {
        for (TextLayout* layout : {&japanese_, &english_}) {
            // Each text decides for itself: a tap completes one that is still being typed and
            // starts a finished one again. If one text has ended before the other, the same tap
            // restarts the first and completes the second.
            if (pointer.pressed) layout->IsEnd() ? layout->Reset() : layout->Flush();
            layout->Frame();
        }
    }

    void Draw(Sheet& sheet, Box page) override {
        sheet.Label("語り  Words that are typed out", 10, 6, RED_DARK);
        sheet.Label("吹き出し  Balloons", 10, 76, RED_DARK);
        Canvas canvas(sheet, page);
        Graphics& g = *canvas;
        // Two panels of three rectangles, each smaller by 1 on every side, so that ink and gold
        // remain as borders around a white field of 184 by 42.
        for (const float x : {10.0f, 206.0f}) {
            g.FillRect(x, 22, 188, 46, INK);
            g.FillRect(x + 1, 23, 186, 44, GOLD_DARK);
            g.FillRect(x + 2, 24, 184, 42, WHITE);
        }
        japanese_.Draw(g, 18, 31);
        {
            // The English text is drawn in the language it was set in. The block ends the scope
            // before the street, whose first balloons are Japanese.
            const LanguageScope english(Language::ENGLISH);
            english_.Draw(g, 214, 31);
        }
        DrawStreet(g, {10, 92, 384, 74});
    }

private:
    static void Start(TextLayout& layout, std::string_view text) {
        // Fits the white field of a panel: 184 - 2 * 6 wide and 42 - 2 * 7 high. Draw starts the
        // text 6 to the right of the field's corner and 7 below it.
        layout.SetSize(172, 28);
        layout.SetLineSpace(4);
        layout.SetColor(INK);
        layout.SetText(text);
    }

    void DrawStreet(Graphics& g, Box street) {
        g.FillRect(street.x, street.y, street.width, street.height, JADE_LIGHT);
        g.FillRect(street.x, street.y + 44, street.width, 22, SAND);
        const float right = street.x + street.width, ground = street.y + 46;
        // The border is static and so holds for all balloons, not for one. It is set before the
        // first of them is drawn.
        Balloon::SetBorder(street.x, right, street.y, street.y + street.height);
        Speak(g, 48, ground, Make("いらっしゃい！", Balloon::Blue));
        Balloon loves = Make("だいすき", Balloon::Red);
        loves.SetSpace(package_->GetSeb(0), HEART, nullptr, 0);
        Speak(g, 118, ground, loves);
        Balloon large = Make("祭りだ！", Balloon::Black);
        // Scale and space must be set before Speak, which draws the balloon at once.
        large.SetScale(2);
        Speak(g, 198, ground, large);
        {
            // Covers the drawing too, so Speak is called inside the block.
            const LanguageScope english(Language::ENGLISH);
            Balloon greets = Make("Good <co=c8373c>morning</co>!", Balloon::Black);
            greets.SetSpace(0, 0, 4, 4);
            Speak(g, 290, ground, greets);
        }
        // Stands only 14 from the right end of the street, where the border matters to the
        // balloon.
        Speak(g, right - 14, ground, Make("もう帰るよ", Balloon::Blue));
        constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
        // Replaces the street's border, which would otherwise outlast this call and apply to
        // balloons drawn elsewhere.
        Balloon::SetBorder(NONE, NONE, NONE, NONE);
    }

    Balloon Make(std::string_view text, uint32_t color) const {
        Balloon balloon(text, color);
        balloon.SetSeb(package_->GetSeb(0));
        return balloon;
    }

    void Speak(Graphics& g, float x, float ground, Balloon balloon) const {
        // The horse is 14 wide, so x - 7 centres it on x. The balloon gets the same x and a point
        // 2 above the picture's upper edge.
        g.DrawImage(horse_.get(), x - 7, ground);
        balloon.Draw(g, x, ground - 2);
    }

    std::shared_ptr<library::ResourceManager> package_ = MakeTalkPackage();
    std::shared_ptr<library::Image> horse_ = MakeImage(HORSE);
    TextLayout japanese_{true, false}, english_{true, true};
};

}  // namespace

std::unique_ptr<Page> MakeTalkPage() { return std::make_unique<TalkPage>(); }

}  // namespace showroom
