// Orders a table of residents. It stays open, and the same entry again turns the order round.
#include <algorithm>
#include <array>
#include <utility>

#include "game/data/character.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/system/small_menu.h"
#include "library/app/touch/touch_option.h"

namespace game {

using library::TouchOption;

namespace {

// Turns a chosen entry into an order of residents and gives it to the callback, without closing
// itself. One table, keys_, is behind it: the constructor adds its entries to the menu, and
// OnDecide finds the chosen one there again and flips its direction.
class SortMenu final : public SmallMenu {
public:
    using Sort = std::function<void(const screens::ResidentOrder& order)>;

    explicit SortMenu(Sort sort) : SmallMenu(TYPE_SORT_MENU, MenuComponent::Styles::Command), sort_(std::move(sort)) {
        for (const Key& key : keys_) menu_->AddMenu(key.entry);
    }

private:
    struct Key {
        library::Id entry;
        int32_t (*value)(const Character& chara);
        bool ascends = false;  // as it was chosen last
    };

    template <int32_t STATUS>
    static int32_t StatusOf(const Character& chara) {
        return chara.GetStatus(STATUS);
    }

    void OnDecide(library::Id entry) override {
        // The result is used unchecked: the menu has no entries but those of keys_, so one is
        // found. An entry added in another way would break this.
        Key& key = *std::ranges::find(keys_, entry, &Key::entry);
        // Starts as false, so the first choice sorts upwards and the second downwards. Each key
        // keeps its own direction while others are chosen.
        key.ascends = !key.ascends;
        // The order refers to the key and does not copy it, so it must not be used once the menu
        // is gone, and a kept one follows later flips. Equal values compare false both ways, as
        // the standard sorts require.
        sort_([&key](const Character* a, const Character* b) {
            return key.ascends ? key.value(*a) < key.value(*b) : key.value(*a) > key.value(*b);
        });
    }

    void OnDraw(Graphics& g) override {
        GameView::AddTouch(GameView::ID_BACK, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));  // a tap beside it
        SmallMenu::OnDraw(g);
    }

    const Sort sort_;
    std::array<Key, 6> keys_{{
        {MenuComponent::ID_SORT_MOVE, [](const Character& chara) { return chara.residentsNo_; }},
        {MenuComponent::ID_SORT_VIT, StatusOf<Character::STATUS_VIT>},
        {MenuComponent::ID_SORT_INT, StatusOf<Character::STATUS_INT>},
        {MenuComponent::ID_SORT_DEX, StatusOf<Character::STATUS_DEX>},
        {MenuComponent::ID_SORT_SENSE, StatusOf<Character::STATUS_SENSE>},
        {MenuComponent::ID_SORT_WAGE, [](const Character& chara) { return chara.GetWage(); }},
    }};
};

}  // namespace

screens::ScreenPtr screens::MakeSortMenu(std::function<void(const ResidentOrder& order)> sort) {
    return std::make_shared<SortMenu>(std::move(sort));
}

}  // namespace game
