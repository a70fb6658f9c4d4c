/*
 * Gathers what plays have achieved and gives part of it to a new play. Update goes through the
 * tables and the map of the running play and only adds marks or raises values, so a poorer play
 * takes nothing away. The result travels through Serialize into S::System::binTake, and Load
 * brings it back. Apply then writes it into the tables, stocks and buildings of a play. The flat
 * lists are indexed by row id and sized from the tables, so those have to be filled before a
 * TakeData is made.
 */
#include "game/save/take_data.h"

#include <algorithm>
#include <functional>

#include "game/data/area_data.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/job_data.h"
#include "game/data/monster_data.h"
#include "game/data/row_rules.h"
#include "game/data/specialty_town_data.h"
#include "game/data/vehicle_data.h"
#include "game/save/s.h"
#include "game/town/map/game_map.h"
#include "library/io/log.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::At;
using library::StreamUtil;

namespace {

constexpr int32_t TAKE_VERSION = 1;

// A save may bring rows that the tables no longer have.
template <class List>
bool Has(const List& list, int32_t id) {
    // Guards both ends, since an id from a record may be negative as well as too large. The
    // helpers below rely on it and quietly ignore such ids.
    return id >= 0 && id < std::ssize(list);
}

void Mark(std::vector<bool>& list, int32_t id) {
    if (Has(list, id)) list[id] = true;
}

// Keeps the best value: after a 3, a 2 changes nothing.
void Raise(IntList& list, int32_t id, int32_t value) {
    if (Has(list, id)) list[id] = std::max(list[id], value);
}

bool IsMarked(const std::vector<bool>& list, int32_t id) { return Has(list, id) && list[id]; }
int32_t GetOrZero(const IntList& list, int32_t id) { return Has(list, id) ? list[id] : 0; }

// Keeps the order in which values first came, at the price of a search through the list.
void AddOnce(IntList& list, int32_t value) {
    if (!Contains(list, value)) list.push_back(value);
}

template <class T>
void MarkFound(std::vector<bool>& list) {
    for (const T* row : T::data()) {
        if (row->state_ == T::STATE_FINDED) Mark(list, row->id_);
    }
}

template <class T>
void FindQuietly(T& row) {
    row.ChangeState(T::STATE_FINDED);
    // Comes after ChangeState, so that new_ ends up false whatever that call leaves in it.
    row.new_ = false;
}

// Asked both when collecting and when applying, so the level of the town hall is neither recorded
// nor handed on.
bool CarriesLevels(const ChipModel& model) { return model.HasLevel() && model.id_ != ChipModel::ID_TOWN_HALL; }

// --- In a record: only the entries that are set, each behind its index ------------------------------------------

template <class Value>
void WriteEntries(library::OutputStream& stream, const std::vector<Value>& list) {
    // The count must follow the same rule as the loop, which skips values of 0 and below;
    // otherwise the reader would lose its place. The list {0, 4, 0, 2} is written as 2, then 1 4,
    // then 3 2.
    StreamUtil::WriteInt(
        stream, static_cast<int32_t>(std::count_if(list.begin(), list.end(), [](int32_t v) { return v > 0; })));
    for (int32_t id = 0; id < std::ssize(list); ++id) {
        const int32_t value = list[id];
        if (value <= 0) continue;
        StreamUtil::WriteInt(stream, id);
        // For a flag the index alone says that it is set, and ReadEntries supplies the 1.
        if (!std::is_same_v<Value, bool>) StreamUtil::WriteInt(stream, value);
    }
}

template <class Value>
void ReadEntries(library::InputStream& stream, std::vector<Value>& list) {
    // Resets the values but keeps the size, which comes from the tables. Entries that the record
    // does not mention thus read as unset.
    list.assign(list.size(), Value());
    for (int32_t count = StreamUtil::ReadCount(stream, sizeof(int32_t)); count > 0; --count) {
        const int32_t id = StreamUtil::ReadInt(stream);
        const int32_t value = std::is_same_v<Value, bool> ? 1 : StreamUtil::ReadInt(stream);
        // Checked only after the value has been read, so that an entry for an unknown row is
        // skipped whole and the next one starts in the right place.
        if (Has(list, id)) list[id] = static_cast<Value>(value);
    }
}

void WriteEntries(library::OutputStream& stream, const TakeData::Lists& lists) {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(lists.size()));
    for (const auto& [id, list] : lists) {
        StreamUtil::WriteInt(stream, id);
        StreamUtil::WriteInt(stream, static_cast<int32_t>(list.size()));
        // Values take 16 bits here, so the item ids, job ids and levels in these lists must fit
        // into a short.
        for (const int32_t value : list) StreamUtil::WriteShort(stream, value);
    }
}

