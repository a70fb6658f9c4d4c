// Shows nothing, and holds the game up for some frames.
#include "game/forms/screens/shared/screen.h"

namespace game {

namespace {

class WaitScreen final : public Screen {
public:
    WaitScreen(ScreenType type, int32_t frames) : Screen(type), frames_(frames) {}

private:
    void OnUpdate() override {
        if (frame_ >= frames_) Pop();
    }

    const int32_t frames_;
};

}  // namespace

screens::ScreenPtr screens::MakeWait(int32_t frames) {
    return std::make_shared<WaitScreen>(SubForm::TYPE_WAIT, frames);
}

// Compiled code needs no warming up, so this one is over at once.
screens::ScreenPtr screens::MakeMethodLoader() { return std::make_shared<WaitScreen>(SubForm::TYPE_METHOD_LOADER, 0); }

}  // namespace game
