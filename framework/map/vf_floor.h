// One storey of a map. It holds the cells.
#pragma once

#include <memory>
#include <vector>

#include "framework/map/vf_map_chip.h"

namespace framework {

class VfFloor {
public:
    virtual ~VfFloor() = default;

    virtual void Init(VfMap* map, int32_t rank, int32_t width, int32_t height);  // without cells yet
    VfMapChip& AddCell(int32_t xi, int32_t yi);                                  // an empty one of the map's class

    int32_t Rank() const { return rank_; }
    const ChipGrid& Mapchips() const { return mapchips_; }

    void Serialize(library::OutputStream& stream) const;
    virtual void Deserialize(library::InputStream& stream);

protected:
    virtual void OnSerialize(library::OutputStream&) const {}
    virtual void OnDeserialize(library::InputStream&) {}

    VfMap* map_ = nullptr;

private:
    ChipGrid mapchips_;
    std::vector<std::unique_ptr<VfMapChip>> cells_;
    int32_t rank_ = 0;
};

}  // namespace framework
