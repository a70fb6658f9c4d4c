// A walker in the picture of the town, in the light of its cell, with what it carries and what has befallen it.
#include <optional>

#include "game/data/character.h"
#include "game/data/monster_data.h"
#include "game/data/vehicle_data.h"
#include "game/people/drawing/body_pose.h"
#include "game/people/duties.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/resources/body_picture_scope.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "game/state/play_screen.h"
#include "game/town/map/game_map.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using library::Color;
using library::Deref;
using library::Dir;
using library::Div;
using library::Graph;
using library::Graphics;
using library::IApplication;
using library::Mod;
using library::Point;
using library::PointF;
using library::Seb;
using library::Task;
using library::ToInt;

namespace {

constexpr int32_t NO_TINT = -1;
// An effect's frame goes up by one a drawing and its picture changes every second time: frames 0
// to 13 show pictures 0 to 6 behind the body and 10 to 16 over it.
constexpr int32_t SUMMON_FRAMES = 14, SUMMON_FRONT = 10;  // the effect's frames over the body follow those behind it
constexpr int32_t POETS_ROBE = 334, POETESS_ROBE = 336;   // pictures of R::Body

// OnDynamicRender and DrawChara must both ask this: for a portrait lastRenderSeb_ is an id of
// R::Resident, for others one of the body or monster sets.
bool IsPortrait(const Human& human) {
    const Character* const chara = human.type_ == Human::TYPE_RESIDENTS ? human.GetCharacter() : nullptr;
    return chara && chara->talk_ != -1 && chara->GetBodyImage(0) == -1;
}

bool IsHiddenByBuilding(const Human& human) {
    const Building* const building = human.GetBuilding();
    return building && !building->IsBroken() && building->CheckBlindArea(human.Position.X, human.Position.Y);
}

// Fighters glow a little, so that a raid by night can be followed.
int32_t GetTint(const Human& human) {
    const MapChip* const chip = human.GetMapchip();
    const Color light = chip ? Color(chip->GetLightingColor(0)) : Color(human.map_->GetAmbientColor());
    if (!human.IsFighter()) return light;
    if (human.type_ == Human::TYPE_SHIKIGAMI && human.fighter_->summonEffect_) return NO_TINT;
    const int32_t glow = Deref(human.GetMonster()).brightness_ + 64;
    return Color(light.R() + glow, light.G() + glow, light.B() + glow);
}

std::optional<int32_t> GetOpacity(const Human& human) {
    // An arrival comes before fade_, and its ramp starts only at frame 10.
    if (const std::optional<int32_t> frame = play_screen::GetArrivalFrame(human))
        return Graph::Easing(0, 255, FADE_TICKS, *frame - 10, 0);
    // Above 0 it vanishes, below 0 it appears, and the further from 0 the further along it is; at
    // 0 the opacity is left alone.
    if (human.fade_ > 0) return Graph::Easing(255, 0, FADE_TICKS, human.fade_, 0);
    if (human.fade_ < 0) return Graph::Easing(0, 255, GetFadeInTicks(human), -human.fade_, 0);
    return std::nullopt;
}

int32_t GetLoopFrame(const Seb& seb) { return Mod(IApplication::TotalFrames() / 2, seb.Length()); }

// Made for a single drawing. The pose is worked out once and DrawSummoning may change this copy,
// while depth_ stays at what the first pose gave, so the hop does not alter the drawing order.
class WalkerPainter {
public:
    WalkerPainter(Graphics& g, Human& human)
        : g_(g),
          human_(human),
          task_(human.task_->First().get()),
          pose_(BodyPose::Of(human)),
          depth_(human.map_->GetDepthPosition(pose_.at)) {}

