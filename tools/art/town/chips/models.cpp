/*
 * Joins set numbers with the functions that draw them and turns the drawings into frames. An Entry
 * holds its maker as one of four kinds of function, with or without a season, which gives either a
 * Plot, developed by FramesIn, or a finished ChipSet. RoofSnow is a maker in the same table and
 * walks through that table itself: WearsRoofSnow picks the buildings, PlotIn draws them, and what
 * differs between their snowy and bare frames becomes the snow. It relies on the rows standing in
 * ascending order of number.
 */
#include "tools/art/town/chips/models.h"

#include "tools/art/town/chips/defences.h"
#include "tools/art/town/chips/homes.h"
#include "tools/art/town/chips/learning.h"
#include "tools/art/town/chips/pastimes.h"
#include "tools/art/town/chips/shops.h"
#include "tools/art/town/chips/terrain.h"
#include "tools/art/town/chips/works.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
namespace {

Plot Planted(const Picture& plant) {
    Plot p(1, 1);
    // Both flags are set for every plant made here. A plot that does not turn is also passed over
    // by WearsRoofSnow.
    p.turns = false;
    p.walked_over = true;
    // The middle of the cell, which is 20 wide both ways.
    p.Put({10, 10, 0}, plant);
    return p;
}

// With the petals or leaves that it has shed.
Plot Shedding(const Sprite& tree) {
    Plot p = Planted(Upright(tree));
    // The capture copies the floor picture, so the function does not depend on `tree`, which the
    // table's makers pass as a temporary. Lay asks for colours by place on the ground, while the
    // picture is stored as seen on the screen, hence the conversion through Seen before the
    // lookup.
    p.Lay([shed = tree.floor](double x, double y) {
        const Point at = Seen({x - .5, y, .25});
        return shed.At(at.x, at.y);
    });
    return p;
}

// Its shadow, which the game makes translucent, and the ball itself.
ChipSet Ball(const Picture& ball) {
    // The origin is the middle of the 8 by 4 picture, so the disc with radii 3 and 1.5 fits around
    // it.
    Picture shadow(8, 4, {4, 2});
    shadow.Disc(0, 0, 3, 1.5, Night);
    // Two frames with one stratum each: frame 0 is the shadow and frame 1 the ball. Their order is
    // part of the set, so a new picture belongs after them.
    return {{{{shadow}}}, {{{ball}}}};
}

// The buildings of `chip` know no seasons. In winter an object from this set covers their roofs: its frame is the number
// of the building's set.
ChipSet RoofSnow(Season season) {
    ChipSet set;
    for (const Entry& entry : Entries()) {
        // This also keeps RoofSnow from meeting its own row, as ROOF_SNOW lies above SEASONAL.
        if (!entry.WearsRoofSnow()) continue;
        // The optional can be read without a test, because WearsRoofSnow has just found a maker
        // that gives a Plot.
        const Plot plot = *entry.PlotIn(season);
        // Outside winter the summer drawing stands in, which gives the frame its strata but no
        // snow to keep.
        ChipFrame snow{plot.Frame(season == Season::Winter ? season : Season::Summer).strata};
        // In winter this is the same plot drawn without a season. In other seasons it is a copy of
        // `snow` itself, so each pixel equals its partner and is erased, and the frame stays in
        // the set with empty pictures. It has to be a copy, since the loop below changes `snow`
        // while it compares.
        const ChipFrame bare = season == Season::Winter ? plot.Frame() : snow;
        // Strata are paired by index, so both drawings of a plot must be split into the same
        // strata in the same order.
        for (std::size_t i = 0; i < snow.strata.size(); ++i) {
            Stratum& stratum = snow.strata[i];
            EachPixel(stratum.picture.Area(), [&](int x, int y) {
                // What is the same with and without snow belongs to the building and goes; what is
                // left is the snow alone, at its place in the picture.
                if (stratum.picture.At(x, y) == bare.strata[i].picture.At(x, y)) stratum.picture.Erase(x, y);
            });
            // Shifts the snow by one against the stratum that it covers, so the two do not share
            // the same depth. Strata without a depth are left as they are.
            if (stratum.depth) ++stratum.depth->y;
        }
        // Fills the numbers between with empty frames, so that the index of a frame is the number
        // of its building. With 13 frames in the set and 14 as the next number, resize adds an
        // empty frame 13 and the snow becomes frame 14. A smaller number after a larger one would
        // cut off frames already made, which is why the table must ascend.
        set.resize(std::size_t(entry.number));
        set.push_back(snow);
    }
    return set;
}

}  // namespace

