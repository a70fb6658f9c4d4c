// The base of the notices that hand over items, money or buildings.
#pragma once

#include "game/forms/screens/notices/notice.h"

namespace game {

class GoodsNotice : public Notice {
protected:
    GoodsNotice(ScreenType type, const Goods& goods, Character* giver, Receipt receipt);

    void GiveGoods(int32_t report);  // money is booked under that kind
    void DrawPicture(Graphics& g) override;

    const Goods goods_;

private:
    std::string Describe() const;
    void DrawItem(Graphics& g, int32_t x, int32_t floor) const;

    const Character* const giver_;  // null: nobody
    const Receipt receipt_;
};

}  // namespace game
