// Reading, writing and scaling the pixels of pictures.
#include <algorithm>
#include <iterator>
#include <thread>

#include "engine/system/main_thread.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/image_atlas.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

using engine::MainThread;

namespace {

// Full alpha in ARGB. It serves as a mask too: `& ~OPAQUE` leaves only the colour.
constexpr uint32_t OPAQUE = 0xFF000000;

// Where the pixels of a picture are: in its own texture or in that of its atlas.
struct Place {
    // Not owned: it is good only as long as the picture or its atlas keeps this texture. Null when
    // there is none.
    Texture* texture = nullptr;
    int32_t x = 0, y = 0;
};

// Callers add x and y to their own coordinates and so need not know whether the picture is in an
// atlas.
Place Find(const Image& image) {
    if (const AtlasRegion* region = image.GetValidRegion()) {
        return {region->Atlas->GetImage()->GetImage().get(), region->X, region->Y};
    }
    return {image.GetImage().get(), 0, 0};
}

// Takes whole rows from the end: 1 2 3 4 with width 2 becomes 3 4 1 2. Pixels at the start that do
// not fill a row are dropped.
std::vector<uint32_t> UpsideDown(std::span<const uint32_t> pixels, int32_t width) {
    std::vector<uint32_t> turned;
    // At least 1, since a length of 0 would never shorten the span and the loop would not end.
    const auto length = static_cast<std::size_t>(std::max(width, 1));
    for (; pixels.size() >= length; pixels = pixels.first(pixels.size() - length)) {
        std::ranges::copy(pixels.last(length), std::back_inserter(turned));
    }
    return turned;
}

}  // namespace

// Without a texture the answer is white, not an error.
uint32_t Image::GetARGBPixel(int32_t x, int32_t y) {
    const Place place = Find(*this);
    return place.texture ? place.texture->GetPixel(place.x + x, place.y + y) : Graphics::WHITE;
}

uint32_t Image::GetARGBPixelBilinear(float x, float y) {
    const Place place = Find(*this);
    if (!place.texture) return Graphics::WHITE;
    return place.texture->GetPixelBilinear(static_cast<float>(place.x) + x, static_cast<float>(place.y) + y);
}

// The place is looked up inside the call, because pictures enter and leave atlases on the main
// thread. Without a texture the result is empty, whatever size was asked for.
std::vector<uint32_t> Image::GetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height) {
    std::vector<uint32_t> pixels;
    MainThread::Call([&] {
        const Place place = Find(*this);
        if (place.texture) pixels = place.texture->GetPixels({place.x + x, place.y + y, width, height});
    });
    return pixels;
}

std::vector<uint32_t> Image::GetRGBPixels(int32_t x, int32_t y, int32_t width, int32_t height) {
    std::vector<uint32_t> pixels = GetARGBPixels(x, y, width, height);
    for (uint32_t& pixel : pixels) pixel |= OPAQUE;
    return pixels;
}

// What is known of the picture's alpha must hold for new pixels too, or clear ones would be drawn in black.
void Image::NoteAlpha(const TextureArea& area, std::span<const uint32_t> written) {
    // Nothing to keep up to date when the type is unknown or the texture has no alpha. Callers
    // must have checked that image_ is there.
    if (alphaType_ == ALPHATYPE_UNKNOWN || !image_->HasAlpha()) return;
    // Worked out in 64 bits, so that x + width cannot overflow.
    const bool is_kept = area.x > 0 || area.y > 0 || int64_t{area.x} + area.width < width_ ||
                         int64_t{area.y} + area.height < height_;  // some of the old
    // The old pixels are not read again; the old type tells which kinds may be among those that
    // stay. If 8x8 clear pixels go into an opaque picture of 32x32, opaque and clear ones are both
    // present and the type becomes ALPHATEST. If the whole picture is overwritten, only the new
    // pixels count.
    bool has_opaque = is_kept && alphaType_ != ALPHATYPE_TRANSPARENT;
    bool has_clear = is_kept && alphaType_ == ALPHATYPE_ALPHATEST;
    bool has_translucent = is_kept && (alphaType_ == ALPHATYPE_TRANSPARENT || alphaType_ == ALPHATYPE_OPATRANS);
    for (const uint32_t argb : written) {
        const uint32_t alpha = argb >> 24;
        (alpha == 255 ? has_opaque : alpha < Texture::CLEAR_BELOW ? has_clear : has_translucent) = true;
    }
    // One translucent pixel decides: clear ones then no longer matter, only whether opaque ones
    // are there as well.
    if (has_translucent) alphaType_ = has_opaque ? ALPHATYPE_OPATRANS : ALPHATYPE_TRANSPARENT;
    else alphaType_ = has_clear ? ALPHATYPE_ALPHATEST : ALPHATYPE_OPAQUE;
}

// Writes only to a texture of the picture's own. In an atlas it has none, so nothing happens,
// although reading works there.
void Image::SetARGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels) {
    MainThread::Call([&] {
        if (!image_) return;
        image_->SetPixels({x, y, width, height}, pixels);
        image_->Apply();
        NoteAlpha({x, y, width, height}, pixels);
    });
}

