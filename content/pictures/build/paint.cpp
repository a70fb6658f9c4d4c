// Building sites, those who work on them, and ruins.
#include "tools/art/town/chips/works.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/packer/chip_frames.h"
#include "tools/packer/package.h"

namespace {

using art::Picture;

// A hare from the moon, who builds for its folk: he lifts his pestle, and pounds.
std::vector<Picture> MoonHare() {
    const Picture hare = art::Sign(R"(
.WW..WW..
.WC..WC..
.WC..WC..
.WC..WC..
.WWWWWW..
WWWWWWWS.
WWW3WW3S.
WWW3WW3S.
WCWWWBWS.
.SWWWWS..
.zzy9yx..
zzzyyyxW.
Wzz999x..
.zzyyxx..
.WW..WS..
)");
    const Picture lifted = art::Sign("eeeed\ndddcc\n..c..\n..c..\n..c..\n..c..\n.WW.."),
                  down = art::Sign("....ed\n....ed\nWcccdc\n....dc\n....dc"), star = Picture::Typed("9...9\n.0.0.");
    // In the higher picture the hare himself rises by 1 and the pestle by 3, so he stretches as he
    // lifts it.
    const Picture up = Over(hare, lifted, {6, -6}), high = Over(Moved(hare, {0, -1}), lifted, {5, -9});
    const Picture struck = Over(hare, down, {7, 0});
    // The repeated pictures hold a pose for longer. The star shows in the first of the three
    // struck frames and is gone in the next.
    return {up, high, high, Over(struck, star, {8, -9}), struck, struck};
}

// Makes a frame of a single piece from each picture, in the order given; a repeated picture is
// added again.
pack::Frames OneEach(pack::Sheet& sheet, const std::vector<Picture>& pictures) {
    pack::Frames frames;
    for (const Picture& picture : pictures) frames.push_back({sheet.Add(pack::Bitmap(picture.Trimmed()))});
    return frames;
}

}  // namespace

void art::content::Paint(pack::Package& package) {
    // The hare's set is called Build_ like the image of the sites, but his pictures go into the
    // Carpenter image.
    pack::Sheet &site = package.Image("Build_"), &workers = package.Image("Carpenter");
    const art::ChipSet stages = art::chip::BuildingSite(), ruins = art::chip::Ruins();
    package.Set("Kouzi", pack::ChipFrames(site, {&stages, 1}));
    package.Set("Ruins", pack::ChipFrames(site, {&ruins, 1}));

    const art::Extra carpenter("carpenter", art::Facing::Right);
    // The chips fly in the middle frame alone; the last shows the same blow without them.
    const Picture chips = Picture::Typed("e...P\n.P.e.");
    package.Set("Carpenter",
                OneEach(workers, {carpenter.Works(0), Over(carpenter.Works(1), chips, {9, -9}), carpenter.Works(1)}));
    package.Set("Build_", OneEach(workers, MoonHare()));
}
