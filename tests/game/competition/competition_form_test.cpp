// Whole contests, as the player goes through them.
#include "engine/input/input.h"
#include "game/data/event_data.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/screens.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "tests/game/competition/contest_test.h"
#include "tests/swallowed.h"

namespace game {
namespace {

enum class Hand { Finger, Keyboard, Controller };

// `row` is the index given to CompetitionData::Get(). `wins` decides both how strong the champions
// are and whether any move is made. `name` ends up in the test's name and in those of its
// pictures, so it must be unique and made of letters, digits or underscores.
struct Visit {
    std::string name;
    int32_t row;
    bool wins;
    Hand hand;
    RunningGame::Device device;
};

void PrintTo(const Visit& visit, std::ostream* out) { *out << visit.name; }

class VisitTest : public ContestTest, public testing::WithParamInterface<Visit> {
protected:
    VisitTest() : ContestTest(GetParam().device) { SetPainting(false); }

    // Goes through the menus as a player would. With all other contests hidden, the first Select
    // falls on this one. A failed ASSERT returns from here alone, which is why the test wraps the
    // call in ASSERT_NO_FATAL_FAILURE.
    void Enter(CompetitionData& contest) {
        for (CompetitionData* row : CompetitionData::data()) row->state_ = CompetitionData::STATE_HIDE;
        contest.state_ = CompetitionData::STATE_FINDED;
        CloseScreens();
        App().On(SaveData::FLAG_COMPETITION);
        for (const char* entry : {"メニュー", "運営", "大会参加"}) TapText(entry);
        ASSERT_EQ(TopName(), "TYPE_COMPETITION_SELECT");
        Press(Keys::Select);
        Frames(5);
        // The list moves down between two choices but not before the first: for three members it
        // is Select, Down, Select, Down, Select. The Select after the loop confirms the team.
        for (int32_t i = 0; i < contest.GetMemberMax(); ++i) {
            if (i > 0) Press(Keys::Down);
            Press(Keys::Select);
        }
        Press(Keys::Select);
        ASSERT_EQ(contest.state_, CompetitionData::STATE_READY);
        CloseScreens();
        // Afterwards the contest may still need time or a screen dismissed, so the loop runs
        // frames while the play screen is on top and presses Select otherwise.
        Ticks(500);
        while (!App().frmComp_ && ++frames_ < PATIENCE) IsPlayOnTop() ? Frames() : Press(Keys::Select);
    }

    // Does one thing a step until the form closes or patience runs out. The order of the cases
    // matters: screens lying over the form are dealt with first, since a move would not reach it
    // through them.
    void Compete(CompetitionForm& form) {
        constexpr int32_t TIME_TO_READ = 150, STEPS_A_SHOT = 20;
        for (int32_t step = 0; form.state_ != form.STATE_CLOSE && ++frames_ < PATIENCE; ++step) {
            // Whoever is to lose makes no move at all, so presses_ stays 0.
            const std::optional<Move> move = GetParam().wins ? ChooseMove(form) : std::nullopt;
            // Set before the step acts, so that the frame it runs is painted when a shot is due at
            // its end.
            SetPainting(step % STEPS_A_SHOT == 0);
            if (TopName() == "TYPE_POEM_FORMATION") StartPoetry();
            else if (Top() != &form) Press(Keys::Select);
            else if (form.IsIn(Scenes::Result) && form.frame_ >= TIME_TO_READ) GoOn();
            else if (move) Make(*move, form);
            else Frames();
            // Counting from 1000 keeps the numbers at four digits, so that sorting by name is
            // sorting by time: step 0 gives 1000, step 40 gives 1002.
            if (step % STEPS_A_SHOT == 0) Shot(GetParam().name + "_" + std::to_string(1000 + step / STEPS_A_SHOT));
        }
    }

    // Moves made in the game. A press that merely shifts the selection is not counted.
    int32_t presses_ = 0;

private:
    // Rounds of waiting, shared by Enter() and Compete() through frames_: what the first uses up,
    // the second lacks.
    static constexpr int32_t PATIENCE = 5000;

    // Looks for the entry in the language being played and taps half a letter in from its corner:
    // text of size 24 at (100, 40) is tapped at (112, 52).
    void TapText(const char* japanese) {
        Frames(8);
        const auto text = std::ranges::find(Texts(), Macro::LT(japanese), &engine::DrawnText::text);
        ASSERT_NE(text, Texts().end()) << japanese;
        Do("tap " + std::to_string(static_cast<int>(text->x) + text->size / 2) + " " +
           std::to_string(static_cast<int>(text->y) + text->size / 2));
    }

    // Painting need not be turned off again here, as Compete() sets it anew at each step.
    void StartPoetry() {
        SetPainting(true);
        Frames(5);
        Shot(GetParam().name + "_order");
        Press(framework::VfSoftLabel::MODORU);
        Frames(5);
        Press(Keys::Select);
    }

