// Atlases that are made before: their picture and the text that says where everything lies.
#include <algorithm>
#include <charconv>
#include <map>
#include <set>

#include "library/graphics/image_atlas.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

// Sizes go in as text, so a key only matches when both sides write the number the same way.
// LoadImageFromAtlas uses std::to_string, which gives "a.png,32,16"; a hint that says "032" would
// make another key and would not be found there.
std::string Key(const std::string& name, const std::string& width, const std::string& height) {
    return name + "," + width + "," + height;
}

// The whole text must be one number: "12a", an empty field and a value beyond int32_t all throw,
// which makes SetHint drop the hint. A minus sign is read, as the −1 of an unplaced picture needs.
int32_t ToNumber(std::string_view text) {
    text = Trim(text);
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) throw FormatError("no number: " + std::string(text));
    return number;
}

// The result points into `path` and lives no longer than that text. Both kinds of slash count, so
// "menu/a.png" and "menu\a.png" give "a.png".
std::string_view FileName(std::string_view path) {
    const std::size_t slash = path.find_last_of("/\\");
    return slash == std::string_view::npos ? path : path.substr(slash + 1);
}

}  // namespace

// Writes what SetHint reads, in the same order: the number of height points, one "X,Y" line for
// each, the number of pictures, then "name,X,Y,width,height,alpha type" for each. A change to one
// of the two methods needs the same change in the other.
std::string ImageAtlas::GetHint() const {
    std::string hint = std::to_string(heightMap_.size());
    for (const HeightPoint& point : heightMap_) {
        hint += "\n" + std::to_string(point.X) + "," + std::to_string(point.Y);
    }
    // Nameless pictures are skipped, so regions_.size() may be too large. The lines are gathered
    // apart because their true count has to stand before them.
    int32_t count = 0;
    std::string lines;
    for (const auto& region : regions_) {
        if (region->Image->GetName().empty()) {
            Log::Info("GetHint : 名前が設定されてないイメージがあります");
            continue;
        }
        lines += "\n" + region->Image->GetFullName();
        // A picture that found no place is still written, with −1,−1 as its position;
        // LoadImageFromAtlas takes an X of −1 as not being in the atlas.
        for (const int32_t value : {region->Valid ? region->X : -1, region->Valid ? region->Y : -1, region->Width,
                                    region->Height, region->Image->GetAlphaType()}) {
            lines += "," + std::to_string(value);
        }
        ++count;
    }
    return hint + "\n" + std::to_string(count) + lines;
}

// Replaces the old hint as a whole. Pictures of a run-time atlas get their own textures back
// first, while their places still stand. Bad text does not throw to the caller: it is logged, and
// the atlas goes on without a hint.
void ImageAtlas::SetHint(const std::string& data, std::span<const std::string> excludeFiles) {
    if (type_ == Types::Create) AtlasToImages();
    hintRegions_.clear();
    hintHeightMap_.clear();

    std::set<std::string, std::less<>> excluded;
    for (const std::string& file : excludeFiles) {
        excluded.insert(file);
        // A name without a point also stands for its PNG: "icon" shuts out "icon" and "icon.png".
        if (file.find('.') == std::string::npos) excluded.insert(file + ".png");
    }
    try {
        const std::vector<std::string> lines = SplitAll(data, "\n");
        std::size_t next = 0;
        const int32_t points = ToNumber(At(lines, next++));
        for (int32_t i = 0; i < points; ++i) {
            const std::vector<std::string> fields = SplitAll(At(lines, next++), ",");
            hintHeightMap_.push_back({ToNumber(At(fields, 0)), ToNumber(At(fields, 1))});
        }
        const int32_t regions = ToNumber(At(lines, next++));
        for (int32_t i = 0; i < regions; ++i) {
            const std::vector<std::string> fields = SplitAll(At(lines, next++), ",");
            // Either the full name or the bare file name is enough, so excluding "a.png" also
            // drops "menu/a.png".
            if (excluded.contains(At(fields, 0)) || excluded.contains(FileName(fields[0]))) continue;
            auto region = std::make_unique<AtlasRegion>();
            region->Atlas = this;
            region->X = ToNumber(At(fields, 1));
            region->Y = ToNumber(At(fields, 2));
            region->Width = ToNumber(At(fields, 3));
            region->Height = ToNumber(At(fields, 4));
            // The sixth field may be missing; AlphaType then stays 0.
            if (fields.size() > 5) region->AlphaType = ToNumber(fields[5]);
            region->Hint = true;
            // When a name comes twice with the same size, the later line replaces the earlier one.
            hintRegions_[Key(fields[0], fields[3], fields[4])] = std::move(region);
        }
    } catch (const std::exception& error) {
        Log::Info(error);
        // Entries read before the error are dropped too, so that no half hint is used.
        hintRegions_.clear();
        hintHeightMap_.clear();
    }
    Reset();
}

