/*
 * Flies a projectile through the town, lets it hurt walkers of the other side, and draws it.
 * OnUpdate cuts each tick into small steps; at each step Pass looks for someone in reach, or the
 * bomb waits for the ground and then bursts. Gravity and range act after the steps, so one tick is
 * flown at an even speed. Both ways of hitting go through HitWithin, which remembers its victims
 * in hits_. Once the shot is disposed of or sticks in the ground, IsFlying turns false and the
 * rest of the tick is skipped.
 */
#include "game/battle/combat/bullet.h"

#include <algorithm>
#include <cmath>

#include "game/battle/combat/field.h"
#include "game/data/bullet_data.h"
#include "game/data/monster_data.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "game/town/effects/my_effect.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/geometry/velmo_math.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;
using library::Graphics;
using library::PointF;

namespace {

constexpr int32_t SUBSTEPS = 10;  // of a tick, so that a fast one passes through nobody
constexpr float HIT_HEIGHT = 16;  // above it, it flies over all heads
constexpr float HIT_RADIUS = 10, BEAM_RADIUS = 15, BURST_RADIUS = 40;
constexpr int32_t LYING_TIME = 200;  // ticks

int32_t GetShadowOpacity(float height) { return Graph::Easing(128, 0, 100, library::ToInt(height), 0); }

}  // namespace

Bullet::Bullet(GameMap& map, const BulletData& data)
    : MapObject(&map, nullptr, Flags::Draw | Flags::Update | Flags::Control | Flags::DynamicRender), data_(data) {}

bool Bullet::IsBomb() const { return data_.id_ == BulletData::ID_DORAVURE; }

void Bullet::OnUpdate() {
    ++frame_;
    if (state_ == STATE_DROP) {
        // Pass set frame_ back to 0 when the arrow landed, so this counts from the landing and not
        // from the launch.
        if (frame_ >= LYING_TIME) Dispose();
        return;
    }
    const PointF step = speed_ / static_cast<float>(SUBSTEPS);
    // A step may end the flight, so the state is asked again before each one. At 20 pixels a tick
    // a step is 2 pixels, far less than HIT_RADIUS.
    for (int32_t i = 0; i < SUBSTEPS && IsFlying(); ++i) {
        Position = Position + step;
        if (!IsBomb()) Pass();
        else if (Position.H <= 0) Burst();
    }
    if (!IsFlying()) return;
    // Gravity comes after the move. GetLoft in shot.cpp reckons with this order, and a change here
    // would make arcs miss their height.
    speed_.H -= gravity_;
    // Pass and Burst have already ended the curved shots and the bomb that came down, so what is
    // disposed of here is a shot without FLAG_CURVE.
    if (Position.H <= 0) Dispose();
    else LoseForce();
}

void Bullet::HitWithin(float radius, int32_t atkFlag, bool stops) {
    const int32_t side = IsFriendShot() ? Human::TYPE_MONSTER : Human::TYPE_SHIKIGAMI;
    for (Human* const h : AllWalkers()) {
        if (h->type_ != side || h->state_ != Human::STATE_NORMAL) continue;
        // The ids keep a piercing shot, which is in reach of the same walker for several steps,
        // from hurting him more than once.
        if ((h->Position - Position).Length2() >= radius * radius || std::ranges::count(hits_, h->Id) > 0) continue;
        // The attacker is left null on purpose: DoDamage then takes the offence and the one to
        // hate from the bullet.
        h->DoDamage(nullptr, nullptr, this, /*impact=*/false, atkFlag);
        hits_.push_back(h->Id);
        if (stops) return Dispose();
    }
}

void Bullet::Pass() {
    if (Position.H <= HIT_HEIGHT) {
        const bool is_beam = data_.id_ == BulletData::ID_SUPER_BEEM;
        HitWithin(is_beam ? BEAM_RADIUS : HIT_RADIUS, is_beam ? MonsterData::ATKFLAG_BLOW : 0,
                  !data_.Check(BulletData::FLAG_PENETRATION));
    }
    // The hit test above comes first, so a shot can still strike in the very step in which it
    // lands. On landing, one with FLAG_ROTATE sticks in the ground and any other curved one
    // vanishes.
    if (IsDisposed || Position.H > 0 || !data_.Check(BulletData::FLAG_CURVE)) return;
    Position.H = 0;
    if (!data_.Check(BulletData::FLAG_ROTATE)) return Dispose();
    state_ = STATE_DROP;
    frame_ = 0;
}

void Bullet::Burst() {
    const library::Point at(Position);
    MyEffect::AddExplosion(at.X, at.Y, 0);
    HitWithin(BURST_RADIUS, MonsterData::ATKFLAG_BLOW, /*stops=*/false);
    AppData::GetInstance().PlaySe(R::Sound::BOMB);
    // The shooter may be gone by the time the bomb lands, or may have no such extension, so both
    // are asked.
    if (auto* const statue = shooterBuild_ ? shooterBuild_->FindExtension<Velmobosatsu>() : nullptr) {
        statue->attackAfterFrame_ = 1;
    }
    Dispose();
}

