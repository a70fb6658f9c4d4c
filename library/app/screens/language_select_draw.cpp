// How the list of languages looks.
#include <algorithm>

#include "library/app/application.h"
#include "library/app/screens/language_select_form.h"
#include "library/graphics/font.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

// The rows start this far below the top of a window. Window heights, drawing and touch areas all
// count on it.
constexpr int32_t TITLE_HEIGHT = 24;
constexpr int32_t BAR = 1, BAR_SELECTED = 2, BAR_IN_USE = 3;  // frames of the buttons
constexpr int32_t MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

void DrawBar(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t frame) {
    Dedazive::Window().DrawHorizontalLayer(g, static_cast<float>(x), static_cast<float>(y), width, frame, 0);
}

void DrawText(Graphics& g, std::string_view text, const Rect& box, uint32_t color, int32_t line_space,
              int32_t anchor = MIDDLE) {
    TextLayout::Draw(g, text, box, color, line_space, anchor);
}

// Where the pictures are missing.
std::string_view GetReadableTitle(std::string_view title) {
    // The result may point into the title passed in, so that must outlive it.
    if (title == "ไทย") return "Thai";
    return title == "हिन्दी" ? "Hindi" : title;
}

}  // namespace

void LanguageSelectForm::Draw(Graphics& g) {
    LibraryFormBase::Draw(g);
    g.PushOrigin(0, 0, false);
    // Puts the origin back when Draw ends, whichever branch was taken.
    const ScopeExit pop([&g] { g.PopOrigin(); });
    // Comes before the windows, so that only what lies behind them is darkened.
    Darken(g, 128);
    // The last two branches use download_, which must be set by the time the loading state is
    // drawn. A failed download draws nothing here; UpdateLoading reports it with a dialog.
    if (state_ == STATE_SELECT) DrawList(g);
    else if (state_ == STATE_SHEET_SELECT) DrawSheets(g);
    else if (!download_->IsDone()) DrawLoading(g);
    else if (HasReceived()) DrawPreview(g);
}

// --- The languages ------------------------------------------------------------------------------------------

LanguageSelectForm::Layout LanguageSelectForm::GetLayout() const {
    // Up to six languages stand in one column: five make a window 5 * 28 + 24 = 164 high. The
    // limit must agree with ENTRIES_IN_ONE_COLUMN in the form, or the keys would move differently
    // from what is seen.
    if (Count() <= 6) return {1, 152, 150, 28, Count() * 28 + TITLE_HEIGHT, 1};
    const library::Size screen = GetScreenSize();
    // Two columns, with the rows rounded up: seven languages need four rows, 4 * 26 + 24 = 128
    // high.
    Layout layout = {2, 302, 150, 26, (Count() + 1) / 2 * 26 + TITLE_HEIGHT, 1};
    // Small screens that are wider than high shrink the whole window to three quarters. Other
    // narrow ones only narrow the columns, as in the next branch.
    if (screen.Width < 400 && screen.Width > screen.Height) {
        layout.scale = 0.75f;
    } else if (screen.Width - 16 < layout.width) {
        // Leaves 8 pixels on either side: a screen 300 wide gives a window of 284 and cells of
        // 141.
        layout.width = screen.Width - 16;
        layout.cell_width = (layout.width - 2) / 2;
    }
    return layout;
}

