// Light that the game adds to the darkened town.
#include "tools/art/town/chips/defences.h"
#include "tools/packer/package.h"

void art::content::Paint(pack::Package& package) {
    // The map adds it twice at each lamp point, once in each of its passes.
    constexpr uint8_t LAMP_ALPHA = 64;
    const auto light = [&](std::string_view image, const art::Picture& picture, uint8_t alpha) {
        return package.Image(image)
            .Add(pack::Bitmap(art::Light(picture.Trimmed(), art::LAMPLIGHT)))
            .Blended(pack::Blend::Light, alpha);
    };
    package.Set("Lamp_", {{light("Lamp_", art::chip::Halo(8), LAMP_ALPHA)}});
    light("Bonfire", art::chip::Halo(16), LAMP_ALPHA);

    // The Nio glows: faintly in his sleep, fully when he stands.
    const art::ChipSet nio = art::chip::SleepingNio();
    constexpr std::size_t SITTING = 30, STANDING = 32;
    package.Set("VelmobosatsuL", {{light("Velmobosatsu00L", nio[SITTING].strata[0].picture, 64)},
                                  {light("Velmobosatsu30L", nio[STANDING].strata[0].picture, 128)}});
}
