/*
 * Opens the SDL window with its OpenGL ES context and translates what SDL reports into calls on
 * Input. PollEvents empties the event queue and passes window, mouse, touch and pad events to the
 * Handle methods, which turn SDL's units and ids into the engine's own: pixels from the bottom
 * left, small finger numbers, whole pad states. Focus, visibility, composition and the wish to
 * close are kept between events. HasDisplay also initialises SDL, so the constructor sets its
 * hints before calling it.
 */
#include "engine/sdl_screen.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/input/input.h"

// LeakSanitizer finds this function by its plain name, hence extern "C".
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1"; }  // never frees its connection

namespace engine {

namespace {

// Keys that KeyOf can neither pass through nor count off. Keypad 0 is here because SDL numbers it
// after keypad 9. The size must match the list: too large a one would add pairs of zeros.
constexpr std::array<std::pair<SDL_Keycode, int>, 28> NAMED_KEYS = {{
    {SDLK_UP, KEY_UP},
    {SDLK_DOWN, KEY_DOWN},
    {SDLK_RIGHT, KEY_RIGHT},
    {SDLK_LEFT, KEY_LEFT},
    {SDLK_HOME, KEY_HOME},
    {SDLK_END, KEY_END},
    {SDLK_KP_0, KEY_PAD_0},
    {SDLK_KP_PERIOD, 266},
    {SDLK_KP_DIVIDE, KEY_PAD_DIVIDE},
    {SDLK_KP_MULTIPLY, KEY_PAD_MULTIPLY},
    {SDLK_KP_MINUS, 269},
    {SDLK_KP_PLUS, 270},
    {SDLK_KP_ENTER, KEY_PAD_ENTER},
    {SDLK_KP_EQUALS, 272},
    {SDLK_INSERT, 277},
    {SDLK_PAGEUP, 280},
    {SDLK_PAGEDOWN, 281},
    {SDLK_NUMLOCKCLEAR, 300},
    {SDLK_CAPSLOCK, 301},
    {SDLK_SCROLLLOCK, 302},
    {SDLK_RSHIFT, KEY_RIGHT_SHIFT},
    {SDLK_LSHIFT, KEY_LEFT_SHIFT},
    {SDLK_RCTRL, KEY_RIGHT_CONTROL},
    {SDLK_LCTRL, KEY_LEFT_CONTROL},
    {SDLK_RALT, 307},
    {SDLK_LALT, 308},
    {SDLK_RGUI, 312},
    {SDLK_LGUI, KEY_LEFT_META},
}};

// Codes below 128 are ASCII and stay as they are. F1 to F12 and keypad 1 to 9 follow one another
// in SDL, so keypad 3 becomes KEY_PAD_0 + 1 + 2. A key found nowhere gives -1, which PollEvents
// passes on to Input.
int KeyOf(SDL_Keycode code) {
    if (code > 0 && code < 128) return code;
    if (code >= SDLK_F1 && code <= SDLK_F12) return KEY_F1 + (code - SDLK_F1);
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return KEY_PAD_0 + 1 + (code - SDLK_KP_1);
    const auto named = std::ranges::find(NAMED_KEYS, code, &std::pair<SDL_Keycode, int>::first);
    return named == NAMED_KEYS.end() ? -1 : named->second;
}

PadState ReadPad(SDL_GameController* pad) {
    PadState state;
    if (!pad) return state;
    state.connected = true;
    // The loop uses a button's place as SDL's number for it, so PadButton must keep SDL's order;
    // this checks one member.
    static_assert(static_cast<int>(PadButton::Right) == SDL_CONTROLLER_BUTTON_DPAD_RIGHT);
    for (std::size_t button = 0; button < state.buttons.size(); ++button) {
        state.buttons[button] = SDL_GameControllerGetButton(pad, static_cast<SDL_GameControllerButton>(button));
    }
    const auto axis = [&](SDL_GameControllerAxis which) {
        // SDL's axes run from -32768 to 32767. The lowest would come out slightly under -1, which
        // max cuts off.
        return std::max(static_cast<float>(SDL_GameControllerGetAxis(pad, which)) / 32767, -1.0f);
    };
    state.left_x = axis(SDL_CONTROLLER_AXIS_LEFTX);
    // SDL counts down as positive; here up is.
    state.left_y = -axis(SDL_CONTROLLER_AXIS_LEFTY);
    state.right_x = axis(SDL_CONTROLLER_AXIS_RIGHTX);
    state.right_y = -axis(SDL_CONTROLLER_AXIS_RIGHTY);
    state.left_trigger = axis(SDL_CONTROLLER_AXIS_TRIGGERLEFT);
    state.right_trigger = axis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT);
    return state;
}

// SDL would also open a window that nobody can see.
bool HasDisplay() {
    const auto is_set = [](const char* name) { return std::getenv(name) != nullptr; };
    if (!is_set("DISPLAY") && !is_set("WAYLAND_DISPLAY") && !is_set("SDL_VIDEODRIVER")) return false;
    if (SDL_InitSubSystem(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER) != 0) return false;
    // A variable may be set and SDL still settle for a driver without a display, so the one it
    // chose is checked too.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

}  // namespace

SdlScreen::SdlScreen(int width, int height, const char* title) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is a finger, not also a mouse
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");  // GLX opens the window half a second later
    if (!HasDisplay()) throw std::runtime_error("There is no display; --headless runs the game without one.");
    if (!OpenWindow(width, height, title)) {
        throw std::runtime_error(std::string("The window cannot be opened: ") + SDL_GetError());
    }
    display_end_.emplace();
    SDL_GL_SetSwapInterval(0);  // the frame loop keeps the pace
    SDL_StopTextInput();
}

