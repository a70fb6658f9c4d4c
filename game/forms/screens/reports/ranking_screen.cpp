// The review of the capital: each section is counted from its last score to the new one, then the total and its stars.
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "framework/ui/graphics_util.h"
#include "game/forms/screens/reports/exam_gauge.h"
#include "game/forms/screens/reports/review.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/town.h"
#include "library/media/seb.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"

namespace game {

using framework::GraphicsUtil;
using library::At;
using library::Graph;
using library::Rect;
using library::Seb;
using library::TextLayout;

namespace {

// The stages run in one direction, from the counting of the sections through the commands and a
// short pause to the total and its stars. Only the commands can open another screen on top. The
// stored records are compared with while drawing, so the review is published at the very end.
class RankingScreen final : public Screen {
public:
    RankingScreen() : Screen(TYPE_RANKING) {}

private:
    // The order counts: OnDraw shows the sections up to Commands and the overall result for all
    // that comes after.
    enum class Stage { Sections, Commands, Pause, Total, Stars };
    enum : int32_t { COMMAND_DETAIL, COMMAND_NEXT };
    // The fifth star lights up at frame 4 and has come to rest by frame 7, so at this frame
    // nothing is moving any more.
    static constexpr int32_t ALL_SHOWN = 11;  // frame of the stars

    struct Section {
        // The timer of a section stands still at WAITING. Once called it rises by one an update:
        // from -20 it takes 22 updates to COUNTING, where the sound plays and the figures start to
        // move. SETTLED is the earliest moment at which the next section may be called.
        static constexpr int32_t WAITING = -2000, CALLED = -20, COUNTING = 2, SETTLED = 10;

        int32_t before = 0, shown = 0, score = 0;
        int32_t timer = WAITING;
    };

    void OnInit() override {
        exams_ = apdat_->town_->GetExamPoints();
        for (int32_t exam = 0; exam < Town::EXAM_NUM; ++exam) {
            const int32_t before = At(apdat_->town_->latestSectionScore_, exam);
            // Only three values are given, so the timer keeps its default of WAITING. The figure
            // shown starts at the score of the last review.
            At(sections_, exam) = {before, before, At(exams_.examPoints, exam)};
        }
        sections_.front().timer = Section::CALLED;
    }

    // frame_ starts anew with each stage, so the frames tested in OnUpdate are counted from the
    // entry. A later start skips the beginning of a stage.
    void Enter(Stage stage, int32_t frame = 0) {
        stage_ = stage;
        frame_ = frame;
    }

    void OnUpdate() override {
        const int32_t total = exams_.totalPoints;
        // Stages that leave the switch with break can be cut short by a tap, which is handled
        // below it. Those that return have dealt with their taps themselves.
        switch (stage_) {
        case Stage::Sections: return CountSections();
        case Stage::Commands:
            StepSideways(select_, 2);
            // The details are laid over this screen, and the stage stays at Commands so that the
            // player comes back to the same choice.
            if (Decided()) select_ == COMMAND_DETAIL ? void(Push(screens::MakeRankingDetail())) : Enter(Stage::Pause);
            return;
        case Stage::Pause:
            if (frame_ == 10) Enter(Stage::Total);
            break;
        case Stage::Total: {
            // A larger total is counted for longer: 450 points take 20 frames, 1200 take 60. The
            // stage then holds for four more frames before the sound and the stars.
            const int32_t length = total < 100 ? 5 : total < 500 ? 20 : total < 1000 ? 40 : 60;
            shown_total_ = Graph::Easing(0, total, length, frame_, 60);
            if (frame_ < length + 4) break;
            apdat_->PlaySe(R::Sound::SE_01);
            return Enter(Stage::Stars);
        }
        case Stage::Stars:
            if (!Decided()) return;
            // The exchange moves the frame on to ALL_SHOWN but tests the old one. A tap at frame 4
            // thus only lights all the stars, and the next one closes; a tap at frame 30 changes
            // nothing and closes at once.
            if (std::exchange(frame_, std::max(frame_, ALL_SHOWN)) < ALL_SHOWN) return;
            PublishReview(exams_);
            Pop();
            return;
        }
        // Reached from Pause and Total alone. The tap sets the full total and enters the stars at
        // their end, so that the next tap closes the screen; the sound of the finished count is
        // left out.
        if (!Decided()) return;
        shown_total_ = total;
        Enter(Stage::Stars, ALL_SHOWN);
    }

