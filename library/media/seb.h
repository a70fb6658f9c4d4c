// A sprite set: the animations with which everything is drawn. A frame consists of layers, drawn from 0
// upwards. A frame number of 10000 and more is the frame below drawn mirrored left to right.
//
// An empty set stands for a missing one: it has no frames and draws nothing.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/graphics/image.h"
#include "library/media/custom_images.h"
#include "library/media/depth_info.h"
#include "library/media/seb_data.h"
#include "library/media/sprite.h"
#include "library/types/geometry/rect.h"

namespace library {

class Graphics;
class ResourceManager;

class Seb {
public:
    static constexpr int32_t TEXID_NONE = library::TEXID_NONE;
    static constexpr int32_t TEXID_FRECT = library::TEXID_FRECT;
    static constexpr int32_t TEXID_RECT = library::TEXID_RECT;
    static constexpr int32_t TEXID_LINE = library::TEXID_LINE;
    static constexpr int32_t TEXID_HIDELINE = library::TEXID_HIDELINE;
    static constexpr int32_t TEXID_HIDERECT = library::TEXID_HIDERECT;

    // How a piece covers a length.
    enum class WrapModes : uint8_t {
        Repeat,   // tiles
        Magnify,  // cropped when the length is smaller, stretched when it is larger
        Scale,    // stretched or shrunk
        Ratio,    // the length is a percentage of the piece's own; then as Magnify
        Clamp,    // its last pixels fill the rest
    };

    // The depth of a place on the ground.
    using DepthDelegate = std::function<float(float x, float y)>;

    Seb();  // empty
    explicit Seb(std::span<const uint8_t> file);
    explicit Seb(std::shared_ptr<const SebData> data);
    Seb(const Seb& seb);  // shares the data, with a state of its own
    ~Seb();
    Seb& operator=(const Seb&) = delete;

    static const std::shared_ptr<Seb>& Empty();  // shared; stands for every missing set

    const SebData& Data() const { return *data_; }

    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& GetName() const { return name_; }
    std::string ToString() const;
    std::shared_ptr<ResourceManager> GetManager() const { return Resource.lock(); }
    std::shared_ptr<Image> GetImage(int32_t texId) const;  // of the package; null when it is missing

    int32_t Length() const { return data_->Frames(); }
    int32_t GetMaxFrame() const { return data_->Frames(); }
    int32_t GetLayersNum() const { return data_->Layers(); }
    int32_t GetCurFrame() const { return currentFrame_; }

    static constexpr int32_t MIRRORED = 10000;  // added to the number of a frame
    static bool IsFlipFrame(int32_t frame) { return frame >= MIRRORED; }
    static int32_t GetRemoveFlipFrame(int32_t frame) { return frame % MIRRORED; }
    static int32_t GetFlipFrame(int32_t frame, bool flip) { return frame % MIRRORED + (flip ? MIRRORED : 0); }

    void Reverse(bool u, bool v);  // mirrors the whole set about its origin
    bool IsFlipHorizontal() const { return reverse_u_; }
    bool IsFlipVertical() const { return reverse_v_; }
    void SetFlip(bool flip) { flip_in_place_ = flip; }  // mirrors each picture where it is

    // The pieces as they are drawn; empty where a layer shows nothing.
    Sprite GetSprite(int32_t frame, int32_t layer) const;
    std::vector<Sprite> GetSprites(int32_t frame) const;

    // Drawing. A layer of −1 stands for all. The members without a frame draw the current one, which
    // then moves on by itself once a frame (see AutoAnimation).
    void Draw(Graphics& g, float x, float y);
    void Draw(Graphics& g, float x, float y, const ImageList& img, int32_t layer);
    void Draw(Graphics& g, float x, float y, const ImageList& img, const CustomImages& customImages, int32_t layer);
    void Draw(Graphics& g, float x, float y, int32_t frame, int32_t layer);  // the frame wraps around
    void DrawFrame(Graphics& g, float x, float y, const ImageList& img, int32_t frame, int32_t layer);
    void DrawFrame(Graphics& g, float x, float y, const ImageList& img, const CustomImages& customImages, int32_t frame,
                   int32_t layer);
    void Draw(Graphics& g, float x, float y, const ImageList& img, const Sprite& sprite);
    void Draw(Graphics& g, float x, float y, const ImageList& img, const CustomImages& customImages,
              const Sprite& sprite);

