/*
 * Holds one list of extension factories for the whole program and, once a folder's models exist,
 * stores in each served model the factory that makes its extension.
 */
#include "framework/mapobjects/vf_building_extension.h"

#include "framework/mapobjects/vf_building.h"

namespace framework {

namespace {

std::vector<VfBuildingExtension::Factory>& GetClasses() {
    static std::vector<VfBuildingExtension::Factory> classes;
    return classes;
}

}  // namespace

// The new list replaces the old one, but models bound earlier keep their factory until Bind runs
// again.
void VfBuildingExtension::SetClasses(std::vector<Factory> classes) { GetClasses() = std::move(classes); }

void VfBuildingExtension::Bind(std::string_view folder) {
    const ModelCore::List& models = ModelCore::Data(folder);
    for (const Factory make : GetClasses()) {
        // This instance only tells its definition and is destroyed within the statement, without
        // Init.
        const Definition definition = make()->GetDefinition();
        if (definition.Folder != folder) continue;
        for (const int32_t id : definition.ModelIds) {
            // Ids beyond the table are skipped, as are empty slots.
            if (id < 0 || id >= std::ssize(models)) continue;
            if (const auto& model = library::At(models, id)) model->typeExtension_ = make;
        }
    }
}

VfMap* VfBuildingExtension::Map() const { return building_ ? building_->Map() : nullptr; }
library::Seb* VfBuildingExtension::GetSeb() const { return library::Deref(building_).GetSeb(); }

}  // namespace framework
