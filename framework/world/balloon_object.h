// A speech balloon in the world. It ages while it is drawn, so that it can be read at any speed of the game and
// waits while a window covers the world. Never saved.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "framework/world/world_object.h"
#include "library/media/balloon.h"

namespace framework {

class BalloonObject : public WorldObject {
public:
    using Styles = BalloonStyles;

    // It shows after `delay` frames for `length` frames; −1: until somebody ends it.
    BalloonObject(int32_t length, int32_t delay, Styles style);  // an empty one
    BalloonObject(std::string_view text, int32_t length, int32_t delay, uint32_t color, Styles style);
    BalloonObject(std::shared_ptr<library::Seb> seb, int32_t sebFrame, int32_t length, int32_t delay, Styles style);
    BalloonObject(const library::Balloon& balloon, int32_t length, int32_t delay, Styles style);

    static int32_t GetH(Styles style, int32_t frame);  // pixels by which it is lifted

    // Draw one at once, as it looks `time` frames after it appeared.
    static void Show(library::Graphics& g, int32_t x, int32_t y, int32_t h, std::string_view text, uint32_t color,
                     Styles style, int32_t time);
    static void Show(library::Graphics& g, int32_t x, int32_t y, int32_t h, std::shared_ptr<library::Seb> seb,
                     int32_t sebFrame, Styles style, int32_t time);
    static void Show(library::Graphics& g, int32_t x, int32_t y, int32_t h, library::Balloon& balloon, Styles style,
                     int32_t time);

    library::Balloon balloon_;
    int32_t balloonId_ = -1;   // its kind in VfFukidashi
    bool playingOnly_ = true;  // hidden while the world is paused

protected:
    void OnUpdate() override;
    void OnDynamicRender(library::Graphics& g) override;

private:
    void Age();

    int32_t delay_;
    int32_t frame_ = 0;
    int32_t length_;
    Styles style_;
    int32_t lastAppFrame_ = -1;  // of its last update
};

}  // namespace framework
