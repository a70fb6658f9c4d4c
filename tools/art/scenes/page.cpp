#include "tools/art/scenes/page.h"

#include "tools/art/interface/frames.h"
#include "tools/art/interface/text.h"

namespace art {
namespace {

constexpr int MARGIN = 10, GAP = 7, CAPTION = 9;

std::string Capitals(std::string_view s) {
    std::string out(s);
    for (char& c : out) c = c == '_' ? ' ' : char(std::toupper(static_cast<unsigned char>(c)));
    return out;
}

int WidthOf(const Exhibit& e) {
    return std::max(e.picture.Width(), e.caption.empty() ? 0 : CaptionWidth(Capitals(e.caption)));
}

}  // namespace

std::vector<Page::Place> Page::Arrange(const std::vector<Exhibit>& exhibits, int& height) const {
    std::vector<Place> places;
    const int right = sheet_.Width() - MARGIN - 8;
    height = 10;
    for (std::size_t first = 0; first < exhibits.size();) {
        std::size_t last = first;
        int x = MARGIN + 8, tall = 0;
        bool captioned = false;
        for (; last < exhibits.size() && (last == first || x + WidthOf(exhibits[last]) <= right); ++last) {
            places.push_back({x, 0});
            x += WidthOf(exhibits[last]) + GAP;
            tall = std::max(tall, exhibits[last].picture.Height());
            captioned |= !exhibits[last].caption.empty();
        }
        for (; first < last; ++first) places[first].foot = height + tall;
        height += tall + (captioned ? CAPTION : 0) + GAP;
    }
    return places;
}

std::vector<Point> Page::Gallery(std::string_view heading, const std::vector<Exhibit>& exhibits, Colour paper) {
    int height = 0;
    const std::vector<Place> places = Arrange(exhibits, height);
    const Rect card{MARGIN, y_ + 8, sheet_.Width() - 2 * MARGIN, height};
    Plate(sheet_, card, Ink, 3, Corner::Notch);
    Plate(sheet_, card.Inset(1), paper, 3, Corner::Notch);
    const int tag = CaptionWidth(Capitals(heading)) + 10;
    Plate(sheet_, {card.x + 8, card.y - 5, tag, 12}, RedDeep, 2);
    Bevel(sheet_, {card.x + 9, card.y - 4, tag - 2, 10}, Coral, Red, RedDark, 1);
    Caption(sheet_, card.x + 13, card.y - 2, Capitals(heading), {White});
    std::vector<Point> origins;
    for (std::size_t i = 0; i < exhibits.size(); ++i) {
        const Exhibit& e = exhibits[i];
        const int room = WidthOf(e), foot = card.y + places[i].foot;
        origins.push_back(Point{places[i].x + (room - e.picture.Width()) / 2, foot - e.picture.Height()} +
                          e.picture.Origin());
        sheet_.Draw(e.picture, origins.back());
        if (!e.caption.empty())
            Caption(sheet_, places[i].x + (room - CaptionWidth(Capitals(e.caption))) / 2, foot + 3, Capitals(e.caption),
                    {BarkDark});
    }
    card_ = card;
    y_ = card.Bottom();
    return origins;
}

Exhibit Drawn(int width, int height, std::string_view caption, const std::function<void(Picture&)>& draw) {
    Picture p(width, height);
    draw(p);
    return {p, std::string(caption)};
}

}  // namespace art
