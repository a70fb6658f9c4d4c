/*
 * Turns PNG and JPEG bytes into RGBA pixels, and pixels into PNG. Decode picks the library by the
 * first bytes; the decoder reads the size, checks it against the file's length and only then asks
 * the Room for memory, so one decoder serves both result types and both row orders. Failed
 * decoding is reported as false and becomes an empty optional, while failed encoding throws.
 * Encoding uses a palette where the colours fit into one.
 */
#include "engine/gpu/picture_codec.h"

#include <csetjmp>
#include <cstddef>
#include <cstdio>
#include <cstring>
#include <functional>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <utility>

#include <jpeglib.h>
#include <png.h>

namespace engine {

namespace {

constexpr std::size_t LARGEST_SIDE = 16384;
// No picture is packed tighter than one bit a pixel under the best rate of its compression. A file that
// claims more is damaged, and gets no memory.
constexpr std::size_t MOST_PIXELS_PER_BYTE = 8 * 1032;

// The sides are checked first, so the product stays within 2^28 and cannot overflow. A file of 100
// bytes may claim up to 825,600 pixels: 900 x 900 passes, 1000 x 1000 does not.
bool IsPlausible(std::size_t width, std::size_t height, std::size_t file_size) {
    return width > 0 && height > 0 && width <= LARGEST_SIDE && height <= LARGEST_SIDE &&
           width * height <= file_size * MOST_PIXELS_PER_BYTE;
}

// Where a picture's pixels go, and in which order of rows.
struct Room {
    std::function<uint8_t*(std::size_t width, std::size_t height)> make;
    bool upwards = false;
};

// The function holds a reference to the picture, which must therefore outlive the Room. Dividing
// by the element size gives four bytes a pixel whatever the elements are.
template <class Picture>
Room MakeRoom(Picture& picture, bool upwards) {
    return {[&picture](std::size_t width, std::size_t height) {
                picture.width = static_cast<int>(width);
                picture.height = static_cast<int>(height);
                picture.rgba = decltype(picture.rgba)(width * height * 4 / sizeof(picture.rgba[0]));
                return reinterpret_cast<uint8_t*>(picture.rgba.data());
            },
            upwards};
}

bool DecodePng(std::span<const uint8_t> file, const Room& room) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return false;
    if (!IsPlausible(image.width, image.height, file.size())) {
        // Only this way out has to free the image: libpng does it itself when the start fails and
        // when the reading ends.
        png_image_free(&image);
        return false;
    }
    image.format = PNG_FORMAT_RGBA;
    const auto row = static_cast<png_int_32>(image.width * 4);
    // With a negative row step libpng fills the rows from the bottom up, yet still wants the start
    // of the buffer.
    return png_image_finish_read(&image, nullptr, room.make(image.width, image.height), room.upwards ? -row : row,
                                 nullptr) != 0;
}

struct JpegReader {
    jpeg_decompress_struct info;
    jpeg_error_mgr errors;
    std::jmp_buf on_error;
};

// The library reports errors by leaving through a jump, so these two own nothing that needs a destructor.

bool ReadJpegHead(JpegReader& reader, std::span<const uint8_t> file) {
    // Each of the two functions sets the jump anew, because jumping into a function that has
    // already returned is undefined.
    if (setjmp(reader.on_error)) return false;
    jpeg_create_decompress(&reader.info);
    jpeg_mem_src(&reader.info, file.data(), file.size());
    jpeg_read_header(&reader.info, TRUE);
    // Must follow the header, whose reading sets a default colour space. The library fills the
    // alpha that JPEG lacks with 255.
    reader.info.out_color_space = JCS_EXT_RGBA;
    return true;
}

bool ReadJpegRows(JpegReader& reader, uint8_t* rgba, bool upwards) {
    if (setjmp(reader.on_error)) return false;
    jpeg_start_decompress(&reader.info);
    const std::size_t row = std::size_t{reader.info.output_width} * 4;
    while (reader.info.output_scanline < reader.info.output_height) {
        const JDIMENSION line = reader.info.output_scanline;
        JSAMPROW place = rgba + (upwards ? reader.info.output_height - 1 - line : line) * row;
        jpeg_read_scanlines(&reader.info, &place, 1);
    }
    jpeg_finish_decompress(&reader.info);
    // Broken or truncated data often gives only warnings, and the library fills the gaps with
    // made-up pixels. Such a picture counts as damaged.
    return reader.errors.num_warnings == 0;
}

bool DecodeJpeg(std::span<const uint8_t> file, const Room& room) {
    JpegReader reader = {};
    // The handlers must be in place before the decoder is created, since that can fail too;
    // creation keeps both err and client_data. The standard error_exit would end the whole
    // program.
    reader.info.err = jpeg_std_error(&reader.errors);
    reader.info.client_data = &reader;
    reader.errors.error_exit = [](j_common_ptr info) {
        std::longjmp(static_cast<JpegReader*>(info->client_data)->on_error, 1);
    };
    reader.errors.output_message = [](j_common_ptr) {};
    // The order is needed: the size is known only after the head, and memory is made only for a
    // plausible one. Making it here keeps its objects out of the reach of the jumps.
    const bool is_read =
        ReadJpegHead(reader, file) && IsPlausible(reader.info.image_width, reader.info.image_height, file.size()) &&
        ReadJpegRows(reader, room.make(reader.info.image_width, reader.info.image_height), room.upwards);
    jpeg_destroy_decompress(&reader.info);
    return is_read;
}

bool Decode(std::span<const uint8_t> file, const Room& room) {
    if (file.size() < 4) return false;
    if (file[0] == 0x89 && file[1] == 'P') return DecodePng(file, room);
    if (file[0] == 0xFF && file[1] == 0xD8) return DecodeJpeg(file, room);
    return false;
}

struct IndexedPixels {
    std::vector<uint32_t> colours;  // in memory as in Pixels
    std::vector<uint8_t> indices;
};

// None for a picture of more colours than a palette holds.
std::optional<IndexedPixels> FindPalette(const Pixels& pixels) {
    constexpr std::size_t MOST_COLOURS = 256;
    IndexedPixels picture;
    picture.indices.reserve(pixels.rgba.size() / 4);
    std::unordered_map<uint32_t, uint8_t> indices;
    for (std::size_t i = 0; i < pixels.rgba.size(); i += 4) {
        uint32_t colour = 0;
        std::memcpy(&colour, &pixels.rgba[i], 4);
        // Indices follow the order of first appearance. For a 257th colour the cast wraps to 0,
        // but the next line leaves before that is used.
        const auto [known, is_new] = indices.try_emplace(colour, static_cast<uint8_t>(picture.colours.size()));
        if (is_new && picture.colours.size() == MOST_COLOURS) return std::nullopt;
        if (is_new) picture.colours.push_back(colour);
        picture.indices.push_back(known->second);
    }
    return picture;
}

}  // namespace

