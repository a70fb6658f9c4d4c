/*
 * Hands one package to five painters in turn, each adding its own group of pictures.
 */
#include "content/pictures/game/game.h"

void art::content::Paint(pack::Package& package) {
    PaintGround(package);
    PaintSigns(package);
    PaintPanels(package);
    PaintFolk(package);
    PaintElements(package);
}
