/*
 * Lays out items in a line, draws them through a callback and turns a finger's touch into
 * scrolling, marking or a decision. Each OnDraw first advances the movement, then measures the
 * list, notes in every item where it stands and adds the touch area. Touch events are converted
 * with the scale and offset of that last draw and compared with the noted places, so the list must
 * be drawn before an item can be hit. A decision waits for one more draw, and then OnUpdate hands
 * it to OnDecided.
 */
#include "framework/ui/widgets/swipe_component.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Graphics;
using library::Point;
using library::RectF;
using library::ScopeExit;
using library::ToInt;
using library::TouchEvent;

namespace {

// All steps of a flick together come to about 2.3 times its first one, unless it meets an end.
constexpr float SWIPE_FRICTION = 1.75F;  // divides the speed in every frame
constexpr int32_t SWIPE_THRESHOLD = 4;   // a finger that moves farther drags
constexpr int32_t OVERHANG = 60;         // items so far outside are still drawn
constexpr int32_t FOCUS_FRAMES = 2;

}  // namespace

void SwipeComponent::InitClass() { CreateTouchArea(TID_SWIPEBOX, &SwipeComponent::OnTouchSwipe); }

SwipeComponent::SwipeComponent(std::string name, const Layout& layout, ItemRenderDelegate itemRenderer)
    : ComponentBase(std::move(name)),
      ItemSize(layout.item),
      ItemMargin(layout.margin),
      Direction(layout.direction),
      ItemRenderer(std::move(itemRenderer)) {}

// --- Items --------------------------------------------------------------------------------------------------

void SwipeComponent::Clear() {
    // The markers hold shared pointers and would keep removed items alive. The scroll position
    // stays as it is; if it is now too far, Move brings it back over the next frames.
    items_.clear();
    MarkingItem = OnMarkingItem = nullptr;
    select_ = -1;
    CancelDecide();
}

SwipeComponent::Item& SwipeComponent::AddItem(std::any data, int32_t width, int32_t height) {
    // Count() is read before the item goes in, so Index equals its position. Each item has its own
    // allocation, so the returned reference stays good while the list grows, but not after Clear.
    return *items_.emplace_back(
        std::make_shared<Item>(Item{.Index = Count(), .Width = width, .Height = height, .Data = std::move(data)}));
}

void SwipeComponent::AddItems(int32_t num) {
    for (int32_t i = 0; i < num; ++i) AddItem({});
}

SwipeComponent::ItemPtr SwipeComponent::Find(int32_t index) const {
    return index >= 0 && index < Count() ? items_[static_cast<std::size_t>(index)] : nullptr;
}

// Three items 40 long with a margin of 5 give 130 along the list. Across it, the result is never
// less than the layout's item size, even for an empty list.
library::Size SwipeComponent::ItemArea() const {
    int32_t along = ItemMargin * std::max(Count() - 1, 0), across = Along(ItemSize.Height, ItemSize.Width);
    for (const ItemPtr& item : items_) {
        along += Along(item->Width, item->Height);
        across = std::max(across, Along(item->Height, item->Width));
    }
    return {Along(along, across), Along(across, along)};
}

// Until the list has been shown this only picks the item to centre, and SelectedIndex does not
// change. Later it sets the selection and does not scroll.
void SwipeComponent::SetSelectedIndex(int32_t index) { (isShown_ ? select_ : firstSelect_) = index; }

void SwipeComponent::CancelDecide() {
    decide_ = -1;
    focusItem_ = nullptr;
}

void SwipeComponent::OnUpdate() {
    // The shared pointer keeps the item alive even if the callback clears the list. While the
    // delay runs, DecidedIndex gives -1 and Find gives null.
    const ItemPtr item = Find(DecidedIndex());
    if (!item || !OnDecided) return;
    const DecidedDelegate method = OnDecided;  // it may put another in its place
    method(*this, *item) ? Dispose() : CancelDecide();
}

// --- Movement -----------------------------------------------------------------------------------------------

// Beyond an end the list is pulled back by a half of the way in each frame, after a flick by a third.
void SwipeComponent::Move() {
    // A positive speed means a finger going right or down, which lowers scrollValue_.
    if (isFlick_ && !brake_) return Coast();
    scrollValue_ -= ToInt(scrollSpeed_);
    scrollSpeed_ /= SWIPE_FRICTION;
    const int32_t share = isFlick_ ? 3 : 2;
    // The pull is at least one unit, as the whole-number division would come to 0 just before the
    // end. From -30 at rest the list goes to -15, -8, -4, -2, -1 and 0.
    if (scrollValue_ < 0) scrollValue_ += std::max(-scrollValue_ / share, 1);
    if (scrollValue_ > scrollMaximum_) scrollValue_ += std::min((scrollMaximum_ - scrollValue_) / share, -1);
}

