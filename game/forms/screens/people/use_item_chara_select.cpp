// Who gets an item.
#include "framework/core/vf_util.h"
#include "framework/ui/graphics_util.h"
#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/forms/screens/people/resident_table.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"

namespace game {

using framework::GraphicsUtil;
using framework::VfUtil;
using library::At;
using library::Rect;

namespace {

// Giving an item takes two taps, one to mark the resident and one to choose, and the choice spends
// one piece before the effect screen opens. The table's own page shows what the item would do for
// each resident, and the footer adds for the selected one what the current page leaves out.
class UseItemCharaSelect final : public ResidentTable {
public:
    explicit UseItemCharaSelect(ItemData& item) : ResidentTable(TYPE_USEITEM_CHARA_SELECT, true), item_(item) {
        marks_choice_ = true;
    }

private:
    void OnChoose(Character& resident) override {
        // Stock is checked at each choice, not just on opening, since it shrinks with every gift
        // made from here. With one piece left the gift goes through and leaves 0; the next attempt
        // is refused.
        if (item_.GetStock() < 1) return Refuse("アイテムの在庫がありません");
        item_.SubStock(1);
        Push(screens::MakeUseItemEffect(item_, resident));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawTable(g, "どの住民に贈りますか？");
        const Character* const resident = Selected(residents_);
        // Without a selected resident, as in an empty list, the table is drawn without a footer
        // line.
        if (!resident) return;
        const FontScope font(g, SMALL_FONT);
        // The Status page already has the statuses in its rows, so its footer gives the effect and
        // the uses. The other pages get the statuses there.
        GetPage() == Page::Status ? DrawEffectLine(g, window, *resident) : DrawStatusLine(g, window, *resident);
    }

    void DrawCorner(Graphics& g, const WindowInfo& window) const override {
        AppDraw::DrawIcon(g, window.Area.X, window.Header.Y - 2, item_);
        // The stock starts at 18 from the left and would meet the Status page's first heading at
        // 22, so that page shows just the icon.
        if (GetPage() == Page::Status) return;
        GraphicsUtil::DrawNumImage(g, R::Com::Num18(), {.header = "c", .value = item_.GetStock()}, window.Area.X + 18,
                                   window.Header.Y + 2, anchor::LEFT);
    }

    void DrawOwnHeadings(Graphics& g, const WindowInfo& window) const override {
        Pen(g, Ink::HEADING).Center("効果", window.Area.Right() - 60, window.Header.Y + 1, 40);
        Pen(g, Ink::HEADING).Right("回数", window.Area.Right(), window.Header.Y + 1, 36);
    }

    void DrawOwnColumns(Graphics& g, const Rect& inside, const Character& resident, int32_t y) const override {
        DrawItemEffect(g, resident, item_, inside.Right() - 60, y);
        // No uses leave the column blank, while the footer's line writes the zero out.
        if (const int32_t uses = resident.GetItemUseNum(item_)) Pen(g).Right(LT("<0>回", uses), inside.Right(), y, 36);
    }

    void DrawEffectLine(Graphics& g, const WindowInfo& window, const Character& resident) const {
        const int32_t y = window.Footer.Y + 1;
        Pen(g, Ink::HEADING).Left("効果", window.Area.X, y, 34);
        // DrawItemEffect is given no colour, so the one for its drawing is set on g beforehand,
        // after the heading's pen has been used.
        g.SetColor(Ink::BODY);
        DrawItemEffect(g, resident, item_, window.Area.X + 52, y);
        Pen(g, Ink::HEADING).Left("使用回数", window.Center(), y, 54);
        Pen(g, Ink::BODY).Right(LT("<0>回", resident.GetItemUseNum(item_)), window.Area.Right(), y, 34);
    }

    static void DrawStatusLine(Graphics& g, const WindowInfo& window, const Character& resident) {
        for (int32_t status = 0; status < Character::STATUS_END; ++status) {
            // Splits the width of the window, less 4 at either side, into one place per status.
            // The name starts at the left of its place and the figure ends at the right.
            const auto place =
                VfUtil::GetDivisionArea(window.Box.Left + 4, window.Box.Right - 4, 8, status, Character::STATUS_END);
            Pen(g, Ink::HEADING).Left(At(Character::STATUSNAMES, status), place.Left, window.Footer.Y + 1, 22);
            DrawNumber(g, R::Com::Num17(), resident.GetStatus(status), place.Right, window.Footer.Y + 1, anchor::RIGHT);
        }
    }

    // A reference, because SubStock has to reduce the stock of the real item, which must outlive
    // the screen.
    ItemData& item_;
};

}  // namespace

screens::ScreenPtr screens::MakeUseItemCharaSelect(ItemData& item) {
    return std::make_shared<UseItemCharaSelect>(item);
}

}  // namespace game
