// The buildings that look the same all year. What they look like is in tools/art/town/chips.
#include <utility>

#include "tools/art/town/chips/models.h"
#include "tools/packer/chip_frames.h"
#include "tools/packer/package.h"

namespace {

constexpr std::size_t TURNED_GATE = 3;

// The game reads the fires of a turned gate from the mirror image of its frame. The two better gates keep that frame on
// a picture of its own.
pack::Frames GateFrames(pack::Package& package, const art::chip::Entry& gate, art::ChipSet set) {
    art::ChipSet turned{std::exchange(set[TURNED_GATE], {})};
    for (art::Point& fire : turned[0].fires) fire.x = -fire.x;
    pack::Frames frames = pack::ChipFrames(package.Image(gate.image), {&set, 1});
    const std::string image = std::string(gate.image) + (gate.image == "Gate0" ? "" : "R");
    frames[TURNED_GATE] = pack::ChipFrames(package.Image(image), {&turned, 1})[0];
    return frames;
}

}  // namespace

void art::content::Paint(pack::Package& package) {
    for (const art::chip::Entry& entry : art::chip::Entries()) {
        if (entry.number >= art::chip::Entry::SEASONAL) continue;
        const art::ChipSet set = entry.FramesIn(art::Season::Summer);
        package.Set(entry.set, entry.set.starts_with("Gate") ? GateFrames(package, entry, set)
                                                             : pack::ChipFrames(package.Image(entry.image), {&set, 1}));
    }
}
