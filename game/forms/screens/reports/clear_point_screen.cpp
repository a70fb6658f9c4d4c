// The end of a play: its score is counted up on two pages, and goes into the records of the device.
#include <cstdlib>

#include "game/data/event_data.h"
#include "game/forms/screens/shared/screen.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/clearpoint.h"
#include "game/state/screens.h"
#include "game/town/buildings/building.h"
#include "library/io/log.h"
#include "library/media/text_layout.h"

namespace game {

using framework::Window;
using library::At;
using library::Rect;
using library::TextLayout;

namespace {

// Commas are put around both the list and the id, so that only a whole entry matches: "1" is not
// found in "12,31", because ",1," does not occur in ",12,31,".
bool ListsPlay(const std::string& ids, const std::string& id) {
    return ("," + ids + ",").find("," + id + ",") != ids.npos;
}

// True: it is the best of all plays.
bool EnterRecords(int64_t score) {
    // The comparison has to come before the old record is overwritten. An equal score is not a new
    // best and leaves the old name in place.
    const bool is_best = score > S::System::Highscore;
    if (is_best) {
        S::System::Highscore = score;
        S::System::strHighscoreName = S::strName.Value();
    }
    // What AreaHighscore gives can be assigned although it is const, and the assignment writes the
    // record of the area. There -1 means that no score is entered yet, so it gives way even to a
    // score below it.
    const auto& area_best = S::System::AreaHighscore(S::Area);
    if (area_best == -1 || area_best < score) area_best = score;
    const std::string ids = S::System::strClearIds, id = std::to_string(S::DataId.Value());
    // A play is listed once, however often it reaches this point. The first id goes in without a
    // comma.
    if (!ListsPlay(ids, id)) S::System::strClearIds = ids.empty() ? id : ids + "," + id;
    return is_best;
}

class ClearPointScreen final : public Screen {
public:
    ClearPointScreen() : Screen(TYPE_CLEARPOINT) {}

private:
    // POINT_PAGE holds the row after the last one of each page, counted through both pages. The
    // last row before that end is the total of the page.
    int32_t GetPageEnd() const { return At(Clearpoint::POINT_PAGE, page_); }

    void OnInit() override {
        clear_.Init();
        // Only 0 is replaced, so another value already stored there survives a second ending.
        if (S::IsClear == 0) S::IsClear = 1;
    }

    void OnUpdate() override {
        // One row is counted at a time. Taps are asked for here only when the page is full, and
        // then they turn the page or, on the last one, end the screen.
        if (counted_ < GetPageEnd()) return CountRow();
        if (!Decided()) return;
        page_ + 1 < Count(Clearpoint::POINT_PAGE) ? void(++page_) : Conclude();
    }

    // Each update adds the step of the row until its points are reached, and a tap ends the row at
    // once. With a step of 10 and 25 points the figure goes 10, 20, 25: the overshoot to 30 is cut
    // back. Points below the figure shown end the row on its first update.
    void CountRow() {
        int64_t& shown = At(clear_.edEffectPoints_, counted_);
        const int64_t points = At(clear_.edPoints_, counted_);
        shown += At(clear_.pointTable_, counted_).Count;
        if (shown < points && !Decided()) return;
        shown = points;
        ++counted_;
    }

    // The records are entered first, so that both the save and the event see the new state. A
    // failed save is logged and told in a dialog, but the event and the closing still follow.
    void Conclude() {
        const int64_t score = clear_.edPoints_[Clearpoint::POINT_TOTAL2];
        const bool is_best = EnterRecords(score);
        try {
            apdat_->SaveSystem();
        } catch (const std::exception& error) {
            library::Log::Swallowed("saving the records", error);
            apdat_->Push(MakeDialog("セーブに失敗しました"));
        }
        apdat_->ExecEvent(EventData::ID_ED_HIGHSCORE, Words(TextLayout::PlainText(S::strName.Value()), Comma(score)),
                          {is_best ? 1 : 0});
        Pop();
        // Nobody has to see his ending twice. Amid a raid its end will save: a save has no raid in it.
        if (!apdat_->IsBattleScene()) apdat_->SaveAtOnce();
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "クリアポイント", {.wider = 10, .taller = -8});
        Pen(g, Ink::BODY)
            .Center(LT("ｸﾘｱﾎﾟｲﾝﾄの計算 <0>", page_ == 0 ? "A" : "B"), window.Header.X, window.Header.Y,
                    window.Box.Width());
        if (counted_ == GetPageEnd()) DrawCommand(g, window, "次へ");
        DecideByAnyTap();

        const FontScope font(g, SMALL_FONT);
        const int32_t total = GetPageEnd() - 1;
        int32_t y = window.Box.Top + 6;
        // The row still being counted is drawn too, hence the <=. The total is left out, because
        // DrawTotal puts it at the bottom of the window.
        for (int32_t row = page_ == 0 ? 0 : Clearpoint::POINT_PAGE[0]; row <= counted_ && row < total; ++row) {
            y += DrawRow(g, window.Area, row, y);
        }
        if (counted_ >= total) DrawTotal(g, window, total);
    }

    // The answer is its height.
    int32_t DrawRow(Graphics& g, const Rect& inside, int32_t row, int32_t y) const {
        constexpr int32_t LINE = 15;
        const auto& [name, value] = At(clear_.edItems_, row);
        const Pen figure(g, Rgb(0, 0, 60));
        Pen(g, Ink::HEADING).Left(name, inside.X - 3, y, 68);
        const int64_t points = At(clear_.edEffectPoints_, row);
        figure.Left(value, inside.X + 68, y, 62);
        // The sign is part of the text, so the figure itself is given without one.
        figure.Right(LT(points < 0 ? "= - <0>P" : "= + <0>P", Comma(std::abs(points))), inside.Right() + 3, y, 62);
        // The row of the land value takes 30 pixels instead of 16, as the shop it was reached with
        // stands on a second line. The caller adds the answer to y, so it must match what is
        // drawn.
        if (row != Clearpoint::POINT_LANDVALUE) return LINE + 1;
        const int32_t below = y + LINE - 3;
        // bestLand_ may be null, and then a greyed text takes the place of the name.
        clear_.bestLand_ ? figure.Left(clear_.bestLand_->GetModelName(), inside.X + 9, below, 140)
                         : Pen(g, Ink::GREYED).Left("該当 無し", inside.X + 9, below, 140);
        return 2 * LINE;
    }

    // The total is printed from the finished text of its item, not from the figure that CountRow
    // raises. It thus appears in full as soon as the rows above it are done.
    void DrawTotal(Graphics& g, const WindowInfo& window, int32_t row) const {
        const auto& [name, value] = At(clear_.edItems_, row);
        const int32_t y = window.Box.Bottom - 16;
        g.FillRect(window.Area.X - 3, y - 4, window.Area.Width + 6, 1, Window::BorderColor());
        const FontScope font(g, 12);
        Pen(g, Ink::BODY).Right(name, window.Center() - 5, y, 90);
        Pen(g, Ink::BODY).Left(value, window.Center() + 5, y, 90);
    }

    Clearpoint clear_;
    int32_t counted_ = 0;  // rows, of both pages
};

}  // namespace

void screens::ShowClearPoint() { AppData::GetInstance().Push(std::make_shared<ClearPointScreen>()); }

}  // namespace game
