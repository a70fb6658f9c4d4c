#include "tools/art/scenes/screens.h"

#include "tools/art/interface/icons.h"
#include "tools/art/interface/logo.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/scenes/town.h"

namespace art {

Picture PlayScreen(int width, int height) {
    const bool upright = height > width;
    constexpr int bar = 25;
    const Point corner = upright ? Point{70, 20} : Point{120, -28};  // the street before the town hall
    const Diorama town = TrialTown(width, height, corner, Season::Spring);
    Picture c = town.Day();
    const Point girl = town.Project(14, 9.2, 25);  // the head of the tea girl
    ThoughtIcon(c, girl.x - 11, girl.y - 29, "dango");

    TopBar(c, width,
           {Season::Spring,
            2,
            4,
            {{"money", "12,480", GOLD_DIGITS},
             {"points", "86", POINT_DIGITS},
             {"people", "128", WHITE_DIGITS},
             {"heart", "74", WHITE_DIGITS}}});
    RoundButton(c, width - 24, 1, "speed", Tone::Indigo);
    const Rect scroll{width - 232, bar + 5, 224, 32};
    Handscroll(c, scroll);
    c.Draw(Icon("horse"), {scroll.x + 16, scroll.y + 8});
    Text(c, scroll.x + 36, scroll.y + 8, "馬くらべが 始まる！", {Ink});

    constexpr MenuItem items[] = {
        {"build", "建築"}, {"people", "住人"}, {"research", "研究", "2"}, {"festival", "行事"}, {"settings", "設定"}};
    const int menu = upright ? 57 : 34;
    MenuBar(c, {0, height - menu, width, menu}, items, 0);
    return c;
}

// The streaks of the bank behind the logo and the menu, then those of two smaller ones.
constexpr Rect CLOUDS[] = {{-20, -10, 270, 34}, {-20, 16, 236, 34},  {-20, 42, 254, 30},  {-20, 64, 232, 34},
                           {-20, 90, 240, 28},  {-20, 110, 206, 34}, {-20, 136, 222, 28}, {-20, 158, 200, 34},
                           {-20, 184, 228, 26}, {-20, 202, 196, 60}, {340, -12, 140, 20}, {376, 0, 90, 14},
                           {300, 226, 200, 30}, {352, 214, 120, 20}};

Light TitleScreen() {
    constexpr int width = 426, height = 240;
    Light c = TrialTown(width, height, {196, -96}, Season::Spring).At(EVENING);
    c.Draw(GoldCloud(width, height, {std::begin(CLOUDS), std::end(CLOUDS)}));
    c.Draw(Logo(), {14, 16});
    Picture menu(width, height);
    Button(menu, {36, 132, 136, 28}, "つづきから", Tone::Red);
    Button(menu, {36, 164, 136, 28}, "はじめから", Tone::Wood);
    Button(menu, {36, 196, 66, 28}, "設定", Tone::Indigo);
    Button(menu, {106, 196, 66, 28}, "記録", Tone::Indigo);
    menu.Draw(FingerCursor(), {18, 139});
    c.Draw(menu);
    return c;
}

}  // namespace art
