// Touch areas of pictures.
#pragma once

#include "library/graphics/rectangle.h"

namespace library {

class Graphics;
class Image;

// On the screen, they listen wherever the picture's area `from` is drawn as `to`. Matrices, the origin and the
// picture's density count too.
void AddTouchAreas(Graphics& g, const Image& image, const RectangleF& to, const RectangleF& from);

}  // namespace library
