/*
 * Renders what the play screen lays among the chips of the map: outlines, fences, the ghost of a
 * building, range marks and the cursor. RenderMapOverlay builds a MapOverlay for one pass, and
 * Render() picks the pieces by the state of the form. Pieces are given a depth, mostly that of
 * their cell plus a fixed step, and this settles what hides them. Outlines of cell ranges go
 * through DrawMapChipRange, which picks a frame for each cell and leaves out those that may not
 * carry one.
 */
#include "game/forms/play/drawing/map_overlay.h"

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/build/replace_range.h"
#include "game/resources/r.h"
#include "game/save/save_data.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using framework::DepthLayer;
using library::Dir;
using library::Graphics;
using library::Location;
using library::Point;
using library::Rect;
using library::Seb;

namespace {

// Depths above a cell's own.
constexpr float ON_GROUND = 1, GHOST = 50, THROUGH_BUILDINGS = 100, OVER_BUILDINGS = 102, OVER_ALL = 1000;

constexpr int32_t SEE_THROUGH = 96;  // opacity of an outline where something stands before it
constexpr uint32_t REFUSED_TINT = Rgb(255, 0, 0, 128);
constexpr int32_t CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

// Frames.
constexpr int32_t WHOLE_CELL = 8, NO_EDGE = -1;
constexpr int32_t COMMAND_MARK = 1;
constexpr int32_t RANGE_DOSOJIN = 1, RANGE_LAID = 4;
constexpr int32_t CURSOR_PLAIN = 0, CURSOR_REFUSED = 1;

constexpr int32_t DRAG_ARROW_FRAMES = 20;  // shown, and as many fading

// Sorts the chip into first, middle or last on both axes and looks the pair up, row by Yi and
// column by Xi. For cells 5 to 7 across and 2 to 4 down, chip (7, 2) is last in the first row and
// gets 5, while (6, 3) lies inside and gets NO_EDGE.
int32_t GetEdgeFrame(const Rect& cells, const MapChip& chip) {
    static constexpr std::array<std::array<int32_t, 3>, 3> FRAMES = {{{6, 1, 5}, {0, NO_EDGE, 2}, {4, 3, 7}}};
    // In a range one cell wide or high a cell would be first and last at once, which the table
    // can't express, so these cells get a full border.
    if (cells.Width == 1 || cells.Height == 1) return WHOLE_CELL;
    // Right() and Bottom() lie one past the range, so the last cell is at end - 1.
    const auto part = [](int32_t at, int32_t begin, int32_t end) { return at == begin ? 0 : at == end - 1 ? 2 : 1; };
    return library::At(library::At(FRAMES, part(chip.Yi(), cells.Y, cells.Bottom())),
                       part(chip.Xi(), cells.X, cells.Right()));
}

// Keeps outlines to cells where the command could matter. Destruction and development take them
// anywhere, otherwise a cell must be on the lot, be a gate while FLAG_BUILD_GATE is set, or fall
// under the rule for placing below.
bool TakesOutline(const GameForm& form, const MapChip& chip) {
    const GameMap& map = *chip.Map();
    if (form.state_ == GameForm::STATE_DESTRUCT || form.state_ == GameForm::STATE_DEVELOP) return true;
    if (map.CheckLot(chip.Xi(), chip.Yi())) return true;
    if (chip.Check(ChipModel::FLAG_GATE) && form.apdat_->Check(SaveData::FLAG_BUILD_GATE)) return true;
    const Rect lot = map.Lot.Range();
    // While placing, one more column to the right and one more row below count too: a lot of
    // columns 0 to 9 takes outlines up to column 10.
    return form.IsPlacing() && Rect(lot.X, lot.Y, lot.Width + 1, lot.Height + 1).Contains(chip.Xi(), chip.Yi());
}

Seb& GetOutline(bool is_allowed) { return is_allowed ? R::Game::BlueRange() : R::Game::RedRange(); }

int32_t GetAnimationFrame(const Seb& seb) {
    // Moves on once in two frames and wraps at the length: with four pictures, frame 9 gives 9 / 2
    // = 4 and so picture 0.
    return library::Mod(library::IApplication::TotalFrames() / 2, seb.Length());
}

// Lives for a single pass and owns nothing. chip_ is null when the cursor is off the map, so
// methods that follow it rely on their caller having tested it: RenderFootprint and
// RenderReplaceRange do.
class MapOverlay {
public:
    MapOverlay(const GameForm& form, Graphics& g)
        : form_(form),
          g_(g),
          map_(form.apdat_->Map()),
          camera_(form.world_->Camera),
          cell_(form.GetCursorLocation()),
          chip_(map_.GetMapChipFromLocation(cell_)) {}

