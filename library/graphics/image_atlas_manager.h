// The atlases by their numbers. Workers may call everything that makes or fills one; they wait.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/graphics/image.h"

namespace library {

class ImageAtlas;

class ImageAtlasManager {
public:
    static ImageAtlasManager& GetInstance();

    void SetEnable(bool enable) { enable_ = enable; }
    bool IsEnable() const { return enable_; }
    bool IsLoadAtlas() const { return loadAtlas_; }  // an atlas that was made before has been loaded
    bool IsLockApply() const { return lockApply_; }
    int32_t GetAtlasCount() const { return static_cast<int32_t>(imageAtlas_.size()); }
    ImageAtlas* GetAtlas(int32_t id) const;  // null when there is none

    void CreateImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter);
    void CheckAtlas(int32_t id, int32_t size);  // makes it when it is missing or has another size
    Image::Result ImageToAtlas(int32_t id, Image& image);
    // Packs many; what does not fit goes into the next ones, up to `max` atlases in all.
    void ImageToAtlas(int32_t id, int32_t max, int32_t size, const ImageList& images,
                      const std::optional<std::string>& hint = {});
    void AtlasToImage(Image& image);
    void RemoveAtlas(Image& image);
    void Compaction(int32_t id);  // −1: all

    void LoadImageAtlas(int32_t id, std::shared_ptr<Image> image, const std::string& hint,
                        std::span<const std::string> excludeFiles = {});
    std::shared_ptr<Image> LoadImageFromAtlas(const std::string& file, std::span<const uint8_t> data);

    // Pictures and hints into the folder "atlas" of what the program writes.
    void SavePng();
    void SavePng(int32_t id);

    void Dispose();
    void Dispose(int32_t id);

private:
    ImageAtlasManager() = default;
    void ApplyAll();

    std::vector<std::unique_ptr<ImageAtlas>> imageAtlas_;
    bool enable_ = true;
    bool loadAtlas_ = false;
    bool isAtlasLoading_ = false;
    bool lockApply_ = false;
};

}  // namespace library