void ReadEntries(library::InputStream& stream, TakeData::Lists& lists) {
    lists.clear();
    for (int32_t count = StreamUtil::ReadCount(stream, 2 * sizeof(int32_t)); count > 0; --count) {
        // Ids that no table knows are kept at this point; the Apply methods look each one up
        // before using it.
        IntList& list = lists[StreamUtil::ReadInt(stream)];
        list.resize(StreamUtil::ReadCount(stream, sizeof(int16_t)));
        for (int32_t& value : list) value = StreamUtil::ReadShort(stream);
    }
}

void ForEachList(auto& take, auto visit) {
    // The comma fold visits the lists from left to right, and this order is the layout of the
    // record for writing and reading alike. Moving a list or putting one in between would make
    // existing records read wrongly.
    const auto all = [&](auto&... lists) { (visit(lists), ...); };
    all(take.models_, take.takeModelNum_, take.items_, take.takeItemNum_, take.charas_, take.combinations_,
        take.bestFans_, take.monsters_, take.monsterLevel_, take.vehicles_, take.jobs_, take.takeBosatsu_,
        take.residentsJobs_, take.useItemCheck_, take.buildLevels_);
}

}  // namespace

// Some sizes come from another member, such as takeModelNum_ from models_. Members are initialised
// in the order of their declaration, so the one that is asked must be declared first.
TakeData::TakeData()
    : models_(ChipModel::data().size()),
      takeModelNum_(models_.size()),
      items_(ItemData::data().size()),
      takeItemNum_(items_.size()),
      charas_(Character::data().size()),
      combinations_(SpecialtyTownData::data().size()),
      bestFans_(charas_.size()),
      monsters_(MonsterData::data().size()),
      monsterLevel_(monsters_.size()),
      vehicles_(VehicleData::data().size()),
      jobs_(JobData::data().size()),
      takeBosatsu_(AreaData::ID_END) {}

// What can be read of a damaged record is kept: it must not keep the game from starting.
std::shared_ptr<TakeData> TakeData::Load() {
    const auto take = std::make_shared<TakeData>();
    // Deserialize fills the object directly, so the lists that were read before an error stay, and
    // those after it keep the blank entries from the constructor.
    try {
        library::ByteArrayInputStream stream(S::System::binTake.Value());
        take->Deserialize(stream);
    } catch (const library::Error& error) { library::Log::Swallowed("TakeData", error); }
    return take;
}

void TakeData::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteVersion(stream, TAKE_VERSION);
    ForEachList(*this, [&](const auto& list) { WriteEntries(stream, list); });
}

void TakeData::Deserialize(library::InputStream& stream) {
    const auto version = StreamUtil::ReadVersion(stream);
    // At a stream version of 0 the lists are left untouched.
    if (stream.Version() > 0) ForEachList(*this, [&](auto& list) { ReadEntries(stream, list); });
}

// --- From a play ------------------------------------------------------------------------------------------------

void TakeData::Update(const GameMap& map) {
    for (const ChipModel* model : ChipModel::data()) UpdateModel(*model, map);
    for (const Character* chara : Character::data()) UpdateCharacter(*chara);
    for (const MonsterData* monster : MonsterData::data()) UpdateMonster(*monster);
    for (const ItemData* item : ItemData::data()) {
        if (item->acquired_) Mark(items_, item->id_);
    }
    MarkFound<SpecialtyTownData>(combinations_);
    MarkFound<VehicleData>(vehicles_);
    MarkFound<JobData>(jobs_);
    // Marked for the land of the running play, so each land counts on its own.
    if (S::GetBosatsu == 1) Mark(takeBosatsu_, S::Area);
}

