// The windows of the coin shop.
#include <algorithm>

#include "framework/core/screens/vf_billing_form_engine.h"
#include "framework/service/billing/vf_billing.h"
#include "framework/ui/r.h"
#include "framework/ui/widgets/scroll_component.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/core/vf_util.h"
#include "library/app/touch/touch_event.h"
#include "library/app/touch/touch_option.h"
#include "library/graphics/graphics.h"
#include "library/io/string_util.h"
#include "library/io/system/time_util.h"
#include "library/language/language.h"
#include "library/types/geometry/dir.h"

namespace framework {

using library::Graphics;
using library::Language;
using library::Rect;
using library::StringUtil;
using library::TimeUtil;
using library::TouchOption;

namespace {

constexpr uint32_t INK = 0xFF1E1E1E, BLUE = 0xFF3C64C8, GREY = 0xFF808080, RED = 0xFFFF0000, OLIVE = 0xFF3C3C00;
// The x at which centred lines stand, whatever the window's own area is.
constexpr int32_t MIDDLE = 120;
// ROWS limits what is drawn at once, not how long the history may be; the scroll bar gets the same
// number.
constexpr int32_t ROWS = 6, ROW_STEP = 18;  // of the history
constexpr int32_t FONT_SIZE = 10;

void Write(Graphics& g, std::string_view text, int32_t x, int32_t y, uint32_t argb,
           int32_t anchor = Graphics::ANCHOR_DEFAULT) {
    g.DrawString(text, static_cast<float>(x), static_cast<float>(y), anchor, argb);
}

// DrawText takes no colour of its own, so it is set on the Graphics before, and stays set there
// afterwards.
void WriteWithin(Graphics& g, std::string_view text, int32_t x, int32_t y, int32_t width, uint32_t argb,
                 int32_t anchor = Graphics::ANCHOR_LEFT) {
    g.SetColor(argb);
    g.DrawText(text, static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), anchor);
}

// The height is fixed at 14, the same as the touch area of a history row, so the bar covers just
// what can be touched there.
void DrawBar(Graphics& g, int32_t x, int32_t y, int32_t width) {
    g.FillRect(static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), 14, Window::SelectBackColor());
}

// Compares calendar days and not a span of 24 hours: an entry of 23:50 that is looked at ten
// minutes after midnight already shows its month and day instead of the time.
std::string GetTimeText(int64_t time) {
    const library::Calendar then = TimeUtil::GetCalendar(time), now = TimeUtil::GetCalendar(TimeUtil::GetTimeMillis());
    const bool is_today = then.Year() == now.Year() && then.Month() == now.Month() && then.Day() == now.Day();
    const auto two = [](int32_t number) { return StringUtil::FormatString(number, 2); };
    return is_today ? two(then.Hour()) + ":" + two(then.Minute()) : two(then.Month()) + "/" + two(then.Day());
}

// Month and day are filled up with zeros to two digits, so 5 March 2024 gives 2024/03/05 and the
// dates line up in the column.
std::string GetDateText(int64_t time) {
    const library::Calendar date = TimeUtil::GetCalendar(time);
    return std::to_string(date.Year()) + "/" + StringUtil::FormatString(date.Month(), 2, U'0') + "/" +
           StringUtil::FormatString(date.Day(), 2, U'0');
}

}  // namespace

// Here select_ holds the id of an item, not a row as in the history, so the selection stays with
// its item when others appear or vanish.
void VfBillingFormEngine::DrawList(Graphics& g) {
    const Rect area =
        Window::Draw2(g, "課金アイテム", {.header = WindowShape::NARROW, .footer = WindowShape::NARROW}).Area;
    g.PushFont(FONT_SIZE);
    int32_t y = area.Y;
    for (const std::shared_ptr<BillingItem>& item : VfBilling::GetInstance().GetItemListAll()) {
        // Skipped before y moves on, so an item that is not for sale leaves no gap.
        if (item->Check(BillingItem::FLAG_NOTSALE)) continue;
        const bool is_selected = item->id_ == select_;
        const uint32_t color = is_selected ? Window::SelectTextColor() : INK;
        if (is_selected) DrawBar(g, area.X - 1, y - 1, area.Width + 2);
        const Product product = GetProduct(item.get());
        Write(g, product.ProductId, area.X, y + 1, color);
        Write(g, product.Price, area.Right(), y + 1, color, Graphics::ANCHOR_RIGHT);
        // Type and id share one int: the id must stay clear of the bits of VALUE_SELECT. That is
        // the type for which SetTouchValue stores the value in select_. The area is 12 high at a
        // step of 16, so neighbours never overlap.
        VfGameView::AddTouch(g, VfGameView::ID_LIST, area.X - 1, y - 1, area.Width + 2, 12,
                             VfGameView::VALUE_SELECT | item->id_, TouchOption::Create(TouchOption::FLAG_MARKER));
        y += 16;
    }
    g.PopFont();
}

