// When the game saves a play by itself, and the blocks of a save that hold the lists of AppData.
#include "framework/core/boot/vf_main.h"
#include "game/battle/challenge_battle.h"
#include "game/data/character.h"
#include "game/data/item_data.h"
#include "game/data/item_product_data.h"
#include "game/data/job_data.h"
#include "game/save/s.h"
#include "game/save/save_data.h"
#include "game/save/save_manager.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/state/store.h"
#include "game/state/town.h"
#include "library/io/log.h"
#include "library/io/streams/stream_util.h"

namespace game {

using library::InputStream;
using library::OutputStream;
using library::StreamUtil;

namespace {

// The numbers of a record, in the order in which they are stored.
constexpr auto StoredFields(const AppData::JobMasterTask&) {
    using T = AppData::JobMasterTask;
    // Writing and reading both go through this list, so they cannot drift apart. Changing the
    // order or adding a member changes the layout of the saved block.
    return std::array{&T::charaId, &T::jobId, &T::frame};
}
constexpr auto StoredFields(const AppData::Prize&) {
    return std::array{&AppData::Prize::itemId, &AppData::Prize::count};
}
constexpr auto StoredFields(const AppData::ItemProductTask&) {
    using T = AppData::ItemProductTask;
    // The array holds pointers of one type, and ReadRecords fills them with ReadInt, so only
    // members of the same integer type fit in here.
    return std::array{&T::itemId_, &T::mode_, &T::frame_, &T::time_, &T::timeMax_};
}

// Whether the tables have the rows that it names.
bool IsKnown(const AppData::JobMasterTask& task) {
    // Both rows must exist; one missing is enough to drop the task.
    return Character::FromId(task.charaId) && JobData::FromId(task.jobId);
}
bool IsKnown(const AppData::Prize& prize) { return ItemData::FromId(prize.itemId) != nullptr; }
bool IsKnown(const AppData::ItemProductTask& task) { return ItemProductData::FromId(task.itemId_) != nullptr; }

template <class T>
void WriteRecords(OutputStream& stream, const std::vector<T>& list) {
    // The count comes first, then the fields of each record in turn. Three prizes make 1 + 3 * 2 =
    // 7 numbers.
    StreamUtil::WriteInt(stream, static_cast<int32_t>(list.size()));
    for (const T& record : list) {
        for (const auto field : StoredFields(record)) StreamUtil::WriteInt(stream, record.*field);
    }
}

template <class T>
void ReadRecords(InputStream& stream, std::vector<T>& list) {
    // Replaces whatever the list held before.
    list.assign(static_cast<std::size_t>(StreamUtil::ReadCount(stream, sizeof(T))), T());
    for (T& record : list) {
        for (const auto field : StoredFields(record)) record.*field = StreamUtil::ReadInt(stream);
    }
    // Done only after all have been read, because an unknown record still takes up its place in
    // the stream.
    std::erase_if(list, [](const T& record) { return !IsKnown(record); });
}

// Gives WriteBlock and ReadBlock the same order of sums. Reports is a template parameter so that
// it can be const for the one and writable for the other.
template <class Reports, class Visit>
void ForEachSum(Reports& reports, Visit visit) {
    for (auto& term : reports) {
        for (auto& side : term) {
            for (auto& sum : side) visit(sum);
        }
    }
}

// The fight on offer can be drawn anew, so a damaged one is no reason to refuse the save.
std::shared_ptr<ChallengeBattle> ReadChallengeBattle(InputStream& stream) {
    const auto battle = std::make_shared<ChallengeBattle>();
    try {
        battle->Deserialize(stream);
    } catch (const library::Error& error) {
        library::Log::Info("The training fight of the save cannot be read", error);
        return nullptr;
    }
    return battle;
}

}  // namespace

// Only asks for a save, so it can be called in the middle of an action. MakeRequestedSave makes it
// later.
void AppData::NoteDeed() {
    ++S::Deeds;
    requestAutoSave_ = true;
}

bool AppData::CanSave() const {
    const framework::VfMain* const program = framework::VfMain::GetInstance();
    // Without a VfMain instance there is nothing that could have crashed, so the town alone
    // decides.
    return screens::IsTownWhole() && !(program && program->HasCrashed());
}

void AppData::MakeRequestedSave() {
    // While saving is not possible the request stays, and a later call makes it good.
    if (!requestAutoSave_ || !CanSave()) return;
    // Cleared before saving, so a deed noted from here on asks for a save of its own.
    requestAutoSave_ = false;
    SaveAtOnce();
}

// Does not ask CanSave itself; MakeRequestedSave does that before it comes here.
void AppData::SaveAtOnce() {
    AutoSave();
    SaveManager::GetInstance().HurryAutoSave();
}

void AppData::WriteBlock(int32_t slot, OutputStream& stream) const {
    switch (slot) {
    case SaveData::SAVEB_RECORD:
        return ForEachSum(recordReports_, [&](int64_t sum) { StreamUtil::WriteLong(stream, sum); });
    case SaveData::SAVEB_RESERVERS:
        StreamUtil::WriteInt(stream, static_cast<int32_t>(reservers_.size()));
        for (const Reserver& reserver : reservers_) reserver.Serialize(stream);
        return;
    case SaveData::SAVEB_CHALLENGE_BATTLE:
        // Without a fight the block stays empty, which ReadBlock passes over.
        if (challengeBattle_) challengeBattle_->Serialize(stream);
        return;
    case SaveData::SAVEB_STORE: return Store::GetInstance().Serialize(stream);
    case SaveData::SAVEB_TOWN_INFO: return library::Deref(town_).Serialize(stream);
    case SaveData::SAVEB_JOBMASTERS: return WriteRecords(stream, jobMasterTask_);
    case SaveData::SAVEB_TOWNDEV_PRIZE: return WriteRecords(stream, townDevelopPrize_);
    case SaveData::SAVEB_PRODUCT_TASK: return WriteRecords(stream, productItems_);
    }
}

void AppData::ReadBlock(int32_t slot, InputStream& stream) {
    // An empty block changes nothing: the member keeps what it held before, and even an unknown
    // slot goes unnoticed.
    if (stream.Available() < 1) return;
    switch (slot) {
    case SaveData::SAVEB_RECORD:  // what a short one lacks stays 0
        return ForEachSum(recordReports_, [&](int64_t& sum) {
            // A sum takes eight bytes. From a block of 20 two are read, the last four bytes are
            // left, and the remaining sums keep their values.
            if (stream.Available() >= static_cast<int32_t>(sizeof sum)) sum = StreamUtil::ReadLong(stream);
        });
    case SaveData::SAVEB_RESERVERS:
        reservers_.assign(static_cast<std::size_t>(StreamUtil::ReadCount(stream, Reserver::LEAST_BYTES)), Reserver());
        // Reservers have no fixed layout here: each reads its own part, so they must be read in
        // the order in which they were written.
        for (Reserver& reserver : reservers_) reserver.Deserialize(stream);
        return;
    case SaveData::SAVEB_CHALLENGE_BATTLE: challengeBattle_ = ReadChallengeBattle(stream); return;
    case SaveData::SAVEB_STORE: return Store::GetInstance().Deserialize(stream);
    case SaveData::SAVEB_TOWN_INFO: return library::Deref(town_).Deserialize(stream);
    case SaveData::SAVEB_JOBMASTERS: return ReadRecords(stream, jobMasterTask_);
    case SaveData::SAVEB_TOWNDEV_PRIZE: return ReadRecords(stream, townDevelopPrize_);
    case SaveData::SAVEB_PRODUCT_TASK: return ReadRecords(stream, productItems_);
    // WriteBlock writes nothing for a slot it does not know, while reading data for one is an
    // error.
    default: throw library::ArgumentError("AppData keeps no block " + std::to_string(slot));
    }
}

}  // namespace game
