// Text in Japanese and English: sizes, styles, and widths that add up.

#include <string>

#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

class TextPage : public Page {
public:
    void Draw(Sheet& sheet, Box page) override {
        DrawSizes(sheet);
        DrawStyles(sheet);
        DrawWidths(sheet, page);
    }

private:
    static void DrawSizes(Sheet& sheet) {
        sheet.Label("大きさ  Sizes", 10, 6, RED_DARK);
        float y = 20;
        for (const int size : {8, 10, 12, 14, 16, 24}) {
            // The number is always of size 8 and is moved down by half the difference, to the
            // middle of its line: by 8 beside size 24.
            sheet.Label(std::to_string(size), 10, y + static_cast<float>(size - 8) / 2, HEATHER, 8);
            sheet.Label("都の名は みやこ Miyako", 26, y, INK, size);
            // The lines start at 20, 31, 44, 59, 76 and 95, and the last ends at 119, above the
            // row of widths.
            y += static_cast<float>(size) + 3;
        }
    }

    static void DrawStyles(Sheet& sheet) {
        const float x = 290;
        sheet.Label("書き方  Styles", x, 6, RED_DARK);
        sheet.Label("ふつう Plain", x, 22, INK);
        sheet.Label("ふとじ Bold", x, 37, INK, 12, engine::FONT_BOLD);
        sheet.Label("ななめ Italic", x, 52, INK, 12, engine::FONT_ITALIC);
        sheet.Label("両方 Both", x, 67, INK, 12, engine::FONT_BOLD | engine::FONT_ITALIC);
        // The outline is the same text four times, each moved by one to a side. The white one must
        // come last, or it would be covered.
        for (const auto& [dx, dy] : {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
            sheet.Label("ふちどり Outline", x + static_cast<float>(dx), 84 + static_cast<float>(dy), RED_DARK);
        }
        sheet.Label("ふちどり Outline", x, 84, WHITE);
    }

    // Each run is as wide as its characters together; the frames must fit.
    static void DrawWidths(Sheet& sheet, Box page) {
        const float y = page.height - 46;
        sheet.Label("幅  Widths add up", 10, y - 2, RED_DARK);
        float x = 10;
        // Joined in this order, the words must give exactly the text below. Each is measured alone
        // at size 16, and its frame starts where the last one ended.
        for (const char* word : {"平安京", "の", "Market", "ｶﾅ", "１２３", "123", "「祭」", "、がぎ"}) {
            const float width = sheet.LabelWidth(word, 16);
            sheet.Fill({x, y + 14, width, 16}, EARTH);
            sheet.Frame({x, y + 14, width, 16}, SAND);
            x += width;
        }
        // Drawn in one go over the frames, with the same start and size. If the widths did not add
        // up, the characters would drift out of their frames.
        sheet.Label("平安京のMarketｶﾅ１２３123「祭」、がぎ", 10, y + 14, INK, 16);
    }
};

}  // namespace

std::unique_ptr<Page> MakeTextPage() { return std::make_unique<TextPage>(); }

}  // namespace showroom
