// The robot's day: it reads what opens, defends the town when it must, and otherwise goes through its chores.
#include "tests/play/robot/robot.h"

#include "game/competition/kemari/kemari_form.h"
#include "game/data/area_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"

namespace robot {

using game::GameCalender;
using game::GameForm;
using game::HotelTime;
using game::RunningGame;
using game::ScreenType;
using game::Soft;
using game::SubForm;
namespace S = game::S;

namespace {

constexpr int64_t CHORE_TIME = GameCalender::TIME_WEEK / 3;
constexpr int32_t PATIENCE = 20000;  // frames for which the town may stand still
constexpr int32_t FORGETFULNESS = 85;
constexpr int64_t WEALTH = 40000;

// What a player leaves by the back key. Everything else is read to its end.
bool IsOfTheirOwnAccord(ScreenType type) {
    using enum ScreenType;
    switch (type) {
    case TYPE_MAIN_MENU:
    case TYPE_BUILD:
    case TYPE_BUILD_INFO:
    case TYPE_CHARA_INFO:
    case TYPE_TRAVELLER_INFO:
    case TYPE_STOCK:
    case TYPE_SHOP:
    case TYPE_LABORATORY:
    case TYPE_RESIDENTS_LIST:
    case TYPE_QUEST_LIST:
    case TYPE_QUEST:
    case TYPE_SUMMON:
    case TYPE_SHIKIGAMI_LIST:
    case TYPE_SHIKIGAMI_INFO:
    case TYPE_JOBCHANGE_LIST:
    case TYPE_JOBCHANGE_CONFIRM:
    case TYPE_COMPETITION_SELECT:
    case TYPE_COMPETITION_MEMBER:
    case TYPE_COMBAT_TRAINING:
    case TYPE_TOWN_HALL:
    case TYPE_TOWN_HALL_PRODUCT:
    case TYPE_TOWN_HALL_UPGRADE:
    case TYPE_ITEMLIST:
    case TYPE_USEITEM_BUILD_SELECT:
    case TYPE_USEITEM_CHARA_SELECT:
    case TYPE_USE_ITEM_SELECT:
    case TYPE_POEM_FORMATION:
    case TYPE_SPECIALTY_DICTONARY:
    case TYPE_COMMAND_MENU:
    case TYPE_HOTEL_INFO:
    case TYPE_TRAVELLER_LIST:
    case TYPE_FACILITY_GROUP_LIST:
    case TYPE_FACILITY_LIST:
    case TYPE_GYOJI_DICTIONARY:
    case TYPE_VEHICLE_LIST:
    case TYPE_MANUAL:
    case TYPE_CONFIG:
    case TYPE_RANKING_DETAIL:
    case TYPE_RENT_INCOME: return true;
    default: return false;
    }
}

}  // namespace

Robot::Robot(RunningGame& game, Temper temper, uint32_t seed) : hands_(game), temper_(temper), whims_(seed) {}

bool Robot::Chance(int32_t percent) { return static_cast<int32_t>(whims_() % 100) < percent; }

// The careful one keeps next month's upkeep.
bool Robot::CanSpend(int64_t price) const {
    const int64_t reserve = temper_ == Temper::Careful ? RunningGame::App().GetTotalUpkeep() : 0;
    return price < 1 || S::Money >= price + reserve;
}

// From here on it builds for the exams rather than for the purse, and begins with what is dearest.
bool Robot::IsWealthy() { return S::Money > WEALTH; }

// --- The title ----------------------------------------------------------------------------------------------

void Robot::OpenSlots() {
    for (int32_t i = 0; RunningGame::TopName() != "SaveForm"; ++i) {
        if (i == 100) hands_.Fail("did not get past the title");
        hands_.Decide();
    }
    hands_.ChooseRow(1);  // below the game's own save
}

void Robot::BeginPlay(int32_t land, bool take_over) {
    OpenSlots();
    if (RunningGame::TopName() == "MenuForm") hands_.Choose("最初から");
    if (SubForm::IsOnTop(ScreenType::TYPE_DIALOG)) hands_.Tap("はい");
    Reach(ScreenType::TYPE_AREA_SELECT);
    hands_.ChooseRow(land);
    hands_.Wait(10);
    hands_.Decide();  // the name that is proposed
    hands_.Wait(10);
    if (SubForm::IsOnTop(ScreenType::TYPE_DIALOG)) hands_.Tap(take_over ? "はい" : "いいえ");
    hands_.WaitFor([] { return RunningGame::App().FindMap() && RunningGame::Play().IsAlive(); }, "the town");
    plan_.emplace(RunningGame::Map());
    pauses_.clear();
    attempts_.clear();
    streets_begun_.clear();
    outdone_.clear();
    next_chores_ = 0;
}

void Robot::ContinuePlay() {
    OpenSlots();
    hands_.Choose("続きから");
    hands_.Wait(10);
    if (SubForm::IsOnTop(ScreenType::TYPE_DIALOG)) hands_.Tap("はい");  // the game's own save is newer
    hands_.WaitFor([] { return RunningGame::App().FindMap() && RunningGame::Play().IsAlive(); }, "the town");
    plan_.emplace(RunningGame::Map());
}

// --- Time ---------------------------------------------------------------------------------------------------

void Robot::PlayUntil(const std::function<bool()>& done) {
    int64_t last_time = -1;
    for (int32_t waited = 0;; ++waited) {
        if (std::exchange(last_time, HotelTime::Time()) != HotelTime::Time()) waited = 0;
        if (waited == PATIENCE) hands_.Fail("the town stands still");
        const GameForm& play = RunningGame::Play();
        if (!RunningGame::IsPlayOnTop()) {
            ReadAway();
        } else if (play.state_ == GameForm::STATE_BATTLE) {
            Attempt("defend", [this] { Defend(); });
            hands_.Wait(10);
        } else if (play.IsCursorState()) {
            hands_.Tap("戻る");
        } else if (play.state_ != GameForm::STATE_MAIN || HotelTime::Time() < next_chores_) {
            if (play.state_ == GameForm::STATE_MAIN && done()) return;
            hands_.Wait();
        } else {
            DoChores();
        }
    }
}

void Robot::PlayUntil(int32_t year, int32_t month) {
    PlayUntil([=] { return RunningGame::App().CheckOverTime(year, month); });
}

bool Robot::HasEnded() { return S::IsClear != 0; }

// A raid or a newcomer may come between, and the menu has to wait for them.
void Robot::Save() {
    constexpr int32_t TRIES = 5;
    for (int32_t i = 1; i <= TRIES; ++i) {
        PlayUntil([] { return true; });
        try {
            OpenMenu({"ｼｽﾃﾑ", "セーブ"}, ScreenType::TYPE_SAVE);
            return BackToTown();
        } catch (const Stumble&) {
            if (i == TRIES) throw;
        }
    }
}

void Robot::DoChores() {
    using Chore = std::pair<const char*, void (Robot::*)()>;
    static constexpr Chore CHORES[] = {
        {"build", &Robot::BuildWhatIsNeeded}, {"tips", &Robot::PickTips},      {"requests", &Robot::TakeRequests},
        {"research", &Robot::Research},       {"hall", &Robot::UpgradeHall},   {"shop", &Robot::Shop},
        {"items", &Robot::UseItems},          {"land", &Robot::OpenLand},      {"contest", &Robot::EnterContest},
        {"spirits", &Robot::TrainShikigami},  {"drill", &Robot::Drill},        {"renovate", &Robot::Renovate},
        {"jobs", &Robot::ChangeJobs},         {"make", &Robot::MakeItems},     {"gate", &Robot::BuildGate},
        {"street", &Robot::FormStreet},       {"bridge", &Robot::BuildBridge}, {"ward gate", &Robot::BuildWardGate},
        {"look", &Robot::LookAround}};
    next_chores_ = HotelTime::Time() + CHORE_TIME;
    for (const auto& [name, chore] : CHORES) {
        if (temper_ == Temper::Idle || (temper_ == Temper::Careless && Chance(FORGETFULNESS))) continue;
        if (!RunningGame::IsPlayOnTop() || RunningGame::Play().state_ != GameForm::STATE_MAIN) return;
        Attempt(name, [this, chore = chore] { (this->*chore)(); });
    }
}

// Something that the town had to say may have come between. Only what fails twice in a row is a stumble.
void Robot::Attempt(const std::string& name, const std::function<void()>& errand) {
    if (HotelTime::Time() < pauses_[name]) return;
    try {
        errand();
        std::erase(failing_, name);
    } catch (const Stumble& stumble) {
        if (std::erase(failing_, name) == 0) {
            failing_.push_back(name);
        } else {
            stumbles_.push_back(HotelTime::Calender().ToString() + " " + name + ": " + stumble.what());
            if (on_stumble) on_stumble(stumbles_.back());
            if (!RunningGame::App().IsBattleScene()) pauses_[name] = HotelTime::Time() + GameCalender::TIME_MONTH;
        }
    }
    BackToTown();
}

// --- Screens ------------------------------------------------------------------------------------------------

// On the side where the ball comes down. It is a good player, but half of its presses are a little early.
void Robot::Kick(const game::KemariForm& contest) {
    constexpr int32_t IN_TIME = 3, EARLY = 5;  // steps before the ball is down
    if (contest.GetDropKemariTime() != (contest.score_ % 4 < 2 ? IN_TIME : EARLY)) return hands_.Wait();
    hands_.Key(contest.ball_->to_->spot_.column == game::KemariForm::LEFT ? "left" : "right");
}

void Robot::ReadAway() {
    const auto* const kemari = dynamic_cast<const game::KemariForm*>(RunningGame::Top());
    if (kemari && kemari->CanPress() && temper_ == Temper::Careful) return Kick(*kemari);
    const auto* const screen = dynamic_cast<const SubForm*>(RunningGame::Top());
    const bool is_long = screen && screen->update_ > 300;  // it takes no answer but that
    if (screen && screen->Type() == ScreenType::TYPE_RANKING && Chance(50)) hands_.Key("right");  // past its details
    if (RunningGame::Top() == &RunningGame::Play()) hands_.Wait();
    else if (screen && (IsOfTheirOwnAccord(screen->Type()) || is_long) && Soft::MODORU.IsShow()) hands_.Key("escape");
    else hands_.Decide();
}

void Robot::BackToTown() {
    for (int32_t i = 0; !RunningGame::IsPlayOnTop() || RunningGame::Play().IsCursorState(); ++i) {
        if (i == PATIENCE) hands_.Fail("found no way back to the town");
        if (RunningGame::IsPlayOnTop()) hands_.Key("escape");
        else ReadAway();
    }
}

// Whoever has a word to say on the way is heard first.
void Robot::Reach(ScreenType screen) {
    for (int32_t i = 0; !SubForm::IsOnTop(screen); ++i) {
        if (i == 300 || (i > 5 && !SubForm::Find(screen)))
            hands_.Fail("did not reach screen " + std::to_string(int(screen)));
        if (SubForm::Find(screen)) ReadAway();
        else hands_.Wait(2);
    }
}

// The town runs on until the tap is through, and may have something to say first.
void Robot::OpenBySoftKey(std::string_view label, ScreenType screen) {
    for (int32_t tries = 0; tries < 5 && !SubForm::Find(screen); ++tries) {
        BackToTown();
        hands_.Wait(2);
        if (hands_.Sees(label)) hands_.Tap(label);
    }
    Reach(screen);
}

void Robot::OpenMenu(std::initializer_list<std::string_view> path, ScreenType screen) {
    OpenBySoftKey("メニュー", ScreenType::TYPE_MAIN_MENU);
    for (const std::string_view entry : path) {
        hands_.Wait(4);
        hands_.Tap(entry);
    }
    Reach(screen);
}

void Robot::Agree() {
    hands_.Wait(4);
    hands_.Tap("はい");
}

void Robot::AgreeIfAsked() {
    hands_.Wait(4);
    if (SubForm::IsOnTop(ScreenType::TYPE_DIALOG)) Agree();
}

}  // namespace robot
