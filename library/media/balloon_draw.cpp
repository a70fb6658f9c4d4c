/*
 * Draws a balloon at once on a GUI context, or hands a copy of it to the image that the context
 * renders into. On the screen, DrawOnScreen sets scale, origin and font, and a Painting then
 * measures the text and places the box. The box is moved within the borders first, because the
 * visible region is worked out from its final place; clip and masks then reduce that region, and
 * the balloon is drawn through what is left. The font must be pushed before the Painting is made,
 * which measures with the font of the context.
 */
#include <algorithm>
#include <cmath>
#include <limits>

#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/media/balloon.h"
#include "library/media/balloon_region.h"
#include "library/media/text_layout.h"
#include "library/native/velmo_plugin.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// The pieces of the frame, by the frames of its sprite set.
enum Piece { TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTER, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT, TAIL };

constexpr float LINE = 9;  // height of the text that the frame is made for
constexpr float NONE = std::numeric_limits<float>::quiet_NaN();
// NaN at all four sides, so there are no borders until SetBorder is called.
constinit RectangleF border(NONE, NONE, NONE, NONE);  // of all balloons

float ToFloat(int value) { return static_cast<float>(value); }

// Measuring and drawing both decide by this test, so the width belongs to the way in which the
// text is drawn.
bool HasMarkup(const std::string& text) { return text.find('<') != std::string::npos; }

int Measure(const Font& font, const std::string& text) {
    return HasMarkup(text) ? font.StringWidth2(text) : font.StringWidth(text);
}

}  // namespace

void Balloon::SetBorder(float left, float right, float top, float bottom) { border = {left, top, right, bottom}; }

// Maps what a balloon keeps clear of to where it is drawn.
struct Balloon::Mapping {
    const engine::Matrix4& matrix;
    float x, y, scale;  // of the balloon

    // Each coordinate is mapped alone, with zeros for the others, so a side that is NaN does not
    // spoil the other three.
    float X(float value) const { return (matrix.Apply({value, 0, 0}).x - x) / scale / scale; }
    float Y(float value) const { return (matrix.Apply({0, value, 0}).y - y) / scale / scale; }
    RectangleF operator()(const RectangleF& rect) const {
        return {X(rect.left), Y(rect.top), X(rect.right), Y(rect.bottom)};
    }
};

// One balloon on the screen, in its own scale.
class Balloon::Painting {
public:
    Painting(const Look& look, Graphics& g, float x, float y) : look_(look), g_(g), x_(x), font_(g.GetFont()) {
        text_width_ = Measure(font_, look.text);
        // Three less than the text, rounded down to an even number: 20 gives 16 and 21 gives 18.
        // Below 2 the formula would turn negative.
        inner_width_ = text_width_ >= 2 ? (text_width_ - 3) / 2 * 2 : 0;
        if (look.seb) {
            const Rect top_left = look.seb->GetBoundingRect(TOP_LEFT);
            left_ = top_left.Width;
            top_ = top_left.Height;
            right_ = look.seb->GetBoundingRect(TOP_RIGHT).Width;
            bottom_ = look.seb->GetBoundingRect(BOTTOM_LEFT).Height;
        }
        width_ = inner_width_ + left_ + right_ + look.left.space + look.right.space;
        height_ = top_ + bottom_ + look.topSpace + look.bottomSpace;
        // Centres the box over the tip and leaves 2 units below it. For a tip at 100, 100 and a
        // size of 40 by 20, the box begins at 79, 78 and ends at 98 below.
        MoveTo(x - ToFloat(width_ / 2) - 1, y - ToFloat(height_) - 2);
    }

    // A side that is NaN has no border; of two opposite ones the right and the lower one count more.
    void KeepWithin(const RectangleF& area) {
        float left = box_.left, top = box_.top;
        if (!std::isnan(area.left)) left = std::max(left, area.left);
        if (!std::isnan(area.right)) left = std::min(left, area.right - ToFloat(width_));
        if (!std::isnan(area.top)) top = std::max(top, area.top);
        if (!std::isnan(area.bottom)) top = std::min(top, area.bottom - ToFloat(height_));
        // x_ is not changed, so the tail still points at the given place when the box has been
        // pushed aside.
        MoveTo(left, top);
    }

