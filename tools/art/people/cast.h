// Extras: the trades that stand in shops, on stages and on the title, drawn whole. The game's own people are in folk.h.
#pragma once
#include <span>

#include "tools/art/people/figure.h"

namespace art {

struct Person {
    std::string_view name;
    Look look;
    Moment best = {};  // shows the trade best
};
std::span<const Person> Trades();

}  // namespace art