void LanguageSelectForm::DrawList(Graphics& g) {
    const Layout layout = GetLayout();
    const library::Size screen = GetScreenSize();
    // Takes half of the scaled size, so the window stays centred when it is shrunk.
    const auto center = [&](int32_t whole, int32_t size) {
        return whole / 2 - ToInt(static_cast<float>(size) * layout.scale) / 2;
    };
    // The unscaled screen position is kept apart from x and y, because touch areas need it while
    // drawing goes through the matrix.
    const int32_t screen_x = center(screen.Width, layout.width), screen_y = center(screen.Height, layout.height);
    int32_t x = screen_x, y = screen_y;
    g.PushMatrix(Matrix::Scale(layout.scale, layout.scale));
    g.BeginLocalCoordination(x, y);
    // Undoes the two steps above in reverse order once the list is drawn.
    const ScopeExit end([&g] {
        g.EndLocalCoordination();
        g.PopMatrix();
    });
    DrawWindow(g, x, y, layout.width, layout.height, "Select Language(" + std::to_string(Count()) + ")");

    // The device has letters for Hindi that the game's font for it lacks.
    const bool font_cancel = std::exchange(Font::FONT_CANCEL, Font::FONT_CANCEL || Language::GetLanguageCode() == "hi");
    // The flag is shared by all text drawing, so its former value must come back after the list.
    // If it was already on, it stays on.
    const ScopeExit restore([font_cancel] { Font::FONT_CANCEL = font_cancel; });
    const auto scaled = [&](int32_t length) { return ToInt(static_cast<float>(length) * layout.scale); };
    for (int32_t i = 0; i < Count(); ++i) {
        // In one column this is 0. In two columns of a window 302 wide, entry 5 lands at 151
        // across and 24 + 2 * 26 = 76 down.
        const int32_t left = i % layout.columns * layout.width / 2;
        const int32_t top = TITLE_HEIGHT + i / layout.columns * layout.row_height;
        DrawEntry(g, i, x + left, y + top, layout.cell_width);
        // Touch areas do not pass through the matrix, so their places and sizes are scaled by
        // hand. The entry's index is packed into the low bits of the value.
        AddTouch(ID_DLGCMD, screen_x + scaled(left), screen_y + scaled(top), scaled(layout.cell_width),
                 scaled(layout.row_height), VALUE_SELECT | i);
    }
}

void LanguageSelectForm::DrawEntry(Graphics& g, int32_t index, int32_t x, int32_t y, int32_t width) const {
    constexpr int32_t HEIGHT = 28;
    const bool is_selected = index == select_;
    // The bar of the language in use is 2 pixels larger on the left, right and top. When that
    // language is also selected, the selection bar is drawn over it and both can be seen.
    if (index == index_) DrawBar(g, x + 14, y + 4, width - 28, BAR_IN_USE);
    if (index != index_ || is_selected) DrawBar(g, x + 16, y + 6, width - 32, is_selected ? BAR_SELECTED : BAR);
    DrawLanguageTitle(g, At(langs_, index), x, y, width, HEIGHT, is_selected ? COLOR_SELECTED : COLOR_TEXT);
}

// No font of the game has the letters of Thai and Hindi: their names are pictures.
void LanguageSelectForm::DrawLanguageTitle(Graphics& g, const std::string& title, int32_t x, int32_t y, int32_t width,
                                           int32_t height, uint32_t color) {
    constexpr int32_t PICTURE = 16, LEFT = 104, WIDTH = 152, HEIGHT = 42;
    // The two names lie one below the other in the picture, 210 + 42 = 252. A top of 0 means that
    // the title is written as text.
    const int32_t top = title == "ไทย" ? 210 : title == "हिन्दी" ? 252 : 0;
    Image* const picture = top > 0 ? Dedazive::GetImage(PICTURE) : nullptr;
    // A missing picture, or one too short to hold the name, falls back to text: Hindi needs a
    // height of at least 294.
    if (!picture || picture->GetHeight() < top + HEIGHT)
        return DrawText(g, GetReadableTitle(title), {x + 20, y + 4, width - 40, height - 8}, color, 6);
    // At a third, the name is 14 pixels high, so starting at y + 7 centres it in a row of 28.
    constexpr float SCALE = 1.0f / 3;
    const float middle = static_cast<float>(x) + static_cast<float>(width) / 2;
    g.DrawScaledImage(picture, {middle - WIDTH * SCALE / 2, static_cast<float>(y + 7), WIDTH * SCALE, HEIGHT * SCALE},
                      {LEFT, top, WIDTH, HEIGHT});
}

