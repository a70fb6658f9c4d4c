// The shop's monthly delivery.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "game/data/category_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "library/io/system/time_util.h"

namespace game {

namespace {

// Decides what a delivery brings, and then puts it on the shelves.
class Delivery {
public:
    // What has come to the ordinary shop's empty shelves.
    struct News {
        bool any = false;  // anything has come, also to other shelves
        std::vector<ItemData*> novelties, restocked;
    };

    // Making a Delivery already moves the items' months on, so there must be just one for each
    // delivery. counts_ starts from what is on sale now, with a negative saleNum_ taken as 0, and
    // is indexed by id_, which must therefore lie below the size of the table.
    Delivery() : counts_(static_cast<std::size_t>(ItemData::data().size())) {
        for (ItemData* const item : ItemData::data()) {
            Count(*item) = std::max(item->saleNum_, 0);
            if (item->saleNum_ > 0) ++item->arrivalMonth_;
            else if (IsDelivered(*item)) ++item->outOfStock_;
        }
    }

    // The shopkeeper thinks of taking last month's goods back, and never does.
    void LookOverShelves() const {
        for (const ItemData* const item : ItemData::data()) {
            // Shelve sets arrivalMonth_ to 0 and the constructor of the next delivery raises it,
            // so 1 marks what came last time.
            if (item->saleNum_ > 0 && item->saleAutoArrival_ && item->acquired_ && item->arrivalMonth_ == 1) Random(2);
        }
    }

    void Choose() {
        // With S::ArrivalMax at 0 this makes two to four units. The rare goods take theirs first,
        // then what must be restocked, and the sold out goods share the rest.
        units_ = S::ArrivalMax + 2 + Random(3);
        AddSeed();
        for (const ItemData* const item : ItemData::data()) {
            if (item->saleShop_ == ItemData::SHOP_NONE) continue;  // a new play marks money and wisdom too
            // When the units have run out this adds 0, so the item keeps its outOfStock_ and gets
            // another chance next time.
            if (item->outOfStock_ >= MUST_RESTOCK && !item->Check(ItemData::FLAG_SEED)) AddOneOrTwo(*item);
        }
        AddSoldOut();
        AddAmulet();
    }

    News Shelve(bool is_shop_open) {
        News news;
        for (ItemData* const item : ItemData::data()) {
            // Only what Choose has changed is touched, so the months of all other items run on.
            if (Count(*item) == std::max(item->saleNum_, 0)) continue;
            // Looks at the old saleNum_, so it must come before SetSaleNum. Goods that were never
            // acquired are news, the others are merely back.
            if (is_shop_open && item->saleShop_ == ItemData::SHOP_QUORRIN && item->saleNum_ < 1) {
                (item->acquired_ ? news.restocked : news.novelties).push_back(item);
            }
            item->SetSaleNum(Count(*item), /*notice=*/true);
            item->arrivalMonth_ = item->outOfStock_ = 0;
            news.any = true;
        }
        return news;
    }

private:
    static constexpr int32_t MUST_RESTOCK = 1000;  // as outOfStock_

    static int32_t Random(int32_t n) { return framework::VfUtil::Random(n); }
    static bool IsDelivered(const ItemData& item) {
        return item.saleAutoArrival_ && item.sales_ && item.arrivalCategory_ != -1;
    }
    int32_t& Count(const ItemData& item) { return library::At(counts_, item.id_); }

    void Add(const ItemData& item, int32_t units) {
        Count(item) += units;
        units_ -= units;
    }
    // Never takes more than is left: with one unit to go, a draw of two still gives one.
    void AddOneOrTwo(const ItemData& item) { Add(item, std::min(Random(2) + 1, units_)); }

    // One kind of the rare goods; a better shop gets two pieces more often.
    void AddSeed() {
        // A copy, so that sorting out does not touch the list in ItemData.
        std::vector<ItemData*> seeds = ItemData::seedItems_;
        std::erase_if(seeds, [](const ItemData* item) {
            return !item->sales_ || item->saleShop_ != ItemData::SHOP_QUORRIN || item->saleNum_ > 0;
        });
        if (seeds.empty()) return;
        const ItemData& seed = *PickOne(seeds);
        // Two pieces come once in 12, 10 or 8 deliveries on average, for S::ArrivalMax below 1, at
        // 1 and above it.
        const int32_t odds = S::ArrivalMax < 1 ? 12 : S::ArrivalMax == 1 ? 10 : 8;
        Add(seed, Random(odds) == 0 ? 2 : 1);
    }

