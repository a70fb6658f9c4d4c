// What the jobs of the town wear over their robes and have in their hands, and people's luggage. The grids
// are those of clothes.h and things.h.
#pragma once
#include "tools/art/people/clothes.h"

namespace art {

namespace top {
// a woman's robe: a broad sash, tied in a bow on the back
inline constexpr Top sashed{{Art{-3, -11, R"(
.aacsca
Aaaacca
Aaaacaa
DDDddd4
dDdddd4
)"},
                             Art{-3, -11, R"(
.aaccaa
Aaaaaa1
aDDaDda
DDd4dd4
dDd4d44
)"}},
                            &sleeves::slim};
inline constexpr Top long_sleeved{sashed.torso, &sleeves::wide};

// the sleeves are tied back for work with a cord (d) that crosses on the back
inline constexpr Top corded{{Art{-3, -11, R"(
.Dacscd
ADaaccd
Adaacad
Aaacaa1
bBbbbb2
)"},
                             Art{-3, -11, R"(
.Daccad
AaDaad1
AaaDda1
AaDaad1
bBbbbb2
)"}},
                            &sleeves::rolled};

// the round collar and the stone belt of an official
inline constexpr Top official{{Art{-3, -11, R"(
.acCCc1
AAaccT1
AAaaaa1
AAaaaa1
dDTddT4
)"},
                               Art{-3, -11, R"(
.acccc1
AAaaaa1
AAaaaa1
AAaaaa1
dTdTdT4
)"}},
                              &sleeves::wide};

// a jacket closed with cords and tufts, as warriors and stewards wear it
inline constexpr Top tufted{{Art{-3, -11, R"(
.aacsca
ADacscD
AdaacaD
AaaCCa1
cCcccc3
)"},
                             Art{-3, -11, R"(
.aaccaa
AaaDDa1
Aaadda1
Aaaaaa1
cCcccc3
)"}},
                            &sleeves::wide};

// an open coat (b) over a well filled robe
inline constexpr Top portly{{Art{-5, -11, R"(
.BBbacscb2.
BBbAaacca2b
BbAAaacaa12
BbAAacaaa12
BbDDdddd442
Bb2Aaaaa1b2
)"},
                             Art{-5, -11, R"(
.BBbbccbb2.
BBbbbbbbbb2
BBbbbTtbbb2
BBbbbtfbbb2
BBbbbbbbb22
.Bbbbbbb22.
)"}},
                            &sleeves::slim,
                            2};

// a wrestler's chest that is no higher than anybody's
inline constexpr Top stout{{Art{-6, -12, R"(
..SSSSSSsss..
.SSSSSSSSsss.
SSSSzzSSzzsss
SSSSSSSSSSsss
SSSSSSSzSSssz
)"},
                            Art{-6, -12, R"(
..SSSSSSsss..
.SSSSSzsssss.
SSSSSSzssssss
SSSSSSzssssss
SSSSSSSsssssz
)"}},
                           &sleeves::brawny,
                           2};
}  // namespace top

namespace lower {
// wide trousers gathered at the ankles, below the skirt of the robe
inline constexpr Lower gathered{Art{-6, -7, R"(
.............|.............|...Aaaaaa1...|.............|...Aaaaaa1...|.............
...Aaaaaa1...|...Aaaaaa1...|...AAaaaa1...|...Aaaaaa1...|...AAaaaa1...|.............
...AAaaaa1...|...AAaaaa1...|..BBAaaa122..|...AAaaaa1...|..22Aaaa1b2..|.............
..BBAaaa122..|..22Aaaa1b2..|..BBbb2b222..|..BBAaaa122..|..222BBbbb2..|..BAaaaaaa12.
..BBbb2bbb2..|.2222BBbbb2..|..BBbb2222...|.BBbb2.bbb22.|...22BBbb2...|.BBbAaaa1bbb2
...Bb2.bb2...|.222..Bbb2...|...Bb2.vv....|.Bbb2...bb2..|...vv.Bb2....|.BBbbb2Bbbbb2
...vv..vv....|.vv....vvv...|...vvv.......|.vv.....vvv..|......vvv....|..2222..222..
)"},
                                {}};
// a tucked-up robe and white gaiters, for the road
inline constexpr Lower gaiters{Art{-5, -7, R"(
...........|...........|..Aaaaaa1..|...........|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..Bbbb222..|..Aaaaaa1..|..22bBbb2..|...........
..Bbb2bb2..|..222Bbb2..|...Pp.qq...|..Bbb2bb2..|...qq.Pp...|..Aaaaaaa1.
...Pp.pq...|..qq..Pp...|...Pp.qq...|..Pp...pq..|...qq.Pp...|..BbbPp2Pp.
...Pp.pq...|.kq...Pp...|...Pp.kk...|.Pp.....pq.|...kk.Pp...|...bbPp2Pp.
...yy.yy...|......yyy..|...yyy.....|.yy.....yyy|......yyy..|.....yy.yy.
)"},
                               {}};
// a long robe with a border (b) at the hem
inline constexpr Lower bordered{Art{-5, -7, R"(
...........|...........|..Aaaaaa1..|...........|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|...........
..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|...........
..Aaaaca1..|..Aaaaaca1.|..AaBaca2..|..Aaaaca1..|..AaBaca2..|..Aaaaaaa1.
..BaBacb2..|..BaBaacb2.|..BBbbcb2..|.BaBaacb2..|..BBbbcb2..|..AaBaacab2
.BBBbbcb22.|.BBBbbbcb2.|.BBBbbcb22.|.BBBbbcbb2.|.BBBbbcb22.|.BBBbbbcbb2
...pp.pp...|......pp...|...pp......|.......pp..|......pp...|..2222222..
)"},
                                {}};
}  // namespace lower

namespace over {
inline constexpr Part short_apron{Art{-2, -7, R"(
DDddd4
Dddcd4
Ddddd4
.ddd4.
)"},
                                  Art{-2, -7, R"(
DDdDd
.d.d.
)"}};
inline constexpr Part leather_apron{Art{-2, -11, R"(
w...w.
WWwwv.
Wwwwv.
Wwwwvv
WWwwwv
Wwmwwv
Wwwwwv
.wwvv.
)"},
                                    Art{-3, -11, R"(
w.....w
.w...w.
..w.w..
wwwWwwv
..w.v..
)"}};
// a sleeveless coat (b) with square shoulders and a crest
inline constexpr Part surcoat{Art{-5, -12, R"(
BBBb....bb2
.BBbT..Tb2.
..BbT..Tb2.
..Bbt..tb2.
..Bbt..tb2.
..Bbt..tb2.
..Bb2..bb2.
)"},
                              Art{-5, -12, R"(
BBBb...bbb2
.BBbbbbbb2.
..BbbTbb2..
..BbTttb2..
..Bbbtbb2..
..Bbbbbb2..
..Bb2.bb2..
)"}};
// a scarf (d) that floats about the arms
inline constexpr Part stole = AllRound({-10, -12, R"(
.....DDd.....dd4.....
...DDd.........dd4...
..Dd.............d4..
..Dd.............d4..
...Dd...........d4...
...Dd...........d4...
..Dd.............d4..
DDd...............d44
)"});
inline constexpr Part pompoms{Art{-2, -11, R"(
t...t.
DD..Dd
d4..d4
t...t.
DD..Dd
d4..d4
)"},
                              Art{-1, -10, R"(
.t.
DDd
dd4
)"}};
inline constexpr Part beads{Art{-2, -11, R"(
W....w
v....v
.W..w.
..RR..
..rj..
)"},
                            {}};
inline constexpr Part neck_towel{Art{-3, -11, R"(
PPp..pq
.Pp..pq
.Mm..mn
.Pp....
)"},
                                 Art{-3, -11, "PPPpppq"}};
inline constexpr Part stains{Art{-3, -9, R"(
.R......
.r..T...
..PPtpq.
..PLppq.
..Plpjq.
..PPprq.
)"},
                             Art{-2, -7, R"(
PPpPp
.p.q.
)"}};
}  // namespace over

namespace tool {
inline constexpr Art sickle{0, 0, R"(
.MMMm.
Mmn.Ww
m....w
.....w
.....@
.....v
)"};
inline constexpr Art radish{0, 0, R"(
L.L.l
.LLl.
..li.
..@..
.PPp.
.PPp.
.PPp.
.Ppq.
..p..
)"};
inline constexpr Art ledger{0, 0, R"(
...@.
RRrrj
RPPrj
RP#rj
RPPrj
Ppppq
)"};
inline constexpr Art saw{0, 0, R"(
MMMm.
.MMm.
MMMm.
.MMm.
MMMm.
.MMm.
MMMm.
..Ww.
..Ww.
..W@.
..wv.
)"};
inline constexpr Art bolt{0, 0, R"(
.WWw..
WWWWwv
.RRrj.
.PPpq.
.RRrj.
.PPpq.
WWwwwv
..w...
..@...
)"};
inline constexpr Art staff{0, 0, R"(
Mm
mn
Ww
Ww
Ww
Ww
Ww
Ww
Ww
Ww
Ww
Ww
Ww
Ww
W@
Ww
Ww
Ww
Ww
Ww
Mm
mn
)"};
inline constexpr Art dyed_cloths{0, 0, R"(
WWWWWww
RrLlTtw
RrLlTtw
RrLlTtw
RrLlTfw
RjLi..w
Rj....w
......w
......w
......@
......w
......v
)"};
inline constexpr Art vase{0, 0, R"(
.PPpq.
..Pq..
.PPpq.
PMPpmq
PPMmpq
.PPpq.
..@q..
)"};
inline constexpr Art gourd{0, 0, R"(
..@..
..R..
.TTt.
.Ttf.
..Rj.
TTTtf
TTttf
.ttf.
)"};
inline constexpr Art great_brush{0, 0, R"(
..#..
..##.
.###.
.###.
.#P#.
.PPp.
.PPp.
.TTf.
..Ww.
..Ww.
..Ww.
..W@.
..Ww.
..Ww.
..Rr.
)"};
inline constexpr Art scribes_brush{0, 0, R"(
...R
...W
..Ww
..W.
.Ww.
.@..
Pp..
##..
#...
)"};
inline constexpr Art wheel{0, 0, R"(
...WWWw...
.WW.w..w@.
.W.ww.w.w.
W...ww...v
WwwwTtwwwv
W...tf...v
.w.w.ww.v.
.ww..w.vv.
...vvvv...
)"};
inline constexpr Art mouth_organ{0, 0, R"(
..Y..
..Yy.
Y.Yy.
YkYyk
YkYyk
TTTtf
YkYyk
RRrrj
.r@j.
)"};
inline constexpr Art lacquer_box{0, 0, R"(
.RRRRr.
RRTTrrj
#######
#T#t#T#
##T#t##
...@...
)"};
inline constexpr Art abacus{0, 0, R"(
WWWWWww
wR#R#Rv
wWWwwwv
wT#T#Tv
wT###Tv
w##T##v
vvv@vvv
)"};
inline constexpr Art statuette{0, 0, R"(
.fTtf.
fTTTtf
f.Tt.f
.TTtf.
TTTttf
.Tttf.
RRrrrj
..@...
)"};
inline constexpr Art star_globe{0, 0, R"(
..TTt..
.T.t.f.
T.MMm.f
TTTtttf
T.mmn.f
.t.t.f.
..tff..
...t...
...@...
..ttf..
)"};
inline constexpr Art scroll{0, 0, R"(
.W.
PPp
LLl
LLi
RRr
LLi
P@q
.v.
)"};
inline constexpr Art dumplings{0, 0, R"(
.W.
RRr
Rrj
PPp
Ppq
LLl
Lli
.w.
.@.
)"};
inline constexpr Art letter{0, 0, R"(
PPPPp
PPRPp
PRrRp
PPRpq
ppqqq
..W..
..w..
..w..
..w..
..w..
..w..
..w..
..@..
..v..
)"};
inline constexpr Art falcon{0, 0, R"(
.Ww..
TW#w.
.PPww
.PWwv
.PWwv
..wvv
.f@.v
)"};
inline constexpr Art conch{0, 0, R"(
..P..
.PPp.
.WPw.
PPWpq
PWPwq
PRRp.
.r@..
)"};
inline constexpr Art pail{0, 0, R"(
...@...
.PPMp..
YYYYyyk
YYyYykk
fffffff
.YyYyk.
)"};
inline constexpr Art oar{0, 0, R"(
.WWw
WWww
WWww
WWww
WWwv
.Wwv
.Ww.
.Ww.
..w.
..w.
..w.
..w.
..w.
..@.
..w.
..w.
..w.
..w.
..w.
..v.
)"};
inline constexpr Art sake_jar{0, 0, R"(
..@..
..Y..
.PPq.
PPPpq
P##pq
PP#pq
.ppq.
)"};
inline constexpr Art cherry_twig{0, 0, R"(
.CC...
CCTc.C
.cw.CT
CC.wwc
CTc.w.
.c..w.
....w.
....@.
)"};
inline constexpr Art moon_lamp{0, 0, R"(
..TTT..
.TPPPT.
TPPPPTt
TPPPTTt
.TTTTt.
..ttf..
...M...
...m...
...m...
...@...
...n...
)"};
inline constexpr Art pestle{0, 0, R"(
YYy
Yyk
Yyk
Yyk
.y.
.y.
.@.
.y.
YYy
Yyk
Yyk
)"};
inline constexpr Art ball{0, 0, R"(
.PPP.
PPqPp
PqPqp
PPqpq
.p@q.
)"};
inline constexpr Art square{0, 0, R"(
MMMMMm
M.....
m.....
M.....
m.....
M.....
@.....
m.....
)"};
inline constexpr Art sprig{0, 0, R"(
.L.L.
LlLli
.LRl.
LlLi.
..w..
..@..
)"};
}  // namespace tool

// On the back. The front view lies behind the body, the back view over it.
namespace luggage {
inline constexpr Part wrapping_cloth{Art{-10, -15, R"(
..LLLl...
.LLPLlll.
LLLLlPlll
LPLlllllli
LLllPllli
.llllllii
..iiiii..
)"},
                                     Art{-3, -13, R"(
Ll......li.
.LLLLllli..
.LLPLllPli.
LLLLlPllllii
LPLllllPlii
LLllPlllPii
.lllllllii.
...iiiii...
)"}};
inline constexpr Part wicker_box{Art{-11, -21, R"(
.RRRrrr...
RRRrrrrj..
jjjjjjjj..
YYyYyyyk..
YkYkykyk..
YYyYyyyk..
vvvvvvvv..
YYyYyyyk..
YkYkykyk..
YYyYyyyk..
vvvvvvvv..
YYyYyyyk..
YkYkykyk..
kkkkkkkk..
w......v..
)"},
                                 Art{-2, -17, R"(
.RRRRrrrr..
RRRrrrrrrj.
jjjjjjjjjjj
YYyYyyyykkk
YkYkykyykvk
YYyYyyyykkk
vvvvTtvvvvv
YYyYtfyykkk
YkYkykyykvk
YYyYyyyykkk
kkkkkkkkkvv
w.......v..
)"}};
inline constexpr Part arrows{{}, Art{-1, -19, R"(
.....P.R.P
.....PpRrP
.....w.w.w
....w.w.w.
....w.ww..
...w.ww...
...www....
..TTTt....
..RRrj....
.RRrj.....
.Rrrj.....
.TTtf.....
)"}};
inline constexpr Part tool_chest{{}, Art{-4, -13, R"(
.....M..w..
..mM.m.Ww..
WWWWWWwwwwv
WwwvWwwvwwv
WwwvWwwvwwv
vvvvvvvvvvv
)"}};
inline constexpr Part herb_basket{{}, Art{-1, -16, R"(
.L..R.l..
LlLRTrli.
.lLlrlil.
YYYYyyykk
YkYkykyk.
.YyYyyyk.
.YkYkykk.
.YyYyyk..
..kkkkk..
)"}};
}  // namespace luggage

// What is seen of a load from the front, over the clothes.
namespace straps {
inline constexpr Art knotted{-3, -11, R"(
LL...li
.Ll.li.
..LLi..
..l.i..
)"};
inline constexpr Art knotted_cord{-3, -11, R"(
L.....i
.L...i.
..Lli..
)"};
inline constexpr Art knotted_low{-3, -11, R"(
Ll.....
.Ll....
..Ll.l.
...LLi.
....ii.
)"};
inline constexpr Art rope{-2, -11, R"(
Y....k
Y....k
y....k
)"};
inline constexpr Art crossed{-2, -11, R"(
Y....k
.Y..y.
..Yy..
.y..k.
)"};
inline constexpr Art padded{-3, -11, R"(
RR....j
Rr....j
.Y....k
)"};
inline constexpr Art arrows{-11, -20, R"(
P.R.P........
PpRrP........
.w.w.w.......
..ww.w.......
...www.......
....ww.......
.............
.............
.............
.........T...
..........t..
...........t.
)"};
inline constexpr Art tool_chest{-10, -15, R"(
.M..
.m.w
WWWw
Wwwv
)"};
inline constexpr Art herb_basket{-10, -18, R"(
.L.R.
LlRTr
.lLr.
YYYy.
YkYk.
.Yyy.
)"};
}  // namespace straps

}  // namespace art
