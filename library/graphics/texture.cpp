/*
 * Holds a picture as a block of pixels in memory, as a texture on the GPU, or as both, and moves
 * it between them. Id uploads on first use and gives up the block; while pixels_ is empty, Read
 * and Write go to the GPU instead. GetPixel can bring the whole block back, after which writes
 * land in memory and mark rows until Apply sends them. Callers see 0xAARRGGBB and rows from the
 * top, the block has red lowest and rows from the bottom, so the public pixel methods convert
 * between the two.
 */
#include "library/graphics/texture.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

#include "engine/host.h"
#include "engine/system/main_thread.h"
#include "engine/gpu/picture_codec.h"
#include "library/io/config.h"
#include "library/types/errors.h"

namespace library {

namespace {

// 0xAARRGGBB to the order of the GPU and back.
constexpr uint32_t SwapRedAndBlue(uint32_t colour) {
    // Its own inverse, so one function serves both ways: 0xFF102030 becomes 0xFF302010 and back.
    return (colour & 0xFF00FF00) | (colour & 0xFF) << 16 | (colour >> 16 & 0xFF);
}

std::size_t Count(int32_t width, int32_t height) {
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
}

std::span<const uint8_t> AsBytes(std::span<const uint32_t> pixels) {
    return {reinterpret_cast<const uint8_t*>(pixels.data()), pixels.size_bytes()};
}

void CountPixels(int32_t pixels) {
    if (Config::COUNT_ENABLE) Config::createImageArea_ += pixels;
}

void DeleteFromGpu(engine::Gpu* gpu, engine::TextureId id, int32_t pixels) {
    engine::Host* host = engine::FindHost();
    // The host may be gone or have another GPU by the time this runs, and an id only means
    // something to the GPU that gave it out.
    if (!host || host->gpu.get() != gpu) return;
    gpu->DeleteTexture(id);
    CountPixels(-pixels);
}

}  // namespace

Texture::Texture(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter,
                 engine::PixelBlock pixels)
    : width_(width), height_(height), format_(format), filter_(filter), pixels_(std::move(pixels)) {}

Texture::Texture(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter)
    : Texture(width, height, format, filter, {}) {
    if (width < 1 || height < 1) throw ArgumentError("a texture without pixels");
    pixels_ = engine::PixelBlock(Count(width, height));
    // A format without alpha turns 0 into 0xFF000000 and needs the fill; for the others the block
    // stays as it was allocated.
    if (const uint32_t black = Store(0); black != 0) std::ranges::fill(pixels_, black);
}

Texture::~Texture() {
    if (id_ == 0) return;
    if (engine::MainThread::IsCurrent()) {
        DeleteFromGpu(gpu_, id_, width_ * height_);
    } else {
        // The last owner may let go on any thread, but the GPU is only called on the main one. The
        // task carries copies of the members, since the texture itself no longer exists when it
        // runs.
        engine::MainThread::Post([gpu = gpu_, id = id_, pixels = width_ * height_] { DeleteFromGpu(gpu, id, pixels); });
    }
}

std::shared_ptr<Texture> Texture::Decode(std::span<const uint8_t> file, engine::PixelFormat format,
                                         engine::TextureFilter filter) {
    std::optional<engine::TexturePixels> picture = engine::DecodeTexture(file);
    if (!picture) return nullptr;
    const std::shared_ptr<Texture> texture(
        new Texture(picture->width, picture->height, format, filter, std::move(picture->rgba)));
    // Without alpha the kept pixels are opaque, the same rule that Store applies to later writes.
    if (!texture->HasAlpha()) {
        for (uint32_t& pixel : texture->pixels_) pixel |= 0xFF000000;
    }
    return texture;
}

std::shared_ptr<Texture> Texture::CreateTarget(int32_t width, int32_t height, engine::PixelFormat format,
                                               engine::TextureFilter filter) {
    if (width < 1 || height < 1) throw ArgumentError("a target without pixels");
    // A target never gets a block: pixels_ stays empty, which sends Read to the GPU.
    const std::shared_ptr<Texture> texture(new Texture(width, height, format, filter, {}));
    texture->is_target_ = true;
    texture->gpu_ = engine::GetHost().gpu.get();
    texture->id_ = texture->gpu_->CreateTarget(width, height, format);
    CountPixels(width * height);
    texture->ApplySampling();
    return texture;
}

uint32_t Texture::Mix(uint32_t a, uint32_t b, float part) {
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float from = static_cast<float>(a >> shift & 0xFF);
        const float to = static_cast<float>(b >> shift & 0xFF);
        // Adding 0.5 rounds to the nearest: halfway from 0 to 255 is 127.5 and becomes 128. `part`
        // has to lie between 0 and 1, or a channel can spill into its neighbours.
        mixed |= static_cast<uint32_t>(from + (to - from) * part + 0.5f) << shift;
    }
    return mixed;
}

