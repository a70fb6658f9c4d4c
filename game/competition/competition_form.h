// The stage of the four contests: a picture scroll that unrolls above the dimmed town. It runs a contest through its
// scenes and brings the result home; each game derives from it and adds its rules and its drawing. Nothing of it is
// saved, and no rule depends on anything being drawn. screens::HoldCompetition opens it.
//
// A step is one update. Places in the arena are pixels from the point that each game draws as its origin.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/competition/c_object.h"
#include "game/competition/competition_effect.h"
#include "game/competition/result_table.h"
#include "game/forms/parts/my_form_base.h"
#include "library/types/geometry/rect.h"

namespace game {

class Character;
class CompetitionData;

class CompetitionForm : public MyFormBase {
public:
    enum class Scenes : int32_t { Enter, Ready, Fight, Settle, Result };
    enum class Result : int32_t { None, Lose, Win };  // for the player

    static constexpr Setting STATE_OPEN{0, "STATE_OPEN", framework::VfSoftLabel::NONE, framework::VfSoftLabel::NONE};
    static constexpr Setting STATE_MAIN{1, "STATE_MAIN", framework::VfSoftLabel::NONE, framework::VfSoftLabel::NONE};
    static constexpr Setting STATE_CLOSE{2, "STATE_CLOSE", framework::VfSoftLabel::NONE, framework::VfSoftLabel::NONE};

    static constexpr float ARENA_SCALE = 1.5f;  // of all that stands in it

    // A rival, or a rival team.
    struct Contestant {
        std::string teamName_;
        int32_t charaId_ = -1;
        int32_t power_ = 0;
    };

    explicit CompetitionForm(CompetitionData& competition, int32_t openingSteps = 50);
    bool IsUnfinished() const override { return true; }

    bool Init() override;
    bool Update() override;
    void Draw(library::Graphics& g) override;
    bool Finish() override;
    bool IsShowLowerForm() const override { return true; }
    void OnChangeState(const Setting& /*before*/) override { frame_ = 0; }
    int32_t GetTouchValue(int32_t type, int32_t index) override;
    void SetTouchValue(int32_t type, int32_t value) override;

    bool IsIn(Scenes scene) const { return state_ == STATE_MAIN && scene_ == scene; }
    // It stays where it is until the next one is added.
    CompetitionEffect& AddEffect(CompetitionEffect::Types type, const library::PointF& pos);

    CompetitionData& competition_;
    std::vector<Contestant> contestants_;  // the strongest first
    Scenes scene_ = Scenes::Enter;
    int32_t frame_ = 0;       // steps in this state or scene
    int32_t select_ = 0;      // the chosen button
    int32_t resultRank_ = 0;  // the player's place; 1 is the first

protected:
    // --- What a game brings -------------------------------------------------------------------------------------

    virtual void InitGame() = 0;  // the contestants are there, without their power
    virtual void OnChangeScene(Scenes scene) = 0;
    virtual void UpdateScene() = 0;  // in the main state
    virtual void UpdateArena() = 0;  // after it, and also while the stage opens and closes
    virtual void OnUpdateEffect(CompetitionEffect& /*effect*/) {}
    virtual void DrawGame(library::Graphics& g, const library::Rect& view) = 0;  // clipped to the window
    virtual void DrawUI(library::Graphics& g, const library::Rect& view) = 0;    // in the main state, not clipped

    // --- For its rules ------------------------------------------------------------------------------------------

    void ChangeScene(Scenes scene);
    void KeepRivals(int32_t count);                           // a game has places for so many
    float GetRivalPower(int32_t index, float weakest) const;  // the last one has that share of the first one's
    Character& GetMember(int32_t index) const;                // of the town's team
    Entrant GetOwnEntrant(int32_t index) const;               // that member in this contest
    Entrant GetRivalEntrant(int32_t index) const;
    static std::string Describe(const Entrant& entrant);  // name and power, for the developer

    bool IsResultRead();  // the table is complete, and the player goes on
    // Keeps the records, lets the organiser hand over the prize, and closes the stage.
    void ReportResult(int64_t score, bool isLowerBetter = false);

    // --- For its drawing ----------------------------------------------------------------------------------------

    struct Button {
        std::string_view label;
        int32_t index;  // 0 on the left, 1 on the right
        bool enable;
        bool is_timed = false;  // it counts as the finger comes down, also well beside it, and is never chosen
    };

    // frame_, but the last scene does not begin again while the stage closes.
    int32_t GetShownStep() const { return state_ == STATE_CLOSE ? frame_ + 1000 : frame_; }
    bool IsLowWindow() const;  // the soft keys lie on the view, which leaves less room
    library::Rect GetWindow() const;
    void DrawScene(library::Graphics& g, float x, float y, int32_t layer = -1) const;
    void DrawForeground(library::Graphics& g, const library::Rect& view) const;
    void DrawButton(library::Graphics& g, const library::Rect& view, const Button& button);
    // Beside a single button: `held` of `max` are full, and the next one fills by `percent`.
    void DrawCharges(library::Graphics& g, const library::Rect& view, int32_t held, int32_t max, float percent) const;

    std::vector<CompetitionEffect> effects_;
    ResultTable resultTable_;

private:
    void MakeContestants();
    void UpdateState();
    void UpdateEffects();
    void CompetitionEnd();

    void DrawStage(library::Graphics& g);
    void DrawAub(library::Graphics& g, float x, float y, int32_t percent) const;

    int32_t openingSteps_;
};

}  // namespace game
