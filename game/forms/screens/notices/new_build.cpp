// A kind of building can be built from now on.
#include "framework/ui/graphics_util.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

using framework::GraphicsUtil;
using library::Rect;

namespace {

// Announces the model at once but unlocks it when the page is read. The model is kept by reference
// and changed in place.
class NewBuild final : public Notice {
public:
    NewBuild(ChipModel& model, int32_t count)
        : Notice(TYPE_NEW_BUILD, EventKind::Special, "新しい施設",
                 LT("<co=3c64c8><0></co>が<br>建築可能になりました!!", model.name_)),
          model_(model),
          count_(count) {}

private:
    void OnRead() override {
        // A model that has already left the unfound state is not set back to it.
        if (model_.state_ == ChipModel::STATE_UNFINDED) model_.ChangeState(ChipModel::STATE_FINDED);
        // A unique building comes with one piece in stock, whatever count_ says.
        if (model_.Check(ChipModel::FLAG_UNIQUE)) model_.PushNewStock();
        if (model_.id_ == ChipModel::ID_YASHIKI) apdat_->TryExecEvent(EventData::ID_GET_YASHIKI);
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect inside = DrawShowcase(g);
        AppDraw::DrawModelInBox(g, model_, inside);
        // A single building needs no number; from two up the count stands in the lower right
        // corner.
        if (count_ < 2) return;
        GraphicsUtil::DrawNumImage(g, R::Com::Num20(), {.header = "a ", .value = count_}, inside.Right(),
                                   inside.Bottom(), anchor::BOTTOM_RIGHT);
    }

    ChipModel& model_;
    // Used for the drawing only: it adds nothing to the stock.
    const int32_t count_;
};

}  // namespace

void screens::ShowNewBuild(ChipModel& model, int32_t count) { Notice::Show<NewBuild>(model, count); }

}  // namespace game
