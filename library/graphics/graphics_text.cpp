// Texts of one line, their fonts, and what all texts obey.
//
// On the screen a text is a label of the device; within a batch it waits for the end of the batch. A picture
// or an off-screen target only notes its texts: the screen shows them above the picture, in its own letters.
#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/offscreen.h"
#include "library/graphics/text_drawing.h"
#include "library/graphics/text_format.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/language/language.h"
#include "library/media/balloon.h"
#include "library/media/text_layout.h"
#include "library/native/display_metrics.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

// Overrides of the general setting, kept for each thread apart; the last one pushed counts.
thread_local std::vector<bool> auto_text_layouts;

// On a screen of fine dots an outline needs no steps in between.
int OutlineSteps() {
    constexpr float FINE = 150;  // dots to an inch and pixel of the game
    // At 480 dots and a ratio of 200 this gives 240. An outline of width 1 is then fine and saves
    // a step, while one of width 2 comes to 120 and keeps it. At least one step always remains.
    const float dots = static_cast<float>(DisplayMetrics::DensityDPI()) * 100 / Font::GetScaleRatio();
    const bool is_fine = dots / text_settings.outline_width > FINE;
    return std::max(CopySteps() - (is_fine ? 1 : 0), 1);
}

// With markup, or of several lines.
bool NeedsLayout(std::string_view text) {
    // A '<' matters only while automatic layout is on, and a line break only while a line spacing
    // is set. Any other text is drawn as one line.
    return (Graphics::PeekAutoTextLayout() && text.find('<') != std::string_view::npos) ||
           (text_settings.line_spacing != 0 && text.find('\n') != std::string_view::npos);
}

}  // namespace

TextSettings text_settings;

// The result points either into `text` or into `buffer`, so both must outlive its use. Only Hindi
// texts are converted.
std::string_view ToFontText(std::string_view text, std::string& buffer) {
    if (Language::GetLanguageCode() != "hi") return text;
    return buffer = Language::UnicodeToChanakya(text);
}

void ApplyFormat(const TextFormat* lf, float& x, float& y, int& anchor) {
    // Without a format, or in Japanese, the position and the anchor stay as the caller gave them.
    if (!lf || Language::Japanese()) return;
    x = lf->GetX(x);
    y = lf->GetY(y);
    anchor = lf->GetAnchor(anchor);
}

// --- Drawing -------------------------------------------------------------------------------------------------

void Graphics::DrawString(std::string_view str, float x, float y, int anchor, OptionalColour color) {
    DrawString(nullptr, str, x, y, anchor, color);
}

void Graphics::DrawString(const TextFormat* lf, std::string_view str, float x, float y, int anchor,
                          OptionalColour color) {
    // Set before the choice below, so that a text with layout gets the colour as well.
    const ColourScope in_colour(*this, color);
    const std::string& text = Language::TranslateText(str);
    // Judged on the translated text, since a translation may bring markup or line breaks of its
    // own. The layout receives the format and the untouched position, so TextPlace is made only
    // after this.
    if (NeedsLayout(text)) return DrawString2(lf, text, x, y, anchor);
    const SampleScope sample("DrawString");
    const TextPlace place(font_, lf, x, y, anchor);
    // Has to live until DrawLine returns, because the line may be a view into it.
    std::string buffer;
    DrawLine(ToFontText(text, buffer), x, y, anchor);
}

void Graphics::DrawString(int64_t v, float x, float y, int anchor, OptionalColour color) {
    DrawString(nullptr, std::to_string(v), x, y, anchor, color);
}

void Graphics::DrawString(const TextFormat* lf, int64_t v, float x, float y, int anchor, OptionalColour color) {
    DrawString(lf, std::to_string(v), x, y, anchor, color);
}

void Graphics::DrawChars(std::u32string_view data, float x, float y, int off, int len) {
    // Counts characters, not bytes. Negative values are sorted out first, which makes the casts to
    // an unsigned type sound and the sum free of overflow.
    if (off < 0 || len < 0 || static_cast<std::size_t>(off) + static_cast<std::size_t>(len) > data.size()) {
        ThrowOutOfRange(static_cast<long long>(off) + len, data.size());
    }
    DrawString(ToUtf8(data.substr(static_cast<std::size_t>(off), static_cast<std::size_t>(len))), x, y);
}

void Graphics::DrawStringBold(std::string_view str, float x, float y, uint32_t color, int anchor) {
    DrawStringBold(nullptr, str, x, y, color, anchor);
}