// Of the step that runs over an end, the part beyond counts a fifth.
void SwipeComponent::Coast() {
    const float speed = scrollSpeed_, next = scrollValue_ - speed;
    if (next >= 0 && next <= scrollMaximum_) {
        scrollValue_ -= ToInt(speed);
        scrollSpeed_ /= SWIPE_FRICTION;
        return;
    }
    const int32_t room = next > scrollMaximum_ ? scrollMaximum_ - scrollValue_ : scrollValue_;
    // Room is above zero only when the speed itself carries the list out, so this never divides by
    // zero. At 20 with a speed of 40, half the step is within: the list moves 20 and then 4, to
    // -4, and goes on with a speed of 8 under the brake.
    const float within = room > 0 ? room / std::abs(speed) : 0;
    scrollValue_ -= ToInt(within * speed) + ToInt((1 - within) * speed / 5);
    scrollSpeed_ = speed / 5;
    brake_ = true;
}

void SwipeComponent::CentreFirstSelection(int32_t start, int32_t extent) {
    // With start 0, items of 40, a margin of 10, an extent of 100 and item 3 chosen, this is -40,
    // plus 150 for the items before it, plus 20 for half of its own length: 130. The clamp keeps
    // the list from opening beyond an end.
    int32_t value = start + ItemMargin - extent / 2;
    for (const ItemPtr& item : items_) {
        const int32_t length = Along(item->Width, item->Height);
        if (item->Index < firstSelect_) value += ItemMargin + length;
        if (item->Index == firstSelect_) value += length / 2;
    }
    scrollValue_ = std::clamp(value, 0, scrollMaximum_);
}

// --- Drawing ------------------------------------------------------------------------------------------------

void SwipeComponent::OnDraw(Graphics& g, float x, float y, float width, float height) {
    const VfGameView& view = VfGameView::GetInstance();
    const RectF area(x, y, width, height);
    const bool fills_view = area == RectF(library::Rect(0, 0, view.GetGameWidth(), view.GetGameHeight()));
    g.PushOrigin(0, 0, !fills_view);
    // Also undoes the origin on the early return below.
    const ScopeExit restore([&g] { g.PopOrigin(); });
    // OnTouchSwipe takes events back into these coordinates, and AddTouchArea goes the other way.
    scale_ = view.GetScaleRatio() / g.GetScale();
    offset_ = {-g.GetOriginX(), -g.GetOriginY()};
    const bool is_free = !view.IsTouch() || IsTouch() || !Scollable;  // it takes no finger from others

    // Under a finger Drag sets the position itself, and the pull from an end would work against
    // it.
    if (!isTouch_) Move();
    focusFrame_ = std::clamp(focusFrame_ + (focusItem_ && decide_ == -1 ? 1 : -1), 0, FOCUS_FRAMES);
    if (decideDelay_ > 0) --decideDelay_;
    if (Graphics::GetColorElements(BackColor()).A != 0) {
        g.FillRectPoint(x - SwipeSpace.Left, y - SwipeSpace.Top, area.Right() + SwipeSpace.Right,
                        area.Bottom() + SwipeSpace.Bottom, BackColor());
    }

    const library::Size items = ItemArea();
    const int32_t extent = Along(ToInt(width), ToInt(height));
    // ItemArea counts only the gaps between items, so the two outer margins come on top. Three
    // items of 40 with a margin of 10 make 160: in an extent of 200 they start 20 in, in one of
    // 100 the list can scroll by 60.
    const int32_t total = Along(items.Width, items.Height) + 2 * ItemMargin;
    const int32_t lead = total <= extent ? extent / 2 - total / 2 : 0;
    scrollMaximum_ = std::max(total - extent, 0);
    // Repeated in each draw until the list counts as shown, and only after scrollMaximum_ is
    // known, which limits the result.
    if (!isShown_) CentreFirstSelection(Along(ToInt(x), ToInt(y)) + lead, extent);
    DrawItems(g, area, lead);

    const FormManager& forms = FormManager::GetInstance();
    if (forms.GetCurrentForm() != forms.GetTopForm() || !view.RegistTouch()) return;
    if (is_free) AddTouchArea(g, area);
    isShown_ = true;
}

