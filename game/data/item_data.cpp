/*
 * Carries items through a play: being found, stocked, sold and researched. OnLoadAll first builds
 * the shared lists and links items to what their scripts unlock, and later steps rely on those
 * links. OnNewGame or OnJoinPlay then sets the starting stock and sale numbers. AddStock sends
 * research to Find, points to AppData and other items to the Store. A research passes from found
 * through StartResearch and the steps of UpdateResearches to CompleteResearch, which runs its
 * script.
 */
#include "game/data/item_data.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/vf_util.h"
#include "framework/script/script_engine.h"
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/job_data.h"
#include "game/data/row_rules.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/state/store.h"

namespace game {

using framework::ScriptData;
using framework::ScriptEngine;
using framework::VfUtil;

namespace {

constexpr int32_t TAKEN_OFF_SALE = 1000;  // in place of the months out of stock

// From the play's seventh month on it rises by 8 a month, and above 1,000 by 4.
int32_t GetSeedPrice(const GameCalender& date) {
    // In year 1 the month counts three less: month 10 gives 12 + 7 − 18 = 1, the first month with
    // a rise.
    const int32_t month = date.Year() == 1 ? date.Month() - 3 : date.Month();
    const int32_t months = std::max(12 * date.Year() + month - 18, 0);
    // Cut down to tens: 24 months give 8 × 24 + 200 = 392, so 390.
    const int32_t price = (8 * months + 200) / 10 * 10;
    // Only the part above 1,000 is halved, so 1,200 becomes 1,100 before rounding.
    return VfUtil::GetRoundValue(price > 1000 ? 1000 + (price - 1000) / 2 : price);
}

// While a play is made or loaded there is nobody to tell.
bool IsTownOpen() { return SaveData::State == SaveData::States::OK; }

// Goes up by 100 every four months: year 1, month 7 gives 19 × 25 + 100 = 575, cut to 500, and
// month 8 gives 600.
int32_t GetAmuletPrice(const GameCalender& date) { return ((12 * date.Year() + date.Month()) * 25 + 100) / 100 * 100; }

}  // namespace

const framework::DataFormat& ItemData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(ItemData, category_, saleShop_, icon_, areas_, firstStock_, unit_, researchPoint_, researchCost_,
                    researchTime_, arrivalCategory_, salePriceInit_, salePriceAdd_, salePriceMul_, saleNumFirst_,
                    saleInfinity_, saleAutoArrival_, saleTerms_, useEffect_, useText_, data_, termsCulture_,
                    termsDevelop_, termsScript_, execsScript_, explain_, saleNum_, buyNum_, state_, acquired_, stock_,
                    sales_, saleNew_, researchFindNo_, researchProgress_, researchCount_, raiseUp_, arrivalMonth_,
                    outOfStock_, autoSalesWait_),
        "items.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_ITEMS,
        SAVED_FIELDS(ItemData, saleNum_, buyNum_, state_, acquired_, stock_, sales_, saleNew_, researchFindNo_,
                     researchProgress_, researchCount_, raiseUp_, arrivalMonth_, outOfStock_, autoSalesWait_)};
    return format;
}

void ItemData::OnLoadAll() {
    // Takes items with a sale script as well as those with town terms, the two cases that
    // CheckAppear tells apart.
    autoSales_ =
        Select([](const ItemData& item) { return !ScriptData::CheckEmpty(item.saleTerms_) || item.HasTerms(); });
    researchItems_ = Select([](const ItemData& item) { return item.category_ == CategoryData::ID_RESEARCH; });
    seedItems_ = Select([](const ItemData& item) { return item.Check(FLAG_SEED); });
    for (ItemData* item : data()) item->LinkUnlocked();
    // Has to follow the loop above, because LinkUnlocked overwrites relativeModel_ with the model
    // from the script and would wipe out an amulet's shop.
    for (ChipModel* model : ChipModel::data()) {
        if (model->Check(ChipModel::FLAG_AMULET)) library::Deref(model->GetAmuletItem()).relativeModel_ = model;
    }
}

