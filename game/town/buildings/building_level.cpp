// What visitors leave at a building: experience towards its next level, and tips.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/ui/vf_data_pack.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/resources/r.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/effects/my_effect.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

// Adds experience up to what the next level needs, tells the player when it is reached, and gives
// the price and duration of the upgrade. Tips are gathered in a list by item and handed over one
// entry at a time from the front. Level, experience and tips are fields of the building; the level
// is only read here.
constexpr int32_t LEVEL_MAX = 9;
constexpr int32_t TICKS_PER_SECOND = 20;

int32_t AtLevel(int32_t level, int32_t first, int32_t perLevel, int32_t perLevelSquared) {
    return framework::VfUtil::GetLevelValue(static_cast<float>(first), static_cast<float>(perLevel),
                                            static_cast<float>(perLevelSquared), level);
}

// Only the last one is kept, for a finger that sweeps up many.
void TellOfTip(const ItemData& item, int32_t num) {
    constexpr const char* KEY = "pick";
    const char* const text =
        num > 1 ? "旅人のお土産『<co=60,100,200><0> <1></co>』を取得" : "旅人のお土産『<co=60,100,200><0></co>』を取得";
    PopupMessage::Remove(KEY);
    library::Deref(AppData::GetInstance().popup_)
        .Add(library::Language::LT(text, item.name_ + "\t" + item.GetNumText(num)),
             framework::VfDataPack::From(&Character::Advisor()), nullptr, {}, KEY);
}

}  // namespace

int32_t Building::GetLevelMax() const {
    return ModelId() == ChipModel::ID_TOWN_HALL ? Town::GetTownHallLevelMax() : LEVEL_MAX;
}

bool Building::IsUpgradePossible() const { return Model()->HasLevel() && level_ < GetLevelMax(); }

// The first test must stay: without levels GetNextExp gives −1, which any experience would reach.
bool Building::CanUpgrade() const { return IsUpgradePossible() && exp_ >= GetNextExp(); }

int32_t Building::GetUpgradeCost() const {
    const bool is_possible = level_ < GetLevelMax() && (Model()->HasLevel() || ModelId() == ChipModel::ID_TOWN_HALL);
    return is_possible ? Model()->GetUpgradeCost(level_) : -1;
}

int32_t Building::GetUpgradeTime() const {
    const int32_t seconds = Model()->levelTime_;
    return AtLevel(level_, seconds, seconds / 5, 0) * TICKS_PER_SECOND;
}

// Pays back by the present level, so it has to run before level_ changes. Without an upgrade it
// does nothing, which lets Collapse call it for every building.
void Building::AbandonUpgrade() {
    if (!IsUpgrading()) return;
    AppData::GetInstance().AddMoney(GetUpgradeCost(), AppData::REPORT_FACILITY);
    CancelWorking();
}

// Rounded down to a multiple of 5: 31 becomes 30.
int32_t Building::GetNextExp() const { return Model()->HasLevel() ? AtLevel(level_, 10, 20, 1) / 5 * 5 : -1; }

void Building::AddExp() {
    const int32_t need = GetNextExp();
    // Experience stops at the need, so the notice comes once: with a need of 30, the step from 29
    // to 30 passes and the next call ends at the first test. Without levels the need is −1 and
    // nothing is added. At the highest level experience still fills up, but silently.
    if (exp_ >= need || ++exp_ < need || !IsUpgradePossible()) return;
    upgradeNew_ = true;
    AppData::GetInstance().Announce(library::Language::LT("『<co=60,100,200>改装:<0></co>』が研究可能",
                                                          library::TextLayout::PlainText(GetModelName())));
}

void Building::AddTip(const ItemData& item, int32_t num) {
    if (!tip_) tip_.emplace();
    // More of the same item joins the old entry, which keeps its place in the queue.
    const auto same = std::ranges::find(*tip_, item.id_, &Tip::itemId);
    if (same == tip_->end()) tip_->push_back({item.id_, num});
    else same->num += num;
}

bool Building::PickTip() {
    constexpr int32_t ABOVE_MEDAL = 26;
    if (!CheckTip()) return false;
    // A copy, as the erase below would leave a reference pointing at the next tip or at nothing.
    const Tip tip = tip_->front();
    tip_->erase(tip_->begin());

    const library::Point at(GetFukidashiPosition());
    AppData::GetInstance().PlaySe(R::Sound::ITEMGOLD);
    MyEffect::AddCasket(at.X, at.Y, at.H + ABOVE_MEDAL, tip.itemId);
    ItemData& item = ItemData::Get(tip.itemId);
    item.AddStock(tip.num);
    TellOfTip(item, tip.num);
    return true;
}

}  // namespace game
