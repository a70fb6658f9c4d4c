// The interface as the game gets it: icons, nine-piece frames and buttons (frames.csv tells how wide
// the pieces are that are not stretched), portraits, signs, and digits in cells of one width.
#pragma once
#include <string>

namespace art {

void ExportInterface(const std::string& folder);

}  // namespace art
