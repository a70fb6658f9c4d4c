// One tick of a raid on the play screen. Its modes follow each other so:
//
//     (StartOnmyoji →) (StartBoss →) Start → Battle → (Wave → Start → Battle …) → Result
//
// For whoever builds on this: a raid that has been decided can also end by ResultOnmyoji → Result. No rule of the game
// lets it.
#pragma once

#include <memory>

#include "game/battle/battle_info.h"
#include "game/forms/play/game_form.h"

namespace game {

class RaidFlow {
public:
    explicit RaidFlow(GameForm& form);

    void Update(bool world_moves);

private:
    using Modes = GameForm::BattleModes;

    // raid_opening.cpp
    void OfferBait();
    void GreetAsBoss();
    void StartWave();
    void GlideToEntry(const BattleInfo::Entry& entry);
    void ReleaseVanguard();
    void AnnounceRaid();

    // raid_flow.cpp
    void Fight();
    void Explain();
    void MournBrokenHouse();
    void CountDown();
    void ReleaseDue();
    Human& Release(const BattleInfo::Task& task);
    bool BreakWall(const library::Location& cell);  // false: there is none
    void Judge();
    bool IsTownLost() const;
    void ClearWave();
    void Flee(int32_t wait);
    void Rest();
    void UpdateKeys();

    // raid_result.cpp
    void Decide(GameForm::BattleResult result);
    void ShowResult();
    void SpreadBarriers();
    void ShowBarriers(int32_t radius);
    void Close();
    void CountWin();
    void SettleArea(LandArea& area, bool is_won);

    void FillGauge(int32_t gain);  // raid_mana.cpp

    GameForm& form_;
    AppData& apdat_;
    GameMap& map_;
    const std::shared_ptr<BattleInfo> keep_;  // the raid outlives its own closing
    BattleInfo& raid_;
};

// Until the last of those who have set out stands in the town.
int32_t GetMarchTicks(const GameMap& map, const Building& target);

// Notes on each cell with a raider, and on the next three of its way, in which direction raiders pass.
void UpdateRaidDirections(GameMap& map);

}  // namespace game