void ItemData::LinkUnlocked() {
    relativeModel_ = GetModel();
    // The link goes both ways. If two items unlock the same model, the later row is the one the
    // model keeps.
    if (relativeModel_) relativeModel_->relativeItem_ = this;
    const bool is_gift = Calls(execsScript_, CustomFormula::GIFT);
    // A script with a GIFT call is searched for that alone; its ITEM calls are then ignored.
    relativeItem_ = FindNamedRow<ItemData>(execsScript_, is_gift ? CustomFormula::GIFT : CustomFormula::ITEM);
    relativeGyoji_ = FindNamedRow<GyojiData>(execsScript_, CustomFormula::GYOJI);
    relativeJob_ = FindNamedRow<JobData>(execsScript_, CustomFormula::JOB);
}

void ItemData::OnNewGame() {
    // Set first, since FillShopAndStock clears it again for items that start in the shop or in
    // stock.
    saleNew_ = true;
    saleNum_ = saleNumFirst_;
    if (SaveData::State == SaveData::States::NewGame) FillShopAndStock();  // else the save knows
}

void ItemData::OnJoinPlay() {
    // Unlike OnNewGame, this fills the shop and stock whatever SaveData::State is.
    FillShopAndStock();
    if (category_ != CategoryData::ID_RESEARCH) return;
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
    // Comes after the change to found, so that a research whose building is already known ends as
    // complete. The models need their states by now.
    ForgoResearch();
    new_ = false;
}

void ItemData::FillShopAndStock() {
    // Items with a sale script, or a first number below 0, are left off sale here. A first number
    // of 0 passes, and SetSaleNum then marks the item as out of stock.
    if (ScriptData::CheckEmpty(saleTerms_) && saleNumFirst_ >= 0) {
        SetSaleNum(saleNumFirst_, false);
        acquired_ = saleNumFirst_ > 0;
        saleNew_ = false;
    }
    if (firstStock_ > 0) {
        AddStock(firstStock_);
        acquired_ = true;
        new_ = saleNew_ = false;
    }
    // Research is left out because OnJoinPlay handles its flag itself.
    if (Check(FLAG_INIT_FIND) && category_ != CategoryData::ID_RESEARCH) {
        ChangeState(STATE_FINDED);
        new_ = false;
    }
}

// --- Being found ------------------------------------------------------------------------------------------------

void ItemData::ChangeState(int32_t state) {
    if (state_ == STATE_UNFINDED && state == STATE_FINDED && category_ == CategoryData::ID_RESEARCH) {
        const auto is_found = [](const ItemData* item) { return item->state_ != STATE_UNFINDED; };
        // Counted before the base class changes state_, so this item is not in the count: the
        // first research found gets 0, the fourth gets 3.
        researchFindNo_ = static_cast<int32_t>(std::ranges::count_if(researchItems_, is_found));
        if (IsTownOpen()) AnnounceRow("『<co=60,100,200><0></co>』が研究出来ます", name_, Character::ID_ADVISOR);
    }
    FindableRow::ChangeState(state);
}

void ItemData::Find() {
    // An item already found keeps its state, so research under way or complete is not set back.
    if (state_ == STATE_UNFINDED && IsInThisLand(areas_)) ChangeState(STATE_FINDED);
}

bool ItemData::HasTerms() const { return TownTerms{termsScript_, termsCulture_, termsDevelop_}.IsAny(); }
bool ItemData::CheckTerm() { return TownTerms{termsScript_, termsCulture_, termsDevelop_}.AreMet(); }

bool ItemData::CheckAppear() {
    // Amulets wait for the second won battle.
    if (!IsInThisLand(areas_) || (category_ == CategoryData::ID_AMULET && S::BattleWins <= 1)) return false;
    // What is not sold appears by its town terms, and without terms it does not appear here. What
    // is sold goes by its sale script instead, and an empty script also means no.
    if (saleShop_ == SHOP_NONE) return HasTerms() && CheckTerm();
    return !ScriptData::CheckEmpty(saleTerms_) && ScriptEngine::Execute(saleTerms_);
}

// --- Stock and shop ---------------------------------------------------------------------------------------------

