// What guards and lights the town: walls, gates, bridges, lamps, towers and charms.
#pragma once
#include "tools/art/town/plot.h"

namespace art::chip {

ChipSet TownWall(Season);  // twelve pieces for each grade of the town, from frame 0, 20 and 40
Plot WoodenGate();
Plot VermilionGate();
Plot PhoenixGate();
ChipSet WardGate();       // open, shut
ChipSet RedBridge(Season);      // along x: middle, alone, last, first piece
ChipSet PlankBridge();    // the same
ChipSet ClearingFence();  // on the first row, last column, last row, first column

ChipSet StreetLamp();          // lit in frames 10 to 12
ChipSet StoneLantern(Season);  // lit in frames 1 to 3
Plot BowTower();
ChipSet Bowman();        // five frames for each of eight directions
ChipSet TowerBrazier();  // burns in frames 1 to 3
Plot RoadGod();
Plot LionDog();
ChipSet FirePost();
ChipSet HealingPost();
ChipSet NumbingPost();

// Asleep, his empty seat, then from 10 + 10 x facing: sitting, rising, standing, aiming, throwing.
ChipSet SleepingNio();

// Light to be added, in rings around its origin.
Picture Halo(int radius);
std::vector<Picture> Flames();

}  // namespace art::chip
