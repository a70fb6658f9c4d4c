// What lies over the map, in the units of the view. Whatever can be touched adds its area while it is drawn.
#pragma once

#include <cstdint>
#include <functional>

#include "library/app/touch/touch_option.h"
#include "library/types/geometry/point.h"

namespace library {
class Graphics;
}

namespace game {

class GameForm;

namespace hud {

// command_marks.cpp: around the cursor of a command.
void DrawCommandMarks(GameForm& form, library::Graphics& g);

// town_marks.cpp
void DrawResumeButtons(GameForm& form, library::Graphics& g);  // on land whose development raiders have stopped
void DrawChoice(GameForm& form, library::Graphics& g);         // a balloon for each thing that a touch has hit

// bottom_bar.cpp
void DrawBottomInfo(GameForm& form, library::Graphics& g);
int32_t GetTravelSceneHeight(const GameForm& form);

// notices.cpp
void DrawClouds(GameForm& form, library::Graphics& g);
void DrawChallengeQuest(GameForm& form, library::Graphics& g);
void DrawJobMaster(GameForm& form, library::Graphics& g);
void DrawDevelopNotice(const GameForm& form, library::Graphics& g);

library::PointF ToScreen(const GameForm& form, const library::PointF& place);  // lifted by its height

// The option of an area whose events go to `handler`, for as long as the form lives.
using TouchHandler = std::function<void(GameForm& form, const library::TouchEvent& e)>;
library::TouchOption::Ptr OnTouch(GameForm& form, TouchHandler handler, int32_t flag = 0);

}  // namespace hud

}  // namespace game