void Graphics::DrawStringBold(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                              int anchor) {
    // `color` is that of the outline; the letters themselves appear in color_.
    const std::string& text = Language::TranslateText(str);
    if (NeedsLayout(text)) return DrawStringBold2(lf, text, x, y, color, anchor);
    const TextPlace place(font_, lf, x, y, anchor);
    std::string buffer;
    DrawLineBold(ToFontText(text, buffer), x, y, color, anchor);
}

void Graphics::DrawStringShadow(std::string_view str, float x, float y, uint32_t color, int anchor) {
    DrawStringShadow(nullptr, str, x, y, color, anchor);
}

void Graphics::DrawStringShadow(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                                int anchor) {
    const std::string& text = Language::TranslateText(str);
    if (NeedsLayout(text)) return DrawStringShadow2(lf, text, x, y, color, anchor);
    const TextPlace place(font_, lf, x, y, anchor);
    std::string buffer;
    const std::string_view line = ToFontText(text, buffer);
    {
        // The shadow's colour ends with this block. The text itself follows in color_ and after
        // the copies, so that it lies on top of them.
        const ColourScope in_colour(*this, color);
        DrawCopies(SHADOW, CopySteps(), [&](float dx, float dy) { DrawLine(line, x + dx, y + dy, anchor); });
    }
    DrawLine(line, x, y, anchor);
}

// --- One line as it stands -----------------------------------------------------------------------------------

void Graphics::DrawLineBold(std::string_view text, float x, float y, uint32_t color, int anchor) {
    {
        const ColourScope in_colour(*this, color);
        if (font_.useFontTexture_) {
            // A font texture needs a single pass with this flag instead of shifted copies. The
            // flag must be down again before the letters are drawn over the outline, and the scope
            // exit sees to that even after an exception.
            fontTextureBold_ = true;
            const ScopeExit end([this] { fontTextureBold_ = false; });
            DrawLine(text, x, y, anchor);
        } else {
            DrawCopies(OUTLINE, OutlineSteps(), [&](float dx, float dy) { DrawLine(text, x + dx, y + dy, anchor); });
        }
    }
    DrawLine(text, x, y, anchor);
}

void Graphics::DrawLine(std::string_view text, float x, float y, int anchor) {
    // GetCell divides by the scale it finds from this height, so a font without height must not
    // get there.
    if (font_.GetHeight() <= 0) return;
    const DrawOffset offset(*this, x, y);
    if (isGUI_) {
        // The only fork between the two ways: the screen gets a label at once or at the end of a
        // batch, a picture only a note. With neither as the target, nothing happens.
        DrawLabel(text, x, y, anchor);
    } else if (Image* image = GetRenderImage()) {
        AddTextTask(*image, text, x, y, anchor);
    }
}

// How large letters become on the target. They are never distorted: where a matrix does that to everything
// else, they take the smaller scale and stand in the middle of the line.
Graphics::Cell Graphics::GetCell() const {
    const float width = font_.GetWidth(), height = static_cast<float>(font_.GetHeight());
    const RectangleF cell = GetTransRectGUI({0, 0, width, height});
    const float scale_x = cell.Width() / width, scale_y = cell.Height() / height;
    const float scale = std::min(scale_x, scale_y);
    // Also true when the scale is not a number. A size of 0 tells callers to draw nothing.
    if (!(scale > 0)) return {0, 0, 0};
    // The last value is the shift to the middle, in units before the matrix. For a height of 20
    // with scales of 1 across and 2 down, the letters are 20 pixels in a line of 40, and (20 - 20
    // / 2) * 0.5 = 5 units move them down by 10 pixels.
    return {scale, ToInt(scale * height + 0.001f), (height - scale * height / scale_y) * 0.5f};
}

void Graphics::DrawLabel(std::string_view text, float x, float y, int anchor) {
    const Cell cell = GetCell();
    if (cell.size <= 0) return;
    const auto height = static_cast<float>(font_.GetHeight());
    // The width is measured at the size the letters will really have. Centre goes before right if
    // both are set, and with neither x is the left edge.
    if (anchor & ANCHOR_CENTER) x -= font_.MeasureF(text, cell.scale * 100) * 0.5f;
    else if (anchor & ANCHOR_RIGHT) x -= font_.MeasureF(text, cell.scale * 100);
    if (anchor & ANCHOR_MIDDLE) y -= height * 0.5f;
    else if (anchor & ANCHOR_BOTTOM) y -= height;
    else if (fontScaleOffsetEnable_) y += static_cast<float>(font_.GetScaleOffset());
    y += cell.shift;

    if (Config::COUNT_ENABLE) ++Config::drawStringCount_;
    if (font_.useFontTexture_) return DrawFontTexture(text, x, y);
    const uint32_t argb = GetLabelColor();
    const auto [left, top] = GetTransPointGUI(x, y);
    if (glRender_) {
        // Entries from earlier batches are used again and glTextCount_ tells how many are valid.
        // Each field must therefore be set, or a label would keep a value from an old text.
        if (glTextCount_ == glTextList_.size()) glTextList_.emplace_back();
        GLText& label = glTextList_[glTextCount_++];
        label.text = text;
        label.face = Font::GetFont();
        label.size = cell.size;
        label.style = font_.GetFontStyle();
        label.x = left;
        label.y = top;
        label.argb = argb;
        // Noted with the label, since the clip may have changed by the time the batch ends.
        label.clip = clipRegion_;
        return;
    }
    UpdateGUIGroup();
    engine::GetHost().gui.DrawLabel(Font::GetFont(), text, cell.size, font_.GetFontStyle(), left, top, argb);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
}

