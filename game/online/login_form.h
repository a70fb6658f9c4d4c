// The player's pages on the maker's account server, in his browser. The server enciphers what a page is to know before it
// opens, so each takes some frames. Main thread.
#pragma once

#include <cstdint>

namespace library {
class Graphics;
class TouchEvent;
}  // namespace library

namespace game {

class LoginForm {
public:
    LoginForm() = delete;

    static void OpenLoginPage();
    static void OpenMyPage();
    static void CheckOpenPage();  // whichever fits the account that the server knows now

    // A tap opens the page; holding it for long forgets the account.
    static void DrawButton(library::Graphics& g, int32_t x, int32_t y);
    static bool OnTouchEvent(const library::TouchEvent& event);  // false: taken

private:
    static inline int64_t touchBegin = 0;  // milliseconds; 0: it is not held
};

}  // namespace game
