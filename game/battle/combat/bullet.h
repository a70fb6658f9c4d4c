// An arrow, a stone, a beam or the guardian statue's bomb in flight. AppData::ShotBullet launches it; it is never saved.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "framework/mapobjects/map_object.h"
#include "framework/world/live_ref.h"

namespace game {

class Building;
class BulletData;
class GameMap;
class Human;

class Bullet : public framework::MapObject {
public:
    static constexpr int32_t STATE_NORMAL = 0;
    static constexpr int32_t STATE_DROP = 1;  // it has missed, and sticks in the ground for a while
    static constexpr float GRAVITY = 1;

    Bullet(GameMap& map, const BulletData& data);

    bool IsFriendShot() const { return isFriendShot_; }  // it hits raiders; else shikigami

    const BulletData& data_;
    library::PointF speed_;  // pixels a tick
    float gravity_ = GRAVITY;
    int32_t offense_ = 1;
    int32_t state_ = STATE_NORMAL;
    int32_t frame_ = 0;  // ticks in that state

    framework::LiveRef<Human> shooterObject_;  // one of these two, while it is there
    framework::LiveRef<Building> shooterBuild_;
    bool isFriendShot_ = true;
    library::PointF shooterPosition_ = library::PointF::Null;  // of a walker
    int32_t attackRange_ = 0;                                  // cells from there, after which it falls or fades
    framework::LiveRef<Human> target_;
    int32_t hitPredictionTime_ = 0;  // ticks that its flight should take

    int32_t evaporateAlpha_ = 255;
    std::optional<float> angle_;  // as it is drawn: degrees, clockwise from up

protected:
    void OnUpdate() override;
    void OnDynamicRender(library::Graphics& g) override;

private:
    bool IsBomb() const;
    bool IsFlying() const { return !IsDisposed && state_ == STATE_NORMAL; }
    void HitWithin(float radius, int32_t atkFlag, bool stops);
    void Pass();
    void Burst();
    void LoseForce();

    void DrawArrow(library::Graphics& g);
    void DrawBall(library::Graphics& g) const;
    void DrawShadow(library::Graphics& g, float width) const;

    std::vector<int64_t> hits_;  // the ids of those it has hit already
};

}  // namespace game
