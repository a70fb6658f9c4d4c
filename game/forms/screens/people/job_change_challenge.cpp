// A resident's trial for another job. Its outcome is drawn at the start, and told after some suspense.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/job_data.h"
#include "game/data/quest_data.h"
#include "game/forms/screens/shared/pictures.h"
#include "game/forms/screens/shared/screen.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/buildings/building.h"
#include "library/media/seb.h"
#include "library/types/graph.h"

namespace game {

using framework::VfUtil;
using library::At;
using library::Graph;
using library::Rect;
using library::Seb;

namespace {

// A trial goes from Trying through Waiting to Result, and frame_ starts again at each step.
// Bonuses is an entry of its own that no other stage leads to. The resident's job changes in
// TakeUpJob, which runs when a pass is announced, and not when the screen opens or closes.
class JobChangeChallenge final : public Screen {
public:
    enum class Stage { Trying, Waiting, Result, Bonuses };

    // is_granted fills passes_ beforehand, which settles the outcome before OnInit makes its draw.
    JobChangeChallenge(Character& resident, JobData& job, bool is_granted, const QuestData* quest,
                       Stage stage = Stage::Trying)
        : Screen(TYPE_JOBCHANGE_CHALLENGE),
          resident_(resident),
          job_(job),
          quest_(quest),
          passes_(is_granted),
          stage_(stage) {}

private:
    static constexpr int32_t STAGE_FRAMES = 50, SPEAK_FRAME = 10, SURPRISE_FRAME = 70;

    bool IsTold() const { return stage_ == Stage::Result && frame_ >= SPEAK_FRAME; }
    bool IsSurprised() const { return stage_ == Stage::Bonuses && frame_ >= SURPRISE_FRAME; }

    // With a quest it stays unfinished even after the result is told, because OpenJobToAll runs on
    // the press that closes the screen.
    bool IsUnfinished() const override { return !IsTold() || quest_; }  // luck cannot be tried again

    // The |= keeps a pass that was granted, whatever the draw says. With a ratio of 30, a draw of
    // 29 passes and one of 30 fails.
    void OnInit() override { passes_ |= VfUtil::Random(100) < resident_.GetJobChangeRatio(job_); }

    void OnUpdate() override {
        if (stage_ == Stage::Bonuses) {
            if (IsSurprised() && Decided()) Pop(RESULT_DONE);
        } else if (stage_ != Stage::Result) {
            // A press or 50 frames end either stage of suspense, so pressing shortens the wait
            // without touching the outcome.
            if (!Decided() && frame_ < STAGE_FRAMES) return;
            stage_ = stage_ == Stage::Trying ? Stage::Waiting : Stage::Result;
            // The next stage counts from zero. The result depends on it, since its announcement
            // waits for frame_ to be exactly SPEAK_FRAME.
            frame_ = 0;
        } else if (frame_ == SPEAK_FRAME) {
            // The equality lets this happen once. IsTold is already true on this frame, but this
            // branch is tested first, so the job is taken up before a press can close the screen.
            apdat_->PlayJingle(passes_ ? R::Sound::HAPPY : R::Sound::SAD);
            if (passes_) TakeUpJob();
        } else if (IsTold() && Decided()) {
            // The quest's job is opened before the screen closes. A failure closes with -1, by
            // which the caller can tell it from RESULT_DONE.
            if (passes_ && quest_) OpenJobToAll(*quest_);
            Pop(passes_ ? RESULT_DONE : -1);
        }
    }

    void TakeUpJob() {
        resident_.job_ = job_.id_;
        Character::JobRanks& rank = At(resident_.jobRank_, job_.id_);
        // The rank is raised to Beginner at the least, so whoever returns to a job keeps a higher
        // rank won there before.
        rank = std::max(rank, Character::JobRanks::Beginner);

        Human* const walker = apdat_->SearchHuman(resident_);
        // A resident need not be walking about, and a walker need not have a goal. Both cases end
        // here without sending anybody home.
        const Building* const goal = walker ? walker->TargetBuild() : nullptr;
        if (goal && goal->Check(ChipModel::FLAG_WORKSHOP)) walker->ReturnHome();  // that was the old workplace
    }

