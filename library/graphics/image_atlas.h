// Packs pictures at run time into one large texture. A picture in an atlas gives up its own texture;
// drawing it and reading its pixels go to its place in the atlas.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "library/graphics/image.h"

namespace library {

class ImageAtlas;

class AtlasRegion {
public:
    ImageAtlas* Atlas = nullptr;  // null for a free space
    library::Image* Image = nullptr;
    int32_t X = 0, Y = 0, Width = 0, Height = 0;
    bool Valid = false;  // it holds pixels
    bool Hint = false;   // its place came from the hint
    int32_t AlphaType = 0;

    bool IsValid() const { return Valid; }

private:
    friend class ImageAtlas;
    std::vector<uint32_t> Pixels;  // while the picture moves
};

struct AtlasInfo {
    int64_t totalPixels = 0, usedPixels = 0, fragmentPixels = 0;
    int32_t totalImages = 0, atlasImages = 0;
};

class ImageAtlas {
public:
    enum class Types : uint8_t { Create, Load };  // packed at run time, or made before and loaded
    static constexpr int32_t BSP_WIDTH = 32, BSP_HEIGHT = 32;
    static constexpr int32_t MARGIN = 1;  // free border around every picture

    struct HeightPoint {
        int32_t X = 0, Y = 0;
        constexpr bool operator==(const HeightPoint&) const = default;
    };
    struct CellRange {
        int32_t left = 0, top = 0, right = 0, bottom = 0;  // the last ones belong to it
        constexpr bool operator==(const CellRange&) const = default;
    };

    static std::unique_ptr<ImageAtlas> CreateImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format,
                                                        Image::Filter filter, bool makePicture = true);
    ~ImageAtlas();

    int32_t GetId() const { return id_; }
    Types GetType() const { return type_; }
    const std::shared_ptr<Image>& GetImage() const { return imgAtlas_; }

    AtlasRegion* ImageToAtlas(Image& image);
    void AtlasToImage(Image& image);  // with a texture of its own again
    void AtlasToImages();
    void RemoveAtlas(Image& image);
    void Reset();
    void Dispose();
    void Compaction();
    void Apply();
    void RaiseHeightMap();

    std::string GetHint() const;
    void SetHint(const std::string& data, std::span<const std::string> excludeFiles = {});
    void Load(std::shared_ptr<Image> image, const std::string& hint, std::span<const std::string> excludeFiles);
    std::shared_ptr<Image> LoadImageFromAtlas(const std::string& file, std::span<const uint8_t> data);

    std::vector<uint8_t> GetPng(bool trim = false);
    AtlasInfo GetAtlasInfo() const;
    CellRange GetBspRect(int32_t x, int32_t y, int32_t width, int32_t height) const;
    const std::vector<HeightPoint>& GetHeightMap() const { return heightMap_; }

    static void SortForAtlas(std::vector<Image*>& images);  // large ones first

private:
    ImageAtlas() = default;

    int32_t id_ = 0;
    Types type_ = Types::Create;
    std::shared_ptr<Image> imgAtlas_;
    std::vector<HeightPoint> heightMap_;
};

// The atlases by their numbers.
class ImageAtlasManager {
public:
    static ImageAtlasManager& GetInstance();

    void SetEnable(bool enable) { enable_ = enable; }
    bool IsEnable() const { return enable_; }
    bool IsLoadAtlas() const { return loadAtlas_; }  // an atlas that was made before has been loaded
    int32_t GetAtlasCount() const;
    ImageAtlas* GetAtlas(int32_t id) const;

    void CreateImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter);
    void CheckAtlas(int32_t id, int32_t size);
    Image::Result ImageToAtlas(int32_t id, Image& image);
    // Packs many; what does not fit goes into the next atlases, `max` at most.
    void ImageToAtlas(int32_t id, int32_t max, int32_t size, const ImageList& images,
                      const std::optional<std::string>& hint);
    void AtlasToImage(Image& image);
    void RemoveAtlas(Image& image);
    void Compaction(int32_t id);  // −1: all
    void LoadImageAtlas(int32_t id, std::shared_ptr<Image> image, const std::string& hint,
                        std::span<const std::string> excludeFiles = {});
    std::shared_ptr<Image> LoadImageFromAtlas(const std::string& file, std::span<const uint8_t> data);
    void SavePng();  // all, into the folder "atlas" of the writable storage
    void SavePng(int32_t id);
    void Dispose();
    void Dispose(int32_t id);

private:
    std::vector<std::unique_ptr<ImageAtlas>> imageAtlas_;
    bool enable_ = true;
    bool loadAtlas_ = false;
    bool isAtlasLoading_ = false;
    bool lockApply_ = false;
};

}  // namespace library
