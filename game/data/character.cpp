/*
 * Holds the rules for people, who may be residents, travellers or both: how they are loaded and
 * saved, how able they are, what they earn and how they look. Table data gives the first values,
 * OnNewGame copies them into the changing fields, and the save adds lists that exist for residents
 * or travellers alone. Most rules about ability go through GetStatus, which adds the current
 * bonuses to the stored value. Guests collect satisfaction, which raises repeater_ and with it the
 * town's development points.
 */
#include "game/data/character.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/core/vf_util.h"
#include "framework/mapobjects/map_object.h"
#include "framework/script/script_engine.h"
#include "game/data/customer_zone.h"
#include "game/data/gyoji_data.h"
#include "game/data/gyoji_effect_data.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/row_rules.h"
#include "game/data/vehicle_data.h"
#include "game/resources/r.h"
#include "game/save/save_data.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "library/io/log.h"
#include "library/types/graph.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::StreamUtil;

DATA_ENUM(Character::Physiques, Normal, Child, Old);

namespace {

// A list by the ids of a table that may have grown or shrunk since it was saved.
template <class Value>
void ReadListOfRows(library::InputStream& stream, std::vector<Value>& list, std::size_t rows, Value missing) {
    // Entries are matched by position: surplus ones are cut off and new ones get `missing`. A row
    // inserted in the middle of the table would shift the values of those after it.
    list = StreamUtil::ReadArray<std::vector<Value>>(stream, sizeof(int32_t));
    list.resize(rows, missing);
}

// People of one job do not all wear the same.
int32_t PickPicture(const IntTable& byGender, const Character& chara) {
    // A negative gender counts as 0. The result is -1 if there is no picture for it.
    const auto gender = static_cast<std::size_t>(std::max(chara.gender_, 0));
    if (gender >= byGender.size() || byGender[gender].empty()) return -1;
    // By id, so a person keeps the same picture: id 7 with three to choose from takes number 1.
    return byGender[gender][chara.id_ % byGender[gender].size()];
}

// Spreads `power` over the abilities at random, with heavier weights chosen more often. Each
// starts at a small random value, and the rest is dealt out in portions. The sum may miss `power`:
// it is higher if the first values already exceed it, and lower if the limits or the passes run
// out.
IntList DrawStatuses(int32_t power, IntList weights) {
    constexpr int32_t EVEN = 100, PASSES = 1001;
    // A weight of 0 stands for the ordinary 100.
    std::ranges::replace(weights, 0, EVEN);
    const bool is_even = std::ranges::count(weights, EVEN) == std::ssize(weights);
    const int32_t step = is_even || power < 40 ? 1 : power < 50 ? 2 : 3;

    IntList status(Character::STATUS_END);
    for (int32_t& value : status) value = VfUtil::Random(4) + 1;
    int32_t budget = power - VfUtil::Sum(status);
    // The passes are limited because a draw that hits an ability at its limit gains nothing; with
    // all of them full, the budget would never reach 0.
    for (int32_t pass = 0; pass < PASSES && budget > 0; ++pass) {
        // Portions shrink with the budget: with 60 left and a step of 1, a portion is 1 plus a
        // draw from Random(3).
        const int32_t wanted = std::min(step + VfUtil::Random(budget / 30 + step), budget);
        const int32_t chosen = VfUtil::RandomChoice(weights);
        const int32_t weight = At(weights, chosen);
        // Favoured abilities may grow further: 99 up to weight 100, 120 up to 200, 140 beyond.
        const int32_t limit = weight <= EVEN ? 99 : weight <= 2 * EVEN ? 120 : 140;
        const int32_t gain = std::max(std::min(wanted, limit - At(status, chosen)), 0);
        At(status, chosen) += gain;
        budget -= gain;
    }
    return status;
}

}  // namespace

const framework::DataFormat& Character::GetFormat() {
    // The first list is tied to charas.txt, the second to the save. The job, vehicle and gift
    // lists are absent from the second, as OnSerialize writes them.
    static const framework::DataFormat format{
        DATA_FIELDS(Character, calcPower_, calcStatus_, age_, gender_, physique_, head_, cap_, bodies_, talk_, height_,
                    firstStatus_, firstMove_, speed_, firstJob_, difficulty_, satisfactionMax_, travellerItems_,
                    migDevelop_, migLetter_, migQuest_, migScript_, explain_, customerZone_, state_, findNo_, job_,
                    status_, move_, repeater_, satisfaction_, payImmigrant_, travellerOutCount_, residentsNo_, jobExp_,
                    vehicleRideCount_, acquireTravellersGift_),
        "charas.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_CHARAS,
        SAVED_FIELDS(Character, state_, findNo_, job_, status_, move_, repeater_, satisfaction_, payImmigrant_,
                     travellerOutCount_, residentsNo_)};
    return format;
}