// Labels know no render modes: a text becomes darker or more translucent instead.
uint32_t Graphics::GetLabelColor() const {
    // Full strength needs no change, and subtraction is not imitated.
    if (renderMode_.src >= 255 || renderMode_.op == OP_SUB) return color_;
    Colour color = ArgbToColor(color_);
    const float ratio = static_cast<float>(renderMode_.src) / 255;
    // When adding, src thins the text out: 51 of 255 leaves a fifth of its alpha. In the other
    // modes it darkens the colour by the same share and leaves alpha alone.
    if (renderMode_.op == OP_ADD) color.a *= ratio;
    else color = {color.r * ratio, color.g * ratio, color.b * ratio, color.a};
    return ColorToArgb(color);
}

void Graphics::AddTextTask(Image& image, std::string_view text, float x, float y, int anchor) const {
    const Cell cell = GetCell();
    if (cell.size <= 0) return;
    // Size and position are turned into pixels of the picture here, because the matrix in force
    // now will be gone when the text is shown. The anchor is only passed on; DrawLabel applies it
    // then.
    Font font = font_;
    font.SetSize(cell.size, false);
    const auto [left, top] = GetTransPoint(x, y + cell.shift);
    image.AddTextRenderTask({std::string(text), left, top, anchor, color_, font});
}

// --- What was drawn into a picture ---------------------------------------------------------------------------

// The picture's area `from` was drawn as `to`.
void Graphics::DrawTextTasks(const Image& image, const RectangleF& to, const RectangleF& from) {
    if (!isGUI_ || image.textRenderTasks_.empty()) return;
    // The smaller scale is used for both directions, so letters keep their shape even if the
    // picture is stretched.
    const float scale = std::min(to.Width() / from.Width(), to.Height() / from.Height());
    float x = to.left, y = to.top;
    // May set x and y to 0 and move the matrix; the clip and the texts below have to use the
    // values it leaves.
    BeginLocalCoordination(x, y);
    ClipRect(x, y, to.Width(), to.Height(), true);
    // Font and colour are copied now, before the loop changes them. The clip is taken back before
    // the coordinate system in which it was set.
    const ScopeExit end([this, font = font_, color = color_] {
        color_ = color;
        font_ = font;
        PopClip();
        EndLocalCoordination();
    });
    for (const TextRenderTask& task : image.textRenderTasks_) {
        font_ = task.Font;
        font_.SetSize(ToInt(scale * static_cast<float>(task.Font.GetHeight()) + 0.01f), false);
        color_ = task.Color;
        // Positions count from the corner of `from`: at a scale of 2, a text at 30 with from.left
        // at 10 lands 40 to the right of x. As isGUI_ holds here, DrawLine makes labels and adds
        // nothing to the list being walked.
        DrawLine(task.Text, x + scale * (task.X - from.left), y + scale * (task.Y - from.top), task.Anchor);
    }
}

void Graphics::DrawBalloonTasks(const Image& image, const RectangleF& to, const RectangleF& from) {
    if (!isGUI_ || !image.IsRenderBalloon || image.balloonRenderTasks_.empty()) return;
    const float scale = std::min(to.Width() / from.Width(), to.Height() / from.Height());
    float x = to.left, y = to.top;
    BeginLocalCoordination(x, y);
    PushClip(x, y, to.Width(), to.Height());
    // Must be matched by the pop in the scope exit, or the setting would go on for texts outside
    // the balloons.
    Font::PushLocalizeSetting(false);
    const ScopeExit end([this] {
        Font::PopLocalizeSetting();
        PopClip();
        EndLocalCoordination();
    });
    for (const BalloonRenderTask& task : image.balloonRenderTasks_) {
        Balloon& balloon = *task.Balloon;
        // The scale belongs to the balloon itself, not to the task. Without putting it back, each
        // showing of the picture would multiply it again.
        const ScopeExit restore([&balloon, before = balloon.scale2_] { balloon.scale2_ = before; });
        balloon.scale2_ *= scale;
        engine::Matrix4 matrix = engine::Matrix4::Identity();
        // The task does not keep the off-screen target alive. If that is gone, the balloon is
        // drawn with the identity matrix.
        if (const std::shared_ptr<Offscreen> offscreen = task.Offscreen.lock()) {
            matrix = offscreen->dynamicTransform_;
            matrix.cells[13] = -matrix.cells[13];  // y grows upwards there
        }
        balloon.Draw(*this, x + scale * (task.X - from.left), y + scale * (task.Y - from.top), matrix);
    }
}

