// Drawing the sprite sets of a package by their numbers.
#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"
#include "library/types/numbers.h"

namespace library {

// Brings the frame into range first: in a set of 8 frames, 9 becomes 1. The custom pictures go
// along with those of the package, so the set can use them instead.
void ResourceManager::DrawLayers(Graphics& g, float x, float y, Offset offset, Seb& set, int32_t frame, int32_t layer) {
    set.DrawLayers(g, x, y, offset, img, &CustomImages, Mod(frame, set.GetMaxFrame()), layer);
}

void ResourceManager::RenderLayers(Graphics& g, float x, float y, float depth, Offset offset, Seb& set, int32_t frame,
                                   int32_t layer) {
    // A single layer is drawn at the given depth alone; the depths of the set count only when the
    // whole frame is drawn.
    if (layer != -1) {
        g.SetDepth(depth);
        DrawLayers(g, x, y, offset, set, frame, layer);
        return;
    }
    // The depth of a run is added to the given one. A run with depth 5, start 3 and length 2,
    // drawn at depth 10, puts layers 3 and 4 at 15.
    for (const DepthInfo& run : set.GetDepthInfo(Mod(frame, set.GetMaxFrame()), 1)) {
        g.SetDepth(static_cast<float>(run.depth) + depth);
        for (int32_t i = run.start; i <= run.GetLast(); ++i) DrawLayers(g, x, y, offset, set, frame, i);
    }
}

// Takes off the box's own offset, so the anchor refers to what is visible and not to the origin of
// the set: a box that begins at −8 moves the point by 8.
std::array<float, 2> ResourceManager::GetSebAnchorPosition(float x, float y, int32_t seb, int32_t frame,
                                                           int32_t anchor) const {
    const Rect box = GetSeb(seb)->GetBRect(frame);
    return Graphics::GetAnchorPositionF(x - static_cast<float>(box.X), y - static_cast<float>(box.Y),
                                        static_cast<float>(box.Width), static_cast<float>(box.Height), anchor);
}

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t seb) { GetSeb(seb)->Draw(g, x, y); }

void ResourceManager::DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer) {
    DrawLayers(g, x, y, {}, *GetSeb(seb), frame, layer);
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb) {
    // The current frame is read once and passed on, so all runs show the same one.
    RenderSeb(g, x, y, depth, seb, GetSeb(seb)->GetCurFrame());
}

void ResourceManager::RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t layer) {
    RenderLayers(g, x, y, depth, {}, *GetSeb(seb), frame, layer);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t anchor) {
    DrawSebAnchor(g, x, y, seb, GetSeb(seb)->GetCurFrame(), anchor);
}

void ResourceManager::DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer,
                                    int32_t anchor) {
    // Asking for the anchor of 0, 0 yields a pure offset. It is passed apart from `x` and `y`,
    // which stay as the caller gave them.
    DrawLayers(g, x, y, GetSebAnchorPosition(0, 0, seb, frame, anchor), *GetSeb(seb), frame, layer);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t anchor) {
    RenderSebAnchor(g, x, y, depth, seb, GetSeb(seb)->GetCurFrame(), anchor);
}

void ResourceManager::RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame,
                                      int32_t layer, int32_t anchor) {
    // The offset is found once for the whole frame, so its runs stay aligned at their different
    // depths.
    RenderLayers(g, x, y, depth, GetSebAnchorPosition(0, 0, seb, frame, anchor), *GetSeb(seb), frame, layer);
}

}  // namespace library
