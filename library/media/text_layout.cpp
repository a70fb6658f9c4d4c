/*
 * Turns a text into positioned blocks. SetText replaces and translates the wording, sets page
 * breaks apart and picks the font, then LayOut has Lines break the text and, with auto scaling,
 * Shrink repeats that in smaller letters until it fits the box. The size methods read the blocks
 * left by the last run, so box, font and flags have to be set before SetText to count.
 */
#include "library/media/text_layout.h"

#include <algorithm>

#include "engine/system/main_thread.h"
#include "library/io/config.h"
#include "library/io/system/profiler.h"
#include "library/language/language.h"
#include "library/media/text_layout_lines.h"
#include "library/types/text/letters.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

// A page break stands on a line of its own.
std::string SetPagesApart(std::string_view text) {
    std::vector<std::string> pages = SplitAll(ReplaceAll(text, "<FF>", "<ff>"), "<ff>");
    if (pages.size() == 1) return std::string(text);
    // Empty pages vanish, so several breaks in a row act as one.
    std::erase_if(pages, [](const std::string& page) { return page.empty(); });
    std::string joined;
    for (std::size_t i = 0; i < pages.size(); ++i) {
        // The lower-case copy serves the comparisons; the page itself is joined as written.
        const std::string page = ToLowerCase(pages[i]);
        // Adds a line break on either side unless there is one: "A<ff>B" becomes "A<br><ff><br>B",
        // and so does "A<br><ff>B".
        if (i > 0) joined += page.starts_with("<br>") || page.starts_with('\n') ? "<ff>" : "<ff><br>";
        joined += pages[i];
        if (i + 1 < pages.size() && !page.ends_with("<br>") && !page.ends_with('\n')) joined += "<br>";
    }
    return joined;
}

// What is shown of a text.
std::u32string Translate(const std::string& text) {
    return ToUtf32(ReplaceAll(Language::UnicodeToChanakya(Language::TranslateText(text)), "<br>", "\n"));
}

int RoundUp(float size) { return ToInt(size + 0.9f); }

}  // namespace

// Texts shrink to fit by default in every language but Japanese.
TextLayout::TextLayout() : TextLayout(!Language::Japanese(), true) {}

TextLayout::TextLayout(bool autoScale, bool localizeFontEnable)
    : lineSpace_(Graphics::GetLineSpace()),
      autoScale_(autoScale),
      localizeFontEnable_(localizeFontEnable),
      scaleRatio_(Font::GetScaleRatio()) {}

// Keeps the two flags and resets the rest, taking line space and scale ratio as they are now.
void TextLayout::Init() { *this = TextLayout(autoScale_, localizeFontEnable_); }

void TextLayout::SetSize(float w, float h) {
    width_ = w;
    height_ = h;
}

void TextLayout::SetFont(const Font& font) {
    font_ = font;
    // A newly given font has not been reduced yet, so the next SetText with several lines may do
    // it.
    adjustFontSize_ = false;
}

void TextLayout::SetFontSize(int size) {
    font_.SetSize(size, true);
    adjustFontSize_ = false;
}

void TextLayout::SetTextCheckSize(int size) {
    if (Config::DEBUG) textCheckSize_ = size;
}

// --- Laying out ----------------------------------------------------------------------------------------------

void TextLayout::SetText(std::string_view text) {
    if (!engine::MainThread::IsCurrent()) return engine::MainThread::Call([&] { SetText(text); });
    std::string wording;
    Language::TranslateConsoleText(Replace(text, ""), wording);
    text_ = SetPagesApart(wording);
    Reset();
    // Stores the reduced font for good. The flag in the next line then keeps a further SetText
    // from reducing it again, so the order of the two matters.
    font_ = GetPlainFont();
    adjustFontSize_ = adjustFontSize_ || multiLine_;
    LayOut();
}

// The language's font scale is for single lines: texts of several lines have room only for the plain size.
Font TextLayout::GetPlainFont() const {
    Font font = font_;
    font.UpdateFontScale();
    if (adjustFontSize_ || !multiLine_) return font;
    const int scale = Font::GetScale();
    // The scale is a percentage and is divided out twice: height 50 at scale 125 gives 40, then
    // 32.
    font.SetSize(Div(Div(font.GetHeight() * 100, scale) * 100, scale), false);
    return font;
}

