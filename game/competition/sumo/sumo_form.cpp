/*
 * Runs the player's bouts from the weakest rival up, through the scenes Enter, Ready, Fight,
 * Settle and Result. In a fight the two wrestlers close in until they touch; from then on
 * UpdateBout picks a pusher every four steps, and UpdateArena turns his attack into a shove that
 * may decide the bout. frame_ is the shared clock: it restarts at the clinch and again at the
 * fall, and several limits are measured by it. The wins in gameRank_ choose the next rival and the
 * player's place in the final table.
 */
#include "game/competition/sumo/sumo_form.h"

#include <algorithm>

#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/log.h"

namespace game {

using framework::VfUtil;
using library::Canvas;
using library::Dir;
using library::Point;

namespace {

// An attack costs 50, so the player can afford one at once; a rival at 30 needs 40 idle steps at
// 0.5 each.
constexpr float OWN_FIRST_STAMINA = 50, RIVALS_FIRST_STAMINA = 30, STAMINA_MAX = 100;
constexpr int32_t CLINCH_GAP = 26, STEPS_A_PUSH = 4;
constexpr int32_t LONG_AGO = 1000;  // steps

// Drawn afresh in each step, so a choice comes about once in 200 steps.
bool DecidesOnAWhim() { return VfUtil::Random(1000) < 5; }

// Who has the upper hand is the one who pushes more often.
int32_t GetDrive(SumoForm::Actions action) {
    return action == SumoForm::Actions::Atack ? 1 : action == SumoForm::Actions::Guard ? -1 : 0;
}

// Idling heals at the full rate, guarding at half, attacking not at all. The rate is taken before
// the action may run out, so its last step still counts as that action.
void RunAction(SumoObject& wrestler) {
    using Actions = SumoObject::Actions;
    const float rest = wrestler.action_ == Actions::Idle ? 1 : wrestler.action_ == Actions::Guard ? 0.5f : 0;
    wrestler.stamina_ = std::min(wrestler.stamina_ + rest * SumoForm::ACTION_HEAL, STAMINA_MAX);
    if (wrestler.action_ != Actions::Idle && ++wrestler.actionFrame_ >= SumoForm::ACTION_TIME)
        wrestler.action_ = Actions::Idle;
}

}  // namespace

void SumoForm::InitGame() {
    KeepRivals(BOUTS);
    // Each place further down the list takes off 5 more, but no power falls below 1.
    for (int32_t i = 0; i < std::ssize(contestants_); ++i)
        contestants_[i].power_ = std::max(library::ToInt(GetRivalPower(i, 0.8f) - 5 * i), 1);
    my_ = std::make_unique<SumoObject>(GetOwnEntrant(0), Point(-SUMOU_SPACE, 0), Dir::RIGHT);
    my_->stamina_ = OWN_FIRST_STAMINA;
    if (!library::Config::DEBUG) return;
    library::Log::Info(Describe(GetOwnEntrant(0)) + " VS");
    for (auto i = static_cast<int32_t>(contestants_.size()) - 1; i >= 0; --i)
        library::Log::Info("[" + std::to_string(i) + "] " + Describe(GetRivalEntrant(i)));
}

void SumoForm::OnChangeScene(Scenes scene) {
    if (scene == Scenes::Enter) {
        CallRival();
    } else if (scene == Scenes::Ready) {
        // Power 40 against 20 is enough, 38 against 20 is not.
        instantDeath_ = my_->power_ / 2 >= enemy_->power_;
        attackTotalCount_ = attackSideCount_ = 0;
    } else if (scene == Scenes::Result) {
        MakeResultTable();
    }
}

// The weakest first. Neither side gets its breath back between the bouts.
void SumoForm::CallRival() {
    // Read before enemy_ is replaced: the next rival inherits what his predecessor had left.
    const float stamina = enemy_ ? enemy_->stamina_ : RIVALS_FIRST_STAMINA;
    // With three rivals this is index 2 at first, then 1 and 0.
    const auto rival = static_cast<int32_t>(contestants_.size()) - 1 - gameRank_;
    enemy_ = std::make_unique<SumoObject>(GetRivalEntrant(rival), Point(SUMOU_SPACE, 0), Dir::LEFT);
    enemy_->stamina_ = stamina;
    enemy_->FadeIn();
    my_->pos_.X = -SUMOU_SPACE;
    my_->ChangeState(States::Normal);
    hit_ = false;
    result_ = Result::None;
    refereeDir_ = Dir::LEFT;
    // These may point to the former rival, who was destroyed when enemy_ was assigned.
    lastAttacker_ = shouting_ = inPinch_ = nullptr;
}

void SumoForm::UpdateScene() {
    switch (scene_) {
    case Scenes::Enter: return UpdateCeremony();
    case Scenes::Ready:
        if (frame_ >= 30) ChangeScene(Scenes::Fight);
        return;
    case Scenes::Fight: return UpdateBout();
    case Scenes::Settle: return UpdateVerdict();
    case Scenes::Result:
        if (IsResultRead()) ReportResult(gameRank_);
        return;
    }
}

void SumoForm::UpdateCeremony() {
    // The key is accepted from step 21 on, so a skip cannot come before the explanation has been
    // tried.
    if (frame_ == SKIPPABLE_FROM) apdat_->TryExecEvent(EventData::ID_SUMOU_EXPLAIN);
    if (frame_ == 40) apdat_->PlaySe(R::Sound::ZAWAMEKI_AUDIENCE);
    if (frame_ == 60) apdat_->PlaySe(R::Sound::TAIKO);
    if (frame_ >= 120) {
        ChangeScene(Scenes::Ready);
    } else if (frame_ > SKIPPABLE_FROM && GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) {
        ChangeScene(Scenes::Ready);
        // Ready ends at step 30, so ten steps of it remain.
        frame_ = 20;  // most of the crouch is skipped too
    }
}

// --- Deciding ---------------------------------------------------------------------------------------------------

void SumoForm::UpdateBout() {
    ++pinchFrame_;
    if (GetCanvas().CheckKeyRepeat(Canvas::KEY_LEFT) || GetCanvas().CheckKeyRepeat(Canvas::KEY_RIGHT))
        select_ = 1 - select_;
    // Shove set frame_ to 0 at the fall, so the fallen wrestler is seen for 20 steps before the
    // verdict.
    if (result_ != Result::None) {
        if (frame_ < 20) return;
        SumoObject& loser = result_ == Result::Win ? *enemy_ : *my_;
        loser.pos_.X += 10 * loser.GetOutward();
        apdat_->PlaySe(result_ == Result::Win ? R::Sound::ZAWAMEKI_VICTORY : R::Sound::ZAWAMEKI_LOSE);
        return ChangeScene(Scenes::Settle);
    }
    RunAction(*my_);
    RunAction(*enemy_);
    ChooseActions();
    if (!hit_) return;
    // At steps 1, 5, 9 and so on of the clinch.
    if (frame_ % STEPS_A_PUSH == 1) ChooseAttacker();
    // While the two stand on either side of the middle neither line applies, and the referee keeps
    // his direction.
    if (my_->pos_.X >= 0) refereeDir_ = Dir::RIGHT;
    if (enemy_->pos_.X <= 0) refereeDir_ = Dir::LEFT;
}

// Both the buttons and the key handling ask this, so what is shown as available is what is
// accepted. Guarding is free and needs no stamina.
bool SumoForm::CanAct(Actions action) const {
    return IsIn(Scenes::Fight) && result_ == Result::None && my_->action_ == Actions::Idle &&
           (action != Actions::Atack || my_->stamina_ >= ATTACK_STAMINA);
}

void SumoForm::ChooseActions() {
    const Actions chosen = select_ == BUTTON_ATTACK ? Actions::Atack : Actions::Guard;
    if (CanAct(chosen) && GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT)) SetAction(*my_, chosen);
    if (enemy_->action_ != Actions::Idle) return;
    // Two separate draws: a rival too tired to attack may still guard.
    if (enemy_->stamina_ >= ATTACK_STAMINA && DecidesOnAWhim()) SetAction(*enemy_, Actions::Atack);
    else if (DecidesOnAWhim()) SetAction(*enemy_, Actions::Guard);
}

