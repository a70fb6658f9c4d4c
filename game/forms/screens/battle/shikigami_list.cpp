// The player's shikigami, and the shadow of the one that the town hall's next level brings.
#include <algorithm>
#include <tuple>

#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/monster_data.h"
#include "game/forms/screens/battle/shikigami.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/fukidashi.h"
#include "game/shared/g_util.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"

namespace game {

using library::At;
using library::Rect;

namespace {

// Lists the shikigami that the player owns, with at most one more shown as a black shape under a
// hidden name. OnInit() builds the list once; the extra entry comes last and is there if the town
// hall's next level brings a card. Choosing an owned one leads to its info screen, while the extra
// one leads to the town hall upgrade. IsOwned() tells the two kinds apart wherever they are
// handled or drawn.
class ShikigamiList final : public Screen {
public:
    ShikigamiList() : Screen(TYPE_SHIKIGAMI_LIST) {}

private:
    static constexpr int32_t SHOW_SHIKIGAMI_H = 4;
    // PAGES is the number of pages, so it must stay last.
    enum : int32_t { PAGE_LEVEL, PAGE_STATUS, PAGES };

    static bool IsOwned(const MonsterData* shikigami) { return shikigami->state_ == MonsterData::STATE_OPEN; }

    void OnInit() override {
        apdat_->TouchGuide()->Remove(TouchGuide::ID_SHIKIGAMI_UP);
        const auto& all = MonsterData::GetList(MonsterData::Types::Shikigami);
        std::ranges::copy_if(all, std::back_inserter(shikigami_), IsOwned);
        const std::vector<MonsterData*> callable = MonsterData::SelectCallable();
        if (callable.empty() || !DoesNextHallBringOne()) return;
        // The smallest tuple wins. A STATE_FINDED shikigami comes before the others whatever its
        // rank, and the lowest id decides among several; the rest go by rank and then id. So a
        // found one with rank 5 and id 9, (false, 0, 9), beats an unknown one with rank 1 and id
        // 2, (true, 1, 2).
        shikigami_.push_back(*std::ranges::min_element(callable, {}, [](const MonsterData* shikigami) {
            const bool is_known = shikigami->state_ == MonsterData::STATE_FINDED;
            return std::tuple(!is_known, is_known ? 0 : shikigami->rank_, shikigami->id_);
        }));
    }

    bool DoesNextHallBringOne() const {
        const Building* const hall = apdat_->GetTownHall();
        // Without a hall, or while it is at work, there is no next level to promise.
        if (!hall || hall->IsWorking()) return false;
        const int32_t level = apdat_->town_->GetTownHallLevel();
        return std::ranges::any_of(ItemProductData::data(), [&](const ItemProductData* product) {
            const bool is_card = product->relativeItem_ && product->relativeItem_->id_ == ItemData::ID_SHIKIFUDA;
            const bool is_given =
                product->state_ == ItemProductData::STATE_UNFINDED && product->Check(ItemProductData::FLAG_GET);
            // `products_` is indexed from 0, so index `level` is the entry after the current
            // level's: at level 3 it reads the fourth. The length is tested before At(), as a list
            // may end earlier, and a 0 entry counts as nothing.
            return is_card && level < Count(product->products_) && At(product->products_, level) != 0 &&
                   (is_given || apdat_->Check(SaveData::FLAG_ITEM_PRODUCT));
        });
    }

    void OnUpdate() override {
        // Scrolling and paging come before the choice is read, so that Chosen() works on the
        // current position.
        ScrollControl(Count(shikigami_), SHOW_SHIKIGAMI_H);
        TurnPage(PAGES);
        MonsterData* const chosen = Chosen(shikigami_);
        if (!chosen) return;
        if (IsOwned(chosen)) return LeadTo(screens::MakeShikigamiInfo(*chosen));
        // The rest is for the entry not yet owned. A busy hall can't be upgraded, so the player
        // gets the event instead of the upgrade screen.
        if (IsHallBusy()) return apdat_->ExecEvent(EventData::ID_TOWNHALL_WORKING);
        ReplaceWith(screens::MakeTownHallUpgrade());
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "式神一覧", {.height = WindowSize::WINDOW20_HEIGHT, .pages = PAGES});
        const Rect inside = window.Area;
        DrawHeadings(g, inside, window.Header.Y + 1);
        // One box to a visible row: 6 entries scrolled by 3 leave 3 boxes. They are drawn before
        // the list so that the rows lie on top, and their step of 27 must match the list's pitch.
        for (int32_t k = 0; k < std::min(SHOW_SHIKIGAMI_H, Count(shikigami_) - scrollValue_); ++k) {
            R::Com::RoundBox().DrawRectLayer(g, inside.X - 4, window.Box.Top + 9 + 27 * k, inside.Width + 8, 24, 0, 0);
        }
        DrawList(g, window, {.count = Count(shikigami_), .rows = SHOW_SHIKIGAMI_H, .top = 16, .pitch = 27},
                 [&](int32_t row, int32_t y) { DrawRow(g, inside, *At(shikigami_, row), y); });