// Tells whether a set is a building that needs its snow from outside. The result comes from
// drawing the plot, not from a list, so a changed house can gain or lose its snow by its height
// alone.
bool Entry::WearsRoofSnow() const {
    constexpr double LOWEST_ROOF = 22;
    const auto* make = std::get_if<Plot (*)()>(&maker);
    // The cheap tests come first and spare the drawing of a plot. They drop sets that are no
    // model's own, sets that have seasons themselves, and makers that take a season or give a
    // ChipSet. "Hut without seasons" has a plain maker, yet falls out here by its model of -1.
    if (model < 0 || number >= SEASONAL || !make) return false;
    const Plot plot = (*make)();
    // The top must lie above the limit: a plot that ends at exactly 22 gets no snow.
    return plot.turns && plot.Top() > LOWEST_ROOF;
}

// get_if gives null unless the variant holds just that kind of function, so at most one branch is
// taken. A maker without a season ignores the argument. The two kinds that give a ChipSet have no
// plot and end in nullopt.
std::optional<Plot> Entry::PlotIn(Season season) const {
    if (const auto* make = std::get_if<Plot (*)()>(&maker)) return (*make)();
    if (const auto* make = std::get_if<Plot (*)(Season)>(&maker)) return (*make)(season);
    return std::nullopt;
}

// Ready-made sets are returned as their maker gives them.
ChipSet Entry::FramesIn(Season season) const {
    if (const auto* make = std::get_if<ChipSet (*)()>(&maker)) return (*make)();
    if (const auto* make = std::get_if<ChipSet (*)(Season)>(&maker)) return (*make)(season);
    // With both ChipSet kinds handled above, the maker must be one that gives a Plot, so PlotIn
    // returns a value here. A fifth kind in the variant would need a branch of its own before this
    // line. The season goes to Develop even when the maker itself takes none.
    return PlotIn(season)->Develop(season);
}