    // The frame's box is placed at (x, y) by the anchor.
    void DrawAnchor(Graphics& g, float x, float y, int32_t anchor);
    void DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t anchor);
    void DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t layer, int32_t anchor);

    // With depth. `position` lies on the ground; its height lifts the drawing alone. Without a depth it is
    // that of the place.
    void Render(Graphics& g, const PointF& position, int32_t frame) { RenderLayer(g, position, frame, -1); }
    void Render(Graphics& g, const PointF& position, float depth, int32_t frame) {
        RenderLayer(g, position, depth, frame, -1);
    }
    void Render(Graphics& g, const PointF& position, float depth, int32_t frame, const DepthInfo& run);
    void RenderLayer(Graphics& g, const PointF& position, int32_t frame, int32_t layer);
    void RenderLayer(Graphics& g, const PointF& position, float depth, int32_t frame, int32_t layer);
    void RenderAnchor(Graphics& g, const PointF& position, float depth, int32_t anchor);
    void RenderAnchor(Graphics& g, const PointF& position, float depth, int32_t frame, int32_t anchor) {
        RenderAnchor(g, position, depth, frame, -1, anchor);
    }
    void RenderAnchor(Graphics& g, const PointF& position, float depth, int32_t frame, int32_t layer, int32_t anchor);

    void Render(Graphics& g, float x, float y, int32_t frame) { Render(g, PointF(x, y), frame); }
    void Render(Graphics& g, float x, float y, float depth, int32_t frame) { Render(g, PointF(x, y), depth, frame); }
    void RenderLayer(Graphics& g, float x, float y, int32_t frame, int32_t layer) {
        RenderLayer(g, PointF(x, y), frame, layer);
    }
    void RenderLayer(Graphics& g, float x, float y, float depth, int32_t frame, int32_t layer) {
        RenderLayer(g, PointF(x, y), depth, frame, layer);
    }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int32_t anchor) {
        RenderAnchor(g, PointF(x, y), depth, anchor);
    }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int32_t frame, int32_t anchor) {
        RenderAnchor(g, PointF(x, y), depth, frame, anchor);
    }
    void RenderAnchor(Graphics& g, float x, float y, float depth, int32_t frame, int32_t layer, int32_t anchor) {
        RenderAnchor(g, PointF(x, y), depth, frame, layer, anchor);
    }

    // Boxes of what is drawn, from the origin of the set.
    Rect GetBRect() const;
    Rect GetBRect(int32_t frame) const;
    Rect GetBRect(int32_t frame, int32_t layer) const;
    Rect GetBoundingRect() const { return GetBRect(); }
    Rect GetBoundingRect(int32_t frame) const { return GetBRect(frame); }
    Rect GetPixelRect() const;  // without clear borders, when the file says so
    Rect GetPixelRect(int32_t frame) const;
    // Where the origin goes for the frame's box to lie at (x, y) by the anchor.
    std::array<float, 2> GetAnchorPosition(float x, float y, int32_t frame, int32_t anchor) const;
    std::array<float, 2> GetAnchorPositionF(float x, float y, int32_t frame, int32_t anchor) const {
        return GetAnchorPosition(x, y, frame, anchor);
    }

    uint32_t GetPixel(int32_t frame, int32_t layer, int32_t x, int32_t y) const;
    bool Covers(int32_t frame, const Point& place) const;  // something opaque is drawn there, seen from the origin
    uint32_t GetTextureColor(int32_t frame, int32_t layer) const;
    bool CheckEmpty(int32_t frame) const;

    // The runs of a frame; none outside the set. They stay valid until the scale changes.
    static constexpr int32_t DEFAULT = INT32_MAX;
    std::span<const DepthInfo> GetDepthInfo(int32_t frame, int32_t scale, int32_t defaultDepth = DEFAULT,
                                            int32_t ignoreDepth = DEFAULT);

    // Animation. Automatic: a set that is drawn in every frame moves on by one frame each; after a frame
    // without it, it begins anew. Manual: its owner calls Frame.
    static void SetAutoAnimation(bool enable);
    static bool IsAutoAnimation();
    void Frame();
    bool PushThisFrameRender();
    static void ResetThisFrameRender();
    static void ThisFrameRenderAnimation();

    // Pieces at sizes that nobody drew. A width or height of −1 is the piece's own.
    void DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio, int32_t frame);  // percent
    void DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio, int32_t frame,
                        int32_t layer);
    void DrawRepeat(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame);
    void DrawRepeatLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame, int32_t layer);
    void DrawRect(Graphics& g, float x, float y, float width, float height, int32_t frame, WrapModes horizontalWrap,
                  WrapModes verticalWrap);
    void DrawRectLayer(Graphics& g, const RectF& area, int32_t frame, int32_t layer, WrapModes horizontalWrap,
                       WrapModes verticalWrap);

    // Bars of a start, a middle that is tiled and an end: three frames, or three layers of one. The forms
    // with Rect stretch them to a thickness.
    void DrawHorizontal(Graphics& g, float x, float y, int32_t width, int32_t head) {
        DrawHorizontalFrames(g, x, y, width, head, {});
    }
    void DrawHorizontalLayer(Graphics& g, float x, float y, int32_t width, int32_t frame, int32_t headLayer) {
        DrawHorizontalLayers(g, x, y, width, frame, headLayer, {});
    }
    void DrawHorizontalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                                 int32_t headLayer) {
        DrawHorizontalLayers(g, x, y, width, frame, headLayer, height);
    }

    // Frames of nine pieces, row by row: nine frames, or nine layers of one.
    void DrawRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head);
    void DrawRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame, int32_t headLayer);

    static DepthDelegate DepthMethod;         // when set, depths come from the place
    std::weak_ptr<ResourceManager> Resource;  // the package whose pictures are drawn

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void Dispose();
    Sprite Get(int32_t frame, int32_t layer) const { return GetSprite(frame, layer); }
    static void SetDefaultDepth(int32_t depth) { defaultDepth_ = depth; }
    void DrawVerticalRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) {
        DrawVerticalFrames(g, x, y, height, head, width);
    }
    void DrawVerticalLayer(Graphics& g, float x, float y, int32_t height, int32_t frame, int32_t headLayer) {
        DrawVerticalLayers(g, x, y, height, frame, headLayer, {});
    }
    void SetCurFrame(int32_t frame) { currentFrame_ = frame; }
    bool GetFlip() const { return flip_in_place_; }
    void DrawHorizontalRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) {
        DrawHorizontalFrames(g, x, y, width, head, height);
    }
    void DrawVertical(Graphics& g, float x, float y, int32_t height, int32_t head) {
        DrawVerticalFrames(g, x, y, height, head, {});
    }
    void DrawVerticalRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame,
                               int32_t headLayer) {
        DrawVerticalLayers(g, x, y, height, frame, headLayer, width);
    }

