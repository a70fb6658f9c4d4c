// What a recording GPU was given, figure by figure, in pixels of the target with y downwards.
#pragma once

#include <algorithm>
#include <ostream>
#include <vector>

#include "engine/testing/recording_gpu.h"
#include "library/graphics/graphics.h"
#include "library/graphics/rectangle.h"

namespace library {

struct DrawnFigure {
    RectangleF area;
    float depth = 0;  // of its first vertex: −1 is nearest, 1 farthest
    uint32_t rgba = 0;
    engine::PassState state;
    std::optional<engine::PixelArea> scissor;
    std::vector<engine::Vertex> vertices;
};

// Quads and other figures of `size` vertices each.
inline std::vector<DrawnFigure> FiguresOf(const engine::RecordingGpu& gpu, std::size_t size = 4) {
    std::vector<DrawnFigure> figures;
    for (const engine::RecordingGpu::Call& call : gpu.calls) {
        if (call.clear) continue;
        for (std::size_t first = 0; first + size <= call.vertices.size(); first += size) {
            DrawnFigure figure{{1e9f, 1e9f, -1e9f, -1e9f},
                               call.OnTarget(first).z,
                               call.vertices[first].rgba,
                               call.state,
                               call.scissor,
                               {}};
            for (std::size_t i = first; i < first + size; ++i) {
                const engine::Vector3 at = call.OnTarget(i);
                const float y = static_cast<float>(call.viewport.height) - at.y;
                figure.area = {std::min(figure.area.left, at.x), std::min(figure.area.top, y),
                               std::max(figure.area.right, at.x), std::max(figure.area.bottom, y)};
                figure.vertices.push_back(call.vertices[i]);
            }
            figures.push_back(std::move(figure));
        }
    }
    return figures;
}

// What `draw` gives to a batch on the screen, from a plain state and without the margin of pictures.
template <class Draw>
std::vector<DrawnFigure> FiguresOfBatch(engine::RecordingGpu& gpu, Graphics& g, Draw draw) {
    gpu.calls.clear();
    g.ResetRender();
    Graphics::SetImageExpand(0);
    g.BeginGLRender();
    draw();
    g.EndGLRender();
    return FiguresOf(gpu);
}

inline bool IsNear(const RectangleF& a, const RectangleF& b, float tolerance = 0.002f) {
    const auto near = [tolerance](float x, float y) { return std::abs(x - y) <= tolerance; };
    return near(a.left, b.left) && near(a.top, b.top) && near(a.right, b.right) && near(a.bottom, b.bottom);
}

inline std::ostream& operator<<(std::ostream& out, const RectangleF& rect) {
    return out << "(" << rect.left << ", " << rect.top << ", " << rect.right << ", " << rect.bottom << ")";
}

}  // namespace library
