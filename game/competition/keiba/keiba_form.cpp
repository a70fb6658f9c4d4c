/*
 * Runs the race as a chain of scenes: Enter, Ready, Fight, Settle, Result. UpdateScene decides
 * when the scene changes and, during the fight, reads the player's keys, while UpdateArena lets
 * the horses run and times those that cross the line. The two meet in goalTime_: once it is set, a
 * horse counts as finished, UpdateKeibaRank gives it a rank and it is steered no more. LineUp has
 * to come before anything that follows my_, since it creates the horses and sets that pointer.
 */
#include "game/competition/keiba/keiba_form.h"

#include <algorithm>
#include <array>

#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/array_util.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "library/types/graph.h"

namespace game {

using library::Canvas;

namespace {

constexpr std::array<int32_t, 3> HOOF_SOUNDS = {R::Sound::HORSE1, R::Sound::HORSE2, R::Sound::HORSE3};  // slow to fast
constexpr int32_t RUN_OUT_STEPS = 40;  // behind the goal

void StopHooves(int32_t except = -1) {
    for (const int32_t number : HOOF_SOUNDS) {
        const R::SoundPtr& sound = R::Sound::GetSound(number);
        if (sound && number != except) library::SoundPlayer::GetInstance().Stop(sound.get());
    }
}

}  // namespace

void KeibaForm::InitGame() {
    // LINES - 1 is 3, which with the player makes one rider for each of the four lanes.
    KeepRivals(LINES - 1);
    for (int32_t i = 0; i < std::ssize(contestants_); ++i)
        contestants_[i].power_ = std::max(library::ToInt(GetRivalPower(i, 0.7f)), 1);
    for (const int32_t number : HOOF_SOUNDS) {
        if (const R::SoundPtr& sound = R::Sound::GetSound(number)) sound->SetLoop(library::SoundBase::LOOP_INFINITY);
    }
}

bool KeibaForm::Finish() {
    // The hooves may still be looping here, as PlayHooves runs only during the fight and nothing
    // stops them in Settle or Result.
    StopHooves();
    return CompetitionForm::Finish();
}

void KeibaForm::OnChangeScene(Scenes scene) {
    if (scene == Scenes::Enter) LineUp();
    if (scene == Scenes::Settle) {
        // Horses still on their way get an estimated time, so that each one has a rank. The
        // estimate lies after the present step, which puts them behind all that have really
        // finished.
        for (const auto& horse : horses_) {
            if (!horse->IsGoal()) TakeTime(*horse);
        }
        UpdateKeibaRank();
    }
    if (scene == Scenes::Result) {
        resultTable_ = {.title_ = "競争結果", .records_ = {}, .isRace_ = true};
        for (const KeibaObject* horse : UpdateKeibaRank())
            resultTable_.records_.push_back({horse->chara_->name_, horse->my_});
        resultRank_ = my_->rank_;
    }
}

// The lanes are drawn by lot.
void KeibaForm::LineUp() {
    std::vector<Entrant> riders = {GetOwnEntrant(0)};
    for (int32_t i = 0; i < std::ssize(contestants_); ++i) riders.push_back(GetRivalEntrant(i));
    library::ArrayUtil::Shuffle(riders);
    for (int32_t line = 0; line < std::ssize(riders); ++line) {
        // The vector holds pointers, so my_ stays valid while horses_ grows.
        KeibaObject& horse =
            *horses_.emplace_back(std::make_unique<KeibaObject>(*this, library::At(riders, line), line));
        horse.WalkInFrom(library::Point(-50 - 10 * line, 0));
        if (horse.my_) my_ = &horse;
    }
}

void KeibaForm::UpdateScene() {
    switch (scene_) {
    case Scenes::Enter:
        if (frame_ == 10) apdat_->PlaySe(R::Sound::ZAWAMEKI_AUDIENCE);
        if (frame_ == 30) apdat_->PlaySe(R::Sound::TAIKO);
        if (frame_ == 110) apdat_->TryExecEvent(EventData::ID_KEIBA_EXPLAIN);
        if (frame_ == 130) ChangeScene(Scenes::Ready);
        return;
    case Scenes::Ready:
        if (frame_ < 60) return;
        apdat_->PlaySe(R::Sound::TAIKO);
        return ChangeScene(Scenes::Fight);
    case Scenes::Fight: return UpdateRace();
    case Scenes::Settle:
        if (frame_ == 20) ChangeScene(Scenes::Result);
        return;
    case Scenes::Result:
        if (IsResultRead()) EndRace();
        return;
    }
}

void KeibaForm::UpdateRace() {
    ++raceTime_;
    if (frame_ >= 5) PlayHooves();
    FillDashGauge();
    // UpdateArena sets keibaGoalFrame_ to 1 when the player finishes. From then on it counts here
    // up to 40, and the horses run on meanwhile.
    if (!my_->IsGoal()) Steer();
    else if (++keibaGoalFrame_ == RUN_OUT_STEPS) ChangeScene(Scenes::Settle);
}

void KeibaForm::PlayHooves() const {
    const int32_t gallop = my_->runAnimSpeed_;
    const int32_t wanted = HOOF_SOUNDS[gallop == KeibaObject::FLAT_OUT ? 2 : gallop == KeibaObject::SLOW ? 0 : 1];
    const R::SoundPtr& sound = R::Sound::GetSound(wanted);
    // A sound that is already looping is left alone, or it would start afresh at each step.
    if (!sound || sound->GetState() == library::SoundBase::PLAYING) return;
    StopHooves(wanted);
    apdat_->PlaySe(wanted);
}

void KeibaForm::FillDashGauge() {
    if (dashPoint_ >= DASH_POINT_MAX || my_->IsChangingLine() || my_->IsDashing()) return;
    // Without a slipstream a step adds 0.75, so a dash takes 134 steps; in a full one it adds 1
    // and takes 100. While filling is held up, the gauge keeps what it has.
    dashGauge_ += library::Graph::Easing(0.75f, 1.0f, 100.0f, static_cast<float>(my_->slipstream_), 0.0f);
    if (dashGauge_ < 100) return;
    dashGauge_ = 0;
    ++dashPoint_;
}

// The player's horse is not asked whether the lane is free.
void KeibaForm::Steer() {
    const auto turns = [this](int32_t key, int32_t move) {
        return GetCanvas().CheckKeyPulse(key) && my_->HasLine(move) && !my_->IsChangingLine();
    };
    if (turns(Canvas::KEY_UP, KeibaObject::UP)) {
        my_->MoveLine(KeibaObject::UP);
    } else if (turns(Canvas::KEY_DOWN, KeibaObject::DOWN)) {
        my_->MoveLine(KeibaObject::DOWN);
    } else if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT) && CanDash()) {
        --dashPoint_;
        my_->Dash();
        apdat_->PlaySe(R::Sound::BOMB);
    }
}

