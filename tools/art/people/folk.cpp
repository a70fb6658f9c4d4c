#include "tools/art/people/folk.h"

#include <stdexcept>
#include <string>

#include "tools/art/people/faces.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/layout.h"
#include "tools/art/people/things.h"
#include "tools/art/people/wardrobe.h"

namespace art {
namespace {

using namespace ramp;

constexpr Ramp chestnut{{WoodDeep, WoodDeep, WoodDark, Wood, WoodLight, WoodPale}},
    raven{{Ink, Ink, TileDeep, TileDark, Tile, TileLight}},
    auburn{{RedDeep, RedDeep, RedDeep, WoodDeep, BarkDark, Bark}}, ash{{Night, Night, Dusk, Heather, Mist, Plaster}},
    moonlit{{TileDark, Tile, TileLight, TilePale, Frost, White}},
    lilac = purple.Paler(), mint = jade.Paler(), lime = grass, cream = straw.Paler(), fair = ramp::skin,
    night{{Ink, Ink, Night, Dusk, Heather, Mist}};

struct HeadRow {
    int number;
    std::string_view name;
    Ramp skin, colour;
    const Hair* hair;
    const Part* knot;
    const Art* eyes;
    Ramp ribbon = white;
    const Part *ornament = nullptr, *brow = nullptr, *mark = nullptr;
};

struct OutfitRow {
    int number;
    std::string_view name;
    const Top* top;
    const Lower* lower;
    Ramp robe, below, collar, sash;
    Pattern pattern = Pattern::Plain;
    const Art *tool = nullptr, *other = nullptr;
    const Part *over = nullptr, *chest = nullptr;
};

struct HatRow {
    int number;
    std::string_view name;
    const Part* hat;
    Ramp cloth = soot, trim = white;
};

Look LookOf(const HeadRow& r) {
    return {.dyes = {.skin = r.skin, .hair = r.colour, .c = r.ribbon, .d = r.ribbon},
            .hair = r.hair,
            .knot = r.knot,
            .ornament = r.ornament,
            .eyes = r.eyes,
            .brow = r.brow,
            .mark = r.mark};
}

Look LookOf(const OutfitRow& r) {
    return {.dyes = {.a = r.robe, .b = r.below, .c = r.collar, .d = r.sash, .pattern = r.pattern},
            .top = r.top,
            .lower = r.lower,
            .over = r.over,
            .tool = r.tool,
            .other = r.other,
            .chest = r.chest};
}

Look LookOf(const HatRow& r) { return {.dyes = {.c = r.trim, .d = r.cloth}, .hat = r.hat}; }

template <class Row>
std::vector<Numbered> Listed(std::initializer_list<Row> rows) {
    std::vector<Numbered> all;
    for (const Row& row : rows) all.push_back({row.number, row.name, LookOf(row)});
    return all;
}

const Look& Find(std::span<const Numbered> all, int number, const std::string& kind) {
    const auto found = std::ranges::find(all, number, &Numbered::number);
    if (found == all.end()) throw std::logic_error("there is no " + kind + " " + std::to_string(number));
    return found->look;
}

}  // namespace

// clang-format off
std::span<const Numbered> Heads() {
    using namespace hair;
    using namespace eyes;
    using namespace brow;
    namespace k = knot;
    namespace o = ornament;
    static const auto all = Listed<HeadRow>({
        // the men of the town
        {0, "Tarosuke", tanned, soot, &spiky, {}, &plain, white, {}, &plaster_strip},
        {1, "Yohei", tanned, white, &fringe_of_age, {}, &merry, white, {}, &bushy, &wrinkles},
        {2, "Yasuke", fair, brown, &shaggy, {}, &bright, red, &o::streamers},
        {3, "Gonta", tanned, soot, &cropped, {}, &mild, white, {}, &bushy, &stubble},
        {4, "Magoshichi", fair, chestnut, &curly, {}, &plain, white, {}, &freckles},
        {5, "Hikoroku", fair, grey, &pate, &k::folded, &merry, red, {}, &grin},
        {6, "Shingo", fair, raven, &parted, &k::horse_tail, &stern, red},
        {7, "Sota", fair, soot, &peaked, &k::top, &plain, white, &o::brush, &moustache},
        {8, "Kyubei", tanned, grey, &cropped, {}, &sleepy, blue, &o::band, &full_beard},
        {9, "Toramaru", tanned, rust, &spiky, {}, &stern, white, {}, &grin, &sideburns},
        {10, "Shokichi", fair, brown, &swept, &k::low_bun, &mild, green, &o::sparrow},
        {11, "Takeji", fair, ash, &peaked, &k::whisk, &sleepy, green, {}, &goatee, &wrinkles},
        {12, "Mitsumaru", fair, raven, &banged, &k::loops, &bright, yellow},
        {13, "Doen", fair, white, &shaven, {}, &merry, white, {}, &bushy, &round_cheeks},
        {14, "Tesshin", tanned, soot, &pate, &k::folded, &stern, white, {}, &full_beard},
        {15, "Kanefusa", fair, auburn, &mane, {}, &sleepy, straw, &o::band, &stubble},
        {16, "Ryojun", fair, soot, &parted, {}, &mild, white, {}, &broad_moustache},
        {17, "Daizen", fair, brown, &pate, &k::top, &stern, white, {}, &broad_moustache, &round_cheeks},
        {18, "Gensai", fair, white, &peaked, &k::top, &sleepy, purple, {}, &long_beard, &bushy},
        {19, "Raizo", tanned, soot, &swept, &k::ginkgo, &mild, white, {}, &round_cheeks},
        {20, "Ushikichi", tanned, brown, &bob, {}, &plain, white, &o::leaf, &freckles},
        {21, "Senzo", tanned, white, &shaggy, {}, &plain, sky, &o::band, &full_beard},
        {22, "Heikichi", fair, soot, &swept, &k::top, &plain},
        {23, "Zenemon", fair, white, &aged, {}, &mild, white, {}, &broad_moustache, &wrinkles},
        {24, "Fuemaru", fair, auburn, &side_swept, &k::horse_tail, &merry, mint},
        {25, "Sakuzo", fair, chestnut, &cropped, {}, &plain, yellow, &o::brush, &sideburns, &goatee},
        {26, "Gen", powdered, moonlit, &parted, &k::loops, &stern, yellow, &o::crescent},
        // the men who speak to the player
        {27, "Gonroku", fair, brown, &pate, &k::folded, &merry, green, {}, &grin, &round_cheeks},
        {28, "Jingo", fair, ash, &cropped, {}, &stern, white, {}, &broad_moustache},
        {29, "Ushimatsu", fair, brown, &shaggy, &k::whisk, &sleepy, white, {}, &stubble},
        {30, "Genami", fair, white, &shaven, {}, &merry, white, {}, &grin, &bushy},
        {31, "Marutake", fair, white, &peaked, {}, &stern, white, {}, &long_beard},
        {32, "Hayata", fair, chestnut, &spiky, {}, &bright, red, &o::streamers, &grin},
        // the women of the town
        {100, "Osato", fair, brown, &updo, &k::low_bun, &merry, green},
        {101, "Oume", fair, soot, &bob, {}, &lashed, red, &o::flower},
        {102, "Otoyo", fair, soot, &updo, &k::bun, &plain, yellow, {}, &round_cheeks},
        {103, "Otsuru", fair, white, &updo, &k::bun, &mild, purple, &o::leaf, &wrinkles},
        {104, "Kohagi", fair, chestnut, &banged, &k::twin_tails, &bright, green, &o::brush, &smudge},
        {105, "Ofuku", fair, brown, &updo, &k::high_wings, &merry, red, {}, &round_cheeks, &grin},
        {106, "Wakana", tanned, soot, &side_swept, &k::horse_tail, &bright, lime},
        {107, "Chiyo", fair, raven, &side_swept, &k::low_bun, &sleepy, white, &o::comb, &mole},
        {108, "Ayame", fair, auburn, &banged, &k::twin_buns, &lashed, lilac, &o::tassel},
        {109, "Okyo", fair, soot, &updo, &k::high_wings, &stern, jade, &o::pins, &rouge},
        {110, "Shino", powdered, raven, &court, {}, &sleepy, lilac, {}, &rouge},
        {111, "Sanae", tanned, brown, &banged, &k::braid, &plain, yellow, &o::band, &freckles},
        {112, "Sayo", fair, raven, &princess, {}, &sleepy, yellow, &o::flower},
        {113, "Mayumi", fair, auburn, &parted, &k::horse_tail, &lashed, white, &o::feather},
        {114, "Kotoji", fair, soot, &tied, {}, &merry, pink, &o::comb, &rouge},
        {115, "Kohotaru", fair, brown, &bob, {}, &mild, yellow, &o::bow},
        {116, "Nishiki", fair, auburn, &wavy, &k::bun, &lashed, orange, &o::pins},
        {117, "Asagiri", fair, ash, &wavy, {}, &lashed, sky, &o::flower},
        {118, "Shizu", fair, soot, &princess, {}, &mild, red, &o::tassel},
        {119, "Oito", fair, chestnut, &side_swept, &k::braid, &lashed, red, &o::bow},
        {120, "Azusa", fair, soot, &tied, {}, &stern, red, &o::fox_mask},
        {121, "Mochi", powdered, moonlit, &bob, {}, &bright, pink, &o::hare_ears},
        {122, "Ariake", powdered, white, &court, &k::rings, &mild, yellow, {}, &wrinkles},
        // the women who speak to the player, and three who have no name yet
        {123, "Umegae", fair, soot, &side_tail, {}, &lashed, pink, &o::flower},
        {124, "Koyuki", fair, raven, &princess, {}, &plain, white, &o::flower},
        {125, "Momiji", powdered, soot, &court, {}, &lashed, red, &o::tassel, &rouge},
        {126, "Asagi", fair, lake, &side_swept, &k::braid, &sleepy},
        {127, "Girl", fair, brown, &banged, &k::twin_buns, &plain, pink},
        {128, "Woman", tanned, auburn, &updo, &k::bun, &lashed, sky},
        {129, "Grandmother", tanned, grey, &updo, &k::low_bun, &merry, rust, &o::comb, &wrinkles},
        // travellers
        {201, "Koharu", fair, brown, &banged, &k::twin_tails, &bright, pink},
        {202, "Myoshin", fair, white, &shaven, {}, &merry, white, {}, &round_cheeks},
        {203, "Yukie", fair, ash, &shaggy, &k::low_bun, &sleepy, green, &o::brush, &smudge},
        {204, "Hanayo", fair, auburn, &updo, &k::high_wings, &merry, pink, &o::tassel, &rouge},
        {205, "Kozue", fair, brown, &tied, {}, &lashed, white, {}, &mole},
        {206, "Sakurako", powdered, soot, &princess, {}, &bright, pink, {}, &rouge},
        {207, "Nagisa", tanned, chestnut, &wavy, {}, &bright, pink, &o::shell},
        {208, "Yae", fair, soot, &updo, &k::bun, &merry, blue, &o::pins, &red_nose},
        {209, "Suzu", fair, raven, &princess, &k::twin_buns, &lashed, yellow},
        {210, "Laila", tanned, soot, &wavy, {}, &lashed, white, {}, &rouge},
        {211, "Teru", powdered, yellow, &princess, {}, &lashed, white, &o::crescent},
        {220, "Ihei", tanned, soot, &peaked, {}, &merry, white, {}, &moustache},
        {221, "Hayato", fair, auburn, &spiky, &k::horse_tail, &stern, green, &o::feather},
        {222, "Genta", fair, brown, &cropped, {}, &merry, white, {}, &red_nose, &round_cheeks},
        {223, "Iwato", fair, soot, &peaked, &k::ginkgo, &stern, white, {}, &round_cheeks},
        {224, "Tomisaku", fair, grey, &fringe_of_age, {}, &sleepy, white, {}, &red_nose, &wrinkles},
        {225, "Karaki", tanned, soot, &cropped, {}, &plain, white, {}, &full_beard},
        {226, "Genkai", tanned, soot, &mane, {}, &stern, white, {}, &bushy, &goatee},
        {227, "Zhang", fair, grey, &peaked, {}, &mild, white, {}, &whiskers},
        {228, "Akinaga", powdered, soot, &swept, {}, &sleepy, white, {}, &painted_brows},
        {229, "Tadazane", fair, ash, &swept, {}, &plain, white, {}, &whiskers},
        {230, "Namio", fair, raven, &curly, {}, &plain, red, &o::streamers, &full_beard},
        {231, "Kumoi", fair, white, &fringe_of_age, {}, &merry, white, &o::sparrow, &long_beard},
    });
    return all;
}

std::span<const Numbered> Outfits() {
    using namespace top;
    using namespace lower;
    using enum Pattern;
    namespace t = tool;
    static const auto all = Listed<OutfitRow>({
        // the jobs, a man's and a woman's
        {100, "Farmer", &kosode, &short_robe, jade, hemp, white, orange, Plain, &t::sickle},
        {101, "Farmer", &corded, &trousers, pink, indigo, white, red, Plain, {}, &t::radish},
        {102, "Clerk", &tufted, &hakama, sky, slate, white, indigo, Plain, &t::ledger},
        {103, "Clerk", &sashed, &hakama, lilac, maroon, white, yellow, Plain, &t::ledger},
        {104, "Carpenter", &work_coat, &trousers, indigo, white, white, red, Plain, &t::saw},
        {105, "Carpenter", &work_coat, &trousers, blue, red, white, red, Plain, &t::mallet},
        {106, "Weaver", &corded, &trousers, green, umber, yellow, white, Stripes, &t::bolt},
        {107, "Weaver", &sashed, &long_robe, yellow, red, orange, green, Check, &t::bolt},
        {108, "Gatekeeper", &kosode, &gaiters, white, indigo, blue, blue, Plain, &t::staff, {}, &over::surcoat},
        {109, "Gatekeeper", &kosode, &gaiters, white, maroon, red, red, Plain, &t::staff, {}, &over::surcoat},
        {110, "Smith", &bare, &trousers, maroon, indigo, white, yellow, Plain, &t::hammer, {}, &over::leather_apron},
        {111, "Smith", &corded, &trousers, red, night, white, white, Plain, &t::hammer, {}, &over::leather_apron},
        {112, "Dyer", &corded, &trousers, blue, indigo, white, yellow, Dots, &t::dyed_cloths, {}, &over::stains},
        {113, "Dyer", &corded, &long_robe, purple, jade, pink, yellow, Waves, &t::dyed_cloths, {}, &over::stains},
        {114, "Potter", &corded, &trousers, bark, slate, white, sky, Plain, {}, &t::vase, &over::short_apron},
        {115, "Potter", &corded, &long_robe, rust, umber, white, mint, Plain, {}, &t::vase, &over::short_apron},
        {116, "Apothecary", &kosode, &long_robe, cream, pine, green, green, Plain, &t::gourd, &t::sprig, &over::surcoat},
        {117, "Apothecary", &sashed, &bordered, mint, pine, white, orange, Plain, &t::gourd, &t::sprig},
        {118, "Calligrapher", &long_sleeved, &hakama, white, soot, night, night, Plain, &t::great_brush},
        {119, "Calligrapher", &long_sleeved, &bordered, white, night, red, red, Plain, &t::great_brush},
        {120, "Cartwright", &work_coat, &gaiters, orange, indigo, soot, white, Plain, &t::wheel},
        {121, "Cartwright", &work_coat, &gaiters, lake, orange, yellow, white, Plain, &t::wheel},
        {122, "Musician", &official, &gathered, orange, white, green, green, Plain, {}, &t::mouth_organ},
        {123, "Musician", &long_sleeved, &hakama, lime, red, white, yellow, Plain, {}, {}, {}, &chest::lute},
        {124, "Captain", &armour, &tassets, indigo, umber, red, red, Plain, &t::spear},
        {125, "Captain", &armour, &tassets, red, grape, white, red, Plain, &t::bow},
        {126, "Lacquerer", &corded, &hakama, night, maroon, yellow, yellow, Dots, {}, &t::lacquer_box},
        {127, "Lacquerer", &sashed, &bordered, maroon, night, yellow, yellow, Dots, {}, &t::lacquer_box},
        {128, "Reckoner", &official, &gathered, green, white, white, soot, Plain, {}, &t::abacus},
        {129, "Reckoner", &tufted, &hakama, jade, purple, white, yellow, Plain, {}, &t::abacus},
        {130, "Carver", &surplice, &trousers, slate, orange, white, white, Plain, &t::hammer, &t::statuette},
        {131, "Carver", &surplice, &long_robe, white, rust, white, white, Plain, &t::hammer, &t::statuette},
        {132, "Poet", &court_robe, &gathered, mint, purple, white, soot, Dots, &t::brush, &t::poem_strip},
        {133, "Poet", &court_robe, &train, lilac, green, pink, soot, Plain, &t::brush, &t::poem_strip},
        {134, "Dancer", &tufted, &gathered, red, yellow, yellow, green, Waves, &t::fan, &t::fan},
        {135, "Dancer", &court_robe, &hakama, white, red, red, mint, Plain, &t::bells, &t::fan, &over::stole},
        {136, "Astronomer", &official, &gathered, indigo, sky, yellow, white, Dots, {}, &t::star_globe},
        {137, "Astronomer", &long_sleeved, &bordered, grape, sky, yellow, yellow, Dots, {}, &t::star_globe},
        {138, "Minister", &official, &gathered, soot, white, red, yellow, Plain, &t::baton},
        {139, "Minister", &court_robe, &train, purple, red, yellow, soot, Dots, {}, &t::fan},
        // those who speak to the player
        {140, "Umegae", &long_sleeved, &hakama, purple, white, white, red, Plain, &t::ledger, &t::scribes_brush},
        {141, "Gonroku", &portly, &long_robe, maroon, green, white, red, Plain, {}, &t::abacus},
        {142, "Jingo", &work_coat, &trousers, indigo, wood, yellow, red, Plain, &t::square, &t::mallet},
        {143, "Ushimatsu", &tufted, &short_robe, yellow, blue, white, red, Plain, &t::goad},
        {144, "Koyuki", &sashed, &long_robe, sky, white, white, pink, Dots, {}, &t::tray, &over::apron},
        {145, "Momiji", &court_robe, &train, red, green, yellow, soot, Dots, {}, &t::fan},
        {146, "Genami", &surplice, &long_robe, grape, orange, white, white, Plain, {}, {}, {}, &chest::lute},
        {147, "Asagi", &tufted, &gathered, white, purple, mint, red, Plain, {}, &t::charm},
        {148, "Marutake", &official, &gathered, indigo, white, white, yellow, Plain, &t::baton, &t::dumplings},
        {149, "Hayata", &work_coat, &gaiters, blue, red, white, red, Plain, &t::letter},
        // the moon folk
        {150, "Mochi", &long_sleeved, &hakama, white, pink, yellow, yellow, Plain, &t::pestle},
        {151, "Gen", &armour, &tassets, white, slate, yellow, yellow, Plain, &t::bow},
        {152, "Ariake", &court_robe, &train, sky, lilac, white, yellow, Dots, {}, &t::moon_lamp, &over::stole},
        // in the bath house, and on the road to the town
        {153, "Bather", &bare, &short_robe, white, white, white, white, Plain, {}, {}, &over::neck_towel},
        {154, "Bather", &kosode, &short_robe, white, white, sky, sky, Dots},
        {155, "Newcomer", &kosode, &gaiters, slate, blue, white, straw, Plain, &t::cane, {}, &over::cape},
        {156, "Newcomer", &sashed, &gaiters, rose, white, white, yellow, Plain, &t::cane},
        // more farmers, since half the town begins as one
        {157, "Farmer", &work_coat, &gaiters, rust, indigo, white, red, Plain, &t::hoe},
        {158, "Farmer", &corded, &gaiters, yellow, green, red, red, Dots, &t::sickle},
        {159, "Farmer", &kosode, &trousers, blue, hemp, white, yellow, Dots, {}, {}, &over::neck_towel},
        {160, "Farmer", &sashed, &long_robe, green, white, white, orange, Plain, {}, {}, &over::apron},
        {161, "Farmer", &corded, &short_robe, red, straw, white, white, Plain, {}, &t::radish},
        {162, "Farmer", &sashed, &long_robe, indigo, white, white, red, Dots, &t::pail},
        {163, "Farmer", &kosode, &gaiters, green, umber, straw, straw, Plain, {}, {}, &over::straw_cape},
        {164, "Farmer", &corded, &trousers, orange, maroon, white, jade, Stripes, &t::hoe},
        // more clerks
        {165, "Clerk", &tufted, &gathered, cream, blue, white, green, Plain, {}, &t::scroll},
        {166, "Clerk", &long_sleeved, &hakama, pink, indigo, white, white, Plain, {}, &t::scroll},
        // travellers
        {401, "Koharu", &sashed, &gaiters, white, pink, pink, red, Plain, &t::ringed_staff, &t::poem_strip},
        {402, "Myoshin", &surplice, &long_robe, night, lilac, white, white, Plain, {}, &t::dumplings, &over::beads},
        {403, "Yukie", &corded, &long_robe, slate, white, white, red, Plain, &t::brush, &t::scroll, &over::stains},
        {404, "Hanayo", &long_sleeved, &bordered, pink, red, white, mint, Dots, &t::fan, &t::fan},
        {405, "Kozue", &long_sleeved, &bordered, green, yellow, white, red, Plain, &t::cane, &t::poem_strip},
        {406, "Sakurako", &court_robe, &train, pink, mint, white, soot, Dots, {}, &t::cherry_twig},
        {407, "Nagisa", &corded, &short_robe, white, water, blue, blue, Waves, &t::pail},
        {408, "Yae", &corded, &long_robe, maroon, white, white, indigo, Plain, &t::sake_jar, {}, &over::short_apron},
        {409, "Suzu", &court_robe, &hakama, white, red, red, red, Plain, &t::bells, &t::bells},
        {410, "Laila", &kosode, &gathered, jade, rose, yellow, yellow, Plain, {}, {}, {}, &chest::lute},
        {411, "Teru", &court_robe, &train, yellow, sky, white, white, Plain, &t::moon_lamp, {}, &over::stole},
        {420, "Ihei", &kosode, &gaiters, orange, umber, white, blue, Stripes, &t::pinwheel, &t::gourd},
        {421, "Hayato", &kosode, &gaiters, pine, wood, straw, red, Plain, {}, &t::falcon, &over::surcoat},
        {422, "Genta", &kosode, &long_robe, white, white, blue, indigo, Waves, &t::pail, {}, &over::neck_towel},
        {423, "Iwato", &stout, &mawashi, purple, white, red, red},
        {424, "Tomisaku", &kosode, &gaiters, umber, lake, straw, red, Plain, &t::gourd, {}, &over::cape},
        {425, "Karaki", &official, &gathered, maroon, cream, yellow, jade, Bands, {}, &t::vase},
        {426, "Genkai", &court_robe, &gathered, cream, white, white, red, Plain, &t::ringed_staff, &t::conch, &over::pompoms},
        {427, "Zhang", &long_sleeved, &bordered, red, indigo, yellow, jade, Plain, {}, &t::star_globe},
        {428, "Akinaga", &tufted, &gathered, lime, purple, white, red, Dots, {}, &t::ball},
        {429, "Tadazane", &official, &gathered, purple, white, yellow, yellow, Dots, &t::baton, {}, &over::straw_cape},
        {430, "Namio", &work_coat, &short_robe, water, red, white, red, Waves, &t::oar},
        {431, "Kumoi", &long_sleeved, &long_robe, hemp, white, green, green, Plain, &t::cane, &t::gourd},
    });
    return all;
}

std::span<const Numbered> Hats() {
    using namespace hat;
    static const auto all = Listed<HatRow>({
        {0, "Rider", &rider, soot, wood},
        {1, "Headband", &headband, white},
        {2, "Kerchief", &kerchief, red},
        {3, "RainHat", &straw_cone},
        {4, "TallCap", &tall_cap},
        {5, "FoldedCap", &folded_cap},
        {9, "SoldierHat", &soldier_hat},
        {10, "Helmet", &helmet},
        {11, "TwistedBand", &twisted_band, red},
        {12, "BlueKerchief", &kerchief, blue},
        {13, "Towel", &towel, white, blue},
        {14, "Hood", &hood, rust, cream},
        {15, "Phoenix", &phoenix, red, yellow},
        {16, "CourtCap", &court_cap},
        {17, "GoldCap", &tall_cap, yellow},
        {18, "Blossoms", &blossoms},
        {19, "ScholarCap", &scholar, indigo, yellow},
        {20, "Tiara", &tiara},
        {21, "SedgeHat", &sedge_dome},
        {22, "VeiledHat", &veiled, pink, white},
        {23, "Wimple", &wimple, white},
        {24, "Pillbox", &pillbox},
        {25, "Turban", &turban, white, jade},
        {26, "DesertVeil", &desert_veil, rose},
        {27, "CheekCloth", &cheek_cloth, blue},
    });
    return all;
}

std::span<const Speaker> Speakers() {
    static constexpr Speaker ALL[] = {
        {0, "Umegae", 123, 140},        {23, "Gonroku", 27, 141},       {2, "Jingo", 28, 142, 11},
        {3, "Ushimatsu", 29, 143},      {4, "Koyuki", 124, 144},        {5, "Momiji", 125, 145},
        {6, "Genami", 30, 146},         {7, "Asagi", 126, 147, 4},      {25, "Marutake", 31, 148, 16},
        {26, "Hayata", 32, 149},        {29, "Koharu", 201, 401, 21},   {169, "Iwato", 223, 423},
        {170, "Hanayo", 204, 404},      {183, "Sakurako", 206, 406, 20}, {184, "Tadazane", 229, 429, 27},
        {186, "Zhang", 227, 427, 19},   {187, "Laila", 210, 410, 26},   {188, "Teru", 211, 411},
        {196, "Kumoi", 231, 431},       {197, "Yae", 208, 408},         {198, "Namio", 230, 430},
    };
    return ALL;
}
// clang-format on

std::span<const Numbered> BackPieces() {
    static const Numbered all[] = {{13, "Quiver", {.pack = &luggage::arrows, .straps = &straps::arrows}},
                                   {16, "ToolChest", {.pack = &luggage::tool_chest, .straps = &straps::tool_chest}},
                                   {17, "HerbBasket", {.pack = &luggage::herb_basket, .straps = &straps::herb_basket}}};
    return all;
}

Look LuggageOf(Luggage luggage, int straps) {
    static const Art* const ALL[][3] = {{&straps::knotted, &straps::knotted_cord, &straps::knotted_low},
                                        {&straps::rope, &straps::crossed, &straps::padded}};
    return {.pack = luggage == Luggage::Bag ? &luggage::wrapping_cloth : &luggage::wicker_box,
            .straps = ALL[int(luggage)][std::clamp(straps, 1, 3) - 1]};
}

Look Townsperson(int head, int outfit, int hat) {
    const Look& face = Find(Heads(), head, "head");
    Look look = Find(Outfits(), outfit, "outfit");
    look.head_dyes = &face.dyes;
    look.hair = face.hair;
    look.knot = face.knot;
    look.ornament = face.ornament;
    look.eyes = face.eyes;
    look.brow = face.brow;
    look.mark = face.mark;
    if (hat >= 0) {
        const Look& worn = Find(Hats(), hat, "hat");
        look.hat = worn.hat;
        look.hat_dyes = &worn.dyes;
    }
    return look;
}

Picture GroundShadow() {
    Picture p(16, 8, {8, 4});
    p.Disc(0.5, -0.5, 6.6, 2.3, Night);
    return p.Trimmed();
}

Picture RedFace() {
    Picture p(HEAD_CELL.w, HEAD_CELL.h, {-HEAD_CELL.x, -HEAD_CELL.y});
    Stamp(p, {-2, -15, "....R...\nRrrRrRrr\n.RR...R."}, {}, {.mirrored = true, .casts = false});
    return p.WithOrigin({});
}

}  // namespace art
