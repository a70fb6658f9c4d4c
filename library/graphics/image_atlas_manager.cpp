/*
 * Keeps the atlases in a list in which the index is the atlas number, and runs the work that
 * makes, fills or ends them on the main thread. While many pictures are packed or an atlas is
 * loaded, lockApply_ is set and changed atlases only note it in reservedApply_; ApplyAll then
 * sends everything at once. A picture finds its way back to its atlas through its own region, so
 * taking it out needs no number.
 */
#include "library/graphics/image_atlas_manager.h"

#include <algorithm>

#include "engine/system/main_thread.h"
#include "library/graphics/image_atlas.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace library {

using engine::MainThread;

// Never freed: pictures leave their atlases whenever they end.
ImageAtlasManager& ImageAtlasManager::GetInstance() {
    // A local static is set up once, even when several threads come here first.
    static ImageAtlasManager* const manager = new ImageAtlasManager;
    return *manager;
}

ImageAtlas* ImageAtlasManager::GetAtlas(int32_t id) const {
    return id >= 0 && id < GetAtlasCount() ? imageAtlas_[static_cast<std::size_t>(id)].get() : nullptr;
}

// An atlas made at run time keeps its texture when size and format are the same: its pictures are
// given back, it is reset and only the filter changes. In other cases it is built anew. A negative
// number throws before any work goes to the main thread.
void ImageAtlasManager::CreateImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format,
                                         Image::Filter filter) {
    if (!enable_) return;
    if (id < 0) throw ArgumentError("atlas " + std::to_string(id));
    MainThread::Call([&] {
        // Numbers may be made in any order: starting with 3 leaves the slots 0 to 2 null, which is
        // why loops over the list test each entry.
        if (id >= GetAtlasCount()) imageAtlas_.resize(static_cast<std::size_t>(id) + 1);
        std::unique_ptr<ImageAtlas>& atlas = imageAtlas_[static_cast<std::size_t>(id)];
        if (atlas && atlas->GetType() == ImageAtlas::Types::Create && atlas->GetImage()) {
            const Texture& texture = *atlas->GetImage()->GetImage();
            if (texture.Width() == width && texture.Height() == height &&
                texture.Format() == Image::ToPixelFormat(format)) {
                atlas->AtlasToImages();
                atlas->Reset();
                atlas->GetImage()->SetFilterMode(filter);
                return;
            }
        }
        atlas.reset();  // gives its pictures back first
        // During a load the atlas gets no texture, since Load brings one.
        atlas = std::make_unique<ImageAtlas>(id, width, height, format, filter, !isAtlasLoading_);
    });
}

// A size below 1 accepts an atlas of any size and makes one of 512x512 when there is none. Any
// other size must fit both sides, or the atlas is replaced and its pictures are given back.
void ImageAtlasManager::CheckAtlas(int32_t id, int32_t size) {
    constexpr int32_t DEFAULT_SIZE = 512;
    const ImageAtlas* atlas = GetAtlas(id);
    if (atlas && (size < 1 || (atlas->GetWidth() == size && atlas->GetHeight() == size))) return;
    const int32_t side = size < 1 ? DEFAULT_SIZE : size;
    CreateImageAtlas(id, side, side, Image::Format::Default, Image::Filter::Default);
}

// Over means that there was no place, so that another atlas may be tried. An exception is logged
// and leaves the result at Failure.
Image::Result ImageAtlasManager::ImageToAtlas(int32_t id, Image& image) {
    Image::Result result = Image::Result::Failure;
    MainThread::Call([&] {
        try {
            if (!GetAtlas(id)) CheckAtlas(id, 0);
            const AtlasRegion& region = Deref(GetAtlas(id)).ImageToAtlas(image);
            // A place kept by a hint counts as success even while it holds no pixels.
            result = region.Valid || region.Hint ? Image::Result::Success : Image::Result::Over;
        } catch (const std::exception& error) { Log::Swallowed("ImageToAtlas", error); }
    });
    return result;
}