    void Render() const {
        if (Is(GameForm::STATE_MAIN)) RenderSelection();
        RenderFences();
        if (form_.IsCursorState()) RenderCommand();
        form_.RenderSummonCursor(g_);
        form_.RenderRaidActors(g_);
        // While a range is being built or torn down, the cells it covers so far are painted in
        // addition to the outline from RenderCommand().
        if (Is(GameForm::STATE_BUILD_RANGE) || Is(GameForm::STATE_DESTRUCT))
            map_.ForEachChip(form_.GetBuildRange(),
                             [&](const MapChip& chip) { Paint(chip, R::Game::Range(), RANGE_LAID); });
        if (Is(GameForm::STATE_DEVELOP)) RenderOpenableAreas();
        if (form_.ShowsGoodPlaces()) RenderGoodPlaces();
        if (ShowsCursor()) RenderCursor();
        if (form_.IsDraggingCursor()) RenderDragArrows();
        if (form_.IsPlacing()) RenderReach();
        form_.RenderRaidMarks(g_);
    }

private:
    bool Is(const GameForm::Setting& state) const { return form_.state_ == state; }

    // --- Strokes ----------------------------------------------------------------------------------------------

    void Paint(const MapChip& chip, Seb& seb, int32_t frame) const {
        // Taking the floor height off Y sets the mark on raised ground, and the small step in
        // depth puts it just before the chip's own floor.
        seb.Render(g_, Point(chip.X(), chip.Y() - chip.GetFloorHeight()), chip.GetDepth(DepthLayer::Normal) + ON_GROUND,
                   frame);
    }

    // It is also seen, faintly, through what stands before it.
    void Outline(const Rect& cells, int32_t height, Seb& seb) const {
        {
            // The block ends this offset before the second pass adds its own. DrawMapChipRange
            // adds ON_GROUND as well, so the solid outline ends up 2 above its cell and the faint
            // one 101, just below the command marks at 102.
            const DepthOffsetScope above(g_, ON_GROUND);
            DrawMapChipRange(form_, g_, cells, height, seb);
        }
        const OpacityScope faint(g_, SEE_THROUGH);
        const DepthOffsetScope through(g_, THROUGH_BUILDINGS);
        DrawMapChipRange(form_, g_, cells, height, seb);
    }

    void OutlineBuilding(const MapChip& chip, bool is_allowed) const {
        Outline(chip.GetFootprint(), chip.GetFloorHeight(), GetOutline(is_allowed));
    }

    // Place and depth come from different sources: the mark is drawn at `center`, but sorted by
    // the depth of `chip`.
    void MarkPlace(const MapChip& chip, const Point& center, Seb& seb, int32_t frame) const {
        seb.Render(g_, Point(center.X, center.Y - chip.GetFloorHeight()),
                   chip.GetDepth(DepthLayer::Normal) + OVER_BUILDINGS, frame);
    }

    void MarkBuilding(const MapChip& anchor, Seb& seb, int32_t lift = 0) const {
        // For a building the mark goes to the middle of the whole, not of its anchor cell; an
        // empty cell uses its own middle.
        const Point center = anchor.Building() ? anchor.Building()->GetCenter() : anchor.GetCenter();
        MarkPlace(anchor, center - Point(0, lift), seb, COMMAND_MARK);
    }

    // --- While the town runs ----------------------------------------------------------------------------------

    void RenderSelection() const {
        // With drawSelectFrame_ the focused chip is framed, otherwise the one under the finger.
        // Either may be null, and then nothing is drawn.
        const MapChip* const chip =
            form_.pointing_.drawSelectFrame_ ? form_.GetFocusChip() : form_.pointing_.onTouchChip_;
        if (chip && chip->Check(ChipModel::FLAG_SELECT)) OutlineBuilding(*chip, true);
    }

