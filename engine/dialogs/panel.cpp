/*
 * Lays out and draws message windows, their text field and short notes. All measures are in small
 * pixels, which a whole-number scale enlarges only when drawing. PlanPanel finds the scale and the
 * places of all parts; Panel::Draw and DrawField then follow that plan, and PlaceInField uses it
 * to turn a position back into a letter. A plan must therefore be used with the words it was made
 * from. DrawNote needs no plan and works out its own layout.
 */
#include "engine/dialogs/panel.h"

#include <algorithm>
#include <cmath>

#include "engine/host.h"
#include "engine/text/utf8.h"

namespace engine {

namespace {

constexpr int TEXT_SIZE = 16;
constexpr float LINE_HEIGHT = 20, BUTTON_HEIGHT = 28, FIELD_HEIGHT = 26, GAP = 10;
constexpr float MARGIN = 8;      // around the window
constexpr float PADDING = 20;    // from its edge to the words
constexpr float TITLE_RISE = 9;  // the title's bar hangs over the edge of the window
constexpr float WIDEST = 340, NARROWEST = 180;
constexpr float FIELD_INSET = 6;

constexpr uint32_t INK = 0xFF2A1A32, WHITE = 0xFFFFFCF2, RED_DARK = 0xFF8A2440, RED = 0xFFC8373C,
                   BLUE_LIGHT = 0xFF7FA8E8;

FaceId TheFace() { return GetHost().fonts->Find("Fonts/default-ja"); }

// Measures at the unscaled size in the normal style, for headings too, although those are drawn
// bold.
float WidthOf(std::string_view text) { return GetHost().fonts->Measure(TheFace(), text, TEXT_SIZE, FONT_NORMAL); }

// One step for each 240 pixels of the shorter side: 1920 by 1080 gives 4. At least 1, because
// callers divide by it.
int ScaleFor(int screen_width, int screen_height) { return std::max(1, std::min(screen_width, screen_height) / 240); }

// Replaces the alpha of the colour instead of multiplying it: opacity 0.5 gives 128 whatever was
// there before.
uint32_t Faded(uint32_t argb, float opacity) {
    const auto alpha = static_cast<uint32_t>(std::lround(255 * std::clamp(opacity, 0.0f, 1.0f)));
    return (argb & 0x00FFFFFF) | alpha << 24;
}

void Write(Gui& gui, std::string_view text, float x, float y, int scale, uint32_t argb, int style = FONT_NORMAL) {
    const auto zoom = static_cast<float>(scale);
    gui.DrawLabel(TheFace(), text, TEXT_SIZE * scale, style, x * zoom, y * zoom, argb);
}

// Each with the voicing marks that follow it: those have no width, and are lost when drawn alone.
std::vector<std::string> PartLetters(std::string_view text) {
    std::vector<std::string> letters;
    for (const char32_t character : ToUtf32(text)) {
        const std::string letter = ToUtf8({&character, 1});
        // The first character starts a letter even without a width, so there is something for
        // back() to extend.
        if (letters.empty() || WidthOf(letter) > 0) letters.push_back(letter);
        else letters.back() += letter;
    }
    return letters;
}

// For titles and buttons. Heavy letters need a pixel more between them.
float HeadingWidth(std::string_view text) {
    // One pixel for each gap, so five letters add 4. The lower limit of 1 keeps the unsigned
    // subtraction from wrapping round on an empty text. WriteHeading advances by the same pixel;
    // change both together, or headings will sit off centre.
    return WidthOf(text) + static_cast<float>(std::max<std::size_t>(PartLetters(text).size(), 1) - 1);
}

void WriteHeading(Gui& gui, std::string_view text, float x, float y, int scale, uint32_t argb) {
    for (const std::string& letter : PartLetters(text)) {
        Write(gui, letter, x, y, scale, argb, FONT_BOLD);
        x += WidthOf(letter) + 1;
    }
}

void Fill(Gui& gui, GuiRect area, int scale, uint32_t argb) {
    const auto zoom = static_cast<float>(scale);
    gui.FillRect({area.x * zoom, area.y * zoom, area.width * zoom, area.height * zoom}, argb);
}

// A line may not begin with a closing mark or small kana, nor end with an opening bracket, and a
// Latin word stays whole. A blank does not count as Latin, so words can part there.
bool MayBreak(char32_t before, char32_t after) {
    constexpr std::u32string_view CLOSING =
        U"、。，．・！？」』）】〉》ー…ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮ!?,.)]｡､｣ﾞﾟ";
    constexpr std::u32string_view OPENING = U"「『（【〈《([｢";
    const auto is_latin = [](char32_t c) { return c > ' ' && c < 0x2000; };
    return CLOSING.find(after) == CLOSING.npos && OPENING.find(before) == OPENING.npos &&
           !(is_latin(before) && is_latin(after));
}

// Returns how many characters the first line takes, including the blank it breaks at. For text
// that is not empty this is at least 1, even when a single letter is too wide; BreakLines needs
// that to make progress.
std::size_t EndOfLine(std::u32string_view text, float width) {
    std::size_t fitting = 0;
    for (float used = 0; fitting < text.size(); ++fitting) {
        used += WidthOf(ToUtf8(text.substr(fitting, 1)));
        if (used > width && fitting > 0) break;
    }
    if (fitting == text.size()) return fitting;
    // Japanese texts part their phrases by blanks: such a place is the best one.
    const std::size_t blank = text.substr(0, fitting + 1).find_last_of(U" 　");
    // The search includes the first character that did not fit, since a blank there costs no
    // visible width. A blank in the first third is passed over, as the line would get too short:
    // with 15 fitting, it must be at index 6 or later.
    if (blank != text.npos && blank > fitting / 3) return blank + 1;
    // Moves back from the edge to the nearest permitted place. A word longer than the line finds
    // none and is cut at the edge.
    for (std::size_t end = fitting; end > 0; --end) {
        if (MayBreak(text[end - 1], text[end])) return end;
    }
    return fitting;
}

// Side by side, or one below the other where the row would be too wide. Returns their height.
float PlaceButtons(PanelPlan& plan, const std::vector<std::string>& labels, float most_width) {
    constexpr float LEAST = 72, AROUND_LABEL = 24;
    float width = LEAST;
    for (const std::string& label : labels) width = std::max(width, HeadingWidth(label) + AROUND_LABEL);
    const auto count = static_cast<float>(labels.size());
    const bool is_row = count * (width + GAP) - GAP <= most_width;
    const float step = is_row ? width + GAP : BUTTON_HEIGHT + GAP / 2;
    for (float i = 0; i < count; ++i) {
        plan.buttons.push_back({is_row ? i * step : 0, is_row ? 0 : i * step, width, BUTTON_HEIGHT});
    }
    return is_row ? BUTTON_HEIGHT : count * step - GAP / 2;
}

// The height of the window only shows at the end: a first plan may turn out too high for the screen.
PanelPlan PlanAt(const PanelWords& words, float width, float height, std::size_t most_lines) {
    // Heights count from the window's upper edge until its place is known, and are shifted at the
    // end. There must be at least one button, because the last one is read to find the width of
    // the row.
    PanelPlan plan;
    // At most 340 - 40 = 300 for the contents, less on a narrow screen.
    const float most = std::min(width - 2 * MARGIN, WIDEST) - 2 * PADDING;
    // A title that is too much for its bar stands above the words.
    const bool has_bar =
        !words.title.empty() && words.title.find('\n') == std::string::npos && HeadingWidth(words.title) <= most;
    std::string text = has_bar ? "" : words.title;
    text += (text.empty() || words.text.empty() ? "" : "\n") + words.text;
    if (!text.empty()) plan.lines = BreakLines(text, most);
    // Whatever exceeds the limit is dropped from the end of the text.
    if (plan.lines.size() > most_lines) plan.lines.resize(most_lines);
    const float buttons_height = PlaceButtons(plan, words.buttons, most);

    float content = NARROWEST - 2 * PADDING;
    for (const std::string& line : plan.lines) content = std::max(content, WidthOf(line));
    // The right end of the last button is the width of the whole row, or of one button when they
    // are stacked.
    content = std::max({content, plan.buttons.back().x + plan.buttons.back().width, words.field_width});
    if (has_bar) content = std::max(content, HeadingWidth(words.title) + 40);
    // Rounded down to an even number, so that half the width is a whole pixel.
    content = std::floor(std::min(content, most) / 2) * 2;

    plan.window.width = content + 2 * PADDING;
    plan.window.x = std::floor((width - plan.window.width) / 2);
    // The bar is 24 high and reaches 15 into the window, which leaves 10 above the words.
    float y = has_bar ? 25 : PADDING;
    plan.first_line = y;
    y += static_cast<float>(plan.lines.size()) * LINE_HEIGHT;
    if (words.field_width > 0) {
        const float field_width = std::min(words.field_width, content);
        plan.field = {std::floor((width - field_width) / 2), y, field_width, FIELD_HEIGHT};
        y += FIELD_HEIGHT;
    }
    y += GAP;
    const float row_width = plan.buttons.back().x + plan.buttons.back().width;
    const float buttons_x = std::floor((width - row_width) / 2), buttons_y = y;
    // A title bar, two lines and one row of buttons make 25 + 40 + 10 + 28 + 18 = 121.
    plan.window.height = y + buttons_height + PADDING - 2;

    // A keyboard on the screen covers its lower half: fields lie high.
    const float free = height - plan.window.height;
    plan.window.y = std::floor(words.field_width > 0 ? free / 4 : free / 2);
    plan.first_line += plan.window.y;
    plan.field.y += plan.window.y;
    for (GuiRect& button : plan.buttons) {
        button.x += buttons_x;
        button.y += buttons_y + plan.window.y;
    }
    // Without a bar the title keeps a width of 0, by which Panel::Draw knows that the title is
    // already among the lines.
    if (has_bar) { plan.title = {plan.window.x + 14, plan.window.y - TITLE_RISE, plan.window.width - 28, 24}; }
    return plan;
}

// Of the text in the field, how much has moved out at its left so that the caret shows.
float ScrolledBy(const PanelPlan& plan, float caret) {
    // The 2 extra pixels leave room for the caret itself. A field 200 wide shows 188: a caret at
    // 200 scrolls the text by 14 and appears at 186.
    return std::max(0.0f, caret + 2 - (plan.field.width - 2 * FIELD_INSET));
}

}  // namespace

// Each line break in the text starts a new line, so an empty paragraph gives an empty line, and an
// empty text gives one. Blanks at the end of a line are removed.
std::vector<std::string> BreakLines(std::string_view text, float width) {
    std::vector<std::string> lines;
    std::u32string rest = ToUtf32(text);
    for (;;) {
        const std::size_t paragraph = std::min(rest.find(U'\n'), rest.size());
        const std::size_t end = EndOfLine(std::u32string_view(rest).substr(0, paragraph), width);
        const std::size_t last_letter = std::u32string_view(rest).substr(0, end).find_last_not_of(U" 　");
        // On a line of nothing but blanks the search gives npos, and adding 1 makes that 0: an
        // empty line.
        lines.push_back(ToUtf8(std::u32string_view(rest).substr(0, last_letter + 1)));
        if (end == rest.size()) return lines;
        rest.erase(0, end);
        // The line break is consumed with the line before it; left in place, it would add an empty
        // line.
        if (rest[0] == U'\n') rest.erase(0, 1);
    }
}

// Starts with the largest scale and goes down until the window fits. A smaller scale gives more
// small pixels: 1920 by 1080 offers 480 by 270 at 4, and 640 by 360 at 3.
PanelPlan PlanPanel(const PanelWords& words, int screen_width, int screen_height) {
    for (int scale = ScaleFor(screen_width, screen_height);; --scale) {
        const auto width = static_cast<float>(screen_width / scale), height = static_cast<float>(screen_height / scale);
        PanelPlan plan = PlanAt(words, width, height, words.title.size() + words.text.size() + 1);
        // Room for the overhanging title is kept above and also below, since the window is
        // centred.
        const float excess = plan.window.height + 2 * TITLE_RISE - height;
        if (excess > 0 && scale > 1) continue;
        if (excess > 0) {  // the buttons must stay within reach, whatever the text
            // Only at scale 1 is text given up: an excess of 45 drops three lines of 20. The limit
            // keeps the unsigned subtraction from going below zero.
            const auto surplus = static_cast<std::size_t>(std::ceil(excess / LINE_HEIGHT));
            plan = PlanAt(words, width, height, plan.lines.size() - std::min(surplus, plan.lines.size()));
        }
        plan.scale = scale;
        return plan;
    }
}

// Takes -1 for pressed or pointed_at when there is no such button. Without a pointed one the first
// turns red but gets no finger.
void Panel::Draw(Gui& gui, const PanelPlan& plan, const PanelWords& words, int pressed, int pointed_at) const {
    art_.Draw(gui, PanelPiece::Window, plan.window, plan.scale);
    const float middle = plan.window.x + plan.window.width / 2;
    if (plan.title.width > 0) {
        const float width = HeadingWidth(words.title);
        art_.Draw(gui, PanelPiece::TitleBar, plan.title, plan.scale);
        art_.Draw(gui, PanelPiece::Plaque, {std::floor(middle - width / 2) - 12, plan.title.y + 1, width + 24, 21},
                  plan.scale);
        WriteHeading(gui, words.title, std::floor(middle - width / 2), plan.title.y + 4, plan.scale, WHITE);
    }
    for (std::size_t i = 0; i < plan.lines.size(); ++i) {
        const float x = std::floor(middle - WidthOf(plan.lines[i]) / 2);
        Write(gui, plan.lines[i], x, plan.first_line + static_cast<float>(i) * LINE_HEIGHT, plan.scale, INK);
    }
    const int red = std::max(pointed_at, 0);  // what the decide key would press
    for (std::size_t i = 0; i < plan.buttons.size(); ++i) {
        const GuiRect& button = plan.buttons[i];
        const bool is_down = static_cast<int>(i) == pressed, is_red = static_cast<int>(i) == red;
        const PanelPiece up = is_red ? PanelPiece::RedButton : PanelPiece::PaperButton;
        const PanelPiece down = is_red ? PanelPiece::RedButtonDown : PanelPiece::PaperButtonDown;
        art_.Draw(gui, is_down ? down : up, button, plan.scale);
        const float x = std::floor(button.x + (button.width - HeadingWidth(words.buttons[i])) / 2);
        // The words sink by 3 pixels with a pressed button.
        const float y = button.y + (is_down ? 7 : 4);
        // The dark copy goes first, one pixel lower, and forms a shadow under the white letters.
        if (is_red) WriteHeading(gui, words.buttons[i], x, y + 1, plan.scale, RED_DARK);
        WriteHeading(gui, words.buttons[i], x, y, plan.scale, is_red ? WHITE : INK);
        if (static_cast<int>(i) == pointed_at) {
            art_.Draw(gui, PanelPiece::Finger, {button.x - 9, button.y + 8, 20, 13}, plan.scale);
        }
    }
}

// Shows the unfinished composition at the caret, underlined, with the caret behind it. Returns the
// caret's place in real screen pixels, unlike the plan's own measures.
GuiRect Panel::DrawField(Gui& gui, const PanelPlan& plan, const TextField& field, const std::string& composition,
                         bool shows_caret) const {
    art_.Draw(gui, PanelPiece::Field, plan.field, plan.scale);
    const std::string before = field.TextBefore(field.Caret());
    const std::string after = field.Text().substr(before.size());
    const float begin = WidthOf(before), caret = begin + WidthOf(composition);
    const float scrolled = ScrolledBy(plan, caret);

    const auto zoom = static_cast<float>(plan.scale);
    const GuiRect inside = {plan.field.x + FIELD_INSET, plan.field.y + 3, plan.field.width - 2 * FIELD_INSET, 20};
    // Cuts off text that has scrolled out. From here to EndGroup, places count from the inner
    // corner of the field.
    gui.BeginGroup({inside.x * zoom, inside.y * zoom, inside.width * zoom, inside.height * zoom});
    // Painted before the text, so the letters stay readable on top.
    if (field.SelectionBegin() != field.SelectionEnd()) {
        const float from = WidthOf(field.TextBefore(field.SelectionBegin()));
        const float to = WidthOf(field.TextBefore(field.SelectionEnd()));
        Fill(gui, {from - scrolled, 1, to - from, 18}, plan.scale, BLUE_LIGHT);
    }
    Write(gui, before + composition + after, -scrolled, 2, plan.scale, INK);
    if (!composition.empty()) Fill(gui, {begin - scrolled, 18, caret - begin, 1}, plan.scale, RED);
    if (shows_caret) Fill(gui, {caret - scrolled, 1, 1, 18}, plan.scale, RED);
    gui.EndGroup();
    return {(inside.x + caret - scrolled) * zoom, inside.y * zoom, zoom, inside.height * zoom};
}

// Here x is in the plan's small pixels, so a position on the screen must first be divided by the
// scale. The answer is a place between letters, from 0 to the length.
std::size_t PlaceInField(const PanelPlan& plan, const TextField& field, float x) {
    const float scrolled = ScrolledBy(plan, WidthOf(field.TextBefore(field.Caret())));
    const float place = x - plan.field.x - FIELD_INSET + scrolled;
    std::size_t nearest = 0;
    for (std::size_t i = 1; i <= field.Length(); ++i) {
        const float left = WidthOf(field.TextBefore(i - 1)), right = WidthOf(field.TextBefore(i));
        // The middle of a letter decides its side: with letters 16 wide, 23 gives place 1 and 25
        // gives place 2. Later letters lie further right, so the last match stands.
        if (place > (left + right) / 2) nearest = i;
    }
    return nearest;
}

void Panel::DrawNote(Gui& gui, std::string_view text, int screen_width, int screen_height, float opacity) const {
    constexpr float BESIDE = 22, ABOVE = 10, FROM_BOTTOM = 28;
    const int scale = ScaleFor(screen_width, screen_height);
    const auto width = static_cast<float>(screen_width / scale), height = static_cast<float>(screen_height / scale);
    // Wraps to nearly the whole screen and not to the window's limit: a width of 240 leaves 240 -
    // 60 = 180 for words.
    const std::vector<std::string> lines = BreakLines(text, width - 2 * (MARGIN + BESIDE));
    float longest = 0;
    for (const std::string& line : lines) longest = std::max(longest, WidthOf(line));
    // The box fits the longest line. A single line makes it 20 + 20 - 4 = 36 high, so on a height
    // of 240 it begins at 240 - 28 - 36 = 176.
    GuiRect area = {0, 0, longest + 2 * BESIDE, static_cast<float>(lines.size()) * LINE_HEIGHT + 2 * ABOVE - 4};
    area.x = std::floor((width - area.width) / 2);
    area.y = height - FROM_BOTTOM - area.height;
    art_.Draw(gui, PanelPiece::Scroll, area, scale, Faded(0xFFFFFFFF, opacity));
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const float x = std::floor((width - WidthOf(lines[i])) / 2);
        Write(gui, lines[i], x, area.y + ABOVE + static_cast<float>(i) * LINE_HEIGHT, scale, Faded(INK, opacity));
    }
}

}  // namespace engine
