// What comes before the fighting: the bait, the boss's greeting, and the entrance of each wave.
#include <algorithm>
#include <cmath>

#include "framework/core/vf_util.h"
#include "framework/script/script_data.h"
#include "game/battle/combat/field.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/data/talk_data.h"
#include "game/forms/play/raid/raid_flow.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/effects/my_effect.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Halfway between the first and last cell of the range, or the single entry point if there is no
// range. Right() and Bottom() lie just past the range: with X = 3 and a width of 4 the last column
// is 6.
library::PointF GetEntryCenter(const GameMap& map, const BattleInfo::Entry& entry) {
    const library::Rect& range = entry.enterRange_;
    if (range.IsEmpty()) return map.GetCellCenter(entry.enterPoint_);
    return (map.GetCellCenter(range.X, range.Y) + map.GetCellCenter(range.Right() - 1, range.Bottom() - 1)) / 2;
}

// The first step of its way to a building; −1: it has none.
int32_t GetHeading(Human& raider, const Building& target) {
    const library::Location start = raider.GetLocation();
    // Cells for which GetDirect yields −1 are passed over, so the first neighbour of the start on
    // the route decides.
    for (const library::Location& cell : raider.map_->Route->GetRoute(&raider, start.Xi, start.Yi, target, -1)) {
        if (const int32_t dir = library::Dir::GetDirect(start, cell, /*adjacentOnly=*/true); dir != -1) return dir;
    }
    return -1;
}

}  // namespace

// Needs battleInfo_ to be set. The old state is cleared before ChangeMode, because raid_ also
// holds the mode: clearing it afterwards would drop the one just chosen.
void GameForm::BeginRaid() {
    const BattleInfo& raid = library::Deref(apdat_->battleInfo_);
    const bool has_bait = raid.feed_ != BattleInfo::Feeds::None;
    // The lesson runs as long as the explaining event has not been seen. AnnounceRaid asks for the
    // same event before it shows how to win.
    lesson_.battleTutorial_ =
        apdat_->CheckAlreadyEvent(EventData::ID_FEED_EXPLAIN) ? RaidLesson::TUTORIAL_NONE : RaidLesson::TUTORIAL_BEGUN;
    mana_ = {};
    raid_ = {};
    Follow(nullptr);
    ChangeState(STATE_BATTLE);
    // Bait comes before a greeting. A raid with both still gets its greeting, as OfferBait moves
    // on to StartBoss.
    ChangeMode(has_bait                   ? BattleModes::StartOnmyoji
               : raid.CheckGreetingBoss() ? BattleModes::StartBoss
                                          : BattleModes::Start);
    if (raid.IsNight()) SetFadeBgm(has_bait ? 25 : 30);
}

void RaidFlow::OfferBait() {
    constexpr int32_t FIRST_BEAT = 10, BEAT = 20, LENGTH = 51;
    // Beats at ticks 10, 30 and 50; the mode is left at 51, right after the third.
    if (raid_.IsNight() && form_.frame_ % BEAT == FIRST_BEAT) apdat_.PlaySe(R::Sound::TAIKO);
    if (form_.raid_.onmyojiFrame_ == RaidState::BAIT_FRAME) apdat_.PlaySe(R::Sound::SE_ATTACK01_MF);
    if (form_.frame_ < LENGTH) return;
    // From 1 upwards RenderOnmyoji draws her fading. At 0 she would vanish at once with the change
    // of mode.
    form_.raid_.onmyojiFadeFrame_ = 1;
    form_.ChangeMode(raid_.CheckGreetingBoss() ? Modes::StartBoss : Modes::Start);
}