    void GoOn() {
        if (GetParam().hand == Hand::Finger) return TapArea(GameView::ID_DLGCMD, 0);
        Do(GetParam().hand == Hand::Keyboard ? "key return" : "pad a");
    }

    void Make(Move move, CompetitionForm& form) {
        // Keys and pad act on the selected button, so a move on another one first costs a press to
        // the right. The move itself is then dropped, and Compete() chooses afresh in the next
        // step, when the moment may have passed.
        if (GetParam().hand != Hand::Finger && move.key == Keys::Select && form.select_ != move.button) {
            Flick({Keys::Right, 0});
            EXPECT_EQ(form.select_, move.button);
            return Frames();
        }
        Flick(move);
        ++presses_;
        const int32_t latest =
            GetParam().hand == Hand::Finger ? 2 : 0;  // frames; a lifted finger clicks in the next one
        // With keys or pad the answer is due by the frame that Flick() has already run.
        EXPECT_TRUE(RunUntil([&] { return HasAnswered(form); }, latest))
            << "press " << presses_ << " at step " << form.frame_;
    }

    // Each game shows in its own way that it took the press. The last cast is to a reference, so a
    // form of any other type throws instead of passing for an answer.
    static bool HasAnswered(const CompetitionForm& form) {
        if (const auto* sumo = dynamic_cast<const SumoForm*>(&form)) return !sumo->CanAct(SumoForm::Actions::Guard);
        if (const auto* race = dynamic_cast<const KeibaForm*>(&form))
            return race->my_->IsDashing() || race->my_->IsChangingLine();
        if (const auto* poetry = dynamic_cast<const PoemForm*>(&form)) return !poetry->CanCheer();
        // value() throws when there is no ball.
        const KemariForm::Ball& ball = dynamic_cast<const KemariForm&>(form).ball_.value();
        // A kick still to come is reserved with the player the ball is going to. If it has already
        // been carried out, the ball has left him and he is its from_; then it must be at most two
        // frames old and Great.
        return ball.to_->reservedKickTiming_ != KemariForm::KickTimings::None ||
               (ball.from_ && ball.from_->kickAfterFrame_ <= 2 &&
                ball.from_->kickAfterTiming_ == KemariForm::KickTimings::Great);
    }

    // The shortest press there is: it is over before the one frame that follows.
    void Flick(Move move) {
        using engine::PadButton;
        static const std::map<Keys, std::pair<int, PadButton>> CONTROLS = {
            {Keys::Select, {engine::KEY_RETURN, PadButton::A}},
            {Keys::Up, {engine::KEY_UP, PadButton::Up}},
            {Keys::Down, {engine::KEY_DOWN, PadButton::Down}},
            {Keys::Left, {engine::KEY_LEFT, PadButton::Left}},
            {Keys::Right, {engine::KEY_RIGHT, PadButton::Right}}};
        const auto [key, button] = CONTROLS.at(move.key);
        engine::Input& input = Host().host.input;
        // Press and release both arrive before the frame runs. A finger goes by the move's button,
        // the other hands by its key.
        for (const bool isDown : {true, false}) {
            // Made anew each time, so that no other button is held.
            engine::PadState pad;
            pad.connected = true;
            pad.buttons[static_cast<std::size_t>(button)] = isDown;
            if (GetParam().hand == Hand::Keyboard) input.OnKey(key, isDown);
            else if (GetParam().hand == Hand::Controller) input.OnPad(pad);
            else Touch(0, move.button, isDown ? engine::TouchPhase::Began : engine::TouchPhase::Ended);
        }
        Frames();
    }

