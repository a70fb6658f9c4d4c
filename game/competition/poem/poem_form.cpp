/*
 * Runs the contest as a chain of scenes: Enter brings in the poets and asks for their order, then
 * Ready, Fight and Settle repeat for each bout until TURNS are done, and Result reports the wins.
 * UpdateScene times the scenes, while OnChangeScene prepares what they need, such as the two poems
 * of a bout. During a fight each completed word goes to ScoreWord, which charges a loss at once or
 * sends off a flight whose points OnUpdateEffect adds later. poemTurn_ picks the two reciters
 * throughout, so it may change only when a bout is wholly over.
 */
#include "game/competition/poem/poem_form.h"

#include <algorithm>

#include "framework/ui/widgets/confetti_component.h"
#include "game/competition/counters.h"
#include "game/data/event_data.h"
#include "game/forms/screens/openers.h"
#include "game/forms/screens/sub_form.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/types/geometry/dir.h"

namespace game {

using library::Canvas;
using library::Point;
using library::PointF;

void PoemForm::InitGame() {
    KeepRivals(TURNS);
    for (int32_t i = 0; i < std::ssize(contestants_); ++i)
        contestants_[i].power_ = std::max(library::ToInt(GetRivalPower(i, 0.7f)), 1);
    confetti_ = AddComponent(std::make_shared<framework::ConfettiComponent>("confeti"));
    if (!library::Config::DEBUG) return;
    for (int32_t i = 0; i < TURNS; ++i) {
        library::Log::Info("[" + std::to_string(i) + "] " + Describe(GetOwnEntrant(i)) + " VS (" +
                           Describe(GetRivalEntrant(TURNS - 1 - i)));
    }
}

// The two teams mirror each other, each poet standing further out and lower than the one before:
// the town's first is at (-74, -20), its last at (-100, 20).
Point PoemForm::GetCharaPosition(Side side, int32_t index) {
    return {GetSign(side) * (74 + 13 * index), 20 * (index - 1)};
}

// Each poem has half of the window, and its lines follow each other to the left.
PointF PoemForm::GetWordPosition(Side side, int32_t line, int32_t place) {
    // LEFT and RIGHT serve as 0 and 1 here: the town's first line is at x 100 and its fifth at 32,
    // the rivals' run from 220 to 152. The first word's middle is at y 24, the next 12 lower.
    return Point(100 + 120 * side - 17 * line, 18 + WORD_HEIGHT * place + WORD_HEIGHT / 2);
}

PointF PoemForm::GetScorePosition(Side side) const {
    const library::Rect view = GetWindow();
    return Point(view.Width / 2 + 45 * GetSign(side), view.Height - 12);
}

void PoemForm::OnChangeScene(Scenes scene) {
    if (scene == Scenes::Enter) {
        CallPoets();
    } else if (scene == Scenes::Ready) {
        // DrawGame shows result_ in every scene but the last, so the old verdict has to go before
        // the next bout is seen.
        result_ = Result::None;
        for (const Side side : SIDES) GetReciter(side).FadeOut();
    } else if (scene == Scenes::Fight) {
        int32_t rivals = 0;
        for (const Contestant& rival : contestants_) rivals += rival.power_;
        for (const Side side : SIDES) {
            const CObject& reciter = GetReciter(side);
            // Both reciters are measured against the same whole-number average. With rivals of 30,
            // 40 and 51 it is 40, so a poet of 55 leads by 15 and the rival of 30 by -10.
            const int32_t lead = reciter.power_ - rivals / TURNS;
            poems_[side] = Poem(lead);
            if (!library::Config::DEBUG) continue;
            const Poem::Gift gift = Poem::GetGift(lead);
            library::Log::Info(Describe({reciter.chara_, reciter.power_, reciter.my_}) +
                               " : good=" + std::to_string(gift.good) + ", bad=" + std::to_string(gift.bad));
        }
    } else if (scene == Scenes::Result) {
        // No lost bout gives first place, three give fourth.
        resultRank_ = wins_[RIGHT] + 1;
        if (wins_[LEFT] == 0) apdat_->PlaySe(R::Sound::ZAWAMEKI_LOSE);
        if (wins_[LEFT] == TURNS) apdat_->PlaySe(R::Sound::ZAWAMEKI_VICTORY);
    }
}

// The weakest rival recites first.
void PoemForm::CallPoets() {
    // The whole town team goes in before the rivals, because GetPoet finds a poet at side * TURNS
    // + index.
    for (const Side side : SIDES) {
        for (int32_t i = 0; i < TURNS; ++i) {
            const Entrant entrant = side == LEFT ? GetOwnEntrant(i) : GetRivalEntrant(TURNS - 1 - i);
            const int32_t dir = side == LEFT ? library::Dir::RIGHT : library::Dir::LEFT;
            poets_.push_back(std::make_unique<CObject>(entrant, GetCharaPosition(side, i), dir));
            poets_.back()->WalkInFrom(Point(37 * GetSign(side), 0));
        }
    }
}

// The advisor's word lies above the line-up, so it is read first.
void PoemForm::AskForOrder() {
    std::array<std::vector<screens::Poet>, 2> teams;
    for (const auto& poet : poets_) teams[poet->my_ ? LEFT : RIGHT].push_back({poet->chara_, poet->power_});
    apdat_->ExecRepeatingEvent(EventData::ID_POEM_FORMATION);
    // Only the person and the power change hands; the figures keep their places, so entry i of the
    // order recites in bout i. The order needs TURNS entries, and this form must still exist when
    // it arrives.
    apdat_->Push(screens::MakePoemFormation(teams[LEFT], teams[RIGHT], [this](const std::vector<screens::Poet>& order) {
        for (int32_t i = 0; i < TURNS; ++i) {
            GetPoet(LEFT, i).chara_ = library::At(order, i).chara;
            GetPoet(LEFT, i).power_ = order[i].power;
        }
    }));
}

void PoemForm::UpdateScene() {
    switch (scene_) {
    case Scenes::Enter:
        if (frame_ == 60) AskForOrder();
        if (frame_ > 60) ChangeScene(Scenes::Ready);
        return;
    case Scenes::Ready:
        for (const Side side : SIDES) {
            if (frame_ != 10) break;
            GetReciter(side).pos_ = Point(38 * GetSign(side), 0);
            GetReciter(side).FadeIn();
        }
        if (frame_ == 20) apdat_->PlaySe(R::Sound::KOTSUZUMI);
        if (frame_ == 80) ChangeScene(Scenes::Fight);
        return;
    case Scenes::Fight: return UpdateWriting();
    case Scenes::Settle: return UpdateVerdict();
    case Scenes::Result:
        if (frame_ == RESULT_FROM && resultRank_ == 1) confetti_->MakeConfettis();
        if (frame_ >= RESULT_FROM && (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT) || frame_ >= 200))
            ReportResult(wins_[LEFT]);
        return;
    }
}

