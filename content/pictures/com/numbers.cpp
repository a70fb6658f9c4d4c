// Number fonts. The signs are frames 10, 11 and 12, which the code asks for as "a", "b" and "c".
#include "content/pictures/com/com.h"
#include "tools/art/interface/shapes.h"
#include "tools/art/interface/text.h"

namespace art::content {
namespace {

using enum DigitSize;

// For numbers only, unlike the tones that come with the text tools.
constexpr DigitTone ROSE_DIGITS{White, RoseLight, PurpleDark}, ORANGE_DIGITS{GoldPale, Coral, RedDeep};

struct Font {
    // The set is what a screen asks for, the image is where the digits are stored. Several sets
    // may share an image, as those on LandBox and SysNumber do.
    const char *set, *image;
    DigitSize size;
    DigitTone tone;
    // The place in this string decides the frame. In ",+x" the comma is frame 10, the plus 11 and
    // the x 12, but in "+" alone the plus is frame 10. Adding a sign in front therefore changes
    // what "a" stands for. Left empty, the font has digits only.
    const char* signs = "";
};

// Rows are independent of each other, and PaintNumbers makes one set from each. A row without a
// fifth value gets the empty string of `signs`.
constexpr Font FONTS[] = {
    {"Num17", "Num17", Medium, BLUE_DIGITS},          // statuses
    {"Num18", "Num18", Medium, GOLD_DIGITS, ",+x"},   // gains and counts
    {"Num19", "Num19", Medium, LOSS_DIGITS, ",-"},    // losses
    {"Num20", "Num20", Short, WHITE_DIGITS, "x"},     // stock
    {"Num20R", "Num20Red", Short, LOSS_DIGITS, "x"},  // too little of it
    {"Num21", "Num21", Medium, ROSE_DIGITS},          // mood
    {"Num23", "Num23", Short, GAIN_DIGITS, "+"},      // healing
    {"NumColor", "NumColor", Medium, ORANGE_DIGITS},  // levels
    {"NumLevel", "NumLevel", Medium, GOLD_DIGITS},
    {"NumQuality", "NumQuality", Medium, GAIN_DIGITS},
    {"NumLand1", "LandBox", Medium, INK_DIGITS},  // on paper
    {"NumLand2", "LandBox", Medium, GOLD_DIGITS},
    {"NumLand3", "LandBox", Medium, LOSS_DIGITS},
    {"NumDamageB", "NumDamageB", Short, BLUE_DIGITS},
    {"NumDamageR", "NumDamageR", Short, LOSS_DIGITS},
    {"NumDamage2B", "NumDamage2B", Medium, BLUE_DIGITS},
    {"NumDamage2R", "NumDamage2R", Medium, LOSS_DIGITS},
    // No screen uses the others.
    {"NumMedal", "NumMedal", Medium, GOLD_DIGITS},
    {"NumMedalR", "NumMedalR", Medium, LOSS_DIGITS},
    {"NumPer", "NumPer", Medium, WHITE_DIGITS, "%"},
    {"NumPerR", "NumPerR", Medium, LOSS_DIGITS, "%"},
    {"NumRank", "NumRank", Large, GOLD_DIGITS},
    {"NumWatch", "NumWatch", Short, WHITE_DIGITS, ":"},
    {"NumFriendship", "NumFriendship", Short, ROSE_DIGITS},
    {"Num1", "Num1", Medium, INK_DIGITS},
    {"Num3", "SysNumber", Small, WHITE_DIGITS},
    {"Num4", "Num4", Small, GOLD_DIGITS},
    {"Num5", "SysNumber", Small, LOSS_DIGITS},
    {"Num6", "SysNumber", Small, BLUE_DIGITS},
    {"Num7", "SysNumber", Short, INK_DIGITS},
    {"Num8", "SysNumber", Short, GOLD_DIGITS},
    {"Num9", "Num9", Short, POINT_DIGITS},
    {"Num10", "Num10", Large, WHITE_DIGITS},
    {"Num11", "Num11", Large, LOSS_DIGITS},
    {"Num12", "SysNumber", Large, BLUE_DIGITS},
    {"Num14", "SysNumber", Large, GAIN_DIGITS},
    {"Num15", "SysNumber", Large, INK_DIGITS},
    {"Num16", "SysNumber", Large, ORANGE_DIGITS},
    {"Num22", "Num22", Medium, POINT_DIGITS},
};

std::vector<Picture> Grades() {  // of a poet, from G to SSS
    // One tone for each letter of "GFEDCBA" below, in the same order: G and F share white, A has
    // orange.
    constexpr DigitTone BY_LETTER[] = {WHITE_DIGITS, WHITE_DIGITS, BLUE_DIGITS,  POINT_DIGITS,
                                       GAIN_DIGITS,  ROSE_DIGITS,  ORANGE_DIGITS};
    std::vector<Picture> grades;
    // Each letter takes two frames, plain and with a plus. C is the fifth, i = 4, and has frames 8
    // and 9.
    for (int i = 0; i < 7; ++i) {
        // Trimmed, with the origin in the corner, so that the width measures the letter itself.
        const Picture letter = Headline(std::string(1, "GFEDCBA"[i]), 16, BY_LETTER[i]).Trimmed().WithOrigin({});
        grades.push_back(letter);
        // The plus follows the width of its letter and overlaps its last column by one pixel.
        grades.push_back(Over(letter, Lettered("+", Short, BY_LETTER[i]), {letter.Width() - 1, 0}));
    }
    // These have no plus and take frames 14, 15 and 16, after the fourteen of the letters.
    for (const char* const best : {"S", "SS", "SSS"}) grades.push_back(Cornered(Headline(best, 16, GOLD_DIGITS)));
    return grades;
}

}  // namespace

void PaintNumbers(pack::Package& package) {
    for (const Font& font : FONTS) SetOn(package, font.set, font.image, Numerals(font.size, font.tone, font.signs));
    // The font of the calendar is apart from the table because it is enlarged.
    SetOn(package, "NumCalendar", "NumCalendar", Enlarged(Numerals(Medium, WHITE_DIGITS)));
    SetOn(package, "RankGrade", "Rank", Grades());
    std::vector<Picture> places;
    // Frame 0 shows a 1, so place n is frame n - 1. There is no frame for 10.
    for (char place = '1'; place <= '9'; ++place)
        places.push_back(Centred(Lettered({&place, 1}, Medium, WHITE_DIGITS)));
    SetOn(package, "RankingNum", "RankingNum", places);
}

}  // namespace art::content
