/*
 * Moves one horse along the course, with its pace, its lane and its effect on the others.
 * OnControl settles the speed and, for a rival, a change of lane; OnUpdate then carries both out
 * and advances the counters, the slipstream and the gallop. The horses influence one another by
 * reading positions, speeds and counters through form_.horses_: a horse ahead gives a slipstream,
 * slows those behind it or is bumped. A lane change is only begun by MoveLine, and line_ keeps the
 * old lane until UpdateLineChange has completed it.
 */
#include "game/competition/keiba/keiba_object.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "game/competition/counters.h"
#include "game/competition/keiba/keiba_form.h"
#include "game/resources/r.h"
#include "game/shared/util.h"
#include "game/state/app_data.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"

namespace game {

using framework::VfUtil;
using library::Graph;
using library::PointF;
using library::ToInt;

namespace {

// LineUp hands out lanes 0 to 3, so there has to be an entry for each.
constexpr std::array KEIBA_COSTUME = {1, 2, 3, 0};  // by the lane in which it starts
constexpr int32_t HOME_STRAIGHT = 3550;             // from here on nobody changes lanes on a whim
constexpr int32_t SPELL = 40;                       // the least steps at one pace
constexpr int32_t HORSE_SHOUT_STEPS = 20;

bool AreAbreast(float x1, float x2) { return std::abs(x1 - x2) <= KeibaObject::HIT_WIDTH; }
bool AreInOneLane(float y1, float y2) { return std::abs(y1 - y2) <= KeibaObject::HIT_HEIGHT; }

}  // namespace

KeibaObject::KeibaObject(KeibaForm& form, const Entrant& entrant, int32_t line)
    : CObject(entrant, library::Point(KeibaForm::START_POS, KeibaForm::GetLinePosition(line)), library::Dir::RIGHT),
      costume_(library::At(KEIBA_COSTUME, line)),
      line_(line),
      form_(form) {}

// A rider's power tells only after the first quarter of the course.
float KeibaObject::GetBaseSpeed() const {
    // Power up to 10 gives no bonus. Power 60 gives 1, which makes 6.5 pixels a step once it fully
    // tells, and 7.8 in a full slipstream.
    const float bonus = static_cast<float>(std::max(power_ - 10, 0)) / 50;
    const float speed = Graph::Easing(0.0f, bonus, float{KeibaForm::GOAL_POS / 4}, pos_.X, -80.0f) + 5.5f;
    return IsGoal() ? speed : speed + Graph::Easing(0.0f, speed / 5, 100.0f, static_cast<float>(slipstream_), 0.0f);
}

void KeibaObject::Dash() {
    dashFrame_ = 1;
    // Speed and goal are set together, so the dash starts with a jump instead of the usual slow
    // approach. A base of 6.5 gives 9.45.
    runRapid_ = runRapidMax_ = GetBaseSpeed() * 130 / 100 + 1;
    SetFukidashi("行けー!!", HORSE_SHOUT_STEPS);
}

bool KeibaObject::HasLine(int32_t move) const { return line_ + move >= 0 && line_ + move < KeibaForm::LINES; }

// It looks well behind itself, and at where everybody will be when it has changed.
bool KeibaObject::CheckMoveLine(int32_t move) const {
    const auto is_in_the_way = [&](const std::unique_ptr<KeibaObject>& other) {
        // A horse on its way into the lane counts as well as one that runs there.
        if (other.get() == this || (other->line_ != line_ + move && other->GetTargetLine() != line_ + move))
            return false;
        // At speed 6 the first test is centred 60 pixels back, and so finds horses 36 to 84 pixels
        // behind.
        return AreAbreast(pos_.X - HIT_WIDTH / 2 * (runRapid_ - 1), other->pos_.X) ||
               AreAbreast(pos_.X + MOVELINE_TIME * runRapid_, other->pos_.X + MOVELINE_TIME * other->runRapid_);
    };
    return HasLine(move) && std::ranges::none_of(form_.horses_, is_in_the_way);
}

void KeibaObject::MoveLine(int32_t move) {
    // The caller has to make sure that the lane exists and no change is under way, as nothing here
    // checks it.
    moveLine_ = move;
    moveLineFrame_ = 0;
    moveLineFailed_ = false;
}

PointF KeibaObject::GetDrawPosition() const {
    // Evading is only seen: pos_ stays in the lane, so bumps and slipstreams are judged as if the
    // horse had not moved.
    return pos_ + PointF(0, evadeFrame_ > 0 ? Util::Easing2(0, evadeSide_ * 4, EVADE_TIME, evadeFrame_, 80) : 0);
}

// --- Deciding ---------------------------------------------------------------------------------------------------

void KeibaObject::OnControl() {
    if (IsGoal() || !form_.HasStarted()) return;
    const bool is_racing = form_.scene_ == KeibaForm::Scenes::Fight;
    if (is_racing && !my_ && !IsChangingLine() && pos_.X < HOME_STRAIGHT && VfUtil::Random(100) == 0) {
        const int32_t move = VfUtil::Random(2) == 0 ? UP : DOWN;
        if (CheckMoveLine(move)) MoveLine(move);
    }

    const float base = GetBaseSpeed();
    if (runRapid_ <= 0) runRapid_ = 3;
    if (--runWait_ < 1 && is_racing && !IsDashing()) ChoosePace(base);
    // Each step closes a tenth of the gap to the desired speed: from 3 towards 6 the first step
    // gives 3.3.
    runRapid_ += (runRapidMax_ - runRapid_) / 10;

    // FollowHorseAhead has to be asked first, because it also slows the horse down, and that
    // applies to the player and during a lane change too.
    if (!FollowHorseAhead(base) || my_ || IsChangingLine()) return;
    const int32_t choice = VfUtil::RandomChoice({WeighLine(UP), WeighLine(DOWN)});
    if (choice != -1) MoveLine(choice == 0 ? UP : DOWN);
}

// A slow spell is followed by a fast one, and a fast one by a slow one.
void KeibaObject::ChoosePace(float base) {
    // A rested horse draws 110 to 120 percent, a spent one 80 to 100, any other 80 to 120. Thus 85
    // percent leaves it rested, and the next spell is at least 110.
    const int32_t least = runStamina_ == Breath::Rested ? 110 : 80, most = runStamina_ == Breath::Spent ? 100 : 120;
    const int32_t percent = least + VfUtil::Random(most - least + 1);
    runRapidMax_ = base * percent / 100;
    runWait_ = SPELL + VfUtil::Random(20);
    runStamina_ = percent <= 90 ? Breath::Rested : percent >= 110 ? Breath::Spent : Breath::Even;
}

bool KeibaObject::FollowHorseAhead(float base) {
    bool wants_past = false;
    for (const auto& other : form_.horses_) {
        if (other->pos_.X <= pos_.X || other->runRapid_ > runRapid_ || !AreInOneLane(other->pos_.Y, pos_.Y)) continue;
        // A horse 30 pixels ahead at speed 6, followed at speed 7, leaves a gap of 29.
        const float gap = other->runRapid_ + other->pos_.X - runRapid_ - pos_.X;  // after this step
        const bool cuts_in = other->blockFrame_ > 0;
        if (gap > HIT_WIDTH) {
            // The wish to pass arises at a gap of more than 24 and up to 48 pixels, unless the
            // horse ahead has just cut in.
            wants_past = wants_past || (gap <= 2 * HIT_WIDTH && !cuts_in);
            continue;
        }
        // At a gap of 24 it matches the other's speed; at 0 it runs at 90 percent of it and so
        // falls back.
        runRapid_ = Graph::Easing(0.9f, 1.0f, float{HIT_WIDTH}, gap, 0.0f) * other->runRapid_;
        // The shock is not renewed while blockedFrame_ is counting. It costs a fifth of the base
        // speed for a spell.
        if (cuts_in && other->GetTargetLine() == GetTargetLine() && blockedFrame_ == 0) {
            blockedFrame_ = 1;
            runWait_ = SPELL;
            runRapidMax_ = base * 80 / 100;
            SetFukidashi("うわ!!", HORSE_SHOUT_STEPS);
        }
        break;
    }
    return wants_past;
}

// The closer a slower horse runs ahead in that lane, the less it is worth.
int32_t KeibaObject::WeighLine(int32_t move) const {
    if (!CheckMoveLine(move)) return 0;
    int32_t weight = 100;
    for (const auto& other : form_.horses_) {
        const float ahead = other->pos_.X - pos_.X;
        if (ahead <= 0 || other->runRapid_ > runRapid_ ||
            !AreInOneLane(other->pos_.Y, KeibaForm::GetLinePosition(line_ + move)))
            continue;
        // The worst horse ahead decides. One 120 pixels or more away takes nothing off the 100.
        weight = std::min(weight, ToInt(Graph::Easing(0.0f, 100.0f, 120.0f, ahead, -80.0f)));
    }
    return weight;
}

// --- Running ----------------------------------------------------------------------------------------------------

void KeibaObject::OnUpdate() {
    UpdateCounters();
    UpdateSlipstream();
    if (!form_.HasStarted()) return;
    pos_.X += runRapid_;
    if (IsChangingLine()) UpdateLineChange();
    UpdateGallop();
}

void KeibaObject::UpdateCounters() {
    CountOnce(rankShowFrame_, 40);
    CountOnce(evadeFrame_, EVADE_TIME);
    CountOnce(blockFrame_, 10);
    CountOnce(blockedFrame_, 20);
    // CountOnce is true only in the step in which the dash ends. The pace then returns to base for
    // a spell, and only after that is a new one drawn.
    if (!CountOnce(dashFrame_, DASH_TIME)) return;
    runRapidMax_ = GetBaseSpeed();
    runWait_ = SPELL;
    runStamina_ = Breath::Even;
}

// Right behind another horse. It builds up quickly and lasts a while.
void KeibaObject::UpdateSlipstream() {
    constexpr float NEAREST = 12, FULL_UNTIL = 36, FARTHEST = 120;
    int32_t wake = 0;
    for (const auto& other : form_.horses_) {
        const float ahead = other->pos_.X - pos_.X;
        if (other->blockFrame_ > 0 || ahead < NEAREST || ahead > FARTHEST || std::abs(other->pos_.Y - pos_.Y) > 1)
            continue;
        wake = std::max(wake, ToInt(Graph::Easing(100.0f, 0.0f, FARTHEST - FULL_UNTIL, ahead - FULL_UNTIL, -80.0f)));
    }
    // The strength rises by at most 10 a step and falls by at most 2: full after 10 steps, gone
    // after 50. Being blocked ends it at once.
    slipstream_ = blockedFrame_ > 0 ? 0 : std::clamp(wake, slipstream_ - 2, slipstream_ + 10);
    slipstreamFrame_ = slipstream_ > 0 ? slipstreamFrame_ + 1 : 0;
}

void KeibaObject::UpdateLineChange() {
    const int32_t from = KeibaForm::GetLinePosition(line_), to = KeibaForm::GetLinePosition(GetTargetLine());
    if (moveLineFailed_) {
        // It returns by a tenth of the distance, but at least 1 pixel, so that it arrives.
        // moveLine_ stays set until then and prevents a new change.
        const float back = from - pos_.Y;
        pos_.Y += std::copysign(std::max(std::abs(back) / 10, 1.0f), back);
        if (std::abs(from - pos_.Y) > 1) return;
        pos_.Y = from;
        moveLine_ = 0;
        return;
    }

    pos_.Y = Graph::Easing(from, to, MOVELINE_TIME, ++moveLineFrame_, my_ ? 80 : 30);
    KeibaObject* bumped = nullptr;
    for (const auto& other : form_.horses_) {
        // Lanes are 25 pixels apart and the limit is 10, so a horse keeping its lane is hit only
        // near the end of the change.
        if (other->line_ == GetTargetLine() && AreAbreast(other->pos_.X, pos_.X) && AreInOneLane(other->pos_.Y, pos_.Y))
            bumped = other.get();
    }
    if (bumped) {
        moveLineFailed_ = true;
        bumped->evadeFrame_ = 1;
        // The bumped horse gives way on the side away from the one that hit it.
        bumped->evadeSide_ = bumped->pos_.Y < pos_.Y ? UP : DOWN;
        if (my_) AppData::GetInstance().PlaySe(R::Sound::DAMAGE);
        return;
    }
    // From 5 pixels before the new lane it counts as cutting in: it gives no slipstream, and
    // horses close behind are startled.
    if (std::abs(pos_.Y - to) <= 5) blockFrame_ = 1;
    // The lane is taken over and the change ended in one go: from lane 1 with move 1 to lane 2
    // with move 0.
    if (moveLineFrame_ >= MOVELINE_TIME) line_ += std::exchange(moveLine_, 0);
}

// The fore hooves strike at the beginning of a stride's first frame, the hind ones in its middle.
void KeibaObject::UpdateGallop() {
    const float pace = runRapid_ / GetBaseSpeed();
    // The result is also the number of steps for each of the three frames: a slow stride lasts 12
    // steps, one flat out 3. The hoof sound and the rider's look follow it.
    runAnimSpeed_ = pace < 0.8f ? SLOW : pace < 0.95f ? STEADY : pace < 1.1f ? BRISK : FLAT_OUT;
    if (++runFrame_ >= runAnimSpeed_) {
        runFrame_ = 0;
        runPattern_ = (runPattern_ + 1) % 3;
    }
    // At SLOW the fore hooves strike at step 0 of the frame and the hind ones at step 2.
    if (runPattern_ != 0 || (runFrame_ != 0 && runFrame_ != runAnimSpeed_ / 2)) return;

    using Types = CompetitionEffect::Types;
    const bool is_fore = runFrame_ == 0;
    const PointF at = GetDrawPosition(), hooves = at + PointF(is_fore ? 9 : 3, 0), apart(8, 2);
    form_.AddEffect(Types::KeibaDust, at + PointF(is_fore ? 19.5f : 4.5f, -5));
    form_.AddEffect(Types::Footprint, library::Point(hooves - apart));
    form_.AddEffect(Types::Footprint, library::Point(hooves + apart));
}

}  // namespace game
