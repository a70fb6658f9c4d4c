#include "game/town/behaviours/performance.h"

#include "game/town/buildings/building.h"

namespace game {

// Who comes during the opening sees this show; who comes later also stays for the next.
int32_t Performance::AddAudience() {
    constexpr int32_t OPENING_TICKS = 20;
    if (danceCount_ == 0) {
        danceCount_ = 1;
    } else if (dancerState_ == STATE_RUN && dancerFrame_ >= OPENING_TICKS) {
        danceCount_ = 2;
        return 2 * FRAME_LENGTH - dancerFrame_;
    }
    return FRAME_LENGTH;
}

void Performance::Update() {
    if (dancerState_ == STATE_IDLE) {
        if (danceCount_ < 1) return;
        dancerState_ = STATE_RUN;
        dancerFrame_ = 0;
    }
    Perform(dancerFrame_);
    if (++dancerFrame_ < FRAME_LENGTH) return;
    dancerFrame_ = 0;
    if (--danceCount_ > 0) return;
    dancerState_ = STATE_IDLE;
    // The spectators tidy up when they leave, unless all of them were called away before.
    if (!GetBuilding().GetStayObject(0, /*onlyArrived=*/true)) GetBuilding().ResetObjects();
}

void Performance::OnResetObjects() {
    dancerState_ = STATE_IDLE;
    dancerFrame_ = danceCount_ = 0;
    audienceTime_.fill(0);
}

void Performance::Serialize(library::OutputStream& stream) {
    WriteInts(stream, {dancerState_, dancerFrame_, danceCount_, audienceTime_[0], audienceTime_[1]});
}

void Performance::Deserialize(library::InputStream& stream) {
    ReadInts(stream, {&dancerState_, &dancerFrame_, &danceCount_, &audienceTime_[0], &audienceTime_[1]});
}

}  // namespace game
