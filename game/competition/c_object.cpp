#include "game/competition/c_object.h"

#include <algorithm>

#include "game/competition/arena_draw.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"

namespace game {

using library::PointF;

namespace {
constexpr int32_t FIGURE_FADE = 10, ENTRANCE_STEPS = 10, SHOUT_HEIGHT = 45;
}

CObject::CObject(const Entrant& entrant, const PointF& pos, int32_t dir)
    : chara_(entrant.chara),
      power_(entrant.power),
      my_(entrant.my),
      pos_(pos),
      dir_(dir),
      task_([this](library::TaskController&, library::Task& task, bool& finish) {
          return finish = DoTask(task), true;
      }) {}

void CObject::Update() {
    ++frame_;
    if (fade_ > 0) fade_ = (fade_ + 1) % FIGURE_FADE;
    else if (fade_ < 0) --fade_;
    if (fukidashiTime_ > 0) --fukidashiTime_;
    if (!task_.Empty()) task_.Update();
    OnUpdate();
}

bool CObject::DoTask(library::Task& task) {
    switch (task.Id) {
    case CObjectTask::ID_WAIT: return --task[CObjectTask::WAIT_LEFT] <= 0;
    case CObjectTask::ID_ENTER: return task_.GetSteps() >= ENTRANCE_STEPS;
    case CObjectTask::ID_MOVE:
        return StepTowards(library::Point(task[CObjectTask::MOVE_X], task[CObjectTask::MOVE_Y]),
                           task[CObjectTask::MOVE_SPEED].Value());
    default: return true;
    }
}

bool CObject::StepTowards(const PointF& goal, float speed) {
    const PointF way(goal.X - pos_.X, goal.Y - pos_.Y);
    if (way.Length2() < 1) return true;
    pos_ = pos_ + way.Normalize() * std::min(speed, way.Length());
    return (goal - pos_).Length2() < 1;
}

void CObject::WalkInFrom(const PointF& offset) {
    const library::Point place(pos_);
    task_.AddMove(place.X, place.Y, 1);
    pos_ = pos_ + offset;
    FadeIn();
}

int32_t CObject::GetOpacity() const {
    return fade_ > 0 ? game::FadeIn(fade_, FIGURE_FADE) : game::FadeOut(-fade_, FIGURE_FADE);
}

int32_t CObject::GetFacingFrame(int32_t frame) const {
    return library::Seb::GetFlipFrame(frame, dir_ == library::Dir::LEFT);
}

void CObject::SetFukidashi(std::string text, int32_t time) {
    fukidashiText_ = std::move(text);
    fukidashiTime_ = time;
}

void CObject::DrawFukidashi(library::Graphics& g, const PointF& origin) const {
    if (fukidashiTime_ > 0) DrawShout(g, origin + pos_, SHOUT_HEIGHT, fukidashiText_);
}

}  // namespace game
