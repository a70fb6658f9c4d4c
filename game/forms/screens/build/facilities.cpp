/*
 * Helpers shared by screens that list buildings, draw their figures or set work going on them. The
 * drawing helpers paint on the caller's Graphics, while the upgrade helpers reach the town's money
 * and messages through the AppData singleton. StartRenovation is a case of StartUpgrade, which
 * does the paying.
 */
#include "game/forms/screens/build/facilities.h"

#include <algorithm>

#include "game/data/chip_model.h"
#include "game/forms/screens/shared/pen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"

namespace game {

bool IsListedFacility(const ChipModel& model) { return model.Check(ChipModel::FLAG_LIST) && model.IsBuildEnable(); }

bool TakesGuests(const ChipModel& model) { return model.Check(ChipModel::FLAG_VISIT | ChipModel::FLAG_INN); }

// The pair compares sort_ first and number_ second, so (2, 9) comes before (3, 1).
void SortByKind(std::vector<Building*>& buildings) {
    std::ranges::stable_sort(buildings, {}, [](const Building* b) { return std::pair(b->Model()->sort_, b->number_); });
}

// Zero and gains take the colour already set on g, so set that first; it is put back after a loss.
void DrawProfit(library::Graphics& g, int64_t profit, int32_t right, int32_t y, int32_t room) {
    const uint32_t color = g.GetColor();
    Pen(g, profit < 0 ? Rgb(200, 0, 0) : color).Money(profit, right, y, room);
    g.SetColor(color);
}

// x and y shift the scene so that its bounding box hangs from (center, top), and the crowd shares
// that origin to stay in line with it. A frame picture of 100 by 60 returns 94 by 54, RIM being
// taken off each side.
library::Rect DrawStage(library::Graphics& g, int32_t center, int32_t top, library::Seb& crowd, int32_t crowdFrame,
                        library::Seb& frame, int32_t frameFrame) {
    constexpr int32_t RIM = 3;
    const library::Rect scene = R::Event::Bg().GetBRect(0), size = frame.GetBRect(0);
    const int32_t x = center - scene.Center().X, y = top - scene.Y, middle = top + scene.Height / 2;
    R::Event::Bg().Draw(g, x, y, 0, -1);
    crowd.Draw(g, x, y, library::Mod(crowdFrame, crowd.Length()), -1);
    frame.DrawAnchor(g, center, middle, frameFrame, anchor::MIDDLE);
    return {center - size.Width / 2 + RIM, middle - size.Height / 2 + RIM, size.Width - 2 * RIM, size.Height - 2 * RIM};
}

void StartUpgrade(Building& building, int64_t cost, std::string_view announcement) {
    AppData& app = AppData::GetInstance();
    app.SubMoney(cost, AppData::REPORT_FACILITY);
    building.StartWorking(Building::WorkingModes::Upgrade, building.GetUpgradeTime(), false);
    S::ReserveSe = R::Sound::CONSTRUCTION2;
    if (!announcement.empty()) app.Announce(Macro::LT(announcement, building.GetModelName()));
}

void StartRenovation(Building& building) {
    S::TouchguideUpgrade = 0;
    StartUpgrade(building, building.GetUpgradeCost(), "<co=60,100,200><0></co>の改装開始");
}

std::string AskRenovation(const Building& building) {
    return Macro::LT("<co=60,100,200><0></co>を\n改装します", building.GetModelName());
}

// A count above the maximum is full as well.
bool IsResearchFull() {
    const AppData& app = AppData::GetInstance();
    return app.GetResearchNum() >= app.GetResearchMax();
}

}  // namespace game