    // The 2 units are the gap that the constructor leaves under the box, so an unmoved balloon
    // reaches down to its tip.
    RectangleF BoxWithTail() const {
        constexpr float TAIL_BELOW = 2;
        return {box_.left, box_.top, box_.right, box_.bottom + (look_.isTail ? TAIL_BELOW : 0)};
    }

    void Draw() const {
        constexpr float TEXT_TOP = 4;
        if (look_.seb) {
            DrawFrame();
            DrawTail();
        }
        // The text is a little wider than the frame's middle.
        const float over = ToFloat(text_width_ - inner_width_) * 0.5f;
        // For a text of 20 over a middle of 16, over is 2: the text begins 2 units before the
        // middle and ends 2 units behind it.
        const float left = box_.left + ToFloat(left_) - over;
        const float right = box_.right - ToFloat(right_ + look_.right.space) + over;
        const float y = box_.top + TEXT_TOP + ToFloat(look_.topSpace);
        // Centres other font sizes on the line of 9: size 5 moves down by 2, and a size above 9
        // moves up.
        DrawText(left + ToFloat(look_.left.space), y + (LINE - ToFloat(font_.GetSize())) * 0.5f);
        DrawSide(look_.left, left, y);
        // The extra unit from MakeSide lies between text and picture here; at the left it follows
        // the picture.
        DrawSide(look_.right, right + 1, y);
        DrawContents(left, right, y);
    }

private:
    void MoveTo(float left, float top) { box_ = {left, top, left + ToFloat(width_), top + ToFloat(height_)}; }

    // Corners are drawn once in their own size. Edges are tiled in one direction and the centre in
    // both, over what the corners leave: a width of 60 with corners of 6 leaves 48.
    void DrawFrame() const {
        const float left = box_.left, right = box_.right - ToFloat(right_), inner_left = left + ToFloat(left_);
        const float top = box_.top, bottom = box_.bottom - ToFloat(bottom_), inner_top = top + ToFloat(top_);
        const int width = width_ - left_ - right_, height = height_ - top_ - bottom_;
        constexpr int OWN = -1;  // size of the piece
        look_.seb->Draw(g_, left, top, TOP_LEFT, ALL_LAYERS);
        DrawRepeat(g_, inner_left, top, width, OWN, *look_.seb, TOP);
        look_.seb->Draw(g_, right, top, TOP_RIGHT, ALL_LAYERS);
        DrawRepeat(g_, left, inner_top, OWN, height, *look_.seb, LEFT);
        DrawRepeat(g_, inner_left, inner_top, width, height, *look_.seb, CENTER);
        DrawRepeat(g_, right, inner_top, OWN, height, *look_.seb, RIGHT);
        look_.seb->Draw(g_, left, bottom, BOTTOM_LEFT, ALL_LAYERS);
        DrawRepeat(g_, inner_left, bottom, width, OWN, *look_.seb, BOTTOM);
        look_.seb->Draw(g_, right, bottom, BOTTOM_RIGHT, ALL_LAYERS);
    }

    // Near a corner there is no room for one.
    void DrawTail() const {
        constexpr float TIP = 5, CORNER = 4, INSIDE = 4;
        // For a tip at 100 and a tail 10 wide, the tail covers 95 to 105, so the box must reach at
        // least from 91 to 109. A box that KeepWithin has moved may not.
        const float left = x_ - TIP, right = left + ToFloat(look_.seb->GetBRect(TAIL).Width);
        if (!look_.isTail || left < box_.left + CORNER || right > box_.right - CORNER) return;
        look_.seb->Draw(g_, left, box_.bottom - INSIDE, TAIL, ALL_LAYERS);
    }

