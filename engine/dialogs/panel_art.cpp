/*
 * Pictures typed as letters become one texture, from which any of them can be drawn at other sizes
 * with its edges kept and the space between them filled. The constructor splits the pictures into
 * rows, stacks them in the texture and notes their places; Draw then cuts a place into strips by
 * the edges in ARTS. Both find a picture by the number of its PanelPiece, so enum and table must
 * change together. Places are counted from the top while the texture's rows run from the bottom,
 * so both turn the vertical over, and neither can be changed without the other.
 */
#include "engine/dialogs/panel_art.h"

#include <algorithm>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

namespace {

// Pictures typed letter by letter. What lies between the four edges is repeated to fill the area.
struct Art {
    std::string_view rows;
    // Edges that add up to the whole length leave no middle: the finger has 20 + 0 of 20 across
    // and 13 + 0 of 13 down, and is drawn just as it is typed.
    int left, top, right, bottom;
};

// 27 x 27 with edges of 13, so just the 14th row and the 14th column are left to stretch. A row or
// column more needs other edges in ARTS.
constexpr std::string_view WINDOW = R"(
.66666666666KKK66666666666.
600000000098656899999999996
609999999887636788999999996
609888888773333377888888996
609877887611111116788778996
609781876999999999678187996
609877866666666666668778996
609888776ppppppppp677888996
6098876pPPPPPPPPPPPP6788996
6098766pPPPPPPPPPPPP6678996
6988796pPPPPPPPPPPPP6878896
6877696pPPPPPPPPPPPP6867786
K666196pPPPPPPPPPPPP681666K
K533196pPPPPPPPPPPPP681332K
K666196pPPPPPPPPPPPP681666K
6877696pPPPPPPPPPPPP6867786
6988796pPPPPPPPPPPPP6878886
6998766pPPPPPPPPPPPP6678896
6998876pPPPPPPPPPPPP6788896
699888776PPPPPPPPP677888896
699877866666666666668778896
699781876888888888678187896
699877887611111116788778896
699888888773333377888888896
699999999887636788888888896
699999999998626889999999996
.66666666666KKK66666666666.
)";

// Edges of 3 and 4 leave 16 of the 23 columns for the brocade, which is repeated, not stretched.
// All 24 rows belong to the top edge, so the height is fixed.
constexpr std::string_view TITLE_BAR = R"(
..KKKKKKKKKKKKKKKKKKK..
.K0000000000000000007K.
K099999999999999999997K
K09rrrrrrrrrrrrrrrrr97K
K09ssttssttsstttttts97K
K09tsttttttsttssssts97K
K09tttsssstttsssssst97K
K09tssssssssttssssts97K
K09ssttttttssttsstts97K
K09sttssssttsttttttt97K
K09ttsssssstttsssstt97K
K09sttssssttssssssst97K
K09ssttssttsstttttts97K
K09tsttttttsttssssts97K
K09tttsssstttsssssst97K
K09tssssssssttssssts97K
K09ssttttttssttsstts97K
K09sttssssttsttttttt97K
K09ttsssssstttsssstt97K
K09sttssssttssssssst97K
K799999999999999999997K
.K7777777777777777777K.
..KKKKKKKKKKKKKKKKKKK..
..KKKKKKKKKKKKKKKKKKK..
)";

constexpr std::string_view PLAQUE = R"(
...600000076...
...609999976...
...609rrr976...
600009rrr900076
609999rrr999976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609rrrrrrrrr976
609999rrr999976
677709rrr977776
...609rrr976...
...609999976...
...677777776...
)";

constexpr std::string_view FIELD = R"(
..ccccccc..
.cqqqqqqqc.
cqpppppppqc
cqpWWWWWWqc
cqpWWWWWWqc
cqpWWWWWWqc
cqpWWWWWWqc
cqpWWWWWWqc
cqpWWWWWWqc
.cqqqqqqqc.
..ccccccc..
)";

constexpr std::string_view BUTTON = R"(
...KKKKKKKKKKKK...
.KK555555555553KK.
.K54444444444443K.
K5445555445444443K
K5444444444444443K
K5444444444444443K
K5444444444444443K
K3444444444444443K
K2344444444444432K
K2233333333333322K
K2222222222222222K
.K22222222222222K.
.KK222222222222KK.
...KKKKKKKKKKKK...
)";

constexpr std::string_view BUTTON_DOWN = R"(
..................
..................
...KKKKKKKKKKKK...
.KK222222222223KK.
.K23333333333333K.
K2333333333333333K
K2333333333333333K
K2333333333333333K
K2333333333333333K
K2333333333333333K
K3333333333333333K
.K33333333333333K.
.KK333333333333KK.
...KKKKKKKKKKKK...
)";

