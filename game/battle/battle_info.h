// The raid in progress: what the raiders are after, their waves, and how far it has come. AppData::StartBattleMode makes
// it and the play screen drives it. It is never saved.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/world/live_ref.h"
#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"

namespace framework {
class VfDataPack;
}

namespace game {

class Building;
class ChipModel;
class Human;
class LandArea;
class MonsterData;
class QuestData;

class BattleInfo {
public:
    enum class Feeds : int32_t { None, Food, Gold };  // the bait that the onmyoji lays out

    // A raider who is yet to come.
    struct Task {
        int32_t monsterId_ = 0;
        int32_t time_ = 0;  // ticks until then
        bool boss_ = false;
        library::Location enterPoint_ = library::Location::Null;  // none: where its entry says
    };
    // Where a wave comes in.
    struct Entry {
        library::Rect enterRange_ = library::Rect::Null;  // anywhere on these cells; none: at the point
        library::Location enterPoint_;
        int32_t dir_ = -1;  // into the town
        std::vector<Task> taskList_{};
        std::vector<library::Location> destrcutWalls_{};  // they break when the wave begins
    };
    struct Wave {
        std::vector<Entry> entries_;  // one
    };

    struct ResultRecord {
        enum class Types : int32_t { Win, Broken, Shikigami, MagicPoint, Total, Prize };

        std::string GetName() const;  // both translated
        std::string GetValue() const;

        const BattleInfo* info_ = nullptr;
        Types type_ = Types::Win;
        int32_t value_ = 0, score_ = 0;
        int32_t countUpScore_ = 0;  // as far as it has been shown
    };

    enum : int32_t { SPEED_FAST, SPEED_NORMAL, SPEED_SLOW };  // as S::BattleSpeed

    static constexpr int32_t GAUGE_PER_POINT = 10000;  // of S::MagicPointGague
    static int32_t GetMPStart();
    static int32_t GetMPMax();
    static int32_t GetMPHeal();      // of the gauge, in a tick of fighting
    static int32_t GetMPHealWave();  // points, between two waves

    bool IsNight() const;
    bool IsTraining() const;
    bool CheckGreetingBoss() const;  // it has something to say before the first wave
    bool IsTarget(const Building& b) const;
    bool IsProtected(const Building& b) const;  // a house that a road god guards, unless the raiders came for it
    library::Point GetOnmyojiPosition() const;

    Entry& CurrentEntry();
    library::PointF GetAppearPoint(const Entry& entry, const MonsterData& monster,
                                   const library::Location& appearLoc = library::Location::Null) const;

    // The fighters of a type (−1: of both sides) on the 3 × 3 places of a cell, [y][x]. With `searchTask` each counts
    // where it is going.
    using GridObjects = std::array<std::array<Human*, 3>, 3>;
    static GridObjects GetGridObject(const library::Location& loc, int32_t type, bool searchTask, const Human* exclude);

    void MakeResult();
    void DebugResult(bool win);  // ends the raid so

    int32_t level_ = 0;
    QuestData* quest_ = nullptr;  // one of these two
    LandArea* area_ = nullptr;
    std::shared_ptr<QuestData> dummyQuest_;  // owns `quest_` when no table does
    Feeds feed_ = Feeds::None;

    ChipModel* targetModel_ = nullptr;
    std::vector<std::shared_ptr<Building>> targets_;
    int32_t targetNum_ = 0;  // when so many have fallen, the raid is lost

    std::vector<Wave> waveList_;
    int32_t waveIndex_ = 0;
    int32_t appearCount_ = 0;      // raiders of this wave so far
    MonsterData* boss_ = nullptr;  // of a request

    int32_t time_ = 0;       // ticks of fighting in this wave
    int32_t timelimit_ = 0;  // the limits are 0 where there is none
    int32_t destructHouseLimit_ = 0, destructHouseNum_ = 0;
    int32_t brokens_ = 0;    // buildings of all kinds
    int32_t getPoints_ = 0;  // research points that raiders have dropped

    // The count-down before the first wave, which a raider calls out. All stand still meanwhile.
    bool isCountUp_ = false;
    framework::LiveRef<Human> countUpTarget_;
    int32_t countUpFrame_ = 0;

    // What raiders who came for bait say; −1: nothing.
    int32_t battleStartEventId_ = -1, battleStartEventArg_ = 0;
    int32_t battleWinEventId_ = -1, battleWinEventArg_ = 0;

    // A boss that has greeted waits outside for its turn.
    bool showBoss_ = false;
    int32_t bossId_ = 0;
    library::PointF bossPosition_;
    int32_t bossDir_ = 0, bossFrame_ = 0;

    std::vector<ResultRecord> resultRecords_;
    int32_t resultScore_ = 0;
    std::vector<std::shared_ptr<framework::VfDataPack>> resultPrize_;
};

}  // namespace game
