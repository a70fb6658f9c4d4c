// A newcomer arrives while no plot is vacant, and carries a box about until one is.
#include "game/data/character.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/people/human.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

using library::Rect;

namespace {

// The page's text is built once in the constructor, so OnRead and DrawPicture are the later users
// of the stored character.
class NewResidents final : public Notice {
public:
    explicit NewResidents(Character& newcomer)
        : Notice(TYPE_NEW_RESIDENTS, EventKind::Special, "新しい住民",
                 LT("新しい住民<br><co=3c64c8><0></co>さんが<br>やって来ました!!", newcomer.name_)),
          newcomer_(newcomer) {}

private:
    void OnRead() override {
        // A null result means that nobody started walking, so the box is handed out only after
        // that check. The page closes in both cases.
        if (Human* const walker = apdat_->ImmigrationResidents(newcomer_, nullptr)) walker->bag_ = Human::Bag::Box;
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect inside = DrawShowcase(g);
        // The feet stand 6 above the lower edge of the showcase, and the balloon below takes the
        // same point, so moving one means moving the other.
        DrawPerson(g, newcomer_, Pose::Standing, inside.Center().X, inside.Bottom() - 6, FaceFlag::Box);
        Fukidashi::Show(g, {inside.Center().X, inside.Bottom() - 6, 32}, Fukidashi::HAJIME, frame_);
    }

    Character& newcomer_;
};

}  // namespace

void screens::ShowNewResidents(Character& newcomer) { Notice::Show<NewResidents>(newcomer); }

}  // namespace game
