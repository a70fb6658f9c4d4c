// A contest to which the town sends its champions. Once it is won it comes back at a second level.
#pragma once

#include <array>
#include <span>

#include "game/data/row.h"
#include "library/types/fixed_float.h"

namespace library {
class Graphics;
}

namespace game {

class Character;

class CompetitionData : public FindableRow<CompetitionData> {
public:
    enum class Types : int32_t { Sumou, Kemari, Poem, Keiba };

    static constexpr int64_t FLAG_INIT_FIND = 1;

    static constexpr int32_t STATE_READY = 2;  // the members are on their way
    static constexpr int32_t STATE_CLEAR = 3;  // won
    static constexpr int32_t STATE_HIDE = 4;   // until its next level is announced

    static constexpr int32_t DELAYFINDTIME = 600;
    static constexpr int32_t OPEN_WAIT_MONTH = 4;

    struct StatusRatio {
        int32_t status;  // Character::STATUS_…
        int32_t percent;
    };

    // --- Columns ------------------------------------------------------------------------------------------------

    Types type_ = Types::Sumou;
    int32_t background_ = 0;  // the frame of its scene
    int32_t cost_ = 0;
    int32_t prize_ = 0;      // of the first win
    int32_t partPrize_ = 0;  // what every other prize is worked out from
    library::FixedFloat difficulty_;
    int32_t power_ = 0;    // of the rivals
    IntTable prizeItems_;  // item, count
    std::vector<std::string> teams_;
    IntList participants_;  // the rivals' characters; the first is on the card
    ScriptPtr termsScript_, findsScript_, prizeScript_;
    int32_t resultEvent_ = 0;
    int32_t organizer_ = 0;  // a character
    std::string explain_;

    // --- In a play ----------------------------------------------------------------------------------------------

    IntList member_;                       // the characters who were sent last
    int64_t beginTime_ = 0, endTime_ = 0;  // game time of their trip
    int32_t highRank_ = -1;                // 1 is the first place; −1: none
    int64_t highScore_ = -1;
    int32_t entryCount_ = 0;      // at this level
    bool acquiredPrize_ = false;  // of the first win at this level
    int32_t level_ = 1;
    int32_t delayFindTime_ = -1;  // updates since its terms were met

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override;

    int32_t GetMemberMax() const;
    void StartDepature(std::span<Character* const> member);
    int32_t GetLevelMax() const { return 2; }
    void LevelUp();

    int32_t GetPrize(int32_t rank) const;
    IntTable GetPrizeItems() const;
    library::FixedFloat GetDifficulty() const;
    int32_t GetPower(int32_t level) const;  // of the rivals
    int32_t GetPower(const IntList& status) const;
    int32_t GetPower(const Character& chara) const;
    const std::array<StatusRatio, 2>& GetStatusRatio() const;  // what counts in it

    // In the player's language.
    std::string GetName() const;
    std::string GetRankText() const;
    std::string GetScoreText() const;
    static std::string GetRaceTimeText(int64_t score);  // seconds and hundredths

    void DrawImage(library::Graphics& g, int32_t x, int32_t y, int32_t anchor) const;  // its card
};

}  // namespace game