// Beyond its range a straight arrow begins to fall, and a ray fades away over one more cell.
void Bullet::LoseForce() {
    // Only a walker's shot has a shooterPosition_, so those of buildings are left alone. Gravity
    // other than 0 means an arc, or an arrow that has begun to fall.
    if (attackRange_ < 1 || shooterPosition_.IsEmpty() || gravity_ != 0) return;
    const float cell = library::Point(GameMap::STEP_X, GameMap::STEP_Y).Length();
    const float beyond = (Position - shooterPosition_).Length() / cell - static_cast<float>(attackRange_);
    if (data_.Check(BulletData::FLAG_CURVE)) {
        if (beyond >= 0) gravity_ = GRAVITY;
    } else if (data_.Check(BulletData::FLAG_EVAPORATE) && beyond > 1) {
        // With a range of 5 cells a ray is whole up to 6 cells, about half faded at 6.5 and
        // disposed of at 7.
        evaporateAlpha_ = library::ToInt(Graph::Easing(255.0f, 0.0f, 1.0f, beyond - 1, 0.0f));
        if (beyond >= 2) Dispose();
    }
}

// --- Drawing ----------------------------------------------------------------------------------------------------

void Bullet::OnDynamicRender(Graphics& g) {
    g.SetDepth(Map->GetDepthPosition(Position));
    std::optional<OpacityScope> fading;
    if (evaporateAlpha_ < 255) fading.emplace(g, evaporateAlpha_);
    if (data_.Check(BulletData::FLAG_ROTATE)) DrawArrow(g);
    else DrawBall(g);
}

void Bullet::DrawArrow(Graphics& g) {
    constexpr float LIT_BELOW = 20, SHAFT = 12;
    constexpr int32_t GLINT = 0x404040;  // a walker's arrow is a little brighter than the ground
    const bool is_arc = data_.Check(BulletData::FLAG_CURVE);
    std::optional<BlendScope> light;
    if (const auto* const chip = GetMapchip(); chip && is_arc && Position.H < LIT_BELOW) {
        light.emplace(g, Graphics::BLEND_LIGHT, chip->GetSurfaceColor(shooterPosition_.IsEmpty() ? 0 : GLINT));
    }

    if (state_ == STATE_DROP) {  // seven pictures, slanting from right to left
        constexpr int32_t FIRST_STUCK = 10, LAST_STUCK = 16;
        // angle_ lies between −180 and 180, so −170 becomes 190 here. Straight down, 180, gives
        // ceil(56.25 / 22.5) = 3 and so picture 13, the middle one; flat angles are clamped to the
        // first or last.
        const float slant = std::fmod(angle_.value_or(180) + 360, 360.0f);
        const int32_t frame = FIRST_STUCK + library::ToInt(std::ceil((slant - 123.75f) / 22.5f));
        return data_.GetSeb().Draw(g, Position.X, Position.Y, std::clamp(frame, FIRST_STUCK, LAST_STUCK), -1);
    }

    // It points where it flies; in an arc it turns there by degrees.
    const float heading = library::VelmoMath::VecToAngle(speed_.X, std::min(speed_.H, 0.0f) - speed_.Y);
    // The remainder picks the shorter way round: from 170 to −170 the difference of −340 becomes
    // 20, and a quarter of it turns the arrow to 175. A straight shot, or an arc without an angle
    // yet, takes its heading at once.
    angle_ = is_arc && angle_ ? *angle_ + std::remainder(heading - *angle_, 360.0f) / 4 : heading;
    angle_ = std::remainder(*angle_, 360.0f);
    {
        const MatrixScope turned(g, library::Matrix::Rotate(*angle_ - 90));
        data_.GetSeb().Draw(g, Position.X, Position.Y - Position.H, 0, -1);
    }
    // The shadow is as long as the shaft looks from above: 12 pixels for a level arrow, none for
    // an upright one. It is drawn after the turn has ended, so it stays flat.
    if (is_arc) DrawShadow(g, std::abs(SHAFT * library::FastMath::Sin(*angle_)));
}

void Bullet::DrawBall(Graphics& g) const {
    constexpr int32_t BOMB_FRAMES = 5;  // of each facing: rising, then two that flicker as it falls
    const int32_t flicker = speed_.H < 0 ? 1 + library::IApplication::TotalFrames() / 2 % 2 : 0;
    // For dir_ 2 the bomb uses picture 10 while it rises, then 11 and 12 by turns, each for two
    // frames.
    data_.GetSeb().Draw(g, Position.X, Position.Y - Position.H, IsBomb() ? dir_ * BOMB_FRAMES + flicker : 0, -1);
    if (!data_.Check(BulletData::FLAG_CURVE)) return;
    if (!IsBomb()) return DrawShadow(g, 6);
    const OpacityScope faint(g, GetShadowOpacity(Position.H));
    R::Body::OowashiShadow().Draw(g, Position.X, Position.Y, 0, -1);
}

void Bullet::DrawShadow(Graphics& g, float width) const {
    const OpacityScope faint(g, GetShadowOpacity(Position.H));
    g.FillRect(Position.X - width / 2, Position.Y - 0.5f, width, 1, Graphics::BLACK);
}

}  // namespace game
