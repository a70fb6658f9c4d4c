// The digits of money, wisdom and energy, and the headlines of raids and contests.
#include "tools/art/interface/shapes.h"
#include "tools/art/interface/text.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

// After the digits: the comma, the two marks of the currency, and as frame 45 the minus.
std::vector<Picture> Amounts(DigitTone tone, std::string signs) {
    // The digits are frames 0 to 9 and the signs start at 10. Blanks fill up to 35 signs, frames
    // 10 to 44, which puts the minus at 45 however few are given; for ",$@" the blanks begin at
    // 13.
    signs.resize(35, ' ');
    return Numerals(DigitSize::Medium, tone, signs + "-");
}

// The game reads these by their paths, from the folder of its language, and draws them at half size.
void PaintHeadlines(pack::Package& package) {
    struct Words {
        const char *file, *japanese, *english;
        DigitTone tone;
    };
    constexpr DigitTone ALARM{White, Coral, RedDeep}, DEFEAT{TileLight, Tile, TileDeep},
        VICTORY{GoldLight, Orange, RedDeep};
    // Each row makes two files, one for each language. The wave line is put together from pieces,
    // so the English "!" takes the place of the Japanese word after the number.
    constexpr Words ALL[] = {{"dai", "第", "Wave", ALARM},
                             {"ha", "波", "!", ALARM},
                             {"slash", "/", "/", ALARM},
                             {"1", "1", "1", ALARM},
                             {"2", "2", "2", ALARM},
                             {"3", "3", "3", ALARM},
                             {"4", "4", "4", ALARM},
                             {"5", "5", "5", ALARM},
                             {"0syou", "全敗", "No wins", DEFEAT},
                             {"1syou", "１勝", "1 win", VICTORY},
                             {"2syou", "２勝", "2 wins", VICTORY},
                             {"3syou", "全勝", "All won!", VICTORY}};
    const auto paint = [&](const std::string& language, const Words& words, std::string_view text, int size) {
        // The padding is room for both outlines and for the shadow below them.
        const Picture letters = Headline(text, size, words.tone).Padded(3).Outlined(words.tone.outline);
        const Picture rim = letters.Outlined(White, true);
        // Size and origin are those of the rim, so that the shadow and the letters line up.
        Picture p(rim.Width(), rim.Height(), rim.Origin());
        // The flat copy goes first and one pixel lower; the letters then cover it but for an edge
        // at the bottom.
        p.DrawFlat(rim, {0, 1}, Ink);
        p.Draw(rim);
        package.Loose("graphics_font/" + language + "/" + words.file + ".png", Enlarged(p));
    };
    for (const Words& words : ALL) {
        // File names are the same in both languages; folder, text and size differ.
        paint("ja-jp", words, words.japanese, 30);
        paint("en-us", words, words.english, 24);
    }
}

}  // namespace

void Paint(pack::Package& package) {
    // The four colours of money get the same signs, so a frame number means the same in each.
    SetOn(package, "Money", "NumMoney", Amounts(WHITE_DIGITS, ",$@"));
    SetOn(package, "MoneyBlue", "NumMoneyBlue", Amounts(BLUE_DIGITS, ",$@"));
    SetOn(package, "MoneyYellow", "NumMoneyYellow", Amounts(GOLD_DIGITS, ",$@"));
    constexpr DigitTone TOO_DEAR{RosePale, RoseLight, RedDark};  // small, so much lighter than its outline
    SetOn(package, "MoneyRed", "NumMoneyRed", Amounts(TOO_DEAR, ",$@"));
    // With a comma alone, frames 11 to 44 are blank and the minus is still 45.
    SetOn(package, "Point", "NumPoint", Amounts(POINT_DIGITS, ","));
    SetOn(package, "PointRed", "NumPointRed", Amounts(TOO_DEAR, ","));
    SetOn(package, "Develop", "NumDevelop", Amounts(GOLD_DIGITS, ","));
    SetOn(package, "Design", "Design", Numerals(DigitSize::Short, WHITE_DIGITS, "/"));
    // A set of its own, on the sheet of the digits above: frame 0 points left, frame 1 right.
    SetOn(package, "DesignArrow", "Design",
          {Embossed(TriangleShape(4, Way::Left), ramp::yellow), Embossed(TriangleShape(4, Way::Right), ramp::yellow)});
    SetOn(package, "Mp", "NumMp", Enlarged(Numerals(DigitSize::Medium, ENERGY_DIGITS)));
    SetOn(package, "MpRed", "NumMpRed", Enlarged(Numerals(DigitSize::Medium, LOSS_DIGITS)));
    PaintHeadlines(package);
}

}  // namespace art::content
