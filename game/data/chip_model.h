// A kind of thing that stands on the cells of the town: ground, a road, a tree, a house, a shop.
#pragma once

#include <array>
#include <map>
#include <optional>
#include <string_view>

#include "framework/core/data/i_chip_model.h"
#include "game/data/item_uses.h"
#include "game/data/row.h"
#include "library/types/geometry/point.h"
#include "library/types/geometry/size.h"

namespace library {
class Seb;
}

namespace framework {
class ChipStructure;
class VfMapChip;
struct ChipRotation;
enum class ShadeStyles : int32_t;
}  // namespace framework

namespace game {

class ItemData;
class SpecialtyTownData;

class ChipModel : public FindableRow<ChipModel, framework::IChipModel> {
public:
    enum : int32_t {
        ID_ROAD = 1,
        ID_BUILD_GROUND = 2,
        ID_GROUND = 3,
        ID_WASTELAND = 4,
        ID_IMMIGRANT = 5,
        ID_HOUSE1 = 6,
        ID_FIELD = 7,
        ID_FISH_STORE = 8,
        ID_WALL = 9,
        ID_CHAYA = 11,
        ID_HOUSE2 = 13,
        ID_RICE = 14,
        ID_HOUSE3 = 15,
        ID_HOUSE4 = 16,
        ID_HOUSE5 = 17,
        ID_FOREST = 19,
        ID_FLOWER_STORE = 21,
        ID_PARK = 22,
        ID_TOWN_HALL = 23,
        ID_LIGHT = 24,
        ID_ARCHER = 25,
        ID_FARM = 26,
        ID_RIVER = 29,
        ID_TOHROH = 33,
        ID_VEGETABLE_STORE = 34,
        ID_GOKAIJO = 38,
        ID_KEMARI = 39,
        ID_KORIYA = 40,
        ID_WAREHOUSE = 42,
        ID_YASHIKI = 43,
        ID_INN1 = 44,
        ID_SHRINE = 45,
        ID_OTERA = 46,
        ID_TSURIDONO = 48,
        ID_KIDO = 49,
        ID_AMULET_HEAL = 50,
        ID_AMULET_FIRE = 51,
        ID_AMULET_PARALYZE = 52,
        ID_DOSOJIN = 53,
        ID_SAKAYA = 58,
        ID_MANJU = 60,
        ID_SOBA = 61,
        ID_UDONYA = 62,
        ID_KARAGASHI = 63,
        ID_SANGAKU = 64,
        ID_HUNAASOBI = 65,
        ID_GICCHOUBA = 66,
        ID_KAGURA = 67,
        ID_SUMOGOYA = 68,
        ID_KOYUMI = 69,
        ID_TOUKEI = 70,
        ID_RANCH = 71,
        ID_HUREAI = 72,
        ID_KACHOEN = 73,
        ID_HOUMOTSU = 75,
        ID_WAKA = 76,
        ID_KANGEN = 77,
        ID_DAIBUTSU = 79,
        ID_YUYA = 81,
        ID_ONSEN = 82,
        ID_KESYOU = 86,
        ID_INN2 = 87,
        ID_VELMO_BOSATSU = 89,
        ID_GATE1 = 90,
        ID_GATE2 = 91,
        ID_GATE3 = 92,
        ID_ROAD2 = 93,
        ID_BRIDGE = 95,
        ID_VELMOHOUSE = 97,
    };

