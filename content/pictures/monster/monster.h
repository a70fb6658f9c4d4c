// Spirits and raiders. Each is drawn in every act, from the front (facing right) and from behind (facing left); the
// sets mirror these for the other two directions and add hops and lunges.
#pragma once

#include <functional>
#include <vector>

#include "tools/art/people/figure.h"

namespace art::content {

enum class Act : uint8_t { Stand, Breathe, StepA, StepB, WindUp, Strike, Guard, Hurt, Beaten };
inline constexpr int ACTS = 9;

struct Monster {
    int id;  // of its row in the table
    std::function<Picture(Act, Facing)> draw;
    float shadow = 6.5f;  // half its width
};

std::vector<Monster> Goblins();  // those with the body of a person
std::vector<Monster> Animals();  // those of clay
std::vector<Monster> Things();   // those that are one typed picture

}  // namespace art::content
