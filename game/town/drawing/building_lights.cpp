// Lamps by night, and the fires that the town lights against a raid.
#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/state/game_calender.h"
#include "game/town/behaviours/house.h"
#include "game/town/drawing/building_draw.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/geometry/dir.h"

namespace game::building_draw {

namespace {

// Draws flames and lamps over a building's picture. Lamps picks a flickering set for three models
// and plain lamp points for the rest; RaidFires draws the bonfire of a house at any hour, but
// beacons on the town hall and gates only by night. The flames take their picture from the
// application's frame counter and keep no state of their own, so those of one kind burn in step.
constexpr int32_t FLAME_FRAMES = 3;
constexpr int32_t FIRE_MARKER = -10;  // in place of a sprite's picture

// Each of the pictures 0 to 2 stays for two frames: frame 7 gives 7 / 2 % 3 = 0.
int32_t Flicker() { return library::IApplication::TotalFrames() / 2 % FLAME_FRAMES; }

// At a marker of the building's picture, which stands so far before that point on the ground.
void DrawBeacon(library::Graphics& g, const Building& b, const library::Sprite& marker, float before) {
    const library::PointF at = b.Map()->GetCellPosition(b.xi_, b.yi_) + library::Point(marker.X, marker.Y);
    g.SetDepth(b.Map()->GetDepthPosition(at.X, at.Y + before, 0));
    R::Game::Bonfire2().Draw(g, at.X, at.Y, 1 + Flicker(), -1);
}

void DrawHallBeacons(library::Graphics& g, const Building& hall) {
    constexpr float BEFORE[] = {10, 10, 12, 12};
    for (int32_t i = 0; i < std::ssize(BEFORE); ++i) {
        // The hall's first four layers serve as its markers, one for each entry of BEFORE, so the
        // two must keep the same order.
        DrawBeacon(g, hall, library::Deref(hall.GetSeb()).GetSprite(hall.frame_, i), BEFORE[i]);
    }
}

void DrawGateBeacons(library::Graphics& g, const Building& gate) {
    const library::Seb& set = library::Deref(gate.GetSeb());
    // The turned gate is read mirrored, so that its markers move to the other side along with the
    // picture.
    const int32_t frame =
        gate.frame_ == Building::TURNED_GATE_FRAME ? library::Seb::MIRRORED + gate.frame_ : gate.frame_;
    for (int32_t layer = 0; layer < set.GetLayersNum(); ++layer) {
        const library::Sprite part = set.GetSprite(frame, layer);
        if (part.TexId == FIRE_MARKER) DrawBeacon(g, gate, part, 10);
    }
}

// A shimmering wall on each side from which raiders could walk up.
void DrawProtection(library::Graphics& g, const MapChip& chip) {
    using framework::DepthLayer;
    using library::Dir;
    constexpr int32_t FRAMES_PER_SIDE = 5;
    for (int32_t dir = 0; dir < Dir::END; ++dir) {
        const library::Location beside = library::Location(chip.Xi(), chip.Yi()) + Dir::GetCellOffset(dir);
        const MapChip* const next = chip.Map()->GetMapChipFromLocation(beside);
        const bool is_open = next && (next->Check(ChipModel::FLAG_UNDER_LAYER | ChipModel::FLAG_AMULET) ||
                                      next->ModelId() == ChipModel::ID_BRIDGE);
        if (!is_open) continue;
        // Walls on these two sides are shifted outwards and drawn over what stands here; the other
        // two go behind it.
        const bool in_front = dir == Dir::DOWN || dir == Dir::RIGHT;
        const library::PointF at =
            library::Point(chip.X(), chip.Y()) + (in_front ? Dir::GetIsometricOffset(dir) : library::Point());
        // Each side has its own run of pictures, of which three are used: side 2 at frame 9 gives
        // 5 × 2 + 9 / 4 % 3 = 12.
        const int32_t frame = FRAMES_PER_SIDE * dir + library::IApplication::TotalFrames() / 4 % FLAME_FRAMES;
        g.SetDepth(chip.GetDepth(in_front ? DepthLayer::Top : DepthLayer::Back));
        R::Game::BonfireProtect().Draw(g, at.X, at.Y, frame, -1);
    }
}

void DrawBonfire(library::Graphics& g, const Building& b, const House& house) {
    constexpr int32_t COLD = 0, BURNING = 1, BURNING_PROTECTED = 11;
    const MapChip& chip = *b.Mapchip();
    const auto draw = [&](int32_t frame) {
        R::Game::Bonfire().Render(g, chip.GetCenter() + library::Point(0, 11),
                                  library::Seb::GetFlipFrame(frame, b.IsTurned()));
        // Inside the lambda, so that the wall also comes with an unlit fire and then takes the
        // same light as it.
        if (house.protect_) DrawProtection(g, chip);
    };
    if (house.bonfire_ == House::BONFIRE_LIT) {
        // By night 1 to 3, or 11 to 13 with protection; a lit fire by day shows the cold picture.
        draw(HotelTime::IsNight() ? (house.protect_ ? BURNING_PROTECTED : BURNING) + Flicker() : COLD);
    } else {
        // Must live until the drawing is done. A lit fire goes without it and is not tinted by the
        // cell.
        const CellLightScope light(g, chip);
        draw(COLD);
    }
}

}  // namespace

void LampPoints(library::Graphics& g, const MapChip& chip, const ChipModel& model, int32_t frame) {
    if (model.id_ == ChipModel::ID_VELMO_BOSATSU) return;  // the statue has a glow of its own
    for (const library::Point& lamp : model.GetLampPoint(frame)) {
        const library::PointF at = library::Point(chip.X(), chip.Y()) + lamp;
        g.SetDepth(chip.GetDepth(framework::DepthLayer::Top) + 2);
        R::Lamp::Lamp_().Draw(g, at.X, at.Y, 0, -1);
    }
}

void Lamps(library::Graphics& g, const Building& b, int32_t ground) {
    const MapChip& chip = *b.Mapchip();
    const auto burn = [&](library::Seb& set, int32_t first) {
        b.RenderSeb(g, chip.X(), chip.Y(), ground, set, first + Flicker(), framework::DepthLayer::Normal);
    };
    switch (b.ModelId()) {
    case ChipModel::ID_TOHROH: return burn(R::SeasonChip::Tohroh0(), b.frame_ + 1);
    case ChipModel::ID_ARCHER: return burn(R::Chip::Kagariya(), b.frame_ + 1);
    // Each frame_ has three pictures of its own: frame_ 1 gives 13 to 15.
    case ChipModel::ID_LIGHT: return burn(R::Chip::Lamp(), b.frame_ * FLAME_FRAMES + 10);
    default: return LampPoints(g, chip, *b.Model(), b.frame_);
    }
}

void RaidFires(library::Graphics& g, const Building& b) {
    // A house does not reach the night branch, even when it has no bonfire.
    if (const House* const house = b.FindExtension<House>()) {
        if (house->bonfire_ != House::BONFIRE_NONE) DrawBonfire(g, b, *house);
    } else if (HotelTime::IsNight()) {
        if (b.ModelId() == ChipModel::ID_TOWN_HALL) DrawHallBeacons(g, b);
        if (b.Check(ChipModel::FLAG_GATE)) DrawGateBeacons(g, b);
    }
}

}  // namespace game::building_draw
