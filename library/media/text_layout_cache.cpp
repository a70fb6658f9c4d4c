// Texts that are drawn without a layout of their own. Their layouts are kept as long as they are drawn.
#include <algorithm>
#include <functional>

#include "engine/host.h"
#include "library/graphics/text_drawing.h"
#include "library/io/system/profiler.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

// All that a layout depends on, besides its text.
struct TextLayout::Request {
    float width = NO_LIMIT, height = NO_LIMIT;
    uint32_t color = Graphics::BLACK;
    int lineSpace = 0;
    int anchor = Graphics::ANCHOR_DEFAULT;
    int fontSize = 0;
    bool usePreset = true;
    float scaleRatio = 100;
    bool oneColor = false;
    bool isLocalized = false;  // the localise scale still applies
    // GetKept matches slots with this, so a new field joins the key by itself but must also be
    // handed to the layout there. Draw fills the fields by position, so their order counts.
    bool operator==(const Request&) const = default;
};

// One slot. Clearing it drops only the layout; text, hash and request stay behind and mean nothing
// while layout is null.
struct TextLayout::Kept {
    std::string text;
    std::size_t hash = 0;
    Request request;
    int64_t last_frame = 0;
    std::shared_ptr<TextLayout> layout;  // null: free

    static constexpr std::size_t DEFAULT_COUNT = 20;
    static std::vector<Kept>& All() {
        // Made on first use and not deleted, so the slots are still there while static objects are
        // destroyed.
        static auto* const all = new std::vector<Kept>(DEFAULT_COUNT);
        return *all;
    }

    // Free, or not used in this frame or the last.
    static Kept& FindRoom(int64_t frame) {
        // Grows the list only when no slot can be reused: at frame 100 a slot last used at 98 is
        // taken over, one used at 99 is not. The reference holds until the list grows again.
        std::vector<Kept>& all = All();
        const auto free = std::ranges::find(all, nullptr, &Kept::layout);
        if (free != all.end()) return *free;
        const auto oldest = std::ranges::min_element(all, {}, &Kept::last_frame);
        if (oldest != all.end() && oldest->last_frame < frame - 1) return *oldest;
        return all.emplace_back();
    }
};

// The size is where the list starts, not a limit, as FindRoom still adds slots. A negative size
// counts as 0.
void TextLayout::SetCacheSize(int size) {
    ClearCache();
    Kept::All() = std::vector<Kept>(static_cast<std::size_t>(std::max(size, 0)));
}

void TextLayout::ClearCache() {
    for (Kept& kept : Kept::All()) kept.layout = nullptr;
    Language::ClearCache();
}

// The caller shares ownership, so its layout lives on even if the slot goes to another text
// meanwhile.
std::shared_ptr<TextLayout> TextLayout::GetKept(std::string_view text, const Request& request) {
    const int64_t frame = engine::GetHost().frame;
    const std::size_t hash = std::hash<std::string_view>()(text);
    for (Kept& kept : Kept::All()) {
        // The hash rules out other texts cheaply, but two texts may share one, so the text itself
        // is compared last.
        if (kept.hash != hash || !kept.layout || kept.request != request || kept.text != text) continue;
        kept.last_frame = frame;
        return kept.layout;
    }

    const auto layout = std::make_shared<TextLayout>(true, true);
    layout->SetSize(request.width, request.height);
    layout->color_ = request.color;
    layout->lineSpace_ = request.lineSpace;
    // Line feeds in the text start new lines even when this is off.
    layout->multiLine_ = request.lineSpace > 0;
    layout->anchor_ = request.anchor;
    layout->font_.SetSize(request.fontSize, request.usePreset);
    layout->scaleRatio_ = request.scaleRatio;
    layout->oneColor_ = request.oneColor;
    // Has to follow the settings above, which count only from the next SetText on. Flush is needed
    // because Draw paints no further than pos_ has come.
    layout->SetText(text);
    layout->Flush();
    Kept::FindRoom(frame) = {std::string(text), hash, request, frame, layout};
    return layout;
}

