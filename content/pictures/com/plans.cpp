// The icons of the plans that can be researched: an open scroll with a small picture of what they teach.
#include "content/pictures/com/com.h"
#include "tools/art/base/typed.h"

namespace art::content {
namespace {

// Ids of items, both ends included. Rites run from 149 to 160, right up to the first energy, and
// energy from 161 to 163. All other plans are buildings as far as the rollers are concerned, those
// from 164 on too. The groups do not follow the strips below: the last motif of the strip from 145
// is already a rite.
constexpr int FIRST_RITE = 149, FIRST_ENERGY = 161, LAST_ENERGY = 163;
// Motifs stand side by side in a strip, ten columns each with a bar between them, and are ten rows
// high. PlanIcon divides by this number to find the strip and takes the remainder for the place in
// it.
constexpr int IN_A_STRIP = 5;

// In the order of the items, from FIRST_PLAN on.
constexpr std::string_view MOTIFS[] = {
    // 110: greengrocer, fishmonger, rice kitchen, flower shop, oil seller
    R"(
......h.hi|..........|...VVVV...|...BB.....|.....4....
.....nhih.|...RRR....|..VWWWWV..|..BCCB.44.|....44....
......nhnn|..RYYYR..R|.VWWWWWWV.|..BC9B4954|....494...
....VVWn..|.RYYYYYRRY|.VWWWWWUV.|.y.BB.4444|...49094..
...VWWWV..|RYkYYYYYYR|2444444332|yzy.h..44.|...49094..
..VWWWUV..|RYYuYuYYYR|2454433332|.yh.h.h...|....4a4...
.VWWWUV...|.RuWWWuRRY|.24433332.|..nhhhn...|6888888876
.VWUUV....|..RRRRR..R|..233322..|...tttR...|.67777766.
VUVVV.....|....R.....|...2222...|...t$tR...|...6666...
VV........|..........|...aaaa...|...RRRR...|..666666..
)",
    // 115: shrine, little archery, bun shop, soba shop, paper maker
    R"(
k........k|........77|..U..U....|.....bbbbb|...VVVVVV.
kkkkkkkkkk|...kkk.b77|...U..U...|..bbbMEM..|..AAAAAAV.
.33333333.|..kWWWb...|...bbbb...|.....MEM..|.VVVVVVAV.
..4.22.3..|.kW33bWk..|..bWW3Wb..|..MMMEME..|.VWWWWVAV.
3444444333|kW3Wb3WWk.|.bWWWWWSb.|.MEMEMEMM.|.VWUUWVAV.
..4....3..|kW3W3W3Wk.|.bWWWWSTb.|MEMEMEMEMM|.VWWWWVAV.
..4....3..|kW3WWW3Wk.|6888888876|k33333333k|.VWUUWVAV.
..4....3..|.kW333Wk..|6797979766|k22222222k|.VWWWWVA..
..4....3..|..kWWWk...|6777777766|kkkkkkkkkk|.VWWWVV...
.kkk..kkk.|.b.kkk.b..|.66666666.|.k......k.|.VVVVV....
)",
    // 120: go parlour, writing school, temple, bath house, udon shop
    R"(
6666666666|........bc|....gg....|..3..3..3.|......b.b.
6d7ddkk7d6|.......bc.|...gHHg...|.3..3..3..|.....b.b..
677777kk76|......bc..|..gIIHHg..|..3..3..3.|..777b7b..
6dWWddd7d6|.....bc...|..gI8H8g..|..........|.7WhW4W97.
6dWWkkd7d6|....VW....|..gIIHHg..|bYuuuYYYYb|7W9W9W9WW7
6777kk7776|...kkV....|..gggggg..|bddcdcdccb|sttttttsss
6d7ddWW7d6|..kkk.....|..gI88Hg..|baaaaaaaab|s$t$t$tsss
67777WW776|..k....kk.|.gIIIHHHg.|bddcdcdccb|.sttttsss.
6666666666|.....kkk..|.gggggggg.|baaaaaaaab|..stssss..
.aa....aa.|kkkkkk....|..........|.bbbbbbbb.|...rrrr...
)",
    // 125: draper, smithy, sake house, library, kemari ground
    R"(