    // The turn is handed down the list: a section is called once the one before it shows its score
    // and has settled. After the loop the flag speaks for the last section, and this stands for
    // all, since no section gets ahead of an earlier one.
    void CountSections() {
        const bool hurries = Decided();
        bool is_its_turn = true;
        for (Section& section : sections_) {
            if (is_its_turn && section.timer == Section::WAITING) section.timer = Section::CALLED;
            // A tap brings all sections to their scores at once. Timers still below 0 are set to
            // 0, so they pass COUNTING and play their sound soon after; those already further on
            // keep their timer and do not sound again.
            if (hurries) section = {section.before, section.score, section.score, std::max(section.timer, 0)};
            CountSection(section);
            is_its_turn = section.shown == section.score && section.timer >= Section::SETTLED;
        }
        if (is_its_turn) Enter(Stage::Commands);
    }

    void CountSection(Section& section) {
        // The order of the test matters: a waiting section must not have its timer raised, or it
        // would no longer equal WAITING and could not be called.
        if (section.timer == Section::WAITING || ++section.timer < Section::COUNTING) return;
        if (section.timer == Section::COUNTING) {
            apdat_->PlaySe(section.score < section.before ? R::Sound::SE_02 : R::Sound::SE_01);
        }
        // A third of the rest is added at each update, and single points once fewer than 3 are
        // left. From 40 to 100 it goes 60, 73, 82, 88, 92, 94, 96 and then by ones. A negative
        // rest works the same way downwards, and a rest of 0 changes nothing.
        const int32_t rest = section.score - section.shown;
        section.shown += std::abs(rest) >= 3 ? rest / 3 : std::clamp(rest, -1, 1);
    }

    void OnDraw(Graphics& g) override {
        stage_ <= Stage::Commands ? DrawSections(g) : DrawResult(g);
        // While the two buttons are up, a tap beside them must not count as a decision, or it
        // would carry out the selected command.
        if (stage_ != Stage::Commands) DecideByAnyTap();
    }

    void DrawSections(Graphics& g) const {
        const WindowInfo window =
            DrawWindow(g, "都審査 - 採点 -", {.wider = 10, .taller = 4, .header = WindowShape::NARROW});
        for (int32_t exam = 0; exam < Town::EXAM_NUM; ++exam) {
            const Section& section = At(sections_, exam);
            const Rect band = GetExamBand(window.Box, exam);
            DrawExamGauge(g, band, exam, section.shown);
            // The change is shown only after the count of the section has begun. Its sign is
            // chosen as a glyph in the header, so the value goes in without one.
            if (section.timer <= Section::COUNTING) continue;
            const int32_t change = section.score - section.before;
            GraphicsUtil::DrawNumImage(g, R::Ranking::NumRanking2(),
                                       {.header = change < 0 ? "b" : "a", .value = std::abs(change)}, band.Right() - 42,
                                       band.Bottom() - 3, anchor::BOTTOM_LEFT);
        }
        if (stage_ == Stage::Commands) DrawButtons(g, window, {{"内訳を見る"}, {"次へ"}}, select_);
    }

    void DrawResult(Graphics& g) const {
        const WindowInfo window =
            DrawWindow(g, "都審査 - 総合評価 -", {.wider = 10, .taller = 4, .side = -3, .header = -20, .footer = -17});
        const Rect box = window.Box;
        R::Ranking::Rankingbg().DrawRect(g, box.X + 3, box.Y + 3, box.Width - 6, box.Height - 6, 0,
                                         Seb::WrapModes::Scale, Seb::WrapModes::Scale);
        DrawNamePlate(g, box.Center().X, box.Y + 10);
        DrawTotal(g, box.Center().X, box.Y + 70);
        for (int32_t place = 0; place < 5; ++place)
            DrawStar(g, place, box.Center().X + 24 * (place - 2), box.Bottom() - 16);
        {
            const ScaleScope scale(g, 2);
            // The figures stand still at frame 0 until the stars come, and then start from frame
            // 15 of their movement.
            const int32_t cheer = stage_ == Stage::Stars ? frame_ + 15 : 0;
            DrawSprite(g, R::Event::MiniHappy2(), box.Right() - 26, box.Bottom() - 15, cheer);
            DrawSprite(g, R::Event::MiniHappy3(), box.X + 26, box.Bottom() - 15, cheer);
        }
        if (stage_ == Stage::Stars) DrawPushMark(g, window);
    }

