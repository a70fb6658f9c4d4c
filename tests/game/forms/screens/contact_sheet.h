// Many frames side by side, to be looked at. Without MIYAKO_SHOTS in the environment it does nothing.
#pragma once

#include <string>
#include <vector>

#include "engine/gpu/picture_codec.h"
#include "engine/host.h"

namespace game {

class ContactSheet {
public:
    explicit ContactSheet(std::string name);  // its pages are NAME-1.png and so on
    ~ContactSheet();

    void Add(engine::Host& host, bool isAtLeft);  // the frame that was drawn last; of a wide one its middle

private:
    static constexpr int PAGE_WIDTH = 2000, PAGE_HEIGHT = 1720;  // at most

    int CountTiles() const { return static_cast<int>(tiles_.size()); }
    void WritePage();

    std::string path_;                   // without the page's number; empty: no pictures are wanted
    std::vector<engine::Pixels> tiles_;  // of the next page, from the bottom up
    int pages_ = 0;                      // written so far
};

}  // namespace game
