/*
 * Takes a contest from its table row through sending a team to its return at a higher level.
 * StartDepature pulls the members out of town, sets the times of the trip and moves the row to
 * STATE_READY; LevelUp wipes the results, hides the row and queues the message whose script
 * reveals it. Prizes, rival strength and texts are worked out at each call from the fixed columns
 * together with level_, acquiredPrize_ and the best results, so they change as soon as those do.
 */
#include "game/data/competition_data.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/vf_util.h"
#include "framework/script/script_data.h"
#include "framework/ui/vf_data_pack.h"
#include "framework/world/world_component.h"
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/people/human.h"
#include "game/people/stays/stay.h"
#include "game/people/tasks/human_task.h"
#include "game/resources/body_picture_scope.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/macro.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/buildings/building.h"

namespace game {

using framework::VfUtil;
using library::At;

DATA_ENUM(CompetitionData::Types, Sumou, Kemari, Poem, Keiba);

namespace {

// Also the size of a poem team, one member for each round.
constexpr int32_t POEM_ROUNDS = 3;
constexpr int64_t RACE_SCORE_PER_SECOND = 2000;

// Its players wait for each other, so one who leaves would keep the others there for ever.
bool NeedsAllPlayers(const Building& building) {
    return building.Check(ChipModel::FLAG_CONFLUENCE) || building.ModelId() == ChipModel::ID_PARK;
}

// Someone without a home keeps his position. STATE_COMPETITION is set last so that it is the state
// that remains after CallAway.
void TakeOutOfTown(Human& member) {
    member.PutHarvest(true);
    if (member.home_) member.Position = member.home_->GetCenter();
    Stay::CallAway(member);
    member.ChangeState(Human::STATE_COMPETITION);
}

// Players are found by their target, so those still walking there are called away too; the
// building is reset once the loop is done.
void BreakUpGame(Building& building) {
    for (Human* human : AppData::GetInstance().World().GetObjects<Human>()) {
        if (human->TargetBuild() == &building) Stay::CallAway(*human);
    }
    building.ResetObjects();
}

}  // namespace

const framework::DataFormat& CompetitionData::GetFormat() {
    // The second list is what a save keeps: the progress of the play. The fixed columns come from
    // the text file alone.
    static const framework::DataFormat format{
        DATA_FIELDS(CompetitionData, type_, background_, cost_, prize_, partPrize_, difficulty_, power_, prizeItems_,
                    teams_, participants_, termsScript_, findsScript_, prizeScript_, resultEvent_, organizer_, explain_,
                    state_, member_, beginTime_, endTime_, highRank_, highScore_, entryCount_, acquiredPrize_,
                    delayFindTime_, level_),
        "competitions.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_COMPETITIONS,
        SAVED_FIELDS(CompetitionData, state_, member_, beginTime_, endTime_, highRank_, highScore_, entryCount_,
                     acquiredPrize_, delayFindTime_, level_)};
    return format;
}

void CompetitionData::OnNewGame() {
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
}

int32_t CompetitionData::GetMemberMax() const {
    return type_ == Types::Kemari ? 6 : type_ == Types::Poem ? POEM_ROUNDS : 1;
}

void CompetitionData::StartDepature(std::span<Character* const> member) {
    constexpr int64_t TRIP = 2 * GameCalender::TIME_WEEK;
    AppData::GetInstance().NoteDeed();
    member_.clear();
    for (const Character* chara : member) member_.push_back(chara->id_);
    // The first member speaks for the team, and is set before the departure screen is opened.
    S::TalkChara = At(member_, 0);
    screens::ShowCompetitionDeparture(*this);

    // Buildings are gathered first and broken up after the loop, so each is handled once, even if
    // several members played there, and only after all the members have left.
    std::vector<Building*> deserted;
    for (const Character* chara : member) {
        Human* const human = AppData::GetInstance().SearchHuman(*chara);
        if (!human) continue;
        // Read before TakeOutOfTown, which calls the member away from where he was going.
        Building* const target = human->TargetBuild();
        if (target && NeedsAllPlayers(*target) && std::ranges::count(deserted, target) == 0) deserted.push_back(target);
        TakeOutOfTown(*human);
    }
    for (Building* building : deserted) BreakUpGame(*building);

    beginTime_ = HotelTime::Time();
    endTime_ = beginTime_ + TRIP;
    ChangeState(STATE_READY);
    // Counts departures, whatever the result turns out to be.
    ++entryCount_;
}

// The level is not compared with GetLevelMax here, so the caller has to do that. Clearing
// acquiredPrize_ makes the full first prize available again.
void CompetitionData::LevelUp() {
    constexpr int32_t NOTICE_DELAY = 200;
    ChangeState(STATE_HIDE);
    entryCount_ = 0;
    highRank_ = -1;
    highScore_ = -1;
    acquiredPrize_ = false;
    // Raised before the message is built, because GetName adds the Ⅱ only at level 2.
    ++level_;

    const std::array<int32_t, 2> reveal = {CustomFormula::COMPETITION, id_};
    library::Deref(AppData::GetInstance().popup_)
        .Add(Macro::LT("大会『<co=60,100,200><0></co>』の受付が開始", GetName()),
             framework::VfDataPack::From(&Character::Advisor()), std::make_shared<framework::ScriptData>(reveal), {},
             {}, NOTICE_DELAY);
}

// --- Prizes and rivals ------------------------------------------------------------------------------------------

int32_t CompetitionData::GetPrize(int32_t rank) const {
    // 100 percent at level 1, 150 at level 2.
    const int32_t level_percent = 50 * level_ + 50;
    if (rank <= 1 && !acquiredPrize_) return VfUtil::GetRoundValue(level_percent * prize_ / 100);
    // A repeated first place gives 250 percent of partPrize_, second 200, third 150, fourth and
    // below 100. With partPrize_ 1000 at level 2, third place comes to 1500 and then 2250 before
    // rounding.
    const int32_t rank_percent = 300 - 50 * std::clamp(rank, 1, 4);
    return VfUtil::GetRoundValue(level_percent * partPrize_ / 100 * rank_percent / 100);
}

// What is had only once is no prize of the second level.
IntTable CompetitionData::GetPrizeItems() const {
    if (level_ == 1) return prizeItems_;
    IntTable prizes;
    for (const IntList& prize : prizeItems_) {
        const int32_t item = At(prize, 0), count = At(prize, 1);
        // Points grow to 125 percent at level 2: 40 become 50 before rounding. Ordinary items
        // below get one more piece instead.
        if (item == ItemData::ID_POINT)
            prizes.push_back({item, VfUtil::GetRoundValue(count * (25 * level_ + 75) / 100)});
        else if (ItemData::Get(item).category_ == CategoryData::ID_ITEM) prizes.push_back({item, count + level_ - 1});
    }
    return prizes;
}

library::FixedFloat CompetitionData::GetDifficulty() const {
    return difficulty_ + 0.5f * static_cast<float>(level_ - 1);
}

// The second level lies between this contest and the next harder one of its kind.
int32_t CompetitionData::GetPower(int32_t level) const {
    if (level == 1) return power_;
    std::vector<CompetitionData*> ladder = Select([this](const CompetitionData& row) { return row.type_ == type_; });
    if (ladder.size() < 2) return power_;
    std::ranges::stable_sort(ladder, {}, &CompetitionData::power_);
    // The hardest contest has no next one, so it borrows the gap below it. With powers 100, 200
    // and 350, the first rises to 140 and the last to 350 + 60 = 410. Contests of equal power have
    // no gap and may gain nothing.
    const auto lower = std::min(std::ranges::find(ladder, this), ladder.end() - 2);
    return power_ + (lower[1]->power_ - lower[0]->power_) * 40 / 100;
}

int32_t CompetitionData::GetPower(const IntList& status) const {
    int32_t power = 0;
    // Each share is cut to a whole number before it is added: in Sumou, VIT 55 and DEX 33 give 38
    // + 9 = 47, not 48.
    for (const StatusRatio& ratio : GetStatusRatio()) power += ratio.percent * At(status, ratio.status) / 100;
    return power;
}

int32_t CompetitionData::GetPower(const Character& chara) const {
    // Filled in id order, since GetPower looks a status up by its id.
    IntList status;
    for (int32_t id = 0; id < Character::STATUS_END; ++id) status.push_back(chara.GetStatus(id));
    return GetPower(status);
}

const std::array<CompetitionData::StatusRatio, 2>& CompetitionData::GetStatusRatio() const {
    // Indexed by the value of type_, so the rows must follow the order of Types and a new type
    // needs its own row. The two percentages of a row add up to 100.
    static constexpr std::array<StatusRatio, 2> SATUS_RATIOS[] = {
        {{{Character::STATUS_VIT, 70}, {Character::STATUS_DEX, 30}}},    // Sumou
        {{{Character::STATUS_DEX, 70}, {Character::STATUS_VIT, 30}}},    // Kemari
        {{{Character::STATUS_INT, 70}, {Character::STATUS_SENSE, 30}}},  // Poem
        {{{Character::STATUS_SENSE, 70}, {Character::STATUS_DEX, 30}}},  // Keiba
    };
    return At(SATUS_RATIOS, static_cast<int32_t>(type_));
}

// --- As it is shown ---------------------------------------------------------------------------------------------

std::string CompetitionData::GetName() const { return level_ == 2 ? Macro::LT("<0>Ⅱ", name_) : Macro::LT(name_); }

std::string CompetitionData::GetRankText() const {
    if (highRank_ == -1) return "---";
    // A poem contest is only won or lost, so any rank but 1 reads as a loss.
    if (type_ == Types::Poem) return highRank_ == 1 ? Macro::LT("勝ち") : Macro::LT("負け");
    return Macro::LT("<0>位", highRank_);
}

std::string CompetitionData::GetScoreText() const {
    if (highScore_ == -1) return "---";
    switch (type_) {
    case Types::Sumou: return Macro::LT("<0>勝", highScore_);
    case Types::Kemari: return Macro::LT("<0>回", highScore_);
    case Types::Poem:
        // Rounds not won count as lost: a score of 2 shows 2 wins and 1 loss. The tab parts the
        // two arguments.
        return Macro::LT("<0>勝<1>敗", std::to_string(highScore_) + "\t" + std::to_string(POEM_ROUNDS - highScore_));
    case Types::Keiba: return GetRaceTimeText(highScore_);
    }
    return "";
}

std::string CompetitionData::GetRaceTimeText(int64_t score) {
    // Cut, not rounded, and padded to two digits: 4100 is 2 seconds and 100 units left over, which
    // is 5 hundredths, so "2.05".
    const int64_t hundredths = score % RACE_SCORE_PER_SECOND * 100 / RACE_SCORE_PER_SECOND;
    return std::to_string(score / RACE_SCORE_PER_SECOND) + "." + Macro::Format(hundredths, 2, U'0');
}

void CompetitionData::DrawImage(library::Graphics& g, int32_t x, int32_t y, int32_t anchor) const {
    constexpr int32_t BORDER = 4, SUMOU_READY = 6, POET_ROBE = R::Body::Image::POEM00;
    library::Seb& card = R::Competition::Wndbg();
    const library::Rect box = card.GetBRect(0);
    const auto [left, top] = library::Graphics::GetAnchorPosition(x, y, box.Width, box.Height, anchor);
    card.Draw(g, left, top, background_, -1);

    // The card is already drawn, so the clip and the scale affect only the figure, which cannot
    // cover the card's border.
    const ClipScope inside(g, left + BORDER, top + BORDER, box.Width - 2 * BORDER, box.Height - 2 * BORDER);
    const ScaleScope larger(g, 1.5f);
    const Character& rival = Character::Get(At(participants_, 0));
    const float centre = left + box.Width / 2, bottom = top + box.Height, feet = bottom - 6.5f;
    switch (type_) {
    case Types::Keiba: return AppDraw::DrawChara(g, centre, bottom - 2, R::Body::KEIBA, 0, &rival);
    case Types::Sumou: return AppDraw::DrawChara(g, centre, feet, R::Body::SUMOU, SUMOU_READY, &rival);
    case Types::Kemari:
        AppDraw::DrawChara(g, centre, feet, R::Body::WALK_R, 1, &rival);
        return R::Competition::Ball().Draw(g, centre + 15, feet - 10, 0, -1);
    case Types::Poem: {
        const bool is_woman = rival.gender_ == Character::GENDER_FEMALE;
        // Swaps the robe picture while this object lives, so the drawing has to stay inside its
        // scope.
        const BodyPictureScope robe(POET_ROBE, is_woman ? R::Body::Image::Poem02() : R::Body::Image::Poem00());
        return AppDraw::DrawChara(g, centre, feet, R::Body::POEM, 0, &rival);
    }
    }
}

}  // namespace game