// --- A bout -----------------------------------------------------------------------------------------------------

void PoemForm::UpdateWriting() {
    CountOnce(cheerFrame_, CHEERFRAME_LENGTH);
    // A cheer begins before the words are written, so it already covers a word completed in this
    // same step.
    if (GetCanvas().CheckKeyPulse(Canvas::KEY_SELECT) && CanCheer()) Cheer();
    for (const Side side : SIDES) {
        CountOnce(poems_[side].scoreFrame_, 10);
        if (frame_ < WRITING_FROM) continue;
        if (Poem::Word* const word = poems_[side].Write()) ScoreWord(side, *word);
    }
    if (poems_[LEFT].IsFinish()) cheerFrame_ = 0;
    // Points in flight are not in score_ yet, and the verdict compares score_ alone; this wait
    // gives the last ones time to land. Only the town's poem sets the end.
    if (poems_[LEFT].afterFrame_ >= 40) ChangeScene(Scenes::Settle);
}

// A loss counts at once, a gain when it has flown to the score.
void PoemForm::ScoreWord(Side side, Poem::Word& word) {
    using Quality = Poem::Quality;
    using Types = CompetitionEffect::Types;
    constexpr int32_t AFTER_THE_MARK = -3;
    // The cheer overrides whatever was settled for the word, a bad one included. The word itself
    // is changed, so DrawPoem stamps it as good too.
    if (side == LEFT && cheerFrame_ > 0) {
        word.quality = Quality::Good;
        word.points = Poem::GetWordPoints(word.quality);
    }
    const bool is_good = word.quality == Quality::Good, is_bad = word.quality == Quality::Bad;
    const PointF at = GetWordPosition(side, word.line, word.place);
    if (is_good || is_bad) AddEffect(is_good ? Types::Spark : Types::Smoke, at).frame_ = AFTER_THE_MARK;
    if (side == LEFT) apdat_->PlaySe(is_good ? R::Sound::SE_01 : is_bad ? R::Sound::SE_02 : R::Sound::SE_PIKO);

    if (is_bad) {
        poems_[side].score_ += word.points;
        AddEffect(Types::PointDown, GetScorePosition(side));
        return;
    }
    CompetitionEffect& flight = AddEffect(is_good ? Types::PointBig : Types::Point, at);
    flight.frame_ = AFTER_THE_MARK;
    flight.FlyTo(GetScorePosition(side), side, word.points);
}

