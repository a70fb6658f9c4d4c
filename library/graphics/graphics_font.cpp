/*
 * Finds ready-made pictures of short texts by file name and language, and draws them at half their
 * size. Search serves both drawing and the editor: it answers from a table shared by the whole
 * program, else reads hash and picture from storage, and remembers places that gave nothing. Draw
 * asks for any look, Create for one exact look by its hash. A text that Create registers stands in
 * the table and in taskList_ as the same object, so a picture set on it by way of the list is what
 * Draw finds.
 */
#include "library/graphics/graphics_font.h"

#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/graphics_font_form.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/config.h"
#include "library/io/codecs/crc64.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/jnumbers.h"
#include "library/types/text/letters.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

using Colour = GraphicsFont::Colour;
using Entries = std::map<std::string, std::shared_ptr<GraphicsFont::Data>, std::less<>>;

// Allocated once and never destroyed, so no destructor runs at exit in an unknown order;
// DisposeAll releases the pictures. The transparent std::less lets Search look up a string_view
// without building a string.
Entries& RenderData() {
    static auto* const entries = new Entries;
    return *entries;
}

// Lower case, because the result names the folder: "ja-JP" has to lead to "ja-jp".
std::string GetLanguage() { return ToLowerCase(Language::GetLanguageCode()); }

std::vector<Colour> ToColors(const std::vector<uint32_t>& argb) {
    std::vector<Colour> colors;
    for (const uint32_t color : argb) colors.push_back(Graphics::ArgbToColor(color));
    return colors;
}

std::vector<Colour> ReadColors(std::string_view text) {
    std::vector<Colour> colors;
    for (const std::string& color : StringUtil::Split(text, "|")) colors.push_back(GraphicsFont::GetColor(color));
    return colors;
}

// Part of the text that is hashed: another format here would make the stored hashes match no more.
std::string Describe(const Colour& color) { return StringUtil::Join(" ", color.r, color.g, color.b, color.a); }

// Where there is no picture, or a broken one. Nobody looks there again at every draw.
std::set<std::string>& EmptyPlaces() {
    // Holds full paths with the language folder, so a picture missing in one language is still
    // looked for in another.
    static auto* const places = new std::set<std::string>;
    return *places;
}

std::optional<std::string> ReadHash(const std::string& path) {
    const std::optional<Bytes> bytes = Storage::Read(Storage::MEDIA_RESOURCE, false, path + "_hash.txt");
    if (!bytes) return std::nullopt;
    // Trimmed, since a line break at the end of the file is no part of the number.
    return std::string(Trim(StringUtil::GetString(*bytes)));
}

}  // namespace

// --- One text ------------------------------------------------------------------------------------------------

GraphicsFont::Data::Data() : FontColors{{0, 0, 0, 1}}, langCode_(GetLanguage()) {}

GraphicsFont::Data::Data(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
                         const std::vector<uint32_t>& fontColors, std::vector<int32_t> fontColorEasing,
                         uint32_t shadowColor, const std::vector<uint32_t>& outlineColors)
    : Data(file, text, fontSize, wideSize, ToColors(fontColors), std::move(fontColorEasing),
           Graphics::ArgbToColor(shadowColor), ToColors(outlineColors)) {}

GraphicsFont::Data::Data(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
                         std::string_view fontColors, std::string_view fontColorEasing, std::string_view shadowColor,
                         std::string_view outlineColors)
    : Data(file, text, fontSize, wideSize, ReadColors(fontColors), GetInts(fontColorEasing), GetColor(shadowColor),
           ReadColors(outlineColors)) {}

GraphicsFont::Data::Data(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
                         std::vector<Colour> fontColors, std::vector<int32_t> fontColorEasing, Colour shadowColor,
                         std::vector<Colour> outlineColors)
    : Data() {
    // Data() has already set langCode_, which Init leaves alone along with image_ and hashCode_.
    Init(file, text, fontSize, wideSize, std::move(fontColors), std::move(fontColorEasing), shadowColor,
         std::move(outlineColors));
}

