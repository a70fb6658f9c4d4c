// A small scene seen from the front, as on a picture scroll: sky, something in the distance, a floor, and who stands on it.
// It is painted from the back to the front. Places are those of feet.
#pragma once
#include "tools/art/base/season.h"
#include "tools/art/interface/shapes.h"

namespace art {

class Tableau : public Picture {
public:
    static constexpr int WIDTH = 180, HORIZON = 46;

    enum class Sky { Day, Evening, Night, Rain };
    enum class Floor { Lawn, Earth, Paving, Snow };

    Tableau(int height, Sky);

    // What stands on the horizon.
    void Hills(Season);
    void Roofs();                                    // of the capital, far away
    void Wall();                                     // of earth, under tiles
    void Hall(int middle, int bays, const Ramp& roof);
    void Cottage(int middle, bool lit = false);      // under thatch
    void Curtain(const Ramp& cloth);                 // of a feast, in stripes
    void Lay(Floor, Season = Season::Spring);        // all below the horizon
    void Moonlight();                                // over all so far but the sky
    void Glow(Point middle, int reach);              // of a fire, on the floor

    void Stand(const Picture& thing, Point foot);  // with its shadow
    void Mat(Rect area, const Ramp& cloth);
    void Strew(const Picture& flake, int count, Point drift = {});  // petals, snow or rain over the whole scene

private:
    Picture sky_;
};

Picture Fire(int width, int height, int beat);  // stands on its origin

}  // namespace art
