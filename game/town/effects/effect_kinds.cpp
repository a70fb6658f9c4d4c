// The table of effects, at the end of the file, and the steps that its rows are made of.
#include "game/town/effects/effect_kinds.h"

#include <array>
#include <cmath>

#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

namespace {

namespace option = effect_option;
using library::Div;
using library::Graph;
using library::Graphics;
using SetGetter = library::Seb& (*)();

// Levelup and MonsterPoint last this long, and so do gains whose BEST is 1. FadeAtEnd is tied to
// the same number.
constexpr int32_t LONG_LIFE = 60;  // ticks of what the player should not miss

void DrawFrame(const MyEffect& e, Graphics& g, library::Seb& set, int32_t frame) {
    set.Draw(g, e.Position.X, e.ScreenY(), frame, -1);
}

// At the feet of its walker, wherever he has gone since.
void DrawOnWalker(const MyEffect& e, Graphics& g, library::Seb& set, int32_t frame) {
    // The cast is unchecked and relies on Make, which takes nothing but a Human to track.
    const auto* const walker = static_cast<const Human*>(e.TrackObject.get());
    if (!walker) return DrawFrame(e, g, set, frame);
    // This replaces the depth set so far, so an offset such as `nearer` in Show counts only when
    // there is no walker.
    g.SetDepth(walker->GetDepth() + 1);
    set.Draw(g, walker->Position.X, walker->Position.Y - static_cast<float>(walker->GetFloorHeight()), frame, -1);
}

// Frame is raised first and compared afterwards. With 8 frames at 2 ticks the sixteenth call gives
// 16 / 2 = 8 and disposes of the effect, so pictures 0 to 7 get two ticks each.
void CountUpTo(MyEffect& e, int32_t frames, int32_t ticksEach = 1) {
    if (Div(++e.Frame, ticksEach) >= frames) e.Dispose();
}

// The length is a template argument so that an instance fits Step, which passes nothing but the
// effect.
template <int32_t ticks>
void Last(MyEffect& e) {
    CountUpTo(e, ticks);
}

// It reads BEST whatever the outcome, so a builder of such a kind has to fill that slot even with
// false, as AddWage does.
template <int32_t ticks>
void LastLongerIfBest(MyEffect& e) {
    CountUpTo(e, e.GetOption(option::BEST) == 1 ? LONG_LIFE : ticks);
}

// Fits only kinds that end at LONG_LIFE: the time given to Easing is Frame - 55, negative before
// the fade and 0 to 4 in the last five ticks.
int32_t FadeAtEnd(const MyEffect& e) { return Graph::Easing(255, 0, 5, e.Frame - (LONG_LIFE - 5), 0); }

// --- A sprite set that plays once, `ticks` to a frame ---------------------------------------------------------

template <SetGetter set, int32_t ticks>
void Play(MyEffect& e) {
    CountUpTo(e, set().Length(), ticks);
}

// With the town. Only who draws it asks how far it is, so it sleeps until its last tick.
template <SetGetter set, int32_t ticks>
void PlayAsleep(MyEffect& e) {
    // With 8 frames at 2 ticks, the first call makes Frame 1 and sleeps for 16 - 1 - 1 = 14 turns.
    // OnWake adds them, Frame is 15, and the next call counts to 16 and ends the effect.
    Play<set, ticks>(e);
    e.Sleep(set().Length() * ticks - e.Frame - 1);
}

template <SetGetter set, int32_t ticks, int32_t nearer = 0>
void Show(MyEffect& e, Graphics& g) {
    g.SetDepth(g.GetDepth() + nearer);
    // Age adds the turns missed in sleep to Frame. Frame alone would stand still between the first
    // and the last tick of PlayAsleep.
    DrawOnWalker(e, g, set(), e.Age() / ticks);
}

template <SetGetter set, int32_t ticks, int32_t rise>
void ShowRising(MyEffect& e, Graphics& g) {
    // `rise` is in pixels per tick, not per picture: with 3 ticks and a rise of 3, age 7 shows
    // picture 2, 21 pixels up.
    const int32_t age = e.Age();
    set().Draw(g, e.Position.X, e.ScreenY() - static_cast<float>(rise * age), age / ticks, -1);
}

// Smoke and dust do not shine: by night they take the light of their place.
template <EffectKind::Draw draw>
void Lit(MyEffect& e, Graphics& g) {
    const auto& map = static_cast<const GameMap&>(*e.Map);
    const MapChip* const chip = map.GetMapChip(e.Position.X, e.Position.Y);
    // Where the map has no chip at this place, its ambient colour is used instead.
    const uint32_t light = chip ? static_cast<uint32_t>(chip->GetLightingColor(0)) : map.GetAmbientColor();
    const BlendScope lit(g, Graphics::BLEND_LIGHT, light);
    draw(e, g);
}

// One `ticks` serves both the picture and the count, so the set ends just as its last picture has
// had its time. Rows that name the two steps separately must keep the numbers equal by hand.
template <SetGetter set, int32_t ticks, int32_t nearer = 0>
constexpr EffectKind DUST{.onMap = Lit<Show<set, ticks, nearer>>, .drawn = Play<set, ticks>};

template <SetGetter set, int32_t ticks>
constexpr EffectKind WITH_TOWN{.tick = PlayAsleep<set, ticks>, .onMap = Show<set, ticks>};

template <SetGetter set, int32_t ticks, int32_t nearer = 0>
constexpr EffectKind AS_DRAWN{.onMap = Show<set, ticks, nearer>, .drawn = Play<set, ticks>};

// --- Sets that need more ------------------------------------------------------------------------------------

void DrawSpecialty(MyEffect& e, Graphics& g) {
    // Has to come before Show, which reads the current depth back and adds its own offset, here 0.
    g.SetDepth(e.Map->GetDepthLocation(e.GetOption(option::CELL_XI), e.GetOption(option::CELL_YI),
                                       framework::DepthLayer::Top));
    Show<R::Effect::Specialty, 5>(e, g);
}

// Also before somebody whom the blow has thrown towards the player.
void DrawHit(MyEffect& e, Graphics& g) {
    const ScaleScope scale(g, e.GetOption(option::STRONG) == 1 ? 1.0f : 0.67f);
    Show<R::Effect::HitNormal, 2, 4>(e, g);
}

void DrawBlackSmoke(MyEffect& e, Graphics& g) {
    // ShowRising leaves the depth alone, so what is set here holds. 0 means that the depth of its
    // place stays.
    if (const int32_t depth = e.GetOption(option::DEPTH); depth != 0) g.SetDepth(static_cast<float>(depth));
    ShowRising<R::Effect::BlackSmoke, 3, 3>(e, g);
}

// Seb and Attack both keep the id of their set in slot 0, which lets them share this.
library::Seb& ChosenSet(const MyEffect& e) { return R::Effect::GetSeb(e.GetOption(option::SET)); }

void PlayChosenSet(MyEffect& e) { CountUpTo(e, ChosenSet(e).Length(), e.GetOption(option::SPEED)); }

void DrawChosenSet(MyEffect& e, Graphics& g) {
    g.SetDepth(g.GetDepth() + static_cast<float>(e.GetOption(option::DEPTH_OFFSET)));
    // Frame is enough here, without Age, because PlayChosenSet never puts the effect to sleep.
    DrawFrame(e, g, ChosenSet(e), Div(e.Frame, e.GetOption(option::SPEED)));
}

void PlayAttack(MyEffect& e) { CountUpTo(e, e.GetOption(option::FRAMES), e.GetOption(option::TICKS_PER_FRAME)); }

void DrawAttack(MyEffect& e, Graphics& g) {
    // A FIRST_FRAME of 4 with 3 FRAMES of 2 ticks shows pictures 4, 4, 5, 5, 6, 6 while Frame runs
    // from 0 to 5.
    const int32_t frame = e.GetOption(option::FIRST_FRAME) + Div(e.Frame, e.GetOption(option::TICKS_PER_FRAME));
    DrawOnWalker(e, g, ChosenSet(e), frame);
}

// --- Things that fly ----------------------------------------------------------------------------------------

void RaiseLevelUp(MyEffect& e) {
    CountUpTo(e, LONG_LIFE);
    // The height is set anew at each tick, so whatever H the effect was added with is lost at the
    // first one.
    e.Position.H = static_cast<float>(30 + Graph::Easing(0, 15, 10, e.Frame, 80));
}

void DrawLevelUp(MyEffect& e, Graphics& g) {
    // Hidden at frames 15 to 19, 25 to 29 and 35 to 39. The bounds keep it steady at 5 to 9 and
    // from 45 on, where the division alone would hide it again.
    const bool blinks = e.Frame >= 10 && e.Frame < 45 && e.Frame / 5 % 2 == 1;
    if (blinks) return;
    const OpacityScope fading(g, FadeAtEnd(e));
    DrawFrame(e, g, R::Com::Levelup(), 0);
}

// Moves by the old speed and only then slows it. From height 0 with a speed of 3 and a gravity of
// 1.5, H goes 3, 4.5, 4.5, 3, 0.
void Fall(MyEffect& e, float gravity) {
    e.Position.H += e.Speed.H;
    e.Speed.H -= gravity;
}

// Ends by landing and not by a count, so Frame sets no limit. The smoke is put at height 0 because
// H may have passed below the ground in the last step.
void ThrowWoodcutter(MyEffect& e) {
    ++e.Frame;
    Fall(e, 1.5f);
    if (e.Position.H > 0) return;
    MyEffect::AddSmoke(library::ToInt(e.Position.X), library::ToInt(e.Position.Y), 0);
    e.Dispose();
}

void DrawWoodcutter(MyEffect& e, Graphics& g) { DrawFrame(e, g, R::Game::Woodcutter(), 0); }

void BounceLoot(MyEffect& e) {
    // Counted before the check for rest, so that loot which lies still also runs out of time.
    CountUpTo(e, LONG_LIFE);
    if (e.GetOption(option::AT_REST) == 1) return;
    Fall(e, 0.8f);
    if (e.Position.H >= 0) return;
    e.Position.H = 0;
    e.Speed.H *= -0.2f;
    e.Speed.X *= 0.8f;
    // The speed has just been turned round and cut to a fifth: a fall at -6 leaves 1.2 and bounces
    // again, one at -4 leaves 0.8 and comes to rest.
    if (std::abs(e.Speed.H) > 1) return;
    e.Speed = {};
    // From now on Fall is skipped. Without this mark gravity would pull the loot below 0 and start
    // the bounce over at each tick.
    e.Option[option::AT_REST] = 1;
}

void DrawLoot(MyEffect& e, Graphics& g) {
    g.SetDepth(e.Map->GetDepthPosition(e.Position + library::PointF(0, 2)));
    const OpacityScope fading(g, FadeAtEnd(e));
    DrawFrame(e, g, R::Effect::Point(), 0);
}

// --- The table ----------------------------------------------------------------------------------------------

constexpr auto EFFECT_KINDS = [] {
    using enum MyEffect::Types;
    using Set = R::Effect;
    namespace draw = effect_draw;
    // Sized by Rain as the last of Types, so a kind added behind it needs a new bound here. A kind
    // without a row, such as Default, keeps five null steps and is passed over in each pass.
    std::array<EffectKind, static_cast<std::size_t>(Rain) + 1> kinds{};
    const auto kind = [&](MyEffect::Types type) -> EffectKind& { return kinds[static_cast<std::size_t>(type)]; };

    kind(Money) = {.tick = LastLongerIfBest<30>, .overMap = draw::Money};
    kind(Wage) = {.tick = LastLongerIfBest<30>, .overMap = draw::Wage};
    kind(LandingFee) = {.tick = LastLongerIfBest<20>, .overMap = draw::LandingFee};
    kind(Cost) = {.tick = Last<20>, .overMap = draw::Cost};
    kind(Point) = {.tick = Last<30>, .overMap = draw::Points};
    kind(Medal) = {.tick = Last<20>};
    kind(Casket) = {.tick = Last<20>, .overMap = draw::Casket};

    kind(Levelup) = {.tick = RaiseLevelUp, .onMap = DrawLevelUp};
    kind(CheckIn) = WITH_TOWN<R::Game::CheckIn, 1>;
    kind(Finish) = WITH_TOWN<Set::EffectFinish, 2>;
    kind(Makeup) = WITH_TOWN<Set::Makeup, 2>;
    // Spelled out because WITH_TOWN draws with Show, which neither rises nor takes the light.
    kind(HouseSmoke) = {.tick = PlayAsleep<Set::Housesmoke, 6>, .onMap = Lit<ShowRising<Set::Housesmoke, 6, 1>>};
    kind(Kirakira) = AS_DRAWN<R::Com::Kirakira, 1>;
    kind(Destruct) = DUST<R::Game::DestructRun, 1>;
    kind(Smoke) = DUST<R::Game::SowingSmoke, 2, 10>;
    kind(Smoke2) = DUST<Set::Smoke3, 2, 2>;
    kind(Spark) = AS_DRAWN<Set::Spark, 2>;
    kind(Specailty) = {.onMap = DrawSpecialty, .drawn = Play<Set::Specialty, 5>};
    // There is no onMap, yet OnDynamicRender still calls `drawn`, which counts the ten frames. The
    // picture itself comes in the overMap pass.
    kind(Human) = {.overMap = draw::WalkerHighlight, .drawn = Last<10>};
    kind(Build) = {.overMap = draw::BuildingHighlight, .drawn = Last<10>};
    kind(Fireworks) = {.onScreen = draw::Fireworks};
    kind(ThrowWorker) = {.tick = ThrowWoodcutter, .overMap = DrawWoodcutter};

    kind(HitNormal) = {.onMap = DrawHit, .drawn = Play<Set::HitNormal, 2>};
    kind(Damage) = {.tick = Last<20>, .onMap = draw::Damage};
    kind(HealPoint) = {.tick = Last<20>, .onMap = draw::HealPoints};
    kind(StrGuard) = {.tick = Last<10>, .onMap = draw::Guard};
    kind(Heal) = WITH_TOWN<Set::Heal, 1>;
    kind(Heal2) = WITH_TOWN<Set::Heal2, 1>;
    kind(AmuletHeal) = WITH_TOWN<Set::MonsterHeal, 2>;
    kind(Curse) = WITH_TOWN<Set::Debuff00, 2>;
    kind(Barrier) = WITH_TOWN<Set::Barrier, 1>;
    kind(Rain) = WITH_TOWN<Set::Rain, 2>;
    kind(Debuff) = AS_DRAWN<Set::Debuff00, 3>;
    kind(Explosion) = AS_DRAWN<Set::Explosion, 2>;
    kind(Explosion2) = AS_DRAWN<Set::Explosion2, 1>;
    kind(BlackSmoke) = {.tick = PlayAsleep<Set::BlackSmoke, 3>, .onMap = Lit<DrawBlackSmoke>};
    kind(MonsterPoint) = {.tick = BounceLoot, .onMap = DrawLoot};
    kind(Seb) = {.tick = PlayChosenSet, .onMap = DrawChosenSet};
    kind(Attack) = {.tick = PlayAttack, .onMap = DrawAttack};
    return kinds;
}();

}  // namespace

const EffectKind& EffectKind::Of(MyEffect::Types type) { return library::At(EFFECT_KINDS, static_cast<int32_t>(type)); }

}  // namespace game
