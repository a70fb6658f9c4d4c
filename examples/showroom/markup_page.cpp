// Inline markup in Japanese and English, each tag beside what it does.

#include <array>
#include <string>
#include <vector>

#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "tests/library/language/language_scope.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/library_paint.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;
using library::Language;
using library::LanguageScope;
using library::TextLayout;

// Drawn for letters of 12 pixels.
constexpr std::string_view COIN = R"(
...kkkkkk...
..k9999998k.
.k999888998k
k9998kkk898k
k998k999k88k
k998k998k88k
k998k998k88k
k998k999k88k
k9998kkk888k
.k999988888k
..k8888888k.
...kkkkkkk..
)";

// The first button of a controller. The real ones are four times as large.
constexpr std::string_view BUTTON = R"(
...kkkkkk...
.kkLLLLLLkk.
.kLLLLLLLLk.
kLLLLWWLLLLk
kLLLWLLWLLLk
kLLLWLLWLLLk
kLLLWWWWLLLk
kLLLWLLWLLLk
kLLLWLLWLLLk
.kLLLLLLLLk.
.kkrrrrrrkk.
...kkkkkk...
)";

std::string Enlarge(std::string_view rows, std::size_t times) {
    std::string enlarged, row;
    for (const char letter : rows) {
        row.append(letter == '\n' ? 1 : times, letter);
        if (letter != '\n') continue;
        for (std::size_t i = 0; i < times; ++i) enlarged += row;
        row.clear();
    }
    return enlarged;
}

struct Row {
    const char* tag;
    const char* japanese;
    const char* english;
    float height;
};
constexpr std::array<Row, 8> ROWS = {{
    {"<co=c8373c>", "<co=c8373c>朱色</co>の橋を 渡る", "Cross the <co=c8373c>red</co> bridge", 16},
    {"<bo=8a2440>", "<co=fffcf2><bo=8a2440>祭り</bo></co>が 始まる！",
     "The <co=fffcf2><bo=8a2440>festival</bo></co> begins!", 16},
    {"<si=16>", "<si=16>大きく</si> 小さく", "<si=16>Large</si> and small", 20},
    {"<st=1> <st=2>", "<st=1>ふとじ</st>と <st=2>ななめ</st>", "<st=1>Bold</st> and <st=2>italic</st>", 16},
    {"<pic=coin>", "お金が <pic=coin>120 ふえた", "You earned <pic=coin>120", 16},
    {"<btn=0>", "<btn=0>で 決定", "Press <btn=0> to choose", 16},
    {"<bl=10>", "<bl=10>点滅する</bl> 文字", "<bl=10>Blinking</bl> letters", 16},
    {"<br>", "一行目<br>二行目", "Line one<br>Line two", 28},
}};

class MarkupPage : public Page {
public:
    MarkupPage() {
        PackageOfPictures pictures;
        pictures.AddPicture(COIN);
        pictures.AddPicture(Enlarge(BUTTON, 4));
        pictures.AddSeb({1, {{{.FrameNo = 0, .TexId = 0, .W = 12, .H = 12}}}, {}});
        const library::SebData::Source button = {
            1, {{{.FrameNo = 0, .TexId = 1, .W = 48, .H = 48, .X = -24, .Y = -24}}}, {}};
        for (int i = 1; i <= library::Dedazive::BUTTONS_SWITCH; ++i) pictures.AddSeb(button);
        package_ = pictures.Load();
        library::Dedazive::resource = package_;
        TextLayout::AddPictograph({.Key = "coin", .Seb = package_->GetSeb(0), .Margin = 1});
        for (const Row& row : ROWS) japanese_.push_back(LayOut(row.japanese));
        const LanguageScope english(Language::ENGLISH);
        for (const Row& row : ROWS) english_.push_back(LayOut(row.english));
    }
    ~MarkupPage() override {
        TextLayout::ClearPictographs();
        library::Dedazive::resource = nullptr;
    }

    void Update(const Pointer&) override {
        for (std::vector<TextLayout>* layouts : {&japanese_, &english_}) {
            for (TextLayout& layout : *layouts) layout.Frame();
        }
    }

    void Draw(Sheet& sheet, Box page) override {
        sheet.Label("組み文字  Inline markup", 10, 6, RED_DARK);
        float y = 24;
        for (const Row& row : ROWS) {
            sheet.Fill({8, y - 3, page.width - 16, 1}, EARTH);
            y += row.height;
        }
        Canvas canvas(sheet, page);
        Graphics& g = *canvas;
        y = 24;
        for (std::size_t i = 0; i < ROWS.size(); ++i) {
            g.PushFont(10);
            g.DrawString2(TextLayout::PlainText(ROWS[i].tag), 12, y + 1, Graphics::ANCHOR_DEFAULT, HEATHER);
            g.PopFont();
            japanese_[i].Draw(g, 100, y);
            const LanguageScope english(Language::ENGLISH);
            english_[i].Draw(g, 250, y);
            y += ROWS[i].height;
        }
    }

private:
    static TextLayout LayOut(std::string_view text) {
        TextLayout layout(false, true);
        layout.SetColor(INK);
        layout.SetLineSpace(2);
        layout.SetText(text);
        layout.Flush();
        return layout;
    }

    std::shared_ptr<library::ResourceManager> package_;
    std::vector<TextLayout> japanese_, english_;
};

}  // namespace

std::unique_ptr<Page> MakeMarkupPage() { return std::make_unique<MarkupPage>(); }

}  // namespace showroom
