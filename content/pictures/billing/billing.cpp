// Tickets are handed out before a gold screen, and a courtier jumps for joy.
#include "tools/art/interface/extras.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/text.h"
#include "tools/art/interface/widgets.h"
#include "tools/packer/parts.h"

void art::content::Paint(pack::Package& package) {
    package.Simple("Foundation", {GoldScreen(86, 76, 20)});

    Picture ticket = Plaque(17, 17, Paper);
    // Column and row 8 are the middle of the 17 by 17 ticket, with 8 on either side.
    ticket.Draw(Centred(Embossed(BlossomShape(11), ramp::red)), {8, 8});
    package.Simple("Ticket", {ticket});
    package.Simple("Get", {Lettered("GET", DigitSize::Short, GOLD_DIGITS)});
    SetOn(package, "Effect", "Effect", Burst(14, 4, White));

    std::vector<Picture> jump;
    // Heights above the ground for eight frames; the two zeros at the start hold him still before
    // he leaps.
    for (const int height : {0, 0, 3, 5, 6, 5, 3, 0}) {
        Posture posture{Facing::Right, Legs::Standing};
        // The arms go up only while he is off the ground.
        if (height > 0) posture.near = posture.far = Raise;
        jump.push_back(Moved(DrawFigure(LookOfTrade("courtier"), posture, {Eyes::Smiling, true}), {0, -height}));
    }
    SetOn(package, "JumpAssist", "JumpAssist", jump);
}
