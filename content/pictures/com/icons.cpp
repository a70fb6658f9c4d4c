// The frames of `Icon` are the numbers that the data tables give in their icon columns: see README.md.
#include "tools/art/interface/icons.h"

#include "content/pictures/com/com.h"
#include "tools/art/interface/shapes.h"

namespace art::content {
namespace {

// Item 110, for example, has its icon in frame 310.
constexpr int ITEMS = 200;  // plus the item's id

// The names take the frames from `first` on, one each, and their pictures go to the sheet called
// `image`.
struct Run {  // of consecutive frames
    int first;
    const char* image;
    // Views of string literals, which outlive the list that Runs returns.
    std::vector<std::string_view> names;
};

// Frames between the runs stay empty, such as 27 to 29. A run must end before the next one starts,
// or the later one replaces its last frames. The run at ITEMS + 10 has 25 names and so ends at
// 234, before 240. One picture may stand in several runs: "food" is frame 0 on IconCulture and
// frame 33 on Icon.
std::vector<Run> Runs() {
    return {
        {0, "IconCulture", {"food", "life", "amusement", "culture"}},
        {4, "Icon2", {"environment", "shop", "festival"}},
        {7, "Icon2", {"chest", "build", "research", "land_tablet", "amulet"}},
        {12, "Icon", {"people", "heart", "rank", "efficacy", "energy", "raid", "quest", "trophy"}},
        {20, "IconVehicle", {"horse", "ox", "camel", "eagle", "turtle", "cloud", "cart"}},
        {30, "Icon", {"work", "life", "shop", "food", "amusement", "culture", "environment", "defence"}},
        {40, "Icon", {"wrestler", "ball", "poem", "horse", "music", "dango", "fish", "timber", "calendar", "lock"}},
        {ITEMS, "IconItem", {"money", "points"}},
        {ITEMS + 3, "IconItem", {"land_tablet", "letter", "spirit_card"}},
        {ITEMS + 10,
         "IconItem",
         {"rice_sack", "miso",         "seeds",  "brush", "sandals", "ball",      "flute",        "amazake", "broth",
          "rods",      "curtain",      "bonsai", "knife", "sign",    "incense",   "garden_stone", "screen",  "saddle",
          "kettle",    "strong_stone", "book",   "koto",  "reed",    "gold_leaf", "dragon_jewel"}},
        {ITEMS + 40, "IconChip", {"stone_lantern", "well", "road_god", "rooster", "dice", "goat", "firefly"}},
        {ITEMS + 50,
         "IconChip",
         {"pampas", "azalea", "bellflower", "willow", "hydrangea", "plum", "chrysanthemum", "camellia", "maple",
          "flower"}},
        {ITEMS + 100, "EquipIcon", {"fire_amulet", "numbing_amulet", "healing_amulet"}},
    };
}

// Frames follow the order of the names, and the shift applies to all of them alike.
std::vector<Picture> Icons(std::initializer_list<std::string_view> names, Point shift = {}) {
    std::vector<Picture> all;
    for (std::string_view name : names) all.push_back(Moved(Icon(name), shift));
    return all;
}

}  // namespace

void PaintIcons(pack::Package& package) {
    // The highest frame is that of the last plan, 200 + 169 = 369, so there must be 370.
    pack::Frames frames(ITEMS + LAST_PLAN + 1);
    for (const Run& run : Runs()) {
        int frame = run.first;
        // Checked access: a run that goes beyond the table throws instead of writing past its end.
        for (std::string_view name : run.names) frames.at(frame++) = {package.Image(run.image).Add(Icon(name))};
    }
    // Plans are drawn by PlanIcon rather than looked up by name. They fill frames 310 to 369,
    // right up to the end of the table, and the nearest run before them ends at 302.
    for (int item = FIRST_PLAN; item <= LAST_PLAN; ++item)
        frames[ITEMS + item] = {package.Image("IconTechnology").Add(PlanIcon(item))};
    package.Set("Icon", frames);

    // The order of the names is the order of the frames, so a new icon in the middle would
    // renumber those behind it.
    SetOn(package, "MenuIcon", "MenuIcon",
          Icons({"build", "research", "people", "hall", "help", "settings", "spirit_card", "flag", "shop"}, {1, 1}));
    SetOn(package, "Saveload", "Saveload", Icons({"save", "pause"}));
    SetOn(package, "Point", "Point", Icons({"points"}));
    SetOn(package, "Money", "MoneyIcon", {Enlarged(Icon("money"), 3)});
    SetOn(package, "GoldBag", "Resource", {Standing(Icon("purse"))});
    SetOn(package, "Check", "Check", Icons({"yes"}, {-2, -3}));
    SetOn(package, "Efficacy", "Efficacy", Icons({"efficacy"}));
    SetOn(package, "Heya", "Resource", Icons({"life"}));
    // Frame 0 is the day, frame 1 the night.
    SetOn(package, "Clock", "Clock", Icons({"sun", "night"}));
    SetOn(package, "Smile", "Face", Icons({"smile"}));
    SetOn(package, "Temper", "Temper", Icons({"smile", "raid"}));
    SetOn(package, "Friendship", "Friendship", Icons({"heart"}));
    // Two pictures of different origin in one set: the icon first, then a small enlarged disc.
    SetOn(package, "Mana", "Mana", {Icon("energy"), Enlarged(Embossed(DiscShape(4), ramp::purple.Paler()))});
    std::vector<Picture> amulets;
    // Healing comes before numbing here, while the run of EquipIcon has them the other way round.
    // A frame number of one set therefore does not fit the other.
    for (const char* const name : {"fire_amulet", "healing_amulet", "numbing_amulet"})
        amulets.push_back(Enlarged(Cornered(Icon(name))));
    SetOn(package, "Amulet", "Amulet", amulets);
    package.Image("Dataicon").Add(Icon("save"));
}

}  // namespace art::content
