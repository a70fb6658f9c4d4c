// What all of the game's screens share, subject by subject.
#pragma once

#include "tools/packer/parts.h"

namespace art::content {

void PaintIcons(pack::Package& package);
void PaintNumbers(pack::Package& package);
void PaintBars(pack::Package& package);
void PaintPointers(pack::Package& package);
void PaintMarks(pack::Package& package);
void PaintEffects(pack::Package& package);

inline constexpr int FIRST_PLAN = 110, LAST_PLAN = 169;  // ids of items
art::Picture PlanIcon(int item);

}  // namespace art::content
