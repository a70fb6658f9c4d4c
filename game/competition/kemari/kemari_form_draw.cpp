// The kemari court as it is seen.
#include <algorithm>

#include "game/competition/arena_draw.h"
#include "game/competition/kemari/kemari_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/seb_sets.h"
#include "library/media/text_layout.h"
#include "library/types/geometry/dir.h"
#include "library/types/graph.h"

namespace game {

using library::Graphics;
using library::PointF;
using library::Rect;

namespace {

enum UmpireFrame : int32_t { UMPIRE_HOLDS_BALL = 1, UMPIRE_THROWS, UMPIRE_WATCHES, UMPIRE_COUNTS };

constexpr int32_t UMPIRE_CALL_STEPS = 20;
constexpr int32_t FIRST_SMALL_TROPHY = 5;  // frame of R::Com::Trophy, for the first place

}  // namespace

void KemariForm::DrawGame(Graphics& g, const Rect& view) {
    // Arena point 0, 0 on the screen. Arena Y grows towards the viewer, so the referee at -78
    // stands at the back.
    const PointF origin = library::Point(view.X + view.Width / 2, view.Bottom() - (IsLowWindow() ? 34 : 40));
    DrawScene(g, view.X, view.Y);
    DrawReferee(g, origin);
    if (ball_) {
        // The shadow leaves out the ball's height and so stays on the ground. It is drawn before
        // the kickers and lies under them.
        const OpacityScope by_height(g, FadeOut(library::ToInt(ball_->pos_.H), 160));
        DrawInArena(g, R::Competition::BallShadow(), origin + PointF(ball_->pos_.X, ball_->pos_.Y), 0);
    }

    std::vector<std::pair<float, const KemariObject*>> back_to_front;  // null is the ball
    if (ball_) back_to_front.emplace_back(ball_->pos_.Y, nullptr);
    for (const auto& kicker : kickers_) back_to_front.emplace_back(kicker->pos_.Y, kicker.get());
    // A smaller Y is farther back and drawn first: a ball at -30 comes after kickers at -60 and
    // before those at -20. The ball entered the list first, so at equal depth the stable sort
    // draws it behind the kicker.
    std::ranges::stable_sort(back_to_front, {}, [](const auto& thing) { return thing.first; });
    for (const auto& [depth, kicker] : back_to_front) {
        if (kicker) DrawKicker(g, *kicker, origin);
        else DrawInArena(g, R::Competition::Ball(), origin + ball_->pos_, ball_->frame_ / 2);
    }
    for (const CompetitionEffect& effect : effects_) effect.Draw(g, origin);
    DrawForeground(g, view);

    // Speech comes after the foreground, which would otherwise be painted over it.
    for (const auto& kicker : kickers_) kicker->DrawFukidashi(g, origin);
    if (IsIn(Scenes::Ready)) DrawChallengeCaption(g, view);
    if (IsIn(Scenes::Fight) || IsIn(Scenes::Settle)) {
        DrawRivalStrip(g, view);
        if (frame_ < UMPIRE_CALL_STEPS)
            DrawShout(g, origin + REFEREE_POS, 40, scene_ == Scenes::Fight ? "ｷｯｸｵﾌ!!" : "ｹﾞｰﾑｾｯﾄ!!");
    }
}

void KemariForm::DrawReferee(Graphics& g, const PointF& origin) const {
    const PointF at = origin + REFEREE_POS;
    // The later tests win: a kick counted in the first steps of Fight shows the counting pose, not
    // the throw. The comparison with Fight relies on the scenes being numbered in order of play.
    int32_t frame = UMPIRE_WATCHES;
    if (scene_ == Scenes::Ready && frame_ >= BALL_SHOWN_FROM) frame = UMPIRE_HOLDS_BALL;
    if (scene_ == Scenes::Fight && frame_ < 10) frame = UMPIRE_THROWS;
    if (scene_ > Scenes::Fight || scoreFrame_ > 0) frame = UMPIRE_COUNTS;
    DrawInArena(g, R::Competition::KemariReferee(), at, frame);
    // ball_ is still empty before the kick-off, so the held ball is painted on, as far to the left
    // of the referee as KickOff starts the real one.
    if (frame == UMPIRE_HOLDS_BALL) DrawInArena(g, R::Competition::Ball(), at + PointF(-8, -9), 0);
    if (score_ > 0 && scene_ == Scenes::Fight) DrawCount(g, origin);
}

void KemariForm::DrawCount(Graphics& g, const PointF& origin) const {
    const PointF at = origin + REFEREE_POS + PointF(25, -54);
    R::Competition::KemariCount().Draw(g, at.X, at.Y, 0, -1);
    DrawScore(g, R::Competition::NumKemari(), score_, at.X, at.Y, 1, scoreFrame_);
}

void KemariForm::DrawKicker(Graphics& g, const KemariObject& kicker, const PointF& origin) const {
    int32_t set = R::Body::STAND_U + kicker.dir_, face = GetKickerFace(kicker);
    int32_t frame = scene_ == Scenes::Settle ? 0 : BodySet::GetFrame(set, kicker.frame_, true);
    if (kicker.task_.IsMoving()) {
        // The hard-ball flag is raised only by a kick, when ball_ is set, so testing it first also
        // guards the access to ball_. The receiver's legs then go at double pace.
        const bool hurries = kemariChallenge_ && ball_->to_ == &kicker;
        set = R::Body::WALK_U + kicker.dir_;
        frame = BodySet::GetFrame(set, kicker.task_.GetSteps() * (hurries ? 2 : 1), true);
    } else if (kicker.HasJustKicked()) {  // a stride with the near leg ahead
        set = R::Body::WALK_U + kicker.dir_;
        frame = kicker.dir_ == library::Dir::UP || kicker.dir_ == library::Dir::LEFT ? 1 : 3;
        face |= FaceFlag::OpenMouth;
    }
    const PointF at = origin + kicker.pos_;
    const OpacityScope fading(g, kicker.GetOpacity());
    const ScaleScope large(g, ARENA_SCALE);
    AppDraw::DrawChara(g, at.X, at.Y, set, frame, kicker.chara_, {.face = face});
}

int32_t KemariForm::GetKickerFace(const KemariObject& kicker) const {
    // The sweat shows for 5 steps and is gone for the next 5.
    const int32_t dismay = FaceFlag::OpenMouth | (kicker.frame_ / 5 % 2 == 0 ? FaceFlag::Sweat : 0);
    // The order sets what wins: having failed or sent the hard ball comes before having to receive
    // it. Misses clears the flag, so after a miss the sender's dismay ends, and the one who missed
    // shows his once the ball is down.
    if (kicker.hasFailed_ || (kemariChallenge_ && ball_->from_ == &kicker)) return dismay | FaceFlag::LineEye;
    if (kemariChallenge_ && ball_->to_ == &kicker) return dismay | FaceFlag::OpenEye;
    return kicker.kickAfterFrame_ > 0 && kicker.kickAfterTiming_ == KickTimings::Great ? FaceFlag::SmileEye : 0;
}

// The next team to pass, with its place and its count.
void KemariForm::DrawRivalStrip(Graphics& g, const Rect& view) const {
    constexpr int32_t WIDTH = 118, HEIGHT = 15;
    const auto rivals = static_cast<int32_t>(targetScoreList_.size());
    const int32_t x = view.X + 2, top = view.Y + 2;
    const ClipScope slot(g, x, top, WIDTH, HEIGHT);
    const FontScope font(g, 9);
    for (int32_t index = targetScoreIndex_; index < std::min(targetScoreIndex_ + 2, rivals); ++index) {
        const Contestant& team = targetScoreList_[index];
        // Rows lie 17 apart in a slot 15 high, so at rest only the first can be seen. At scroll
        // step 10 they stand at -10 and 7. When the scroll ends, the index moves on and the second
        // row takes the top place without a jump.
        const int32_t y = top + STRIP_SCROLL_STEPS * (index - targetScoreIndex_) - targetScoreChange_;
        g.FillRect(x, y, WIDTH, HEIGHT, Rgb(6, 6, 6));
        g.FillRect(x + 1, y + 1, WIDTH - 2, HEIGHT - 2, Rgb(255, 249, 215));
        // The list runs from the lowest score up, so the frames run backwards: with 9 rivals index
        // 0 gets frame 13, ninth place, and index 8 gets frame 5, first place.
        R::Com::Trophy().DrawAnchor(g, x + 11, y + HEIGHT / 2.0f, FIRST_SMALL_TROPHY + rivals - 1 - index,
                                    Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
        g.DrawString(team.teamName_, x + 21, y + 3, Graphics::ANCHOR_DEFAULT, Ink::BODY);
        g.DrawString(LT("<0>回", team.power_), x + WIDTH - 3, y + 3, Graphics::ANCHOR_RIGHT, Ink::BODY);
    }
}

void KemariForm::DrawChallengeCaption(Graphics& g, const Rect& view) const {
    constexpr int32_t SIZE = 18, ROW = 17, MARGIN = 20, HEIGHT = 22;
    const std::string text = LT("<0>の挑戦", library::TextLayout::PlainText(S::strName.Value()));
    // The smaller of the two fades rules, so the caption comes in from step 0 and starts to go at
    // step 40.
    const int32_t opacity = std::min(FadeIn(frame_), FadeOut(frame_ - 40)), room = view.Width - 16;
    const float x = view.X + view.Width / 2, y = view.Y + ROW;
    {
        // The text is measured at the size that fits the room, so that the band is as wide as the
        // words plus a margin. This font is dropped again before the caption is drawn.
        const FontScope font(g, GetFittingSize(g, text, SIZE, room));
        const float width = g.StringWidth(text) + 2 * MARGIN;
        g.FillRect(x - width / 2, y - HEIGHT / 2, width, HEIGHT, Rgb(60, 100, 200, opacity / 2));
    }
    const OpacityScope fading(g, opacity);
    DrawCaption(g, text, x, y, SIZE, room);
}

void KemariForm::DrawUI(Graphics& g, const Rect& view) {
    // The side given here is the value that UpdateScene looks for among the touches, joined with
    // VALUE_SELECT. The buttons are enabled by the same test that DecideKick applies.
    DrawButton(g, view, {"ひだり", LEFT, CanPress(), /*is_timed=*/true});
    DrawButton(g, view, {"みぎ", RIGHT, CanPress(), /*is_timed=*/true});
}

}  // namespace game
