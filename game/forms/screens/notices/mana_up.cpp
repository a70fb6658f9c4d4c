// The player can hold more mana in a raid.
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/state/screens.h"

namespace game {

using library::Point;

namespace {

// Only announces the gain; the notice itself changes no mana, so its caller passes in values
// already worked out.
class ManaUp final : public Notice {
public:
    explicit ManaUp(int32_t gain)
        : Notice(TYPE_MANA_UP, EventKind::Special, "イベント",
                 LT("呪力の最大量が\n<co=60,100,200><0>P</co>上がりました!!", gain)),
          gain_(gain) {}

private:
    void DrawPicture(Graphics& g) override {
        const Point middle = DrawShowcase(g).Center();
        R::Com::Mana().DrawAnchor(g, middle.X - 12, middle.Y, 0, anchor::MIDDLE);
        // The arrow climbs a pixel every five frames, through offsets 0 to 3, and drops back after
        // 20.
        R::Com::Up().DrawAnchor(g, middle.X + 10, middle.Y - 12 - loopCounter_ % 20 / 5, 0, anchor::MIDDLE);
        // Set last, so that the number alone is drawn at half size.
        const ScaleScope scale(g, 0.5F);
        DrawNumber(g, R::Num::Mp(), gain_, middle.X + 10, middle.Y + 2, anchor::MIDDLE);
    }

    const int32_t gain_;
};

}  // namespace

// Only the difference is shown: going from 30 to 45 announces 15.
void screens::ShowManaUp(int32_t maxBefore, int32_t maxAfter) { Notice::Show<ManaUp>(maxAfter - maxBefore); }

}  // namespace game
