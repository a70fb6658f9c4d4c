// The town is invited to another competition.
#include "game/data/competition_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/state/screens.h"

namespace game {

namespace {

// The competition opens when the page is read, so until then it keeps its earlier state while its
// name and image are already on show.
class NewCompetition final : public Notice {
public:
    explicit NewCompetition(CompetitionData& competition)
        : Notice(TYPE_NEW_COMPETITION, EventKind::Special, "新しい競技会",
                 LT("新しい競技会<br><co=3c64c8><0></co>へ<br>参加可能になりました!!", competition.GetName())),
          competition_(competition) {}

private:
    void OnRead() override {
        competition_.ChangeState(CompetitionData::STATE_FINDED);
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        competition_.DrawImage(g, Stage().Center().X, Stage().Center().Y, anchor::MIDDLE);
    }

    // Held by reference, because reading the page changes the competition itself; it must outlive
    // the notice.
    CompetitionData& competition_;
};

}  // namespace

void screens::ShowNewCompetition(CompetitionData& competition) { Notice::Show<NewCompetition>(competition); }

}  // namespace game
