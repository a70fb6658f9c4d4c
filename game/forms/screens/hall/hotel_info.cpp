// The capital at a glance, and its accounts.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/culture.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "library/media/text_layout.h"

namespace game {

namespace {

// Two pages share one window. The overview only shows; on the accounts page `select_` says whether
// the year or the month is drawn, so the same drawing code serves both terms.
class HotelInfo final : public Screen {
public:
    HotelInfo() : Screen(TYPE_HOTEL_INFO) {}

private:
    using Rect = library::Rect;

    enum : int32_t { HOTELINFOPAGE_MAIN, HOTELINFOPAGE_REPORT, HOTELINFOPAGE_END };
    enum : int32_t { TERM_YEAR, TERM_MONTH, TERM_END };  // `select_`

    void OnUpdate() override {
        // Turning the page drops the term chosen before, since `select_` would otherwise be
        // carried over.
        if (TurnPage(HOTELINFOPAGE_END)) ResetCursor();
        // The two terms are a list of which one row is in view, so a single step exchanges the
        // whole report.
        if (page_ == HOTELINFOPAGE_REPORT) ScrollControl(TERM_END, 1);
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, "都情報", {.height = WindowSize::WINDOW4_HEIGHT, .pages = HOTELINFOPAGE_END});
        page_ == HOTELINFOPAGE_MAIN ? DrawOverview(g, window) : DrawReport(g, window);
    }

    static void DrawFigure(Graphics& g, const Rect& column, int32_t y, std::string_view label, std::string_view value) {
        // The value is drawn first because it reports the width it took, and the label gets what
        // is left. In a column of 100 the value may take up to 66; if it takes 40, the label has
        // 100 - 40 - 3 = 57.
        const int32_t taken = Pen(g, Ink::BODY).Right(value, column.Right(), y, column.Width * 2 / 3);
        Pen(g, Ink::HEADING).Left(label, column.X, y, column.Width - taken - 3);
    }

    // --- The overview -------------------------------------------------------------------------------------------

    void DrawOverview(Graphics& g, const WindowInfo& window) const {
        const Rect& area = window.Area;
        const Town& town = *apdat_->town_;
        Pen(g, Ink::BODY)
            .Center(library::TextLayout::PlainText(S::strName.Value()), window.Header.X, window.Header.Y, area.Width);
        Pen(g, Ink::HEADING).Left("都の発展度", area.X, area.Y, 64);
        DrawNumber(g, R::Num::Develop(), town.developPoints_, area.X + 96, area.Y, anchor::RIGHT);
        DrawStars(g, area.Right() - 70, area.Y - 1);

        const FontScope font(g, SMALL_FONT);
        // Even indices go left and odd ones right. In an area of 200 both columns are 95 wide and
        // start at 0 and 105, which leaves 10 between them. Only X and the width are meant to be
        // used; `DrawFigure` gets its height on the screen separately.
        const auto column = [&](int32_t index) {
            return Rect(area.X + index % 2 * (area.Width / 2 + 5), 0, area.Width / 2 - 5, 0);
        };
        DrawRule(g, window, area.Y + 20);
        for (const Culture* const culture : Culture::data()) {
            // The id decides the place, not the order in the data: id 3 goes to the right column
            // of the second row, at 30 + 22 = 52. The rule at 72 leaves room for two rows, that is
            // for ids 0 to 3.
            const Rect cell = column(culture->id_);
            const int32_t y = area.Y + 30 + culture->id_ / 2 * 22;
            AppDraw::DrawIcon(g, cell.X, y - 3, culture->icon_);
            DrawFigure(g, {cell.X + 19, 0, cell.Width - 19, 0}, y, LT("<0>度 ", culture->name_),
                       std::to_string(library::At(town.culturePoints_, culture->id_)));
        }
        DrawRule(g, window, area.Y + 72);

        // A best score of 0 stands for no review yet. Then a dash takes the place of the score and
        // the hint about the next review is left out.
        const bool is_reviewed = S::GreatestScore > 0;
        // Counts the kinds of traveller that have been found, not the visitors; those are on the
        // accounts page.
        const auto travellers = std::ranges::count(Character::travellers_, Character::STATE_FINDED, &Character::state_);
        DrawFigure(g, column(0), area.Y + 84, "住民", LT("<0>人", apdat_->GetResidentsNum()));
        DrawFigure(g, column(1), area.Y + 84, "旅人", LT("<0>種", travellers));
        DrawFigure(g, column(0), area.Y + 106, "維持費", YEN(apdat_->GetTotalUpkeep()));
        DrawFigure(g, column(1), area.Y + 106, "都評価", is_reviewed ? LT("<0>点", S::GreatestScore.Value()) : "--");
        if (!is_reviewed) return;
        // Adding 12 keeps the difference from going negative, and the remainder brings it back
        // below 12. If the review were in month 4, month 6 would give (4 + 12 - 6) % 12 = 10. In
        // the month of the review itself it gives 0.
        DrawHint(
            g, window,
            LT("観察使が来るまであと <0>ヶ月", (AppData::REVIEW_MONTH + 12 - apdat_->GetGameCalendar().Month()) % 12));
    }

