// What a review would give today.
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/reports/exam_gauge.h"
#include "game/forms/screens/shared/screen.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "library/app/touch/touch_option.h"

namespace game {

using library::At;
using library::Rect;
using library::TouchOption;

namespace {

class RankingScore final : public Screen {
public:
    RankingScore() : Screen(TYPE_RANKING_SCORE) {}

private:
    // The points are worked out once, at the opening, and not at each draw.
    void OnInit() override { scores_ = apdat_->town_->GetExamPoints().examPoints; }
    void OnUpdate() override { StepUpDown(select_, Town::EXAM_NUM); }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, "都の評価", {.wider = 10, .taller = 4, .header = WindowShape::NARROW});
        for (int32_t exam = 0; exam < Town::EXAM_NUM; ++exam) {
            const Rect band = GetExamBand(window.Box, exam);
            // The scores of the last review go in as the known part, so the gauge shades them and
            // leaves what has been gained since then bright. Where a section has lost points,
            // there is no shade.
            DrawExamGauge(g, band, exam, At(scores_, exam), At(apdat_->town_->latestSectionScore_, exam));
            if (exam == select_) DrawFinger(g, band.X - 2, band.Center().Y);
            // The whole band can be touched. The number of the section is put into the value
            // beside the VALUE_SELECT flag, so that one id serves all bands.
            GameView::AddTouch(g, GameView::ID_DLGSEL, band.X, band.Y, band.Width, band.Height,
                               GameView::VALUE_SELECT | exam, TouchOption::Create(TouchOption::FLAG_TOUCH_LIGHT));
        }
        DrawHint(g, window, "項目を選択してヒントが見れます");
    }

    // The braces set the scores to zero until OnInit fills them.
    Town::PerExam<int32_t> scores_{};
};

}  // namespace

screens::ScreenPtr screens::MakeRankingScore() { return std::make_shared<RankingScore>(); }

}  // namespace game
