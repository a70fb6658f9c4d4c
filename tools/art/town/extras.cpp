#include "tools/art/town/extras.h"

#include "tools/art/interface/extras.h"
#include "tools/art/town/parts.h"

namespace art {

Extra::Extra(std::string_view trade, art::Facing facing) : look_(LookOfTrade(trade)), facing_(facing) {}

Extra Extra::BareHanded() const {
    Extra bare = *this;
    bare.look_.tool = bare.look_.other = nullptr;
    bare.look_.chest = bare.look_.pack = bare.look_.around = nullptr;
    return bare;
}

Extra Extra::Facing(art::Facing facing) const {
    Extra turned = *this;
    turned.facing_ = facing;
    return turned;
}

Picture Extra::Offers() const { return DrawFigure(look_, {Pose::Stand, 0, facing_, Hands::Both}); }

Picture Extra::In(Pose pose, int frame) const {
    return DrawFigure(look_, {pose, frame % FrameCount(pose), facing_, HandsOf(look_)});
}

namespace animal {

Picture Cat() {
    return Sign(R"(
W..o....
WWWoo..o
WkWkW..o
WWBWW.oW
.WWWWoW.
.WWWWWS.
)");
}

Picture Duck() {
    return Sign(R"(
.HH.....
8IH.....
.WW.EEbb
.bEEFFb.
..bbbb..
)");
}

Picture Crane() {
    return Sign(R"(
..44.......
77WW.......
...k.......
...k.......
...WW......
...WWWWWW..
...WWWWWWkk
....SWWWkkk
.....SSS...
.....V.....
.....V.....
.....V.....
)");
}

Picture Carp() { return Picture::Typed("..44W..\nW444W44\n..44W.4"); }

std::vector<Picture> Pony() {
    return Signs(R"(
.............W.W....|....................
............wwWW....|....................
...........wwWWWW...|....................
...........wWWkWWW..|....................
..........wwWWWWWWS.|....................
..........wWWWSSSSU.|....................
.wwWWWWWWwwWWS..SS..|w.wWWWWWWWww........
ww.WWWWWWWWWWS......|ww.WWWWWWWWwww.W....
w.WWWWWWWWWWWS......|..WWWWWWWWWWWwwW....
w.SWWWWWWWWWSS......|..SWWWWWWWWWWWWWW...
..SSSSSSSSSSS.......|..SSSSSSSSSSSWWkW...
..SS.U....SS.U......|..SS.U....SS.SWWWW..
..S..U....S..U......|..S..U....S..USWWS..
..S..U....S..U......|..S..U....S..U.SSU..
..w..w....w..w......|..w..w....w..w.j.j..
)");
}

std::vector<Picture> Calf() {
    return Signs(R"(
..........w...w..|.................
..........wWWWw..|.................
..WWWWWWWSWWWWWS.|..WWWWWWWW.......
.WWWWWWWW4WwWwW..|SWWWWWWWWW4w...w.
SWWWWWWWW4WWWWW..|.WWWWWWWWW4wWWWw.
SSWWWWWWW44CCCC..|.SWWWWWWWWSWWWWWS
.SSSSSSSSS8CBCB..|.SSSSSSSSS4WwWwW.
.SS.U...SS.U.....|.SS.U...SS.WCCCC.
.SS.U...SS.U.....|.SS.U...SS.UCBCB.
.kk.k...kk.k.....|.kk.k...kk.kj.j..
)");
}

std::vector<Picture> Goat() {
    return Signs(R"(
..............|........7..7..
........7..7..|........7777..
........7777..|......SSWWWWW.
......SSWWWWW.|W......WkkWkkW
.......WWkWWkW|WW.....WCWWWWB
W......WWWWWWB|.WWWWWW44WWWW.
WWWWWWW44WWWW.|.WWWWWWW484S..
.WWWWWWW484S..|.SWWWWWWWW.S..
.SWWWWWWWW.S..|.SSSWWWWSS....
.SSSSSSSSS....|.SSSSSSSSS....
.S.U...S.U....|.S.U...S.U....
.w.w...w.w....|.w.w...w.w....
)");
}

std::vector<Picture> Rabbit() {
    return Signs(R"(
.........|.W..W....
.W.W.....|.WC.WC...
.WCWC....|.WC.WC...
.WCWC....|.WWWW....
WWWWW....|WkWkWWW..
W3W3WWW..|WWCWWWWWW
WWCWWWWW.|.WWWWWWSW
.WWWWWWSW|.S.SSSS..
.SSSSSSS.|.........
)");
}

}  // namespace animal
}  // namespace art
