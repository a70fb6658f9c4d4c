// What takes time indoors: the training of shikigami, the making of items, and upgrades.
#include <algorithm>

#include "framework/core/forms/form_manager.h"
#include "framework/script/script_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

constexpr int32_t LEVEL_UP_WAIT = 60;  // ticks from the news of a finished training to its screen

// Ticks of a production. Its finishing shows the mortar; what was made comes out of it, a building later than an item.
constexpr int32_t PRODUCT_TIME = 600, PRODUCT_TIME_PER_WAITING = 60;
// Both ready times count from the start of finishing and must not exceed FINISHING_TIME, or
// Produce would end the task before its script has run.
constexpr int32_t ITEM_READY = 24, BUILDING_READY = 40, FINISHING_TIME = 60;

constexpr int32_t UNLIMITED = -1;  // pieces that may be ordered

// True: a screen was opened.
bool TrainShikigami(AppData& apdat) {
    for (MonsterData* const shikigami : MonsterData::GetList(MonsterData::Types::Shikigami)) {
        if (!shikigami->update_) continue;
        // Negative while the training lasts and exactly 0 in one tick, so the news comes once.
        // With an update time of 600 it is announced at tick 600 and its screen is due from tick
        // 660.
        const int32_t overdue = ++shikigami->updateTime_ - shikigami->GetUpdateTime();
        if (overdue == 0) {
            apdat.Announce(Macro::LT("<co=60,100,200><0></co>の育成が完了しました!!", shikigami->name_),
                           Character::ID_ZUMBEL);
        }
        // The comparison is >= because the screen may have to wait until a single form is open;
        // the count simply runs on meanwhile. Returning at once leaves the shikigami further down
        // the list without a tick in this step.
        if (overdue >= LEVEL_UP_WAIT && framework::FormManager::GetInstance().GetFormsNum() == 1) {
            screens::ShowShikigamiLevelUp(*shikigami);
            return true;
        }
    }
    return false;
}

// True: it is over.
bool Produce(AppData& apdat, AppData::ItemProductTask& task) {
    ++task.frame_;
    if (task.mode_ == AppData::ItemProductTask::MODE_PRODUCING) {
        if (++task.time_ < task.timeMax_) return false;
        task.mode_ = AppData::ItemProductTask::MODE_FINISHING;
        // The finishing times are measured from here, not from the start of production.
        task.frame_ = 0;
        return false;
    }
    ItemProductData& product = ItemProductData::Get(task.itemId_);
    const bool is_building = product.script_ && product.script_->GetProperty(CustomFormula::BUILD);
    // Equality makes the script run once, although the task stays in this mode until frame 60.
    if (task.frame_ == (is_building ? BUILDING_READY : ITEM_READY)) {
        apdat.ExecuteScript(product.script_);
        apdat.PlaySe(R::Sound::SE_01);
    }
    if (task.frame_ < FINISHING_TIME) return false;
    product.ChangeState(ItemProductData::STATE_FINDED);
    return true;
}

// What a new level of the town hall offers of a product. True: a screen was opened.
bool OfferProduct(AppData& apdat, ItemProductData& product, int32_t pieces) {
    // `pieces` is the product's entry for the new level: 0 offers nothing, UNLIMITED lifts the
    // limit, and a positive number is added to what may be ordered.
    if (pieces == 0) return false;
    if (product.relativeItem_ && product.relativeItem_->id_ == ItemData::ID_SHIKIFUDA) {
        product.ChangeState(ItemProductData::STATE_FINDED);
        screens::ShowGetItem(*product.relativeItem_);
        return true;
    }
    // Must be read before ChangeState, since the count of pieces below still depends on it.
    const bool is_new = product.state_ == ItemProductData::STATE_UNFINDED;
    if (is_new) {
        product.ChangeState(ItemProductData::STATE_FINDED);
        if (product.Check(ItemProductData::FLAG_GET)) apdat.ExecuteScript(product.script_);
        if (product.Check(ItemProductData::FLAG_SALE) && product.relativeItem_) product.relativeItem_->AddSale(0, true);
    }
    // A product found just now gets no addition for a single piece: 1 leaves saleNum_ as it is and
    // 3 adds 3. For one that was known before, 1 adds 1.
    if (pieces == UNLIMITED) product.saleNum_ = UNLIMITED;
    else if (pieces > (is_new ? 1 : 0)) product.saleNum_ += pieces;
    return false;
}

}  // namespace

Building* AppData::GetTownHall() const {
    const BuildingView halls = Map().BuildingsOf(ChipModel::ID_TOWN_HALL);
    return halls.empty() ? nullptr : halls[0];
}

// Training and production both stand still while the hall is being built or is broken, but a town
// without a hall is not held up. Training goes first, and if it opens a screen, production waits
// for the next step.
void AppData::UpdateTownHall() {
    const Building* const hall = GetTownHall();
    if (hall && (hall->IsConstructing() || hall->IsBroken())) return;
    if (TrainShikigami(*this)) return;
    // The tasks run side by side, not one after another. Leaving right after the erase avoids
    // going on with shifted indices; the tasks behind the finished one miss this tick.
    for (std::size_t i = 0; i < productItems_.size(); ++i) {
        if (!Produce(*this, productItems_[i])) continue;
        productItems_.erase(productItems_.begin() + static_cast<std::ptrdiff_t>(i));
        return;
    }
}

// The duration is fixed when the order is placed: if GetProductItemNum() gives 2, it is 600 + 60 *
// 2 = 720 ticks, and it does not shrink when other tasks finish.
void AppData::StartItemProduct(ItemProductData& item) {
    item.ChangeState(ItemProductData::STATE_PRODUCT);
    productItems_.push_back(
        {.itemId_ = item.id_, .timeMax_ = PRODUCT_TIME + PRODUCT_TIME_PER_WAITING * GetProductItemNum()});
}

// Items under research and buildings being upgraded draw on the same count, so two items and one
// building make 3. The town hall's own upgrade is left out.
int32_t AppData::GetResearchNum() const {
    auto num =
        static_cast<int32_t>(std::ranges::count(ItemData::researchItems_, ItemData::STATE_RESEARCH, &ItemData::state_));
    for (const Building* const b : Map().AllBuildings()) {
        const bool is_upgrading = b->WorkingMode == static_cast<int32_t>(Building::WorkingModes::Upgrade);
        if (is_upgrading && b->ModelId() != ChipModel::ID_TOWN_HALL) ++num;
    }
    return num;
}

int32_t AppData::GetResearchMax() const { return S::ResearchCapacity + 3; }

// True means that a screen was opened. For other buildings the level is not raised here; the hall
// is raised on the spot, and its products are offered afterwards.
bool AppData::DoUpgradeFinish(Building& b) {
    if (b.ModelId() != ChipModel::ID_TOWN_HALL) {
        screens::ShowUpgradeFinish(b);
        return true;
    }
    // Has to come before the offers, which look up products_ by the new level: a hall that reaches
    // level 2 reads entry 1.
    ++b.level_;
    b.CompleteWorking();
    ExecEvent(EventData::ID_TOWNHALL_LEVELUP, b.Model()->name_);
    bool has_opened = false;
    for (ItemProductData* const product : ItemProductData::data()) {
        // |= evaluates its right side even when has_opened is already true, so a screen for one
        // product does not keep the rest from being offered.
        has_opened |= OfferProduct(*this, *product, library::At(product->products_, b.level_ - 1));
    }
    return has_opened;
}

}  // namespace game
