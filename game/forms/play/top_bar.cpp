// The bar along the top of the play screen: the date and the money, and below them the research points, or in a raid
// the mana and the time that is left. Most of its pictures are painted at twice the size.
#include <algorithm>

#include "framework/ui/graphics_util.h"
#include "game/battle/battle_info.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "game/state/app_data.h"
#include "library/app/touch/touch_option.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Lives for a single drawing: DrawTopBar builds it, calls Draw and drops it. The width is taken
// when it is built, and what stands on the right is placed by its distance from that edge.
class TopBar {
public:
    TopBar(library::Graphics& g, AppData& apdat)
        : g_(g), apdat_(apdat), width_(static_cast<float>(GameView::GetInstance().GetGameWidth())) {}

    void Draw() {
        const GameCalender now = apdat_.GetGameCalendar();
        // The beam goes first, because the date, the clock and the money are painted over it.
        DrawBeam();
        DrawDate(now);
        DrawWaterClock(now.Hour());
        DrawMoney();
        // Leaves here outside a raid, so battleInfo_ and the state of the fight are read only in a
        // battle scene.
        if (!apdat_.IsBattleScene()) return DrawPoints();

        GameForm& form = *apdat_.frmGame_;
        const bool is_fighting = form.raid_.mode_ == GameForm::BattleModes::Battle;
        // The mana stays in view between waves too, while the time left shows only in the fighting
        // itself, and only if the raid has a limit above 0.
        if (is_fighting || form.raid_.mode_ == GameForm::BattleModes::Wave) {
            DrawManaGauge();
            DrawMana(form.mana_.mpHealFrame_);
        }
        if (is_fighting && apdat_.battleInfo_->timelimit_ > 0)
            DrawTimeLeft(*apdat_.battleInfo_, form.raid_.battleTimeFrame_);
    }

private:
    using Graphics = library::Graphics;
    using Numbers = framework::GraphicsUtil;
    static constexpr float HALF = 0.5f;
    static constexpr int32_t ALL_LAYERS = -1;

    void DrawBeam() {
        library::Seb& beam = R::Com::Topbar();
        const auto size = [&](int32_t piece) { return beam.GetBRect(piece) * HALF; };
        const auto draw = [&](int32_t piece, float x, float width) {
            constexpr auto STRETCH = library::Seb::WrapModes::Scale;
            beam.DrawRect(g_, x, 0, width, size(piece).Height, piece, STRETCH, STRETCH);
        };
        const float left = size(0).Width, right = size(2).Width;
        draw(0, 0, left);
        // The ends keep their own width and the middle piece is stretched over the rest. On a view
        // narrower than both ends together, max holds that rest at 0 instead of letting it turn
        // negative.
        draw(1, left, std::max(width_ - left - right, 0.0f));
        draw(2, width_ - right, right);
        // Nobody means the town behind it. A drag that comes from there goes on.
        GameView::AddTouch(
            g_, GameView::ID_TOP_BAR, 0, 0, width_, size(1).Height, 0,
            library::TouchOption::Create(library::TouchOption::FLAG_CANCEL_TOUCH | library::TouchOption::FLAG_SAME_ID));
    }

    void DrawDate(const GameCalender& now) {
        const ScaleScope half(g_, HALF);
        R::Com::Season().Draw(g_, 0, -0.5f, AppData::GetSeason(now.Month()), ALL_LAYERS);
        float x = 50;
        int32_t unit = 0;
        // Here x is the right edge of a number: the year ends at 50, the month at 80 and the week
        // at 110. Its unit, frame 0, 1 or 2, is drawn from the same x.
        for (const int32_t number : {now.Year(), now.Month(), now.Week()}) {
            Numbers::DrawNumImage(g_, R::Com::NumCalendar(), number, x, 4, Graphics::ANCHOR_RIGHT);
            R::Com::Calender().Draw(g_, x, 8, unit++, ALL_LAYERS);
            x += 30;
        }
    }

    // Its water rises through the week.
    void DrawWaterClock(int32_t hour) {
        constexpr float X = 123, Y = 4;
        constexpr int32_t DEPTH = 18, LAST_HOUR = 23;
        library::Seb& clock = R::Game::WaterClock();
        {
            const ScaleScope half(g_, HALF);
            clock.Draw(g_, X, Y, 0, ALL_LAYERS);
        }
        const library::Sprite water = clock.GetSprite(1, 0);
        // Counts the rows of the picture still without water: all 18 at hour 0, none at hour 23.
        const int32_t missing = DEPTH - library::Graph::Easing(0, DEPTH, LAST_HOUR, hour, 0);
        // The scale scope above halves the picture but not X and Y, so here too only the sprite's
        // own offset and size are halved. Moving the top down by the missing rows and shortening
        // the height by as many keeps the bottom in place.
        const library::RectF to = library::Rect(water.X, water.Y + missing, water.W, water.H - missing) * HALF;
        // The source is cut at its lower end, so the painted surface of the water stays visible at
        // each level. With 6 of 18 rows missing, the upper 12 rows are shown, 6 units high.
        g_.DrawScaledImage(clock.GetImage(water.TexId).get(), {X + to.X, Y + to.Y, to.Width, to.Height},
                           {water.U, water.V, water.W, water.H - missing});
    }

    void DrawMoney() {
        const FontScope font(g_, 12);
        // Keeps 11 units from the edge instead of 5 when the screen has a sensor housing at its
        // side. A debt is shown in red.
        g_.DrawString(Macro::YEN(S::Money), width_ - (apdat_.IsSideSensorHousing() ? 11.0f : 5.0f), 3,
                      Graphics::ANCHOR_RIGHT, S::Money < 0 ? Graphics::RED : Graphics::BLACK);
    }

