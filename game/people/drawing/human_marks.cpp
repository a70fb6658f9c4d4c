// What shows over a walker's head: its gauge, the shows of a mass purchase and of a new mount, and the finger.
#include <cstdlib>

#include "framework/ui/view/vf_game_pad.h"
#include "framework/world/world_component.h"
#include "game/data/character.h"
#include "game/data/vehicle_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/map/game_map.h"
#include "library/app/canvas.h"
#include "library/media/balloon.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using framework::MapObject;
using framework::VfGamePad;
using library::Balloon;
using library::Canvas;
using library::Deref;
using library::Graph;
using library::Graphics;
using library::Mod;
using library::Point;
using library::PointF;
using library::Seb;
using library::Task;
using library::ToInt;

namespace {

constexpr float GAUGE_ABOVE_HEAD = 11;
constexpr int32_t GAUGE_HEIGHT = 14, AMOUNT_HEIGHT = 18;  // by which they lift a balloon

// The row of the top of the head on the screen. H is height above the ground, so it comes off Y
// just as the head's own height does.
float GetHeadRow(const Human& human) {
    return human.Position.Y - human.Position.H - static_cast<float>(human.GetHeadHeight());
}

bool IsFollowed(const Human& human) { return human.World && human.World->Camera.FollowTarget() == &human; }

// While satisfaction is being counted up, the gauge shows for any type of human. Otherwise it
// takes a traveller who is invited, followed by the camera or in focus. GetFukidashiPosition asks
// here too, so that balloons clear the gauge.
bool ShowsGauge(const Human& human) {
    if (human.addSatisfactionFrame_ > 0) return true;
    if (human.type_ != Human::TYPE_TRAVELLER) return false;
    return human.IsInvited() || IsFollowed(human) || play_screen::GetFocus() == &human;
}

float GetWidth(const Seb& seb) { return static_cast<float>(seb.GetBRect().Width); }

// Plays a set a single time. A frame below 0 or past the end draws nothing, so a caller can delay
// the start by handing in frame - 3, for example.
void DrawOnce(Graphics& g, Seb& seb, float x, float y, int32_t frame) {
    if (frame >= 0 && frame < seb.Length()) seb.Draw(g, x, y, frame, -1);
}

// --- Gauges -------------------------------------------------------------------------------------------------

void DrawPendingGain(Graphics& g, int32_t gain, float x, float y) {
    if (gain != 0)
        GUtil::DrawNumImage(g, gain > 0 ? R::Com::Num18() : R::Com::Num19(), {.header = "b", .value = std::abs(gain)},
                            x, y);
}

void DrawInvitationGauge(Graphics& g, const Human& guest) {
    enum : int32_t { FRAME = 1, FILL, FULL };
    // An invited guest whose quest is not the current challenge has no gauge at all: DrawInfo does
    // not fall back on the other one.
    if (S::ChallengeQuest != guest.inviteQuestId_) return;
    if (guest.state_ == Human::STATE_HIDE || guest.state_ == Human::STATE_RIDE) return;
    Seb& bar = R::Com::PassBar();
    const int32_t value = guest.inviteSatisfaction_, max = guest.GetInviteSatisfactionMax();
    // The bar sits 12 to the right of the middle, which leaves room for the face, whose right edge
    // is anchored at x.
    const float x = guest.Position.X - GetWidth(bar) / 2 + 12, y = GetHeadRow(guest) - GAUGE_ABOVE_HEAD;
    R::Com::Face().DrawAnchor(g, x, y - 1,
                              value >= max ? Resource::BARBG_SATISFACTION_LHAPPY : guest.addSatisfactionFace_,
                              Graphics::ANCHOR_RIGHT);
    bar.DrawHorizontalLayer(g, x, y, 24, FRAME, 0);
    // Both value and max are counted from 1, so that the least gain can be seen: value 1 gives a
    // length of 1, and value == max gives 20.
    if (value > 0)
        bar.DrawRepeat(g, x + 2, y + 2, Graph::Easing(1, 20, max - 1, value - 1, 0), -1, value >= max ? FULL : FILL);
    DrawPendingGain(g, guest.addSatisfactionValue_, x + 25, y);
}

void DrawRepeaterGauge(Graphics& g, const Human& traveller) {
    enum : int32_t { FRAME, FILL };
    const Character& chara = Deref(traveller.GetCharacter());
    // While a gain is counting up, the gauge follows the running figures of the count; at other
    // times it reads those of the character, which has to exist in either case.
    const bool is_counting = traveller.addSatisfactionFrame_ > 0;
    const int32_t value = is_counting ? traveller.addSatisfactionNow_ : chara.satisfaction_;
    const int32_t max = is_counting ? traveller.addSatisfactionMax_ : chara.GetSatisfactionMax();
    const float x = traveller.Position.X - 20, y = GetHeadRow(traveller) - GAUGE_ABOVE_HEAD;
    Seb &gauge = R::Com::EstimationGague(), &star = R::Com::EstimationStar();
    gauge.DrawHorizontalLayer(g, x, y, 40, FRAME, 0);
    gauge.DrawRepeat(g, x + 3, y + 2, Graph::Easing(0, 34, max, value, 0), -1, FILL);
    star.Draw(g, x - GetWidth(star) + 2, y - 2);
    DrawPendingGain(g, traveller.addSatisfactionValue_, x + 41, y + 1);
}

void DrawRepeaterUp(Graphics& g, const Human& traveller) {
    // The fade starts at frame 15, and at frame 20 the opacity is 0 and nothing is drawn. The rise
    // by 8 pixels is over by frame 5.
    const int32_t frame = traveller.repeaterUpFrame_, opacity = Graph::Easing(255, 0, 5, frame - 15, 0);
    if (opacity < 1) return;
    const OpacityScope fading(g, opacity);
    const float risen = Graph::Easing(0.f, 8.f, 5.f, static_cast<float>(frame), 80.f);
    R::Com::Levelup().Draw(g, traveller.Position.X, GetHeadRow(traveller) - 15 - risen);
}

// --- Shows --------------------------------------------------------------------------------------------------

// The sum counts up and then blinks three times.
void DrawMassCharge(Graphics& g, float centerX, float y, int32_t charge, int32_t frame) {
    constexpr int32_t BLINKS_FROM = 20, BLINKS_UNTIL = 44, COMMA = 10;
    // Hides every second group of four frames: 24 to 27, 32 to 35 and 40 to 43. From 44 on the sum
    // stays.
    if (frame >= BLINKS_FROM && frame < BLINKS_UNTIL && (frame - BLINKS_FROM) / 4 % 2 == 1) return;
    Seb& coin = R::Com::MoneyAnim();
    // Measured with the full charge and not with the running count, so that coin and digits keep
    // their place while the number grows.
    const float digits = GUtil::GetNumWidth(g, R::Num::Money(),
                                            {.value = charge, .footer = GUtil::GetCurrencyMark(), .commaFrame = COMMA});
    const float x = centerX - (digits + GetWidth(coin) + 2) / 2 - 2;
    coin.Draw(g, x, y, Mod(frame / 2, coin.Length()), -1);
    // The count ends at frame / 2 == 10, so the full sum stands at frame 20, just when the
    // blinking begins.
    GUtil::DrawNumGold(g, Graph::Easing(0, charge, 10, frame / 2, 30), x + GetWidth(coin) + 2, y + 1,
                       Graphics::ANCHOR_LEFT, &R::Num::MoneyYellow());
}

void DrawMassPurchase(Graphics& g, const PointF& feet, const Human::MassPurchase& purchase) {
    constexpr int32_t MASS_PURCHASE = 0, SUM_APPEARS = 19;
    // OnDraw lets purchase.frame through from 1 on, so the first frame drawn is 0 here.
    const int32_t frame = purchase.frame - 1;
    const float y = feet.Y - 45;
    R::Com::Text().DrawAnchor(g, feet.X, frame / 4 == 1 ? y + 1 : y, MASS_PURCHASE, Graphics::ANCHOR_CENTER);
    if (purchase.frame >= SUM_APPEARS) DrawMassCharge(g, feet.X, y + 15, purchase.charge, purchase.frame - SUM_APPEARS);
    DrawOnce(g, R::Effect::Spark(), feet.X, y + 4, frame / 2);
}

void DrawMountBanner(Graphics& g, const PointF& feet, const Task& task) {
    constexpr int32_t LENGTH = 50, STOPS_BLINKING = 30;
    const VehicleData& mount = VehicleData::Get(HumanTask::GetVehicleId(task));
    const bool is_eagle = mount.id_ == VehicleData::ID_EAGLE;  // it takes longer, and lifts its rider
    // The banner waits for the mount. MountScene brings it at tick 30, but the eagle takes 8 more
    // ticks to swoop in and 6 to climb, which ends at 44.
    const int32_t frame = task.Frame - (is_eagle ? 45 : 30);
    if (frame < 0 || frame >= LENGTH) return;

    // Set before the width is taken, which has to be measured in the size that the name is drawn
    // in.
    const FontScope font(g, 10);
    const int32_t width = ToInt(g.StringWidth(mount.name_)) + 55;
    const float rest = feet.Y - feet.H - (is_eagle ? 85 : 50);
    // The easing goes from -5 to 0 and is subtracted, so the banner starts 5 pixels below its rest
    // and rises to it in 3 frames.
    const float x = feet.X - static_cast<float>(width / 2),
                y = rest - static_cast<float>(Graph::Easing(-5, 0, 3, frame, 80));
    R::Com::Fukidashi2().DrawHorizontalLayer(g, x, y, width, 0, 0);
    R::Com::Icon().Draw(g, x + 3, y + 1, mount.icon_, -1);
    g.SetColor(Balloon::Colors::Blue);
    g.DrawStringShadow(mount.name_, x + 20, y + 3, Rgb(172, 172, 172));
    // Hidden in frames 5 to 9, 15 to 19 and 25 to 29, then steady until the banner goes.
    if (frame >= STOPS_BLINKING || frame / 5 % 2 == 0) {
        R::Com::Get().DrawAnchor(g, x + static_cast<float>(width) - 3, y + 2, Graphics::ANCHOR_RIGHT);
    }
    DrawOnce(g, R::Effect::ItemUseSuccess(), feet.X, rest + 5, frame - 3);
}

// Somebody whom the camera has just caught, or who is under a cursor that the player can see.
bool IsPointedAt(const Human& human) {
    if (!play_screen::IsWatchingTown()) return false;
    // Being caught counts only as long as the camera still follows this human.
    if (play_screen::GetCaughtHuman() == &human && IsFollowed(human)) return true;
    if (play_screen::GetFocus() != &human || !play_screen::IsTop() || Deref(human.World).Camera.FollowTarget())
        return false;
    return VfGamePad::GetInstance().IsKeyMode() ||
           Canvas::GetInstance().GetCurrentInputDevice() == Canvas::InputDevices::Mouse;
}

}  // namespace