    void DrawText(float x, float y) const {
        if (look_.isShadow) {
            const bool pictographs = TextLayout::IsPictographVisible();
            // Restores the shared setting at the end of this block, before the letters in their
            // own colour are drawn.
            const ScopeExit restore([pictographs] { TextLayout::SetPictographVisible(pictographs); });
            TextLayout::SetPictographVisible(false);
            DrawLetters(x, y + 0.5f, look_.shadowColor, true);
            // A second pass halfway between shadow and text, which a weak device is spared.
            if (!VelmoPlugin::IsWeakDrawDevice()) DrawLetters(x, y + 0.25f, look_.shadowColor, true);
        }
        DrawLetters(x, y, look_.textColor, false);
    }

    void DrawLetters(float x, float y, uint32_t color, bool oneColor) const {
        g_.SetColor(color);
        // Plain text takes its colour from SetColor, marked text from the argument.
        if (!HasMarkup(look_.text)) return g_.DrawString(look_.text, x, y);
        TextLayout::Draw(nullptr, g_, look_.text, {x, y, TextLayout::NO_LIMIT, TextLayout::NO_LIMIT}, color,
                         Graphics::GetLineSpace(), Graphics::ANCHOR_DEFAULT, oneColor);
    }

    void DrawSide(const Side& side, float x, float y) const {
        if (!side.seb) return;
        const Rect box = side.seb->GetBoundingRect(side.frame);
        // Centres the picture on the font's height: with a height of 9, a picture of 15 begins 3
        // units higher. Subtracting X and Y puts its visible corner, not its origin, at the place.
        const float middle = ToFloat(font_.GetHeight() - box.Height) * 0.5f;
        side.seb->Draw(g_, x - ToFloat(box.X), y - ToFloat(box.Y) + middle, side.frame, ALL_LAYERS);
    }

    void DrawContents(float left, float right, float y) const {
        const float top = box_.top + ToFloat(top_) - 4, bottom = box_.bottom - ToFloat(bottom_) + 5;
        const RectangleF left_area(left, top, left + ToFloat(look_.left.space), bottom);
        const RectangleF right_area(right, top, right + ToFloat(look_.right.space), bottom);
        if (look_.render2) look_.render2(g_, y, left_area, right_area, look_.frame);
        else if (look_.render) look_.render(g_, y, left_area, right_area);
    }

    static constexpr int ALL_LAYERS = -1;

    // Only references are kept, so look and context must outlive the painting.
    const Look& look_;
    Graphics& g_;
    const float x_;  // of the tip
    const Font font_;
    int text_width_, inner_width_;                     // inner: between the corners, without room at the sides
    int left_ = 0, right_ = 0, top_ = 0, bottom_ = 0;  // sizes of the corners
    int width_, height_;
    RectangleF box_;
};

void Balloon::Draw(Graphics& g, float x, float y, const engine::Matrix4& matrix) {
    // The copy is needed because SetText takes a view and assigns to the very string that it would
    // point into.
    SetText(std::string(look_.text));  // the language may have changed
    if (g.IsGUI()) DrawOnScreen(g, x, y, matrix);
    else if (Image* image = g.GetRenderImage()) AddToImage(*image, g, x, y);
    else return;
    // Also counts draws in which masks hide the balloon, but not those without screen or image.
    ++look_.frame;
}