void Graphics::MaskBalloon(int x, int y, int width, int height) {
    const Image* image = GetRenderImage();
    if (!image) return;
    // Reaches only balloons noted in the picture so far; those added later do not get this mask.
    for (const BalloonRenderTask& task : image->balloonRenderTasks_) task.Balloon->AddMask(x, y, width, height);
}

// --- Fonts ---------------------------------------------------------------------------------------------------

int Graphics::StringWidth(std::string_view str) { return font_.StringWidth(str); }
int Graphics::StringWidth(const TextFormat* lf, std::string_view str) { return font_.StringWidth(lf, str); }
float Graphics::StringWidthF(std::string_view str) { return font_.StringWidthF(str); }
float Graphics::StringWidthF(const TextFormat* lf, std::string_view str) { return font_.StringWidthF(lf, str); }

void Graphics::SetFont(const Font& f) {
    // Whether a font texture is used belongs to this Graphics and not to the font handed in, so
    // the present choice outlasts the change.
    const bool use = font_.useFontTexture_;
    font_ = f;
    font_.useFontTexture_ = use;
    font_.UpdateFontScale();
}

Font Graphics::GetFont() const { return font_; }

void Graphics::PushFont() { fontStack_.push_back(font_); }

void Graphics::PushFont(const Font& f) {
    PushFont();
    SetFont(f);
}

void Graphics::PushFont(int fontSize) {
    PushFont();
    // Changes only the size of the present font; all else about it stays.
    font_.SetSize(fontSize, true);
    font_.UpdateFontScale();
}

void Graphics::PopFont() {
    if (fontStack_.empty()) return;
    // SetFont reads the stack's last entry by reference, so the entry may be removed only
    // afterwards.
    SetFont(fontStack_.back());
    fontStack_.pop_back();
}

void Graphics::InitText() {
    // Assigned directly, as SetFont would keep the old choice of font texture, which is taken from
    // the settings here.
    font_ = Font();
    font_.useFontTexture_ = text_settings.use_font_texture;
    useFontTextureStack_.clear();
}

void Graphics::ResetText() {
    // Goes through SetFont, so unlike InitText this keeps the present choice of font texture.
    SetFont(Font());
    fontStack_.clear();
    fontScaleOffsetEnable_ = true;
    Font::UnlockLocalizeSetting();
    Font::ClearLocalizeSettings();
    // Clears the overrides of the calling thread only; other threads keep theirs.
    auto_text_layouts.clear();
    TextLayout::SetPictographVisible(true);
}

// --- Settings ------------------------------------------------------------------------------------------------

void Graphics::SetAutoTextLayout(bool enable) { text_settings.auto_text_layout = enable; }
bool Graphics::IsAutoTextLayout() { return text_settings.auto_text_layout; }
void Graphics::PushAutoTextLayout(bool enable) { auto_text_layouts.push_back(enable); }

bool Graphics::PopAutoTextLayout() {
    // Read before the pop, so the caller gets the value that was in force until now. With nothing
    // pushed that is the general setting, and the stack stays empty.
    const bool last = PeekAutoTextLayout();
    if (!auto_text_layouts.empty()) auto_text_layouts.pop_back();
    return last;
}

bool Graphics::PeekAutoTextLayout() {
    return auto_text_layouts.empty() ? text_settings.auto_text_layout.load() : auto_text_layouts.back();
}

void Graphics::SetOutlineWidth(float width) { text_settings.outline_width = width; }
float Graphics::GetOutlineWidth() { return text_settings.outline_width; }
void Graphics::SetOutlineQuality(int quality) { text_settings.outline_quality = quality; }
int Graphics::GetOutlineQuality() { return text_settings.outline_quality; }
// With a spacing of 0, DrawString and its kin no longer send a text to the layout for its line
// breaks.
void Graphics::SetLineSpace(int space) { text_settings.line_spacing = space; }
int Graphics::GetLineSpace() { return text_settings.line_spacing; }

}  // namespace library
