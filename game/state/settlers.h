// Who settles on the player's empty plots, and what the plots wait for when nobody does.
#pragma once

#include <string>

namespace game::settlers {

bool AreComing();              // somebody, soon after there is a plot
std::string GetNews();         // for the player
std::string GetPlotWarning();  // for who would put up one more; empty: somebody will come for it
void AskForPlot();             // when a letter or a request brings somebody and there is none for him
void ShowLack();               // of plots
void HideLack();               // one has been put up
void AnnounceNews();           // while a plot is empty and nobody is coming

}  // namespace game::settlers
