// A figure in the arena of a contest. It fades in and out, shouts, and walks where its tasks send it.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/vf_util.h"
#include "library/app/tasks/task_controller.h"
#include "library/types/geometry/point.h"

namespace game {

class Character;

// Who competes, and how well.
struct Entrant {
    Character* chara;
    int32_t power;
    bool my;  // of the player's town
};

class CObjectTask : public library::TaskController {
public:
    enum : int32_t { ID_WAIT, ID_MOVE, ID_ENTER, ID_KICK, ID_KICK_MOVE };

    // Where the tasks keep their numbers.
    enum : int32_t { WAIT_LEFT };
    enum : int32_t { MOVE_X, MOVE_Y, MOVE_SPEED };  // ID_KICK_MOVE has the first two
    enum : int32_t { KICK_DONE, KICK_STEPS_AFTER };

    using TaskController::TaskController;

    void AddWait(int32_t wait) { Queue(ID_WAIT, {wait}); }
    void AddMove(int32_t x, int32_t y, int32_t speed) { Queue(ID_MOVE, {x, y, speed}); }
    void AddEnter() { Queue(ID_ENTER, {}); }
    void AddKick() { Queue(ID_KICK, {0, 0}); }
    void AddKickMove(const library::Point& to) { Queue(ID_KICK_MOVE, {to.X, to.Y}); }

    bool IsMoving() const { return FirstId() == ID_MOVE; }
    int32_t GetSteps() const { return Empty() ? 0 : First()->Frame + 1; }  // of the running task

private:
    void Queue(int32_t kind, const std::vector<int32_t>& numbers) { Add(library::Id(kind), numbers); }
};

class CObject {
public:
    CObject(const Entrant& entrant, const library::PointF& pos, int32_t dir);
    virtual ~CObject() = default;

    void Control() { OnControl(); }  // all decide before any moves
    void Update();

    void FadeIn() { fade_ = 1; }
    void FadeOut() { fade_ = -1; }
    int32_t GetOpacity() const;
    void WalkInFrom(const library::PointF& offset);  // to where it stands, fading in
    void SetFukidashi(std::string text, int32_t time);
    bool IsShouting() const { return fukidashiTime_ > 0; }
    void DrawFukidashi(library::Graphics& g, const library::PointF& origin) const;
    int32_t GetFacingFrame(int32_t frame) const;  // of a sprite set that faces right

    Character* chara_;
    int32_t power_;
    bool my_;
    library::PointF pos_;
    int32_t dir_;
    int32_t frame_ = 0;  // its steps so far
    CObjectTask task_;

protected:
    virtual void OnControl() {}
    virtual void OnUpdate() {}
    virtual bool DoTask(library::Task& task);  // true: it is done

private:
    bool StepTowards(const library::PointF& goal, float speed);

    int32_t fade_ = 0;  // steps of fading in, or negative of fading out; 0: neither
    std::string fukidashiText_;
    int32_t fukidashiTime_ = 0;  // steps left
};

// From a place that is drawn anew each time, so that nobody is always first.
template <class Object>
void RunObjects(const std::vector<std::unique_ptr<Object>>& objects) {
    const auto count = static_cast<int32_t>(objects.size());
    if (count == 0) return;
    const int32_t first = framework::VfUtil::Random(count);
    for (int32_t i = 0; i < count; ++i) objects[(first + i) % count]->Control();
    for (int32_t i = 0; i < count; ++i) objects[(first + i) % count]->Update();
}

}  // namespace game
