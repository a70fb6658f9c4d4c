#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/data/base_data.h"

namespace library {
class Graphics;
class ResourceManager;
}  // namespace library

namespace framework {

class ModelCore;
class VfMap;

// A kind of thing that stands on the cells of a tile map: class ChipModel : public BaseData<ChipModel, IChipModel>.
class IChipModel : public IBaseData {
public:
    virtual std::shared_ptr<ModelCore> MakeCore() = 0;
    virtual library::ResourceManager* GetResource(int32_t seb) = 0;  // the package of a sprite set's number
    virtual void Draw(library::Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, VfMap* map, int32_t anchor,
                      IChipModel* ground) = 0;
    virtual void Render(library::Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, VfMap* map) = 0;
};

}  // namespace framework
