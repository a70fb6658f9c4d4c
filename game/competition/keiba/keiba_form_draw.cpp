// The horse race as it is seen: the camera rides along with the player's horse.
#include <algorithm>
#include <array>
#include <optional>

#include "game/competition/arena_draw.h"
#include "game/competition/keiba/keiba_form.h"
#include "game/data/character.h"
#include "game/forms/parts/game_view.h"
#include "game/resources/body_picture_scope.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "library/app/canvas.h"
#include "library/types/graph.h"

namespace game {

using library::Graphics;
using library::PointF;
using library::Rect;

namespace {

enum CourseLayer : int32_t { COURSE_START, COURSE_MIDDLE, COURSE_GOAL };
enum JudgeFrame : int32_t { JUDGE_WAITS, JUDGE_FLAG_LEVEL, JUDGE_FLAG_DOWN, JUDGE_FLAG_UP };
// The values are the first frames of sequences. GetRiderLook adds 0 or 1 for waiting and walking,
// and runPattern_, 0 to 2, for the rest.
enum RiderFrame : int32_t {
    RIDER_WAITS = 0,
    RIDER_READY = 2,
    RIDER_WALKS = 10,
    RIDER_GALLOPS = 20,
    RIDER_WHIPS = 30,
    RIDER_WINS = 40
};
enum GaugeFrame : int32_t { GAUGE_COURSE, GAUGE_OWN, GAUGE_RIVAL };
// ARROW_PRESSED is no frame of its own but is added to the arrow's first one: 2 for up, 7 for
// down.
enum ArrowFrame : int32_t { ARROW_UP = 0, ARROW_DOWN = 5, ARROW_PRESSED = 2 };  // each blinks with the next one

constexpr int32_t JUDGES_Y = -70, CALL_STEPS = 30;
constexpr int32_t BEFORE_THE_HORSE = 52;  // where a mark hides no rider, though they ride side by side

struct RiderLook {
    int32_t frame;
    int32_t face = 0;
};

RiderLook GetRacingLook(const KeibaObject& horse) {
    const int32_t gallop = horse.runAnimSpeed_;
    // A lower number is a faster gallop, so this holds for FLAT_OUT and BRISK.
    const bool is_fast = gallop <= KeibaObject::BRISK;
    // The sweat comes and goes every 2 steps when flat out and every 3 when brisk.
    const int32_t effort = (is_fast && horse.frame_ / (gallop + 1) % 2 == 0 ? FaceFlag::Sweat : 0) |
                           (gallop == KeibaObject::FLAT_OUT ? FaceFlag::OpenMouth : 0);
    // The rank stays -1 until the horse has finished, so the whip is seen only during the run.
    // Afterwards the face tells how it went.
    switch (horse.rank_) {
    case -1: return {is_fast ? RIDER_WHIPS : RIDER_GALLOPS, effort};
    case 1: return {RIDER_WINS, FaceFlag::SmileEye | FaceFlag::OpenMouth};
    case 2: return {RIDER_GALLOPS, effort};
    case 3: return {RIDER_GALLOPS, FaceFlag::LineEye};
    default:
        return {RIDER_GALLOPS,
                FaceFlag::LineEye | FaceFlag::OpenMouth | (horse.frame_ / 5 % 2 == 0 ? FaceFlag::Sweat : 0)};
    }
}

RiderLook GetRiderLook(const KeibaObject& horse, const KeibaForm& race) {
    if (race.scene_ == KeibaForm::Scenes::Ready) return {RIDER_READY};
    if (!race.HasStarted())
        return {horse.task_.IsMoving() ? RIDER_WALKS + horse.task_.GetSteps() / 5 % 2
                                       : RIDER_WAITS + race.frame_ / 10 % 2};
    RiderLook look = GetRacingLook(horse);
    // The look holds the first frame of a sequence, and the gallop picks the one within it: a
    // whipping rider with runPattern_ 2 shows frame 32.
    look.frame += horse.runPattern_;
    // The startled face is added to the flags already chosen and does not replace them.
    if (horse.blockedFrame_ > 0 && race.scene_ == KeibaForm::Scenes::Fight)
        look.face |= FaceFlag::OpenEye | FaceFlag::OpenMouth | FaceFlag::Sweat;
    return look;
}

}  // namespace

PointF KeibaForm::GetObjectOffset(const Rect& view) const {
    // Turns a place on the course into one in the window: what lies at cameraX_ appears in the
    // middle. With a view 240 wide from 0 and the camera at 500, the offset is -380, so a horse at
    // 500 is drawn at 120.
    return {view.X + view.Width / 2 - cameraX_, static_cast<float>(view.Bottom() - (IsLowWindow() ? 31 : 33))};
}

void KeibaForm::DrawGame(Graphics& g, const Rect& view) {
    const PointF origin = GetObjectOffset(view);
    DrawCourse(g, view);
    // The finishing line is drawn before the field, so that the horses pass in front of it.
    g.FillRect(origin.X + GOAL_POS, origin.Y + JUDGES_Y + 3, 5, 90, Rgb(255, 255, 255, 128));
    DrawJudges(g, origin);
    DrawField(g, origin);
    for (const auto& horse : horses_) DrawHorseMarks(g, *horse, origin);
    if (IsIn(Scenes::Enter)) DrawEntryList(g, view);
    DrawCourseGauge(g, view);
}

// Its pieces are as wide as the window. The first one is what the camera shows before it moves.
void KeibaForm::DrawCourse(Graphics& g, const Rect& view) const {
    // Pieces are counted from the left edge of the window, but objects from its middle, hence the
    // half width added to the goal. With a width of 240 the goal lies in piece 3790 / 240 = 15.
    const int32_t first = library::ToInt(cameraX_) / view.Width, goal = (GOAL_POS + view.Width / 2) / view.Width;
    // Two pieces always cover the window. With a width of 240 and the camera at 500, piece 2
    // begins at -20 and piece 3 at 220.
    for (const int32_t piece : {first, first + 1}) {
        DrawScene(g, view.X + piece * view.Width - cameraX_, view.Y,
                  piece == 0      ? COURSE_START
                  : piece == goal ? COURSE_GOAL
                                  : COURSE_MIDDLE);
    }
}

void KeibaForm::DrawJudges(Graphics& g, const PointF& origin) const {
    constexpr std::array WAVING = {JUDGE_FLAG_LEVEL, JUDGE_FLAG_DOWN, JUDGE_FLAG_LEVEL, JUDGE_FLAG_UP};
    library::Seb& judge = R::Competition::KeibaReferee();
    const bool has_winner = std::ranges::any_of(horses_, &KeibaObject::IsGoal);
    DrawInArena(g, judge, origin + PointF(GOAL_POS, JUDGES_Y),
                has_winner ? WAVING[frame_ / 2 % WAVING.size()] : JUDGE_WAITS);

    const PointF starter = origin + PointF(3, JUDGES_Y);
    DrawInArena(g, judge, starter,
                IsIn(Scenes::Ready)   ? JUDGE_FLAG_UP
                : IsIn(Scenes::Fight) ? JUDGE_FLAG_DOWN
                                      : JUDGE_WAITS);
    // The calls are shown only for the first 30 steps of their scene, while the starter keeps his
    // flag up or down throughout.
    if (frame_ >= CALL_STEPS) return;
    if (IsIn(Scenes::Ready)) DrawShout(g, starter, 45, "よーい");
    if (IsIn(Scenes::Fight)) DrawShout(g, starter, 45, "どん！");
}

// From the far rail to the near one, with the dust between the horses.
void KeibaForm::DrawField(Graphics& g, const PointF& origin) const {
    // Either horse or effect is set and the other is null; DrawField tells them apart by that.
    struct Thing {
        int32_t depth;
        const KeibaObject* horse;
        const CompetitionEffect* effect;
    };
    std::vector<Thing> things;
    for (const auto& horse : horses_) things.push_back({library::ToInt(horse->pos_.Y), horse.get(), nullptr});
    for (const CompetitionEffect& effect : effects_) {
        // Effects farther than 160 pixels from the camera are left out before sorting.
        const bool is_in_sight = std::abs(effect.pos_.X - cameraX_) < 160;
        if (is_in_sight) things.push_back({library::ToInt(effect.GetDepth()), nullptr, &effect});
    }
    // A smaller Y is farther away and is drawn first. The horses went in first and the sort is
    // stable, so at equal depth an effect covers the horse.
    std::ranges::stable_sort(things, {}, &Thing::depth);
    for (const Thing& thing : things) {
        if (thing.horse) DrawHorse(g, *thing.horse, origin);
        else thing.effect->Draw(g, origin);
    }
}

void KeibaForm::DrawHorse(Graphics& g, const KeibaObject& horse, const PointF& origin) const {
    using Pictures = R::Body::Image;
    const PointF at = origin + horse.GetDrawPosition();
    const RiderLook look = GetRiderLook(horse, *this);
    const OpacityScope fading(g, horse.GetOpacity());
    {
        // The shared rider pictures are exchanged for those of this horse's costume, 0 to 3 being
        // added to the first picture's number. The block ends before the slipstream, so that
        // neither the exchange nor the scale reaches it.
        const BodyPictureScope mount(Pictures::HORSE00, R::Body::GetImage(Pictures::HORSE00 + horse.costume_));
        const BodyPictureScope coat(Pictures::JOCKEY00, R::Body::GetImage(Pictures::JOCKEY00 + horse.costume_));
        const BodyPictureScope cap(Pictures::CAP01,
                                   horse.chara_->gender_ == Character::GENDER_MALE ? R::Cap::Image::Cap00() : nullptr);
        const ScaleScope large(g, ARENA_SCALE);
        AppDraw::DrawChara(g, at.X, at.Y, R::Body::KEIBA, look.frame, horse.chara_, {.face = look.face});
    }
    if (scene_ != Scenes::Fight || horse.slipstream_ == 0) return;
    // The stronger the slipstream, the more clearly it is seen; 100 is its full strength.
    const OpacityScope by_strength(g, FadeIn(horse.slipstream_, 100));
    R::Effect::EffectSlipstream().Draw(g, at.X, at.Y - 15, horse.slipstreamFrame_, -1);
}

void KeibaForm::DrawHorseMarks(Graphics& g, const KeibaObject& horse, const PointF& origin) const {
    constexpr int32_t CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
    // The marks have a pass of their own after the field, so no horse or dust covers them.
    const PointF at = origin + horse.GetDrawPosition(), before = at + PointF(BEFORE_THE_HORSE, 0);
    if (horse.my_ && !horse.IsGoal()) {
        const ScaleScope tiny(g, 0.25f);
        // The points stay centred on the horse whatever their number: three stand at -7, 0 and 7,
        // two at -3.5 and 3.5.
        for (int32_t i = 0; i < dashPoint_; ++i)
            R::Competition::DashPoint().Draw(g, at.X + 3.5f * (2 * i + 1 - dashPoint_), at.Y + 6, 0, -1);
    }
    if (horse.my_ && scene_ == Scenes::Ready) DrawShout(g, before, 8, "あなた");
    if (horse.rankShowFrame_ > 0) {
        R::Com::RankingBg().DrawAnchor(g, before.X, before.Y - 15, horse.my_ ? 1 : 0, CENTRED);
        // The digits start at frame 0 for first place. The rank is set by then, since
        // UpdateKeibaRank starts the display along with it.
        R::Com::RankingNum().DrawAnchor(g, before.X, before.Y - 15, horse.rank_ - 1, CENTRED);
    }
    horse.DrawFukidashi(g, origin + PointF(BEFORE_THE_HORSE + 26, 35));  // beside the arrows
}

void KeibaForm::DrawEntryList(Graphics& g, const Rect& view) const {
    // The smaller value wins: the list fades in from step 20 and out from step 90, before the
    // scene ends at 130.
    const int32_t opacity = std::min(FadeIn(frame_ - 20), FadeOut(frame_ - 90));
    const FontScope font(g, 12);
    const float x = view.X + view.Width / 2 - 30;
    for (const auto& horse : horses_) {
        // LINE_STEP is also the distance between lanes, so each entry stands level with its horse.
        // In a window of normal height the lane runs at Bottom - 91 + 25 * line, within the 16
        // pixels of the box.
        const float y = view.Bottom() - 101 + LINE_STEP * horse->line_;
        // The box fades by its own colour, at half the strength of the text, and therefore comes
        // before the opacity scope.
        g.FillRect(x, y, 140, 16, Rgb(0, 0, 0, opacity / 2));
        const OpacityScope fading(g, opacity);
        g.SetColor(horse->my_ ? Rgb(0, 255, 255) : Graphics::WHITE);
        g.DrawString(LT("<0>番", horse->line_ + 1), x + 5, y + 2);
        g.DrawString(LF("", g, horse->chara_->name_, 100), horse->chara_->name_, x + 35, y + 2);
    }
}

void KeibaForm::DrawCourseGauge(Graphics& g, const Rect& view) const {
    library::Seb& gauge = R::Competition::KeibaGauge();
    const auto mark = [&](const KeibaObject& horse) {
        // The start of the course maps to 0 and the goal to 148, so a mark ends at 156 from the
        // view's left edge.
        const float x = view.X + 8 + library::Graph::Easing(0.0f, 148.0f, float{GOAL_POS}, horse.pos_.X, 0.0f);
        gauge.DrawAnchor(g, x, view.Y + 13, horse.my_ ? GAUGE_OWN : GAUGE_RIVAL,
                         Graphics::ANCHOR_CENTER | Graphics::ANCHOR_BOTTOM);
    };
    gauge.Draw(g, view.X + 4, view.Y + 4, GAUGE_COURSE, -1);
    for (const auto& horse : horses_) mark(*horse);
    if (my_) mark(*my_);  // above the others
}

// --- Controls ---------------------------------------------------------------------------------------------------

void KeibaForm::DrawUI(Graphics& g, const Rect& view) {
    if (my_->IsGoal()) return;
    // These are the conditions under which Steer accepts a turn, so no arrow shows while the horse
    // is between lanes.
    if (scene_ == Scenes::Fight && !my_->IsChangingLine()) {
        DrawLaneArrow(g, view, KeibaObject::UP);
        DrawLaneArrow(g, view, KeibaObject::DOWN);
    }
    DrawButton(g, view, {"ダッシュ！", 0, CanDash()});
    DrawCharges(g, view, dashPoint_, DASH_POINT_MAX, dashGauge_);
}

// All of the window above the rider steers up, all below him down.
void KeibaForm::DrawLaneArrow(Graphics& g, const Rect& view, int32_t move) {
    const bool is_up = move == KeibaObject::UP;
    // The arrows follow the horse across the window, and so does the border between the touch
    // areas below.
    const library::Point horse(GetObjectOffset(view) + my_->pos_);
    const PointF at = horse + library::Point(BEFORE_THE_HORSE, is_up ? -26 : -4);
    const int32_t frame = is_up ? ARROW_UP : ARROW_DOWN, value = GameView::VALUE_DUMMY | (is_up ? 0 : 1);
    // At the outermost lane the arrow is grey, and the early return leaves it without a touch
    // area.
    if (!my_->HasLine(move)) {
        const BlendScope grey(g, Graphics::BLEND_GRAYSCALE, Graphics::WHITE);
        return DrawInArena(g, R::Competition::KeibaArrow(), at, frame);
    }
    const bool is_held = view_->CheckTouch(GameView::ID_DLGSEL, value);
    {
        const ScaleScope swollen(g, is_held ? 1.1f : 1);
        DrawInArena(g, R::Competition::KeibaArrow(), at, frame + (is_held ? ARROW_PRESSED : frame_ / 10 % 2));
    }

    // With the rider at Y 150 in a view from 0 to 240, the border is at 118: up takes 0 to 118,
    // down 118 to 240.
    const int32_t divide = horse.Y - 32, top = is_up ? view.Y : divide, bottom = is_up ? divide : view.Bottom();
    const int32_t key = is_up ? library::Canvas::KEY_UP : library::Canvas::KEY_DOWN;
    // The area carries the same key that Steer asks for, so touch and keyboard take one path.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 0, top, view_->GetGameWidth(), bottom - top, value,
                       library::TouchOption::Create()->Margin(0, 0, 0, 0)->Keys(key));
}

}  // namespace game