    void OpenJobToAll(const QuestData& quest) {
        // Changes the state only from undiscovered, so a job that is further along is not set
        // back.
        if (job_.state_ == JobData::STATE_UNFINDED) job_.ChangeState(JobData::STATE_FINDED);
        // Set before the event below is run, so that the client is already in place when it
        // starts.
        S::TalkChara = quest.client_;
        apdat_->ExecEvent(EventData::ID_JOBCHANGE_QUEST_COMPLETE, job_.name_);
        const Character* const client = Character::FromId(quest.client_);
        apdat_->TryExecEvent(EventData::ID_JOBCHANGE_OPEN,
                             Words(client ? client->name_ : resident_.name_,
                                   ChipModel::Get(ChipModel::ID_TOWN_HALL).name_, YEN(resident_.GetWage(job_))));
    }

    void OnDraw(Graphics& g) override {
        const WindowInfo window =
            DrawWindow(g, LT("<0>さん", resident_.name_),
                       {.taller = -22, .header = WindowShape::NARROW, .footer = WindowShape::NARROW});
        DrawScene(g, window.Center(), window.Area.Y);
        DrawWords(g, window.Area);
        if (IsTold() || IsSurprised()) DrawPushMark(g, window);
        DecideByAnyTap();
    }

    void DrawScene(Graphics& g, int32_t x, int32_t top) const {
        // Before the result is told both are false, so the face, the background and the still
        // figures give nothing away. The stage of bonuses is glad from its first frame.
        const bool is_glad = stage_ == Stage::Bonuses || (IsTold() && passes_), is_sad = IsTold() && !passes_;
        Seb& scene = R::Event::Bg();
        const Rect size = scene.GetBRect(0);
        const int32_t feet = top + size.Height - 6;
        scene.DrawAnchor(g, x, top, is_sad ? 1 : 0, anchor::CENTER);
        // The figures stay on their first picture until there is something to cheer about, and are
        // left out after a failure.
        if (!is_sad) DrawSprite(g, R::Event::MiniHappy(), x - size.Width / 2, top, is_glad ? frame_ : 0);
        DrawPerson(g, resident_, Pose::FacingRight, x, feet,
                   IsSurprised() ? FaceFlag::OpenEye | FaceFlag::OpenMouth
                   : is_glad     ? FaceFlag::SmileEye
                   : is_sad      ? FaceFlag::LineEye
                                 : 0);
        // Taking SPEAK_FRAME off starts the effect at its first picture when the result is told.
        if (IsTold() && passes_) DrawEffect(g, R::Effect::ItemUseSuccess(), x, feet - 12, frame_ - SPEAK_FRAME);
        if (const std::string_view words = GetSpeech(); !words.empty()) DrawSpeech(g, words, x, feet, 35);
    }

    // The answers are literals, so the view stays valid after the return. An empty one means that
    // no balloon is drawn.
    std::string_view GetSpeech() const {
        if (IsSurprised()) return "なんと!!";
        if (IsTold()) return passes_ ? "やったー♪" : "しょんぼり…";
        return stage_ == Stage::Waiting && frame_ >= SPEAK_FRAME ? "ドキドキ…" : "";
    }

