// A screen from which items can be used.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "game/data/item_uses.h"
#include "game/forms/screens/shared/screen.h"

namespace game {

class Character;
class ItemData;

class ItemScreen : public Screen {
protected:
    using Screen::Screen;

    static bool IsUsable(const ItemData& item);  // without a target
    void UseItem(ItemData& item);                // or say why not

    // A row of a list, up to the room that is left for its count.
    void DrawItemName(Graphics& g, const WindowInfo& window, const ItemData& item, int32_t row, int32_t y);
    static std::string DescribeUse(const ItemData& item);  // on a building or in a raid; empty: for neither
    // What the chosen row is, and if need be what it is good for, under a line at the foot of the box.
    static void DrawExplanation(Graphics& g, const WindowInfo& window, int32_t height, std::string text,
                                const std::string& use = "");

private:
    void UseLetter(ItemData& letter);
    void SendLetter(ItemData& letter, Character& addressee);
    void DrawUseButton(Graphics& g, const ItemData& item, int32_t row, int32_t x, int32_t y);
};

std::string DescribeGift(const ItemData& item);  // what it raises in a resident; empty: it is none
constexpr std::string_view AMULET_USE = "「召喚」で置き、一戦もちます";

// Takes the item from the stock, and goes on with `use`. A dear one asks first.
constexpr std::string_view ASK_TO_GIVE = "<0>を\n<1>に贈りますか？", ASK_TO_USE = "<0>を\n<1>に使いますか？";
void UseUp(MyFormBase& screen, ItemData& item, std::string_view question, std::string_view receiver,
           std::function<void()> use);

void DrawEffectMark(library::Graphics& g, bool isKnown, ItemUseEffects effect, int32_t center, int32_t y);

// How much good one more use would do to a person or a model; before the first one nobody knows.
template <class Subject>
void DrawItemEffect(library::Graphics& g, const Subject& subject, const ItemData& item, int32_t center, int32_t y) {
    DrawEffectMark(g, subject.GetItemUseNum(item) != 0, subject.GetItemUseEffect(item), center, y);
}

}  // namespace game