void TakeData::UpdateModel(const ChipModel& model, const GameMap& map) {
    const BuildingView buildings = map.BuildingsOf(model.id_);
    if (model.acquired_) Mark(models_, model.id_);
    if (model.acquired_ && model.Check(ChipModel::FLAG_TAKE)) {
        // Stock and standing buildings count together but give 1 at most: 2 in stock and 3 in town
        // are recorded as 1. A sum of 0 changes nothing.
        Raise(takeModelNum_, model.id_, std::min(model.GetStockNum() + buildings.size(), 1));
    }
    for (const ItemUses::Entry& use : model.itemUseNum_) {
        const ItemData* const item = ItemData::FromId(use.item);
        // Only items that were really used count, which leaves out the entries with 0 uses that
        // ApplyModels adds.
        if (model.chargeHigh_ > 0 && use.times > 0 && item && item->Check(ItemData::FLAG_USE_FACILITY))
            AddOnce(useItemCheck_[model.id_], use.item);
    }
    if (!CarriesLevels(model) || buildings.empty()) return;

    IntList levels;
    for (const Building* building : buildings) levels.push_back(building->level_);
    // Sorted from the highest down, so that an index means a rank and not a certain building. With
    // {5, 3} recorded and levels 4, 2, 4 in town, the list grows to {5, 3, 0}, is compared with
    // {4, 4, 2}, and becomes {5, 4, 2}.
    std::ranges::sort(levels, std::greater());
    IntList& best = buildLevels_[model.id_];
    best.resize(std::max(best.size(), levels.size()));
    for (int32_t i = 0; i < std::ssize(levels); ++i) Raise(best, i, levels[i]);
}

void TakeData::UpdateCharacter(const Character& chara) {
    if (chara.Check(Character::FLAG_TRAVELLER) && chara.state_ == Character::STATE_FINDED) {
        Mark(charas_, chara.id_);
        Raise(bestFans_, chara.id_, chara.repeater_);
    }
    // Tested apart from the traveller above, so a character with both flags can pass through both
    // parts.
    if (!chara.Check(Character::FLAG_RESIDENTS) || chara.state_ != Character::STATE_IMMIGRATED) return;
    Mark(charas_, chara.id_);
    for (int32_t job = 0; job < std::ssize(chara.jobRank_); ++job) {
        // The map entry is made only here, so residents without a mastered job take no room in the
        // record.
        if (chara.jobRank_[job] == Character::JobRanks::Master) AddOnce(residentsJobs_[chara.id_], job);
    }
}

void TakeData::UpdateMonster(const MonsterData& monster) {
    const bool is_shikigami = monster.type_ == MonsterData::Types::Shikigami;
    if (IsMarked(monsters_, monster.id_) ||
        monster.state_ != (is_shikigami ? MonsterData::STATE_OPEN : MonsterData::STATE_FINDED))
        return;
    Mark(monsters_, monster.id_);
    if (is_shikigami) Raise(monsterLevel_, monster.id_, monster.level_);
}

// --- Into a new play --------------------------------------------------------------------------------------------

void TakeData::Apply(GameMap& map) const {
    // Models come before the building levels, because ApplyBuildLevels gives a unique model's
    // level to the stock that is pushed here.
    ApplyModels();
    ApplyCharacters();
    ApplyDiscoveries();
    ApplyBuildLevels(map);
    ApplyStatues();
}

