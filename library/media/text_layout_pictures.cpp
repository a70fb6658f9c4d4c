// Pictographs and controller buttons between the words of a text. They are made for letters of 12 pixels and
// grow with them.
#include <algorithm>
#include <map>
#include <utility>

#include "library/language/language.h"
#include "library/media/dedazive.h"
#include "library/media/text_layout.h"
#include "library/types/text/letters.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr float LETTER_HEIGHT = 12;
constexpr std::size_t FRAME = 0, WAIT = 1, X = 2, Y = 3;  // among the numbers of a tag
constexpr std::size_t BUTTON_LAYER = 1;

using Pictographs = std::map<std::string, Pictograph, std::less<>>;
// Made on first use and not destroyed at exit, so it can still be reached while other static
// objects are torn down. A map keeps its nodes in place, so references handed out survive later
// insertions.
Pictographs& ThePictographs() {
    static auto* const pictographs = new Pictographs;
    return *pictographs;
}

// A font 18 pixels high gives 1.5.
float GetScale(const Font& font) { return static_cast<float>(font.GetHeight()) / LETTER_HEIGHT; }

int Percent(int value, int percent) { return percent == 100 ? value : value * percent / 100; }

// Letters of these scripts fill their line from its top.
bool IsFullHeightScript() {
    const std::string code = ToLowerCase(Language::GetLanguageCode());
    return code.starts_with("ja") || code.starts_with("ko") || code.starts_with("zh");
}

// How a piece of a pictograph is mixed with what is there, while it lives.
class Blend {
public:
    Blend(Graphics& g, const Sprite& sprite, const Pictograph& pictograph, uint32_t color) : g_(g) {
        int alpha = static_cast<int>(sprite.Color >> 24);
        // An OP_REPL already in force passes its source ratio on: an alpha of 128 under a ratio of
        // 128 becomes 128 * 128 / 255 = 64.
        if (g.GetRenderModeOperator() == Graphics::OP_REPL) alpha = alpha * g.GetRenderModeSrcRatio() / 255;
        switch (sprite.Blend) {
        // Source and destination share 255: an alpha of 64 leaves 191 of what is there. The next
        // two cases keep the destination whole.
        case 1: g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha); break;
        case 2: g.PushRenderMode(Graphics::OP_ADD, alpha, 255); break;
        case 3: g.PushRenderMode(Graphics::OP_SUB, alpha, 255); break;
        default:
            // Pieces without one of the three modes above take the text's color, if EnableColor
            // allows it. Otherwise nothing is pushed, and the destructor has nothing to pop.
            is_tinted_ = pictograph.EnableColor;
            if (is_tinted_) g.PushBlendMode(Graphics::BLEND_LIGHT, color);
            return;
        }
        is_mixed_ = true;
    }
    ~Blend() {
        if (is_mixed_) g_.PopRenderMode();
        if (is_tinted_) g_.PopBlendMode();
    }
    Blend(const Blend&) = delete;
    Blend& operator=(const Blend&) = delete;

private:
    Graphics& g_;
    bool is_mixed_ = false, is_tinted_ = false;
};

}  // namespace

// --- What is registered ----------------------------------------------------------------------------------------

Pictograph& TextLayout::AddPictograph(Pictograph pictograph) {
    // GetPictureWidth and DrawPictograph dereference Seb without a check, so it must not be null.
    if (!pictograph.Seb) pictograph.Seb = Seb::Empty();
    ClearCache();  // its width may be another
    // Copied first, because the pictograph that holds it is moved away in the next statement.
    const std::string key = pictograph.Key;
    return ThePictographs().insert_or_assign(key, std::move(pictograph)).first->second;
}

Pictograph* TextLayout::GetPictograph(std::string_view key) {
    const auto found = ThePictographs().find(key);
    return found == ThePictographs().end() ? nullptr : &found->second;
}

void TextLayout::RemovePictograph(std::string_view key) {
    const auto found = ThePictographs().find(key);
    if (found != ThePictographs().end()) ThePictographs().erase(found);
}

void TextLayout::ClearPictographs() { ThePictographs().clear(); }

// --- In a text -------------------------------------------------------------------------------------------------