// The bottom row comes first, the other way round from GetARGBPixels.
std::vector<uint32_t> Image::GetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height) {
    return UpsideDown(GetARGBPixels(x, y, width, height), width);
}

// Unlike SetARGBPixels this does not send the change to the GPU, so several writes can be followed
// by a single Apply. NoteAlpha gets the pixels unturned, since their order does not matter to it.
void Image::SetNativePixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels) {
    MainThread::Call([&] {
        if (!image_) return;
        image_->SetPixels({x, y, width, height}, UpsideDown(pixels, width));
        NoteAlpha({x, y, width, height}, pixels);
    });
}

void Image::Apply() {
    MainThread::Call([&] {
        if (image_) image_->Apply();
    });
}

void Image::SetRGBPixels(int32_t x, int32_t y, int32_t width, int32_t height, std::span<const uint32_t> pixels) {
    std::vector<uint32_t> opaque(pixels.begin(), pixels.end());
    for (uint32_t& pixel : opaque) pixel |= OPAQUE;
    SetARGBPixels(x, y, width, height, opaque);
}

void Image::Clear(int32_t x, int32_t y, int32_t width, int32_t height, uint32_t argb) {
    MainThread::Call([&] {
        if (!image_) return;
        image_->Fill({x, y, width, height}, argb);
        image_->Apply();
        // One pixel stands for the whole area, as all of them have the same colour.
        NoteAlpha({x, y, width, height}, {&argb, 1});
    });
}

void Image::EraseColor(int32_t r, int32_t g, int32_t b, int32_t a) { Clear(Graphics::GetColorOfRGB(r, g, b, a)); }

// Replaces the alpha of every pixel and does not multiply it: with alpha_ 128, 0x00112233 becomes
// 0x80112233, so clear pixels show up too. Needs image_, and alpha_ must be set before.
void Image::FillAlpha() {
    std::vector<uint32_t> pixels = image_->GetPixels({0, 0, width_, height_});
    for (uint32_t& pixel : pixels) pixel = (pixel & ~OPAQUE) | static_cast<uint32_t>(alpha_) << 24;
    image_->SetPixels({0, 0, width_, height_}, pixels);
    image_->Apply();
}

// The alpha that pixels had of their own is lost: going back to 255 makes all of them opaque.
// Calling it with the present value does nothing, which saves reading and writing the whole
// texture.
void Image::SetAlpha(int32_t alpha) {
    MainThread::Call([&] {
        if (!image_ || image_->IsTarget() || alpha == alpha_) return;
        alpha_ = std::clamp(alpha, 0, 255);
        FillAlpha();
        if (alpha_ == 255) {
            alphaType_ = ALPHATYPE_UNKNOWN;
        } else if (alphaType_ == ALPHATYPE_OPAQUE || alphaType_ == ALPHATYPE_ALPHATEST) {
            // All pixels now share one alpha below 255, so neither of these two types holds any
            // longer.
            alphaType_ = ALPHATYPE_TRANSPARENT;
        }
    });
}

// Turns one colour clear, or makes everything opaque. The pixels are read before the texture is
// replaced, because a new one starts without them; they are written back at the end in both cases.
void Image::SetTransparentEnabled(bool enabled) {
    if (!image_ || image_->IsTarget()) return;
    const bool had_alpha = image_->HasAlpha();
    std::vector<uint32_t> pixels = image_->GetPixels({0, 0, width_, height_});
    const auto replace_texture = [&](engine::PixelFormat format) {
        // The arguments are worked out before image_ changes, so the filter still comes from the
        // old texture.
        image_ = std::make_shared<Texture>(width_, height_, format, image_->Filter());
    };
    if (!enabled) {
        if (had_alpha) replace_texture(engine::PixelFormat::Rgb24);
        for (uint32_t& pixel : pixels) pixel |= OPAQUE;
        alphaType_ = ALPHATYPE_OPAQUE;
    } else {
        if (!had_alpha) replace_texture(engine::PixelFormat::Argb32);
        for (uint32_t& pixel : pixels) {
            if ((pixel & ~OPAQUE) == (transparentColor_ & ~OPAQUE)) {
                // Only the alpha goes, the colour stays: 0xFFFF00FF becomes 0x00FF00FF. That way
                // the pixel gets its old colour back when transparency is turned off.
                pixel &= ~OPAQUE;
            } else if (!had_alpha) {
                // Pixels from a texture without alpha get full alpha; those that had alpha before
                // keep their own.
                pixel |= OPAQUE;
            }
        }
        if (alphaType_ == ALPHATYPE_OPAQUE) alphaType_ = ALPHATYPE_ALPHATEST;
    }
    image_->SetPixels({0, 0, width_, height_}, pixels);
    image_->Apply();
}

// --- Scaling ----------------------------------------------------------------------------------------------

void Image::Resize(float scaleRatio) {
    // The ratio is in percent: 150 turns 64x32 into 96x48.
    Resize(ToInt(static_cast<float>(width_) * scaleRatio / 100), ToInt(static_cast<float>(height_) * scaleRatio / 100));
}