    void RenderFences() const {
        for (const std::vector<LandArea>& row : map_.areaMap_) {
            for (const LandArea& area : row) {
                // Both conditions are needed: the area has been found, and it is being developed
                // or has an enemy on it.
                if (area.state_ == LandArea::STATE_FINDED && (area.developNow_ || area.occurEnemy_))
                    RenderFence(area.GetRect());
            }
        }
    }

    void RenderFence(const Rect& cells) const {
        // Each cell draws the sides on which it borders the outside, so a corner cell draws two
        // and an area of one cell all four.
        map_.ForEachChip(cells, [&](const MapChip& chip) {
            // Leaves only the lambda: this cell goes without a fence and the walk goes on to the
            // next.
            if (chip.ModelId() == ChipModel::ID_WALL || chip.Check(ChipModel::FLAG_LEFTOVER)) return;
            // The fence takes the light of the cell it stands on, so it darkens and brightens
            // together with the ground.
            const BlendScope lit(g_, Graphics::BLEND_LIGHT, static_cast<uint32_t>(chip.GetLightingColor(0)));
            const auto side = [&](int32_t dir, DepthLayer layer) {
                R::Chip::Fance().Render(g_, Point(chip.X(), chip.Y()), chip.GetDepth(layer), dir);
            };
            // The upper and left sides are the far ones in this view. They take the Back layer so
            // that what stands in the cell covers them, while the near sides take Normal.
            if (chip.Yi() == cells.Y) side(Dir::UP, DepthLayer::Back);
            if (chip.Xi() == cells.Right() - 1) side(Dir::RIGHT, DepthLayer::Normal);
            if (chip.Yi() == cells.Bottom() - 1) side(Dir::DOWN, DepthLayer::Normal);
            if (chip.Xi() == cells.X) side(Dir::LEFT, DepthLayer::Back);
        });
    }

    // --- The command at the cursor ----------------------------------------------------------------------------

    void RenderCommand() const {
        // Placing goes before the test for a chip, because the ghost is drawn off the map too.
        if (form_.IsPlacing()) return RenderPlacing();
        if (!chip_ || Is(GameForm::STATE_SUMMON)) return;
        // From any cell of a building this leads to its anchor, so the outline and the mark are
        // those of the whole building.
        const MapChip& anchor = GetAnchorChip(*chip_);
        if (Is(GameForm::STATE_BUILD_RANGE)) {
            RenderFootprint();
        } else if (Is(GameForm::STATE_DEVELOP)) {
            // Land that can be developed gets the mark, other land only a blue outline.
            if (CanDevelop(map_, GetCell(anchor))) MarkBuilding(anchor, R::Game::Destruct());
            else OutlineBuilding(anchor, true);
        } else if (Is(GameForm::STATE_REPLACE)) {
            if (form_.command_.replaceRangeMode_) RenderReplaceRange();
            OutlineBuilding(anchor, CanReplace(&anchor));
            MarkBuilding(anchor, R::Game::Change(), 10);
        } else if (Is(GameForm::STATE_GUIDE)) {
            // Inviting is about a single cell, so this outlines the cursor's cell and not the
            // building that covers it.
            Outline({cell_.Xi, cell_.Yi, 1, 1}, chip_->GetFloorHeight(), GetOutline(CanInvite(chip_)));
            MarkPlace(*chip_, chip_->GetCenter(), R::Game::Flag(), GetAnimationFrame(R::Game::Flag()));
        } else {
            // Reached by destruction and by any other cursor state not named above.
            OutlineBuilding(anchor, CanDestruct(&anchor));
            MarkBuilding(anchor, R::Game::Destruct());
        }
    }

    // The ghost and its outline take turns, unless the ghost lets the ground be seen.
    void RenderPlacing() const {
        const ChipModel& model = *form_.command_.buildModel_;
        // chip_ is tested first because RenderFootprint follows it. In the blink-off phase the
        // footprint is shown alone; with a model whose frame passes CheckSpace it stays in both
        // phases.
        if (chip_ && (!form_.IsBlinkOn() || model.Core()->CheckSpace(form_.command_.buildFrame_))) RenderFootprint();
        if (!model.Check(ChipModel::FLAG_ROAD)) RenderEntrances();
        if (form_.IsBlinkOn()) RenderGhost();
    }

