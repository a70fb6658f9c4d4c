#include "game/town/behaviours/onsen.h"

#include "game/data/chip_model.h"
#include "game/town/buildings/building.h"

namespace game {

Onsen::Definition Onsen::GetDefinition() const { return Models({ChipModel::ID_ONSEN}); }

// Whoever leaves resets the building while he still counts himself. The turn changes only with the last.
void Onsen::OnResetObjects() {
    const int32_t bathers =
        GetBuilding().GetQueueNum(/*includingStay=*/true, /*searchTask=*/true, /*includingRequestedSeats=*/false);
    if (bathers <= 1) gender_ = ANYBODY;
}

void Onsen::Serialize(library::OutputStream& stream) { WriteInts(stream, {gender_}); }
void Onsen::Deserialize(library::InputStream& stream) { ReadInts(stream, {&gender_}); }

}  // namespace game
