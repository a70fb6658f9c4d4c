// What people do together: the games of the cock pit, the kemari ground and the sumo hut, and meetings in a park.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace game {

class Building;
class Human;

// The players of such a game, as its building's behaviour keeps them.
struct GroupGame {
    static constexpr int32_t GUEST_NODES = 1;  // the node group of those who are asked along

    static std::optional<GroupGame> Of(const Building& building);  // none: nothing is played there

    bool IsArranged() const;
    bool Includes(const Human& human) const;

    std::span<int64_t> humanIds;  // who chose it first
    int32_t* mode;
};

// Those near `build` who have nothing better to do than to join `chooser` there.
std::vector<Human*> GetConfluenceResidents(const Human& chooser, const Building& build);
bool SeatsPlayersInOrder(const Building& build);  // each on the node of his slot, when there are several
void ArrangeGame(Human& chooser, Building& build, std::vector<Human*> candidates);

int32_t GetMeetingChance(const Human& human);  // percent
bool UsePark(Human& resident);                 // true: it is on its way to meet somebody

}  // namespace game
