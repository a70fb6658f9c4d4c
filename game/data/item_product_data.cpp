/*
 * Keeps what the town hall can make to order, with its prices and the progress of pieces being
 * made. Loading resolves the script of each row into a building model or an item, on which name
 * and price then depend. The running productions are kept in AppData::productItems_ and looked up
 * by row id; the row itself saves only its state and its two counters.
 */
#include "game/data/item_product_data.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/vf_util.h"
#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/row_rules.h"
#include "game/save/save_data.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/state/town.h"

namespace game {

namespace {

AppData::ItemProductTask GetProductionOf(int32_t id) {
    const auto& tasks = AppData::GetInstance().productItems_;
    const auto task = std::ranges::find(tasks, id, &AppData::ItemProductTask::itemId_);
    // Without a running task a default one is returned, from which both time getters take their 0.
    return task == tasks.end() ? AppData::ItemProductTask() : *task;
}

}  // namespace

const framework::DataFormat& ItemProductData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(ItemProductData, products_, costInit_, costAdd_, costMul_, script_, state_, saleNum_, buyNum_),
        "item_products.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_ITEM_PRODUCTS,
        SAVED_FIELDS(ItemProductData, state_, saleNum_, buyNum_)};
    return format;
}

void ItemProductData::OnLoadAll() {
    for (ItemProductData* row : data()) {
        row->relativeModel_ = FindNamedRow<ChipModel>(row->script_, CustomFormula::BUILD);
        row->relativeItem_ = FindNamedRow<ItemData>(row->script_, CustomFormula::ITEM);
    }
}

void ItemProductData::OnNewGame() {
    // Entry 0 is the offer of the hall's first level. Both a count and −1, without limit, make the
    // row found from the start; 0 leaves it hidden.
    saleNum_ = library::At(products_, 0);
    if (saleNum_ != 0) ChangeState(STATE_FINDED);
}

int32_t ItemProductData::GetProductTimeLength() const { return GetProductionOf(id_).timeMax_; }
int32_t ItemProductData::GetProductTime() const { return GetProductionOf(id_).time_; }

// Amulets are used up in every raid: their price follows the hall's level, not the pieces made.
int32_t ItemProductData::GetProductCost() const {
    using framework::VfUtil;
    if (relativeItem_ && relativeItem_->category_ == CategoryData::ID_AMULET) {
        const int32_t level = library::Deref(AppData::GetInstance().town_).GetTownHallLevel();
        return VfUtil::GetRoundValue(VfUtil::GetLevelValue(15, 5, 0.72f, level));
    }
    // The price is that of the next piece: with none bought the curve is asked for step 1, with
    // three bought for step 4.
    return VfUtil::GetLevelValue(costInit_, costAdd_, costMul_, buyNum_ + 1);
}

std::string ItemProductData::GetName() const {
    return relativeModel_ ? relativeModel_->name_ : relativeItem_ ? relativeItem_->name_ : "";
}

}  // namespace game