// It steps up to where the last wave will come in, speaks, and waits there.
void RaidFlow::GreetAsBoss() {
    constexpr int32_t APPEAR = 20, SPEAK = 60, STEPS_BACK = 7;
    // Needs at least one wave, whose last one has an entry with a task. The last task of that
    // entry names the boss.
    const BattleInfo::Entry& entry = raid_.waveList_.back().entries_.front();
    GlideToEntry(entry);
    // The glide of 10 ticks is over by now. The greeting follows 40 ticks later, which is longer
    // than the 30 ticks that RenderWaitingBoss takes for the walk.
    if (form_.frame_ == APPEAR) {
        raid_.showBoss_ = true;
        raid_.bossId_ = entry.taskList_.back().monsterId_;
        raid_.bossDir_ = entry.dir_;
        raid_.bossPosition_ = raid_.GetAppearPoint(entry, MonsterData::Get(raid_.bossId_)) -
                              library::Dir::GetIsometricOffset(entry.dir_) * STEPS_BACK;
        raid_.bossFrame_ = 0;
    } else if (form_.frame_ == SPEAK) {
        // The speaker is set before the script that lets it speak.
        S::TalkChara = TalkData::CHARA_MONSTER + raid_.quest_->battleBoss_;
        apdat_.ExecuteScript(raid_.quest_->battleStart_);
    } else if (form_.frame_ > SPEAK) {
        form_.ChangeMode(Modes::Start);
    }
}

void RaidFlow::GlideToEntry(const BattleInfo::Entry& entry) {
    constexpr float GLIDE = 10;
    constexpr int32_t HOLD = 30;
    framework::Camera& camera = apdat_.World().Camera;
    // The start of the glide is noted on tick 1, so callers have to call this from the first tick
    // of their mode. Following is switched off, or it would compete for the camera.
    if (form_.frame_ == 1) {
        form_.Follow(nullptr);
        form_.raid_.beginCam_ = camera.Center();
        camera.SetZoom(100);
    }
    // From tick 10 to 29 the camera is held on the entry. After that it is left alone, so that
    // AnnounceRaid can let it follow the leader.
    if (form_.frame_ >= HOLD) return;
    const library::PointF from = form_.raid_.beginCam_, to = GetEntryCenter(map_, entry);
    const auto ease = [&](float a, float b) {
        return library::Graph::Easing(a, b, GLIDE, static_cast<float>(form_.frame_), 80.0f);
    };
    camera.SetCenter(ease(from.X, to.X), ease(from.Y, to.Y));
}

void RaidFlow::StartWave() {
    constexpr int32_t WITHOUT_GLIDE = 15, UNTIL_ANNOUNCED = 20, UNTIL_FIGHT = 26;
    GlideToEntry(raid_.CurrentEntry());
    const library::PointF way = GetEntryCenter(map_, raid_.CurrentEntry()) - form_.raid_.beginCam_;
    // If the camera is already there, the glide is skipped. beginCam_ must be fresh, hence the
    // call to GlideToEntry first. The jump to 15 stays below both 20 and 30, so the tick of the
    // entrance, which is tested for equality, is not missed.
    if (form_.frame_ == 1 && std::abs(way.X) <= 1 && std::abs(way.Y) <= 1) form_.frame_ = WITHOUT_GLIDE;

    // The entrance is at tick 20 after a greeting, else at 30. The fight then begins at tick 46 or
    // 56.
    const int32_t since_entrance = form_.frame_ - (raid_.CheckGreetingBoss() ? 20 : 30);
    if (since_entrance == 0) ReleaseVanguard();
    if (since_entrance == UNTIL_ANNOUNCED && raid_.waveIndex_ == 0) AnnounceRaid();
    if (since_entrance < UNTIL_FIGHT) return;
    // The clocks start with the fight, so the 26 ticks since the entrance do not count.
    raid_.time_ = form_.raid_.battleTimeFrame_ = 0;
    form_.ChangeMode(Modes::Battle);
}

