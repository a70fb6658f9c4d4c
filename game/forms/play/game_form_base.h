// What the play screen does whatever its state is: the music, the autosave, and the town's rules of a tick.
#pragma once

#include <cstdint>

#include "framework/world/camera.h"
#include "game/forms/parts/my_form_base.h"
#include "library/types/geometry/location.h"

namespace game {

class GameFormBase : public MyFormBase {
public:
    static constexpr int32_t TOP_INFO_BAR = 19;  // its height

    // Where the map is shown. It follows the size of the view.
    static constexpr int32_t VIEW_X = 0, VIEW_Y = 0;
    static inline int32_t VIEW_W = 240, VIEW_H = 240;

    GameFormBase();

    void DrawTopBar(library::Graphics& g);
    void SetFadeBgm(int32_t length);  // the town's tune dies away in so many ticks

    void ComUpdate();  // begins every tick
    // One tick of the town. True: it ended early, since an event has opened a form or changed the screen's state.
    bool GameUpdate();

    framework::Camera::MoveCursorResult moveCursor_;                  // in this tick
    library::Location lastCursorLocation_ = library::Location::Null;  // at the end of the last frame
    bool fadeBgm_ = false;
    int32_t fadeBgmFrame_ = 0, fadeBgmLength_ = 0;
    int32_t lastBgm_ = -1;

protected:
    static constexpr int32_t SILENCE = -1;

    virtual int32_t ChooseBgm() const = 0;  // a sound, or SILENCE
    virtual bool IsTownRunning() const = 0;

private:
    void UpdateBgm();
    void FadeBgm(bool is_town_tune);
};

}  // namespace game