    enum : int64_t {
        FLAG_INIT = 1LL << 0,
        FLAG_LOWEST = 1LL << 1,    // flat: behind whoever stands on it
        FLAG_EXPOSURE = 1LL << 2,  // who works there is seen; visitors do not depend on it
        FLAG_DESTRUCT = 1LL << 3,
        FLAG_SELECT = 1LL << 4,
        FLAG_UNIQUE = 1LL << 5,  // built only from stock
        FLAG_CONTINUE = 1LL << 6,
        FLAG_BUILDING = 1LL << 7,
        FLAG_DESTRUCT_DUST = 1LL << 8,
        FLAG_INDOOR = 1LL << 9,  // it shines by night as by day
        FLAG_VISIT = 1LL << 10,
        FLAG_WORKSHOP = 1LL << 11,
        FLAG_HOUSE = 1LL << 12,
        FLAG_ROAD_CHECK = 1LL << 13,  // needs a road
        FLAG_ROAD = 1LL << 14,
        FLAG_GARDEN = 1LL << 15,  // dearer with every copy
        FLAG_STATICS = 1LL << 16,
        FLAG_DYNAMICS = 1LL << 17,
        FLAG_LARGE_BUILD = 1LL << 18,
        FLAG_STORE = 1LL << 19,  // goes into stock when it is removed
        FLAG_SHADING = 1LL << 20,
        FLAG_UNDER_LAYER = 1LL << 21,
        FLAG_SUMMON = 1LL << 22,
        FLAG_BATTLE = 1LL << 23,
        FLAG_RAID = 1LL << 24,
        FLAG_AMULET = 1LL << 25,
        FLAG_HEIGHT = 1LL << 26,
        FLAG_INN = 1LL << 27,
        FLAG_DRAW_GROUND = 1LL << 28,  // shown on its ground in lists
        FLAG_CONFLUENCE = 1LL << 29,
        FLAG_MASS = 1LL << 30,
        FLAG_DEVELOP = 1LL << 31,
        FLAG_GATE = 1LL << 32,
        FLAG_NIGHT_HIDE = 1LL << 33,
        FLAG_LEFTOVER = 1LL << 34,
        FLAG_LIST = 1LL << 35,
        FLAG_TAKE = 1LL << 36,  // carried into the next play
        FLAG_LAND_BONUS = 1LL << 37,
        FLAG_DIR_LIMITED = 1LL << 38,
        FLAG_VELMO_DISABLE = 1LL << 39,
    };

    enum class FacilityTypes : int32_t { None = -1, Food, Shop, Amuse, Life, Defense, Work, Enviroment, Culture };
    enum class RouteGroups : int32_t { Human };

    static constexpr const char* MAPFOLDER = "map";
    static constexpr int32_t BASE_LANDVALUE = 53;
    static constexpr int32_t SEASONAL_SETS = 1000;  // from this number on, a sprite set is one of R::SeasonChip
    static constexpr int32_t AFFINITY_MAX = 10;
    static constexpr std::array<std::string_view, 8> FACILITY_NAMES = {"食事", "販売",   "娯楽", "生活",
                                                                       "防衛", "仕事場", "環境", "文化"};
    static constexpr std::array<int32_t, 8> FACILITY_ICONS = {33, 32, 34, 31, 37, 30, 36, 35};
    static constexpr std::array<int32_t, AFFINITY_MAX + 1> AFFINITY_BONUS_RATIO = {0,   50,  100, 110, 120, 130,
                                                                                   140, 150, 160, 170, 180};
    static constexpr std::array<int32_t, 3> GATE_MODELS = {ID_GATE1, ID_GATE2, ID_GATE3};  // by the town's grade

    // A building that was removed, or given, and waits to be placed.
    struct Stock {
        int32_t Number = 0;
        int32_t Level = 1;
        int64_t Date = 0;  // milliseconds of the wall clock
        std::string Name;
    };
    // The model's part in a row of CombinationData.
    struct Combination {
        int32_t id;
        bool around;  // it is among the surrounding facilities of a mutual one
    };
    // What one use of an item would add.
    struct ItemGain {
        int32_t effect;  // ItemEffectData::EFFID_…
        int32_t value;
        int32_t power;  // of the item where it suits
    };

    // --- Columns ------------------------------------------------------------------------------------------------

