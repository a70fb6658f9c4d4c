// The play screen's own art.
#pragma once

#include "tools/packer/parts.h"

namespace art::content {

void PaintGround(pack::Package& package);
void PaintSigns(pack::Package& package);
void PaintPanels(pack::Package& package);
void PaintFolk(pack::Package& package);
void PaintElements(pack::Package& package);

}  // namespace art::content
