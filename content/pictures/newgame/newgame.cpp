// The frame for choosing a land. No screen loads it.
#include "tools/art/interface/widgets.h"
#include "tools/packer/parts.h"

// TitleBar and ThreeParts get the same 36, so change both together. Corners of 12 leave the frame
// of 48 a middle of 24.
void art::content::Paint(pack::Package& package) {
    package.Simple("Bg", {GoldScreen(240, 120, 36)});
    package.Set("Bar", {ThreeParts(package.Image("Bar").Add(TitleBar(128, 20, 36)), 36)});
    package.Set("Frame", {NineParts(package.Image("Frame").Add(Framed(Frame::Portrait, 48, 48)), 12)});
    package.Simple("Arrow",
                   {Embossed(ArrowShape(15, Way::Left), ramp::red), Embossed(ArrowShape(15, Way::Right), ramp::red)});
}
