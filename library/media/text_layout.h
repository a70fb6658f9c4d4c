// A text with inline markup, laid out in a box: typed out letter by letter, or shown at once.
//
//     <br> or a line feed       new line              <ff>                new page
//     <co=ff0000>…</co>         colour, also 255,0,0  <bo=000000>…</bo>   outline in that colour
//     <si=16>…</si>             font size             <st=1>…</st>        font style
//     <bl=10>…</bl>             blinks, in frames     <po=cm>             place: l c r, t m b
//     <pic=key,frame,wait,x,y>  pictograph; parts may be left out         <btn=0,1>  controller button
//
// What is no tag is text. Nothing in a text makes a layout fail.
//
// An owner sets box, font and colour once, calls SetText when the text changes, Frame once an update and Draw
// when it paints. Whoever draws a text only now and then uses the static Draw, which remembers layouts.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "library/graphics/font.h"
#include "library/graphics/graphics.h"
#include "library/media/pictograph.h"
#include "library/types/geometry/rect.h"

namespace library {

class TextLayout {
public:
    static constexpr float NO_LIMIT = -1;  // of the box

    TextLayout();  // shrinks to fit, except in Japanese
    // autoScale: the font shrinks until the text fits the box. localizeFontEnable: the localise scale applies.
    TextLayout(bool autoScale, bool localizeFontEnable);

    void SetText(std::string_view text);
    const std::string& GetText() const { return text_; }

    // These hold from the next SetText on.
    void SetSize(float w, float h);
    void SetFont(const Font& font);
    void SetFontSize(int size);  // with presets
    const Font& GetFont() const { return font_; }
    void SetColor(uint32_t color) { color_ = color; }
    uint32_t GetColor() const { return color_; }
    void SetAnchor(int anchor) { anchor_ = anchor; }
    int GetAnchor() const { return anchor_; }
    void SetLineSpace(int lineSpace) { lineSpace_ = lineSpace; }
    int GetLineSpace() const { return lineSpace_; }
    void SetTextCheckSize(int size);  // developer builds mark texts shrunk below it; −1: shrunk at all, 0: off

    // Of the laid-out text.
    int GetHeight() const;
    int GetLineHeight() const;
    int GetLineStep() const { return GetLineHeight() + lineSpace_; }
    int GetRenderingFontSize() const;         // −1 without text
    int GetRenderingRequestFontSize() const;  // the same before it was shrunk to fit

    // Of the box.
    int GetRenderingWidth() const;
    int GetRenderingHeight() const;

    // --- Drawing and typing -----------------------------------------------------------------------------------

    void Draw(Graphics& g, float dx, float dy, int scrollV = 0);  // scrollV: how far the text has moved up

    void Frame();              // once an update; more calls in the same update type faster
    void Reset();              // types it again from the start
    void Flush();              // shows all
    void SetSpeed(int speed);  // thousandths of a letter in 50 ms
    int GetSpeed() const { return speed_; }
    bool IsEnd() const;
    int StringWidth() const;  // how far the typing has come in its line

    // Lays out and draws at once; the layout is kept for the next time. Lines only break at the edge of a box
    // with a line space. oneColor: tags change no colours, for outlines and shadows. The result: left edge and
    // width of the text from x, and the box's top and height.
    static RectF Draw(Graphics& g, std::string_view text, float x, float y, uint32_t color, int anchor);
    static RectF Draw(const TextFormat* lf, Graphics& g, std::string_view text, float x, float y, uint32_t color,
                      int anchor);
    static RectF Draw(Graphics& g, std::string_view text, const RectF& box, uint32_t color, int lineSpace, int anchor);
    static RectF Draw(const TextFormat* lf, Graphics& g, std::string_view text, const RectF& box, uint32_t color,
                      int lineSpace, int anchor, bool oneColor = false);

    // On one line.
    static float StringWidthF(const TextFormat* lf, const Font& font, std::string_view text);
    static float StringWidthF(const Font& font, std::string_view text) { return StringWidthF(nullptr, font, text); }
    static int StringWidth(const TextFormat* lf, const Font& font, std::string_view text);
    static int StringWidth(const Font& font, std::string_view text) { return StringWidth(nullptr, font, text); }

    // --- Texts ------------------------------------------------------------------------------------------------

    // Every `from` in every text becomes `to`, letter by letter: tags in `to` are text.
    static void SetReplaceWord(std::string_view from, std::string_view to);
    static std::string Replace(std::string_view text, std::string_view args);  // also fills "<0>", "<1>" …

    // For what a player typed: its letters, whatever they are, never count as tags.
    static std::string PlainText(std::string_view text);

    static std::string RemoveTag(std::string_view text);
    static std::string RemovePositionTag(std::string_view text);

    // --- Pictographs and buttons --------------------------------------------------------------------------------