uint32_t Texture::Store(uint32_t argb) const { return SwapRedAndBlue(HasAlpha() ? argb : argb | 0xFF000000); }

engine::TextureId Texture::Upload() {
    gpu_ = engine::GetHost().gpu.get();
    id_ = gpu_->CreateTexture(width_, height_, format_, AsBytes(pixels_));
    CountPixels(width_ * height_);
    ApplySampling();
    // From here on the GPU has the only copy, which Read and Write recognise by the empty block.
    // Rows marked as changed went up with the whole picture, so the marks are reset.
    pixels_ = {};
    first_changed_ = INT32_MAX;
    last_changed_ = -1;
    return id_;
}

void Texture::ApplySampling() {
    // Before the upload there is nothing to set; Upload calls this again, so a filter or wrap
    // chosen earlier still takes effect.
    if (id_ != 0) gpu_->SetSampling(id_, filter_, wrap_);
}

void Texture::SetFilter(engine::TextureFilter filter) {
    if (filter == filter_) return;
    filter_ = filter;
    ApplySampling();
}

void Texture::SetWrap(engine::TextureWrap wrap) {
    if (wrap == wrap_) return;
    wrap_ = wrap;
    ApplySampling();
}

bool Texture::CutToPicture(TextureArea& area) const {
    const auto cut = [](int32_t& begin, int32_t& length, int32_t size) {
        // In 64 bits, as the sum may not fit in 32. With a size of 100, begin −10 and length 30
        // end at 20 and become 0 and 20; a range entirely outside gets length 0.
        const int64_t end = std::min<int64_t>(int64_t{begin} + length, size);
        begin = std::max(begin, 0);
        length = static_cast<int32_t>(std::max<int64_t>(end - begin, 0));
        return length > 0;
    };
    const bool has_columns = cut(area.x, area.width, width_), has_rows = cut(area.y, area.height, height_);
    return has_columns && has_rows;
}

// The pixels of `area` as they are kept, which lies within the picture.
engine::PixelBlock Texture::Read(TextureArea area) const {
    engine::PixelBlock block(Count(area.width, area.height));
    // The area's lowest row, counted from the bottom: in a height of 100, 20 rows from y = 10
    // start at 70.
    const int32_t bottom = height_ - area.y - area.height;
    if (pixels_.empty()) {
        const std::vector<uint8_t> bytes = gpu_->ReadPixels(id_, {area.x, bottom, area.width, area.height});
        std::memcpy(block.data(), bytes.data(), std::min(bytes.size(), block.size() * 4));
        return block;
    }
    for (int32_t row = 0; row < area.height; ++row) {
        std::copy_n(&pixels_[Count(width_, bottom + row) + static_cast<std::size_t>(area.x)], area.width,
                    &block[Count(area.width, row)]);
    }
    return block;
}

void Texture::Write(TextureArea area, std::span<const uint32_t> block) {
    const int32_t bottom = height_ - area.y - area.height;
    if (pixels_.empty()) {
        // With no block there is nothing to mark, so the change reaches the GPU at once and Apply
        // has nothing left to do.
        gpu_->UpdateTexture(id_, {area.x, bottom, area.width, area.height}, AsBytes(block));
        return;
    }
    for (int32_t row = 0; row < area.height; ++row) {
        std::copy_n(&block[Count(area.width, row)], area.width,
                    &pixels_[Count(width_, bottom + row) + static_cast<std::size_t>(area.x)]);
    }
    // One range for all changes: writing rows 2 and 90 makes Apply send those between them too.
    first_changed_ = std::min(first_changed_, bottom);
    last_changed_ = std::max(last_changed_, bottom + area.height - 1);
}

uint32_t Texture::GetPixel(int32_t x, int32_t y) {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return 0;
    // Read afresh on each call, because drawing changes a target without this class noticing and a
    // kept block would go stale.
    if (is_target_) return SwapRedAndBlue(Read({x, y, 1, 1})[0]);
    // One transfer then serves the following calls. It also makes Write change this block, so
    // later changes need Apply to show.
    if (pixels_.empty()) pixels_ = Read({0, 0, width_, height_});  // more will be asked for
    return SwapRedAndBlue(pixels_[Count(width_, height_ - 1 - y) + static_cast<std::size_t>(x)]);
}