...AWWA...|..LLL.....|..LLL.....|..........|...bbbb...
AAABWWBAAA|.LNNQL...4|..LWL.....|..sssssss.|..bWW3Wb..
ABBBBWBBBA|.LNQQb.4..|..LWL.....|.stttttWWs|.bWWW3WSb.
ABCBWBBCBA|..LL.bb..4|.LWWOL....|.sssssssss|.bWWW3WSb.
ABA8888ABA|...545bb..|LWWWWOL...|2222222...|.bWWW3STb.
AAA7777AAA|LLLLLLLLLL|LWttWOL...|2WW333332.|..bSS2Tb..
..ABCBBA..|.LONNNNQL.|LWttWOL...|222222222.|...bbbb...
..ABBBCA..|...LQQL...|LWWWWO4443|.nnnnnnnn.|7.........
..ACBBBA..|...LQQL...|LOOOOO.32.|.nhhhhhWWn|.7..kk....
..AAAAAA..|..LLLLLL..|.LLLLL.22.|.nnnnnnnnn|..kkkkkk..
)",
    // 130: infirmary, fishing pavilion, sumo hut, ice shop, poetry pavilion
    R"(
......hi.b|....bbbb..|....kk....|...2332...|.xxxx.....
..h..hh.bc|..bb...V..|...kkkk...|..234432..|.xzzx.7777
.hih.n.bc.|.b.....V..|...bFFb...|.R443443R.|.xWWx.7997
..nh.nbc..|b......V..|.bbFFFFbb.|.RW4WW4vR.|.xkWx.7Wk7
ggggggggg.|b......3..|bFFFGGFFFb|RWWWWWWvvR|.xWkx.7kW7
gJJIIIHHg.|.......W..|bFbFGGFbFb|RRRRRRRRRR|.xkWx.7Wk7
gJIIIIHHg.|YYYuYY333Y|.bxxxxxxb.|.RuWuuYYR.|.xkWx.7Wk7
.gIIIHHg..|RYYYYuYWYY|.bFFxxFFb.|..RRuYRR..|.xWWx.7WW7
..gHHHg...|RR4454YYRR|bFFb..bFFb|....RR....|.xxxx.7WW7
..ggggg...|RRR44R4RRR|bbb....bbb|..RRRRRR..|......7777
)",
    // 135: acrobat hall, make-up house, incense house, mallet-ball field, court sweets
    R"(
....33....|..7777....|.....y....|.......bb.|....AA....
.tt.33.hh.|.7vWvu7...|....y..y..|......bdb.|...ACCA...
.tt....hh.|7vWvuuu7..|.....yy...|.....bdb..|..nABBA7..
....kk....|7Wvuuuu7..|....y.....|....bdb...|.njjn7997.
.b..FF..b.|.7uuuu7...|...6886...|.a.bdb....|.niin7887.
..b4444b..|..7777....|.66666666.|acadb.....|2444443332
....43....|...22..33.|6899887776|accca..33.|.22222222.
...k..k...|...22.3443|.68887776.|.accca3543|....22....
...7887...|...22.7887|..666666..|..aca.3432|....32....
...7777...|...22..77.|..6....6..|...a...22.|..222222..
)",
    // 140: kagura stage, boating pond, curio house, academy, music hall
    R"(
....77....|..........|...ssss...|.b......b.|.......aa.
...7987...|...3333...|....Ws....|.bbbbbbbb.|......aba.
..7.77.7..|..344443..|...sWvs...|bWWWccWWWb|......ba..
.797..797.|...b..b..7|..sWtWvs..|bWkWccWkWb|....bba...
7.77bb77.7|a..b..b.ba|.sWtWtvts.|bWWW77WWWb|..bbdWb...
87..bb..78|abbbbbbbba|.stWtWtvs.|bcccc7cccb|.bddWdb...
....3b....|.acdddcca.|.sWtWtvts.|bcdedededb|bdkWddb...
...h3bt...|YYaaaaaaYu|..sWWvvs..|.bdededdb.|bdWdkdb...
..h.3b.t..|RYuYYYuYYY|..bbbbbb..|..7....7..|baaddb....
.h..3...t.|RRRYRRRRYR|.ab....ba.|ssssssssss|.bbbb.....
)",
    // 145: aviary garden, pagoda, treasure hall, star terrace, white horse
    R"(
