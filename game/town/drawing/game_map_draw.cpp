// How the map draws one item. What stands still goes into a layer that is kept; the rest is drawn in every frame.
#include <algorithm>
#include <array>

#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/drawing/building_draw.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

namespace {

using framework::ShadeStyles;
using library::Graphics;

// Divides the picture of a cell between a static and a dynamic pass, which must agree on who draws
// what. Bodies, ruins and lamp points of models with FLAG_STATICS are left to the static pass; the
// dynamic one draws them for other buildings, and adds scaffolds, moving objects, fires and
// gauges. Both skip land that is not explored, and a missing area counts as such. Before drawing,
// the static pass swaps the model first and then picks the frame for the model that is shown. The
// rest draws the cut edges of the land, marks a range of cells and fades things near the map's
// border.
bool IsExplored(const LandArea* area) { return area && area->state_ != LandArea::STATE_UNFINDED; }

// Frames 12 to 19 of the river have a corner, or two, towards more water. Where land lies diagonally, 4 to 11 close it.
int32_t CloseRiverCorners(const MapChip& chip, int32_t frame) {
    // Adding -8 leads from an open frame to its closed twin: 12 becomes 4 and 19 becomes 11.
    constexpr int32_t FIRST_OPEN = 12, TO_CLOSED = -8;
    constexpr library::Location FRONT{1, 1}, BACK{-1, -1}, RIGHT{1, -1}, LEFT{-1, 1};
    // Indexed by frame - 12. A frame with a single corner names it twice, so that one test of
    // pairs serves both kinds.
    constexpr std::array<std::array<library::Location, 2>, 8> CORNERS = {{{FRONT, FRONT},
                                                                          {BACK, BACK},
                                                                          {RIGHT, RIGHT},
                                                                          {LEFT, LEFT},
                                                                          {RIGHT, FRONT},
                                                                          {LEFT, FRONT},
                                                                          {BACK, RIGHT},
                                                                          {BACK, LEFT}}};
    // Frames outside 12 to 19 have no entry in the table and must leave before it is indexed.
    if (frame < FIRST_OPEN || frame >= FIRST_OPEN + std::ssize(CORNERS)) return frame;
    const bool is_closed = std::ranges::all_of(CORNERS[frame - FIRST_OPEN], [&](const library::Location& corner) {
        // Beyond the map there is no chip, and that does not count as land: the river stays open
        // at the border. Frame 16 becomes 8 if the cells to the right and in front both hold
        // something other than river.
        const MapChip* const next = chip.Map()->GetMapChipFromLocation(chip.Xi() + corner.Xi, chip.Yi() + corner.Yi);
        return next && next->ModelId() != ChipModel::ID_RIVER;
    });
    return is_closed ? frame + TO_CLOSED : frame;
}

// Beyond the walls, the bare ground beside a gate's road looks like the wild land around it. And a woodcutter has made
// himself a small clearing, or he would chop in mid-air above the treetops.
const ChipModel& GetShownModel(const MapChip& chip, const ChipModel& model, const LandArea& area) {
    // The conditional takes in the whole "or": either reason alone is enough to show wasteland.
    const bool is_wild = model.id_ == ChipModel::ID_GROUND && area.state_ == LandArea::STATE_LANDSCAPE;
    return is_wild || area.IsCut(chip) ? ChipModel::Get(ChipModel::ID_WASTELAND) : model;
}

int32_t GetShownFrame(const MapChip& chip, const ChipModel& model, int32_t frame) {
    // A cleared forest cell still carries the forest's frame, which means nothing in the
    // wasteland's set, so the model's own frame is used. It must be asked of the chip, as the
    // model has been swapped already.
    if (model.id_ == ChipModel::ID_WASTELAND && chip.ModelId() == ChipModel::ID_FOREST) return model.frame_;
    constexpr int32_t WALL_FRAMES_PER_GRADE = 20;
    // Walls have 20 frames for each of three grades. Frame 3 becomes 23 at grade 1 and 43 at grade
    // 2; the clamp keeps higher grades on the last set.
    if (model.id_ == ChipModel::ID_WALL) return frame + WALL_FRAMES_PER_GRADE * std::clamp(S::TownGrade.Value(), 0, 2);
    return model.id_ == ChipModel::ID_RIVER ? CloseRiverCorners(chip, frame) : frame;
}

// Flat chips take the light of their four corners; all others that of their cell, and may glow beside, but for the time
// in which only inns are to stand out.
void RenderLit(Graphics& g, const MapChip& chip, const ChipModel& model, int32_t frame, int32_t ground,
               library::Point offset = {}) {
    const bool is_flat = model.Check(ChipModel::FLAG_SHADING), glows = !is_flat && !play_screen::IsGuidingGuest();
    model.RenderShading(g, chip, ground, frame, is_flat ? ShadeStyles::Point : ShadeStyles::Surface,
                        glows ? model.lightEmissiveColor_ : 0, offset);
}

// While the player builds, a garden shows through whatever stands before it.
void RenderShowingThrough(Graphics& g, const MapChip& chip, const ChipModel& model, int32_t frame, int32_t ground) {
    constexpr float BEFORE_NEIGHBOURS = 100;
    // A garden that takes more than one cell, or is no building, is left out.
    const bool is_small_garden = model.Check(ChipModel::FLAG_GARDEN) && model.Check(ChipModel::FLAG_BUILDING) &&
                                 model.sizeWidth_ * model.sizeHeight_ == 1;
    if (!is_small_garden || !play_screen::IsChangingTown()) return;
    const RenderModeScope half(g, Graphics::OP_ADD, 128, 128);
    // This is a second drawing, added at half strength. The offset of 100 brings it before its
    // neighbours and has to be popped again, or what is drawn later would be shifted too.
    g.PushDepthOffset(BEFORE_NEIGHBOURS);
    model.Render(g, chip, ground, frame);
    g.PopDepthOffset();
}

// One pixel to the right in frame 1 and one to the left in frame 3; in the others the building is
// at rest.
int32_t GetShake(const Building& b) { return b.shakeFrame_ == 1 ? 1 : b.shakeFrame_ == 3 ? -1 : 0; }

// Picks the piece of the outline for a cell by its row and column within the range. In a range
// that starts at X 5 and is 3 wide, X 5 is left, 6 is middle and 7 is right. A cell inside,
// touching no edge, gets -1 and is not drawn.
int32_t GetRangeFrame(const library::Rect& range, int32_t xi, int32_t yi) {
    constexpr int32_t THIN = 8, NONE = -1;
    constexpr int32_t FRAMES[3][3] = {
        {6, 1, 5}, {0, NONE, 2}, {4, 3, 7}};  // [top, middle, bottom][left, middle, right]
    // Must come first: in a range one cell wide that cell is both first and last, and would be
    // given a left edge without a right one.
    if (range.Width == 1 || range.Height == 1) return THIN;
    const auto third = [](int32_t at, int32_t begin, int32_t end) { return at == begin ? 0 : at == end - 1 ? 2 : 1; };
    return FRAMES[third(yi, range.Y, range.Bottom())][third(xi, range.X, range.Right())];
}

}  // namespace

