// The jobs that a resident could try for. The pages are the residents; the left soft key switches the columns.
#include <algorithm>

#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/forms/parts/soft.h"
#include "game/forms/screens/people/abilities.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"

namespace game {

using library::At;
using library::Rect;

namespace {

// The page picks the resident and the cursor picks the job. A chosen job must differ from the
// present one, have its prerequisite mastered and be affordable before the confirmation opens.
// FindMissingJob serves the input, the colour of the rows and the hint alike, so the three agree
// on what is barred.
class JobChangeList final : public Screen {
public:
    explicit JobChangeList(Character& resident) : Screen(TYPE_JOBCHANGE_LIST) {
        // Somebody who is not in the residents' list yet is added at the end. The search below
        // therefore finds a match, and page_ is a valid index from the start.
        if (std::ranges::count(residents_, &resident) == 0) residents_.push_back(&resident);
        page_ = static_cast<int32_t>(std::ranges::find(residents_, &resident) - residents_.begin());
    }

private:
    static constexpr int32_t SHOW_JOB_H = 6;
    enum : int32_t { TAB_CHANCE, TAB_COST };

    // Needs page_ to be within residents_. The result changes with the page, so nothing may keep
    // it across a page turn.
    Character& Resident() const { return *At(residents_, page_); }

    // That has to be mastered first. Null: there is none left.
    const JobData* FindMissingJob(const JobData& job) const {
        // A job without a prerequisite gives null here and counts as open. Otherwise any rank
        // short of Master bars it. One step is checked: a prerequisite's own prerequisite is not
        // looked up.
        const JobData* const first = JobData::FromId(job.changeTermJob_);
        return first && At(Resident().jobRank_, first->id_) != Character::JobRanks::Master ? first : nullptr;
    }

    void OnUpdate() override {
        // The page turns first because the checks below ask for Resident(), which has to be the
        // one now shown.
        TurnPage(Count(residents_));
        ScrollControl(Count(jobs_), SHOW_JOB_H);
        if (Soft::KIRIKAE.IsPush()) tab_ = tab_ == TAB_CHANCE ? TAB_COST : TAB_CHANCE;
        // Null while nothing has been chosen. Choosing the present job is passed over without a
        // message.
        JobData* const job = Chosen(jobs_);
        if (!job || job->id_ == Resident().job_) return;
        // The prerequisite comes before the money, so a resident who fails on both counts is told
        // about the missing job.
        if (const JobData* const missing = FindMissingJob(*job)) {
            return Tell(LT("この職業へ転職するには、\n<0>を極めましょう", missing->name_));
        }
        if (!apdat_->CheckMoney(job->changeCost_)) return Tell("費用が不足しています");
        Push(screens::MakeJobChangeConfirm(Resident(), *job));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, LT("<0> 転職", Resident().name_), {.taller = -20, .pages = Count(residents_)});
        const Rect inside = window.Area;
        DrawFace(g, Resident(), inside.X, window.Header.Y - 2);
        const Pen label(g, Ink::HEADING);
        // The headings follow the same tab_ as DrawStanding and the last column of DrawRow; a new
        // tab has to be added in all three places.
        label.Center(tab_ == TAB_COST ? "都に" : "熟練", inside.Right() - 96, window.Header.Y, 42);
        label.Right("俸祿", inside.Right() - 42, window.Header.Y, 32);
        label.Right(tab_ == TAB_COST ? "費用" : "成功率", inside.Right() + 4, window.Header.Y, 42);
        DrawList(g, window, {.count = Count(jobs_), .rows = SHOW_JOB_H, .top = 9, .pitch = 18, .marker = true},
                 [&](int32_t row, int32_t y) { DrawRow(g, inside, *At(jobs_, row), y); });
        if (const JobData* const job = Selected(jobs_)) DrawHint(g, window, Explain(*job), Ink::BODY);
    }

