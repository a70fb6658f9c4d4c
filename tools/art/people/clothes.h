// Bodies: torso (rows -11..-7, x -3..3), lower body (rows -7..-1, x -5..5) and sleeves.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

namespace sleeves {
inline constexpr Sleeves slim{{/* Hang   */ Art{-5, -11, R"(
.Aa
Aaa
Aaa
Aa1
Ss.
)"},
                               /* Ahead  */ Art{-5, -11, R"(
.Aa...
Aaaa..
.Aaaa1
...1Ss
)"},
                               /* Behind */ Art{-8, -11, R"(
....Aa
...Aaa
.AAaa1
@Aaa1.
ss....
)"},
                               /* Grip   */ Art{-8, -11, R"(
....Aa
..AAaa
SAaaa1
@s111.
)"},
                               /* Reach  */ Art{-5, -11, R"(
.Aa.......
AaaAa.....
.AaaaaAa..
..11aaaa@S
.....111ss
)"},
                               /* Raise  */ Art{-9, -18, R"(
.@S...
.ss...
.Aa...
.Aaa..
..Aaa.
..Aaaa
...Aaa
....Aa
)"},
                               /* Touch  */ Art{-5, -11, R"(
.Aa...
Aaaa..
AaaaAa
.1aa1S
...1ss
)"}},
                              {/* Hang   */ Art{3, -11, R"(
a..
aa.
aa1
aa1
.sz
)"},
                               /* Ahead  */ Art{3, -11, R"(
a....
aaa..
.aaa1
..1Ss
)"},
                               /* Behind */ Art{3, -11, R"(
a.
a1
a1
)"},
                               /* Grip   */ Art{3, -11, R"(
a.....
aaaa..
.aaaaS
..111@
)"},
                               /* Reach  */ Art{3, -11, R"(
a.....
aaa...
.aaa@s
..11ss
)"},
                               /* Raise  */ Art{4, -18, R"(
..@S.
..ss.
..Aa.
.Aaa.
.Aa1.
aaa1.
aa1..
a1...
)"},
                               /* Touch  */ Art{3, -11, R"(
a.
aa
a1
)"}},
                              {}};

inline constexpr Sleeves wide{{/* Hang   */ Art{-7, -11, R"(
...AAa
..AAaa
.AAaaa
.Aaaa1
AAaaa1
Aaaaa1
cccc3.
)"},
                               /* Ahead  */ Art{-6, -11, R"(
.AAa....
AAaaaa..
AAaaaaaS
.Aaaaa1s
.Aaaa1..
.ccc3...
)"},
                               /* Behind */ Art{-9, -11, R"(
.....Aa
...AAaa
.SAAaa1
.@Aaaa1
..Aaaa1
..Aaa1.
..cc3..
)"},
                               /* Grip   */ Art{-9, -11, R"(
....AAa
..AAAaa
.SAaaa1
.@Aaaa1
..Aaaa1
..Aaa1.
..cc3..
)"},
                               /* Reach  */ Art{-6, -11, R"(
.AAa......
AAaaaaa...
AAaaaaaaSS
.Aaaaaa1s@
..Aaaa1...
..ccc3....
)"},
                               /* Raise  */ Art{-10, -18, R"(
..@S....
..ss....
.AAaa...
.AAaaa..
.Aaaaaa.
.Aaaaaaa
.ccaaaaa
...c3aaa
)"},
                               /* Touch  */ Art{-5, -13, R"(
.....AAAa.
..AAAAaaa1
AAAAaaaa1.
AAAaaaa1..
.Aaaaa1...
.cccc3....
)"}},
                              {/* Hang   */ Art{2, -11, R"(
aa....
aaa...
aaaa..
aaaa1.
aaaa1.
aaaa1.
ccc33.
)"},
                               /* Ahead  */ Art{2, -11, R"(
aa.....
aaaaa..
aaaaa1S
.aaaa1s
..aa1..
..cc3..
)"},
                               /* Behind */ Art{2, -11, R"(
aa.
aaa
aa1
aa1
cc3
)"},
                               /* Grip   */ Art{2, -11, R"(
aa......
aaaaa...
aaaaa1SS
.aaaa1@.
..aaa1..
..aa1...
..cc3...
)"},
                               /* Reach  */ Art{2, -11, R"(
aa.....
aaaaa..
aaaaa@s
.aaa1ss
..cc3..
)"},
                               /* Raise  */ Art{3, -18, R"(
...@S..
...ss..
..Aaa1.
.Aaaa1.
.aaaaa1
aaaaaa1
aaaaac.
aaac3..
)"},
                               /* Touch  */ Art{2, -11, R"(
aa.
aaa
aa1
aa1
cc3
)"}},
                              {.drape = 3}};

inline constexpr Sleeves bare{{/* Hang   */ Art{-5, -11, R"(
.Ss
Sss
Sss
Ssz
Ss.
)"},
                               /* Ahead  */ Art{-5, -11, R"(
.Ss...
Ssss..
.SsssS
...zzs
)"},
                               /* Behind */ Art{-8, -11, R"(
....Ss
...Sss
.SSssz
@Sssz.
ss....
)"},
                               /* Grip   */ Art{-8, -11, R"(
....Ss
..SSss
SSsssz
@szzz.
)"},
                               /* Reach  */ Art{-5, -11, R"(
.Ss.......
SssSs.....
.SssssSs..
..zzssss@S
.....zzzss
)"},
                               /* Raise  */ Art{-9, -18, R"(
.@S...
.ss...
.Ss...
.Sss..
..Sss.
..Ssss
...Sss
....Ss
)"},
                               /* Touch  */ Art{-5, -11, R"(
.Ss...
Ssss..
SsssSs
.zsszS
...zss
)"}},
                              {/* Hang   */ Art{3, -11, R"(
s..
ss.
ssz
ssz
.sz
)"},
                               /* Ahead  */ Art{3, -11, R"(
s....
sss..
.sssz
..zSs
)"},
                               /* Behind */ Art{3, -11, R"(
s.
sz
sz
)"},
                               /* Grip   */ Art{3, -11, R"(
s.....
ssss..
.ssssS
..zzz@
)"},
                               /* Reach  */ Art{3, -11, R"(
s.....
sss...
.sss@s
..zzss
)"},
                               /* Raise  */ Art{4, -18, R"(
..@S.
..ss.
..Ss.
.Sss.
.Ssz.
sssz.
ssz..
sz...
)"},
                               /* Touch  */ Art{3, -11, R"(
s.
ss
sz
)"}},
                              {.cloth = 0}};

// rolled up to the elbow
inline constexpr Sleeves rolled{{/* Hang   */ Art{-5, -11, R"(
.Aa
Aaa
cc3
Ssz
Ss.
)"},
                                 /* Ahead  */ Art{-5, -11, R"(
.Aa...
Aaac..
.AcsSS
...zss
)"},
                                 /* Behind */ Art{-8, -11, R"(
....Aa
...Aaa
.SScc1
@Ssz..
ss....
)"},
                                 /* Grip   */ Art{-8, -11, R"(
....Aa
...Aaa
SSSca1
@sz31.
)"},
                                 /* Reach  */ Art{-5, -11, R"(
.Aa.......
AaaAc.....
.AacsSSs..
..13zsss@S
.....zzzss
)"},
                                 /* Raise  */ Art{-9, -18, R"(
.@S...
.ss...
.Ss...
.Sss..
..Ccc.
..Aaaa
...Aaa
....Aa
)"},
                                 /* Touch  */ Art{-5, -11, R"(
.Aa...
Aaaa..
AaacSs
.1a3sS
....ss
)"}},
                                {/* Hang   */ Art{3, -11, R"(
a..
aa.
cc3
.sz
.sz
)"},
                                 /* Ahead  */ Art{3, -11, R"(
a....
aac..
.acss
..zSs
)"},
                                 /* Behind */ Art{3, -11, R"(
a.
a1
c3
)"},
                                 /* Grip   */ Art{3, -11, R"(
a.....
aac...
.acssS
...zz@
)"},
                                 /* Reach  */ Art{3, -11, R"(
a.....
aac...
.acs@s
...zss
)"},
                                 /* Raise  */ Art{4, -18, R"(
..@S.
..ss.
..Ss.
.Sss.
.cc3.
aaa1.
aa1..
a1...
)"},
                                 /* Touch  */ Art{3, -11, R"(
a.
aa
c3
)"}},
                                {.cloth = 0.5f}};

// plates on the shoulders, cloth b below
inline constexpr Sleeves plated{{/* Hang   */ Art{-7, -12, R"(
..AAaa.
.AAaaa1
.cCccc3
.Aaaaa1
.cCccc3
..Bb2..
..Ss...
)"},
                                 /* Ahead  */ Art{-7, -12, R"(
..AAaa...
.AAaaa1..
.cCccc3..
.Aaaaa1bs
.cCccc3Ss
...222...
)"},
                                 /* Behind */ Art{-8, -12, R"(
...AAaa
..AAaaa
..cCccc
.bAaaaa
@bcCccc
ss.....
)"},
                                 /* Grip   */ Art{-8, -12, R"(
...AAaa
..AAaaa
..cCccc
.bAaaa1
@BcCcc3
.s2....
)"},
                                 /* Reach  */ Art{-7, -12, R"(
..AAaa.....
.AAaaa1....
.cCccc3bb..
.Aaaaa1bbSS
.cCccc32.s@
)"},
                                 /* Raise  */ Art{-10, -18, R"(
..@S....
..ss....
..Bb....
..Bbb...
.AAabaa.
.AAaaaaa
.cCccccc
.Aaaaaa1
..cccc3.
)"},
                                 /* Touch  */ Art{-7, -12, R"(
..AAaa...
.AAaaa1..
.cCccc3..
.Aaaaa1bS
.cCccc32s
)"}},
                                {/* Hang   */ Art{2, -12, R"(
.aaa..
.aaaa1
.cccc3
.aaaa1
.cccc3
..bb2.
...sz.
)"},
                                 /* Ahead  */ Art{2, -12, R"(
.aaa...
.aaaa1.
.cccc3.
.aaaa1S
.cccc3s
)"},
                                 /* Behind */ Art{2, -12, R"(
.aaa.
.aaa1
.ccc3
.aaa1
.ccc3
)"},
                                 /* Grip   */ Art{2, -12, R"(
.aaa...
.aaaa1.
.cccc3.
.aaaa1b
.cccc3@s
)"},
                                 /* Reach  */ Art{2, -12, R"(
.aaa....
.aaaa1..
.cccc3..
.aaaa@ss
.cccc3ss
)"},
                                 /* Raise  */ Art{3, -18, R"(
...@S..
...ss..
...Bb..
..Bbb2.
.aabaa1
aaaaaa1
ccccc3.
aaaa1..
)"},
                                 /* Touch  */ Art{2, -12, R"(
.aaa.
.aaa1
.ccc3
.aaa1
.ccc3
)"}},
                                {.width = 1.7f}};

// the arms of a wrestler
inline constexpr Sleeves brawny{{/* Hang   */ Art{-6, -12, R"(
..SSs
.SSss
SSsss
SSssz
SSsz.
.SSs.
.ss..
)"},
                                 /* Ahead  */ Art{-6, -12, R"(
..SSs...
.SSsss..
SSssssss
.SssssSS
..zzzzss
)"},
                                 /* Behind */ Art{-8, -12, R"(
....SSs
..SSSss
SSSsssz
@Sssz..
ss.....
)"},
                                 /* Grip   */ Art{-8, -12, R"(
....SSs
..SSSss
SSSsssz
@Sssz..
ss.....
)"},
                                 /* Reach  */ Art{-6, -12, R"(
..SSs.....
.SSssss...
SSsssssS@.
.zsssssSSs
...zzzz.ss
)"},
                                 /* Raise  */ Art{-9, -18, R"(
.SS....
.@SS...
.SSss..
..SSs..
..SSss.
...SSss
...SSss
....Sss
)"},
                                 /* Touch  */ Art{-6, -12, R"(
..SSs...
.SSsss..
SSsssssS
.zssssSS
...zzzss
)"}},
                                {/* Hang   */ Art{2, -12, R"(
sss..
ssss.
sssss
.sssz
..ssz
..Ss.
..ss.
)"},
                                 /* Ahead  */ Art{2, -12, R"(
sss....
sssss..
ssssssS
..zzzss
)"},
                                 /* Behind */ Art{2, -12, R"(
sss
sss
ssz
)"},
                                 /* Grip   */ Art{2, -12, R"(
sss....
sssss..
ssssssS
..zzss@
.....ss
)"},
                                 /* Reach  */ Art{2, -12, R"(
sss....
sssss..
sssss@S
..zzzss
)"},
                                 /* Raise  */ Art{3, -18, R"(
....SS
...SS@
...Sss
..Sss.
.Ssss.
sssss.
ssssz.
sssz..
)"},
                                 /* Touch  */ Art{2, -12, R"(
sss
sss
ssz
)"}},
                                {.cloth = 0, .width = 1.9f}};
}  // namespace sleeves

namespace top {
inline constexpr Top kosode{{Art{-3, -11, R"(
.aacsca
Aaaacca
Aaaacaa
Aaacaa1
dDdddd4
)"},
                             Art{-3, -11, R"(
.aaccaa
Aaaaaa1
Aaaaaa1
Aaaaaa1
dDdddd4
)"}},
                            &sleeves::slim};

inline constexpr Top court_robe{{Art{-3, -11, R"(
.cCscC3
AaacCc1
AAaaca1
AAaaaa1
AAaaaa1
)"},
                                 Art{-3, -11, R"(
.ccccc3
Aaaaaa1
AAaaaa1
AAaaaa1
AAaaaa1
)"}},
                                &sleeves::wide};

// an open work coat with a belly cloth (b) and a crest on the back
inline constexpr Top work_coat{{Art{-3, -11, R"(
.aacsca
AaacBca
Aaacbca
Aaacbc1
Aaacbc1
)"},
                                Art{-3, -11, R"(
.aaccaa
AaaaaaA
AacCcaa
AacCca1
Aaaaaa1
)"}},
                               &sleeves::slim};

// a dark robe with the saffron surplice (b) over one shoulder
inline constexpr Top surplice{{Art{-3, -11, R"(
.aacsBb
AaacBb2
AaaBbb1
AaBbb1a
ABbb1a1
)"},
                               Art{-3, -11, R"(
.Bbccaa
ABbbaa1
AaBbba1
AaaBbb1
AaaaBb2
)"}},
                              &sleeves::wide};

inline constexpr Top armour{{Art{-3, -11, R"(
.aacsc1
AAaaaa1
cCCccc3
AAaaaa1
cCCccc3
)"},
                             Art{-3, -11, R"(
.aaaaa1
AAaaaa1
cCCccc3
AAaaaa1
cCCccc3
)"}},
                            &sleeves::plated};

inline constexpr Top bare{{Art{-3, -11, R"(
.sssss.
SSSssss
SSzSszs
SSSssss
SSSsssz
)"},
                           Art{-3, -11, R"(
.sssss.
SSSssss
SSSzsss
SSSzsss
SSSsssz
)"}},
                          &sleeves::bare};

inline constexpr Top bare_chest{{Art{-7, -15, R"(
.....sssss.....
...SSSSSSssss..
..SSSSSSSSssss.
..SSSzSSSSzsss.
..SSSSzzSzzsss.
..SSSSSSSSSsss.
..SSSSSSzSssss.
)"},
                                 Art{-7, -15, R"(
.....sssss.....
...SSSSSSssss..
..SSSSSSzsssss.
..SSSSSSzsssss.
..SSSSSSzsssss.
..SSSSSSzsssss.
..SSSSSSSsssss.
)"}},
                                &sleeves::brawny,
                                3};
}  // namespace top

namespace lower {
inline constexpr Lower short_robe{Art{-5, -7, R"(
...........|...........|..Aaaaaa1..|...........|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..1aaaa11..|..Aaaaaa1..|..1aaaa11..|...........
...Ss.ss...|...zzSss...|...Ssszz...|...Ss.zzs..|...zzSss...|..Aaaaaaa1.
...Ss.ss...|.zzz..Ss...|...Ss.zz...|..Ss....zz.|...zz.Ss...|..AaaSsaSs.
...Ss.ss...|.vz...Ss...|...Ss.zv...|.Ss.....zz.|...vz.Ss...|...AaSsaSs.
...ww.ww...|......ww...|...ww......|.ww.....vv.|......ww...|.....ww.ww.
)"},
                                  {}};
inline constexpr Lower trousers{Art{-5, -7, R"(
...........|...........|..Aaaaaa1..|...........|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|...........
..Bbb2bb2..|..Bbbbbb2..|..Bbbb222..|..Bbb2bb2..|..22bBbb2..|...........
..Bbb2bb2..|..222Bbb2..|..Bbb222...|.BBb2.bb2..|..22BBbb...|..Aaaaaaa1.
..Bb2.bb2..|.222..Bb2..|..Bb2.22...|.Bb2...bb2.|..22.Bb2...|..BbbBb2Bb2
..Bb2.bb2..|.v2...Bb2..|..Bb2.2v...|.Bb2...bb2.|..v2.Bb2...|...bbBb2Bb2
...ww.ww...|......www..|..www......|.ww....www.|.....www...|.....ww.ww.
)"},
                                {}};
inline constexpr Lower hakama{Art{-6, -7, R"(
.............|.............|...Bbbbbb2...|.............|...Bbbbbb2...|.............
...Bbbbbb2...|...Bbbbbb2...|...Bb2bbb2...|...Bbbbbb2...|...Bbb2bb2...|.............
...Bb2bbb2...|...Bbb2bb2...|..BBb2bbb22..|...Bb2bbb2...|..BBbb2bb22..|.............
..BBb2bbb22..|..222BBbb22..|..BBb2bb222..|..BBb2bbb22..|..22BBbbb22..|...Bbbbbbb2..
..BBb2bbb22..|.2222BBbbb2..|..Bbb22222...|.BBbb2.bbb22.|...22BBbbb2..|..BBbbb2bbb2.
..Bbb2.bb22..|.222..Bbbb22.|..Bbbb2.22...|BBbb2...bbb22|...22.BBbb2..|..Bbbbb2bbbb2
...ww...ww...|.vv.....ww...|...www.......|.ww......ww..|.......ww....|...2222..222.
)"},
                              {}};
inline constexpr Lower long_robe{Art{-5, -7, R"(
...........|...........|..Aaaaaa1..|...........|..Aaaaaa1..|...........
..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|..Aaaaaa1..|...........
..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|...........
..Aaaaca1..|..Aaaaaca1.|..Aaaaca1..|..Aaaaca1..|..Aaaaca1..|..Aaaaaaa1.
..AaaacA1..|..Aaaaaca1.|..AaaacA1..|.Aaaaaca1..|..AaaacA1..|..Aaaaacaa1
..AaaacA1..|.Aaaaaaca1.|..AaaacA1..|.Aaaaacaa1.|..AaaacA1..|..Aaaaacaa1
...ww.ww...|......ww...|...ww......|.......ww..|......ww...|...111111..
)"},
                                 {}};
// layered court robes that trail behind; one frame is enough, the wearer glides
inline constexpr Lower train{Art{-12, -8, R"(
.........AAaaaa1.......
........AAAaaaaa1......
........AAaaaaaaa1.....
.......AAaaaaaaaa11....
.....AAAaaaaaaaaaa1....
...AAAaaaaaaaaacccc3...
.AAAaaaaaacccccbbbbb2..
ccccccccccbbbbbpppppp..
..bbbbbbbbppppp........
)"},
                             Art{-8, -8, R"(
....AAaaaa1............
...AAaaaaaa1...........
...AAaaaaaaa1..........
..AAaaaaaaaaa1.........
..AAaaaaaaaaaaa1.......
..AAAaaaaaaaaaaaa1.....
...AAAaaaaaaaaaaaaa1...
....ccccccccaaaaaaaa1..
.......bbbbbccccccccc3.
)"}};
// the belt (a) and the embroidered apron (c) of a wrestler
inline constexpr Lower mawashi{Art{-8, -8, R"(
..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|.................
..aaAAaaaaaaa11..|..aaAAaaaaaaa11..|..aaAAaaaaaaa11..|..aaAAaaaaaaa11..|..aaAAaaaaaaa11..|.................
..SScCCccccc3sz..|..SScCCccccc3z...|..SScCCccccc3z...|..SScCCccccc3sz..|..zScCCccccc3sz..|.................
..SScCctTccc3sz..|..SScCctTccc3z...|..SScCctTccc3z...|..SScCctTccc3sz..|..zzcCctTccc3sz..|..aAAAAAAaaaaa1..
..SScCtTtTcc3sz..|...ScCtTtTcc3z...|..SScCtTtTcc3zz..|.zzScCtTtTcc3ssz.|..zzcCtTtTcc3sz..|..aaAAaaaaaaa11..
..SSsTfTfTfTfss..|...SSTfTfTfTfzz..|..SSsTfTfTfTfzz..|.zz.sTfTfTfTfsss.|..zz.TfTfTfTfss..|.SSScCctTccc3sss.
..SSs......sss...|....SSS...zz.....|..SSs............|.zz........sss...|...........sss...|SSSScCtTtTcc3ssss
.SSSs......ssss..|...SSSS..........|.SSSs............|...........ssss..|...........ssss..|.SSSTfTfTfTfsss..
)"},
                               Art{-8, -8, R"(
..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|..aAAAAAAaaaaa1..|.................
..aaAAaAAaaaa11..|..aaAAaAAaaaa11..|..aaAAaAAaaaa11..|..aaAAaAAaaaa11..|..aaAAaAAaaaa11..|.................
..SSSSSAa1ssssz..|..SSSSSAa1ssssz..|..SSSSSAa1ssssz..|..SSSSSAa1ssssz..|..SSSSSAa1ssssz..|.................
..SSSSSzzzssssz..|..SSSSSzzzssssz..|..SSSSSzzzssssz..|..SSSSSzzzssssz..|..SSSSSzzzssssz..|..aAAAAAAaaaaa1..
..SSSSz..zssssz..|..SSSSz..zzzz....|..SSSSz..zzzz....|..zzzz...zssssz..|..zzzz...zssssz..|..aaAAaAAaaaa11..
..SSSs....sssss..|...SSSs....zz....|..SSSs....zz.....|.zz......sssss...|..zz.....sssss...|.SSSSSAa1ssssss..
..SSs......sss...|....SSS...zz.....|..SSs............|.zz........sss...|...........sss...|SSSSSSzzzssssssss
.SSSs......ssss..|...SSSS..........|.SSSs............|...........ssss..|...........ssss..|.SSSSS....sssss..
)"}};
inline constexpr Lower tassets{Art{-5, -7, R"(
...........|...........|.AAaaaaaa1.|...........|.AAaaaaaa1.|...........
.AAa1aAaa1.|.AAa1aAaa1.|.AAa1aAaa1.|.AAa1aAaa1.|.AAa1aAaa1.|...........
.cCc3cCcc3.|.cCc3cCcc3.|.cCc3cCcc3.|.cCc3cCcc3.|.cCc3cCcc3.|...........
.AAa1aAaa1.|.AAa1aAaa1.|.AAa1aAaa1.|.AAa1aAaa1.|.AAa1aAaa1.|.AAaaaaaa1..
..Bb2.Bb2..|..22.Bb2...|..Bb2.22...|..Bb2..bb2.|..22..Bb2..|.cCccBbcBb2.
..Bb2.Bb2..|..vv..Bb2..|..Bb2.vv...|..ww...bb2.|..ww..Bb2..|..BbbBb2Bb2.
..ww..ww...|......ww...|..ww.......|.......ww..|......ww...|.....ww.ww..
)"},
                               {}};
inline constexpr Art riding_leg{-4, -1, R"(
.BBBbbb2
BBBbbb2.
BBbb2...
.Bbb2...
.Bb2....
.wWw....
.vwwv...
)"};  // the near leg of a rider
}  // namespace lower

// Worn over torso and arms.
namespace over {
inline constexpr Part apron{Art{-2, -8, R"(
ppppq
PPppq
PPppq
PPppq
PPppq
.ppq.
)"},
                            Art{-1, -8, R"(
PpP
.pq
p.q
)"}};
inline constexpr Part straw_cape = AllRound({-8, -13, R"(
.....YYyyyyy.....
...YYYyyyyyyyk...
..YYyYyyykyyykk..
.YYyYyyykyyykyyk.
.YyyYyykyyyykykk.
YYyYyyykyyykyyykk
YyyYyykyyykyyykyk
Y.yY.yk.yyk.yk.kk
..y...k..k...k..k
)"});
inline constexpr Part cape{Art{-7, -12, R"(
....BBbbbb2....
..BBBbbbbbb22..
.BBBbbbb2bbb22.
.BBbbbb2.2bbb2.
BBBbbb2...2bb22
BBbbbb2...2bbb2
BBbbbb2...2bbb2
BBbbb2.....2bb2
BBbbb2.....2b22
.2222.......22.
)"},
                           Art{-7, -12, R"(
....BBbbbb2....
..BBBbbbbbb22..
.BBBbbbb2bbb22.
.BBbbbbb2bbbb2.
BBBbbbbb2bbbb22
BBbbbbbb2bbbbb2
BBbbbbbb22bbbb2
BBbbbbbbb2bbbb2
BBbbbbbbb2bbb22
.2222222222222.
)"}};
}  // namespace over

}  // namespace art
