// How pleased somebody is with a stay. A traveller's pleasure fills a gauge, towards its next step as a repeater or
// towards the success of its invitation; a resident's yields research points.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/script/script_data.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/people/duties.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/shared/fukidashi.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/map/game_map.h"

namespace game {

using framework::ScriptData;
using framework::VfDataPack;
using framework::VfUtil;
using library::At;
using library::Deref;
using library::ToInt;

namespace {

// Frames of the gauge: it waits, takes a step in each tick while something is left, and stays for a moment.
constexpr int32_t GAUGE_STARTS = 20, GAUGE_ENDS = 40;

int32_t GetSpecialChance(const Human& human) {
    const int32_t chance = human.type_ == Human::TYPE_RESIDENTS ? 40 : 20;
    // Invited guests keep the full chance; for all others it is thinned out by the size of the
    // crowd they belong to.
    if (human.IsInvited()) return chance;
    if (human.type_ != Human::TYPE_TRAVELLER) return ThinOut(chance, AppData::GetInstance().GetResidentsNum(), 25);
    const auto travellers = std::ranges::count_if(Deref(human.World).GetObjects<Human>(), [](const Human* other) {
        // Invited guests and those already leaving do not make it harder for the rest.
        return other->type_ == Human::TYPE_TRAVELLER && !other->IsInvited() && !other->Check(Human::FLAG_EXIT);
    });
    return ThinOut(chance, static_cast<int32_t>(travellers), 20);
}

void Praise(Human& human, const Building& building) {
    const std::vector<std::string>& lines = Deref(building.Model()).fukidashi_;
    if (lines.empty()) human.SetFukidashi(Fukidashi::TANOSII, BALLOON_SHORT, 0);
    else human.Say(PickOne(lines), BALLOON_SHORT);
}

// Only the part above the knee is halved, rounded down: 30 with a knee of 10 gives 20, and 13
// gives 11.
int32_t HalveAbove(int32_t value, int32_t knee) { return value > knee ? knee + (value - knee) / 2 : value; }

// A point for each tenth by which the stay surpasses the claim, with steeply falling returns: 20 give 15, 100 give 23.
int32_t GetGain(int32_t satisfaction, int32_t claim) {
    if (satisfaction < claim) return 0;
    // A claim below 10 would make the divisor zero, hence the lower limit of 1. With a claim of
    // 25, a satisfaction of 40 gives 15 / 2 = 7.
    int32_t gain = (satisfaction - claim) / std::max(claim / 10, 1);
    gain = HalveAbove(HalveAbove(gain, 10), 20);
    // Each round bends the curve again at a knee 5 higher, until the gain no longer exceeds it. 40
    // tenths arrive here as 22, become 18 at the knee of 15 and stop at 20.
    for (int32_t knee = 15; gain > knee; knee += 5) gain = HalveAbove(gain, knee);
    return gain;
}

// Turns one stay into a gain and hands it to AddSatisfaction. The order matters: the special bonus
// comes first, then the halving for weak stays, and the cap of a repeater last.
void PleaseTraveller(Human& traveller, Building& facility, int32_t satisfaction, bool isWeak) {
    const bool is_invited = traveller.IsInvited(), is_special = traveller.stayPaySpecial_;
    if (is_invited && traveller.FukidashiObject()) {  // such a guest keeps its dignity
        traveller.SetFukidashi(VfUtil::Random(2) == 0 ? Fukidashi::NARUHODO : Fukidashi::HUMU, BALLOON_SHORT, 0);
    }
    int32_t gain = GetGain(satisfaction, traveller.GetClaimValue(traveller.GetClaimLevel()));
    // The extra point or more is added even to a gain of 0, so a special stay pays although it
    // missed the claim.
    if (is_special) gain = gain * 150 / 100 + VfUtil::Random(3) + 1;
    // Halving does not wipe out a gain: 1 stays 1.
    if (isWeak && gain > 0) gain = std::max(gain / 2, 1);
    if (!is_invited) {
        const Character& chara = Deref(traveller.GetCharacter());
        // At the highest step there is nothing left to fill. Invited guests skip this, as their
        // gain goes to the invitation.
        if (chara.repeater_ >= Character::REPEATER_MAX) return;
        // A single stay brings at most one full gauge.
        if (const int32_t gauge = chara.GetSatisfactionMax(); gauge > 0) gain = std::min(gain, gauge);
    }
    if (gain < 1) return;
    traveller.AddSatisfaction(gain, &facility);
    if (is_special) traveller.addSatisfactionFace_ = 1;
}

void InspireResident(Human& resident, const Building& facility) {
    if (Deref(facility.Model()).pointsBase_ < 1) return;
    int32_t least = 0, most = 0;
    facility.GetTotalPoints(least, most);
    const int32_t sense = Deref(resident.GetCharacter()).GetStatus(Character::STATUS_SENSE);
    // Each threshold reached adds one, as the comparisons count as 0 or 1: a sense of 35 gives 2.
    const int32_t bonus = (sense >= 15) + (sense >= 30) + (sense >= 60);
    // The sense lifts the upper end further: with 4 to 10 points and a sense of 35, the draw is
    // between 4 + 2 = 6 and 10 + 2 + 3 = 15.
    resident.AddPoint(DrawBetween(least + bonus, most + bonus + most * sense / 100), false);
}

// --- A step as a repeater -----------------------------------------------------------------------------------

void LeaveTip(const Human& traveller) {
    // The tip goes to the last place of stay, otherwise to the home, otherwise to the town hall.
    Building* place = traveller.lastStayBuild_;
    if (!place) place = traveller.home_;
    if (!place) place = AppData::GetInstance().GetTownHall();
    const std::vector<ItemData*> items =
        ItemData::Select([](const ItemData& item) { return item.Check(ItemData::FLAG_RANDOM_GET) && item.sales_; });
    if (place && !items.empty()) place->AddTip(*PickOne(items), 1);
}

// Each entry holds a threshold, an item and a count. All thresholds reached and not yet paid are
// served, so skipped steps are made up for. What was paid is remembered by threshold, so two gifts
// of one character need different ones.
void GiveGifts(Character& chara, int32_t repeater) {
    for (const IntList& gift : chara.travellerItems_) {
        const int32_t threshold = At(gift, 0);
        const int32_t item = At(gift, 1), count = At(gift, 2);
        if (threshold > repeater || chara.CheckAcquireTravellerGift(threshold)) continue;
        const int32_t event = item == ItemData::ID_LETTER        ? EventData::ID_TRAVELLERS_LETTER
                              : item == ItemData::ID_LAND_TICKET ? EventData::ID_TRAVELLERS_LAND
                                                                 : EventData::ID_TRAVELLERS_GIFT;
        AppData::GetInstance().ExecEvent(chara, event, {}, {item, count});
        chara.SetAcquireTravellerGift(threshold);
    }
}

void CelebrateRepeater(Human& traveller) {
    Character& chara = Deref(traveller.GetCharacter());
    // Starts two separate clocks, one for counting up the steps and one for the animation; both
    // rest at 0.
    traveller.addRepeaterFrame_ = traveller.repeaterUpFrame_ = 1;
    traveller.RepeaterUpEvent(traveller.addRepeaterUp_);
    S::TalkChara = chara.id_;
    AppData::GetInstance().TryExecEvent(EventData::ID_FIRST_REPEATER, chara.name_);
    LeaveTip(traveller);
    // addRepeaterNow_ still shows the old step, because CountRepeaterUp raises it only in later
    // ticks; the sum is the step really reached.
    GiveGifts(chara, traveller.addRepeaterNow_ + traveller.addRepeaterUp_);
}

void StepGauge(Human& traveller) {
    int32_t& left = traveller.addSatisfactionValue_;
    // A fifth of what is left, but at least one point, so the gauge slows down towards the end: 23
    // goes by 4, 3, 3, 2, 2 and then by ones. The caller makes sure that something is left, or
    // this would step by -1.
    const int32_t step = left / 5 != 0 ? left / 5 : left > 0 ? 1 : -1;
    left -= step;
    // Set back in each step, so the closing moment begins only when nothing is left.
    traveller.addSatisfactionFrame_ = GAUGE_STARTS;
    if (traveller.IsInvited()) {
        // For an invited guest this is the actual booking, not just the display, so cutting the
        // gauge short would lose points.
        traveller.inviteSatisfaction_ += step;
        return;
    }
    traveller.addSatisfactionNow_ += step;
    // A maximum of -1 marks a gauge that does not roll over.
    if (traveller.addSatisfactionMax_ == -1 || traveller.addSatisfactionNow_ < traveller.addSatisfactionMax_) return;
    // The surplus carries over: 103 of 100 leaves 3. The character has been booked already, so the
    // maximum read next is the current one.
    traveller.addSatisfactionNow_ -= traveller.addSatisfactionMax_;
    traveller.addSatisfactionMax_ = Deref(traveller.GetCharacter()).GetSatisfactionMax();
    if (traveller.addRepeaterUp_ > 0) CelebrateRepeater(traveller);
}

void CountRepeaterUp(Human& traveller) {
    // The frame starts at 1, so the first step is counted on the next tick and the others three
    // ticks apart. When none is left, the frame goes to 0 and ends the count.
    if (traveller.addRepeaterUp_ <= 0) traveller.addRepeaterFrame_ = 0;
    else if (++traveller.addRepeaterFrame_ % 3 == 2) --traveller.addRepeaterUp_, ++traveller.addRepeaterNow_;
}

// --- The end of an invitation -------------------------------------------------------------------------------

void TellVerdict(const ScriptPtr& script, int32_t usualEvent, const std::string& args) {
    AppData& app = AppData::GetInstance();
    // A quest's own script takes precedence over the usual event.
    if (ScriptData::CheckEmpty(script)) app.ExecEvent(usualEvent, args);
    else app.ExecuteScript(script, args);
}

// The name of the building that the guest's thanks bring, behind a tab.
std::string GetPresentName(const ScriptPtr& script) {
    // A missing script, or one that builds nothing, gives an empty name. Argument 1 of the call is
    // the id of the building's model.
    const auto call = script ? script->GetProperty(CustomFormula::BUILD) : std::nullopt;
    return call ? '\t' + ChipModel::Get(At(*call, 1)).name_ : "";
}

}  // namespace

void UpdateSatisfactionGauge(Human& human) {
    // Runs before the gauge moves, so steps started by StepGauge below are first counted in the
    // next tick.
    if (human.addRepeaterFrame_ > 0) CountRepeaterUp(human);
    if (human.repeaterUpFrame_ > 0) human.repeaterUpFrame_ = (human.repeaterUpFrame_ + 1) % 40;
    if (human.addSatisfactionFrame_ < 1) return;
    // From 1 the frame rises to 20, then each tick goes to 21 and StepGauge sets it back to 20.
    // With nothing left it runs on to 40, where the gauge is cleared.
    if (++human.addSatisfactionFrame_ > GAUGE_STARTS && human.addSatisfactionValue_ != 0) StepGauge(human);
    if (human.addSatisfactionFrame_ < GAUGE_ENDS) return;
    human.addSatisfactionValue_ = human.addSatisfactionFrame_ = human.addSatisfactionFace_ = 0;
    human.addSatisfactionBuild_ = nullptr;
}

void Human::PaySatisfaction(Building& facility, int32_t delay, SatisfactionTypes satisfactionType,
                            int32_t fukidashiId) {
    if (!CanSelect()) return;  // carts and shikigami feel nothing
    if (type_ == TYPE_TRAVELLER && IsInvited()) showInviteGague_ = true;
    stayPaySatisfaction_ = true;
    // A delayed payment is only noted here; neither balloon nor gain follows in this call.
    if (delay > 0) {
        addSatisfactionDelay_ = DelayedPayment::At(facility, delay);
        return;
    }
    const int32_t satisfaction = GetSatisfaction(facility);
    const bool is_weak = satisfactionType == SatisfactionTypes::Weak;
    // A weak stay shows its balloon here, because it does not get to SpecialSatisfaction, which
    // shows it for the others.
    if (is_weak && !stayMassBuy_ && fukidashiId >= 0) SetFukidashi(fukidashiId, BALLOON_SHORT, 0);
    // Weak stays and mass purchases are ruled out before the draw, and even Good cannot make them
    // special.
    stayPaySpecial_ = !is_weak && !stayMassBuy_ &&
                      SpecialSatisfaction(&facility, satisfactionType == SatisfactionTypes::Good, fukidashiId);
    if (type_ == TYPE_TRAVELLER) PleaseTraveller(*this, facility, satisfaction, is_weak);
    if (type_ == TYPE_RESIDENTS && stayPaySpecial_) InspireResident(*this, facility);
}

int32_t Human::GetSatisfaction(const Building& building) const {
    return GetSatisfaction(building.GetQuality(), 0, building.GetAffinityBonus(*this), building.GetAffinityRank(*this));
}

int32_t Human::GetSatisfaction(int32_t qualityBase, int32_t qualityBonus, int32_t affinityBonus, int32_t affinityRank) {
    constexpr std::array MIN = {70, 75, 80, 85, 90, 92, 94, 96, 98, 99, 100};  // percent, by rank
    // Higher ranks raise the floor of the draw and ranks beyond the table use its last entry. Rank
    // 0 starts at 70 percent.
    const int32_t percent = At(MIN, std::min(affinityRank, ChipModel::AFFINITY_MAX)) + VfUtil::Random(20);
    // With a bonus of 120, a quality of 50 and 80 percent drawn, this is 60 and then 48.
    const int32_t satisfaction = affinityBonus * (qualityBase + qualityBonus) / 100 * percent / 100;
    // Rounding must not turn a building of some quality into one that pleases nobody.
    return satisfaction == 0 && qualityBase > 0 ? 1 : satisfaction;
}

bool Human::SpecialSatisfaction(const Building* building, bool force, int32_t fukidashiId) {
    // Any one of the three is enough: a lucky draw, the global switch, or force.
    if (!RollPercent(GetSpecialChance(*this)) && S::ForceSatisfaction != 1 && !force) return false;
    if (fukidashiId >= 0) SetFukidashi(fukidashiId, BALLOON_SHORT, 0);
    else if (fukidashiId == BALLOON_OF_BUILDING && building) Praise(*this, *building);
    return true;
}

// A repeater's gain is booked at once and the gauge only shows it; an invited guest's is booked as it is shown.
void Human::AddSatisfaction(int32_t value, Building* facility) {
    Character& chara = Deref(GetCharacter());
    addSatisfactionValue_ = value;
    addSatisfactionFrame_ = 1;
    addSatisfactionBuild_ = facility;
    // Read before the booking below, so that the gauge starts from the old value and old maximum.
    addSatisfactionNow_ = IsInvited() ? inviteSatisfaction_ : chara.satisfaction_;
    addSatisfactionMax_ = IsInvited() ? GetInviteSatisfactionMax() : chara.GetSatisfactionMax();
    addRepeaterFrame_ = 0;
    addRepeaterNow_ = chara.repeater_;
    if (IsInvited()) return;

    chara.AddSatisfaction(value);
    // The difference made by the booking is the number of steps gained, which the gauge plays out
    // when it rolls over.
    addRepeaterUp_ = chara.repeater_ - addRepeaterNow_;
    const Human* const shown = chara.dispSatisfaction_;
    // Several people can share one character. The display passes to this one only when the one
    // shown has finished both its gauge and its count.
    if (!shown || (shown->addSatisfactionFrame_ == 0 && shown->addRepeaterFrame_ == 0)) chara.dispSatisfaction_ = this;
}

void Human::RepeaterUpEvent(int32_t up) {
    if (up <= 0) return;
    AppData& app = AppData::GetInstance();
    Deref(app.popup_)
        .Add(PopupMessage::ID_REPEATER, "", VfDataPack::From(GetCharacter()), nullptr, IntList{up, MoneyUp()});
    app.PlaySe(R::Sound::SE_LVUP_YS);
}

float Human::GetClaimLevel() const {
    const Character& chara = Deref(GetCharacter());
    // Forty steps as a repeater raise the claim by a whole level, 20 by half a level.
    return IsInvited() ? chara.GetDifficulty() : chara.GetDifficulty() + static_cast<float>(chara.repeater_) / 40;
}

int32_t Human::GetClaimValue(float claimLevel) const {
    // Invited guests claim more: at level 5 they reach 38, flattened to 34, while others reach 26,
    // flattened to 24.
    return IsInvited() ? HalveAbove(ToInt(claimLevel * 6 + 8), 30) : HalveAbove(ToInt(claimLevel * 4 + 6), 22);
}

// Each failure makes the next invitation easier.
int32_t Human::GetInviteSatisfactionMax() const {
    // 45 at first, 40 after one failure and 35 from the second on.
    return IsInvited() ? 45 - 5 * std::min(QuestData::Get(inviteQuestId_).inviteFailedCount_, 2) : 100;
}

void Human::DoInviteResult() {
    QuestData& quest = QuestData::Get(inviteQuestId_);
    const std::string& name = Deref(GetCharacter()).name_;
    AppData::GetInstance().ExecEvent(EventData::ID_INVITE_RESULT, name);
    S::TalkChara = charaId_;
    // Must be compared before the failure is counted below, as that count lowers the maximum.
    if (inviteSatisfaction_ < GetInviteSatisfactionMax()) {
        TellVerdict(quest.inviteFailed_, EventData::ID_INVITE_FAILURE, name);
        quest.Cancel(false);
        ++quest.inviteFailedCount_;
    } else {
        TellVerdict(quest.inviteSucceed_, EventData::ID_INVITE_SUCCESS, name + GetPresentName(quest.inviteSucceed_));
        quest.Complete();
    }
    // The inn is left while home_ is still set, and the quest id is dropped last, since the quest
    // and its maximum are looked up by it.
    LeaveInn(*this);
    home_ = nullptr;
    inviteQuestId_ = -1;
}

}  // namespace game
