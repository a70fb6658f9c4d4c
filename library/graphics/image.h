// A picture. Its texture is made when it is first drawn and can be given up while nobody draws it:
// what it was made of is kept (the bytes of its file, or the file's name), so that it comes back.
#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/graphics/image_layout.h"
#include "library/graphics/texture.h"

namespace library {

class AtlasRegion;
class Balloon;
class Font;
class Graphics;
class Image;
class Offscreen;
class ResourceManager;
class SurfaceBase;
class TouchComponent;

using ImageList = std::vector<std::shared_ptr<Image>>;

// What was drawn into a picture but belongs to the screen: it is drawn over the picture, or registered,
// when the picture itself is drawn. Positions count from the picture's corner.
struct TextRenderTask {
    std::string Text;
    float X = 0, Y = 0;
    int32_t Anchor = 0;
    uint32_t Color = 0;
    std::shared_ptr<const library::Font> Font;
};
struct BalloonRenderTask {
    std::shared_ptr<library::Balloon> Balloon;  // a copy of the one that was drawn
    float X = 0, Y = 0;
    std::weak_ptr<library::Offscreen> Offscreen;
};
struct TouchTask {
    std::weak_ptr<SurfaceBase> Surface;
    std::shared_ptr<TouchComponent> Component;
};

class Image : public std::enable_shared_from_this<Image> {
public:
    enum class Format : int8_t { Default = -1, ARGB4444 = 2, RGB24 = 3, ARGB32 = 5, RGB565 = 7 };
    enum class Filter : int8_t { Default = -1, Point = 0, Bilinear = 1, Trilinear = 2 };
    enum class Result : uint8_t { Success, Failure, Over };

    static constexpr Format DEFAULT_FORMAT = Format::ARGB32;
    static constexpr Filter DEFAULT_FILTER = Filter::Point;

    static constexpr int32_t ALPHATYPE_UNKNOWN = -1;
    static constexpr int32_t ALPHATYPE_OPAQUE = 0;
    static constexpr int32_t ALPHATYPE_ALPHATEST = 1;    // opaque and clear pixels
    static constexpr int32_t ALPHATYPE_TRANSPARENT = 2;  // translucent, none opaque
    static constexpr int32_t ALPHATYPE_OPATRANS = 3;     // opaque and translucent ones

    // Pictures are made on any thread and always die on the main thread.
    static std::shared_ptr<Image> Create();  // empty
    static std::shared_ptr<Image> Create(std::shared_ptr<Texture> texture);
    static std::shared_ptr<Image> Create(std::vector<uint8_t> src, Format format, Filter filter);
    // A file of the packaged data; it measures 240 x 240 until its texture is made.
    static std::shared_ptr<Image> Create(std::string file, Format format, Filter filter);
    static std::shared_ptr<Image> Create(std::string file, std::string paletteFile, Format format, Filter filter);
    // An entry of the archive kept in a record.
    static std::shared_ptr<Image> Create(int32_t rsId, int32_t rcId, std::string file, std::string paletteFile,
                                         Format format, Filter filter);
    // Blank. It cannot be made again: expiry ends it.
    static std::shared_ptr<Image> CreateImage(int32_t width, int32_t height, Format format, Filter filter);
    static std::shared_ptr<Image> CreateImage(std::span<const uint32_t> rgb, int32_t width, int32_t height,
                                              Format format, Filter filter);
    // Decoded at once. Throws a FormatError for data that is no picture.
    static std::shared_ptr<Image> Load(std::span<const uint8_t> data, Format format, Filter filter);
    static std::shared_ptr<Image> Load(const std::string& path, Format format, Filter filter);
    // Empty at first; `method` fills it later, some 10 ms of such work in a frame.
    static std::shared_ptr<Image> CreateAsyncImage(std::function<std::shared_ptr<Image>()> method);

    ~Image();
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    uint64_t GetId() const { return id_; }  // unique, never used again: caches key on it
    static ImageList All();                 // every living picture, oldest first

    // The texture and its life.
    void Use();       // makes the texture
    void CheckUse();  // the same before a draw: errors are logged
    void Unuse();     // gives the texture up if it can be made again, else if it was made blank
    void Release();
    void Dispose();
    bool IsDisposed() const { return isDisposed_; }
    void SetExpiration(bool yes, int32_t validateFrames);
    bool IsExpiration() const { return !lockExpiration_; }
    static void UnuseExpirationImages();  // after each painted frame
    static void SetSourceImageMaxCount(int32_t max);
    static void SetSourceImageMaxPixels(int64_t max);
    static void SetSourceImageValidateFrames(int32_t frames);
    static void RunAsyncImages();  // once per frame

    const std::shared_ptr<Texture>& GetImage() const { return image_; }  // null while there is none
    std::shared_ptr<Graphics> GetGraphics();  // draws into this picture; null without texture

    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& GetName() const { return name_; }
    std::string GetFullName() const;  // with the package's folder
    std::string ToString() const;

