// Texts drawn by the device. A picture comes as its width, its height and then a colour for each pixel,
// row by row from the top; a size as two floats. All big-endian.
#include "library/graphics/image.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/geometry/size.h"

namespace library {

namespace {

// Only phones and the editor draw texts.
VelmoPlugin::Bytes AskTextRenderer(std::string_view method, const JValues& arguments) {
    if (!IsAndroidRun() && !Config::NEXA_EDITOR) return {};
    return PluginBase::CallStatic<VelmoPlugin::Bytes>(PLUGIN_UTILITY, method, arguments);
}

}  // namespace

std::shared_ptr<Image> VelmoPlugin::MakeFontTexture(const std::string& text, int32_t color, int32_t size) {
    return MakeFontTexture(AskTextRenderer("makeFontTexture", {text, color, size}));
}

std::shared_ptr<Image> VelmoPlugin::MakeFontTextureBold(const std::string& text, int32_t color, int32_t size,
                                                        int32_t outlineWidth, int32_t outlineQuality) {
    return MakeFontTexture(AskTextRenderer("makeFontTextureBold", {text, color, size, outlineWidth, outlineQuality}));
}

std::shared_ptr<Image> VelmoPlugin::MakeFontTexture(const Bytes& data) {
    if (data.empty()) return nullptr;
    ByteArrayInputStream stream{std::span<const uint8_t>(data)};
    const int32_t width = StreamUtil::ReadInt(stream), height = StreamUtil::ReadInt(stream);
    const int64_t pixels_left = stream.Available() / 4;
    if (width <= 0 || height <= 0 || int64_t{width} * height > pixels_left) {
        throw FormatError("a text picture of " + std::to_string(width) + " x " + std::to_string(height) +
                          " pixels with " + std::to_string(pixels_left) + " of them");
    }
    std::vector<uint32_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (uint32_t& pixel : pixels) pixel = StreamUtil::ReadUnsignedInt(stream);
    return OnMainThread([&] {
        auto image = Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Default);
        image->SetARGBPixels(0, 0, width, height, pixels);
        return image;
    });
}

SizeF VelmoPlugin::GetFontTextureSize(const std::string& text, int32_t size) {
    const Bytes data = AskTextRenderer("getFontTextureSize", {text, size});
    if (data.empty()) return SizeF(0, 0);
    ByteArrayInputStream stream{std::span<const uint8_t>(data)};
    const float width = StreamUtil::ReadFloat(stream);
    return SizeF(width, StreamUtil::ReadFloat(stream));
}

}  // namespace library
