// A picture. Its texture is made when it is first drawn and can be given up while nobody draws it:
// what it was made of is kept (the bytes of its file, or the file's name), so that it comes back.
//
// Whatever touches the texture happens on the main thread; a worker that calls it waits.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/graphics/font.h"
#include "library/graphics/image_layout.h"
#include "library/graphics/texture.h"

namespace library {

class AtlasRegion;
class Balloon;
class Graphics;
class Image;
class InputStream;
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
    library::Font Font;
};
struct BalloonRenderTask {
    std::shared_ptr<library::Balloon> Balloon;  // a copy of the one that was drawn
    float X = 0, Y = 0;
    std::weak_ptr<library::Offscreen> Offscreen;
};
struct TouchTask {
    TouchTask(const std::shared_ptr<SurfaceBase>& surface, std::shared_ptr<TouchComponent> component);
    std::weak_ptr<SurfaceBase> Surface;
    std::shared_ptr<TouchComponent> Component;  // in pixels of the picture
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

    // --- Making. Pictures are made on any thread and always die on the main thread. ---------------------

    static std::shared_ptr<Image> Create();  // empty
    static std::shared_ptr<Image> Create(std::shared_ptr<Texture> texture);

    // These make the texture when they are first drawn, always in the default format and filter.
    static std::shared_ptr<Image> Create(std::vector<uint8_t> src);
    // A file of the packaged data; it measures 240 x 240 until its texture is made.
    static std::shared_ptr<Image> Create(std::string file, std::string paletteFile = {});
    // An entry of the archive kept in a record.
    static std::shared_ptr<Image> Create(int32_t rsId, int32_t rcId, std::string file, std::string paletteFile = {});

    // Blank, in RGB24 by default. It cannot be made again: expiry ends it.
    static std::shared_ptr<Image> CreateImage(int32_t width, int32_t height, Format format, Filter filter);
    static std::shared_ptr<Image> CreateImage(std::span<const uint32_t> rgb, int32_t width, int32_t height,
                                              Format format, Filter filter);

    // Decoded at once. Throws a FormatError for data that is no picture. The form that is given the data
    // keeps it, so that the picture can expire and come back.
    static std::shared_ptr<Image> Load(std::span<const uint8_t> data, Format format, Filter filter);
    static std::shared_ptr<Image> Load(std::vector<uint8_t>&& data, Format format, Filter filter);
    static std::shared_ptr<Image> Load(InputStream& stream, Format format, Filter filter);  // all that is left
    static std::shared_ptr<Image> Load(const std::string& path, Format format, Filter filter);

    // Empty at first; `method` gives what it becomes, on the main thread, some 10 ms of such work a frame.
    static std::shared_ptr<Image> CreateAsyncImage(std::function<std::shared_ptr<Image>()> method);
    static void RunAsyncImages();  // once a frame

    ~Image();
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;

    uint64_t GetId() const { return id_; }  // unique, never used again: caches key on it
    static ImageList All();                 // every living picture, oldest first

    // --- The texture and its life -----------------------------------------------------------------------

    void Use();       // makes the texture
    void CheckUse();  // the same before a draw: errors are logged
    // Makes the textures in the pauses between frames, ahead of their first draw. What an earlier call has left undone
    // is forgotten. Main thread.
    static void UseInPauses(const ImageList& images);
    void Unuse();    // gives the texture up when it can be made again, or was blank
    void Release();  // gives it up in any case
    void Dispose();
    bool IsDisposed() const { return isDisposed_; }

    // After `validateFrames` painted frames without a draw the texture is given up; a picture that cannot
    // be made again ends. 0: never. −1: as SetSourceImageValidateFrames says.
    void SetExpiration(bool yes, int32_t validateFrames);
    void LockExpiration() { lockExpiration_ = true; }
    static void UnuseExpirationImages();  // after each painted frame
    // Between two tries of a decode that ran out of memory: pictures that this frame has not drawn give up theirs.
    static void CopeOutOfMemory();
    static inline bool copeOutOfMemoryEnable_ = true;

    const std::shared_ptr<Texture>& GetImage() const { return image_; }  // null while there is none
    // Draws into this picture, which shows it once the context ends. Null without texture.
    std::shared_ptr<Graphics> GetGraphics();

