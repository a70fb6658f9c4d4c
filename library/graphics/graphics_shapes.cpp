// Plain figures in the present colour.
#include <algorithm>
#include <cmath>

#include "library/graphics/graphics.h"
#include "library/graphics/mesh_manager.h"
#include "library/io/config.h"
#include "library/types/fast_math.h"
#include "library/types/numbers.h"
#include "library/types/geometry/velmo_math.h"

namespace library {

// Expects vertices already mapped by ToTarget and overwrites their colours, once for each render
// pass. Without a colour of its own the figure takes color_. However many passes there are, it
// counts as one shape.
void Graphics::DrawShape(std::span<engine::Vertex> vertices, std::span<const uint32_t> indices, OptionalColour color,
                         std::string_view name) {
    const Colour base = ArgbToColor(color.value_or(color_));
    for (const RenderPass& pass : GetRenderPass(nullptr)) {
        const PassScope scope(*this, pass);
        const Colour shade = scope.ShapeColor(base);
        const uint32_t rgba = engine::PackRgba(shade);
        for (engine::Vertex& vertex : vertices) vertex.rgba = rgba;
        AddFigure(scope.GetMaterial(nullptr, shade.a, true), vertices, indices, name);
    }
    if (Config::COUNT_ENABLE) ++Config::drawShapeCount_;
}

// --- Rectangles ----------------------------------------------------------------------------------------

void Graphics::FillRect(float x, float y, float width, float height, OptionalColour color) {
    // May set x and y to 0 and move the matrix instead. ToTarget has to come after it and use the
    // changed values, or the position would be applied twice or not at all.
    const DrawOffset offset(*this, x, y);
    UpdateGLClip();
    Corners corners = ToTarget({x, y, x + width, y + height});
    DrawShape(corners, QUAD_INDICES, color, "* FillRect");
}

// The right and bottom edges are not part of the area: from 10 to 30 fills 20 units.
void Graphics::FillRectPoint(float left, float top, float right, float bottom, OptionalColour color) {
    FillRect(left, top, right - left, bottom - top, color);
}

void Graphics::ClearRect(float x, float y, float width, float height) { FillRect(x, y, width, height, background_); }

// The frame is one unit thick and reaches one unit past width and height: x = 10 and width = 20
// give an outer edge from 10 to 31 and an inner one from 11 to 30.
void Graphics::DrawRect(float x, float y, float width, float height, OptionalColour color) {
    const DrawOffset offset(*this, x, y);
    UpdateGLClip();
    const Corners outer = ToTarget({x, y, x + width + 1, y + height + 1});
    const Corners inner = ToTarget({x + 1, y + 1, x + width, y + height});
    std::array<engine::Vertex, 8> vertices;
    // Vertices 0 to 3 are the outer corners and 4 to 7 the inner ones, both clockwise from the top
    // left. SIDES relies on this: each side is two triangles between an outer edge and the inner
    // edge with the same numbers plus 4.
    std::copy(inner.begin(), inner.end(), std::copy(outer.begin(), outer.end(), vertices.begin()));
    static constexpr std::array<uint32_t, 24> SIDES = {0, 1, 5, 0, 5, 4, 1, 2, 6, 1, 6, 5,
                                                       2, 3, 7, 2, 7, 6, 3, 0, 4, 3, 4, 7};
    DrawShape(vertices, SIDES, color, "* DrawRect");
}

// Takes off the unit that DrawRect adds, so the frame stays within width by height.
void Graphics::DrawRect2(float x, float y, float width, float height, OptionalColour color) {
    DrawRect(x, y, width - 1, height - 1, color);
}

void Graphics::DrawRectPoint(float left, float top, float right, float bottom, OptionalColour color) {
    DrawRect(left, top, right - left - 1, bottom - top - 1, color);
}

// Four quarter discs and three strips that meet without overlapping, so a translucent colour is
// not laid on twice. For 100 by 60 with r = 10 the strips are 10 by 40, 80 by 60 and 10 by 40.
// Width and height must be at least 2 * r, or strips get negative sizes.
void Graphics::FillRoundRect(float x, float y, float width, float height, float r, OptionalColour color) {
    const float d = 2 * r;
    FillArc(x, y, d, d, 90, 90, color);
    FillArc(x + width - d, y, d, d, 0, 90, color);
    FillArc(x + width - d, y + height - d, d, d, 270, 90, color);
    FillArc(x, y + height - d, d, d, 180, 90, color);
    FillRect(x, y + r, r, height - d, color);
    FillRect(x + r, y, width - d, height, color);
    FillRect(x + width - r, y + r, r, height - d, color);
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, OptionalColour color) {
    float x = x1, y = y1;
    const DrawOffset offset(*this, x, y);
    UpdateGLClip();
    // The offset is taken at the first point only. The other two follow by the same shift, which
    // is 0 or minus the first point.
    const float moved_x = x - x1, moved_y = y - y1;
    std::array<engine::Vertex, 3> vertices = {ToTarget(x, y), ToTarget(x2 + moved_x, y2 + moved_y),
                                              ToTarget(x3 + moved_x, y3 + moved_y)};
    static constexpr std::array<uint32_t, 3> TRIANGLE = {0, 1, 2};
    DrawShape(vertices, TRIANGLE, color, "* FillTriangle");
}

// --- Lines ---------------------------------------------------------------------------------------------

// What opens on the outside of the bend between two lines.
std::optional<std::array<Graphics::LinePoint, 3>> Graphics::FindWedge(const LineEdges& last, const LineEdges& next) {
    const auto meet = [](const LinePoint& a, const LinePoint& b, const LinePoint& c, const LinePoint& d) {
        return VelmoMath::CheckHitLine(a[0], a[1], b[0], b[1], c[0], c[1], d[0], d[1]);
    };
    // Where the inner edges cross, the bend is closed on that side and the gap lies on the outer
    // one: the wedge joins the crossing to the two outer corners. The second case mirrors this,
    // and without a crossing there is no wedge.
    if (const auto cross = meet(next.innerStart, next.innerEnd, last.innerStart, last.innerEnd)) {
        return {{*cross, next.outerStart, last.outerEnd}};
    }
    if (const auto cross = meet(next.outerStart, next.outerEnd, last.outerStart, last.outerEnd)) {
        return {{*cross, next.innerStart, last.innerEnd}};
    }
    return std::nullopt;
}

void Graphics::DrawLine(float x1, float y1, float x2, float y2, float lineWidth, OptionalColour color) {
    // An upright or level line of width 1 is a plain rectangle that includes both end points: from
    // 3 to 7 it covers 5 units. Within a line graph this way is closed, because it would not
    // record lastLine_ for the next join.
    if (lineWidth == 1 && (x1 == x2 || y1 == y2) && !beginLineGraph_) {
        FillRect(std::min(x1, x2), std::min(y1, y2), std::abs(x2 - x1) + 1, std::abs(y2 - y1) + 1, color);
        return;
    }
    const float length = std::hypot(x2 - x1, y2 - y1);
    // (nx, ny) is the unit normal of the line. For a line without length it is 0, which avoids the
    // division and leaves a figure without area.
    const float nx = length > 0.00001f ? (y2 - y1) / length : 0, ny = length > 0.00001f ? (x1 - x2) / length : 0;
    const auto inner = static_cast<float>(ToInt(lineWidth * 0.5f));  // the −n side of the line
    // The outer side takes what the rounded half leaves over, so both sides together always make
    // lineWidth.
    const float outer = lineWidth - inner;
    const LineEdges edges = {{x1, y1},
                             {x2, y2},
                             {x1 - inner * nx, y1 - inner * ny},
                             {x2 - inner * nx, y2 - inner * ny},
                             {x1 + outer * nx, y1 + outer * ny},
                             {x2 + outer * nx, y2 + outer * ny}};

    // The edges above stay in the caller's coordinates, whatever DrawOffset does to x and y. Only
    // so can the end of one line be compared with the start of the next.
    float x = x1, y = y1;
    const DrawOffset offset(*this, x, y);
    UpdateGLClip();
    const float moved_x = x - x1, moved_y = y - y1;
    const auto place = [&](const LinePoint& point) { return ToTarget(point[0] + moved_x, point[1] + moved_y); };
    Corners corners = {place(edges.innerStart), place(edges.innerEnd), place(edges.outerEnd), place(edges.outerStart)};
    DrawShape(corners, QUAD_INDICES, color, "* DrawLine");
    // The comparison is exact: a line is joined only if it starts at the very numbers where the
    // last one ended.
    if (beginLineGraph_ && lastLine_ && IsRenderGUIMode() && lastLine_->end == edges.start) {
        if (auto wedge = FindWedge(*lastLine_, edges)) {
            std::array<engine::Vertex, 3> join = {place((*wedge)[0]), place((*wedge)[1]), place((*wedge)[2])};
            DrawShape(join, std::span(QUAD_INDICES).first(3), color, "* DrawLine");
        }
    }
    lastLine_ = edges;
}

void Graphics::BeginLineGraph() {
    beginLineGraph_ = true;
    // DrawLine records lastLine_ outside a graph too; without this the first line could be joined
    // to one drawn earlier.
    lastLine_.reset();
}

void Graphics::EndLineGraph() {
    beginLineGraph_ = false;
    lastLine_.reset();
}

// --- Arcs ----------------------------------------------------------------------------------------------

namespace {

// Counter-clockwise from `start`, which may be negative.
struct Sweep {
    float start, end;

