// Food and drink. The sets show the first picture; the game puts the shop's own in its place.
#include "tools/art/people/layout.h"
#include "tools/packer/package.h"

namespace art::content {

void Paint(pack::Package& package) {
    for (int dish = 0; dish < DISHES; ++dish) package.Image(dish).Put(DishSheet(Dish(dish)), {});

    const pack::Sheet& any = package.Image(0);
    constexpr Point ON_COUNTER{DISH_CELL.x, DISH_CELL.y};
    package.Set("Food", {{any.Cut(DishSource(0), ON_COUNTER)}});
    package.Set("Plate2", {{any.Cut(PlateSource(0), ON_COUNTER)}});
    pack::Frames plates;  // counted from the corner of the slot in a body's frame
    for (int eaten = 0; eaten < PLATES; ++eaten) plates.push_back({any.Cut(PlateSource(eaten))});
    package.Set("Plate", plates);
}

}  // namespace art::content
