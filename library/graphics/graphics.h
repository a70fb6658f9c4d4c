// The drawing context: every screen, sprite and text is drawn through it, in logical pixels with y downwards.
//
// State (colour, origin, matrices, clip, render and blend mode, depth, …) lives in the context; most of it has
// a stack, where Push saves the present value and Pop brings it back. A pop too many does nothing.
//
// A figure reaches the screen in one of two ways. The canvas draws it at once, in the order of the calls.
// Between BeginGLRender and EndGLRender, and always into a picture or an off-screen target, figures are
// collected by material and drawn together, later ones in front of earlier ones.
//
// Main thread only.
#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/fonts.h"
#include "engine/gpu/gpu.h"
#include "library/graphics/font.h"
#include "library/graphics/matrix.h"
#include "library/graphics/rectangle.h"
#include "library/types/errors.h"
#include "library/types/geometry/rect.h"

namespace library {

class Image;
class Material;
class MeshBuilder;
class MeshManager;
class MeshRecord;
class Offscreen;
class TextFormat;
class TextLayout;

class Graphics {
public:
    // Colours are ARGB.
    static constexpr uint32_t AQUA = 0xFF00FFFF;
    static constexpr uint32_t BLACK = 0xFF000000;
    static constexpr uint32_t BLUE = 0xFF0000FF;
    static constexpr uint32_t FUCHSIA = 0xFFFF00FF;
    static constexpr uint32_t GRAY = 0xFF808080;
    static constexpr uint32_t GREEN = 0xFF008000;
    static constexpr uint32_t LIME = 0xFF00FF00;
    static constexpr uint32_t MAROON = 0xFF800000;
    static constexpr uint32_t NAVY = 0xFF000080;
    static constexpr uint32_t OLIVE = 0xFF808000;
    static constexpr uint32_t PURPLE = 0xFF800080;
    static constexpr uint32_t RED = 0xFFFF0000;
    static constexpr uint32_t SILVER = 0xFFC0C0C0;
    static constexpr uint32_t TEAL = 0xFF008080;
    static constexpr uint32_t WHITE = 0xFFFFFFFF;
    static constexpr uint32_t YELLOW = 0xFFFFFF00;

    // An anchor is one horizontal and one vertical bit.
    static constexpr int ANCHOR_LEFT = 1;
    static constexpr int ANCHOR_CENTER = 2;
    static constexpr int ANCHOR_RIGHT = 4;
    static constexpr int ANCHOR_TOP = 16;
    static constexpr int ANCHOR_MIDDLE = 32;
    static constexpr int ANCHOR_BOTTOM = 64;
    static constexpr int ANCHOR_DEFAULT = ANCHOR_LEFT | ANCHOR_TOP;

    static constexpr int FLIP_NONE = 0;
    static constexpr int FLIP_HORIZONTAL = 1;
    static constexpr int FLIP_VERTICAL = 2;
    static constexpr int FLIP_ROTATE = 3;
    static constexpr int FLIP_ROTATE_LEFT = 4;
    static constexpr int FLIP_ROTATE_RIGHT = 5;  // turns the same way as 4

    static constexpr int OP_REPL = 0;
    static constexpr int OP_ADD = 1;
    static constexpr int OP_SUB = 2;

    static constexpr int BLEND_NONE = 0;
    static constexpr int BLEND_COLOR = 1;      // moves colours towards the blend colour by its alpha
    static constexpr int BLEND_LIGHT = 2;      // multiplies them by it
    static constexpr int BLEND_GRAYSCALE = 3;  // pictures only

    static constexpr float DefaultImageExpand = 0.24f;

    static int DepthBits;  // of the screen's depth buffer, as measured at the start; 0: not yet

    using Colour = engine::Colour;
    struct Area {
        float x = 0, y = 0, width = 0, height = 0;
    };
    static constexpr float NOT_SET = std::numeric_limits<float>::quiet_NaN();
    static constexpr Area NO_CLIP{NOT_SET, NOT_SET, NOT_SET, NOT_SET};
    using OptionalColour = std::optional<uint32_t>;  // none: the present colour

    Graphics();                                    // the screen
    explicit Graphics(Image& image);               // a picture
    Graphics(Offscreen& offscreen, bool dynamic);  // one layer of an off-screen target
    ~Graphics();
    Graphics(const Graphics&) = delete;
    Graphics& operator=(const Graphics&) = delete;