    void DrawPoints() {
        {
            const ScaleScope small(g_, 0.75f);
            R::Com::Pointbar().DrawHorizontalLayer(g_, width_ - 55, 20, 72, 0, 0);
            R::Com::Point().Draw(g_, width_ - 49, 21.5f, 0, ALL_LAYERS);
        }
        const ScaleScope small(g_, 0.8f);
        // From 1000 on the number ends 5 units further right, which makes room for the fourth
        // digit.
        Numbers::DrawNumImage(g_, R::Num::Point(), S::Point, width_ - (S::Point < 1000 ? 7.0f : 2.0f), 23,
                              Graphics::ANCHOR_RIGHT);
    }

    // A ring that fills clockwise for the next point, with a spark at its end.
    void DrawManaGauge() {
        constexpr float TOP = 21, SIZE = 30, ORBIT = 11;
        const float left = width_ - SIZE - 1;
        // The gauge turned into degrees: 0 when empty, 360 at GAUGE_PER_POINT. The filled arc and
        // the place of the spark both follow from it.
        const auto angle =
            static_cast<float>(library::Graph::Easing(0, 360, BattleInfo::GAUGE_PER_POINT, S::MagicPointGague, 0));
        library::Seb& gauge = R::Battle::ManaGauge();
        const auto draw_gauge = [&](int32_t frame) {
            const ScaleScope half(g_, HALF);
            gauge.Draw(g_, left, TOP, frame, ALL_LAYERS);
        };
        draw_gauge(0);
        if (angle > 0) {
            // The empty ring is already drawn; the arc now becomes a mask, and the full ring of
            // frame 1 shows only inside it. The mask must be cleared afterwards, or it would go on
            // cutting what is drawn next.
            g_.SetFigureClipBegin(/*clear=*/true);
            // Starts at the top, at 90 degrees, and the negative sweep makes it run clockwise.
            g_.FillArc(left, TOP, SIZE, SIZE, 90, -angle, Graphics::WHITE);
            g_.SetFigureClipEnd();
            draw_gauge(1);
            g_.ClearFigureClip();
        }
        const library::PointF middle = (gauge.GetBRect(1) * HALF).Center();
        const ScaleScope half(g_, HALF);
        const MatrixScope turned(g_, library::Matrix::Rotate(angle));
        // Sine to the right and minus cosine downwards put angle 0 at the top, like the start of
        // the arc. At 90 degrees the spark is 11 units right of the middle and level with it.
        R::Com::Mana().Draw(g_, left + middle.X + ORBIT * library::FastMath::Sin(angle),
                            TOP + middle.Y - ORBIT * library::FastMath::Cos(angle), 1, ALL_LAYERS);
    }

    // `gain_frame` runs from 1 when a point has come.
    void DrawMana(int32_t& gain_frame) {
        constexpr int32_t GAIN_FRAMES = 20;
        {
            const ScaleScope half(g_, HALF);
            Numbers::DrawNumImage(g_, S::MagicPoint < 1 ? R::Num::MpRed() : R::Num::Mp(), S::MagicPoint, width_ - 16.5f,
                                  35.5f, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        }
        // At 0 no gain is being shown, and only the number above is drawn.
        if (gain_frame < 1) return;
        const int32_t age = gain_frame - 1;
        // Each frame of the spark lasts three drawings.
        if (age / 3 < R::Effect::Spark().Length()) R::Effect::Spark().Draw(g_, width_ - 17, 35, age / 3, ALL_LAYERS);
        // The gained 1 starts 10 units to the left and reaches its place at age 10.
        const auto slide = static_cast<float>(library::Graph::Easing(-10, 0, 10, age, 80));
        Numbers::DrawNumImage(g_, R::Com::Num23(), {.header = "a", .value = 1}, width_ + slide - 1, 41,
                              Graphics::ANCHOR_RIGHT);
        // Drawing itself moves the counter in the form's mana state, which is why it comes by
        // reference. From 1 it climbs to 19, then (19 + 1) % 20 gives 0 and ends the show.
        gain_frame = (gain_frame + 1) % GAIN_FRAMES;
    }

    void DrawTimeLeft(const BattleInfo& raid, int32_t ticks) {
        constexpr int32_t PLATE = 0, BAR = 1, HOURGLASS = 10;
        constexpr float BAR_LENGTH = 36;
        library::Seb& timer = R::Battle::Time();
        timer.Draw(g_, 3, 23, PLATE, ALL_LAYERS);
        const library::Rect bar = timer.GetBRect(BAR);
        // Falls from 100 at the start to 0 when time_ reaches timelimit_; the caller has made sure
        // that the limit is above 0.
        const auto percent = static_cast<float>(library::Graph::Easing(100, 0, raid.timelimit_, raid.time_, 0));
        // Scales the share so that a full bar is 36 units long whatever the width of its picture.
        // For a picture 72 wide, 100 percent would become a ratio of 50.
        timer.DrawRatio(g_, 3, 23, percent * BAR_LENGTH / static_cast<float>(bar.Width), 100, BAR);
        // The hourglass repeats every 210 ticks: frames 10 to 14 last 40 ticks each, and frame 15
        // the remaining 10.
        timer.Draw(g_, 7, 21, HOURGLASS + std::min(ticks % 210 / 40, 5), ALL_LAYERS);
    }

    Graphics& g_;
    AppData& apdat_;
    const float width_;
};

}  // namespace

void GameFormBase::DrawTopBar(library::Graphics& g) { TopBar(g, *apdat_).Draw(); }

}  // namespace game
