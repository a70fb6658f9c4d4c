/*
 * Sorts the list of sprites in place by Depth, using Compare.
 */
#include "framework/world/z_render.h"

#include "library/io/array_util.h"

namespace framework {

void ZRender::Zsort() { library::ArrayUtil::QuickSort(objects_, Compare); }

}  // namespace framework
