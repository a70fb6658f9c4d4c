// A town to look at and to build in. A drag moves it, a pinch or the wheel zooms, a tap uses the tool that is chosen
// along the bottom; the keys along the top turn the season, bring the night, stop the time, save and load.
#pragma once

#include <functional>
#include <memory>

#include "examples/showroom/town/map_scene.h"
#include "examples/showroom/page.h"

namespace framework {
class VfFormBase;
}

namespace showroom {

std::shared_ptr<framework::VfFormBase> MakeSceneForm(MapScene scene);

// The scene is made when the page's application runs, and ends before that does.
std::unique_ptr<Page> MakeScenePage(std::function<MapScene()> makeScene);

}  // namespace showroom