.....nn...|....7.....|8...9....8|LLLLLLLLLL|...V.V....
....nhin..|....7.....|..777777..|LLLLLLL9LL|..VWVWww..
....nkWh77|..LLLLL...|.79099987.|L9LLLL909L|..VWWWWww.
...nhhhn..|...434....|1111111111|LLQLLLL9LL|.VWkWWWWww
..nhihjn..|.LLQQQLL..|1338338331|LLL9LLQLLL|VWWWWWWWww
.nhnhjjn..|...434....|1888998881|LLLLQ9LLLL|VW33WWWWUw
nnnnnnn.BB|LLQQQQQLL.|1338778331|LLLLLLLL9L|.VV3VWWWUw
....7..BCB|..43k34...|1338338331|LL3333LLLL|....VW33UV
bbbbbbbbB.|..43k34...|1111111111|LLXZZXLLLL|....VWW3UV
..bb......|.XXXXXXX..|..........|LLXZZXLLLL|....VVVVVV
)",
    // 150: sowing, winding stream, flower festival, iris day, summer cleansing
    R"(
..........|...YuY....|....AA....|....yy....|...nhhn...
.hh....hh.|....YuYY..|...ACCA...|...yzzy...|.nhiiiihn.
hiih..hiih|......YuY.|AA.ADCA.AA|.xx.yy.xx.|.hin..nih.
.hihhhhih.|..3444443.|ACAADCAACA|xyyx99xyyx|nin.WV.nin
....hh....|...33332Y.|ACCACCACBA|xyx.hh.xyx|hi..VW..ih
....hn....|..YY22YY..|.ACCAACBA.|.x..hn..x.|hi......ih
..MMhnMM..|.YuYY.....|..ABBBBA..|.h..hn..h.|nin....nin
.MEEMMEMm.|YuuY......|nn.AAAA.nn|..h.hn.h..|.hin..nih.
MEM8MMM8mm|.YYuYYY...|nhhhhhhhhn|..nhhnhn..|bnhiiiihnb
mmmmmmmmmm|...YYuuYY.|.nnnnnnnn.|...nnnn...|b..nnnn..b
)",
    // 155: two stars, sumo banquet, freed birds, chrysanthemum, demon chase
    R"(
L9LLLLvLLL|..kk..kk..|..V.....V.|...7.7.7..|.7......7.
909LLvNLLL|.k77kk77k.|.VWV...VWV|.7.98989.7|.87kkkk78.
L9LLLNvLLL|.k7k33k7k.|.VWWV.VWWV|..9899989.|.kkkkkkkk.
LLLLvNLLLL|.k7k33k7k.|..VWWVWWV.|7899666998|.23333332.
LLLLNvLLLL|.k77kk77k.|...VWWWk77|.899666998|23W3333W32
LLLvNLLLLL|..kkkkkk..|..VWWWWV..|7.9899989.|23k3333k32
LLLNvLLLCL|....kk....|.VVVVVV...|..7.989.7.|2333333332
LLvNLLLCWC|....kk....|7777......|.nh..n....|.2WkkkkW2.
LLNvLLLLCL|....kky.y.|7.7.7.....|..nhhn.hn.|7.222222.7
LvNLLLLLLL|.....y.yxy|77777.....|.....nn...|..7...7...
)",
    // 160: first arrow, energy 1, energy 2, energy 3, talking green
    R"(
..bb......|..........|..........|7....y...7|nnnnnn....
..V.b.....|..........|.....y....|....yy....|nWWWWn....
..V..b....|..........|....yy....|.y.yyy.y..|nWhWhn....
3.V..b..L.|.....y....|...yyy.y..|.yyyzyyyx.|nWWWWnAAAA
.33cc3ccLL|....yy....|..yyzyyy..|.yyzzzyyx.|nnnnnnWWWA
3.V..b..L.|...yzyx...|..yzWzyx..|yyzzWzzyyx|.nn.AWBWBA
..V..b....|...yWzx...|..yzWzyx..|yyzWWWzyyx|.n..AWWWWA
..V..b....|....xx....|...xxxx...|xyzWWWzyxx|....AAAAAA
..V.b.....|..........|..........|.xyzzzyxx.|.......AA.
..bb......|..........|..........|7.xxxxxx.7|........A.
)",
    // 165: fireflies, second spring, packhorse trail, little brother, lullaby
    R"(
