#include "tests/play/robot/chronicle.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

#include "framework/script/script_engine.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/specialty_town_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace robot {

using game::AppData;
using game::Building;
using game::Character;
using game::ChipModel;
using game::CompetitionData;
using game::EventData;
using game::GameCalender;
using game::GyojiData;
using game::HotelTime;
using game::Human;
using game::ItemData;
using game::JobData;
using game::MonsterData;
using game::QuestData;
using game::RunningGame;
namespace S = game::S;
using game::SCREEN_TYPES;
using game::SpecialtyTownData;
using game::SubForm;
using game::Town;
using game::VehicleData;

namespace {

template <class T>
int32_t CountFound() {
    return static_cast<int32_t>(T::Select([](const T& row) { return row.state_ != T::STATE_UNFINDED; }).size());
}

// Of which the player is told when he meets the first.
int32_t CountKnownThings() {
    constexpr int32_t FIRST_SALE = 320;  // event; the goods themselves are counted
    const auto goods = ItemData::Select([](const ItemData& item) { return item.sales_; }).size();
    const auto scenes =
        EventData::Select([](const EventData& event) {
            return event.executed_ && event.id_ < FIRST_SALE && !framework::ScriptData::CheckEmpty(event.termsScript_);
        }).size();
    return static_cast<int32_t>(goods + scenes) + CountFound<ChipModel>() + CountFound<Character>() +
           CountFound<QuestData>() + CountFound<CompetitionData>() + CountFound<GyojiData>() +
           CountFound<VehicleData>() + CountFound<JobData>() + CountFound<SpecialtyTownData>();
}

template <class T, class Test>
std::string ListRows(const char* title, Test is_unreached) {
    std::string line = std::string(title) + ":";
    for (const T* row : T::Select(is_unreached)) line += " " + std::to_string(row->id_);
    return line + "\n";
}

template <class T>
std::string ListUnfound(const char* title) {
    return ListRows<T>(title, [](const T& row) { return row.state_ == T::STATE_UNFINDED; });
}

}  // namespace

// One of each kind of building that is missing, and the other things as they stand in their lists.
int64_t Chronicle::PriceOffers() {
    const AppData& app = RunningGame::App();
    const bool has_grown = app.town_->developPoints_ >= app.town_->GetTownHallLevelUpDevelop();
    int64_t price = has_grown ? std::max(app.town_->GetTownHallLevelUpCost(), 0) : 0;
    for (const ChipModel* model : ChipModel::visitBuilds_) {
        if (model->IsBuildPossible() && app.Map().BuildingsOf(model->id_).empty()) price += model->GetBuildPrice();
    }
    for (const Building* building : app.Map().AllBuildings()) {
        if (building->CanUpgrade() && !building->IsWorking()) price += std::max(building->GetUpgradeCost(), 0);
    }
    for (const QuestData* quest : QuestData::data()) {
        if (quest->state_ == QuestData::STATE_FINDED) price += quest->GetCost();
    }
    for (const ItemData* item : ItemData::data()) {
        if (item->saleShop_ != ItemData::SHOP_MEDAL) price += int64_t{std::max(item->saleNum_, 0)} * item->GetPrice();
    }
    return price;
}

std::string Chronicle::GetHeading() {
    return "   to   money  offers visits prizes upkeep wisdom guests people kinds level develop hall exams stars new quiet   raids land";
}

std::optional<std::string> Chronicle::Watch() {
    if (const auto* const screen = dynamic_cast<const SubForm*>(RunningGame::Top()))
        screens_.insert(screen->type_.Value());
    const AppData& app = RunningGame::App();
    if (!app.FindMap() || !RunningGame::Play().IsAlive()) return std::nullopt;
    wisdom_ += std::max<int64_t>(S::Point - std::exchange(last_wisdom_, S::Point.Value()), 0);

    const auto month = static_cast<int32_t>(HotelTime::Time() / GameCalender::TIME_MONTH);
    const auto last = std::exchange(reports_, app.recordReports_)[AppData::REPORTTERM_MONTH];
    if (std::exchange(month_, month) != month - 1) return std::nullopt;

    const auto& income = last[AppData::REPORTTYPE_IN];
    visits_ += income[AppData::REPORT_FACILITY];
    prizes_ +=
        std::accumulate(income.begin(), income.begin() + AppData::REPORT_CUSTOMER, -income[AppData::REPORT_FACILITY]);
    upkeep_ += app.GetTotalUpkeep();
    guests_ += std::ranges::count(app.World().GetObjects<Human>(), Human::TYPE_TRAVELLER, &Human::type_);
    ++months_;
    const int32_t known = CountKnownThings();
    news_ += std::max(known - known_, 0);
    quiet_months_ = std::exchange(known_, known) < known ? 0 : quiet_months_ + 1;
    longest_quiet_ = std::max(longest_quiet_, quiet_months_);
    return month % 6 == 3 ? std::optional(CloseHalfYear()) : std::nullopt;
}

