// All that somebody pays, earns and learns at a building.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/job_data.h"
#include "game/people/duties.h"
#include "game/people/figure_draw.h"
#include "game/people/mounts.h"
#include "game/resources/r.h"
#include "game/shared/fukidashi.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "library/types/graph.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::Deref;
using library::Graph;
using library::Point;
using library::PointF;
using library::ToInt;

namespace {

// Plays the sound of an amount, and returns where its number goes: over the head, or over the balloon.
Point RingUp(Human& human, int32_t sound) {
    constexpr float BALLOON_HEIGHT = 20;
    constexpr int32_t AMOUNT_TICKS = 30;
    PointF at = human.GetFukidashiPosition();
    // An open balloon pushes the number 20 higher. Without one, amountUntil_ is set instead, to 30
    // frames from now.
    if (human.FukidashiObject()) at.H += BALLOON_HEIGHT;
    else human.amountUntil_ = HotelTime::Time() + AMOUNT_TICKS * AppData::FRAME_TIME;
    AppData::GetInstance().PlaySe(sound, at);
    return Point(at);
}

// Null until it is due, and when the building is no longer there.
Building* TakeIfDue(const Human& human, std::optional<Human::DelayedPayment>& payment) {
    // Each call uses up one tick: a wait of 3 gives null twice and falls due on the third call.
    if (!payment || --payment->wait > 0) return nullptr;
    // Emptied before the building is looked up, so a payment is tried once and is dropped if the
    // building has gone or another model stands in its place.
    const Human::DelayedPayment due = *std::exchange(payment, std::nullopt);
    Building* const building = human.map_->GetBuildingFromLocation(due.xi, due.yi);
    return building && building->ModelId() == due.modelId ? building : nullptr;
}

void GainJobExperience(Character& chara) {
    const JobData* const job = chara.GetJob();
    // Experience is gathered as a Beginner alone, so a Master passes through here unchanged and
    // mastery is reported once.
    if (!job || At(chara.jobRank_, job->id_) != Character::JobRanks::Beginner) return;
    int32_t& experience = At(chara.jobExp_, job->id_);
    // With expMax_ at 10, the step from 9 to 10 reaches the limit and falls through to the
    // promotion below.
    experience = std::min(experience + 1, job->expMax_);
    if (experience < job->expMax_) return;
    At(chara.jobRank_, job->id_) = Character::JobRanks::Master;
    AppData::GetInstance().jobMasterTask_.push_back({chara.id_, job->id_});
}

// Only the first that is sold here, and that it could have, is thought about.
void ThinkOfBuyingMount(Human& resident) {
    const Character& chara = Deref(resident.GetCharacter());
    // stayGetVehicle_ at -1 means that no mount has been chosen yet; a choice already made is
    // kept.
    if (resident.stayGetVehicle_ != -1 || !resident.stayPayFacility_ || chara.Check(Character::FLAG_VELMO)) return;
    for (const VehicleData* const mount : VehicleData::data()) {
        if (mount->build_ != resident.stayPayFacility_->ModelId()) continue;
        if (At(chara.vehicleRideCount_, mount->id_) != Character::MOUNT_NOT_OWNED || mount->price_ > resident.Money())
            continue;
        if (mount->job_ != -1 && mount->job_ != chara.job_) continue;
        // A ratio of 100 or more is bought outright, a lower one just during a stay with
        // stayPaySpecial_. The return below ends the search either way, so a mount passed over
        // does not lead to the next in the list.
        if (mount->buyRatio_ >= 100 || resident.stayPaySpecial_) resident.stayGetVehicle_ = mount->id_;
        return;
    }
}

// What a visit teaches of one status; 0 more often than not. A good address teaches more, and a new building too.
int32_t DrawStatusGain(const Building& facility, int32_t present, int32_t strength) {
    int32_t cap = facility.GetLandValue() / 10 + 10;
    // Each point of strength beyond the first raises the cap by a fifth. Land value 100 and
    // strength 3 give 20, then 20 + 20 * 2 * 20 / 100 = 28.
    cap += cap * (strength - 1) * 20 / 100;
    const int32_t chance = present < cap / 2 ? 50 : present < cap ? 30 : 10;
    // Falls from 200 to 100 over the first two gains taught by the building. A chance of 50
    // therefore becomes 50 * 200 / 100 = 100 at a building that has taught nothing yet.
    const int32_t novelty = Graph::Easing(200, 100, 2, facility.statusUpCount_, 0);
    if (!RollPercent(chance * novelty / 100)) return 0;
    const int32_t gain = VfUtil::Random(strength) + 1;
    // At or above the cap the gain is halved in whole numbers, so a gain of 1 becomes 0 and
    // PayStatus drops it.
    return present < cap ? gain : gain / 2;
}

// Percent; it grows with the square root of the appeal.
int32_t GetMassPurchaseChance(int32_t quality, int32_t affinityBonus) {
    int32_t chance = 10;
    auto appeal = static_cast<float>(quality * affinityBonus / 100);
    // Each round takes a slightly larger bite out of the appeal for one more percent. An appeal of
    // 3 loses 1, then 1.1, leaving 0.9, which is less than the next step of 1.2: the chance is 12.
    // Below 1 it stays 10.
    for (float step = 1; step <= appeal; step += 0.1f) appeal -= step, ++chance;
    return chance;
}

void FinishMassPurchase(Human& buyer) {
    buyer.massBuyCharge_.reset();
    Building* const shop = buyer.lastStayBuild_;
    if (shop && buyer.type_ == Human::TYPE_TRAVELLER) {
        const bool was_buying = std::exchange(buyer.stayMassBuy_, false);  // which forbids a special pleasure
        buyer.PaySatisfaction(*shop, 0, Human::SatisfactionTypes::Good, Human::BALLOON_OF_BUILDING);
        buyer.stayMassBuy_ = was_buying;
        // Such a purchase leaves the traveller at least one point of satisfaction, even if the
        // building's own came to nothing.
        if (buyer.addSatisfactionValue_ <= 0) {
            buyer.AddSatisfaction(1, shop);
            buyer.addSatisfactionFace_ = 1;
        }
    }
    buyer.faceFlag_ = FaceFlag::SmileEye;
    buyer.faceFlagWait_ = BALLOON_USUAL;
    buyer.SetFukidashi(Fukidashi::SUBARASII, BALLOON_USUAL, 0);
}

}  // namespace