    // The bytes of the file and of its option file, to make it of. Empty ones: it cannot be made again.
    void SetSource(std::vector<uint8_t> src, std::vector<uint8_t> optSrc);

    // --- Properties -------------------------------------------------------------------------------------

    void SetName(std::string name) { name_ = std::move(name); }
    const std::string& GetName() const { return name_; }
    std::string GetFullName() const;  // with the package's folder
    std::string ToString() const { return "[" + name_ + "] Image " + std::to_string(id_); }

    int32_t GetWidth() const { return width_; }
    int32_t GetHeight() const { return height_; }
    void SetStandardResolution(int32_t width, int32_t height);
    void SetFilterMode(Filter filter);
    void SetWrapMode(bool repeat);

    static int32_t GetPowerOf2Value(int32_t value);  // the next one at or above
    static engine::PixelFormat ToPixelFormat(Format format);
    static engine::TextureFilter ToTextureFilter(Filter filter);

    int32_t GetAlphaType();  // opaque while nobody can know
    void SetAlphaType(int32_t alphaType) { alphaType_ = alphaType; }
    void SetAlpha(int32_t alpha);  // of all pixels

    Result SetImageAtlasId(int32_t id);  // −1: out of its atlas
    int32_t GetImageAtlasId() const { return imageAtlasId_; }
    AtlasRegion* GetValidRegion() const;  // null while the picture has its own texture

    void AddTextRenderTask(TextRenderTask task) { textRenderTasks_.push_back(std::move(task)); }
    void AddBalloonRenderTask(BalloonRenderTask task) { balloonRenderTasks_.push_back(std::move(task)); }

    void LoadOptimize(std::span<const uint8_t> data);
    std::shared_ptr<Image> GetReferencedImage(const CutOut& cutOut);  // null when it is missing

    // --- Pixels. (0, 0) is the upper left one; colours are 0xAARRGGBB. Reading a picture in an atlas reads
    // there, writing needs a texture of its own. ----------------------------------------------------------

