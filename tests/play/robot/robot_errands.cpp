// The robot's chores in the menus. Each first looks whether there is anything to do.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "tests/play/robot/robot.h"

namespace robot {

using game::AppData;
using game::Building;
using game::Character;
using game::ChipModel;
using game::CompetitionData;
using game::GameCalender;
using game::HotelTime;
using game::ItemData;
using game::ItemProductData;
using game::JobData;
using game::MonsterData;
using game::QuestData;
using game::RunningGame;
namespace S = game::S;
using game::SaveData;
using game::ScreenType;
using game::Town;

namespace {

constexpr int32_t CATEGORY_AMULET = 4;
constexpr int32_t FAIR_CHANCE = 60;  // per cent, of a job's trial

// The row that passes the test with the lowest key. Null: none does.
template <class Rows, class Test, class Key>
auto* FindBest(const Rows& rows, Test test, Key key) {
    // The rows are ranges of pointers; stripping the reference and the pointer gives the row type,
    // so the result can start as null and stay const for const lists.
    std::remove_pointer_t<std::remove_cvref_t<decltype(*rows.begin())>>* best = nullptr;
    for (auto* row : rows) {
        // The comparison is strict, so among equal keys the first row in list order wins. Callers
        // pass pairs where a second value has to settle a tie, and negate a value when the largest
        // is wanted.
        if (test(*row) && (!best || key(*row) < key(*best))) best = row;
    }
    return best;
}

AppData& App() { return RunningGame::App(); }

bool HasFreeScholar() { return App().GetResearchNum() < App().GetResearchMax(); }

// Counts the people with migLetter_ set who are still in the unfinded state; with none left a
// letter has nobody to bring.
bool IsAnybodyLeftToWrite() {
    return !Character::Select([](const Character& chara) {
                return chara.migLetter_ && chara.state_ == Character::STATE_UNFINDED;
            }).empty();
}

bool IsAnyRiteKnown() {
    return std::ranges::any_of(game::GyojiData::data(),
                               [](const auto* rite) { return rite->state_ == game::GyojiData::STATE_FINDED; });
}

bool IsAnyShikigamiMissing() {
    return std::ranges::any_of(MonsterData::GetList(MonsterData::Types::Shikigami), [](const MonsterData* shikigami) {
        // Shikigamis with an id up to ID_ARCHER are left out of the question, so only the later
        // ones give a reason to use an item.
        return shikigami->id_ > MonsterData::ID_ARCHER && shikigami->state_ != MonsterData::STATE_OPEN;
    });
}

bool IsOfUseNow(const ItemData& item) {
    // One letter at a time: while S::UsingLetter holds something other than -1, a second one is
    // neither used nor bought.
    if (item.id_ == ItemData::ID_LETTER) return IsAnybodyLeftToWrite() && S::UsingLetter == -1;
    if (item.id_ == ItemData::ID_SHIKIFUDA) return IsAnyShikigamiMissing();
    // Amulets are laid on roads by PostAmulet and land tickets are judged by the town plan, so
    // both are refused here. Shop asks this too, which means that it does not buy amulets.
    return item.id_ != ItemData::ID_LAND_TICKET && item.category_ != CATEGORY_AMULET;
}

bool MayTake(const Character& chara, const JobData& job) {
    // A changeTermJob_ of -1 means that no earlier job is asked for. It has to be tested first,
    // since it is no index into jobRank_.
    const bool has_terms =
        job.changeTermJob_ == -1 || library::At(chara.jobRank_, job.changeTermJob_) == Character::JobRanks::Master;
    // One standing building of one suitable kind is enough. A job that lists no workshops is
    // refused, as any_of is false for an empty list.
    const bool has_workshop =
        std::ranges::any_of(job.workshops_, [](int32_t id) { return !RunningGame::Map().BuildingsOf(id).empty(); });
    return job.state_ == JobData::STATE_FINDED && job.id_ != chara.job_ && has_terms && has_workshop;
}

}  // namespace

bool Robot::IsHallFree() {
    const Building* const hall = App().GetTownHall();
    // The hall may not exist yet, hence the null test ahead of the calls. UpgradeHall and
    // CanSpareWisdom both build on this answer.
    return hall && !hall->IsWorking() && !hall->IsBroken() && App().Check(SaveData::FLAG_QUEST);
}

void Robot::OpenHall(std::string_view entry, ScreenType screen) {
    // First the hall's own screen, then the entry in it. The caller may go on choosing at once,
    // because Reach comes last.
    OpenMenu({"政務殿"}, ScreenType::TYPE_TOWN_HALL);
    hands_.Choose(entry);
    Reach(screen);
}

// --- The laboratory and the shop ----------------------------------------------------------------------------

void Robot::Research() {
    // Of the plans not yet begun, the one that needs the fewest points.
    const ItemData* const plan = FindBest(
        ItemData::researchItems_, [](const ItemData& item) { return item.state_ == ItemData::STATE_FINDED; },
        [](const ItemData& item) { return item.researchPoint_; });
    // Set before the checks below, so that a plan that is still too dear makes CanSpareWisdom hold
    // points back for it. Zero when there is no plan releases them again.
    wisdom_wanted_ = plan ? plan->researchPoint_ : 0;
    if (!plan || !HasFreeScholar() || !App().CheckPoint(plan->researchPoint_) || !CanSpend(plan->researchCost_)) return;
    OpenMenu({"研究"}, ScreenType::TYPE_LABORATORY);
    hands_.Choose(plan->name_);
    Agree();
}

// The best of each kind counts in the exams. A purse that is full is held up by the scholars: they take the dearest.
void Robot::Renovate() {
    const auto buildings = RunningGame::Map().AllBuildings();
    // Has to match what the laboratory lists, since the row number below is counted with it.
    // Buildings being upgraded cannot be chosen but still take up a row.
    const auto is_listed = [](const Building& b) {
        return b.ModelId() != ChipModel::ID_TOWN_HALL && (b.CanUpgrade() || b.IsUpgrading());
    };
    // FindBest takes the lowest key, so the sign turns the order round. With costs of 500 and 2000
    // a wealthy robot compares -500 with -2000 and takes the one for 2000; otherwise it takes the
    // one for 500.
    const int32_t order = IsWealthy() ? -1 : 1;
    const Building* const building = FindBest(
        buildings,
        [&](const Building& b) {
            // Half of what is being saved for has to remain after the upgrade: a cost of 1000 with
            // 600 in saving_for_ needs 1300 to spend.
            return is_listed(b) && !b.IsWorking() && CanSpend(b.GetUpgradeCost() + saving_for_ / 2);
        },
        [&](const Building& b) { return order * b.GetUpgradeCost(); });
    if (!building || !HasFreeScholar()) return;

    OpenMenu({"研究"}, ScreenType::TYPE_LABORATORY);
    // Buildings are chosen by row and not by name, as several may share one. The list has the
    // items first, both those waiting and those in research, and then the buildings.
    auto row = std::ranges::count_if(ItemData::researchItems_, [](const ItemData* item) {
        return item->state_ == ItemData::STATE_FINDED || item->state_ == ItemData::STATE_RESEARCH;
    });
    // Adds the listed buildings that stand before the chosen one. With three items and two such
    // buildings the row is 5, because rows count from 0.
    row += std::count_if(buildings.begin(), std::ranges::find(buildings, building),
                         [&](const Building* b) { return is_listed(*b); });
    hands_.ChooseRow(static_cast<int32_t>(row));
    Agree();
}

void Robot::Shop() {
    // How many times its price the robot wants to have before it buys.
    const auto get_thrift = [&](const ItemData& item) -> int64_t {
        // A land ticket is bought at its bare price when room is lacking and otherwise only with
        // three times the price at hand. Everything else asks for twice the price.
        return item.id_ != ItemData::ID_LAND_TICKET ? 2 : lacks_room_ ? 1 : 3;
    };
    const auto is_wanted = [&](const ItemData& item) {
        // A ticket is needed only if the plan knows an area that can be opened; other items go by
        // the same test as UseItems.
        const bool is_needed =
            item.id_ == ItemData::ID_LAND_TICKET ? plan_->FindLandToOpen() != nullptr : IsOfUseNow(item);
        const ChipModel* const kit = item.relativeModel_;
        // Nothing is bought while an earlier one lies unused, be it the item itself or the
        // building that it stands for.
        const bool waits = item.GetStock() > 0 || (kit && !kit->stocks_.empty() && kit->IsBuildPossible());
        // Lack of room goes before saving, so the ticket may then use up the savings.
        const int64_t saved = item.id_ == ItemData::ID_LAND_TICKET && lacks_room_ ? 0 : saving_for_;
        // For example, an ordinary item at 1000 with 500 in saving_for_ needs 1000 * 2 + 500 =
        // 2500 to spend. What is sold for medals is passed over, as the test is about money.
        return item.saleNum_ > 0 && item.saleShop_ != ItemData::SHOP_MEDAL && is_needed && !waits &&
               CanSpend(item.GetPrice() * get_thrift(item) + saved);
    };
    if (!App().Check(SaveData::FLAG_SHOP)) return;
    // The thrift is compared first: an urgent land ticket (1) goes before ordinary items (2), and
    // a ticket without urgency (3) comes last. Within one thrift the least bought item wins, which
    // brings variety.
    const ItemData* const item = FindBest(ItemData::data(), is_wanted,
                                          [&](const ItemData& one) { return std::pair(get_thrift(one), one.buyNum_); });
    if (!item) return;
    OpenMenu({"買物"}, ScreenType::TYPE_SHOP);
    hands_.Choose(item->name_);
    AgreeIfAsked();
}

// --- Items --------------------------------------------------------------------------------------------------

void Robot::UseItems() {
    for (ItemData* item : ItemData::data()) {
        // The same test that Shop makes before buying, so an item that has lost its use stays in
        // stock without blocking those after it.
        if (item->stock_ < 1 || !IsOfUseNow(*item)) continue;
        const bool suits_both = item->Check(ItemData::FLAG_USE_FACILITY) && item->Check(ItemData::FLAG_USE_RESIDENTS);
        // Each of these branches returns, so one call uses at most one item. An item with none of
        // the three flags is passed over.
        if (item->Check(ItemData::FLAG_USE)) return UseDirectly(*item);
        // An item that suits both is left to Chance(65); if that fails, the next line gives it to
        // a resident.
        if (item->Check(ItemData::FLAG_USE_FACILITY) && (!suits_both || Chance(65))) return UseOnBuilding(*item);
        if (item->Check(ItemData::FLAG_USE_RESIDENTS)) return UseOnResident(*item);
    }
}

void Robot::TakeItem(const ItemData& item, bool for_resident) {
    OpenBySoftKey("アイテム", ScreenType::TYPE_ITEMLIST);
    // Has to come before the name is looked for, as the items for residents are one step to the
    // right.
    if (for_resident) hands_.Key("right");
    hands_.Choose(item.name_);
}

void Robot::UseDirectly(const ItemData& item) {
    TakeItem(item, false);
    // Among the items used directly, the letter is the one that is followed by a question.
    if (item.id_ == ItemData::ID_LETTER) Agree();
}

void Robot::UseOnBuilding(const ItemData& item) {
    // Kinds of which none stands in the town are left out. The effect is negated so that the
    // strongest comes first, and the least treated kind wins a tie: (-5, 2) goes before (-5, 3),
    // and both before (-4, 0).
    const ChipModel* const model = FindBest(
        ChipModel::visitBuilds_, [](const ChipModel& one) { return !RunningGame::Map().BuildingsOf(one.id_).empty(); },
        [&](const ChipModel& one) {
            return std::pair(-static_cast<int32_t>(one.GetItemUseEffect(item)), one.GetItemUseNum(item));
        });
    // Decided before the item list is opened, so that the robot does not end up there with nothing
    // to choose. UseOnResident keeps the same order.
    if (!model) return;
    TakeItem(item, false);
    Reach(ScreenType::TYPE_USEITEM_BUILD_SELECT);
    hands_.Choose(model->name_);
    AgreeIfAsked();
    Reach(ScreenType::TYPE_USE_ITEM_EFFECT);
}

// The first settlers are made the town's champions. Somebody whose name stands in a notice has to wait: the robot could
// take that for his row in the list.
void Robot::UseOnResident(const ItemData& item) {
    // The count is halved as a whole number, so uses 0 and 1 weigh the same and a resident gets
    // two before the next has his turn. After two, number 1 has (1, 1) and number 2 with (0, 2)
    // goes first.
    const Character* const resident = FindBest(
        App().GetResidentsList(), [this](const Character& one) { return !hands_.Sees(one.name_); },
        [&](const Character& one) { return std::pair(one.GetItemUseNum(item) / 2, one.residentsNo_); });
    if (!resident) return;
    TakeItem(item, true);
    Reach(ScreenType::TYPE_USEITEM_CHARA_SELECT);
    hands_.Choose(resident->name_);
    AgreeIfAsked();
    Reach(ScreenType::TYPE_USE_ITEM_EFFECT);
}

// --- The hall -----------------------------------------------------------------------------------------------

bool Robot::IsReadyFor(const QuestData& quest) {
    // TakeRequests sets the pause when it tries a request, and each further try makes it a month
    // longer: the third is followed by three months.
    if (quest.state_ != QuestData::STATE_FINDED || HotelTime::Time() < pauses_[quest.GetName()]) return false;
    // Investments have their own limit and are decided before the test for a running challenge, so
    // they can go on beside one. Their cost is not held back by saving_for_.
    if (quest.type_ == QuestData::Types::Invest)
        return App().GetInvestNum() < App().GetInvestMax() && CanSpend(quest.GetCost());
    // For all other types one challenge at a time.
    if (S::ChallengeQuest != -1) return false;
    if (quest.type_ == QuestData::Types::Battle) return !App().DoCheckBattleMode(&quest, nullptr);
    // The inn is needed because TakeRequests points at the last one in the list, and back() on an
    // empty list would be undefined.
    return !RunningGame::Map().GetInnList().empty() && CanSpend(quest.GetCost() + saving_for_);
}

void Robot::TakeRequests() {
    if (!App().Check(SaveData::FLAG_QUEST)) return;
    // False sorts before true, so an important request for 5000 goes before an ordinary one for
    // 100. Among equals the cheapest is taken.
    const QuestData* const quest = FindBest(
        QuestData::data(), [&](const QuestData& one) { return IsReadyFor(one); },
        [](const QuestData& one) { return std::pair(!one.Check(QuestData::FLAG_IMPORTANT), one.GetCost()); });
    if (!quest) return;
    OpenHall("要望書", ScreenType::TYPE_QUEST_LIST);
    hands_.Choose(quest->GetName());
    Reach(ScreenType::TYPE_QUEST);
    hands_.Wait(4);
    hands_.Decide();
    // What has failed is given time.
    pauses_[quest->GetName()] = HotelTime::Time() + ++attempts_[quest->id_] * GameCalender::TIME_MONTH;

    // What follows the decision depends on the type: an inn has to be pointed at, a question
    // answered, or a battle waited for.
    if (quest->type_ == QuestData::Types::Invite) {
        while (!RunningGame::IsPlayOnTop()) ReadAway();
        hands_.PointAt(RunningGame::Map().GetInnList().back()->RightBottom());
        hands_.Decide();
    } else if (quest->type_ == QuestData::Types::Invest) {
        Agree();
    } else {
        // Talk and questions alternate before the battle, so each round looks at what is on top.
        // The limit of 100 ends the loop if no battle comes.
        for (int32_t i = 0; i < 100 && !App().IsBattleScene(); ++i)
            game::SubForm::IsOnTop(ScreenType::TYPE_DIALOG) ? Agree() : hands_.Decide();
    }
    // Whatever the type, a request that was taken up must have left this state; otherwise the run
    // is reported as failed.
    if (quest->state_ == QuestData::STATE_FINDED) hands_.Fail("could not begin " + quest->GetName());
}

void Robot::UpgradeHall() {
    const Town& town = *App().town_;
    const auto& shikigamis = MonsterData::GetList(MonsterData::Types::Shikigami);
    // Kept in a member because CanSpareWisdom refuses points while an upgrade is due. A cost of -1
    // means that there is no further level, so it must not reach CanSpend.
    hall_is_due_ = IsHallFree() && town.GetTownHallLevelUpCost() != -1 &&
                   town.developPoints_ >= town.GetTownHallLevelUpDevelop() && CanSpend(town.GetTownHallLevelUpCost());
    // Products and training under way hold the upgrade up. The hall stays due meanwhile, so no new
    // ones are begun and those under way can run out.
    if (!hall_is_due_ || App().GetProductItemNum() > 0 || std::ranges::any_of(shikigamis, &MonsterData::update_))
        return;
    OpenHall("アップグレード", ScreenType::TYPE_TOWN_HALL_UPGRADE);
    hands_.Wait(4);
    hands_.Decide();
    Agree();
}

bool Robot::CanSpareWisdom(int32_t points) const {
    // Keeps half of what the next research needs: for 300 points with 400 wanted there must be
    // 500. As hall_is_due_ is read here, UpgradeHall has to run first for an up-to-date answer.
    return IsHallFree() && !hall_is_due_ && App().CheckPoint(points + wisdom_wanted_ / 2);
}

void Robot::MakeItems() {
    if (!App().Check(SaveData::FLAG_ITEM_PRODUCT) || App().GetProductItemNum() >= ItemProductData::PRODUCT_MAX) return;
    const auto is_wanted = [&](const ItemProductData& product) {
        // May be null for a product without an item; it then does not count as an amulet.
        const ItemData* const item = product.relativeItem_;
        const bool is_amulet = item && item->category_ == CATEGORY_AMULET;
        // A saleNum_ other than 0 will do here, also a negative one. Twice the cost and 200 more
        // must be to spare: a product for 150 asks for 500 points.
        return product.state_ == ItemProductData::STATE_FINDED && product.saleNum_ != 0 &&
               !(is_amulet && item->GetStock() > 0) && CanSpareWisdom(2 * product.GetProductCost() + 200);
    };
    // The least made product first, so the robot goes through all that it can afford in turn.
    const ItemProductData* const product =
        FindBest(ItemProductData::data(), is_wanted, [](const ItemProductData& one) { return one.buyNum_; });
    if (!product) return;
    OpenHall("アイテム作成", ScreenType::TYPE_TOWN_HALL_PRODUCT);
    hands_.Choose(product->GetName());
    Agree();
}

// --- Curiosity ----------------------------------------------------------------------------------------------

// A page of the menu each month.
void Robot::LookAround() {
    struct Page {
        std::string_view menu, entry;
        ScreenType screen;
    };
    static constexpr Page PAGES[] = {{"情報", "都の情報", ScreenType::TYPE_HOTEL_INFO},
                                     {"情報", "旅人達", ScreenType::TYPE_TRAVELLER_LIST},
                                     {"情報", "施設一覧", ScreenType::TYPE_FACILITY_GROUP_LIST},
                                     {"情報", "小路図鑑", ScreenType::TYPE_SPECIALTY_DICTONARY},
                                     {"ｼｽﾃﾑ", "遊び方", ScreenType::TYPE_MANUAL},
                                     {"情報", "行事図鑑", ScreenType::TYPE_GYOJI_DICTIONARY},
                                     {"運営", "持ち物", ScreenType::TYPE_STOCK},
                                     {"情報", "乗り物一覧", ScreenType::TYPE_VEHICLE_LIST},
                                     {"ｼｽﾃﾑ", "設定変更", ScreenType::TYPE_CONFIG}};
    // Set before anything can go wrong, so a page that has nothing to show also uses up its month.
    pauses_["look"] = HotelTime::Time() + GameCalender::TIME_MONTH;
    // The counter runs on past the table and the remainder brings it back: after the nine pages, 9
    // % 9 gives the first again.
    const Page& page = PAGES[pages_read_++ % std::size(PAGES)];
    OpenMenu({page.menu}, ScreenType::TYPE_MAIN_MENU);
    hands_.Wait(4);
    const bool is_empty = page.screen == ScreenType::TYPE_GYOJI_DICTIONARY && !IsAnyRiteKnown();
    if (is_empty || !hands_.Sees(page.entry)) return;  // there is none to show yet
    hands_.Tap(page.entry);
    Reach(page.screen);
    // The settings are looked at without a press, since there it would fall on a setting and could
    // change the rest of the run.
    if (page.screen != ScreenType::TYPE_CONFIG) hands_.Decide();  // its first entry
    hands_.Wait(4);
}

// --- Residents ----------------------------------------------------------------------------------------------

// Somebody who has mastered his work tries the best paid one that he has a fair chance at.
void Robot::ChangeJobs() {
    if (!App().Check(SaveData::FLAG_JOBCHANGE)) return;
    for (const Character* resident : App().GetResidentsList()) {
        // The test for -1 must stay first, because the job is then used as an index into the
        // ranks.
        if (resident->job_ == -1 || library::At(resident->jobRank_, resident->job_) != Character::JobRanks::Master)
            continue;
        if (hands_.Sees(resident->name_)) continue;  // in a notice, as above
        // For a job that costs 1000 to change to, with 600 in saving_for_, the robot needs 2 *
        // 1000 + 300 = 2300. The wage has to be strictly higher, so nobody moves between equally
        // paid jobs.
        const auto is_better = [&](const JobData& job) {
            return MayTake(*resident, job) && job.wage_ > resident->GetJob()->wage_ &&
                   resident->GetJobChangeRatio(job) >= FAIR_CHANCE && CanSpend(2 * job.changeCost_ + saving_for_ / 2);
        };
        // Negated, so that the highest wage has the lowest key.
        const JobData* const job = FindBest(JobData::data(), is_better, [](const JobData& one) { return -one.wage_; });
        if (!job) continue;
        OpenMenu({"運営", "住民表"}, ScreenType::TYPE_RESIDENTS_LIST);
        hands_.Choose(resident->name_);
        Reach(ScreenType::TYPE_CHARA_INFO);
        hands_.Choose("転職する");
        Reach(ScreenType::TYPE_JOBCHANGE_LIST);
        // The screen lists the found jobs in the order of the data, so the position here is the
        // row to choose. The job is sure to be among them, as MayTake asks for the same state.
        const std::vector<JobData*> known =
            JobData::Select([](const JobData& one) { return one.state_ == JobData::STATE_FINDED; });
        hands_.ChooseRow(static_cast<int32_t>(std::ranges::find(known, job) - known.begin()));
        Reach(ScreenType::TYPE_JOBCHANGE_CONFIRM);
        Agree();
        // One change per call; the remaining residents are looked at next time.
        return Reach(ScreenType::TYPE_JOBCHANGE_CHALLENGE);
    }
}

// The list of members has the most able first. Nobody leaves while houses are in ruins: their owners have to mend them.
void Robot::EnterContest() {
    const auto is_under_way = [](const CompetitionData& one) { return one.state_ == CompetitionData::STATE_READY; };
    if (!App().Check(SaveData::FLAG_COMPETITION) || S::CompetitionWait > 0 ||
        !CompetitionData::Select(is_under_way).empty() || App().DoCheckBattleMode(nullptr, nullptr))
        return;
    const auto is_open = [](const CompetitionData& one) {
        // Three residents more than the team must live in the town: a team of five needs eight.
        return one.state_ == CompetitionData::STATE_FINDED && App().GetResidentsNum() >= one.GetMemberMax() + 3;
    };
    const CompetitionData* const contest = FindBest(CompetitionData::data(), is_open, [](const CompetitionData& one) {
        // The contest entered least often goes first, and among those the one that is weakest at
        // its present level.
        return std::pair(one.entryCount_, one.GetPower(one.level_));
    });
    if (!contest) return;
    OpenMenu({"運営", "大会参加"}, ScreenType::TYPE_COMPETITION_SELECT);
    // Turns the pages until the name shows, with a limit so that the loop ends in any case.
    for (int32_t page = 0; page < 20 && !hands_.Sees(contest->GetName()); ++page) hands_.Key("right");
    hands_.Decide();
    Reach(ScreenType::TYPE_COMPETITION_MEMBER);
    // Goes down from the first row, so the most able are picked, until the button to set out
    // appears. The size of the team need not be known here.
    for (int32_t row = 0; !hands_.Sees("出発する"); ++row) hands_.ChooseRow(row);
    hands_.Tap("出発する");
}

}  // namespace robot