bool SdlScreen::OpenWindow(int width, int height, const char* title) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // pictures are finished elsewhere and only copied here
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    // SDL counts the uses of the GL library. The window gives its own back when it is destroyed;
    // this extra one keeps the driver loaded, as the destructor wants.
    SDL_GL_LoadLibrary(nullptr);
    window_ = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!window_) return false;
    context_ = SDL_GL_CreateContext(window_);
    // The constructor throws after this, and an object whose constructor threw gets no destructor,
    // so the window must go here.
    if (!context_) SDL_DestroyWindow(window_);
    return context_ != nullptr;
}

SdlScreen::~SdlScreen() {
    if (pad_) SDL_GameControllerClose(pad_);
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    // The rest stays until the process ends: drivers leak when they are unloaded.
}

void SdlScreen::SetIcon(Pixels icon) {
    // The surface only borrows the pixels, which live in icon until the function ends. SDL makes
    // its own copy for the window, so the surface can be freed at once.
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.rgba.data(), icon.width, icon.height, 32,
                                                                    icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    if (!surface) return;
    SDL_SetWindowIcon(window_, surface);
    SDL_FreeSurface(surface);
}

int SdlScreen::Width() const {
    int width = 0;
    SDL_GL_GetDrawableSize(window_, &width, nullptr);
    return std::max(width, 1);
}

int SdlScreen::Height() const {
    int height = 0;
    SDL_GL_GetDrawableSize(window_, nullptr, &height);
    return std::max(height, 1);
}

void SdlScreen::SetSize(int width, int height) { SDL_SetWindowSize(window_, width, height); }

Orientation SdlScreen::GetOrientation() const {
    return Width() > Height() ? Orientation::LandscapeLeft : Orientation::Portrait;
}

void SdlScreen::SetTextInput(bool enabled, int x, int y, int height) {
    const SDL_Rect place = {x, y, 1, height};
    SDL_SetTextInputRect(&place);
    // The place above is passed on at every call, as it may follow the text. Without this return,
    // a repeated call would wipe a composition in progress.
    if (enabled == (SDL_IsTextInputActive() == SDL_TRUE)) return;
    composition_.clear();
    if (enabled) {
        SDL_StartTextInput();
    } else {
        SDL_StopTextInput();
    }
}

std::string SdlScreen::Clipboard() const {
    char* const text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void SdlScreen::Present() { SDL_GL_SwapWindow(window_); }

bool SdlScreen::PollEvents(Input& input) {
    display_end_->Check();
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
        case SDL_QUIT: closed_ = true; break;
        case SDL_WINDOWEVENT: HandleWindow(event.window, input); break;
        case SDL_MOUSEMOTION:
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEWHEEL: HandleMouse(event, input); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: HandleTouch(event.tfinger, input); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            // Repeats of a held key are dropped, so that Input hears one press and one release.
            if (event.key.repeat == 0) input.OnKey(KeyOf(event.key.keysym.sym), event.type == SDL_KEYDOWN);
            break;
        case SDL_TEXTEDITING: composition_ = event.edit.text; break;
        case SDL_TEXTINPUT:
            composition_.clear();
            input.OnText(event.text.text);
            break;
        default: HandlePads(event, input); break;
        }
    }
    // Events behind SDL_QUIT in the queue are still handled. The wish to close is reported once:
    // the next call returns true again unless a new one has come.
    return !std::exchange(closed_, false);
}

