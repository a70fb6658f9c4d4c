// Research, and the renovation of buildings that have the experience for it. Both share a few places.
#include "game/forms/screens/items/laboratory.h"

#include <algorithm>
#include <vector>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/items/item_screen.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Lists research items and building renovations together and starts whichever is chosen.
// FindLaboratoryWork makes entries that each hold either an item or a building, and OnUpdate,
// OnDraw and the soft label branch on which pointer is set. Both kinds of work are held back by
// the same IsResearchFull test. The entries point at live objects, so a row turns from a cost into
// a progress gauge without the list being built again. OnDraw also notes which rows were shown,
// and OnFinish relies on that.
struct LaboratoryWork {
    ItemData* item = nullptr;  // one of the two
    Building* building = nullptr;
    // Set by OnDraw and read by OnFinish, to tell which new marks the player has had a chance to
    // see.
    bool wasShown = false;
};

std::vector<LaboratoryWork> FindLaboratoryWork() {
    std::vector<LaboratoryWork> work;
    for (ItemData* const item : ItemData::researchItems_) {
        // Items already being researched stay in the list so that their progress can be followed.
        if (item->state_ == ItemData::STATE_FINDED || item->state_ == ItemData::STATE_RESEARCH)
            work.push_back({.item = item});
    }
    for (Building* const building : AppData::GetInstance().Map().AllBuildings()) {
        // The town hall is left out even when it could be upgraded; TownHallUpgrade handles it
        // under terms of its own. Buildings already upgrading are kept for their gauge.
        if (building->Model()->id_ != ChipModel::ID_TOWN_HALL && (building->IsUpgrading() || building->CanUpgrade())) {
            work.push_back({.building = building});
        }
    }
    return work;
}

class Laboratory final : public ItemScreen {
public:
    Laboratory() : ItemScreen(TYPE_LABORATORY) {}

private:
    static constexpr int32_t ROWS = 5;
    static constexpr int32_t COST_ROOM = 54, GAUGE_WIDTH = 30;
    enum : int32_t { PAGE_FULL_NAMES, PAGE_SHORT_NAMES, PAGE_END };

    void OnInit() override {
        work_ = FindLaboratoryWork();
        apdat_->TryExecEvent(EventData::ID_RESEARCH_EXPLAIN);
    }

    void OnFinish() override {
        for (const LaboratoryWork& work : work_) {
            // Cleared on leaving and not while drawing, so the mark stays visible as long as the
            // screen is open. A building whose row was never scrolled into view keeps its mark for
            // the next visit.
            if (work.building && work.wasShown) work.building->upgradeNew_ = false;
        }
    }

    LaboratoryWork GetSelected() const {
        // An empty list, or a selection past the end, gives an entry with both pointers null,
        // which the callers take as nothing selected.
        return select_ < Count(work_) ? library::At(work_, select_) : LaboratoryWork{};
    }

    void OnUpdateSoftLabel(SoftButton& softL, SoftButton& /*softR*/, SoftButton& /*softM*/) override {
        // The label appears for buildings only, the same condition under which OnUpdate answers
        // the key.
        if (GetSelected().building) softL = Soft::HOSOKU;
    }

    void OnUpdate() override {
        // Both pages show the same work and differ only in the item names, so the cursor can stay
        // where it is.
        TurnPage(PAGE_END);
        ScrollControl(Count(work_), ROWS);
        const LaboratoryWork work = GetSelected();
        if (Decided()) {
            if (work.item) Research(*work.item);
            if (work.building) Renovate(*work.building);
        } else if (work.building && Soft::HOSOKU) {
            // Hands the building's place on the map to the game form, then closes with
            // RESULT_DONE.
            library::Deref(apdat_->frmGame_).StartCatch(*work.building->Mapchip());
            Pop(RESULT_DONE);
        }
    }

    void Research(ItemData& item) {
        // A choice that is already being researched is ignored, which keeps it from being paid for
        // twice.
        if (item.state_ == ItemData::STATE_RESEARCH) return;
        if (IsResearchFull()) return Tell("研究が終わるまでお待ちください");
        // Both prices are checked before the question is asked, so neither is taken when the other
        // cannot be met.
        if (!apdat_->CheckMoney(item.researchCost_)) return Refuse("費用が不足しています");
        if (!apdat_->CheckPoint(item.researchPoint_)) return Refuse("研究ポイントが不足しています");
        Confirm(LT("<co=60,100,200><0></co>の<br>研究を開始します", item.name_), [this, &item] {
            // An item may cost only money, only points or neither; a price of 0 is skipped, so no
            // empty payment is booked.
            if (item.researchCost_ > 0) apdat_->SubMoney(item.researchCost_, AppData::REPORT_ETC);
            if (item.researchPoint_ > 0) apdat_->SubPoint(item.researchPoint_);
            item.StartResearch();
            apdat_->ExecEvent(EventData::ID_LABO_START, item.name_);
        });
    }

