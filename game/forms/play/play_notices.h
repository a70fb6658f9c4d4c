// What the town tells by itself. The clouds of the opening, a rise of the development points and the praise of a job's
// master slide over it without stopping it.
#pragma once

#include <cstdint>
#include <memory>

namespace library {
class TextLayout;
}

namespace game {

struct PlayNotices {
    bool cloudShow_ = false;  // they part when the screen opens
    int32_t cloudFrame_ = 0;

    bool townDevUpShow_ = false;
    int32_t townDevUpValue_ = 0;  // by so many points
    int32_t townDevUpFrame_ = 0;

    std::unique_ptr<library::TextLayout> textJobMaster_;  // null until the master is named
    int32_t jobMasterPage_ = 0;                           // the notice's frame at which the page in it began
    bool jobMasterSkip_ = false;                          // the player has hurried it
};

}  // namespace game