// The wall breaks, and the first raiders stand in the smoke. They set out one after the other.
void RaidFlow::ReleaseVanguard() {
    constexpr int32_t HESITATION = 20;   // ticks, and up to as many again for those behind
    constexpr int32_t USUAL_MARCH = 40;  // ticks from land before a front gate
    BattleInfo::Entry& entry = raid_.CurrentEntry();
    // Reset before the loop, which tells the first raider by a count of 0: it waits exactly 20
    // ticks, while the others draw an addition.
    raid_.appearCount_ = 0;
    for (const library::Location& wall : entry.destrcutWalls_) BreakWall(wall);
    apdat_.PlaySe(R::Sound::BOMB);

    const auto is_due = [](const BattleInfo::Task& task) { return task.time_ == 0; };
    for (const BattleInfo::Task& task : entry.taskList_) {
        if (!is_due(task)) continue;
        const int32_t wait = HESITATION + (raid_.appearCount_ == 0 ? 0 : framework::VfUtil::Random(HESITATION));
        Human& raider = Release(task);
        raider.task_->AddWait(wait);
        // An entry without a direction takes it from the first raider that has a way to the first
        // target. It is stored in the entry, so those released later face the same way. Needs at
        // least one target.
        if (entry.dir_ == -1) entry.dir_ = GetHeading(raider, *raid_.targets_.front());
        if (entry.dir_ != -1) raider.dir_ = entry.dir_;
    }
    // Removed after the loop, which still walks the list, and so that these raiders are not
    // released a second time.
    std::erase_if(entry.taskList_, is_due);

    if (raid_.area_ && raid_.waveIndex_ == 0) {
        const library::Point woodcutter = raid_.area_->GetWoodCutter();
        MyEffect::AddThrowWorker(woodcutter.X - 4, woodcutter.Y, 5, -4, 0, 6);
    }
    if (raid_.quest_ || raid_.waveIndex_ == 0) form_.UpdateRaidRoute();
    // From land behind the town they have to walk round it: that must not be what the player is beaten by.
    if (raid_.timelimit_ > 0 && raid_.waveIndex_ == 0)
        raid_.timelimit_ += std::max(GetMarchTicks(map_, *raid_.targets_.front()) - USUAL_MARCH, 0);
}

// The raiders have their say, the player is told how to win, and one of them counts down. In the lesson the tutor
// does the telling.
void RaidFlow::AnnounceRaid() {
    // Without a raider on the map there is no one to speak or to follow, and the announcement is
    // dropped as a whole.
    const std::vector<Human*> raiders = FightersOf(Human::TYPE_MONSTER);
    if (raiders.empty()) return;
    Human& leader = *raiders.front();

    if (raid_.quest_ && !raid_.IsTraining()) {
        S::TalkChara = TalkData::CHARA_MONSTER + (raid_.boss_ ? raid_.boss_->id_ : leader.charaId_);
        // An empty script is replaced by the event of the raid. If the boss has greeted,
        // GreetAsBoss has already run the script, and it is not repeated.
        if (framework::ScriptData::CheckEmpty(raid_.quest_->battleStart_)) {
            apdat_.ExecEvent(raid_.battleStartEventId_, {}, {raid_.battleStartEventArg_});
        } else if (!raid_.CheckGreetingBoss()) {
            apdat_.ExecuteScript(raid_.quest_->battleStart_);
        }
    }
    if (raid_.feed_ == BattleInfo::Feeds::None || apdat_.CheckAlreadyEvent(EventData::ID_FEED_EXPLAIN)) {
        screens::ShowVictoryCondition(Macro::LT(raid_.area_ ? "獣の群れがあらわれた!!" : "お化け達があらわれた!!"));
    }
    form_.Follow(&leader);
    // In the lesson the camera follows the leader, but no count begins.
    if (form_.lesson_.battleTutorial_ != RaidLesson::TUTORIAL_NONE) return;
    raid_.isCountUp_ = true;
    raid_.countUpTarget_ = &leader;
    raid_.countUpFrame_ = 0;
}

}  // namespace game