// The new picture is checked before anything changes, so a failure there leaves the atlas as it
// was. The old pictures must come out before the old texture goes, because their pixels lie in it.
void ImageAtlas::Load(std::shared_ptr<Image> image, const std::string& hint,
                      std::span<const std::string> excludeFiles) {
    image->Use();
    if (!image->GetImage()) throw FormatError("an atlas without a picture");
    if (type_ == Types::Create) AtlasToImages();
    if (imgAtlas_) imgAtlas_->Dispose();
    imgAtlas_ = std::move(image);
    imgAtlas_->SetName("ImageAtlas" + std::to_string(id_));
    imgAtlas_->LockExpiration();
    // Set before SetHint, which would otherwise call AtlasToImages once more, now with the new
    // texture in place.
    type_ = Types::Load;
    SetHint(hint, excludeFiles);
    // Cleared after SetHint, so that ApplyAll at the end of the load passes over this atlas.
    reservedApply_ = false;
}

// Makes a picture without decoding the file: `data` only serves to read the size from its header.
// Name and size must both match, so a file that has since changed its size is not taken from the
// atlas.
std::shared_ptr<Image> ImageAtlas::LoadImageFromAtlas(const std::string& file, std::span<const uint8_t> data) {
    if (type_ != Types::Load || hintRegions_.empty()) return nullptr;
    const auto [width, height] = Image::GetAreaSize(data);
    const auto hint = hintRegions_.find(Key(file, std::to_string(width), std::to_string(height)));
    if (hint == hintRegions_.end() || hint->second->X == -1) return nullptr;

    std::shared_ptr<Image> image = Image::Create();
    image->SetName(file);
    image->SetAlphaType(hint->second->AlphaType);
    image->width_ = width;
    image->height_ = height;
    // The hint's region is copied, not moved, so the same file can be asked for again and several
    // pictures can share one place.
    regions_.push_back(std::make_unique<AtlasRegion>(*hint->second));
    AtlasRegion& region = *regions_.back();
    region.Image = image.get();
    region.Valid = true;
    // The region lies on the heap behind a unique_ptr, so this pointer holds even when regions_
    // grows and moves its elements.
    image->atlasRegion_ = &region;
    image->imageAtlasId_ = id_;
    return image;
}

// Trimming cuts only at the right and the bottom, so the positions in the hint stay true. Places
// 0,0 with 64x32 and 64,0 with 32x48 give a picture of 96x48. With no valid region the whole
// texture is written.
std::vector<uint8_t> ImageAtlas::GetPng(bool trim) {
    Texture& texture = *imgAtlas_->GetImage();
    int32_t right = 0, bottom = 0;
    for (const auto& region : regions_) {
        if (!region->Valid) continue;
        right = std::max(right, region->X + region->Width);
        bottom = std::max(bottom, region->Y + region->Height);
    }
    if (!trim || right < 1) return texture.EncodePng({0, 0, texture.Width(), texture.Height()});
    return texture.EncodePng({0, 0, right, bottom});
}

void ImageAtlas::SavePng() {
    const std::string name = "atlas/" + imgAtlas_->GetName();
    const auto write = [&](const char* ending, std::span<const uint8_t> data) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, name + ending, data);
    };
    write(".png", GetPng(true));
    write("_check.png", GetPng(false));
    write(".txt", ToBytes(GetHint()));

    std::string left_out, duplicates;
    std::map<std::string, int32_t> seen;
    for (const auto& region : regions_) {
        const std::string full_name = region->Image->GetFullName();
        if (!region->Valid) left_out += (left_out.empty() ? "" : "\n") + full_name;
        if (full_name.empty()) continue;
        const std::string size = std::to_string(region->Width) + "x" + std::to_string(region->Height);
        // Comparing with exactly 2 lists a name once, however often it comes. Such pictures matter
        // because SetHint keeps a single place for each name and size.
        if (++seen[full_name + "," + size] == 2) duplicates += full_name + " (" + size + ")\n";
    }
    if (!left_out.empty()) write("_over.txt", ToBytes(left_out));
    if (!duplicates.empty()) write("_重複.txt", ToBytes(duplicates));
}

}  // namespace library