void SwipeComponent::DrawItems(Graphics& g, const RectF& area, int32_t lead) {
    const int32_t start = lead + ItemMargin - scrollValue_;
    const int32_t step = ItemMargin + Along(ItemSize.Width, ItemSize.Height);
    Point cell = IsVertical() ? Point(ToInt(area.Center().X - ItemSize.Width / 2), ToInt(area.Y + start))
                              : Point(ToInt(area.X + start), ToInt(area.Center().Y - ItemSize.Height / 2));
    for (std::size_t i = 0; i < items_.size(); ++i, (IsVertical() ? cell.Y : cell.X) += step) {
        if (cell.X + ItemSize.Width + OVERHANG < area.X || area.Right() < cell.X - OVERHANG ||
            cell.Y + ItemSize.Height + OVERHANG < area.Y || area.Bottom() < cell.Y - OVERHANG) {
            // Without a place BeginTouch cannot hit the item.
            items_[i]->place_ = Point::Null;
            continue;
        }
        const ItemPtr item = items_[i];  // the renderer may change the list
        // Set before Visible is looked at, so a hidden item keeps its gap and can still be tapped
        // unless Enable is off.
        item->place_ = {cell.X + item->OffsetX, cell.Y + item->OffsetY};
        if (!item->Visible) continue;
        item->Focus = item == focusItem_ && decide_ == -1;
        try {
            // An item that fails to draw does not stop the others; the scope guards in DrawItem
            // have restored the graphics state by then.
            DrawItem(g, *item);
        } catch (const std::exception& error) { library::Log::Swallowed("Drawing an item of a swipe list", error); }
        item->Focus = false;
        if (VfGameView& view = VfGameView::GetInstance(); UserMarker && item == MarkingItem && !view.IsTouch()) {
            const Point at = item->place_ - offset_;
            view.AddDelayPaintBuffer(g, VfGameView::MarkerKinds::Corners,
                                     {at.X - 4, at.Y - 2, item->Width + 8, item->Height + 4});
        }
    }
}

void SwipeComponent::DrawItem(Graphics& g, Item& item) {
    if (!ItemRenderer) return;
    int32_t x = item.place_.X, y = item.place_.Y;
    // Asks for focusItem_ and not item.Focus, which is off after a decision. The item can then
    // grow back while focusFrame_ falls.
    const bool is_shrunk = FocusScale && &item == focusItem_.get();
    if (is_shrunk) {
        const float scale =
            library::Graph::Easing(1.0F, 0.95F, float{FOCUS_FRAMES}, static_cast<float>(focusFrame_), 0.0F);
        g.PushMatrix(library::Matrix::Scale(scale, scale, item.Width / 2, item.Height / 2));
        g.BeginLocalCoordination(x, y);
    }
    const ScopeExit restore([&] {
        if (!is_shrunk) return;
        g.EndLocalCoordination();
        g.PopMatrix();
    });
    ItemRenderer(g, x, y, item.Width, item.Height, item);
    if (!item.Focus || !FocusLight) return;
    if (LightingRenderer) return LightingRenderer(g, x, y, item.Width, item.Height, item);
    g.PushRenderMode(Graphics::OP_ADD, 128, 255);
    const ScopeExit plain([&g] { g.PopRenderMode(); });
    // The renderer runs a second time for the same item in this frame, so it should not count its
    // calls.
    ItemRenderer(g, x, y, item.Width, item.Height, item);
}

void SwipeComponent::AddTouchArea(const Graphics& g, const RectF& area) const {
    const library::Rect on_view(RectF(area.X + g.GetOriginX(), area.Y + g.GetOriginY(), area.Width, area.Height) /
                                scale_);
    const library::Size space = SwipeSpace.Size();
    library::TouchComponent* const added = VfGameView::GetInstance().AddTouchComponent(
        TID_SWIPEBOX, on_view.X - SwipeSpace.Left, on_view.Y - SwipeSpace.Top, on_view.Width + space.Width,
        on_view.Height + space.Height, 0, library::TouchOption::Create(library::TouchOption::FLAG_MAX_PRIORITY));
    if (added) added->SetPaint(on_view.X, on_view.Y);
}

// --- Touches ------------------------------------------------------------------------------------------------

bool SwipeComponent::IsTouch() const {
    const CurrentScope asking(const_cast<SwipeComponent*>(this));  // all lists have areas of the same kind
    return VfGameView::GetInstance().CheckTouch(TID_SWIPEBOX);
}

