// A tea house: the smallest game that the framework can run. It has a table, a package of pictures, a boot form, a
// menu of teas and an order, and is played by tests and by hand:
//
//     tea_house --pack DIR
//     tea_house --assets DIR
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/host.h"

namespace tea_house {

// What can be wrong with the game's files.
enum class Fault { None, BrokenTable, MissingPictures };
using Package = std::map<std::string, std::vector<uint8_t>, std::less<>>;  // by file
Package MakePackage(Fault fault = Fault::None);

void Register();  // the game with the framework, once
int Run(const engine::Options& options);

}  // namespace tea_house
