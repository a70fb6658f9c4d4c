// A screen from which items can be used.
#pragma once

#include <cstdint>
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
    void UseItem(ItemData& item);

    // A row of a list, up to the room that is left for its count.
    void DrawItemName(Graphics& g, const WindowInfo& window, const ItemData& item, int32_t row, int32_t y);
    // Of the chosen row, under a line at the foot of the box.
    static void DrawExplanation(Graphics& g, const WindowInfo& window, int32_t height, std::string_view text);

private:
    void UseLetter(ItemData& letter);
    void SendLetter(ItemData& letter, Character& addressee);
    void DrawUseButton(Graphics& g, const ItemData& item, int32_t row, int32_t x, int32_t y);
};

void DrawEffectMark(library::Graphics& g, bool isKnown, ItemUseEffects effect, int32_t center, int32_t y);

// How much good one more use would do to a person or a model; before the first one nobody knows.
template <class Subject>
void DrawItemEffect(library::Graphics& g, const Subject& subject, const ItemData& item, int32_t center, int32_t y) {
    DrawEffectMark(g, subject.GetItemUseNum(item) != 0, subject.GetItemUseEffect(item), center, y);
}

}  // namespace game