// Each atlas gets two tries: first the usual packing, then, after RaiseHeightMap, once more for
// what was left. With id 3 and max 2 the atlases 3 and 4 are used; what fits in neither stays
// unpacked.
void ImageAtlasManager::ImageToAtlas(int32_t id, int32_t max, int32_t size, const ImageList& images,
                                     const std::optional<std::string>& hint) {
    if (!enable_) return;
    lockApply_ = true;
    // Runs on every way out, also on an exception, so the lock cannot stay set.
    const ScopeExit unlock([this] { ApplyAll(); });
    CheckAtlas(id, size);
    if (hint) MainThread::Call([&] { Deref(GetAtlas(id)).SetHint(*hint); });

    std::vector<Image*> left;
    for (const auto& image : images) {
        if (image) left.push_back(image.get());
    }
    ImageAtlas::SortForAtlas(left);
    const auto pack_left = [&](int32_t atlas) {
        // Only Over keeps a picture in the list. One that failed is dropped, not tried in the next
        // atlas.
        std::erase_if(left, [&](Image* image) { return image->SetImageAtlasId(atlas) != Image::Result::Over; });
        return left.empty();
    };
    for (int32_t atlas = id; atlas < id + max; ++atlas) {
        if (atlas != id) CheckAtlas(atlas, size);
        if (pack_left(atlas)) return;
        MainThread::Call([&] { Deref(GetAtlas(atlas)).RaiseHeightMap(); });
        if (pack_left(atlas)) return;
    }
}

void ImageAtlasManager::ApplyAll() {
    // Must come before the calls of Apply, which during a batch would only leave the sending to
    // the manager again.
    lockApply_ = false;
    const auto apply = [this] {
        for (const auto& atlas : imageAtlas_) {
            if (atlas && atlas->reservedApply_) atlas->Apply();
        }
    };
    if (MainThread::IsCurrent()) {
        apply();
    } else {
        MainThread::Post(apply);  // a worker that is being ended must not wait here
    }
}

void ImageAtlasManager::AtlasToImage(Image& image) {
    if (!image.atlasRegion_) return;
    MainThread::Call([&] { image.atlasRegion_->Atlas->AtlasToImage(image); });
}

void ImageAtlasManager::RemoveAtlas(Image& image) {
    if (!image.atlasRegion_) return;
    MainThread::Call([&] { image.atlasRegion_->Atlas->RemoveAtlas(image); });
}

void ImageAtlasManager::Compaction(int32_t id) {
    if (!enable_) return;
    MainThread::Call([&] {
        for (const auto& atlas : imageAtlas_) {
            if (atlas && (id == -1 || atlas->GetId() == id)) atlas->Compaction();
        }
    });
}

// The flags must be set before CheckAtlas, so that a new atlas is built without a texture. Its
// size is a power of two taken from the longer side, which is known only after Use.
void ImageAtlasManager::LoadImageAtlas(int32_t id, std::shared_ptr<Image> image, const std::string& hint,
                                       std::span<const std::string> excludeFiles) {
    if (!enable_) return;
    MainThread::Call([&] {
        image->Use();
        isAtlasLoading_ = lockApply_ = true;
        const ScopeExit unlock([this] {
            isAtlasLoading_ = false;
            ApplyAll();
        });
        CheckAtlas(id, Image::GetPowerOf2Value(std::max(image->GetWidth(), image->GetHeight())));
        try {
            Deref(GetAtlas(id)).Load(image, hint, excludeFiles);
            loadAtlas_ = true;
        } catch (const std::exception&) {
            // Removes an atlas that never got its picture. One that already has a picture stays,
            // and the caller gets the exception in both cases.
            if (!GetAtlas(id)->GetImage()) Dispose(id);
            throw;
        }
    });
}

// Atlases are asked in the order of their numbers, and the first one that has the file wins.
std::shared_ptr<Image> ImageAtlasManager::LoadImageFromAtlas(const std::string& file, std::span<const uint8_t> data) {
    for (const auto& atlas : imageAtlas_) {
        if (!atlas) continue;
        if (std::shared_ptr<Image> image = atlas->LoadImageFromAtlas(file, data)) return image;
    }
    return nullptr;
}

void ImageAtlasManager::SavePng() {
    // Emptied first, so that no files of atlases that are gone remain.
    Storage::Delete(Storage::MEDIA_DATAFOLDER, "atlas/");
    for (const auto& atlas : imageAtlas_) {
        if (atlas && !atlas->IsEmpty()) atlas->SavePng();
    }
}

void ImageAtlasManager::SavePng(int32_t id) {
    // The whole folder is emptied here too, so afterwards it holds the files of this atlas at
    // most.
    Storage::Delete(Storage::MEDIA_DATAFOLDER, "atlas/");
    ImageAtlas* atlas = GetAtlas(id);
    if (atlas && !atlas->IsEmpty()) atlas->SavePng();
}

void ImageAtlasManager::Dispose() {
    MainThread::Call([this] {
        // From the last one to the first. The slots stay as null, so GetAtlasCount does not change
        // and numbers keep their meaning.
        for (std::size_t i = imageAtlas_.size(); i-- > 0;) imageAtlas_[i].reset();
    });
}

void ImageAtlasManager::Dispose(int32_t id) {
    if (!GetAtlas(id)) return;
    MainThread::Call([&] { imageAtlas_[static_cast<std::size_t>(id)].reset(); });
}

}  // namespace library
