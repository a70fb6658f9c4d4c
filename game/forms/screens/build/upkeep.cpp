// What each kind of building costs a month.
#include <algorithm>
#include <vector>

#include "game/data/chip_model.h"
#include "game/forms/screens/build/facilities.h"
#include "game/forms/screens/shared/screen.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Which kinds are listed is settled when the screen opens, but the numbers built are counted anew
// at each drawing. Nothing can be chosen here, only scrolled.
class UpkeepList final : public Screen {
public:
    UpkeepList() : Screen(TYPE_UPKEEP) {}

private:
    static constexpr int32_t ROWS = 7;

    int32_t CountBuilt(const ChipModel& model) const { return apdat_->Map().BuildingsOf(model.id_).size(); }

    void OnInit() override {
        // Kinds that cost nothing or of which none stands in the town are left out. The test is
        // for not zero, so a negative upkeep would be listed and would lower the total.
        models_ =
            ChipModel::Select([this](const ChipModel& model) { return model.upkeep_ != 0 && CountBuilt(model) > 0; });
        std::ranges::stable_sort(models_, {}, &ChipModel::sort_);
    }

    void OnUpdate() override { ScrollOnly(Count(models_), ROWS); }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "維持費の詳細");
        const int32_t left = window.Area.X, right = window.Area.Right(), middle = right - 62;
        const auto draw_line = [&](const Pen& pen, std::string_view name, int32_t count, int64_t upkeep, int32_t y) {
            // The count ends at `middle` and has 22 to itself, so the name stops 24 before it and
            // a gap of 2 remains.
            pen.Left(name, left, y, middle - left - 24);
            pen.Right(std::to_string(count), middle, y, 22);
            pen.Money(upkeep, right, y, 58);
        };
        const Pen heading(g, Ink::HEADING), body(g, Ink::BODY);
        const FontScope font(g, SMALL_FONT);
        heading.Left("名前", left, window.Header.Y + 2, 60);
        heading.Right(GetBuiltHeading("軒数"), middle, window.Header.Y + 2, 40);
        heading.Right("維持費", right, window.Header.Y + 2, 56);

        const ListShape list{.count = Count(models_), .rows = ROWS, .pitch = 18, .cursor = false};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const ChipModel& model = *library::At(models_, row);
            // Widened before the multiplication, so that the product is worked out in 64 bits.
            draw_line(body, model.name_, CountBuilt(model), int64_t{model.upkeep_} * CountBuilt(model), y);
        });

        int32_t count = 0;
        int64_t upkeep = 0;
        // The total covers all kinds, not just the seven rows in view. With 3 buildings at 200 and
        // 2 at 500 it shows 5 buildings and 600 + 1000 = 1600.
        for (const ChipModel* const model : models_) {
            count += CountBuilt(*model);
            upkeep += int64_t{model->upkeep_} * CountBuilt(*model);
        }
        draw_line(Pen(g, Graphics::BLACK), "合計", count, upkeep, window.Footer.Y + 2);
    }

    std::vector<ChipModel*> models_;
};

}  // namespace

screens::ScreenPtr screens::MakeUpkeep() { return std::make_shared<UpkeepList>(); }

}  // namespace game