void GraphicsFont::Data::Init(std::string_view file, std::string_view text, int32_t fontSize, int32_t wideSize,
                              std::vector<Colour> fontColors, std::vector<int32_t> fontColorEasing, Colour shadowColor,
                              std::vector<Colour> outlineColors) {
    // Cut at the first dot: "dai.png" becomes "dai", and a name without a dot stays whole. Search
    // adds the endings itself.
    File = file.substr(0, file.find('.'));
    Text = Language::TranslateText(text);
    FontSize = fontSize;
    WideSize = wideSize;
    FontColors = std::move(fontColors);
    FontColorEasing = std::move(fontColorEasing);
    ShadowColor = shadowColor;
    OutlineColors = std::move(outlineColors);
}

void GraphicsFont::Data::Dispose() {
    if (image_) image_->Dispose();
    image_ = nullptr;
}

// Zero means that no hash was stored. The computed one is not kept, so it follows later changes of
// the fields. Their order is part of the result, which is the low 32 bits of the CRC.
int32_t GraphicsFont::Data::GetHashCode() const {
    if (hashCode_ != 0) return hashCode_;
    std::string look = StringUtil::Join(",", File, Text, FontSize, WideSize, Describe(ShadowColor));
    for (const Colour& color : FontColors) look += "," + Describe(color);
    for (const int32_t easing : FontColorEasing) look += "," + std::to_string(easing);
    for (const Colour& color : OutlineColors) look += "," + Describe(color);
    const Bytes bytes(look.begin(), look.end());
    return static_cast<int32_t>(CRC64::GetValue(bytes));
}

// --- The pictures --------------------------------------------------------------------------------------------

std::string GraphicsFont::GetFolder() { return "graphics_font/" + GetLanguage(); }

std::shared_ptr<GraphicsFont::Data> GraphicsFont::Search(std::string_view file, int32_t hashCode) {
    const auto known = RenderData().find(file);
    if (known != RenderData().end()) {
        const std::shared_ptr<Data> data = known->second;
        // A hash of 0 accepts any look. An entry of another look or another language is dropped
        // and read again below.
        const bool is_other = hashCode != 0 && data->GetHashCode() != hashCode;
        if (data->langCode_ == GetLanguage() && !is_other) return data;
        data->Dispose();
        RenderData().erase(known);  // or it would be found, without its picture, once its language is back
    }
    const std::string path = GetFolder() + "/" + std::string(file);
    if (EmptyPlaces().contains(path)) return nullptr;
    const auto data = std::make_shared<Data>();
    data->File = file;
    // Whatever throws here is logged and leaves image_ null, so the place is then noted as empty
    // and not tried at each draw.
    try {
        if (const std::optional<std::string> hash = ReadHash(path)) data->hashCode_ = JInteger::ParseInt(*hash);
        // The picture exists but shows another look, so the place is not noted as empty: Draw,
        // which passes no hash, can still find it. A picture without a stored hash is accepted for
        // any look.
        if (hashCode != 0 && data->hashCode_ != 0 && data->hashCode_ != hashCode) return nullptr;
        const std::optional<Bytes> picture = Storage::Read(Storage::MEDIA_RESOURCE, false, path + ".png");
        if (picture) data->image_ = Image::Load(*picture, Image::Format::Default, Image::Filter::Default);
    } catch (const std::exception& error) { Log::Error(path, error); }
    if (!data->image_) {
        EmptyPlaces().insert(path);
        return nullptr;
    }
    RenderData().insert_or_assign(data->File, data);
    return data;
}

