// A plain player of raids: whenever there is the mana for it, he summons his best shikigami into the way of the foremost
// raider, a fighter and one who shoots in turn. He builds nothing and picks nobody up.
#pragma once

#include <cstdint>

namespace game {

class RaidDefender {
public:
    // The shikigami and the mana that a player has when raids of that level come.
    static void TrainFor(int32_t battleLevel);

    void Act();  // once in a tick of the raid

private:
    int32_t summoned_ = 0;
    int32_t wait_ = 0;  // ticks: he is no quicker than a hand
};

}  // namespace game
