/*
 * Darkens the screen and draws a window of 200 by 110 in its middle with the request to restart;
 * it has no labels for the soft keys and no key handling of its own.
 */
#include "library/app/screens/gameover_form.h"

#include "library/graphics/graphics.h"
#include "library/media/text_layout.h"
#include "library/types/scope_exit.h"

namespace library {

bool GameoverForm::Init() {
    LibraryFormBase::Init();
    SetSoftLabel("", "");
    return true;
}

void GameoverForm::Draw(Graphics& g) {
    constexpr int32_t WIDTH = 200, HEIGHT = 110, TITLE_HEIGHT = 21, LINE_SPACE = 6;
    g.PushOrigin(0, 0, false);
    const ScopeExit pop([&g] { g.PopOrigin(); });
    Darken(g, 192);
    const library::Size screen = GetScreenSize();
    const int32_t x = screen.Width / 2 - WIDTH / 2, y = screen.Height / 2 - HEIGHT / 2;
    DrawWindow(g, x, y, WIDTH, HEIGHT, LT("メッセージ"));
    // Centred in what the title leaves free, 110 − 21 = 89 high.
    TextLayout::Draw(g, LT("ゲームを再起動して下さい。"), Rect(x, y + TITLE_HEIGHT, WIDTH, HEIGHT - TITLE_HEIGHT),
                     COLOR_TEXT, LINE_SPACE, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

}  // namespace library