RectF TextLayout::Draw(Graphics& g, std::string_view text, float x, float y, uint32_t color, int anchor) {
    return Draw(nullptr, g, text, x, y, color, anchor);
}

RectF TextLayout::Draw(const TextFormat* lf, Graphics& g, std::string_view text, float x, float y, uint32_t color,
                       int anchor) {
    // Without limits nothing wraps, and anchors count from x itself: a right-anchored text ends at
    // x.
    return Draw(lf, g, text, {x, y, NO_LIMIT, NO_LIMIT}, color, Graphics::GetLineSpace(), anchor);
}

RectF TextLayout::Draw(Graphics& g, std::string_view text, const RectF& box, uint32_t color, int lineSpace,
                       int anchor) {
    return Draw(nullptr, g, text, box, color, lineSpace, anchor);
}

RectF TextLayout::Draw(const TextFormat* lf, Graphics& g, std::string_view text, const RectF& box, uint32_t color,
                       int lineSpace, int anchor, bool oneColor) {
    const SampleScope sample("TextLayout");
    // Replaced before the key is built, so 0 and the default anchor share one layout.
    if (anchor == 0) anchor = Graphics::ANCHOR_DEFAULT;
    float x = box.X, y = box.Y;
    Font font = g.font_;
    const TextPlace place(font, lf, x, y, anchor);
    if (lf && !Language::Japanese()) {
        x = static_cast<float>(ToInt(x + 0.01f));
        y = static_cast<float>(ToInt(y + 0.01f));
    }
    const bool is_top = !(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM));
    // Middle and bottom anchors draw with the offset off; it is never switched on here. The old
    // value comes back on every way out, the early return included.
    const bool offset = std::exchange(g.fontScaleOffsetEnable_, g.fontScaleOffsetEnable_ && is_top);
    const ScopeExit restore([&] { g.fontScaleOffsetEnable_ = offset; });

    // The scale is part of the key, so a kept layout already fits g and Draw need not lay it out
    // again.
    const std::shared_ptr<TextLayout> layout =
        GetKept(text, {box.Width, box.Height, color, lineSpace, anchor, font.GetSize(), font.usePreset_, g.GetScale(),
                       oneColor, font.IsNeedLocalizeScale()});
    const std::vector<TextBlock>& blocks = layout->textBlocks_;
    if ((anchor & Graphics::ANCHOR_MIDDLE) && !blocks.empty()) {
        // A shrunk text moves down by a quarter of the height it lost: from 24 to 16 that is 2.
        y += static_cast<float>(font.GetHeight() - blocks[0].font.GetHeight()) * 0.25f;
    }
    layout->Draw(g, x, y);

    if (blocks.empty()) return {0, y, 0, box.Height};
    // Blocks from 10 to 40 and from 5 to 25 give left 5 and width 35.
    float left = blocks[0].x, right = left;
    for (const TextBlock& block : blocks) {
        left = std::min(left, block.x);
        right = std::max(right, block.x + block.width);
    }
    return {left, y, right - left, box.Height};
}

// Measures by laying out, so a repeated call costs only a lookup. Without a line space nothing
// wraps at the box, and as these layouts shrink to fit, WIDEST bounds the width that can be
// measured.
float TextLayout::StringWidthF(const TextFormat* lf, const Font& font, std::string_view text) {
    constexpr float WIDEST = 1000;
    Font sized = font;
    const Font::LocalizedSize size(sized, lf);
    return GetKept(text, {.width = WIDEST,
                          .height = static_cast<float>(sized.GetHeight()),
                          .fontSize = sized.GetSize(),
                          .usePreset = sized.usePreset_,
                          .scaleRatio = Font::GetScaleRatio(),
                          .isLocalized = sized.IsNeedLocalizeScale()})
        ->textWidth_;
}

int TextLayout::StringWidth(const TextFormat* lf, const Font& font, std::string_view text) {
    return ToInt(StringWidthF(lf, font, text) + 0.01f);
}

}  // namespace library
