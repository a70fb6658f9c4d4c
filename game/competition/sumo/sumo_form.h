// Sumo: up to three bouts against ever stronger rivals; the first loss ends it. In the clinch one of the two pushes
// every four steps. The player chooses when to attack, which costs stamina, and when to guard.
#pragma once

#include "game/competition/competition_form.h"
#include "game/competition/sumo/sumo_object.h"

namespace game {

class SumoForm : public CompetitionForm {
public:
    using Actions = SumoObject::Actions;
    using States = SumoObject::States;

    enum : int32_t { BUTTON_ATTACK, BUTTON_GUARD };

    static constexpr int32_t BOUTS = 3;
    static constexpr int32_t ACTION_TIME = 40;
    static constexpr float ATTACK_STAMINA = 50, ACTION_HEAL = 0.5f;  // a step; half of it in guard
    static constexpr int32_t SUMOU_SPACE = 60;                       // from the middle to where each begins
    // A wrestler loses when he is pushed so far behind the middle; less far once the clinch has lasted.
    static constexpr int32_t SETTLE_DIST = 100, SETTLE_FAST_DIST = 40, SETTLE_FAST_FRAME = 100;

    explicit SumoForm(CompetitionData& competition) : CompetitionForm(competition, 60) {}
    const char* ClassName() const override { return "SumoForm"; }

    static float GetPush(const SumoObject& attacker, const SumoObject& defender);  // pixels
    bool CanAct(Actions action) const;                                             // the player

    std::unique_ptr<SumoObject> my_, enemy_;
    int32_t gameRank_ = 0;  // bouts won
    bool hit_ = false;      // they are in the clinch

protected:
    void InitGame() override;
    void OnChangeScene(Scenes scene) override;
    void UpdateScene() override;
    void UpdateArena() override;
    void DrawGame(library::Graphics& g, const library::Rect& view) override;
    void DrawUI(library::Graphics& g, const library::Rect& view) override;

private:
    static constexpr int32_t SKIPPABLE_FROM = 20;  // step of the ceremony

    struct Look {
        int32_t frame, face = 0;
        bool isTurned = false;
    };

    SumoObject& GetOpponent(const SumoObject& wrestler) const { return wrestler.my_ ? *enemy_ : *my_; }
    bool IsWinner(const SumoObject& wrestler) const { return result_ == (wrestler.my_ ? Result::Win : Result::Lose); }

    void CallRival();
    void UpdateCeremony();
    void UpdateBout();
    void ChooseActions();
    void SetAction(SumoObject& wrestler, Actions action);
    void ChooseAttacker();
    void Approach(SumoObject& wrestler);
    void Shove(SumoObject& attacker);
    void NoticePinch();
    void UpdateVerdict();
    void MakeResultTable();

    Look GetLook(const SumoObject& wrestler) const;
    Look GetFightingLook(const SumoObject& wrestler) const;
    void DrawAudience(library::Graphics& g, const library::Rect& view) const;
    void DrawReferee(library::Graphics& g, const library::PointF& origin) const;
    void DrawWrestler(library::Graphics& g, const SumoObject& wrestler, const library::PointF& origin) const;
    void DrawShouts(library::Graphics& g, const library::PointF& origin) const;
    void DrawBoutCard(library::Graphics& g, const library::Rect& view) const;

    std::vector<std::unique_ptr<SumoObject>> lineUp_;  // all four around the result, from the back
    Result result_ = Result::None;                     // of this bout
    int32_t refereeDir_ = library::Dir::LEFT;
    bool instantDeath_ = false;  // the player is twice as strong, and makes short work of it
    const SumoObject* lastAttacker_ = nullptr;
    int32_t attackSideCount_ = 0;  // his further pushes in a row
    int32_t attackTotalCount_ = 0;
    const SumoObject* shouting_ = nullptr;  // who chose an action last
    const SumoObject* inPinch_ = nullptr;   // who is near the edge
    int32_t pinchFrame_ = 0;                // steps since that was said
};

}  // namespace game
