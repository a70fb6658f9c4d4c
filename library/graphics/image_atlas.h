// Packs pictures at run time into one large texture. A picture in an atlas gives up its own texture;
// drawing it and reading its pixels go to its place in the atlas. Main thread only.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "library/graphics/image.h"

namespace library {

class ImageAtlas;

class AtlasRegion {
public:
    ImageAtlas* Atlas = nullptr;
    library::Image* Image = nullptr;  // null for a free space and for a place that a hint keeps
    int32_t X = 0, Y = 0, Width = 0, Height = 0;
    int32_t AlphaType = 0;
    bool Valid = false;  // it holds pixels
    bool Hint = false;   // its place came from the hint

    std::vector<uint32_t> Pixels;  // while the picture moves
};

class ImageAtlas {
public:
    enum class Types : uint8_t { Create, Load };               // packed at run time, or made before and loaded
    static constexpr int32_t BSP_WIDTH = 32, BSP_HEIGHT = 32;  // cells that know what lies in them
    static constexpr int32_t MARGIN = 1;                       // free border around every picture

    // The first free row of a column. Places are tried in the order of these points.
    struct HeightPoint {
        int32_t X = 0, Y = 0;
        constexpr bool operator==(const HeightPoint&) const = default;
    };
    struct CellRange {
        int32_t left = 0, top = 0, right = 0, bottom = 0;  // with the last ones
        constexpr bool operator==(const CellRange&) const = default;
    };
    struct Info {
        int64_t totalPixels = 0, usedPixels = 0, fragmentPixels = 0;
        int32_t totalImages = 0, atlasImages = 0;
    };

    // The sides become powers of two. Without a picture of its own it waits for Load.
    ImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter, bool picture);
    ~ImageAtlas();
    ImageAtlas(const ImageAtlas&) = delete;
    ImageAtlas& operator=(const ImageAtlas&) = delete;

    int32_t GetId() const { return id_; }
    Types GetType() const { return type_; }
    const std::shared_ptr<Image>& GetImage() const { return imgAtlas_; }
    int32_t GetWidth() const { return imgAtlas_ ? imgAtlas_->GetWidth() : width_; }
    int32_t GetHeight() const { return imgAtlas_ ? imgAtlas_->GetHeight() : height_; }
    bool IsEmpty() const { return regions_.empty(); }

    AtlasRegion& ImageToAtlas(Image& image);  // not valid when there was no place
    void AtlasToImage(Image& image);          // gives it a texture of its own again
    void AtlasToImages();
    void RemoveAtlas(Image& image);  // its pixels are gone
    void Reset();
    void Compaction();      // packs all pictures anew
    void Apply();           // sends the changes to the GPU, or lets the manager do so at the end of a batch
    void RaiseHeightMap();  // what follows is placed below everything

    // Where each picture lies, as text; given to another atlas, it puts them at the same places.
    std::string GetHint() const;
    void SetHint(const std::string& data, std::span<const std::string> excludeFiles = {});
    void Load(std::shared_ptr<Image> image, const std::string& hint, std::span<const std::string> excludeFiles);
    // Null when it does not have this file; `data` tells the size.
    std::shared_ptr<Image> LoadImageFromAtlas(const std::string& file, std::span<const uint8_t> data);

    std::vector<uint8_t> GetPng(bool trim = false);
    void SavePng();  // see ImageAtlasManager::SavePng
    Info GetAtlasInfo() const;
    CellRange GetBspRect(int32_t x, int32_t y, int32_t width, int32_t height) const;

    static void SortForAtlas(std::vector<Image*>& images);  // large ones first

private:
    friend class ImageAtlasManager;

    AtlasRegion& Pack(Image& image);
    void Pack(AtlasRegion& region);
    bool PackByHint(AtlasRegion& region);
    bool PackBySkyline(AtlasRegion& region);
    std::size_t FindSpace(const AtlasRegion& region, int32_t& cost) const;
    void PackIntoSpace(AtlasRegion& region, std::size_t space);
    void Place(AtlasRegion& region);
    void LeaveOut(AtlasRegion& region);
    void GiveTexture(Image& image, const AtlasRegion& region);  // of its own, with the region's pixels
    bool IsFree(int32_t x, int32_t y, const AtlasRegion& region) const;
    void Detach(AtlasRegion& region);
    void RegistBSP(AtlasRegion& region);
    void UnregistBSP(AtlasRegion& region);
    void ResetHeightMap();
    template <class Action>
    void ForEachCell(const AtlasRegion& region, Action action);

    int32_t id_;
    Types type_ = Types::Create;
    int32_t width_, height_;
    std::shared_ptr<Image> imgAtlas_;
    std::vector<std::unique_ptr<AtlasRegion>> regions_;  // of every picture that asked for this atlas
    std::vector<std::unique_ptr<AtlasRegion>> spaces_;   // left by pictures that went
    std::unordered_map<std::string, std::unique_ptr<AtlasRegion>> hintRegions_;  // by name, width and height
    std::vector<HeightPoint> heightMap_;
    std::vector<HeightPoint> hintHeightMap_;
    std::vector<std::vector<AtlasRegion*>> bspMap_;  // row by row
    bool change_ = false;                            // since it was packed
    bool reservedApply_ = false;                     // the GPU lacks changes
};

}  // namespace library
