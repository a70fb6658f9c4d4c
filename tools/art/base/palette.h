// The one palette of the game: 64 colours, and the ramps made of them.
//
// A picture stores palette entries, never colour values, so nothing that is drawn can leave the
// palette. A ramp is one material in six tones. Everything in the game is shaded by going up and
// down a ramp; shades lean to violet and blue, lights to yellow. Ramps share colours on purpose.
#pragma once
#include <algorithm>
#include <array>
#include <cstdint>

namespace art {

// clang-format off
// name, letter in typed pictures, colour
#define MIYAKO_PALETTE(C)                                                                                    \
    /* ink: text, hair, the deepest outlines */                                                              \
    C(Ink, 'K', 0x2A1A32) C(Night, 'k', 0x3B2443) C(Dusk, 'w', 0x524672)                                     \
    /* plaster, silk and snow */                                                                             \
    C(Heather, 'V', 0x80759A) C(Mist, 'U', 0xB3A6B8) C(Plaster, 'T', 0xDCCBC2) C(Silk, 'S', 0xF6EAD8)        \
    C(White, 'W', 0xFFFCF2)                                                                                  \
    /* timber */                                                                                             \
    C(WoodDeep, 'a', 0x5A3340) C(WoodDark, 'b', 0x85503F) C(Wood, 'c', 0xB2774A) C(WoodLight, 'd', 0xD9A06A) \
    C(WoodPale, 'e', 0xF5CF92)                                                                               \
    /* bark roofs, garden soil */                                                                            \
    C(BarkDark, 'm', 0x7B4A4E) C(Bark, 'M', 0xA0705F) C(BarkLight, 'E', 0xC6967A)                            \
    /* streets and paper */                                                                                  \
    C(Sand, 'q', 0xDDBB8C) C(Earth, 'p', 0xEFD5A5) C(Paper, 'P', 0xFBEBC8)                                   \
    /* lacquer */                                                                                            \
    C(RedDeep, '1', 0x4A1838) C(RedDark, '2', 0x8A2440) C(Red, '3', 0xC8373C) C(Vermilion, '4', 0xEC5B3F)    \
    C(Coral, '5', 0xFB9157)                                                                                  \
    /* skin */                                                                                               \
    C(Skin, 'F', 0xF7C08E) C(SkinLight, 'G', 0xFFDCB8)                                                       \
    /* gold, straw, lamplight */                                                                             \
    C(GoldDeep, '6', 0x8C5430) C(GoldDark, '7', 0xC98A36) C(Gold, '8', 0xF0B840) C(GoldLight, '9', 0xFDD968) \
    C(GoldPale, '0', 0xFFF4BC) C(Orange, 'o', 0xDD7B2C)                                                      \
    /* tiled roofs, steel */                                                                                 \
    C(TileDeep, 'r', 0x1B2048) C(TileDark, 'L', 0x343F6E) C(Tile, 'Q', 0x4D6190) C(TileLight, 'N', 0x6C88B0) \
    C(TilePale, 'O', 0x96B4CC) C(Frost, 'v', 0xC9DDE2)                                                       \
    /* glazed tiles, jade */                                                                                 \
    C(JadeDeep, 'f', 0x15303F) C(JadeDark, 'g', 0x1D4A4E) C(Jade, 'H', 0x2A7A74) C(JadeLight, 'I', 0x48A68C) \
    C(JadePale, 'J', 0x84CDA4)                                                                               \
    /* leaves and grass */                                                                                   \
    C(LeafDark, 'n', 0x34703F) C(Leaf, 'h', 0x5F9A47) C(Grass, 'i', 0x8FBD52) C(GrassLight, 'j', 0xBFD968)   \
    C(GrassPale, 'l', 0xE8F09C)                                                                              \
    /* blossom */                                                                                            \
    C(RoseDark, 'A', 0xA84D80) C(Rose, 'B', 0xE0759B) C(RoseLight, 'C', 0xF6A9BE) C(RosePale, 'D', 0xFFD1D7) \
    /* water */                                                                                              \
    C(WaterDeep, 's', 0x28407A) C(WaterDark, 'R', 0x2B649C) C(Water, 'Y', 0x3F94BF) C(WaterLight, 'u', 0x72C5D8) \
    /* cut stone */                                                                                          \
    C(StoneDark, 'X', 0xA39FAA) C(Stone, 'Z', 0xC6C1BA) C(StoneLight, '%', 0xE3DCCB)                         \
    /* dyed cloth */                                                                                         \
    C(Blue, 't', 0x3F69C0) C(BlueLight, '$', 0x7FA8E8)                                                       \
    C(PurpleDark, 'x', 0x5C397C) C(Purple, 'y', 0x9061B0) C(PurpleLight, 'z', 0xC597D9)

enum Colour : uint8_t {
    Clear,                                       // an absent pixel
#define C(name, letter, rgb) name,
    MIYAKO_PALETTE(C)
#undef C
    ColourCount
};
static_assert(ColourCount - 1 <= 64, "the palette holds at most 64 colours");

struct Swatch { char letter; uint32_t rgb; };
inline constexpr std::array<Swatch, ColourCount> PALETTE{{
    {'.', 0},
#define C(name, letter, rgb) {letter, rgb},
    MIYAKO_PALETTE(C)
#undef C
}};
// clang-format on

constexpr Colour ColourOf(char letter) {  // Clear if no colour has this letter
    for (int i = 1; i < ColourCount; ++i)
        if (PALETTE[std::size_t(i)].letter == letter) return Colour(i);
    return Clear;
}

// Tones of a ramp: 0 outline, 1 deep shade, 2 shade, 3 body, 4 light, 5 glint.
struct Ramp {
    static constexpr int TONES = 6;
    std::array<Colour, TONES> tones;

