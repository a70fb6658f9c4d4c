/*
 * Stores two pictures for each kind of luggage under consecutive numbers: the sheet behind at
 * twice the luggage's value, the sheet over at the next.
 */
#include "tools/art/people/folk.h"
#include "tools/art/people/layout.h"
#include "tools/packer/package.h"

namespace art::content {

void Paint(pack::Package& package) {
    for (Luggage luggage : {Luggage::Bag, Luggage::Box}) {
        const int first = 2 * int(luggage);
        package.Image(first).Put(BehindSheet(LuggageOf(luggage)), {});
        package.Image(first + 1).Put(OverSheet(LuggageOf(luggage, 1), LuggageOf(luggage, 2), LuggageOf(luggage, 3)),
                                     {});
    }
}

}  // namespace art::content
