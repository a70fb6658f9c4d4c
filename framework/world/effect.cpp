/*
 * Plays an animation by counting world ticks and working out the picture from that count. Make
 * adds an effect to the map's world and SetTracking may tie it to another object; OnUpdate then
 * runs down the delay, follows the target and advances Frame, which drawing only reads. The effect
 * disposes of itself after the last picture, or when its target is disposed.
 */
#include "framework/world/effect.h"

#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/world/world_component.h"
#include "library/graphics/graphics.h"
#include "library/io/system/profiler.h"
#include "library/media/seb.h"

namespace framework {

using library::Deref;
using library::Graphics;
using library::PointF;
using library::SampleScope;
using library::Seb;

Effect::Effect(VfMap* map) : WorldObject(Flags::Draw | Flags::Update | Flags::Render), Map(map) {}

std::shared_ptr<Effect> Effect::Make(VfMap& map, const PointF& pos, std::shared_ptr<library::Seb> seb, int32_t wait,
                                     int32_t delay) {
    const auto effect = std::make_shared<Effect>(&map);
    effect->Position = pos;
    effect->Seb = std::move(seb);
    effect->Wait = wait;
    effect->Delay = delay;
    return Deref(map.World).Add(effect);
}

void Effect::SetTracking(WorldObject& obj, const PointF& offset) {
    TrackObject = obj.shared_from_this();
    TrackOffset = offset;
    Position = obj.Position + offset;
}

float Effect::GetDepth() const { return (Map ? Map->GetDepthPosition(Position) : Position.Y) + 1; }

// With Wait 2, Frame 0 to 2 give picture 0 and 3 to 5 give picture 1. A negative Wait counts as 0.
int32_t Effect::GetSebFrame() const { return Frame / std::max(Wait + 1, 1); }

void Effect::OnUpdate() {
    // A Delay of 3 skips two ticks and begins on the third; 1 begins at once, just as 0 does.
    if (Delay > 0 && --Delay > 0) return;
    if (TrackObject) {
        if (TrackObject->IsDisposed) return Dispose();
        Position = TrackObject->Position + TrackOffset;
    }
    ++Frame;
    if (Seb && GetSebFrame() >= Seb->GetMaxFrame()) Dispose();
}

void Effect::OnDynamicRender(Graphics& g) {
    if (!Seb || Delay > 0) return;
    g.SetDepth(GetDepth());
    Seb->Draw(g, Position.X, Position.Y - Position.H, std::min(GetSebFrame(), Seb->GetMaxFrame() - 1), -1);
}

void Effect::Draw2D(Graphics& g) {
    if (!Visible()) return;
    const SampleScope sample(SampleName());
    OnDraw2D(g);
}

}  // namespace framework