int64_t ItemData::GetStock() const {
    if (id_ == ID_MONEY) return S::Money;
    return id_ == ID_POINT ? S::Point.Value() : Store::GetInstance().GetStock(*this);
}

void ItemData::AddStock(int32_t num) {
    if (num < 0) return SubStock(-num);
    // Research has no stock; receiving it means finding it, and the number does not matter.
    if (category_ == CategoryData::ID_RESEARCH) return Find();
    if (id_ == ID_POINT) {
        AppData::GetInstance().AddPoint(num);
        return;
    }
    Store::GetInstance().Add(*this, num);
    // Explanations are held back while a play is made or loaded, when FillShopAndStock also comes
    // through here.
    if (IsTownOpen()) ExplainFirstStock();
    if (category_ == CategoryData::ID_AMULET && relativeModel_) relativeModel_->ChangeState(STATE_FINDED);
    if (state_ == STATE_UNFINDED) ChangeState(STATE_FINDED);
}

void ItemData::ExplainFirstStock() const {
    AppData& app = AppData::GetInstance();
    // Both flags are needed. The checks below are independent of this one, so one item can try two
    // events.
    if (Check(FLAG_USE_FACILITY) && Check(FLAG_USE_RESIDENTS)) app.TryExecEvent(EventData::ID_GET_ITEM, name_);
    if (id_ == ID_LAND_TICKET) app.TryExecEvent(EventData::ID_GET_LANDTICKET, name_);
    if (id_ == ID_LETTER) app.TryExecEvent(EventData::ID_GET_LETTER, name_);
    if (id_ == ID_SHIKIFUDA) app.TryExecEvent(EventData::ID_GET_SHIKIFUDA, name_);
}

void ItemData::SubStock(int32_t num) {
    // Also reached from AddStock with a negative number, so that counts as a deed too.
    AppData::GetInstance().NoteDeed();
    if (id_ == ID_POINT) AppData::GetInstance().SubPoint(num);
    else Store::GetInstance().Sub(*this, num);
}

CategoryData& ItemData::GetCategoryData() const { return CategoryData::Get(category_); }
bool ItemData::CheckCategory(int64_t flag) const { return GetCategoryData().Check(flag); }

int32_t ItemData::GetPrice() const {
    if (Check(FLAG_SEED)) return GetSeedPrice(HotelTime::Calender());
    if (category_ == CategoryData::ID_AMULET) return GetAmuletPrice(HotelTime::Calender());
    // A starting price below 1 is returned as it is, without rises or rounding.
    if (salePriceInit_ < 1) return salePriceInit_;
    // The rise is raiseUp_ × add + raiseUp_² × mul: with 100, 10 and 5, two rises give 100 + 2 ×
    // (10 + 2 × 5) = 140. The division after rounding cuts to tens.
    return VfUtil::GetRoundValue(salePriceInit_ + raiseUp_ * (salePriceAdd_ + raiseUp_ * salePriceMul_)) / 10 * 10;
}

int32_t ItemData::GetPurchaseCost() const { return CheckCategory(CategoryData::FLAG_SALE) ? GetPrice() : 0; }

void ItemData::SetSaleNum(int32_t num, bool notice) {
    // The message comes before sales_ is set below, because the old value tells a first release
    // from a new delivery.
    if (notice && num > 0 && saleShop_ == SHOP_QUORRIN && AppData::GetInstance().Check(SaveData::FLAG_SHOP)) {
        if (!sales_) {
            AnnounceRow("『<co=60,100,200><0></co>』が新発売!!", name_, Character::ID_QUORRIN);
        } else if (Check(FLAG_ARRIVAL_NOTICE)) {
            AnnounceRow("『<co=60,100,200><0></co>』を入荷しました", name_, Character::ID_QUORRIN);
        }
    }
    sales_ = true;
    // AddSale may arrive with a number below 0: 3 on sale less 5 gives −2, which is stored as 0
    // and marks the item as out of stock.
    saleNum_ = std::max(num, 0);
    outOfStock_ = num > 0 ? 0 : TAKEN_OFF_SALE;
}