    int32_t buildCategory_ = 0;  // −1: it cannot be built
    FacilityTypes facilityType_ = FacilityTypes::Food;
    int32_t icon_ = 0;
    int32_t seb_ = 0;  // the sprite set; −1: none
    int32_t frame_ = 0;
    IntTable random_;  // frame, weight
    int32_t lightPointRadius_ = 0;
    int32_t lightPointColor_ = 0;  // 0: no light
    int32_t lightEmissiveColor_ = 0;
    std::string namingFormat_;  // of its buildings' names; empty: the model's
    int32_t namingNumType_ = 0;
    std::shared_ptr<framework::ChipRotation> rotation_;  // null: it cannot be turned
    int32_t sizeWidth_ = 0, sizeHeight_ = 0;             // cells
    int32_t levelMax_ = 0;                               // below 2: it has no levels
    int32_t levelCost_ = 0, levelTime_ = 0;
    int32_t landValueFirst_ = 0;
    int32_t landValueEffect_ = 0;  // on its surroundings
    int32_t landValueRange_ = 0;
    IntList landValueSeason_;  // that effect by season; −1: the usual one
    IntList culture_;          // by Culture
    IntList statusUp_;         // what a visit adds to each status
    int32_t buildPrice_ = 0, upkeep_ = 0, removal_ = 0;
    int32_t chargeBase_ = 0, chargeHigh_ = 0;  // the least and the most that a visit earns
    int32_t pointsBase_ = 0, pointHigh_ = 0;   // the same in research points
    int32_t quality_ = 0;
    int32_t buildTime_ = 0;
    int32_t useTime_ = 0;                                    // ticks of a visit
    int32_t payChargeFrame_ = 0, paySatisfactionFrame_ = 0;  // moments of it
    int32_t animationInterval_ = 0;
    IntList interest_;          // by kind of visitor
    IntList affinities_;        // by CustomerZone
    int32_t firstHaveNum_ = 0;  // in stock at the start
    std::string explain_;
    std::vector<std::string> fukidashi_;  // what visitors say
    int32_t fukidashiFace_ = 0;
    int32_t gadget_ = 0;  // what they carry away
    IntList moveGroups_;  // RouteGroups that walk over it
    int32_t moveCostOK_ = 0, moveCostNG_ = 0, moveCostBattle_ = 0;
    IntList data_;  // up to its behaviour
    ScriptPtr removalTermScript_;
    int32_t ground_ = 0;          // see Ground
    IntList spaces_;              // frames that leave the ground free
    std::vector<bool> areaFind_;  // by land: known from the start

    // --- In a play ----------------------------------------------------------------------------------------------

    int32_t takeNum_ = 0;  // carried over from earlier plays
    int32_t saleNum_ = 0, buyNum_ = 0;
    int32_t number_ = 1;     // of its next building
    bool acquired_ = false;  // the player has owned one
    bool sales_ = false;     // it has been on sale
    int32_t autoSaleWait_ = 0;
    bool saleNew_ = false;
    int32_t raiseUp_ = 0;  // times its price has risen
    bool builded_ = false;
    int32_t initialBuildNum_ = 0;  // on the map when the play began
    int32_t landValue_ = 0;
    int32_t chargeBaseUp_ = 0, chargeHighUp_ = 0, pointsBaseUp_ = 0, pointHighUp_ = 0, qualityUp_ = 0;
    bool buildFinished_ = false;
    ItemUses itemUseNum_;
    std::vector<Stock> stocks_;              // the oldest first
    std::vector<Combination> combinations_;  // for models that are visited

    ChipModel* betterHouse_ = nullptr;  // the next of houses_; null: there is none
    ItemData* relativeItem_ = nullptr;  // that unlocks it
    std::vector<SpecialtyTownData*> relativeSpecialtyTowns_;

    static inline std::vector<ChipModel*> gardens_, inVisitBuilds_, outVisitBuilds_, visitBuilds_, roadCheckBuilds_;
    static inline std::vector<ChipModel*> houses_;  // by their sort value

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnLoad(framework::DataPointer& cells) override;
    void OnNewGame() override;
    void OnJoinPlay() override;
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;

    // --- What it is worth ---------------------------------------------------------------------------------------

    int32_t GetQuality() const { return quality_ + qualityUp_; }
    int32_t GetLandValue() const { return landValue_ + BASE_LANDVALUE; }
    int32_t GetLandValueEffect() const;  // in this season
    int32_t GetCharge() const { return chargeHigh_ < 1 ? chargeHigh_ : chargeHigh_ + chargeHighUp_; }
    int32_t GetPoints() const { return pointHigh_ < 1 ? pointHigh_ : pointHigh_ + pointHighUp_; }
    int32_t GetLeastCharge() const { return chargeBase_ + chargeBaseUp_; }
    int32_t GetTotalCharge(int32_t& min, int32_t& max) const;  // both return `max`
    bool HasLevel() const { return levelMax_ > 1; }
    int32_t GetUpgradeCost(int32_t level) const;  // to leave that level
    int32_t GetRendIncomeRatio() const;
    int32_t GetStaminaCost() const;
    int32_t GetAffinityRank(int32_t customerZone) const;
    bool CheckInVisit() const { return Check(FLAG_VISIT) && Check(FLAG_INDOOR); }
    bool CheckOutVisit() const { return Check(FLAG_VISIT) && !Check(FLAG_INDOOR); }
    ItemData* GetAmuletItem() const;  // that it sells; null: it is no amulet shop

