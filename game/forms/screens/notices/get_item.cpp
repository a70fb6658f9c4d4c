// The player gets one of an item.
#include "game/data/item_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/resources/r.h"
#include "game/state/screens.h"

namespace game {

using library::Point;

namespace {

// The stock goes up by one when the page is read, not when the notice opens. The item is kept by
// reference, so it must outlive the notice.
class GetItem final : public Notice {
public:
    explicit GetItem(ItemData& item)
        : Notice(TYPE_GET_ITEM, EventKind::Special, "アイテムの入手",
                 LT("<co=3c64c8><0></co>を<br>手に入れました!!", item.name_)),
          item_(item) {}

private:
    void OnRead() override {
        item_.AddStock(1);
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Point middle = DrawShowcase(g).Center();
        // The scale is set after the showcase is drawn, so it enlarges the icon and not the box
        // around it.
        const ScaleScope scale(g, 2);
        R::Com::Icon().DrawAnchor(g, middle.X, middle.Y, item_.icon_, anchor::MIDDLE);
    }

    ItemData& item_;
};

}  // namespace

void screens::ShowGetItem(ItemData& item) { Notice::Show<GetItem>(item); }

}  // namespace game