    void RenderFootprint() const {
        const Rect cells = GetFootprint(cell_, GetCursorSize(form_.GetPlacement()));
        // One colour for the whole footprint: permission is asked once for the cursor's cell, not
        // for each cell covered.
        Seb& outline = GetOutline(form_.CheckBuildPermission(cell_));
        if (!form_.command_.buildModel_->Check(ChipModel::FLAG_ROAD))
            return Outline(cells, chip_->GetFloorHeight(), outline);
        // A road gets just the solid pass, without the faint one that would show through the
        // buildings before it.
        const DepthOffsetScope above(g_, ON_GROUND);
        DrawMapChipRange(form_, g_, cells, chip_->GetFloorHeight(), outline);
    }

    // An arrow on each cell beside it from which people can come in.
    void RenderEntrances() const {
        for (const Entrance& entrance : GetEntrances(*form_.command_.buildModel_, form_.command_.buildFrame_, cell_)) {
            // An entrance at the rim of the map may lead to a cell that doesn't exist; it gets no
            // arrow.
            if (const MapChip* const chip = map_.GetMapChipFromLocation(entrance.cell)) {
                R::Com::DirArrow().RenderAnchor(g_, chip->GetCenter(), chip->GetDepth(DepthLayer::Top) + 1,
                                                entrance.direction, CENTERED);
            }
        }
    }

    void RenderGhost() const {
        const ChipModel& model = *form_.command_.buildModel_;
        // Stays empty when the building is possible, so the ghost keeps its own colours. Otherwise
        // the red tint holds until the end of the method, for the ground and the building alike.
        std::optional<BlendScope> refused;
        if (!IsBuildPossible(map_, form_.GetPlacement(), cell_))
            refused.emplace(g_, Graphics::BLEND_COLOR, REFUSED_TINT);
        // At 50 the ghost stands before the solid outline but behind the faint one, which is drawn
        // from 100 up.
        const DepthOffsetScope before(g_, GHOST);

        int32_t height = chip_ ? chip_->GetFloorHeight() : 0;
        // Some models bring their own ground. It is laid first under the whole footprint, and its
        // height is then added, so that the building stands on top of it and not in it.
        const ChipModel* const ground =
            model.Check(ChipModel::FLAG_DRAW_GROUND) ? ChipModel::FromId(model.Ground()) : nullptr;
        if (ground) {
            map_.ForEachChip(GetFootprint(cell_, model.GetSize(form_.command_.buildFrame_)), [&](const MapChip& chip) {
                ground->Render(g_, chip.X(), chip.Y(), height, ground->frame_, &map_, false);
            });
            if (const auto* const frame_set = ground->Core()->GetFrameSet(ground->frame_))
                height += frame_set->Height[0][0];
        }
        const Point at = map_.GetCellPosition(cell_);
        model.Render(g_, at.X, at.Y, height, form_.command_.buildFrame_, &map_, !model.Check(ChipModel::FLAG_GATE));
    }

    // In a built-up town its ground is hidden, so it shines through.
    void RenderReplaceRange() const {
        // Painted only once a beginning has been set. A range found by FindReplaceRange() goes
        // first, and without one the area that the form gives is used.
        if (form_.command_.replaceRangeBegin_) {
            const std::optional<screens::ReplaceRange> chosen = screens::FindReplaceRange();
            const Rect cells = chosen ? chosen->cells : form_.GetReplaceRangeArea();
            const auto paint = [&] {
                Seb& marks = R::Game::FunctionChip();
                map_.ForEachChip(cells, [&](const MapChip& chip) {
                    if (map_.CheckLot(chip.Xi(), chip.Yi())) Paint(chip, marks, GetAnimationFrame(marks));
                });
            };
            // The same two passes as in Outline(): once solid at its own depth, once faint before
            // the buildings. Cells off the lot are left out of both.
            paint();
            const OpacityScope faint(g_, SEE_THROUGH);
            const DepthOffsetScope through(g_, THROUGH_BUILDINGS);
            paint();
        }
        // With another form on top the four corner marks go away, while the painted range stays.
        if (!form_.IsTop()) return;
        const Point center = chip_->GetCenter() - Point(0, chip_->GetFloorHeight());
        for (int32_t corner = 0; corner < 4; ++corner)
            R::Game::SelectChip().Render(g_, center, chip_->GetDepth(DepthLayer::Normal) + OVER_BUILDINGS, corner);
    }