std::vector<Character*> Character::SelectInvitable() {
    std::vector<Character*> strangers = Select([](const Character& chara) {
        return chara.Check(FLAG_RESIDENTS) && chara.state_ == STATE_UNFINDED && chara.migLetter_;
    });
    // Stable, so that people with an equal sort_ keep the order of the table.
    std::ranges::stable_sort(strangers, {}, &Character::sort_);
    return strangers;
}

void Character::OnLoadAll() {
    travellers_ = Select([](const Character& chara) { return chara.Check(FLAG_TRAVELLER); });
}

void Character::OnNewGame() {
    job_ = firstJob_;
    status_ = firstStatus_;
    move_ = firstMove_;
    itemUseNum_ = {};
    human_ = dispSatisfaction_ = nullptr;
    // Without a matching zone the value from the table stays.
    if (const CustomerZone* zone = CustomerZone::GetCustomerZone(gender_, age_)) customerZone_ = zone->id_;
    // For others the job lists are not filled, so code that indexes jobRank_ must allow for that,
    // as GetWage does.
    if (!Check(FLAG_RESIDENTS)) return;

    jobExp_.assign(JobData::data().size(), 0);
    jobRank_.assign(JobData::data().size(), JobRanks::None);
    // The job he starts with counts as already learned.
    if (job_ != -1) At(jobRank_, job_) = JobRanks::Beginner;
    vehicleRideCount_.assign(VehicleData::data().size(), MOUNT_NOT_OWNED);
}

void Character::OnJoinPlay() {
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
    // Comes last, so it holds whatever the change of state did to new_.
    new_ = false;
}

// OnDeserialize must read the same parts in the same order. The two flags decide which parts are
// there, so changing them for a character breaks older saves.
void Character::OnSerialize(library::OutputStream& stream) {
    itemUseNum_.Serialize(stream);
    if (Check(FLAG_RESIDENTS)) {
        StreamUtil::WriteArray(stream, jobExp_, sizeof(int32_t));
        StreamUtil::WriteArray(stream, jobRank_, sizeof(int32_t));
        StreamUtil::WriteArray(stream, vehicleRideCount_, sizeof(int32_t));
    }
    if (!Check(FLAG_TRAVELLER)) return;
    // An empty list is stored as a lone -1.
    if (acquireTravellersGift_.empty()) StreamUtil::WriteInt(stream, -1);
    else StreamUtil::WriteArray(stream, acquireTravellersGift_, sizeof(int32_t));
}

void Character::OnDeserialize(library::InputStream& stream) {
    itemUseNum_.Deserialize(stream);
    if (Check(FLAG_RESIDENTS)) {
        ReadListOfRows(stream, jobExp_, JobData::data().size(), 0);
        ReadListOfRows(stream, jobRank_, JobData::data().size(), JobRanks::None);
        ReadListOfRows(stream, vehicleRideCount_, VehicleData::data().size(), MOUNT_NOT_OWNED);
    }
    // Not resized like the lists above: it holds the gifts received, not one entry for each row of
    // a table.
    if (Check(FLAG_TRAVELLER)) acquireTravellersGift_ = StreamUtil::ReadArray<IntList>(stream, sizeof(int32_t));
}

// The first condition that applies decides alone: known from the start, then the script, then the
// town's development. With neither a script nor a threshold (-1) the answer is no.
bool Character::CheckTerm() {
    if (Check(FLAG_INIT_FIND)) return true;
    if (!framework::ScriptData::CheckEmpty(migScript_))
        return static_cast<bool>(framework::ScriptEngine::Execute(migScript_));
    return migDevelop_ != -1 && library::Deref(AppData::GetInstance().town_).developPoints_ >= migDevelop_;
}

// --- Abilities and work -----------------------------------------------------------------------------------------

JobData* Character::GetJob() const { return JobData::FromId(job_); }

