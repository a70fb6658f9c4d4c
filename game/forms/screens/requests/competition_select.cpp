// The competitions that the town can enter, a page each. It enters one at a time.
#include <algorithm>

#include "framework/ui/graphics_util.h"
#include "game/data/competition_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"

namespace game {

using framework::GraphicsUtil;
using framework::Window;
using library::At;
using library::Rect;

namespace {

// Shows the competitions as pages and leads from the current one to the choice of its members. Two
// things block an entry: a competition in STATE_READY, and a waiting time above 0. OnUpdate and
// DrawFooter test both separately, so a change to the conditions has to be made in both places.
class CompetitionSelect final : public Screen {
public:
    CompetitionSelect() : Screen(TYPE_COMPETITION_SELECT) {
        // The list is a member with its own initialiser, so it is already filled when this body
        // sorts it. Equal sort_ values keep the order of the selection.
        std::ranges::stable_sort(competitions_, {}, &CompetitionData::sort_);
    }

private:
    // Null: nobody is on the way to one.
    static const CompetitionData* FindEntered() {
        // Looks the states up anew on each call, so a departure arranged on the member screen
        // counts as soon as the player is back here.
        const auto entered = CompetitionData::Select(
            [](const CompetitionData& competition) { return competition.state_ == CompetitionData::STATE_READY; });
        return entered.empty() ? nullptr : entered.back();
    }

    void OnInit() override { apdat_->TouchGuide()->Remove(TouchGuide::ID_COMPETITION); }

    void OnUpdate() override {
        // Comes before the tests, so the player can still browse while an entry is blocked.
        TurnPage(Count(competitions_));
        // The test for an empty list must come before the page is looked up, as there would be no
        // element to take.
        if (!Decided() || competitions_.empty() || FindEntered() || S::CompetitionWait > 0) return;
        CompetitionData& competition = *At(competitions_, page_);
        // The town needs enough residents to fill the whole team: with 2 residents, a competition
        // for 3 is turned down here, before the member screen opens.
        if (apdat_->GetResidentsNum() < competition.GetMemberMax()) return Tell("参加者が足りません");
        LeadTo(screens::MakeCompetitionMember(competition));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "競技会の選択", {.taller = -22, .pages = Count(competitions_)});
        if (competitions_.empty()) return DrawHint(g, window, "無し", Ink::GREYED);
        CompetitionData& competition = *At(competitions_, page_);
        const Rect box = window.Box, inside = window.Area;
        Pen(g, Ink::BODY).Center(competition.GetName(), window.Header.X, window.Header.Y, box.Width);
        DrawCard(g, competition, inside.X, inside.Y);
        DrawFacts(g, competition, {inside.X + 60, inside.Y, inside.Width - 60, 50});
        DrawNewMark(g, competition, box.X + 2, box.Y - 1);
        DrawFooter(g, window);

        g.FillRect(box.X + 5, inside.Bottom() - 35, box.Width - 10, 1, Window::BorderColor());
        // Created after the other texts are drawn, so the small font applies to the explanation
        // alone.
        const FontScope font(g, SMALL_FONT);
        Pen(g, Ink::BODY).Paragraph(competition.explain_, {box.X + 8, inside.Bottom() - 31, box.Width - 16, 38});
    }

    // The trophy follows the best place so far: first place gets the shining one, second and third
    // use sprites 1 and 2, and with any other value none is drawn.
    static void DrawCard(Graphics& g, const CompetitionData& competition, int32_t x, int32_t y) {
        competition.DrawImage(g, x + 25, y + 25, anchor::MIDDLE);
        const int32_t place = competition.highRank_;
        if (place == 1) GraphicsUtil::DrawShine(g, x + 8, y + 49, R::Com::Trophy(), 0);
        if (place == 2 || place == 3) DrawSprite(g, R::Com::Trophy(), x + 8, y + 49, place - 1);
    }

    static void DrawFacts(Graphics& g, const CompetitionData& competition, const Rect& area) {
        // The four stars take 56, and the values in the rows below get the same width, so all
        // three rows line up. The labels get what is left, less a gap of 2.
        constexpr int32_t STARS = 4, STAR_PITCH = 14, ROOM = STARS * STAR_PITCH;
        const Pen label(g, Ink::HEADING), value(g, Ink::BODY);
        label.Left("難易度", area.X, area.Y, area.Width - ROOM - 2);
        // Counts in half stars, and each star takes up to two of them. A difficulty of 2.5 makes 5
        // halves, which gives the sprites 2, 2, 1 and 0. The clamp keeps the sprite in range for
        // stars beyond the difficulty or well below it.
        const auto halves = static_cast<int32_t>(competition.GetDifficulty() * 2);
        for (int32_t star = 0; star < STARS; ++star) {
            DrawSprite(g, R::Com::Star(), area.Right() - ROOM + STAR_PITCH * star, area.Y - 1,
                       std::clamp(halves - 2 * star, 0, 2));
        }
        // A poetry contest is recorded by its score, the other types by the place reached.
        const bool is_poetry = competition.type_ == CompetitionData::Types::Poem;
        label.Left(is_poetry ? "最高記録" : "最高順位", area.X, area.Y + 18, area.Width - ROOM - 2);
        value.Right(is_poetry ? competition.GetScoreText() : competition.GetRankText(), area.Right(), area.Y + 18,
                    ROOM);
        label.Left("賞金", area.X, area.Y + 36, area.Width - ROOM - 2);
        value.Money(competition.GetPrize(1), area.Right(), area.Y + 36, ROOM);
    }

    // An entry under way takes precedence over the waiting time. The command appears only when
    // neither applies, just as OnUpdate then accepts a decision; a lack of residents is reported
    // only after the key is pressed.
    void DrawFooter(Graphics& g, const WindowInfo& window) const {
        if (const CompetitionData* const entered = FindEntered()) {
            DrawHint(g, window, LT("<0>へ参加中", entered->GetName()));
        } else if (S::CompetitionWait > 0) {
            DrawHint(g, window, LT("次回開催まで <0>か月間", S::CompetitionWait));
        } else {
            DrawCommand(g, window, "参加者を選ぶ");
        }
    }

    // Includes STATE_READY, so the competition that has been entered keeps its page.
    std::vector<CompetitionData*> competitions_ = CompetitionData::Select([](const CompetitionData& competition) {
        return competition.state_ == CompetitionData::STATE_FINDED ||
               competition.state_ == CompetitionData::STATE_READY;
    });
};

}  // namespace

screens::ScreenPtr screens::MakeCompetitionSelect() { return std::make_shared<CompetitionSelect>(); }

}  // namespace game
