// The poetry contest: three bouts, in each of which two poets write side by side. The player orders the town's poets
// beforehand, and cheers: every word that is written during a cheer turns out well. Each lost bout costs a place.
#pragma once

#include <array>

#include "game/competition/competition_form.h"
#include "game/competition/poem/poem.h"

namespace framework {
class ConfettiComponent;
}

namespace game {

class PoemForm : public CompetitionForm {
public:
    enum Side : int32_t { LEFT, RIGHT };  // the town, the rivals
    static constexpr std::array SIDES = {LEFT, RIGHT};
    static constexpr int32_t TURNS = 3;
    static constexpr int32_t CHEER_POINT_MAX = 4, CHEERFRAME_LENGTH = 15;

    using CompetitionForm::CompetitionForm;
    const char* ClassName() const override { return "PoemForm"; }

    bool CanCheer() const;

    std::array<Poem, 2> poems_;  // of this bout, by side
    std::array<int32_t, 2> wins_{};
    int32_t poemTurn_ = 0;
    int32_t cheerPoint_ = 1;

protected:
    void InitGame() override;
    void OnChangeScene(Scenes scene) override;
    void UpdateScene() override;
    void UpdateArena() override { RunObjects(poets_); }
    void OnUpdateEffect(CompetitionEffect& effect) override;
    void DrawGame(library::Graphics& g, const library::Rect& view) override;
    void DrawUI(library::Graphics& g, const library::Rect& view) override;

private:
    static constexpr int32_t WRITING_FROM = 20, VERDICT_FROM = 20, RESULT_FROM = 20;  // steps of their scenes
    static constexpr int32_t WORD_HEIGHT = 12;  // pixels: the longest line ends above the heads

    struct Look {
        int32_t frame = 0, face = 0;
    };

    static constexpr int32_t GetSign(Side side) { return side == LEFT ? -1 : 1; }
    static library::Point GetCharaPosition(Side side, int32_t index);  // where the poets wait
    CObject& GetPoet(Side side, int32_t index) const { return *library::At(poets_, side * TURNS + index); }
    CObject& GetReciter(Side side) const { return GetPoet(side, poemTurn_); }

    // In the window.
    static library::PointF GetWordPosition(Side side, int32_t line, int32_t place);  // of its middle
    library::PointF GetScorePosition(Side side) const;

    void CallPoets();
    void AskForOrder();
    void UpdateWriting();
    void ScoreWord(Side side, Poem::Word& word);
    void Cheer();
    void UpdateVerdict();
    void RefillCheer(int32_t step);

    Look GetLook(Side side, int32_t index) const;
    Look GetWritingLook(Side side, bool isReciter) const;
    void DrawPoet(library::Graphics& g, Side side, int32_t index, const library::PointF& origin) const;
    void DrawCheers(library::Graphics& g, Side side, const library::PointF& origin) const;
    void DrawBalloons(library::Graphics& g, const library::Rect& view, const library::PointF& origin) const;
    void DrawPoem(library::Graphics& g, Side side, const library::Rect& view) const;
    void DrawTeamsCard(library::Graphics& g, const library::Rect& view) const;
    void DrawBoutCaption(library::Graphics& g, const library::Rect& view) const;
    void DrawStanding(library::Graphics& g, const library::Rect& view) const;
    void DrawWins(library::Graphics& g, const library::Rect& view) const;

    std::vector<std::unique_ptr<CObject>> poets_;  // the town's, then the rivals', each by bout
    Result result_ = Result::None;                 // of this bout
    float cheerGauge_ = 0;                         // percent of the next point
    int32_t cheerFrame_ = 0;
    std::shared_ptr<framework::ConfettiComponent> confetti_;
};

}  // namespace game