void SdlScreen::HandleWindow(const SDL_WindowEvent& event, Input& input) {
    switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_GAINED: focused_ = true; break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        focused_ = false;
        input.OnFocusLost();
        // A finger that is still down loses its number. Its later moves find no entry and are
        // ignored until it is lifted and put down again.
        fingers_.clear();
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: visible_ = false; break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_SHOWN: visible_ = true; break;
    default: break;
    }
}

void SdlScreen::HandleMouse(const SDL_Event& event, Input& input) {
    int window_width = 1, window_height = 1;
    SDL_GetWindowSize(window_, &window_width, &window_height);
    // The mouse comes in window units with y from the top, while the drawable may be denser. With
    // a window 1280 wide and a drawable of 2560x1440 the scale is 2, and y = 100 becomes 1440 -
    // 200 = 1240.
    const float scale = static_cast<float>(Width()) / static_cast<float>(std::max(window_width, 1));
    const auto move_to = [&](int x, int y) {
        input.OnMouseMove(static_cast<float>(x) * scale, static_cast<float>(Height()) - static_cast<float>(y) * scale);
    };
    if (event.type == SDL_MOUSEMOTION) {
        move_to(event.motion.x, event.motion.y);
    } else if (event.type == SDL_MOUSEWHEEL) {
        input.OnWheel(event.wheel.preciseY);
    } else {
        move_to(event.button.x, event.button.y);
        // SDL numbers left 1, middle 2 and right 3; here they are 0, 2 and 1. Side buttons, above
        // 3, move the pointer but press nothing.
        const int button = event.button.button == SDL_BUTTON_LEFT ? 0 : event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
        if (event.button.button <= SDL_BUTTON_RIGHT) { input.OnMouseButton(button, event.type == SDL_MOUSEBUTTONDOWN); }
    }
}

void SdlScreen::HandleTouch(const SDL_TouchFingerEvent& event, Input& input) {
    const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                             : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                          : TouchPhase::Moved;
    if (const auto finger = NumberFinger(event.fingerId, phase)) {
        // Touches come as fractions of the window, from the top: (0.25, 0.25) in 1280x720 becomes
        // (320, 540).
        input.OnTouch(*finger, phase, event.x * static_cast<float>(Width()),
                      (1 - event.y) * static_cast<float>(Height()));
    }
}

// The device's ids may be anything. Here the first finger is 0, the one beside it 1, and a number is free again
// once its finger has gone.
std::optional<int> SdlScreen::NumberFinger(SDL_FingerID id, TouchPhase phase) {
    auto place = std::ranges::find(fingers_, std::optional(id));
    if (place == fingers_.end()) {
        if (phase != TouchPhase::Began) return std::nullopt;
        // With ids 7 and 9 as 0 and 1, lifting 7 empties place 0 and leaves 9 at 1; a new id 12
        // then gets 0. The list grows only when no place is empty.
        place = std::ranges::find_if(fingers_, [](const auto& finger) { return !finger; });
        if (place == fingers_.end()) place = fingers_.emplace(place);
        *place = id;
    }
    if (phase == TouchPhase::Ended) place->reset();
    return static_cast<int>(place - fingers_.begin());
}

void SdlScreen::HandlePads(const SDL_Event& event, Input& input) {
    switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
        // The first pad is kept and further ones stay closed. `which` is a device index here but
        // an instance id on removal, so the removal asks pad_ itself whether it is gone.
        if (!pad_) pad_ = SDL_GameControllerOpen(event.cdevice.which);
        break;
    case SDL_CONTROLLERDEVICEREMOVED:
        if (pad_ && !SDL_GameControllerGetAttached(pad_)) {
            SDL_GameControllerClose(pad_);
            pad_ = nullptr;
        }
        break;
    case SDL_CONTROLLERAXISMOTION:
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: break;
    default: return;
    }
    // The whole state is read anew, whatever the event was. After a removal pad_ is null, and a
    // default state replaces the last one.
    input.OnPad(ReadPad(pad_));
}

}  // namespace engine
