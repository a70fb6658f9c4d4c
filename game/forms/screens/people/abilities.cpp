/*
 * Draws a person's standing in one job and single ability values, reading the character without
 * changing it, at places that the caller chooses.
 */
#include "game/forms/screens/people/abilities.h"

#include "framework/ui/window.h"
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/forms/screens/shared/pen.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "library/types/errors.h"
#include "library/types/geometry/rect.h"

namespace game {

using framework::Window;
using library::At;
using library::Graphics;
using library::Rect;

void DrawMastery(Graphics& g, const Character& chara, const JobData& job, int32_t x, int32_t y, int32_t width) {
    if (At(chara.jobRank_, job.id_) == Character::JobRanks::Master) {
        R::Com::Max().DrawAnchor(g, x, y + 5, 0, anchor::MIDDLE);
    } else {
        // The gauge is placed by its left edge, while x is the centre: for x = 100 and a width of
        // 44 it starts at 78.
        AppDraw::DrawJobExpGauge(g, x - width / 2, y, width, chara, job.id_);
    }
}

void DrawStatusBox(Graphics& g, const Character& chara, int32_t status, const Rect& box) {
    const int32_t middle = box.Center().Y;
    g.DrawRect2(box.X, box.Y, box.Width, box.Height, Window::BorderColor());
    // The name gives up 50 of the width to the number, which is set from the right edge, so that a
    // long name does not run into it.
    Pen(g, Ink::HEADING).Left(At(Character::STATUSNAMES, status), box.X + 5, middle - 5, box.Width - 50);
    DrawNumber(g, R::Com::NumLand1(), chara.GetStatus(status), box.Right() - 5, middle,
               anchor::RIGHT | Graphics::ANCHOR_MIDDLE);
}

}  // namespace game
