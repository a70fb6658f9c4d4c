// Many frames side by side, to be looked at. Without MIYAKO_SHOTS in the environment it does nothing.
#pragma once

#include <string>

#include "engine/gpu/picture_codec.h"
#include "engine/host.h"

namespace game {

class ContactSheet {
public:
    explicit ContactSheet(std::string name);  // its pages are NAME-1.png and so on
    ~ContactSheet();

    void Add(engine::Host& host, bool isAtLeft);  // the frame that was drawn last; of a wide one its middle

private:
    void WritePage();

    std::string path_;  // without the page's number; empty: no pictures are wanted
    engine::Pixels page_;
    int pages_ = 0, tiles_ = 0;  // written so far, and on the present page
};

}  // namespace game
