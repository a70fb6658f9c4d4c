// Somebody gives the player something, or the player has found or bought it.
#include "game/data/character.h"
#include "game/forms/screens/notices/goods_notice.h"
#include "game/forms/screens/notices/notice.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

namespace {

class Gift final : public GoodsNotice {
public:
    Gift(const Goods& goods, Character* giver, Receipt receipt) : GoodsNotice(TYPE_GIFT, goods, giver, receipt) {}

private:
    void OnRead() override {
        GiveGoods(AppData::REPORT_ETC);
        Pop();
    }
};

}  // namespace

void screens::ShowGift(const Goods& goods, Character* giver, Receipt receipt) {
    if (goods.item || goods.model) Notice::Show<Gift>(goods, giver, receipt);
}

}  // namespace game
