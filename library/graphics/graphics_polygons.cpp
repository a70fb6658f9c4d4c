// Free triangles, tiled pictures and slices of pictures.
#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/material.h"
#include "library/io/config.h"
#include "library/io/system/profiler.h"
#include "library/types/fast_math.h"
#include "library/types/geometry/velmo_math.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// In whole pixels for each.
int GetTrianglesArea(std::span<const float> points, std::span<const uint32_t> indices) {
    int area = 0;
    // Only whole groups of three count. Testing i + 2 rather than subtracting from the size keeps
    // an empty span from wrapping below zero.
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const float* const a = &points[indices[i] * 2];
        const float* const b = &points[indices[i + 1] * 2];
        const float* const c = &points[indices[i + 2] * 2];
        area += ToInt(VelmoMath::GetTriangleArea(a[0], a[1], b[0], b[1], c[0], c[1]));
    }
    return area;
}

}  // namespace

// Positions are x, y, z triples, texCoords pairs in pixels of the picture, colors one ARGB value
// per vertex. Vertices must be mapped into figureVertices_ before MapTexture and DrawTriangles
// fill in the rest of them.
void Graphics::DrawPolygons(Image* image, std::span<const float> verticies, std::span<const float> texCoords,
                            std::span<const uint32_t> colors, std::span<const int32_t> indicies,
                            std::optional<std::array<float, 2>> pivot) {
    const SampleScope sample("DrawPolygons");
    const std::size_t count = verticies.size() / 3;
    if (!texCoords.empty()) At(texCoords, static_cast<int64_t>(count * 2) - 1);
    if (!colors.empty()) At(colors, static_cast<int64_t>(count) - 1);
    figureIndices_.clear();
    for (const int32_t index : indicies) {
        if (index < 0 || static_cast<std::size_t>(index) >= count) ThrowOutOfRange(index, count);
        figureIndices_.push_back(static_cast<uint32_t>(index));
    }
    // From here on count is at least 1, so the smallest corner can be read and the average in
    // DrawTriangles does not divide by zero.
    if (figureIndices_.empty()) return;

    // Without a pivot the smallest x and y serve, moved in by half of imageExpand_: a smallest x
    // of 10 with an expansion of 2 gives 11.
    if (!pivot) {
        const auto smallest = [&](std::size_t axis) {
            float value = verticies[axis];
            for (std::size_t i = 1; i < count; ++i) value = std::min(value, verticies[i * 3 + axis]);
            return value + imageExpand_ * 0.5f;
        };
        pivot = {smallest(0), smallest(1)};
    }
    auto [x, y] = *pivot;
    const DrawOffset offset(*this, x, y);
    // DrawOffset either left x and y alone or moved the coordinate system and set them to 0. The
    // difference shifts every vertex: with a pivot of 10 it is 0 or -10, and a vertex at 15 then
    // lies at 5 in the moved system.
    x -= (*pivot)[0];
    y -= (*pivot)[1];
    figureVertices_.clear();
    for (std::size_t i = 0; i < count; ++i) {
        figureVertices_.push_back(ToTarget(verticies[i * 3] + x, verticies[i * 3 + 1] + y));
        figureVertices_.back().z = verticies[i * 3 + 2];
    }

    Image* texture = image && !texCoords.empty() ? MapTexture(*image, texCoords) : nullptr;
    // The picture's queue is added for this call only; the scope exit restores the old one even
    // after an exception.
    const int queue = std::exchange(renderQueue_, renderQueue_ + (texture ? image->renderQueue_ : 0));
    const ScopeExit restore([this, queue] { renderQueue_ = queue; });
    UpdateGLClip();
    DrawTriangles(texture, colors, image ? WHITE : color_);

    if (texture) {
        CountImage(*image, Config::COUNT_ENABLE ? GetTrianglesArea(texCoords, figureIndices_) : 0);
    } else if (Config::COUNT_ENABLE) {
        ++Config::drawShapeCount_;
    }
}

// From pixels of the picture to its place on a texture. Returns what holds that; null without one.
Image* Graphics::MapTexture(Image& image, std::span<const float> texCoords) {
    image.CheckUse();
    const Sheet sheet = FindSheet(image);
    if (!sheet.image->GetImage()) return nullptr;
    const auto width = static_cast<float>(sheet.image->GetImage()->Width());
    const auto height = static_cast<float>(sheet.image->GetImage()->Height());
    for (std::size_t i = 0; i < figureVertices_.size(); ++i) {
        figureVertices_[i].u = (texCoords[i * 2] + sheet.area.left) / width;
        // v grows upwards while pixel rows count from the top. On a sheet 256 high, row 0 of an
        // area starting at 64 gets 1 - 64 / 256 = 0.75.
        figureVertices_[i].v = 1 - (texCoords[i * 2 + 1] + sheet.area.top) / height;
    }
    return sheet.image;
}

void Graphics::DrawTriangles(Image* texture, std::span<const uint32_t> colors, uint32_t color) {
    for (const RenderPass& pass : GetRenderPass(texture)) {
        const PassScope scope(*this, pass);
        float alpha = 0;
        bool white = true;
        for (std::size_t i = 0; i < figureVertices_.size(); ++i) {
            const Colour base = ArgbToColor(colors.empty() ? color : colors[i]);
            const Colour shade = texture ? scope.ImageColor(base) : scope.ShapeColor(base);
            figureVertices_[i].rgba = engine::PackRgba(shade);
            alpha += shade.a;
            white = white && shade.r >= 1 && shade.g >= 1 && shade.b >= 1;
        }
        alpha /= static_cast<float>(figureVertices_.size());
        // The material takes a single alpha, the average over the vertices. From 0.999 up it
        // counts as opaque, as a sum of floats can end just below 1.
        Material& material = scope.GetMaterial(texture, alpha >= 0.999f ? 1 : alpha, white);
        AddFigure(material, figureVertices_, figureIndices_, texture ? texture->GetName() : "* DrawPolygons");
    }
}

