// The horse race: four lanes, one straight course. The player changes lanes to run in another horse's slipstream or to
// cut it off, and spends the dashes that build up on the way. The score is the time, the lower the better.
#pragma once

#include "game/competition/competition_form.h"
#include "game/competition/keiba/keiba_object.h"

namespace game {

class KeibaForm : public CompetitionForm {
public:
    static constexpr int32_t START_POS = -70, GOAL_POS = 3670;
    static constexpr int32_t LINES = 4, LINE_STEP = 25;
    static constexpr int32_t DASH_POINT_MAX = 3;

    using CompetitionForm::CompetitionForm;
    const char* ClassName() const override { return "KeibaForm"; }
    bool Finish() override;

    static constexpr int32_t GetLinePosition(int32_t line) { return line * LINE_STEP - 58; }
    bool HasStarted() const { return scene_ >= Scenes::Fight; }

    std::vector<std::unique_ptr<KeibaObject>> horses_;  // by the lane in which they start
    KeibaObject* my_ = nullptr;
    int32_t dashPoint_ = 1;
    float dashGauge_ = 0;  // percent of the next one

protected:
    void InitGame() override;
    void OnChangeScene(Scenes scene) override;
    void UpdateScene() override;
    void UpdateArena() override;
    void DrawGame(library::Graphics& g, const library::Rect& view) override;
    void DrawUI(library::Graphics& g, const library::Rect& view) override;

private:
    void LineUp();
    void UpdateRace();
    void PlayHooves() const;
    void FillDashGauge();
    void Steer();
    bool CanDash() const { return scene_ == Scenes::Fight && dashPoint_ > 0 && !my_->IsDashing(); }
    void TakeTime(KeibaObject& horse) const;
    std::vector<KeibaObject*> UpdateKeibaRank();  // those that have finished, the winner first
    void EndRace();

    library::PointF GetObjectOffset(const library::Rect& view) const;
    void DrawCourse(library::Graphics& g, const library::Rect& view) const;
    void DrawJudges(library::Graphics& g, const library::PointF& origin) const;
    void DrawField(library::Graphics& g, const library::PointF& origin) const;
    void DrawHorse(library::Graphics& g, const KeibaObject& horse, const library::PointF& origin) const;
    void DrawHorseMarks(library::Graphics& g, const KeibaObject& horse, const library::PointF& origin) const;
    void DrawEntryList(library::Graphics& g, const library::Rect& view) const;
    void DrawCourseGauge(library::Graphics& g, const library::Rect& view) const;
    void DrawLaneArrow(library::Graphics& g, const library::Rect& view, int32_t move);

    float cameraX_ = 0;
    int32_t raceTime_ = 0;        // steps since the start
    int32_t keibaGoalFrame_ = 0;  // and since the player's horse has finished
};

}  // namespace game
