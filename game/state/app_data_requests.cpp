// When requests appear and when they are done. What they then do is up to QuestData.
#include <algorithm>

#include "framework/script/script_data.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/quest_data.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/behaviours/inn.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Ticks.
constexpr int32_t USUAL_APPEAR_WAIT = 40;  // after its terms are met
constexpr int32_t TICKER_WAIT = 20;        // more, while the ticker has something else to say
constexpr int32_t COMPLETE_WAIT = 20;      // for which it is shown as done

// The requests of a group come one at a time, in their order.
bool IsHeldBack(const QuestData& quest) {
    // -1 stands for no group, so such a request never waits for another.
    if (quest.groupId_ == -1) return false;
    for (const QuestData* const other : QuestData::data()) {
        if (other->groupId_ != quest.groupId_) continue;
        // A request does not hold itself back, as its sort_ is not below its own. If the first of
        // three is done and the others are unknown, the second is free and the third must wait.
        if (other->IsOpen() || (other->state_ == QuestData::STATE_UNFINDED && other->sort_ < quest.sort_)) return true;
    }
    return false;
}

void AwaitAppearance(QuestData& quest) {
    if (quest.delayAppear_ > 0) {
        // Terms and group are looked at only when the delay starts. Once it runs, the request will
        // appear even if the terms cease to hold.
        if (--quest.delayAppear_ > 0) return;
        // A busy ticker puts the appearance off by another 20 ticks, as often as needed, so that
        // the notice is not lost among other messages.
        if (PopupMessage::Count() == 0) quest.Appear(/*notice=*/true);
        else quest.delayAppear_ = TICKER_WAIT;
    } else if (!quest.IsRandomQuest() && quest.HasTerms() && quest.CheckTerm() && !IsHeldBack(quest)) {
        // A wait of its own goes before the usual one, and 0 means that it has none.
        quest.delayAppear_ = quest.appearWait_ != 0 ? quest.appearWait_ : USUAL_APPEAR_WAIT;
    }
}

void SeatInOxCart(AppData& apdat, Human& guest) {
    const auto cart = std::make_shared<Human>(&apdat.Map(), Human::TYPE_VEHICLE, 0);
    // The cart takes over the guest's place, direction and time of appearance, so it sets out as
    // he would have.
    cart->Position = guest.Position;
    cart->dir_ = guest.dir_;
    cart->routeGroup_ = {0};
    cart->appearTime_ = guest.appearTime_;
    cart->ChangeState(Human::STATE_NORMAL);
    cart->passengers_.emplace_back(&guest);
    apdat.World().Add(cart);
    // Drops the route that AppearCustomer gave him, since the cart does the travelling now.
    guest.task_->Clear();
    guest.ChangeState(Human::STATE_RIDE);
    screens::ShowWalker(*cart);
}

void AwaitGuest(AppData& apdat, QuestData& quest) {
    // One guest per request: once human_ is set, nobody else is sent for. Until endInvestTime_
    // nothing happens either.
    if (quest.human_ || S::Gametime < quest.endInvestTime_) return;
    const Building* const building = quest.GetInviteInn();
    // With no inn left to invite to, the request is called off.
    if (!building) return quest.Cancel(/*popup=*/true);
    const Inn& inn = library::Deref(building->GetExtension<Inn>());
    if (inn.GetStayNum() > inn.GetStayMax()) return;

    Human* const guest = apdat.AppearCustomer(library::Deref(quest.GetConditionTarget<Character>()));
    // There was no gate to come in by. Nothing has been noted in the request yet, so the next call
    // tries again.
    if (!guest) return;
    guest->inviteQuestId_ = quest.id_;
    quest.human_ = guest;
    screens::ShowInviteComing(*guest, quest);
    if (quest.inviteVehicle_ == QuestData::InviteVehicles::Cow) SeatInOxCart(apdat, *guest);
}

// True: it has been completed.
bool Pursue(AppData& apdat, QuestData& quest) {
    // Counted before progress is looked at, so a request once found complete stays complete.
    // Complete follows 20 calls after that.
    if (quest.completeWait_ > 0) {
        if (--quest.completeWait_ > 0) return false;
        quest.Complete();
        return true;
    }
    bool is_complete = false;
    quest.GetProgress(is_complete);
    if (is_complete) quest.completeWait_ = COMPLETE_WAIT;
    if (quest.type_ == QuestData::Types::Invite) AwaitGuest(apdat, quest);
    return false;
}

}  // namespace

// Stops at the first request that gets completed and returns true; those with lower ids wait for
// the next call. Unknown requests are moved towards appearing, accepted ones towards completion.
bool AppData::UpdateQuest() {
    const int32_t shown = GetShowChallengeQuestId();
    for (auto id = static_cast<int32_t>(QuestData::data().size()) - 1; id >= 0; --id) {
        QuestData* const quest = QuestData::FromId(id);
        if (!quest) continue;
        if (quest->state_ == QuestData::STATE_UNFINDED) {
            AwaitAppearance(*quest);
        } else if (quest->state_ == QuestData::STATE_CHALLENGE) {
            if (id == shown) ++S::ChallengeQuestFrame;
            if (Pursue(*this, *quest)) return true;
        }
    }
    return false;
}

int32_t AppData::GetInvestNum() const {
    const auto is_under_way = [](const QuestData& quest) {
        return quest.type_ == QuestData::Types::Invest && quest.state_ == QuestData::STATE_CHALLENGE;
    };
    return static_cast<int32_t>(QuestData::Select(is_under_way).size());
}

// With S::InvestCapacity at 0 two can run at once.
int32_t AppData::GetInvestMax() const { return S::InvestCapacity + 2; }

// Returns the running investment that ends first, or -1 if there is none, and puts into num how
// many are running. The excluded one counts for neither.
int32_t AppData::GetChallengeInvestQuestId(int32_t& num, int32_t excludeQuestid) const {
    const QuestData* first = nullptr;
    num = 0;
    for (const QuestData* const quest : QuestData::invests) {
        if (quest->state_ != QuestData::STATE_CHALLENGE || quest->id_ == excludeQuestid) continue;
        ++num;
        if (!first || quest->endInvestTime_ < first->endInvestTime_) first = quest;
    }
    return first ? first->id_ : -1;
}

int32_t AppData::GetShowChallengeQuestId() const {
    int32_t num = 0;
    // A request chosen in S::ChallengeQuest goes first. Otherwise the investment that ends soonest
    // is shown, and -1 means none.
    return S::ChallengeQuest != -1 ? S::ChallengeQuest.Value() : GetChallengeInvestQuestId(num);
}

// The character may be the client or the one to be rescued. The state of the request is not looked
// at, so the caller must do so if it matters.
QuestData* AppData::GetImmigrantQuest(const Character& chara) const {
    for (QuestData* const quest : QuestData::data()) {
        if (quest->client_ != chara.id_ && quest->rescueChara_ != chara.id_) continue;
        if (quest->BringsResident()) return quest;
    }
    return nullptr;
}

}  // namespace game
