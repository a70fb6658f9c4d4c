// The first minutes of a new player, who has only one thing in his hands.
#include <map>
#include <sstream>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/parts/macro.h"
#include "game/forms/play/game_form.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/language/language.h"
#include "tests/play/robot/hands.h"
#include "tests/play/robot/town_plan.h"

namespace game {
namespace {

using library::Location;
using library::Point;

enum class Means { Mouse, Touch, Keys, Controller };

class FirstSteps : public GameTest, public testing::WithParamInterface<Means> {
protected:
    FirstSteps() : GameTest(Device{.seed = 1}) {}

    static bool Points() { return GetParam() == Means::Mouse || GetParam() == Means::Touch; }

    void Touch(const Point& pixel) {
        const std::string place = std::to_string(pixel.X) + " " + std::to_string(pixel.Y);
        hands_.Step(GetParam() == Means::Mouse ? "tap " + place : "finger " + place + " " + place + " 2");
    }
    // They are named as on the controller.
    void Push(const std::string& buttons) {
        static const std::map<std::string, std::string> KEYS = {{"a", "return"}, {"b", "escape"}, {"r", "m"}};
        std::istringstream names(buttons);
        for (std::string name; names >> name;) {
            if (GetParam() == Means::Controller) hands_.Step("pad " + name);
            else hands_.Step("key " + (KEYS.contains(name) ? KEYS.at(name) : name));
        }
    }

    // What says `text` is touched, or else reached and decided with the buttons.
    void Take(std::string_view text, const std::string& buttons) {
        hands_.Wait(10);
        const std::optional<Point> place = hands_.Find(text);
        if (!place) hands_.Fail("sees no " + std::string(text));
        if (!Points()) return Push(buttons);
        const std::string before = TopName();
        Touch(*place);
        hands_.Wait(4);
        if (before == TopName() && hands_.Sees(text)) Touch(*place);
    }
    // The bar below the menu names what is selected as well, but takes no touch.
    void TakeFromTab(std::string_view tab, const std::string& turns, std::string_view entry,
                     const std::string& buttons) {
        Take(tab, turns);
        Look("tab");
        if (!Points()) return Push(buttons);
        const auto cell = std::ranges::find(Texts(), Macro::LT(entry), &engine::DrawnText::text);
        if (cell == Texts().end()) hands_.Fail("sees no " + std::string(entry));
        const Point place(library::ToInt(cell->x) + cell->size, library::ToInt(cell->y));
        for (int32_t i = 0; i < 2 && TopName() == "TYPE_BUILD"; ++i) Touch(place);
    }
    void GoOn() {
        if (Points()) Touch({Host().host.screen->Width() / 2, Host().host.screen->Height() / 2});
        else Push("a");
    }
    void ReadUntil(const std::function<bool()>& condition) {
        for (int32_t i = 0; !condition(); ++i) {
            if (i == 3000) hands_.Fail("waits in vain");
            if (IsPlayOnTop()) hands_.Wait();
            else GoOn();
        }
    }
    void ReadAll() { ReadUntil(IsPlayOnTop); }
    void Look(const std::string& name) {
        hands_.Wait(8);
        Shot("first-" + std::to_string(int(GetParam())) + "-" + std::to_string(10 + looks_++) + "-" + name);
    }

    void OpenBuildMenu() {
        ReadAll();
        Take("メニュー", "r");
        Look("menu");
        Take("建築", "a");
        ReadUntil([] { return TopName() == "TYPE_BUILD"; });
    }
    void DecideAt(const Location& cell) {
        ReadAll();
        hands_.Wait(10);
        for (int32_t i = 0; Play().GetCursorLocation() != cell; ++i) {
            if (i == 100) hands_.Fail("does not get the cursor to " + cell.ToString());
            const Point way = Map().GetCellCenter(cell) - App().World().Cursor();
            if (Points()) Touch(robot::Hands::ToPixel(Map().GetCellCenter(cell)));
            else if (std::abs(way.X) > std::abs(way.Y)) Push(way.X > 0 ? "right" : "left");
            else Push(way.Y > 0 ? "down" : "up");
            hands_.Wait(Points() ? 8 : 1);
        }
        Look("cursor");
        if (Points()) Touch(robot::Hands::ToPixel(Map().GetCellCenter(cell)));
        else Push("a");
    }
    void BackToTown() {
        for (int32_t i = 0; !IsPlayOnTop() || Play().IsCursorState(); ++i) {
            if (i == 300) hands_.Fail("finds no way back");
            hands_.Wait(10);
            const std::optional<Point> back = hands_.Find("戻る");
            if (!back) GoOn();
            else if (Points()) Touch(*back);
            else Push("b");
        }
    }
    // Beside the street, and in sight of the cursor.
    static Location FindSite(int32_t model) {
        return robot::TownPlan(Map()).FindSite(ChipModel::Get(model)).value().anchor;
    }

