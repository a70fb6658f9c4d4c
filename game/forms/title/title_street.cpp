/*
 * Simulates and draws the street behind the title, with people by day and monsters by night. The
 * constructor gathers in passers_ whoever the player has met, then lets the street fill up before
 * it is first seen. Update moves pos_, the place of the cart, and UpdateCharas adds, moves and
 * removes walkers around it. Render changes none of this: it keeps the cart in the middle and
 * shifts backgrounds and walkers by pos_. Walkers point into passers_, so that list must stay as
 * it is once they exist.
 */
#include "game/forms/title/title_street.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/resources/r.h"
#include "game/save/take_data.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/seb_sets.h"

namespace game {

using framework::VfUtil;
using library::Graphics;

namespace {

bool WasMet(const std::vector<bool>& met, int32_t id) {
    // An id beyond the end counts as not met, and so does a negative one, which the cast turns
    // into a huge number.
    return static_cast<std::size_t>(id) < met.size() && met[static_cast<std::size_t>(id)];
}

// His first one, and all that he has mastered in any play.
std::vector<const JobData*> GetKnownJobs(const Character& resident, const TakeData& met) {
    const auto mastered = met.residentsJobs_.find(resident.id_);
    std::vector<const JobData*> jobs;
    for (const JobData* const job : JobData::data()) {
        // The first job needs no record, so a resident missing from residentsJobs_ still gets it.
        if (job->id_ == resident.firstJob_ ||
            (mastered != met.residentsJobs_.end() && std::ranges::count(mastered->second, job->id_) > 0)) {
            jobs.push_back(job);
        }
    }
    return jobs;
}

int32_t GetHalfViewWidth() { return GameView::GetInstance().GetGameWidth() / 2; }

}  // namespace

TitleStreet::TitleStreet(const TakeData& met, TitleModes mode) : mode_(mode) {
    constexpr int32_t HEAD_START = 200;  // updates
    IsNight() ? AddMonsters(met) : AddPeople(met);
    // Runs after passers_ is filled, as walkers are picked from it. It calls UpdateCharas and not
    // Update, so people spread over the street while the cart stays put.
    for (int32_t i = 0; i < HEAD_START; ++i) UpdateCharas();
}

void TitleStreet::AddPeople(const TakeData& met) {
    for (const Character* const chara : Character::data()) {
        const bool is_known = WasMet(met.charas_, chara->id_);
        if (chara->Check(Character::FLAG_RESIDENTS)) {
            // Residents with FLAG_INIT_FIND appear even before they are met; a traveller has to be
            // met first.
            if (is_known || chara->Check(Character::FLAG_INIT_FIND)) {
                passers_.push_back({.chara = chara, .jobs = GetKnownJobs(*chara, met)});
            }
        } else if (is_known && chara->Check(Character::FLAG_TRAVELLER)) {
            passers_.push_back({.chara = chara});
        }
    }
}

void TitleStreet::AddMonsters(const TakeData& met) {
    for (const MonsterData* const monster : MonsterData::data()) {
        if (!WasMet(met.monsters_, monster->id_)) continue;
        if (monster->type_ == MonsterData::Types::Shikigami) {
            // These do not walk by on their own: DrawEscort places them around the cart.
            shikigami_.push_back(monster);
        } else {
            passers_.push_back({.monster = monster});
        }
    }
}

// --- Walking ------------------------------------------------------------------------------------------------

void TitleStreet::Update() {
    frame_ = std::max(frame_ + 1, 0);
    pos_ += IsNight() ? -0.5f : 0.5f;
    UpdateCharas();
}

void TitleStreet::UpdateCharas() {
    constexpr int32_t APPEAR_WAIT = 20, OUT_OF_SIGHT = 15;
    appearWait_ = std::max(appearWait_ - 1, 0);
    // One chance in GetRarity() per update, but at least 20 updates lie between two tries that
    // succeed.
    if (VfUtil::Random(GetRarity()) == 0 && appearWait_ == 0) {
        AddWalker();
        appearWait_ = APPEAR_WAIT;
    }
    for (Walker& walker : walkers_) {
        ++walker.frame;
        walker.pos.X += walker.speed;
    }
    // Walkers start 10 outside the view and leave at 15, so a new one is not removed at once. The
    // test looks at the side they are heading for.
    const float edge = GetHalfViewWidth() + OUT_OF_SIGHT;
    std::erase_if(walkers_, [&](const Walker& walker) {
        return walker.speed > 0 ? walker.pos.X > pos_ + edge : walker.pos.X < pos_ - edge;
    });
}

int32_t TitleStreet::GetRarity() const {
    const std::size_t crowd = walkers_.size();
    // An emptier street fills faster: by night the chance is 1 in 25 with nobody there, 1 in 50
    // with up to five walkers and 1 in 200 beyond that.
    if (IsNight()) return crowd == 0 ? 25 : crowd < 6 ? 50 : 200;
    return crowd == 0 ? 50 : crowd < 3 ? 200 : 400;
}

// Most come towards the cart on the far side of the street; the others overtake it on the near one.
void TitleStreet::AddWalker() {
    const bool is_oncoming = VfUtil::Random(3) != 0;
    const int32_t lane = is_oncoming ? -15 - VfUtil::Random(10) : 15 + VfUtil::Random(5);

    std::vector<int32_t> weights;
    for (const Passer& passer : passers_) {
        const bool is_there = std::ranges::find(walkers_, &passer, &Walker::who) != walkers_.end();
        // Someone already on the street is a hundred times less likely to be picked, yet still
        // possible, so a single passer can appear twice. The weights keep the order of passers_,
        // as the choice is an index into it.
        weights.push_back(is_there ? 1 : 100);
    }
    const int32_t choice = VfUtil::RandomChoice(weights);
    if (choice == -1) return;
    const Passer& who = library::At(passers_, choice);
    const auto jobs = static_cast<int32_t>(who.jobs.size());
    const JobData* const job = jobs > 0 ? library::At(who.jobs, VfUtil::Random(jobs)) : nullptr;

    // The cart moves 0.5 per update, so by day the oncoming pass at 1.5 and the others gain 1 on
    // it. By night the cart goes the other way and all walkers meet it at 1.5.
    const float speed = IsNight() ? 1 : is_oncoming ? -1 : 1.5f;
    // With a view of 320 and pos_ at 50, an oncoming walker starts at 220 and an overtaking one at
    // -120.
    const int32_t x = library::ToInt(pos_ + (speed < 0 ? 1 : -1) * (GetHalfViewWidth() + 10));
    walkers_.push_back({&who, job, library::Point(x, lane), speed});
}

// --- Drawing ------------------------------------------------------------------------------------------------

void TitleStreet::Render(Graphics& g) const {
    constexpr int32_t NIGHT_CART = 5;  // its first frame
    const GameView& view = GameView::GetInstance();
    const int32_t center = GetHalfViewWidth();
    int32_t bottom = view.GetGameHeight();
    if (view.GetGameWidth() - 2 * view.GetSideSoftWidth() >= 240) {  // a wide view has the more need of its sky
        bottom += (GamePad::GetInstance().IsOverlapStyle() ? 20 : 0) - view.GetBezellessSafeArea().Bottom / 2;
    }
    // The farther a layer, the slower it moves: when the cart has gone 40, they have shifted by 4,
    // 10 and 40.
    DrawBg(g, center - pos_ / 10, 0, R::Title::Bg3());
    DrawBg(g, center - pos_ / 4, bottom - 181, R::Title::Bg2());
    DrawBg(g, center - pos_, bottom - R::Title::Bg1().GetBRect().Height, R::Title::Bg1());

    std::optional<BlendScope> moonlight;
    // The scope lasts to the end of Render and tints the cart and all who walk, but not the
    // backgrounds drawn before it.
    if (IsNight()) moonlight.emplace(g, Graphics::BLEND_LIGHT, Rgb(128, 142, 197));
    const int32_t line = bottom - 60;
    g.SetDepth(line);
    R::Title::Gissha().Draw(g, center, line, GetStepFrame() + (IsNight() ? NIGHT_CART : 0), -1);
    if (IsNight()) DrawEscort(g, center, line);
    for (const Walker& walker : walkers_) DrawWalker(g, walker, center - pos_ + walker.pos.X, line + walker.pos.Y);
}

// The tiles overlap a little, so that no seam shows.
void TitleStreet::DrawBg(Graphics& g, float x, float y, library::Seb& seb) const {
    const int32_t frame = IsNight() ? 1 : 0;
    const float width = seb.GetBRect(frame).Width;
    if (width < 1) return;
    // The remainder keeps its sign, so the loop pulls a positive one back by a tile to cover the
    // left edge: with tiles of 100, 130 becomes 30 and starts at -70.
    x = std::fmod(x, width);
    for (x -= x > 0 ? width : 0; x < GameView::GetInstance().GetGameWidth(); x += width - 0.1f)
        seb.Draw(g, x, y, frame, -1);
}

void TitleStreet::DrawEscort(Graphics& g, int32_t x, int32_t y) const {
    struct Post {
        int32_t shikigami, x, y;
    };
    constexpr Post POSTS[] = {{4, -58, -4}, {0, -50, 7}, {1, -30, 8}, {6, -10, 8},
                              {3, 10, 8},   {2, 30, 8},  {5, 50, 7},  {7, 58, -4}};
    for (const Post& post : POSTS) {
        const MonsterData* const shikigami = MonsterData::FromId(post.shikigami);
        // The post of one not yet met stays empty; the others do not close up.
        if (std::ranges::count(shikigami_, shikigami) == 0) continue;
        g.SetDepth(y + post.y);
        AppDraw::DrawMonster(g, x + post.x, y + post.y, R::Monster::WALK_D, GetStepFrame(), shikigami);
    }

    constexpr int32_t FLAME_LAYER = 1;
    // The flame's place is read from the bearer's own current frame, so the fire follows the torch
    // as he walks.
    const library::Sprite flame = R::Title::ShikiTorch().GetSprite(GetStepFrame(), FLAME_LAYER);
    for (const int32_t bearer : {x - 75, x + 75}) {
        g.SetDepth(y + 4);
        R::Title::ShikiTorch().Draw(g, bearer, y + 4, GetStepFrame(), -1);
        // Takes the moonlight off the flame and its glow. It ends with each pass of the loop, so
        // the next bearer is tinted again.
        const BlendScope own_light(g, Graphics::BLEND_NONE, 0);
        R::Title::Torch().Draw(g, bearer + flame.X, y + 4 + flame.Y, frame_ / 3 % library::Seb::MIRRORED, -1);
        g.SetDepth(y + 30);
        R::Title::TorchLight().Draw(g, bearer + flame.X, y + 4 + flame.Y, 0, -1);
    }
    const BlendScope own_light(g, Graphics::BLEND_NONE, 0);
    R::Title::Light().Draw(g, x - 5, y - 15);
}

void TitleStreet::DrawWalker(Graphics& g, const Walker& walker, float x, float y) const {
    g.SetDepth(y);
    if (const MonsterData* const monster = walker.who->monster) {
        const int32_t frame = walker.frame / (monster->Check(MonsterData::FLAG_WALK) ? 4 : 10);
        AppDraw::DrawMonster(g, x, y, walker.speed < 0 ? R::Monster::WALK_D : R::Monster::WALK_R, frame, monster);
        return;
    }
    const Character& chara = *walker.who->chara;
    const int32_t pose = walker.speed < 0 ? R::Body::WALK_D : R::Body::WALK_R;
    // Travellers are stored without jobs, so they fall back to their first one.
    AppDraw::DrawCharaInJob(g, x, y, pose, BodySet::GetFrame(pose, walker.frame, true), chara,
                            walker.job ? walker.job : JobData::FromId(chara.firstJob_),
                            FaceFlag::HideHat | FaceFlag::Box);
}

}  // namespace game
