// Every sprite set of the packages `chip` and `season_chip`, and the chip model that it shows.
#pragma once
#include <span>
#include <variant>

#include "tools/art/town/plot.h"

namespace art::chip {

constexpr int ROOF_SNOW = 1043;

struct Entry {
    static constexpr int SEASONAL = 1000;

    int model;               // its id in the table of chips; -1: the set is no model's own
    std::string_view title;  // in plain words
    int number;              // of the set, as the table of chips gives it: from SEASONAL on in `season_chip`
    std::string_view set, image;
    std::variant<Plot (*)(), Plot (*)(Season), ChipSet (*)(), ChipSet (*)(Season)> maker;

    std::optional<Plot> PlotIn(Season) const;  // none for sets that are put together otherwise
    ChipSet FramesIn(Season) const;
    bool WearsRoofSnow() const;  // as its last object: the frame `number` of the set ROOF_SNOW
};

std::span<const Entry> Entries();

}  // namespace art::chip