private:
    friend class ResourceManager;

    int32_t Wrap(int32_t frame) const;
    Rect Mirror(const SebRect& box, int32_t frame) const;
    void DrawLayers(Graphics& g, float x, float y, std::array<float, 2> offset, const ImageList& img,
                    const CustomImages* customImages, int32_t frame, int32_t layer);
    void DrawLayers(Graphics& g, float x, float y, std::array<float, 2> offset, int32_t frame, int32_t layer);
    void DrawSprite(Graphics& g, float x, float y, std::array<float, 2> offset, const ImageList& img,
                    const CustomImages* customImages, const Sprite& sprite);
    Image* FindImage(const ImageList& img, int32_t texId) const;
    static float GetShift(const PointF& position, float depth);
    template <class DrawLayer>
    void ForEachRun(Graphics& g, const PointF& position, float depth, float shift, int32_t frame, DrawLayer draw);
    void RenderRuns(Graphics& g, const PointF& position, float depth, float shift, int32_t frame);

    class Piece;
    struct Bar;
    struct BarPart {
        int32_t frame, layer;  // −1: the whole frame
    };
    static void DrawTiles(const Piece& piece, float x, float y, int32_t width, int32_t height);
    Rect GetBox(BarPart part) const;
    void DrawBar(Graphics& g, const Bar& bar, BarPart part, bool horizontal, std::optional<int32_t> thickness);
    void DrawHorizontalFrames(Graphics& g, float x, float y, int32_t width, int32_t head,
                              std::optional<int32_t> height);
    void DrawHorizontalLayers(Graphics& g, float x, float y, int32_t width, int32_t frame, int32_t head,
                              std::optional<int32_t> height);
    void DrawVerticalFrames(Graphics& g, float x, float y, int32_t height, int32_t head, std::optional<int32_t> width);
    void DrawVerticalLayers(Graphics& g, float x, float y, int32_t height, int32_t frame, int32_t head,
                            std::optional<int32_t> width);

    static int32_t defaultDepth_;

    std::shared_ptr<const SebData> data_;
    std::string name_;
    int32_t currentFrame_ = 0;
    int64_t lastRenderFrame_ = -1;
    bool reverse_u_ = false, reverse_v_ = false;
    bool flip_in_place_ = false;
    bool isThisFrameRender_ = false;
    std::vector<std::optional<std::vector<DepthInfo>>> depthInfoList_;  // by frame, made when asked for
};

}  // namespace library
