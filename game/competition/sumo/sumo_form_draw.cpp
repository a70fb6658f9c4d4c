// The sumo ring as it is seen.
#include <algorithm>
#include <array>

#include "game/competition/arena_draw.h"
#include "game/competition/sumo/sumo_form.h"
#include "game/data/character.h"
#include "game/resources/body_picture_scope.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "library/app/canvas.h"

namespace game {

using library::Graphics;
using library::PointF;
using library::Rect;

namespace {

// The values are frame numbers of the wrestler's pictures, so the order must not change; 15 is
// left out.
enum WrestlerFrame : int32_t {
    PROUD,
    AT_EASE,
    SQUAT,
    STAMP,
    LEG_HIGH,
    GUARD,
    CLAP,
    SALT_BACK,
    SALT_THROWN,
    CROUCH,
    THRUST,
    THRUST_AGAIN,
    REELING,
    FALLEN,
    VICTOR,
    CHARGE = 16
};
// FAN_UP and FAN_LEVEL must stay neighbours, as DrawReferee steps from one to the other by adding
// 1.
enum GyojiFrame : int32_t { FAN_UP, FAN_LEVEL, FAN_TO_LEFT, FAN_TO_RIGHT };
// Cheering takes two frames, 1 and 2. The right side uses the same moods shifted by 5, so its
// grief is frame 8.
enum CrowdFrame : int32_t { CROWD_WATCHES, CROWD_CHEERS, CROWD_GRIEVES = 3, CROWD_ON_THE_RIGHT = 5 };

// Before a bout: until which step each pose is held.
constexpr std::pair<int32_t, WrestlerFrame> CEREMONY[] = {{30, AT_EASE}, {40, SQUAT},     {50, LEG_HIGH},
                                                          {52, GUARD},   {54, STAMP},     {74, SQUAT},
                                                          {94, CLAP},    {96, SALT_BACK}, {98, SALT_THROWN}};

// Indexed from the end: with fewer rivals than BOUTS the first names are passed over, and the last
// bout is still the final.
constexpr std::array SUMOU_RANK = {"初戦", "準決勝", "決勝"};
constexpr int32_t WRESTLER_AURA = 2;  // the first of two frames of R::Com::Aura

}  // namespace

// Drawn from back to front: scene, crowd, foreground, referee, wrestlers, then captions. Positions
// of wrestlers are relative to origin, the middle of the ring.
void SumoForm::DrawGame(Graphics& g, const Rect& view) {
    const PointF origin = library::Point(view.X + view.Width / 2, view.Bottom() - 33);
    DrawScene(g, view.X, view.Y);
    DrawAudience(g, view);
    DrawForeground(g, view);
    if (scene_ == Scenes::Result) {
        for (const auto& wrestler : lineUp_) DrawWrestler(g, *wrestler, origin);
        return;
    }

    DrawReferee(g, origin);
    // Who pushes is drawn over the other.
    const bool is_own_in_front = my_->state_ == States::Attack;
    if (!is_own_in_front) DrawWrestler(g, *my_, origin);
    // There is no rival until the first Enter scene has called one.
    if (enemy_) DrawWrestler(g, *enemy_, origin);
    if (is_own_in_front) DrawWrestler(g, *my_, origin);
    const library::Point feet(origin + my_->pos_);
    // A fifth of the stamina on a gauge of 20, so 100 fills it.
    AppDraw::DrawStaminaGauge(g, feet.X, feet.Y + 5, library::ToInt(my_->stamina_ / 5), 20, Graphics::ANCHOR_CENTER);

    if (IsIn(Scenes::Enter)) DrawBoutCard(g, view);
    if (scene_ == Scenes::Fight) DrawShouts(g, origin);
    if (scene_ == Scenes::Settle) {
        R::Game::Result().DrawAnchor(g, origin.X, view.Y + 28, result_ == Result::Win ? 1 : 0,
                                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    }
}

void SumoForm::DrawUI(Graphics& g, const Rect& view) {
    DrawButton(g, view, {"オーラ！", BUTTON_ATTACK, CanAct(Actions::Atack)});
    DrawButton(g, view, {"防御", BUTTON_GUARD, CanAct(Actions::Guard)});
}

// Each side has its own supporters.
void SumoForm::DrawAudience(Graphics& g, const Rect& view) const {
    for (const bool is_left : {true, false}) {
        // Around the result both sides cheer.
        int32_t mood = scene_ == Scenes::Result ? CROWD_CHEERS : CROWD_WATCHES;
        // The winner's side swaps its two cheering frames every two steps, while the other
        // grieves.
        if (scene_ == Scenes::Settle)
            mood = IsWinner(is_left ? *my_ : *enemy_) ? CROWD_CHEERS + frame_ / 2 % 2 : CROWD_GRIEVES;
        // Two seats a side, at the same distances from either edge of the view.
        for (const int32_t from_edge : {13, 49}) {
            const library::Point seat(is_left ? view.X + from_edge : view.Right() - from_edge, view.Bottom() - 98);
            DrawInArena(g, R::Competition::SumoAudience(), seat, mood + (is_left ? 0 : CROWD_ON_THE_RIGHT));
        }
    }
}

void SumoForm::DrawReferee(Graphics& g, const PointF& origin) const {
    int32_t frame = scene_ == Scenes::Ready ? FAN_LEVEL : FAN_UP;
    // The fan moves between up and level every five steps, and stays level once someone has
    // fallen.
    if (scene_ == Scenes::Fight) frame = result_ == Result::None ? FAN_UP + frame_ / 5 % 2 : FAN_LEVEL;
    // It points to the winner: the player has the left side, the rival the right.
    if (scene_ == Scenes::Settle) frame = result_ == Result::Win ? FAN_TO_LEFT : FAN_TO_RIGHT;
    const bool is_turned = scene_ == Scenes::Fight && refereeDir_ == library::Dir::RIGHT;
    const ScaleScope large(g, ARENA_SCALE);
    library::Seb& referee = R::Competition::SumoReferee();
    referee.Draw(g, origin.X, origin.Y - 35, library::Seb::GetFlipFrame(frame, is_turned), -1);
}

// Picks the pose from the scene; only a fight in the clinch depends on what each wrestler is
// doing. isTurned means turned away from his usual direction.
SumoForm::Look SumoForm::GetLook(const SumoObject& wrestler) const {
    if (state_ == STATE_OPEN) return {PROUD};
    switch (scene_) {
    case Scenes::Enter: {
        // The first entry whose end lies ahead is the current pose: step 45 gives LEG_HIGH, held
        // until 50. The ends must therefore ascend; from step 98 on he is at ease.
        const auto pose = std::ranges::find_if(CEREMONY, [&](const auto& held) { return frame_ < held.first; });
        return {pose == std::end(CEREMONY) ? AT_EASE : pose->second};
    }
    case Scenes::Ready: return {CROUCH};
    // Until the two touch, both are charging.
    case Scenes::Fight: return hit_ ? GetFightingLook(wrestler) : Look{CHARGE};
    case Scenes::Settle:
        if (!IsWinner(wrestler)) return {.frame = AT_EASE, .face = FaceFlag::LineEye, .isTurned = true};
        // The winner turns round every 20 steps.
        return {VICTOR, FaceFlag::SmileEye | FaceFlag::OpenMouth, frame_ / 20 % 2 == 1};
    default: return {AT_EASE, FaceFlag::SmileEye};
    }
}

// The order of the tests matters: a fall hides everything else, and a push hides the guard of the
// one who makes it.
SumoForm::Look SumoForm::GetFightingLook(const SumoObject& wrestler) const {
    if (wrestler.state_ == States::Down)
        return {wrestler.frame_ > 4 ? FALLEN : REELING, FaceFlag::OpenEye | FaceFlag::OpenMouth};
    if (wrestler.state_ == States::Attack) {
        // The second thrust starts at frame 2, the one in which Shove moves the opponent.
        return {wrestler.frame_ < 2 ? THRUST : THRUST_AGAIN,
                wrestler.action_ == Actions::Atack ? FaceFlag::OpenMouth : 0};
    }
    if (wrestler.action_ == Actions::Guard) return {GUARD};
    return {CROUCH, wrestler.state_ == States::Defense ? FaceFlag::OpenEye | FaceFlag::Sweat : 0};
}

void SumoForm::DrawWrestler(Graphics& g, const SumoObject& wrestler, const PointF& origin) const {
    // A wrestler just pushed is drawn one pixel further out until Approach clears the flag.
    const PointF at = origin + wrestler.pos_ + PointF(wrestler.isShaken_ ? wrestler.GetOutward() : 0, 0);
    const Look look = GetLook(wrestler);
    // Four pictures in a row: player, rival, female player, female rival.
    const int32_t body = R::Body::Image::SUMO00 + (wrestler.my_ ? 0 : 1) +
                         (wrestler.chara_->gender_ == Character::GENDER_FEMALE ? 2 : 0);
    const int32_t frame =
        library::Seb::GetFlipFrame(look.frame, (wrestler.dir_ == library::Dir::LEFT) != look.isTurned);

    // This scope and the two below must be named locals, as they have to last until DrawChara.
    // This one comes first, so the aura fades along with the wrestler.
    const OpacityScope fading(g, wrestler.GetOpacity());
    if (wrestler.action_ == Actions::Atack)
        DrawInArena(g, R::Com::Aura(), at, WRESTLER_AURA + wrestler.actionFrame_ / 2 % 2);
    const BodyPictureScope belt(R::Body::Image::SUMO00, R::Body::GetImage(body));
    const ScaleScope large(g, ARENA_SCALE);
    AppDraw::DrawChara(g, at.X, at.Y, R::Body::SUMOU, frame, wrestler.chara_, {.face = look.face});
}

void SumoForm::DrawShouts(Graphics& g, const PointF& origin) const {
    constexpr int32_t HEIGHT = 40, PINCH_STEPS = 30;
    // shouting_ still names the wrestler after his action has run out, so the action is tested
    // too. A chosen action takes precedence over the edge.
    if (shouting_ && shouting_->action_ != Actions::Idle) {
        DrawShout(g, origin + shouting_->pos_, HEIGHT,
                  shouting_->action_ == Actions::Guard ? "ｶﾞｰﾄﾞ!!" : "ｺﾞｯﾂｧﾝﾃﾞｽ!!");
    } else if (inPinch_ && pinchFrame_ < PINCH_STEPS) {
        // It is the player who speaks in both cases, of his own danger or of the rival's.
        DrawShout(g, origin + my_->pos_, HEIGHT, inPinch_->my_ ? "やばい！" : "押しきる！");
    }
}

void SumoForm::DrawBoutCard(Graphics& g, const Rect& view) const {
    // Shows that the ceremony can be skipped.
    if (frame_ >= SKIPPABLE_FROM) {
        constexpr int32_t TO_THE_RIGHT = 1;
        for (const int32_t from_edge : {18, 30})
            R::Com::LargeArrow().Draw(g, view.Right() - from_edge, view.Bottom() - 13, TO_THE_RIGHT, -1);
    }
    if (frame_ < 30 || frame_ > 80) return;
    // The names are centred on the quarters of the view: at 60 and 180 if it is 240 wide.
    const int32_t half = view.Width / 2, left = view.X + half / 2, right = left + half;
    constexpr int32_t RANK = 10, NAMES = 31;  // above the heads of the crowd
    // With three rivals the index equals the wins so far; with two it starts at 1.
    DrawCaption(g, library::At(SUMOU_RANK, gameRank_ + BOUTS - std::ssize(contestants_)), view.X + half, view.Y + RANK,
                12, half);
    DrawCaption(g, my_->chara_->name_, left, view.Y + NAMES, 18, half - VERSUS_ROOM);
    DrawCaption(g, "対", view.X + half, view.Y + NAMES, 18, half);
    DrawCaption(g, enemy_->chara_->name_, right, view.Y + NAMES, 18, half - VERSUS_ROOM);
}

}  // namespace game