Font TextLayout::Localized(Font font) const {
    if (localizeFontEnable_ && font.IsNeedLocalizeScale()) font.SetSize(font.GetLocalizeScale(), true);
    return font;
}

void TextLayout::LayOut() {
    // Taken before any shrinking, so it tells the size that was asked for.
    requestFontSize_ = Localized(font_).GetHeight();
    const std::u32string text = Translate(text_);
    MakeBlocks(text, font_);
    // A box without a height is not fitted, not even in width.
    if (autoScale_ && height_ > 0) Shrink(text);
    length_ = 0;
    for (const TextBlock& block : textBlocks_) length_ += block.length;
}

// Until it fits. What does not even in the smallest letters makes its box higher.
void TextLayout::Shrink(std::u32string_view text) {
    const auto fits = [this] {
        // Several lines are measured by height, with one unit to spare; a single line by width,
        // where 0 or less sets no limit.
        return multiLine_ ? static_cast<float>(GetHeight()) <= height_ + 1
                          : width_ <= 0 || textWidth_ <= width_ + ROUNDING;
    };
    Font font = font_;
    // The blocks already made are tested first. From height 20 it then tries 19, 18 and so on, and
    // each MakeBlocks renews what fits measures.
    for (int size = font.GetHeight() - 1; size > 0 && !fits(); --size) {
        font.SetSize(size, false);
        MakeBlocks(text, font);
    }
    // The higher box remains for later texts, as nothing here lowers it again.
    if (multiLine_) height_ = std::max(height_, static_cast<float>(GetHeight()));
}

void TextLayout::MakeBlocks(std::u32string_view text, const Font& font) {
    const SampleScope sample("makeTextBlocks");
    Lines lines(*this, Localized(font));
    // Has to run before Width is read, which belongs to the lines just broken.
    textBlocks_ = lines.Break(text);
    textWidth_ = lines.Width();
    // Reported only for a box limited both ways that does not scale its text: one block past the
    // right or lower edge is enough.
    overArea_ = width_ != NO_LIMIT && height_ != NO_LIMIT && !autoScale_ &&
                std::ranges::any_of(textBlocks_, [this](const TextBlock& block) {
                    return block.x + block.width > width_ || block.Bottom() > height_;
                });
}

// --- Sizes ---------------------------------------------------------------------------------------------------

int TextLayout::GetHeight() const {
    float bottom = 0;
    for (const TextBlock& block : textBlocks_) {
        // Blocks without text, such as those of blank lines at the end, add no height.
        if (!block.text.empty()) bottom = std::max(bottom, block.Bottom());
    }
    return textBlocks_.empty() ? 0 : RoundUp(bottom);
}

int TextLayout::GetLineHeight() const {
    // Before there are blocks, it answers with the font SetText would choose.
    return textBlocks_.empty() ? Localized(GetPlainFont()).GetHeight() : textBlocks_[0].font.GetHeight();
}

int TextLayout::GetTextWidth() const { return RoundUp(textWidth_); }
int TextLayout::GetRenderingFontSize() const { return textBlocks_.empty() ? -1 : textBlocks_[0].font.GetHeight(); }
int TextLayout::GetRenderingRequestFontSize() const { return textBlocks_.empty() ? -1 : requestFontSize_; }
int TextLayout::GetRenderingWidth() const { return ToInt(width_); }
int TextLayout::GetRenderingHeight() const { return ToInt(height_); }

void TextLayout::AdjustSize() {
    const auto step = static_cast<float>(GetLineStep()), space = static_cast<float>(lineSpace_);
    // Cuts the height to whole lines, the last without its space: height 100 with step 24 and
    // space 4 holds 4 lines, so it becomes 4 * 24 - 4 = 92.
    if (step > 0) height_ = step * static_cast<float>(ToInt((height_ + space) / step)) - space;
}

}  // namespace library
