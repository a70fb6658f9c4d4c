// A label with its look. What its creator left open (the Default marks) the component that draws it fills in.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace library {

class Graphics;

// The three Default marks say whether a value was chosen or merely filled in. They do not change
// how Draw works: it uses the stored values either way.
class TextContents {
public:
    enum class Styles { Plain, Bold, Shadow };  // Bold: outlined

    static constexpr uint32_t BLACK = 0xFF000000;
    static constexpr int DEFAULT_SIZE = 12;

    TextContents() = default;  // no text: draws nothing
    // Not explicit, like the two below, so a plain string can stand where a label is expected.
    TextContents(std::string_view text);
    // The pointer must not be null, as string_view measures its length.
    TextContents(const char* text) : TextContents(std::string_view(text)) {}
    TextContents(const std::string& text) : TextContents(std::string_view(text)) {}
    TextContents(std::string_view text, uint32_t color);
    // Leaves only the style open.
    TextContents(std::string_view text, uint32_t color, int size);
    TextContents(std::string_view text, uint32_t color, Styles style, uint32_t color2);
    TextContents(std::string_view text, uint32_t color, Styles style, uint32_t color2, int size);
    // In the context's present colour and size.
    TextContents(const Graphics& g, std::string_view label);
    // A color2 of 0 means the second colour that belongs to the style.
    TextContents(const Graphics& g, std::string_view label, Styles style, uint32_t color2 = 0);

    // No value means no label at all, which is not the same as an empty one.
    const std::optional<std::string>& Text() const { return text_; }
    void SetText(std::optional<std::string> text) { text_ = std::move(text); }
    int FontSize() const { return fontSize_; }  // as Font::SetSize with presets reads it
    void SetFontSize(int size);
    uint32_t Color() const { return color_; }
    void SetColor(uint32_t color);
    uint32_t Color2() const { return color2_; }  // of the outline
    // To be called after SetStyle, which sets this colour anew.
    void SetColor2(uint32_t color) { color2_ = color; }
    int WidthMax() const { return widthMax_; }  // wider labels are drawn smaller; 0: any width
    void SetWidthMax(int width) { widthMax_ = width; }

    Styles Style() const;
    void SetStyle(Styles style);
    bool IsBold() const { return isBold_; }
    // Changes the flag alone, as SetShadow does: unlike SetStyle, it leaves the second colour and
    // the style mark as they are.
    void SetBold(bool bold) { isBold_ = bold; }
    bool IsShadow() const { return isShadow_; }
    void SetShadow(bool shadow) { isShadow_ = shadow; }

    bool IsSizeDefault() const { return isSizeDefault_; }
    // Sets the mark only; the size stays. SetFontSize clears it again.
    void SetSizeDefault(bool yes) { isSizeDefault_ = yes; }
    bool IsColorDefault() const { return isColorDefault_; }
    void SetColorDefault(bool yes) { isColorDefault_ = yes; }
    bool IsStyleDefault() const { return isStyleDefault_; }
    void SetStyleDefault(bool yes) { isStyleDefault_ = yes; }

    // The font of g is put back afterwards, but its colour remains the label's.
    void Draw(Graphics& g, float x, float y, int anchor) const;

    // A label without text equals no string, not even an empty one.
    friend bool operator==(const TextContents& a, std::string_view b) { return a.text_ && *a.text_ == b; }
    std::string ToString() const { return text_.value_or(""); }

private:
    std::optional<std::string> text_;
    int fontSize_ = DEFAULT_SIZE;
    uint32_t color_ = BLACK;
    uint32_t color2_ = BLACK;
    int widthMax_ = 0;
    bool isBold_ = false, isShadow_ = false;
    // All false after the default constructor, although nobody has chosen the values then.
    bool isSizeDefault_ = false, isColorDefault_ = false, isStyleDefault_ = false;
};

}  // namespace library
