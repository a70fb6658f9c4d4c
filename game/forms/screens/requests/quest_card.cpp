/*
 * Draws the picture of a request and the mark for one that is met, and tells whether it is met.
 * Nothing is kept here: the band over the picture depends on S::ChallengeQuest, and being met on
 * the request's own progress.
 */
#include "game/forms/screens/requests/quest_card.h"

#include "game/data/quest_data.h"
#include "game/forms/screens/shared/pen.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "library/types/geometry/rect.h"

namespace game {

using library::Graphics;
using library::Rect;

void DrawQuestPicture(Graphics& g, const QuestData& quest, const Rect& area, float scale) {
    {
        // Widens the clip at the sides and the top, while its lower edge stays that of the area.
        // At scale 1 this is 4 at each side and nothing above; at scale 2 it is 10 and 6.
        const int32_t overhang = static_cast<int32_t>(6 * scale) - 2;  // of hats and roofs
        // The enclosing block ends the clip before the band is drawn.
        const ClipScope clip(g, area.X - overhang, area.Y - overhang + 4, area.Width + 2 * overhang,
                             area.Height + overhang - 4);
        quest.DrawImage(g, area.X, area.Y, area.Width, area.Height, scale, {0, 0});
    }
    if (S::ChallengeQuest != quest.id_) return;
    g.FillRect(area.X, area.Y, area.Width, 9, Rgb(255, 0, 0, 160));
    const FontScope font(g, 7);
    Pen(g, Graphics::WHITE).Center("挑戦中", area.Center().X, area.Y + 1, area.Width);
}

bool IsQuestMet(const QuestData& quest) {
    bool is_met = false;
    // Only the flag that the call fills in matters here; the progress it returns is dropped.
    quest.GetProgress(is_met);
    return is_met;
}

void DrawMetMark(Graphics& g, int32_t right, int32_t y) {
    const ScaleScope scale(g, 0.67F);
    R::Game::Ok().DrawAnchor(g, right, y, 0, anchor::RIGHT);
}

}  // namespace game