void GameMap::OnStaticRenderMapChip(Graphics& g, framework::VfMapChip& cell, framework::IChipModel& row, int32_t frame,
                                    int32_t groundHeight, int32_t /*floorHeight*/, framework::VfBuilding* building) {
    const MapChip& chip = *Own(&cell);
    const auto* const b = static_cast<const Building*>(building);
    const Area* const area = GetArea(chip.Xi(), chip.Yi());
    // Sites change while they are worked on, so they are left to the dynamic pass. Past this line
    // the area is known not to be null.
    if (!IsExplored(area) || (b && (b->IsConstructing() || b->IsUpgrading()))) return;
    // Asked before the frame, so ruins are drawn even where the frame is -1.
    if (b && b->IsBroken()) {
        const CellLightScope light(g, chip);
        return building_draw::Ruins(g, *b, groundHeight);
    }
    if (frame == -1) return;

    const ChipModel& model = GetShownModel(chip, static_cast<const ChipModel&>(row), *area);
    frame = GetShownFrame(chip, model, frame);
    // Walls keep their normal light even on land that is for sale.
    const bool is_for_sale = area->state_ == Area::STATE_FINDED && model.id_ != ChipModel::ID_WALL;
    if (is_for_sale && play_screen::IsChoosingLand()) {
        const BlendScope dimmed(g, Graphics::BLEND_LIGHT, Graphics::GRAY);
        model.RenderShading(g, chip, groundHeight, frame, ShadeStyles::None, 0, {});
    } else {
        RenderLit(g, chip, model, frame, groundHeight);
    }
    if (HotelTime::IsNight() && !chip.IsConstructing()) building_draw::LampPoints(g, chip, model, frame);
}

