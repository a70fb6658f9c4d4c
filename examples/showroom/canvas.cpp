#include "examples/showroom/canvas.h"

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
    const TypedPicture picture = ReadPicture(rows);
    auto image = library::Image::CreateImage(picture.width, picture.height, library::Image::Format::ARGB32,
                                             library::Image::Filter::Point);
    image->SetARGBPixels(0, 0, picture.width, picture.height, picture.argb);
    return image;
}

}  // namespace showroom
