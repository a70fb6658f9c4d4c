// The controls of the game. Each is one call with a rectangle and its words.
#pragma once
#include <span>
#include <string>
#include <string_view>

#include "tools/art/base/season.h"
#include "tools/art/interface/frames.h"
#include "tools/art/interface/text.h"

namespace art {

enum class Tone { Red, Green, Indigo, Wood, Gold, Paper };
enum class Press { Up, Down, Off };  // the three states of a button
enum class Talk { Say, Shout, Think };

void Button(Picture&, Rect, std::string_view label, Tone, Press = Press::Up, std::string_view icon_name = {});
void RoundButton(Picture&, int x, int y, std::string_view icon_name, Tone, Press = Press::Up);  // 22 x 24
void Tab(Picture&, Rect, std::string_view icon_name, bool open);
void TitleBar(Picture&, Rect, std::string_view title, Tone = Tone::Indigo, Weave = Weave::Waves);
void Gauge(Picture&, Rect, int value, int most, Tone);  // a stalk of bamboo, 10 high
void Stars(Picture&, int x, int y, int lit, int of);
void Balloon(Picture&, Rect, int tail_x, Talk = Talk::Say, bool tail_left = false);
void ThoughtIcon(Picture&, int x, int y, std::string_view icon_name);  // small balloon above a head, 22 x 25
void Handscroll(Picture&, Rect);                                       // message strip between two rollers
void HangingPlaque(Picture&, Rect, std::string_view icon_name, std::string_view label,
                   bool chosen);  // upright 44 x 52, or low 74 x 30
struct MenuItem {
    std::string_view icon, label, news = {};
};
void MenuBar(Picture&, Rect, std::span<const MenuItem>, int chosen = -1);  // plaques hanging from a beam of lacquer
void PriceTag(Picture&, int right, int y, std::string_view amount, bool affordable = true);
void ScrollBar(Picture&, Rect, int first, int shown, int of);
void Ribbon(Picture&, int centre_x, int y, std::string_view words, Tone);  // with two tails, 24 high
void Notice(Picture&, int x, int y, std::string_view count);               // small red seal: something new here
void NextMark(Picture&, int x, int y);                                     // more text follows
void Rule(Picture&, int x, int y, int width);                              // dividing line on paper

Picture Tassel(Tone);
Picture FingerCursor();       // points right, 20 x 13
Picture Spinner(int step);    // steps 0 to 7, 24 x 24
Picture SeasonBadge(Season);  // 28 x 28

struct TownState {
    struct Count {
        std::string_view icon;
        std::string amount;
        DigitTone tone;
    };
    Season season;
    int year, month;
    std::vector<Count> counts;  // shown as far as there is room
};
void TopBar(Picture&, int width, const TownState&);

}  // namespace art