    Sweep(float startAngle, float arcAngle) {
        start = std::fmod(startAngle, 360.0f);
        if (start < 0) start += 360;
        // start never exceeds end. A positive arc moves the end, so 330 with 60 gives 330 to 390;
        // a negative one moves the start back, so 30 with -90 gives -60 to 30.
        const float arc = std::clamp(arcAngle, -360.0f, 360.0f);
        end = start + std::max(arc, 0.0f);
        start += std::min(arc, 0.0f);
    }

    // The start, then multiples of `step`, then the end.
    template <class Add>
    void ForEachAngle(float step, Add add) const {
        add(start);
        float angle = step + step * std::trunc((start + step) / step);
        if (angle < start) angle += step;
        for (; angle < end; angle += step) add(angle);
        // The loop stops short of the end, which is added here exactly, so the arc closes at the
        // angle asked for and not at a multiple of the step.
        add(end);
    }
};

}  // namespace

void Graphics::DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth) {
    const DrawOffset offset(*this, x, y);
    UpdateGLClip();
    // The world matrix scales by scale_ / 100, so at 200 percent a width of 0.5 comes out as one
    // pixel.
    if (lineWidth == 0) lineWidth = 100 / scale_;  // a line of the target's pixels
    // Larger arcs get finer steps: 100 by 100 gives (400 / 50 + 1) * 8 + 8 = 80 segments, or 4.5
    // degrees each. The clamp below keeps the divisor positive for odd sizes.
    const int segments = ToInt(((width + height) * 2 / 50 + 1) * 8 + 8);
    const float step = 360 / static_cast<float>(std::clamp(segments, 8, 4096));
    const float rx = width / 2, ry = height / 2, cx = x + rx, cy = y + ry;
    figureVertices_.clear();
    figureIndices_.clear();
    Sweep(startAngle, arcAngle).ForEachAngle(step, [&](float angle) {
        const float cos = FastMath::Cos(angle), sin = FastMath::Sin(angle);
        // Each angle adds an inner vertex with an even number and an outer one with an odd number.
        // From the second angle on, the new pair is tied to the last: k = 2 gives the triangles 0,
        // 1, 3 and 0, 3, 2.
        if (const auto k = static_cast<uint32_t>(figureVertices_.size()); k > 0) {
            figureIndices_.insert(figureIndices_.end(), {k - 2, k - 1, k + 1, k - 2, k + 1, k});
        }
        // The ring grows inwards from the ellipse, so it stays within width by height. The sine is
        // subtracted because y grows downwards.
        figureVertices_.push_back(ToTarget(cx + (rx - lineWidth) * cos, cy - (ry - lineWidth) * sin));
        figureVertices_.push_back(ToTarget(cx + rx * cos, cy - ry * sin));
    });
    DrawShape(figureVertices_, figureIndices_, {}, "* DrawArc");
}

void Graphics::DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle) {
    DrawArc(x, y, width - 1, height - 1, startAngle, arcAngle, 1);
}

void Graphics::FillArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                       OptionalColour color) {
    const DrawOffset offset(*this, x, y);
    UpdateGLClip();
    const float rx = width / 2, ry = height / 2, cx = x + rx, cy = y + ry;
    figureVertices_.clear();
    figureIndices_.clear();
    figureVertices_.push_back(ToTarget(cx, cy));
    Sweep(startAngle, arcAngle).ForEachAngle(8, [&](float angle) {
        // Vertex 0 is the centre and 1 the first point on the rim, so triangles begin with the
        // second rim point: k = 2 gives 0, 1, 2. The step is 8 degrees whatever the size.
        if (const auto k = static_cast<uint32_t>(figureVertices_.size()); k > 1) {
            figureIndices_.insert(figureIndices_.end(), {0, k - 1, k});
        }
        figureVertices_.push_back(ToTarget(cx + rx * FastMath::Cos(angle), cy - ry * FastMath::Sin(angle)));
    });
    DrawShape(figureVertices_, figureIndices_, color, "* FillArc");
}

}  // namespace library
