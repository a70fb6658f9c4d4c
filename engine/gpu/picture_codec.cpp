#include "engine/gpu/picture_codec.h"

#include <csetjmp>
#include <cstddef>
#include <cstdio>
#include <stdexcept>
#include <string>

#include <jpeglib.h>
#include <png.h>

namespace engine {

namespace {

constexpr std::size_t LARGEST_SIDE = 16384;
// No picture is packed tighter than one bit a pixel under the best rate of its compression. A file that
// claims more is damaged, and gets no memory.
constexpr std::size_t MOST_PIXELS_PER_BYTE = 8 * 1032;

bool IsPlausible(std::size_t width, std::size_t height, std::size_t file_size) {
    return width > 0 && height > 0 && width <= LARGEST_SIDE && height <= LARGEST_SIDE &&
           width * height <= file_size * MOST_PIXELS_PER_BYTE;
}

Pixels MakePixels(std::size_t width, std::size_t height) {
    return {static_cast<int>(width), static_cast<int>(height), std::vector<uint8_t>(width * height * 4)};
}

std::optional<Pixels> DecodePng(std::span<const uint8_t> file) {
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return std::nullopt;
    if (!IsPlausible(image.width, image.height, file.size())) {
        png_image_free(&image);
        return std::nullopt;
    }
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels = MakePixels(image.width, image.height);
    if (!png_image_finish_read(&image, nullptr, pixels.rgba.data(), 0, nullptr)) return std::nullopt;
    return pixels;
}

struct JpegReader {
    jpeg_decompress_struct info;
    jpeg_error_mgr errors;
    std::jmp_buf on_error;
};

// The library reports errors by leaving through a jump, so these two own nothing that needs a destructor.

bool ReadJpegHead(JpegReader& reader, std::span<const uint8_t> file) {
    if (setjmp(reader.on_error)) return false;
    jpeg_create_decompress(&reader.info);
    jpeg_mem_src(&reader.info, file.data(), file.size());
    jpeg_read_header(&reader.info, TRUE);
    reader.info.out_color_space = JCS_EXT_RGBA;
    return true;
}

bool ReadJpegRows(JpegReader& reader, uint8_t* rgba) {
    if (setjmp(reader.on_error)) return false;
    jpeg_start_decompress(&reader.info);
    const std::size_t row = std::size_t{reader.info.output_width} * 4;
    while (reader.info.output_scanline < reader.info.output_height) {
        JSAMPROW place = rgba + reader.info.output_scanline * row;
        jpeg_read_scanlines(&reader.info, &place, 1);
    }
    jpeg_finish_decompress(&reader.info);
    return reader.errors.num_warnings == 0;
}

std::optional<Pixels> DecodeJpeg(std::span<const uint8_t> file) {
    JpegReader reader = {};
    reader.info.err = jpeg_std_error(&reader.errors);
    reader.info.client_data = &reader;
    reader.errors.error_exit = [](j_common_ptr info) {
        std::longjmp(static_cast<JpegReader*>(info->client_data)->on_error, 1);
    };
    reader.errors.output_message = [](j_common_ptr) {};
    std::optional<Pixels> pixels;
    if (ReadJpegHead(reader, file) && IsPlausible(reader.info.image_width, reader.info.image_height, file.size())) {
        pixels = MakePixels(reader.info.image_width, reader.info.image_height);
        if (!ReadJpegRows(reader, pixels->rgba.data())) pixels.reset();
    }
    jpeg_destroy_decompress(&reader.info);
    return pixels;
}

}  // namespace

std::optional<Pixels> DecodePicture(std::span<const uint8_t> file) {
    if (file.size() < 4) return std::nullopt;
    if (file[0] == 0x89 && file[1] == 'P') return DecodePng(file);
    if (file[0] == 0xFF && file[1] == 0xD8) return DecodeJpeg(file);
    return std::nullopt;
}

std::vector<uint8_t> EncodePng(const Pixels& pixels) {
    const std::size_t bytes = static_cast<std::size_t>(pixels.width) * static_cast<std::size_t>(pixels.height) * 4;
    if (pixels.width <= 0 || pixels.height <= 0 || pixels.rgba.size() != bytes) {
        throw std::invalid_argument("Not the pixels of a picture");
    }
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::vector<uint8_t> file(size);
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.rgba.data(), 0, nullptr)) {
        throw std::runtime_error(std::string("A picture cannot be packed: ") + image.message);
    }
    file.resize(size);
    return file;
}

std::vector<uint8_t> EncodePngUpwards(int width, int height, std::span<const uint8_t> rgba) {
    Pixels picture = {width, height, {}};
    picture.rgba.reserve(rgba.size());
    const auto row_size = static_cast<std::ptrdiff_t>(width) * 4;
    for (auto row = rgba.end(); row != rgba.begin(); row -= row_size) {
        picture.rgba.insert(picture.rgba.end(), row - row_size, row);
    }
    return EncodePng(picture);
}

}  // namespace engine
