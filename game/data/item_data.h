// Whatever the player can own, buy, research or use, money and research points among it.
#pragma once

#include "game/data/item_uses.h"
#include "game/data/row.h"

namespace game {

class CategoryData;
class ChipModel;
class GyojiData;
class JobData;

class ItemData : public FindableRow<ItemData> {
public:
    enum : int32_t {
        ID_MONEY = 0,
        ID_POINT = 1,
        ID_LAND_TICKET = 3,
        ID_LETTER = 4,
        ID_SHIKIFUDA = 5,
        ID_SPORTSDRINK = 17,
        ID_AMULET_FIRE = 100,
        ID_AMULET_PARALYZE = 101,
        ID_AMULET_HEAL = 102,
    };

    static constexpr int64_t FLAG_INIT_FIND = 1;
    static constexpr int64_t FLAG_INVENTORY = 2;
    static constexpr int64_t FLAG_USE_FACILITY = 4;
    static constexpr int64_t FLAG_USE_RESIDENTS = 8;
    static constexpr int64_t FLAG_USE = 16;
    static constexpr int64_t FLAG_SEED = 32;            // dearer from month to month
    static constexpr int64_t FLAG_ARRIVAL_NOTICE = 64;  // the shop says when it is back
    static constexpr int64_t FLAG_RANDOM_GET = 128;     // may be left as a tip

    static constexpr int32_t STATE_RESEARCH = 2;
    static constexpr int32_t STATE_COMPLETE = 3;

    static constexpr int32_t AMULET_MAX = 2;
    enum : int32_t { SHOP_NONE = -1, SHOP_QUORRIN, SHOP_MEDAL };
    enum : int32_t { CMDID_VIT, CMDID_INT, CMDID_DEX, CMDID_SENSE, CMDID_MOVE };  // what it raises in a person

    // --- Columns ------------------------------------------------------------------------------------------------

    int32_t category_ = -1;
    int32_t saleShop_ = 0;  // SHOP_NONE: it is found, not sold
    int32_t icon_ = 0;
    IntList areas_;  // the lands in which it turns up; empty: all
    int32_t firstStock_ = 0;
    std::string unit_;  // "<0>枚"
    int32_t researchPoint_ = 0, researchCost_ = 0, researchTime_ = 0;
    int32_t arrivalCategory_ = 0;  // its group in the shop's deliveries; −1: none
    int32_t salePriceInit_ = 0, salePriceAdd_ = 0, salePriceMul_ = 0;
    int32_t saleNumFirst_ = 0;  // below 0: not on sale
    bool saleInfinity_ = false, saleAutoArrival_ = false;
    ScriptPtr saleTerms_;
    IntTable useEffect_;  // on a person: CMDID_…, amount
    std::string useText_;
    IntTable data_;
    IntList termsCulture_;      // points by Culture; −1: any
    int32_t termsDevelop_ = 0;  // the same
    ScriptPtr termsScript_;
    ScriptPtr execsScript_;  // when its research ends
    std::string explain_;

    // --- In a play ----------------------------------------------------------------------------------------------

    int32_t saleNum_ = 0, buyNum_ = 0;
    bool acquired_ = false;  // the player has owned it
    int32_t stock_ = 0;      // the Store's to change
    bool sales_ = false;     // it has been on sale
    bool saleNew_ = false;
    int32_t researchFindNo_ = -1;
    int64_t researchProgress_ = 0;
    int32_t researchCount_ = 0;
    int32_t raiseUp_ = 0;                        // times its price has risen
    int32_t arrivalMonth_ = 0, outOfStock_ = 0;  // months
    int32_t autoSalesWait_ = 0;                  // ticks until it is found or goes on sale

    // What its script unlocks or gives. An amulet's model is its shop.
    ChipModel* relativeModel_ = nullptr;
    ItemData* relativeItem_ = nullptr;
    GyojiData* relativeGyoji_ = nullptr;
    JobData* relativeJob_ = nullptr;

    static inline std::vector<ItemData*> autoSales_;  // those that wait for their terms
    static inline std::vector<ItemData*> researchItems_, seedItems_;

    static ItemData& LandTicket() { return Get(ID_LAND_TICKET); }

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
    void OnNewGame() override;
    void OnJoinPlay() override;

    // --- Being found --------------------------------------------------------------------------------------------

    void ChangeState(int32_t state);
    void Find();
    bool HasTerms() const;
    bool CheckTerm() override;
    bool CheckAppear();

    // --- Stock and shop -----------------------------------------------------------------------------------------

    int64_t GetStock() const;
    void AddStock(int32_t num);  // the first of some items brings its explanation
    void SubStock(int32_t num);

    CategoryData& GetCategoryData() const;
    bool CheckCategory(int64_t flag) const;
    int32_t GetPrice() const;
    int32_t GetPurchaseCost() const;  // 0 for what the shop does not deal in
    void SetSaleNum(int32_t num, bool notice);
    void AddSale(int32_t num, bool notice) { SetSaleNum(saleNum_ + num, notice); }
    int32_t GetAmuletIndex() const;

    // --- Research -----------------------------------------------------------------------------------------------

    int64_t GetResearchTime() const;
    void StartResearch();
    void CompleteResearch();
    void ForgoResearch();            // of a building that is known already
    static void UpdateResearches();  // a step; at most one ends in it
    ChipModel* GetModel() const;     // that its script unlocks; null: none

    // --- Texts --------------------------------------------------------------------------------------------------

    std::string GetNumText(int64_t num) const;
    std::string GetExplain() const;
    std::string GetArg() const;              // the name of GetModel
    const std::string& GetOmitName() const;  // for a research the name of what it brings
    static std::string GetItemUseEffectText(ItemUseEffects effect);

private:
    void LinkUnlocked();
    void FillShopAndStock();  // with what a play starts with
    void ExplainFirstStock() const;
};

}  // namespace game
