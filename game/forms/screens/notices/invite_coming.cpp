// An invited guest has arrived, and greets the advisor.
#include "framework/world/live_ref.h"
#include "game/data/character.h"
#include "game/data/quest_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/people/human.h"
#include "game/shared/fukidashi.h"
#include "game/state/screens.h"
#include "library/types/graph.h"

namespace game {

using framework::LiveRef;
using library::Deref;
using library::Graph;
using library::Rect;

namespace {

// The guest walks up to the advisor. The picture uses the character data, while the person on the
// map is needed only for what follows the read.
class InviteComing final : public Notice {
public:
    InviteComing(Human& guest, const QuestData& quest)
        : Notice(TYPE_INVITE_COMING, EventKind::Invite, "招待客",
                 LT("<co=3c64c8><0></co>さんが<br>いらっしゃいました!!", guest.GetName().value_or(""))),
          walker_(&guest),
          guest_(Deref(guest.GetCharacter())),
          is_in_cart_(quest.inviteVehicle_ == QuestData::InviteVehicles::Cow) {}

private:
    static constexpr int32_t WALK_FRAMES = 40;

    void OnRead() override {
        // The reference may have gone empty while the page was open, so it is tested first. A
        // guest who came by cart is not shown on the map afterwards.
        if (walker_ && !is_in_cart_) screens::ShowWalker(*walker_);
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect stage = Stage();
        const ClipScope clip(g, stage.X, stage.Y, stage.Width, stage.Height);
        // Over 40 frames the guest goes from 80 pixels right of the middle to 20, and ends 40
        // pixels from the advisor.
        const int32_t x = stage.Center().X + 20 + Graph::Easing(60, 0, WALK_FRAMES, frame_, 40), y = stage.Bottom() - 4;
        DrawPerson(g, guest_, frame_ < WALK_FRAMES ? Pose::Walking : Pose::Standing, x, y);
        DrawPerson(g, Character::Advisor(), Pose::FacingRight, stage.Center().X - 20, y);
        // The greeting waits for the last step, the same frame in which the pose changes to
        // standing.
        if (frame_ >= WALK_FRAMES) Fukidashi::Show(g, {x, y, 32}, Fukidashi::YOROSIKU, frame_);
    }

    const LiveRef<Human> walker_;
    const Character& guest_;
    const bool is_in_cart_;
};

}  // namespace

void screens::ShowInviteComing(Human& guest, QuestData& quest) { Notice::Show<InviteComing>(guest, quest); }

}  // namespace game
