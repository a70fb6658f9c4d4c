// What slides in at the sides of the screen.
#include "game/data/character.h"
#include "game/data/job_data.h"
#include "game/data/quest_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/drawing/hud.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/app_draw.h"
#include "game/shared/draw_scopes.h"
#include "game/shared/g_util.h"
#include "game/shared/seb_sets.h"
#include "game/state/app_data.h"
#include "library/app/touch/touch_event.h"
#include "library/media/seb.h"
#include "library/media/text_layout.h"
#include "library/types/graph.h"

namespace game::hud {

using library::Graph;
using library::Graphics;
using library::TouchEvent;

namespace {

// Draws what slides over the town view: four corner clouds that part, request panels coming from
// the left, and the job master's window and the development notice coming from the right. Places
// come from Graph::Easing, fed with a frame count. The clouds advance their own count here, so
// they need one call in each drawn frame; the other counts are read from S, AppData or
// form.notices_. The request panels and the master's window register their touch area at the place
// just drawn, so it moves with them. The master's typed text is kept in form.notices_ between
// frames.
constexpr int32_t CLOUD_FRAMES = 10;

constexpr int32_t QUEST_WIDTH = 90, QUEST_HEIGHT = 21;
constexpr float QUEST_TOP = 20;

// The window starts to leave at 105 and takes 10 frames for it, so by frame 115 it is outside the
// screen again.
constexpr int32_t MASTER_SPARKLE = 10, MASTER_JUMP = 20, MASTER_LEAVE = 105;  // frames of the notice
constexpr int32_t BODY_STAND = 3, BODY_CHEER = 7;

constexpr int32_t NOTICE_SLIDE = 5;                    // frames
constexpr int32_t NOTICE_TOP = 42, NOTICE_PITCH = 22;  // below the requests

// --- Requests -----------------------------------------------------------------------------------------------

// The others of its kind that are under way are its further pages.
void OpenQuest(GameForm& form, const TouchEvent& e) {
    if (e.type != TouchEvent::TYPE_UP) return;
    // The component's value is the quest id that DrawQuestPanel gave to AddTouch.
    QuestData& quest = QuestData::Get(e.component->value);
    // The tapped quest is left out by address and then put in front, so it is the first page and
    // does not appear twice.
    std::vector<QuestData*> quests = QuestData::Select([&](const QuestData& other) {
        return &other != &quest && other.type_ == quest.type_ && other.state_ == QuestData::STATE_CHALLENGE;
    });
    quests.insert(quests.begin(), &quest);
    form.Push(screens::MakeQuest(std::move(quests)));
}

// The frame picture is drawn at half size, but the portrait keeps its own scale of 0.8 and is
// clipped to the box so that it cannot spill over the panel. With a count of 0 or 1 no number is
// drawn.
void DrawQuestFace(Graphics& g, const QuestData& quest, const library::Rect& face, int32_t count) {
    const library::RectF box = face;
    {
        const ScaleScope half(g, 0.5f);
        R::Game::QuestFace().Draw(g, box.X, box.Y, 0, -1);
    }
    {
        const ClipScope clip(g, box.X, box.Y, box.Width, box.Height);
        quest.DrawImage(g, face.X, face.Y, face.Width, face.Height, 0.8f,
                        {0, quest.type_ == QuestData::Types::Invest ? 0 : 1});
    }
    if (count < 2) return;
    const ScaleScope half(g, 0.5f);
    GUtil::DrawNumImage(g, R::Com::Num18(), {.header = "c", .value = count}, box.X - 1, box.Bottom(),
                        Graphics::ANCHOR_BOTTOM);
}

void DrawQuestProgress(Graphics& g, const QuestData& quest, float x) {
    // An invitation has two stages: until human_ is set the quest's own progress text is shown,
    // and after that the text for a guest who is staying.
    const bool is_staying = quest.type_ == QuestData::Types::Invite && quest.human_;
    g.SetColor(Ink::BODY);
    g.DrawText(is_staying ? "滞在中" : quest.GetProgressText(), x + 25, QUEST_TOP + 12, 61, Graphics::ANCHOR_RIGHT);

    bool is_complete = false;
    // Called for its out parameter alone, which tells whether the gauge is still wanted.
    quest.GetProgress(is_complete);
    if (quest.type_ != QuestData::Types::Invest || is_complete) return;
    // The elapsed time is mapped onto 0 to 100 over the length of the investment. One that runs
    // from time 200 to 600 has at time 300 used 100 of its 400 units.
    const int64_t percent = Graph::Easing(int64_t{0}, int64_t{100}, quest.endInvestTime_ - quest.beginInvestTime_,
                                          S::Gametime - quest.beginInvestTime_, 0);
    const ScaleScope flat(g, 1, 0.5f);
    AppDraw::DrawGauge(g, x + 29, QUEST_TOP + 13, 26, static_cast<float>(percent), 0);
}

// `count` is how many of its kind are under way.
void DrawQuestPanel(GameForm& form, Graphics& g, const QuestData& quest, int32_t place, int32_t count) {
    // Both places start at -90, fully outside the left edge, and differ in where they stop: place
    // 0 at 2 and place 1 at 1 * 91 + 2 = 93, which leaves a gap of one pixel between the panels.
    const int32_t left =
        Graph::Easing(-QUEST_WIDTH, place * (QUEST_WIDTH + 1) + 2, NOTICE_SLIDE, S::ChallengeQuestFrame.Value(), 80);
    const auto x = static_cast<float>(left);
    R::Com::Questbox().Draw(g, x, QUEST_TOP, 0, -1);
    DrawQuestFace(g, quest, {left + 3, library::ToInt(QUEST_TOP) + 2, 20, 17}, count);
    const FontScope font(g, 7);
    g.SetColor(Ink::HEADING);
    g.DrawText(quest.GetName(), x + 27, QUEST_TOP + 3, 59, Graphics::ANCHOR_LEFT);
    DrawQuestProgress(g, quest, x);

    // Id and value are the pair registered below, so a touch lights up this panel and not its
    // neighbour. The second picture of the box is added over the finished panel, text included.
    if (form.view_->CheckTouch(GameView::ID_QUEST, quest.id_)) {
        const RenderModeScope half(g, Graphics::OP_ADD, 128, 128);
        R::Com::Questbox().Draw(g, x, QUEST_TOP, 1, -1);
    }
    GameView::AddTouch(g, GameView::ID_QUEST, x, QUEST_TOP, QUEST_WIDTH, QUEST_HEIGHT, quest.id_,
                       OnTouch(form, OpenQuest, library::TouchOption::FLAG_SAME_ID));
}

// --- A job's master -----------------------------------------------------------------------------------------

std::string DescribeMastery(const JobData& job) {
    std::string text;
    for (const IntList& bonus : job.statusBonus_) {
        if (!text.empty()) text += "<br>";
        text += Macro::LT(library::At(Character::STATUSNAMES, library::At(bonus, 0))) +
                " <pic=space,3><pic=num18_2,11,0,0,1><pic=num18_2," + std::to_string(library::At(bonus, 1)) + ",0,0,1>";
    }
    return job.statusBonus_.size() == 1 ? text + "<br>" + Macro::LT("アップ!!") : text;
}

std::unique_ptr<library::TextLayout> MakeMasterText(float width) {
    auto text = std::make_unique<library::TextLayout>(true, true);
    text->SetSize(width, 20);
    text->SetLineSpace(4);
    text->SetColor(Rgb(44, 31, 22));
    text->SetFontSize(8);
    text->SetSpeed(500);
    return text;
}

// It is typed out, unless the player has hurried it or comes late.
library::TextLayout& TurnMasterPage(GameForm& form, const JobData& job, int32_t frame, float width) {
    if (!form.notices_.textJobMaster_) form.notices_.textJobMaster_ = MakeMasterText(width);
    library::TextLayout& text = *form.notices_.textJobMaster_;
    const int32_t page = frame < GameForm::JOB_MASTER_BONUS ? GameForm::JOB_MASTER_TEXT : GameForm::JOB_MASTER_BONUS;
    // While the page stays the same the layout must not be set again, or the typing would start
    // over in every frame.
    if (std::exchange(form.notices_.jobMasterPage_, page) == page) return text;
    text.SetText(page == GameForm::JOB_MASTER_TEXT ? Macro::LT("<0>を<br>極めました!!", job.name_)
                                                   : DescribeMastery(job));
    // The exchange stands first so that a skip is used up even when the page is late anyway. On
    // time means frame == page, and then the text is typed out.
    if (std::exchange(form.notices_.jobMasterSkip_, false) || frame > page) text.Flush();
    return text;
}

void DrawMaster(Graphics& g, const Character& master, const JobData& job, int32_t frame, float x, float y) {
    const bool cheers = frame >= MASTER_JUMP;
    const int32_t body = cheers ? BODY_CHEER : BODY_STAND;
    AppDraw::DrawCharaInJob(g, x, y, body, BodySet::GetFrame(body, frame, true), master, &job,
                            cheers ? FaceFlag::SmileEye | FaceFlag::OpenMouth : 0);
    library::Seb& sparkle = R::Effect::Repair();
    // Each picture of the sparkle lasts two frames: frames 10 and 11 give step 0, 12 and 13 give
    // step 1. The test of the frame is needed as well, because division rounds toward zero and
    // frame 9 would also give step 0.
    const int32_t step = (frame - MASTER_SPARKLE) / 2;
    if (frame >= MASTER_SPARKLE && step < sparkle.Length()) sparkle.Draw(g, x, y - 12, step, -1);
}

}  // namespace

// Does not look at cloudShow_ itself but clears it: GameForm::Init sets the count to 0, the draws
// use 0 to 9, and the tenth one turns the flag off. The width of the first cloud sets the distance
// for all four.
void DrawClouds(GameForm& form, Graphics& g) {
    library::Seb& clouds = R::Game::Cloud();
    const auto gone =
        static_cast<float>(Graph::Easing(0, clouds.GetBRect(0).Width, CLOUD_FRAMES, form.notices_.cloudFrame_, 0));
    const float left = -gone, right = static_cast<float>(form.view_->GetGameWidth()) + gone;
    const auto bottom = static_cast<float>(form.view_->GetGameHeight());
    clouds.DrawAnchor(g, left, 0, 0, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_TOP);
    clouds.DrawAnchor(g, right, 0, 1, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP);
    clouds.DrawAnchor(g, left, bottom, 2, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM);
    clouds.DrawAnchor(g, right, bottom, 3, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_BOTTOM);
    form.notices_.cloudShow_ = ++form.notices_.cloudFrame_ < CLOUD_FRAMES;
}

void DrawChallengeQuest(GameForm& form, Graphics& g) {
    const QuestData* const shown = QuestData::FromId(form.apdat_->GetShowChallengeQuestId());
    // With no request to show, the investment panel stays away too, since its search needs the id
    // of the first.
    if (!shown || SubForm::Find(SubForm::TYPE_MAIN_MENU)) return;
    DrawQuestPanel(form, g, *shown, 0, 0);
    // Filled in by the search below, so it is valid by the time the second panel is drawn. The
    // first panel gets 0 and so carries no number.
    int32_t count = 0;
    if (const QuestData* const investment =
            QuestData::FromId(form.apdat_->GetChallengeInvestQuestId(count, shown->id_)))
        DrawQuestPanel(form, g, *investment, 1, count);
}

// Shows the front of the queue and neither advances its frame nor removes it.
void DrawJobMaster(GameForm& form, Graphics& g) {
    if (form.apdat_->jobMasterTask_.empty()) return;
    const auto [chara_id, job_id, frame] = form.apdat_->jobMasterTask_.front();
    const Character& master = Character::Get(chara_id);
    const JobData& job = JobData::Get(job_id);
    library::Seb& window = R::Game::Jobmaxwindow();
    library::Rect place = window.GetBRect(0);
    // The first easing pulls the window in, the second pushes it out again from frame 105. With a
    // view 240 wide and a window of 100 it starts at 241, rests at 141 and ends at 241.
    place.X = form.view_->GetGameWidth() + 1 - Graph::Easing(0, place.Width, 10, frame, 80) +
              Graph::Easing(0, place.Width, 10, frame - MASTER_LEAVE, -80);
    // Moves down a row, from 42 to 64, while the development notice takes the upper one.
    place.Y = NOTICE_TOP + (form.notices_.townDevUpShow_ ? NOTICE_PITCH : 0);
    const library::RectF box = place;

    window.Draw(g, box.X, box.Y, 0, -1);
    {
        const FontScope font(g, 8);
        g.DrawString(Macro::LT("<0>さん", master.name_), box.Center().X, box.Y + 3, Graphics::ANCHOR_CENTER,
                     Graphics::WHITE);
    }
    DrawMaster(g, master, job, frame, box.X + 16, box.Bottom() - 5);
    if (frame >= GameForm::JOB_MASTER_TEXT) {
        constexpr int32_t TEXT_LEFT = 32;  // clear of the master's tool
        library::TextLayout& text = TurnMasterPage(form, job, frame, box.Width - TEXT_LEFT - 1);
        text.Draw(g, box.X + TEXT_LEFT, box.Y + 23);
        // Advances the typing after the drawing, so the text moves on by one step for each drawn
        // frame.
        text.Frame();
    }
    const auto skip = [](GameForm& play, const TouchEvent& e) {
        if (e.type == TouchEvent::TYPE_CLICK) play.SkipJobMaster();
    };
    GameView::AddTouch(g, GameView::ID_DLGSEL, box.X, box.Y, box.Width, box.Height, GameView::VALUE_DUMMY,
                       OnTouch(form, skip, library::TouchOption::FLAG_TOUCH_LIGHT));
}

// The caller has to check townDevUpShow_. The box is drawn at half scale, hence the halved width.
void DrawDevelopNotice(const GameForm& form, Graphics& g) {
    const int32_t frame = form.notices_.townDevUpFrame_, width = R::Com::LoadBox().GetBRect(0).Width / 2;
    const int32_t shown =
        Graph::Easing(0, width + 2, NOTICE_SLIDE, frame, 80) -
        Graph::Easing(0, width + 2, NOTICE_SLIDE, frame - GameForm::TOWNDEVUP_SHOW + NOTICE_SLIDE, -80);
    const auto left = static_cast<float>(form.view_->GetGameWidth() - shown), right = left + static_cast<float>(width);
    {
        const ScaleScope scale(g, 0.5f, 0.4f);
        R::Com::LoadBox().Draw(g, left, NOTICE_TOP, 0, -1);
    }
    const FontScope font(g, 10);
    g.SetColor(Graphics::WHITE);
    g.DrawStringBold("発展度", left + 6, NOTICE_TOP + 5, Rgb(119, 115, 255));
    GUtil::DrawNumImage(g, R::Num::Develop(), form.notices_.townDevUpValue_, right - 20, NOTICE_TOP + 4,
                        Graphics::ANCHOR_RIGHT);
    // The arrow bobs by one pixel: it hangs at 45 in frames 0 to 9, at 44 in frames 10 to 19, and
    // so on.
    R::Game::Up().DrawAnchor(g, right - 5, static_cast<float>(NOTICE_TOP + 3 - frame / 10 % 2), 0,
                             Graphics::ANCHOR_RIGHT);
}

}  // namespace game::hud