int32_t Human::GetHeadHeight() const {
    // The floor's height is part of the sum, so gauge, balloon and finger rise with whoever stands
    // on something. Without floor info a default one is used.
    return (type_ == TYPE_MONSTER ? 20 : 26) + GetFloorInfo().value_or(FloorInfo()).height;
}

PointF Human::GetFukidashiPosition() const {
    // For a traveller on a floor of height 0, with both a gauge and an amount showing, this is 26
    // - 2 + 14 + 18 = 56.
    const int32_t above = GetHeadHeight() - 2 + (ShowsGauge(*this) ? GAUGE_HEIGHT : 0) +
                          (HotelTime::Time() < amountUntil_ ? AMOUNT_HEIGHT : 0);
    return MapObject::GetFukidashiPosition() + PointF(Point(0, 0, above));
}

void Human::DrawInfo(Graphics& g) {
    constexpr float IN_FRONT = 100;
    const bool has_gauge = IsInvited() || ShowsGauge(*this);
    if ((!has_gauge && repeaterUpFrame_ < 1) || AppData::GetInstance().IsBattleScene()) return;
    // Skips a walker out of the camera's sight. The box tested reaches 30 to either side, 60 above
    // the feet and 10 below them.
    if (!Deref(World).Camera.CheckHitRect(Position.X - 30, Position.Y - Position.H - 60, 60, 70)) return;

    g.SetDepth(GetDepth() + IN_FRONT);
    if (IsInvited()) DrawInvitationGauge(g, *this);
    else if (has_gauge) DrawRepeaterGauge(g, *this);
    // One step further to the front than the gauge, so that the rising mark lies over it.
    g.SetDepth(GetDepth() + IN_FRONT + 1);
    if (repeaterUpFrame_ > 0) DrawRepeaterUp(g, *this);
}

void Human::OnDraw(Graphics& g) {
    if (massBuyCharge_ && massBuyCharge_->frame > 0) DrawMassPurchase(g, Position, *massBuyCharge_);
    if (task_->FirstId() == HumanTask::ID_GET_VEHICLE) DrawMountBanner(g, Position, *task_->First());
    if (IsPointedAt(*this)) R::Com::FingerD().Draw(g, Position.X, GetHeadRow(*this) - 10, 0, -1);
}

}  // namespace game
