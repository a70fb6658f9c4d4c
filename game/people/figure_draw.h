// Puts a person together. The sprites of a frame of the package "body" name slots in place of pictures, and each slot
// is filled with that person's own head, clothes, hat, luggage or food (content/pictures/body/README.md).
#pragma once

#include <cstdint>
#include <span>

#include "library/types/geometry/point.h"

namespace library {
class Graphics;
class ResourceManager;
}  // namespace library

namespace game {

enum class Costumes : int32_t { Plain, Naked, Travel };

struct FaceFlag {
    enum : int32_t {
        LineEye = 1,
        SmileEye = 2,
        OpenEye = 4,
        OpenMouth = 8,
        Sweat = 16,
        Minogasa = 32,  // the straw hat for rain, in place of the job's
        Bag = 64,
        Box = 128,
        Hot = 256,     // a red face
        HideHat = 512  // the job's
    };
};

// What a person looks like at this moment. Numbers are those of pictures; −1 is none.
struct Figure {
    int32_t head = -1;
    int32_t clothes = -1;  // in the package "body", so from 100 on
    int32_t back = -1;     // there too: what the job carries while there is no luggage
    int32_t cap = -1;      // the person's own, always worn
    int32_t hat = -1;      // the job's
    int32_t straps = 1;    // which of three hold the luggage; 0 shows none
    bool is_female = false;
    bool is_child = false;
    bool is_resident = false;              // takes the job's hat off for a bust
    bool trims_head = false;               // the job's hat replaces the top of the head
    int32_t face = 0;                      // of FaceFlag
    std::span<const int32_t> gadget = {};  // in the hands: picture, its state, and perhaps the frame of its plate
};

class FigureDraw {
public:
    // They outlive the drawer.
    struct Packages {
        const library::ResourceManager &body, &head, &cap, &bag, &gadget;
        const library::ResourceManager* game = nullptr;  // has the red face
    };

    explicit FigureDraw(const Packages& packages) : packages_(packages) {}

    // A frame of a set of "body", with the feet at (x, y). The frame wraps around and may be a mirrored one. Without a
    // figure only what belongs to nobody is drawn, such as the empty boat. `ride_offset` moves all but a mount;
    // Point::Null leaves the mount alone.
    void Draw(library::Graphics& g, float x, float y, int32_t set, int32_t frame, const Figure* figure,
              const library::Point& ride_offset = {0, 0}) const;

    // The same on the map, lifted by the position's height.
    void Render(library::Graphics& g, const library::PointF& position, float depth, int32_t set, int32_t frame,
                const Figure* figure, const library::Point& ride_offset = {0, 0}) const;

private:
    Packages packages_;
};

}  // namespace game
