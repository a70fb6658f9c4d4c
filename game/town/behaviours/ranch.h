// The ranch, whose three animals graze each at its own pace.
#pragma once

#include <array>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Ranch : public Behaviour {
public:
    Definition GetDefinition() const override;
    void Init(framework::VfBuilding& b) override;
    void Update() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    std::array<int32_t, 3> animalFrame_{};
};

}  // namespace game
