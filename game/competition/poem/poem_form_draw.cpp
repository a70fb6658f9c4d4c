// The hall of the poetry contest as it is seen.
#include <algorithm>
#include <limits>

#include "framework/ui/vf_fukidashi.h"
#include "framework/ui/widgets/confetti_component.h"
#include "game/competition/arena_draw.h"
#include "game/competition/poem/poem_form.h"
#include "game/competition/poem/poem_object.h"
#include "game/data/character.h"
#include "game/people/figure_draw.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics_font.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"
#include "library/types/scope_exit.h"

namespace game {

using library::Balloon;
using library::Graphics;
using library::PointF;
using library::Rect;

namespace {

// POET_WEEPS and POET_WALKS each begin a run of pictures: GetLook adds 0 or 1 to the first and 0
// to 3 to the second, so 4 and 11 to 13 are taken as well.
enum PoetFrame : int32_t { POET_SITS, POET_RECITES, POET_REJOICES, POET_WEEPS, POET_WALKS = 10 };
enum ArbiterFrame : int32_t { ARBITER_LISTENS, ARBITER_POINTS_LEFT, ARBITER_POINTS_RIGHT };

constexpr std::array TURN_NAME = {"先鋒戦", "中堅戦", "大将戦"};
constexpr int32_t MARK_BAD = 0, MARK_GOOD = 2;    // frames of R::Com::Compati
constexpr int32_t STAR_EMPTY = 1, STAR_FULL = 3;  // and of R::Ranking::Rankstar
constexpr int32_t MIDDLE = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int32_t JOY = FaceFlag::SmileEye | FaceFlag::OpenMouth;
constexpr PointF ARBITER_POS{0, -35};

}  // namespace

void PoemForm::DrawGame(Graphics& g, const Rect& view) {
    // The point on the floor that the places of the poets, the arbiter and their balloons are
    // counted from.
    const PointF origin = library::Point(view.X + view.Width / 2, view.Bottom() - (IsLowWindow() ? 36 : 40));
    DrawScene(g, view.X, view.Y);
    const bool is_over = scene_ == Scenes::Result;
    // In the last scene the arbiter points to the winner of the whole contest, not of the last
    // bout, and listens until RESULT_FROM. Three bouts without ties cannot end level, so two
    // outcomes are enough.
    const Result shown = !is_over                       ? result_
                         : GetShownStep() < RESULT_FROM ? Result::None
                         : wins_[LEFT] > wins_[RIGHT]   ? Result::Win
                                                        : Result::Lose;
    DrawInArena(g, R::Competition::PoemReferee(), origin + ARBITER_POS,
                shown == Result::Win    ? ARBITER_POINTS_LEFT
                : shown == Result::Lose ? ARBITER_POINTS_RIGHT
                                        : ARBITER_LISTENS);
    confetti_->SetPosition(view.X + 3, view.Y + 3, view.Width - 6, view.Height - 8);
    // The poets arrive with the Enter scene, and all the drawing below looks them up by index.
    if (poets_.empty()) return;

    for (const Side side : SIDES) {
        for (int32_t i = 0; i < TURNS; ++i) DrawPoet(g, side, i, origin);
        if (scene_ == Scenes::Fight) DrawPoem(g, side, view);
    }
    DrawBalloons(g, view, origin);
    DrawStanding(g, view);
    // The card is gone by step 60, when the player is asked for the order.
    if (scene_ == Scenes::Enter && frame_ >= 40 && frame_ < 60) DrawTeamsCard(g, view);
    if (scene_ == Scenes::Ready) DrawBoutCaption(g, view);
    if (is_over && GetShownStep() >= RESULT_FROM) DrawWins(g, view);
}

void PoemForm::DrawUI(Graphics& g, const Rect& view) {
    DrawButton(g, view, {"応援", 0, CanCheer()});
    DrawCharges(g, view, cheerPoint_, CHEER_POINT_MAX, cheerGauge_);
}

// --- The poets --------------------------------------------------------------------------------------------------

PoemForm::Look PoemForm::GetLook(Side side, int32_t index) const {
    const CObject& poet = GetPoet(side, index);
    // Changes picture every four steps: frames 0 to 3 give POET_WEEPS, 4 to 7 the one after it.
    const Look weeping{POET_WEEPS + frame_ / 4 % 2, FaceFlag::LineEye};
    // A poet is up for one beat and sits for the next, so a smaller beat means livelier joy: 10
    // steps after a bout, 5 after three wins.
    const auto rejoicing = [&](int32_t beat) { return Look{frame_ / beat % 2 == 0 ? POET_REJOICES : POET_SITS, JOY}; };
    // Walking comes before every other look, whatever the scene.
    if (poet.task_.IsMoving()) return {POET_WALKS + poet.task_.GetSteps() / 4 % 4};
    if (scene_ == Scenes::Fight) return GetWritingLook(side, index == poemTurn_);
    if (scene_ == Scenes::Settle && index == poemTurn_ && result_ != Result::None) {
        // True for the winning side: on a loss both comparisons are false for the rivals, hence
        // equal, and their reciter rejoices while the town's weeps.
        return (result_ == Result::Win) == (side == LEFT) ? rejoicing(10) : weeping;
    }
    if (scene_ != Scenes::Result || GetShownStep() < RESULT_FROM) return {};
    // One look for each possible number of wins, 0 to TURNS, which is why there is one more entry
    // than there are bouts.
    const std::array<Look, TURNS + 1> by_wins = {
        weeping, {POET_SITS, FaceFlag::LineEye}, {POET_SITS, FaceFlag::SmileEye}, rejoicing(5)};
    return by_wins[wins_[side]];
}

PoemForm::Look PoemForm::GetWritingLook(Side side, bool isReciter) const {
    const bool is_cheering = side == LEFT && cheerFrame_ > 0;
    if (isReciter) {
        // The mouth opens for three steps out of six, and stays shut in the wait between two
        // lines, when IsWriting is false.
        const bool speaks = frame_ >= WRITING_FROM && poems_[side].IsWriting() && frame_ / 3 % 2 == 0;
        return {POET_RECITES, (speaks ? FaceFlag::OpenMouth : 0) | (is_cheering ? FaceFlag::SmileEye : 0)};
    }
    if (!is_cheering) return {};
    // The waiting poets of the town jump up for the first nine steps of a cheer, then sit smiling
    // until its counter is back at 0.
    return cheerFrame_ < 10 ? Look{POET_REJOICES, JOY} : Look{POET_SITS, FaceFlag::SmileEye};
}

void PoemForm::DrawPoet(Graphics& g, Side side, int32_t index, const PointF& origin) const {
    const CObject& poet = GetPoet(side, index);
    const PointF at = origin + poet.pos_;
    const Look look = GetLook(side, index);
    const OpacityScope fading(g, poet.GetOpacity());
    // Drawn before the figure, so the aura lies behind the poet, and inside the fading, so both
    // appear together.
    if (cheerFrame_ > 0 && side == LEFT && index == poemTurn_) DrawInArena(g, R::Com::Aura(), at, cheerFrame_ / 2 % 2);
    const ScaleScope large(g, ARENA_SCALE);
    PoemObject::DrawChara(g, at.X, at.Y, R::Body::POEM, poet.GetFacingFrame(look.frame), *poet.chara_, look.face);
}

// One above the other over the team, since they sit close behind each other.
void PoemForm::DrawCheers(Graphics& g, Side side, const PointF& origin) const {
    constexpr float BALLOON_HEIGHT = 19;
    float top = 0, row = 0;
    // Finds the highest waiting poet, with the reciter counted as 0. In the second bout the first
    // poet waits at -20, so top is -20.
    for (int32_t i = 0; i < TURNS; ++i) top = std::min(top, i == poemTurn_ ? 0 : GetPoet(side, i).pos_.Y);
    for (int32_t i = 0; i < TURNS; ++i) {
        const CObject& poet = GetPoet(side, i);
        if (!poet.IsShouting()) continue;
        // Taking off the poet's own Y brings all balloons to the same base, and each further one
        // rises by BALLOON_HEIGHT. With top at -20, a poet at 20 who shouts second is moved by -20
        // - 20 - 19 = -59.
        poet.DrawFukidashi(g, origin + PointF(0, top - poet.pos_.Y - BALLOON_HEIGHT * row++));
    }
}

void PoemForm::DrawBalloons(Graphics& g, const Rect& view, const PointF& origin) const {
    constexpr float OPEN = std::numeric_limits<float>::quiet_NaN();
    framework::VfFukidashi::SetBorder(view.X, view.Right(), OPEN, OPEN);
    // The border is shared by all balloons, so it has to be opened again on each way out, the
    // early return below included.
    const library::ScopeExit anywhere([] { framework::VfFukidashi::SetBorder(OPEN, OPEN, OPEN, OPEN); });
    for (const Side side : SIDES) DrawCheers(g, side, origin);
    if (scene_ != Scenes::Settle || result_ == Result::None) return;
    const bool has_won = result_ == Result::Win;
    DrawShout(g, origin + ARBITER_POS, 45, has_won ? "左の勝ち!!" : "右の勝ち!!", Balloon::Black);
    DrawShout(g, origin + GetReciter(LEFT).pos_, 46, has_won ? "やったー!!" : "しくしく",
              has_won ? Balloon::Blue : Balloon::Red);
}

// --- The poems --------------------------------------------------------------------------------------------------

// Each line is a strip of paper that grows under the brush.
void PoemForm::DrawPoem(Graphics& g, Side side, const Rect& view) const {
    constexpr int32_t STRIP = 14;
    constexpr float BRUSH = static_cast<float>(WORD_HEIGHT) / 16;  // of the pictures of the lines
    const Poem& poem = poems_[side];
    const PointF window = library::Point(view.X, view.Y);
    // The poem begins to fade 20 steps after its end and takes 20 more, so the town's is gone just
    // as UpdateWriting leaves the scene.
    const int32_t opacity = FadeOut(poem.afterFrame_ - 20, 20);
    // Lines are written in order, so the first one without progress ends the loop.
    for (int32_t i = 0; i < Poem::LINES && poem.lines_[i].progress > 0; ++i) {
        const Poem::Line& line = poem.lines_[i];
        const PointF top = window + GetWordPosition(side, i, 0) - PointF(0, WORD_HEIGHT / 2);
        // One word is 100 of progress and 12 pixels: 250 gives 2.5 words or 30 pixels. The cap
        // keeps a line of three words at 36, however far its progress runs.
        const float length =
            WORD_HEIGHT * std::min<float>(static_cast<float>(line.progress) / Poem::WORD, line.words.size());
        // The paper carries the fading in its own colour, since the scope for the rest opens only
        // afterwards. Even at full opacity it lets a little of the hall through.
        g.FillRect(top.X - STRIP / 2, top.Y - 2, STRIP, length + 4, Rgb(255, 250, 240, opacity * 220 / 255));
        const OpacityScope fading(g, opacity);
        {
            // The clip is set in window pixels, so it must come before the scale. The block ends
            // both ahead of the marks, which may then reach beyond the strip.
            const ClipScope written(g, top.X - STRIP / 2, top.Y, STRIP, length);
            const ScaleScope written_small(g, BRUSH);
            R::Competition::Poem().Draw(g, top.X, top.Y, line.text, -1);
        }
        for (const Poem::Word& word : line.words) {
            // The quality is known before the word is written, so the age has to hold the mark
            // back, or it would give the word away.
            if (word.age < 0 || word.quality == Poem::Quality::Plain) continue;
            const PointF at = window + GetWordPosition(side, i, word.place);
            // The age brings the mark from twice its size down to that of the writing, like a
            // stamp coming down.
            const ScaleScope stamped(
                g, BRUSH * library::Graph::Easing(2.0f, 1.0f, 2.0f, static_cast<float>(word.age), 80.0f));
            R::Com::Compati().DrawAnchor(g, at.X, at.Y, word.quality == Poem::Quality::Good ? MARK_GOOD : MARK_BAD,
                                         MIDDLE);
        }
    }
}

// A star for each bout won, and during a bout its scores.
void PoemForm::DrawStanding(Graphics& g, const Rect& view) const {
    for (const Side side : SIDES) {
        // The stars grow inwards from both corners: the town's third is at view.X + 10 + 34, the
        // rivals' at the same distance from the right.
        const int32_t corner = side == LEFT ? view.X + 10 : view.Right() - 10;
        for (int32_t i = 0; i < wins_[side]; ++i)
            R::Com::EstimationStar().DrawAnchor(g, corner - GetSign(side) * 17 * i, view.Y + 8, 0, MIDDLE);
        if (scene_ != Scenes::Fight && scene_ != Scenes::Settle) continue;
        const PointF at = GetScorePosition(side);
        // Only UpdateWriting moves scoreFrame_ on, so after the fight a pulse would stand still.
        const int32_t pulse = scene_ == Scenes::Fight ? poems_[side].scoreFrame_ : 0;
        // A score below 0 is shown as 0, though the verdict compares the real ones.
        DrawScore(g, R::Num::Point(), std::max(poems_[side].score_, 0), view.X + at.X, view.Y + at.Y, ARENA_SCALE,
                  pulse);
    }
}

// --- Captions ---------------------------------------------------------------------------------------------------

void PoemForm::DrawTeamsCard(Graphics& g, const Rect& view) const {
    // The names stand in the middle of each half: at a width of 240 they are 60 and 180 from the
    // left edge.
    const int32_t half = view.Width / 2, left = view.X + half / 2, right = left + half;
    const Contestant& leader = contestants_.front();
    constexpr int32_t SIDE = 32, NAMES = 50;
    DrawCaption(g, "左方", left, view.Y + SIDE, 12, half);
    DrawCaption(g, "右方", right, view.Y + SIDE, 12, half);
    DrawCaption(g, library::TextLayout::PlainText(S::strName.Value()), left, view.Y + NAMES, 18, half - VERSUS_ROOM);
    DrawCaption(g, "対", view.X + half, view.Y + NAMES, 18, half);
    // A team without a name goes by that of its leader.
    DrawCaption(g, leader.teamName_.empty() ? Character::Get(leader.charaId_).name_ : leader.teamName_, right,
                view.Y + NAMES, 18, half - VERSUS_ROOM);
}

void PoemForm::DrawBoutCaption(Graphics& g, const Rect& view) const {
    const int32_t half = view.Width / 2, centre = view.X + half;
    // The smaller of the two fades wins, so the caption comes in from step 10 and goes out from
    // step 50, well before the scene ends at 80.
    const OpacityScope fading(g, std::min(FadeIn(frame_ - 10), FadeOut(frame_ - 50)));
    DrawCaption(g, library::At(TURN_NAME, poemTurn_), centre, view.Y + 32, 18, view.Width);
    for (const Side side : SIDES)
        DrawCaption(g, GetReciter(side).chara_->name_, centre + GetSign(side) * half / 2, view.Y + 55, 12, half - 4);
}

void PoemForm::DrawWins(Graphics& g, const Rect& view) const {
    const int32_t x = view.X + view.Width / 2, y = view.Y + view.Height / 2;
    {
        // The number flashes white when it appears and takes its own colours within five steps.
        const BlendScope flash(g, Graphics::BLEND_COLOR, Rgb(255, 255, 255, FadeOut(GetShownStep() - RESULT_FROM, 5)));
        library::GraphicsFont::Draw(g, std::to_string(wins_[LEFT]) + "syou", x, y - 50, view.Width, MIDDLE);
    }
    const ScaleScope large(g, ARENA_SCALE);
    // The stars are filled from the left by the count of wins, not by which bouts were won. The i
    // - 1 centres a row of exactly three.
    for (int32_t i = 0; i < TURNS; ++i)
        R::Ranking::Rankstar().DrawAnchor(g, x + 34 * (i - 1), view.Bottom() - 30,
                                          i < wins_[LEFT] ? STAR_FULL : STAR_EMPTY, MIDDLE);
}

}  // namespace game