    // What has been sold out longer is likelier.
    void AddSoldOut() {
        const std::vector<ItemData*> goods = ItemData::Select([](const ItemData& item) {
            // Goods from MUST_RESTOCK on are left out, since Choose has already dealt with them.
            return IsDelivered(item) && !item.Check(ItemData::FLAG_SEED) && item.saleNum_ == 0 &&
                   item.outOfStock_ < MUST_RESTOCK;
        });
        std::vector<int32_t> weights;
        // One month sold out weighs 21 and five months weigh 101, so the latter is nearly five
        // times as likely.
        for (const ItemData* const item : goods) weights.push_back(item->outOfStock_ * 20 + 1);
        while (units_ > 0) {
            const int32_t drawn = framework::VfUtil::RandomChoice(weights);
            // Nothing is left to draw, and the remaining units lapse.
            if (drawn == -1) return;
            // A weight of 0 keeps the same goods from being drawn twice.
            library::At(weights, drawn) = 0;
            AddOneOrTwo(*library::At(goods, drawn));
        }
    }

    // When there are none at all one may come from the second month on, and does in the eighth.
    void AddAmulet() {
        constexpr int32_t SURE_FROM = 8, CHANCE = 10;
        std::vector<ItemData*> amulets =
            ItemData::Select([](const ItemData& item) { return item.category_ == CategoryData::ID_AMULET; });
        // Looks at counts_, not saleNum_, so an amulet chosen in this delivery counts as well. It
        // is asked before the list is cut down to those with sales_ set.
        const bool is_sold_out = std::ranges::none_of(amulets, [&](const ItemData* item) { return Count(*item) > 0; });
        std::erase_if(amulets, [](const ItemData* item) { return !item->sales_; });
        if (amulets.empty()) return;
        // While no amulet has sales_ set this line is not reached, and the count of months stands
        // still.
        S::AmuletSoldout = is_sold_out ? S::AmuletSoldout + 1 : 0;
        if (S::AmuletSoldout < 2) return;
        // At counts from 2 to 7 the chance is 10 in 100; from 8 on it is certain. The amulet is
        // set directly and costs none of the units.
        if (Random(100) < (S::AmuletSoldout < SURE_FROM ? CHANCE : 100)) Count(*PickOne(amulets)) = 1;
    }

    std::vector<int32_t> counts_;  // on sale afterwards, by item
    int32_t units_ = 0;            // yet to be chosen
};

enum ShopMark : int32_t { MARK_DELIVERY = 1, MARK_NOVELTY };  // as S::ShopArrival

void AnnounceDelivery(AppData& apdat, const Delivery::News& news) {
    S::ShopArrival = news.novelties.empty() ? MARK_DELIVERY : MARK_NOVELTY;
    for (const ItemData* const item : news.novelties) {
        apdat.Announce(Macro::LT("『<co=60,100,200><0></co>』が新発売!!", item->name_), Character::ID_QUORRIN);
    }
    // Restocked goods are named only when there is nothing new, and PickOne below needs at least
    // one of them.
    if (!news.novelties.empty() || news.restocked.empty()) return;

    const auto is_seed = [](const ItemData* item) { return item->Check(ItemData::FLAG_SEED); };
    // Searched from the back, so of several rare goods the last in the table is named.
    const auto seed = std::find_if(news.restocked.rbegin(), news.restocked.rend(), is_seed);
    const ItemData& named = seed != news.restocked.rend() ? **seed : *PickOne(news.restocked);
    // The text for more than one names a single item and adds that there are others.
    const char* const text = news.restocked.size() > 1 ? "『<co=60,100,200><0></co>』等を補充しました"
                                                       : "『<co=60,100,200><0></co>』を補充しました";
    apdat.Announce(Macro::LT(text, named.name_), Character::ID_QUORRIN);
}

}  // namespace

void AppData::UpdateShopArrival() {
    if (Check(SaveData::FLAG_SHOP)) ArrivalGoods(/*drop=*/true, /*notice=*/true);
}

bool AppData::ArrivalGoods(bool drop, bool notice) {
    S::ArrivalTime = library::TimeUtil::GetTimeMillis();
    Delivery delivery;
    if (drop) delivery.LookOverShelves();
    delivery.Choose();
    // While the shop is closed the goods are put on sale all the same, but both lists stay empty,
    // so only S::ShopArrival is marked and the ticker stays silent.
    const Delivery::News news = delivery.Shelve(Check(SaveData::FLAG_SHOP));
    if (news.any && notice) AnnounceDelivery(*this, news);
    return true;
}

// Adds up the pieces of items with FLAG_INVENTORY and of chip models with FLAG_UNIQUE; others do
// not count as stock.
int32_t AppData::GetStock() const {
    int64_t stock = 0;
    for (const ItemData* const item : ItemData::data()) {
        if (item->Check(ItemData::FLAG_INVENTORY)) stock += item->GetStock();
    }
    for (const ChipModel* const model : ChipModel::data()) {
        if (model->Check(ChipModel::FLAG_UNIQUE)) stock += model->GetStockNum();
    }
    return static_cast<int32_t>(stock);
}

}  // namespace game
