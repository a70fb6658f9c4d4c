// Another traveller visits the town from now on, and comes at once.
#include "game/data/character.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/shared/fukidashi.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

using library::Rect;

namespace {

// Reading the page is what brings the traveller in: until OnRead runs, neither the character's
// state nor the waiting time has been touched.
class NewTraveller final : public Notice {
public:
    explicit NewTraveller(Character& traveller)
        : Notice(TYPE_NEW_TRAVELLER, EventKind::Special, "新しい旅人",
                 LT("新しい旅人<br><co=3c64c8><0></co>さんが<br>訪れるようになりました!!", traveller.name_)),
          traveller_(traveller) {}

private:
    static constexpr int32_t TICKS_UNTIL_THE_NEXT = 200;

    void OnRead() override {
        traveller_.ChangeState(Character::STATE_FINDED);
        S::TravellerWait = TICKS_UNTIL_THE_NEXT;
        const Human* const present = apdat_->SearchHuman(traveller_);
        // A walker of this character counts as present only in the role of a traveller. With none,
        // or with one in another role, a customer is asked for. That may give null, and then there
        // is nobody to show.
        if (!present || present->type_ != Human::TYPE_TRAVELLER) {
            if (Human* const walker = apdat_->AppearCustomer(traveller_)) screens::ShowWalker(*walker);
        }
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect inside = DrawShowcase(g);
        // Person and balloon share one foot point, 6 above the lower edge of the showcase.
        DrawPerson(g, traveller_, Pose::Walking, inside.Center().X, inside.Bottom() - 6);
        Fukidashi::Show(g, {inside.Center().X, inside.Bottom() - 6, 32}, Fukidashi::YOROSIKU, frame_);
    }

    // Held by reference, so the character must outlive the screen.
    Character& traveller_;
};

}  // namespace

void screens::ShowNewTraveller(Character& traveller) { Notice::Show<NewTraveller>(traveller); }

}  // namespace game
