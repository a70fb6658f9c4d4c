// An animation that plays once somewhere in the world, or on somebody, and then goes. Never saved.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/world/world_object.h"

namespace framework {

class VfMap;

class Effect : public WorldObject {
public:
    explicit Effect(VfMap* map = nullptr);
    // A new one in the map's world.
    static std::shared_ptr<Effect> Make(VfMap& map, const library::PointF& pos, std::shared_ptr<library::Seb> seb,
                                        int32_t wait, int32_t delay);

    void SetTracking(WorldObject& obj, const library::PointF& offset);  // it ends when that one does
    float GetDepth() const override;                                    // just in front of its place
    void Draw2D(library::Graphics& g);

    VfMap* Map;
    std::shared_ptr<library::Seb> Seb;  // without one it does not end by itself
    int32_t Wait = 0;                   // ticks that each picture stays longer than one
    int32_t Delay = 0;                  // ticks until it begins
    int32_t Frame = 0;                  // ticks since
    std::vector<int64_t> Option;        // for subclasses
    std::shared_ptr<WorldObject> TrackObject;
    library::PointF TrackOffset;

protected:
    void OnUpdate() override;
    void OnDynamicRender(library::Graphics& g) override;
    virtual void OnDraw2D(library::Graphics& /*g*/) {}  // above all of the world, in pixels of the screen

private:
    int32_t GetSebFrame() const;
};

}  // namespace framework