// Each call with a finished flight adds its points, so a flight may be seen as over in one step
// only. Sparks, smoke and the mark of a loss carry none.
void PoemForm::OnUpdateEffect(CompetitionEffect& effect) {
    if (!effect.IsFlight() || !effect.IsOver()) return;
    poems_[effect.side_].score_ += effect.points_;
    poems_[effect.side_].scoreFrame_ = 1;
}

bool PoemForm::CanCheer() const {
    return IsIn(Scenes::Fight) && cheerPoint_ > 0 && cheerFrame_ == 0 && frame_ >= WRITING_FROM &&
           !poems_[LEFT].IsFinish();
}

void PoemForm::Cheer() {
    constexpr std::array CHEERS = {"その調子!!", "感動した!!", "良きかな!!", "頑張れ!!"};
    cheerFrame_ = 1;
    --cheerPoint_;
    for (int32_t i = 0; i < TURNS; ++i) {
        if (i != poemTurn_)
            GetPoet(LEFT, i).SetFukidashi(CHEERS[framework::VfUtil::Random(int32_t{CHEERS.size()})], 40);
    }
    apdat_->PlaySe(R::Sound::SE_CHARGE);
}

// A tie goes to the town. Every bout gives a cheer back, a win two.
void PoemForm::UpdateVerdict() {
    if (frame_ == VERDICT_FROM) {
        const bool has_won = poems_[LEFT].score_ >= poems_[RIGHT].score_;
        result_ = has_won ? Result::Win : Result::Lose;
        ++wins_[has_won ? LEFT : RIGHT];
        apdat_->PlaySe(has_won ? R::Sound::ZAWAMEKI_VICTORY : R::Sound::ZAWAMEKI_LOSE);
    }
    // The first refill runs in steps 20 to 25 and the second, for a win, in 30 to 35. They must
    // not overlap, as they share one gauge, and both end before the scene does at 60.
    RefillCheer(frame_ - VERDICT_FROM);
    if (result_ == Result::Win) RefillCheer(frame_ - VERDICT_FROM - 10);
    if (frame_ < 60) return;
    // The reciters go back to their waiting places while poemTurn_ still points at them.
    for (const Side side : SIDES) {
        GetReciter(side).pos_ = GetCharaPosition(side, poemTurn_);
        GetReciter(side).FadeIn();
    }
    // After the last bout poemTurn_ equals TURNS, so GetReciter must not be used in the Result
    // scene: for the town it would give the first rival, for the rivals an index past the end.
    ChangeScene(++poemTurn_ < TURNS ? Scenes::Ready : Scenes::Result);
}

void PoemForm::RefillCheer(int32_t step) {
    constexpr int32_t STEPS = 5;
    if (step < 0 || step > STEPS || cheerPoint_ >= CHEER_POINT_MAX) return;
    // Steps 0 to 4 show 0, 20, 40, 60 and 80 percent; step 5 empties the gauge and turns it into a
    // point.
    cheerGauge_ = 100 * (step % STEPS) / STEPS;
    if (step < STEPS) return;
    ++cheerPoint_;
    apdat_->PlaySe(R::Sound::SE_01);
}

}  // namespace game
