/*
 * Makes the fight for one level, its waves and its prizes, and moves it to and from a stream. Init
 * sets the fields from the level, but the item beside the money also hangs on the land ticket
 * counts and on what is for sale at that moment, so a later call with the same level may choose
 * differently. Serialize and Deserialize must handle the same values in the same order, as the
 * stream holds bare numbers and counts.
 */
#include "game/battle/challenge_battle.h"

#include <algorithm>

#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::StreamUtil;

namespace {

// Once the ladder's own tickets are won, a player who has had only 15 gets the one that he lacks.
bool IsLandTicketDue(int32_t level) {
    constexpr int32_t ONE_TOO_FEW = 15;
    if (std::ranges::count(ChallengeBattle::LAND_TICKET, level) > 0) return true;
    const ItemData& ticket = ItemData::LandTicket();
    const int32_t handed_out = ticket.saleNum_ + ticket.buyNum_ + S::RecoveryLandTicketNum;
    // The flag stays up after this, so later calls answer yes even when the count has moved on
    // from 15. At level 43, with 10 in saleNum_, 5 in buyNum_ and nothing recovered, it goes up;
    // at level 42 the list above has answered already.
    if (level > ChallengeBattle::LAND_TICKET.back() && handed_out == ONE_TOO_FEW) S::RecoveryLandTicketFlag = 1;
    return S::RecoveryLandTicketFlag == 1;
}

// Null: the shop has nothing to give yet.
const ItemData* ChoosePrizeItem(int32_t level) {
    if (IsLandTicketDue(level)) return &ItemData::LandTicket();
    // Levels 1, 4 and 7 give points. Those left over, such as 2, 5 or 45, take something on sale:
    // a seed if there is one, else an item with FLAG_RANDOM_GET.
    if (level % 3 == 1) return &ItemData::Get(ItemData::ID_POINT);
    for (const int64_t kind : {ItemData::FLAG_SEED, ItemData::FLAG_RANDOM_GET}) {
        const auto goods = ItemData::Select([&](const ItemData& item) { return item.Check(kind) && item.sales_; });
        if (!goods.empty()) return PickOne(goods);
    }
    return nullptr;
}

int32_t GetPrizeAmount(const ItemData& item, int32_t level) {
    if (item.id_ == ItemData::ID_POINT) return framework::VfUtil::GetRoundValue(6 * level + 24);
    if (!item.Check(ItemData::FLAG_RANDOM_GET)) return 1;
    // One up to level 4, two from 5 to 24, three from 25 on.
    return level > 24 ? 3 : level < 5 ? 1 : 2;
}

std::size_t ReadIntCount(library::InputStream& stream) {
    return static_cast<std::size_t>(StreamUtil::ReadCount(stream, sizeof(int32_t)));
}

// One that names a row which is not there could not be fought.
template <class Row>
int32_t ReadRowId(library::InputStream& stream) {
    return Row::Get(StreamUtil::ReadInt(stream)).id_;
}

}  // namespace

void ChallengeBattle::Init(int32_t level) {
    using enum MonsterData::Types;
    constexpr std::array IN_TURN = {Yokai, Ghost, Bandit};
    // Level 1 brings Yokai, 2 Ghost, 3 Bandit and 4 Yokai again. Level 0 would give the index −1,
    // hence the count from 1.
    const std::array types = {static_cast<int32_t>(library::At(IN_TURN, (level - 1) % 3))};
    level_ = level;
    monsters_ = AppData::MakeMonsters(nullptr, level, types, nullptr, {}, /*test=*/false);
    waveNum_ = static_cast<int32_t>(monsters_.size());

    prizeList_ = {{ItemData::ID_MONEY, 800 + 200 * level}};
    if (const ItemData* const item = ChoosePrizeItem(level))
        prizeList_.push_back({item->id_, GetPrizeAmount(*item, level)});
}

void ChallengeBattle::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, level_);
    StreamUtil::WriteInt(stream, waveNum_);
    // The number of waves goes out besides waveNum_, because Deserialize sizes monsters_ by this
    // one and takes waveNum_ as it comes.
    StreamUtil::WriteInt(stream, static_cast<int32_t>(monsters_.size()));
    for (const auto& wave : monsters_) {
        StreamUtil::WriteInt(stream, static_cast<int32_t>(wave.size()));
        for (const int32_t id : wave) StreamUtil::WriteInt(stream, id);
    }
    StreamUtil::WriteInt(stream, static_cast<int32_t>(prizeList_.size()));
    for (const Prize& prize : prizeList_) {
        StreamUtil::WriteInt(stream, prize.itemId);
        StreamUtil::WriteInt(stream, prize.amount);
    }
}

void ChallengeBattle::Deserialize(library::InputStream& stream) {
    level_ = StreamUtil::ReadInt(stream);
    waveNum_ = StreamUtil::ReadInt(stream);
    monsters_.resize(ReadIntCount(stream));
    for (auto& wave : monsters_) {
        wave.resize(ReadIntCount(stream));
        for (int32_t& id : wave) id = ReadRowId<MonsterData>(stream);
    }
    prizeList_.resize(ReadIntCount(stream));
    for (Prize& prize : prizeList_) {
        prize.itemId = ReadRowId<ItemData>(stream);
        prize.amount = StreamUtil::ReadInt(stream);
    }
}

}  // namespace game