    void Draw() {
        {
            // Both end with this block, so that the ailments and attacks below are drawn in their
            // full colours, even at night or on somebody who fades.
            std::optional<BlendScope> tinted;
            std::optional<OpacityScope> fading;
            if (const int32_t tint = GetTint(human_); tint != NO_TINT) tinted.emplace(g_, Graphics::BLEND_LIGHT, tint);
            if (const std::optional<int32_t> opacity = GetOpacity(human_)) fading.emplace(g_, *opacity);
            g_.SetDepth(depth_);
            if (human_.fighter_ && human_.fighter_->summonEffect_) DrawSummoning(*human_.fighter_->summonEffect_);
            else DrawBody(), DrawAllyMark();
        }
        if (!human_.fighter_) return;
        DrawAilments();
        if (human_.fighter_->attackEffect_ && task_ && task_->Id == HumanTask::ID_ATTACK)
            DrawAttack(*human_.fighter_->attackEffect_);
    }

private:
    // It rises out of the smoke, or hops, falls over and goes up in it.
    void DrawSummoning(const Fighter::SummonEffect& effect) {
        const bool appears = effect.kind == Fighter::SummonEffect::APPEAR;
        // Without at.H, so the smoke stays on the floor while the body hops.
        const float row = pose_.at.Y - pose_.floor;
        (appears ? R::Battle::SummonEffect() : R::Battle::SummonPick()).Draw(g_, pose_.at.X, row, effect.frame / 2, -1);
        // Taken back, it is drawn 2 higher at frames 2 and 3, lies at 4 and 5, and is gone from 6.
        // One that appears is 2 higher throughout and shows from frame 8.
        if (appears || effect.frame / 2 == 1) pose_.at.H = 2;
        if (!appears && effect.frame / 2 == 2) {
            pose_.seb = MonsterSet::GetSeb(R::Monster::DEAD_U, human_.dir_);
            pose_.frame = 0;
        }
        if (appears ? effect.frame >= 8 : effect.frame < 6) DrawBody();
        R::Battle::SummonEffect().Draw(g_, pose_.at.X, row, effect.frame / 2 + SUMMON_FRONT, -1);
    }

    void DrawBody() {
        // Noted before anything can return, so that DrawChara has the current picture even for
        // somebody behind a building.
        human_.lastRenderSeb_ = pose_.seb;
        human_.lastRenderFrame_ = pose_.frame;
        // When DrawMountScene returns true the scene stands in for the figure, so the bale and
        // what the task renders are left out too.
        if (IsHiddenByBuilding(human_) || (task_ && DrawMountScene(g_, human_, pose_, *task_))) return;
        DrawFigure();
        if (task_ && task_->Paint && task_->Paint->Render) {
            task_->Paint->Render(g_, pose_.at.X, pose_.at.Y, pose_.floor + pose_.at.H, pose_.seb, pose_.frame);
        }
        if (human_.type_ == Human::TYPE_TOWN_SHIKIGAMI && human_.carry_) DrawRiceBale();
        if (human_.type_ == Human::TYPE_VEHICLE) DrawAttendants();
    }

    void DrawFigure() const {
        // Has to live until DrawChara below: the robe takes the place of the poem picture only
        // while this scope is open.
        std::optional<BodyPictureScope> robe;
        if (human_.GetCharacter() && BodySet::CheckGroup(pose_.seb, R::Body::POEM)) {
            const bool is_woman = human_.GetGender() == Character::GENDER_FEMALE;
            robe.emplace(R::Body::Image::POEM00, R::Body::GetImage(is_woman ? POETESS_ROBE : POETS_ROBE));
        }
        const VehicleData* const mount = VehicleData::FromId(human_.rideOnVehicle_);
        if (mount && mount->Check(VehicleData::FLAG_FLY)) {
            // Before the figure, so that the mount is drawn over it. It gets at.Y and the height
            // apart, not the raised Row(), because a shadow lies on the ground.
            DrawFlyersShadow(g_, *mount, pose_.at.X, pose_.at.Y, ToInt(pose_.floor));
        }
        AppDraw::DrawChara(g_, pose_.at.X, pose_.Row(), pose_.seb, pose_.frame, &human_,
                           {.costume = human_.costume_, .face = pose_.face});
    }

    void DrawRiceBale() const {
        // It bobs by one with the steps: 16 above the feet on even frames and 15 on odd ones, 14
        // and 13 for a rabbit.
        const int32_t lifted = (Deref(human_.GetMonster()).Check(MonsterData::FLAG_RABBIT) ? 14 : 16) - pose_.frame % 2;
        R::Game::Tawara().Draw(g_, pose_.at.X, pose_.Row() - static_cast<float>(lifted), human_.dir_ % 2, -1);
    }

    // The cowherd leads the ox and two servants follow. While the cart waits for its guest he faces it.
    void DrawAttendants() const {
        struct Attendant {
            int32_t ahead, aside, turn, charaId;
        };
        constexpr std::array<Attendant, 3> ATTENDANTS = {{{12, 5, Dir::LEFT, Character::ID_COWHERD},
                                                          {-12, 4, Dir::RIGHT, Character::ID_SERVANT},
                                                          {-12, 4, Dir::LEFT, Character::ID_SERVANT}}};
        const int32_t dir = human_.dir_;
        for (const Attendant& one : ATTENDANTS) {
            // Counted from the cart along its direction: below 0 is behind. The step aside goes
            // along dir plus turn, wrapped, so the group keeps its form when the cart turns.
            const PointF offset = Dir::GetIsometricOffset(dir) * one.ahead +
                                  Dir::GetIsometricOffset((dir + one.turn) % Dir::END) * one.aside;
            const bool looks_back = one.charaId == Character::ID_COWHERD && human_.passengers_.empty();
            g_.SetDepth(human_.map_->GetDepthPosition(pose_.at + offset + PointF(0, 0, pose_.floor)));
            AppDraw::DrawChara(g_, pose_.at.X + offset.X, pose_.Row() + offset.Y,
                               R::Body::WALK_U + (dir + (looks_back ? 2 : 0)) % Dir::END, pose_.frame,
                               &Character::Get(one.charaId), {.face = pose_.face});
        }
    }

