// Who brings a request, and whom it brings into the town.
#include "game/data/quest_data.h"

#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/script/script_data.h"
#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/data/row_rules.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/buildings/building.h"

namespace game {

namespace {

// Passes only while state_ is still unfound; any change of state takes the character out of
// GetRequestImmigrants.
bool CouldStillMoveIn(const Character& chara) {
    return chara.Check(Character::FLAG_RESIDENTS) && chara.state_ == Character::STATE_UNFINDED;
}

// Those whom a request may bring into the town, the next one first.
std::vector<Character*> GetRequestImmigrants() {
    std::vector<Character*> people = Character::Select([](const Character& chara) {
        // Whoever GetImmigrantQuest already has a request for is left out, so two requests do not
        // compete for the same newcomer.
        return CouldStillMoveIn(chara) && chara.migQuest_ && !AppData::GetInstance().GetImmigrantQuest(chara);
    });
    // Equal sort_ values keep the order of ids that Select gave them.
    std::ranges::stable_sort(people, {}, &Character::sort_);
    return people;
}

bool IsSettled(const Character& resident) {
    const Human* const human = AppData::GetInstance().SearchHuman(resident);
    return human && human->home_ && !human->home_->IsConstructing();
}

// Who is away, or has asked for something before, leaves the turn to others. `weights` are by character.
void SpareTheBusy(IntList& weights) {
    const auto lower = [&](int32_t chara, int32_t percent) {
        // Zero stays zero, so nobody ruled out by gender or age comes back. A positive weight
        // never sinks below 1, so being busy alone rules nobody out.
        if (chara < 0 || library::At(weights, chara) <= 0) return;
        weights[chara] = std::max(1, weights[chara] * percent / 100);
    };
    for (const CompetitionData* competition : CompetitionData::data()) {
        if (competition->state_ != CompetitionData::STATE_READY) continue;
        for (const int32_t member : competition->member_) lower(member, 90);
    }
    // Cuts multiply over the requests of one client: two that are not open take 100 to 95 and then
    // to 90, an open one takes 100 to 10.
    for (const QuestData* quest : QuestData::data()) lower(quest->client_, quest->IsOpen() ? 10 : 95);
}

}  // namespace

bool QuestData::BringsResident() const {
    return completeScript_ && completeScript_->GetProperty(CustomFormula::EMIGRATION);
}

int32_t QuestData::GetGenderWeight(const Character& chara) const {
    return chara.gender_ == -1 ? 100 : library::At(clientAuto_, CLIENTIDX_MALE + chara.gender_);
}

int32_t QuestData::GetAgeWeight(const Character& chara) const {
    return library::At(clientAuto_, CLIENTIDX_YOUNG + chara.age_);
}

// A fixed client wins outright. Otherwise each candidate gets a weight at the index of its id, and
// chance decides only between those who share the highest weight.
int32_t QuestData::CalcClientId() const {
    using framework::VfUtil;
    if (firstClient_ != -1) return firstClient_;
    const bool wants_immigrant = library::At(clientAuto_, int32_t{CLIENTIDX_IMMIGRATION}) > 0;
    std::vector<Character*> candidates = wants_immigrant ? GetRequestImmigrants() : std::vector<Character*>();
    // Without a possible newcomer the residents are asked, even if the request wanted an
    // immigrant.
    const bool are_residents = candidates.empty();
    if (are_residents) candidates = AppData::GetInstance().GetResidentsList();
    const auto count = static_cast<int32_t>(candidates.size());
    if (count == 0) return -1;

    IntList weights(Character::data().size());
    for (int32_t i = 0; i < count; ++i) {
        const Character& chara = *candidates[i];
        if (are_residents && !IsSettled(chara)) continue;
        // Three candidates start at 103, 102 and 101, which favours the first. The divisions below
        // truncate, so at 50 percent the first two both become 51 and tie.
        const int32_t turn = wants_immigrant ? 100 + count - i : 100;
        weights[chara.id_] = turn * GetGenderWeight(chara) / 100 * GetAgeWeight(chara) / 100;
    }
    SpareTheBusy(weights);

    const int32_t highest = std::ranges::max(weights);
    // All weights are zero: anybody from the list will do, even a resident who is not settled.
    if (highest < 1) return candidates[VfUtil::Random(count)]->id_;
    std::ranges::replace_if(
        weights, [=](int32_t weight) { return weight < highest; }, 0);
    return VfUtil::RandomChoice(weights);
}

// Whom the script names, else the client, else the next who could come.
void QuestData::ChooseRescueChara() {
    if (!Calls(completeScript_, CustomFormula::EMIGRATION)) return;
    // A missing argument reads as 0, and 0 or less names nobody, so the choice falls through to
    // the client. If no branch applies, rescueChara_ keeps its value.
    const int32_t named = GetFirstArgument(completeScript_, CustomFormula::EMIGRATION).value_or(0);
    const Character* const client = Character::FromId(client_);
    if (named > 0) {
        rescueChara_ = named;
    } else if (client && CouldStillMoveIn(*client)) {
        rescueChara_ = client_;
    } else if (const std::vector<Character*> people = GetRequestImmigrants(); !people.empty()) {
        rescueChara_ = people.front()->id_;
    }
}

}  // namespace game
