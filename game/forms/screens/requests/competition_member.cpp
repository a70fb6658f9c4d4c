// Who goes to a competition. Those who are best at what counts in it come first.
#include <algorithm>
#include <utility>

#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/people/resident_table.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"

namespace game {

using library::At;
using library::Rect;

namespace {

// Works in two phases, told apart by is_choosing_. While it is true, the inherited table handles
// the input and OnChoose collects members; once the team is full, two buttons offer to depart or
// to start over. The competition is held by reference and must outlive the screen.
class CompetitionMember final : public ResidentTable {
public:
    explicit CompetitionMember(CompetitionData& competition)
        : ResidentTable(TYPE_COMPETITION_MEMBER, true), competition_(competition) {
        marks_choice_ = competition.GetMemberMax() == 1;
        // The pair compares the first weighted status and looks at the last one only on a tie;
        // with a single ratio both are the same. A ratio of 60 percent makes 150 of a status of
        // 250. The list of ratios must not be empty, and equal residents keep the order they had.
        std::ranges::stable_sort(residents_, std::greater{}, [&](const Character* resident) {
            const auto weigh = [&](const auto& ratio) {
                return ratio.percent * resident->GetStatus(ratio.status) / 100;
            };
            return std::pair(weigh(competition.GetStatusRatio().front()), weigh(competition.GetStatusRatio().back()));
        });
    }

private:
    // select2_ is an index into both this list and the buttons in OnDraw, so the two must keep the
    // same order.
    enum : int32_t { COMMAND_DEPART, COMMAND_AGAIN };

    bool IsMarked(const Character& resident) const override { return std::ranges::count(members_, &resident) > 0; }

    // Choosing a resident a second time takes them out again, since erase then finds one to
    // remove. The choice that fills the last place ends the choosing and puts the cursor on
    // departure.
    void OnChoose(Character& resident) override {
        if (resident.Check(Character::FLAG_VELMO)) return Refuse("この住民は参加出来ません");
        if (std::erase(members_, &resident) == 0) members_.push_back(&resident);
        is_choosing_ = Count(members_) < competition_.GetMemberMax();
        select2_ = COMMAND_DEPART;
    }

    void OnUpdate() override {
        // While the buttons are up the table gets no update, so the team cannot change except by
        // starting over, which empties it.
        if (is_choosing_) return ResidentTable::OnUpdate();
        StepSideways(select2_, 2);
        if (!Decided()) return;
        if (select2_ == COMMAND_DEPART) {
            competition_.StartDepature(members_);
            Pop(RESULT_DONE);
        } else {
            members_.clear();
            is_choosing_ = true;
        }
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawTable(g, LT("<0>の参加者", competition_.GetName()));
        if (!is_choosing_)
            return DrawButtons(g, window, {{"出発する"}, {"やり直す"}}, select2_, GameView::VALUE_SELECT2);
        const int32_t places = competition_.GetMemberMax();
        DrawHint(g, window,
                 places == 1 ? "参加者を選びましょう" : LT("参加者を <0>人選びましょう", places - Count(members_)));
    }

    void DrawCorner(Graphics& g, const WindowInfo& window) const override {
        const int32_t places = competition_.GetMemberMax();
        if (places == 1) return ResidentTable::DrawCorner(g, window);
        // These two pages go without the row of faces.
        if (GetPage() == Page::Job || GetPage() == Page::Status) return;
        for (int32_t place = 0; place < places; ++place) {
            const int32_t x = window.Box.Left + 17 * place, y = window.Header.Y - 2;
            // Filled places use sprite 1 and open ones sprite 0, so the row shows how many are
            // still to be chosen.
            DrawSprite(g, R::Com::IconBg(), x, y, place < Count(members_) ? 1 : 0);
            if (place < Count(members_)) DrawFace(g, *At(members_, place), x, y);
        }
    }

    // Lays out one column of 40 for each status that counts, flush with the right edge. With two
    // of them and an edge at 200 it starts from 120 and hands out 160 and 200. Headings and
    // numbers both go through here, which keeps them aligned.
    template <class Draw>
    void ForEachColumn(const Rect& inside, Draw draw) const {
        int32_t right = inside.Right() - 40 * Count(competition_.GetStatusRatio());
        for (const CompetitionData::StatusRatio& ratio : competition_.GetStatusRatio()) draw(ratio.status, right += 40);
    }

    void DrawOwnHeadings(Graphics& g, const WindowInfo& window) const override {
        ForEachColumn(window.Area, [&](int32_t status, int32_t right) {
            Pen(g, Ink::HEADING).Right(At(Character::STATUSNAMES, status), right, window.Header.Y + 1, 38);
        });
    }

    void DrawOwnColumns(Graphics& g, const Rect& inside, const Character& resident, int32_t y) const override {
        ForEachColumn(inside, [&](int32_t status, int32_t right) {
            DrawNumber(g, R::Com::Num17(), resident.GetStatus(status), right, y, anchor::RIGHT);
        });
    }

    CompetitionData& competition_;
    std::vector<Character*> members_;  // in the order in which they were chosen
};

}  // namespace

screens::ScreenPtr screens::MakeCompetitionMember(CompetitionData& competition) {
    return std::make_shared<CompetitionMember>(competition);
}

}  // namespace game
