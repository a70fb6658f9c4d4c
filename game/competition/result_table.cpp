/*
 * Draws a table of results that appears step by step, as upright columns in Japanese and as rows
 * otherwise. Draw opens the board and picks the layout; both layouts hand their way of drawing one
 * record to ForEachShown, which decides what is due, fades it in and sets its ink. The records
 * have to be in order of rank already, since a record's place in the list is its rank.
 */
#include "game/competition/result_table.h"

#include <algorithm>
#include <array>

#include "game/competition/arena_draw.h"
#include "game/resources/r.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/macro.h"
#include "library/types/text.h"

namespace game {

using library::Graphics;
using library::Rect;

namespace {

constexpr std::array RANK_STR = {"一位", "二位", "三位", "四位", "五位", "六位", "七位", "八位", "九位", "十位"};
constexpr std::array KEIBA_RANK_STR = {"一着", "二着", "三着", "四着"};

constexpr int32_t BOARD_FROM = 20, RECORDS_FROM = 45, STEPS_A_RECORD = 20;
constexpr int32_t RECORD_PITCH = 17, BOARD_RIM = 7;

// In the middle of the window. Returns its inside.
Rect DrawBoard(Graphics& g, const Rect& view, int32_t width, int32_t height) {
    const Rect inside(view.X + (view.Width - width) / 2, view.Y + (view.Height - height) / 2, width, height);
    R::Competition::ResultBox().DrawRectLayer(g, inside.X - BOARD_RIM, inside.Y - BOARD_RIM, width + 2 * BOARD_RIM,
                                              height + 2 * BOARD_RIM, 0, 0);
    return inside;
}

std::string ToWideDigits(int32_t number) {
    std::u32string digits;
    // Each digit is moved to its wide form, so 12 becomes １２. The number must not be negative, as
    // a minus sign would be shifted like a digit.
    for (const char digit : std::to_string(number)) digits += static_cast<char32_t>(U'０' + (digit - '0'));
    return library::ToUtf8(digits);
}

}  // namespace

// Ranks count from 1. There are names for four places in a race and for ten elsewhere, which
// limits how many records a table can hold.
std::string ResultTable::GetRankText(int32_t rank, bool isRace) {
    return Macro::LT(isRace ? library::At(KEIBA_RANK_STR, rank - 1) : library::At(RANK_STR, rank - 1));
}

// If no record is the player's own, this gives one more than the number of records: 6 for a table
// of five.
int32_t ResultTable::GetOwnRank() const {
    return static_cast<int32_t>(std::ranges::find_if(records_, &Record::my_) - records_.begin()) + 1;
}

int32_t ResultTable::GetStepOf(std::size_t record) const {
    // One by one, the first record comes at step 45 and the third at 45 + 2 * 20 = 85; at once,
    // they all come with the board at 20.
    return reveal_ == Reveal::AtOnce ? BOARD_FROM : RECORDS_FROM + STEPS_A_RECORD * static_cast<int32_t>(record);
}

void ResultTable::Draw(Graphics& g, const Rect& view, int32_t step) const {
    if (records_.empty() || step < BOARD_FROM) return;
    // Covers the whole table, so the first records fade in together with the board when all come
    // at once.
    const OpacityScope appearing(g, FadeIn(step - BOARD_FROM));
    const Rect board = Macro::Jp() ? DrawColumns(g, view, step) : DrawRows(g, view, step);
    if (IsComplete(step))
        R::Com::Push().Draw(g, Macro::Jp() ? board.X + 8 : board.Right() - 10, board.Bottom() - 8, step / 2, -1);
}

template <class DrawRecord>
void ResultTable::ForEachShown(Graphics& g, int32_t step, DrawRecord draw) const {
    // The steps never fall from one record to the next, so the first one that is not due ends the
    // loop.
    for (int32_t i = 0; i < std::ssize(records_) && step >= GetStepOf(i); ++i) {
        const OpacityScope appearing(g, FadeIn(step - GetStepOf(i)));
        g.SetColor(records_[i].my_ ? Ink::HEADING : Ink::BODY);
        draw(records_[i], i, GetRankText(i + 1, isRace_));
    }
}

Rect ResultTable::DrawColumns(Graphics& g, const Rect& view, int32_t step) const {
    // Points of -1 in the first record mean a table without points, and that decides for all the
    // others.
    const bool has_points = records_.front().points_ != -1;
    const Rect board =
        DrawBoard(g, view, RECORD_PITCH * static_cast<int32_t>(records_.size()) + 60, has_points ? 156 : 120);
    {
        const FontScope large(g, 16);
        g.SetColor(Ink::BODY);
        DrawVString(g, title_, board.Right() - 30, board.Y + 20, 5);
    }
    const FontScope small(g, 10);
    ForEachShown(g, step, [&](const Record& record, int32_t index, const std::string& rank) {
        // Columns run from right to left, the best record next to the title and each further one
        // 17 pixels on.
        const float x = board.Right() - 56 - RECORD_PITCH * index;
        DrawVString(g, rank, x, board.Y + 10, 0);
        DrawVString(g, record.name_, x, board.Y + 38, 0);
        if (!has_points) return;
        const std::string points = Macro::LT("<0>回", ToWideDigits(record.points_));
        // Lines the points up at their lower end, at 10 pixels a character: １２回 has three, so it
        // starts 36 above the bottom.
        DrawVString(g, points, x, board.Bottom() - 6 - 10 * library::Length(points), 0);
    });
    return board;
}

Rect ResultTable::DrawRows(Graphics& g, const Rect& view, int32_t step) const {
    // Rows move closer when the window is low: ten records in a height of 160 get 10 pixels each
    // instead of 17. Draw has turned away an empty table, so rows is not 0.
    const int32_t rows = static_cast<int32_t>(records_.size()),
                  pitch = std::min(RECORD_PITCH, (view.Height - 60) / rows);
    const bool has_points = records_.front().points_ != -1;
    const Rect board = DrawBoard(g, view, has_points ? 180 : 136, pitch * rows + 44);
    {
        const FontScope large(g, 14);
        g.DrawString(title_, board.X + board.Width / 2, board.Y + 6, Graphics::ANCHOR_CENTER, Ink::BODY);
    }
    const FontScope small(g, 12);
    ForEachShown(g, step, [&](const Record& record, int32_t index, const std::string& rank) {
        const float y = board.Y + 28 + pitch * index;
        g.DrawString(rank, board.X + 10, y);
        if (has_points) g.DrawString(Macro::LT("<0>回", record.points_), board.Right() - 8, y, Graphics::ANCHOR_RIGHT);
        // Opened after the rank and the points are drawn, so that only a long name shrinks; it has
        // less room without points, as the board is narrower.
        const FontScope fitting(g, GetFittingSize(g, record.name_, 12, has_points ? 108 : 90));
        g.DrawString(record.name_, board.X + 38, y);
    });
    return board;
}

}  // namespace game
