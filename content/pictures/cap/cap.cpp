/*
 * Packs one sheet of frames for each known hat, under the hat's own number and name.
 */
#include "tools/art/people/folk.h"
#include "tools/art/people/layout.h"
#include "tools/packer/package.h"

void art::content::Paint(pack::Package& package) {
    for (const art::Numbered& hat : art::Hats())
        package.Numbered(hat.number, hat.name).Put(art::HatSheet(hat.look), {});
}
