#include "tools/art/interface/extras.h"

#include <stdexcept>
#include <string>

#include "tools/art/interface/shapes.h"
#include "tools/art/people/cast.h"

namespace art {

const Look& LookOfTrade(std::string_view name) {
    for (const Person& person : Trades())
        if (person.name == name) return person.look;
    throw std::runtime_error("no trade is called " + std::string(name));
}

Picture Storyteller(int beat) {
    const Look& look = LookOfTrade("lute_player");
    const Picture figure = DrawFigure(look, {Pose::Sit, 0, Facing::Right, HandsOf(look)}).Trimmed();
    if (beat == 0) return figure;
    const Picture note = Picture::Typed("..22.\n..2.2\n..2..\n222..\n222..");
    const Picture nodding = beat == 1 ? figure
                                      : Over(figure.Cropped({-16, -9, 32, 12}).WithOrigin({16, 9}),
                                             figure.Cropped({-16, -40, 32, 31}).WithOrigin({16, 39}));
    return Over(Over(nodding, note, {12, beat == 1 ? -17 : -20}), note, {20, beat == 1 ? -23 : -21}).Trimmed();
}

Picture KemariPlayer(int side, Kick kick) {
    Look look = LookOfTrade("kickball_player");
    look.around = nullptr;
    if (side == 1) look.dyes.a = ramp::jade, look.dyes.b = ramp::red;
    const Facing facing = side == 0 ? Facing::Right : Facing::Down;
    if (kick != Kick::Kick)
        return DrawFigure(look, {Pose::Stand, 0, facing, kick == Kick::Hold ? Hands::Both : Hands::Free}).Trimmed();
    const std::string cloth{PALETTE[look.dyes.b[4]].letter, PALETTE[look.dyes.b[3]].letter,
                            PALETTE[look.dyes.b[2]].letter};
    const Picture leg = Moved(Sticker(".....Ww\n4444.Ww\n33333Sw\n.222...").Recoloured("432", cloth), {1, -7});
    return Moved(Over(DrawFigure(look, {Pose::Wave, 0, facing}), side == 0 ? leg : leg.Mirrored()), {0, -1}).Trimmed();
}

}  // namespace art