float Character::GetMoveSpeed() const {
    const float usual = framework::MapObject::DEFAULT_MOVE_SPEED;
    // speed_ is a percentage: 150 is one and a half times the usual speed.
    return speed_ == 100 ? usual : usual * speed_ / 100;
}

// The fixed bonus comes first and is raised by the percentage too: 50 with +10 and 20% gives 60 +
// 12 = 72. The effect ids must follow the order of the status ids.
int32_t Character::GetStatus(int32_t statusId) const {
    const GyojiData::Bonus bonus = GyojiData::GetBonus(GyojiEffectData::ID_CHARA_VIT + statusId);
    const int32_t status = At(status_, statusId) + bonus.add;
    return status + status * bonus.percent / 100;
}

// One more for every 15 points: 30 gives 16.
int32_t Character::GetStaminaMax() const { return GetStatus(STATUS_VIT) / 15 + 14; }

int32_t Character::GetWage() const { return GetWage(library::Deref(GetJob())); }

int32_t Character::GetWage(const JobData& job) const {
    // The length is checked because jobRank_ may be empty.
    const bool is_master = job.id_ < std::ssize(jobRank_) && jobRank_[job.id_] == JobRanks::Master;
    const int32_t wage = is_master ? job.wage_ * 110 / 100 : job.wage_;
    const int32_t others = (GetStatus(STATUS_VIT) + GetStatus(STATUS_INT) + GetStatus(STATUS_SENSE)) / 3;
    // Dexterity makes up one half, the average of the other three the second. With a wage of 100
    // and 40 in everything, ability is 40 and the pay 100 + 4 + 10 = 114; a master gets 110 + 4 +
    // 11 = 125.
    const int32_t ability = others / 2 + GetStatus(STATUS_DEX) / 2;
    return wage + ability / 10 + wage * (ability / 4) / 100;
}

// The chance in percent of taking up a job, averaged over the abilities. A job he already has a
// rank in is certain. Needs a filled jobRank_.
int32_t Character::GetJobChangeRatio(const JobData& job, int32_t* rank) const {
    constexpr int32_t SURE = 380, LONG_SHOT = 120;  // sums of the four chances
    int32_t sum = 100 * STATUS_END;
    if (At(jobRank_, job.id_) == JobRanks::None) {
        sum = 0;
        for (int32_t status = 0; status < STATUS_END; ++status) sum += GetJobChangeRatio(job, status);
    }
    // Judged by the sum before it is capped: an average of 95 is as good as sure, one below 30 is
    // a long shot.
    if (rank) *rank = sum >= SURE ? 1 : sum < LONG_SHOT ? -1 : 0;
    // Single chances go up to 120, so strength in one ability can make up for a lack in another.
    return std::min(sum / STATUS_END, 100);
}

// Rises evenly from 80% to 120% of what is asked. If 50 is asked, 40 gives 0, 45 gives 25, 50
// gives 50 and 60 gives 100. An ability that is not asked for counts as 100.
int32_t Character::GetJobChangeRatio(const JobData& job, int32_t statusId) const {
    const int32_t asked = At(job.changeStatus_, statusId);
    if (asked == 0) return 100;
    const int32_t hopeless = asked * 80 / 100, certain = asked * 120 / 100;
    return std::clamp(library::Div((GetStatus(statusId) - hopeless) * 100, certain - hopeless), 0, 120);
}

// --- As a guest -------------------------------------------------------------------------------------------------

int32_t Character::GetSatisfactionMax() const {
    // No further goal; AddSatisfaction then ignores what it is given.
    if (repeater_ >= REPEATER_MAX) return -1;
    return library::Graph::Easing(satisfactionMax_, satisfactionMax_ * 10, REPEATER_MAX - 1, repeater_ - 1, -30);
}

void Character::AddSatisfaction(int32_t value) {
    const int32_t needed = GetSatisfactionMax();
    if (needed == -1) return;
    satisfaction_ += value;
    if (satisfaction_ < needed) return;
    // The surplus is kept: 90 plus 25 with 100 needed leaves 15. One call passes one goal at most,
    // even if more is left over.
    satisfaction_ -= needed;
    repeater_ = std::min(repeater_ + 5 + VfUtil::Random(3), REPEATER_MAX);
    library::Deref(AppData::GetInstance().town_).UpdateDevelopPoints();
}

