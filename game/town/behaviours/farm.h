// A rice paddy or a dry field.
#pragma once

#include "game/town/behaviours/behaviour.h"

namespace game {

class Farm : public Behaviour {
public:
    int32_t GetCropSpeed() const;

    Definition GetDefinition() const override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    int32_t crops_ = 0;  // grows with the farmers' work
};

}  // namespace game
