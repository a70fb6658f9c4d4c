// What the buildings of some models do and keep beside all others: the crop of a field, the guests of an inn. Each
// building of such a model has its own, and a new one whenever its model or its rotation changes.
//
//     VfBuildingExtension::SetClasses<Farm, Inn>();  // once, before the tables are loaded
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/io/streams/stream.h"
#include "library/types/geometry/point.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace framework {

class VfBuilding;
class VfMap;
class VfMapChip;

class VfBuildingExtension : public library::ISerializable {
public:
    // The models that a class serves.
    struct Definition {
        Definition(std::string folder, int32_t modelId) : Folder(std::move(folder)), ModelIds{modelId} {}
        Definition(std::string folder, std::vector<int32_t> modelIds)
            : Folder(std::move(folder)), ModelIds(std::move(modelIds)) {}

        std::string Folder;
        std::vector<int32_t> ModelIds;
    };

    // Of two that serve the same model, the later one gets it.
    using Factory = std::unique_ptr<VfBuildingExtension> (*)();
    template <class... Classes>
    static void SetClasses() {
        SetClasses({[]() -> std::unique_ptr<VfBuildingExtension> { return std::make_unique<Classes>(); }...});
    }
    static void SetClasses(std::vector<Factory> classes);
    static void Bind(std::string_view folder);  // its models have been made

    virtual Definition GetDefinition() const = 0;
    virtual void Init(VfBuilding& b) { building_ = &b; }
    virtual void Update() {}
    // After all of the building's objects, and after each of them.
    virtual void Render(library::Graphics&, VfMapChip& /*mc*/, library::Point /*pos*/, int32_t /*frame*/) {}
    virtual void OnRenderObject(library::Graphics&, int32_t /*objectId*/, library::Point /*pos*/, library::Seb&,
                                int32_t /*frame*/) {}
    virtual void OnResetObjects() {}
    // What Render draws there, in pixels of the world, is more than an effect: a touch on it means the building.
    virtual bool IsSeenAt(const library::Point& /*place*/) const { return false; }

    VfBuilding* Building() const { return building_; }
    VfMap* Map() const;
    library::Seb* GetSeb() const;

private:
    VfBuilding* building_ = nullptr;
};

}  // namespace framework