library::FixedFloat Character::GetDifficulty() const {
    // Without a value of his own, a traveller's difficulty follows from findNo_, on a scale from
    // 0.1 to 10 across all travellers.
    if (difficulty_ > 0) return difficulty_;
    const auto last = static_cast<float>(std::ssize(travellers_) - 1);
    return library::Graph::Easing(0.1f, 10.0f, last, static_cast<float>(findNo_), 0.0f);
}

bool Character::CheckAcquireTravellerGift(int32_t value) const { return Contains(acquireTravellersGift_, value); }

void Character::SetAcquireTravellerGift(int32_t value) {
    // Keeps each gift in the list once.
    if (!CheckAcquireTravellerGift(value)) acquireTravellersGift_.push_back(value);
}

// --- Items ------------------------------------------------------------------------------------------------------

int32_t Character::GetItemCommandValue(int32_t cmdId) const {
    // The command id is passed on as a status id, so the two numberings must agree from VIT to
    // SENSE.
    if (cmdId >= ItemData::CMDID_VIT && cmdId <= ItemData::CMDID_SENSE) return GetStatus(cmdId);
    return cmdId == ItemData::CMDID_MOVE ? move_ : 0;
}

// Tells what the next use would bring without counting it; AddItemUseNum does that. `values`, if
// given, is emptied first and gets one entry for each effect, even those reduced to 0.
ItemUseEffects Character::GetItemUseEffect(const ItemData& item, std::vector<ItemGain>* values) const {
    constexpr std::array PERCENT_BY_USES = {100, 50, 20, 0};
    // The first use has full effect, the second half, the third a fifth, and later ones none.
    const int32_t percent = PERCENT_BY_USES[std::clamp<int32_t>(GetItemUseNum(item), 0, PERCENT_BY_USES.size() - 1)];
    if (values) values->clear();
    int32_t gained = 0, full = 0;
    for (const IntList& effect : item.useEffect_) {
        const ItemGain gain{At(effect, 0), At(effect, 1) * percent / 100};
        if (values) values->push_back(gain);
        gained += gain.value;
        full += effect[1];
    }
    if (gained < 1) return ItemUseEffects::None;
    // An effect of 10 gives 5 at the second use, which still passes as Good, and 2 at the third,
    // which is Weak. An effect of 3 is rounded down to 0 at the third and counts as None.
    return gained < full / 2 ? ItemUseEffects::Weak : ItemUseEffects::Good;
}

int32_t Character::GetItemUseNum(const ItemData& item) const { return itemUseNum_.GetTimes(item.id_); }
void Character::AddItemUseNum(const ItemData& item, int32_t add) { itemUseNum_.Add(item.id_, add); }

// --- Looks ------------------------------------------------------------------------------------------------------

int32_t Character::GetBodyImage(int32_t costume) const {
    const JobData* const job = GetJob();
    // A body of his own goes before the clothes of his job; without a job the result may be -1.
    if (At(bodies_, costume) != -1 || !job) return bodies_[costume];
    return Check(FLAG_VELMO) ? bodies_[0] : PickPicture(job->clothes_, *this);
}

int32_t Character::GetHatImage() const {
    const JobData* const job = GetJob();
    return cap_ != -1 || !job ? cap_ : PickPicture(job->hats_, *this);
}

int32_t Character::GetBodyBackImage(int32_t costume) const {
    const JobData* const job = GetJob();
    // What the job puts on the back belongs to its clothes, so it is left out when he wears a body
    // of his own.
    return At(bodies_, costume) != -1 || !job ? -1 : At(job->backs_, std::max(gender_, 0));
}

void Character::DrawBustup(library::Graphics& g, int32_t x, int32_t y) const {
    // Without a portrait of his own he is drawn from his body pictures.
    if (talk_ != -1) AppDraw::DrawResident(g, x, y, R::Resident::BUSTUP, 0, talk_);
    else AppDraw::DrawChara(g, x, y, R::Body::BUSTUP, 0, this);
}

// Changes no character: it logs a freshly drawn set of abilities for each one with a positive
// calcPower_, separated by tabs.
void Character::CalcStatus() {
    std::string lines;
    for (const Character* chara : data()) {
        if (chara->calcPower_ <= 0) continue;
        lines += chara->name_;
        for (const int32_t status : DrawStatuses(chara->calcPower_, chara->calcStatus_))
            lines += "\t" + std::to_string(status);
        lines += "\n";
    }
    library::Log::Info(lines);
}

}  // namespace game
