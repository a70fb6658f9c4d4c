// The people of the game: every head, set of clothes, hat and piece of luggage, under the number that the data
// tables know it by. Any head fits any clothes and any hat.
#pragma once
#include <span>

#include "tools/art/people/figure.h"

namespace art {

struct Numbered {
    int number;  // of the picture in its package
    std::string_view name;
    Look look;  // only its own part is filled in
};

std::span<const Numbered> Heads();
std::span<const Numbered> Outfits();
std::span<const Numbered> Hats();
std::span<const Numbered> BackPieces();  // what a job carries on the back; pictures of the package of bodies

// A cloth bundle or a wicker box. Straps are 1 to 3.
enum class Luggage : uint8_t { Bag, Box };
Look LuggageOf(Luggage, int straps = 1);

// A person of the game; −1 for no hat. Throws when a number is unknown.
Look Townsperson(int head, int outfit, int hat = -1);

// Those who speak to the player, and have a sheet of their own in the package "resident".
struct Speaker {
    int sheet;
    std::string_view name;
    int head, outfit, hat = -1;
};
std::span<const Speaker> Speakers();

inline constexpr Rect BUST{-16, -34, 32, 26};  // what a list shows of somebody

Picture GroundShadow();  // below somebody's feet
inline constexpr uint8_t SHADOW_ALPHA = 56;

// The flush that the game lays over a head which faces Down, as large as a head's cell.
Picture RedFace();

}  // namespace art
