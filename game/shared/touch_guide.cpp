/*
 * RightOf, LeftOf and Above put the tip of the hand 8 units outside the target and note how the
 * hand is mirrored; Draw then applies that and lets the app's guide draw it.
 */
#include "game/shared/touch_guide.h"

#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"

namespace game {

namespace {

constexpr int32_t RING = 8;  // around the tip, in units

}  // namespace

TouchGuide::Hand TouchGuide::RightOf(const library::Rect& target) {
    return {.tip = {target.Right() + RING, target.Center().Y}};
}

TouchGuide::Hand TouchGuide::LeftOf(const library::Rect& target) {
    return {.tip = {target.X - RING, target.Center().Y}, .isLeft = true};
}

TouchGuide::Hand TouchGuide::Above(const library::Rect& target) {
    // A target at (100, 50) that is 40 wide gives the tip (120, 42).
    return {.tip = {target.Center().X, target.Y - RING}, .isLeft = true, .isAbove = true};
}

void TouchGuide::Draw(library::Graphics& g, const Hand& hand) {
    // A scale of -1 mirrors an axis without changing the size. The scope has to last through the
    // call below.
    const ScaleScope turned(g, hand.isLeft ? -1.f : 1.f, hand.isAbove ? -1.f : 1.f);
    library::Deref(AppData::GetInstance().TouchGuide()).DrawTouchGuide(g, hand.tip.X, hand.tip.Y);
}

}  // namespace game