    // --- Hints all over the map -------------------------------------------------------------------------------

    void RenderOpenableAreas() const {
        // The offset holds for the whole loop, so the borders and the haze are seen over
        // buildings.
        const DepthOffsetScope through(g_, THROUGH_BUILDINGS);
        for (const std::vector<LandArea>& row : map_.areaMap_) {
            for (const LandArea& area : row) {
                if (!area.CanOpen()) continue;
                const Rect cells = area.GetRect();
                const bool is_chosen = cells.Contains(cell_.Xi, cell_.Yi);
                // The haze comes before the border of the same area. It marks the area that holds
                // the cursor, which also turns from green to blue.
                if (is_chosen) Brighten(cells);
                DrawMapChipRange(form_, g_, cells, 0, is_chosen ? R::Game::BlueRange() : R::Game::GreenRange());
            }
        }
    }

    // Fills the diamond that the cells form on the screen. Its corners are half a cell out from
    // the middles of the four corner cells; a single cell gives a diamond 2 × STEP_X wide and 2 ×
    // STEP_Y high. Two triangles share the line from top to bottom.
    void Brighten(const Rect& cells) const {
        const int32_t last_xi = cells.Right() - 1, last_yi = cells.Bottom() - 1;
        const library::PointF top = map_.GetCellCenter(cells.X, cells.Y) - Point(0, GameMap::STEP_Y);
        const library::PointF right = map_.GetCellCenter(last_xi, cells.Y) + Point(GameMap::STEP_X, 0);
        const library::PointF bottom = map_.GetCellCenter(last_xi, last_yi) + Point(0, GameMap::STEP_Y);
        const library::PointF left = map_.GetCellCenter(cells.X, last_yi) - Point(GameMap::STEP_X, 0);
        constexpr uint32_t HAZE = Rgb(255, 255, 255, 128);
        // FillTriangle takes no depth of its own, so it is set beforehand, from the nearest cell
        // of the area.
        g_.SetDepth(map_.GetDepthLocation(last_xi, last_yi, DepthLayer::Normal) + ON_GROUND);
        g_.FillTriangle(top.X, top.Y, right.X, right.Y, bottom.X, bottom.Y, HAZE);
        g_.FillTriangle(top.X, top.Y, bottom.X, bottom.Y, left.X, left.Y, HAZE);
    }