    constexpr Colour operator[](int tone) const { return tones[std::size_t(std::clamp(tone, 0, TONES - 1))]; }
    constexpr bool operator==(const Ramp&) const = default;
    constexpr Ramp Deeper() const { return {{tones[0], tones[0], tones[1], tones[2], tones[3], tones[4]}}; }
    constexpr Ramp Paler() const { return {{tones[0], tones[2], tones[3], tones[4], tones[5], tones[5]}}; }
};

// clang-format off
namespace ramp {
inline constexpr Ramp
    // what the town is built of
    plaster{{Dusk, Heather, Mist, Plaster, Silk, White}}, wood{{Night, WoodDeep, WoodDark, Wood, WoodLight, WoodPale}},
    bark{{Night, WoodDeep, BarkDark, Bark, BarkLight, Plaster}}, stone{{Dusk, Heather, StoneDark, Stone, StoneLight, Silk}},
    slate{{TileDeep, TileDark, Tile, TileLight, TilePale, Frost}}, jade{{JadeDeep, JadeDark, Jade, JadeLight, JadePale, GrassPale}},
    red{{RedDeep, RedDark, Red, Vermilion, Coral, Skin}}, gold{{WoodDeep, GoldDeep, GoldDark, Gold, GoldLight, GoldPale}},
    straw{{WoodDeep, GoldDeep, GoldDark, Sand, Earth, Paper}},
    // what it stands on
    earth{{WoodDark, Bark, BarkLight, Sand, Earth, Paper}}, grass{{JadeDark, LeafDark, Leaf, Grass, GrassLight, GrassPale}},
    water{{WaterDeep, WaterDark, Water, WaterLight, Frost, White}},
    // what people wear
    skin{{WoodDark, WoodDark, WoodLight, Skin, SkinLight, White}}, soot{{Ink, Ink, Ink, Night, Dusk, Heather}},
    white{{Dusk, Heather, Mist, Silk, White, White}}, pink{{PurpleDark, RoseDark, Rose, RoseLight, RosePale, White}},
    orange{{WoodDeep, GoldDeep, Orange, Gold, GoldLight, GoldPale}}, blue{{TileDeep, TileDeep, WaterDeep, Blue, BlueLight, Frost}},
    purple{{Night, Night, PurpleDark, Purple, PurpleLight, RosePale}}, green{{JadeDeep, JadeDark, LeafDark, Leaf, Grass, GrassLight}},
    tanned{{WoodDeep, WoodDark, Wood, WoodLight, Skin, SkinLight}}, powdered{{WoodDark, WoodLight, Skin, RosePale, White, White}},
    brown{{WoodDeep, WoodDeep, WoodDeep, WoodDark, Wood, WoodLight}}, grey{{Night, Dusk, Heather, Mist, Silk, White}},
    iron{{TileDeep, TileDeep, TileDark, TileLight, TilePale, Frost}},
    // the same materials in darker and in lighter dyes
    maroon = red.Deeper(), rose = pink.Deeper(), rust = orange.Deeper(), hemp = straw.Deeper(), umber = wood.Deeper(),
    pine = green.Deeper(), lake = jade.Deeper(), indigo = blue.Deeper(), grape = purple.Deeper(),
    yellow = gold.Paler(), sky = blue.Paler();
}
// clang-format on

// Where a colour is at home: the ramp by which it is shaded when nothing else is known about it.
struct Place {
    Ramp ramp;
    int tone;
};
constexpr Place PlaceOf(Colour c) {
    constexpr Ramp homes[] = {ramp::plaster, ramp::soot,   ramp::wood,  ramp::bark,  ramp::skin,  ramp::red,
                              ramp::gold,    ramp::orange, ramp::earth, ramp::slate, ramp::grass, ramp::jade,
                              ramp::pink,    ramp::water,  ramp::stone, ramp::blue,  ramp::purple};
    for (int first : {1, 0})
        for (const Ramp& r : homes)
            for (int tone = first; tone < Ramp::TONES; ++tone)
                if (r[tone] == c) return {r, tone};
    return {ramp::soot, 0};
}

Colour Darker(Colour, int steps = 1);
Colour Lighter(Colour);
Colour LineOf(Colour);  // the outline of a shape that ends in this colour

}  // namespace art