// Not the order of the ids: healing is 1 and paralysis 2, although their ids are 102 and 101.
// Other items give 0, as fire does.
int32_t ItemData::GetAmuletIndex() const { return id_ == ID_AMULET_HEAL ? 1 : id_ == ID_AMULET_PARALYZE ? 2 : 0; }

// --- Research ---------------------------------------------------------------------------------------------------

int64_t ItemData::GetResearchTime() const { return researchTime_ < 1 ? 1200 : researchTime_; }

void ItemData::StartResearch() {
    AppData::GetInstance().NoteDeed();
    // Starts from zero each time, so a repeated research takes its full time again.
    researchProgress_ = 0;
    ChangeState(STATE_RESEARCH);
    AppData::GetInstance().PlaySe(R::Sound::SE_HEAL);
}

void ItemData::UpdateResearches() {
    for (ItemData* item : researchItems_) {
        if (item->state_ != STATE_RESEARCH) continue;
        // Leaves the loop at the first research that ends. Those after it in the list gain no
        // progress in this step, so of two due together the second ends one step later.
        if (++item->researchProgress_ >= item->GetResearchTime()) return item->CompleteResearch();
    }
}

void ItemData::CompleteResearch() {
    constexpr int32_t TIME_TO_READ = 40;
    const bool is_watching =
        AppData::GetInstance().IsTopForm(framework::FormManager::GetInstance().Back());  // the town
    if (is_watching) AnnounceRow("『<co=60,100,200><0></co>』の研究が完了しました", name_, Character::ID_ADVISOR);
    const auto args = std::make_shared<CustomArgs>(relativeGyoji_ ? relativeGyoji_->name_ : "", -1, -1);
    // The wait gives the player time to read the message, so it is 0 when none was shown. The
    // script runs before the count and state below change, and still sees the research as under
    // way.
    ScriptEngine::Execute(execsScript_, args, {}, 0, is_watching ? TIME_TO_READ : 0);
    ++researchCount_;
    ChangeState(STATE_COMPLETE);
}

void ItemData::ForgoResearch() {
    const bool is_known = relativeModel_ && relativeModel_->state_ == ChipModel::STATE_FINDED;
    // Writes state_ directly and so skips ChangeState, with its find number and its message.
    if (is_known && category_ == CategoryData::ID_RESEARCH) state_ = STATE_COMPLETE;
}

ChipModel* ItemData::GetModel() const { return FindNamedRow<ChipModel>(execsScript_, CustomFormula::BUILD); }

// --- Texts ------------------------------------------------------------------------------------------------------

std::string ItemData::GetNumText(int64_t num) const {
    if (id_ == ID_MONEY) return Macro::YEN(num);
    return Macro::LT(unit_.empty() ? "<0>個" : unit_, Macro::Comma(num));
}

std::string ItemData::GetExplain() const {
    // Its own text comes first, then that of its model, then that of the item it gives.
    const std::string& text = explain_.empty() && relativeModel_ ? relativeModel_->explain_ : explain_;
    // The comparison with this keeps an item whose script names itself from calling itself
    // forever.
    if (text.empty() && relativeItem_ && relativeItem_ != this) return relativeItem_->GetExplain();
    return Macro::LT(text, GetArg());
}

std::string ItemData::GetArg() const {
    // Asks the script rather than relativeModel_, so the shop that OnLoadAll links to an amulet
    // does not count.
    const ChipModel* const model = GetModel();
    return model ? model->name_ : "";
}

const std::string& ItemData::GetOmitName() const {
    if (category_ != CategoryData::ID_RESEARCH) return name_;
    // If a research brings several things, the building's name wins over the job's and the job's
    // over the rite's.
    if (relativeModel_) return relativeModel_->name_;
    if (relativeJob_) return relativeJob_->name_;
    return relativeGyoji_ ? relativeGyoji_->name_ : name_;
}

std::string ItemData::GetItemUseEffectText(ItemUseEffects effect) {
    constexpr std::array MARKS = {"×", "△", "○", "◎"};
    // A negative value turns into a huge index here, so it fails the range check and gives an
    // empty text, as one above 3 does.
    const auto index = static_cast<std::size_t>(effect);
    return index < MARKS.size() ? Macro::LT(MARKS[index]) : "";
}

}  // namespace game
