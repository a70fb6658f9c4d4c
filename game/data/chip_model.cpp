/*
 * Turns the rows of chips.txt into the kinds of things that stand in the town, and answers what
 * each is worth, whether it can be built and at what price. Loading corrects single rows first in
 * OnLoad, while OnLoadAll links rows and fills the static lists shared by all models. OnNewGame
 * resets a play's state and hands out the first stock. Worth is a table column plus its raise from
 * the play, as in chargeHigh_ and chargeHighUp_. Prices also depend on the buildings now on the
 * map, so they can change between two calls.
 */
#include "game/data/chip_model.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/vf_util.h"
#include "framework/map/chip_rotation.h"
#include "game/data/character.h"
#include "game/data/combination_data.h"
#include "game/data/item_data.h"
#include "game/data/item_effect_data.h"
#include "game/data/row_rules.h"
#include "game/data/specialty_town_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/io/system/time_util.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::StreamUtil;

DATA_ENUM(ChipModel::FacilityTypes, None, Food, Shop, Amuse, Life, Defense, Work, Enviroment, Culture);

namespace {

constexpr std::size_t SAVED_STOCKS_MAX = 255;  // their count is a byte
constexpr int32_t VERSION_WITH_STOCK_LEVELS = 23;

int32_t CountBuildings(int32_t modelId) { return AppData::GetInstance().Map().BuildingsOf(modelId).size(); }

// Counts gates of every model together, so that a gate's price rises with all gates that stand and
// not only with those of its own model.
int32_t CountGates() {
    int32_t gates = 0;
    for (const Building* building : AppData::GetInstance().Map().AllBuildings())
        gates += building->Check(ChipModel::FLAG_GATE);
    return gates;
}

// Percent of an effect's power that takes hold; any level not listed counts as an ordinary 100.
int32_t GetEffectPercent(int32_t level) {
    switch (level) {
    case ItemEffectData::EFF_BAD: return 0;
    case ItemEffectData::EFF_HARF: return 50;
    case ItemEffectData::EFF_GREAT: return 200;
    default: return 100;
    }
}

}  // namespace

// The format is built once, on the first call. The second list names the fields kept in a save;
// stocks_ and itemUseNum_ are in neither list, as OnSerialize and OnDeserialize handle them by
// hand.
const framework::DataFormat& ChipModel::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(ChipModel, buildCategory_, facilityType_, icon_, seb_, frame_, random_, lightPointRadius_,
                    lightPointColor_, lightEmissiveColor_, namingFormat_, namingNumType_, rotation_, sizeWidth_,
                    sizeHeight_, levelMax_, levelCost_, levelTime_, landValueFirst_, landValueEffect_, landValueRange_,
                    landValueSeason_, culture_, statusUp_, buildPrice_, upkeep_, removal_, chargeBase_, chargeHigh_,
                    pointsBase_, pointHigh_, quality_, buildTime_, useTime_, payChargeFrame_, paySatisfactionFrame_,
                    animationInterval_, interest_, affinities_, firstHaveNum_, explain_, fukidashi_, fukidashiFace_,
                    gadget_, moveGroups_, moveCostOK_, moveCostNG_, moveCostBattle_, data_, removalTermScript_, ground_,
                    spaces_, areaFind_, state_, saleNum_, buyNum_, number_, acquired_, sales_, autoSaleWait_, saleNew_,
                    raiseUp_, builded_, buildFinished_, initialBuildNum_, landValue_, chargeBaseUp_, chargeHighUp_,
                    qualityUp_, pointsBaseUp_, pointHighUp_, takeNum_),
        "chips.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_CHIP_MODELS,
        SAVED_FIELDS(ChipModel, state_, saleNum_, buyNum_, number_, acquired_, sales_, autoSaleWait_, saleNew_,
                     raiseUp_, builded_, buildFinished_, initialBuildNum_, landValue_, chargeBaseUp_, chargeHighUp_,
                     qualityUp_, pointsBaseUp_, pointHighUp_, takeNum_)};
    return format;
}

void ChipModel::OnLoad(framework::DataPointer& /*cells*/) {
    // At least 1, since the interval serves as a divisor in the next line.
    if (animationInterval_ < 1) animationInterval_ = 1;
    else if (useTime_ > 1) useTime_ += useTime_ % animationInterval_ - 1;
    frame_ = std::max(frame_, 0);
}

