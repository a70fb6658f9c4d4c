// What tells one townsperson's head from the next: a cut of hair, a knot on it, an ornament in it, a pair
// of eyes and marks on the face. The grid is that of heads.h; ribbons and bands are cloth d, flowers cloth c.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

// Open, wide open, smiling, shut.
namespace eyes {
inline constexpr Art plain{-1, -17, R"(
.......|PP..PP.|.......|.......
.#...#.|P#..P#.|.#...#.|.......
.#...#.|PP..PP.|#.#.#.#|##..##.
)"};
inline constexpr Art lashed{-1, -17, R"(
.......|PP..PP.|.......|.......
##...##|P#..P#.|.#...#.|.......
.#...#.|PP..PP.|#.#.#.#|##..##.
)"};
inline constexpr Art bright{-1, -17, R"(
.......|PP..PP.|.......|.......
P#..P#.|P#..P#.|.#...#.|.......
P#..P#.|PP..PP.|#.#.#.#|##..##.
)"};
inline constexpr Art stern{-1, -17, R"(
!!...!!|PP..PP.|.......|.......
.#...#.|P#..P#.|.#...#.|.......
.#...#.|PP..PP.|#.#.#.#|##..##.
)"};
inline constexpr Art sleepy{-1, -17, R"(
.......|PP..PP.|.......|.......
!!..!!.|P#..P#.|.#...#.|.......
.#...#.|PP..PP.|#.#.#.#|##..##.
)"};
inline constexpr Art mild{-1, -17, R"(
.......|PP..PP.|.......|.......
.......|P#..P#.|.#...#.|.......
.#...#.|PP..PP.|#.#.#.#|##..##.
)"};
inline constexpr Art merry{-1, -17, R"(
.......|PP..PP.|.......|.......
.......|P#..P#.|.#...#.|.......
!!..!!.|PP..PP.|#.#.#.#|##..##.
)"};
}  // namespace eyes

namespace hair {
inline constexpr Art tapered_nape{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhhhhhhhg.
.hHhhhhhhhhg.
.hhhhhhhhhhg.
..hhhhhhhhgg.
..shhhhhhhgg.
...hhhhhhhg..
....hhhhgg...
.....ggg.....
)"};
inline constexpr Art short_nape{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhhhhhhhg.
.hHhhhhhhhhg.
..hhhhhhhhhg.
...hhhhhhhgg.
...hhhhhhhg..
....gggggg...
)"};

inline constexpr Hair swept{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhhhhhhhg.
.hHhhhhhhhhg.
.hhhg.....gg.
.hhg.........
.hh..........
..g..........
)"},
                             tapered_nape},
                            {}};
inline constexpr Hair peaked{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhg.hhg.g.
.hHhg...g....
.hhg.........
.hhg.........
.hh..........
..g..........
)"},
                              tapered_nape},
                             {}};
inline constexpr Hair pate{{Art{-6, -21, R"(
..hh......h..
.hHhg......g.
.hHhg......g.
.hHhg........
.hhg.........
.hhg.........
.hh..........
..g..........
)"},
                            Art{-6, -21, R"(
..h.......h..
.hHh.....hhg.
.hHHhhhhhhhg.
.hHhhhhhhhhg.
.hhhhhhhhhhg.
..hhhhhhhhgg.
..shhhhhhhgg.
...hhhhhhhg..
....ggggg....
)"}},
                           {}};
inline constexpr Hair cropped{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhhhhhhhg.
.hhhg........
.hhg.........
.hg..........
)"},
                               short_nape},
                              {}};
inline constexpr Hair parted{{Art{-6, -23, R"(
......hhh....
...hhhHHHhh..
..hHHHHhhhhh.
.hhHhhhhhhhhg
.hHhg.hhhhhhg
.hhg....hhhhg
.hhg.......g.
.hhg.........
.hh..........
..g..........
)"},
                              tapered_nape},
                             {}};