int TextLayout::GetPictureWidth(const TextBlock& block) {
    // DrawButton shifts by half the height plus one, the middle of this width: a height of 24
    // gives a width of 26 and a shift of 13.
    if (block.kind == TextBlock::Kind::Button) return block.font.GetHeight() + 2;
    const Pictograph* pictograph = GetPictograph(block.key);
    if (!pictograph) return 0;
    const Seb& seb = *pictograph->Seb;
    const int frame = block.numbers[FRAME].value_or(pictograph->Frame);
    // An animation takes a box that depends on no single frame, so its width stays the same while
    // it runs. A fixed frame beyond the end becomes the last one.
    const Rect box =
        frame == ANIMATED ? seb.GetBoundingRect() : seb.GetBoundingRect(std::min(frame, seb.GetMaxFrame() - 1));
    auto right = static_cast<float>(box.Right()), bottom = static_cast<float>(box.Bottom());
    // The bottom goes along because a rotation or skew mixes it into the right edge.
    pictograph->Transform.MapPoints(right, bottom);
    const int width = ToInt(right + 0.9f) + pictograph->Margin + block.numbers[X].value_or(pictograph->X);
    // Percent comes first, on whole pixels, then the font's scale: a width of 20 at 50 percent in
    // a font of 18 pixels gives 10 * 1.5 = 15.
    return ToInt(GetScale(block.font) * static_cast<float>(Percent(width, pictograph->Scale)) + 0.01f);
}

void TextLayout::DrawButton(Graphics& g, const TextBlock& block, float x, float y) {
    if (!buttonVisible_) return;
    constexpr float SIZE = 0.25f;  // of the pictures
    const float middle = static_cast<float>(block.font.GetHeight()) * 0.5f, scale = SIZE * GetScale(block.font);
    const bool cancel = std::exchange(Dedazive::AutoCancelJoystick, false);
    g.PushMatrix(Matrix::Scale(scale, scale).PostTranslate(middle + 1, middle));
    // Runs on a throw as well, so neither the matrix nor the shared flag stays changed.
    const ScopeExit restore([&g, cancel] {
        g.PopMatrix();
        Dedazive::AutoCancelJoystick = cancel;
    });
    Dedazive::DrawButtons(g, ToInt(x), ToInt(y), block.numbers[FRAME].value_or(0),
                          block.numbers[BUTTON_LAYER].value_or(0), true, true);
}

void TextLayout::DrawPictograph(Graphics& g, const TextBlock& block, float x, float y, float top) const {
    const Pictograph* pictograph = GetPictograph(block.key);
    if (!pictograph || !pictographVisible_) return;
    const Seb& seb = *pictograph->Seb;
    // The wait is at least 1, since draw_ is divided by it.
    const int frames = seb.GetMaxFrame(), wait = std::max(block.numbers[WAIT].value_or(pictograph->Wait), 1);
    int frame = block.numbers[FRAME].value_or(pictograph->Frame);
    // With a wait of 3 and 4 frames, a draw_ of 20 gives 6, and so frame 2.
    frame = frame == ANIMATED ? Mod(draw_ / wait, frames) : std::min(frame, frames - 1);

    const float scale = GetScale(block.font);
    const int down = block.numbers[Y].value_or(pictograph->Y) + (IsFullHeightScript() ? 0 : 1);
    x += scale * static_cast<float>(block.numbers[X].value_or(pictograph->X));
    top += scale * static_cast<float>(down);
    const Rect box = seb.GetBoundingRect(frame);
    // Tested once for the whole frame. Here top is still without y, which is added when the pieces
    // are drawn.
    if (!IsInBox(top + scale * static_cast<float>(box.Y), top + scale * static_cast<float>(box.Bottom()))) return;

    const auto size = [&](int pixels) {
        // Brought to the font's scale first, then taken in percent: 16 pixels in a font of 18 give
        // 24, and at 50 percent 12.
        return static_cast<float>(Percent(ToInt(scale * static_cast<float>(pixels) + 0.01f), pictograph->Scale));
    };
    for (int layer = 0; layer < seb.GetLayersNum(); ++layer) {
        const Sprite sprite = seb.GetSprite(frame, layer);
        if (!sprite || sprite.TexId < 0) continue;
        // Declared before the matrix is pushed, so it is undone after the matrix is popped: the
        // pushes come off in reverse order.
        const Blend blend(g, sprite, *pictograph, block.color);
        const bool is_transformed = !pictograph->Transform.IsIdentity();
        if (is_transformed) g.PushMatrix(pictograph->Transform);
        const ScopeExit pop([&g, is_transformed] {
            if (is_transformed) g.PopMatrix();
        });
        g.DrawScaledImage(seb.GetImage(sprite.TexId).get(),
                          {x + scale * static_cast<float>(sprite.X), y + top + scale * static_cast<float>(sprite.Y),
                           size(sprite.W), size(sprite.H)},
                          {sprite.U, sprite.V, sprite.W, sprite.H});
    }
}

}  // namespace library
