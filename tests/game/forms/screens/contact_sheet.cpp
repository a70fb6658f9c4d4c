/*
 * Collects copies of the screen as tiles and writes them as PNG pages under the folder that
 * MIYAKO_SHOTS names. The constructor settles through path_ whether frames are kept, Add writes a
 * page as soon as it is full, and the destructor writes what is left. The tiles of a page must be
 * of one size, since the first sets the grid.
 */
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
    if (!tiles_.empty()) WritePage();
}

void ContactSheet::Add(engine::Host& host, bool isAtLeft) {
    if (path_.empty()) return;
    const int height = host.screen->Height(), width = std::min(host.screen->Width(), height * 25 / 24);
    const int cut = isAtLeft ? 0 : (host.screen->Width() - width) / 2;
    tiles_.push_back({width, height, host.gpu->ReadPixels(0, {cut, 0, width, height})});
    // A screen 480 high gives tiles 500 wide: 4 columns by 3 rows, so the twelfth tile fills the
    // page.
    if (CountTiles() == std::max(PAGE_WIDTH / width, 1) * std::max(PAGE_HEIGHT / height, 1)) WritePage();
}

void ContactSheet::WritePage() {
    constexpr int BYTES = 4;
    const int width = tiles_[0].width, height = tiles_[0].height;
    // Rows are rounded up: 5 tiles in 4 columns need (5 + 3) / 4 = 2.
    const int columns = std::clamp(PAGE_WIDTH / width, 1, CountTiles()), rows = (CountTiles() + columns - 1) / columns;
    engine::Pixels page{columns * width, rows * height, {}};
    // Places without a tile stay opaque white.
    page.rgba.resize(page.width * page.height * BYTES, 255);
    for (int tile = 0; tile < CountTiles(); ++tile) {
        const int left = tile % columns * width, top = tile / columns * height;
        for (int y = 0; y < height; ++y) {  // the GPU's pictures begin with the lowest row
            std::copy_n(tiles_[tile].rgba.begin() + (height - 1 - y) * width * BYTES, width * BYTES,
                        page.rgba.begin() + ((top + y) * page.width + left) * BYTES);
        }
    }
    const std::vector<uint8_t> png = engine::EncodePng(page);
    std::ofstream(path_ + "-" + std::to_string(++pages_) + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    tiles_.clear();
}

}  // namespace game
