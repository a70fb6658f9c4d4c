// A line for each kind of facility that stands in the town.
#include <algorithm>
#include <vector>

#include "game/data/chip_model.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/screen.h"
#include "game/shared/g_util.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// The rows are gathered once in OnInit, and updating and drawing just read them, so the figures
// are those of the moment the screen was set up. groups_ is either empty or starts with the row
// for all, followed by at least one kind.
class FacilityGroupList final : public Screen {
public:
    using ListMaker = screens::ScreenPtr (*)(ChipModel* model);

    explicit FacilityGroupList(ListMaker makeList) : Screen(TYPE_FACILITY_GROUP_LIST), makeList_(makeList) {}

private:
    static constexpr int32_t ROWS = 7;

    struct Group {
        ChipModel* model = nullptr;        // null: all of them
        int32_t count = 0, landValue = 0;  // the highest
        int64_t profit = 0;                // last month

        // Profit adds up but land value keeps the maximum: buildings with values 300 and 200 and
        // profits -50 and 80 give count 2, land value 300, profit 30.
        void Add(const Building& building) {
            ++count;
            landValue = std::max(landValue, building.GetLandValue());
            profit += building.lastMonthProfit_;
        }
    };

    void OnInit() override {
        Group all;
        for (ChipModel* const model : ChipModel::Select(IsListedFacility)) {
            Group group{model};
            for (const Building* const building : apdat_->Map().BuildingsOf(model->id_)) {
                group.Add(*building);
                all.Add(*building);
            }
            // Kinds without a building get no row, and have added nothing to the sum.
            if (group.count > 0) groups_.push_back(group);
        }
        // Sort before the sum goes in: its model is null, and the projection reads model->sort_.
        std::ranges::stable_sort(groups_, {}, [](const Group& group) { return group.model->sort_; });
        if (!groups_.empty()) groups_.insert(groups_.begin(), all);
    }

    void OnUpdate() override {
        ScrollControl(Count(groups_), ROWS);
        // The first row hands over a null model, which the next list takes as all kinds.
        if (Decided() && !groups_.empty()) LeadTo(makeList_(library::At(groups_, select_).model));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "施設の一覧");
        const int32_t left = window.Area.X, right = window.Area.Right(), count = right - 88, land = right - 50;
        const Pen heading(g, Ink::HEADING);
        const FontScope font(g, SMALL_FONT);
        heading.Left("名前", left, window.Header.Y + 2, 50);
        heading.Right(GetBuiltHeading("軒数"), count, window.Header.Y + 2, 30);
        heading.Right("地価", land, window.Header.Y + 2, 35);
        heading.Right("先月利益", right, window.Header.Y + 2, 46);

        const ListShape list{.count = Count(groups_), .rows = ROWS, .pitch = 18, .marker = true};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const Group& group = library::At(groups_, row);
            const Pen pen(g);
            DrawProfit(g, group.profit, right, y, 46);
            pen.Right(LT("<0>個", group.count), count, y, 24);
            GUtil::DrawNumLandValue(g, group.landValue, land, y, anchor::RIGHT);
            (group.model ? pen : heading).Left(group.model ? group.model->name_ : "全て", left, y, count - 26 - left);
        });

        heading.Left("合計", left, window.Footer.Y + 2, 30);
        // The row for all is no kind, so 6 rows are counted as 5; the max keeps an empty list at 0
        // instead of -1.
        Pen(g, Ink::BODY).Right(CountKinds(std::max(Count(groups_) - 1, 0)), count, window.Footer.Y + 2, 55);
        // DrawProfit draws a gain in the colour it finds, so the body colour has to be set here.
        g.SetColor(Ink::BODY);
        // The front row already holds the sum over the kinds.
        DrawProfit(g, groups_.empty() ? 0 : groups_.front().profit, right, window.Footer.Y + 2, 70);
    }

    const ListMaker makeList_;  // of the chosen kind's buildings
    std::vector<Group> groups_;
};

}  // namespace

// Both makers give the same screen; they differ in the page on which the list behind it opens.
screens::ScreenPtr screens::MakeFacilityGroupList() { return std::make_shared<FacilityGroupList>(MakeFacilityList); }

screens::ScreenPtr screens::MakeProfitGroupList() { return std::make_shared<FacilityGroupList>(MakeProfitList); }

}  // namespace game
