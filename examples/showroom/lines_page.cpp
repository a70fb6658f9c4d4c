// How texts fill their boxes: where lines break, where they stand, and how long ones become smaller.

#include <array>

#include "library/media/text_layout.h"
#include "tests/library/language/language_scope.h"
#include "examples/showroom/canvas.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

using library::Graphics;
using library::Language;
using library::LanguageScope;
using library::TextLayout;

constexpr std::string_view LINES_JAPANESE =
    "春の都に、<co=c8373c>馬くらべ</co>の季節が来た。通りには茶屋が並び、人でいっぱい。";
constexpr std::string_view LINES_ENGLISH =
    "Spring has come, and with it the <co=c8373c>horse races</co>. Tea houses line the street.";

class LinesPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        sheet.Label("行の分け方  Where lines break", 10, 6, RED_DARK);
        sheet.Label("位置  Anchors", 268, 6, RED_DARK);
        sheet.Label("長すぎる文  Too long for their boxes", 10, 100, RED_DARK);
        Canvas canvas(sheet, page);
        Graphics& g = *canvas;
        const Box left = {10, 22, 118, 70}, right = {140, 22, 118, 70};
        Paper(g, left);
        Paper(g, right);
        DrawBox(g, LINES_JAPANESE, left, 17, 4);
        {
            const LanguageScope english(Language::ENGLISH);
            DrawBox(g, LINES_ENGLISH, right, 17, 4);
        }
        DrawAnchors(g);
        DrawLongTexts(g);
    }

private:
    static void Paper(Graphics& g, Box box) {
        g.FillRect(box.x - 4, box.y - 3, box.width + 8, box.height + 6, WHITE);
        g.DrawRect2(box.x - 4, box.y - 3, box.width + 8, box.height + 6, SAND);
    }

    static void DrawBox(Graphics& g, std::string_view text, Box box, int anchor, int line_space) {
        TextLayout::Draw(g, text, {box.x, box.y, box.width, box.height}, INK, line_space, anchor);
    }

    static void DrawAnchors(Graphics& g) {
        static constexpr std::array<const char*, 3> ROWS = {"上", "中", "下"};
        const Box box = {272, 22, 122, 70};
        Paper(g, box);
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 3; ++column) {
                DrawBox(g, ROWS[static_cast<std::size_t>(row)], box, 1 << column | 16 << row, 4);
            }
        }
    }

    static void DrawLongTexts(Graphics& g) {
        for (int i = 0; i < 4; ++i) {
            const Box box = {10, 116 + 14 * static_cast<float>(i), 96 - 16 * static_cast<float>(i), 12};
            g.FillRect(box.x, box.y, box.width, box.height, EARTH);
            g.SetColor(INK);
            g.DrawText("馬くらべの会", box.x, box.y + 6, box.width, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_MIDDLE);
        }
        const Box middle = {124, 119, 116, 46}, right = {258, 119, 136, 46};
        Paper(g, middle);
        Paper(g, right);
        DrawBox(g, LINES_JAPANESE, middle, 34, 2);
        const LanguageScope english(Language::ENGLISH);
        DrawBox(g, std::string(LINES_ENGLISH) + " Everybody is out, and so is the emperor.", right, 34, 2);
    }
};

}  // namespace

std::unique_ptr<Page> MakeLinesPage() { return std::make_unique<LinesPage>(); }

}  // namespace showroom
