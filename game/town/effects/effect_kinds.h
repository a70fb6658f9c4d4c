// What each kind of MyEffect does in the passes of the world.
#pragma once

#include "game/town/effects/my_effect.h"

namespace game {

struct EffectKind {
    using Step = void (*)(MyEffect& e);
    using Draw = void (*)(MyEffect& e, library::Graphics& g);

    static const EffectKind& Of(MyEffect::Types type);

    Step tick = nullptr;      // counts its frames with the town, and stands still when that does
    Draw onMap = nullptr;     // among the things of the map, at the depth of its place
    Draw overMap = nullptr;   // above them all, zoomed with the map
    Draw onScreen = nullptr;  // in pixels of the screen
    Step drawn = nullptr;     // counts its frames as the map is drawn, and so goes on while the player builds
};

// Where the arguments of a kind stand in its Option.
namespace effect_option {
constexpr int32_t VALUE = 0, BEST = 1;                               // gains and costs
constexpr int32_t ITEM = 0;                                          // Casket
constexpr int32_t WALKER = 0;                                        // Human
constexpr int32_t MODEL = 0, MODEL_FRAME = 1;                        // Build
constexpr int32_t CELL_XI = 0, CELL_YI = 1;                          // Specailty
constexpr int32_t DEPTH = 0;                                         // BlackSmoke
constexpr int32_t STRONG = 0;                                        // HitNormal
constexpr int32_t TARGET_TYPE = 1, CRITICAL = 2, NO_TARGET = -1;     // Damage, after its VALUE
constexpr int32_t DIGITS = 1;                                        // HealPoint, after its VALUE
constexpr int32_t AT_REST = 1;                                       // MonsterPoint, after its VALUE
constexpr int32_t SET = 0, SPEED = 1, DEPTH_OFFSET = 2;              // Seb
constexpr int32_t FIRST_FRAME = 1, FRAMES = 2, TICKS_PER_FRAME = 3;  // Attack, after its SET
}  // namespace effect_option

// The kinds that are more than a sprite set which plays once.
namespace effect_draw {
void Money(MyEffect& e, library::Graphics& g);
void Wage(MyEffect& e, library::Graphics& g);
void Cost(MyEffect& e, library::Graphics& g);
void LandingFee(MyEffect& e, library::Graphics& g);
void Points(MyEffect& e, library::Graphics& g);
void Casket(MyEffect& e, library::Graphics& g);
void Damage(MyEffect& e, library::Graphics& g);
void HealPoints(MyEffect& e, library::Graphics& g);
void Guard(MyEffect& e, library::Graphics& g);

void WalkerHighlight(MyEffect& e, library::Graphics& g);
void BuildingHighlight(MyEffect& e, library::Graphics& g);
void Fireworks(MyEffect& e, library::Graphics& g);
}  // namespace effect_draw

}  // namespace game