// Takes the nearest pixel of the source area without mixing. A picture in an atlas is refused,
// since its place there has a fixed size.
void Image::Resize(int32_t width, int32_t height, int32_t srcX, int32_t srcY, int32_t srcWidth, int32_t srcHeight) {
    if (atlasRegion_) throw StateError("アトラス化されています");
    MainThread::Call([&] {
        if (!image_ || image_->IsTarget()) return;
        auto scaled = std::make_shared<Texture>(width, height, image_->Format(), image_->Filter());
        std::vector<uint32_t> pixels;
        pixels.reserve(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
        const int32_t right = image_->Width() - 1, bottom = image_->Height() - 1;
        for (int32_t y = 0; y < height; ++y) {
            // Takes the last source row of each share, while columns take the first: from 4 to 2,
            // rows 1 and 3 but columns 0 and 2. When enlarging, the first row can come out as −1,
            // which the clamp below brings back to 0.
            const auto from_y = static_cast<int32_t>(srcY + int64_t{srcHeight} * (y + 1) / height - 1);
            for (int32_t x = 0; x < width; ++x) {
                const auto from_x = static_cast<int32_t>(srcX + int64_t{srcWidth} * x / width);
                pixels.push_back(image_->GetPixel(std::clamp(from_x, 0, right), std::clamp(from_y, 0, bottom)));
            }
        }
        scaled->SetPixels({0, 0, width, height}, pixels);
        image_ = std::move(scaled);
        width_ = width;
        height_ = height;
    });
}

// Makes a new texture and leaves the given one as it is. `filter` only chooses how pixels are
// worked out here; the result keeps the filter of the source. Both new sides must be at least 1.
std::shared_ptr<Texture> Image::Resize(Texture& texture, int32_t width, int32_t height, Filter filter) {
    auto scaled = std::make_shared<Texture>(width, height, texture.Format(), texture.Filter());
    const int32_t old_width = texture.Width(), old_height = texture.Height();
    const std::vector<uint32_t> source = texture.GetPixels({0, 0, old_width, old_height});
    std::vector<uint32_t> result(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));

    const bool smooth = filter != Filter::Point;
    // From 4 to 8 pixels a smooth step is 3/8, so the last one starts at 2.625 and mixes pixels 2
    // and 3. Without smoothing the step is 4/8, and 3.5 is cut to pixel 3.
    const int32_t last = smooth ? 1 : 0;  // smooth steps run from the first pixel to the last one
    const float step_x = static_cast<float>(old_width - last) / static_cast<float>(width);
    const float step_y = static_cast<float>(old_height - last) / static_cast<float>(height);
    // The limits matter for a source one pixel wide, where column + 1 would lie outside.
    const auto at = [&](int32_t x, int32_t y) {
        return source[static_cast<std::size_t>(std::min(y, old_height - 1)) * static_cast<std::size_t>(old_width) +
                      static_cast<std::size_t>(std::min(x, old_width - 1))];
    };
    const auto scale_rows = [&](int32_t first, int32_t end) {
        for (int32_t y = first; y < end; ++y) {
            // Rows count from the bottom, as textures do.
            const float from_bottom = static_cast<float>(height - 1 - y) * step_y;
            const auto row = static_cast<int32_t>(from_bottom);
            const float part_y = from_bottom - static_cast<float>(row);
            for (int32_t x = 0; x < width; ++x) {
                const float from_x = static_cast<float>(x) * step_x;
                const auto column = static_cast<int32_t>(from_x);
                const float part_x = from_x - static_cast<float>(column);
                // Turns the row counted from the bottom into an index from the top: row 0 is the
                // last one. In a source with a single row, both are 0.
                const int32_t below = old_height - 1 - row, above = std::max(below - 1, 0);
                uint32_t& pixel =
                    result[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)];
                pixel = smooth ? Texture::Mix(Texture::Mix(at(column, below), at(column + 1, below), part_x),
                                              Texture::Mix(at(column, above), at(column + 1, above), part_x), part_y)
                               : at(column, below);
            }
        }
    };

    // hardware_concurrency may return 0, hence at least 1. More threads than rows would leave some
    // without work.
    const int32_t cores = std::clamp(static_cast<int32_t>(std::thread::hardware_concurrency()), 1, height);
    {
        // The jthreads are joined at the closing brace, so `result` is complete before SetPixels
        // reads it. No lock is needed, as each thread writes only its own rows and the source is
        // only read.
        std::vector<std::jthread> workers;
        for (int32_t i = 1; i < cores; ++i) {
            // Each share starts where the one before ends: 10 rows on 4 cores give 0–2, 2–5, 5–7
            // and, for the calling thread, 7–10, the ends not included.
            workers.emplace_back(scale_rows, height * (i - 1) / cores, height * i / cores);
        }
        scale_rows(height * (cores - 1) / cores, height);
    }
    scaled->SetPixels({0, 0, width, height}, result);
    return scaled;
}

}  // namespace library