    // --- A paint ---------------------------------------------------------------------------------------

    void Init();         // binds the target anew, at its present size
    void ResetRender();  // everything back to its plain state
    void Dispose(bool keep);
    void FlushImage();  // a picture takes what was drawn into it so far

    static Graphics* GetCurrent() { return current_; }  // of the paint in progress
    static void SetCurrent(Graphics* g) { current_ = g; }

    bool IsGUI() const { return isGUI_; }                          // the screen's context
    bool IsRenderGUIMode() const { return isGUI_ && !glRender_; }  // draws at once
    int GetWidth() const { return width_; }                        // of the target, in its pixels
    int GetHeight() const { return height_; }
    Image* GetRenderImage() const;                    // the target; null: the screen
    std::shared_ptr<Offscreen> GetOffscreen() const;  // whose layer is drawn; null: none

    // --- Colours ---------------------------------------------------------------------------------------

    void SetColor(uint32_t argb) { color_ = argb; }
    void SetColor(int r, int g, int b, int a = 255) { color_ = GetColorOfRGB(r, g, b, a); }
    uint32_t GetColor() const { return color_; }

    struct ARGB {
        int A, R, G, B;
    };
    static uint32_t GetColorOfRGB(int r, int g, int b, int a = 255);  // each held within 0..255
    static ARGB GetColorElements(uint32_t color);
    static Colour ArgbToColor(uint32_t argb);
    static Colour RgbToColor(uint32_t rgb);  // opaque
    static uint32_t ColorToArgb(const Colour& color);

    // The upper left corner of a box placed at (x, y): auto [left, top] = GetAnchorPosition(…).
    static std::array<int, 2> GetAnchorPosition(int x, int y, int width, int height, int anchor);
    static std::array<float, 2> GetAnchorPositionF(float x, float y, float width, float height, int anchor);

    // --- Pictures --------------------------------------------------------------------------------------

    // Null draws nothing. Source rectangles count in the size at which the picture was designed.
    void DrawImage(Image* image, float x, float y);
    void DrawImage(Image* image, float dx, float dy, int sx, int sy, int width, int height);
    void DrawScaledImage(Image* image, const RectF& to, const Rect& source);
    // A slice of the picture around its centre, counter-clockwise from `startAngle`.
    void DrawImageArc(Image* image, float x, float y, float startAngle, float arcAngle);
    void DrawImageArc(Image* image, float x, float y, const Rect& source, float startAngle, float arcAngle);

    // Triangles: x, y, z per vertex; u, v in pixels of the picture; a colour per vertex (none: white on a
    // picture, else the present colour). A matrix in force acts about the pivot (none: the upper left corner).
    void DrawPolygons(Image* image, std::span<const float> verticies, std::span<const float> texCoords,
                      std::span<const uint32_t> colors, std::span<const int32_t> indicies,
                      std::optional<std::array<float, 2>> pivot = {});

    void SetFlipMode(int flip) { flipmode_ = flip; }  // of the pictures that follow; set it back to FLIP_NONE

    void LinearFilter(bool enable) { linearFilter_ = enable; }
    bool IsLinearFilter() const { return linearFilter_; }

    // Pictures drawn edge to edge in between share their corners exactly. Nests.
    void BeginFill();
    void EndFill();

    // While `width` is below `widthMin`, lays out what follows `widthMin` wide from 0 and squeezes it into place.
    struct StretchArea {
        int x, width, widthMax;
        float scale;
    };
    void BeginStretchArea(int& x, int& width, int widthMin);
    void EndStretchArea();
    bool IsStretchArea() const { return stretchArea_.has_value(); }
    static const StretchArea* GetStretchArea() { return stretchArea_ ? &*stretchArea_ : nullptr; }

    // --- Shapes ----------------------------------------------------------------------------------------

    void FillRect(float x, float y, float width, float height, OptionalColour color = {});
    void FillRectPoint(float left, float top, float right, float bottom, OptionalColour color = {});
    static void SetBackground(uint32_t argb) { background_ = argb; }
    // Outlines one pixel wide: DrawRect covers width + 1 by height + 1 pixels, the others exactly their size.
    void DrawRect(float x, float y, float width, float height, OptionalColour color = {});
    void DrawRect2(float x, float y, float width, float height, OptionalColour color = {});
    void FillRoundRect(float x, float y, float width, float height, float r, OptionalColour color = {});
    void FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, OptionalColour color = {});
    void DrawLine(float x1, float y1, float x2, float y2, float lineWidth, OptionalColour color = {});
    void EndLineGraph();

