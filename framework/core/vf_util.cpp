/*
 * Draws weighted choices, shapes prices and level values, turns points between the two views of
 * the ground, reads nested number lists, and lays out and steers screens. Choices, seeds, replay
 * and log share one source of chance, so a seed or table set in one place governs draws made
 * anywhere else. ControlTable reads the keys from the one Canvas and changes its arguments in
 * place.
 */
#include "framework/core/vf_util.h"

#include <algorithm>
#include <cinttypes>
#include <cstdio>
#include <numeric>
#include <optional>
#include <utility>

#include "library/app/canvas.h"
#include "library/io/codecs/base64.h"
#include "library/io/bit_util.h"
#include "library/io/string_util.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"

namespace framework {

using library::Canvas;
using library::Location;
using library::Point;
using library::PointF;

// --- Chance -------------------------------------------------------------------------------------------------

namespace {

template <class Rows, class Weight>
int32_t Choose(const Rows& rows, Weight weight) {
    // Adds in 64 bits, since 32-bit weights could overflow together. A sum of 0 returns before
    // anything is drawn, so the sequence of chance does not move.
    int64_t sum = 0;
    for (const auto& row : rows) sum += weight(row);
    if (sum <= 0) return -1;
    int64_t rest = VfUtil::Random(sum);
    // Takes weights off the draw until it falls below 0. With {2, 0, 3} a draw of 1 goes to −1 at
    // index 0; a draw of 2 goes to 0, 0, −3 and gives index 2. A weight of 0 cannot turn the rest
    // negative, so it is never chosen.
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rest -= weight(rows[i]);
        if (rest < 0) return static_cast<int32_t>(i);
    }
    return -1;
}

}  // namespace

int32_t VfUtil::RandomChoice(std::span<const int32_t> ratio) {
    return Choose(ratio, [](int32_t weight) { return weight; });
}

int32_t VfUtil::RandomChoice(std::span<const std::vector<int32_t>> ratio, int32_t index) {
    return Choose(ratio, [index](const std::vector<int32_t>& row) { return library::At(row, index); });
}

void VfUtil::SetRandomSeed(int64_t seed) { TheChance().SetSeed(seed); }
void VfUtil::PushRandomSeed(int64_t seed) { TheChance().PushSeed(seed); }
void VfUtil::PopRandomSeed() { TheChance().PopSeed(); }

void VfUtil::SetRandomTable(std::vector<int64_t> table) { TheChance().Replay(std::move(table)); }
void VfUtil::BeginRandomLogger() { TheChance().BeginLog(); }

std::string VfUtil::EndRandomLogger() {
    constexpr std::size_t PER_LINE = 16;
    const std::vector<int64_t> log = TheChance().EndLog();
    std::string text;
    for (std::size_t i = 0; i < log.size(); ++i) {
        if (i > 0 && i % PER_LINE == 0) text += '\n';
        char number[24];
        std::snprintf(number, sizeof number, "0x%08" PRIx64 ",", static_cast<uint64_t>(log[i]));
        text += number;
    }
    return text;
}

// --- Numbers ------------------------------------------------------------------------------------------------

namespace {

template <class Level>
float Grow(float base, float add, float mul, Level level) {
    // The base belongs to level 1. With base 100, add 10, mul 2 and level 4, `above` is 3 and the
    // result 30 + 100 + 18 + 0.1. The 0.1 makes up for a float sum that ends just under a whole
    // number, before the fraction is dropped.
    const Level above = level - 1;
    return static_cast<float>(above) * add + base + static_cast<float>(above * above) * mul + 0.1f;
}

}  // namespace

int64_t VfUtil::GetRoundValue(int64_t value) {
    int32_t zeros = GetNumFigures(value) - 2;
    // 123456 has 6 figures, so 4 zeros become 3 and it is cut to 123000; 98765 keeps 3 zeros and
    // gives 98000. Below 100 the step is 1 and the value stays.
    if (zeros >= 4) --zeros;
    int64_t step = 1;
    for (; zeros > 0; --zeros) step *= 10;
    return value / step * step;
}

int32_t VfUtil::GetNumFigures(int64_t value) {
    int32_t figures = 1;
    while ((value /= 10) != 0) ++figures;
    return figures;
}