    void RenderGoodPlaces() const {
        map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
            // 0 means no hint; a value of 1 or more picks the frame one lower. The table is read
            // row first, by Yi and then Xi.
            if (const int32_t value = form_.hints_.buildGoodMap_[chip.Yi()][chip.Xi()])
                Paint(chip, R::Game::FengshuiChip(), value - 1);
        });
    }

    // Where an amulet may stand, and whom a road god protects.
    void RenderReach() const {
        const ChipModel& model = *form_.command_.buildModel_;
        if (model.Check(ChipModel::FLAG_AMULET)) {
            map_.ForEachChip(map_.WholeArea(), [&](const MapChip& chip) {
                if (form_.hints_.buildPermissions_[chip.Yi()][chip.Xi()]) Paint(chip, R::Game::SummonGrid(), 0);
            });
        } else if (model.id_ == ChipModel::ID_DOSOJIN) {
            // The first entry of the model's data is its reach in cells, counted from the cursor
            // both ways on both axes. The cursor's own cell is left out below, since the building
            // itself goes there.
            const int32_t reach = library::At(model.data_, 0);
            map_.ForEachChip(GetSpan(cell_ - reach, cell_ + reach), [&](const MapChip& chip) {
                if (&chip != chip_) Paint(chip, R::Game::Range(), RANGE_DOSOJIN);
            });
        }
    }

    // --- The cursor itself ------------------------------------------------------------------------------------

    bool ShowsCursor() const {
        // While the town runs, the cursor shows only under key control, until its waiting time is
        // used up, and not while the camera follows something.
        if (Is(GameForm::STATE_MAIN))
            return form_.pad_->IsKeyMode() && form_.pointing_.cursorHideWait_ > 0 && !camera_.FollowTarget();
        if (Is(GameForm::STATE_SUMMON)) return !form_.IsBuildEffectCell(cell_);
        // Must stand before the general answer below, which doesn't ask whether another form lies
        // on top.
        if (Is(GameForm::STATE_REPLACE) && form_.command_.replaceRangeMode_) return form_.IsTop();
        return form_.IsBuildState();
    }

    void RenderCursor() const {
        const Point at = form_.GetCursorPoint();
        const float depth = map_.GetDepthLocation(cell_, DepthLayer::Normal) + OVER_ALL;
        const bool can_refuse = !Is(GameForm::STATE_MAIN) && !Is(GameForm::STATE_DEVELOP);
        // The refusal is an addition, not a replacement: the plain cursor follows one step nearer
        // and is drawn in both cases.
        if (can_refuse && !form_.CheckBuildPermission(cell_)) R::Com::Cursor().Render(g_, at, depth, CURSOR_REFUSED);
        R::Com::Cursor().Render(g_, at, depth + 1, CURSOR_PLAIN);
    }

    // They tell a finger that has taken hold of it that it can be pulled about.
    void RenderDragArrows() const {
        // Stays at or below 0 through frame 19, so the arrows are opaque. It is 1 at frame 20 and
        // 20 at frame 39, when the opacity reaches 0 and the method stops early.
        const int32_t fading = form_.drag_.touchBuildDragFrame_ - DRAG_ARROW_FRAMES + 1;
        const int32_t opacity = library::Graph::Easing(255, 0, DRAG_ARROW_FRAMES, fading, 0);
        if (opacity == 0 || !chip_) return;
        // A command without a model has no placement to measure, so it counts as one cell.
        const Rect cells =
            GetFootprint(cell_, form_.command_.buildModel_ ? GetCursorSize(form_.GetPlacement()) : library::Size(1, 1));
        // The upper tip of a cell's diamond. For Right() and Bottom() that is the tip of a cell
        // just past the footprint, which is the footprint's own corner; no chip is looked up, so
        // this works at the rim of the map too.
        const auto corner = [&](int32_t xi, int32_t yi) {
            return map_.GetCellPosition(xi, yi) + Point(GameMap::STEP_X, 0);
        };
        // The order matters: side `dir` runs from corner `dir` to the next, so the upper side lies
        // between the first two. The last side wraps round to the first corner.
        const std::array<Point, Dir::END> corners = {corner(cells.X, cells.Y), corner(cells.Right(), cells.Y),
                                                     corner(cells.Right(), cells.Bottom()),
                                                     corner(cells.X, cells.Bottom())};
        const OpacityScope fade(g_, opacity);
        for (int32_t dir = 0; dir < Dir::END; ++dir) {
            const Point side = (library::At(corners, dir) + library::At(corners, (dir + 1) % Dir::END)) / 2;
            // Each arrow stands 15 outward from the middle of its side, and they share the depth
            // of the cursor's chip.
            R::Game::TouchArrow().Render(g_, side + Dir::GetIsometricOffset(dir) * 15,
                                         chip_->GetDepth(DepthLayer::Normal) + THROUGH_BUILDINGS, dir);
        }
    }

    const GameForm& form_;
    Graphics& g_;
    GameMap& map_;
    framework::Camera& camera_;
    const Location cell_;  // of the cursor
    MapChip* const chip_;  // null outside the map
};

}  // namespace

void RenderMapOverlay(const GameForm& form, Graphics& g) { MapOverlay(form, g).Render(); }

// Frames the range cell by cell, skipping its inside. `height` is one value for all cells, so the
// frame stays level even where their floors differ, while the depth is each cell's own. Scopes set
// by the caller, for depth or opacity, apply on top.
void DrawMapChipRange(const GameForm& form, Graphics& g, const Rect& cells, int32_t height, Seb& seb) {
    form.apdat_->Map().ForEachChip(cells, [&](const MapChip& chip) {
        const int32_t frame = GetEdgeFrame(cells, chip);
        if (frame == NO_EDGE || !TakesOutline(form, chip)) return;
        seb.Render(g, Point(chip.X(), chip.Y() - height), chip.GetDepth(DepthLayer::Normal) + ON_GROUND, frame);
    });
}

}  // namespace game
