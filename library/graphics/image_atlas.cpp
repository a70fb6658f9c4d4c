/*
 * Packs pictures into one large texture and moves their pixels in and out. Pack looks for a
 * picture's place by hint first, then in a closely fitting freed space or along the skyline of
 * heightMap_, and last in a looser space. Place copies the pixels and releases the picture's own
 * texture, so AtlasToImage has to read them back before RemoveAtlas clears the place. bspMap_
 * holds raw pointers to the regions, spaces and hints around each cell, and IsFree must not meet
 * one that has died. Compaction does the packing afresh.
 */
#include "library/graphics/image_atlas.h"

#include <algorithm>
#include <limits>
#include <new>

#include "engine/system/main_thread.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/types/errors.h"

namespace library {

namespace {

constexpr std::size_t NO_SPACE = std::numeric_limits<std::size_t>::max();
constexpr int32_t GOOD_COST = 5000;  // hardly anything of the space is left over

// The size is part of the key, so a picture whose size has changed does not get its old place.
std::string HintKey(const std::string& name, int32_t width, int32_t height) {
    return name + "," + std::to_string(width) + "," + std::to_string(height);
}

// Edges are inclusive, so rectangles that merely touch do not overlap: one at 0 with width 10 ends
// at 9, and a neighbour at 10 is clear of it.
bool Overlap(int32_t x1, int32_t y1, int32_t w1, int32_t h1, const AtlasRegion& other) {
    return other.X + other.Width - 1 >= x1 && other.Y + other.Height - 1 >= y1 && x1 + w1 - 1 >= other.X &&
           y1 + h1 - 1 >= other.Y;
}

// Rows weigh more than columns.
void SortHeightMap(std::vector<ImageAtlas::HeightPoint>& points) {
    // One row counts as 100 columns. (250, 0) comes after (100, 1), since -100 + 150 is above 0.
    std::sort(points.begin(), points.end(), [](const auto& a, const auto& b) {
        const int32_t difference = (a.Y - b.Y) * 100 + a.X - b.X;
        return difference != 0 ? difference < 0 : a.X < b.X;
    });
}

// Height dominates: 10 x 50 gives 5010 and 200 x 40 only 4200.
int32_t SizeKey(int32_t width, int32_t height) { return width + height * 100; }

}  // namespace

// heightMap_ has one point for each pixel column, bspMap_ one list for each cell, row by row.
// Without `picture` imgAtlas_ stays null and has to be set before pixels are placed.
ImageAtlas::ImageAtlas(int32_t id, int32_t width, int32_t height, Image::Format format, Image::Filter filter,
                       bool picture)
    : id_(id),
      width_(std::max(Image::GetPowerOf2Value(width), BSP_WIDTH)),
      height_(std::max(Image::GetPowerOf2Value(height), BSP_HEIGHT)),
      heightMap_(static_cast<std::size_t>(width_)),
      bspMap_(static_cast<std::size_t>(width_ / BSP_WIDTH) * static_cast<std::size_t>(height_ / BSP_HEIGHT)) {
    ResetHeightMap();
    if (!picture) return;
    imgAtlas_ = Image::Create(
        std::make_shared<Texture>(width_, height_, Image::ToPixelFormat(format), Image::ToTextureFilter(filter)));
    imgAtlas_->SetName("ImageAtlas" + std::to_string(id));
}

ImageAtlas::~ImageAtlas() {
    hintRegions_.clear();
    // Needs the atlas texture, hence before Dispose. In the other cases the pictures are merely
    // detached below, so that none keeps a pointer to a region that dies here.
    if (type_ == Types::Create && !engine::MainThread::IsClosed()) AtlasToImages();
    for (const auto& region : regions_) Detach(*region);
    if (imgAtlas_) imgAtlas_->Dispose();
}

// --- Placing ----------------------------------------------------------------------------------------------

AtlasRegion& ImageAtlas::ImageToAtlas(Image& image) {
    if (image.atlasRegion_ && image.atlasRegion_->Atlas == this) return *image.atlasRegion_;
    AtlasRegion& region = Pack(image);
    if (region.Valid) Apply();
    return region;
}

// The size is taken now, so the picture must already have its real one; a file measures 240 x 240
// until its texture is made. The region stays in regions_ even if no place is found, and
// Compaction can try it again.
AtlasRegion& ImageAtlas::Pack(Image& image) {
    regions_.push_back(std::make_unique<AtlasRegion>());
    AtlasRegion& region = *regions_.back();
    region.Atlas = this;
    region.Image = &image;
    region.Width = image.width_;
    region.Height = image.height_;
    region.AlphaType = image.GetAlphaType();
    image.atlasRegion_ = &region;
    Pack(region);
    return region;
}

// A space that costs less than GOOD_COST is taken at once; otherwise the skyline goes first and
// the space is the fallback. A space 2 wider and 2 higher costs 4004 and is taken, one 1 wider and
// 5 higher costs 5005 and has to wait. A hit by hint returns before change_ is set, so it alone
// asks for no Compaction.
void ImageAtlas::Pack(AtlasRegion& region) {
    if (PackByHint(region)) return;
    region.Valid = false;
    int32_t cost = 0;
    const std::size_t space = FindSpace(region, cost);
    if (cost >= GOOD_COST && PackBySkyline(region)) {
        Place(region);
    } else if (space != NO_SPACE) {
        PackIntoSpace(region, space);
        Place(region);
    } else {
        LeaveOut(region);
    }
    change_ = true;
}

bool ImageAtlas::PackByHint(AtlasRegion& region) {
    if (hintRegions_.empty()) return false;
    const auto found = hintRegions_.find(HintKey(region.Image->GetFullName(), region.Width, region.Height));
    if (found == hintRegions_.end()) return false;
    region.Hint = true;
    region.X = found->second->X;
    region.Y = found->second->Y;
    // X of -1 records that the picture was left out. That also counts as an answer, so Pack looks
    // no further.
    if (region.X == -1) {
        LeaveOut(region);
    } else {
        Place(region);
    }
    return true;
}

// The best space, whose `cost` is how much it is too large. The product wraps around; atlases made
// before rely on where that puts pictures.
std::size_t ImageAtlas::FindSpace(const AtlasRegion& region, int32_t& cost) const {
    std::size_t best = NO_SPACE;
    cost = std::numeric_limits<int32_t>::max();
    for (std::size_t i = 0; i < spaces_.size(); ++i) {
        const AtlasRegion& space = *spaces_[i];
        if (space.Width < region.Width || space.Height < region.Height) continue;
        // Unsigned, because signed overflow would be undefined. A space 2000 wider and 1100 higher
        // gives 2,202,200,000, which turns into a negative cost and beats the close fits. A space
        // that matches in one side costs 0.
        const auto product = static_cast<uint32_t>(space.Width - region.Width) *
                             static_cast<uint32_t>(space.Height - region.Height) * 1001u;
        if (static_cast<int32_t>(product) < cost) {
            cost = static_cast<int32_t>(product);
            best = i;
        }
    }
    return best;
}

// Takes the first point, in sorted order, where the region lies inside the atlas and keeps its
// distance from the others. Nothing is changed when there is none.
bool ImageAtlas::PackBySkyline(AtlasRegion& region) {
    const auto fits = [&](const HeightPoint& point) {
        return point.X + region.Width - 1 < GetWidth() && point.Y + region.Height - 1 < GetHeight() &&
               IsFree(point.X, point.Y, region);
    };
    const auto found = std::find_if(heightMap_.begin(), heightMap_.end(), fits);
    if (found == heightMap_.end()) return false;
    region.X = found->X;
    region.Y = found->Y;
    for (HeightPoint& point : heightMap_) {
        // The columns below the picture now begin under its lower edge plus the margin. The
        // distance to the sides is left to IsFree.
        if (point.X >= region.X && point.X < region.X + region.Width) point.Y = region.Y + region.Height + MARGIN;
    }
    // The next search takes the first fit, so the order has to be restored here.
    SortHeightMap(heightMap_);
    return true;
}

bool ImageAtlas::IsFree(int32_t x, int32_t y, const AtlasRegion& region) const {
    const CellRange cells = GetBspRect(x, y, region.Width, region.Height);
    for (int32_t row = cells.top; row <= cells.bottom; ++row) {
        for (int32_t column = cells.left; column <= cells.right; ++column) {
            for (const AtlasRegion* other : bspMap_[static_cast<std::size_t>(row * (width_ / BSP_WIDTH) + column)]) {
                // Freed spaces are registered as valid, so the skyline keeps out of them. A hint
                // blocks its place even while its picture is absent.
                if ((other->Valid || other->Hint) &&
                    Overlap(x - MARGIN, y - MARGIN, region.Width + 2 * MARGIN, region.Height + 2 * MARGIN, *other)) {
                    return false;
                }
            }
        }
    }
    return true;
}

// The whole space is used up, even by a smaller picture; the rest is not offered again until the
// atlas is packed anew. The cells must forget the space before erase destroys it.
void ImageAtlas::PackIntoSpace(AtlasRegion& region, std::size_t space) {
    region.X = spaces_[space]->X;
    region.Y = spaces_[space]->Y;
    UnregistBSP(*spaces_[space]);
    spaces_.erase(spaces_.begin() + static_cast<std::ptrdiff_t>(space));
}

// The picture moves into its place.
void ImageAtlas::Place(AtlasRegion& region) {
    Image& image = *region.Image;
    // Compaction has already put the pixels into the region; otherwise they come from the
    // picture's own texture, which must be read before Release below.
    if (region.Pixels.empty() && image.image_) {
        region.Pixels = image.image_->GetPixels({0, 0, region.Width, region.Height});
    }
    const TextureArea area{region.X, region.Y, region.Width, region.Height};
    if (!region.Pixels.empty()) imgAtlas_->image_->SetPixels(area, region.Pixels);
    // Assigning a new vector frees the memory, which clear() would keep.
    region.Pixels = std::vector<uint32_t>();
    region.Valid = true;
    image.Release();
    if (!region.Hint) RegistBSP(region);  // a hint's place is known already
}

void ImageAtlas::LeaveOut(AtlasRegion& region) {
    region.Valid = false;
    // Holds during Compaction for a picture whose only copy was in the atlas. A newcomer that
    // finds no place still has its own texture and keeps it.
    if (!region.Pixels.empty() && !region.Image->image_) GiveTexture(*region.Image, region);
    region.Pixels = std::vector<uint32_t>();
}

// The texture is ARGB32 with point filter, whatever the atlas or the picture had before.
void ImageAtlas::GiveTexture(Image& image, const AtlasRegion& region) {
    auto texture = std::make_shared<Texture>(region.Width, region.Height, engine::PixelFormat::Argb32,
                                             engine::TextureFilter::Point);
    texture->SetPixels({0, 0, region.Width, region.Height}, region.Pixels);
    image.SetTexture(std::move(texture));
}

// --- Leaving ----------------------------------------------------------------------------------------------

void ImageAtlas::Detach(AtlasRegion& region) {
    if (region.Image) region.Image->atlasRegion_ = nullptr;
}

void ImageAtlas::AtlasToImage(Image& image) {
    AtlasRegion* region = image.atlasRegion_;
    if (!region || region->Atlas != this) return;
    if (region->Valid && !image.image_ && !image.isDisposed_) {
        region->Pixels = imgAtlas_->image_->GetPixels({region->X, region->Y, region->Width, region->Height});
        GiveTexture(image, *region);
        // With a source it can be made again and may expire; without one, this texture is the only
        // copy.
        if (!image.source_.IsEmpty()) image.JoinExpirationList();
    }
    RemoveAtlas(image);
}

// Ends only because AtlasToImage removes the region it is given, which requires each picture to
// point back to its region.
void ImageAtlas::AtlasToImages() {
    while (!regions_.empty()) AtlasToImage(*regions_.back()->Image);
}

// Gives no pixels back; AtlasToImage does that beforehand. The freed place becomes a space of the
// same size for later pictures.
void ImageAtlas::RemoveAtlas(Image& image) {
    AtlasRegion* region = image.atlasRegion_;
    if (!region || region->Atlas != this) return;
    UnregistBSP(*region);
    // A hint's place is kept for the picture, which may come back.
    if (region->Valid && !region->Hint) {
        spaces_.push_back(std::make_unique<AtlasRegion>());
        AtlasRegion& space = *spaces_.back();
        space.X = region->X;
        space.Y = region->Y;
        space.Width = region->Width;
        space.Height = region->Height;
        space.Valid = true;
        RegistBSP(space);
        // A smaller picture may move in here, and the old pixels would remain around it.
        imgAtlas_->image_->Fill({space.X, space.Y, space.Width, space.Height}, 0);
        Apply();
    }
    change_ = true;
    Detach(*region);
    image.imageAtlasId_ = -1;
    // Comes last, as it destroys the region that the lines above still read.
    std::erase_if(regions_, [&](const auto& other) { return other.get() == region; });
}

void ImageAtlas::ResetHeightMap() {
    for (std::size_t i = 0; i < heightMap_.size(); ++i) heightMap_[i] = {static_cast<int32_t>(i), 0};
    std::copy_n(hintHeightMap_.begin(), std::min(hintHeightMap_.size(), heightMap_.size()), heightMap_.begin());
}

// Drops the regions without handing pixels back. The pictures keep their imageAtlasId_, unlike
// after RemoveAtlas.
void ImageAtlas::Reset() {
    for (const auto& region : regions_) Detach(*region);
    regions_.clear();
    spaces_.clear();
    for (auto& cell : bspMap_) cell.clear();
    for (const auto& [key, region] : hintRegions_) {
        if (region->X != -1) RegistBSP(*region);
    }
    ResetHeightMap();
    change_ = false;
}

// Opens starting points the skyline lacks. With columns 0 to 99 at 40 and the others at 60, a
// picture as wide as the atlas collides at (0, 40) and sticks out at (100, 60); once all are
// raised, (0, 60) is tried.
void ImageAtlas::RaiseHeightMap() {
    int32_t highest = 0;
    for (const HeightPoint& point : heightMap_) highest = std::max(highest, point.Y);
    for (std::size_t i = 0; i < heightMap_.size(); ++i) heightMap_[i] = {static_cast<int32_t>(i), highest};
}

void ImageAtlas::Compaction() {
    // One that was made before also has the pictures of packages that are not loaded now.
    if (!change_ || type_ == Types::Load) return;
    std::vector<AtlasRegion*> order;
    // All pixels are read before anything is changed. If memory runs out, the atlas is still
    // intact, and change_ stays set for another attempt.
    try {
        for (const auto& region : regions_) {
            order.push_back(region.get());
            if (region->Valid) {
                region->Pixels = imgAtlas_->image_->GetPixels({region->X, region->Y, region->Width, region->Height});
            } else if (const std::shared_ptr<Texture>& own = region->Image->image_) {
                region->Pixels = own->GetPixels({0, 0, region->Width, region->Height});
            }
        }
    } catch (const std::bad_alloc&) {
        for (AtlasRegion* region : order) region->Pixels = std::vector<uint32_t>();
        Log::Info("ImageAtlas.Compaction : OutOfMemory");
        return;
    }
    for (AtlasRegion* region : order) region->Valid = false;
    std::stable_sort(order.begin(), order.end(), [](const AtlasRegion* a, const AtlasRegion* b) {
        return SizeKey(a->Width, a->Height) > SizeKey(b->Width, b->Height);
    });

    spaces_.clear();
    for (auto& cell : bspMap_) cell.clear();
    for (const auto& [key, region] : hintRegions_) {
        if (region->X != -1) RegistBSP(*region);
    }
    // Starts at 0 and not from hintHeightMap_, so that room beside the hints can be used; their
    // entries in the cells keep pictures off them.
    for (std::size_t i = 0; i < heightMap_.size(); ++i) heightMap_[i] = {static_cast<int32_t>(i), 0};
    imgAtlas_->image_->Fill({0, 0, width_, height_}, 0);

    // Skips what is already placed, so the second call only retries the rest. Those were given
    // textures of their own by LeaveOut, and Place reads the pixels from there.
    const auto pack_left = [&] {
        bool all = true;
        for (AtlasRegion* region : order) {
            if (region->Valid) continue;
            Pack(*region);
            all = all && region->Valid;
        }
        return all;
    };
    if (!pack_left()) {
        RaiseHeightMap();
        pack_left();
    }
    // Pack has set it again for what it placed or left out.
    change_ = false;
    Apply();
}

// --- Cells ------------------------------------------------------------------------------------------------

ImageAtlas::CellRange ImageAtlas::GetBspRect(int32_t x, int32_t y, int32_t width, int32_t height) const {
    // The range is inclusive, reaches past the rectangle and is cut off at the atlas edge. With
    // cells 32 wide, x = 64 and width 10 give columns 63 / 32 = 1 to 106 / 32 = 3, though the
    // picture lies in column 2.
    const int32_t last_column = width_ / BSP_WIDTH - 1, last_row = height_ / BSP_HEIGHT - 1;
    return {std::max((x - 1) / BSP_WIDTH, 0), std::max((y - 1) / BSP_HEIGHT, 0),
            std::min((x + width + BSP_WIDTH) / BSP_WIDTH, last_column),
            std::min((y + height + BSP_HEIGHT) / BSP_HEIGHT, last_row)};
}

template <class Action>
void ImageAtlas::ForEachCell(const AtlasRegion& region, Action action) {
    const CellRange cells = GetBspRect(region.X, region.Y, region.Width, region.Height);
    for (int32_t row = cells.top; row <= cells.bottom; ++row) {
        for (int32_t column = cells.left; column <= cells.right; ++column) {
            action(bspMap_[static_cast<std::size_t>(row * (width_ / BSP_WIDTH) + column)]);
        }
    }
}

void ImageAtlas::RegistBSP(AtlasRegion& region) {
    ForEachCell(region, [&](auto& cell) { cell.push_back(&region); });
}

// Finds the cells from the region's position and size, so these must not change between RegistBSP
// and this call.
void ImageAtlas::UnregistBSP(AtlasRegion& region) {
    ForEachCell(region, [&](auto& cell) { std::erase(cell, &region); });
}

// While the manager holds its lock, or without a texture, reservedApply_ stays true as a note that
// an Apply is still due.
void ImageAtlas::Apply() {
    reservedApply_ = true;
    if (ImageAtlasManager::GetInstance().IsLockApply() || !imgAtlas_ || !imgAtlas_->image_) return;
    imgAtlas_->image_->Apply();
    reservedApply_ = false;
}

// totalImages includes the pictures left out, atlasImages only those placed. Widening to 64 bits
// comes before each product, so large areas cannot overflow.
ImageAtlas::Info ImageAtlas::GetAtlasInfo() const {
    Info info;
    info.totalPixels = int64_t{width_} * height_;
    info.totalImages = static_cast<int32_t>(regions_.size());
    for (const auto& space : spaces_) info.fragmentPixels += int64_t{space->Width} * space->Height;
    for (const auto& region : regions_) {
        if (!region->Valid) continue;
        info.usedPixels += int64_t{region->Width} * region->Height;
        ++info.atlasImages;
    }
    return info;
}

// Tallest first, as in Compaction. Null entries and pictures without an atlas get 0 and end up
// last, in their old order.
void ImageAtlas::SortForAtlas(std::vector<Image*>& images) {
    const auto key = [](const Image* image) {
        return image && image->imageAtlasId_ != -1 ? SizeKey(image->width_, image->height_) : 0;
    };
    std::stable_sort(images.begin(), images.end(), [&](const Image* a, const Image* b) { return key(a) > key(b); });
}

}  // namespace library