    void DrawWords(Graphics& g, const Rect& inside) const {
        const FontScope font(g, SMALL_FONT);
        // Two lines of text stand 26 and 10 above the lower edge. The single line of the waiting
        // stage goes between them, at 18.
        const int32_t x = inside.Center().X, first = inside.Bottom() - 26, second = inside.Bottom() - 10;
        const Pen pen(g, Ink::BODY);
        if (stage_ == Stage::Trying) {
            pen.Center(LT("<0>に挑戦中", job_.name_), x, first, inside.Width);
            // The gauge is full after 40 frames, so it rests for the last ten of the stage unless
            // a press cuts it short.
            AppDraw::DrawGauge(g, x - 50, second, 100, Graph::Easing(0, 100, 40, frame_, 0), 0);
        } else if (IsTold()) {
            Pen(g, passes_ ? GAIN_INK : Ink::LACKING)
                .Center(passes_ ? "おめでとう!!合格です!!" : "不合格でした…", x, first, inside.Width);
            pen.Center(passes_ ? LT("<0>に転職しました", job_.name_) : "めげずに頑張りましょう", x, second,
                       inside.Width - 20);
        } else if (stage_ == Stage::Waiting && frame_ >= SPEAK_FRAME) {
            pen.Center("結果発表です…", x, (first + second) / 2, inside.Width);
        } else if (stage_ == Stage::Bonuses && frame_ >= SPEAK_FRAME) {
            DrawBonuses(g, inside, first);
            if (IsSurprised()) pen.Center("能力もアップしました!!", x, second, inside.Width - 20);
        }
    }

    // Beside each value its gain flashes. Then the new value rolls up into the place of the old one.
    void DrawBonuses(Graphics& g, const Rect& inside, int32_t y) const {
        constexpr int32_t FIGURES = 34;  // the room for a value and its gain
        constexpr int32_t LINE = 12, ROLL_FRAME = 50, ROLL = 14, FLASH_PITCH = 14, FLASH = 6;
        // The shift is 0 up to frame 50, 7 at frame 57 and 14 from frame 64 on, so the roll is
        // over before the surprise at frame 70.
        const int32_t rolled = std::clamp(frame_ - ROLL_FRAME, 0, ROLL), count = Count(job_.statusBonus_);
        // Lit in frames 10 to 15, 24 to 29 and 38 to 43: three flashes before the roll. The caller
        // starts at SPEAK_FRAME, so the remainder is not negative.
        const bool is_lit = frame_ < ROLL_FRAME && (frame_ - SPEAK_FRAME) % FLASH_PITCH < FLASH;
        const ClipScope line(g, inside.X, y, inside.Width, LINE);
        for (int32_t i = 0; i < count; ++i) {
            const auto column = VfUtil::GetDivisionArea(inside.X + 10, inside.Right() - 10, 0, i, count);
            const int32_t x = column.Center(), right = x + 20;
            // Each entry is a pair of a status and its gain.
            const int32_t status = At(At(job_.statusBonus_, i), 0), gain = At(At(job_.statusBonus_, i), 1);
            const int32_t value = resident_.GetStatus(status);
            Pen(g, Ink::HEADING).Right(At(Character::STATUSNAMES, status), x, y, column.Width() - FIGURES);
            DrawNumber(g, R::Com::NumLand1(), value, right, y - rolled, anchor::RIGHT);
            // The sum is only drawn, not stored. Were the gain added to the resident before the
            // screen closes, it would be counted twice here.
            DrawNumber(g, R::Com::NumLand2(), value + gain, right, y + ROLL - rolled, anchor::RIGHT);
            if (is_lit) Pen(g, GAIN_INK).Left("+" + std::to_string(gain), right + 2, y, 16);
        }
    }

    Character& resident_;
    JobData& job_;
    const QuestData* const quest_;  // whose reward the job is; null: none
    bool passes_;
    Stage stage_;
};

}  // namespace

screens::ScreenPtr screens::MakeJobChangeChallenge(Character& resident, JobData& job) {
    return std::make_shared<JobChangeChallenge>(resident, job, /*is_granted=*/false, nullptr);
}

screens::ScreenPtr screens::MakeJobChangeBonuses(Character& resident, JobData& job) {
    return std::make_shared<JobChangeChallenge>(resident, job, /*is_granted=*/true, nullptr,
                                                JobChangeChallenge::Stage::Bonuses);
}

// Begins at Trying like an ordinary trial, so the player sees the same suspense although the pass
// is certain.
void screens::ShowGrantedJobChange(Character& resident, JobData& job, QuestData* quest) {
    AppData::GetInstance().Push(std::make_shared<JobChangeChallenge>(resident, job, /*is_granted=*/true, quest));
}

}  // namespace game