    int32_t GetWidth() const { return width_; }
    int32_t GetHeight() const { return height_; }
    void SetStandardResolution(int32_t width, int32_t height);
    void SetFilterMode(Filter filter);
    void SetWrapMode(bool repeat);

    static bool IsAlphaFormat(Format format);
    static int32_t GetPowerOf2Value(int32_t value);
    static engine::PixelFormat ToPixelFormat(Format format);      // Default is DEFAULT_FORMAT
    static engine::TextureFilter ToTextureFilter(Filter filter);  // Default is DEFAULT_FILTER

    int32_t GetAlphaType();
    void SetAlphaType(int32_t alphaType) { alphaType_ = alphaType; }
    int32_t GetAlpha() const { return alpha_; }
    void SetAlpha(int32_t alpha);

    Result SetImageAtlasId(int32_t id);
    int32_t GetImageAtlasId() const { return imageAtlasId_; }
    AtlasRegion* GetValidRegion() const;  // null while the picture has its own texture

    void AddTextRenderTask(TextRenderTask task) { textRenderTasks_.push_back(std::move(task)); }
    void AddBalloonRenderTask(BalloonRenderTask task) { balloonRenderTasks_.push_back(std::move(task)); }
    void AddTouchTask(TouchTask task) { touchTasks_.push_back(std::move(task)); }

    // Cut-outs of other pictures.
    void LoadOptimize(std::span<const uint8_t> data);
    bool HasOptimize() const { return optimize_ != nullptr; }
    std::shared_ptr<Image> GetReferencedImage(int32_t image);  // of a CutOut; null when it is missing

    // Pixels. (0, 0) is the upper left one; colours are 0xAARRGGBB. Reading a picture in an atlas reads
    // there, writing needs a texture of its own.
    uint32_t GetARGBPixel(int32_t x, int32_t y);
    uint32_t GetRGBPixel(int32_t x, int32_t y);
    uint32_t GetARGBPixelBilinear(float x, float y);
    uint32_t GetRGBPixelBilinear(float x, float y);
    void SetARGBPixel(int32_t x, int32_t y, uint32_t argb);
    void SetRGBPixel(int32_t x, int32_t y, uint32_t rgb);
    std::vector<uint32_t> GetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height);
    std::vector<uint32_t> GetRGBPixels(int32_t x, int32_t y, int32_t width, int32_t height);
    void SetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels);
    void SetRGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels);
    void Clear(uint32_t argb);
    void Clear(int32_t x, int32_t y, int32_t width, int32_t height, uint32_t argb);
    void EraseColor(uint32_t argb) { Clear(argb); }
    void EraseColor(int32_t r, int32_t g, int32_t b, int32_t a);
    void Apply();
    uint32_t GetTransparentColor() const { return transparentColor_; }
    void SetTransparentColor(uint32_t rgb) { transparentColor_ = rgb; }
    void SetTransparentEnabled(bool enabled);

    void Resize(float scaleRatio);  // percent
    void Resize(int32_t width, int32_t height);
    void Resize(int32_t width, int32_t height, int32_t srcX, int32_t srcY, int32_t srcWidth, int32_t srcHeight);

    std::weak_ptr<ResourceManager> Resource;  // the package it belongs to
    std::string name_;
    int32_t width_ = 0, height_ = 0;                  // of the texture
    int32_t standardWidth_ = 0, standardHeight_ = 0;  // size it is drawn at; 0: the texture's
    int32_t alphaType_ = ALPHATYPE_UNKNOWN;
    int32_t renderQueue_ = 0;
    int32_t checkCount_ = 0;  // the frame that drew it last
    int32_t imageAtlasId_ = -1;
    AtlasRegion* atlasRegion_ = nullptr;           // its place in an atlas, which owns it
    std::shared_ptr<const ImageLayout> optimize_;  // null: an ordinary picture
    std::vector<TextRenderTask> textRenderTasks_;
    std::vector<BalloonRenderTask> balloonRenderTasks_;
    std::vector<TouchTask> touchTasks_;
    bool IsRenderBalloon = true;
    bool useBin_ = false;  // keeps the bytes of its file
    bool lockExpiration_ = false;
    std::vector<uint8_t> src_;
    std::vector<uint8_t> optSrc_;

private:
    friend class ImageAtlas;
    Image();
    static std::shared_ptr<Image> Make();

    uint64_t id_;
    std::shared_ptr<Texture> image_;
    std::string file_;
    std::string paletteFile_;
    int32_t rsId_ = -1, rcId_ = -1;
    Format requestFormat_ = Format::Default;
    Filter requestFilter_ = Filter::Point;
    int32_t localSourceImageValidateFrames_ = -1;
    uint32_t transparentColor_ = 0;
    int32_t alpha_ = 255;
    bool isDisposed_ = false;
    bool isCreateImage_ = false;
    bool isForceExpiration_ = false;
};

}  // namespace library