int32_t VfUtil::GetLevelValue(float baseValue, float add, float mul, int32_t level) {
    return library::ToInt(ClampMax(Grow(baseValue, add, mul, level), 1e9f));
}

int64_t VfUtil::GetLevelValue(float baseValue, float add, float mul, int64_t level) {
    return library::ToLong(Grow(baseValue, add, mul, level));
}

int64_t VfUtil::GetRiseValue(int64_t init, int64_t add, int64_t mul, int32_t count, bool round) {
    const int64_t value = init + count * (add + mul * count);
    return round ? GetRoundValue(value) : value;
}

int32_t VfUtil::Sum(std::span<const int32_t> ary) { return std::accumulate(ary.begin(), ary.end(), 0); }

int64_t VfUtil::IntsToLong(int32_t hi, int32_t lo) { return library::BitUtil::Join(hi, lo); }

std::string VfUtil::Comma(int64_t value) {
    std::string text = std::to_string(value);
    const std::size_t sign = value < 0 ? 1 : 0;
    // Goes from the right, and stops short of the sign so that −123 gets no comma. In −1234567 the
    // commas go in at 5, then at 2.
    for (std::size_t end = text.size(); end > sign + 3;) text.insert(end -= 3, 1, ',');
    return text;
}

// --- The ground ---------------------------------------------------------------------------------------------

PointF VfUtil::GetTopView(float isoX, float isoY) { return {isoY + isoY + isoX, isoY - isoX * 0.5f}; }

// Halves are cut off, so an odd isoX does not survive the way back: (5, 3) gives (11, 1), which
// GetIsometricView turns into (4, 3).
Point VfUtil::GetTopView(int32_t isoX, int32_t isoY) { return {isoX + 2 * isoY, isoY - isoX / 2}; }

PointF VfUtil::GetIsometricView(float topX, float topY) { return {topX * 0.5f - topY, (topX * 0.5f + topY) * 0.5f}; }

Point VfUtil::GetIsometricView(int32_t topX, int32_t topY) { return {topX / 2 - topY, (topY + topX / 2) / 2}; }

PointF VfUtil::GetCrossPointIsometric(float x1, float y1, float x2, float y2, bool side) {
    // From above, the grid runs along X and Y, so a corner takes X from one end and Y from the
    // other. For (0, 0) and (40, 0) the ends become (0, 0) and (40, −20); `true` gives (20, 10),
    // `false` (20, −10).
    const PointF a = GetTopView(x1, y1), b = GetTopView(x2, y2);
    return side ? GetIsometricView(b.X, a.Y) : GetIsometricView(a.X, b.Y);
}

std::array<PointF, 2> VfUtil::GetCrossPointIsometric(float x1, float y1, float x2, float y2) {
    return {GetCrossPointIsometric(x1, y1, x2, y2, true), GetCrossPointIsometric(x1, y1, x2, y2, false)};
}

Location VfUtil::GetRotateLocation(int32_t rot, const Location& loc, int32_t width, int32_t height) {
    // Adding 4 lets −1 stand for three turns; rot must not be under −4. width and height are those
    // before the turn: in an area 3 wide and 2 high, one turn takes (2, 1) to (0, 2).
    switch ((rot + 4) % 4) {
    case 1: return {height - 1 - loc.Yi, loc.Xi};
    case 2: return {width - 1 - loc.Xi, height - 1 - loc.Yi};
    case 3: return {loc.Yi, width - 1 - loc.Xi};
    default: return loc;
    }
}

// --- Texts --------------------------------------------------------------------------------------------------

namespace {

template <class Item>
std::vector<Item> ParseList(std::string_view text, std::string_view separator, Item (*parse)(std::string_view)) {
    std::vector<Item> list;
    for (const std::string& piece : library::StringUtil::Split(text, separator)) list.push_back(parse(piece));
    return list;
}

}  // namespace

auto VfUtil::GetIntArray(std::string_view src) -> List<int32_t> {
    return ParseList<int32_t>(src, ",", [](std::string_view piece) { return library::JInteger::ParseInt(piece); });
}

auto VfUtil::GetInt2Array(std::string_view src) -> List<List<int32_t>> { return ParseList(src, "&", GetIntArray); }

