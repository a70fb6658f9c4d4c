// What the first bytes of picture files tell.
#include <algorithm>

#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/types/errors.h"

namespace library {

namespace {

using Data = std::span<const uint8_t>;

// The size is tested first, because std::equal would read past the end of shorter data.
bool StartsWith(Data data, std::initializer_list<uint8_t> bytes) {
    return data.size() >= bytes.size() && std::equal(bytes.begin(), bytes.end(), data.begin());
}

// Low byte first, as GIF stores numbers: 0x40 0x01 is 320. Big16 below reads the same number from
// 0x01 0x40, as PNG and JPEG do.
int32_t Little16(Data data, std::size_t offset) { return At(data, offset) | At(data, offset + 1) << 8; }
int32_t Big16(Data data, std::size_t offset) { return At(data, offset) << 8 | At(data, offset + 1); }
int32_t Big32(Data data, std::size_t offset) {
    return static_cast<int32_t>(static_cast<uint32_t>(Big16(data, offset)) << 16 |
                                static_cast<uint32_t>(Big16(data, offset + 2)));
}

}  // namespace

// Goes by the content, not by a file name. The returned text is a literal, so it outlives `data`;
// it is empty for an unknown format.
std::string_view Image::GetFileFormat(Data data) {
    if (StartsWith(data, {'G', 'I', 'F'})) return "gif";
    if (StartsWith(data, {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'})) return "png";
    if (StartsWith(data, {0xFF, 0xD8})) return "jpg";
    return {};
}

// GIF and PNG have the size at a fixed offset; in a JPEG the frame header has to be searched for.
// An unknown format gives 0 x 0.
std::array<int32_t, 2> Image::GetAreaSize(Data data) {
    const std::string_view format = GetFileFormat(data);
    if (format == "gif") return {Little16(data, 6), Little16(data, 8)};
    if (format == "png") return {Big32(data, 16), Big32(data, 20)};
    if (format != "jpg") return {0, 0};
    std::size_t position = 2;
    const auto is_frame = [&] {  // of a plain or a progressive picture
        return At(data, position) == 0xFF && (At(data, position + 1) == 0xC0 || data[position + 1] == 0xC2);
    };
    // A segment is a marker of two bytes and a length that counts itself but not the marker. With
    // a first segment of length 16 the position goes from 2 to 20.
    while (!is_frame()) { position += 2 + static_cast<std::size_t>(Big16(data, position + 2)); }
    // The frame header has the height before the width.
    return {Big16(data, position + 7), Big16(data, position + 5)};
}

// Tells only what the format itself settles: GIF pixels are either clear or opaque, and JPEG has
// no alpha. A PNG can hold any alpha, so its pixels would have to be looked at.
int32_t Image::GetAlphaType(Data data) {
    const std::string_view format = GetFileFormat(data);
    if (format == "gif") return ALPHATYPE_ALPHATEST;
    if (format == "jpg") return ALPHATYPE_OPAQUE;
    return ALPHATYPE_UNKNOWN;
}

// What follows the first comma is cut off before the extension is replaced: "a.png,3" gives
// "a.opt".
std::string Image::GetOptionFile(std::string_view file) {
    const std::string_view name = file.substr(0, file.find(','));
    const std::size_t point = name.rfind('.');
    if (point == std::string_view::npos) throw ArgumentError("no extension: " + std::string(file));
    return std::string(name.substr(0, point)) + ".opt";
}

// Finds the colour table of a GIF: the global one if there is one, else that of the first image.
// The offset is in bytes, the size in colours.
std::optional<Image::PaletteInfo> Image::GetPaletteInfo(Data data) {
    const std::string_view format = GetFileFormat(data);
    if (format == "png" && Config::DEBUG) Log::Info("getPaletteInfo:PNGは対応していません");
    if (format != "gif") return std::nullopt;
    // The low three bits hold the size as a power: 0 means 2 colours, 7 means 256.
    const auto colors = [](uint8_t packed) { return 2 << (packed & 7); };
    constexpr uint8_t HAS_TABLE = 0x80;
    if (At(data, 10) & HAS_TABLE) return PaletteInfo{13, colors(data[10])};

    std::size_t position = 13;
    // Steps over extensions in front of the first image, each taken as one data block. With 4
    // bytes of data that is 3 + 4 bytes and then the closing zero, 8 in all.
    while (position + 2 < data.size() && data[position] == '!') {
        position += data[position + 2] + std::size_t{3};
        if (position < data.size() && data[position] == 0) ++position;
    }
    // An image descriptor has 10 bytes, with its flags in the last one; its own table follows
    // directly.
    if (position + 9 >= data.size() || data[position] != ',' || !(data[position + 9] & HAS_TABLE)) return std::nullopt;
    return PaletteInfo{static_cast<int32_t>(position + 10), colors(data[position + 9])};
}

void Image::OverwritePaletteData(std::span<uint8_t> image, Data palette) {
    OverwritePaletteData(image, palette, 0, 0, static_cast<int32_t>(palette.size() / 3));
}

// Both offsets count colours, not bytes. Data that is no GIF, or a GIF without a table, stays
// unchanged.
void Image::OverwritePaletteData(std::span<uint8_t> image, Data palette, int32_t imageOffset, int32_t paletteOffset,
                                 int32_t colors) {
    const std::optional<PaletteInfo> info = GetPaletteInfo(image);
    if (!info || imageOffset < 0 || paletteOffset < 0) return;
    const int32_t given = static_cast<int32_t>(palette.size() / 3) - paletteOffset;
    const int32_t there = (static_cast<int32_t>(image.size()) - info->offset) / 3;  // a damaged file may end early
    // The smallest limit wins. With a table of 256 colours, imageOffset 250 and 12 colours given,
    // 6 are copied. A result of zero or less means that an offset lies beyond the end.
    const int32_t count = std::min({colors, given, std::min(info->colors, there) - imageOffset});
    if (count <= 0) return;
    std::copy_n(palette.begin() + paletteOffset * 3, count * 3, image.begin() + info->offset + imageOffset * 3);
}

}  // namespace library
