// A page of exhibits: galleries of pictures with captions, one below the other.
#pragma once
#include <string>

#include "tools/art/base/picture.h"

namespace art {

struct Exhibit {
    Picture picture;
    std::string caption = {};
};

class Page {
public:
    explicit Page(int width) : sheet_(width, 4000, {}, TileDeep) {}

    // Puts the exhibits into rows on a card of paper. Returns where the origin of each came to lie.
    std::vector<Point> Gallery(std::string_view heading, const std::vector<Exhibit>&, Colour paper = Paper);
    Rect LastCard() const { return card_; }
    Picture Finished() const { return sheet_.Cropped({0, 0, sheet_.Width(), y_ + 10}); }

private:
    struct Place {  // left edge and lower edge of an exhibit
        int x, foot;
    };
    std::vector<Place> Arrange(const std::vector<Exhibit>&, int& height) const;
    Picture sheet_;
    Rect card_;
    int y_ = 6;
};

// A picture drawn by a function, such as a control of the interface.
Exhibit Drawn(int width, int height, std::string_view caption, const std::function<void(Picture&)>& draw);

}  // namespace art
