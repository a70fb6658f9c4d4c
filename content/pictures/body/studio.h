// The means by which the sets of the package "body" are made. A frame is pieces, and the number of a piece's picture
// is a slot that the game fills with somebody's own head, clothes, hat, luggage or food.
#pragma once

#include "tools/art/people/beasts.h"
#include "tools/art/people/sketch.h"
#include "tools/packer/family.h"
#include "tools/packer/package.h"

namespace art::content {

using pack::Frame;
using pack::Frames;
using pack::Piece;

// Dresses that the game puts in each other's place. A posture is drawn in all of them when it is first asked for.
class Costumes {
public:
    void Join(pack::Sheet& sheet, const Look& look);
    Piece Cell(Layer layer, Posture posture);

private:
    struct Drawn {
        Layer layer;
        Posture posture;
        Piece piece;
    };
    pack::Family sheets_;
    std::vector<Look> looks_;
    std::vector<Drawn> drawn_;
};

// What a frame has beside head and clothes.
struct Wearing {
    bool shadow = true, luggage = true, hat = true;
    Costumes* costume = nullptr;  // instead of a person's own clothes
    bool costume_hat = false;
};
inline constexpr Wearing UNLADEN{.luggage = false};

class Studio {
public:
    explicit Studio(pack::Package& package);

    Frame Person(const Posture& posture, const Wearing& wearing = {});
    Frame Head(Facing facing, Point at);  // alone, with its foot point there
    Piece Food(Facing facing, Point bottom) { return Served(1, facing, bottom); }
    Piece Plate(Facing facing, Point bottom) { return Served(2, facing, bottom); }
    Piece Shadow();

    // A thing that was drawn for the typed view; it is mirrored as the direction asks.
    Piece Prop(std::string_view image, const Picture& picture, Facing facing = Facing::Right);
    // The same for a thing that is there only with a person; a woman's lies in the next picture.
    Piece ByGender(int image, const Picture& his, const Picture& hers, Facing facing);

    // A set for each direction, whose name ends in U, R, D or L.
    void SetFour(const std::string& name, const std::function<Frames(Facing)>& frames);

    pack::Package& package;

private:
    Piece Slot(int slot, Rect source, Rect cell, Point at) const;
    Piece Served(int slot, Facing facing, Point bottom) const;

    Costumes clothes_;
    std::map<int, pack::Family> pairs_;
};

Frame operator+(Frame below, const Frame& above);
Frame Moved(Frame frame, Point by);
Piece Turned(const Piece& piece, Facing facing);            // mirrored as the kit mirrors
void PutAt(Frames& frames, int first, const Frames& more);  // frames between stay empty

void PaintEveryday(Studio& studio);
void PaintWork(Studio& studio);
void PaintRiding(Studio& studio);
void PaintPastimes(Studio& studio);
void PaintSumo(Studio& studio);

}  // namespace art::content