// The middle is 4 columns wide, one turn of the pattern: xxyy follows the yy that ends the left
// edge. Downwards it is a single row of the paper, which is stretched.
constexpr std::string_view SCROLL = R"(
...kkkk............kkkk...
..kdccbk..........kdccbk..
..kdccbk..........kdccbk..
.a998887a........a998887a.
.k998887aaaaaaaaak998887a.
keWPPPppqbyyxxyykeWPPPppqb
keWPPPppqbyxxyyxkeWPPPppqb
keWPPPppqbxxyyxxkeWPPPppqb
keWPPPppqb999999keWPPPppqb
keWPPPppqbpPWWWWkeWPPPppqb
keWPPPppqbpPWWWWkeWPPPppqb
keWPPPppqb999999keWPPPppqb
keWPPPppqbxyyxxykeWPPPppqb
keWPPPppqbyyxxyykeWPPPppqb
keWPPPppqbyxxyyxkeWPPPppqb
.k998887aaaaaaaaak998887a.
.a998887a........a998887a.
..kdccbk..........kdccbk..
..kdccbk..........kdccbk..
...kkkk............kkkk...
)";

constexpr std::string_view FINGER = R"(
.........bbb........
.....ww.bGGGb.......
..111WWwbFGGGb......
.1554WWGGGGGGGbbbbb.
15444WWGGGGGGGGGGGGb
14494WWGGGGGGGGGGWGb
14444WWGGGGGGGFFFFFb
14494WWGGGFGGGFbbbb.
13443WWGGGFGGGGb....
.1333PPFGGFFFFFb....
..111bbFGFGGGbb.....
.......bFFFFFb......
........bbbbb.......
)";

// In the order of PanelPiece.
constexpr std::array<Art, static_cast<std::size_t>(PanelPiece::Count)> ARTS = {{
    {WINDOW, 13, 13, 13, 13},
    {TITLE_BAR, 3, 24, 4, 0},
    {PLAQUE, 7, 9, 7, 9},
    {FIELD, 5, 5, 5, 5},
    {BUTTON, 12, 6, 5, 7},
    {BUTTON_DOWN, 12, 6, 5, 7},
    {BUTTON, 12, 6, 5, 7},
    {BUTTON_DOWN, 12, 6, 5, 7},
    {SCROLL, 12, 9, 10, 10},
    {FINGER, 20, 13, 0, 0},
}};

// Colours are 0xRRGGBB. A letter that is not listed is left clear, so '.' must stay out of the
// table.
constexpr std::array<std::pair<char, uint32_t>, 31> PALETTE = {{
    {'K', 0x2A1A32}, {'k', 0x3B2443}, {'W', 0xFFFCF2}, {'a', 0x5A3340}, {'b', 0x85503F}, {'c', 0xB2774A},
    {'d', 0xD9A06A}, {'e', 0xF5CF92}, {'q', 0xDDBB8C}, {'p', 0xEFD5A5}, {'P', 0xFBEBC8}, {'1', 0x4A1838},
    {'2', 0x8A2440}, {'3', 0xC8373C}, {'4', 0xEC5B3F}, {'5', 0xFB9157}, {'F', 0xF7C08E}, {'G', 0xFFDCB8},
    {'6', 0x8C5430}, {'7', 0xC98A36}, {'8', 0xF0B840}, {'9', 0xFDD968}, {'0', 0xFFF4BC}, {'r', 0x1B2048},
    {'s', 0x28407A}, {'t', 0x3F69C0}, {'x', 0x5C397C}, {'y', 0x9061B0}, {'w', 0x524672}, {'T', 0xDCCBC2},
    {'U', 0xB3A6B8},
}};

// Buttons are typed in red lacquer; the others are of paper.
char InPaper(char letter) {
    // Matched by position: '4' is at 1 and becomes 'P'. The outline and the clear letters are not
    // found and stay as they are.
    constexpr std::string_view LACQUER = "5432", PAPER = "WPpq";
    const std::size_t tone = LACQUER.find(letter);
    return tone == LACQUER.npos ? letter : PAPER[tone];
}

// The rows are views into the typed text, which lasts as long as the program. The width is that of
// the first row, so there must be one, and the others must be as long.
struct Picture {
    std::vector<std::string_view> rows;
    int Width() const { return static_cast<int>(rows[0].size()); }
    int Height() const { return static_cast<int>(rows.size()); }
};

Picture Split(std::string_view typed) {
    Picture picture;
    typed.remove_prefix(1);  // the line break after the opening quote
    // Each row is taken off together with its line break, so the last one needs a break too:
    // "ab\ncd\n" gives ab and cd, and then nothing is left.
    for (; !typed.empty(); typed.remove_prefix(picture.rows.back().size() + 1)) {
        picture.rows.push_back(typed.substr(0, typed.find('\n')));
    }
    return picture;
}

