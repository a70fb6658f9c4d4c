// A record whose check value is right may still hold nonsense: numbers of rows that no table has, cells outside the
// map, frames that no picture has. Such a play would load, and fail some time later.
#pragma once

namespace game {

void CheckLoadedPlay();  // throws an Error at the first such thing

}  // namespace game
