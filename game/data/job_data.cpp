/*
 * Decides which walker may bring the request that opens a job. Loading ties each job to the quest
 * whose completion script changes to it, and both sides keep a pointer to the other. CheckTerm
 * then combines the state of that quest, the job's own script and the terms for the resident and
 * the building.
 */
#include "game/data/job_data.h"

#include <algorithm>

#include "framework/core/data/data_fields.h"
#include "framework/script/script_engine.h"
#include "game/data/character.h"
#include "game/data/quest_data.h"
#include "game/data/row_rules.h"
#include "game/people/human.h"
#include "game/save/save_data.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/buildings/building.h"

namespace game {

using library::At;

namespace {

bool IsAskingForJob(const Character& chara) {
    return std::ranges::any_of(QuestData::data(), [&](const QuestData* quest) {
        return quest->relatedJob_ && quest->IsOpen() && quest->client_ == chara.id_;
    });
}

bool MayBeClient(const Character& chara, const QuestData& quest) {
    // A fixed first client excludes everybody else; only without one do the weights for gender and
    // age decide, and both must be at least 1.
    if (quest.firstClient_ != -1) return quest.firstClient_ == chara.id_;
    return quest.GetGenderWeight(chara) >= 1 && quest.GetAgeWeight(chara) >= 1;
}

}  // namespace

const framework::DataFormat& JobData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(JobData, clothes_, hats_, backs_, trimings_, luggageStraps_, workshops_, expMax_, wage_, wageBonus_,
                    changeStatus_, changeCost_, changeTermJob_, statusBonus_, termsResidentsStatus_,
                    termsResidentsJobs_, termsResidentsBuilds_, termsResidentsBuildValue_, termsScript_, explain_,
                    state_),
        "jobs.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_JOBS, SAVED_FIELDS(JobData, state_)};
    return format;
}

void JobData::OnLoadAll() {
    for (QuestData* quest : QuestData::data()) {
        quest->relatedJob_ = FindNamedRow<JobData>(quest->completeScript_, CustomFormula::JOBCHANGE);
        // If several quests lead to the same job, the last one stays in jobQuest_, while each of
        // them keeps its relatedJob_.
        if (quest->relatedJob_) quest->relatedJob_->jobQuest_ = quest;
    }
    // Must follow the loop, which sets the pointers that are selected by.
    jobQuestJobs_ = Select([](const JobData& job) { return job.jobQuest_ != nullptr; });
}

void JobData::OnNewGame() {
    // A list of statuses that holds nothing but −1 asks for nothing and does not count as a term.
    hasTermsResidents_ = !termsResidentsJobs_.empty() || !termsResidentsBuilds_.empty() ||
                         std::ranges::any_of(termsResidentsStatus_, [](int32_t status) { return status != -1; });
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
}

bool JobData::CheckTerm(const Human& h, const Building* build) const {
    if (h.type_ != Human::TYPE_RESIDENTS || !jobQuest_ || jobQuest_->state_ != STATE_UNFINDED) return false;
    const bool has_script = !framework::ScriptData::CheckEmpty(termsScript_);
    // A job without any terms would suit everybody, so its request is brought only if
    // FLAG_INIT_FIND is set.
    if (!has_script && !hasTermsResidents_ && !Check(FLAG_INIT_FIND)) return false;
    if (has_script && !framework::ScriptEngine::Execute(termsScript_)) return false;
    const Character& chara = library::Deref(h.GetCharacter());
    // A resident who is already the client of an open job request brings no second one.
    return CheckResident(chara, build) && !IsAskingForJob(chara) && MayBeClient(chara, *jobQuest_);
}

// Without a place to ask at, it takes a master of one of the jobs.
bool JobData::CheckResident(const Character& chara, const Building* build) const {
    for (int32_t status = 0; status < std::ssize(termsResidentsStatus_); ++status) {
        const int32_t asked = termsResidentsStatus_[status];
        // With terms of −1, 40 only the second status is looked at, and it must be 40 or more.
        if (asked != -1 && chara.GetStatus(status) < asked) return false;
    }
    if (!termsResidentsJobs_.empty() && !Contains(termsResidentsJobs_, chara.job_)) return false;
    if (termsResidentsBuilds_.empty()) {
        return termsResidentsJobs_.empty() || At(chara.jobRank_, chara.job_) == Character::JobRanks::Master;
    }
    return build && Contains(termsResidentsBuilds_, build->ModelId()) &&
           (termsResidentsBuildValue_ == -1 || build->GetLandValue() >= termsResidentsBuildValue_);
}

}  // namespace game
