// Tools (held by their '@'), things carried before the body, on the back and on the head, and what
// lies or floats beside people.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

namespace tool {
inline constexpr Art mallet{0, 0, R"(
kkkkkkk
YYYyyyk
YYyyyyk
kkkkkkk
...W...
...w...
...w...
...w...
...w...
...@...
...v...
)"};
inline constexpr Art hammer{0, 0, R"(
MMmmmn.
Mmmmmmn
nnnWnn.
...W...
...W...
...@...
...v...
)"};
inline constexpr Art hoe{0, 0, R"(
..MMWw
.Mmm.w
Mmn..w
mn...w
.....w
.....W
.....w
.....w
.....w
.....w
.....@
.....w
.....w
.....w
.....w
.....v
)"};
inline constexpr Art rod{0, 0, R"(
...W...........
..pw...........
..p.w..........
..p..w.........
..p...w........
.RRr...w.......
RR#rj..w.......
RPrrjj..w......
RPrrj....w.....
.RPrj....w.....
..RPj.....W....
...rj......@...
..RRrj......v..
..R..j.........
)"};
inline constexpr Art ringed_staff{0, 0, R"(
..tTt..
.T.t.f.
tT.t.tf
.T.t.f.
..Ttf..
...W...
...W...
...w...
...w...
...w...
...w...
...w...
...w...
...w...
...w...
...w...
...@...
...w...
...w...
...w...
...w...
...w...
...w...
...w...
...v...
)"};
inline constexpr Art ladle{0, 0, R"(
.MMm.
MMmmn
.mnn.
..W..
..w..
..@..
..v..
)"};
inline constexpr Art fan{0, 0, R"(
...RRRr...
.RRrrrrrj.
RrrrTTrrrj
RrrTTTtrrj
.rrrTtrrj.
..rrrrrj..
...Rrrj...
....vv....
....@v....
)"};
inline constexpr Art baton{0, 0, R"(
.Ww
.Ww
.Ww
.Ww
.wv
.@.
)"};
inline constexpr Art paper_wand{0, 0, R"(
....W.....
.PPPwPPP..
PPqqwqqPP.
Pq..w..Pq.
PPP.w.PPP.
.qPPw..qPP
PPqqw.PPqq
Pq..w..Pq.
....W.....
....w.....
....@.....
....v.....
)"};
inline constexpr Art bells{0, 0, R"(
..tTt..
.Tt.tT.
.tTtTt.
tT.t.Tt
.tTtTf.
...R...
...@...
..rlp..
..rlp..
..r.l..
)"};
inline constexpr Art spear{0, 0, R"(
...M.
..MM.
..Mm.
..Mm.
..Mm.
..mn.
.RRrj
..rj.
..Ww.
..W..
..w..
..w..
..w..
..w..
..w..
..w..
..w..
..w..
..w..
..w..
..w..
..@..
..w..
..w..
..w..
..w..
..w..
..v..
)"};
inline constexpr Art bow{0, 0, R"(
jr........
p.Rr......
p..Rr.....
p...Rr....
p....Rr...
p.....Rr..
p.....Rr..
p......Rr.
p......Rr.
p......Rr.
p......Rr.
p......Rr.
p......TT.
p......TT.
p......@T.
p......TT.
p.....Rr..
p.....Rr..
p....Rr...
p...Rr....
p.Rr......
jr........
)"};
inline constexpr Art drumstick{0, 0, R"(
.PP
.Wp
.w.
.w.
.w.
.@.
)"};
inline constexpr Art brush{0, 0, R"(
..W..
..w..
..w..
..@..
.Pp..
.##..
..#..
)"};
inline constexpr Art poem_strip{0, 0, R"(
.PPPp
.P#PR
.PPPp
.P#Pp
.P#Pp
.PPPp
.P#Pp
.@PPq
)"};
inline constexpr Art charm{0, 0, R"(
PPPp
PRRp
PPRp
PRRp
PRPp
PPPq
.@..
)"};
inline constexpr Art cane{0, 0, R"(
.WW..
Wvvw.
v..w.
...w.
...W.
...w.
...w.
...@.
...w.
...w.
...w.
...w.
...w.
...w.
...v.
)"};
inline constexpr Art goad{0, 0, R"(
.iL.....
..lLi...
...L....
....L...
....l...
.....L..
.....l..
......l.
......L.
......l.
.......@
.......l
.......i
)"};
inline constexpr Art umbrella_shaft{0, 0, R"(
......w
......w
.....w.
.....w.
....w..
....w..
...w...
...w...
..w....
..w....
.w.....
.@.....
.v.....
)"};
inline constexpr Art lantern{0, 0, R"(
...vw...
..w..w..
.w....w.
###...w.
TTt...w.
TTTf...w
TTTf...w
TTtf...w
.##....w
.......w
.......@
.......w
)"};
inline constexpr Art tray{0, 0, R"(
.p...p..
PPq.PPq.
PLq.PLq.
RRRRRRRR
@jjjjjj.
)"};
inline constexpr Art bowl{0, 0, R"(
..P.P.
.P.P..
.YyPyY
RRrrrj
.rrrj.
.@jj..
)"};
inline constexpr Art broom{0, 0, R"(
...w
...w
...w
...w
...w
...@
...w
...w
...w
..jrj
..YyY
.YyYyk
.YyyYk
Y.yY.k
)"};
inline constexpr Art pinwheel{0, 0, R"(
.RR.T..
.RRTTT.
LLLPTT.
.LLLMM.
..L.MM.
...w...
...w...
...@...
)"};
}  // namespace tool

