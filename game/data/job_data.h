// What a resident does for a living, and who may ask to take it up.
#pragma once

#include "game/data/row.h"

namespace game {

class Building;
class Character;
class Human;
class QuestData;

class JobData : public FindableRow<JobData> {
public:
    static constexpr int64_t FLAG_INIT_FIND = 1;
    static constexpr int32_t IMGFLAG_TRIMING = 1, IMGFLAG_FRONT = 2, IMGFLAG_BACK = 4;

    // Its looks, by gender.
    IntTable clothes_, hats_;
    IntList backs_;
    std::vector<bool> trimings_;  // the hat hides the hair
    IntList luggageStraps_;

    IntList workshops_;   // models
    int32_t expMax_ = 0;  // makes a master
    int32_t wage_ = 0;
    IntList wageBonus_;
    IntList changeStatus_;  // what taking it up asks of each status
    int32_t changeCost_ = 0;
    int32_t changeTermJob_ = 0;  // to be mastered first; −1: none
    IntTable statusBonus_;       // of a master: status, amount

    // Who brings its request.
    IntList termsResidentsStatus_;          // by status; −1: any
    IntList termsResidentsJobs_;            // one of these jobs
    IntList termsResidentsBuilds_;          // at a building of one of these models
    int32_t termsResidentsBuildValue_ = 0;  // with this land value; −1: any
    ScriptPtr termsScript_;
    std::string explain_;

    bool hasTermsResidents_ = false;
    QuestData* jobQuest_ = nullptr;  // the request that opens it

    static inline std::vector<JobData*> jobQuestJobs_;  // those that have one

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnNewGame() override;

    using IBaseData::CheckTerm;
    bool CheckTerm(const Human& h, const Building* build) const;  // this walker, there, brings the request

private:
    bool CheckResident(const Character& chara, const Building* build) const;
};

}  // namespace game
