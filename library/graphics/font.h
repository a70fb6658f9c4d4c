// How text looks: size, style and face. A plain value; every context, text layout and balloon has its own.
//
// Sizes are heights in pixels of the game. A language may ask for all texts larger or smaller (its font
// scale), and languages other than Japanese draw texts of one line a little smaller (the localise scale).
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "engine/text/fonts.h"

namespace library {

class Graphics;
class TextFormat;

class Font {
public:
    // Presets: 12, 24 and 30 pixels.
    static constexpr int SIZE_SMALL = 0;
    static constexpr int SIZE_MEDIUM = 1;
    static constexpr int SIZE_LARGE = 2;
    static constexpr std::array<int, 3> HEIGHT = {12, 24, 30};

    static constexpr int STYLE_PLAIN = 0;
    static constexpr int STYLE_BOLD = 1;
    static constexpr int STYLE_ITALIC = 2;

    // Stored only: there is one face.
    static constexpr int FACE_SYSTEM = 0;
    static constexpr int FACE_MONOSPACE = 1;
    static constexpr int FACE_PROPORTIONAL = 2;

    Font();  // small and plain

    int GetSize() const { return size_; }                                    // as it was set
    int GetHeight() const { return usedSize_; }                              // in pixels
    float GetWidth() const { return static_cast<float>(usedSize_) * 0.5f; }  // of a Latin letter
    void SetSize(int size, bool usePreset);  // with usePreset 0, 1 and 2 are the presets
    int GetStyle() const { return style_; }
    void SetStyle(int style) { style_ = style; }
    int GetFace() const { return face_; }
    void SetFace(int face) { face_ = face; }
    bool Equals(const Font& font) const;
    bool operator==(const Font&) const = default;

    void Draw(Graphics& g, std::string_view text, float x, float y) const;

    // Widths of the translated text. Those with a 2 always obey inline markup, the others when contexts do
    // (Graphics::PeekAutoTextLayout). A format may be null. Any thread.
    int StringWidth(std::string_view text) const { return StringWidth(nullptr, text); }
    int StringWidth(const TextFormat* lf, std::string_view text) const;
    float StringWidthF(std::string_view text) const { return StringWidthF(nullptr, text); }
    float StringWidthF(const TextFormat* lf, std::string_view text) const;
    int StringWidth2(std::string_view text) const { return StringWidth2(nullptr, text); }
    int StringWidth2(const TextFormat* lf, std::string_view text) const;
    float StringWidthF2(std::string_view text) const { return StringWidthF2(nullptr, text); }
    float StringWidthF2(const TextFormat* lf, std::string_view text) const;
    // The text as it stands, when it is drawn at that scale. Main thread.
    float MeasureF(std::string_view text, float scaleRatio = GetScaleRatio()) const;

    // --- The font scale of the language, in per cent --------------------------------------------------------

    static void SetScale(int scale) { requestFontScale_ = scale; }  // of fonts that are made or set from now on
    static int GetScale() { return requestFontScale_; }
    static void SetOffset(float offset) { requestFontOffset_ = offset; }
    float GetOffset() const;
    void UpdateFontScale();
    int GetScaleOffset() const;  // from the middle of a line at the plain scale to that of one at this scale

    // --- The localise scale -----------------------------------------------------------------------------------

    bool IsNeedLocalizeScale() const;
    int GetLocalizeScale() const;                 // the smaller size
    static void PushLocalizeSetting(bool scale);  // on or off until the Pop
    static void PopLocalizeSetting();
    static void ClearLocalizeSettings();
    static void LockLocalizeSetting() { localizeSettingLock_ = true; }  // off in any case
    static void UnlockLocalizeSetting() { localizeSettingLock_ = false; }

    class LocalizedSize;

    // --- The device's font ------------------------------------------------------------------------------------

    static engine::FaceId GetDefaultGUIFont();  // of the present language; main thread
    static engine::FaceId GetFont();            // the one to draw with
    int GetFontStyle() const;                   // engine::FontStyle

    static inline bool FONT_CANCEL = false;  // draw with the device's own font instead, whatever the language

    static float GetScaleRatio();      // per cent at which the screen shows texts
    static int GetFontTextureScale();  // per cent at which the device makes pictures of texts

    int size_ = SIZE_SMALL;
    int style_ = STYLE_PLAIN;
    int face_ = FACE_PROPORTIONAL;
    int usedSize_ = 0;             // height in pixels
    bool usePreset_ = true;        // size_ may be a preset
    bool useFontTexture_ = false;  // texts are pictures made by the device (Graphics::PushFontTexture)

private:
    static inline int requestFontScale_ = 100;
    static inline float requestFontOffset_ = 0;
    static inline bool localizeSettingLock_ = false;

    int fontScale_;
};

// While it lives, a font has the size of a format, or the localise scale where that is asked for.
class [[nodiscard]] Font::LocalizedSize {
public:
    LocalizedSize(Font& font, const TextFormat* lf);
    ~LocalizedSize();
    LocalizedSize(const LocalizedSize&) = delete;
    LocalizedSize& operator=(const LocalizedSize&) = delete;

    float Shift() const { return shift_; }  // half of what the localise scale took off the height

private:
    Font& font_;
    const Font before_;
    bool locked_ = false;
    float shift_ = 0;
};

}  // namespace library