void SwipeComponent::OnTouchSwipe(const TouchEvent& event) {
    const int32_t type = event.type == TouchEvent::TYPE_CANCEL ? TouchEvent::TYPE_LOST : event.type;
    const bool ends = type == TouchEvent::TYPE_UP || type == TouchEvent::TYPE_LOST;
    // Before the check for a decision, or a list that has decided would count as held and stop
    // moving.
    if (ends) isTouch_ = false;
    if (decide_ != -1) return;

    // On a list that does not move the focus follows the finger.
    const bool glides = type == TouchEvent::TYPE_MOVE || (type == TouchEvent::TYPE_DRAG && !Scollable);
    const Point at = Point(ToInt(scale_ * event.x), ToInt(scale_ * event.y)) + offset_;
    if (type == TouchEvent::TYPE_DOWN || glides) {
        BeginTouch(at);
    } else if (type == TouchEvent::TYPE_ON) {
        dragPoints_[static_cast<std::size_t>(dragCount_++) % dragPoints_.size()] = at;
    } else if (type == TouchEvent::TYPE_DRAG) {
        Drag(Along(event.dx, event.dy));
    }
    // After BeginTouch, which has found the item under the finger, and after Drag, which has
    // dropped it if the list moved.
    if (Selectable && (ends || type == TouchEvent::TYPE_DOWN || (glides && !Scollable))) Choose(type);
    if (Scollable && type == TouchEvent::TYPE_UP) Flick();
}

void SwipeComponent::BeginTouch(const Point& at) {
    OnMarkingItem = std::exchange(MarkingItem, nullptr);
    focusItem_ = nullptr;
    isFlick_ = brake_ = false;
    isTouch_ = isLock_ = true;
    // Drag measures from here, so catching a coasting list does not make it jump.
    scrollBegin_ = scrollValue_;
    scrollSpeed_ = 0;
    dragPoints_[0] = at;
    dragCount_ = 1;
    if (!Selectable) return;

    // Where the extra room of two items overlaps, the one earlier in the list wins.
    const auto hit = std::ranges::find_if(items_, [&](const ItemPtr& item) {
        const Point in = at - item->place_ - Point(item->OffsetX, item->OffsetY);
        return item->Enable && item->place_ && in.X >= -ItemSpace.Left && in.X <= item->Width + ItemSpace.Right &&
               in.Y >= -ItemSpace.Top && in.Y <= item->Height + ItemSpace.Bottom;
    });
    if (hit == items_.end()) return;
    focusItem_ = *hit;
    focusFrame_ = 0;
}

// Beyond an end the list follows half as fast.
void SwipeComponent::Drag(int32_t distance) {
    if (isLock_ && std::abs(distance) <= SWIPE_THRESHOLD) return;
    isLock_ = false;
    focusItem_ = nullptr;
    // The distance counts from the press, not from the last event. From 90 with a maximum of 100,
    // a distance of -30 asks for 120 and gets 110.
    const int32_t value = scrollBegin_ - distance, within = std::clamp(value, 0, scrollMaximum_);
    scrollValue_ = within + (value - within) / 2;
}

void SwipeComponent::Choose(int32_t type) {
    if (type == TouchEvent::TYPE_LOST || (type == TouchEvent::TYPE_UP && SingleTouch)) focusItem_ = nullptr;
    if (!focusItem_) return;
    select_ = focusItem_->Index;
    if (type != (SingleTouch ? TouchEvent::TYPE_DOWN : TouchEvent::TYPE_UP)) return;
    // BeginTouch has moved the old marker to OnMarkingItem. A tap on another item only moves the
    // marker; a tap on the same one decides.
    if (UserMarker && focusItem_ != OnMarkingItem) {
        MarkingItem = focusItem_;
    } else {
        decide_ = select_;
        // One more draw passes before DecidedIndex tells it.
        decideDelay_ = 1;
    }
}

// With the longest of the finger's last three steps.
void SwipeComponent::Flick() {
    const auto place = [this](int32_t count) {
        const Point& point = dragPoints_[static_cast<std::size_t>(count) % dragPoints_.size()];
        return Along(point.X, point.Y);
    };
    int32_t speed = 0;
    // Three steps need four places, just what the ring holds. Places 10, 14, 30 and 38 give steps
    // of 8, 16 and 4, so the speed is 16. On a tie the newest step wins, and a touch that was
    // still a tap gives 0.
    for (int32_t i = dragCount_ - 1; !isLock_ && i >= std::max(dragCount_ - 3, 1); --i) {
        const int32_t step = place(i) - place(i - 1);
        if (std::abs(step) > std::abs(speed)) speed = step;
    }
    scrollSpeed_ = speed;
    isFlick_ = speed != 0;
}

}  // namespace framework
