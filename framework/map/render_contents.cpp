// Cutting the frames of models into strips.
#include "framework/map/render_contents.h"

#include "framework/map/model_core.h"
#include "framework/map/vf_map.h"
#include "library/io/log.h"
#include "library/media/seb.h"

namespace framework {

using library::DepthInfo;
using library::Point;
using library::Seb;
using Flags = ModelCore::Flags;

namespace {

// Cuts the picture of a model into upright strips with a depth each, so that one larger than a
// cell can be partly before and partly behind its surroundings. MakeStrips gets the runs of layers
// and lets CutStrips walk along the front or back edges of an isometric model; a single cell or a
// diagonal view stays uncut. GetStrips keeps each result, and the two getters hand out its parts:
// the elements to draw and the table of depths by cell.
constexpr int32_t FAR_OUTSIDE = 1000;  // the outer strips take all that sticks out

// Of the layers without a marker.
int32_t GetDefaultDepth(const ModelCore& core, const VfMap& map, library::Size size) {
    const ViewMode& view = map.GetViewMode();
    const int32_t back = map.GetCellPosition(1 - size.Width, 1 - size.Height).Y;
    if (view.Mode == ViewMode::Modes::Diagonal) return core.Check(Flags::Lowest) ? back : view.ChipSize.Height;

    // With back = −32 and a YStep.Y of 16, front is 32: the usual depth is 0, Lowest gives −32 and
    // Closed 31. Lowest goes before Closed, and in Delux neither counts. Underlayer takes off 100
    // in each case.
    const int32_t front = 2 * view.YStep.Y;
    int32_t depth = back + (front - back) / 2;
    if (map.DepthMode() == DepthModes::Delux) depth = 0;
    else if (core.Check(Flags::Lowest)) depth = back;
    else if (core.Check(Flags::Closed)) depth = front - 1;
    return core.Check(Flags::Underlayer) ? depth - 100 : depth;
}

void MarkCells(RenderDepth& table, const VfMap& map, int32_t left, int32_t right, int32_t depth) {
    const int32_t step = map.GetViewMode().XStep.X;
    for (int32_t row = 0; row < table.Rows(); ++row) {
        for (int32_t column = 0; column < table.Columns(); ++column) {
            // The last row and column are the anchor cell. Each half is judged by its middle, half
            // a step to either side of the cell's centre, so a strip marks all cells above and
            // below it as well.
            const int32_t center = map.GetCellCenter(column + 1 - table.Columns(), row + 1 - table.Rows()).X;
            for (int32_t half = 0; half < 2; ++half) {
                const int32_t x = center - step / 2 + half * step;
                if (left < x && x < right) library::At(table[row][column], half) = depth;
            }
        }
    }
}

// From the leftmost cell over the front or the back corner to the rightmost.
void CutStrips(RenderContents& contents, RenderDepth& table, const VfMap& map, std::span<const DepthInfo> runs,
               bool front) {
    const ViewMode& view = map.GetViewMode();
    // A model of 2 by 3 has four strips. In front they run over (−1, 0), (0, 0), (0, −1) and (0,
    // −2) with the corner at strip 1; behind over (−1, 0), (−1, −1), (−1, −2) and (0, −2) with the
    // corner at strip 2.
    const int32_t corner = (front ? table.Columns() : table.Rows()) - 1, last = table.Columns() + table.Rows() - 2;
    int32_t xi = 1 - table.Columns(), yi = 0;
    for (int32_t strip = 0; strip <= last; ++strip) {
        const Point cell = map.GetCellPosition(xi, yi);
        const int32_t depth =
            map.DepthMode() == DepthModes::Delux ? (xi + yi) * VfMap::DEPTH_DIAGONAL : cell.Y + view.YStep.Y / 2;
        // Before the corner a strip takes the left half of its cell, after it the right half, and
        // at the corner both, so that the strips join without gap or overlap.
        const int32_t left = cell.X + (strip > corner ? view.XStep.X : 0) - (strip == 0 ? FAR_OUTSIDE : 0);
        const int32_t right = cell.X + view.XStep.X * (strip >= corner ? 2 : 1) + (strip == last ? FAR_OUTSIDE : 0);
        MarkCells(table, map, left, right, depth);
        for (const DepthInfo& run : runs) {
            if (run.isDefaultDepth) contents.Add(depth, run.start, run.length, left, right - left);
        }
        if (front == (strip < corner)) ++xi;
        else --yi;
    }
    // Marked runs have their own depth and are added once, with a width of 0 for no clip.
    for (const DepthInfo& run : runs) {
        if (!run.isDefaultDepth) contents.Add(run, 0, 0);
    }
}

}  // namespace

void RenderContents::Add(int32_t depth, int32_t start, int32_t length, int32_t clipX, int32_t clipW) {
    // All but the depth must fit into 16 bits.
    const auto narrow = [](int32_t value) { return static_cast<int16_t>(value); };
    Elements.push_back({narrow(clipX), narrow(clipW), depth, narrow(start), narrow(length), {}});
}

void RenderContents::Add(const DepthInfo& depthInfo, int32_t clipX, int32_t clipW) {
    Add(depthInfo.depth, depthInfo.start, depthInfo.length, clipX, clipW);
    Elements.back().DepthInfo = depthInfo;
}

ModelCore::Strips ModelCore::MakeStrips(const VfMap& map, const Seb& seb, int32_t frame, bool front) const {
    const library::Size size = GetSize(frame);
    Strips strips{{}, RenderDepth(size.Height, size.Width)};
    const ViewMode::Modes mode = map.GetViewMode().Mode;
    // Other views get no elements, so nothing of the model is rendered there.
    if (mode != ViewMode::Modes::Isometric && mode != ViewMode::Modes::Diagonal) return strips;

    // A set keeps its runs with the default depth of whoever asked first, and models share sets: ask a fresh one.
    Seb fresh(seb);
    fresh.Reverse(seb.IsFlipHorizontal(), seb.IsFlipVertical());
    const int32_t depth = GetDefaultDepth(*this, map, size);
    const std::span<const DepthInfo> runs = fresh.GetDepthInfo(frame, 1, depth, map.Setting->IgnoreDepth);
    if (mode == ViewMode::Modes::Isometric && size != library::Size(1, 1)) {
        CutStrips(strips.contents, strips.depth, map, runs, front);
    } else {
        for (const DepthInfo& run : runs) strips.contents.Add(run, 0, 0);
        for (auto& cell : strips.depth) cell = {depth, depth};
    }
    return strips;
}

const ModelCore::Strips* ModelCore::GetStrips(const VfMap& map, const Seb* seb, int32_t frame, bool front) const {
    if (!seb) return nullptr;
    const int32_t plain = Seb::GetRemoveFlipFrame(frame);
    try {
        if (std::ssize(strips_) < seb->Length() * 4) strips_.resize(static_cast<std::size_t>(seb->Length()) * 4);
        // Four places for each frame: frame 3, turned and in front, is at 3 * 4 + 2 + 1 = 15. The
        // list may grow later, but pointers handed out stay valid, as each entry is owned on its
        // own.
        std::unique_ptr<Strips>& strips = library::At(strips_, plain * 4 + IsTurned(frame) * 2 + front);
        // Made once, from the map of the first request, and reused for later ones whatever map
        // they bring.
        if (!strips) strips = std::make_unique<Strips>(MakeStrips(map, *seb, frame, front));
        return strips.get();
    } catch (const library::Error&) {
        // Notes the model and frame for the log; the error still goes on to the caller.
        library::Log::Info("[ERROR] " + Name() + " : seb=" + std::to_string(seb_) +
                           " , frame=" + std::to_string(plain) + "/" + std::to_string(seb->Length()));
        throw;
    }
}

const RenderContents* ModelCore::GetRenderContents(const VfMap& map, int32_t frame, bool front) const {
    const Strips* const strips = GetStrips(map, GetSeb(), frame, front);
    return strips ? &strips->contents : nullptr;
}

const RenderDepth* ModelCore::GetRenderDepth(const VfMap& map, int32_t frame, bool topMost) const {
    const Strips* const strips = GetStrips(map, GetSeb(), frame, topMost);
    return strips ? &strips->depth : nullptr;
}

}  // namespace framework
