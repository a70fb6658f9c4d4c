// Residents can take up another job from now on. A man and a woman show its clothes.
#include <utility>

#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/forms/screens/notices/notice.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/screens.h"

namespace game {

using library::Rect;

namespace {

// The job becomes available when the page is read. Its clothes can be shown before that because
// the drawing is handed the job directly.
class NewJob final : public Notice {
public:
    explicit NewJob(JobData& job)
        : Notice(TYPE_NEW_JOB, EventKind::Special, "新しい職業",
                 LT("新しい職業<co=3c64c8><0></co>に<br>転職可能になりました!!", job.name_)),
          job_(job) {}

private:
    // Fixed character ids, looked up at each drawing, so both must exist in the character data.
    static constexpr int32_t MAN = 50, WOMAN = 53;  // characters

    void OnRead() override {
        job_.ChangeState(JobData::STATE_FINDED);
        Pop();
    }

    void DrawPicture(Graphics& g) override {
        const Rect inside = DrawShowcase(g);
        // The two stand 12 pixels either side of the middle, 24 apart, and share one blink frame.
        for (const auto& [id, offset] : {std::pair(MAN, -12), std::pair(WOMAN, 12)}) {
            AppDraw::DrawCharaInJob(g, inside.Center().X + offset, inside.Bottom() - 9, R::Body::STAND_D, BlinkFrame(),
                                    Character::Get(id), &job_);
        }
    }

    JobData& job_;
};

}  // namespace

void screens::ShowNewJob(JobData& job) { Notice::Show<NewJob>(job); }

}  // namespace game