// The price is not checked here; ChooseActions does so for both sides, which keeps stamina_ from
// going below zero.
void SumoForm::SetAction(SumoObject& wrestler, Actions action) {
    wrestler.action_ = action;
    wrestler.actionFrame_ = 0;
    if (action == Actions::Atack) wrestler.stamina_ -= ATTACK_STAMINA;
    shouting_ = &wrestler;
    // Ends a running shout about the edge, and lets NoticePinch forget an old inPinch_ at once.
    pinchFrame_ = LONG_AGO;
}

// Nobody pushes for ever: after so many in a row it is the other's turn.
void SumoForm::ChooseAttacker() {
    // From -2 to 2: an attack against a guard gives 2, and the player then pushes in about 80 of
    // 100 turns.
    const int32_t lead = GetDrive(my_->action_) - GetDrive(enemy_->action_);
    SumoObject* attacker = VfUtil::Random(100) < (lead > 0 ? 80 : lead < 0 ? 20 : 50) ? my_.get() : enemy_.get();
    SumoObject& other = GetOpponent(*attacker);
    // The most pushes in a row: a guard invites more of them, and a far stronger player may make
    // 10.
    int32_t limit = other.action_ == Actions::Guard ? 6 : attacker->action_ == Actions::Atack ? 4 : 2;
    if (attacker->my_ && instantDeath_) limit = 10;

    // The count starts at 0 with the first push. With a limit of 2 the second push raises it to 1
    // and passes; a third would make it 2, so the turn goes to the other.
    if (attacker == lastAttacker_ && ++attackSideCount_ >= limit) attacker = &other;
    if (attacker != lastAttacker_) attackSideCount_ = 0;
    lastAttacker_ = attacker;
    ++attackTotalCount_;
    attacker->ChangeState(States::Attack);
}