inline constexpr Hair spiky{{Art{-7, -25, R"(
....h...h......
....hh.hHh..h..
.h..hHhhHhhhh..
.hhhHHHHhhhhg..
..hhHHHhhhhhhg.
hhhHHhhhhhhhg..
.hhHhhhhhhhhhg.
..hhhg.hg..hg..
.hhhg...g......
..hhg..........
..hh...........
...g...........
)"},
                             Art{-7, -25, R"(
.....h...h.....
..h.hHh.hh.....
..hhhHhhhhh..h.
..hHHHHhhhhhhg.
.hhHHHhhhhhhg..
..hHHhhhhhhhhhg
.hhHhhhhhhhhgg.
..hhhhhhhhhhg..
...hhhhhhhhhgg.
...shhhhhhhgg..
....hhghhghg...
.....g..g......
)"}},
                            {}};
inline constexpr Hair curly{{Art{-7, -24, R"(
.....hh.hh.....
...hhHHhHhhh...
..hHHhhhhhHhg..
.hhHhhHHhhhhhg.
.hhhhhHhhghhhg.
hhHHhhhhhhhhgg.
hhHhhg.hg..hg..
.hhhg..........
.hHhg..........
..hhg..........
...g...........
)"},
                             Art{-7, -24, R"(
.....hh.hh.....
...hhHHhHhhh...
..hHHhhhhhHhg..
.hhHhhHHhhhhhg.
.hhhhhHhhghhhg.
hhHHhhhhhhHhhgg
hhHhhghHHhhhhgg
.hhhhhhHhhghhg.
..shHhhhhhhhgg.
...hhhhghhhgg..
....hgg.hgg....
)"}},
                            {}};
inline constexpr Hair mane{{Art{-7, -23, R"(
.....hhhhh.....
...hhHHHHhhh...
..hhHHHhhhhhg..
.hhHHhhhghhhhg.
.hHHhhhg.ghhhg.
hhHhhhg...ghhgg
hhHhhg......hg.
.hhhg.......hg.
hhHhg........g.
hhhhg........gg
.hhhg..........
hh.hg..........
)"},
                            Art{-7, -23, R"(
.....hhhhh.....
...hhHHHHhhh...
..hhHHHhhhhhg..
.hhHHhhhhhhhhg.
.hHHhhhhhhhhhg.
hhHhhhhghhhhhgg
hhHhhHhghhhhhg.
.hhhhHhghhghhg.
hhHhhHhhhhghhgg
hhhhhhhhhhghhgg
.hhghhhghhhhhg.
.hh.hhhghhg.gg.
.....hg..hg....
)"}},
                           {}};
inline constexpr Hair fringe_of_age{{Art{-6, -18, R"(
.h...........
hHh..........
hHhg.........
.hhg.........
..g..........
)"},
                                     Art{-6, -18, R"(
..........hh.
..hhhhhhhhhgg
.hhHHhhhhhhg.
..hhHhhhhhgg.
...hhhhhhgg..
....gggg.....
)"}},
                                    {}};

inline constexpr Hair updo{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
hhHHhhhhhhhhg
hhHhhhhg.ghhg
hhhhhg.....hg
hhhg.........
.hhg.........
.hh..........
..g..........
)"},
                            tapered_nape},
                           {}};
inline constexpr Hair side_swept{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhhhhhhhhg
.hHhhhhhhhg.g
.hhhhhg.....g
.hhhg.......g
.hhg.........
.hhg.........
..hg.........
..hg.........
)"},
                                  tapered_nape},
                                 {}};
inline constexpr Hair banged{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
.hHHhhhhhhhg.
.hHhhhhhhhhhg
.hhhghghhghgg
.hhg........g
.hhg.........
..hg.........
..g..........
)"},
                              tapered_nape},
                             {}};