std::string Chronicle::CloseHalfYear() {
    const AppData& app = RunningGame::App();
    int32_t kinds = 0, levels = 0;
    for (const ChipModel* model : ChipModel::visitBuilds_) {
        int32_t level = 0;
        for (const Building* building : app.Map().BuildingsOf(model->id_)) level = std::max(level, building->level_);
        kinds += level > 0;
        levels += level;
    }
    const GameCalender last_month(HotelTime::Time() - GameCalender::TIME_MONTH);
    char line[200];
    std::snprintf(line, sizeof line,
                  "%2d/%-2d %7ld %7ld %6ld %6ld %6ld %6ld %6.1f %6d %5d %5.1f %7d %4d %5d %5.1f %3d %5d %3d/%-3d %4d",
                  last_month.Year(), last_month.Month(), S::Money.Value(), PriceOffers(), visits_ / months_,
                  prizes_ / months_, upkeep_ / months_, wisdom_, static_cast<double>(guests_) / months_,
                  app.GetResidentsNum(), kinds, levels / std::max(1.0, static_cast<double>(kinds)),
                  app.town_->developPoints_, app.town_->GetTownHallLevel(), app.town_->GetExamPoints().totalPoints,
                  library::At(Town::RANKING_RANK_PARAM, std::max(S::GreatestRank.Value(), 0))[Town::RANKP_STAR] / 2.0,
                  news_, longest_quiet_, S::BattleWins.Value(), S::BattleCount.Value(), S::DevelopCount.Value());
    visits_ = prizes_ = upkeep_ = wisdom_ = guests_ = months_ = news_ = 0;
    longest_quiet_ = quiet_months_;
    return line;
}

std::string Chronicle::ListUnreached() const {
    std::string screens = "screens:";
    for (int32_t type = 0; type < SCREEN_TYPES; ++type) {
        if (!screens_.contains(type)) screens += " " + std::to_string(type);
    }
    std::string exams = "points that the exams lack:";
    for (const int32_t points : RunningGame::App().town_->GetExamPoints().examPoints)
        exams += " " + std::to_string(Town::EXAM_POINT_MAX - points);
    return exams + "\n" + screens + "\n" +
           ListRows<EventData>("events", [](const EventData& event) { return !event.executed_; }) +
           ListRows<QuestData>("requests", [](const QuestData& quest) { return quest.completeCount_ == 0; }) +
           ListRows<ChipModel>("models",
                               [](const ChipModel& model) { return model.IsBuildEnable() && !model.builded_; }) +
           ListRows<ItemData>(
               "goods",
               [](const ItemData& item) { return !item.acquired_ && item.state_ != ItemData::STATE_COMPLETE; }) +
           ListUnfound<JobData>("jobs") +
           ListRows<Character>("people",
                               [](const Character& chara) {
                                   return chara.Check(Character::FLAG_RESIDENTS | Character::FLAG_TRAVELLER) &&
                                          chara.state_ == Character::STATE_UNFINDED;
                               }) +
           ListRows<MonsterData>("spirits",
                                 [](const MonsterData& monster) {
                                     return monster.type_ == MonsterData::Types::Shikigami &&
                                            monster.state_ != MonsterData::STATE_OPEN;
                                 }) +
           ListUnfound<GyojiData>("rites") + ListUnfound<VehicleData>("mounts") +
           ListRows<CompetitionData>(
               "contests",
               [](const CompetitionData& contest) { return contest.highRank_ != 1 && contest.level_ == 1; }) +
           ListRows<SpecialtyTownData>("streets", [](const SpecialtyTownData& street) { return !street.appeard_; });
}

}  // namespace robot