std::optional<Pixels> DecodePicture(std::span<const uint8_t> file) {
    Pixels pixels;
    return Decode(file, MakeRoom(pixels, false)) ? std::optional(std::move(pixels)) : std::nullopt;
}

std::optional<TexturePixels> DecodeTexture(std::span<const uint8_t> file) {
    TexturePixels pixels;
    return Decode(file, MakeRoom(pixels, true)) ? std::optional(std::move(pixels)) : std::nullopt;
}

std::vector<uint8_t> EncodePng(const Pixels& pixels) {
    const std::size_t bytes = static_cast<std::size_t>(pixels.width) * static_cast<std::size_t>(pixels.height) * 4;
    // A negative side would wrap in the product above, so the sides are tested before the sizes
    // are compared.
    if (pixels.width <= 0 || pixels.height <= 0 || pixels.rgba.size() != bytes) {
        throw std::invalid_argument("Not the pixels of a picture");
    }
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    const void* data = pixels.rgba.data();
    // Drawn pictures have few colours. With a palette they are smaller, and read three times as fast.
    const std::optional<IndexedPixels> indexed = FindPalette(pixels);
    if (indexed) {
        image.format = PNG_FORMAT_RGBA_COLORMAP;
        image.colormap_entries = static_cast<png_uint_32>(indexed->colours.size());
        data = indexed->indices.data();
    }
    // The bound depends on the format and the number of palette entries, so both must be set by
    // now.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    // Size goes in as the room available and comes out as the bytes written. A row step of 0 means
    // rows without gaps.
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, data, 0,
                                   indexed ? indexed->colours.data() : nullptr)) {
        throw std::runtime_error(std::string("A picture cannot be packed: ") + image.message);
    }
    file.resize(size);
    return file;
}

std::vector<uint8_t> EncodePngUpwards(int width, int height, std::span<const uint8_t> rgba) {
    Pixels picture = {width, height, {}};
    picture.rgba.reserve(rgba.size());
    const auto row_size = static_cast<std::ptrdiff_t>(width) * 4;
    // Copies whole rows from the last to the first. With two pixels a row and three rows, these
    // are bytes 16 to 23, 8 to 15 and 0 to 7. The data must be whole rows, for the walk ends
    // exactly at the beginning.
    for (auto row = rgba.end(); row != rgba.begin(); row -= row_size) {
        picture.rgba.insert(picture.rgba.end(), row - row_size, row);
    }
    return EncodePng(picture);
}

}  // namespace engine
