// People and monsters.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/seb_sets.h"
#include "library/io/log.h"

namespace game {

using library::Deref;
using library::Graphics;
using library::Seb;
using library::Sprite;

namespace {

// Offset from a clothes number to its place among the pictures of "body": number 7 is picture 107.
// MakeFigure leaves −1, for no clothes, as it is, since adding the offset would turn it into
// picture 99.
constexpr int32_t FIRST_CLOTHES = 100;  // of the pictures of the package "body"

// A traveller always carries a box, unless his clothes have a pack of their own.
int32_t GiveTravellerLuggage(const Character& chara, int32_t face) {
    if (!chara.Check(Character::FLAG_TRAVELLER)) return face;
    // Both luggage bits go first, so a bag or box that the caller has set can't appear beside the
    // pack or together with the box.
    face &= ~(FaceFlag::Bag | FaceFlag::Box);
    return chara.Check(Character::FLAG_BACKPACK) ? face : face | FaceFlag::Box;
}

// Collects what FigureDraw needs from the character, the wanted look and the job. Without a job,
// the trimming and the straps keep the defaults of Figure.
Figure MakeFigure(const Character& chara, const Appearance& look) {
    // ShowHat is read only while there is a current S; without one no hats are shown.
    const bool shows_hats = S::Current() && S::ShowHat == 1;
    const int32_t clothes = chara.GetBodyImage(static_cast<int32_t>(look.costume));
    Figure figure{.head = chara.head_,
                  .clothes = clothes == -1 ? -1 : FIRST_CLOTHES + clothes,
                  .back = chara.GetBodyBackImage(0),
                  .cap = chara.cap_,
                  .hat = shows_hats ? chara.GetHatImage() : -1,
                  .is_female = chara.gender_ == Character::GENDER_FEMALE,
                  .is_child = chara.physique_ == Character::Physiques::Child,
                  .is_resident = chara.Check(Character::FLAG_RESIDENTS),
                  .face = GiveTravellerLuggage(chara, look.face),
                  .gadget = look.gadget};
    if (const JobData* const job = chara.GetJob()) {
        // A negative gender counts as 0. Cast as it is, −1 would become a huge index, and both
        // range checks below would turn it away.
        const auto gender = static_cast<std::size_t>(std::max(chara.gender_, 0));
        // The head is trimmed only to make room for a hat that shows. A list too short for this
        // gender means no trimming.
        figure.trims_head = shows_hats && gender < job->trimings_.size() && job->trimings_[gender];
        if (gender < job->luggageStraps_.size()) figure.straps = job->luggageStraps_[gender];
    }
    // Has to follow the job, which may just have set the straps to 1. Other values stay.
    if (chara.Check(Character::FLAG_VELMO) && figure.straps == 1) figure.straps = 0;
    return figure;
}

// Somebody with a picture of his own has it as a bust and standing. −1: that set of "body" is put together.
int32_t GetResidentSet(const Character& chara, int32_t body_set) {
    if (chara.talk_ == -1) return -1;
    // Four directions share two sets: down and left use TALK, up and right TALK_U. Other poses
    // fall through to −1, so even somebody with his own picture is put together for them.
    switch (body_set) {
    case R::Body::BUSTUP: return R::Resident::BUSTUP;
    case R::Body::STAND_D:
    case R::Body::STAND_L: return R::Resident::TALK;
    case R::Body::STAND_U:
    case R::Body::STAND_R: return R::Resident::TALK_U;
    }
    return -1;
}

// A frame of a set that serves many: all its pieces come from the one picture. It wraps around.
void DrawWithPicture(Graphics& g, float x, float y, const library::ResourceManager& package, int32_t set, int32_t frame,
                     int32_t picture) {
    Seb& seb = *package.GetSeb(set);
    // An empty set has no frame to show, and the remainder below would divide by zero.
    if (seb.Length() == 0) return;
    if (picture < 0 || picture >= std::ssize(package.img) || !library::At(package.img, picture)) {
        return library::Log::Swallowed("no picture " + std::to_string(picture) + " in " + package.GetFolderName());
    }
    // The flip mark is taken off before the remainder and put back after it, as it is not part of
    // the count. With 4 frames, a flipped 6 becomes a flipped 2.
    frame = Seb::GetFlipFrame(Seb::GetRemoveFlipFrame(frame) % seb.Length(), Seb::IsFlipFrame(frame));
    const float depth = g.GetDepth();
    for (int32_t layer = 0; layer < seb.GetLayersNum(); ++layer) {
        Sprite piece = seb.GetSprite(frame, layer);
        // A piece of this kind gives the depth for the layers after it, taken at the middle of its
        // lowest row. Drawn at (100, 50) with X 2, Y −20, W 10 and H 20, it asks for the depth at
        // (107, 49).
        if (piece && piece.TexId == Seb::TEXID_HIDERECT && Seb::DepthMethod) {
            g.SetDepth(Seb::DepthMethod(x + (piece.X + piece.W / 2), y + (piece.Y + piece.H - 1)));
        }
        if (!piece || piece.TexId < 0) continue;
        // The set's own picture number is replaced; the check above has made sure that the new one
        // exists.
        piece.TexId = picture;
        seb.Draw(g, x, y, package.img, piece);
    }
    // Later figures must not inherit the depth that a layer has set.
    if (g.GetDepth() != depth) g.SetDepth(depth);
}

}  // namespace

// Tries the special cases before the general one: nobody, somebody with his own picture, the
// building pose, then a figure put together from parts. Only the last uses the whole look; an own
// picture and the building pose ignore it.
void AppDraw::DrawChara(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Character* chara,
                        const Appearance& look) {
    const FigureDraw figures({Deref(Resource::body), Deref(Resource::head), Deref(Resource::cap), Deref(Resource::bag),
                              Deref(Resource::gadget), Resource::game.get()});
    if (!chara) return figures.Draw(g, x, y, sebId, frame, nullptr, look.rideOffset);
    if (const int32_t set = GetResidentSet(*chara, sebId); set != -1) {
        return DrawResident(g, library::ToInt(x), library::ToInt(y), set, frame, *chara);
    }
    if (sebId == R::Body::BUILD && chara->Check(Character::FLAG_VELMO)) {  // their bodies have no such pose
        return R::Build::Build_().Draw(g, library::ToInt(x), library::ToInt(y), frame, -1);
    }
    const Figure figure = MakeFigure(*chara, look);
    figures.Draw(g, x, y, sebId, frame, &figure, look.rideOffset);
}

void AppDraw::DrawCharaInJob(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Character& chara,
                             const JobData* job, int32_t faceFlag) {
    // The job is changed on a copy, so the caller's character keeps his own. An id of −1 stands
    // for no job.
    Character dressed = chara;
    dressed.job_ = job ? job->id_ : -1;
    DrawChara(g, x, y, sebId, frame, &dressed, {.face = faceFlag});
}

void AppDraw::DrawChara(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Human* human) {
    DrawChara(g, x, y, sebId, frame, human, {.costume = human ? human->costume_ : Costumes::Plain});
}

void AppDraw::DrawChara(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Human* human,
                        const Appearance& look) {
    const Character* const chara = human ? human->GetCharacter() : nullptr;
    // Without a human the null goes on to the overload for characters, which still passes the
    // riding offset to FigureDraw.
    if (!human) return DrawChara(g, x, y, sebId, frame, chara, look);
    // A human without a character is drawn as a monster, and the look has no effect on it.
    if (!chara) return DrawMonster(g, x, y, sebId, frame, human->GetMonster());
    // Bag and hat are added to the face flags that the caller gave, while the gadget replaces his.
    // For a traveller, GiveTravellerLuggage later overrides the bag and box bits set here.
    Appearance laden = look;
    if (human->bag_ == Human::Bag::Bag) laden.face |= FaceFlag::Bag;
    if (human->bag_ == Human::Bag::Box) laden.face |= FaceFlag::Box;
    if (human->hat_ == Human::Hat::Kasa) laden.face |= FaceFlag::Minogasa;
    laden.gadget = human->gadget_;
    DrawChara(g, x, y, sebId, frame, chara, laden);
}

void AppDraw::DrawMonster(Graphics& g, float x, float y, int32_t sebId, int32_t frame, const MonsterData* monster) {
    if (!monster) return;
    // The sets for big monsters lie at a fixed distance from the normal ones, so callers pass the
    // normal number for both.
    if (monster->Check(MonsterData::FLAG_BIG)) sebId += MonsterSet::BIG;
    DrawWithPicture(g, x, y + monster->positionOffset_, Deref(Resource::monster), sebId, frame, monster->image_);
}

// Only gives the factor; applying it is up to the caller. A big monster 50 high comes to 30,
// others keep their size.
float AppDraw::GetFitScale(const MonsterData& monster) { return monster.Check(MonsterData::FLAG_BIG) ? 0.6F : 1; }

void AppDraw::DrawResident(Graphics& g, int32_t x, int32_t y, int32_t seb, int32_t frame, int32_t id) {
    DrawWithPicture(g, x, y, Deref(Resource::resident), seb, frame, id);
}

void AppDraw::DrawResident(Graphics& g, int32_t x, int32_t y, int32_t seb, int32_t frame, const Character& chara) {
    // The same talk_ that GetResidentSet tests is the picture's number in "resident". With −1
    // nothing would be drawn, only a line logged.
    DrawResident(g, x, y, seb, frame, chara.talk_);
}

}  // namespace game
