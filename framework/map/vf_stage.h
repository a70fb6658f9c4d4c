// A stage of a map file: cells with their layers, which a game may lay over the map.
#pragma once

#include <cstdint>
#include <vector>

namespace library {
class InputStream;
}

namespace framework {

class VfStage {
public:
    struct Chip {
        int32_t xi_ = 0, yi_ = 0;
        std::vector<int32_t> layers_;  // model id, frame, model id, frame, … from the top
    };

    virtual ~VfStage() = default;
    void Load(library::InputStream& stream);

    std::vector<Chip> chipList_;
};

}  // namespace framework
