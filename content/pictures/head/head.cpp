/*
 * Draws a sheet from each listed head's look and packs it by number and name.
 */
#include "tools/art/people/folk.h"
#include "tools/art/people/layout.h"
#include "tools/packer/package.h"

void art::content::Paint(pack::Package& package) {
    for (const art::Numbered& head : art::Heads())
        package.Numbered(head.number, head.name).Put(art::HeadSheet(head.look), {});
}
