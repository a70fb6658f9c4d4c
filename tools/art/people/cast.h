// The people of the town: trades with clothes and tools of their own, and the residents, who are
// put together from a stock of faces and garments.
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

struct Face {  // only the head is filled in
    std::string_view name;
    bool woman;
    Look look;
};
struct Garment {  // only the clothes are
    std::string_view name;
    Look look;
};
std::span<const Face> Faces();
std::span<const Garment> Garments();

Look CutFor(Look garment, Build);  // the same cloth as a man, a woman or a child wears it
Look Dressed(const Face&, const Look& garment);
Look Resident(int number);  // the same number is always the same person

}  // namespace art
