// Whatever stands in the town as a thing of its own: a house, a shop, a gate, a garden. It knows what it earns and is
// worth, its level and its life in a raid. What only some models do lies in their behaviour (GetExtension).
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/mapobjects/vf_building.h"

namespace game {

class ChipModel;
class GameMap;
class Human;
class ItemData;
class MapChip;

class Building : public framework::VfBuilding {
public:
    static constexpr int32_t AROUND_RANGE = 2;  // cells within which neighbours combine
    static constexpr int32_t DEFAULT_HIT_SOUND = -1;
    static constexpr int32_t TURNED_GATE_FRAME = 3;  // of a gate in the right wall

    // What a traveller has left for the player.
    struct Tip {
        int32_t itemId = 0, num = 0;
        bool operator==(const Tip&) const = default;
    };
    // The builders on a site. They move when the scaffold grows.
    struct Carpenters {
        int32_t scaffold = 0;
        std::vector<library::Location> cells;  // counted from the anchor
    };

    GameMap* Map() const;
    MapChip* Mapchip() const;  // its anchor
    ChipModel* Model() const;  // every placed building has one
    std::shared_ptr<Building> Shared() { return std::static_pointer_cast<Building>(shared_from_this()); }
    // Its behaviour if that is a T, else null. GetExtension<T> throws for another class.
    template <class T>
    T* FindExtension() const {
        return dynamic_cast<T*>(extension_.get());
    }

    using VfBuilding::SetModelId;
    bool SetModelId(int32_t id, int32_t frame) override;
    bool IsTurned() const { return GetRotation() != GetRotationBase(); }  // it is drawn as a mirror image
    bool IsFrequented() const;                                            // people live, lodge, work or visit here
    bool IsDynamicRender() const override;
    library::PointF GetFukidashiPosition() const override;

    std::string GetName() const;       // its own, or its number
    std::string GetModelName() const;  // its own, or its model's and its number
    int32_t GetMood() const { return mood_; }

    void ReplaceEnd();        // after the player has moved it
    void ResetChipObjects();  // ResetObjects in the middle of a stay: the behaviour keeps its game

    // ---- What it earns and is worth ----

    int32_t GetCharge() const;                                 // the most that a visit costs
    int32_t GetTotalCharge(int32_t& min, int32_t& max) const;  // returns max
    int32_t GetPoints() const;
    int32_t GetTotalPoints(int32_t& min, int32_t& max) const;
    int32_t GetQuality() const;
    int32_t GetLandValue() const;
    int32_t GetImmigrantFee() const;
    int32_t GetUpkeep() const override;  // a month
    int32_t GetDestructCost() const override;

    int32_t GetAffinityRank(int32_t customerZone) const;  // 0 to 10
    int32_t GetAffinityRank(const Human& h) const;
    int32_t GetAffinityBonus(const Human& h) const;  // percent

    // ---- Its neighbours ----

    void UpdateCombinations();  // and counts them on the map
    void ResetSpecailtyTowns();
    void RegistSpecialtyTown(int32_t id);
    bool RoadCheck();  // false: nobody can get there, and it says so

    // ---- Its level ----

    static constexpr int64_t UPGRADE_HOLD = 5;  // ticks before its end at which an upgrade waits for its notice
    bool IsUpgrading() const { return WorkingMode == static_cast<int32_t>(WorkingModes::Upgrade); }
    int32_t GetLevelMax() const;
    bool IsUpgradePossible() const;  // there is a next level
    bool CanUpgrade() const;         // and it has the experience
    int32_t GetUpgradeCost() const;  // −1: there is no next level
    int32_t GetUpgradeTime() const;  // ticks
    void AbandonUpgrade();           // one that is under way is paid back
    int32_t GetNextExp() const;      // −1: its model has no levels
    void AddExp();

    // ---- Tips ----

    void AddTip(const ItemData& item, int32_t num);
    bool CheckTip() const { return tip_ && !tip_->empty(); }
    bool PickTip();  // the first goes to the player; false: there is none

    // ---- Raids ----

    int32_t GetLifeMax() const;
    bool IsBroken() const { return life_ < 1; }  // also before it is first finished
    void Damage(int32_t damage, int32_t se = DEFAULT_HIT_SOUND);
    void AddBlackSmoke();

    int32_t number_ = 0;         // among those of its model
    bool initialBuild_ = false;  // it stood there when the play began
    int32_t showBuildEnd_ = -1;  // 0: it was paid for and has been finished

    int32_t level_ = 1, exp_ = 0;
    bool upgradeNew_ = false;  // it can be upgraded, and the player has not looked yet

    int32_t profit_ = 0;  // this year, after upkeep
    int32_t lastMonthProfit_ = 0, thisMonthProfit_ = 0;
    int32_t visitors_ = 0;
    int32_t statusUpCount_ = 0;  // how often a visitor has learnt something here
    int32_t massBuyWait_ = 0;    // until somebody may buy in bulk again
    int32_t mood_ = 0;
    int64_t lastVisitorId_ = -1;
    int32_t lastVisitorMonth_ = 0;
    std::optional<std::vector<Tip>> tip_;  // none before the first; saves tell that from an empty list

    int32_t landValueBonus_ = 0;           // from its neighbours
    std::vector<int8_t> combinations_;     // by row of CombinationData: 1 while it holds. Empty unless it is visited
    std::vector<int32_t> specialtyTowns_;  // the streets on which it stands
    uint32_t specialtyTownBits_ = 0;       // the same, a bit each

    int32_t life_ = 0;
    int32_t repair_ = 0;  // percent
    int32_t smokeFrame_ = 0;
    int32_t shakeFrame_ = 0;  // 1 to 3 after a hit
    std::optional<Carpenters> carpenter_;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    Human* GetStaff() const;  // the first worker who stands on it; null: none
    int32_t GetChargeBonus() const { return 0; }
    int32_t GetPointsBonus() const { return 0; }

protected:
    void OnBuildEnd() override;
    void OnDestructEnd() override;
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;
    bool OnRenderObject(library::Graphics& g, library::Point pos, library::Seb& seb, int32_t frame,
                        RenderObjectData& data) override;
};

}  // namespace game