void GameMap::OnDynamicRenderMapChip(Graphics& g, framework::VfMapChip& cell, framework::IChipModel& row, int32_t frame,
                                     int32_t groundHeight, int32_t /*floorHeight*/, framework::VfBuilding* building) {
    const MapChip& chip = *Own(&cell);
    // Cells without a building have nothing that moves here; the static pass has drawn them.
    if (!building || !IsExplored(GetArea(chip.Xi(), chip.Yi()))) return;
    const auto& model = static_cast<const ChipModel&>(row);
    auto& b = static_cast<Building&>(*building);
    // A building under repair or other work does not count as standing, so it gets neither lamps
    // nor fires, though its objects may still be drawn below.
    const bool is_site = b.IsConstructing() || b.IsUpgrading(), stands = !b.IsWorking() && !b.IsBroken();
    const bool is_raid = AppData::GetInstance().IsBattleScene(), is_static = model.Check(ChipModel::FLAG_STATICS);

    // Outside the cell light that follows, since RenderLit applies shading of its own.
    if (stands && !is_static) RenderLit(g, chip, model, frame, groundHeight, {GetShake(b), 0});
    {
        // The braces end this light before fires, lamps and gauges are drawn, so that it does not
        // tint them.
        const CellLightScope light(g, chip);
        // Asked before the ruins: a broken building that is also a site shows its scaffold.
        if (is_site) {
            building_draw::Scaffold(g, b, groundHeight);
        } else if (!b.IsBroken()) {
            b.RenderObjects(g, groundHeight, frame);
            RenderShowingThrough(g, chip, model, frame, groundHeight);
            if (model.id_ == ChipModel::ID_TOWN_HALL && !is_raid) building_draw::TownHallYard(g, b);
        } else if (!is_static) {
            building_draw::Ruins(g, b, groundHeight);
        }
        if (model.Check(ChipModel::FLAG_INN)) building_draw::Reservation(g, b);
    }
    if (stands && is_raid) building_draw::RaidFires(g, b);
    if (stands && HotelTime::IsNight()) {
        // One in the kept layer has had its lamps lit there already: twice is how bright they are painted to be.
        if (!is_static) building_draw::LampPoints(g, chip, model, frame);
        building_draw::Lamps(g, b, groundHeight);
    }
    if (b.IsWorking() && b.IsWorkingAdvance) building_draw::WorkTime(g, b);
    if (b.CheckTip() && play_screen::IsWatchingTown()) building_draw::TipMedal(g, b);
}

// The cut face of the earth along the front edges of the land that is known.
void GameMap::OnPostStaticRender(Graphics& g) {
    constexpr int32_t FACES_LEFT = 0, CORNER = 1, FACES_RIGHT = 2;
    constexpr float BEHIND_GROUND = 500;  // land in front hides its foot
    const BlendScope light(g, Graphics::BLEND_LIGHT, GetAmbientColor());
    // Cells outside the map count as no land, so the earth is cut along the map's border as well.
    const auto is_land = [&](int32_t xi, int32_t yi) { return CheckDataRange(xi, yi) && IsExplored(GetArea(xi, yi)); };
    ForEachChip({0, 0, Width(), Height()}, [&](const MapChip& chip) {
        const int32_t xi = chip.Xi(), yi = chip.Yi();
        if (!is_land(xi, yi)) return;
        // The two front neighbours are the next cell in Y, on the left, and the next in X, on the
        // right. If both are missing, one corner frame takes the place of two faces.
        const bool left = !is_land(xi, yi + 1), right = !is_land(xi + 1, yi);
        if (!left && !right) return;
        const int32_t frame = left && right ? CORNER : left ? FACES_LEFT : FACES_RIGHT;
        R::Game::Fault().Render(g, GetCellPosition(xi, yi), chip.GetDepth(DepthLayer::Back) - BEHIND_GROUND, frame);
    });
}

// The given cell is the right bottom one of the model. For a size of 2 by 3 at 10, 10 the range
// starts at 9, 8. If that cell lies off the map, the height is taken as 0.
void GameMap::DrawMapChipRange(Graphics& g, int32_t xi, int32_t yi, const ChipModel& model, int32_t frame) const {
    const library::Size size = model.GetSize(frame);
    const MapChip* const anchor = GetMapChipFromLocation(xi, yi);
    DrawMapChipRange(g, {xi - size.Width + 1, yi - size.Height + 1}, anchor ? anchor->GetFloorHeight() : 0, size);
}

void GameMap::DrawMapChipRange(Graphics& g, const library::Location& loc, int32_t height,
                               const library::Size& size) const {
    const library::Rect range(loc.Xi, loc.Yi, size.Width, size.Height);
    ForEachChip(range, [&](const MapChip& chip) {
        // Worked out from the whole range before cells are left out, so an outline that is cut off
        // stays open there instead of closing along the cut.
        const int32_t frame = GetRangeFrame(range, chip.Xi(), chip.Yi());
        if (frame == -1 || !CheckLot(chip.Xi(), chip.Yi())) return;
        R::Game::GreenRange().Render(g, library::Point(chip.X(), chip.Y(), height),
                                     chip.GetDepth(DepthLayer::Normal) + 1, frame);
    });
}

int32_t GameMap::GetFadeAlpha(float x, float y) const {
    const library::PointF cell = GetCellLocationF(x, y);
    // The distance, in cells, to the nearest of the four borders. The alpha climbs from 0 on the
    // border to 255 one cell inside.
    const float from_edge =
        std::min({cell.X, cell.Y, static_cast<float>(Width()) - cell.X, static_cast<float>(Height()) - cell.Y});
    return library::ToInt(library::Graph::Easing(0.0f, 255.0f, 1.0f, from_edge, 0.0f));
}

}  // namespace game
