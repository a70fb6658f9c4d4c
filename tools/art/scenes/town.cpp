#include "tools/art/scenes/town.h"

#include "tools/art/people/beasts.h"
#include "tools/art/people/cast.h"
#include "tools/art/town/catalogue.h"
#include "tools/art/town/painted.h"

namespace art {
namespace {

constexpr int CANAL = 19;  // runs along x from here, two cells wide

void LayGround(Ground& g) {
    g.Lay(Floor::Earth, -20, 6, 60, 7);  // the main street, paved in the middle
    g.Lay(Floor::Earth, 9, -6, 2, 25);   // the lane from the gate to the bridge
    g.Lay(Floor::Earth, 9, 21, 2, 10);
    g.Lay(Floor::Earth, 17, 13, 12, 4);  // the market
    g.Lay(Floor::Flags, -20, 9, 60, 2);
    g.Lay(Floor::Flags, 14, 16, 1, 3);
    g.Lay(Floor::Garden, 4, 15, 4, 3);
    g.Lay(Floor::Water, -20, CANAL, 60, 2);
}

struct Place {
    std::string_view name;
    double x, y;
    int kind = 0;  // of a plant
};

constexpr Place THINGS[] = {
    {"cloth_shop_green", -3.2, 6.6},
    {"watch_tower", 1, 7.4},
    {"storehouse", 3, 6.5},
    {"town_hall", 5.6, 5.5},
    {"dyer", 11.4, 6.5},
    {"sake_house", 13.6, 6.5},
    {"fan_maker", 15.8, 6.5},
    {"sake_house_blue", 18, 6.5},
    {"cloth_shop", 20.2, 6.5},
    {"noble_hall", 3.9, 13},
    {"shrine", 13, 12.9},
    {"red_gate", 13.5, 17.2},
    {"tea_house", 13, 21.7},
    {"street_lantern", 7.6, 11},
    {"street_lantern", 11.2, 11.4},
    {"street_lantern", 2.2, 11.6},
    {"street_lantern", 11.2, 4.4},
    {"street_lantern", 8, 17.6},
    {"stone_lantern", 12.6, 16.4},
    {"stone_lantern", 15.4, 16.4},
    {"well", 12.2, 2},
    {"rice_bales", 2.2, 8},
    {"barrels", 15.2, 8.1},
    {"lantern_line", 18, 12},
    {"parasol", 15, 22.2},
    {"bench", 14, 24},
    {"carriage", -1.4, 11},
};

constexpr Place PLANTS[] = {
    {"pine", 8.6, -2},         {"pine", 5.5, -2, 1},      {"pine", 13, -1.4},        {"pine", 2.6, 4},
    {"pine", 7, 2.8, 1},       {"pine", 14.4, 3.6, 1},    {"pine", -.8, 4.4},        {"pine", 24.2, 15.4},
    {"pine", 3.2, 17},         {"cherry", 6.8, -1.2},     {"cherry", 1, 4.4, 1},     {"cherry", 16, 4},
    {"cherry", 11.4, 17.2},    {"cherry", 1.8, 15.6},     {"maple", 4.8, 3},         {"maple", 11.6, 15.6, 1},
    {"cherry", 16.8, 17.4, 2}, {"cherry", 18.8, 22.2, 1}, {"maple", 15.4, 2.4},      {"willow", 7.6, 21},
    {"willow", 2.2, 17.8},     {"bamboo", 18, 4},         {"bamboo", 10.6, 23.2, 1}, {"bush", 6.8, 15},
    {"bush", 2.8, 13.4, 1},
};

constexpr Place PIECES[] = {
    {"pond", 4.1, 15},         {"crane", 4.8, 16},          {"irises", 6.2, 16.7},
    {"banner_purple", 5, 8.5}, {"banner_purple", 8.3, 8.5}, {"carp_streamers", 23.4, 11.6},
    {"cat", 14.4, 11.4},
};

// A wall or a hedge of so many cells.
void Row(Diorama& d, const std::string& name, double x, double y, int cells, bool turned = false) {
    for (int i = 0; i < cells; ++i) {
        const char* part = i == 0 ? "_start" : i + 1 == cells ? "_end" : "_middle";
        d.Put(Thing(name + part, turned), x + (turned ? 0 : i), y + (turned ? i : 0));
    }
}

void Furnish(Diorama& d) {
    for (const Place& p : THINGS) d.Put(Thing(p.name), p.x, p.y);
    for (const Place& p : PLANTS) d.Put(Plant(p.name, d.season, p.kind), p.x, p.y);
    for (const Place& p : PIECES) d.Put(Piece(p.name), p.x, p.y);
    Row(d, "town_wall", -1.5, .8, 10);
    Row(d, "town_wall", 11.5, .8, 8);
    Row(d, "garden_wall", 3.6, 17.8, 4);
    Row(d, "garden_wall", 7.6, 15.2, 3, true);
    d.Put(Thing("boat"), 15.4, CANAL + .5, -Ground::WATER_DEPTH);
    d.Put(Piece("ducks"), 19, CANAL + .4, -Ground::WATER_DEPTH);
}

const Look& Trade(std::string_view name) {
    for (const Person& p : Trades())
        if (p.name == name) return p.look;
    return Trades().front().look;
}

struct Passer {
    std::string_view trade;
    double x, y;
    Facing facing = Facing::Down;
    Pose pose = Pose::Stand;
    int frame = 0;
};
constexpr Passer PASSERS[] = {
    // the main street
    {"carpenter", 2.4, 9.2, Facing::Right, Pose::Work, 1},
    {"ox_cart_driver", 2.2, 10.7, Facing::Right},
    {"fishmonger", 4, 9.4, Facing::Right, Pose::Walk, 0},
    {"courtier", 6.2, 10},
    {"drummer", 7.5, 9.1, Facing::Right, Pose::Work, 0},
    {"dancer", 6.2, 11.6, Facing::Right},
    {"court_lady", 8.6, 10.7, Facing::Right},
    {"child_with_a_top", 9.8, 9.3},
    {"girl_with_pinwheel", 10.6, 10.2},
    {"monk", 12, 11.2, Facing::Right, Pose::Walk, 2},
    {"tea_girl", 14, 9.2},
    {"lady_with_umbrella", 15, 10.8},
    {"pedlar", 17.2, 10.6, Facing::Right, Pose::Walk, 0},
    {"wrestler", 19, 9.6},
    // the gate
    {"guard", 8.5, 2.7},
    {"guard", 11.6, 2.6},
    // garden, ball game, shrine
    {"poet", 7.3, 15.3},
    {"kickball_player", 10.2, 13, Facing::Down, Pose::Walk, 2},
    {"nurse", 9.8, 16.6, Facing::Left, Pose::Walk, 0},
    {"priestess", 14.2, 17},
    {"lute_player", 12.2, 18, Facing::Right},
    // market and canal
    {"night_watchman", 17, 14.4, Facing::Right},
    {"old_man", 21.6, 15, Facing::Up},
    {"fisher", 17.4, 18.7},
    {"farmer", 10.4, 21.6, Facing::Right, Pose::Work, 0},
};

struct Walker {
    int resident;
    double x, y;
    Facing facing;
    int frame;
};
constexpr Walker WALKERS[] = {
    {22, 4.4, 11, Facing::Right, 0},  {3, 8.4, 12.6, Facing::Left, 0},  {8, 12.8, 9.6, Facing::Right, 2},
    {17, 9.2, 14.8, Facing::Down, 2}, {14, 16.8, 9.2, Facing::Down, 0}, {27, 20.6, 10.8, Facing::Left, 2},
    {31, 15.8, 23.4, Facing::Up, 0},
};

void PeopleStreets(Diorama& d) {
    for (const Passer& p : PASSERS) d.Stand(DrawFigure(Trade(p.trade), {p.pose, p.frame, p.facing}), p.x, p.y);
    for (const Walker& w : WALKERS)
        d.Stand(DrawFigure(Resident(w.resident), {Pose::Walk, w.frame, w.facing}), w.x, w.y);
    d.Stand(DrawRider(Mounts()[0], &Trade("archer"), 1, Facing::Down), 10.1, 7.9);
    d.Stand(DrawRider(Mounts()[2], nullptr, 0, Facing::Right), 1.4, 11.8);
}

struct Stall {
    std::string_view name;
    double x, y;
    int seller;
};
constexpr Stall MARKET[] = {{"stall_fruit", 17.8, 12.9, 5},
                            {"stall_fish", 19.6, 12.9, 9},
                            {"stall_dumplings", 21.4, 12.9, 12},
                            {"stall_toys", 18.4, 15.2, 16},
                            {"stall_fruit", 20.2, 15.2, 21}};

// People behind counters, on the bridge, in the gate.
void PeopleThings(Diorama& d) {
    for (const Stall& s : MARKET) {
        const int stall = d.Put(Thing(s.name), s.x, s.y);
        d.Stand(DrawFigure(Resident(s.seller), {}), s.x + .5, s.y + .3, 0, stall);
    }
    const int gate = d.Put(Thing("town_gate"), 8.5, .4), bridge = d.Put(Thing("bridge"), 9, CANAL - .4);
    d.Stand(DrawFigure(Trade("traveller"), {Pose::Walk, 0, Facing::Down}), 10.1, 1.5, 0, gate);
    d.Stand(DrawFigure(Resident(40), {Pose::Walk, 0, Facing::Down}), 10.2, CANAL + 1.2, 12, bridge);
    d.Stand(DrawFigure(Resident(41), {Pose::Walk, 2, Facing::Left}), 9.8, CANAL, 8, bridge);
}

}  // namespace

Diorama TrialTown(int width, int height, Point corner, Season season) {
    Diorama d(width, height, corner, season);
    LayGround(d.ground);
    Furnish(d);
    PeopleThings(d);
    PeopleStreets(d);
    return d;
}

}  // namespace art
