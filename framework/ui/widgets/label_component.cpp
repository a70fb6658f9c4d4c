/*
 * Draws its text in layers: background box, then shadow, then the text itself, so that later ones
 * cover earlier ones. A width of zero means free placement: OnDraw moves the position by the
 * anchor and Write draws there. With a width, Write leaves the anchor to the text call.
 */
#include "framework/ui/widgets/label_component.h"

#include <utility>

#include "library/graphics/graphics.h"

namespace framework {

using library::Graphics;

LabelComponent::LabelComponent(std::string name, std::string text)
    : ComponentBase(std::move(name)), Text(std::move(text)) {
    SetSize({0, 0});
    SetForeColor(Graphics::BLACK);
}

void LabelComponent::OnDraw(Graphics& g, float x, float y, float width, float /*height*/) {
    // The font has to be pushed before StringWidth measures with it.
    g.PushFont(FontSize);
    const int32_t text_width = g.StringWidth(Text) + (IsBold ? 2 : 0);
    if (width == 0) {
        const auto [left, top] =
            Graphics::GetAnchorPosition(library::ToInt(x), library::ToInt(y), text_width, FontSize, Anchor);
        x = left;
        y = top;
    }
    if (Graphics::GetColorElements(BackColor()).A != 0) {
        // With the default margin, a text 40 wide at size 12 gets a box of 42 x 14 that starts one
        // pixel up and left.
        g.FillRect(x + BackMargin.X, y + BackMargin.Y, text_width + BackMargin.Width, FontSize + BackMargin.Height,
                   BackColor());
    }
    if (IsShadow) {
        g.SetColor(30, 30, 30);
        Write(g, x + 1, y, width, false);
        Write(g, x + 1, y + 1, width, false);
        Write(g, x, y + 1, width, false);
    }
    g.SetColor(ForeColor());
    Write(g, x, y, width, IsBold);
    g.PopFont();
}

void LabelComponent::Write(Graphics& g, float x, float y, float width, bool is_bold) const {
    if (width == 0) {
        is_bold ? g.DrawStringBold(Text, x, y, BoldColor) : g.DrawString(Text, x, y);
    } else {
        is_bold ? g.DrawTextBold(Text, x, y, width, BoldColor, Anchor) : g.DrawText(Text, x, y, width, Anchor);
    }
}

}  // namespace framework
