// The window, or the picture that stands for it when the program runs off screen.
#pragma once

#include <string>

namespace engine {

class Input;

enum class Orientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, Automatic = 5 };

class Screen {
public:
    virtual ~Screen() = default;
    virtual int Width() const = 0;  // pixels; a change shows in the next frame
    virtual int Height() const = 0;
    virtual void SetSize(int width, int height) = 0;
    virtual Orientation GetOrientation() const = 0;              // a desktop answers by the window's shape
    virtual void SetOrientation(Orientation /*orientation*/) {}  // a window stays as the player has it
    virtual bool IsFocused() const = 0;
    virtual void SetTextInput(bool enabled, int x, int y, int height) = 0;  // where a composition may appear
    // What an input method holds that is not final yet; to be shown behind the text so far.
    virtual std::string Composition() const = 0;
    bool IsComposing() const { return !Composition().empty(); }
    virtual void SetClipboard(const std::string& /*text*/) {}
    virtual std::string Clipboard() const { return ""; }

    // The frame loop calls these.
    virtual bool PollEvents(Input& input) = 0;  // false: the player closes the window
    virtual bool IsVisible() const = 0;         // neither minimised nor hidden
    virtual void Present() = 0;                 // shows what was drawn
};

}  // namespace engine
