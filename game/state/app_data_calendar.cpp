// The clock, and in which order the rules follow it.
#include <algorithm>

#include "game/battle/challenge_battle.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/timer.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/io/log.h"
#include "library/media/seb.h"
#include "library/media/text_layout.h"
#include "library/types/numbers.h"

namespace game {

namespace {

constexpr int32_t LAST_WEEK = 4;
constexpr int32_t DELIVERY_WEEK = 2;
constexpr int32_t AUTOSAVE_HOUR = 5;
constexpr int32_t RENT_MONTH = 4, LAND_RANKING_MONTH = 10;
constexpr int32_t ENDING_MONTH = 3, ENDING_HOUR = 23;
constexpr int32_t TOWN_HALL_TALK_MONTH = 7;  // of the first year, if nobody may move in by then

// Takes one off a wait that is running. True: that was the last.
template <class Slot>
bool CountDown(const Slot& wait) {
    // A wait of 2 gives false, then true as it reaches 0, and false from then on, so what hangs on
    // it happens once. The slot comes by const reference, and its -- still has to change the
    // stored number.
    return wait > 0 && --wait == 0;
}

// The season's resources have to be in place before the pictures are prepared and the town is
// drawn again.
void ChangeSeason(AppData& apdat) {
    apdat.LoadSeasonResource();
    Resource::PreparePictures();
    screens::RedrawTown();
    GameMap& map = apdat.Map();
    map.BeginLandValue();  // flowers and trees are worth more in their season
    map.UpdateLandValue();
    map.EndLandValue(/*ignoreDown=*/true);
}

// --- Each week --------------------------------------------------------------------------------------------------

void RankLand(AppData& apdat) {
    Building* const best = Town::FindBestLand([](const Building& b) { return b.Check(ChipModel::FLAG_VISIT); });
    if (!best) return;
    apdat.ExecRepeatingEvent(EventData::ID_LAND_RANKING_PUBLISH, best->Model()->name_);
    screens::ShowLandRanking(*best);
}

// While there are land tickets to be won: after 16 weeks, then after 32, and then after every 48.
void RemindOfCombatTraining(AppData& apdat) {
    constexpr int32_t OFF = -1, WEEKS = 16, LONGEST = 3;
    // Without this return the count below would turn −1 into 0 and switch the reminders on.
    if (S::CombatRemindWait == OFF) return;
    ++S::CombatRemindWait;
    // Weeks are counted even while no ticket is left to win; only the reminder is held back.
    if (S::CombatLevel > ChallengeBattle::LAND_TICKET.back()) return;
    if (S::CombatRemindWait < WEEKS * std::min(S::CombatRemindCount + 1, LONGEST)) return;
    S::CombatRemindWait = 0;
    ++S::CombatRemindCount;
    apdat.ExecEvent(EventData::ID_COMBAT_REMIND);
}

// Runs in the first tick of a week, so each test for a month's last week holds once a year.
void BeginWeek(AppData& apdat, const GameCalender& now) {
    if (now.Week() == LAST_WEEK && now.Month() == LAND_RANKING_MONTH) RankLand(apdat);
    if (now.Week() == LAST_WEEK && now.Month() == AppData::REVIEW_MONTH) {
        apdat.ExecRepeatingEvent(EventData::ID_YEAR_EVALUATION);
    }
    // This stays true in later weeks too; TryExecEvent keeps the event from running twice.
    if (S::ImmigrantStop == 1 && apdat.CheckOverTime(1, TOWN_HALL_TALK_MONTH)) {
        apdat.TryExecEvent(EventData::ID_PALACE_INTRO);
    }
    RemindOfCombatTraining(apdat);
}

// --- Each month and year ----------------------------------------------------------------------------------------

void BeginMonth(AppData& apdat, const GameCalender& now) {
    // Emptied before PayUpkeep runs later in the same tick, so what that books belongs to the new
    // month.
    apdat.recordReports_[AppData::REPORTTERM_MONTH] = {};
    if (now.Month() == RENT_MONTH) {
        apdat.ExecEvent(EventData::ID_RENT_INCOME1);
        screens::ShowRentIncome();
    }
    if (CountDown(S::CombatWait)) {
        apdat.challengeBattle_.reset();
        apdat.Announce(Macro::LT("<co=60,100,200>戦闘演習</co>が実施可能になりました"));
        S::CombatNew = 1;
    }
    if (CountDown(S::CompetitionWait)) apdat.Announce(Macro::LT("大会へ参加可能になりました"));
}

void PayUpkeep(AppData& apdat) {
    if (const int32_t upkeep = apdat.GetTotalUpkeep(); upkeep > 0) {
        apdat.SubMoney(upkeep, AppData::REPORT_MAINTENANCE);
        apdat.Announce(Macro::LT("維持費が <0>ひかれました", Macro::YEN(upkeep)));
    }
    for (Building* const b : apdat.Map().AllBuildings()) {
        if (b->IsConstructing()) continue;
        const int32_t upkeep = b->GetUpkeep();
        // With a profit of 500 this month and an upkeep of 120, last month's figure becomes 380
        // and the year's falls by 120. Buildings under construction keep their numbers.
        b->profit_ -= upkeep;
        b->lastMonthProfit_ = b->thisMonthProfit_ - upkeep;
        b->thisMonthProfit_ = 0;
    }
}

void BeginYear(AppData& apdat) {
    apdat.recordReports_[AppData::REPORTTERM_YEAR] = {};
    for (Building* const b : apdat.Map().AllBuildings()) b->profit_ = 0;
}

// The town goes on afterwards, but its score stands. The screen that shows it saves again, and says when that fails.
void EndPlay(AppData& apdat) {
    // Set first, so that the date cannot bring the ending a second time.
    S::Ending = 1;
    S::System::OpenHighspeed = 1;
    try {
        // A failed save is logged and the ending goes on.
        apdat.SaveSystem();
    } catch (const std::exception& error) { library::Log::Swallowed("saving the records", error); }
    // The tab parts the texts: the name fills <0>, the year <1>.
    apdat.ExecEvent(EventData::ID_ED_START,
                    library::TextLayout::PlainText(S::strName.Value()) + "\t" + std::to_string(AppData::ENDING_YEAR));
    screens::ShowClearPoint();
}

// --- Each tick --------------------------------------------------------------------------------------------------

void AddDevelopPoints(AppData& apdat) {
    S::TownDevelop += S::TownDevupValue;
    // The gathered points are zeroed once added, or the next countdown would pay them again.
    S::TownDevupValue = 0;
    library::Deref(apdat.town_).UpdateDevelopPoints();
}

// The last tree falls to a stroke of the axe.
bool IsFelled(const LandArea& area) {
    constexpr int32_t STROKE_FRAME = 8;
    // Each frame lasts two ticks, and finished work waits for the stroke. With a loop of 12 frames
    // and 100 ticks of work, tick 100 shows frame 2, and the tree falls at tick 112, on frame 8.
    // The loop has to be longer than 8 frames, or the area would never open.
    return area.progress_ >= area.developTime_ &&
           library::Mod(area.progress_ / 2, R::Game::Woodcutter().Length()) == STROKE_FRAME;
}

// The animals that live there come out when half of the work is done. While the town cannot fight, the woodcutter
// stops short of the end and sleeps.
bool RouseAnimals(AppData& apdat, LandArea& area) {
    if (!area.enemyReserve_ || area.progress_ < area.developTime_ / 2) return false;
    const int32_t halt = area.developTime_ - AppData::DEVELOP_TICKS_AFTER_RAID;
    // Of 100 ticks of work, the animals may come out from tick 50. While no raid can start, work
    // goes on to 80 and is held there, so IsFelled cannot open the area before they have been met.
    area.progress_ = std::min(area.progress_, halt);
    // A value is the reason against a raid, so having one means that the town cannot fight now.
    if (apdat.DoCheckBattleMode(nullptr, &area)) {
        if (area.progress_ == halt) area.sleep_ = true;
        return false;
    }
    area.occurEnemy_ = true;
    // Cleared so that the same area does not start a second raid.
    area.enemyReserve_ = false;
    apdat.StartBattleMode(nullptr, &area, /*test=*/false);
    return true;
}

// True: an area has been opened, or a raid has begun.
bool DevelopLand(AppData& apdat) {
    GameMap& map = apdat.Map();
    for (auto& row : map.areaMap_) {
        for (LandArea& area : row) {
            if (!area.developNow_ || area.state_ != LandArea::STATE_FINDED) continue;
            ++area.progress_;
            if (IsFelled(area)) {
                map.OpenArea(area, /*develop=*/true, /*debug=*/false);
                return true;
            }
            if (RouseAnimals(apdat, area)) return true;
        }
    }
    return false;
}

}  // namespace

void AppData::ProgressTime(int64_t add) {
    // Has to be read before the next line moves the clock, since every change of week, month or
    // year is found by comparing the two.
    const GameCalender before = GetGameCalendar();
    const GameCalender now(S::Gametime += add);
    const bool is_new_week = now.Week() != before.Week(), is_new_month = now.Month() != before.Month();

    // Compares with the season that is loaded, not with the last tick, so a play loaded in another
    // season is put right at its first tick.
    if (Resource::loadedChipResourceSeason_ != GetSeason(now.Month())) ChangeSeason(*this);
    UpdateImmigration();
    if (is_new_week) BeginWeek(*this, now);
    if (is_new_month) BeginMonth(*this, now);
    // True only in the tick that crosses the hour. It merely asks for the save, which
    // MakeRequestedSave makes later.
    if (before.Hour() < AUTOSAVE_HOUR && now.Hour() >= AUTOSAVE_HOUR) requestAutoSave_ = true;
    const bool is_unscored = S::Ending == 1 && S::IsClear == 0;  // such a town was saved after an error at its end
    if ((CheckTime(before.GetTimeInMillis(), ENDING_YEAR, ENDING_MONTH, LAST_WEEK, ENDING_HOUR) && S::Ending == 0) ||
        is_unscored) {
        EndPlay(*this);
    }
    // Comes before PayUpkeep, so the upkeep taken as the year turns counts in the new year's
    // profits and is not wiped.
    if (now.Year() != before.Year()) BeginYear(*this);
    TimeManager::Update();
    if (is_new_month) PayUpkeep(*this);

    UpdateQuest();
    UpdateCompetition();
    UpdateTownHall();
    ItemData::UpdateResearches();
    if (is_new_week && now.Week() == DELIVERY_WEEK) UpdateShopArrival();
    if (CountDown(S::TownDevupWait)) AddDevelopPoints(*this);
    // When an area opens or a raid begins, the tick ends here and the waits below stand still.
    if (DevelopLand(*this)) return;
    for (Building* const b : Map().AllBuildings()) {
        if (b->massBuyWait_ > 0) --b->massBuyWait_;
    }
}

GameCalender AppData::GetGameCalendar() const { return HotelTime::Calender(); }

int64_t AppData::GetGameTime(int32_t year, int32_t month, int32_t week, int32_t hour, int32_t minute, int32_t second,
                             int32_t milisecond) {
    return GameCalender(year, month, week, hour, minute, second, milisecond).GetTimeInMillis();
}

bool AppData::CheckOverTime(int32_t year, int32_t month) const { return S::Gametime >= GetGameTime(year, month, 1); }

bool AppData::CheckTime(int64_t oldTime, int32_t year, int32_t month, int32_t week, int32_t hour) const {
    const int64_t point = GetGameTime(year, month, week, hour);
    // Open at the old time and closed at the new, so neighbouring ticks never both claim a moment:
    // for 1000, the step 900 to 1000 does and 1000 to 1100 does not.
    return oldTime < point && point <= S::Gametime;
}

bool AppData::CheckLighting() const { return HotelTime::IsNight(); }

int32_t AppData::GetSeason() const { return GetSeason(GetGameCalendar().Month()); }

int32_t AppData::GetSeason(int32_t month) {
    constexpr int32_t MONTHS = 12, FIRST_OF_SPRING = 3, MONTHS_OF_SEASON = 3;
    // Adding 24 keeps the remainder from going negative in January and February. March gives 24 %
    // 12 / 3 = 0, spring; February gives 23 % 12 / 3 = 3, winter.
    return (month - FIRST_OF_SPRING + 2 * MONTHS) % MONTHS / MONTHS_OF_SEASON;
}

void AppData::LoadSeasonResource() { Resource::UseSeason(GetSeason()); }

}  // namespace game