uint32_t Texture::GetPixelBilinear(float x, float y) {
    // std::max gives back its first argument when the comparison fails, so NaN becomes 0. With the
    // arguments swapped it would reach the cast to an integer.
    const float inside_x = std::min(std::max(0.0f, x), static_cast<float>(width_ - 1));  // also for no number
    const float inside_y = std::min(std::max(0.0f, y), static_cast<float>(height_ - 1));
    const auto left = static_cast<int32_t>(inside_x), top = static_cast<int32_t>(inside_y);
    // In the last column or row the neighbour is the pixel itself. Otherwise x = 2.25 takes three
    // quarters of column 2 and one quarter of column 3.
    const int32_t right = std::min(left + 1, width_ - 1), bottom = std::min(top + 1, height_ - 1);
    const float part_x = inside_x - static_cast<float>(left), part_y = inside_y - static_cast<float>(top);
    return Mix(Mix(GetPixel(left, top), GetPixel(right, top), part_x),
               Mix(GetPixel(left, bottom), GetPixel(right, bottom), part_x), part_y);
}

std::vector<uint32_t> Texture::GetPixels(TextureArea area) const {
    // Has the size asked for, not the one left after cutting, so places outside the picture keep
    // their 0.
    std::vector<uint32_t> pixels(area.width > 0 && area.height > 0 ? Count(area.width, area.height) : 0);
    TextureArea inside = area;
    if (!CutToPicture(inside)) return pixels;
    const engine::PixelBlock block = Read(inside);
    for (int32_t y = 0; y < inside.height; ++y) {
        // The block starts with the bottom row, so of 20 rows the top one is number 19.
        const uint32_t* from = &block[Count(inside.width, inside.height - 1 - y)];
        // Skips what was cut off: an area from x = −10 begins at 0 after the cut, 10 places into
        // each row.
        uint32_t* to = &pixels[Count(area.width, inside.y - area.y + y) + static_cast<std::size_t>(inside.x - area.x)];
        std::transform(from, from + inside.width, to, SwapRedAndBlue);
    }
    return pixels;
}

void Texture::SetPixels(TextureArea area, std::span<const uint32_t> pixels) {
    TextureArea inside = area;
    if (is_target_ || !CutToPicture(inside)) return;
    // Measured against the uncut area, whose width sets the distance between rows in `pixels`. An
    // area entirely outside has already returned without this check.
    if (pixels.size() < Count(area.width, area.height)) throw ArgumentError("too few pixels for the area");
    std::vector<uint32_t> block(Count(inside.width, inside.height));
    for (int32_t y = 0; y < inside.height; ++y) {
        const uint32_t* from =
            &pixels[Count(area.width, inside.y - area.y + y) + static_cast<std::size_t>(inside.x - area.x)];
        std::transform(from, from + inside.width, &block[Count(inside.width, inside.height - 1 - y)],
                       [this](uint32_t argb) { return Store(argb); });
    }
    Write(inside, block);
}

void Texture::Fill(TextureArea area, uint32_t argb) {
    if (is_target_ || !CutToPicture(area)) return;
    Write(area, std::vector<uint32_t>(Count(area.width, area.height), Store(argb)));
}

Texture::AlphaUse Texture::CountAlpha() const {
    AlphaUse use;
    if (is_target_) return use;
    // A temporary copy, so that counting does not bring the block back for good.
    const engine::PixelBlock from_gpu = pixels_.empty() ? Read({0, 0, width_, height_}) : engine::PixelBlock();
    for (const uint32_t pixel : pixels_.empty() ? from_gpu : pixels_) {
        const uint32_t alpha = pixel >> 24;
        // Alpha 0 to 2 counts as clear, 3 to 254 as translucent and 255 as neither.
        use.clear += alpha < CLEAR_BELOW;
        use.translucent += alpha >= CLEAR_BELOW && alpha < 255;
    }
    return use;
}

void Texture::Apply() {
    if (id_ == 0 || last_changed_ < 0) return;  // the first use sends everything
    const int32_t rows = last_changed_ + 1 - first_changed_;
    // Whole rows, which lie in one piece: changed rows 5 to 7 are 3 rows from 5 * width_ on.
    const std::span<const uint32_t> changed(&pixels_[Count(width_, first_changed_)], Count(width_, rows));
    gpu_->UpdateTexture(id_, {0, first_changed_, width_, rows}, AsBytes(changed));
    first_changed_ = INT32_MAX;
    last_changed_ = -1;
}

std::vector<uint8_t> Texture::EncodePng(TextureArea area) const {
    std::vector<uint32_t> pixels = GetPixels(area);
    // Undoes the swap of GetPixels to get red into the lowest byte again; the rows stay from the
    // top down.
    for (uint32_t& pixel : pixels) pixel = SwapRedAndBlue(pixel);
    const std::span<const uint8_t> bytes = AsBytes(pixels);
    return engine::EncodePng({area.width, area.height, {bytes.begin(), bytes.end()}});
}

}  // namespace library
