// The town's rules that are looked at in every tick. All their countdowns are in the save.
#pragma once

namespace game {

class AppData;

namespace town_tick {

void WatchPoverty(AppData& apdat);   // somebody helps a town that has been short of money for a while
bool RunAutoEvents(AppData& apdat);  // true: one has opened a form
void StockShop();                    // what has met its terms is found, or goes on sale
void FinishUpgrades(AppData& apdat);
void CheckRoads(AppData& apdat);
void AdmitTravellers(AppData& apdat);
void ReleaseShikigami(AppData& apdat);  // between raids they help in the fields

}  // namespace town_tick

}  // namespace game