    // Of the ellipse within the rectangle; degrees, counter-clockwise from the right.
    void DrawArc(float x, float y, float width, float height, float startAngle, float arcAngle, float lineWidth);
    void FillArc(float x, float y, float width, float height, float startAngle, float arcAngle,
                 OptionalColour color = {});

    // --- Texts -----------------------------------------------------------------------------------------

    void DrawString(std::string_view str, float x, float y, int anchor = ANCHOR_DEFAULT, OptionalColour color = {});
    void DrawString(const TextFormat* lf, std::string_view str, float x, float y, int anchor = ANCHOR_DEFAULT,
                    OptionalColour color = {});
    void DrawString(int64_t v, float x, float y, int anchor = ANCHOR_DEFAULT, OptionalColour color = {});
    void DrawString(const TextFormat* lf, int64_t v, float x, float y, int anchor = ANCHOR_DEFAULT,
                    OptionalColour color = {});

    // With inline markup.
    void DrawString2(std::string_view str, float x, float y, int anchor = ANCHOR_DEFAULT, OptionalColour color = {});
    void DrawString2(const TextFormat* lf, std::string_view str, float x, float y, int anchor = ANCHOR_DEFAULT,
                     OptionalColour color = {});

    // `color` is that of the outline or the shadow. The forms with a 2 take inline markup.
    void DrawStringBold(std::string_view str, float x, float y, uint32_t color, int anchor = ANCHOR_DEFAULT);
    void DrawStringBold(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                        int anchor = ANCHOR_DEFAULT);
    void DrawStringBold2(std::string_view str, float x, float y, uint32_t color, int anchor = ANCHOR_DEFAULT);
    void DrawStringBold2(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                         int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow(std::string_view str, float x, float y, uint32_t color, int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                          int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow2(std::string_view str, float x, float y, uint32_t color, int anchor = ANCHOR_DEFAULT);
    void DrawStringShadow2(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                           int anchor = ANCHOR_DEFAULT);

    // Within a width; each returns the width of what it drew.
    float DrawText(std::string_view str, float x, float y, float width, int anchor);
    float DrawText(const TextFormat* lf, std::string_view str, float x, float y, float width, int anchor);
    float DrawTextBold(std::string_view str, float x, float y, float width, uint32_t color, int anchor);
    float DrawTextBold(const TextFormat* lf, std::string_view str, float x, float y, float width, uint32_t color,
                       int anchor);
    float DrawTextShadow(std::string_view str, float x, float y, float width, uint32_t color, int anchor);
    float DrawTextShadow(const TextFormat* lf, std::string_view str, float x, float y, float width, uint32_t color,
                         int anchor);
    float TextWidth(std::string_view str, float width);
    float TextWidth(const TextFormat* lf, std::string_view str, float width);

    int StringWidth(std::string_view str);
    int StringWidth(const TextFormat* lf, std::string_view str);
    float StringWidthF(std::string_view str);
    float StringWidthF(const TextFormat* lf, std::string_view str);

    void SetFont(const Font& f);
    Font GetFont() const;
    void PushFont();
    void PushFont(const Font& f);
    void PushFont(int fontSize);
    void PopFont();

    static void RemoveExpiredFontTextures();  // once per update
    static void DisposeFontTextures();        // when the application ends

    // Whether DrawString obeys inline markup. The stack belongs to the calling thread.
    static void SetAutoTextLayout(bool enable);
    static bool IsAutoTextLayout();
    static bool PeekAutoTextLayout();

    static void SetOutlineWidth(float width);
    static void SetOutlineQuality(int quality);
    static void SetLineSpace(int space);
    static int GetLineSpace();

    // --- Render mode, blend mode and order ---------------------------------------------------------------

    // Ratios are weights of 0..255 for what is drawn and for what is there. (OP_ADD, a, 255 − a) draws with
    // the opacity a / 255.
    void SetRenderMode(int op, int srcRatio, int dstRatio);
    void SetRenderMode(int op, int srcRatio) { SetRenderMode(op, srcRatio, op == OP_ADD ? 255 - srcRatio : 255); }
    void SetRenderMode() { SetRenderMode(OP_REPL, 255, 0); }
    void PushRenderMode();
    void PushRenderMode(int op, int srcRatio, int dstRatio);
    void PopRenderMode();
    int GetRenderModeOperator() const { return renderMode_.op; }
    int GetRenderModeSrcRatio() const { return renderMode_.src; }
    int GetRenderModeDstRatio() const { return renderMode_.dst; }

    void SetBlendMode(int mode, uint32_t color);
    void SetBlendMode(int mode, int r, int g, int b, int a) { SetBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
    void PushBlendMode();
    void PushBlendMode(int mode, uint32_t color);
    void PushBlendMode(int mode, int r, int g, int b, int a) { PushBlendMode(mode, GetColorOfRGB(r, g, b, a)); }
    void PopBlendMode();
    int GetBlendMode() const { return blendMode_.mode; }
    uint32_t GetBlendColor() const { return blendMode_.argb; }

    // Added to the queue of what follows: higher ones are drawn later.
    void SetRenderQueue(int queue) { renderQueue_ = queue; }
    int GetRenderQueue() const { return renderQueue_; }
    void PushRenderQueue() { renderQueueStack_.push_back(renderQueue_); }
    void PushRenderQueue(int queue);
    void PopRenderQueue();

    // --- Depth: only within a batch; larger is nearer ----------------------------------------------------

    void SetDepth(float depth);
    float GetDepth() const { return setDepthValue_; }
    void SetDepthOffset(float offset);
    float GetDepthOffset() const { return depthOffset_; }
    void PushDepthOffset() { depthOffsetStack_.push_back(depthOffset_); }
    void PushDepthOffset(float offset);
    void PopDepthOffset();  // the depth itself stays until the next SetDepth
    int GetDepthBits() const;
    void SetCameraDepth(int depth) { cameraDepth_ = depth; }
    int GetCameraDepth() const { return cameraDepth_; }

    // --- What pictures are held against ------------------------------------------------------------------

    // Pictures wholly outside are skipped, unless a matrix is in force.
    void SetCulling(float x, float y, float width, float height);
    void PushCulling() { cullingStack_.push_back(culling_); }
    void PushCulling(float x, float y, float width, float height);
    void PopCulling();
    void ClearCulling() { culling_.reset(); }

    // Pictures are cut to it before any matrix acts. An axis with a NaN is left alone.
    void SetImageClip(float x, float y, float width, float height) { imageClip_ = {x, y, width, height}; }
    void PushImageClip() { imageClipStack_.push_back(imageClip_); }
    void PushImageClip(float x, float y, float width, float height);
    void PopImageClip();
    void ClearImageClip() { imageClip_ = NO_CLIP; }
    std::optional<Area> GetImageClip() const;

    // Pictures are drawn larger by this, all around, so that neighbours show no seam. Of all contexts.
    static void SetImageExpand(float expand);
    void PushImageExpand() { imageExpandStack_.push_back(imageExpand_); }
    void PushImageExpand(float expand);
    void PopImageExpand();

    // --- Origin, scale and matrices ------------------------------------------------------------------------

    void Scale(float percent);
    float GetScale() const { return scale_; }

    void SetOrigin(float x, float y);
    void PushOrigin() { originStack_.push_back({originX_, originY_}); }
    void PushOrigin(float x, float y, bool concat = true);  // added to the present one, or in place of it
    void PopOrigin();
    int GetOriginX() const;
    int GetOriginY() const;
    float GetOriginFX() const { return originX_; }
    float GetOriginFY() const { return originY_; }

    // Pushed matrices act about the position of each draw, the last one first.
    void PushMatrix(const Matrix& matrix = {});
    void PopMatrix();
    void SetMatrix(const Matrix& matrix);  // the top one, or without one the world's
    Matrix GetLocalMatrix() const;         // all pushed ones together
    void InsertMatrix(int index, const Matrix& matrix);
    void RemoveMatrix(int index);
    bool CheckLocalMatrix() const { return localMatrixIndex_ >= 0 || CheckLocalCoordinate(); }
    bool CheckLocalCoordinate() const { return !localCoordinates_.empty(); }

    // Lets the matrices in force act about (x, y) for a whole group of figures. The forms with references do
    // so only when there is a matrix, and then make the point the local (0, 0): draw at x, y either way.
    void BeginLocalCoordination() { BeginLocalCoordinationAt(0, 0); }
    void BeginLocalCoordinationAt(float x, float y);
    void BeginLocalCoordination(float& x, float& y);
    void BeginLocalCoordination(float& x);
    void BeginLocalCoordination(int& x, int& y);
    void BeginLocalCoordination(int& x);
    void EndLocalCoordination();

    // The rectangle of the target that is drawn into; its corner becomes the origin.
    void SetRenderRect(int x, int y, int w, int h);
    void ClearRenderRect();

    std::array<float, 2> GetTransPoint(float x, float y) const;  // on the target
    RectangleF GetTransRect(const RectangleF& rect) const;
    std::array<float, 2> GetTransPointGUI(float x, float y) const;  // from the clip's corner
    RectangleF GetTransRectGUI(const RectangleF& rect) const;

    // --- Clip ----------------------------------------------------------------------------------------------

    void SetClip(float x, float y, float w, float h);
    void PushClip() { clipStack_.push_back(clipRect_); }
    void PushClip(float x, float y, float w, float h);
    void PopClip();
    void ClipRect(float x, float y, float width, float height, bool push);  // narrows it
    void ClearClip();
    const Area& GetRenderRect() const { return clipRect_; }  // the clip, in pixels of the target
    std::array<int, 4> GetClip() const;  // the same in whole pixels of the canvas: x, y, width, height

    bool IsClipEnable() const { return clipEnable_; }
    void SetClipEnable(bool enable);
    void PushClipEnable() { clipEnableStack_.push_back(clipEnable_); }
    void PushClipEnable(bool enable);
    void PopClipEnable();

    // A clip of any shape: what is drawn between Begin and End, and not seen, is where later figures show.
    void SetFigureClipBegin(bool clear);  // clear: from nothing, else from the present clip
    void SetFigureClipEnd();
    void ClearFigureClip();
    bool IsFigureClipRecording() const { return setFigureClip_; }
    bool IsFigureClipMask() const { return isFigureClipMask_; }

    // --- Batches -------------------------------------------------------------------------------------------

    // On the screen only. Within a batch all texts appear above all other figures.
    void BeginGLRender(bool clipEnable = true);
    void EndGLRender(bool force = false);
    void FlushGLRender(bool meshOnly = false);
    void GLClear(bool clearDepth, bool clearColor, bool clearStencil, uint32_t color = BLACK);

    MeshManager& GetMeshManager() const { return Deref(meshManList_[static_cast<std::size_t>(meshId_)]); }
    MeshManager* GetMeshManager(int id) const;  // null: never selected
    int GetMeshManagerCount() const { return static_cast<int>(meshManList_.size()); }
    void SetCurrentMeshManager(int id);

    // --- The group of the device that cuts off texts and pictures drawn at once -----------------------------

    static void InitGUIGroup();  // a repaint of the screen begins
    void UpdateGUIGroup();
    static void EndGUIGroup();

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void ImageCheckUse(Image* image) const;                       // makes its texture before the first draw
    void ClearRect(float x, float y, float width, float height);  // in the background colour of the canvas
    static void SetDefaultUseFontTexture(bool use);
    static bool GetDefaultUseFontTexture();
    void Screen(int w, int h);  // dims the target and centres such a rectangle in it
    void SetGLMatrix(const engine::Matrix4& matrix) { glMatrix_ = matrix; }
    void BeginMeshRecord();
    std::shared_ptr<MeshRecord> EndMeshRecord();
    static uint32_t ColorToRgb(const Colour& color);  // opaque; channels outside 0..1 run into the next one
    void DrawImageRepeat(Image* image, float x, float y, int sx, int sy, int width, int height);  // tiles it
    void DrawRectPoint(float left, float top, float right, float bottom, OptionalColour color = {});
    void BeginLineGraph();  // lines that follow each other are joined
    void DrawArc2(float x, float y, float width, float height, float startAngle, float arcAngle);
    void DrawChars(std::u32string_view data, float x, float y, int off, int len);
    void PushFontTexture(bool use);
    void PopFontTexture();
    std::shared_ptr<Image> GetFontTexture(std::string_view text);
    std::shared_ptr<Image> GetFontTextureBold(std::string_view text);
    static void PushAutoTextLayout(bool enable);
    static bool PopAutoTextLayout();
    static float GetOutlineWidth();
    static int GetOutlineQuality();
    void MaskBalloon(int x, int y, int width, int height);
    void SetMaterial(std::shared_ptr<Material> material);  // for all that follows, until null
    void SetDepthScale(float scale) { depthScale_ = scale; }
    const std::optional<Area>& GetCulling() const { return culling_; }
    static float GetImageExpand() { return imageExpand_; }
    Matrix GetMatrix() const;
    Matrix GetScreenMatrix() const { return screenMatrix_; }
    void ClearLocalMatrix();
    void FillClipRect(float x, float y, float width, float height);  // white, in pixels of the target
    void SetFigureClipMode(bool clip);  // the next figures add to the shape, or are cut out of it
    bool IsGLRender() const { return glRender_; }
    // Pushed state is counted; EndState pops all that was pushed since.
    void BeginState();
    void EndState();

private:
    friend class MeshManager;
    friend class TextLayout;
    struct RenderMode {
        int op = OP_REPL, src = 255, dst = 0;
        bool IsReplace() const { return src >= 255 && (op == OP_REPL || (op == OP_ADD && dst == 0)); }
    };
    struct BlendMode {
        int mode = BLEND_NONE;
        uint32_t argb = 0;
    };
    struct Level {
        Matrix own;
        Matrix below;  // all levels below together
    };
    struct LocalCoordinate {
        int index;  // level of its translation
        int begin;  // where the systems opened inside it go
    };
    struct GravityPoint {
        float x, y;      // a corner as the caller gave it
        float toX, toY;  // where the first picture with this corner put it
    };
    struct GLText {  // a label that waits for the end of its batch
        std::string text;
        engine::FaceId face = 0;
        int size = 0, style = 0;
        float x = 0, y = 0;
        uint32_t argb = 0;
        Rectangle clip;
    };
    struct GrayscaleImage {
        uint64_t sourceId;
        std::weak_ptr<Image> source;
        std::array<int, 4> area;  // of the source: x, y, width, height in pixels
        std::shared_ptr<Image> image;
    };
    struct StackState;

    // One way to draw a figure. Most need one; some mixtures of figure and background, and pictures that are
    // partly translucent, need more.
    struct RenderPass {
        std::optional<RenderMode> mode = {};  // none: the present one
        int colorRatio = 255, alphaRatio = 255;
        int opaqueTransOrder = -1;  // 1: only the opaque pixels, 2: only the others
    };
    struct RenderPasses {
        std::array<RenderPass, 4> list;
        std::size_t count = 0;
        const RenderPass* begin() const { return list.data(); }
        const RenderPass* end() const { return list.data() + count; }
    };

    // While it lives, the context has the pass's render and blend mode.
    class [[nodiscard]] PassScope {
    public:
        PassScope(Graphics& g, const RenderPass& pass);
        ~PassScope();
        PassScope(const PassScope&) = delete;
        PassScope& operator=(const PassScope&) = delete;

        Colour ImageColor(Colour color) const;
        Colour ShapeColor(Colour color) const;
        // For a figure whose colours, as given by one of these, have this alpha and leave the texture as it is.
        Material& GetMaterial(Image* image, float alpha, bool white) const;

    private:
        Graphics& g_;
        const RenderPass& pass_;
        const RenderMode renderMode_;
        const BlendMode blendMode_;
    };

    // How the last picture was batched: the next one from the same texture only adds its corners.
    struct RenderCache {
        struct Target {
            MeshBuilder* builder;
            uint32_t rgba;
        };
        uint64_t image = 0;  // id of the texture's image; 0: nothing is kept
        int alphaType = 0, renderQueue = 0;
        std::array<Target, 4> targets;
        std::size_t count = 0;
    };

    // While it lives, the matrices in force act about (x, y), which becomes (0, 0).
    class [[nodiscard]] DrawOffset {
    public:
        DrawOffset(Graphics& g, float& x, float& y);
        ~DrawOffset();
        DrawOffset(const DrawOffset&) = delete;
        DrawOffset& operator=(const DrawOffset&) = delete;

    private:
        Graphics& g_;
        std::optional<Matrix> world_;  // to be restored
        bool local_ = false;
    };

    using LinePoint = std::array<float, 2>;
    struct LineEdges {
        LinePoint start, end;
        LinePoint innerStart, innerEnd, outerStart, outerEnd;  // of the line's two long sides
    };
    static std::optional<std::array<LinePoint, 3>> FindWedge(const LineEdges& last, const LineEdges& next);

    using Corners = std::array<engine::Vertex, 4>;  // upper left, upper right, lower right, lower left
    static constexpr std::array<uint32_t, 6> QUAD_INDICES = {0, 1, 2, 0, 2, 3};

    // One line as it stands, in the present font: translated before, without markup.
    void DrawLine(std::string_view text, float x, float y, int anchor);
    void DrawLineBold(std::string_view text, float x, float y, uint32_t color, int anchor);
    struct Cell {
        float scale;  // pixels of the target to a unit
        int size;     // of letters, in pixels of the target
        float shift;  // downwards
    };
    Cell GetCell() const;
    uint32_t GetLabelColor() const;
    void DrawLabel(std::string_view text, float x, float y, int anchor);
    void AddTextTask(Image& image, std::string_view text, float x, float y, int anchor) const;
    void DrawTextTasks(const Image& image, const RectangleF& to, const RectangleF& from);
    void DrawBalloonTasks(const Image& image, const RectangleF& to, const RectangleF& from);

    std::shared_ptr<Image> FindFontTexture(std::string_view text, bool bold) const;
    void DrawFontTexture(std::string_view text, float x, float y);

    struct TextBox;
    struct Fit {
        int height, width;
    };
    Fit FindHeight(std::string_view str, float width) const;
    void DrawMarkedCopies(std::span<const std::array<float, 2>> copies, std::string_view str, float x, float y,
                          uint32_t color, int anchor);
    float DrawBoxCopies(std::span<const std::array<float, 2>> copies, std::string_view str, const TextBox& box,
                        uint32_t color, int anchor);
    void InitText();
    void ResetText();

    void UpdateTargetSize();
    void ResetMatrices();
    void ResetRenderCache() { renderCache_.image = 0; }
    void ApplyDepth(float depth);

    void UpdateWorldMatrix();
    void UpdateScreenMatrix();
    float TargetBottom() const { return dynamic_ ? static_cast<float>(height_) : 0; }
    void UpdateLevels(int first);

    // From the caller's coordinates to those of the target, whose y grows upwards.
    engine::Vertex ToTarget(float x, float y) const;
    Corners ToTarget(const RectangleF& rect) const;
    Corners PixelsToTarget(const RectangleF& pixels) const;
    void WeldCorners(const RectangleF& key, Corners& corners);

    RectangleF FindClip(float x, float y, float w, float h);
    void StoreClip(const Area& clip);
    bool CheckClip() const;
    void UpdateGLClip();
    void WriteClipToStencil(std::string_view drawCall);  // the name under which the log counts it
    void FlushFigures();
    void ClearDepth() const;
    void KeepClipFigures();
    void DrawClipFigures(const engine::Matrix4& place) const;

    bool HasFigures() const;  // that are batched
    RenderPasses GetRenderPass(Image* image) const;
    engine::PassState BeginDraw(const Material& material) const;
    void DrawNow(const Material& material, std::span<const engine::Vertex> vertices,
                 std::span<const uint32_t> indices) const;
    void DrawGLTexts();
    void AddFigure(Material& material, std::span<const engine::Vertex> vertices, std::span<const uint32_t> indices,
                   std::string_view name);
    void DrawShape(std::span<engine::Vertex> vertices, std::span<const uint32_t> indices, OptionalColour color,
                   std::string_view name);

    // Where a picture lies on a texture: that of an atlas, or its own.
    struct Sheet {
        Image* image;
        RectangleF area;
    };
    static Sheet FindSheet(Image& image);
    static bool CheckImage(const Image* image);
    static void CountImage(Image& image, int pixels);
    void DrawImageArea(Image& image, RectangleF to, RectangleF from);
    void DrawLayers(Image& image, const RectangleF& to, const RectangleF& from);
    void DrawBitmap(Image& image, RectangleF to, RectangleF from);
    void DrawSheet(Image& sheet, RectangleF to, const RectangleF& from);
    void DrawQuad(Image& sheet, Corners& corners);
    RectangleF Expand(const RectangleF& rect) const;
    std::shared_ptr<Image> GetGrayscaleImage(Image& source, const RectangleF& from);
    void RemoveGrayscaleImages();  // those of lost pictures
    Image* MapTexture(Image& image, std::span<const float> texCoords);
    void DrawTriangles(Image* texture, std::span<const uint32_t> colors, uint32_t color);

    static Graphics* current_;
    static float imageExpand_;
    static uint32_t background_;
    static std::optional<StretchArea> stretchArea_;
    static std::optional<Rectangle> guiGroup_;  // the one that is open

    const bool isGUI_;
    Image* const render_ = nullptr;         // of a picture's context
    Offscreen* const offscreen_ = nullptr;  // of an off-screen target's
    const bool dynamic_ = true;             // false: a layer that is batched once and then moved
    int width_ = 0, height_ = 0;
    int top_ = 0;  // where they end on the GPU, whose y grows upwards

    uint32_t color_ = BLACK;
    int flipmode_ = FLIP_NONE;
    bool linearFilter_ = true;

    RenderMode renderMode_;
    BlendMode blendMode_;
    int renderQueue_ = 0;
    std::shared_ptr<Material> renderForceMaterial_;
    RenderCache renderCache_;

    float setDepthValue_ = 0, depthOffset_ = 0, depthScale_ = 100;
    int cameraDepth_ = 0;

    std::optional<Area> culling_;
    Area imageClip_ = NO_CLIP;

    float scale_ = 100;  // percent
    float originX_ = 0, originY_ = 0;
    std::array<int, 4> renderRect_{};      // x, y, width, height in pixels of the target
    Matrix worldMatrix_;                   // origin, scale and the corner of the render rectangle
    Matrix screenMatrix_;                  // the levels and the world
    std::vector<Level> localMatrixStack_;  // those above the index are kept for reuse
    int localMatrixIndex_ = -1;
    std::vector<LocalCoordinate> localCoordinates_;

    Area clipRect_;
    Rectangle clipRegion_;
    bool clipEnable_ = false;
    std::optional<Rectangle> clipRegionGL_;  // the clip that new figures are drawn under; none: out of date
    std::optional<Rectangle> scissor_;       // what the GPU cuts off; none: the stencil says it
    bool setFigureClip_ = false;             // a clip of any shape is being recorded
    bool useFigureClip_ = false;
    bool isFigureClipMask_ = false;
    // A picture has no stencil between its batches. The figures that make up its clip are drawn before each.
    struct ClipFigure {
        std::shared_ptr<Material> material;
        std::vector<engine::Vertex> vertices;
        std::vector<uint32_t> indices;
    };
    std::vector<ClipFigure> pictureClip_;

    bool glRender_ = false;
    int glRenderCount_ = 0;
    engine::Matrix4 glMatrix_ = engine::Matrix4::Identity();
    std::vector<GLText> glTextList_;  // those after the count are kept for reuse
    std::size_t glTextCount_ = 0;

    int meshId_ = 0;
    std::vector<std::unique_ptr<MeshManager>> meshManList_;

    Font font_;
    std::vector<Font> fontStack_;
    std::vector<bool> useFontTextureStack_;
    bool fontTextureBold_ = false;
    bool fontScaleOffsetEnable_ = true;  // texts of another font scale keep their middle

    int beginFillCount_ = 0;
    std::vector<GravityPoint> gravityPoints_;
    bool beginLineGraph_ = false;
    std::optional<LineEdges> lastLine_;
    std::vector<GrayscaleImage> grayscaleImages_;

    std::vector<engine::Vertex> figureVertices_;  // of the figure that is being drawn
    std::vector<uint32_t> figureIndices_;

    std::vector<RenderMode> renderModeStack_;
    std::vector<BlendMode> blendModeStack_;
    std::vector<int> renderQueueStack_;
    std::vector<float> depthOffsetStack_;
    std::vector<std::optional<Area>> cullingStack_;
    std::vector<Area> imageClipStack_;
    std::vector<float> imageExpandStack_;
    std::vector<std::array<float, 2>> originStack_;
    std::vector<Area> clipStack_;
    std::vector<bool> clipEnableStack_;
    std::vector<StackState> stackState_;
};

}  // namespace library
