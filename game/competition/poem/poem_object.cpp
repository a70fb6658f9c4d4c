/*
 * Turns a poet's power into a rank, and draws a poet in the robe that suits gender and side.
 */
#include "game/competition/poem/poem_object.h"

#include "game/data/character.h"
#include "game/resources/body_picture_scope.h"
#include "game/shared/app_draw.h"
#include "library/types/graph.h"

namespace game {

int32_t PoemObject::GetRank(int32_t power) { return library::Graph::Easing(RANK_G, RANK_SSS, 150, power, 10); }

void PoemObject::DrawChara(library::Graphics& g, float x, float y, int32_t sebId, int32_t frame, const Character& chara,
                           int32_t faceFlag) {
    // Picks one of four robes in a row: a man of the town gets 0, a woman from elsewhere 2 + 1 =
    // 3.
    const int32_t robe =
        (chara.gender_ == Character::GENDER_FEMALE ? 2 : 0) + (chara.Check(Character::FLAG_RESIDENTS) ? 0 : 1);
    const BodyPictureScope dressed(R::Body::Image::POEM00, R::Body::GetImage(R::Body::Image::POEM00 + robe));
    AppDraw::DrawChara(g, x, y, sebId, frame, &chara, {.face = faceFlag});
}

}  // namespace game