// Held before the body with both hands.
namespace chest {
inline constexpr Part drum{Art{-6, -10, R"(
...jrrrrrj...
..rPPPPPPpj..
.rPPPPPPPppj.
TrPPPjjPPppjf
TrPPjPPjPppjf
.rPPPjjPpppj.
.rpPPPPpppqj.
..rpppppqqj..
...jjjjjjj...
)"},
                           Art{-3, -11, R"(
r.....r
.r...r.
..r.r..
...r...
..r.r..
)"}};
inline constexpr Part flute{Art{1, -12, R"(
.Ww..
.Ww..
.WwS.
.wws.
sWw..
.ww..
..Ww.
..ww.
..vv.
)"},
                            Art{}};
inline constexpr Part lute{Art{-6, -14, R"(
.................vW
................Wwv
..............WWv..
............WWv....
...YYYy...WWv......
.YYYyyyyWWv........
YYY#yyWWSs.........
YYyyWWyyk..........
YSsWyy#k...........
Yssyyyk............
.kkkkk.............
)"},
                           Art{-11, -15, R"(
Wv...
vWw..
..Ww.
...wv
)"}};
inline constexpr Part pole = AllRound({-17, -15, R"(
.vWWw..............................
...pvWWWWWw........................
..p.p....vWWWWWWWWw................
..p.p.............vWWWWWWWw........
.p...p....................vWWWWWw..
.p...p.........................p.v.
YYYYYYk.......................p.p..
YlRlLlk.......................p.p..
kyYyYkk......................p...p.
.yYyYk.......................p...p.
.kkkkk......................YYYYYYk
............................YmMmMmk
............................kyYyYkk
.............................yYyYk.
.............................kkkkk.
)"});
}  // namespace chest

namespace luggage {
// a frame with a big cloth bundle, higher than the head
inline constexpr Part bundle{Art{-11, -34, R"(
.......LL.LL.....
......iL.iLl.....
.......iLLl......
....lLLLlllllll..
...lLLlllPPlllli.
..wlLLPPlPlPlllii
..wlLlPlPlPPPllli
..wllllPPllllPPli
..wlPPlllllllPlii
..wlPlPlPPlllllii
..wilPPlPlPlllii.
..wiillllPPliii..
..wWWWWWWWWWWWw..
..w...........w..
..w..............
..w..............
..w..............
..w..............
..w..............
..w..............
..wWWW...........
..v..............
)"},
                             Art{-8, -34, R"(
.......LL.LL.....
......iL.iLl.....
.......iLLl......
....lLLLlllllll..
...lLLlllPPlllli.
..wlLLPPlPlPlllii
..wlLlPlPlPPPllli
..wllllPPllllPPli
..wlPPlllllllPlii
..wlPlPlPPlllllii
..wilPPlPlPlllii.
..wiillllPPliii..
..wWWWWWWWWWWWw..
..wTTTttttttttw..
..wTttttttttttw..
..wTttttttttttw..
..wfffffffffffw..
..wWWWWWWWWWWWw..
..wRRRrrrrrrrrw..
..wRrrrrrrrrrrw..
..wRrrrrrrrrrrw..
..wjjjjjjjjjjjw..
..wWWWWWWWWWWWw..
..v...........v..
)"}};
inline constexpr Part baby{Art{-14, -20, R"(
....hh...
..shhhs..
.SSSSSss.
.S#SS#Ss.
.xSSSxSs.
..SSSSs..
..dDDdddd
.dDDddddd
.dDdddddd
..ddddddd
)"},
                           Art{-4, -19, R"(
...hh...
..hhhh..
.sSSssz.
.sSsssz.
..ssss..
.dDDddd4
dDDdddd4
dDDdddd4
dDddddd4
.dddd44.
)"}};
inline constexpr Part quiver{Art{-9, -19, R"(
R.T.R...
RrTtR...
.wTwRw..
.w.w.w..
..w.w...
..vvvv..
..WWwv..
..WWwv..
...Wwv..
)"},
                             Art{-2, -19, R"(
...R.T.R
...RrTtR
...wTwRw
...w.w.w
...w.w..
..vvvv..
.WWwwv..
.WWwv...
WWwwv...
WWwv....
vvvv....
)"}};
}  // namespace luggage

namespace load {
inline constexpr Part crate = AllRound({-7, -31, R"(
.WWWWWWWWWWWWw.
.WwwwwvWwwwwvv.
.WwwwwvWwwwwvv.
.vvvvvvvvvvvvv.
.WwwwwvWwwwwvv.
.WwwwwvWwwwwvv.
.WwwwwvWwwwwvv.
.vvvvvvvvvvvvv.
)"});
inline constexpr Part firewood = AllRound({-11, -30, R"(
...W..WW...W..WW..WW...
.WWwwWwwWWwwWWwwWWwwW..
Wwwv.wwvWwwvWwwvWwwvwWw
.wvWWjRjvWWwvWWjRjvWwwv
WwwvwjRjWwwvWwwjRjWwwv.
.wwvWjRjwvWwwvWjRjwvWwv
..vv.vjvvv.vv.vjvv.vv..
.......dDDddd4.........
)"});
}  // namespace load

// A quilt in cloth a on a straw mat, and the place of the sleeper's head on it.
inline constexpr Art QUILT{-14, -14, R"(
...............................
.........kYYYk.................
.......kYYYYYYkk...............
.....kYYYYYAAAAAkk.............
...kYYYYYAAAAAAAaakk...........
.kYYYYYcAAAAAAaaaaaakk.........
.kkYYYYccAAAAaaaaaaaaakk.......
..kkkYYYccAAAaaaaaaaaaaakk.....
....kkkYYccAAaaaaaaaaaaaa1k....
......kkkYccAaaaaaaaaaaa111k...
........kkkccaaaaaaaaaa111kk...
..........kkcc1aaaaa1111kk.....
............kkcc1111111kk......
..............kk11111kk........
................kkkkk..........
)"};
constexpr Point PILLOW{-6, 7};

// Lies or floats beside the figure.
namespace around {
inline constexpr Part spinning_top = AllRound({-12, -8, R"(
....pp
...p..
..p...
..R...
.TTTt.
TTRRtf
.RRrj.
..rj..
...v..
)"});
inline constexpr Part kickball = AllRound({9, -16, R"(
..PPP..
.PPPPp.
PPPqPpp
PPqPpqp
PpPqppq
.ppppq.
..pqq..
)"});
inline constexpr Part flying_charms = AllRound({-16, -32, R"(
....PPp..................PPp...
...PPRp..................PRPp..
...PRp...................pRPp..
..PPRp....................RPp..
..PRp.....................pPq..
..qpq..........................
...............................
...............................
...............................
.......................... ....
............................PPp
PPp.........................PRp
PRp.........................PRp
PRp.........................PPp
PPp.........................qq.
.qq............................
)"});
}  // namespace around

}  // namespace art
