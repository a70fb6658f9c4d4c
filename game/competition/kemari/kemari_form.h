// Kemari: six kickers keep a ball in the air, and every kick counts. The player presses left or right as the ball comes
// down on that side. Good timing makes the next ball easy and raises the count that the team is good for; beyond that
// count hard balls are missed more and more often. The rival teams are only numbers.
#pragma once

#include <optional>

#include "game/competition/competition_form.h"
#include "game/competition/kemari/kemari_object.h"

namespace game {

class KemariForm : public CompetitionForm {
public:
    using KickTimings = KemariObject::KickTimings;

    static constexpr float FOOT_HEIGHT = 1;  // at which the ball is kicked
    static constexpr library::PointF REFEREE_POS{0, -78};
    enum Side : int32_t { LEFT, RIGHT };

    struct Ball {
        library::PointF pos_, speed_;
        int32_t frame_ = 0;
        KemariObject *from_ = nullptr, *to_ = nullptr;
    };

    using CompetitionForm::CompetitionForm;
    const char* ClassName() const override { return "KemariForm"; }

    bool CanPress() const { return IsIn(Scenes::Fight) && kickPushFrame_ == 0; }

    // --- For the kickers ----------------------------------------------------------------------------------------

    float GetKemariGravity() const;
    int32_t GetDropKemariTime() const;          // steps until the ball is down at a foot
    bool LaunchBall(int32_t speed, float toX);  // false: it would not get that far
    void DecideBallKind(KickTimings timing);    // of the kick that is being made
    int32_t GetTargetScore() const;
    void DoKickPoint(KemariObject& kicker, KickTimings timing);
    void CountUp();
    void DifficultUp() { ++difficultUp_; }

    std::vector<std::unique_ptr<KemariObject>> kickers_;
    std::optional<Ball> ball_;  // none before the kick-off
    int32_t score_ = 0;
    bool kemariChallenge_ = false;  // the ball in the air is a hard one: fast, and off its mark
    bool greatKick_ = false;        // or a high and easy one
    int32_t kickGreatCount_ = 0, kickGoodCount_ = 0, kickBadCount_ = 0;

protected:
    void InitGame() override;
    void OnChangeScene(Scenes scene) override;
    void UpdateScene() override;
    void UpdateArena() override;
    void DrawGame(library::Graphics& g, const library::Rect& view) override;
    void DrawUI(library::Graphics& g, const library::Rect& view) override;

private:
    static constexpr int32_t STRIP_SCROLL_STEPS = 17;
    static constexpr int32_t BALL_SHOWN_FROM = 60;  // step of Ready

    void CallKickers();
    void KickOff();
    void DecideKick(Side side);
    void MoveBall();
    void MakeResultTable();

    void DrawReferee(library::Graphics& g, const library::PointF& origin) const;
    void DrawKicker(library::Graphics& g, const KemariObject& kicker, const library::PointF& origin) const;
    int32_t GetKickerFace(const KemariObject& kicker) const;
    void DrawCount(library::Graphics& g, const library::PointF& origin) const;
    void DrawRivalStrip(library::Graphics& g, const library::Rect& view) const;
    void DrawChallengeCaption(library::Graphics& g, const library::Rect& view) const;

    int32_t scoreFrame_ = 0;
    int32_t difficultUp_ = 0;          // the ball grows heavier with every kick
    int32_t kickPushFrame_ = 0;        // presses are refused for a moment after one
    int32_t kemariChallengeWait_ = 0;  // kicks since the last hard ball
    int32_t kemariTargetScore_ = 0;    // what the team is good for by its power alone

    std::vector<Contestant> targetScoreList_;  // the rivals, the lowest score first
    int32_t targetScoreIndex_ = 0;             // the next one to pass
    int32_t targetScoreChange_ = 0;            // steps of scrolling on to the one after
};

}  // namespace game