// Page 0 lists the bought coin sets, page 1 the changes of the balance. Both share the frame, the
// scrolling and the touch areas; only the header, the row and the footer differ.
void VfBillingFormEngine::DrawHelp(Graphics& g) {
    const bool is_history = page_ == 0;
    const WindowInfo window = Window::Draw2(g, is_history ? "購入履歴" : "増減状況",
                                            {.taller = -12, .page = page_, .pages = 2, .offset = {0, -13}});
    const Rect area = window.Area, box = window.Box;
    if (is_history) {
        Write(g, "合計", area.X, window.Header.Y, BLUE);
        Write(g, std::to_string(buyedCoins_), area.X + 30, window.Header.Y, INK);
        Write(g, "購入日", area.Right(), window.Header.Y, BLUE, Graphics::ANCHOR_RIGHT);
    } else {
        Write(g, "直近の取得・使用履歴", MIDDLE, window.Header.Y, BLUE, Graphics::ANCHOR_CENTER);
    }
    // The count must come from the same list that the row methods index, since they take the row
    // without checking it.
    const std::size_t count = is_history ? buyedCoinItems_.size() : VfCoin::GetInstance().GetLog().size();
    const auto rows = static_cast<int32_t>(count);
    const int32_t first = window.DrawScrollBar(0, rows, ROWS).Value();

    g.PushFont(FONT_SIZE);
    // Ends at the last row or after ROWS of them, whichever comes first: with 20 rows and first =
    // 5 it draws 5 to 10, with 8 rows and first = 4 only 4 to 7.
    for (int32_t row = first; row < std::min(rows, first + ROWS); ++row) {
        // Counted from the first visible row, so the picture starts at the top wherever the list
        // is scrolled to. With first = 5, row 7 has its middle at box.Y + 12 + 36 and its top 5
        // above that.
        const int32_t middle = box.Y + 12 + (row - first) * ROW_STEP, top = middle - 5;
        if (row == select_) DrawBar(g, area.X - 1, top, area.Width + 2);
        // The value is the row in the whole list, not on the screen, so select_ stays right after
        // scrolling.
        VfGameView::AddTouch(g, VfGameView::ID_SLIST, area.X - 1, top, area.Width + 2, 14,
                             VfGameView::VALUE_SELECT | row);
        is_history ? DrawBuyedSet(g, window, row, middle) : DrawChange(g, window, row, middle);
        if (row == select_) R::Component::DrawFinger(g, area.X - 3, middle, library::Dir::RIGHT);
    }
    g.PopFont();
    is_history ? DrawBuyedFooter(g, window) : DrawCoinFooter(g, window);
    DrawButtons(g, window);
}

// Expects a row within buyedCoinItems_ and y as the middle of the line.
void VfBillingFormEngine::DrawBuyedSet(Graphics& g, const WindowInfo& window, int32_t row, int32_t y) {
    const CoinSet& set = buyedCoinItems_[static_cast<std::size_t>(row)];
    // May be null for a set whose item the shop does not know; then the name is left out, while
    // the date is still drawn.
    const std::shared_ptr<BillingItem> item = VfBilling::GetInstance().GetItem(set.ItemId);
    const bool is_over = set.Expiration || set.Num <= 0;
    // Grey goes before the colour of the selection, so a set that is used up or expired stays
    // recognisable even under the bar.
    const uint32_t color = is_over ? GREY : row == select_ ? Window::SelectTextColor() : INK;
    const int32_t left = window.Area.X;
    DrawIcon(g, {left, y - 5, 14, 14}, item.get());
    if (item) WriteWithin(g, VfBilling::GetItemName(*item), left + 20, y - 3, 105, color);
    Write(g, GetDateText(set.PurchaseTime), window.Box.Right - 10, y - 3, color, Graphics::ANCHOR_RIGHT);
}

