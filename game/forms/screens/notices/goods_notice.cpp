/*
 * Words, draws and hands over goods that are either an item or a building model, for notices
 * derived from this base. The constructor builds the page text from the goods, the giver and the
 * way they were received; the derived notice decides when to call GiveGoods(). An item can itself
 * stand for a model, in which case the model is what gets drawn and stocked. The goods must name
 * an item or a model, since the code falls back on the item wherever there is no model.
 */
#include "game/forms/screens/notices/goods_notice.h"

#include <utility>

#include "framework/ui/graphics_util.h"
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/scripts/custom_formula.h"
#include "library/app/application.h"
#include "library/types/scope_exit.h"

namespace game {

using framework::GraphicsUtil;
using library::Deref;
using library::IApplication;
using library::Rect;
using library::ScopeExit;

// The text is set in the body because Describe() reads goods_, giver_ and receipt_, which don't
// exist yet while the base is being built.
GoodsNotice::GoodsNotice(ScreenType type, const Goods& goods, Character* giver, Receipt receipt)
    : Notice(type, EventKind::Special, "イベント"), goods_(goods), giver_(giver), receipt_(receipt) {
    page_box_->SetText(Describe());
}

std::string GoodsNotice::Describe() const {
    const std::string& name = goods_.item ? goods_.item->name_ : Deref(goods_.model).name_;
    // A model that is not unique is announced as newly buildable, without count or giver. A unique
    // one is worded like an item.
    if (goods_.model && !goods_.model->Check(ChipModel::FLAG_UNIQUE)) {
        return LT("<co=3c64c8><0></co>が<br>建築出来るようになりました!!", name);
    }
    const std::string count = goods_.item ? goods_.item->GetNumText(goods_.count) : LT("<0>個", Comma(goods_.count));
    // For money, or goods without a name, the amount stands alone. Otherwise the name comes first,
    // and the count follows from two pieces up.
    const bool is_amount = name.empty() || (goods_.item && goods_.item->id_ == ItemData::ID_MONEY);
    const std::string what = is_amount          ? "<co=3c64c8>" + count + "</co>"
                             : goods_.count > 1 ? LT("<co=3c64c8><0></co>を<co=3c64c8><1></co>", Words(name, count))
                                                : LT("<co=3c64c8><0></co>を", name);
    if (receipt_ == Receipt::Found) return LT("<0>\n手に入れました!!", what);
    if (receipt_ == Receipt::Bought) return LT("<0>\n購入しました!!", what);
    // A gift from the advisor is worded as if nobody in particular gave it, though the advisor is
    // still drawn.
    if (!giver_ || giver_->id_ == Character::ID_ADVISOR) return LT("<0>\n貰いました!!", what);
    return LT("<0>さんから\n<1>\n貰いました!!", Words(giver_->name_, what));
}

void GoodsNotice::GiveGoods(int32_t report) {
    // This notice has said it all: the item's script is to raise none of its own.
    const ScopeExit restore([before = std::exchange(CustomFormula::popup, false)] { CustomFormula::popup = before; });
    ChipModel* model = goods_.model;
    // Research items skip both their script and their model, so they go into stock as plain items.
    if (goods_.item && goods_.item->category_ != CategoryData::ID_RESEARCH) {
        apdat_->ExecuteScript(goods_.item->execsScript_);
        model = goods_.item->GetModel();
    }
    if (model) {
        // A building's stock grows by one per call, so a count of 3 takes three calls.
        for (int32_t i = 0; i < goods_.count; ++i) model->PushNewStock();
        // Only a model still unfound changes state; one already further on keeps its state.
        if (model->state_ == ChipModel::STATE_UNFINDED) model->ChangeState(ChipModel::STATE_FINDED);
    } else if (goods_.item->id_ == ItemData::ID_MONEY) {
        apdat_->AddMoney(goods_.count, report);
    } else {
        goods_.item->AddStock(goods_.count);
    }
}

void GoodsNotice::DrawPicture(Graphics& g) {
    const Rect inside = DrawShowcase(g);
    const ChipModel* const model = goods_.model ? goods_.model : goods_.item->GetModel();
    const int32_t floor = inside.Bottom() - 6;
    // A building fills the box, and its giver stands beside that.
    const int32_t x = inside.Center().X - (giver_ && !model ? 12 : 0);
    model ? AppDraw::DrawModelInBox(g, *model, inside) : DrawItem(g, x, floor);

    // Money never gets a number here, as its amount is already in the text.
    if (goods_.count > 1 && (model || goods_.item->id_ != ItemData::ID_MONEY)) {
        GraphicsUtil::DrawNumImage(g, R::Com::Num18(), {.header = "c", .value = goods_.count}, x,
                                   model ? inside.Bottom() : floor - 18, anchor::BOTTOM);
    }
    if (!giver_) return;
    const int32_t giver_x = model ? inside.Right() + 8 : inside.Center().X + 12;
    DrawPerson(g, *giver_, Pose::Standing, giver_x, floor);
    Fukidashi::Show(g, {giver_x, floor, 30}, "どうぞ", library::Balloon::Black, Fukidashi::Styles::Normal);
}

// Money that was found shows an animated sprite, and money received otherwise a bag. The caller
// must have ruled out a model first, because goods_.item is used unchecked.
void GoodsNotice::DrawItem(Graphics& g, int32_t x, int32_t floor) const {
    if (goods_.item->id_ != ItemData::ID_MONEY) {
        AppDraw::DrawIcon(g, x - 8, floor - 16, *goods_.item);
    } else if (receipt_ == Receipt::Found) {
        DrawSprite(g, R::Battle::Takara(), x, floor - 6, IApplication::TotalFrames() / 2);
    } else {
        DrawSprite(g, R::Com::GoldBag(), x, floor);
    }
}

}  // namespace game
