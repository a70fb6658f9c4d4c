// The town's champions set out. It closes by itself soon after they have left the picture.
#include "game/data/character.h"
#include "game/data/competition_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/shared/seb_sets.h"
#include "game/state/screens.h"

namespace game {

using library::At;
using library::Rect;

namespace {

class CompetitionDeparture final : public Notice {
public:
    explicit CompetitionDeparture(const CompetitionData& competition)
        : Notice(TYPE_COMPETITION_DEPARTURE, EventKind::Departure, "イベント",
                 LT("<co=3c64c8><0></co>へ向けて<br>参加者が出発しました!!", competition.GetName())),
          members_(competition.member_) {}

private:
    // GAP is the distance between walkers in pixels. LINGER is extra distance past the left edge
    // and, at a pixel a frame, also the frames the empty picture stays up.
    static constexpr int32_t GAP = 24, LINGER = 20;

    // They walk a pixel a frame.
    int32_t GetMemberX(int32_t index) const { return Stage().X + Stage().Width * 80 / 100 + index * GAP - frame_; }

    void Animate() override {
        // The last member has the largest x, so testing that one covers the whole line. On a stage
        // 200 wide with three members it starts at 160 + 48, and the notice closes at frame 208 +
        // 12 + 20 = 240. A stage of no width is skipped, as the distance would come out too short.
        if (Stage().Width > 0 && GetMemberX(Count(members_) - 1) + GAP / 2 + LINGER <= Stage().X) Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect stage = Stage();
        // Members further back can start beyond the right edge, and all leave past the left one,
        // so drawing is cut to the stage.
        const ClipScope clip(g, stage.X, stage.Y, stage.Width, stage.Height);
        for (int32_t i = 0; i < Count(members_); ++i) {
            AppDraw::DrawChara(g, GetMemberX(i), stage.Bottom() - 12, R::Body::WALK_D,
                               BodySet::GetFrame(R::Body::WALK_D, frame_, true), Character::FromId(At(members_, i)),
                               {.costume = Costumes::Travel});
        }
        DrawPerson(g, Character::Advisor(), Pose::Standing, stage.Right() - 26, stage.Bottom() - 2);
        DrawSpeech(g, "ﾌｧｲﾄ!!", stage.Right() - 26, stage.Bottom() - 2, 36);
    }

    // A copy of the list, so later changes to the competition's members don't alter the walk.
    const IntList members_;
};

}  // namespace

void screens::ShowCompetitionDeparture(CompetitionData& competition) {
    Notice::Show<CompetitionDeparture>(competition);
}

}  // namespace game
