/*
 * Writes the state of a play into two byte streams and turns them into two check values, so that
 * two moments can be compared without keeping a copy of either. The first stream holds the town
 * and the player's decisions, the second the save slots, settings, tables and blocks. Nothing is
 * ever read back from the streams, so their layout matters only in being the same for each call.
 */
#include "game/save/deeds.h"

#include <algorithm>
#include <array>

#include "framework/core/data/data_format.h"
#include "framework/core/data/data_manager.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/quest_data.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "library/io/codecs/crc64.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace game {

namespace {

using library::StreamUtil;

// These run on while he looks at a screen.
constexpr std::array RESTLESS_INTS = {SaveData::SAVEI_WAKEUP_NOW, SaveData::SAVEI_CHALLENGE_QUEST_FRAME,
                                      SaveData::SAVEI_RESERVE_SE};
// A slot that changes by itself while the clock stands has to be listed here or above; otherwise
// the values would differ with no deed done.
constexpr std::array RESTLESS_LONGS = {SaveData::SAVEL_GAMETIME, SaveData::SAVEL_LASTTIME, SaveData::SAVEL_RANDOM_SEED,
                                       SaveData::SAVEL_DEEDS};

// Slots are written by number without their names, and the restless ones are left out altogether.
void WriteSlots(library::OutputStream& stream, SaveData& save) {
    for (int32_t slot = 0; slot < SaveData::SAVEI_END; ++slot) {
        if (std::ranges::count(RESTLESS_INTS, slot) == 0) StreamUtil::WriteInt(stream, library::At(save.ints(), slot));
    }
    for (int32_t slot = 0; slot < SaveData::SAVEL_END; ++slot) {
        if (std::ranges::count(RESTLESS_LONGS, slot) == 0)
            StreamUtil::WriteLong(stream, library::At(save.lngs(), slot));
    }
    for (const library::XString& text : save.strs()) StreamUtil::WriteString(stream, text.Value());
}

// The settings are kept with the town.
void WriteSettings(library::OutputStream& stream) {
    for (const auto* setting : {&S::System::BgmLevel, &S::System::SeLevel, &S::System::Currency})
        StreamUtil::WriteInt(stream, *setting);
}

// Chips, buildings and areas are taken in the map's own order, so a change of that order alone
// also changes the check value.
void WriteTown(library::OutputStream& stream, const GameMap& map) {
    map.ForEachChip(map.WholeArea(), [&](const MapChip& chip) {
        StreamUtil::WriteShort(stream, chip.ModelId());
        StreamUtil::WriteByte(stream, chip.Frame());
    });
    for (const Building* building : map.AllBuildings()) {
        StreamUtil::WriteByte(stream, building->WorkingMode);
        StreamUtil::WriteByte(stream, building->level_);
    }
    for (const auto& row : map.areaMap_) {
        // State and development share a byte: state 1 under development gives 3, state 2 without
        // it gives 4. They stay distinct as long as developNow_ is 0 or 1.
        for (const LandArea& area : row) StreamUtil::WriteByte(stream, area.state_ * 2 + area.developNow_);
    }
}

void WriteDecisions(library::OutputStream& stream) {
    for (const int64_t number : {S::Money.Value(), S::Point.Value()}) StreamUtil::WriteLong(stream, number);
    StreamUtil::WriteString(stream, S::strName.Value());
    const auto write = [&](int32_t number) { StreamUtil::WriteInt(stream, number); };
    // The comma makes both writes the body of the loop, so stock and state alternate item by item.
    for (const ItemData* item : ItemData::data()) write(item->stock_), write(item->state_);
    // Just the number in stock counts here, not which pieces they are.
    for (const ChipModel* model : ChipModel::data()) write(static_cast<int32_t>(model->stocks_.size()));
    for (const QuestData* quest : QuestData::data()) write(quest->state_);
    for (const Character* chara : Character::data()) write(chara->job_);
}

}  // namespace

// The buffers are shared by all calls, so two calls must not overlap. AppData must have a map and
// a save must be current, or there is nothing to measure.
Deeds Deeds::Measure() {
    static library::ByteArrayOutputStream dear, rest;  // asked for in each frame, so their memory is kept
    dear.Reset();
    rest.Reset();
    const AppData& app = AppData::GetInstance();
    WriteTown(dear, app.Map());
    WriteDecisions(dear);

    WriteSlots(rest, library::Deref(SaveData::Current()));
    WriteSettings(rest);
    for (const framework::DataTable* table : framework::DataManager::GetTables()) {
        // Tables whose BinId is −1 are passed over.
        if (table->GetFormat().BinId != -1) table->SerializeAll(rest);
    }
    for (int32_t block = 0; block < SaveData::SAVEB_END; ++block) {
        if (block != SaveData::SAVEB_TOWN_INFO) app.WriteBlock(block, rest);  // that follows from the town
    }
    const int64_t check = library::CRC64::GetValue(dear.Written());
    // The second value carries on from the first, as if both streams were one. A change in the
    // dear part therefore shows in both values, while a change in the rest leaves dear as it was.
    return {.dear = check, .all = library::CRC64::Update(check, rest.Written())};
}

}  // namespace game
