/*
 * Adds to a match the phase of the bout with its tick count, and a slap flash that runs on by
 * itself once hariteFrame_ is set to 1.
 */
#include "game/town/behaviours/sumogoya.h"

#include "game/data/chip_model.h"
#include "game/town/buildings/building.h"

namespace game {

Sumogoya::Definition Sumogoya::GetDefinition() const { return Models({ChipModel::ID_SUMOGOYA}); }

void Sumogoya::SetPhase(int32_t phase) {
    phase_ = phase;
    phaseFrame_ = 0;
}

void Sumogoya::Update() {
    constexpr int32_t SLAP_OBJECT = 1, FIRST_SLAP_FRAME = 6, SLAP_FRAMES = 4;
    Match::Update();
    ++phaseFrame_;
    if (hariteFrame_ < 1) return;
    // From 1 the count goes 2, 3, 0, which shows frames 8, 9 and 6; at 0 the flash is over and
    // later updates return early.
    hariteFrame_ = (hariteFrame_ + 1) % SLAP_FRAMES;
    framework::ChipObject& slap = library::At(GetBuilding().Objects, SLAP_OBJECT);
    slap.Frame = FIRST_SLAP_FRAME + hariteFrame_;
    if (hariteFrame_ == 2) slap.Offset = {};
}

void Sumogoya::OnResetObjects() {
    Match::OnResetObjects();
    phase_ = phaseFrame_ = hariteFrame_ = 0;
}

void Sumogoya::SerializeCourse(library::OutputStream& stream) const {
    WriteInts(stream, {phase_, phaseFrame_, hariteFrame_});
}

void Sumogoya::DeserializeCourse(library::InputStream& stream) {
    ReadInts(stream, {&phase_, &phaseFrame_, &hariteFrame_});
}

}  // namespace game