// --- Pushing ----------------------------------------------------------------------------------------------------

// Who is pushed moves first, so that a push is seen in the step in which it lands.
void SumoForm::UpdateArena() {
    if (scene_ == Scenes::Result) return RunObjects(lineUp_);
    if (!enemy_) return;
    // Who closes in first takes the larger share of a small gap, so chance decides the order.
    SumoObject& first = VfUtil::Random(2) == 0 ? *my_ : *enemy_;
    Approach(first);
    Approach(GetOpponent(first));
    // Both are updated before any shove, so that a state set by a shove starts at frame 0 for
    // either side.
    for (SumoObject* wrestler : {my_.get(), enemy_.get()}) {
        wrestler->Update();
        if (wrestler->state_ == States::Defense && wrestler->frame_ > 1) wrestler->ChangeState(States::Normal);
    }
    for (SumoObject* wrestler : {my_.get(), enemy_.get()}) {
        // After the fall the winner stays in Attack; CallRival puts the player back to Normal.
        if (wrestler->state_ != States::Attack || result_ != Result::None) continue;
        if (wrestler->frame_ == 2) Shove(*wrestler);
        else if (wrestler->frame_ >= STEPS_A_PUSH) wrestler->ChangeState(States::Normal);
    }
}

void SumoForm::Approach(SumoObject& wrestler) {
    // The exchange stands first so that the flag is cleared in every scene. Who was just pushed
    // does not step forward in that step.
    if (std::exchange(wrestler.isShaken_, false) || scene_ != Scenes::Fight || result_ != Result::None) return;
    // At the start 120 - 26 = 94 pixels remain; at 10 each a step, the gap is closed in the fifth
    // step and the clinch begins in the sixth.
    const int32_t gap = library::ToInt(enemy_->pos_.X - my_->pos_.X) - CLINCH_GAP;
    wrestler.pos_.X -= wrestler.GetOutward() * std::clamp(gap, 0, hit_ ? 2 : 10);
    if (gap > 0 || hit_) return;
    hit_ = true;
    // Pushes and the shrinking distance to lose are timed from here.
    frame_ = 0;
    apdat_->PlaySe(R::Sound::SE_ATTACK01_MF);
}

// With 50 against 50 a plain push gives 5 and an attack 5 + (80 - 50) / 5 = 11. Against a guard of
// 115 even the attack comes out negative and is raised to 2, so ground is lost at every push.
float SumoForm::GetPush(const SumoObject& attacker, const SumoObject& defender) {
    const bool is_guarded = defender.action_ == Actions::Guard;
    const int32_t attack = attacker.action_ == Actions::Atack ? attacker.power_ * 120 / 100 + 20 : attacker.power_;
    const int32_t defence = is_guarded ? defender.power_ * 150 / 100 + 40 : defender.power_;
    return std::clamp((is_guarded ? 1 : 5) + static_cast<float>(attack - defence) / 5, 2.0f, 20.0f);
}

