// A building that does not stand: its ruins, or its scaffold with those who work on it.
#include <algorithm>
#include <array>

#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/town/behaviours/house.h"
#include "game/town/drawing/building_draw.h"
#include "library/media/seb.h"
#include "library/types/jrandom.h"

namespace game::building_draw {

namespace {

using framework::DepthLayer;

// Where a carpenter stands at each stage of the scaffold, from the middle of his cell.
struct Footing {
    // The third number is height. DrawCarpenters takes it off Y, so {0, 0, 19} puts a man 19
    // pixels above the middle of his cell.
    library::Point offset;
    bool mirrored;
};
// The index is the stage from GetScaffoldStage, and the size of this array is also the number of
// stages there. A further entry changes the timing and asks the scaffold set for one more frame.
constexpr std::array<Footing, 3> SCAFFOLD_FOOTINGS = {{{{2, -2, 0}, true}, {{-1, 0, 13}, false}, {{0, 0, 19}, true}}};

// Bare earth on each cell, and that frame on it.
void CoverSite(library::Graphics& g, const Building& b, int32_t ground, library::Seb& set, int32_t frame,
               DepthLayer layer, float nearer) {
    // Depth is set anew before each of the two draws, because the earth has to lie in the back
    // layer while the frame may belong to another one.
    b.Map()->ForEachChip(b.GetFootprint(), [&](const MapChip& chip) {
        const library::PointF at = library::Point(chip.X(), chip.Y() - ground);
        g.SetDepth(chip.GetDepth(DepthLayer::Back));
        R::SeasonChip::FacilityGround().Draw(g, at.X, at.Y, 0, -1);
        g.SetDepth(chip.GetDepth(layer) + nearer);
        set.Draw(g, at.X, at.Y, frame, -1);
    });
}

// Splits the working time into equal parts. At 50 of 100 it gives 150 / 100 = 1; at 100 of 100 it
// gives 3, which the clamp brings back to 2, the last footing.
int32_t GetScaffoldStage(const Building& b) {
    constexpr int64_t STAGES = SCAFFOLD_FOOTINGS.size();
    return static_cast<int32_t>(
        std::clamp<int64_t>(library::Div(b.WorkingTime * STAGES, b.WorkingTimeMax), 0, STAGES - 1));
}

// One for every three cells. They have a chance of their own: the town's must not depend on what is in view.
Building::Carpenters PlaceCarpenters(const Building& b, int32_t stage) {
    std::vector<library::Location> free;
    b.Map()->ForEachChip(b.GetFootprint(), [&](const MapChip& chip) { free.emplace_back(chip.Xi(), chip.Yi()); });
    Building::Carpenters carpenters{stage, {}};
    // The seed comes from the building's cell and the stage, so the same site at the same stage
    // gets the same places again: cell 12, 34 at stage 1 gives 12341.
    library::JRandom whim((b.xi_ * 100 + b.yi_) * 10 + stage);
    // Rounded up, so one cell gets one man and four cells get two. The count cannot exceed the
    // free cells, and the list is not empty when NextInt is asked.
    for (std::size_t left = (free.size() + 2) / 3; left > 0; --left) {
        const auto chosen = free.begin() + whim.NextInt(static_cast<int32_t>(free.size()));
        // Kept relative to the right bottom cell, which DrawCarpenters adds back.
        carpenters.cells.push_back(*chosen - b.RightBottom());
        // A cell once taken leaves the list, so no two men share one.
        free.erase(chosen);
    }
    return carpenters;
}

void DrawCarpenters(library::Graphics& g, const Building& b, const Building::Carpenters& carpenters) {
    constexpr int32_t HAMMER_FRAMES = 6;
    const House* const house = b.FindExtension<House>();
    const Human* const owner = house ? house->GetResidents() : nullptr;
    const Footing& footing = library::At(SCAFFOLD_FOOTINGS, carpenters.scaffold);
    const auto time = static_cast<int32_t>(b.WorkingTime);
    library::Seb& hired = R::Build::Carpenter();
    for (const library::Location& from_anchor : carpenters.cells) {
        const library::Location cell = b.RightBottom() + from_anchor;
        const library::PointF at = b.Map()->GetCellCenter(cell) + footing.offset;
        g.SetDepth(b.Map()->GetDepthLocation(cell, DepthLayer::Normal) + 1);
        // A resident who is at home does the work himself, on each chosen cell; otherwise, or if
        // this is no house, hired carpenters are drawn.
        if (owner && owner->state_ == Human::STATE_HOME) {
            const int32_t frame = library::Seb::GetFlipFrame(time / 2 % HAMMER_FRAMES, footing.mirrored);
            AppDraw::DrawChara(g, at.X, at.Y - at.H, R::Body::BUILD, frame, owner, {.costume = Costumes::Plain});
        } else {
            const int32_t frame = library::Seb::GetFlipFrame(library::Mod(time / 4, hired.Length()), footing.mirrored);
            hired.Draw(g, at.X, at.Y - at.H, frame, -1);
        }
    }
}

}  // namespace

// One step nearer than the back layer puts the ruins just over the bare earth, yet behind what is
// drawn at normal depth.
void Ruins(library::Graphics& g, const Building& b, int32_t ground) {
    CoverSite(g, b, ground, R::Build::Ruins(), 0, DepthLayer::Back, 1);
}

void Scaffold(library::Graphics& g, Building& b, int32_t ground) {
    const int32_t stage = GetScaffoldStage(b);
    CoverSite(g, b, ground, R::Build::Kouzi(), stage, DepthLayer::Normal, 0);
    if (!b.IsConstructing()) return;
    // The places are kept in the building and chosen again when the stage changes, which is why it
    // is not const here. An upgrade returns before this and shows its scaffold without carpenters.
    if (!b.carpenter_ || b.carpenter_->scaffold != stage) b.carpenter_ = PlaceCarpenters(b, stage);
    if (b.IsWorkingAdvance) DrawCarpenters(g, b, *b.carpenter_);
}

}  // namespace game::building_draw
