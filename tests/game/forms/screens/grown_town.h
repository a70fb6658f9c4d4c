// A town late in a play: all is open and known, and every list has more rows than it shows.
#pragma once

#include <vector>

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/competition_data.h"
#include "game/data/event_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/vehicle_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/soft.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/map/game_map.h"
#include "tests/support/running_game.h"

namespace game {

// A new play in which no story event starts by itself.
void FoundQuietTown(RunningGame& game);
void GrowTown(RunningGame& game);

// Of the rows that pass the test, the one whose name takes the most room in the player's language.
size_t CountLetters(const std::string& name);
template <class Row, class Test>
Row& LongestNamed(Test test) {
    const std::vector<Row*> rows = Row::Select(test);
    if (rows.empty()) throw std::runtime_error("The content has no such row.");
    return **std::ranges::max_element(rows, {}, [](const Row* row) { return CountLetters(row->name_); });
}
template <class Row>
Row& LongestNamed() {
    return LongestNamed<Row>([](const Row&) { return true; });
}

Character& AResident();
Building& AShop();
QuestData& ARequest(QuestData::Types type);  // that is open

// A player at the keys of such a town.
class ScreenTest : public GameTest {
protected:
    using enum ScreenType;
    using Keys = library::Keys;

    ScreenTest() = default;
    explicit ScreenTest(const Device& device) : GameTest(device) {}

    void SetUp() override { GrowTown(*this); }

    static bool IsOn(ScreenType type) { return SubForm::IsOnTop(type); }
    void Decide() { Press(Keys::Select); }
    void Back() { Press(Soft::MODORU); }
    void Answer(int32_t button);    // of the dialog that is opening
    void ReadAll(ScreenType type);  // decides until that screen has closed
};

}  // namespace game
