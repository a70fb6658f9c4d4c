#include "framework/ui/window.h"

#include "framework/ui/vf_game_view.h"
#include "library/graphics/graphics.h"
#include "library/language/language.h"

namespace framework {

using library::Graphics;
using library::Rect;

namespace {

constexpr uint32_t FRAME = 0xFF6B4630, TITLE = 0xFFF8F0DC, PAPER = 0xFFFBF5E6, BORDER = 0xFFC9B48C;
constexpr int32_t TITLE_HEIGHT = 20, NARROW = 8;

void FillRect(Graphics& g, int32_t left, int32_t top, int32_t right, int32_t bottom, uint32_t color) {
    g.FillRectPoint(static_cast<float>(left), static_cast<float>(top), static_cast<float>(right),
                    static_cast<float>(bottom), color);
}

}  // namespace

WindowInfo Window::Draw2(Graphics& g, int32_t width, int32_t height, std::string_view title, int32_t side,
                         int32_t header, int32_t footer) {
    const VfGameView& view = VfGameView::GetInstance();
    const int32_t outer_width = width + 218, outer_height = height + 186 + TITLE_HEIGHT;
    side += 8;
    header = header == -1 ? NARROW : header + 24;
    footer = footer == -1 ? NARROW : footer + 21;

    WindowInfo info;
    info.Left = view.GetGameWidth() / 2 - outer_width / 2 - g.GetOriginX();
    info.Top = view.GetGameHeight() / 2 - outer_height / 2 - g.GetOriginY();
    info.Right = info.Left + outer_width;
    info.Bottom = info.Top + outer_height;
    const int32_t left = info.Left + side, top = info.Top + TITLE_HEIGHT + header;
    const int32_t right = info.Right - side, bottom = info.Bottom - footer - 3;
    info.Box = Rect(left, top, right - left, bottom - top);
    info.Area = Rect(left + 10, top + 10, right - left - 20, bottom - top - 20);
    info.Footer = {left + (right - left) / 2, info.Bottom - footer + 1};

    FillRect(g, info.Left, info.Top, info.Right, info.Bottom, FRAME);
    FillRect(g, info.Left + 2, info.Top + TITLE_HEIGHT, info.Right - 2, info.Bottom - 2, TITLE);
    FillRect(g, left - 1, top - 1, right + 1, bottom + 1, BORDER);
    FillRect(g, left, top, right, bottom, PAPER);
    g.DrawString(library::Language::LT(title), static_cast<float>(info.Left + outer_width / 2),
                 static_cast<float>(info.Top + 4), Graphics::ANCHOR_CENTER, TITLE);
    return info;
}

}  // namespace framework
