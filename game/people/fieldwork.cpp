/*
 * Tells who works where, and grows the crop of a paddy or dry field, whose picture follows from
 * how far crops_ has come towards RIPE.
 */
#include "game/people/fieldwork.h"

#include <algorithm>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/job_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/town/behaviours/farm.h"
#include "game/town/buildings/building.h"
#include "library/media/seb.h"

namespace game {

using library::Deref;

namespace {

constexpr int32_t RIPE = 1000;

}  // namespace

bool WorksAt(const Human& worker, const Building& building) {
    const Character* const chara = worker.GetCharacter();
    // Without a character or a job the answer is false.
    const JobData* const job = chara ? chara->GetJob() : nullptr;
    return job && std::ranges::find(job->workshops_, building.ModelId()) != job->workshops_.end();
}

bool IsField(const Building& building) {
    return building.ModelId() == ChipModel::ID_FARM || building.ModelId() == ChipModel::ID_FIELD;
}

bool IsRipe(const Building& building) {
    // The kind is tested first, as the Farm is needed only then.
    return IsField(building) && Deref(building.GetExtension<Farm>()).crops_ >= RIPE;
}

void GrowCrop(Building& field) {
    Farm& farm = Deref(field.GetExtension<Farm>());
    farm.crops_ = std::min(farm.crops_ + farm.GetCropSpeed(), RIPE);
    const int32_t stages = (field.ModelId() == ChipModel::ID_FARM ? R::Chip::Ricefield() : R::Chip::Farm()).Length();
    // The cap is for the ripe crop: with 4 pictures, 1000 * 4 / 1000 is 4, but the last one is 3.
    const int32_t stage = std::min(farm.crops_ * stages / RIPE, stages - 1);
    if (stage != field.frame_) field.SetFrame(stage, false);
}

}  // namespace game