void KeibaForm::UpdateArena() {
    RunObjects(horses_);
    if (!HasStarted()) return;
    for (const auto& horse : horses_) {
        // A horse is timed once, in the step in which it reaches the goal.
        if (horse->IsGoal() || horse->pos_.X < GOAL_POS) continue;
        TakeTime(*horse);
        if (!horse->my_) continue;
        keibaGoalFrame_ = 1;
        apdat_->PlaySe(R::Sound::ZAWAMEKI_VICTORY);
    }
    UpdateKeibaRank();
    // The camera starts at 0 and never goes back, so it stands still until the player, who starts
    // at -70, has passed 0.
    cameraX_ = std::max(cameraX_, my_->pos_.X);
}

// When it crossed the line within this step, or when it would at its present speed.
void KeibaForm::TakeTime(KeibaObject& horse) const {
    // At step 500, a horse 4 pixels past the goal at speed 8 gets 499.5 steps, stored as 49950.
    // One 80 pixels short gets 51000. The lower limit of 1 keeps a standing horse from dividing by
    // zero.
    horse.goalTime_ = library::ToInt((raceTime_ + (GOAL_POS - horse.pos_.X) / std::max(horse.runRapid_, 1.0f)) * 100);
}

std::vector<KeibaObject*> KeibaForm::UpdateKeibaRank() {
    std::vector<KeibaObject*> finished;
    for (const auto& horse : horses_) {
        if (horse->IsGoal()) finished.push_back(horse.get());
    }
    std::ranges::stable_sort(finished, {}, &KeibaObject::goalTime_);
    for (int32_t i = 0; i < std::ssize(finished); ++i) {
        // Only the change from -1 starts the rank display, though the ranks are written anew at
        // each call.
        if (std::exchange(finished[i]->rank_, i + 1) == -1) finished[i]->rankShowFrame_ = 1;
    }
    return finished;
}

void KeibaForm::EndRace() {
    constexpr bool LOWER_IS_BETTER = true;
    ReportResult(my_->goalTime_, LOWER_IS_BETTER);
    if (resultRank_ == 1) return;
    apdat_->TryExecEvent(EventData::ID_KEIBA_HINT,
                         my_->chara_->name_ + "\t" + ResultTable::GetRankText(resultRank_, resultTable_.isRace_));
}

}  // namespace game