inline constexpr Hair princess{{Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
hhHHhhhhhhhhg
hhHhhhhhhhhhg
hhhgggggggggg
hhHg........g
hhHg........g
hhhg........g
hggg........g
hh...........
)"},
                                Art{-6, -22, R"(
....hhhhh....
..hhHHHHhhh..
.hhHHHhhhhhg.
hhHHhhhhhhhhg
hhHhhhhhhhhgg
hhHhhhhhhhhgg
hhhhhhhhhhhgg
hhhhhhhhhhhgg
.hhhhhhhhhhgg
.hhhhhhhhhhg.
.hhhhhhhhhgg.
)"}},
                               {Art{-7, -13, R"(
.hhhhhhhhhhhg
hhHhhhhhhhhhg
hhHhhhhhhhhg.
hhHhhhhhhhhg.
hhhhhhhhhhg..
ggggggggggg..
)"},
                                Art{-5, -12, R"(
hhHhhhhhhgg
hhHhhhhhhgg
.hHhhhhhhg.
.hhhhhhhhg.
.ggggggggg.
)"}}};
inline constexpr Hair wavy{{Art{-7, -22, R"(
.....hhhhh.....
...hhHHHHhhh...
..hhHHHhhhhhg..
.hhHHhhhhhhhhg.
.hHHhhhg.ghhhg.
..hhhhg....hg..
.hhhg.......hg.
hhHhg........hg
.hHhg........g.
..hhg.......hg.
.hhHg........g.
..hg...........
)"},
                            Art{-7, -22, R"(
.....hhhhh.....
...hhHHHHhhh...
..hhHHHhhhhhg..
.hhHHhhhhhhhhg.
.hHHhhhhhhhhhg.
..hhhhghhhhhg..
.hhHhhhghhhhgg.
hhHhhHhhghhhhgg
.hhhhhHhhghhgg.
..hhhHhhghhhg..
.hhhHhhghhhhgg.
..hhghhg.hhgg..
...g..hg..g....
)"}},
                           {}};
}  // namespace hair

// Hair that is bound up or hangs from a cut.
namespace knot {
inline constexpr Part top{Art{-2, -25, R"(
.hH..
hhHh.
.dd..
)"},
                          Art{-1, -25, R"(
.hH.
hhHh
.dd.
)"}};
inline constexpr Part whisk{Art{-6, -26, R"(
.hh....
hHHh...
.hhhh..
..gdD..
....dd.
)"},
                            Art{0, -26, R"(
...hh.
..hHhh
.hHhg.
.Ddg..
dd....
)"}};
inline constexpr Part folded{Art{-3, -24, R"(
hHHHhh..
dDhhhhg.
.....hg.
)"},
                             Art{-3, -24, R"(
.hHHh..
.hhhhg.
..dDd..
...hg..
...hg..
)"}};
inline constexpr Part ginkgo = AllRound({-3, -25, R"(
.hHHhh.
hHhhhhg
..dDd..
)"});
inline constexpr Part horse_tail{Art{-10, -25, R"(
..hhhh..
.hHHhhdD
hHhhg.dd
hHhg....
hhg.....
hhg.....
.hg.....
.hhg....
..hg....
...g....
)"},
                                 Art{0, -25, R"(
...hhhh..
.DdhHHhh.
.ddghhhhg
.....hHhg
......hhg
......hhg
......hg.
.....hhg.
.....hg..
.....g...
)"}};
inline constexpr Part loops{Art{-8, -17, R"(
.hh.............
hHhg..........hg
dDd4..........d4
hHhg..........hg
hhhg..........hg
.gg.............
)"},
                            Art{-7, -17, R"(
hh...........hh.
Hh..........hHhg
Dd..........dDd4
Hh..........hHhg
hg..........hhhg
.............gg.
)"}};
inline constexpr Part bun{Art{-3, -25, R"(
.hHHh..
hhHhhg.
hhhhhg.
.dDd4..
)"},
                          Art{-2, -25, R"(
.hHHh..
hhHhhg.
hhhhhg.
.dDd4..
)"}};
inline constexpr Part low_bun{Art{-9, -19, R"(
.hhd
hHhD
hHhd
hhg4
.gg.
)"},
                              Art{0, -18, R"(
..dDd...
.dhHHhg.
.4hHhhg.
..hhhgg.
...ggg..
)"}};
inline constexpr Part twin_buns = AllRound({-7, -24, R"(
.hHh.......hHh.
hHHhg.....hHhhg
hhhdD.....Ddhhg
.gd4.......4dg.
)"});
inline constexpr Part rings = AllRound({-5, -27, R"(
.hHh...hHh.
hH.hg.hH.hg
hh.hg.hh.hg
.hhhg.hhhg.
..gdDDd4g..
)"});
inline constexpr Part twin_tails{Art{-9, -19, R"(
..hD...........dh.
.hHd...........4hg
hHhg............hg
hHg.............hg
hhg.............hg
.hg.............g.
..g...............
)"},
                                 Art{-8, -19, R"(
.hD..........Dhh.
hHd..........dhhg
hHg...........hhg
hhg...........hhg
hhg...........hhg
.hg...........hg.
..g...........g..
)"}};
inline constexpr Part braid{Art{-5, -14, R"(
hhg.
hHg.
.hhg
hHg.
.dD.
.hHg
..g.
)"},
                            Art{-1, -13, R"(
.hhg.
hHhg.
.hHhg
hHhg.
.dD4.
.hHg.
..g..
)"}};
inline constexpr Part high_wings{Art{-7, -25, R"(
..hHHh.hhh...
.hHHhhdhHhg..
.hhhhgDhhhg..
..gg.dd4gg...
)"},
                                 Art{-5, -25, R"(
.hHh.hHHh..
hHhhdhHhhg.
hhhgDhhhhg.
.ggdd4ggg..
)"}};
}  // namespace knot

namespace ornament {
inline constexpr Part flower{Art{-7, -22, R"(
.CC.
CcTc
CTcc
.c3l
)"},
                             Art{3, -22, R"(
.CC.
CcTc
CTcc
lc3.
)"}};
inline constexpr Part bow{Art{-8, -24, R"(
DD...Dd
DDd.Ddd
Ddd4dd4
d4...44
)"},
                          Art{-2, -19, R"(
DD...Dd
DDd.Ddd
Ddd4dd4
d4.d.44
..d4d..
)"}};
inline constexpr Part pins = AllRound({-8, -24, R"(
CT.............TC
ctT...........Ttc
...t.........t...
)"});
inline constexpr Part comb{Art{-1, -22, R"(
.TTTt.
Tt.t.f
)"},
                           Art{-2, -20, R"(
.TTTt.
Tt.t.f
)"}};
inline constexpr Part tassel{Art{-8, -21, R"(
.CT.
CcCt
.c..
.C..
c.C.
C.c.
..C.
)"},
                             Art{4, -21, R"(
.TC.
tCcC
..c.
..C.
.C.c
.c.C
.C..
)"}};
inline constexpr Part band{Art{-5, -19, R"(
dDDDdddddd4
)"},
                           Art{-5, -19, R"(
dDDDdddddd4
......dd4..
.....d4.d4.
)"}};
inline constexpr Part streamers{Art{-11, -21, R"(
DD...............
.Dd..dDDDddddddd4
...dDdd4.........
.Ddd.............
d4...............
)"},
                                Art{-5, -21, R"(
...............Dd
dDDDdddddddd..Dd.
.........dDd44...
............4dd..
..............44.
)"}};
inline constexpr Part leaf = AllRound({1, -26, R"(
...LL
.LLli
.Lli.
.i...
)"});
inline constexpr Part brush{Art{-8, -21, R"(
W....
.W...
..w..
...P.
...#.
)"},
                            Art{4, -21, R"(
....W
...w.
..w..
.P...
)"}};
inline constexpr Part feather{Art{-9, -27, R"(
RP....
RPP...
.PPp..
.wPp..
..wPp.
...wp.
....w.
)"},
                              Art{4, -27, R"(
....PR
...PPR
..PPp.
..Pwp.
.Pwp..
.wp...
.w....
)"}};
inline constexpr Part crescent = AllRound({-3, -26, R"(
T.....T
TT...Tt
TTTTTtt
.TTttf.
)"});
inline constexpr Part hare_ears = AllRound({-4, -30, R"(
.PP....PP.
PPcp..PPcp
PPcp..PPcp
PPcp..Pcp.
PPcp..Pcp.
.Pcp.PPcp.
.Pcp.Pcp..
..Pp.Pp...
)"});
inline constexpr Part sparrow = AllRound({-3, -26, R"(
....WW.
...WP#T
vwWWPP.
.vwwPP.
..wPPp.
)"});
inline constexpr Part shell{Art{-7, -22, R"(
.PPP.
PcPcp
PcPcp
.Ppq.
)"},
                            Art{3, -22, R"(
.PPP.
PcPcp
PcPcp
.Ppq.
)"}};
inline constexpr Part fox_mask{Art{-9, -24, R"(
P...P
PR.RP
PPPPp
RPPRp
PPPPp
.P#q.
)"},
                               Art{3, -24, R"(
P...P
PR.RP
PPPPp
RPPRp
PPPPp
.P#q.
)"}};
}  // namespace ornament

// On the face, below the hair.
namespace brow {
inline constexpr Part bushy{Art{-2, -18, R"(
hhh..hhh
h......h
)"},
                            {}};
inline constexpr Part broad_moustache{Art{0, -13, R"(
hhhhh
g...g
)"},
                                      {}};
inline constexpr Part goatee{Art{1, -12, R"(
hhg
hg.
.g.
)"},
                             {}};
inline constexpr Part whiskers{Art{0, -13, R"(
hh.hh
g...g
..h..
..g..
)"},
                               {}};
inline constexpr Part full_beard{Art{-4, -14, R"(
hh........
.hhhh...hg
..hHhhhhg.
...hhhhg..
)"},
                                 {}};
inline constexpr Part long_beard{Art{-1, -13, R"(
hHH.Hhg
.hHHHhg
.hHHhg.
..hHg..
...h...
)"},
                                 {}};
inline constexpr Part sideburns{Art{-4, -15, R"(
hhg.......
hHg......g
.hhg.....g
)"},
                                {}};
inline constexpr Part freckles{Art{-2, -14, R"(
z.z...zz
)"},
                               {}};
inline constexpr Part mole{Art{4, -13, "!"}, {}};
inline constexpr Part rouge{Art{2, -13, R"(
r
)"},
                            {}};
inline constexpr Part red_nose{Art{2, -14, R"(
R
)"},
                               {}};
inline constexpr Part round_cheeks{Art{-2, -14, R"(
xx.....x
)"},
                                   {}};
inline constexpr Part wrinkles{Art{0, -18, R"(
zzzz
)"},
                               {}};
inline constexpr Part smudge{Art{-2, -14, R"(
cc
.c
)"},
                             {}};
inline constexpr Part plaster_strip{Art{-2, -14, R"(
PP
)"},
                                    {}};
inline constexpr Part grin{Art{1, -13, R"(
ooo
)"},
                           {}};
inline constexpr Part stubble{Art{-1, -12, R"(
zzzzz
)"},
                              {}};
}  // namespace brow

namespace hat {
// tied under the chin, with the fans at the temples that keep a rider's eyes ahead
inline constexpr Part rider{Art{-8, -27, R"(
......ddd.......
.....dDDdd......
.....dDddd4.....
....ddDddddd....
...dDDDdddddd...
...dDDddddddd4..
.C.dDdddddddd4..
CCcTTTTtttttttf.
CCcc............
.Cc3............
)"},
                            Art{-7, -27, R"(
......ddd.......
.....dDDdd......
.....dDddd4.....
....ddDddddd....
...dDDDdddddd...
..dDDdddddddd4..
..dDddddddddd4.C
.TTTTtttttttfCCc
............Ccc3
.............c3.
)"}};
inline constexpr Part twisted_band{Art{-6, -23, R"(
.........D..d
.........dDd.
..........d4.
dDCdDCddcdd3.
DCdDcddcdd34.
)"},
                                   Art{-6, -23, R"(
D..d.........
.Dd..........
.d4..........
.DCdDCddcdd34
.CdDcddcdd34.
)"}};
inline constexpr Part towel{Art{-8, -25, R"(
......ddddd.....
....dDDDDdddd...
...dDDcDDdcdd4..
..dDDDDDddddd4..
..dDcDDdcddcdd4.
..dDDDddddddd44.
..dDDd444444444.
.dDDd4..........
dDdd4...........
d4d4............
)"},
                            Art{-6, -25, R"(
....ddddd.....
..dDDDDdddd...
.dDDcDDdcdd4..
.dDDDDddddd4..
dDcDDdcddcdd4.
dDDDdddddddd4.
dDDdddcdddd44.
.dddddddDd44..
..4444dDd4d...
......d4.dd4..
......4...4...
)"}};
inline constexpr Part hood = AllRound({-7, -26, R"(
.....ddddd.....
..ddDDDDddddd..
.dDDDDDddddddd.
dDDDDddddddddd4
dDDdddddddddd44
.4ddddddddd444.
..cCCCcccccc3..
..cCccccccc33..
)"});
// the musicians' helmet: a phoenix with its head in front and its wings at the neck
inline constexpr Part phoenix{Art{-10, -30, R"(
..............TT...
..........dD.TTt...
......dD.dDDdTf....
....dDDDdDDddd.....
...dDDcDDDdcdd4....
..dDDDDDcddddd4....
..dDcDDddddcdd4....
.dDDDDdddddddd44...
.dDDdTTTTtttttf4...
dDcDdT.............
dDDddt.............
dDdcdt.............
.TTtf..............
)"},
                              Art{-7, -30, R"(
..TT.............
..TTt.dD.........
...TtdDDd.dd.....
....dDDDddDddd...
...dDDcDddddcd4..
..dDDDDddcddddd4.
..dDcDdddddddcd4.
.dDDDdddddddddd44
.TTTtddcddddcdd44
..dDDdddddddddd4.
..dDcddddcddddd4.
..dDddddddddcd44.
...TTTttttttttf..
)"}};
// the soft cap of the learned, with two wings at the back
inline constexpr Part scholar{Art{-11, -28, R"(
.......ddd..........
......dDDdd.........
......dDddd4........
......dDdDDDddd.....
......ddDDDdddd4....
.DDd..dDDddddddd4...
DDddddDDdddddddd4dd4
.dd4..cCCCccCccc3.4.
)"},
                              Art{-10, -28, R"(
...........ddd.......
..........dDDdd......
..........dDddd4.....
.......dDDdDddd4.....
......dDDDdDddd4.....
.....dDDdddDddd4.DDd.
.DDd.dDDddddccdddddd4
Ddddddddddd4c344..44.
.44...44444444.......
)"}};
inline constexpr Part tiara = AllRound({-8, -28, R"(
........T........
.....T.TRt.t.....
....TtTTrtTtf....
.T..TTTTttttf..t.
.TTTTRTTLttrtttf.
.t...fffffff...f.
.R.............r.
.t.............f.
.R.............r.
)"});
// a travelling lady's hat with its veil drawn back
inline constexpr Part veiled{Art{-10, -27, R"(
.........YYy.........
.........Yyk.........
.......YYYyyyk.......
....YYYYyyyyyyyyk....
.YYYYyyyyyyyyyyyykkk.
YYyyyyyyyyyyyyyyyyykk
.kkkkkkkkkkkkkkkkkkk.
.CCCc............Cc3.
.CCc3............Cc3.
.CCc3.............c3.
.CCc3.............c3.
.CCcd.............d3.
.CCc3.............c3.
CCCc3.............c3.
CCcd3.............d3.
.Cc3..............3..
)"},
                             Art{-10, -27, R"(
.........YYy.........
.........Yyk.........
.......YYYyyyk.......
....YYYYyyyyyyyyk....
.YYYYyyyyyyyyyyyykkk.
YYyyyyyyyyyyyyyyyyykk
.kkkkkkkkkkkkkkkkkkk.
.CCCcCCCccCccc3ccc33.
.CCCcCCCccCccc3ccc33.
.CCCcCCCccCccc3ccc33.
.CCCcCCCccCccc3ccc33.
.CCCdCCCccdccc3dcc33.
.CCCcCCCccCccc3ccc33.
CCCCcCCCccCccc3ccc333
CCCCdCCCccdccc3dcc333
.CCc3.CCc3.cc33.cc33.
)"}};
inline constexpr Part wimple{Art{-7, -23, R"(
.....ddddd.....
...dDDDDDddd...
..dDDDDdddddd..
.dDDDddddddddd.
.dDDdddddddddd4
.dDDd44444444d4
.dDd4........d4
.dDd4........d4
.dDd4........d4
.dDdd4......dd4
dDDddd4....dd44
dDDdddd4..ddd4.
.dDddd4...d44..
)"},
                             Art{-7, -23, R"(
.....ddddd.....
...dDDDDDddd...
..dDDDDdddddd..
.dDDDdddddddd4.
.dDDddddddddd4.
.dDDddddddddd4.
.dDDddddddddd4.
.dDDdddd4dddd4.
.dDDdddd4dddd4.
.dDDddd4ddddd4.
dDDdddd4ddddd44
dDDddd4dddddd44
.dDddd4ddddd44.
...444.44444...
)"}};
// the little black cap of a mountain monk
inline constexpr Part pillbox{Art{-1, -24, R"(
..dDd..
.dDDdd.
dDdddd4
.4CC44.
)"},
                              Art{-5, -24, R"(
..dDd..
.dDDdd.
dDdddd4
..C....
...C...
....CC.
)"}};
inline constexpr Part turban = AllRound({-7, -27, R"(
.......T.......
.....dDDdd.....
...dDDDdcddd...
..dDDDdcdddcd4.
.dDDdccdddcddd4
.dDccDddRcdddd4
.ccDDDdcrddd444
.dDDddcddd4444.
..4444444444...
)"});
inline constexpr Part desert_veil{Art{-8, -23, R"(
......ddddd.....
....dDDDDdddd...
...dDDDddddddd..
..dDDDdddddddd4.
..dDTtTtTtTtTt4.
..dDd4...R....4.
.dDDd4........4.
.dDd4.........4.
.dDd4.........d4
dDDd4.........d4
dDdd4.........t.
dDd4............
TtTt............
)"},
                                  Art{-7, -23, R"(
.....ddddd.....
...dDDDDdddd...
..dDDDddddddd..
.dDDDdddddddd4.
.TtTtTtTtTtTtf.
.dDDddddddddd4.
.dDDdddd4dddd4.
.dDDdddd4dddd4.
.dDDddd4dddddd4
dDDdddd4dddddd4
dDDdddd4dddddd4
.dDddd4dddddd4.
..TtTtTtTtTtf..
)"}};
inline constexpr Part cheek_cloth{Art{-6, -25, R"(
....ddddd....
...dDDDcdd...
..dDDcDdddd..
.dDDDDddcdd4.
.dDcDdddddd4.
dDDDddcddcdd4
dDDddd4444444
dDcd4.......4
dDd4........4
dDd4........4
.dc4.......d4
..dd4.....d4.
....dd4Dd44..
.......d.4...
)"},
                                  Art{-6, -25, R"(
....ddddd....
...dDDDcdd...
..dDDcDdddd..
.dDDDDddcdd4.
.dDcDdddddd4.
dDDDddcddcdd4
dDDddddddddd4
dDcdddcdddcd4
dDddddddddd44
.dddcdddcdd4.
.4ddddddddd4.
..44ddcdd44..
....44444....
)"}};
}  // namespace hat

}  // namespace art
