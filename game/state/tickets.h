// Land tablets, letters and spirit cards each bring the town something once. When all of it is there, one more would
// do nothing: nobody is to sell or give it then, and who still holds one is told.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace game {

class Character;
class ItemData;

namespace tickets {

std::vector<Character*> SelectInvitable();  // whom only a letter still brings, in the order of their coming

bool IsNeeded(const ItemData& item);                // one more than the player holds could still be used; goods always
std::string_view GetRefusal(const ItemData& item);  // why none can be used now; empty: it can

}  // namespace tickets

}  // namespace game
