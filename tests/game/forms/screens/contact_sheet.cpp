#include "tests/game/forms/screens/contact_sheet.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/gpu/gpu.h"
#include "engine/screen.h"

namespace game {

ContactSheet::ContactSheet(std::string name) {
    const char* const folder = std::getenv("MIYAKO_SHOTS");
    if (!folder) return;
    std::filesystem::create_directories(folder);
    path_ = std::filesystem::path(folder) / name;
}

ContactSheet::~ContactSheet() {
    if (tiles_ > 0) WritePage();
}

void ContactSheet::Add(engine::Host& host, bool isAtLeft) {
    if (path_.empty()) return;
    constexpr int PAGE_WIDTH = 2000, PAGE_HEIGHT = 1720, BYTES = 4;
    const int height = host.screen->Height(), width = std::min(host.screen->Width(), height * 25 / 24);
    const int columns = std::max(PAGE_WIDTH / width, 1), rows = std::max(PAGE_HEIGHT / height, 1);
    if (tiles_ == 0) {
        page_ = {columns * width, rows * height, {}};
        page_.rgba.resize(page_.width * page_.height * BYTES, 255);
    }

    const int cut = isAtLeft ? 0 : (host.screen->Width() - width) / 2;
    const std::vector<uint8_t> upwards = host.gpu->ReadPixels(0, {cut, 0, width, height});
    const int left = tiles_ % columns * width, top = tiles_ / columns * height;
    for (int y = 0; y < height; ++y) {
        std::copy_n(upwards.begin() + (height - 1 - y) * width * BYTES, width * BYTES,
                    page_.rgba.begin() + ((top + y) * page_.width + left) * BYTES);
    }
    if (++tiles_ == columns * rows) WritePage();
}

void ContactSheet::WritePage() {
    const std::vector<uint8_t> png = engine::EncodePng(page_);
    std::ofstream(path_ + "-" + std::to_string(++pages_) + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    tiles_ = 0;
}

}  // namespace game
