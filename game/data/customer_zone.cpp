/*
 * Sorts characters into zones of one gender and age, and finds a zone by that pair.
 */
#include "game/data/customer_zone.h"

#include "framework/core/data/data_fields.h"
#include "game/data/character.h"

namespace game {

const framework::DataFormat& CustomerZone::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(CustomerZone, omit_, gender_, age_), "customerZones.txt"};
    return format;
}

void CustomerZone::OnNewGame() {
    // Matches on the zone id that each character holds, so the characters must have theirs set
    // before this runs.
    customers_ = Character::Select([this](const Character& chara) { return chara.customerZone_ == id_; });
}

CustomerZone* CustomerZone::GetCustomerZone(int32_t gender, int32_t age) {
    for (CustomerZone* zone : data()) {
        if (zone->gender_ == gender && zone->age_ == age) return zone;
    }
    return nullptr;
}

std::string CustomerZone::GetAgeText() const { return std::string(library::At(Character::AGENAMES, age_)); }

}  // namespace game