    robot::Hands hands_{*this};
    int32_t looks_ = 0;
};

TEST_P(FirstSteps, LeadFromTheTitleToTheFirstIncomeAndBackIntoTheSavedTown) {
    const auto open_slots = [this] {
        hands_.WaitFor([this] { return hands_.Sees("開始"); }, "the title", 1000);
        Look("title");
        Take("開始", "a");
    };
    open_slots();
    Look("slots");
    Take("空きスロット", "a");
    Look("lands");
    Take("都の盆地", "a");
    Look("name");
    Take(library::Language::Japanese() ? "決" : "C", "a");  // its button is set letter by letter
    ReadUntil([] { return App().FindMap() && Play().IsAlive(); });
    hands_.Wait(30);
    Look("greeting");
    ReadUntil([] { return ChipModel::Get(ChipModel::ID_ROAD).IsBuildPossible() && IsPlayOnTop(); });
    Look("town");

    const int32_t people = App().GetResidentsNum();
    OpenBuildMenu();
    Look("build");
    Take("住民募集", "right right a");
    DecideAt(FindSite(ChipModel::ID_IMMIGRANT));
    BackToTown();
    ReadUntil([&] { return App().GetResidentsNum() > people; });
    Look("newcomer");
    ReadUntil([] { return ChipModel::Get(ChipModel::ID_CHAYA).IsBuildPossible(); });
    BackToTown();

    OpenBuildMenu();
    TakeFromTab("くらし", "right right right", "茶屋", "right right a");
    const Location site = FindSite(ChipModel::ID_CHAYA);
    DecideAt(site);
    BackToTown();
    ASSERT_EQ(Map().GetMapChipFromLocation(site)->ModelId(), ChipModel::ID_CHAYA);

    OpenBuildMenu();
    TakeFromTab("庭と道", "", "土の道", "a");
    const Location road = FindSite(ChipModel::ID_CHAYA);
    DecideAt(road);
    DecideAt(road);
    BackToTown();
    EXPECT_EQ(Map().GetMapChipFromLocation(road)->ModelId(), ChipModel::ID_ROAD);

    ReadUntil([] { return App().recordReports_[0][AppData::REPORTTYPE_IN][AppData::REPORT_FACILITY] > 0; });
    Look("income");
    ReadAll();
    Take("メニュー", "r");
    Take("ｼｽﾃﾑ", "up a");
    Take("セーブ", "a");
    Look("saved");
    const int64_t money = S::Money;
    const std::string name = S::strName;
    BackToTown();

    Restart();
    open_slots();
    Take(name, "a");
    Take("続きから", "a");
    ReadUntil([] { return App().FindMap() && Play().IsAlive(); });
    EXPECT_EQ(S::Money, money);
    EXPECT_EQ(Map().GetMapChipFromLocation(site)->ModelId(), ChipModel::ID_CHAYA);
    Look("again");
}

std::string NameMeans(const testing::TestParamInfo<Means>& test) {
    constexpr const char* NAMES[] = {"Mouse", "Touch", "Keys", "Controller"};
    return NAMES[test.index];
}

INSTANTIATE_TEST_SUITE_P(By, FirstSteps, testing::Values(Means::Mouse, Means::Touch, Means::Keys, Means::Controller),
                         NameMeans);

}  // namespace
}  // namespace game