void ChipModel::OnLoadAll() {
    const auto with = [](int64_t flag) { return Select([=](const ChipModel& model) { return model.Check(flag); }); };
    gardens_ = with(FLAG_GARDEN);
    visitBuilds_ = with(FLAG_VISIT);
    roadCheckBuilds_ = with(FLAG_ROAD_CHECK);
    inVisitBuilds_ = Select([](const ChipModel& model) { return model.CheckInVisit(); });
    outVisitBuilds_ = Select([](const ChipModel& model) { return model.CheckOutVisit(); });
    houses_ = with(FLAG_HOUSE);
    // Stable, so houses with equal sort_ keep the order in which Select gave them. The chain below
    // relies on this sort: each house points to the next, and the last keeps a null betterHouse_.
    std::ranges::stable_sort(houses_, {}, &ChipModel::sort_);
    for (std::size_t i = 1; i < houses_.size(); ++i) houses_[i - 1]->betterHouse_ = houses_[i];

    for (ChipModel* model : data()) {
        // A field also belongs to the specialty towns that ask for a farm; a farm does not in turn
        // count as a field.
        model->relativeSpecialtyTowns_ = SpecialtyTownData::Select([&](const SpecialtyTownData& town) {
            return Contains(town.combination_, model->id_) ||
                   (model->id_ == ID_FIELD && Contains(town.combination_, ID_FARM));
        });
    }
}

void ChipModel::OnNewGame() {
    saleNew_ = true;
    // What is not a building counts as built from the start, so IsNew does not report it unless it
    // is a gate.
    builded_ = !Check(FLAG_BUILDING);
    landValue_ = landValueFirst_;
    itemUseNum_ = {};
    stocks_.clear();
    // Each round takes the next number_, so from 1 a firstHaveNum_ of 3 gives the numbers 1, 2 and
    // 3. PushStock also makes the model found; the marks for news are cleared after it, and only
    // if something was given.
    for (int32_t i = 0; i < firstHaveNum_; ++i) {
        PushNewStock();
        new_ = saleNew_ = false;
    }
    FindCombinations();
}

void ChipModel::OnJoinPlay() {
    if (IsKnownInThisLand()) state_ = STATE_FINDED;
    TakeForGranted();
}

// A garden that is already found is marked as built too, because IsNew looks at builded_ and not
// at new_.
void ChipModel::TakeForGranted() {
    new_ = false;
    if (state_ == STATE_FINDED && Check(FLAG_GARDEN)) builded_ = true;
}

void ChipModel::FindCombinations() {
    combinations_.clear();
    if (!Check(FLAG_VISIT)) return;
    for (const CombinationData* row : CombinationData::data()) {
        const auto add = [&](const IntList& side, bool around) {
            // One entry for each time the row lists the model: a row that names it twice yields
            // two equal entries, and one that does not name it yields none.
            combinations_.insert(combinations_.end(), std::ranges::count(side, id_), {row->id_, around});
        };
        add(row->facilities_, false);
        if (row->Check(CombinationData::FLAG_MUTUAL)) add(row->aroundFacility_, true);
    }
}

// Removed buildings with levels wait in stock too, also where the model is not built from it.
void ChipModel::OnSerialize(library::OutputStream& stream) {
    const bool has_stocks = IsStock() || !stocks_.empty();
    StreamUtil::WriteBoolean(stream, has_stocks);
    if (has_stocks) {
        // Only the first 255 fit the count. As the oldest stand in front, 300 waiting buildings
        // lose the 45 latest in the save. The fields that follow must keep the order in which
        // OnDeserialize reads them.
        const auto saved = std::span(stocks_).first(std::min(stocks_.size(), SAVED_STOCKS_MAX));
        StreamUtil::WriteByte(stream, static_cast<int32_t>(saved.size()));
        for (const Stock& stock : saved) {
            StreamUtil::WriteInt(stream, stock.Number);
            StreamUtil::WriteInt(stream, stock.Level);
            StreamUtil::WriteString(stream, stock.Name);
            StreamUtil::WriteLong(stream, stock.Date);
        }
    }
    itemUseNum_.Serialize(stream);
}

