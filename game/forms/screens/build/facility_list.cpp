// The buildings of one kind, or of all, on three pages of figures. Choosing one takes the camera there.
#include <vector>

#include "game/data/chip_model.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/shared/app_draw.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// OnInit collects and sorts the buildings once; page_ then decides which two figures each row
// shows and what a choice does. With a model given the screen shows that kind alone, and with null
// each listed facility, which also changes the title and the footer.
class FacilityList final : public Screen {
public:
    enum : int32_t { PAGE_VALUE, PAGE_CHARGE, PAGE_PROFIT, PAGE_END };

    // page_ belongs to the base class, so it is assigned in the body and not in the initialiser
    // list.
    FacilityList(ChipModel* model, int32_t page) : Screen(TYPE_FACILITY_LIST), chipModel_(model) { page_ = page; }

private:
    static constexpr int32_t ROWS = 7;
    static constexpr int32_t RIGHT_COLUMN = 62;  // its width

    void OnInit() override {
        for (Building* const building : apdat_->Map().AllBuildings()) {
            // A given kind is matched by the address of its model and not tested again for being
            // listed; that test serves the list of all.
            if (chipModel_ ? building->Model() == chipModel_ : IsListedFacility(*building->Model())) {
                buildings_.push_back(building);
            }
        }
        // Within a single kind sort_ is equal throughout, so the building numbers decide the
        // order.
        SortByKind(buildings_);
    }

    void OnUpdate() override {
        ScrollControl(Count(buildings_), ROWS);
        // The page turns before the choice is looked at, so the choice is handled by the page now
        // open.
        TurnPage(PAGE_END);
        const Building* const chosen = Chosen(buildings_);
        if (!chosen) return;
        if (page_ == PAGE_PROFIT) {
            if (chosen->IsWorking()) Refuse("その施設は工事中のため変更できません");
            return;
        }
        // Reached from the value and charge pages. The camera is sent off first, then this screen
        // closes.
        library::Deref(apdat_->frmGame_).StartCatch(*chosen->Mapchip());
        Pop(RESULT_DONE);
    }

    void OnDraw(Graphics& g) override {
        // One pair for each page, in the order of the enum: the middle column, then the right one.
        // DrawFigures must fill the columns in the same order.
        constexpr std::array<std::array<std::string_view, 2>, PAGE_END> HEADINGS{
            {{"レベル", "地価"}, {"人気", "商品価格"}, {"年間利用", "先月利益"}}};
        const std::string title = chipModel_ ? LT("<0>一覧 ", chipModel_->name_) : LT("全ての施設一覧 ");
        const WindowInfo window = DrawWindow(g, title, {.pages = PAGE_END});
        // Figures are right-aligned, so this is the right edge of the middle column: with right at
        // 230 it is 168.
        const int32_t left = window.Area.X, right = window.Area.Right(), middle = right - RIGHT_COLUMN;
        const Pen heading(g, Ink::HEADING);
        const FontScope font(g, SMALL_FONT);
        heading.Left("名前", left, window.Header.Y + 2, 60);
        heading.Right(library::At(HEADINGS, page_)[0], middle, window.Header.Y + 2, 50);
        heading.Right(library::At(HEADINGS, page_)[1], right, window.Header.Y + 2, RIGHT_COLUMN - 4);

        const ListShape list{.count = Count(buildings_), .rows = ROWS, .pitch = 18, .marker = true};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const Building& building = *library::At(buildings_, row);
            const Pen pen(g);
            DrawFigures(g, building, middle, right, y);
            AppDraw::DrawIcon(g, left, y - 3, *building.Model());
            pen.Left(building.GetName(), left + 19, y, middle - left - 50);
        });

        const Building* const selected = Selected(buildings_);
        // The title of a single kind's list already names it, leaving the footer free for the
        // hint. The list of all names the selected building's kind and address there, unless it is
        // empty and nothing is selected.
        if (chipModel_ || !selected) return DrawHint(g, window, "選択した施設へ移動します");
        heading.Left(selected->Model()->name_, left, window.Footer.Y + 2, 100);
        heading.Right(LT("住所(<0>,<1>)", Words(selected->xi_, selected->yi_)), right, window.Footer.Y + 2, 70);
    }

    void DrawFigures(Graphics& g, const Building& building, int32_t middle, int32_t right, int32_t y) const {
        const Pen pen(g);
        const ChipModel& model = *building.Model();
        switch (page_) {
        case PAGE_VALUE:
            // Models without levels get dashes, so that the column doesn't show a level that means
            // nothing.
            if (model.HasLevel()) DrawLevel(g, building.level_, middle - 26, y);
            else pen.Right("----", middle, y, 30);
            GUtil::DrawNumLandValue(g, building.GetLandValue(), right, y, anchor::RIGHT);
            break;
        case PAGE_CHARGE:
            if (TakesGuests(model)) GUtil::DrawNumQuality(g, building.GetQuality(), middle, y, anchor::RIGHT, 0.82f);
            else pen.Right("--", middle, y, 30);
            // The same test as for the quality above: a facility that takes no guests has dashes
            // in both columns.
            pen.Right(TakesGuests(model) ? GetChargeText(building) : "------", right, y, RIGHT_COLUMN - 4);
            break;
        // Stands for PAGE_PROFIT, the one page left.
        default:
            DrawProfit(g, building.lastMonthProfit_, right, y, RIGHT_COLUMN - 4);
            pen.Right(LT("<0>人", building.visitors_), middle, y, 30);
        }
    }

    ChipModel* const chipModel_;  // null: all kinds
    // Plain pointers into the map's buildings; this list doesn't own them.
    std::vector<Building*> buildings_;
};

}  // namespace

screens::ScreenPtr screens::MakeFacilityList(ChipModel* model) {
    return std::make_shared<FacilityList>(model, FacilityList::PAGE_VALUE);
}

screens::ScreenPtr screens::MakeProfitList(ChipModel* model) {
    return std::make_shared<FacilityList>(model, FacilityList::PAGE_PROFIT);
}

}  // namespace game
