// Fingers and arrows.
#include "content/pictures/com/com.h"
#include "tools/art/interface/marks.h"

namespace art::content {
namespace {

// One entry of the list is one frame: the finger rests at 1 for four frames, passes 2, stays at 3
// for four and returns through 2, so the last frame leads back into the first. For Left the sign
// turns, and 3 becomes -3.
std::vector<Picture> Poking(Way way) {
    const int ahead = way == Way::Right ? 1 : -1;
    std::vector<Picture> frames;
    for (int out : {1, 1, 1, 1, 2, 3, 3, 3, 3, 2}) frames.push_back(Moved(Finger(way), {ahead * out, 0}));
    return frames;
}

// The frames follow the order of WAYS, so changing that order renumbers the frames of all the sets
// made here.
std::vector<Picture> Triangles(int length, const Ramp& ramp) {
    std::vector<Picture> frames;
    for (Way way : WAYS) frames.push_back(Embossed(TriangleShape(length, way), ramp));
    return frames;
}

Picture GroundArrow(Way way) { return Embossed(StreetArrowShape(17, way), ramp::red); }

Picture NoEntry() {
    Picture sign = Embossed(DiscShape(11), ramp::red);
    // Counted from the origin, the bar covers columns -3 to 3 and rows -1 to 1, so it lies evenly
    // about it.
    sign.Fill({-3, -1, 7, 3}, White);
    return sign;
}

}  // namespace

void PaintPointers(pack::Package& package) {
    SetOn(package, "FingerL", "Finger", Poking(Way::Left));
    SetOn(package, "FingerR", "Finger", Poking(Way::Right));
    SetOn(package, "FingerD", "FingerD", {Finger(Way::Down)});
    SetOn(package, "FingerCatch", "FingerCatch", {GrabbingHand()});
    package.Set("Cursor", {{package.Image("Cursor").Add(Moved(Finger(Way::Up), {0, 3}))},
                           {package.Image("CursorNo").Add(Moved(NoEntry(), {11, 1}))}});

    SetOn(package, "Push", "Resource", MoreMark());
    std::vector<Picture> onward = MoreMark();
    // The loop must go by reference, or the turned marks would be lost.
    for (Picture& mark : onward) mark = Pointing(mark, Way::Down);
    SetOn(package, "Push2", "Push2", onward);

    SetOn(package, "Barw", "Barw", Triangles(5, ramp::red));
    // The returned frames are dropped here, so this call names no set, unlike its neighbours.
    pack::FramesOf(package.Image("Barw2"), Triangles(5, ramp::blue));
    SetOn(package, "MiniArw", "MiniArw", Triangles(3, ramp::red));
    SetOn(package, "Scrollarw", "Scrollarw", Triangles(4, ramp::wood));
    SetOn(package, "LargeArrow", "LargeArrow", Triangles(8, ramp::yellow));
    SetOn(package, "Up", "Up", {Embossed(ArrowShape(9, Way::Up), ramp::red).WithOrigin({5, 0})});
    SetOn(package, "RankArw", "RankArw",
          {Embossed(ArrowShape(9, Way::Up), ramp::red), Embossed(ArrowShape(9, Way::Right), ramp::grass),
           Embossed(ArrowShape(9, Way::Down), ramp::blue)});
    // Clockwise from the top: 0 is up, 1 right, 2 down and 3 left.
    SetOn(package, "DirArrow", "DirArrow",
          {GroundArrow(Way::Up), GroundArrow(Way::Right), GroundArrow(Way::Down), GroundArrow(Way::Left)});
}

}  // namespace art::content
