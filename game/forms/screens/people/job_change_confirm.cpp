// Whether the player pays for a resident's trial. The fee is lost when it fails, and this asks again.
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/forms/screens/people/abilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"

namespace game {

using library::At;
using library::Rect;

namespace {

// The fee leaves the town's money once the player answers yes and the town can pay, before the
// trial screen opens, so a failed trial gives nothing back here. OnUpdate settles the answer, and
// OnDraw shows what it rests on: the overall chance and the fit of the single statuses. The
// resident and the job are held by reference and must outlive the screen.
class JobChangeConfirm final : public Screen {
public:
    JobChangeConfirm(Character& resident, JobData& job)
        : Screen(TYPE_JOBCHANGE_CONFIRM), resident_(resident), job_(job) {}

private:
    // The overall percentage and the icons of the statuses share this limit: 29 counts as poor, 30
    // no longer does.
    static constexpr int32_t POOR_CHANCE = 30;  // percent, and all below it

    void OnUpdate() override {
        StepSideways(select_, 2);
        if (!Decided()) return;
        if (select_ == NO) return OnBack();
        // The job list has already compared this cost with the money, but the deduction happens
        // here, so the check stands directly before it. A player who is short gets the message and
        // loses nothing.
        if (!apdat_->CheckMoney(job_.changeCost_)) return Tell("費用が不足しています");
        apdat_->SubMoney(job_.changeCost_, AppData::REPORT_ETC);
        LeadTo(screens::MakeJobChangeChallenge(resident_, job_));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window = DrawWindow(g, LT("<0>さん", resident_.name_), {.taller = -22});
        const Rect inside = window.Area;
        // Null for a resident without a job; the line below then reads "----" in place of the
        // name.
        const JobData* const present = resident_.GetJob();
        Pen(g, Ink::BODY)
            .Center(LT("<0>から<1>に挑戦", Words(present ? present->name_ : "----", job_.name_)), window.Header.X,
                    window.Header.Y, window.Box.Width());
        DrawButtons(g, window, {{"はい"}, {"いいえ"}}, select_);

        const FontScope font(g, SMALL_FONT);
        // Two columns with a gap of 10 between them: an inside width of 200 gives 95 for the
        // chance and the portrait, and 95 for the status boxes.
        const int32_t half = inside.Width / 2 - 5, chance = resident_.GetJobChangeRatio(job_);
        Pen(g, Ink::HEADING).Left("成功率", inside.X + 8, inside.Y, half - 44);
        Pen(g, chance < POOR_CHANCE ? Ink::LACKING : Ink::HEADING)
            .Right(std::to_string(chance) + "%", inside.X + half - 8, inside.Y, 26);
        DrawCandidate(g, {inside.X, inside.Y + 16, half, 58});
        // Boxes 18 high at steps of 19 leave one pixel between them; status 2 starts 38 below the
        // top.
        for (int32_t status = 0; status < Character::STATUS_END; ++status) {
            DrawAptitude(g, status, {inside.Right() - half, inside.Y + 19 * status, half, 18});
        }
        Pen(g, Ink::BODY)
            .Center(LT("<0>負担して挑戦させますか", YEN(job_.changeCost_)), inside.Center().X, inside.Bottom() - 10,
                    inside.Width);
    }

    void DrawCandidate(Graphics& g, const Rect& area) const {
        // One pixel larger than the area on each side and drawn before the clip is set, so that it
        // remains as a frame around the picture.
        g.FillRect(area.X - 1, area.Y - 1, area.Width + 2, area.Height + 2, Ink::GREYED);
        const ClipScope clip(g, area.X, area.Y, area.Width, area.Height);
        R::Event::Bg().DrawAnchor(g, area.Center().X, area.Center().Y, 0, anchor::MIDDLE);
        DrawPerson(g, resident_, Pose::Walking, area.Center().X, area.Bottom() - 4);
        DrawSpeech(g, "がんばるぞ", area.Center().X, area.Bottom() - 4, 32);
    }

    void DrawAptitude(Graphics& g, int32_t status, const Rect& box) const {
        enum : int32_t { POOR, FAIR, GOOD };
        DrawStatusBox(g, resident_, status, box);
        if (At(resident_.jobRank_, job_.id_) != Character::JobRanks::None) return;  // who has had it passes anyway
        const int32_t fit = resident_.GetJobChangeRatio(job_, status);
        // A fit of 29 gives POOR, 30 and 99 give FAIR, 100 and above give GOOD. The value goes on
        // as a number, so the order of the enum matters.
        AppDraw::DrawCompatiIcon(g, box.Right() - 37, box.Center().Y,
                                 fit < POOR_CHANCE ? POOR
                                 : fit < 100       ? FAIR
                                                   : GOOD,
                                 anchor::MIDDLE);
    }

    Character& resident_;
    JobData& job_;
};

}  // namespace

screens::ScreenPtr screens::MakeJobChangeConfirm(Character& resident, JobData& job) {
    return std::make_shared<JobChangeConfirm>(resident, job);
}

}  // namespace game
