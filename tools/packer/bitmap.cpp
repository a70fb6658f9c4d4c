/*
 * Builds pixel rectangles from pictures or lights, lays them over each other, cuts or enlarges
 * them and encodes them as PNG. Pixels lie row by row in one array, and coordinates count from an
 * origin that may lie outside the area. Drawing goes through At and Set, so what falls outside is
 * dropped.
 */
#include "tools/packer/bitmap.h"

#include <algorithm>

#include "engine/gpu/picture_codec.h"

namespace pack {

namespace {

uint32_t Join(art::Rgb rgb, uint32_t alpha) { return alpha << 24 | rgb.r << 16 | rgb.g << 8 | rgb.b; }

}  // namespace

uint32_t Argb(art::Colour colour, uint8_t alpha) { return colour == art::Clear ? 0 : Join(art::RgbOf(colour), alpha); }

Rect Union(Rect a, Rect b) {
    // Without these checks an empty rectangle would still stretch the result to its corner.
    if (a.w <= 0 || a.h <= 0) return b;
    if (b.w <= 0 || b.h <= 0) return a;
    const int left = std::min(a.x, b.x), top = std::min(a.y, b.y);
    return {left, top, std::max(a.Right(), b.Right()) - left, std::max(a.Bottom(), b.Bottom()) - top};
}

Bitmap::Bitmap(Rect area, uint32_t argb) : area_(area), argb_(static_cast<std::size_t>(area.w * area.h), argb) {}

Bitmap::Bitmap(const art::Picture& picture, uint8_t alpha) : Bitmap(picture.Area()) {
    art::EachPixel(area_, [&](int x, int y) { argb_[Index(x, y)] = Argb(picture.At(x, y), alpha); });
}

Bitmap::Bitmap(const art::Light& light) : Bitmap(light.Area()) {
    art::EachPixel(area_, [&](int x, int y) {
        if (const art::Rgb rgb = light.At(x, y); !rgb.Dark()) argb_[Index(x, y)] = Join(rgb, 255);
    });
}

// Alpha 128 over an opaque pixel leaves 127 for what is below, together 255, so the result stays
// opaque; red 255 over 0 becomes 128. The divisor is never 0, since a clear pixel returns early.
void Bitmap::Blend(int x, int y, uint32_t argb) {
    const uint32_t above = argb >> 24;
    if (above == 0) return;
    if (above == 255) return Set(x, y, argb);
    const uint32_t was = At(x, y), below = (was >> 24) * (255 - above) / 255;
    uint32_t mixed = (above + below) << 24;
    for (const int shift : {16, 8, 0}) {
        mixed |= ((argb >> shift & 255) * above + (was >> shift & 255) * below) / (above + below) << shift;
    }
    Set(x, y, mixed);
}

void Bitmap::Draw(const Bitmap& above, Point at) {
    art::EachPixel(above.area_, [&](int x, int y) { Blend(x + at.x, y + at.y, above.argb_[above.Index(x, y)]); });
}

Bitmap Bitmap::Enlarged(int times) const {
    Bitmap large({area_.x * times, area_.y * times, area_.w * times, area_.h * times});
    uint32_t* to = large.argb_.data();
    for (int y = 0; y < large.area_.h; ++y) {
        // Divides before multiplying: at three times, rows 0 to 2 all read row 0.
        const uint32_t* const row = argb_.data() + y / times * area_.w;
        for (int x = 0; x < large.area_.w; ++x) *to++ = row[x / times];
    }
    return large;
}

Bitmap Bitmap::Within(Rect area) const {
    Bitmap part(area);
    art::EachPixel(area, [&](int x, int y) { part.argb_[part.Index(x, y)] = At(x, y); });
    return part;
}

std::vector<uint8_t> Bitmap::ToPng() const {
    engine::Pixels pixels{area_.w, area_.h, std::vector<uint8_t>(argb_.size() * 4)};
    uint8_t* to = pixels.rgba.data();
    for (const uint32_t argb : argb_) {
        // PNG pixels go out as red, green, blue, alpha: 0x80FF0000 becomes FF 00 00 80.
        for (const int shift : {16, 8, 0, 24}) *to++ = static_cast<uint8_t>(argb >> shift);
    }
    return engine::EncodePng(pixels);
}

}  // namespace pack