// `rgba` must start at the first pixel of the row and may reach beyond its end.
void PaintRow(std::span<uint8_t> rgba, std::string_view row, bool is_paper) {
    for (std::size_t x = 0; x < row.size(); ++x) {
        const char letter = is_paper ? InPaper(row[x]) : row[x];
        const auto colour = std::ranges::find(PALETTE, letter, &std::pair<char, uint32_t>::first);
        if (colour == PALETTE.end()) continue;  // clear
        // Shifts of 16, 8 and 0 give red, green and blue: 0xFB9157 is written as FB, 91, 57.
        for (const std::size_t i : {0, 1, 2}) rgba[x * 4 + i] = static_cast<uint8_t>(colour->second >> (16 - 8 * i));
        rgba[x * 4 + 3] = 255;
    }
}

}  // namespace

PanelArt::PanelArt(Gpu& gpu) : gpu_(gpu) {
    std::vector<Picture> pictures;
    int width = 0, height = 0;
    for (const Art& art : ARTS) {
        pictures.push_back(Split(art.rows));
        // The widest picture sets the width and the heights add up, which comes to 27 x 170 with
        // the art above.
        width = std::max(width, pictures.back().Width());
        height += pictures.back().Height();
    }

    // Begins as zeros, so clear letters and the space beside narrower pictures have an alpha of 0.
    std::vector<uint8_t> rgba(static_cast<std::size_t>(width * height * 4));
    int top = 0;
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const auto piece = static_cast<PanelPiece>(i);
        const bool is_paper = piece == PanelPiece::PaperButton || piece == PanelPiece::PaperButtonDown;
        // Noted before the loop below, which moves `top` on to the next picture.
        places_[i] = {0, static_cast<float>(top), static_cast<float>(pictures[i].Width()),
                      static_cast<float>(pictures[i].Height())};
        for (const std::string_view row : pictures[i].rows) {
            // With a height of 170, row 0 is written as row 169 of the buffer.
            const int from_bottom = height - 1 - top++;
            PaintRow(std::span(rgba).subspan(static_cast<std::size_t>(from_bottom * width * 4)), row, is_paper);
        }
    }
    texture_ = gpu_.CreateTexture(width, height, PixelFormat::Argb32, rgba);
    // The pictures touch each other in the texture, so a smoothing filter would mix in rows of the
    // neighbour.
    gpu_.SetSampling(texture_, TextureFilter::Point, TextureWrap::Clamp);
    texture_width_ = static_cast<float>(width);
    texture_height_ = static_cast<float>(height);
}

// Goes through the reference kept since construction, so the Gpu must outlive this object.
PanelArt::~PanelArt() { gpu_.DeleteTexture(texture_); }

void PanelArt::Draw(Gui& gui, PanelPiece piece, GuiRect area, int scale, uint32_t argb) const {
    // Along each axis: pieces of the art and where they go. A middle of one pixel is stretched.
    struct Strip {
        float from, art_length, to, length;
    };
    // A title bar 60 wide gets its left edge of 3, the middle of 16 at 3, 19 and 35, the first 5
    // pixels of it at 51, and the right edge at 56.
    const auto divide = [](float first, float last, float art_length, float length) {
        std::vector<Strip> strips = {{0, first, 0, first}};
        const float middle = art_length - first - last, end = length - last;
        // Without `middle > 0` a picture that is all edge would add strips of length 0 for ever.
        for (float to = first; middle > 0 && to < end; to += strips.back().length) {
            const float rest = end - to, piece_length = std::min(middle, rest);
            // A middle of one pixel covers the rest in a single strip: a window 100 wide has its
            // 14th column drawn 74 wide.
            strips.push_back({first, piece_length, to, middle == 1 ? rest : piece_length});
        }
        strips.push_back({art_length - last, last, end, last});
        return strips;
    };
    const Art& art = ARTS[static_cast<std::size_t>(piece)];
    const GuiRect& place = places_[static_cast<std::size_t>(piece)];
    const auto columns = divide(static_cast<float>(art.left), static_cast<float>(art.right), place.width, area.width);
    const auto rows = divide(static_cast<float>(art.top), static_cast<float>(art.bottom), place.height, area.height);
    const auto zoom = static_cast<float>(scale);
    for (const Strip& row : rows) {
        for (const Strip& column : columns) {
            // An edge of 0 yields an empty strip, as at the bottom of the title bar.
            if (row.length <= 0 || column.length <= 0) continue;
            // The strip's lower side, counted from the bottom of the texture: the plaque begins at
            // 51, so its top edge of 9 ends at 60 and lies at 170 - 60 = 110.
            const float bottom = texture_height_ - (place.y + row.from + row.art_length);
            gui.DrawTexture(
                texture_,
                {(area.x + column.to) * zoom, (area.y + row.to) * zoom, column.length * zoom, row.length * zoom},
                {column.from / texture_width_, bottom / texture_height_, column.art_length / texture_width_,
                 row.art_length / texture_height_},
                true, argb);
        }
    }
}

}  // namespace engine
