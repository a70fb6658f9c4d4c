// The same lettering at the scales at which players see the game. Every letter must stand on whole pixels.

#include <array>
#include <string>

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

struct Words {
    std::string_view title, text, price, note;
};
constexpr Words JAPANESE = {"茶屋", "客が<co=c8373c>12人</co>来た", "1,280文", "営業中"};
constexpr Words ENGLISH = {"Tea house", "It had <co=c8373c>12 guests</co>.", "1,280 mon", "Open"};
constexpr float WIDTH = 90, HEIGHT = 48;

class LetteringPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        static constexpr std::array<int, 4> SCALES = {100, 200, 225, 300};
        sheet.Label("文字の倍率  100, 200, 225 and 300 per cent of the screen's pixels", 10, 6, RED_DARK);
        const float pixels = static_cast<float>(sheet.Scale()) * 100;
        Canvas canvas(sheet, page);
        float left = 10;
        for (const int percent : SCALES) {
            const float scale = static_cast<float>(percent) / pixels;  // dots of the page to one here
            canvas->Scale(static_cast<float>(percent));
            canvas->SetOrigin(left / scale, 22 / scale);
            DrawSign(*canvas, JAPANESE);
            const LanguageScope english(Language::ENGLISH);
            canvas->SetOrigin(left / scale, 96 / scale);
            DrawSign(*canvas, ENGLISH);
            left += WIDTH * scale + 5;
        }
    }

private:
    static void DrawSign(Graphics& g, const Words& words) {
        g.FillRect(0, 0, WIDTH, HEIGHT, WHITE);
        g.FillRect(0, 0, WIDTH, 17, RED);
        g.DrawRect2(0, 0, WIDTH, HEIGHT, INK);
        g.SetColor(WHITE);
        g.DrawStringBold(words.title, WIDTH / 2, 9, RED_DEEP, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        g.DrawString2(words.text, 4, 19, Graphics::ANCHOR_DEFAULT, INK);
        g.SetColor(GOLD_DARK);
        g.DrawStringShadow(words.price, WIDTH - 4, 45, EARTH, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
        g.PushFont(9);
        g.DrawString(words.note, 4, 45, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM, JADE);
        g.PopFont();
    }
};

}  // namespace

std::unique_ptr<Page> MakeLetteringPage() { return std::make_unique<LetteringPage>(); }

}  // namespace showroom
