#include "tools/packer/parts.h"

namespace pack {

Frame ThreeParts(const Piece& bar, int left, int right) {
    const Rect r = bar.Area();
    return {bar.Part({r.x, r.y, left, r.h}), bar.Part({r.x + left, r.y, r.w - left - right, r.h}),
            bar.Part({r.Right() - right, r.y, right, r.h})};
}

Frame NineParts(const Piece& box, int sides, int top, int bottom) {
    const Rect r = box.Area();
    Frame parts;
    int y = r.y;
    for (int height : {top, r.h - top - bottom, bottom}) {
        parts = Joined(std::move(parts), ThreeParts(box.Part({r.x, y, r.w, height}), sides));
        y += height;
    }
    return parts;
}

Frames OneByOne(const Frame& pieces) {
    Frames frames;
    for (const Piece& piece : pieces) frames.push_back({piece.Moved(Point{} - piece.at)});
    return frames;
}

Frames FramesOf(Sheet& sheet, const std::vector<art::Picture>& pictures) {
    Frames frames;
    for (const art::Picture& picture : pictures) frames.push_back({sheet.Add(picture)});
    return frames;
}

void SetOn(Package& package, std::string_view set, std::string_view image, const std::vector<art::Picture>& pictures,
           const Place& place) {
    package.Set(set, FramesOf(package.Image(image, place), pictures), place);
}

Frame Joined(Frame first, const Frame& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

Piece Sample(Sheet& sheet, art::Colour colour) { return sheet.Add(art::Picture(4, 4, {}, colour)); }

}  // namespace pack
