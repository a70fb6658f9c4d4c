#include "tools/art/people/cast.h"

#include "tools/art/base/chance.h"
#include "tools/art/people/clothes.h"
#include "tools/art/people/heads.h"
#include "tools/art/people/spirits.h"
#include "tools/art/people/things.h"

namespace art {

std::span<const Person> Trades() {
    static const Person all[] = {
        {"court_lady",
         {.dyes = {.skin = ramp::powdered, .a = ramp::red, .b = ramp::green, .c = ramp::yellow},
          .build = Build::Small,
          .hair = &hair::court,
          .brow = &brow::painted_brows,
          .top = &top::court_robe,
          .lower = &lower::train,
          .other = &tool::fan}},
        {"courtier",
         {.dyes = {.skin = ramp::powdered, .a = ramp::purple, .b = ramp::white, .c = ramp::white, .d = ramp::soot},
          .hair = &hair::topknot,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .hat = &hat::tall_cap,
          .tool = &tool::baton}},
        {"monk",
         {.dyes = {.a = ramp::soot, .b = ramp::orange, .c = ramp::white},
          .hair = &hair::shaven,
          .top = &top::surplice,
          .lower = &lower::long_robe,
          .tool = &tool::ringed_staff}},
        {"priestess",
         {.dyes = {.a = ramp::white, .b = ramp::red, .c = ramp::red},
          .build = Build::Small,
          .hair = &hair::tied,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .tool = &tool::paper_wand}},
        {"carpenter",
         {.dyes = {.a = ramp::indigo, .b = ramp::white, .c = ramp::white, .d = ramp::white},
          .hair = &hair::topknot,
          .top = &top::work_coat,
          .lower = &lower::trousers,
          .hat = &hat::headband,
          .tool = &tool::mallet},
         {Pose::Work, 1}},
        {"farmer",
         {.dyes = {.skin = ramp::tanned, .a = ramp::jade, .b = ramp::hemp, .c = ramp::hemp},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::short_robe,
          .hat = &hat::straw_cone,
          .tool = &tool::hoe},
         {Pose::Work, 0}},
        {"fisher",
         {.dyes = {.skin = ramp::tanned, .a = ramp::sky, .b = ramp::white, .c = ramp::indigo, .d = ramp::red},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::short_robe,
          .hat = &hat::headband,
          .tool = &tool::rod}},
        {"pedlar",
         {.dyes = {.a = ramp::orange, .b = ramp::umber, .c = ramp::white, .d = ramp::blue},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::trousers,
          .hat = &hat::kerchief,
          .pack = &pack::bundle}},
        {"cook",
         {.dyes = {.a = ramp::pink, .b = ramp::white, .c = ramp::white, .d = ramp::red},
          .build = Build::Small,
          .hair = &hair::tied,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .over = &over::apron,
          .hat = &hat::kerchief,
          .tool = &tool::ladle,
          .other = &tool::bowl}},
        {"dancer",
         {.dyes = {.skin = ramp::powdered, .a = ramp::white, .b = ramp::red, .c = ramp::red, .d = ramp::yellow},
          .build = Build::Small,
          .hair = &hair::tied,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .hat = &hat::tall_cap,
          .tool = &tool::fan,
          .other = &tool::fan}},
        {"drummer",
         {.dyes = {.a = ramp::red, .b = ramp::white, .c = ramp::yellow, .d = ramp::blue},
          .hair = &hair::topknot,
          .top = &top::work_coat,
          .lower = &lower::trousers,
          .hat = &hat::headband,
          .tool = &tool::drumstick,
          .other = &tool::drumstick,
          .chest = &chest::drum},
         {Pose::Work, 0}},
        {"poet",
         {.dyes = {.a = ramp::jade, .b = ramp::purple, .c = ramp::white, .d = ramp::soot},
          .hair = &hair::topknot,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .hat = &hat::court_cap,
          .tool = &tool::brush,
          .other = &tool::poem_strip}},
        {"wrestler",
         {.dyes = {.a = ramp::purple, .c = ramp::red},
          .build = Build::Big,
          .hair = &hair::wrestler,
          .top = &top::bare_chest,
          .lower = &lower::mawashi}},
        {"guard",
         {.dyes = {.a = ramp::indigo, .b = ramp::umber, .c = ramp::red},
          .hair = &hair::topknot,
          .top = &top::armour,
          .lower = &lower::tassets,
          .hat = &hat::helmet,
          .tool = &tool::spear}},
        {"archer",
         {.dyes = {.a = ramp::green, .b = ramp::hemp, .c = ramp::white, .d = ramp::soot},
          .hair = &hair::tied,
          .top = &top::kosode,
          .lower = &lower::hakama,
          .tool = &tool::bow,
          .pack = &pack::quiver}},
        {"diviner",
         {.dyes = {.skin = ramp::powdered, .a = ramp::white, .b = ramp::purple, .c = ramp::purple, .d = ramp::soot},
          .hair = &hair::court,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .hat = &hat::tall_cap,
          .tool = &tool::charm,
          .around = &around::flying_charms}},
        {"child_with_a_top",
         {.dyes = {.a = ramp::yellow, .c = ramp::red, .pattern = Pattern::Dots},
          .build = Build::Child,
          .hair = &hair::tufts,
          .top = &top::kosode,
          .lower = &lower::short_robe,
          .around = &around::spinning_top}},
        {"old_man",
         {.dyes = {.hair = ramp::white, .a = ramp::wood, .b = ramp::umber, .c = ramp::straw},
          .build = Build::Small,
          .hair = &hair::aged,
          .brow = &brow::white_beard,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .tool = &tool::cane}},
        {"ox_cart_driver",
         {.dyes = {.skin = ramp::tanned, .a = ramp::yellow, .b = ramp::blue, .c = ramp::white, .d = ramp::soot},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::trousers,
          .tool = &tool::goad}},
        {"traveller",
         {.dyes = {.a = ramp::white, .b = ramp::blue, .c = ramp::hemp},
          .hair = &hair::tied,
          .top = &top::kosode,
          .lower = &lower::trousers,
          .over = &over::cape,
          .hat = &hat::sedge_dome,
          .tool = &tool::cane}},
        {"firewood_seller",
         {.dyes = {.a = ramp::indigo, .b = ramp::white, .c = ramp::pink, .d = ramp::white},
          .build = Build::Small,
          .hair = &hair::tied,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .hat = &hat::kerchief,
          .load = &load::firewood}},
        {"tea_girl",
         {.dyes = {.a = ramp::green, .b = ramp::white, .c = ramp::yellow, .pattern = Pattern::Stripes},
          .build = Build::Small,
          .hair = &hair::bun,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .over = &over::apron,
          .other = &tool::tray}},
        {"kickball_player",
         {.dyes = {.a = ramp::orange, .b = ramp::purple, .c = ramp::green, .d = ramp::soot},
          .hair = &hair::topknot,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .hat = &hat::folded_cap,
          .around = &around::kickball},
         {Pose::Walk, 2}},
        {"lute_player",
         {.dyes = {.a = ramp::grape, .b = ramp::orange, .c = ramp::white},
          .hair = &hair::shaven,
          .top = &top::surplice,
          .lower = &lower::long_robe,
          .chest = &chest::lute}},
        {"lady_with_umbrella",
         {.dyes = {.skin = ramp::powdered, .a = ramp::purple, .c = ramp::yellow, .pattern = Pattern::Dots},
          .build = Build::Small,
          .hair = &hair::bun,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .hat = &hat::umbrella,
          .tool = &tool::umbrella_shaft}},
        {"girl_with_pinwheel",
         {.dyes = {.a = ramp::red, .c = ramp::yellow, .pattern = Pattern::Check},
          .build = Build::Child,
          .hair = &hair::bob,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .tool = &tool::pinwheel}},
        {"night_watchman",
         {.dyes = {.a = ramp::umber, .b = ramp::indigo, .c = ramp::white, .d = ramp::blue},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::trousers,
          .hat = &spirit::scarf,
          .tool = &tool::lantern}},
        {"flute_monk",
         {.dyes = {.a = ramp::indigo, .b = ramp::straw, .c = ramp::white},
          .hair = &hair::shaven,
          .top = &top::surplice,
          .lower = &lower::long_robe,
          .hat = &hat::basket,
          .chest = &chest::flute}},
        {"nurse",
         {.dyes = {.a = ramp::blue, .b = ramp::white, .c = ramp::white, .d = ramp::red, .pattern = Pattern::Bands},
          .build = Build::Small,
          .hair = &hair::bob,
          .top = &top::kosode,
          .lower = &lower::long_robe,
          .pack = &pack::baby}},
        {"fishmonger",
         {.dyes = {.a = ramp::blue, .b = ramp::white, .c = ramp::white, .d = ramp::yellow},
          .hair = &hair::topknot,
          .top = &top::work_coat,
          .lower = &lower::trousers,
          .hat = &hat::headband,
          .chest = &chest::pole}},
        {"sweeper",
         {.dyes = {.a = ramp::sky, .b = ramp::hemp, .c = ramp::white, .d = ramp::white},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::trousers,
          .hat = &hat::headband,
          .tool = &tool::broom}},
        {"smith",
         {.dyes = {.skin = ramp::tanned, .a = ramp::maroon, .b = ramp::indigo, .c = ramp::white, .d = ramp::yellow},
          .hair = &hair::topknot,
          .brow = &brow::stubble_beard,
          .top = &top::work_coat,
          .lower = &lower::trousers,
          .hat = &hat::headband,
          .tool = &tool::hammer},
         {Pose::Work, 0}},
        {"shrine_dancer",
         {.dyes = {.skin = ramp::powdered, .a = ramp::white, .b = ramp::red, .c = ramp::green},
          .build = Build::Small,
          .hair = &hair::court,
          .top = &top::court_robe,
          .lower = &lower::hakama,
          .hat = &hat::blossoms,
          .tool = &tool::bells}},
        {"foot_soldier",
         {.dyes = {.a = ramp::umber, .b = ramp::indigo, .c = ramp::orange},
          .hair = &hair::topknot,
          .top = &top::armour,
          .lower = &lower::tassets,
          .hat = &hat::soldier_hat,
          .tool = &tool::spear}},
        {"rice_planter",
         {.dyes = {.skin = ramp::tanned, .a = ramp::blue, .b = ramp::indigo, .c = ramp::white},
          .hair = &hair::shaggy,
          .top = &top::kosode,
          .lower = &lower::short_robe,
          .over = &over::straw_cape,
          .hat = &hat::straw_cone}},
    };
    return all;
}

std::span<const Face> Faces() {
    constexpr Dyes plain{}, tanned{.skin = ramp::tanned}, brown{.hair = ramp::brown}, grey{.hair = ramp::grey},
        white{.hair = ramp::white}, powdered{.skin = ramp::powdered};
    constexpr Build tall = Build::Tall, small = Build::Small, child = Build::Child;
    static const Face all[] = {
        {"topknot", false, {.dyes = plain, .build = tall, .hair = &hair::topknot}},
        {"topknot_tanned", false, {.dyes = tanned, .build = tall, .hair = &hair::topknot}},
        {"shaggy", false, {.dyes = plain, .build = tall, .hair = &hair::shaggy}},
        {"shaggy_tanned", false, {.dyes = tanned, .build = tall, .hair = &hair::shaggy}},
        {"shaggy_brown", false, {.dyes = brown, .build = tall, .hair = &hair::shaggy}},
        {"tail", false, {.dyes = plain, .build = tall, .hair = &hair::tied}},
        {"moustache", false, {.dyes = plain, .build = tall, .hair = &hair::topknot, .brow = &brow::moustache}},
        {"beard", false, {.dyes = plain, .build = tall, .hair = &hair::shaggy, .brow = &brow::stubble_beard}},
        {"grandfather", false, {.dyes = white, .build = small, .hair = &hair::aged, .brow = &brow::white_beard}},
        {"shaven", false, {.dyes = plain, .build = tall, .hair = &hair::shaven}},
        {"courtier", false, {.dyes = powdered, .build = tall, .hair = &hair::topknot}},
        {"bun", true, {.dyes = plain, .build = small, .hair = &hair::bun}},
        {"bun_brown", true, {.dyes = brown, .build = small, .hair = &hair::bun}},
        {"side_tail", true, {.dyes = plain, .build = small, .hair = &hair::side_tail}},
        {"tied", true, {.dyes = plain, .build = small, .hair = &hair::tied}},
        {"tied_tanned", true, {.dyes = tanned, .build = small, .hair = &hair::tied}},
        {"bob", true, {.dyes = plain, .build = small, .hair = &hair::bob}},
        {"grandmother", true, {.dyes = grey, .build = small, .hair = &hair::bun}},
        {"lady", true, {.dyes = powdered, .build = small, .hair = &hair::court, .brow = &brow::painted_brows}},
        {"boy", false, {.dyes = plain, .build = child, .hair = &hair::tufts}},
        {"boy_shaggy", false, {.dyes = tanned, .build = child, .hair = &hair::shaggy}},
        {"girl", true, {.dyes = plain, .build = child, .hair = &hair::bob}},
        {"girl_brown", true, {.dyes = brown, .build = child, .hair = &hair::side_tail}},
    };
    return all;
}

std::span<const Garment> Garments() {
    const auto cloth = [](Ramp a, Ramp b, Ramp c, Ramp d, Pattern p = Pattern::Plain) {
        return Dyes{.a = a, .b = b, .c = c, .d = d, .pattern = p};
    };
    const Top *robe = &top::kosode, *coat = &top::work_coat;
    const Lower *trousers = &lower::trousers, *bare = &lower::short_robe, *wide = &lower::hakama;
    using namespace ramp;
    static const Garment all[] = {
        {"indigo_coat", {.dyes = cloth(indigo, hemp, white, red), .top = coat, .lower = trousers}},
        {"blue_dots", {.dyes = cloth(blue, white, white, yellow, Pattern::Dots), .top = robe, .lower = trousers}},
        {"sky", {.dyes = cloth(sky, indigo, white, indigo), .top = robe, .lower = trousers}},
        {"jade", {.dyes = cloth(jade, hemp, white, orange), .top = robe, .lower = bare}},
        {"green_stripes",
         {.dyes = cloth(green, umber, yellow, white, Pattern::Stripes), .top = robe, .lower = trousers}},
        {"pine_coat", {.dyes = cloth(pine, straw, straw, orange), .top = coat, .lower = bare}},
        {"orange", {.dyes = cloth(orange, umber, white, green), .top = robe, .lower = trousers}},
        {"rust_bands", {.dyes = cloth(rust, indigo, straw, white, Pattern::Bands), .top = robe, .lower = trousers}},
        {"yellow_dots", {.dyes = cloth(yellow, blue, red, red, Pattern::Dots), .top = robe, .lower = trousers}},
        {"red", {.dyes = cloth(red, white, yellow, indigo), .top = robe, .lower = trousers}},
        {"maroon_coat", {.dyes = cloth(maroon, hemp, pink, yellow), .top = coat, .lower = trousers}},
        {"pink_check", {.dyes = cloth(pink, purple, white, red, Pattern::Check), .top = robe, .lower = wide}},
        {"rose", {.dyes = cloth(rose, umber, white, jade), .top = robe, .lower = bare}},
        {"purple", {.dyes = cloth(purple, white, yellow, green), .top = robe, .lower = wide}},
        {"grape_waves", {.dyes = cloth(grape, hemp, sky, orange, Pattern::Waves), .top = robe, .lower = trousers}},
        {"white", {.dyes = cloth(white, indigo, blue, blue), .top = robe, .lower = wide}},
        {"white_and_red", {.dyes = cloth(white, red, pink, red), .top = robe, .lower = wide}},
        {"brown", {.dyes = cloth(wood, indigo, straw, blue), .top = robe, .lower = trousers}},
        {"hemp_coat", {.dyes = cloth(hemp, umber, white, maroon), .top = coat, .lower = bare}},
        {"straw_stripes", {.dyes = cloth(straw, green, red, umber, Pattern::Stripes), .top = robe, .lower = trousers}},
        {"court_purple", {.dyes = cloth(purple, white, white, soot), .top = &top::court_robe, .lower = &lower::train}},
        {"court_red", {.dyes = cloth(red, green, yellow, soot), .top = &top::court_robe, .lower = &lower::train}},
    };
    return all;
}

Look CutFor(Look g, Build wearer) {
    const bool legs = g.lower == &lower::trousers || g.lower == &lower::short_robe;
    if (wearer == Build::Small && legs) g.lower = &lower::long_robe;
    if (wearer == Build::Child && legs) g.lower = &lower::short_robe;
    if (wearer == Build::Tall && g.lower == &lower::train) g.lower = &lower::hakama;
    g.build = wearer;
    return g;
}

Look Dressed(const Face& face, const Look& garment) {
    Look l = CutFor(garment, face.look.build);
    l.skull = face.look.skull;
    l.hair = face.look.hair;
    l.brow = face.look.brow;
    l.dyes.skin = face.look.dyes.skin;
    l.dyes.hair = face.look.dyes.hair;
    return l;
}

Look Resident(int number) {
    static const Part* const men_hats[] = {&hat::headband, &hat::straw_cone, &hat::sedge_dome, &spirit::scarf};
    static const Part* const women_hats[] = {&hat::kerchief, &hat::sedge_dome, &hat::blossoms};
    constexpr std::size_t courtly = 2;  // the last garments are for faces from the court
    Dice dice(number);
    const Face& face = Faces()[std::size_t(dice.Roll(int(Faces().size())))];
    const bool noble = face.look.dyes.skin == ramp::powdered, child = face.look.build == Build::Child;
    const std::size_t common = Garments().size() - courtly;
    Look l = Dressed(
        face, Garments()[noble ? common + std::size_t(dice.Roll(courtly)) : std::size_t(dice.Roll(int(common)))].look);
    if (noble && !face.woman) {
        l.hat = dice.OneIn(2) ? &hat::tall_cap : &hat::court_cap;
        l.dyes.d = ramp::soot;
    }
    if (noble || child) return l;
    if (face.look.brow == &brow::white_beard) l.tool = &tool::cane;
    else if (dice.OneIn(3)) l.hat = face.woman ? dice.Pick(women_hats) : dice.Pick(men_hats);
    if (face.woman && dice.OneIn(8)) l.pack = &pack::baby;
    if (face.woman && dice.OneIn(6)) l.over = &over::apron;
    return l;
}

}  // namespace art