    void Renovate(Building& building) {
        // Work already under way on the building must not be started or charged again.
        if (building.IsWorking()) return;
        if (IsResearchFull()) return Tell("研究が終わるまでお待ちください");
        if (!apdat_->CheckMoney(building.GetUpgradeCost())) return Refuse("費用が不足しています");
        Confirm(LT("<co=60,100,200><0></co>の<br>改装を開始します", building.GetModelName()), [this, &building] {
            // The cost is read again on confirmation, and StartUpgrade is given that value, not
            // the one checked above.
            StartUpgrade(building, building.GetUpgradeCost());
            apdat_->ExecEvent(EventData::ID_REFORM_START, building.GetModelName());
        });
    }

    // --- Drawing ------------------------------------------------------------------------------------------------

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "研究", {.height = WindowSize::WINDOW20_HEIGHT});
        const Pen heading(g, Ink::HEADING);
        heading.Left(LT("全 <0>種", Count(work_)), window.Area.X, window.Header.Y, 80);
        heading.Right("消費ﾎﾟｲﾝﾄ", window.Area.Right(), window.Header.Y, 80);

        DrawList(g, window, {.count = Count(work_), .rows = ROWS, .pitch = 18}, [&](int32_t row, int32_t y) {
            LaboratoryWork& work = library::At(work_, row);
            // Each entry has one pointer set, so a missing item means that the building can be
            // dereferenced.
            work.item ? DrawResearch(g, window.Area, *work.item, y) : DrawRenovation(g, window.Area, *work.building, y);
            work.wasShown = true;
        });
        const ItemData* const selected = GetSelected().item;
        // Only items bring a text; for a building the space under the line stays blank.
        DrawExplanation(g, window, 28, selected ? selected->GetExplain() : "");

        // With a maximum of 2 and 1 in progress, 1 place is left. At 0 or below the hint says that
        // no more can be started.
        const int32_t places = apdat_->GetResearchMax() - apdat_->GetResearchNum();
        DrawHint(
            g, window,
            places > 0 ? LT("あと <co=30,30,30><0>件</co>研究出来ます", places) : LT("これ以上は同時に研究出来ません"));
    }

    void DrawResearch(Graphics& g, const library::Rect& area, ItemData& item, int32_t y) const {
        const Pen pen(g);
        AppDraw::DrawIcon(g, area.X, y - 3, item);
        // The page changes item names only; renovations read the same on both. The width stops 2
        // short of the room kept for the cost or the gauge.
        pen.Left(page_ == PAGE_SHORT_NAMES ? item.GetOmitName() : item.name_, area.X + 20, y,
                 area.Width - 22 - COST_ROOM);
        if (item.state_ == ItemData::STATE_RESEARCH)
            DrawProgress(g, pen, area, item.researchProgress_, item.GetResearchTime(), y);
        else GUtil::DrawNumPointCost(g, item.researchPoint_, area.Right(), y, anchor::RIGHT, true);
        DrawNewMark(g, item, area.X - 6, y - 4);
    }

    void DrawRenovation(Graphics& g, const library::Rect& area, const Building& building, int32_t y) const {
        // Greyed only while the renovation could still be started but the money is short. Once
        // work is under way the cost no longer matters.
        const bool is_too_dear = !building.IsWorking() && !apdat_->CheckMoney(building.GetUpgradeCost());
        const Pen pen(g, is_too_dear ? Ink::GREYED : g.GetColor());
        AppDraw::DrawIcon(g, area.X, y - 3, *building.Model());
        R::Com::Up().DrawAnchor(g, area.X + 14, y + 13, 0, anchor::BOTTOM);
        pen.Left(LT("改装:<0>", building.GetModelName()), area.X + 20, y, area.Width - 22 - COST_ROOM);
        if (building.IsWorking()) DrawProgress(g, pen, area, building.WorkingTime, building.WorkingTimeMax, y);
        else GUtil::DrawNumGoldCost(g, building.GetUpgradeCost(), area.Right(), y, anchor::RIGHT);
        if (building.upgradeNew_) AppDraw::DrawNew(g, area.X - 6, y - 4, 0, 0.3f);
    }

    static void DrawProgress(Graphics& g, const Pen& pen, const library::Rect& area, int64_t done, int64_t all,
                             int32_t y) {
        // Multiplied before dividing, since whole numbers would otherwise lose the fraction: 30 of
        // 120 gives 3000 / 120 = 25, where 30 / 120 would give 0. Anything past the end is held at
        // 100, so 150 of 120 shows 100 and not 125.
        const int64_t percent = std::min<int64_t>(library::Div(done * 100, all), 100);
        AppDraw::DrawGauge(g, area.Right() - GAUGE_WIDTH, y + 1, GAUGE_WIDTH, percent, 0);
        // Of the 54 in COST_ROOM the gauge takes 30 and the gap 2, which leaves 22 for the
        // percentage.
        pen.Right(std::to_string(percent) + "%", area.Right() - GAUGE_WIDTH - 2, y, COST_ROOM - GAUGE_WIDTH - 2);
    }

    std::vector<LaboratoryWork> work_;
};

}  // namespace

// Goes through the same search as the screen, so the number matches the rows the laboratory would
// open with.
int32_t screens::CountLaboratoryWork() { return static_cast<int32_t>(FindLaboratoryWork().size()); }

screens::ScreenPtr screens::MakeLaboratory() { return std::make_shared<Laboratory>(); }

}  // namespace game
