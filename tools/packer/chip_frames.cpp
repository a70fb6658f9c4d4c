#include "tools/packer/chip_frames.h"

namespace pack {
namespace {

constexpr uint8_t SHADOW_ALPHA = 46, LIGHT_ALPHA = 110;

// Empty if the picture is. Its width is even, or a mirrored frame would shift it by a pixel.
Bitmap Trimmed(const art::Stratum& stratum) {
    const art::Picture trimmed = stratum.picture.Trimmed();
    const Rect area = trimmed.Area();
    if (area.w * area.h == 1 && !trimmed.At(area.x, area.y)) return {};
    const Bitmap bitmap =
        stratum.kind == art::Stratum::Kind::Light ? Bitmap(art::Light(trimmed, art::LAMPLIGHT)) : trimmed;
    return bitmap.Within({area.x, area.y, area.w + area.w % 2, area.h});
}

// A marker of one pixel: mirrored, it stays in its place only to within a pixel, which no use of it minds.
Piece MarkerAt(int kind, Point at) { return Piece::Marker(kind, {at.x, at.y, 1, 1}); }

Frame ChipFrame(Sheet& sheet, std::span<const art::ChipSet> looks, std::size_t index) {
    const art::ChipFrame& first = looks[0][index];
    Frame frame;
    for (Point fire : first.fires) frame.push_back(MarkerAt(FIRE_POINT, fire));
    for (std::size_t i = 0; i < first.strata.size(); ++i) {
        Seasonal seasons;
        for (std::size_t s = 0; s < SEASONS; ++s) seasons[s] = Trimmed(looks[s % looks.size()][index].strata[i]);
        Piece piece = sheet.Add(seasons);
        if (piece.image == Piece::NONE) continue;
        const art::Stratum& stratum = first.strata[i];
        if (stratum.kind == art::Stratum::Kind::Shadow) piece = piece.Blended(Blend::Translucent, SHADOW_ALPHA);
        if (stratum.kind == art::Stratum::Kind::Light) piece = piece.Blended(Blend::Light, LIGHT_ALPHA);
        if (stratum.depth) frame.push_back(MarkerAt(Piece::DEPTH, *stratum.depth));
        frame.push_back(piece);
        if (i > 0) continue;
        for (Point point : first.points) frame.push_back(MarkerAt(FIRE_POINT, point));
    }
    for (Point lamp : first.lamps) frame.push_back(MarkerAt(LAMP_POINT, lamp));
    return frame;
}

}  // namespace

Frames ChipFrames(Sheet& sheet, std::span<const art::ChipSet> looks) {
    Frames frames;
    for (std::size_t i = 0; i < looks[0].size(); ++i) frames.push_back(ChipFrame(sheet, looks, i));
    return frames;
}

}  // namespace pack
