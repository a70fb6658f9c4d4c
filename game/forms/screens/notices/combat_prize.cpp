// The reward for a won combat training.
#include <algorithm>
#include <utility>

#include "game/data/item_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

using library::Deref;
using library::Rect;

namespace {

// Shows the prizes as rows in the page box and hands them over only when the page is read, so
// opening the notice changes no stock or money.
class CombatPrize final : public Notice {
public:
    explicit CombatPrize(std::vector<Goods> prizes)
        : Notice(TYPE_COMBAT_PRIZE, EventKind::Happy, "演習成功"), prizes_(std::move(prizes)) {
        // The box grows by a row for each prize past the second: five prizes give 18 * 3 = 54
        // pixels, and two or fewer give none.
        page_box_->TextExpand = PITCH * std::max(Count(prizes_) - 2, 0);
    }

private:
    static constexpr int32_t PITCH = 18;

    void OnRead() override {
        for (const Goods& prize : prizes_) Give(Deref(prize.item), prize.count);
        Pop();
    }

    // Money goes onto the balance and is booked as combat income; anything else goes into stock.
    void Give(ItemData& item, int32_t count) {
        if (item.id_ == ItemData::ID_MONEY) {
            apdat_->AddMoney(count, AppData::REPORT_COMBAT);
            return;
        }
        item.AddStock(count);
        // The flag is cleared as the counter goes up, so a raised flag counts one ticket prize,
        // however many pieces it holds.
        if (item.id_ == ItemData::ID_LAND_TICKET && S::RecoveryLandTicketFlag == 1) {
            S::RecoveryLandTicketFlag = 0;
            ++S::RecoveryLandTicketNum;
        }
    }

    void DrawPicture(Graphics& g) override {
        const Rect area = page_box_->TextArea;
        // Starts half the rows above the middle. Three prizes begin 33 pixels above it, follow at
        // -15 and +3, and leave y at +21 for the heading.
        int32_t y = area.Center().Y - PITCH * Count(prizes_) / 2 - 6;
        for (const Goods& prize : prizes_) {
            DrawPrize(g, Deref(prize.item), prize.count, area.Center().X, y, area.Width);
            y += PITCH;
        }
        Pen(g, Ink::HEADING).Center("演習報酬を獲得しました!!", area.Center().X, y, area.Width - 20);
    }

    const std::vector<Goods> prizes_;
};

}  // namespace

void screens::ShowCombatPrize(std::vector<Goods> prizes) { Notice::Show<CombatPrize>(std::move(prizes)); }

}  // namespace game