void ChipModel::OnDeserialize(library::InputStream& stream) {
    stocks_.assign(StreamUtil::ReadBoolean(stream) ? StreamUtil::ReadUnsignedByte(stream) : 0, {});
    for (Stock& stock : stocks_) {
        stock.Number = StreamUtil::ReadInt(stream);
        // Older saves hold no level here, and reading one would shift all that follows. The stock
        // then keeps its default of level 1.
        if (S::SavedataVersion >= VERSION_WITH_STOCK_LEVELS) stock.Level = StreamUtil::ReadInt(stream);
        stock.Name = StreamUtil::ReadString(stream).value_or("");
        stock.Date = StreamUtil::ReadLong(stream);
    }
    itemUseNum_.Deserialize(stream);
    // The table may give it from the start by now. Then there is nothing left to research.
    if (state_ != STATE_UNFINDED || (!IsKnownInThisLand() && firstHaveNum_ < 1)) return;
    state_ = STATE_FINDED;
    // Put off to the final step of loading; relativeItem_ is looked at only when the callback
    // runs.
    StreamUtil::AddFinalDeserialize([this] {
        if (relativeItem_) relativeItem_->ForgoResearch();
    });
}

// --- What it is worth -------------------------------------------------------------------------------------------

int32_t ChipModel::GetLandValueEffect() const {
    // Only −1 falls back to the usual effect; a seasonal 0 really means none in that season.
    const int32_t seasonal = At(landValueSeason_, AppData::GetInstance().GetSeason());
    return seasonal == -1 ? landValueEffect_ : seasonal;
}

// Unlike GetCharge, this adds the raise even where chargeHigh_ is below 1: with 0 and a raise of
// 5, `max` is 5 while GetCharge gives 0.
int32_t ChipModel::GetTotalCharge(int32_t& min, int32_t& max) const {
    min = GetLeastCharge();
    return max = chargeHigh_ + chargeHighUp_;
}

int32_t ChipModel::GetTotalPoints(int32_t& min, int32_t& max) const {
    min = pointsBase_ + pointsBaseUp_;
    return max = pointHigh_ + pointHighUp_;
}

int32_t ChipModel::GetUpgradeCost(int32_t level) const {
    if (id_ == ID_TOWN_HALL) return Town::GetTownHallLevelUpCost(level);
    // The 5 percent is taken in whole numbers before the cast: a levelCost_ of 130 gives 6, and
    // one below 20 gives 0.
    const auto cost = static_cast<float>(levelCost_), steeper = static_cast<float>(levelCost_ * 5 / 100);
    return VfUtil::GetRoundValue(VfUtil::GetLevelValue(cost, cost, steeper, level));
}

int32_t ChipModel::GetRendIncomeRatio() const { return Check(FLAG_HOUSE) ? At(data_, 1) : 0; }
// The condition covers both cases: a workshop or the park costs 10, anything else 2.
int32_t ChipModel::GetStaminaCost() const { return Check(FLAG_WORKSHOP) || id_ == ID_PARK ? 10 : 2; }

// The clamp keeps the rank within AFFINITY_BONUS_RATIO, which GetAffinityBonus indexes without a
// check: 12 becomes rank 10 and 180 percent, −1 becomes rank 0 and 0 percent.
int32_t ChipModel::GetAffinityRank(int32_t customerZone) const {
    return std::clamp(At(affinities_, customerZone), 0, AFFINITY_MAX);
}

int32_t ChipModel::GetAffinityBonus(int32_t customerZone) const {
    return AFFINITY_BONUS_RATIO[GetAffinityRank(customerZone)];
}

bool ChipModel::CheckRouteGroup(RouteGroups group) const { return Contains(moveGroups_, static_cast<int32_t>(group)); }

ItemData* ChipModel::GetAmuletItem() const {
    switch (id_) {
    case ID_AMULET_HEAL: return ItemData::FromId(ItemData::ID_AMULET_HEAL);
    case ID_AMULET_FIRE: return ItemData::FromId(ItemData::ID_AMULET_FIRE);
    case ID_AMULET_PARALYZE: return ItemData::FromId(ItemData::ID_AMULET_PARALYZE);
    default: return nullptr;
    }
}

// --- Building, stock and shop -----------------------------------------------------------------------------------

bool ChipModel::IsKnownInThisLand() const {
    const int32_t area = S::Area;
    // The column may list fewer lands than there are, and a negative area matches none; both count
    // as not known.
    return area >= 0 && area < std::ssize(areaFind_) && areaFind_[area];
}

bool ChipModel::IsBuildPossible() const {
    // For gates neither state_ nor stock matters: the play must allow gates, and only the model
    // that the town names as its gate can be built.
    if (Check(FLAG_GATE)) {
        const AppData& app = AppData::GetInstance();
        return app.Check(SaveData::FLAG_BUILD_GATE) && &library::Deref(app.town_).GetGateModel() == this;
    }
    return state_ == STATE_FINDED && IsBuildEnable() && (!Check(FLAG_UNIQUE) || !stocks_.empty());
}

