// The travellers who know the town, and how fond of it they have grown.
#include "game/data/character.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"

namespace game {

using library::At;
using library::Rect;

namespace {

// Travellers are picked once on opening, and choosing a row opens that traveller's details. The
// rows read the characters anew at each drawing, so changed figures show up while the set of rows
// stays the same.
class TravellerList final : public Screen {
public:
    TravellerList() : Screen(TYPE_TRAVELLER_LIST) {}

private:
    // Scrolling and drawing both take this number; if they differed, the cursor could leave the
    // visible rows.
    static constexpr int32_t SHOW_TRAVELLER_H = 7;

    void OnUpdate() override {
        ScrollControl(Count(travellers_), SHOW_TRAVELLER_H);
        if (Character* const chosen = Chosen(travellers_)) Push(screens::MakeTravellerInfo(*chosen));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "旅人の一覧", {.height = WindowSize::WINDOW20_HEIGHT});
        const Rect inside = window.Area;
        Pen(g, Ink::HEADING).Right("常連", inside.Right() - 64, window.Header.Y, 50);
        Pen(g, Ink::HEADING).Right("満足度", inside.Right(), window.Header.Y, 60);
        // The text in .empty stands in for the rows when nobody qualifies.
        const ListShape list{
            .count = Count(travellers_), .rows = SHOW_TRAVELLER_H, .top = 9, .empty = "まだ訪れた旅人はいません"};
        DrawList(g, window, list, [&](int32_t row, int32_t y) {
            const Character& traveller = *At(travellers_, row);
            DrawFace(g, traveller, inside.X, y - 4);
            Pen(g).Left(traveller.name_, inside.X + 20, y, 68);
            DrawNumber(g, R::Com::NumLevel(), traveller.repeater_, inside.Right() - 66, y - 1, anchor::RIGHT);
            // Starts 42 from the right edge and is 40 wide, so it ends 2 short of it. It shows the
            // traveller's lasting satisfaction, not that of an invited visit.
            DrawSatisfactionGauge(g, inside.Right() - 42, y, 40, traveller.satisfaction_,
                                  traveller.GetSatisfactionMax());
        });
        DrawHint(g, window, "選択して詳細を見ます");
    }

    // Both conditions must hold: the traveller flag and the found state. A traveller not found yet
    // is left out of the count as well as the rows.
    const std::vector<Character*> travellers_ = Character::Select([](const Character& chara) {
        return chara.Check(Character::FLAG_TRAVELLER) && chara.state_ == Character::STATE_FINDED;
    });
};

}  // namespace

screens::ScreenPtr screens::MakeTravellerList() { return std::make_shared<TravellerList>(); }

}  // namespace game
