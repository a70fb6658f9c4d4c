// When contests become known, and when they are held.
#include "framework/script/script_engine.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

namespace {

// UpdateCompetition walks the competitions, sending each unknown one to AwaitCompetition and
// starting the event of a ready one whose time has come. Progress towards becoming known is kept
// in delayFindTime_: NOT_COUNTING until the terms script succeeds, then a count from 0. At
// DELAYFINDTIME, AnnounceCompetition makes it known.
constexpr int32_t NOT_COUNTING = -1;

void AnnounceCompetition(AppData& apdat, CompetitionData& competition) {
    competition.ChangeState(CompetitionData::STATE_FINDED);
    competition.delayFindTime_ = NOT_COUNTING;
    S::TalkChara = competition.organizer_;
    apdat.ExecuteScript(competition.findsScript_, competition.GetName());
    if (!apdat.TryExecEvent(EventData::ID_COMPETITION_FIND_FIRST, competition.GetName())) {
        screens::ShowNewCompetition(competition);
    }
    // Others that are already counting go back to the start. The one just announced is at
    // NOT_COUNTING by now and stays there.
    for (CompetitionData* const other : CompetitionData::data()) {  // not all at once
        if (other->delayFindTime_ > 0) other->delayFindTime_ = 0;
    }
}

void AwaitCompetition(AppData& apdat, CompetitionData& competition) {
    if (competition.delayFindTime_ != NOT_COUNTING) {
        if (++competition.delayFindTime_ >= CompetitionData::DELAYFINDTIME) AnnounceCompetition(apdat, competition);
    } else if (S::CompetitionWait < 1 && !framework::ScriptData::CheckEmpty(competition.termsScript_)) {
        // Once the terms have held, they are not asked again while the count runs.
        if (framework::ScriptEngine::Execute(competition.termsScript_)) competition.delayFindTime_ = 0;
    }
}

}  // namespace

void AppData::UpdateCompetition() {
    for (CompetitionData* const competition : CompetitionData::data()) {
        if (competition->state_ == CompetitionData::STATE_UNFINDED) {
            AwaitCompetition(*this, *competition);
        } else if (competition->state_ == CompetitionData::STATE_READY && HotelTime::Time() >= competition->endTime_) {
            // Leaves the loop, so one call starts at most one competition.
            return ExecEvent(EventData::ID_COMPETITION_START, competition->GetName(), {competition->id_});
        }
    }
}

}  // namespace game