void VfBillingFormEngine::DrawChange(Graphics& g, const WindowInfo& window, int32_t row, int32_t y) {
    const std::vector<CoinLogRecord>& log = VfCoin::GetInstance().GetLog();
    // Counts from the end of the log: with 10 records, row 0 shows record 9 and row 9 record 0.
    // The row must be below the size, or the unsigned subtraction wraps around.
    const CoinLogRecord& change = log[log.size() - 1 - static_cast<std::size_t>(row)];
    // Red marks a loss, such as 50 before and 20 after, and goes before the colour of the
    // selection. An equal or higher balance takes the usual colours.
    const uint32_t color = change.Before > change.After ? RED : row == select_ ? Window::SelectTextColor() : INK;
    const int32_t left = window.Area.X, right = window.Box.Right;
    Write(g, GetTimeText(change.Time), left, y - 3, color);
    WriteWithin(g, change.Name(), left + 40, y - 3, 65, color);
    DrawMedal(g, {right - 84, y - 5, 14, 14});
    // The tab parts the two values that fill <0> and <1>, so 50 and 20 appear as 50⇒20.
    const std::string numbers = std::to_string(change.Before) + "\t" + std::to_string(change.After);
    WriteWithin(g, Language::LT("<0>⇒<1>", numbers), right - 66, y - 3, 57, color);
}

void VfBillingFormEngine::DrawBuyedFooter(Graphics& g, const WindowInfo& window) const {
    const int32_t y = window.Footer.Y;
    // Must come first: without any set, select_ points at nothing that could be described.
    if (buyedCoinItems_.empty()) { return Write(g, "購入履歴はありません", MIDDLE, y, BLUE, Graphics::ANCHOR_CENTER); }
    const CoinSet& set = library::At(buyedCoinItems_, select_);
    // Expiry is asked first, so an expired set says so even if it still had coins or had none
    // left.
    const std::string state = set.Expiration ? "期限切れ"
                              : set.Num <= 0 ? "使用済み"
                                             : Language::LT("残り <0>", int64_t{set.Num});
    Write(g, state, window.Area.X, y, INK);
    // The days are shown only while both days and coins remain: 30 coins and 12 days give both
    // texts, 0 coins only the state on the left.
    if (set.RemainDays <= 0 || set.Num <= 0) return;
    Write(g, Language::LT("有効期間 <0>日", set.RemainDays), window.Area.Right(), y, INK, Graphics::ANCHOR_RIGHT);
}

// Shows the present balance, paid coins on the left and free ones on the right, whichever row is
// selected.
void VfBillingFormEngine::DrawCoinFooter(Graphics& g, const WindowInfo& window) {
    const VfCoin& coins = VfCoin::GetInstance();
    const int32_t y = window.Footer.Y;
    Write(g, "有償", window.Area.X + 5, y, BLUE);
    Write(g, std::to_string(coins.GetPayCoin()), 105, y, INK, Graphics::ANCHOR_RIGHT);
    Write(g, "無償", 135, y, BLUE);
    Write(g, std::to_string(coins.GetFreeCoin()), window.Area.Right() - 5, y, INK, Graphics::ANCHOR_RIGHT);
}

void VfBillingFormEngine::DrawButtons(Graphics& g, const WindowInfo& window) {
    library::Seb& body = R::Component::BillingCommand();
    const library::Sprite last = body.GetSprite(0, 2), next = body.GetSprite(0, 3);
    // The free space between the two sprites as they were laid out: with the left one at 0 and 16
    // wide and the next at 20, it is 4. The division below keeps that distance at any window
    // width.
    const int32_t gap = next.X - last.X - last.W;
    g.PushFont(FONT_SIZE);
    for (int32_t i = 0; i < 2; ++i) {
        const auto area = VfUtil::GetDivisionArea(window.Left + 2, window.Right - 2, gap, i, 2);
        // The second button's layers start three further on, hence i * 3: 0 for the left button
        // and 3 for the right.
        body.DrawHorizontalLayer(g, static_cast<float>(area.Left), static_cast<float>(window.Bottom + 2), area.Width(),
                                 0, i * 3);
        WriteWithin(g, i == 0 ? "利用規約を読む" : "届かない場合はコチラ", area.Left + 5, window.Bottom + 9,
                    area.Width() - 10, OLIVE, Graphics::ANCHOR_CENTER);
        // The work is done by the handler and not through select_ or page_. It holds the window
        // weakly, so a touch area that outlives the window neither keeps it alive nor calls into
        // it.
        VfGameView::AddTouch(g, VfGameView::ID_DLGCMD, area.Left + 3, window.Bottom + 5, area.Width() - 6, 18,
                             VfGameView::VALUE_DUMMY | i,
                             TouchOption::Create()->OnTouchEvent([self = weak_from_this(), i](const auto& event) {
                                 const auto shop = std::static_pointer_cast<VfBillingFormEngine>(self.lock());
                                 // Only lifting the finger counts; otherwise one tap could open
                                 // the page more than once.
                                 if (!shop || event.type != library::TouchEvent::TYPE_UP) return;
                                 i == 0 ? shop->JumpContract() : shop->JumpUnreached();
                             }));
    }
    g.PopFont();
}

}  // namespace framework
