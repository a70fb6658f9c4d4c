// The pond with the pleasure boat.
#pragma once

#include <array>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Hunaasobi : public Behaviour {
public:
    std::array<library::Point, 3> GetShipPoints() const;  // the boat's route, from its mooring

    Definition GetDefinition() const override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
    bool IsSeenAt(const library::Point& place) const override;
    void OnResetObjects() override { showShip_ = true; }
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    bool showShip_ = true;  // it lies at its mooring; somebody who rides in it draws it himself

private:
    int32_t GetPicture() const;  // of the boat
};

}  // namespace game
