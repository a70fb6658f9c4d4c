/*
 * Draws the images and sets of a package onto captioned PNG pages, once for each season if it has
 * them. For a season, the sheets are first rendered into a map by image number, and the frames of
 * the sets are then composed from that map. The results go to a Pages object, which lays them out
 * in rows and adds a page to the shared Files map when the next picture does not fit. The last
 * page is still pending after the final Add, so a closing Turn must write it.
 */
#include "tools/packer/contact_sheet.h"

#include <algorithm>
#include <utility>

#include "tools/art/interface/text.h"

namespace pack {

namespace {

constexpr int PAGE_WIDTH = 900, PAGE_HEIGHT = 620, MARGIN = 4, CAPTION_HEIGHT = 8, ZOOM = 2;
constexpr uint32_t PAGE_COLOUR = 0xFF4A4E60, GROUND_COLOUR = 0xFF8A9A88;

Bitmap Caption(std::string text) {
    for (char& letter : text) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
    art::Picture picture(art::CaptionWidth(text) + 1, CAPTION_HEIGHT);
    art::Caption(picture, 0, 0, text, art::White);
    return picture;
}

// A negative weight darkens, and the clamp keeps a channel from spilling into its neighbour. With
// 100 below, 200 above and weight 128 the sum is 100 + 200 * 128 / 255 = 200; with -128 it is 0.
uint32_t Mix(uint32_t below, uint32_t above, int weight) {  // adds `weight` / 255 of the one to the other
    uint32_t mixed = 0xFF000000;
    for (const int shift : {16, 8, 0}) {
        const int value =
            static_cast<int>(below >> shift & 255) + static_cast<int>(above >> shift & 255) * weight / 255;
        mixed |= static_cast<uint32_t>(std::clamp(value, 0, 255)) << shift;
    }
    return mixed;
}

void DrawPiece(Bitmap& to, const Piece& piece, const Bitmap& image) {
    const Rect from = piece.source;
    art::EachPixel({0, 0, from.w, from.h}, [&](int i, int j) {
        const uint32_t argb =
            image.At(from.x + (piece.flip_x ? from.w - 1 - i : i), from.y + (piece.flip_y ? from.h - 1 - j : j));
        // Plain keeps the pixel's own alpha. Other blends scale it by the top byte of the piece's
        // argb: 200 under 128 gives 200 * 128 / 255 = 100.
        const uint32_t alpha = (argb >> 24) * (piece.blend == Blend::Plain ? 255 : piece.argb >> 24) / 255;
        const int x = piece.at.x + i, y = piece.at.y + j, weight = static_cast<int>(alpha);
        if (piece.blend == Blend::Light) to.Set(x, y, Mix(to.At(x, y), argb, weight));
        else if (piece.blend == Blend::Shadow) to.Set(x, y, Mix(to.At(x, y), argb, -weight));
        else to.Blend(x, y, alpha << 24 | (argb & 0xFFFFFF));
    });
}

bool IsDrawn(const Piece& piece) { return piece.image >= 0; }

Bitmap DrawFrame(const Frame& frame, const std::map<int, Bitmap>& images) {
    Rect area;
    for (const Piece& piece : frame) {
        if (IsDrawn(piece)) area = Union(area, piece.Area());
    }
    if (area.w == 0) return {};
    Bitmap picture(area.Inset(-1), GROUND_COLOUR);
    for (const Piece& piece : frame) {
        if (IsDrawn(piece)) DrawPiece(picture, piece, images.at(piece.image));
    }
    // Markers come after the pieces, so that no piece covers them.
    for (const Piece& piece : frame) {
        if (piece.image < Piece::NONE) picture.Set(piece.at.x, piece.at.y, 0xFF00FF00);
    }
    picture.Set(0, 0, 0xFFFF0000);
    return picture;
}

// Sets pictures side by side like words, each below its caption, and begins new lines and pages as needed.
class Pages {
public:
    Pages(std::string name, Files& files) : name_(std::move(name)), files_(files) {}

    void Add(const std::string& text, const Bitmap& picture) {
        const Bitmap caption = Caption(text);
        const Rect area = picture.Area();
        const int width = std::max(area.w, caption.Area().w), height = CAPTION_HEIGHT + area.h;
        // used_.h is the lowest edge reached on the page so far, so the new row clears even the
        // tallest picture above it.
        if (next_.x + width > PAGE_WIDTH) next_ = {MARGIN, used_.h + MARGIN};
        // A picture taller than a page is still placed: Turn does nothing on an empty page, and a
        // page is sized by what it holds.
        if (next_.y + height > PAGE_HEIGHT) Turn();
        placed_.push_back({caption, next_});
        placed_.push_back({picture, next_ + Point{-area.x, CAPTION_HEIGHT - area.y}});
        used_ = Union(used_, {0, 0, next_.x + width, next_.y + height});
        next_.x += width + MARGIN;
    }

    void Turn() {
        if (placed_.empty()) return;
        Bitmap page({0, 0, used_.w + MARGIN, used_.h + MARGIN}, PAGE_COLOUR);
        for (const auto& [picture, at] : placed_) page.Draw(picture, at);
        files_[name_ + "_" + std::to_string(++count_) + ".png"] = page.Enlarged(ZOOM).ToPng();
        placed_.clear();
        next_ = {MARGIN, MARGIN};
        used_ = {};
    }

private:
    std::string name_;
    Files& files_;
    std::vector<std::pair<Bitmap, Point>> placed_;
    Point next_{MARGIN, MARGIN};
    Rect used_;
    int count_ = 0;
};

void AddSeason(const Package& package, int season, Files& files) {
    const std::string name = package.Name() + (package.HasSeasons() ? std::to_string(season) : "");
    std::map<int, Bitmap> images;
    Pages pictures(name + "_images", files);
    for (const auto& [number, image] : package.Images()) {
        // Needed in each season, even when the image pages are skipped, because the frames of the
        // sets are drawn from it.
        images[number] = image.sheet.Render(season);
        if (season > 0) continue;
        Bitmap shown(images[number].Area(), GROUND_COLOUR);
        shown.Draw(images[number]);
        pictures.Add(std::to_string(number) + " " + image.name, shown);
    }
    pictures.Turn();

    Pages sets(name + "_sets", files);
    for (const auto& [number, set] : package.Sets()) {
        std::string title = std::to_string(number) + " " + set.name + " ";
        for (std::size_t i = 0; i < set.frames.size(); ++i) {
            const Bitmap frame = DrawFrame(set.frames[i], images);
            // The exchange empties the title at its first use, so the captions run "3 Bar 0", "1",
            // "2". A frame with nothing drawn is left out, but the others keep their numbers.
            if (frame.Area().w > 0) sets.Add(std::exchange(title, "") + std::to_string(i), frame);
        }
    }
    sets.Turn();
}

}  // namespace

Files ContactSheets(const Package& package) {
    Files files;
    for (int season = 0; season < (package.HasSeasons() ? SEASONS : 1); ++season) AddSeason(package, season, files);
    return files;
}

}  // namespace pack