void Graphics::DrawImageRepeat(Image* image, float x, float y, int sx, int sy, int width, int height) {
    if (!CheckImage(image)) return;
    if (image->GetValidRegion()) image->SetImageAtlasId(-1);  // its neighbours there would show
    image->CheckUse();
    // The coordinates below may run past the picture's edge, and wrapping repeats it there: on a
    // texture 32 wide, a width of 100 from 0 runs u up to 3.125.
    image->SetWrapMode(true);
    const auto w = static_cast<float>(width), h = static_cast<float>(height);
    const auto u = static_cast<float>(sx), v = static_cast<float>(sy);
    const std::array vertices = {x, y, 0.0f, x + w, y, 0.0f, x + w, y + h, 0.0f, x, y + h, 0.0f};
    const std::array coordinates = {u, v, u + w, v, u + w, v + h, u, v + h};
    static constexpr std::array<int32_t, 6> INDICES = {0, 1, 2, 0, 2, 3};
    DrawPolygons(image, vertices, coordinates, {}, INDICES);
}

void Graphics::DrawImageArc(Image* image, float x, float y, float startAngle, float arcAngle) {
    if (!CheckImage(image)) return;
    image->CheckUse();  // makes its size known
    DrawImageArc(image, x, y, {0, 0, image->width_, image->height_}, startAngle, arcAngle);
}

void Graphics::DrawImageArc(Image* image, float x, float y, const Rect& source, float startAngle, float arcAngle) {
    // Written as a negated comparison so that an arc that is not a number is turned away too.
    if (!CheckImage(image) || !(std::abs(arcAngle) >= 0.1f) || source.Width <= 0 || source.Height <= 0) return;
    image->CheckUse();
    const float sweep = std::min(std::abs(arcAngle), 360.0f);
    // A negative arc is drawn from its other end: a start of 90 with an arc of -30 becomes a start
    // of 60 with a sweep of 30.
    float start = std::fmod(arcAngle < 0 ? startAngle + arcAngle : startAngle, 360.0f);
    if (start < 0) start += 360;

    // A fan around the centre: the start, the corners on the way, the end.
    const float half_width = static_cast<float>(source.Width) * 0.5f,
                half_height = static_cast<float>(source.Height) * 0.5f;
    // Room for eight points. The centre, two rays and at most four corners need seven, as a sweep
    // of up to 360 degrees meets no corner twice.
    std::array<float, 24> vertices;
    std::array<float, 16> coordinates;
    std::size_t count = 0;
    const auto add = [&](float right, float up) {  // in halves of the picture
        const float expand = imageExpand_ * 0.5f;
        vertices[count * 3] = x + half_width + right * (half_width + expand);
        vertices[count * 3 + 1] = y + half_height - up * (half_height + expand);
        vertices[count * 3 + 2] = 0;
        coordinates[count * 2] = static_cast<float>(source.X) + half_width + right * half_width;
        coordinates[count * 2 + 1] = static_cast<float>(source.Y) + half_height - up * half_height;
        ++count;
    };
    const auto add_ray = [&](float angle) {  // where it leaves the picture
        // Dividing by the larger share puts the point on the edge that the ray meets first. For a
        // picture of 100 by 50 at 45 degrees the shares are 0.0141 and 0.0283, giving (0.5, 1):
        // the top edge, 25 pixels right of the centre.
        const float right = FastMath::Cos(angle) / half_width, up = FastMath::Sin(angle) / half_height;
        const float reach = std::max(std::abs(right), std::abs(up));
        add(right / reach, up / reach);
    };
    add(0, 0);
    add_ray(start);
    const float corner = std::atan2(half_height, half_width) * 180 / std::numbers::pi_v<float>;
    // The sweep may pass 360, so the corners are tried again one turn later: from 330 to 390, a
    // corner at 26.6 is found as 386.6. They must be added in rising order or the fan would fold
    // over itself.
    for (const float turn : {0.0f, 360.0f}) {
        const auto add_corner = [&](float angle, float right, float up) {
            // Strict on both sides, so a corner lying exactly on a ray is not added twice.
            if (angle + turn > start && angle + turn < start + sweep) add(right, up);
        };
        add_corner(corner, 1, 1);
        add_corner(180 - corner, -1, 1);
        add_corner(180 + corner, -1, -1);
        add_corner(360 - corner, 1, -1);
    }
    add_ray(start + sweep);

    std::array<int32_t, 18> indices;
    std::size_t length = 0;
    for (std::size_t i = 2; i < count; ++i) {
        for (const std::size_t index : {std::size_t{0}, i - 1, i}) indices[length++] = static_cast<int32_t>(index);
    }
    // The pivot is the picture's own corner. The smallest vertex would not do: a slice from 0 to
    // 90 degrees begins only at the middle of the picture.
    DrawPolygons(image, std::span(vertices).first(count * 3), std::span(coordinates).first(count * 2), {},
                 std::span(indices).first(length), std::array{x, y});
}

}  // namespace library