// --- Translations from a spreadsheet --------------------------------------------------------------------------

void LanguageSelectForm::DrawSheets(Graphics& g) {
    constexpr int32_t WIDTH = 222, ROW_WIDTH = 220, ROW_HEIGHT = 28;
    const auto count = static_cast<int32_t>(sheets_.size());
    const library::Size screen = GetScreenSize();
    // One column whatever the number: three sheets give 3 * 28 + 24 = 108.
    const int32_t height = count * ROW_HEIGHT + TITLE_HEIGHT;
    const int32_t x = screen.Width / 2 - WIDTH / 2, y = screen.Height / 2 - height / 2;
    DrawWindow(g, x, y, WIDTH, height, Config::CSV_ID);
    for (int32_t i = 0; i < count; ++i) {
        const int32_t top = y + TITLE_HEIGHT + i * ROW_HEIGHT;
        const bool is_selected = i == sheetSelect_;
        DrawBar(g, x + 16, top + 6, ROW_WIDTH - 32, is_selected ? BAR_SELECTED : BAR);
        DrawLanguageTitle(g, At(sheets_, i), x, top, ROW_WIDTH, ROW_HEIGHT, is_selected ? COLOR_SELECTED : COLOR_TEXT);
        // VALUE_SELMENU marks the touch as one for sheets, by which GetTouchValue and
        // SetTouchValue pick sheetSelect_ rather than the language.
        AddTouch(ID_DLGCMD, x, top, ROW_WIDTH, ROW_HEIGHT, VALUE_SELMENU | i);
    }
}

void LanguageSelectForm::DrawLoading(Graphics& g) const {
    constexpr int32_t WIDTH = 200, HEIGHT = 110, TITLE_BAR = 21;
    const library::Size screen = GetScreenSize();
    const int32_t x = screen.Width / 2 - WIDTH / 2, y = screen.Height / 2 - HEIGHT / 2;
    DrawWindow(g, x, y, WIDTH, HEIGHT, LT("メッセージ"));
    // One more dot every 8 frames, from none to three and round again: frame 17 shows two.
    // ChangeState resets the count, so loading starts without dots.
    const std::string dots(static_cast<std::size_t>(frame_ / 8 % 4), '.');
    DrawText(g, LT("通信中") + dots, {x, y + TITLE_BAR, WIDTH, HEIGHT - TITLE_BAR}, COLOR_TEXT, 6);
}

void LanguageSelectForm::DrawPreview(Graphics& g) const {
    constexpr int32_t WIDTH = 224, HEIGHT = 200, LINES = 12, BUTTON_WIDTH = 120;
    const library::Size screen = GetScreenSize();
    const int32_t x = screen.Width / 2 - WIDTH / 2, y = screen.Height / 2 - HEIGHT / 2;
    DrawWindow(g, x, y, WIDTH, HEIGHT, LT("メッセージ"));
    std::vector<std::string> lines = SplitAll(StringUtil::GetString(download_->Bytes()), "\n");
    // Shows at most the first 12 lines. The minimum keeps a shorter text from being padded with
    // empty ones.
    lines.resize(std::min<std::size_t>(lines.size(), LINES));
    DrawText(g, TextLayout::PlainText(StringUtil::Join("\n", lines)), {x, y + 25, WIDTH, 147}, Graphics::BLACK, 0,
             Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);

    // The button starts where the text box ends, 25 + 147 = 172, and is centred with 52 pixels on
    // either side.
    const int32_t left = x + (WIDTH - BUTTON_WIDTH) / 2, top = y + 172;
    DrawBar(g, left, top + 6, BUTTON_WIDTH, BAR_SELECTED);
    DrawText(g, "Load Start", {left, top + 6, BUTTON_WIDTH, 16}, COLOR_SELECTED, 6);
    // The area is 28 high, more than the label's 16, which makes the button easier to hit.
    AddTouch(ID_DLGCMD, left, top, BUTTON_WIDTH, 28, 0);
}

}  // namespace library