bool GraphicsFont::Draw(Graphics& g, std::string_view file, float x, float y, int32_t widthMax, int32_t anchor) {
    const std::shared_ptr<Data> data = Search(file);
    if (!data || !data->image_) return false;
    Image& image = *data->image_;
    const int32_t width = image.GetWidth(), height = image.GetHeight();
    constexpr float SHOWN = 0.5f;
    float scale = SHOWN;
    // A picture 400 wide is shown 200 wide. With widthMax 150 the scale becomes 150 / 400 = 0.375,
    // for the height as well.
    if (widthMax != -1 && static_cast<float>(width) * SHOWN > static_cast<float>(widthMax)) {
        scale = static_cast<float>(widthMax) / static_cast<float>(width);
    }
    constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
    // Without a vertical anchor, a picture shrunk further stays centred on the height it would
    // have had: at height 100 and scale 0.375, y moves down by 100 × 0.125 × 0.5 = 6.25.
    if (!(anchor & VERTICAL)) y += static_cast<float>(height) * (SHOWN - scale) * 0.5f;
    g.PushMatrix(Matrix::Scale(scale, scale));
    g.BeginLocalCoordination(x, y);
    // Undone in the reverse order of the two calls above, even if drawing throws.
    const ScopeExit end([&g] {
        g.EndLocalCoordination();
        g.PopMatrix();
    });
    // Takes the full size of the picture, because the matrix already does the shrinking.
    const auto [left, top] = Graphics::GetAnchorPosition(0, 0, width, height, anchor);
    g.DrawImage(&image, x + static_cast<float>(left), y + static_cast<float>(top));
    return true;
}

void GraphicsFont::DisposeAll() {
    for (const auto& [file, data] : RenderData()) data->Dispose();
    RenderData().clear();
    // Forgotten too, so that a later Search looks into storage again.
    EmptyPlaces().clear();
}

void GraphicsFont::Create(std::shared_ptr<Data> data, bool enforce) {
    if (!Config::NEXA_EDITOR) return;
    // Search also finds an entry that is still waiting for its picture, so a second Create of the
    // same look adds no second task unless enforced.
    if (const std::shared_ptr<Data> existing = Search(data->File, data->GetHashCode())) {
        if (!enforce) return;
        existing->Dispose();
        RenderData().erase(existing->File);
    }
    constexpr float TOOL_SCALE = 200;
    // At any other scale nothing is registered, and the call can be repeated once the width is
    // right.
    if (Font::GetScaleRatio() != TOOL_SCALE) {
        Log::Info("[GraphicsFont.Create] 画面の横幅を 480 にしてください。");
        return;
    }
    // The Search above may just have noted this place as empty; the mark must go, or the finished
    // picture would not be read from storage later.
    EmptyPlaces().erase(GetFolder() + "/" + data->File);
    RenderData().insert_or_assign(data->File, data);
    // Moves the pointer away, so this has to come after the table has its share.
    taskList_.push_back(std::move(data));
    FormManagerBase& forms = FormManagerBase::GetInstance();
    const FormBase* const top = forms.GetTopForm();
    // Several calls in a row feed one form, as long as it is on top.
    if (!top || top->GetId() != FormBase::FORMID_GRAPHICS_FONT) forms.Push(std::make_shared<GraphicsFontForm>());
}

// --- Colours and numbers of tables ---------------------------------------------------------------------------

GraphicsFont::Colour GraphicsFont::GetColor(std::string_view s) {
    const std::vector<int32_t> channels = GetInts(s);
    // No numbers at all give a fully transparent colour, whereas three numbers give an opaque one:
    // "255,0,0" is {1, 0, 0, 1}, and a fourth value of 128 makes alpha about 0.5.
    if (channels.empty()) return {0, 0, 0, 0};
    const auto channel = [&channels](std::size_t i) { return static_cast<float>(At(channels, i)) / 255; };
    return {channel(0), channel(1), channel(2), channels.size() > 3 ? channel(3) : 1};
}

std::vector<int32_t> GraphicsFont::GetInts(std::string_view s) { return StringUtil::SplitIntegers(s, ","); }

}  // namespace library
