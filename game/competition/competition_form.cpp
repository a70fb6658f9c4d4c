#include "game/competition/competition_form.h"

#include <algorithm>

#include "framework/world/world_component.h"
#include "game/competition/keiba/keiba_form.h"
#include "game/competition/kemari/kemari_form.h"
#include "game/competition/poem/poem_form.h"
#include "game/competition/sumo/sumo_form.h"
#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/forms/parts/game_view.h"
#include "game/people/human.h"
#include "game/people/tasks/human_task.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/map/game_map.h"
#include "library/app/canvas.h"
#include "library/io/log.h"
#include "library/types/graph.h"

namespace game {

using library::At;

namespace {

constexpr int32_t MUSIC_FROM = 30, CLOSING_STEPS = 60;

std::shared_ptr<CompetitionForm> MakeGame(CompetitionData& competition) {
    switch (competition.type_) {
    case CompetitionData::Types::Sumou: return std::make_shared<SumoForm>(competition);
    case CompetitionData::Types::Kemari: return std::make_shared<KemariForm>(competition);
    case CompetitionData::Types::Poem: return std::make_shared<PoemForm>(competition);
    case CompetitionData::Types::Keiba: return std::make_shared<KeibaForm>(competition);
    }
    return nullptr;
}

bool IsSelectKind(int32_t type) { return (type & ~0xFFFF) == GameView::VALUE_SELECT; }

// They come in by one gate, one behind the other.
void BringMembersHome(AppData& app) {
    constexpr int32_t TICKS_APART = 10;
    GameMap::EntryPoint gate;
    int32_t wait = 0;
    for (Human* human : app.World().GetObjects<Human>()) {
        if (human->state_ != Human::STATE_COMPETITION) continue;
        if (!gate) gate = app.Map().GetEntryPoint(human->home_.get(), true);
        if (gate) {
            human->dir_ = gate->dir_;
            human->Position = gate->GetEnterPosition();
        }
        human->ChangeState(Human::STATE_HIDE);
        human->task_->AddWait(wait);
        human->task_->AddState(Human::STATE_NORMAL);
        human->task_->AddReturnHome();
        wait += TICKS_APART;
    }
}

}  // namespace

void screens::HoldCompetition(CompetitionData& competition) {
    AppData& app = AppData::GetInstance();
    app.frmComp_ = MakeGame(competition);
    if (app.frmComp_) app.Push(app.frmComp_);
    else library::Log::Swallowed("competition " + std::to_string(competition.id_) + " is of no known type");
}

CompetitionForm::CompetitionForm(CompetitionData& competition, int32_t openingSteps)
    : MyFormBase(framework::FormStyles::FullDialog), competition_(competition), openingSteps_(openingSteps) {}

bool CompetitionForm::Init() {
    MyFormBase::Init();
    ChangeState(STATE_OPEN);
    MakeContestants();
    InitGame();
    return true;
}

bool CompetitionForm::Finish() {
    if (apdat_ && apdat_->frmComp_.get() == this) apdat_->frmComp_.reset();
    return MyFormBase::Finish();
}

// Kemari's rivals are teams that are never seen; its one participant is only the face on the card.
void CompetitionForm::MakeContestants() {
    const std::vector<std::string>& teams = competition_.teams_;
    const IntList& people = competition_.participants_;
    const bool are_seen = competition_.type_ != CompetitionData::Types::Kemari;
    contestants_.resize(are_seen ? people.size() : std::max(teams.size(), people.size()));
    for (std::size_t i = 0; i < contestants_.size(); ++i) {
        if (i < teams.size()) contestants_[i].teamName_ = teams[i];
        if (are_seen) contestants_[i].charaId_ = people[i];
    }
}

void CompetitionForm::KeepRivals(int32_t count) {
    contestants_.resize(std::min<std::size_t>(contestants_.size(), count));
}

float CompetitionForm::GetRivalPower(int32_t index, float weakest) const {
    const auto last = static_cast<float>(std::ssize(contestants_) - 1);
    return library::Graph::Easing(1.0f, weakest, last, static_cast<float>(index), 0.0f) *
           competition_.GetPower(competition_.level_);
}

Character& CompetitionForm::GetMember(int32_t index) const { return Character::Get(At(competition_.member_, index)); }

Entrant CompetitionForm::GetOwnEntrant(int32_t index) const {
    return {&GetMember(index), competition_.GetPower(GetMember(index)), true};
}

Entrant CompetitionForm::GetRivalEntrant(int32_t index) const {
    const Contestant& rival = At(contestants_, index);
    return {&Character::Get(rival.charaId_), rival.power_, false};
}

std::string CompetitionForm::Describe(const Entrant& entrant) {
    return entrant.chara->name_ + "(" + std::to_string(entrant.power) + ")";
}

// --- A step -----------------------------------------------------------------------------------------------------

bool CompetitionForm::Update() {
    UpdateState();
    UpdateArena();
    UpdateEffects();
    UpdateComponents();
    return true;
}

void CompetitionForm::UpdateState() {
    if (state_ == STATE_MAIN || (state_ == STATE_OPEN && frame_ >= MUSIC_FROM)) apdat_->PlayBgm(R::Sound::TOURNAMENT);
    ++frame_;
    if (state_ == STATE_MAIN) {
        UpdateScene();
    } else if (state_ == STATE_OPEN && frame_ >= openingSteps_) {
        ChangeState(STATE_MAIN);
        ChangeScene(Scenes::Enter);
    } else if (state_ == STATE_CLOSE && frame_ == CLOSING_STEPS) {
        CompetitionEnd();
    }
}

void CompetitionForm::ChangeScene(Scenes scene) {
    scene_ = scene;
    frame_ = 0;
    OnChangeScene(scene);
}

CompetitionEffect& CompetitionForm::AddEffect(CompetitionEffect::Types type, const library::PointF& pos) {
    return effects_.emplace_back(type, pos);
}

void CompetitionForm::UpdateEffects() {
    for (CompetitionEffect& effect : effects_) {
        ++effect.frame_;
        OnUpdateEffect(effect);
    }
    std::erase_if(effects_, [](const CompetitionEffect& effect) { return effect.IsOver(); });
}

int32_t CompetitionForm::GetTouchValue(int32_t type, int32_t index) {
    return IsSelectKind(type) ? select_ : MyFormBase::GetTouchValue(type, index);
}

void CompetitionForm::SetTouchValue(int32_t type, int32_t value) {
    if (IsSelectKind(type)) select_ = value;
    else MyFormBase::SetTouchValue(type, value);
}

// --- The end ----------------------------------------------------------------------------------------------------

bool CompetitionForm::IsResultRead() {
    return resultTable_.IsComplete(frame_) && GetCanvas().CheckKeyPulse(library::Canvas::KEY_SELECT);
}

void CompetitionForm::ReportResult(int64_t score, bool isLowerBetter) {
    CompetitionData& row = competition_;
    if (row.highRank_ == -1 || resultRank_ < row.highRank_) row.highRank_ = resultRank_;
    if (row.highScore_ == -1 || (isLowerBetter ? score < row.highScore_ : score > row.highScore_))
        row.highScore_ = score;

    const int32_t prize = row.GetPrize(resultRank_);
    const AppData::Argi argi = {prize, row.id_, row.resultEvent_};
    S::TalkChara = row.organizer_;
    if (resultRank_ == 1) apdat_->ExecEvent(EventData::ID_COMPETITION_WIN, YEN(prize) + "\t" + row.GetName(), argi);
    else apdat_->ExecEvent(EventData::ID_COMPETITION_LOSE, YEN(prize), argi);
    ChangeState(STATE_CLOSE);
}

void CompetitionForm::CompetitionEnd() {
    // The notice of the prize may have taken it to its next level by now.
    if (competition_.state_ != CompetitionData::STATE_HIDE) {
        competition_.ChangeState(competition_.highRank_ == 1 ? CompetitionData::STATE_CLEAR
                                                             : CompetitionData::STATE_FINDED);
    }
    BringMembersHome(*apdat_);
    Pop();
}

}  // namespace game