    void DrawAllyMark() const {
        if (human_.type_ == Human::TYPE_SHIKIGAMI) R::Game::Mark().Render(g_, pose_.at.X, pose_.at.Y, depth_ - 1, 0);
    }

    void DrawAilments() const {
        // For a height_ of 30 this is 15 above the feet. Paralysis goes 5 higher, while burning
        // and curse share the row.
        const float row = pose_.Row() - static_cast<float>(5 + Deref(human_.GetMonster()).height_ / 3);
        const auto draw = [&](Seb& seb, float y) { seb.Draw(g_, pose_.at.X, y, GetLoopFrame(seb), -1); };
        g_.SetDepth(depth_ + 1);
        if (human_.paralysis_ > 0) draw(R::Effect::BstParalysis(), row - 5);
        if (human_.fighter_->burning_ > 0) draw(R::Effect::BstBurn(), row);
        if (human_.fighter_->curseValue_ > 0) draw(R::Effect::BstCurse(), row);
    }

    void DrawAttack(const Fighter::AttackEffect& effect) const {
        const PointF at = Point(effect.x, effect.y, effect.h);
        Seb& seb = R::Effect::GetSeb(effect.seb);
        // speed is how many ages a picture lasts: age 9 at speed 3 is picture 3, and the set
        // starts again after its last.
        seb.Render(g_, at, human_.map_->GetDepthPosition(at) - 10, Mod(Div(effect.age, effect.speed), seb.Length()));
    }

    Graphics& g_;
    Human& human_;
    const Task* const task_;
    // Has to be declared before depth_: members are initialised in this order and depth_ reads
    // pose_.at.
    BodyPose pose_;
    const float depth_;
};

// Shikigami are also summoned and taken back while the raid stands still, so this counts drawn frames.
void AdvanceSummoning(Human& shikigami) {
    // A copy, with the frame already counted on in the fighter: it outlives the reset below.
    const Fighter::SummonEffect effect{shikigami.fighter_->summonEffect_->kind,
                                       ++shikigami.fighter_->summonEffect_->frame};
    const bool appears = effect.kind == Fighter::SummonEffect::APPEAR;
    if (appears && effect.frame == 4) AppData::GetInstance().PlaySe(R::Sound::SE_ATTACK01_MF);
    if (effect.frame < SUMMON_FRAMES) return;
    shikigami.fighter_->summonEffect_.reset();
    // Only one that is taken back goes; one that appeared is drawn as an ordinary fighter from the
    // next drawing on.
    if (!appears) shikigami.Dispose();
}

}  // namespace

void Human::OnDynamicRender(Graphics& g) {
    DrawInfo(g);
    if (!Visible()) return;
    if (IsPortrait(*this)) {
        // DrawChara reads these two, so they are set first. The picture changes every 12 frames: 0
        // to 11 show 0, 12 to 23 show 1.
        lastRenderSeb_ = R::Resident::TALK;
        lastRenderFrame_ = frame_ / 12 % 2;
        g.SetDepth(GetDepth());
        if (!IsHiddenByBuilding(*this)) DrawChara(g, Position.X, Position.Y - static_cast<float>(GetFloorHeight()));
        return;
    }
    WalkerPainter(g, *this).Draw();
    // The counts go on after the drawing, so each value is shown before it moves, and
    // AdvanceSummoning comes last as it may dispose of the walker. Neither count moves here for an
    // invisible walker or a portrait.
    if (IsGrieving()) ++destructHomeCount_;
    if (fighter_ && fighter_->summonEffect_) AdvanceSummoning(*this);
}

// Repeats the picture last drawn, at whatever place the caller gives: OnDynamicRender sets the
// ids, and with -1 nothing is drawn.
void Human::DrawChara(Graphics& g, float x, float y) {
    if (lastRenderSeb_ == -1) return;
    if (IsPortrait(*this))
        AppDraw::DrawResident(g, ToInt(x), ToInt(y), lastRenderSeb_, lastRenderFrame_, *GetCharacter());
    else AppDraw::DrawChara(g, x, y, lastRenderSeb_, lastRenderFrame_, this);
}

}  // namespace game