auto VfUtil::GetInt3Array(std::string_view src) -> List<List<List<int32_t>>> {
    return ParseList(src, "@", GetInt2Array);
}

auto VfUtil::GetInt4Array(std::string_view src) -> List<List<List<List<int32_t>>>> {
    return ParseList(src, "#", GetInt3Array);
}

auto VfUtil::GetInt5Array(std::string_view src) -> List<List<List<List<List<int32_t>>>>> {
    return ParseList(src, "$", GetInt4Array);
}

std::string VfUtil::Base64EncodePadding(std::span<const uint8_t> bytes) {
    // Base64 ends with "==" when its last group has one byte. 9 bytes get one zero, 5 get two, and
    // no bytes at all become a single zero.
    library::Bytes padded(bytes.begin(), bytes.end());
    while (padded.size() % 3 != 1) padded.push_back(0);
    return library::Base64::Encode(padded);
}

// --- Screens ------------------------------------------------------------------------------------------------

VfUtil::DivisionArea VfUtil::GetDivisionArea(int32_t left, int32_t right, int32_t padding, int32_t index, int32_t max,
                                             bool fix, std::initializer_list<int32_t> percents) {
    const auto percent = [&](int32_t column) { return column < std::ssize(percents) ? percents.begin()[column] : -1; };
    // For 0 to 320 with padding 10, 3 columns and percents {50}, free is 300 and share 100. The
    // first column takes 50, the other two split 250 into 125 each, so the second spans 60 to 185.
    const int32_t free = right - left - padding * (max - 1), share = library::Div(free, max);
    int32_t rest = free, sharing = 0;
    for (int32_t column = 0; column < max; ++column) {
        if (percent(column) == -1) {
            ++sharing;
        } else {
            rest -= percent(column) * share / 100;
        }
    }
    const auto width = [&](int32_t column) {
        return percent(column) == -1 ? library::Div(rest, sharing) : percent(column) * share / 100;
    };
    for (int32_t column = 0; column < index; ++column) left += padding + width(column);
    return {left, fix && index == max - 1 ? right : left + width(index)};
}

void VfUtil::ControlTable(int32_t& page, int32_t& select, std::span<const int32_t> table, int32_t max) {
    const int32_t count = library::At(table, page);
    if (count < 1 || max < 1) return;
    Canvas& canvas = Canvas::GetInstance();
    const auto pages = static_cast<int32_t>(table.size());
    const int32_t column = select % max, last = count - 1, row_start = select - column, page_before = page;

    if (canvas.CheckKeyRepeat(Canvas::KEY_RIGHT)) {
        if (column + 1 != max && select != last) {
            ++select;
        } else if (pages == 1) {
            select = row_start;
        } else {
            page = (page + 1) % pages;
            select = 0;
        }
    } else if (canvas.CheckKeyRepeat(Canvas::KEY_LEFT)) {
        if (column != 0) {
            --select;
        } else if (pages == 1) {
            select = std::min(row_start + max - 1, last);
        } else {
            page = (page + pages - 1) % pages;
            // Enters the previous page at the end of its first row. An empty page gives −1, which
            // the last line lifts to 0.
            select = std::min(max, library::At(table, page)) - 1;
        }
    }

    // count and last belong to the page before the move, so up and down are skipped once the page
    // has turned.
    if (page == page_before) {
        if (canvas.CheckKeyRepeat(Canvas::KEY_DOWN)) {
            select = select + max < count ? select + max : std::min(select % max, last);
        } else if (canvas.CheckKeyRepeat(Canvas::KEY_UP)) {
            // The same column in the last row, or one row higher where that row is too short. With
            // 7 items in rows of 3, up from 1 finds 7, which does not exist, and lands on 4.
            const int32_t lowest = last / max * max + select % max;
            select = select >= max ? select - max : std::min(lowest < count ? lowest : lowest - max, last);
        }
    }
    select = std::max(select, 0);
}

void VfUtil::ControlTable(int32_t& select, int32_t table, int32_t max) {
    // A single page, so left and right wrap within the row and page stays 0.
    int32_t page = 0;
    ControlTable(page, select, std::span(&table, 1), max);
}

}  // namespace framework