void TakeData::ApplyModels() const {
    for (ChipModel* model : ChipModel::data()) {
        const int32_t count = GetOrZero(takeModelNum_, model->id_);
        // A model that is already known in this land is passed over, so its stock is not added to.
        if (!model->Check(ChipModel::FLAG_TAKE) || count < 1 || model->IsKnownInThisLand()) continue;
        model->takeNum_ = count;
        model->acquired_ = true;
        FindQuietly(*model);
        // The flag is part of the loop's condition, so a model that is not unique gets no stock
        // here, only its takeNum_.
        for (int32_t i = 0; i < count && model->Check(ChipModel::FLAG_UNIQUE); ++i) model->PushNewStock();
    }
    for (const auto& [id, items] : useItemCheck_) {
        ChipModel* const model = ChipModel::FromId(id);
        for (const int32_t item : items) {
            // Enters the item with 0 uses, and only if both the model and the item still exist.
            if (model && ItemData::FromId(item)) model->itemUseNum_.Add(item, 0);
        }
    }
}

// Regulars remember a fifth of their fondness, and masters their trades.
void TakeData::ApplyCharacters() const {
    for (Character* traveller : Character::travellers_) {
        const int32_t best = GetOrZero(bestFans_, traveller->id_);
        // A best of 23 gives 4, and a best of 3 gives 1 because the fifth is rounded up to at
        // least that. With 0 the traveller's own value stays.
        if (best > 0) traveller->repeater_ = std::max(best / 5, 1);
    }
    for (const auto& [id, jobs] : residentsJobs_) {
        Character* const chara = Character::FromId(id);
        for (const int32_t job_id : jobs) {
            const JobData* const job = JobData::FromId(job_id);
            // All three can fail for ids from a record, and they have to be checked before the
            // rank and the status are touched.
            if (!chara || !job || !Has(chara->jobRank_, job_id)) continue;
            chara->jobRank_[job_id] = Character::JobRanks::Master;
            // Each bonus is a pair of status index and amount: {2, 5} adds 5 to status_[2]. As it
            // adds and does not set, a second Apply on the same play would count the bonuses
            // twice.
            for (const IntList& bonus : job->statusBonus_) At(chara->status_, At(bonus, 0)) += At(bonus, 1);
        }
    }
}

void TakeData::ApplyDiscoveries() const {
    for (SpecialtyTownData* town : SpecialtyTownData::data()) {
        if (IsMarked(combinations_, town->id_)) FindQuietly(*town);
    }
    for (VehicleData* vehicle : VehicleData::data()) {
        if (IsMarked(vehicles_, vehicle->id_)) FindQuietly(*vehicle);
    }
}

// Half of each level is kept: in a building that stands already, or for the next one that is built. A unique one is
// not doubled by it.
void TakeData::ApplyBuildLevels(GameMap& map) const {
    for (const auto& [id, levels] : buildLevels_) {
        ChipModel* const model = ChipModel::FromId(id);
        if (!model || !CarriesLevels(*model)) continue;
        const BuildingView buildings = map.BuildingsOf(id);
        for (int32_t i = 0; i < std::ssize(levels); ++i) {
            const int32_t level = levels[i] / 2;
            // A half below 2 is dropped. Levels {7, 4, 3} become 3, 2 and 1, so only the first two
            // are handed on.
            if (level < 2) continue;
            // Ranks go to the standing buildings first, and the rest to the stock. With one
            // building and levels {7, 4}, rank 0 gives -1 and sets that building to 3, and rank 1
            // gives 0 and goes into the stock with level 2.
            const int32_t in_stock = i - buildings.size();
            if (in_stock < 0) buildings[i]->level_ = level;
            else if (!model->Check(ChipModel::FLAG_UNIQUE)) model->PushStock(model->number_++, level, 0, "", true);
            else if (in_stock < std::ssize(model->stocks_)) model->stocks_[in_stock].Level = level;
        }
    }
}

void TakeData::ApplyStatues() const {
    for (int32_t area = 0; area < AreaData::ID_END; ++area) {
        if (!IsMarked(takeBosatsu_, area)) continue;
        ChipModel& statue = ChipModel::Get(ChipModel::ID_VELMO_BOSATSU);
        FindQuietly(statue);
        // Each marked land gives one statue: with lands 0 and 2 marked, two go into the stock. If
        // the play is in land 2, S::GetBosatsu is set as well, the flag that Update reads for the
        // current land.
        statue.PushNewStock();
        if (area == S::Area) S::GetBosatsu = 1;
    }
}

}  // namespace game