// Keeps the model and the cell instead of a pointer, so that TakeIfDue can look the building up
// afresh after the wait.
Human::DelayedPayment Human::DelayedPayment::At(const Building& facility, int32_t wait) {
    return {wait, facility.ModelId(), facility.xi_, facility.yi_};
}

void UpdateDelayedPayments(Human& human) {
    // Paid with a delay of 0, which takes the immediate branch; any other delay here would put the
    // payment off again.
    if (Building* const facility = TakeIfDue(human, human.payChargeDelay_)) human.PayCharge(*facility, 0);
    if (Building* const facility = TakeIfDue(human, human.payStatusDelay_)) human.PayStatus(*facility, 0);
    if (Building* const facility = TakeIfDue(human, human.addSatisfactionDelay_)) {
        human.PaySatisfaction(*facility, 0, Human::SatisfactionTypes::Auto, Human::BALLOON_OF_BUILDING);
    }
}

// --- Amounts over its head ----------------------------------------------------------------------------------

void Human::AddPoint(int32_t points, bool best) {
    AppData& app = AppData::GetInstance();
    app.AddPoint(points);
    const Point at = RingUp(*this, R::Sound::ITEMDATA);
    MyEffect::AddPoint(at.X, at.Y, at.H + 5, points, best);
    app.TryExecEvent(EventData::ID_GET_POINT);
}

