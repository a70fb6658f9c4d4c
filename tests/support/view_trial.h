// Brings the view to many places, and looks for one where it shows too little of the town. Sky is whatever lies beyond
// the land that the player knows.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace game {

float MeasureSky();  // the share of the present view, found by looking at many places in it

// What the player sees with the town in the middle, and as much more as its corners need.
float GetMostSky();

// With the view brought to a cell in every `pitch`th row and column, and to the town's corners. Returns a line for each
// view with too much sky, and for each cell of the town that the bars hide then.
std::vector<std::string> FindBadViews(int32_t pitch);

void OpenLand(float share);  // of what can be opened, from the lower corner

}  // namespace game