    uint32_t GetARGBPixel(int32_t x, int32_t y);  // white without texture
    // Row by row; empty without texture.
    std::vector<uint32_t> GetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height);
    void SetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels);
    void SetRGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels);
    void Clear(uint32_t argb) { Clear(0, 0, width_, height_, argb); }
    void Clear(int32_t x, int32_t y, int32_t width, int32_t height, uint32_t argb);

    // Throws a StateError for a picture in an atlas.
    void Resize(float scaleRatio);  // percent
    void Resize(int32_t width, int32_t height) { Resize(width, height, 0, 0, width_, height_); }
    void Resize(int32_t width, int32_t height, int32_t srcX, int32_t srcY, int32_t srcWidth, int32_t srcHeight);
    // A scaled copy, made on all cores.
    static std::shared_ptr<Texture> Resize(Texture& texture, int32_t width, int32_t height, Filter filter);

    // --- Picture files ----------------------------------------------------------------------------------

    static std::string_view GetFileFormat(std::span<const uint8_t> data);      // "gif", "png", "jpg" or ""
    static std::array<int32_t, 2> GetAreaSize(std::span<const uint8_t> data);  // 0, 0 for other files
    static int32_t GetAlphaType(std::span<const uint8_t> data);                // as far as the format tells
    static std::string GetOptionFile(std::string_view file);                   // chara.png,bin: chara.opt

    // The colours of a GIF file, three bytes each.
    struct PaletteInfo {
        int32_t offset = 0, colors = 0;
    };
    static std::optional<PaletteInfo> GetPaletteInfo(std::span<const uint8_t> data);
    static void OverwritePaletteData(std::span<uint8_t> image, std::span<const uint8_t> palette);
    static void OverwritePaletteData(std::span<uint8_t> image, std::span<const uint8_t> palette, int32_t imageOffset,
                                     int32_t paletteOffset, int32_t colors);

    std::weak_ptr<ResourceManager> Resource;  // the package it belongs to
    std::string name_;
    int32_t width_ = 0, height_ = 0;                  // in pixels of the texture
    int32_t standardWidth_ = 0, standardHeight_ = 0;  // size it is drawn at; 0: the texture's
    int32_t renderQueue_ = 0;                         // added to that of what draws it
    int32_t checkCount_ = 0;                          // the frame that drew it last
    int32_t imageAtlasId_ = -1;                       // the atlas it goes to once it has a texture; −1: none
    AtlasRegion* atlasRegion_ = nullptr;              // its place in an atlas, which owns it
    std::shared_ptr<const ImageLayout> optimize_;     // null: an ordinary picture
    std::vector<TextRenderTask> textRenderTasks_;
    std::vector<BalloonRenderTask> balloonRenderTasks_;
    std::vector<TouchTask> touchTasks_;
    bool IsRenderBalloon = true;
    bool useBin_ = false;  // its package keeps the bytes of the file

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static void SetCopeOutOfMemoryEnable(bool enable) { copeOutOfMemoryEnable_ = enable; }
    static void SetSourceImageMaxPixels(int64_t max);
    static void SetSourceImageValidateFrames(int32_t frames);
    static bool IsAlphaFormat(Format format) { return format != Format::RGB24 && format != Format::RGB565; }
    bool HasOptimize() const { return optimize_ != nullptr; }
    uint32_t GetRGBPixelBilinear(float x, float y) { return GetARGBPixelBilinear(x, y) | 0xFF000000; }
    // The pixels with the bottom row first, as a texture has them. What is set so is shown after Apply.
    std::vector<uint32_t> GetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height);
    void SetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels);
    void Apply();
    void EraseColor(uint32_t argb) { Clear(argb); }
    void EraseColor(int32_t r, int32_t g, int32_t b, int32_t a);
    bool IsExpiration() const { return !lockExpiration_; }
    // Above these the pictures drawn longest ago lose their textures; 0: no limit.
    static void SetSourceImageMaxCount(int32_t max);
    int32_t GetAlpha() const { return alpha_; }
    void AddTouchTask(TouchTask task) { touchTasks_.push_back(std::move(task)); }
    uint32_t GetRGBPixel(int32_t x, int32_t y) { return GetARGBPixel(x, y) | 0xFF000000; }
    uint32_t GetARGBPixelBilinear(float x, float y);
    void SetARGBPixel(int32_t x, int32_t y, uint32_t argb) { Clear(x, y, 1, 1, argb); }
    void SetRGBPixel(int32_t x, int32_t y, uint32_t rgb) { Clear(x, y, 1, 1, rgb | 0xFF000000); }
    std::vector<uint32_t> GetRGBPixels(int32_t x, int32_t y, int32_t width, int32_t height);
    // Switched on, pixels of the transparent colour become clear; switched off, all become opaque.
    void SetTransparentEnabled(bool enabled);
    uint32_t GetTransparentColor() const { return transparentColor_; }
    void SetTransparentColor(uint32_t rgb) { transparentColor_ = rgb; }

private:
    friend class ImageAtlas;
    friend class Offscreen;

    struct Source {
        std::vector<uint8_t> bytes, options;
        std::string file, palette_file;
        int32_t rsId = -1, rcId = -1;  // the record of the archive that has the file; −1: the packaged data
        Format format = Format::Default;
        Filter filter = Filter::Default;
        bool failed = false;  // it gave no picture: no second attempt

        bool IsEmpty() const { return (bytes.empty() && file.empty()) || failed; }
        std::optional<std::vector<uint8_t>> Read(const std::string& name) const;
    };

    Image();
    void MakeTexture();
    void FindOptimize();
    void SetTexture(std::shared_ptr<Texture> texture);
    void FillAlpha();
    void NoteAlpha(const TextureArea& area, std::span<const uint32_t> written);
    void TakeFrom(Image& made);
    void End();
    void JoinExpirationList();
    void LeaveExpirationList();
    void Expire();
    static void Evict(const Image& made);

    uint64_t id_;
    std::shared_ptr<Texture> image_;
    Source source_;
    int32_t alphaType_ = ALPHATYPE_UNKNOWN;
    int32_t alpha_ = 255;
    int32_t localSourceImageValidateFrames_ = -1;
    uint32_t transparentColor_ = 0;
    bool lockExpiration_ = false;
    bool isDisposed_ = false;
    bool isCreateImage_ = false;      // made blank: cannot be made again
    bool isForceExpiration_ = false;  // without a source, and yet put under expiry
};

}  // namespace library
