/*
 * Moves three animals between two frames each, on separate 20-tick cycles that start at random
 * points and are saved.
 */
#include "game/town/behaviours/ranch.h"

#include "framework/core/vf_util.h"
#include "game/data/chip_model.h"
#include "game/town/buildings/building.h"

namespace game {

namespace {

constexpr int32_t GRAZING_TICKS = 20;  // the head is up for one half and down for the other

}  // namespace

Ranch::Definition Ranch::GetDefinition() const { return Models({ChipModel::ID_RANCH}); }

void Ranch::Init(framework::VfBuilding& b) {
    Behaviour::Init(b);
    // Random starts, so that the animals need not nod in step.
    for (int32_t& frame : animalFrame_) frame = framework::VfUtil::Random(GRAZING_TICKS);
}

void Ranch::Update() {
    for (int32_t animal = 0; animal < std::ssize(animalFrame_); ++animal) {
        int32_t& frame = animalFrame_[animal];
        frame = (frame + 1) % GRAZING_TICKS;
        // Each animal owns two frames: animal 1 shows 3 while its count is 0 to 9, and 4 from 10
        // to 19.
        library::At(GetBuilding().Objects, animal).Frame = 2 * animal + (frame < GRAZING_TICKS / 2 ? 1 : 2);
    }
}

void Ranch::Serialize(library::OutputStream& stream) {
    for (const int32_t frame : animalFrame_) WriteInts(stream, {frame});
}

void Ranch::Deserialize(library::InputStream& stream) {
    for (int32_t& frame : animalFrame_) ReadInts(stream, {&frame});
}

}  // namespace game
