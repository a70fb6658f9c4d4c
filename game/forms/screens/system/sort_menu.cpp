// Orders a table of residents. It stays open, and the same entry again turns the order round.
#include <algorithm>
#include <array>
#include <utility>

#include "game/data/character.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/system/small_menu.h"

namespace game {

namespace {

int32_t GetValue(const Character& chara, screens::ResidentKey key) {
    using enum screens::ResidentKey;
    if (key == Arrival) return chara.residentsNo_;
    if (key == Wage) return chara.GetWage();
    return chara.GetStatus(static_cast<int32_t>(key) - static_cast<int32_t>(Vigour));
}

class SortMenu final : public SmallMenu {
public:
    using Sort = std::function<void(const screens::ResidentOrder& order)>;

    explicit SortMenu(Sort sort) : SmallMenu(TYPE_SORT_MENU, MenuComponent::Styles::Command), sort_(std::move(sort)) {
        for (const Entry& entry : entries_) menu_->AddMenu(entry.id);
    }

private:
    struct Entry {
        library::Id id;
        screens::ResidentKey key;
        bool ascends = false;  // as it was chosen last
    };

    void OnDecide(library::Id id) override {
        Entry& entry = *std::ranges::find(entries_, id, &Entry::id);
        entry.ascends = !entry.ascends;
        sort_({entry.key, entry.ascends});
    }

    const Sort sort_;
    std::array<Entry, 6> entries_{{
        {MenuComponent::ID_SORT_MOVE, screens::ResidentKey::Arrival},
        {MenuComponent::ID_SORT_VIT, screens::ResidentKey::Vigour},
        {MenuComponent::ID_SORT_INT, screens::ResidentKey::Wits},
        {MenuComponent::ID_SORT_DEX, screens::ResidentKey::Skill},
        {MenuComponent::ID_SORT_SENSE, screens::ResidentKey::Taste},
        {MenuComponent::ID_SORT_WAGE, screens::ResidentKey::Wage},
    }};
};

}  // namespace

bool screens::ResidentOrder::operator()(const Character* a, const Character* b) const {
    const int32_t first = GetValue(*a, key), second = GetValue(*b, key);
    return ascends ? first < second : first > second;
}

screens::ScreenPtr screens::MakeSortMenu(std::function<void(const ResidentOrder& order)> sort) {
    return std::make_shared<SortMenu>(std::move(sort));
}

}  // namespace game
