/*
 * Draws whoever speaks in the talk window, choosing by mode and by the kind of data in the pack. A
 * pair comes first, then a monster, then a single person, who may appear out of smoke. People with
 * a talk picture use it, while others are put together from body parts. Animation follows the
 * application's frame counter, but the end of a defeated monster follows wait_, which grows by one
 * per draw.
 */
#include "game/forms/parts/engines/talk_form_engine.h"

#include "framework/ui/vf_data_pack.h"
#include "game/data/character.h"
#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "library/app/application.h"

namespace game {

using library::Graphics;

namespace {

int32_t GetTalkClock() { return library::IApplication::TotalFrames(); }

// Changes every 12 frames: clocks 0 to 11 give 0, 12 to 23 give 1, then it starts over.
int32_t GetBreathFrame(int32_t clock) { return clock / 12 % 2; }

// At half the speed of the game, and only once.
void DrawPuff(Graphics& g, library::Seb& effect, int32_t x, int32_t y, int32_t age) {
    // An effect of length 8 shows its last frame at age 15 and nothing from 16 on.
    if (age / 2 < effect.Length()) effect.Draw(g, x, y, age / 2, -1);
}

// A resident who has not moved in yet still carries his box.
bool IsNewcomer(const Character& chara) {
    const AppData& app = AppData::GetInstance();
    // He has moved in only if he is paid for and walks on the map. Without a map he still counts
    // as a newcomer.
    return chara.Check(Character::FLAG_RESIDENTS) && !(chara.payImmigrant_ && app.FindMap() && app.SearchHuman(chara));
}

}  // namespace

void TalkFormEngine::DrawChara(Graphics& g, int32_t x, int32_t y, const framework::VfDataPack& chara) {
    constexpr int32_t SMOKE_THINS = 6;  // frames
    // The pair's ids come from pair_, so the pack is ignored in this mode.
    if (mode_ == TalkMode::Pair) return DrawPair(g, x, y);
    if (const MonsterData* const monster = chara.Get<MonsterData>()) return DrawMonster(g, x, y, *monster);
    if (mode_ == TalkMode::Smoke) {
        DrawPuff(g, R::Effect::Smoke3(), x, y, Frame());
        // The smoke is drawn alone for frames 0 to 5; from 6 on the person is drawn over it.
        if (Frame() < SMOKE_THINS) return;
    }
    if (const Character* const speaker = chara.Get<Character>()) DrawSpeaker(g, x, y, *speaker);
}

void TalkFormEngine::DrawPair(Graphics& g, int32_t x, int32_t y) const {
    const Character &left = Character::Get(pair_[0]), &right = Character::Get(pair_[1]);
    const bool mini = left.talk_ == -1 || right.talk_ == -1;  // to match the one who is put together
    DrawChara(g, x - 6, y, left, R::Body::TALK_R, GetTalkClock(), mini);
    DrawChara(g, x + 16, y, right, R::Body::TALK_L, GetTalkClock(), mini);
}

void TalkFormEngine::DrawSpeaker(Graphics& g, int32_t x, int32_t y, const Character& chara) const {
    constexpr int32_t POSE = R::Body::STAND_D;
    constexpr int32_t PORTRAIT_RISE = 16;  // it hangs from below the balloon, over the window's edge
    // Locking keeps the walker alive during the draw. If he is gone, the portrait or the plain
    // figure takes his place.
    const std::shared_ptr<Human> walker = human_.lock();
    // Somebody else can speak while human_ is set, so the character must match too.
    if (mode_ != TalkMode::Smoke && walker && walker->GetCharacter() == &chara) {
        AppDraw::DrawChara(g, x, y, POSE, BodySet::GetFrame(POSE, GetTalkClock(), true), walker.get());
    } else if (library::Seb& portraits = R::Resident::Portrait(); chara.id_ >= 0 && chara.id_ < portraits.Length()) {
        // The id is also the portrait's frame, so ids outside the range fall through to the
        // assembled figure.
        portraits.Draw(g, x + 2, y - PORTRAIT_RISE, chara.id_, -1);
    } else {
        DrawChara(g, x, y, chara, POSE, GetTalkClock(), false);
    }
}

void TalkFormEngine::DrawChara(Graphics& g, int32_t x, int32_t y, const Character& chara, int32_t seb, int32_t frame,
                               bool mini) {
    constexpr int32_t MINI = 500;  // added to the number of a picture
    if (chara.talk_ == -1) {
        return AppDraw::DrawChara(g, x, y, seb, BodySet::GetFrame(seb, frame, true), &chara,
                                  {.face = IsNewcomer(chara) ? FaceFlag::Box : 0});
    }
    // The small picture of talk_ 12 has number 512. If that image is missing, the normal one is
    // used even when a small one was asked for.
    const bool has_mini = mini && library::Deref(Resource::resident).GetImage(chara.talk_ + MINI);
    // Callers pass poses of R::Body, but a resident's picture needs those of R::Resident.
    if (seb == R::Body::TALK_R || seb == R::Body::STAND_R) seb = R::Resident::TALK_U;
    if (seb == R::Body::TALK_L || seb == R::Body::STAND_D) seb = R::Resident::TALK;
    AppDraw::DrawResident(g, x, y, seb, GetBreathFrame(frame), chara.talk_ + (has_mini ? MINI : 0));
}

void TalkFormEngine::DrawMonster(Graphics& g, int32_t x, int32_t y, const MonsterData& monster) {
    constexpr int32_t FALLS = 5, EXPLODES = 15;
    // Counts only once the last page is fully written out, so the monster stays upright while it
    // still talks.
    if (mode_ == TalkMode::Defeated && textIndex_ + 1 >= textList_.size() && textLay_ && textLay_->IsEnd()) ++wait_;
    if (monster.id_ == MonsterData::ID_ENBAN && wait_ >= EXPLODES) {
        // Equality, since a >= here would start the sound again with each draw of the explosion.
        if (wait_ == EXPLODES) AppData::GetInstance().PlaySe(R::Sound::BOMB);
        // At wait_ 21 the age is 6, which shows frame 3. When the effect has run out, nothing of
        // this monster is left.
        DrawPuff(g, R::Effect::Explosion2(), x, y, wait_ - EXPLODES);
    } else if (wait_ >= FALLS) {
        // Lies down from the fifth draw. For ID_ENBAN this covers draws 5 to 14, before it
        // explodes.
        AppDraw::DrawMonster(g, x, y, R::Monster::DEAD_D, 0, &monster);
    } else {
        AppDraw::DrawMonster(g, x, y, R::Monster::STAND_D, GetBreathFrame(GetTalkClock()), &monster);
    }
}

}  // namespace game
