/*
 * Words the questions put to the player before buildings are lost. For several buildings the text
 * names up to three kinds, chosen by ListNames, and falls back to a short general sentence when
 * none of them is dear.
 */
#include "game/forms/play/building/losses.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "game/data/chip_model.h"
#include "game/shared/macro.h"
#include "game/town/buildings/building.h"
#include "library/media/text_layout.h"
#include "library/types/errors.h"

namespace game {

namespace {

// The dearest first, a kind at a time: "五重塔、茶屋×2、松など".
std::string ListNames(std::vector<Building*> buildings) {
    constexpr std::size_t MOST = 3;  // kinds
    // Pairs compare by their first member, so a dear building comes before one that is not,
    // whatever their prices. Price decides only within each group, and equals keep the caller's
    // order. The vector is a copy, so the caller's own is not reordered.
    std::ranges::stable_sort(buildings, std::greater(),
                             [](const Building* b) { return std::pair(IsDear(*b), b->Model()->GetBuildPrice()); });
    std::vector<std::pair<const ChipModel*, int32_t>> kinds;
    for (const Building* const building : buildings) {
        // Kinds are kept in order of first appearance, which after the sort is the order of worth.
        // A map would lose it.
        const auto kind = std::ranges::find(kinds, building->Model(), &std::pair<const ChipModel*, int32_t>::first);
        if (kind == kinds.end()) kinds.emplace_back(building->Model(), 1);
        else ++kind->second;
    }
    // Noted before the cut, since afterwards the size no longer tells. Five kinds become three
    // names and the closing "など".
    const bool has_more = kinds.size() > MOST;
    if (has_more) kinds.resize(MOST);
    std::string names;
    for (const auto& [model, count] : kinds) {
        if (!names.empty()) names += Macro::En() ? ", " : "、";
        const std::string name = Macro::LT(model->name_);
        // The tab parts the two values that fill <0> and <1>.
        names += count == 1 ? name : Macro::LT("<0>×<1>", name + "\t" + std::to_string(count));
    }
    return has_more ? Macro::LT("<0>など", names) : names;
}

}  // namespace

bool IsDear(const Building& building) {
    constexpr int32_t FEW_HUNDRED = 400;  // mon
    const ChipModel& model = library::Deref(building.Model());
    const bool is_green = model.Check(ChipModel::FLAG_GARDEN | ChipModel::FLAG_LOWEST);  // only fields lie flat
    if (is_green || model.id_ == ChipModel::ID_IMMIGRANT) return false;
    return model.Check(ChipModel::FLAG_ROAD_CHECK) || model.GetBuildPrice() >= FEW_HUNDRED;
}

std::string AskToRemove(const Building& building) {
    const std::string name = library::TextLayout::PlainText(building.GetModelName());
    return building.level_ > 1 ? Macro::LT("<0>を撤去しますか？\n建築費は戻りません\n（レベルは残ります）", name)
                               : Macro::LT("<0>を撤去しますか？\n建築費は戻りません", name);
}

std::string AskToRemoveAll(const std::vector<Building*>& buildings) {
    // This holds for an empty list too, so ListNames is not asked to name nothing here.
    if (std::ranges::none_of(buildings, [](const Building* b) { return IsDear(*b); }))
        return Macro::LT("選択した範囲を全て撤去します");
    return Macro::LT("範囲のすべてを撤去しますか？\n<0>も失われ、\n建築費は戻りません", ListNames(buildings));
}

std::string AskToMoveOver(const std::vector<Building*>& buildings) {
    return Macro::LT("移動先の<0>が失われ、\n建築費は戻りません\n移動しますか？", ListNames(buildings));
}

}  // namespace game
