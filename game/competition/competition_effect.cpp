#include "game/competition/competition_effect.h"

#include "game/competition/arena_draw.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "library/types/graph.h"

namespace game {

using library::Graph;
using library::Graphics;
using library::PointF;

namespace {

using EffectTypes = CompetitionEffect::Types;

constexpr int32_t STEPS_A_FRAME = 2;
constexpr int32_t KICK_MARK_STEPS = 20, FOOTPRINT_STEPS = 150, FOOTPRINT_FADE = 50;

library::Seb& GetEffectSet(EffectTypes type) {
    switch (type) {
    case EffectTypes::Point: return R::Effect::LocusNormal();
    case EffectTypes::PointBig: return R::Effect::LocusY();
    case EffectTypes::Smoke: return R::Effect::Smoke();
    case EffectTypes::PointDown: return R::Effect::HitNormal2();
    case EffectTypes::KeibaDust: return R::Effect::KeibaDust();
    case EffectTypes::Footprint: return R::Effect::Footprint();
    case EffectTypes::KickMiss: return R::Effect::Miss();
    case EffectTypes::KickGood: return R::Effect::ShotMagic();
    default: return R::Effect::Spark();
    }
}

}  // namespace

void CompetitionEffect::FlyTo(const PointF& goal, int32_t side, int32_t points) {
    goal_ = goal;
    side_ = side;
    points_ = points;
    length_ = library::ToInt((goal - pos_).Length() / 40) + (type_ == Types::PointBig ? 10 : 5);
}

bool CompetitionEffect::IsOver() const {
    if (IsFlight()) return frame_ >= length_;
    if (type_ == Types::Footprint) return frame_ >= FOOTPRINT_STEPS;
    if (type_ == Types::KickMiss) return frame_ >= KICK_MARK_STEPS;
    return frame_ / STEPS_A_FRAME >= GetEffectSet(type_).Length();
}

float CompetitionEffect::GetDepth() const {
    constexpr float BELOW_ALL = 1000;
    return pos_.Y + (type_ == Types::Footprint ? -BELOW_ALL : type_ == Types::KeibaDust ? 1 : 0);
}

void CompetitionEffect::Draw(Graphics& g, const PointF& origin) const {
    if (frame_ < 0) return;
    if (IsFlight()) return DrawFlight(g, origin);
    library::Seb& seb = GetEffectSet(type_);
    const PointF at = origin + pos_;
    if (type_ == Types::Footprint) {
        const OpacityScope fading(g, FadeOut(frame_ - (FOOTPRINT_STEPS - FOOTPRINT_FADE), FOOTPRINT_FADE));
        DrawInArena(g, seb, at, 0);
    } else if (type_ == Types::KickMiss) {
        const OpacityScope fading(g, FadeOut(frame_ - (KICK_MARK_STEPS - 5), 5));
        seb.Draw(g, at.X, at.Y - at.H - frame_, 0, -1);
    } else if (type_ == Types::KeibaDust) {
        DrawInArena(g, seb, at, frame_ / STEPS_A_FRAME);
    } else {
        seb.Draw(g, at.X, at.Y - at.H, frame_ / STEPS_A_FRAME, -1);
    }
}

// It swings out to its side of the window, shrinks on the way and dims as it arrives.
void CompetitionEffect::DrawFlight(Graphics& g, const PointF& origin) const {
    constexpr PointF BENDS[] = {{0, 80}, {240, 80}};
    const bool is_big = type_ == Types::PointBig;
    const PointF& bend = BENDS[side_ != 0];
    const auto [x, y] =
        Graph::BezierF(pos_.X, pos_.Y, bend.X, bend.Y, goal_.X, goal_.Y, Graph::Easing(0, 4096, length_, frame_, 0));
    const float size = is_big ? 3.0f : 1.0f;
    const ScaleScope shrinking(
        g, Graph::Easing(size, size / 2, static_cast<float>(length_ / 2), static_cast<float>(frame_), 0.0f));
    const OpacityScope dimming(g, Graph::Easing(255, 32, 3, frame_ - length_ + 3, 0));
    GetEffectSet(type_).Draw(g, origin.X + x, origin.Y + y, frame_ % (is_big ? 5 : 2), -1);
}

}  // namespace game