void Balloon::DrawOnScreen(Graphics& g, float x, float y, const engine::Matrix4& matrix) const {
    const float scale = look_.scale;
    // Written as a negation so that NaN is refused as well; both factors are divisors below.
    if (!(scale > 0 && scale2_ > 0)) return;
    const Mapping mapping{matrix, x / scale2_, y / scale2_, scale};
    g.PushMatrix(Matrix::Scale(scale * scale2_, scale * scale2_));
    g.BeginLocalCoordination(x, y);
    g.PushFont(GetFittingFont(g));
    // Undoes the three steps in reverse order, also on the early return for a hidden balloon. The
    // clip is popped before, as its guard is declared later.
    const ScopeExit end([&g] {
        g.PopFont();
        g.EndLocalCoordination();
        g.PopMatrix();
    });

    Painting painting(look_, g, x, y);
    painting.KeepWithin(mapping(border));
    const auto scaled = [](const RectangleF& rect, float by) {
        return RectangleF(rect.left * by, rect.top * by, rect.right * by, rect.bottom * by);
    };
    // The region counts in the balloon's units divided by the scale once more, which is why
    // Mapping divides twice. At scale 2 an edge at 10 goes in as 5, and the view is multiplied
    // back before clipping.
    BalloonRegion region(scaled(painting.BoxWithTail(), 1 / scale));
    if (look_.clip) region.ClipTo(mapping(*look_.clip));
    for (const Rectangle& mask : look_.masks) region.Avoid(mapping(RectangleF(mask)));
    // The callbacks for the sides are not called either.
    if (region.is_hidden) return;
    const RectangleF view = scaled(region.view, scale);
    g.ClipRect(view.left, view.top, view.Width(), view.Height(), true);
    const ScopeExit pop([&g] { g.PopClip(); });
    painting.Draw();
}

// Goes down one size at a time until the text fits or size 5 is reached, where it may still be too
// wide. A font size of 5 or less is returned unchanged.
int Balloon::GetFittingFont(const Graphics& g) const {
    constexpr int SMALLEST = 5;
    int size = look_.fontSize;
    if (widthMax_ <= 0) return size;
    const float room = look_.scale * scale2_ * ToFloat(widthMax_);
    Font font = g.GetFont();
    font.SetSize(size, true);
    while (size > SMALLEST && room < ToFloat(Measure(font, look_.text))) font.SetSize(--size, true);
    return size;
}

// Drawn by the screen, in the scale that the context has now.
void Balloon::AddToImage(Image& image, const Graphics& g, float x, float y) const {
    constexpr float WIDTH = 60, HEIGHT = 20;
    const RectangleF area = g.GetTransRectGUI({0, 0, WIDTH, HEIGHT});
    // The task gets its own copy, so later changes to this balloon do not reach it.
    const auto copy = std::make_shared<Balloon>(*this);
    // The smaller ratio counts, so the balloon fits both ways: an area of 120 by 60 gives 2 and 3,
    // and the scale is doubled.
    copy->look_.scale *= std::min(area.Width() / WIDTH, area.Height() / HEIGHT);
    // The context's clip goes before the image's, and either replaces the balloon's own, which
    // stays if there is neither.
    if (g.IsClipEnable()) {
        const auto [left, top, width, height] = g.GetClip();
        copy->SetClip(left, top, width, height);
    } else if (const auto clip = g.GetImageClip()) {
        copy->SetClip(ToInt(clip->x), ToInt(clip->y), ToInt(clip->width), ToInt(clip->height));
    }
    const auto [left, top] = g.GetTransPoint(x, y);
    image.AddBalloonRenderTask({copy, left, top, g.GetOffscreen()});
}

void Balloon::DrawRepeat(Graphics& g, float x, float y, int width, int height, const library::Seb& seb, int frame) {
    const Sprite piece = seb.GetSprite(frame, 0);
    // The loops advance by the size of the piece, so with a size of 0 they would never end.
    if (piece.W <= 0 || piece.H <= 0 || piece.TexId < 0) return;
    if (width == -1) width = piece.W;
    if (height == -1) height = piece.H;
    const std::shared_ptr<Image> image = seb.GetImage(piece.TexId);
    // The last row and column are cut to fit: a width of 50 with pieces of 16 takes three whole
    // ones and one of 2.
    for (int top = 0; top < height; top += piece.H) {
        for (int left = 0; left < width; left += piece.W) {
            g.DrawImage(image.get(), x + ToFloat(left), y + ToFloat(top), piece.U, piece.V,
                        std::min(piece.W, width - left), std::min(piece.H, height - top));
        }
    }
}

}  // namespace library
