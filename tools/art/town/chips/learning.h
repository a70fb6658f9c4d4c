// Where people pray, learn and listen.
#pragma once
#include "tools/art/town/plot.h"

namespace art::chip {

// Worship and wonders (temples.cpp)
Plot WaysideShrine();
Plot Temple();
Plot KaguraStage(Season);
Plot TreasureHall();
Plot Pagoda();
Plot GreatBuddha();
Plot MoonMirror();

// Schools (schools.cpp)
Plot WritingSchool();
Plot Library();
Plot PoetryPavilion(Season);
Plot MusicHall(Season);
Plot Academy();
Plot StarTerrace();

}  // namespace art::chip
