// The land, the plants and the buildings that follow the seasons. What they look like is in tools/art/town/chips.
#include "tools/art/town/chips/models.h"
#include "tools/packer/chip_frames.h"
#include "tools/packer/package.h"

void art::content::Paint(pack::Package& package) {
    for (const art::chip::Entry& entry : art::chip::Entries()) {
        if (entry.number < art::chip::Entry::SEASONAL) continue;
        std::vector<art::ChipSet> looks;
        for (int season = 0; season < pack::SEASONS; ++season) looks.push_back(entry.FramesIn(art::Season(season)));
        package.Set(entry.set, pack::ChipFrames(package.Image(entry.image), looks));
    }
}
