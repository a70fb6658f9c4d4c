// Where people play.
#pragma once
#include "tools/art/town/plot.h"

namespace art::chip {

// Games (games.cpp)
Plot GoParlour(Season);
Plot LittleArchery();
Plot RoosterPageant(Season);
ChipSet Roosters();  // nine poses of the one that looks left; from frame 10 those of his rival
Plot SugorokuRoom();
Plot KemariGround(Season);
Plot MalletBallField();
Plot SumoHut(Season);
Plot AcrobatHall();
Picture KemariBall();

// Gardens and animals (gardens.cpp)
Plot TalkingGreen(Season);
Plot PettingYard(Season);
Plot FishingPavilion();
Plot Ranch(Season);
Plot BoatingPond(Season);
Plot FireflyPond(Season);
Plot AviaryGarden(Season);
ChipSet BirdFeed();  // lies on the ground of the aviary garden; flies there in frames 1 to 9

// Notes that rise from a player, in two frames.
std::vector<Picture> Notes();

}  // namespace art::chip
