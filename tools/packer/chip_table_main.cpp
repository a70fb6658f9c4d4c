// Prints a table of all sprite sets of the town and the chip models that they show.
#include <iostream>

#include "tools/art/town/chips/models.h"

namespace {

using art::Plot;

// Objects are numbered by their position in the plot. <br> parts them, since a real line break
// would end the table row. Roof snow comes last and has no number.
void PrintObjects(const art::chip::Entry& entry, const Plot& plot) {
    int index = 0;
    for (const auto& [what, first, count, manner, set] : plot.objects) {
        std::cout << (index ? "<br>" : "") << index << ": frame " << first + manner.rest;
        if (set >= 0) std::cout << " of set " << set;
        // `loop` counts frames from `first`: with first 12 and loop 4 it plays to 12 + 4 - 1 = 15.
        if (manner.loop) std::cout << ", plays to " << first + manner.loop - 1 << " wait " << manner.wait;
        if (!manner.shown) std::cout << ", off";
        std::cout << " (" << what << "; " << first << "-" << first + count - 1 << ")";
        ++index;
    }
    if (entry.WearsRoofSnow()) std::cout << (index ? "<br>" : "") << "snow";
}

void PrintPlaces(const Plot& plot) {
    int group = -1;
    for (const Plot::Place& place : plot.places) {
        // The heading is printed when the group differs from that of the place before, so a group
        // whose places are not adjacent gets it again.
        if (place.group != group) std::cout << (group < 0 ? "" : "<br>") << place.group << ":";
        group = place.group;
        const art::Point at = plot.InChip(place.at);
        std::cout << " (" << at.x << ", " << at.y << ") "
                  << "RLDU"[static_cast<int>(place.facing)];
    }
}

}  // namespace

int main() {
    std::cout << "|model|name|set|size|turned|frames|objects|places|\n|-|-|-|-|-|-|-|-|\n";
    for (const art::chip::Entry& entry : art::chip::Entries()) {
        // Without a plot the size reads "below" and the cells for objects and places stay empty.
        // Their bars are still printed, so the row keeps its eight columns.
        const std::optional<Plot> plot = entry.PlotIn(art::Season::Summer);
        std::cout << "|" << (entry.model < 0 ? "-" : std::to_string(entry.model)) << "|" << entry.title << "|"
                  << entry.number << "|";
        if (plot) std::cout << plot->wide << "x" << plot->deep << "|";
        else std::cout << "below|";
        std::cout << (plot && plot->turns ? std::to_string(plot->TurnedFrame()) : "-") << "|"
                  << entry.FramesIn(art::Season::Summer).size() << "|";
        if (plot) PrintObjects(entry, *plot);
        std::cout << "|";
        if (plot) PrintPlaces(*plot);
        std::cout << "|\n";
    }
}
