/*
 * Fills one package by calling the six painters of this folder in turn.
 */
#include "content/pictures/com/com.h"

void art::content::Paint(pack::Package& package) {
    PaintIcons(package);
    PaintNumbers(package);
    PaintBars(package);
    PaintPointers(package);
    PaintMarks(package);
    PaintEffects(package);
}
