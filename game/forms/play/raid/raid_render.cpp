// What a raid adds to the map beside its fighters: marks on the ground, flags on the targets, the onmyoji with the bait,
// and the boss who waits.
#include <algorithm>

#include "framework/ui/vf_fukidashi.h"
#include "game/battle/battle_info.h"
#include "game/battle/combat/field.h"
#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/forms/play/drawing/map_overlay.h"
#include "game/forms/play/game_form.h"
#include "game/people/fighter.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/util.h"
#include "game/state/app_data.h"
#include "game/town/behaviours/velmobosatsu.h"
#include "library/app/application.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using framework::DepthLayer;
using library::Graph;
using library::Graphics;

namespace {

enum : int32_t { RANGE_OF_STEPS = 0, RANGE_OF_SHOTS = 3, RANGE_OF_ROUTE = 4 };  // frames of R::Game::Range

// Runs by the frames of the application, not by the ticks of the raid, so marks that share a
// picture move in step. Each frame is held for two: at 15 with a length of 6 it shows 7 mod 6 = 1.
void RenderAnimated(Graphics& g, library::Seb& seb, const library::PointF& at, float depth) {
    seb.Render(g, at, depth, library::Mod(library::IApplication::TotalFrames() / 2, seb.Length()));
}

// One step in front of the cell's normal layer, so the mark is not hidden by what lies on the same
// cell at that depth.
void RenderOnCell(Graphics& g, library::Seb& seb, int32_t frame, const MapChip& chip, int32_t height = 0) {
    seb.Render(g, library::Point(chip.X(), chip.Y(), height), chip.GetDepth(DepthLayer::Normal) + 1, frame);
}

// --- Actors -----------------------------------------------------------------------------------------------------

// The town hall needs none: it is what raiders are usually after.
void RenderTargetFlags(Graphics& g, const BattleInfo& raid) {
    if (raid.targetModel_->id_ == ChipModel::ID_TOWN_HALL) return;
    for (const auto& target : raid.targets_) {
        // A target that has fallen loses its flag while the others keep theirs.
        if (!IsStanding(*target)) continue;
        RenderAnimated(g, R::Game::Flag2(), target->GetCenter(), target->Mapchip()->GetDepth(DepthLayer::Normal) + 102);
    }
}

// She appears before the town hall, conjures the bait, and fades away when the raiders come for it.
void RenderOnmyoji(Graphics& g, const GameForm& form, const BattleInfo& raid, const Building& hall) {
    constexpr int32_t PRAYING = 1, POINTING = 3, FADE = 10, CRY_TIME = 20;
    const GameMap& map = *hall.Map();
    const library::Point bait = raid.GetOnmyojiPosition();
    // Ten steps behind the bait, measured against the direction in which the hall faces.
    const library::Point stand = bait - library::Dir::GetIsometricOffset(hall.GetRotation()) * 10;
    const auto render_her = [&](int32_t pose, int32_t opacity) {
        const OpacityScope fading(g, opacity);
        R::Game::Priest().Render(g, stand, map.GetDepthPosition(stand), pose);
    };

    const int32_t frame = form.raid_.onmyojiFrame_, since_bait = frame - RaidState::BAIT_FRAME;
    // Once the opening has moved on she is drawn only for her fading. OfferBait starts it by
    // setting the counter to 1; after 10 ticks her opacity has reached 0.
    if (form.raid_.mode_ != GameForm::BattleModes::StartOnmyoji) {
        const int32_t fade = form.raid_.onmyojiFadeFrame_;
        if (fade > 0) render_her(POINTING, Graph::Easing(255, 0, FADE, fade, 0));
    } else if (since_bait < 0) {
        // Swaps between poses 1 and 2 every 8 ticks: tick 7 gives 1, tick 8 gives 2, tick 16 gives
        // 1 again.
        render_her(PRAYING + frame / 8 % 2, Graph::Easing(0, 255, FADE, frame, 0));
    } else {
        render_her(POINTING, 255);
        if (since_bait < CRY_TIME) {
            framework::VfFukidashi::Show(g, {stand.X, stand.Y, 35}, "えい！", library::Balloon::Blue,
                                         framework::BalloonStyles::Normal);
        }
        library::Seb& smoke = R::Effect::Smoke2();
        // Played once at half speed. Past its last frame nothing is drawn, unlike the looping
        // marks.
        if (since_bait / 2 < smoke.Length()) smoke.Render(g, bait, map.GetDepthPosition(bait) + 1, since_bait / 2);
    }
    // Depends on the tick alone and not on the mode, so the bait stays on the ground after she has
    // gone. It appears two ticks late, under cover of the smoke.
    if (since_bait < 2) return;
    RenderAnimated(g, raid.feed_ == BattleInfo::Feeds::Gold ? R::Battle::Takara() : R::Battle::Feed(), bait,
                   map.GetDepthPosition(bait));
}

// It walks out of the dark, and stays a little brighter than its surroundings.
void RenderWaitingBoss(Graphics& g, const GameMap& map, const BattleInfo& raid) {
    constexpr int32_t WALK_TIME = 30, STEPS = 15, GLOW = 64;
    const MonsterData& boss = MonsterData::Get(raid.bossId_);
    const int32_t frame = raid.bossFrame_;
    const bool is_walking = frame < WALK_TIME;
    // Begins 15 steps behind its place and reaches it at tick 30. GreetAsBoss has already set that
    // place 7 steps back from the entry, so the walk starts 22 steps away from it.
    const library::PointF at = raid.bossPosition_ - library::Dir::GetIsometricOffset(raid.bossDir_) *
                                                        Graph::Easing(STEPS, 0, WALK_TIME, frame, 0);

    const MapChip* const ground = map.GetMapChip(at.X, at.Y);
    // At the start of its walk it may stand where the map has no cell; the ambient colour serves
    // there.
    const auto light =
        Graphics::GetColorElements(ground ? static_cast<uint32_t>(ground->GetLightingColor(0)) : map.GetAmbientColor());
    const int32_t glow = boss.brightness_ + GLOW;
    const BlendScope lit(g, Graphics::BLEND_LIGHT,
                         Graphics::GetColorOfRGB(light.R + glow, light.G + glow, light.B + glow));
    const OpacityScope fading(g, Graph::Easing(0, 255, 5, frame, 0));

    // The pictures for the directions follow each other from the one ending in U, so the direction
    // is added as an offset. A change in their order would turn the boss the wrong way.
    const int32_t seb = (is_walking ? R::Monster::WALK_U : R::Monster::STAND_U) + raid.bossDir_;
    // The quicker step is for monsters with FLAG_WALK; others keep the pace of standing while they
    // move.
    const int32_t ticks_per_frame = is_walking && boss.Check(MonsterData::FLAG_WALK) ? 4 : 10;
    g.SetDepth(map.GetDepthPosition(at));
    AppDraw::DrawMonster(g, at.X, at.Y, seb, library::Mod(frame / ticks_per_frame, R::Monster::GetSeb(seb).Length()),
                         &boss);
}

// --- Marks ------------------------------------------------------------------------------------------------------

void RenderSummonGrid(Graphics& g, const GameForm& form, const GameMap& map) {
    map.ForEachChip(map.Lot.Range(), [&](const MapChip& chip) {
        // The same test as in RenderSummonCursor, so the grid and the colour of the cursor agree.
        if (form.CheckSummon(CellOf(chip))) RenderOnCell(g, R::Game::SummonGrid(), 0, chip);
    });
}

void RenderPosts(Graphics& g) {
    // Several shikigami may share a post. It is listed once, or its mark would be drawn several
    // times over itself. Those without a post are passed over.
    std::vector<const MapChip*> posts;
    for (const Human* const shikigami : FightersOf(Human::TYPE_SHIKIGAMI)) {
        const MapChip* const post = shikigami->fighter_->summonChip_;
        if (post && std::ranges::count(posts, post) == 0) posts.push_back(post);
    }
    for (const MapChip* const post : posts) RenderOnCell(g, R::Game::BuildEnable(), 0, *post);
}

void RenderReach(Graphics& g, const GameMap& map, const library::Location& post, const MonsterData& shikigami) {
    const int32_t range = shikigami.GetAttackRange(0);
    // A range of 0 would mark just the post itself. One that can move gets its neighbouring cells
    // as well.
    const int32_t reach = range == 0 && shikigami.Check(MonsterData::FLAG_MOVE) ? 1 : range;
    // First a square around the post, 5 by 5 cells for a reach of 2, then trimmed by CellDistance.
    map.ForEachChip({post.Xi - reach, post.Yi - reach, 2 * reach + 1, 2 * reach + 1}, [&](const MapChip& chip) {
        if (CellDistance(CellOf(chip), post) > reach) return;
        // Chosen by the range and not by the reach: a range of 0 widened to 1 is still marked as
        // steps.
        RenderOnCell(g, R::Game::Range(), range > 0 ? RANGE_OF_SHOTS : RANGE_OF_STEPS, chip, chip.GetFloorHeight());
    });
}

// A mark fades in its last ticks. Where it crosses a building it lies on top.
void RenderRoute(Graphics& g, const GameMap& map, const library::Grid<int32_t>& marks, int32_t opacity) {
    constexpr int32_t FADE = 10;
    map.ForEachChip({0, 0, marks.Columns(), marks.Rows()}, [&](const MapChip& chip) {
        // The grid holds for each cell the ticks that its mark has left, row first. At 0 there is
        // none; from 10 downwards it grows fainter.
        const int32_t ticks_left = marks[chip.Yi()][chip.Xi()];
        if (ticks_left < 1) return;
        const OpacityScope fading(g, Graph::Easing(0, opacity, FADE, ticks_left, 0));
        const float depth = chip.GetDepth(chip.Check(ChipModel::FLAG_SUMMON) ? DepthLayer::Back : DepthLayer::Top);
        R::Game::Range().RenderAnchor(g, chip.GetCenter(), depth, RANGE_OF_ROUTE,
                                      Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
    });
}

void RenderProposedPost(Graphics& g, const MapChip& post) {
    constexpr int32_t BOB_TIME = 15, BOB_HEIGHT = 15;
    const int32_t bob = Util::Easing2(0, -BOB_HEIGHT, BOB_TIME, library::IApplication::TotalFrames() % BOB_TIME, 80);
    // The circle lies behind what stands on the cell, the arrow in front of it, so a building
    // hides neither the place nor the pointer.
    RenderAnimated(g, R::Battle::MagicCircle(), post.GetCenter(), post.GetDepth(DepthLayer::Back) + 1);
    R::Battle::Arrow().Render(g, post.GetCenter() + library::Point(0, 3 + bob), post.GetDepth(DepthLayer::Top), 0);
}

}  // namespace

void GameForm::RenderSummonCursor(Graphics& g) const {
    // Drawn in the visible half of the blinking only, which makes square and figure blink
    // together.
    if (state_ != STATE_SUMMON || !IsBlinkOn()) return;
    const MapChip* const chip = GetCursorChip();
    if (!chip || IsBuildEffectCell(CellOf(*chip))) return;
    const bool fits = CheckSummon(CellOf(*chip));
    {
        const DepthOffsetScope above_ground(g, 1);
        DrawMapChipRange(*this, g, {chip->Xi(), chip->Yi(), 1, 1}, 0,
                         fits ? R::Game::BlueRange() : R::Game::RedRange());
    }
    // Here no shikigami has been chosen, and PICK_UP must not reach MonsterData::Get below. The
    // square alone is the cursor.
    if (summoning_.selectSummonId_ == Summoning::PICK_UP) return;

    // The figure is tinted red where it cannot be placed, matching the red square.
    const BlendScope refusal(g, fits ? Graphics::BLEND_NONE : Graphics::BLEND_COLOR, Rgb(255, 0, 0, 128));
    const OpacityScope ghost(g, 200);
    const DepthOffsetScope in_front(g, 50);
    const library::PointF feet = chip->GetCenter();
    // Depth is taken from the point on the ground, while the figure is drawn higher by the height
    // of the floor. Using the raised point would sort it behind things that it stands in front of.
    g.SetDepth(chip->Map()->GetDepthPosition(feet));
    AppDraw::DrawMonster(g, feet.X, feet.Y - static_cast<float>(chip->GetFloorHeight()), R::Monster::STAND_D, 0,
                         &MonsterData::Get(summoning_.selectSummonId_));
}

void GameForm::RenderRaidActors(Graphics& g) const {
    const BattleInfo* const raid = apdat_->battleInfo_.get();
    if (!raid) return;
    if (state_ == STATE_BATTLE || state_ == STATE_SUMMON) RenderTargetFlags(g, *raid);
    const Building* const hall = apdat_->GetTownHall();
    // Both she and the bait are placed by the town hall, so without a standing one neither is
    // drawn.
    if (state_ == STATE_BATTLE && raid->feed_ != BattleInfo::Feeds::None && hall && !hall->IsBroken()) {
        RenderOnmyoji(g, *this, *raid, *hall);
    }
    // Not tied to a state of the form: the boss stays in sight until showBoss_ is cleared.
    if (raid->showBoss_) RenderWaitingBoss(g, apdat_->Map(), *raid);
}

void GameForm::RenderRaidMarks(Graphics& g) const {
    if (!apdat_->IsBattleScene()) return;
    const GameMap& map = apdat_->Map();
    // False for PICK_UP, which stands for no monster. The reach and the proposed post both depend
    // on it.
    const bool holds_shikigami = state_ == STATE_SUMMON && summoning_.selectSummonId_ != Summoning::PICK_UP;
    if (state_ == STATE_SUMMON) RenderSummonGrid(g, *this, map);
    if (state_ == STATE_BATTLE) RenderPosts(g);
    if (holds_shikigami) RenderReach(g, map, GetCursorLocation(), MonsterData::Get(summoning_.selectSummonId_));
    // At half strength while summoning, so that the grid and the reach stand out against the
    // route.
    RenderRoute(g, map, raid_.raidRoute_, state_ == STATE_BATTLE ? 255 : 128);
    if (holds_shikigami && lesson_.battleTutorial_ == RaidLesson::TUTORIAL_SUMMON &&
        !lesson_.battleTutorialSummon_.IsEmpty()) {
        // The proposed cell has to lie on the map, as its chip is dereferenced.
        RenderProposedPost(g, library::Deref(map.GetMapChipFromLocation(lesson_.battleTutorialSummon_)));
    }
    for (const Building* const statue : map.BuildingsOf(ChipModel::ID_VELMO_BOSATSU)) {
        // Drawn in both states. A standing statue must have its extension.
        if (IsStanding(*statue)) library::Deref(statue->GetExtension<Velmobosatsu>()).Draw(g);
    }
}

}  // namespace game
