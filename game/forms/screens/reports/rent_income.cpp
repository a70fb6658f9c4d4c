// The year's taxes on the inhabited houses. The player receives them by closing the statement.
#include <algorithm>
#include <utility>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/behaviours/house.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"

namespace game {

using library::At;
using library::Rect;

namespace {

class RentIncome final : public Screen {
public:
    RentIncome() : Screen(TYPE_RENT_INCOME) {}
    bool IsUnfinished() const override { return true; }  // going back takes the money

private:
    static constexpr int32_t SHOW_ENTINCOME_H = 3, FACES = 6;

    // The income belongs to the kind of house as a whole, not to each of its residents.
    struct Entry {
        const ChipModel* model;
        std::vector<const Character*> residents = {};
        int32_t income = 0;
    };

    void OnInit() override {
        for (const ChipModel* model : ChipModel::data()) {
            if (model->Check(ChipModel::FLAG_HOUSE)) AddEntry(*model);
        }
    }

    // One pass over the buildings of the kind collects the inhabitants and adds up the land value.
    // Since a house has one charaId_, the number of residents is also the number of taxed houses,
    // and the statement uses it for both.
    void AddEntry(const ChipModel& model) {
        Entry entry{&model};
        int32_t land_value = 0;
        for (const Building* building : apdat_->Map().BuildingsOf(model.id_)) {
            const House* const house = building->FindExtension<House>();
            // A building without the House extension, or with -1 for its inhabitant, is left out
            // of both the count and the land value.
            if (!house || house->charaId_ == -1) continue;
            entry.residents.push_back(&Character::Get(house->charaId_));
            land_value += building->GetLandValue();
        }
        // A kind in which nobody lives gets no line in the statement.
        if (entry.residents.empty()) return;
        // The percentage is taken from the sum, so the fraction is dropped once for each kind.
        // Three houses worth 55 each at 10% give 165 * 10 / 100 = 16, while taking it house by
        // house would give 15.
        entry.income = land_value * model.GetRendIncomeRatio() / 100;
        houses_ += Count(entry.residents);
        total_ += entry.income;
        entries_.push_back(std::move(entry));
    }

    void OnUpdate() override { ScrollOnly(Count(entries_), SHOW_ENTINCOME_H); }

    // Leaving is what pays: the sum worked out at the opening is added to the money, and the event
    // then tells of it.
    void OnBack() override {
        apdat_->AddMoney(total_, AppData::REPORT_ETC);
        // Overwritten only now, because until the statement is closed OnDraw still shows this
        // field as the income of last year.
        S::RentIncome = total_;
        apdat_->ExecEvent(EventData::ID_RENT_INCOME2, YEN(total_));
        Pop();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "税収入", {.height = WindowSize::WINDOW3_HEIGHT});
        const Rect inside = window.Area;
        const Pen label(g, Ink::HEADING), value(g, Ink::BODY);
        label.Left("明細票", inside.X, window.Header.Y, 80);
        value.Right(LT("住民 <0>人", houses_), inside.Right(), window.Header.Y, 95);
        DrawList(g, window, {.count = Count(entries_), .rows = SHOW_ENTINCOME_H, .pitch = 38, .cursor = false},
                 [&](int32_t row, int32_t y) { DrawEntry(g, inside, At(entries_, row), y); });

        // The value -1 means that there has been no earlier statement, and the line for last year
        // is left out.
        if (S::RentIncome != -1) {
            label.Left("昨年", inside.X - 6, window.Footer.Y, 38);
            label.Money(S::RentIncome, inside.X + 85, window.Footer.Y);
        }
        value.Left("合計", inside.Right() - 82, window.Footer.Y, 30);
        value.Money(total_, inside.Right() + 4, window.Footer.Y, 54);
    }

    static void DrawEntry(Graphics& g, const Rect& inside, const Entry& entry, int32_t y) {
        // The width given to the name ends before the room for six faces of 15 pixels each.
        Pen(g, Ink::HEADING).Left("▼" + LT(entry.model->name_), inside.X, y, inside.Width - 15 * FACES - 2);
        for (int32_t i = 0; i < std::min(Count(entry.residents), FACES); ++i) {
            // The faces fill six fixed places from the left: the first is 90 pixels from the right
            // edge, the sixth 15. Fewer residents leave the right end empty, and those after the
            // sixth are counted but not drawn.
            DrawFace(g, *At(entry.residents, i), inside.Right() - 15 * (FACES - i), y - 3);
        }
        const Pen pen(g);
        pen.Left(LT("地価の<0>%", entry.model->GetRendIncomeRatio()), inside.X + 10, y + 16, 74);
        pen.Right(LT("<0>棟=", Count(entry.residents)), inside.Right() - 52, y + 16, 44);
        pen.Money(entry.income, inside.Right(), y + 16);
    }

    std::vector<Entry> entries_;  // one for each kind of house
    // Both are raised in AddEntry together with the entries, so they agree with the lines of the
    // list.
    int32_t houses_ = 0, total_ = 0;
};

}  // namespace

void screens::ShowRentIncome() { AppData::GetInstance().Push(std::make_shared<RentIncome>()); }

}  // namespace game
