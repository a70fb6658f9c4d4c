// A row or a column of items that the player drags, flicks and taps. It knows where they are; what they look like is
// the renderer's business. It moves once for each drawn frame, by whole units.
#pragma once

#include <any>
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

#include "framework/ui/widgets/component_base.h"
#include "library/types/geometry/padding.h"
#include "library/types/geometry/rect.h"

namespace framework {

class SwipeComponent : public ComponentBase {
public:
    enum class Directions : int32_t { Horizontal, Vertical };

    struct Layout {
        library::Size item;  // with the margin it is the step from one to the next, whatever their own sizes
        int32_t margin = 0;  // also before the first and after the last
        Directions direction = Directions::Horizontal;
    };

    struct Item {
        int32_t Index = 0;
        int32_t Width = 0, Height = 0;
        int32_t OffsetX = 0, OffsetY = 0;  // from its place in the row
        bool Enable = true;                // it can be tapped
        bool Visible = true;
        bool Focus = false;  // while it is drawn under the finger
        std::any Data;       // the owner's
        // Where it was drawn last; empty when it was too far outside.
        library::Point place_ = library::Point::Null;
    };
    using ItemPtr = std::shared_ptr<Item>;
    using ItemRenderDelegate =
        std::function<void(library::Graphics& g, int32_t x, int32_t y, int32_t width, int32_t height, Item& item)>;
    using DecidedDelegate = std::function<bool(SwipeComponent& c, Item& item)>;  // true: the list ends
    using CreateDelegate = std::function<void(SwipeComponent& c)>;

    static void InitClass();
    static inline int32_t TID_SWIPEBOX = -1;

    SwipeComponent(std::string name, const Layout& layout, ItemRenderDelegate itemRenderer);
    const char* ClassName() const override { return "SwipeComponent"; }

    using UIComponent::Draw;
    // By name. All but the area count only in the first frame.
    template <std::ranges::range List>
    static void Draw(library::Graphics& g, std::string_view name, const library::Rect& area, const Layout& layout,
                     const List& items, const ItemRenderDelegate& itemRenderer,
                     const CreateDelegate& onCreate = nullptr, const DecidedDelegate& onDecided = nullptr) {
        auto& list = FindOrAdd<SwipeComponent>(name, [&] {
            auto made = std::make_shared<SwipeComponent>(std::string(name), layout, itemRenderer);
            made->AddItems(items);
            made->OnDecided = onDecided;
            if (onCreate) onCreate(*made);
            return made;
        });
        list.SetPosition(area.X, area.Y, area.Width, area.Height);
        list.Draw(g);
    }

    // --- Items ------------------------------------------------------------------------------------------------

    void Clear();
    Item& AddItem(std::any data) { return AddItem(std::move(data), ItemSize.Width, ItemSize.Height); }
    Item& AddItem(std::any data, int32_t width, int32_t height);
    template <std::ranges::range List>
    void AddItems(const List& list) {
        for (const auto& data : list) AddItem(data);
    }
    const std::vector<ItemPtr>& Items() const { return items_; }
    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    library::Size ItemArea() const;  // of all, with the gaps between them

    // --- What the player chose; −1 and null: nothing ----------------------------------------------------------

    // Without OnDecided the list takes no touches until the owner cancels the decision.
    int32_t DecidedIndex() const { return decideDelay_ > 0 ? -1 : decide_; }
    void CancelDecide();
    bool IsTouch() const;

    library::Size ItemSize;  // these three are its layout
    int32_t ItemMargin;
    Directions Direction;
    library::Padding SwipeSpace;  // around the list: more background and room for the finger
    library::Padding ItemSpace;   // around an item: more room for the finger
    ItemRenderDelegate ItemRenderer;
    ItemRenderDelegate LightingRenderer;  // over the item under the finger; none: it is drawn again as light
    DecidedDelegate OnDecided;
    bool Selectable = true, Scollable = true;
    bool FocusLight = true, FocusScale = true;
    bool SingleTouch = false;  // the press decides, not its end
    bool UserMarker = false;   // a first tap marks an item, a second decides it
    ItemPtr MarkingItem;
    ItemPtr OnMarkingItem;  // that had the marker when this touch began

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    Item* SelectedItem() const { return Find(select_).get(); }
    Item* DecidedItem() const { return Find(DecidedIndex()).get(); }
    void SetMarker(int32_t index) { MarkingItem = Find(index); }
    void SetItemRender(ItemRenderDelegate renderer) { ItemRenderer = std::move(renderer); }
    void SetLightingRender(ItemRenderDelegate renderer) { LightingRenderer = std::move(renderer); }
    void AddItems(int32_t num);
    int32_t SelectedIndex() const { return select_; }
    void SetSelectedIndex(int32_t index);  // before the list is first shown: the item that it shows in its middle
    int32_t ScrollValue() const { return scrollValue_; }  // how far it has moved from its start

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;

private:
    ItemPtr Find(int32_t index) const;
    bool IsVertical() const { return Direction == Directions::Vertical; }
    int32_t Along(int32_t x, int32_t y) const { return IsVertical() ? y : x; }

    void Move();
    void Coast();
    void CentreFirstSelection(int32_t start, int32_t extent);
    void DrawItems(library::Graphics& g, const library::RectF& area, int32_t lead);
    void DrawItem(library::Graphics& g, Item& item);
    void AddTouchArea(const library::Graphics& g, const library::RectF& area) const;

    void OnTouchSwipe(const library::TouchEvent& event);
    void BeginTouch(const library::Point& at);
    void Drag(int32_t distance);
    void Choose(int32_t type);
    void Flick();

    std::vector<ItemPtr> items_;
    int32_t select_ = -1, decide_ = -1, firstSelect_ = 0;
    int32_t decideDelay_ = 0;  // draws until the decision is told
    ItemPtr focusItem_;        // under the finger
    int32_t focusFrame_ = 0;
    bool isShown_ = false;  // it was drawn where it can be touched

    int32_t scrollValue_ = 0, scrollMaximum_ = 0;
    int32_t scrollBegin_ = 0;  // when the finger came down
    float scrollSpeed_ = 0;    // units a frame; positive: to the right or down
    bool isTouch_ = false;
    bool isLock_ = false;  // the touch may still be a tap
    bool isFlick_ = false;
    bool brake_ = false;                        // a flick has run over an end
    std::array<library::Point, 4> dragPoints_;  // a ring of the finger's last places
    int32_t dragCount_ = 0;

    float scale_ = 1;  // from the view's coordinates to those of its last draw
    library::Point offset_;
};

}  // namespace framework