// The table is a static constant, so the span stays valid after the return and repeated calls
// share the same rows.
std::span<const Entry> Entries() {
    // Rows ascend by number, and new ones must keep to that, because RoofSnow grows its set in
    // this order. A maker's signature alone chooses its kind in the variant; the plus before a
    // lambda turns it into a plain function pointer. Rows that call a seasonal drawing with
    // Season::Summer fix it to one look and thereby count as makers without a season.
    static constexpr Entry all[] = {
        {-1, "Building site", 0, "Kouzi", "Kouzi", BuildingSite},
        {5, "Settlers' plot", 1, "Bosyu", "Boshu", SettlersPlot},
        {58, "Sake house", 2, "Sakaya", "Sakaya", SakeStall},
        {-1, "Dry field without seasons", 3, "Farm", "Field", +[] { return DryField(Season::Summer); }},
        {-1, "Hut without seasons", 4, "House", "House00", +[] { return ThatchedHut(Season::Summer); }},
        {99, "Star terrace", 5, "StarTerrace", "StarTerrace", StarTerrace},
        {49, "Ward gate", 6, "Kido", "Kido", WardGate},
        {98, "Moon mirror", 7, "MoonMirror", "MoonMirror", MoonMirror},
        {21, "Flower shop", 12, "Hanaya", "Hanaya", FlowerShop},
        {14, "Rice kitchen", 14, "Rice", "Meshiya", RiceKitchen},
        {88, "Sugoroku room", 16, "Sugoroku", "Sugorokujo", SugorokuRoom},
        {23, "Hall of State", 19, "Palace", "Daigokuden00", HallOfState},
        {24, "Street lamp", 20, "Lamp", "Bonfire", StreetLamp},
        {-1, "Brazier of the bow tower", 21, "Kagariya", "Kagariya", TowerBrazier},
        {-1, "Rice paddy without seasons", 22, "Ricefield", "Ricefield", +[] { return RicePaddy(Season::Summer); }},
        {34, "Greengrocer", 23, "Yaoya", "Yaoya", Greengrocer},
        {8, "Fishmonger", 24, "Sakanaya", "Sakanaya", Fishmonger},
        {41, "Draper", 25, "Gohukuya", "Gohukuya", Draper},
        {83, "Academy", 26, "Daigakuryo00", "Daigakuryo00", Academy},
        {84, "Well", 27, "Well", "Well", TownWell},
        {11, "Tea house", 28, "Chaya", "Chaya", TeaStall},
        {66, "Mallet-ball field", 29, "Gicchouba", "Gicchouba", MalletBallField},
        {-1, "Mallet ball", 30, "GicchouBall", "Ball00", +[] { return Ball(Sign(".WS.\nW44S\nW43U\n.SU.")); }},
        {40, "Ice shop", 31, "Kooriya", "Kooriya", IceShop},
        {56, "Curio house", 32, "Toubutuya", "Toubutuya", CurioHouse},
        {42, "Rice store", 33, "Warehouse", "Base", RiceStore},
        {43, "Craft Manor", 34, "Mansion", "Daidairi", CraftManor},
        {87, "Great inn", 35, "Inn", "Yadoya", GreatInn},
        {-1, "Granary", 36, "Kokumotusouko", "Kokumotusouko", Granary},
        {45, "Shrine", 37, "Jinja", "Jinja", WaysideShrine},
        {46, "Temple", 38, "Otera", "Otera", Temple},
        {48, "Fishing pavilion", 40, "Turidono", "Turidono", FishingPavilion},
        {25, "Bow tower", 41, "Archer", "Archer00", BowTower},
        {-1, "Bowman of the tower", 42, "Bowman", "Archer00", Bowman},
        {-1, "Lion dog", 43, "Statue00", "Statue00", LionDog},
        {53, "Road god", 44, "Dosojin", "Dosojin", RoadGod},
        {78, "Pagoda", 45, "Gojyunotoh", "Gojyunotoh", Pagoda},
        {-1, "Noble manor", 46, "Kizokuyashiki", "Kizokuyashiki", NobleManor},
        {44, "Travellers' inn", 47, "Kichinyado", "Kichinyado", TravellersInn},
        {79, "Great Buddha", 48, "Daibutuden", "Daibutuden", GreatBuddha},
        {51, "Fire post", 49, "AmuletR", "AmuletR", FirePost},
        {50, "Healing post", 50, "AmuletG", "AmuletG", HealingPost},
        {52, "Numbing post", 51, "AmuletY", "AmuletY", NumbingPost},
        {69, "Little archery", 52, "Koyumiya", "Koyumiya", LittleArchery},
        {47, "Oil seller", 53, "Aburaya", "Aburaya", OilSeller},
        {54, "Paper maker", 54, "Kamiya", "Kamiya", PaperMaker},
        {60, "Bun shop", 55, "Omanjyuya", "Omanjyuya", BunShop},
        {74, "Writing school", 56, "Shuujijyuku", "Shuujijyuku", WritingSchool},
        {61, "Soba shop", 57, "Sobaya", "Sobaya", SobaShop},
        {81, "Bath house", 58, "Yuya", "Yuya", BathHouse},
        {-1, "Kemari ball", 59, "Ball", "Ball00", +[] { return Ball(KemariBall()); }},
        {-1, "Bird feed", 60, "KachouenEsa", "KachouenEsa", BirdFeed},
        {55, "Smithy", 61, "Kajiya", "Kajiya", Smithy},
        {59, "Library", 62, "Toshoin", "Toshoin", Library},
        {86, "Make-up house", 63, "Keshouya", "Keshouya", MakeUpHouse},
        {85, "Honey shop", 64, "Hachimituya", "Hachimituya", HoneyShop},
        {75, "Treasure hall", 65, "Houmotsuden", "Houmotsuden", TreasureHall},
        {63, "Court sweets", 66, "Karagashiya", "Karagashiya", CourtSweets},
        {57, "Incense house", 67, "Koubokuya", "Koubokuya", IncenseHouse},
        {90, "Wooden gate", 68, "Gate0", "Gate0", WoodenGate},
        {91, "Vermilion gate", 69, "Gate1", "Gate1", VermilionGate},
        {92, "Phoenix gate", 70, "Gate2", "Gate2", PhoenixGate},
        {62, "Udon shop", 71, "Udonya", "Udonya", UdonShop},
        {64, "Acrobat hall", 72, "Sangakugoya", "Sangakugoya", AcrobatHall},
        {-1, "Bridge without seasons", 73, "Bridge1", "Redbridge", +[] { return RedBridge(Season::Summer); }},
        {-1, "Plank bridge", 74, "Bridge2", "Bridge", PlankBridge},
        {-1, "Fence of a clearing", 75, "Fance", "Fence", ClearingFence},
        {89, "Sleeping Nio", 76, "Velmobosatsu", "Velmobosatsu", SleepingNio},
        {3, "Bare ground", 1000, "Ground", "Land", Lawn},
        {4, "Wasteland", 1001, "Grass", "Land", Wasteland},
        {19, "Forest", 1002, "Forest", "Woods", Forest},
        {-1, "Tree", 1003, "Tree", "Woods", +[](Season s) { return Planted(WildTree(s, 38, 1)); }},
        {1, "Earth road", 1004, "Road0", "Roads", EarthRoad},
        {94, "Firefly pond", 1005, "FireflyPond", "Gardens", FireflyPond},
        {10, "Pine", 1006, "Pinetree0", "Plants", +[](Season s) { return Planted(Upright(PineTree(s))); }},
        {9, "Earthen wall", 1008, "Wall", "Wall", TownWall},
        {29, "River", 1009, "River0", "River", River},
        {12, "Bamboo", 1010, "Bamboo0", "Plants", +[](Season s) { return Planted(Upright(Bamboo(s))); }},
        {18, "Maple", 1011, "Maple0", "Plants", +[](Season s) { return Shedding(MapleTree(s, 1)); }},
        {20, "Plum", 1012, "Plum0", "Plants", +[](Season s) { return Planted(Plum(s)); }},
        {33, "Stone lantern", 1013, "Tohroh0", "Plants", StoneLantern},
        {2, "Cleared plot", 1014, "FacilityGround", "Land", ClearedPlot},
        {6, "Thatched hut", 1015, "House00", "Houses", ThatchedHut},
        {13, "Plank house", 1016, "House01", "Houses", PlankHouse},
        {15, "Tiled house", 1017, "House02", "Houses", TiledHouse},
        {30, "Azalea", 1018, "Azalea", "Plants", +[](Season s) { return Planted(Azalea(s)); }},
        {31, "Hydrangea", 1019, "Hydrangea", "Plants", +[](Season s) { return Planted(Hydrangea(s)); }},
        {27, "Cherry", 1020, "Cherry", "Plants", +[](Season s) { return Shedding(CherryTree(s)); }},
        {32, "Chrysanthemum", 1021, "Kiku", "Plants", +[](Season s) { return Planted(Chrysanthemum(s)); }},
        {35, "Bellflower", 1022, "Bellflower", "Plants", +[](Season s) { return Planted(Bellflower(s)); }},
        {28, "Willow", 1023, "Willow", "Plants", +[](Season s) { return Planted(Upright(Willow(s))); }},
        {80, "Infirmary", 1024, "Yakuin", "Halls", Infirmary},
        {71, "Ranch", 1025, "Bokujou", "Gardens", Ranch},
        {65, "Boating pond", 1026, "Hunaasobi", "Gardens", BoatingPond},
        {73, "Aviary garden", 1027, "Kachouen", "Gardens", AviaryGarden},
        {67, "Kagura stage", 1028, "Kaguraden", "Halls", KaguraStage},
        {39, "Kemari ground", 1029, "Kemariba", "Games", KemariGround},
        {70, "Rooster pageant", 1030, "Toukeijou", "Games", RoosterPageant},
        {72, "Petting yard", 1031, "Hureaihiroba", "Gardens", PettingYard},
        {76, "Poetry pavilion", 1032, "Wakajyuku", "Halls", PoetryPavilion},
        {-1, "Roosters", 1033, "ToukeijouChicken", "Games", Roosters},
        {38, "Go parlour", 1034, "Gokaijo", "Games", GoParlour},
        {77, "Music hall", 1035, "Kangenjyuku", "Halls", MusicHall},
        {68, "Sumo hut", 1036, "Sumogoya", "Games", SumoHut},
        {82, "Hot spring", 1037, "Onsen", "Gardens", HotSpring},
        {16, "Storehouse home", 1038, "House03", "Houses", StorehouseHome},
        {17, "Little palace", 1039, "House04", "Houses", LittlePalace},
        {93, "Mountain path", 1040, "Road1", "Roads", MountainPath},
        {-1, "Paved road", 1041, "Road2", "Roads", PavedRoad},
        {96, "Rocky hill", 1042, "Yama", "Woods", RockyHill},
        {-1, "Snow on the roofs of `chip`", ROOF_SNOW, "RoofSnow", "Snow", RoofSnow},
        {22, "Talking green", 1044, "Hiroba", "Gardens", TalkingGreen},
        {36, "Camellia", 1045, "Yabutubaki", "Plants", +[](Season s) { return Planted(Camellia(s)); }},
        {97, "Moon cottage", 1046, "Velmohouse", "Houses", MoonCottage},
        {37, "Pampas grass", 1047, "Susuki", "Plants", +[](Season s) { return Planted(Pampas(s)); }},
        {7, "Dry field", 1048, "Farm", "Gardens", DryField},
        {26, "Rice paddy", 1049, "Ricefield", "Gardens", RicePaddy},
        {95, "Bridge", 1050, "Bridge", "River", RedBridge},
    };
    return all;
}

}  // namespace art::chip
