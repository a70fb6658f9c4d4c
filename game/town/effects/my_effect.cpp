/*
 * Creates the short-lived effects of the town and hands each pass of the world to the steps that
 * the table holds for their kind. A builder picks a kind, lays its arguments into Option and goes
 * through Add and Make, which place the effect in the world. From then on the four overrides look
 * up EffectKind::Of(Type) and run a step if it is set; these steps share Frame, Position, Speed
 * and Option on the effect. The order of the values in a builder's list must match the indices in
 * effect_option, since the steps find them by place alone.
 */
#include "game/town/effects/my_effect.h"

#include "framework/world/world_component.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/town/effects/effect_kinds.h"
#include "game/town/map/game_map.h"
#include "library/types/pool.h"

namespace game {

namespace {

using Spot = library::Point;

}  // namespace

// Only builds the effect; until Add gives it to a world, no pass reaches it. Option is replaced as
// a whole, so without options the list is empty and GetOption has nothing to read.
std::shared_ptr<MyEffect> MyEffect::Make(GameMap& map, Types type, const library::PointF& position, Human* track,
                                         Options option) {
    const auto effect = library::MakePooled<MyEffect>(map, type);
    // The offset from the walker is kept: a place at (110, 50) with him at (100, 40) gives (10,
    // 10).
    if (track) effect->SetTracking(*track, position - track->Position);
    effect->Position = position;
    effect->Option = option;
    return effect;
}

// The map must already have its World. The reference lets a builder set Speed or Frame straight
// after, and gives the caller no ownership.
MyEffect& MyEffect::Add(GameMap& map, Types type, const library::PointF& position, Human* track, Options option) {
    return *library::Deref(map.World).Add(Make(map, type, position, track, option));
}

MyEffect& MyEffect::Add(Types type, const library::PointF& position, Human* track, Options option) {
    return Add(AppData::GetInstance().Map(), type, position, track, option);
}

// Narrows to 32 bits, which suits ids, flags and counts. Sums of money are read through ValueOf
// instead.
int32_t MyEffect::GetOption(int32_t index) const { return static_cast<int32_t>(library::At(Option, index)); }

// --- The world's passes -------------------------------------------------------------------------------------

void MyEffect::OnUpdate() {
    // Kinds that count in `drawn` have no tick, and nothing happens to them here.
    if (const EffectKind::Step tick = EffectKind::Of(Type).tick) tick(*this);
}

void MyEffect::OnDynamicRender(library::Graphics& g) {
    const EffectKind& kind = EffectKind::Of(Type);
    if (kind.onMap) kind.onMap(*this, g);
    // Counts after the drawing, so that picture 0 is seen. The other way round, a set at one tick
    // each would begin with picture 1 and be asked for one past its last.
    if (kind.drawn) kind.drawn(*this);
}

void MyEffect::OnDraw(library::Graphics& g) {
    if (const EffectKind::Draw draw = EffectKind::Of(Type).overMap) draw(*this, g);
}

void MyEffect::OnDraw2D(library::Graphics& g) {
    if (const EffectKind::Draw draw = EffectKind::Of(Type).onScreen) draw(*this, g);
}

// --- Gains and costs ----------------------------------------------------------------------------------------

void MyEffect::AddSurplus(int32_t x, int32_t y, int32_t h, int64_t value, bool best) {
    // `best` is stored as 1 or 0, and the steps compare the slot with 1.
    Add(Types::Money, Spot(x, y, h), nullptr, {value, best});
}

void MyEffect::AddWage(int32_t x, int32_t y, int32_t h, int64_t value, Human* chara) {
    const Spot walker = chara ? Spot(chara->Position) : Spot();
    // Only X and Y are made relative to the walker; h stays a height. The false is needed because
    // the tick of Wage reads BEST.
    Add(Types::Wage, Spot(x - walker.X, y - walker.Y, h), chara, {value, false});
}

void MyEffect::AddCost(int32_t x, int32_t y, int32_t h, int64_t value) {
    Add(Types::Cost, Spot(x, y, h), nullptr, {value});
}

void MyEffect::AddLandingFee(int32_t x, int32_t y, int32_t h, int64_t value, bool best) {
    Add(Types::LandingFee, Spot(x, y, h), nullptr, {value, best});
}

void MyEffect::AddPoint(int32_t x, int32_t y, int32_t h, int64_t value, bool best) {
    Add(Types::Point, Spot(x, y, h), nullptr, {value, best});
}

void MyEffect::AddMedal(int32_t x, int32_t y, int32_t h, int64_t value) {
    Add(Types::Medal, Spot(x, y, h), nullptr, {value});
}

// The item's id takes slot 0, where other gains have their value, so ValueOf has no meaning for
// this kind.
void MyEffect::AddCasket(int32_t x, int32_t y, int32_t h, int32_t itemId) {
    Add(Types::Casket, Spot(x, y, h), nullptr, {itemId});
}

// --- The town -----------------------------------------------------------------------------------------------

void MyEffect::AddLevelUp(Human& chara) { Add(Types::Levelup, chara.Position, &chara); }
// Takes no h, since RaiseLevelUp sets the height itself.
void MyEffect::AddLevelUp(int32_t x, int32_t y) { Add(Types::Levelup, Spot(x, y)); }
void MyEffect::AddCheckIn(int32_t x, int32_t y, int32_t h) { Add(Types::CheckIn, Spot(x, y, h)); }
void MyEffect::AddKirakira(int32_t x, int32_t y, int32_t h) { Add(Types::Kirakira, Spot(x, y, h)); }
void MyEffect::AddDestruct(int32_t x, int32_t y, int32_t h) { Add(Types::Destruct, Spot(x, y, h)); }
// Starting at 2 skips the first picture: the set runs at two ticks each, so the first one drawn is
// 2 / 2 = 1.
void MyEffect::AddSmoke(int32_t x, int32_t y, int32_t h) { Add(Types::Smoke, Spot(x, y, h)).Frame = 2; }
void MyEffect::AddSmoke2(int32_t x, int32_t y, int32_t h) { Add(Types::Smoke2, Spot(x, y, h)); }
void MyEffect::AddHouseSmoke(int32_t x, int32_t y, int32_t h) { Add(Types::HouseSmoke, Spot(x, y, h)); }
void MyEffect::AddSpark(int32_t x, int32_t y, int32_t h) { Add(Types::Spark, Spot(x, y, h)); }
void MyEffect::AddFinish(int32_t x, int32_t y, int32_t h) { Add(Types::Finish, Spot(x, y, h)); }
void MyEffect::AddMakeup(int32_t x, int32_t y, int32_t h) { Add(Types::Makeup, Spot(x, y, h)); }
void MyEffect::AddFireworks(int32_t x) { Add(Types::Fireworks, Spot(x, 0)); }

void MyEffect::AddSpecialty(const Building& b) {
    b.Map()->ForEachChip(b.GetFootprint(), [&](const MapChip& chip) {
        // Keeps the cells that share a row or a column with the building's own cell. If that is a
        // corner of a footprint of 3 by 2, four effects are made, the corner counting once.
        if (chip.Xi() != b.xi_ && chip.Yi() != b.yi_) return;
        Add(*b.Map(), Types::Specailty, Spot(chip.X(), chip.Y(), chip.GetGroundHeight()), nullptr,
            {chip.Xi(), chip.Yi()});
    });
}

void MyEffect::AddHuman(const Human& h) {
    // He is passed by his Id and not as the track, so the effect is not tied to him. The floor
    // height is added to lift it to the level on which he stands.
    Add(Types::Human, h.Position + Spot(0, 0, h.GetFloorHeight()), nullptr, {h.Id});
}

void MyEffect::AddBuild(const Building& b) {
    const MapChip& anchor = library::Deref(b.Mapchip());
    // The model and its frame are copied now, so a later change of the building's frame does not
    // reach the effect.
    Add(Types::Build, Spot(anchor.X(), anchor.Y(), anchor.GetGroundHeight()), nullptr, {b.ModelId(), b.frame_});
}

void MyEffect::AddThrowWorker(int32_t x, int32_t y, int32_t h, float vx, float vy, float vh) {
    // The speed is set after adding, as Make has no argument for it. ThrowWoodcutter lands as soon
    // as H is not above 0, so a throw from h 0 needs a positive vh to get past its first tick.
    Add(Types::ThrowWorker, Spot(x, y, h)).Speed = {vx, vy, vh};
}

// --- Raids --------------------------------------------------------------------------------------------------

void MyEffect::AddHeal(Human& h) { Add(Types::Heal, h.Position, &h); }
// With the walker as track, Show asks for his place at each draw, so the picture follows him even
// while the effect itself sleeps.
void MyEffect::AddHeal2(Human& h) { Add(Types::Heal2, h.Position, &h); }
void MyEffect::AddAmuletHeal(Human& h) { Add(Types::AmuletHeal, h.Position, &h); }
void MyEffect::AddCurse(Human& h) { Add(Types::Curse, h.Position, &h); }
// Without a track the same row draws at the given place.
void MyEffect::AddHeal(int32_t x, int32_t y, int32_t h) { Add(Types::Heal, Spot(x, y, h)); }
void MyEffect::AddStrGuard(int32_t x, int32_t y, int32_t h) { Add(Types::StrGuard, Spot(x, y, h)); }
void MyEffect::AddDebuff(int32_t x, int32_t y, int32_t h) { Add(Types::Debuff, Spot(x, y, h)); }
void MyEffect::AddBarrier(int32_t x, int32_t y, int32_t h) { Add(Types::Barrier, Spot(x, y, h)); }
void MyEffect::AddRain(int32_t x, int32_t y, int32_t h) { Add(Types::Rain, Spot(x, y, h)); }
void MyEffect::AddExplosion(int32_t x, int32_t y, int32_t h) { Add(Types::Explosion, Spot(x, y, h)); }
void MyEffect::AddExplosion2(int32_t x, int32_t y, int32_t h) { Add(Types::Explosion2, Spot(x, y, h)); }

void MyEffect::AddHitNormal(int32_t x, int32_t y, int32_t h, bool critical) {
    // `critical` fills STRONG, which draws the hit at full size instead of 0.67.
    Add(Types::HitNormal, Spot(x, y, h), nullptr, {critical});
}

MyEffect& MyEffect::AddDamage(int32_t x, int32_t y, int32_t h, int32_t damage, const Human* target, bool critical) {
    // Only the type is kept, so the target may be gone before the number is. No target becomes -1,
    // which Damage draws like a hit on the town.
    const int32_t target_type = target ? target->type_ : effect_option::NO_TARGET;
    return Add(Types::Damage, Spot(x, y, h), nullptr, {damage, target_type, critical});
}

MyEffect& MyEffect::AddHealPoint(int32_t x, int32_t y, int32_t h, int32_t points, int32_t seb) {
    return Add(Types::HealPoint, Spot(x, y, h), nullptr, {points, seb});
}

void MyEffect::AddBlackSmoke(int32_t x, int32_t y, int32_t h, int32_t depth) {
    Add(Types::BlackSmoke, Spot(x, y, h), nullptr, {depth});
}

void MyEffect::AddMonsterPoint(int32_t x, int32_t y, int32_t h, float vx, float vy, float vh, int32_t value) {
    // The false fills the AT_REST slot, which BounceLoot reads from the first tick and later sets
    // to 1.
    Add(Types::MonsterPoint, Spot(x, y, h), nullptr, {value, false}).Speed = {vx, vy, vh};
}

void MyEffect::AddSeb(int32_t sebId, int32_t x, int32_t y, int32_t h, int32_t speed, int32_t depthOffset) {
    // `speed` divides the frame count, so a larger one is slower: 8 pictures at 3 last 24 ticks.
    Add(Types::Seb, Spot(x, y, h), nullptr, {sebId, speed, depthOffset});
}

MyEffect& MyEffect::AddAttack(Human& h, int32_t sebId, int32_t start, int32_t length, int32_t wait) {
    // The empty position is not where it appears: DrawAttack takes the place from the walker at
    // each draw.
    return Add(Types::Attack, {}, &h, {sebId, start, length, wait});
}

}  // namespace game