    static void DrawNamePlate(Graphics& g, int32_t x, int32_t top) {
        Seb& plate = R::Ranking::Namebar();
        const Rect size = plate.GetBRect();
        plate.DrawAnchor(g, x, top, 0, anchor::CENTER);
        const FontScope font(g, 18);
        Pen(g, Rgb(66, 29, 9))
            .Outlined(Rgb(241, 224, 165))
            .Center(TextLayout::PlainText(S::strName.Value()), x, top + size.Height / 2 - 9, size.Width - 20);
    }

    void DrawTotal(Graphics& g, int32_t x, int32_t top) const {
        Seb& board = R::Ranking::Rankingwindow();
        // The area is a copy of the board's size, moved to where the board is drawn; all the texts
        // are placed from it.
        Rect area = board.GetBRect();
        area.X = x - area.Width / 2;
        area.Y = top;
        board.DrawAnchor(g, x, top, 0, anchor::CENTER);
        DrawNumber(g, R::Ranking::NumRanking3(), shown_total_, x, area.Center().Y + 3, anchor::MIDDLE);

        const FontScope font(g, 9);
        const Pen pen = Pen(g, Graphics::WHITE).Outlined(Rgb(67, 80, 55));
        pen.Left("合計", area.X + 6, area.Y + 5, 40);
        pen.Right("点", area.Right() - 6, area.Bottom() - 15, 24);
        if (S::GreatestScore > 0) {
            constexpr uint32_t EDGE = Rgb(30, 30, 30);
            const int32_t right = area.Right() - 2, y = top - 11;
            // Right answers the width of what it wrote, and the label is set to the left of the
            // number by that much. The number therefore has to be drawn first.
            const int32_t width =
                Pen(g, Graphics::WHITE).Outlined(EDGE).Right(LT("<0>点", S::GreatestScore), right, y, 40);
            Pen(g, Rgb(200, 240, 255)).Outlined(EDGE).Right("最高", right - width - 3, y, 40);
            // The mark appears during the count, as soon as the old record is passed. Without a
            // record above 0 there is neither a record line nor a mark.
            if (shown_total_ > S::GreatestScore) R::Com::Best().DrawAnchor(g, area.Right() - 6, top + 4, anchor::RIGHT);
        }
        if (stage_ == Stage::Stars) DrawEffect(g, R::Com::ItemUseSuccess(), x, area.Center().Y, frame_ + 1);
    }

    // They light up one a frame; those that the town has never had blink as new.
    void DrawStar(Graphics& g, int32_t place, int32_t x, int32_t y) const {
        enum : int32_t { SLOT, UNLIT, HALF, FULL };
        Seb& star = R::Ranking::Rankstar();
        // What is left for this star after two halves for each star before it: 2 or more is a full
        // star, 1 a half, less an unlit one. Five halves give 5, 3, 1, -1 and -3, so two full
        // stars, a half and two unlit.
        const int32_t halves = GetHalfStars(GetReviewRank(exams_.totalPoints)) - 2 * place;
        // The age counts from the frame in which this star lights up, one later for each place.
        // Before the stage of the stars it is -1, which leaves them all unlit.
        const int32_t age = stage_ == Stage::Stars ? frame_ - place : -1;
        DrawSprite(g, star, x, y, SLOT);
        if (age < 0 || halves < 1) return DrawSprite(g, star, x, y, UNLIT);

        // A star hops as it lights up: two pixels up at first, one too low two frames later, then
        // at rest.
        y += age == 0 ? -2 : age == 2 ? 1 : 0;
        if (halves == 1) DrawSprite(g, star, x, y, UNLIT);
        GraphicsUtil::DrawShine(g, x, y, star, halves == 1 ? HALF : FULL);
        // On a first review no star is called new. A half star that becomes full is not new
        // either: with a best of five halves the third star gives 4 >= 5, which is false, and the
        // fourth gives 6 >= 5.
        const bool is_new = S::RankingPublishCount > 0 && 2 * place >= GetHalfStars(S::GreatestRank);
        if (is_new && age >= 3 && frame_ / 10 % 2 == 0) AppDraw::DrawNew(g, x - 1, y + 2, anchor::CENTER, 0.4F);
    }

    // Taken once in OnInit, so that the counting, the stars and the published review rest on the
    // same points.
    Town::ExamResult exams_;
    Town::PerExam<Section> sections_;
    Stage stage_ = Stage::Sections;
    int32_t shown_total_ = 0;
};

}  // namespace

void screens::ShowRanking() { AppData::GetInstance().Push(std::make_shared<RankingScreen>()); }

}  // namespace game