void SumoForm::Shove(SumoObject& attacker) {
    SumoObject& defender = GetOpponent(attacker);
    // From the fourth push of the bout on, counting both sides, one push by the far stronger
    // player wins at any distance.
    const bool is_overwhelmed = instantDeath_ && attacker.my_ && attackTotalCount_ >= 4;
    defender.pos_.X += defender.GetOutward() * (GetPush(attacker, defender) + (is_overwhelmed ? 15 : 0));
    defender.isShaken_ = true;
    // A retreat of 43 is still held at step 99 of the clinch, but loses at step 100.
    if (!is_overwhelmed && defender.GetRetreat() <= (frame_ >= SETTLE_FAST_FRAME ? SETTLE_FAST_DIST : SETTLE_DIST)) {
        apdat_->PlaySe(R::Sound::SE_ATTACK01_MF);
        defender.ChangeState(States::Defense);
        if (my_->action_ == Actions::Idle && enemy_->action_ == Actions::Idle) NoticePinch();
        return;
    }
    result_ = attacker.my_ ? Result::Win : Result::Lose;
    frame_ = 0;
    apdat_->PlaySe(R::Sound::LANDING);
    defender.ChangeState(States::Down);
    // Neither action may run on into the next bout.
    my_->action_ = enemy_->action_ = Actions::Idle;
}

void SumoForm::NoticePinch() {
    // Each value warns ahead of a limit: 90 before 100, 40 while the limit of 40 is drawing near,
    // 30 once it holds.
    const int32_t danger = frame_ >= SETTLE_FAST_FRAME ? 30 : frame_ >= 60 ? 40 : 90;
    const SumoObject* const pressed = enemy_->GetRetreat() >= danger ? enemy_.get()
                                      : my_->GetRetreat() >= danger  ? my_.get()
                                                                     : nullptr;
    // The shout starts anew only when another wrestler comes under pressure.
    if (pressed && pressed != inPinch_) pinchFrame_ = 0;
    // The name is kept for 40 steps after the shout began, so that swaying around the mark does
    // not repeat it.
    if (pressed || pinchFrame_ >= 40) inPinch_ = pressed;
}

// --- The end of a bout, and of all ------------------------------------------------------------------------------

void SumoForm::UpdateVerdict() {
    const bool has_won = result_ == Result::Win;
    if (frame_ == 20 && has_won) enemy_->FadeOut();
    if (frame_ < 60) return;
    // Must precede the change of scene, since both the next rival and the table depend on it.
    if (has_won) ++gameRank_;
    ChangeScene(has_won && gameRank_ < std::ssize(contestants_) ? Scenes::Enter : Scenes::Result);
}

// The player stands just above those whom he has beaten.
void SumoForm::MakeResultTable() {
    std::vector<Entrant> ranking;
    for (int32_t i = 0; i < std::ssize(contestants_); ++i) ranking.push_back(GetRivalEntrant(i));
    // The beaten are the last gameRank_ entries: after one win the player is third of four, after
    // three he is first.
    ranking.insert(ranking.end() - gameRank_, GetOwnEntrant(0));

    resultTable_ = {.title_ = "取組結果", .records_ = {}, .reveal_ = ResultTable::Reveal::AtOnce};
    for (int32_t i = 0; i < std::ssize(ranking); ++i) {
        resultTable_.records_.push_back({ranking[i].chara->name_, ranking[i].my});
        const bool is_left = i % 2 == 0;
        // Even places go left, odd ones right: the first two at -100 and 100, the next two at -105
        // and 105 and 32 pixels higher.
        const Point place((is_left ? -1 : 1) * (100 + i / 2 * 5), 20 - i / 2 * 32);
        // Put in front, so that the winner is drawn last and over the others.
        lineUp_.insert(lineUp_.begin(),
                       std::make_unique<SumoObject>(ranking[i], place, is_left ? Dir::RIGHT : Dir::LEFT));
        lineUp_.front()->FadeIn();
    }
    resultRank_ = resultTable_.GetOwnRank();
}

}  // namespace game
