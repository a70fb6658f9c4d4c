// Materials (brocade, wood, gold leaf) and the nine-piece frames made of them.
#pragma once
#include "tools/art/base/picture.h"

namespace art {

// ---- shapes ---------------------------------------------------------------
// A rectangle with shaped corners: Round, or Notch, the stepped-in corner of
// old Japanese labels and signboards.
enum class Corner { Round, Notch };
void Plate(Picture&, Rect, Colour, int cut = 2, Corner = Corner::Round);
// The same with a lit upper left edge and a shaded lower right edge.
void Bevel(Picture&, Rect, Colour light, Colour face, Colour shade, int cut = 2, Corner = Corner::Round);

// ---- materials ------------------------------------------------------------
enum class Weave { Waves, Checks, Rings };
Shader Brocade(Weave, Colour ground, Colour thread);
Shader WoodGrain(Colour face, Colour grain, Colour glint);

// ---- nine-piece frames ----------------------------------------------------
struct NineSlice {
    Picture art;
    int edge = 0;  // width of the pieces that are not stretched
    void Draw(Picture&, Rect) const;
};

enum class Frame {
    Window,    // lacquer rim, gold line, metal corners, paper inside
    Card,      // quiet sheet of paper for a group of facts
    Well,      // dark lacquer sunk into a bar, for numbers
    Slot,      // one item of a grid
    Board,     // planed wood
    Portrait,  // brocade mount around a face
    Count
};
const NineSlice& SliceOf(Frame);
inline void DrawFrame(Picture& c, Frame kind, Rect r) { SliceOf(kind).Draw(c, r); }

}  // namespace art