void Human::AddMoney(int32_t money, bool best, int32_t report) {
    AppData::GetInstance().AddMoney(money, report);
    const Point at = RingUp(*this, R::Sound::MONEY_NYUUKIN);
    // RingUp has already sounded and set the time for the number, so a mass purchase loses the
    // figure and nothing else.
    if (!stayMassBuy_) MyEffect::AddSurplus(at.X, at.Y, at.H, money, best);  // that has a show of its own
}

void Human::SubMoney(int32_t money, int32_t report) {
    AppData::GetInstance().SubMoney(money, report);
    const Point at = RingUp(*this, R::Sound::MONEY_SHUKKIN);
    MyEffect::AddCost(at.X, at.Y, at.H, money);
}

void Human::AddWage(int32_t money) {
    // Goes into the human's own purse, unlike AddMoney and SubMoney, which change the town's
    // funds.
    SetMoney(Money() + money);
    const Point at = RingUp(*this, R::Sound::MONEY_NYUUKIN);
    MyEffect::AddWage(at.X, at.Y, at.H, money, this);
}

// --- Charges and wages --------------------------------------------------------------------------------------

void Human::PayCharge(Building& facility, int32_t delay) {
    // Set before the delay is looked at, so a postponed payment already counts as made for this
    // stay. Stamina, however, is taken when it falls due.
    stayPayCharge_ = true;
    if (delay > 0) {
        payChargeDelay_ = DelayedPayment::At(facility, delay);
        return;
    }
    SubStamina(Deref(facility.Model()).GetStaminaCost());
    if (facility.Check(ChipModel::FLAG_WORKSHOP)) {
        Character& chara = Deref(GetCharacter());
        AddWage(chara.GetWage());
        GainJobExperience(chara);
    } else {
        if (stayMassBuy_ && massBuyCharge_) {
            // Starts the show instead of charging. UpdateMassPurchase takes the money later
            // through the other PayCharge, and the return here means that no mount is considered
            // for this stay.
            massBuyCharge_->frame = 1;
            return;
        }
        int32_t least = 0, most = 0;
        facility.GetTotalCharge(least, most);
        PayCharge(GetCharge(&facility, least, most), &facility);
    }
    if (type_ == TYPE_RESIDENTS) ThinkOfBuyingMount(*this);
}

int32_t Human::GetCharge(const Building* build, int32_t baseCharge, int32_t maxCharge) const {
    const int32_t charge = DrawBetween(baseCharge, maxCharge);
    // With a building the price is not cut down to the purse; the shortfall is dealt with in
    // PayCharge.
    return build ? charge : std::min(charge, Money());
}

// The town gets all of it, even what the purse did not hold.
void Human::PayCharge(int32_t charge, Building* facility) {
    stayPayCharge_ = true;
    if (!facility) charge = std::min(charge, Money());
    if (charge < 1) return;
    AddMoney(charge, false, AppData::REPORT_FACILITY);
    // A charge of 500 at a facility from a purse of 300 gives the town 500, empties the purse and
    // adds 500 to consumeMoney_. Without a facility the charge is first cut to 300.
    SetMoney(std::max(Money() - charge, 0));
    consumeMoney_ += charge;
    if (!facility) return;
    facility->profit_ += charge;
    facility->thisMonthProfit_ += charge;
}

bool Human::PayStatus(Building& facility, int32_t delay) {
    stayPayStatus_ = true;
    Character* const chara = GetCharacter();
    if (!chara || type_ == TYPE_TRAVELLER || stayMassBuy_) return false;
    if (delay > 0) {
        payStatusDelay_ = DelayedPayment::At(facility, delay);
        // With a delay, true says that the lesson is scheduled, not that anything will be learnt;
        // the draw is made when it falls due.
        return true;
    }
    const IntList& strengths = Deref(facility.Model()).statusUp_;
    std::vector<Fukidashi::StatusGain> gains;
    for (int32_t status = 0; status < std::ssize(strengths); ++status) {
        const int32_t strength = At(strengths, status);
        const int32_t amount = strength > 0 ? DrawStatusGain(facility, chara->GetStatus(status), strength) : 0;
        if (amount > 0) gains.push_back({status, amount});
    }
    if (gains.empty()) return false;
    // Every status is drawn for separately, but one gain at most is applied per visit.
    const Fukidashi::StatusGain gain = PickOne(gains);
    At(chara->status_, gain.status) += gain.amount;
    SetFukidashi(Fukidashi::STATUS_UP2, BALLOON_LONG, 0, gain);
    // Wears off the novelty that DrawStatusGain grants. Visits that teach nothing return earlier
    // and leave the count as it is.
    ++facility.statusUpCount_;
    return true;
}

