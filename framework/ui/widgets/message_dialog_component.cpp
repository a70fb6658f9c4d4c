/*
 * Shows a message and leaves the answer in DecidedIndex. SetText does the costly part once: it
 * tries window sizes until the text is readable, and keeps the layout that OnDraw then paints.
 * OnDraw also stores the window's geometry, which DrawButtons needs, so the window has to be drawn
 * first. Keys and touches both move SelectionIndex; the select key copies it to DecidedIndex.
 */
#include "framework/ui/widgets/message_dialog_component.h"

#include <algorithm>
#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/view/vf_soft_label.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"

namespace framework {

using library::Canvas;
using library::Graph;
using library::Graphics;
using library::ToInt;

namespace {

// SetText measures with this header and footer, whatever HeaderSize and FooterSize say; OnDraw
// makes up the difference.
constexpr int32_t SIDE = 12, HEADER = 8, FOOTER = 27;
constexpr int32_t READABLE = 8;  // size of a font

}  // namespace

MessageDialogComponent::MessageDialogComponent(std::string name) : ComponentBase(std::move(name)) {
    SetSize({0, 0});
    SetForeColor(Graphics::GetColorOfRGB(37, 35, 54));
    SetDefaultLayer(-1);
    SetKeyInputMode(library::KeyInputModes::Modal);
}

// Defined here because the header only forward-declares TextLayout, and unique_ptr needs the whole
// type to delete it.
MessageDialogComponent::~MessageDialogComponent() = default;

void MessageDialogComponent::SetText(std::string text, Captions buttons, int32_t selectionIndex) {
    Text = std::move(text);
    textLay_ = std::make_unique<library::TextLayout>(AutoScaleFont, AutoScaleFont);
    textLay_->SetColor(ForeColor());
    textLay_->SetLineSpace(6);
    textLay_->SetAnchor(Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);

    const VfGameView& view = VfGameView::GetInstance();
    // Eleven tries, from DefaultWindowSize up to the view less 10 by 30. The first size at which
    // the font is not shrunk below 8 wins, or below the requested size if that is smaller. When
    // none will do, the last and largest stays.
    for (int32_t percent = 0; percent <= 100; percent += 10) {
        const library::Size size(Graph::Easing(DefaultWindowSize.Width, view.GetGameWidth() - 10, 100, percent, 0),
                                 Graph::Easing(DefaultWindowSize.Height, view.GetGameHeight() - 30, 100, percent, 0));
        const framework::WindowInfo window = Window::Measure("", {.width = size.Width,
                                                                  .height = size.Height,
                                                                  .side = SIDE,
                                                                  .header = HEADER,
                                                                  .footer = FOOTER,
                                                                  .flags = Window::InvalidTouchClose});
        SetSize(size);
        // The 6 taken off here are the 3 pixels on either side that OnDraw leaves by drawing at
        // Left + 3.
        textLay_->SetSize(window.Box.Width() - 6, window.Area.Height + 9);
        textLay_->SetText(Text);
        textLay_->Flush();
        if (textLay_->GetRenderingFontSize() >= std::min(textLay_->GetRenderingRequestFontSize(), READABLE)) break;
    }
    SetButton(std::move(buttons), selectionIndex);
}

void MessageDialogComponent::SetButton(Captions buttons, int32_t /*selectionIndex*/) {
    // Without captions there is one default button, so a SetText without them also replaces
    // buttons set earlier. An empty list, however, is kept and gives no buttons. DecidedIndex is
    // not touched.
    Buttons = std::move(buttons).value_or(std::vector<std::string>{"了解"});
    SelectionIndex = 0;
}

library::TouchValue MessageDialogComponent::GetTouchValue(int32_t type, int32_t /*index*/) {
    return type == VfGameView::VALUE_SELECT ? SelectionIndex : library::TouchValue::Empty;
}

bool MessageDialogComponent::SetTouchValue(int32_t type, int32_t value) {
    if (type == VfGameView::VALUE_SELECT) SelectionIndex = value;
    return type == VfGameView::VALUE_SELECT;
}

void MessageDialogComponent::OnUpdate() {
    Canvas& canvas = Canvas::GetInstance();
    const int32_t count = GetButtonCount();
    if (ShowButtons && count > 0) {
        if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) {
            // Adding count before the modulo keeps the result from going negative: with 3 buttons,
            // left from 0 gives (0 + 3 - 1) % 3 = 2.
            SelectionIndex = (SelectionIndex + count - 1) % count;
        } else if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
            SelectionIndex = (SelectionIndex + 1) % count;
        }
    }
    if (canvas.CheckKeyPulse(Canvas::KEY_SELECT) && ShowButtons) DecidedIndex = SelectionIndex;
    if (VfSoftLabel::MODORU.IsPush() && Form()) Form()->Pop();
}

void MessageDialogComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    // Nothing changes with the default 8 and 27. A FooterSize of 37 makes the window 10 higher, so
    // the message keeps the room it was laid out for.
    height += HeaderSize + FooterSize - HEADER - FOOTER;
    WindowInfo = Window::Draw(g, Title,
                              {.width = ToInt(width),
                               .height = ToInt(height),
                               .side = SIDE,
                               .header = HeaderSize,
                               .footer = FooterSize,
                               .offset = {ToInt(x), ToInt(y)}});
    if (textLay_) textLay_->Draw(g, WindowInfo.Box.Left + 3, WindowInfo.Area.Y - 4);
    if (ShowButtons && !Buttons.empty()) DrawButtons(g);
}

// All are as wide as the longest caption needs, while there is room for that. Else they stay clear of each other and of
// the frame, and the captions shrink.
void MessageDialogComponent::DrawButtons(Graphics& g) const {
    constexpr int32_t MARGINS = 20, GAP = 10;
    const int32_t count = GetButtonCount();
    int32_t longest = 0;
    for (const std::string& caption : Buttons) longest = std::max(longest, g.StringWidth(caption));
    // The division relies on OnDraw calling this only when there are buttons. In a window 217
    // wide, two captions of 30 get a step of 65 and boxes of 50.
    const int32_t step = std::min(std::max(65, longest + MARGINS + GAP), (WindowInfo.Width() - 6) / count);
    // Four captions of 60 in the same window get a step of only 211 / 4 = 52. The caption width
    // drops to 22, the boxes to 42, and a gap of 10 remains.
    if (longest + MARGINS > step) longest = step - MARGINS - GAP;
    const int32_t left = WindowInfo.Footer.X - (count - 1) * step / 2 - (longest + 2) / 2 - 9;
    for (int32_t i = 0; i < count; ++i) {
        g.SetColor(Graphics::BLACK);
        WindowInfo.DrawCommandBox(library::At(Buttons, i), {left + i * step, WindowInfo.Footer.Y + 2},
                                  longest + MARGINS,
                                  {.active = i == SelectionIndex,
                                   .cursor = false,
                                   .touch = count == 1 ? Window::NO_TOUCH : VfGameView::VALUE_SELECT | i});
    }
    // A single button has nothing to select, so it carries no touch value and the dialog command
    // is registered instead.
    if (count == 1) VfGameView::AddTouch(VfGameView::ID_DLGCMD);
}

}  // namespace framework
