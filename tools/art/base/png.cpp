#include "tools/art/base/png.h"

#include <png.h>

#include <stdexcept>

namespace art {
namespace {

template <class Pixel, class Source>
void Write(const Source& source, const std::string& path, int zoom, png_uint_32 format, const void* colours,
           Pixel (*pixel_of)(const Source&, int, int)) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(source.Width() * zoom);
    image.height = png_uint_32(source.Height() * zoom);
    image.format = format;
    image.colormap_entries = ColourCount;
    std::vector<Pixel> px;
    px.reserve(std::size_t(image.width) * image.height);
    const Rect r = source.Area();
    for (int y = 0; y < int(image.height); ++y)
        for (int x = 0; x < int(image.width); ++x) px.push_back(pixel_of(source, r.x + x / zoom, r.y + y / zoom));
    if (!png_image_write_to_file(&image, path.c_str(), 0, px.data(), 0, colours))
        throw std::runtime_error("cannot write " + path);
}

struct Rgba {
    uint8_t r, g, b, a;
};

}  // namespace

void SavePng(const Picture& p, const std::string& path, int zoom) {
    std::array<Rgba, ColourCount> colours{};
    for (int i = 1; i < ColourCount; ++i) {
        const Rgb c = RgbOf(Colour(i));
        colours[std::size_t(i)] = {c.r, c.g, c.b, 255};
    }
    Write<uint8_t, Picture>(p, path, zoom, PNG_FORMAT_RGBA_COLORMAP, colours.data(),
                            [](const Picture& from, int x, int y) { return uint8_t(from.At(x, y)); });
}

void SavePng(const Light& light, const std::string& path, int zoom) {
    Write<Rgba, Light>(light, path, zoom, PNG_FORMAT_RGBA, nullptr, [](const Light& from, int x, int y) {
        const Rgb c = from.At(x, y);
        return Rgba{c.r, c.g, c.b, uint8_t(c.Dark() ? 0 : 255)};
    });
}

}  // namespace art