        const MonsterData* const selected = Selected(shikigami_);
        if (!selected) return;
        DrawHint(g, window, IsOwned(selected) ? "強化する式神を選びましょう" : "政務殿アップグレードで式神を獲得");
    }

    // The next level needs a higher one.
    static void DrawNeededHall(Graphics& g, const MonsterData& shikigami, int32_t x, int32_t y) {
        constexpr int32_t ABOVE_HEAD = 34;
        // Both scopes end with the method, so the smaller scale and the moved origin don't reach
        // the rows drawn later.
        const ScaleScope small(g, 0.67F);
        const LocalScope local(g, x, y);
        Fukidashi::Show(g, {x, y, ABOVE_HEAD}, LT("政務殿Lv.<0>が必要", shikigami.GetLevelupTownHall()),
                        library::Balloon::Red, Fukidashi::Styles::Normal);
    }

    static int32_t GetColumn(const Rect& inside, int32_t status) {
        // Columns are counted back from the right edge. With three names they end 66, 34 and 2
        // pixels from it.
        return inside.Right() - 2 - 32 * (Count(MonsterData::STATUSNAMES) - 1 - status);
    }

    void DrawHeadings(Graphics& g, const Rect& inside, int32_t y) const {
        const FontScope font(g, SMALL_FONT);
        const Pen label(g, Ink::HEADING);
        // Counts with IsOwned, so the extra entry isn't in the total.
        label.Left(LT("全 <0>種", std::ranges::count_if(shikigami_, IsOwned)), inside.X, y, 70);
        if (page_ == PAGE_LEVEL) label.Right("消費ﾎﾟｲﾝﾄ", inside.Right(), y, 90);
        // The page is tested in the loop's condition, so the other page draws no headings.
        // GetColumn() counts by STATUSNAMES, so both lists need the same length to line up.
        for (int32_t status = 0; page_ == PAGE_STATUS && status < Count(MonsterData::STATUSNAMES2); ++status) {
            label.Right(At(MonsterData::STATUSNAMES2, status), GetColumn(inside, status), y, 30);
        }
    }

    void DrawRow(Graphics& g, const Rect& inside, const MonsterData& shikigami, int32_t y) const {
        {
            // Keeps a large picture inside its own row; the block ends the clip and the scale
            // before the texts are drawn.
            const ClipScope clip(g, inside.X - 2, y - 10, 28, 26);
            const ScaleScope fitted(g, AppDraw::GetFitScale(shikigami));
            IsOwned(&shikigami) ? AppDraw::DrawMonster(g, inside.X + 11, y + 16, R::Monster::STAND_R, 0, &shikigami)
                                : DrawMonsterBlack(g, inside.X + 11, y + 16, R::Monster::STAND_R, 0, shikigami);
        }
        Pen(g).Left(IsOwned(&shikigami) ? shikigami.name_ : "？？？", inside.X + 29, y, 61);
        if (!IsOwned(&shikigami)) {
            Pen(g, Ink::HEADING)
                .Right(LT("政務殿Lv.<0>で開放", apdat_->town_->GetTownHallLevel() + 1), inside.Right() - 2, y, 110);
        } else if (page_ == PAGE_STATUS) {
            for (int32_t status = 0; status < Count(MonsterData::STATUSNAMES); ++status) {
                DrawNumber(g, R::Com::Num17(), shikigami.GetStatus(MonsterData::Status{status}),
                           GetColumn(inside, status), y, anchor::RIGHT);
            }
        } else {
            DrawLevel(g, shikigami.level_, inside.Right() - 84, y);
            if (shikigami.update_) {
                AppDraw::DrawGauge(g, inside.Right() - 43, y, 40, GetTrainingPercent(shikigami), 1);
            } else if (const int32_t cost = shikigami.GetLevelupCost(); cost != -1) {
                // A cost of -1 means that there is no price to show, and the place stays empty.
                GUtil::DrawNumPointCost(g, cost, inside.Right() - 2, y, anchor::RIGHT, true);
            }
        }
        // The balloon is for the selected row, and not during training, when the gauge is what
        // matters.
        if (&shikigami == Selected(shikigami_) && IsOwned(&shikigami) && !shikigami.update_ &&
            NeedsHigherHall(shikigami))
            DrawNeededHall(g, shikigami, inside.X + 11, y + 15);
    }

    std::vector<MonsterData*> shikigami_;
};

}  // namespace

screens::ScreenPtr screens::MakeShikigamiList() { return std::make_shared<ShikigamiList>(); }

}  // namespace game
