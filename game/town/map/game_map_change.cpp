// After every change the rules that depend on neighbours look at the whole town again.
#include <array>
#include <cstdio>

#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/io/system/time_util.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"

namespace game {

namespace {

std::string MillisecondsText(float time) {
    // Whole hundredths let the text be put together from integers: 3.0625 becomes 306 and then
    // "3.06 ms", where %02d keeps the zero.
    const int32_t hundredths = library::ToInt(time * 100);
    std::array<char, 32> text;
    std::snprintf(text.data(), text.size(), "%d.%02d ms", hundredths / 100, hundredths % 100);
    return text.data();
}

}  // namespace

void GameMap::OnMapChanged(const library::Rect& /*area*/) { UpdateMapChanged(); }

void GameMap::UpdateMapChanged() {
    const float begin = library::TimeUtil::GetTimeMillisF();
    // The flag is good for one pass: the exchange clears it, so the change after that counts
    // combinations again.
    if (!std::exchange(fastUpdate_, false)) UpdateAroundCombination();
    UpdateLighting();
    UpdateLandValue();
    UpdateSpecialtyTowns();
    UpdateBridge();
    if (Town* const town = AppData::GetInstance().town_.get()) town->UpdateDevelopPoints();
    mapChangedTime_ = MillisecondsText(library::TimeUtil::GetTimeMillisF() - begin);
}

void GameMap::UpdateAroundCombination() {
    // Counting starts from nothing, so buildings that are gone or have lost a neighbour drop out
    // by themselves.
    std::ranges::fill(combinations_, 0);
    for (Building* const b : AllBuildings().Copy()) {  // a new pair runs an event
        if (!b->IsConstructing()) b->UpdateCombinations();
    }
    for (CombinationData* const row : CombinationData::data()) {
        // A row leaves the unfound state once. A combination that is broken up and built again is
        // therefore not marked as new a second time.
        if (library::At(combinations_, row->id_) > 0 && row->state_ == CombinationData::STATE_UNFINDED) {
            row->ChangeState(CombinationData::STATE_FINDED);
            row->new_ = true;
        }
    }
}

// A piece ends in a ramp on each side where no other piece continues it.
void GameMap::UpdateBridge() {
    constexpr int32_t FRAMES[2][2] = {{1, 3}, {2, 0}};  // [joined before][joined after]
    for (Building* const piece : BuildingsOf(ChipModel::ID_BRIDGE)) {
        const int32_t along = piece->GetRotation();
        // A piece turned any other way keeps the frame it has.
        if (along != library::Dir::RIGHT && along != library::Dir::DOWN) continue;
        const auto joins = [&](const library::Location& cell) {
            const MapChip* const next = GetMapChipFromLocation(cell);
            // The map's edge counts as a continuation, so a bridge that runs off the map gets no
            // ramp there.
            return !next || (next->ModelId() == ChipModel::ID_BRIDGE && next->GetRotation() == along);
        };
        const library::Location at = piece->RightBottom(), step = library::Dir::GetCellOffset(along);
        // The two answers serve as indexes: a lone piece gets frame 1, one joined only after it 3,
        // one joined only before it 2, and one in the middle 0.
        const int32_t frame = FRAMES[joins(at - step)][joins(at + step)];
        piece->SetFrame(library::Seb::GetFlipFrame(frame, along == library::Dir::DOWN), /*refresh=*/false);
    }
}

}  // namespace game