LLLLLLLLLL|..V....V..|..........|....77....|.......yyy
L9LLLLLL0L|.V...V..V.|...XX.....|...7887...|........y.
90LLLL9LLL|..V.V..V..|..XWWX....|...7987...|..222..yyy
LLLLL909LL|.V...V.V..|.XZWZZX.nn|...7887...|.24442....
LLnLLL9LnL|..........|XZZZZZnnhh|..778877..|2444442yy.
LLnLnLLLnL|.XZYYYYZX.|nnnhhhhhqh|.78888887.|2k4k4k2.y.
LnnLnLnLnL|XZYuYYuYZX|hhhhhqqqhh|.78799787.|2444442...
RRRRRuRRRR|XYYYuYYYYX|hhqqqhhhhh|7887778887|.24kk2....
RuRRRRR9RR|XZYYYYYYZX|hhhqqqqhhh|.77888877.|..2222....
RRRRRRRRRR|.XXZZXXZX.|hhhhhhqqqh|..333333..|.255552...
)",
};
// Twelve strips of five make 60 motifs, as many as the ids from 110 to 169. The ids can thus only
// grow by whole strips, together with LAST_PLAN in com.h. Only the number of strips is checked
// here, not how many motifs or rows each one has.
static_assert(std::size(MOTIFS) * IN_A_STRIP == LAST_PLAN - FIRST_PLAN + 1);

// The rollers tell buildings from rites and from energy.
Ramp RollersOf(int item) {
    // Everything outside 149 to 163 is settled here, which is why the next line needs only one
    // comparison. A new group of ids would have to be told apart before this return.
    if (item < FIRST_RITE || item > LAST_ENERGY) return ramp::jade;
    // Item 160 is still red and 161 already purple.
    return item < FIRST_ENERGY ? ramp::red : ramp::purple;
}

}  // namespace

// Expects an id from FIRST_PLAN to LAST_PLAN, the range that PaintIcons runs through. It does not
// test this itself: 109 would give the index -1, and 170 a strip behind the last.
Picture PlanIcon(int item) {
    Picture scroll(16, 16);
    // Paper covers columns and rows 2 to 13. The motif takes 3 to 12 of both, so one pixel of
    // paper remains on its left, right and upper side.
    scroll.Fill({2, 2, 12, 12}, Paper);
    // Row 13 is the last row of the paper, just under the motif, and becomes a dark lower edge. It
    // has to come after the fill, which would cover it.
    scroll.Hline(2, 13, 12, Earth);
    const Ramp rollers = RollersOf(item);
    // The rollers stand directly beside the paper, in the columns before and after it.
    for (int x : {1, 14}) {
        // Gold runs the whole length, rows 1 to 14. The coloured line that follows covers rows 2
        // to 13, so a gold knob is left at each end. In the opposite order the gold would hide the
        // colour that tells the groups apart.
        scroll.Vline(x, 1, 14, Gold);
        // The left roller gets a tone one step lighter than the right one, as if the light came
        // from the left.
        scroll.Vline(x, 2, 12, rollers[x == 1 ? 3 : 2]);
    }
    // Item 137, for example, has index 27: strip 27 / 5 = 5, which starts at 135, and motif 27 % 5
    // = 2, the third one there. The order within the strips is therefore the order of the ids, and
    // a motif put in between would shift all that follow.
    const int index = item - FIRST_PLAN;
    // Cuts one motif out of its strip, so that x and y below count from its own corner.
    const auto rows = RowsOf(MOTIFS[index / IN_A_STRIP], index % IN_A_STRIP);
    // Each letter of the motif is a colour for one pixel. The checked access makes a motif with a
    // missing row or a short line throw while the pictures are made, instead of reading beyond its
    // end.
    EachPixel({0, 0, 10, 10}, [&](int x, int y) { scroll.Put(3 + x, 3 + y, ColourOf(rows.at(y).at(x))); });
    // Comes last, so that the line goes round scroll and rollers together. They reach from 1 to 14
    // in both directions, which leaves one free pixel on every side of the 16 for it.
    return scroll.Outlined();
}

}  // namespace art::content