    // A key that is there already gets the new picture.
    static Pictograph& AddPictograph(Pictograph pictograph);
    static Pictograph* GetPictograph(std::string_view key);  // null: not registered
    static void ClearPictographs();
    static void SetPictographVisible(bool visible) { pictographVisible_ = visible; }
    static bool IsPictographVisible() { return pictographVisible_; }
    static void SetButtonVisible(bool visible) { buttonVisible_ = visible; }
    static bool IsButtonVisible() { return buttonVisible_; }

    // --- The layouts of the static calls --------------------------------------------------------------------------

    static void ClearCache();  // also that of the translations

    // A run of the text that is drawn in one go, or a picture between two such.
    struct TextBlock {
        enum class Kind : uint8_t { Text, Pictograph, Button };

        Kind kind = Kind::Text;
        Font font;
        uint32_t color = 0;
        uint32_t borderColor = 0;
        bool isBold = false;  // outlined
        std::string text;
        int length = 0;                             // in letters; 1 for a picture
        std::string_view Start(int letters) const;  // of the text
        float x = 0, y = 0, width = 0;
        float Bottom() const { return y + static_cast<float>(font.GetHeight()); }
        int blink = 0, blinkCnt = 0;  // frames it is shown and hidden; 0: always shown

        // Of a picture's tag: frame, wait, x and y, or frame and layer of a button. None: as registered.
        std::string key;
        std::array<std::optional<int>, 4> numbers;
    };

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void Init();
    void SetLocalizeFontEnable(bool enable) { localizeFontEnable_ = enable; }
    static void RemovePictograph(std::string_view key);
    static void SetRenderRectVisible(bool visible) { renderRectVisible_ = visible; }  // developer's outline
    static bool GetRenderRectVisible() { return renderRectVisible_; }
    static void SetCacheSize(int size);
    void SetTextFormat(bool enable) { format_ = enable; }    // 、 and 。 may stand beyond the end of a line
    void SetMultiLine(bool enable) { multiLine_ = enable; }  // lines break at the edge of the box
    void SetGraphicsScale(float scaleRatio) { scaleRatio_ = scaleRatio; }
    int GetTextWidth() const;
    float GetTextWidthF() const { return textWidth_; }
    float GetRenderingWidthF() const { return width_; }
    float GetRenderingHeightF() const { return height_; }
    void AdjustSize();          // to whole lines
    int GetNextHeight() const;  // of what has been typed
    static std::string RemoveColorTag(std::string_view text);
    const std::vector<TextBlock>& GetTextBlocks() const { return textBlocks_; }

private:
    class Lines;
    struct Request;
    struct Kept;
    static std::shared_ptr<TextLayout> GetKept(std::string_view text, const Request& request);

    Font GetPlainFont() const;
    Font Localized(Font font) const;
    void LayOut();
    void Shrink(std::u32string_view text);
    void MakeBlocks(std::u32string_view text, const Font& font);

    void MarkBox(Graphics& g, float x, float y) const;
    bool IsInBox(float top, float bottom) const;
    void DrawBlock(Graphics& g, const TextBlock& block, float x, float y, float top, int letters) const;
    void DrawPictograph(Graphics& g, const TextBlock& block, float x, float y, float top) const;
    static void DrawButton(Graphics& g, const TextBlock& block, float x, float y);
    static int GetPictureWidth(const TextBlock& block);

    int64_t FindPosition(int64_t milliseconds) const;
    int64_t FindBegin(int64_t time) const;

    static constexpr int64_t LETTER = 1000;   // of the typing position
    static constexpr int ANIMATED = -1;       // frame of a pictograph
    static constexpr float ROUNDING = 0.01f;  // of widths: they are sums

    static inline bool pictographVisible_ = true;
    static inline bool buttonVisible_ = true;
    static inline bool renderRectVisible_ = false;

    std::vector<TextBlock> textBlocks_;
    Font font_;
    uint32_t color_ = Graphics::BLACK;
    std::string text_;
    int length_ = 0;  // letters and pictures to type
    float width_ = NO_LIMIT, height_ = NO_LIMIT;
    int lineSpace_ = 0;
    int anchor_ = Graphics::ANCHOR_DEFAULT;
    float textWidth_ = 0;
    bool format_ = false;
    bool autoScale_;
    bool multiLine_ = true;
    bool localizeFontEnable_;
    bool adjustFontSize_ = false;  // the language's font scale has been taken out of font_
    bool oneColor_ = false;        // tags change no colours
    bool overArea_ = false;        // something lies outside the box
    int requestFontSize_ = -1;
    float scaleRatio_ = 100;  // that it was laid out for
    int textCheckSize_ = 0;

    int64_t pos_ = 0;
    int speed_ = 1000;
    int64_t beginTime_ = 0;  // 0: typing has not begun
    int64_t timeOffset_ = 0;
    int64_t lastAppFrame_ = -1;
    int draw_ = 0;  // how often it was drawn: animates pictographs
};

}  // namespace library
