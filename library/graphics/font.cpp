/*
 * Works out the pixel height of a font and measures texts with it. SetSize derives usedSize_ from
 * a preset or a pixel size and the language's font scale, and the measuring methods use that
 * height. StringWidthF translates the text, then either leaves it to TextLayout for markup or
 * measures it with a temporarily smaller font, on the main thread in both cases. The localise
 * settings form a stack shared by all fonts, and the face is looked up once for each change of
 * language.
 */
#include "library/graphics/font.h"

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/host.h"
#include "engine/system/main_thread.h"
#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/graphics/text_drawing.h"
#include "library/graphics/text_format.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text/letters.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"
#include "library/types/geometry/size.h"
#include "library/types/text.h"

namespace library {

namespace {

// Never deleted, so it can still be used while other static objects are destroyed at exit.
std::vector<bool>& LocalizeSettings() {
    static auto* const settings = new std::vector<bool>;
    return *settings;
}

template <class Method>
float OnMainThread(const Method& method) {
    // A caller already on the main thread runs the method directly. Otherwise the lambda writes to
    // a local of this function, so the call has to be over before result is returned.
    if (engine::MainThread::IsCurrent()) return method();
    float result = 0;
    engine::MainThread::Call([&] { result = method(); });
    return result;
}

// The small addition lifts a width that came out a hair too low, such as 11.995, over the whole
// number before the conversion.
int WholeWidth(float width) { return ToInt(width + 0.01f); }

}  // namespace

Font::Font() : fontScale_(requestFontScale_) { SetSize(SIZE_SMALL, true); }

void Font::SetSize(int size, bool usePreset) {
    size_ = size;
    usePreset_ = usePreset;
    // A size outside 0 to 2 counts as pixels even with usePreset. At a font scale of 90, preset 1
    // gives 24 * 90 / 100 = 21, and size 20 gives 18; negative sizes become 0.
    const bool is_preset = usePreset && size >= 0 && size < static_cast<int>(HEIGHT.size());
    usedSize_ = (is_preset ? HEIGHT[static_cast<std::size_t>(size)] : std::max(size, 0)) * fontScale_ / 100;
}

// Looser than ==, which also compares the used height, the scale and the two switches.
bool Font::Equals(const Font& font) const {
    return face_ == font.face_ && size_ == font.size_ && style_ == font.style_;
}

int Font::GetFontStyle() const {
    switch (style_) {
    case STYLE_BOLD: return engine::FONT_BOLD;
    case STYLE_ITALIC: return engine::FONT_ITALIC;
    default: return engine::FONT_NORMAL;
    }
}

void Font::Draw(Graphics& g, std::string_view text, float x, float y) const {
    g.PushFont(*this);
    // Gives the context its former font back even if DrawString throws.
    const ScopeExit pop([&g] { g.PopFont(); });
    g.DrawString(text, x, y);
}

// --- Widths -------------------------------------------------------------------------------------------------

float Font::MeasureF(std::string_view text, float scaleRatio) const {
    // Measures at the size shown on the screen and scales the width back to game pixels. With a
    // height of 12 and a ratio of 150 the text is measured at 18, and a width of 90 there returns
    // as 60. A ratio of 0 gives 0.
    const int size = ToInt(scaleRatio * static_cast<float>(usedSize_) / 100 + 0.001f);
    const float width =
        useFontTexture_ ? VelmoPlugin::GetFontTextureSize(std::string(text), size * GetFontTextureScale() / 100).Width
                        : engine::GetHost().fonts->Measure(GetFont(), text, size, GetFontStyle());
    return scaleRatio > 0 ? width * 100 / scaleRatio : 0;
}

float Font::StringWidthF(const TextFormat* lf, std::string_view text) const {
    return OnMainThread([&] {
        const std::string& shown = Language::TranslateText(text);
        if (Graphics::PeekAutoTextLayout() && shown.find('<') != std::string::npos) return StringWidthF2(lf, shown);
        // LocalizedSize changes the font it is given, so it gets a copy. The copy is declared
        // first, because the destructor of size still writes to it.
        Font font = *this;
        const LocalizedSize size(font, lf);
        std::string buffer;
        return font.MeasureF(ToFontText(shown, buffer));
    });
}

int Font::StringWidth(const TextFormat* lf, std::string_view text) const { return WholeWidth(StringWidthF(lf, text)); }

float Font::StringWidthF2(const TextFormat* lf, std::string_view text) const {
    return OnMainThread([&] { return TextLayout::StringWidthF(lf, *this, text); });
}

int Font::StringWidth2(const TextFormat* lf, std::string_view text) const {
    return WholeWidth(StringWidthF2(lf, text));
}

// --- Scales of the language ------------------------------------------------------------------------------------

float Font::GetOffset() const { return requestFontOffset_ * static_cast<float>(usedSize_) / 12; }

// SetScale does not touch existing fonts; this derives the height again from the size as it was
// set, so roundings do not add up.
void Font::UpdateFontScale() {
    if (fontScale_ == requestFontScale_) return;
    fontScale_ = requestFontScale_;
    SetSize(size_, usePreset_);
}

// At a scale of 75 a height of 18 stands for 24 at the plain scale, so the offset is 3.
int Font::GetScaleOffset() const { return (Div(usedSize_ * 100, fontScale_) - usedSize_) / 2; }

bool Font::IsNeedLocalizeScale() const {
    const std::vector<bool>& settings = LocalizeSettings();
    // The last pushed setting decides; the configuration counts only while nothing is pushed.
    const bool enabled = settings.empty() ? Config::LOCALIZE_FONT_SCALE : settings.back();
    return enabled && !localizeSettingLock_ && usedSize_ > 5 && !Language::Japanese();
}

int Font::GetLocalizeScale() const {
    const std::string code = ToLowerCase(Language::GetLanguageCode());
    const bool is_dense = Config::ASIA_FONT_SCALE && (code.starts_with("ko") || code.starts_with("zh"));
    const int size = ToInt((is_dense ? 0.98 : 0.83) * usedSize_ + 0.1);
    // A height of 24 becomes 20 in a language that is not dense. Small fonts lose at most one
    // pixel: 9 becomes 8, where the factor alone would give about 7.5.
    return usedSize_ <= 9 ? std::max(size, usedSize_ - 1) : size;
}

void Font::PushLocalizeSetting(bool scale) { LocalizeSettings().push_back(scale); }

void Font::PopLocalizeSetting() {
    if (!LocalizeSettings().empty()) LocalizeSettings().pop_back();
}

void Font::ClearLocalizeSettings() { LocalizeSettings().clear(); }

// A format with a font of its own sets that preset and leaves the shift at 0, and in Japanese it
// changes nothing. Only the other branch applies the localise scale.
Font::LocalizedSize::LocalizedSize(Font& font, const TextFormat* lf) : font_(font), before_(font) {
    if (lf && lf->GetFont() != TextFormat::NONE) {
        if (!Language::Japanese()) font.SetSize(lf->GetFont(), true);
    } else if (font.IsNeedLocalizeScale()) {
        // Heights here are above 5, so the result is at least 5 and cannot be mistaken for a
        // preset number.
        font.SetSize(font.GetLocalizeScale(), true);
        shift_ = static_cast<float>(before_.usedSize_ - font.usedSize_) * 0.5f;
        // Keeps a LocalizedSize made while this one lives from shrinking the text a second time.
        LockLocalizeSetting();
        locked_ = true;
    }
}

Font::LocalizedSize::~LocalizedSize() {
    // Only the one that took the lock releases it; a nested one must leave it on.
    if (locked_) UnlockLocalizeSetting();
    font_ = before_;
}

// --- The device's font -----------------------------------------------------------------------------------------

engine::FaceId Font::GetDefaultGUIFont() {
    static engine::FaceId font = 0;
    static std::optional<std::string> language;
    const std::string& code = Language::GetLanguageCode();
    // The first call finds no language stored and always searches.
    if (language == code) return font;

    engine::Fonts& fonts = *engine::GetHost().fonts;
    const std::vector<std::string> parts = StringUtil::Split(ToLowerCase(Trim(code)), "-");
    font = 0;
    // The search goes from the exact name to the general one: "zh-TW" tries default-zh-tw,
    // default-zh and then default.
    if (parts.size() >= 2) font = fonts.Find("Fonts/default-" + parts[0] + "-" + parts[1]);
    if (font == 0 && !parts.empty()) font = fonts.Find("Fonts/default-" + parts[0]);
    if (font == 0 && Language::Japanese()) font = fonts.Find("Fonts/default-ja");
    if (font == 0) font = fonts.Find("Fonts/default");
    // Stored even when no face was found, so the search is not repeated until the language
    // changes.
    language = code;
    // Layouts measured with the former face would have the wrong widths.
    TextLayout::ClearCache();
    return font;
}

float Font::GetScaleRatio() {
    const IApplication* const application = IApplication::FindCurrentApp();
    return application ? application->GetScaleRatio() : 100;
}

int Font::GetFontTextureScale() { return Config::NEXA_EDITOR ? 75 : 100; }

engine::FaceId Font::GetFont() {
    return FONT_CANCEL ? engine::GetHost().fonts->Find("Fonts/default") : GetDefaultGUIFont();
}

}  // namespace library
