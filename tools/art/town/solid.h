// Small solid models. One unit = one pixel; a cell is 20 x 20 units; z points up.
//   screen x = x - y        screen y = (x + y) / 2 - z
// So every edge along x or y becomes a clean 2:1 line, and one unit of wall is one pixel of picture.
#pragma once
#include <string_view>
#include <vector>

#include "tools/art/base/palette.h"

namespace art {

constexpr double CELL = 20;

struct V3 {
    double x = 0, y = 0, z = 0;
    constexpr V3 operator+(V3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr V3 operator-(V3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr V3 operator*(double k) const { return {x * k, y * k, z * k}; }
};
constexpr double Dot(V3 a, V3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr V3 Cross(V3 a, V3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

// Where a surface looks in the picture. Left is lit, Right lies in shade.
enum class Aspect : uint8_t { Top, Left, Right, BackLeft, BackRight, Round };

// How a surface is worked; the patterns themselves are in surface.cpp.
enum class Grain : uint8_t {
    Flat,
    Planks,
    Boards,
    Tiles,
    TileEnds,
    Ridge,
    Shingles,
    Thatch,
    Blocks,
    Lozenge,
    Lattice,
    Paper,
    Stripes,
    Scallops,
    Bales,
    Rope,
    Flags,
    Rafters,
    Leaves,
    Curtain,
    Strata,
    Logs
};
enum class Glow : uint8_t { None, Window, Lamp };  // what shines by night

struct Finish {
    Grain grain = Grain::Flat;
    Ramp ramp = ramp::wood;
    int lift = 0;  // tones lighter or darker than usual
    Glow glow = Glow::None;
    bool operator==(const Finish&) const = default;
    constexpr Finish Up(int n) const {
        Finish f = *this;
        f.lift += n;
        return f;
    }
};

struct Surface {
    Finish finish;
    Aspect face;
    uint16_t part;                      // parts are drawn apart by a soft line
    std::vector<std::string_view> art;  // rows of a typed picture instead of the finish
    bool mirrored = false;              // the picture is read from its other end
    bool before = false;                // hides people who stand in the thing
};
struct Tri {
    V3 a, b, c;
    double u[3], v[3];
    uint32_t surface;
};
struct Puff {  // a ball
    V3 at, r;
    uint32_t surface;
};
struct Lamp {  // a pool of light by night
    V3 at;
    double reach;
    Glow from;
};
struct Box {
    double x0, y0, z0, x1, y1, z1;
};
struct Footprint {  // seen from above
    double x0 = 0, y0 = 0, x1 = 0, y1 = 0;
};

struct Cut {  // of a finish: what of it lies between the first corner and the third
    double u0, v0, u1, v1;
};

class Model {
public:
    std::vector<Surface> surfaces;
    std::vector<Tri> tris;
    std::vector<Puff> puffs;
    std::vector<Lamp> lamps;

    double NextCoat() { return .001 * ++coats_; }  // how far what is painted next lies before its wall
    void Part() { ++part_; }                       // what follows is drawn apart
    void Before(bool on) {                         // what follows stands before people inside
        before_ = on;
        Part();
    }

    void Quad(V3 a, V3 b, V3 c, V3 d, Aspect, const Finish&, const Cut&);
    void Mesh(V3 a, V3 b, V3 c, V3 d, const double uv[8], uint32_t surface);
    uint32_t AddSurface(const Finish&, Aspect, std::vector<std::string_view> art = {});

    Box AddBox(Box b, const Finish& side) { return AddBox(b, side, side); }
    Box AddBox(Box, const Finish& side, const Finish& top);
    void Pole(double x, double y, double z0, double z1, double width, const Finish&);
    void Stake(V3 a, V3 b, double width, const Finish&);                                  // a leaning post
    void Beam(const std::vector<V3>& path, double width, double height, const Finish&);   // follows a line
    void Crest(const std::vector<V3>& path, double width, double height, const Finish&);  // peaked, one side lit
    void Cone(double x, double y, double z0, double z1, double r0, double r1, const Finish&);
    void Drum(double x, double y, double z0, double z1, double r, const Finish& side, const Finish& top);
    void AddPuff(V3 at, V3 radii, const Finish&);
    void AddLamp(V3 at, double reach, Glow from = Glow::Lamp) { lamps.push_back({at, reach, from}); }

    void Add(const Model&, V3 at = {});
    Model Turned() const;  // x and y change places: the front looks the other way
    double Top() const;    // height of the highest point

private:
    uint16_t part_ = 1;
    bool before_ = false;
    int coats_ = 0;
};

}  // namespace art
