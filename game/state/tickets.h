// Land tablets, letters and spirit cards each bring the town something once. When all of it is there, one more would
// do nothing.
#pragma once

#include <vector>

namespace game {

class Character;
class ItemData;

namespace tickets {

std::vector<Character*> SelectInvitable();  // whom only a letter still brings, in the order of their coming

bool IsNeeded(const ItemData& item);  // one more than the player holds could still be used; goods always

}  // namespace tickets

}  // namespace game
