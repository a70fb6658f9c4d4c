// What the town would lose by a command of the player, and how he is asked.
#pragma once

#include <string>
#include <vector>

namespace game {

class Building;

// It goes only after a question. Roads, fields, plants, empty plots and small ornaments go at once.
bool IsDear(const Building& building);

std::string AskToRemove(const Building& building);
std::string AskToRemoveAll(const std::vector<Building*>& buildings);  // and whatever lies between them
std::string AskToMoveOver(const std::vector<Building*>& buildings);

}  // namespace game
