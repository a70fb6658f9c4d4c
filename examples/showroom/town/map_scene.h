// What a page with a town is made of. The page itself (map_form.h) knows no model and no picture: any folder of
// models with a map can be walked over and built on by describing it here.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "library/types/geometry/location.h"

namespace framework {
class VfMapChip;
}  // namespace framework

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace showroom {

struct MapScene {
    struct Tool {
        std::string name;
        int32_t model;
    };
    struct Lamp {
        int32_t model;
        int32_t color;   // RGB
        int32_t radius;  // pixels
    };
    struct Figure {
        int32_t look;  // counts from 0
        int32_t dir;
        int32_t steps;   // ticks that it has been walking; 0: it stands
        int32_t ticks;   // that it has lived
        int32_t on;      // the model under its feet
        int32_t visits;  // the model whose seat it has reached; −1: none
        int32_t group;   // of that seat
    };

    std::shared_ptr<void> holder;  // keeps the models loaded
    std::string folder, file;
    int32_t ground = -1;       // fills an emptied cell
    library::Location middle;  // where the camera begins
    bool standsBack = false;   // where a pixel is three dots or more, the camera begins with one dot less
    uint32_t sky = 0xFF000000, nightSky = 0xFF000000;
    int32_t moonlight = 0x5A62A0;  // RGB

    std::vector<Tool> tools;     // what the player can build
    std::vector<int32_t> flat;   // models that are lit corner by corner
    std::vector<int32_t> walls;  // models whose borders cast shadows
    std::vector<Lamp> lamps;
    std::shared_ptr<library::Seb> dust;  // rises where something is built or destroyed; may be null

    int32_t people = 0;
    int32_t riders = 0;              // the first so many of them visit nothing
    int32_t headStart = 0;           // ticks that they have been about when the page opens
    std::vector<int32_t> shops;      // models at which they queue
    std::vector<std::string> words;  // what they say, each his own and at his own time
    std::function<void(library::Graphics& g, float x, float y, const Figure& figure)> drawFigure;  // its feet are there

    // A scene may do without these.
    std::function<void()> nextSeason;
    std::function<void(library::Graphics& g, float width, float height, bool night)> drawSky;
    std::function<void(library::Graphics& g, const framework::VfMapChip& chip)> drawEdge;  // of the last row or column
    // By night, over a building.
    std::function<void(library::Graphics& g, const framework::VfMapChip& chip, int32_t ticks)> drawGlow;
};

}  // namespace showroom
