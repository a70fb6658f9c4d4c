#include "examples/showroom/library_paint.h"

#include "engine/host.h"
#include "engine/gpu/picture_codec.h"

namespace showroom {

LibraryPaint::LibraryPaint(library::Graphics& g, const Sheet& sheet, Box box, float percent) : g_(g) {
    const engine::PixelArea area = sheet.UseGpu(box);
    const float scale = percent > 0 ? percent / 100 : static_cast<float>(sheet.Scale());
    const int top = engine::GetHost().screen->Height() - area.y - area.height;
    g.ResetRender();
    g.Scale(scale * 100);
    g.SetOrigin(static_cast<float>(area.x) / scale, static_cast<float>(top) / scale);
    g.SetClip(0, 0, static_cast<float>(area.width) / scale, static_cast<float>(area.height) / scale);
    g.BeginGLRender();
}

LibraryPaint::~LibraryPaint() {
    g_.EndGLRender(true);
    library::Graphics::EndGUIGroup();
}

void PackageOfPictures::AddPicture(std::string_view rows) {
    const TypedPicture picture = ReadPicture(rows);
    engine::Pixels pixels{picture.width, picture.height, {}};
    for (const uint32_t argb : picture.argb) {
        for (const int shift : {16, 8, 0, 24}) pixels.rgba.push_back(static_cast<uint8_t>(argb >> shift));
    }
    library::ImageEntry entry;
    entry.file = std::to_string(pictures_) + ".png";
    entry.bin = true;
    writer_.AddFile(entry.file, engine::EncodePng(pixels));
    writer_.AddImage(pictures_++, entry);
}

void PackageOfPictures::AddSeb(const library::SebData::Source& seb) {
    library::SebEntry entry;
    entry.file = std::to_string(sebs_) + ".seb";
    writer_.AddFile(entry.file, seb);
    writer_.AddSeb(sebs_++, entry);
}

std::shared_ptr<library::ResourceManager> PackageOfPictures::Load() const {
    std::shared_ptr<library::ResourceManager> package = library::ResourceManager::Create();
    package->Load(writer_.ToByteArray());
    return package;
}

}  // namespace showroom
