// The client of a request hands over its reward, and then the request is complete.
#include <utility>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/quest_data.h"
#include "game/forms/screens/notices/goods_notice.h"
#include "game/forms/screens/notices/notice.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

namespace {

class QuestAchieve final : public GoodsNotice {
public:
    QuestAchieve(QuestData& quest, Character* client, const Goods& reward)
        : GoodsNotice(TYPE_QUEST_ACHIEVE, reward, reward.model ? nullptr : client, Receipt::Given), quest_(quest) {}

private:
    void OnInit() override {
        ChipModel* const model = goods_.model;
        if (!model || !model->Check(ChipModel::FLAG_UNIQUE)) return;
        page_box_->SetText(LT("<co=3c64c8><0></co>を<br>手に入れました!!", model->name_));
        if (!model->sales_) model->SetSaleNum(0, true);  // the shop deals in it from now on
    }

    // What the reward itself has to say comes first: the rest waits until this is on top again.
    void OnRead() override {
        if (!std::exchange(is_given_, true)) return GiveGoods(AppData::REPORT_QUEST);
        quest_.RunCompleteScript();
        quest_.ChangeState(QuestData::STATE_COMPLETED);
        if (S::ChallengeQuest == quest_.id_) S::ChallengeQuest = -1;
        Pop();
    }

    QuestData& quest_;
    bool is_given_ = false;
};

}  // namespace

void screens::ShowQuestAchieve(QuestData& quest, Character* client, const Goods& reward) {
    Notice::Show<QuestAchieve>(quest, client, reward);
}

}  // namespace game
