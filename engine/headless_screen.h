// A screen that nobody sees, drawn by the processor.
#pragma once

#include "engine/screen.h"

namespace engine {

class HeadlessScreen final : public Screen {
public:
    // Makes the context that the GPU needs. Throws std::runtime_error when the drivers are missing.
    HeadlessScreen(int width, int height);
    ~HeadlessScreen() override;

    int Width() const override { return width_; }
    int Height() const override { return height_; }
    void SetSize(int width, int height) override;
    Orientation GetOrientation() const override;
    bool IsFocused() const override { return true; }
    void SetTextInput(bool, int, int, int) override {}
    std::string Composition() const override { return ""; }
    bool PollEvents(Input&) override { return true; }
    bool IsVisible() const override { return true; }
    void Present() override {}

private:
    int width_, height_;
    void* display_ = nullptr;
    void* context_ = nullptr;
};

}  // namespace engine