    // --- Building, stock and shop -------------------------------------------------------------------------------

    bool IsKnownInThisLand() const;                                                // from the start
    void TakeForGranted();                                                         // what the player has is no news
    bool IsBuildEnable() const { return !name_.empty() && buildCategory_ != -1; }  // at all
    bool IsBuildPossible() const;                                                  // now
    bool IsNew() const;
    int32_t GetBuildPrice(bool ignoreStock = false) const;  // true: as if none stood yet

    bool IsStock() const { return Check(FLAG_UNIQUE | FLAG_STORE); }
    // A date of 0 is now. What is taken over from an earlier play does not make the model known.
    void PushStock(int32_t number, int32_t level, int64_t date, std::string name, bool take);
    void PushNewStock() { PushStock(number_++, 1, 0, "", false); }  // one more building, of level 1
    std::optional<Stock> PopStock();
    int32_t GetStockNum() const;       // −1: the model keeps no stock
    int32_t GetTotalStockNum() const;  // with those on the map

    void SetSaleNum(int32_t num, bool notice);

    // --- Items --------------------------------------------------------------------------------------------------

    ItemUseEffects GetItemUseEffect(const ItemData& item, std::vector<ItemGain>* values = nullptr) const;
    int32_t GetItemUseNum(const ItemData& item) const;
    void AddItemUseNum(const ItemData& item, int32_t add);

    // --- On the map ---------------------------------------------------------------------------------------------

    framework::ModelCore* Core() const;
    int32_t Ground() const;  // the model below it; −1: none
    library::Size GetSize(int32_t frame) const;
    library::Seb* GetSeb() const;  // null: it has no picture
    library::ResourceManager* GetResource() { return GetResource(seb_); }
    const std::vector<library::Point>& GetLampPoint(int32_t frame) const;

    std::shared_ptr<framework::ModelCore> MakeCore() override;
    library::ResourceManager* GetResource(int32_t seb) override;
    static bool HasSet(int32_t seb);  // a number such as seb_ names one
    void Draw(library::Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, framework::VfMap* map,
              int32_t anchor, IChipModel* ground) override;
    void Render(library::Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, framework::VfMap* map) override;
    void Render(library::Graphics& g, int32_t x, int32_t y, int32_t h, int32_t frame, framework::VfMap* map,
                bool renderObjects) const;
    void Render(library::Graphics& g, const framework::VfMapChip& mc, int32_t h, int32_t frame) const;
    void RenderShading(library::Graphics& g, const framework::VfMapChip& mc, int32_t h, int32_t frame,
                       framework::ShadeStyles shadeStyle, int32_t emissiveColor, library::Point offset) const;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    int32_t GetTotalPoints(int32_t& min, int32_t& max) const;
    int32_t GetLevelMax() const { return HasLevel() ? 9 : -1; }
    int32_t GetAffinityBonus(int32_t customerZone) const;  // percent
    bool CheckRouteGroup(RouteGroups group) const;
    void ClearStock() { stocks_.clear(); }
    void AddSale(int32_t num, bool notice) { SetSaleNum(saleNum_ + num, notice); }
    const framework::ChipStructure* Structure() const;
    float GetScale(int32_t maxWidth) const;  // at which it is so many pixels wide
    void DrawShading(library::Graphics& g, const framework::VfMapChip& mc, int32_t h, int32_t frame,
                     framework::ShadeStyles shadeStyle, int32_t emissiveColor) const;
    static ChipModel* FromCore(const framework::ModelCore* core);  // null for null

private:
    void FindCombinations();

    mutable std::map<int32_t, std::vector<library::Point>> lampTable_;  // by frame
};

}  // namespace game