    int32_t frames_ = 0;
};

TEST_P(VisitTest, LeadsFromTheEntryToThePrize) {
    NewGame();
    CompetitionData& contest = CompetitionData::Get(GetParam().row);
    // Multiplied before it is divided, as these are integers: a power_ of 101 gives 151, where 3 /
    // 2 alone would be 1.
    MakeChampions(GetParam().wins ? contest.power_ * 3 / 2 : 5);
    ASSERT_NO_FATAL_FAILURE(Enter(contest));
    // A shared pointer of our own: the app has let go of the form by the end, yet its resultRank_
    // is still read.
    const std::shared_ptr<CompetitionForm> form = App().frmComp_;
    ASSERT_TRUE(form);
    // Read before the contest is held, since a victory changes its level_.
    const IntList prizes = {contest.GetPrize(1), contest.GetPrize(2), contest.GetPrize(3), contest.GetPrize(4)};

    Compete(*form);
    EXPECT_EQ(form->resultRank_ == 1, GetParam().wins);
    EXPECT_EQ(presses_ > 0, GetParam().wins);
    const auto is_playing = [](int32_t sound) {
        return R::Sound::GetSound(sound)->GetState() == library::SoundBase::PLAYING;
    };
    // Compared both ways: a race must be heard, and the other three games must have no horses in
    // them. It has to come before CloseScreens().
    EXPECT_EQ(is_playing(R::Sound::HORSE1) || is_playing(R::Sound::HORSE2) || is_playing(R::Sound::HORSE3),
              contest.type_ == CompetitionData::Types::Keiba)
        << "The horses are heard until the stage has closed.";
    SetPainting(false);
    CloseScreens();
    Ticks(300);
    EXPECT_THAT(library::SoundPlayer::GetInstance().GetPlayingList(),
                testing::ElementsAre(R::Sound::GetSound(App().GetMainBGM())));
    const int64_t paid = App().recordReports_[AppData::REPORTTERM_YEAR][AppData::REPORTTYPE_IN][AppData::REPORT_PRIZE];
    // All ranks from the fourth down share the last prize: rank 1 reads index 0, rank 6 reads
    // index 3.
    EXPECT_EQ(paid, prizes.at(std::min(form->resultRank_, 4) - 1));
    EXPECT_EQ(contest.level_, GetParam().wins ? 2 : 1);
    EXPECT_FALSE(App().frmComp_);
    // Those who took part must have been released from the contest.
    for (const int32_t member : contest.member_)
        EXPECT_NE(App().SearchHuman(Character::Get(member))->state_, Human::STATE_COMPETITION);
}

// Each game is won with every hand, and lost once.
std::vector<Visit> MakeVisits() {
    const RunningGame::Device wideJa{1280, 720, "ja"}, wideEn{1280, 720, "en"};
    const RunningGame::Device uprightJa{720, 1280, "ja"}, uprightEn{720, 1280, "en"};
    std::vector<Visit> visits;
    // All four visits to a game share its row, which goes up at the end of the body: Sumo 0,
    // Kemari 1, Poem 2, Race 3. The order of the names must therefore follow that of the contests'
    // data.
    for (int32_t row = 0; const std::string game : {"Sumo", "Kemari", "Poem", "Race"}) {
        visits.push_back({game + "ByFinger", row, true, Hand::Finger, uprightEn});
        visits.push_back({game + "ByKeys", row, true, Hand::Keyboard, wideJa});
        visits.push_back({game + "ByController", row, true, Hand::Controller, wideEn});
        visits.push_back({game + "Lost", row, false, Hand::Finger, uprightJa});
        ++row;
    }
    return visits;
}

INSTANTIATE_TEST_SUITE_P(Contests, VisitTest, testing::ValuesIn(MakeVisits()), testing::PrintToStringParamName());

// A thumb never lies still, and one comes down as the other goes.
TEST_F(ContestTest, AThumbCountsWhateverTheOtherDoes) {
    using engine::TouchPhase;
    NewGame();
    MakeChampions(200);
    EventData::Get(EventData::ID_KEMARI_EXPLAIN).Kill();
    CompetitionData& contest = CompetitionData::Get(1);
    // The team is filled in directly, without the menus.
    for (const Character* resident : App().GetResidentsList()) contest.member_.push_back(resident->id_);
    screens::HoldCompetition(contest);
    const auto& kemari = dynamic_cast<KemariForm&>(*App().frmComp_);
    ASSERT_TRUE(RunUntil([&] { return kemari.IsIn(Scenes::Fight); }));
    Frames();

    // In the first round the left thumb slips six pixels while it is down, in the second it lifts
    // there.
    for (const TouchPhase other : {TouchPhase::Moved, TouchPhase::Ended}) {
        Touch(0, KemariForm::LEFT, TouchPhase::Began);
        // The first press must be taken and its effect be over before the other thumb comes down;
        // otherwise the last check could be met by the first press.
        ASSERT_TRUE(RunUntil([&] { return !kemari.CanPress(); }, 2));
        ASSERT_TRUE(RunUntil([&] { return kemari.CanPress(); }, 5));
        Touch(0, KemariForm::LEFT, other, /*aside=*/6);
        Touch(1, KemariForm::RIGHT, TouchPhase::Began);
        EXPECT_TRUE(RunUntil([&] { return !kemari.CanPress(); }, 2)) << static_cast<int>(other);
        Frames(6);
        // The number serves as both finger and button. Both are lifted so that the next round
        // starts with none down.
        for (const int thumb : {0, 1}) Touch(thumb, thumb, TouchPhase::Ended);
        Frames();
    }
}

TEST_F(ContestTest, AContestOfNoKnownTypeOpensNothing) {
    NewGame();
    CompetitionData odd;
    // A value that none of the four games has.
    odd.type_ = CompetitionData::Types{7};
    screens::HoldCompetition(odd);
    Frames();
    EXPECT_TRUE(IsPlayOnTop());
    EXPECT_SWALLOWED("no known type");
}

}  // namespace
}  // namespace game