    void DrawRow(Graphics& g, const Rect& inside, const JobData& job, int32_t y) const {
        const Character& resident = Resident();
        // The selection is compared by address, which works because the row's job and the selected
        // one both come from the pointers in jobs_.
        const bool is_present = job.id_ == resident.job_, is_selected = &job == Selected(jobs_);
        // The ground goes down before the texts so that they stay readable on it; the band around
        // it follows further down. Under the cursor the ground is left out.
        if (is_present && !is_selected) g.FillRect(inside.X - 2, y - 3, inside.Width + 4, 16, TAKEN_GROUND);
        const Pen pen(g, FindMissingJob(job) ? Ink::GREYED : Ink::BODY);
        pen.Left(job.name_, inside.X + 2, y, 68);
        DrawStanding(g, pen, job, inside.Right() - 96, y);
        pen.Money(resident.GetWage(job), inside.Right() - 42, y, 38);

        if (is_present) {
            g.DrawRect2(inside.X - 2, y - 3, inside.Width + 4, 16, TAKEN_BAND);
            if (!is_selected) DrawSprite(g, R::Com::Check(), inside.X - 13, y - 1);  // else the finger is there
            Pen(g, Ink::HEADING).Right("現職", inside.Right() - 1, y, 38);
        } else if (tab_ == TAB_COST) {
            pen.Price(job.changeCost_, inside.Right() - 1, y, 38);
        } else {
            // The call below writes the rank through the pointer, so it has to run before the
            // colour is picked. A negative rank shows the percentage in the lacking colour,
            // however high the figure is.
            int32_t rank = 0;
            const int32_t chance = resident.GetJobChangeRatio(job, &rank);
            Pen(g, rank < 0 ? Ink::LACKING : Ink::BODY).Right(std::to_string(chance) + "%", inside.Right() - 1, y, 38);
        }
    }

    // How many in the town have the job, or how far this resident has come in it.
    void DrawStanding(Graphics& g, const Pen& pen, const JobData& job, int32_t x, int32_t y) const {
        if (tab_ == TAB_COST) {
            // Counts the listed residents whose job_ equals this id. A job that nobody has leaves
            // the column blank instead of showing a zero.
            const auto workers = std::ranges::count(residents_, job.id_, &Character::job_);
            if (workers > 0) pen.Center(LT("<0>人", workers), x, y, 28);
        } else if (At(Resident().jobRank_, job.id_) == Character::JobRanks::None) {
            Pen(g, GAIN_INK).Center("初", x, y, 28);
        } else {
            DrawMastery(g, Resident(), job, x, y, 22);
        }
    }

    std::string Explain(const JobData& job) const {
        // A missing prerequisite outranks the rest on both tabs. After that the chance tab
        // explains the job, while the cost tab, whose column shows the price, gives the chance
        // here instead.
        if (const JobData* const missing = FindMissingJob(job)) return LT("<0>を極める必要があります", missing->name_);
        if (tab_ == TAB_CHANCE) return job.explain_;
        if (job.id_ == Resident().job_) return LT("現在の職業は<0>です", job.name_);
        const int32_t chance = Resident().GetJobChangeRatio(job);
        // 29 is written in red and 30 in blue, the same border as POOR_CHANCE on the confirmation
        // screen. The number stands in both places and has to be changed in both.
        return LT(chance < 30 ? "転職の予想成功率は <co=255,0,0><0>%</co>  です"
                              : "転職の予想成功率は <co=0,0,255><0>%</co>  です",
                  chance);
    }

    // Filled before the constructor's body runs, which searches it and may add to it.
    std::vector<Character*> residents_ = AppData::GetInstance().GetResidentsList();
    // Chosen once when the screen opens and fixed from then on, so row numbers keep their meaning
    // while it is open.
    const std::vector<JobData*> jobs_ =
        JobData::Select([](const JobData& job) { return job.state_ == JobData::STATE_FINDED; });
};

}  // namespace

screens::ScreenPtr screens::MakeJobChangeList(Character& resident) { return std::make_shared<JobChangeList>(resident); }

}  // namespace game
