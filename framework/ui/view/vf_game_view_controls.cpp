// How the view's own controls look: arrows, plus and minus, the track bar, scroll bars and the marker.
#include <algorithm>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/r.h"
#include "framework/ui/view/vf_game_pad.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/ui/window.h"
#include "library/app/application.h"
#include "library/app/forms/ui_component.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Dir;
using library::Graphics;
using library::IApplication;
using library::PointF;
using library::Rect;
using library::RectF;
using library::Seb;
using library::ToInt;
using library::TouchOption;

namespace {

// Of a control with the size of that frame.
RectF Place(const Seb& seb, int32_t frame, int32_t x, int32_t y, int32_t anchor) {
    // Only the size of the frame is used; its own offset is dropped, so the anchor alone decides
    // which point of the box lies at x, y.
    const auto size = static_cast<Rect>(VfGamePad::GetBRect(seb, frame));
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, size.Width, size.Height, anchor);
    return Rect(left, top, size.Width, size.Height);
}

}  // namespace

// The kinds exclude one another, so a track or scroll bar leaves at the test for plus and minus.
// DrawTrack and DrawScrollBar may replace request.box with the part that can be touched, while a
// plus or minus keeps the box it was added with.
void VfGameView::DrawControl(Graphics& g, Request& request) {
    const int32_t id = request.id;
    if (id == ID_TRACKBAR) DrawTrack(g, request);
    if (IsScrollBar(id)) DrawScrollBar(g, request);
    if (id != ID_PLUS && id != ID_MINUS) return;
    // Frames go in pairs, at rest and touched: 0 and 1 for plus, 2 and 3 for minus. A touched
    // minus gives 2 + 1 = 3.
    const int32_t frame = (id == ID_PLUS ? 0 : 2) + (CheckTouch(id, request.value) ? 1 : 0);
    const PointF middle = request.box.Center();
    VfGamePad::Draw(g, middle.X, middle.Y, R::System::PlusMinus(), frame,
                    Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

// --- Arrows -------------------------------------------------------------------------------------------------

namespace {

constexpr int32_t LEFT_ARROW = 0, RIGHT_ARROW = 2;  // frames; the next ones while they are held

// Adds the arrow of a page, `step` further out than its place.
void AddPageArrow(Graphics& g, int32_t x, int32_t y, int32_t dir, int32_t step, int32_t anchor, int32_t value,
                  TouchOption::Ptr opt) {
    // Any other direction adds no arrow at all, and the option passed in is dropped with it.
    if (dir != Dir::LEFT && dir != Dir::RIGHT) return;
    const bool is_left = dir == Dir::LEFT;
    // The box is measured with the frame at rest, and its middle is what AddTouch gets. The step
    // moves that middle outwards: with step 3 a left arrow lies 3 further left, a right one 3
    // further right.
    const auto box = static_cast<Rect>(Place(R::System::Arrow(), is_left ? LEFT_ARROW : RIGHT_ARROW, x, y, anchor));
    const PointF middle = box.Center() + library::Point(is_left ? -step : step, 0);
    VfGameView::AddTouch(g, is_left ? VfGameView::ID_PAGE_L : VfGameView::ID_PAGE_R, middle.X, middle.Y, value,
                         std::move(opt));
}

}  // namespace

// The id goes before the direction: the L and R kinds look their own way whatever dir says, and
// for the rest UP counts as left and DOWN as right. OnTouchArrowPress asks here too, so the effect
// and the key agree with the arrow that was drawn.
bool VfGameView::LooksLeft(int32_t id, int32_t dir) {
    if (id == ID_ARROWPRESS_L || id == ID_PAGE_L) return true;
    return id != ID_ARROWPRESS_R && id != ID_PAGE_R && (dir == Dir::UP || dir == Dir::LEFT);
}

// Draws one and returns where it can be touched: mostly beyond its tip.
RectF VfGameView::PlaceArrow(Graphics& g, int32_t id, float x, float y, int32_t dir, int32_t value) const {
    const bool is_left = LooksLeft(id, dir);
    const int32_t frame = (is_left ? LEFT_ARROW : RIGHT_ARROW) + (CheckTouch(id, value) ? 1 : 0);
    VfGamePad::Draw(g, x, y, R::System::Arrow(), frame);
    const RectF box = VfGamePad::GetBRect(R::System::Arrow(), frame);
    // The page arrow of a dialog can be touched just where it is drawn, without the margin added
    // below.
    if (id == ID_DLGPAGE) return {x + box.X, y + box.Y, box.Width, box.Height};
    // The box grows by 40 in width, 30 of it on the side of the tip and 10 behind. For a left
    // arrow the 30 come off its x; a right one starts only 10 earlier and so reaches 30 beyond its
    // right end. Above and below it gains 10 each.
    return {x + box.X - (is_left ? 30.0f : 10.0f), y + box.Y - 10, box.Width + 40, box.Height + 20};
}

// The animation moves the arrow between step 0 and step 1 every 10 frames: frame 25 gives 25 / 10
// % 2 = 0, frame 35 gives 1.
void VfGameView::DrawArrow(Graphics& g, int32_t x, int32_t y, int32_t dir, int32_t value, bool animation,
                           int32_t anchor) {
    AddPageArrow(g, x, y, dir, animation ? IApplication::TotalFrames() / 10 % 2 : 0, anchor, value, nullptr);
}

void VfGameView::DrawPageArrow(Graphics& g, int32_t x, int32_t y, int32_t dir, int32_t value, bool animation,
                               int32_t anchor, TouchOption::OnTouchEventDelegate onTouchMethod) {
    constexpr int32_t BELOW = library::Config::Platform() == library::Config::Platforms::x86 ? -5 : 0;
    const VfGameView& view = GetInstance();
    // The wide margin goes to the outer side of the arrow and the narrow one to the inner side.
    // With a game width of 480 a left arrow passes 240 and 48, a right one 48 and 240.
    const int32_t outer = view.GetGameWidth() / 2, inner = view.GetGameWidth() / 10;
    const bool is_left = dir == Dir::LEFT;
    Option opt = TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY)
                     ->Margin(is_left ? outer : inner, is_left ? inner : outer, view.GetGameHeight() / 2, BELOW)
                     ->OnTouchEvent(std::move(onTouchMethod));
    // A value of -1 means that the caller has none. Any other travels in extendValues, which Set
    // writes after the area's own value, because that one is taken up by VALUE_DUMMY and the side.
    if (value != -1) opt->ExtendValues(value);
    // The low bit tells the sides apart, 0 for left and 1 for right. The step runs through 0 to 3
    // and changes every 5 frames, so frame 17 gives 17 / 5 % 4 = 3 and the movement starts again
    // after 20.
    AddPageArrow(g, x, y, dir, animation ? IApplication::TotalFrames() / 5 % 4 : 0, anchor,
                 VALUE_DUMMY | (is_left ? 0 : 1), std::move(opt));
}

// --- Plus, minus and the track bar --------------------------------------------------------------------------

void VfGameView::DrawPlusButton(Graphics& g, int32_t x, int32_t y, int32_t value, int32_t anchor, Option opt) {
    // Frame 0 serves for the size only; DrawControl picks the frame to show once it knows whether
    // the button is touched.
    GetInstance().Add(&g, {ID_PLUS, value, Place(R::System::PlusMinus(), 0, x, y, anchor), std::move(opt)});
}

void VfGameView::DrawMinusButton(Graphics& g, int32_t x, int32_t y, int32_t value, int32_t anchor, Option opt) {
    // The minus is measured with frame 0, the plus, so both buttons get boxes of one size for the
    // same anchor.
    GetInstance().Add(&g, {ID_MINUS, value, Place(R::System::PlusMinus(), 0, x, y, anchor), std::move(opt)});
}

// The bar doesn't get the current number: value names the touch value that holds it, and DrawTrack
// reads it with Get. The numbers run from 0 to max.
void VfGameView::DrawTrackBar(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t value, int32_t max,
                              int32_t anchor, Option opt) {
    const int32_t height = ToInt(VfGamePad::GetBRect(R::System::Track(), 0).Height);
    const auto [left, top] = Graphics::GetAnchorPosition(x, y, width, height, anchor);
    // The drag cells are kept in the option, so there has to be one even if the caller gave none.
    if (!opt) opt = TouchOption::Create();
    // One column for each number from 0 to max, so a max of 10 makes 11 columns. DrawTrack takes
    // the 1 off again to get the steps, and Handle stores the column of a drag as the new value.
    // The origin is added because the cells, unlike the box, don't get it from g.
    opt->dragCell = {left + g.GetOriginX(), g.GetOriginY(), width, 0, max + 1, 0};
    // The box is 2 higher and 4 taller than the knob; DrawTrack relies on these 4 when it looks
    // for the middle.
    GetInstance().Add(&g, {ID_TRACKBAR, value, Rect(left, top - 2, width, height + 4), std::move(opt)});
}

// Only the knob can be touched.
void VfGameView::DrawTrack(Graphics& g, Request& request) const {
    constexpr uint32_t GROOVE = 0xFF1E1E1E;
    const RectF box = request.box, knob = VfGamePad::GetBRect(R::System::Track(), 0);
    // The groove is 4 high and lies in the middle of the box. For a knob of 20 the box is 24 high
    // and the groove starts at 10, so its middle is at 12.
    const float groove = box.Y + static_cast<float>(ToInt(box.Height - 4) / 2);
    // Two bars make one groove with rounded ends: this one is 4 high but 1 shorter at each end,
    // the next is 2 high and has the full width.
    g.FillRect(box.X + 1, groove, box.Width - 2, 4, GROOVE);
    g.FillRect(box.X, groove + 1, box.Width, 2, GROOVE);
    const int32_t steps = library::At(library::Deref(request.opt).dragCell, 4) - 1;
    // The left edge of the knob runs from box.X - 1 to the place where its right edge is 1 beyond
    // the bar, so it overhangs both ends by 1.
    const float x = library::Graph::Easing(box.X - 1, box.Right() - knob.Width + 1, static_cast<float>(steps),
                                           static_cast<float>(Get(request.value)), 0.0f);
    VfGamePad::Draw(g, x, groove + 2 - knob.Height / 2, R::System::Track(), 0);
    // From here on the request covers the knob and not the bar, while dragCell still spans the
    // full width, so a drag begun on the knob can reach every number.
    request.box = {x - 15, box.Y, 32, box.Height};
}

// --- Scroll bars --------------------------------------------------------------------------------------------

void VfGameView::DrawScrollBar(Graphics& g, Request& request) {
    // These names refer to the request itself, so writing to box or opt changes what can be
    // touched.
    auto& [id, value, box, opt] = request;
    if (!opt || opt->args.size() < 2) return;
    const int32_t rows = opt->args[0], visible = opt->args[1];
    // A list that fits into its window can't be dragged: 5 rows with 5 visible stay at rest even
    // under a finger. It also keeps rows - visible above 0 for the division below.
    const bool is_dragged = visible < rows && CheckFirstTouch(id, value);
    if (is_dragged) ClearMarker();
    // Has to come before the return for ID_VSCROLLBAR3, which draws nothing and keeps its box but
    // still hands on its margin.
    addScrollMargin_ = opt->Check(TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN);
    if (id == ID_VSCROLLBAR3) return;

    const auto bar = static_cast<Rect>(box);
    const int32_t first = Get(FormManager::GetInstance().GetCurrentForm(), value);  // also of a list under a window
    // The function wants the last index and not the number of rows, and adds the 1 back itself.
    const auto [top, length] =
        DrawVerticalScroll(g, bar, first, rows - 1, visible, is_dragged, id == ID_VSCROLLBAR ? 0 : 1);
    if (!is_dragged) {
        // At rest only the thumb can be touched, not the track above and below it.
        box = Rect(bar.X, top, 5, length);
        return;
    }
    AddFlag(opt, TouchOption::FLAG_MAX_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT);
    if (visible == 1) {
        // With one visible row each row has a cell of its own, and OnTouchVScrollBar gets the row
        // itself instead of a distance.
        opt->dragCell = {bar.X + g.GetOriginX(), bar.Y + g.GetOriginY(), bar.Width, bar.Height, 0, rows};
    } else {
        // The way the thumb can go, shared out among the rows that can be scrolled. A bar of 200
        // with 40 rows and 10 visible has a thumb of 50, so a row takes 150 / 30 = 5. Where no way
        // is left, 1 keeps the grid above zero.
        const float step = static_cast<float>(bar.Height - length) / static_cast<float>(rows - visible);
        opt->dragGridH = step > 0 ? step : 1;
    }
    // During a drag the area is far larger than the bar, so the finger may stray sideways or past
    // the ends and still hold it.
    box = Rect(bar.X - 30, -1000, 125, 2000);
}

// Returns the top and length of the thumb, from which DrawScrollBar makes the touch area and the
// drag step. Value is the first visible row, maximum the last index and largeChange the number of
// visible rows.
std::array<int32_t, 2> VfGameView::DrawVerticalScroll(Graphics& g, const Rect& bar, int32_t value, int32_t maximum,
                                                      int32_t largeChange, bool touch, int32_t type) {
    constexpr int32_t TRACK = 0, THUMB = 3, HELD_THUMB = 6;  // frames: top, bottom, middle
    constexpr int32_t WIDTH = 6, CAP = 2;
    // Draws the two caps and repeats the middle piece between them: a length of 50 leaves 46 for
    // the middle. The length must be at least 2 * CAP.
    const auto draw = [&, &seb = R::Component::Scroll()](int32_t frame, int32_t left, int32_t top, int32_t length) {
        const PointF corner = library::Point(left, top);
        g.BeginFill();
        seb.Draw(g, corner.X, corner.Y, frame, -1);
        seb.Draw(g, corner.X, corner.Y + static_cast<float>(length - CAP), frame + 1, -1);
        seb.DrawRepeat(g, corner.X, corner.Y + CAP, -1, length - 2 * CAP, frame + 2);
        g.EndFill();
    };
    // Both ways centre the scroll bar and give 3 for a bar of 10. Integer division rounds towards
    // zero, so a bar of 5 gets 0 with type 0 and 1 otherwise.
    const int32_t inset = type == 0 ? (bar.Width + 2 - WIDTH) / 2 : 1 + (bar.Width - WIDTH) / 2;
    const int32_t left = Window::ScrollOffset + bar.X + inset;
    draw(TRACK, left, bar.Y, bar.Height);

    // The total is at least the visible rows and at least 1, so the divisions below never meet a
    // zero and a short list gets a thumb as long as its bar.
    const int32_t total = std::max({maximum, largeChange - 1, 0}) + 1;
    const int32_t top = bar.Y + library::Div(value * bar.Height, total);
    // The thumb is cut off at the end of the bar but keeps room for its two caps. With 40 rows, 10
    // visible, a height of 200 and value 10, it starts 50 down and is 50 long.
    const int32_t length =
        std::max(std::min(library::Div(largeChange * bar.Height, total), bar.Bottom() - top), 2 * CAP);
    draw(touch ? HELD_THUMB : THUMB, left - 1, top, length);
    return {top, length};
}

// --- The marker ---------------------------------------------------------------------------------------------

void VfGameView::SetMarker(int32_t id, int32_t value) {
    library::UIComponent* const current = library::UIComponent::Current();
    markComponentKey_ = Area::GetKey(id, value);
    // Reset first, or a mark set outside any component would keep the one before. The pointer is
    // weak, so a mark doesn't keep its component alive, and the flag tells "had none" from "had
    // one that is gone".
    markComponentCom_.reset();
    if (current) markComponentCom_ = current->weak_from_this();
    markHasComponent_ = current != nullptr;
}

void VfGameView::ClearMarker() {
    // Without a view there is no mark to clear.
    if (!instance_) return;
    instance_->markComponentKey_ = NO_MARK;
    instance_->markComponentCom_.reset();
    instance_->markHasComponent_ = false;
    instance_->markComponentFrame_ = 0;
}

bool VfGameView::CheckMarker(int64_t key) {
    if (!instance_ || instance_->markComponentKey_ != key) return false;
    const library::UIComponent* const current = library::UIComponent::Current();
    // The same key in another component is not marked. If the marked component is gone, lock()
    // gives null and matches no current one, and the flag stops the mark from passing to areas
    // outside components.
    return current ? instance_->markComponentCom_.lock().get() == current : !instance_->markHasComponent_;
}

// Tells whether the area may act now. One with FLAG_MARKER is only marked by the first tap, which
// returns false; the next tap finds the mark and returns true. Areas without the flag act at once.
bool VfGameView::DoMarker(const Area& com) {
    if (!com.Check(TouchOption::FLAG_MARKER) || CheckMarker(com.GetKey())) return true;
    GetInstance().SetMarker(com.id, com.value);
    return false;
}

// The scale is kept with the box because DrawMarkers runs later, when g may have another one.
void VfGameView::AddDelayPaintBuffer(const Graphics& g, MarkerKinds kind, const Rect& box) {
    GetInstance().delayPaintBuffer_.push_back({kind, box, g.GetScale()});
}

// Each is drawn with an echo that moves outwards while both fade.
void VfGameView::DrawMarkers(Graphics& g) {
    if (delayPaintBuffer_.empty()) return;
    constexpr std::array ALPHAS = {255, 224, 192, 160, 128, 96};
    // Undoes the state on every way out and empties the buffer, so a marker has to be added again
    // for each drawing. The scale is taken here, before the loop changes it.
    const library::ScopeExit end([&, scale = g.GetScale()] {
        g.SetRenderMode();
        g.PopImageExpand();
        g.Scale(scale);
        g.PopOrigin();
        delayPaintBuffer_.clear();
    });
    g.PushOrigin();
    g.PushImageExpand(0.05f);
    for (const auto& [kind, place, scale] : delayPaintBuffer_) {
        g.Scale(scale);
        // The scale is in percent, and the origin is divided by it to keep the view in place: an
        // x_ of 50 at scale 200 becomes 25.
        g.SetOrigin(static_cast<float>(x_) * 100 / scale, static_cast<float>(y_) * 100 / scale);
        const bool is_large = kind == MarkerKinds::Corners && place.Width >= 31 && place.Height >= 31;
        // Negative numbers draw the marker inside the box. Large corners on a box of 100 by 40
        // start 6 further in and measure 88 by 40; a rectangle goes 2 beyond the sides and 3
        // beyond top and bottom.
        const int32_t wider = kind == MarkerKinds::Rectangle ? 2 : is_large ? -6 : -2, higher = is_large ? 0 : 3;
        // One step lasts 3 frames for large corners and 2 for the rest. With large corners, frame
        // 7 gives step 2: alpha 192 and an echo 2 further out.
        const int32_t step = markComponentFrame_ / (is_large ? 3 : 2) % static_cast<int32_t>(ALPHAS.size());
        const auto draw = [&, &box = place](int32_t echo) {
            const int32_t dx = wider + echo, dy = higher + echo;
            DrawMarker(g, box.X - dx, box.Y - dy, box.Width + 2 * dx, box.Height + 2 * dy);
        };
        g.SetRenderMode(Graphics::OP_ADD, library::At(ALPHAS, step));
        draw(0);
        // At step 0 the echo would lie exactly on the marker, and adding the same pixels twice
        // would make it brighter.
        if (step > 0) draw(step);
        markComponentFrame_ = (markComponentFrame_ + 1) % INT32_MAX;
    }
}

void VfGameView::DrawMarker(Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height) {
    enum Frame : int32_t { UPPER_LEFT, UPPER_RIGHT, LOWER_RIGHT, LOWER_LEFT, LEFT, RIGHT, TOP, BOTTOM };
    constexpr int32_t CORNERS = 8;  // of each side
    Seb& seb = R::System::Marker();
    const RectF box = Rect(x, y, std::max(width, CORNERS), std::max(height, CORNERS));
    seb.Draw(g, box.X, box.Y, UPPER_LEFT, -1);
    seb.Draw(g, box.Right(), box.Y, UPPER_RIGHT, -1);
    seb.Draw(g, box.Right(), box.Bottom(), LOWER_RIGHT, -1);
    seb.Draw(g, box.X, box.Bottom(), LOWER_LEFT, -1);

    const auto draw_edge = [&](Frame frame, float left, float top) {
        const bool is_upright = frame == LEFT || frame == RIGHT;
        // The corners are taken off the length, so a width of 50 leaves an edge of 42. At 8 or
        // less the edges along that side are left out and the corners alone remain.
        const int32_t length = (is_upright ? height : width) - CORNERS;
        const library::Sprite piece = seb.GetSprite(frame, 0);
        if (length <= 0 || !piece) return;
        const RectF to = Rect(piece.X, piece.Y, is_upright ? piece.W : length, is_upright ? length : piece.H);
        // The source is never larger than the target: an edge shorter than its piece is cut off
        // instead of squeezed, and a longer one is stretched.
        g.DrawScaledImage(seb.GetImage(piece.TexId).get(), {left + to.X, top + to.Y, to.Width, to.Height},
                          {piece.U, piece.V, std::min(piece.W, ToInt(to.Width)), std::min(piece.H, ToInt(to.Height))});
    };
    draw_edge(LEFT, box.X, box.Y);
    draw_edge(RIGHT, box.Right(), box.Y);
    draw_edge(TOP, box.X, box.Y);
    draw_edge(BOTTOM, box.X, box.Bottom());
}

}  // namespace framework