    static void DrawRule(Graphics& g, const WindowInfo& window, int32_t y) {
        g.FillRect(window.Box.Left + 4, y, window.Box.Width() - 8, 1, framework::Window::BorderColor());
    }

    // Of the best review so far. The frames are the empty, the half and the full star.
    static void DrawStars(Graphics& g, int32_t x, int32_t y) {
        constexpr int32_t STARS = 5, PITCH = 14;
        // A rank below 0 is raised to 0, so that it can serve as an index.
        const int32_t halves =
            library::At(Town::RANKING_RANK_PARAM, std::max(S::GreatestRank.Value(), 0))[Town::RANKP_STAR];
        for (int32_t star = 0; star < STARS; ++star) {
            // Each star takes two halves off the count, and the clamp makes the rest a frame. Five
            // halves give 2, 2, 1, 0, 0: two full stars, a half one and two empty ones.
            R::Com::Star().Draw(g, x + star * PITCH, y, std::clamp(halves - 2 * star, 0, 2), -1);
        }
    }

    // --- The accounts -------------------------------------------------------------------------------------------

    void DrawReport(Graphics& g, const WindowInfo& window) const {
        constexpr int32_t PITCH = 16, COLUMN = 62;
        const Rect& area = window.Area;
        // The cursor's terms and those of the reports are separate enums, so the one is translated
        // here and not used as the index of the other.
        const auto& [in, out] =
            apdat_->recordReports_[select_ == TERM_YEAR ? AppData::REPORTTERM_YEAR : AppData::REPORTTERM_MONTH];
        const Pen heading(g, Ink::HEADING), income(g, Rgb(30, 30, 230)), expense(g, Rgb(230, 30, 30));
        DrawScroll(g, window, TERM_END, 1);
        heading.Left(select_ == TERM_YEAR ? "年間収支" : "月間収支", area.X, window.Header.Y,
                     area.Width - 2 * COLUMN + 8);
        heading.Right("収入", area.Right() - COLUMN, window.Header.Y, COLUMN - 12);
        heading.Right("支出", area.Right(), window.Header.Y, COLUMN - 12);

        const FontScope font(g, SMALL_FONT);
        // `sides` says which columns a kind has at all. A kind with only income leaves the other
        // column blank, where a 0 would look like an expense that did not occur.
        const auto draw_line = [&](std::string_view name, int32_t sides, int64_t earned, int64_t spent, int32_t y) {
            Pen(g, Ink::BODY).Left(name, area.X, y, area.Width - 2 * COLUMN);
            if (sides & AppData::REPORTFLAG_IN) income.Money(earned, area.Right() - COLUMN, y, COLUMN - 4);
            if (sides & AppData::REPORTFLAG_OUT) expense.Money(spent, area.Right(), y, COLUMN - 4);
        };
        int64_t earned = 0, spent = 0;
        int32_t y = area.Y;
        // Stops before REPORT_CUSTOMER, which holds a number of travellers and not money. It must
        // stay out of the sums and is drawn by itself in the footer. `y` lives on after the loop,
        // so the rule and the total follow the last row however many there are.
        for (std::size_t kind = 0; kind < AppData::REPORT_CUSTOMER; ++kind, y += PITCH) {
            draw_line(AppData::REPORTTEXT[kind], AppData::REPORTFLAGS[kind], in[kind], out[kind], y);
            earned += in[kind];
            spent += out[kind];
        }
        DrawRule(g, window, y);
        draw_line("合計", AppData::REPORTFLAG_BOTH, earned, spent, y + 7);
        DrawFigure(g, {area.Center().X - 40, 0, 80, 0}, window.Footer.Y + 2, "旅人",
                   LT("<0>人", in[AppData::REPORT_CUSTOMER]));
    }
};

}  // namespace

screens::ScreenPtr screens::MakeHotelInfo() { return std::make_shared<HotelInfo>(); }

}  // namespace game