void Human::PutHarvest(bool evt) {
    if (!carry_) return;
    // Emptied as it is read, so the same harvest cannot be credited twice.
    const int32_t worth = *std::exchange(carry_, std::nullopt);
    AppData& app = AppData::GetInstance();
    // Without evt the town is credited silently: no sound, no number and no event.
    if (!evt) {
        app.AddMoney(worth, AppData::REPORT_FACILITY);
        return;
    }
    if (!app.CheckAlreadyEvent(EventData::ID_HARVEST_FIRST)) {
        // The event names the farm if the town has no field, whichever of the two the harvest came
        // from.
        const int32_t field = map_->BuildingsOf(ChipModel::ID_FIELD).empty() ? ChipModel::ID_FARM : ChipModel::ID_FIELD;
        app.ExecEvent(EventData::ID_HARVEST_FIRST, ChipModel::Get(ChipModel::ID_WAREHOUSE).name_ + '\t' +
                                                       Macro::YEN(worth) + '\t' + ChipModel::Get(field).name_);
    }
    AddMoney(worth, false, AppData::REPORT_FACILITY);
}

// --- Buying a shop empty ------------------------------------------------------------------------------------

// The more people there are, the rarer it is for each.
bool Human::DoMassShopping(Building& building) {
    if (!building.Check(ChipModel::FLAG_MASS) || !building.Check(ChipModel::FLAG_VISIT)) return false;
    if (building.massBuyWait_ > 0 || stayPaySpecial_) return false;
    if (!AppData::GetInstance().CheckOverTime(1, 5) || building.GetCharge() <= 0) return false;

    // Those already on their way out carry FLAG_EXIT and are not counted.
    const auto people = static_cast<int32_t>(std::ranges::count_if(
        Deref(World).GetObjects<Human>(), [](const Human* human) { return !human->Check(FLAG_EXIT); }));
    const int32_t quality = building.GetQuality();
    if (!RollPercent(ThinOut(GetMassPurchaseChance(quality, building.GetAffinityBonus(*this)), people, 20)))
        return false;
    // More people lengthen the pause and quality shortens it. With 50 people and quality 60 it is
    // (1200 + 1200) / (2 + 1) = 800.
    building.massBuyWait_ = ToInt(static_cast<float>(1200 + 24 * people) / (static_cast<float>(quality) / 30 + 1));
    return true;
}

void UpdateMassPurchase(Human& human) {
    constexpr int32_t CHIME = 5, PAYMENT = 60, END = 80;  // frames of the show
    // Requires massBuyCharge_ to hold a purchase, as it is read without a test; the caller has to
    // see to that.
    Human::MassPurchase& purchase = *human.massBuyCharge_;
    // Frame 0 means that the purchase is arranged but PayCharge has not started it yet.
    if (purchase.frame < 1) return;
    ++purchase.frame;
    if (purchase.frame == CHIME) AppData::GetInstance().PlaySe(R::Sound::SE_4_DO_SP, human.Position);
    if (purchase.frame == PAYMENT) human.PayCharge(purchase.charge, human.lastStayBuild_);
    // Must stay the last step: it resets massBuyCharge_, and purchase refers to what that holds.
    if (purchase.frame >= END) FinishMassPurchase(human);
}

}  // namespace game
