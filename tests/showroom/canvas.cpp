#include "tests/showroom/canvas.h"

#include <vector>

#include "engine/host.h"
#include "library/graphics/image.h"

namespace showroom {

Canvas::Canvas(Sheet& sheet, Box page) : sheet_(sheet) {
    const engine::PixelArea area = sheet.UseGpu(page);
    const int top = engine::GetHost().screen->Height() - area.y - area.height;
    const float scale = static_cast<float>(sheet.Scale());
    paper_ = {static_cast<float>(area.x) / scale, static_cast<float>(top) / scale, page.width, page.height};
    sheet.Leave();
    library::Graphics::InitGUIGroup();
    g_.ResetRender();
    g_.SetRenderRect(area.x, top, area.width, area.height);
    g_.Scale(scale * 100);
}

Canvas::~Canvas() {
    g_.EndGLRender(true);
    library::Graphics::EndGUIGroup();
    sheet_.Enter(paper_);
}

std::shared_ptr<library::Image> MakeImage(std::string_view rows) {
    while (rows.starts_with('\n')) rows.remove_prefix(1);
    const int width = static_cast<int>(rows.find('\n')), height = static_cast<int>(rows.size()) / (width + 1);
    engine::Gpu& gpu = *engine::GetHost().gpu;
    const engine::TextureId texture = MakePicture(rows);
    const std::vector<uint8_t> upwards = gpu.ReadPixels(texture, {0, 0, width, height});
    gpu.DeleteTexture(texture);

    std::vector<uint32_t> pixels;
    for (int y = height - 1; y >= 0; --y) {
        for (int x = 0; x < width; ++x) {
            const uint8_t* p = &upwards[static_cast<std::size_t>(y * width + x) * 4];
            pixels.push_back(library::Graphics::GetColorOfRGB(p[0], p[1], p[2], p[3]));
        }
    }
    auto image =
        library::Image::CreateImage(width, height, library::Image::Format::ARGB32, library::Image::Filter::Point);
    image->SetARGBPixels(0, 0, width, height, pixels);
    return image;
}

}  // namespace showroom