// Gates share one mark in S, whichever model is asked.
bool ChipModel::IsNew() const { return Check(FLAG_GATE) ? S::GateNew == 1 : !builded_; }

int32_t ChipModel::GetBuildPrice(bool ignoreStock) const {
    // The level passed on is that of the next copy, so with two standing it is 3. This price and
    // that of gates ignore ignoreStock.
    if (id_ == ID_YASHIKI) return VfUtil::GetLevelValue(3000, 4000, 1000, CountBuildings(id_) + 1);
    if (Check(FLAG_GATE)) return VfUtil::GetLevelValue(5000, 8000, 500, CountGates() + 1);
    if (ignoreStock || !Check(FLAG_GARDEN) || Check(FLAG_UNIQUE)) return VfUtil::GetRoundValue(buildPrice_);
    // A float, so that the small steps keep their fractions: a price of 500 gives steps of 25 and
    // 0.5.
    const auto base = static_cast<float>(buildPrice_);
    return VfUtil::GetRoundValue(VfUtil::GetLevelValue(base, base / 20, base / 1000, CountBuildings(id_) + 1));
}

void ChipModel::PushStock(int32_t number, int32_t level, int64_t date, std::string name, bool take) {
    stocks_.push_back({number, level, date != 0 ? date : library::TimeUtil::GetTimeMillis(), std::move(name)});
    // Stock carried over stops here, so acquired_ and the state stay as they were.
    if (take) return;
    acquired_ = true;
    ChangeState(STATE_FINDED);
}

std::optional<ChipModel::Stock> ChipModel::PopStock() {
    if (stocks_.empty()) return std::nullopt;
    Stock oldest = std::move(stocks_.front());
    stocks_.erase(stocks_.begin());
    return oldest;
}

// −1 even if removed buildings with levels wait in stocks_, as the model itself is not built from
// stock.
int32_t ChipModel::GetStockNum() const { return IsStock() ? static_cast<int32_t>(stocks_.size()) : -1; }
int32_t ChipModel::GetTotalStockNum() const { return IsStock() ? GetStockNum() + CountBuildings(id_) : -1; }

void ChipModel::SetSaleNum(int32_t num, bool notice) {
    // Announced only while sales_ is false. Any call sets it, also one with 0 or without notice,
    // so a later call stays silent.
    if (notice && num > 0 && !sales_ && AppData::GetInstance().Check(SaveData::FLAG_SHOP)) {
        AnnounceRow("『<co=60,100,200><0></co>』が新発売!!", name_, Character::ID_ADVISOR);
    }
    saleNum_ = std::max(num, 0);
    sales_ = true;
}

// --- Items ------------------------------------------------------------------------------------------------------

ItemUseEffects ChipModel::GetItemUseEffect(const ItemData& item, std::vector<ItemGain>* values) const {
    if (values) values->clear();
    const IntTable* effects = nullptr;
    const ItemEffectData* const row = ItemEffectData::GetEffect(id_, item, effects);
    if (!effects) return ItemUseEffects::None;

    int32_t gained = 0, full = 0;
    // The first entry of the table is not an effect and is skipped, so the table must not be
    // empty.
    for (const IntList& effect : std::span(*effects).subspan(1)) {
        const int32_t power = At(row->power_, At(effect, 0));
        int32_t value = power * GetEffectPercent(At(effect, 1)) / 100;
        if (Check(FLAG_INN)) value /= 2;
        // Each earlier use halves the value, rounded down, so repeated use ends at 0 and the loop
        // can stop early.
        for (int32_t uses = GetItemUseNum(item); uses > 0 && value > 0; --uses) value /= 2;
        if (values) values->push_back({effect[0], value, power});
        gained += value;
        full += power;
    }
    if (gained <= 0) return ItemUseEffects::None;
    return gained > full ? ItemUseEffects::Great : gained > full / 2 ? ItemUseEffects::Good : ItemUseEffects::Weak;
}

int32_t ChipModel::GetItemUseNum(const ItemData& item) const { return itemUseNum_.GetTimes(item.id_); }
void ChipModel::AddItemUseNum(const ItemData& item, int32_t add) { itemUseNum_.Add(item.id_, add); }

}  // namespace game
