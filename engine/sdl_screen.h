// The window and what comes in through it: mouse, touches, keys, text and game pads.
#pragma once

#include <SDL.h>

#include <optional>
#include <vector>

#include "engine/display_end.h"
#include "engine/gpu/picture_codec.h"
#include "engine/input/input.h"
#include "engine/screen.h"

namespace engine {

class SdlScreen final : public Screen {
public:
    // Opens the window with a context for the GPU. Throws std::runtime_error when there is no display.
    SdlScreen(int width, int height, const char* title);
    ~SdlScreen() override;

    void SetIcon(Pixels icon);

    int Width() const override;
    int Height() const override;
    void SetSize(int width, int height) override;
    Orientation GetOrientation() const override;
    bool IsFocused() const override { return focused_; }
    void SetTextInput(bool enabled, int x, int y, int height) override;
    std::string Composition() const override { return composition_; }
    void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }
    std::string Clipboard() const override;
    bool PollEvents(Input& input) override;
    bool IsVisible() const override { return visible_; }
    void Present() override;

private:
    bool OpenWindow(int width, int height, const char* title);
    void HandleWindow(const SDL_WindowEvent& event, Input& input);
    void HandleMouse(const SDL_Event& event, Input& input);
    void HandleTouch(const SDL_TouchFingerEvent& event, Input& input);
    std::optional<int> NumberFinger(SDL_FingerID id, TouchPhase phase);
    void HandlePads(const SDL_Event& event, Input& input);

    SDL_Window* window_ = nullptr;
    SDL_GLContext context_ = nullptr;
    std::optional<DisplayEnd> display_end_;
    SDL_GameController* pad_ = nullptr;
    std::vector<std::optional<SDL_FingerID>> fingers_;  // by their numbers
    bool closed_ = false;
    bool focused_ = true;  // until told otherwise: without a window manager nobody tells
    bool visible_ = true;
    std::string composition_;
};

}  // namespace engine
