// The map of a scene and the people on it: what a game has to add to the framework's, and no more.
#pragma once

#include "framework/map/vf_map.h"
#include "framework/mapobjects/map_object.h"
#include "examples/showroom/town/map_scene.h"

namespace showroom {

class SceneMap : public framework::VfMap {
public:
    static void RegistClasses();  // for saves

    void SetScene(const MapScene& scene) { scene_ = &scene; }  // before it is set up
    const MapScene& Scene() const { return library::Deref(scene_); }

    int32_t Ticks() const { return ticks_; }
    void OnUpdate() override;

    bool IsNight() const { return night_; }
    void SetNight(bool night);
    framework::VfMapChip* DrawWay();    // a cell of a way by chance; null when none was found
    framework::VfBuilding* DrawShop();  // one that is open, the same

    std::shared_ptr<framework::VfBuilding> MakeBuilding() override;

protected:
    void OnSetup(int32_t stage) override;
    void OnMapChanged(const library::Rect& area) override;
    int32_t OnGetDefaultGround(int32_t, int32_t) override { return Scene().ground; }
    void OnStaticRenderMapChip(library::Graphics& g, framework::VfMapChip& chip, framework::IChipModel& model,
                               int32_t frame, int32_t groundHeight, int32_t floorHeight,
                               framework::VfBuilding* building) override;
    void OnDynamicRenderMapChip(library::Graphics& g, framework::VfMapChip& chip, framework::IChipModel& model,
                                int32_t frame, int32_t groundHeight, int32_t floorHeight,
                                framework::VfBuilding* building) override;
    void OnPostStaticRender(library::Graphics& g) override;
    void OnSerialize(library::OutputStream& stream) const override;
    void OnDeserialize(library::InputStream& stream) override;

private:
    void UpdateLight();
    void RenderModel(library::Graphics& g, const framework::VfMapChip& chip, const framework::ModelCore& core,
                     int32_t frame, int32_t height) const;

    const MapScene* scene_ = nullptr;
    bool night_ = false;
    int32_t ticks_ = 0;
};

// Queues at a shop, then walks to some place on the ways and rests there.
class Stroller : public framework::MapObject {
public:
    explicit Stroller(framework::VfMap* map, int32_t look = 0);
    float GetMoveSpeed() const override { return DEFAULT_MOVE_SPEED / 2; }

protected:
    void OnUpdate() override;
    void OnDynamicRender(library::Graphics& g) override;
    void OnSerialize(library::OutputStream& stream) const override;
    void OnDeserialize(library::InputStream& stream) override;

private:
    void Decide();
    void Chat();
    SceneMap& Town() const { return dynamic_cast<SceneMap&>(library::Deref(Map)); }

    int32_t look_;
    int32_t steps_ = 0;
    int32_t ticks_ = 0;  // since he came or was loaded
};

}  // namespace showroom
