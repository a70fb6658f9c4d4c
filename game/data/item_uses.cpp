/*
 * Counts uses by item in a plain list that is searched from the front; a new item goes to the end,
 * which keeps the order of first use. Saving writes the count, then item and times of each entry,
 * and loading must read them in that order.
 */
#include "game/data/item_uses.h"

#include <algorithm>

#include "library/io/streams/stream_util.h"

namespace game {

using library::StreamUtil;

bool ItemUses::Contains(int32_t item) const { return std::ranges::find(entries_, item, &Entry::item) != end(); }

int32_t ItemUses::GetTimes(int32_t item) const {
    const auto entry = std::ranges::find(entries_, item, &Entry::item);
    // 0 also comes back for an entry with no uses in this play; Contains tells the two apart.
    return entry == end() ? 0 : entry->times;
}

void ItemUses::Add(int32_t item, int32_t times) {
    const auto entry = std::ranges::find(entries_, item, &Entry::item);
    if (entry == entries_.end()) entries_.push_back({item, times});
    else entry->times += times;
}

void ItemUses::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(entries_.size()));
    for (const Entry& entry : entries_) {
        StreamUtil::WriteInt(stream, entry.item);
        StreamUtil::WriteInt(stream, entry.times);
    }
}

void ItemUses::Deserialize(library::InputStream& stream) {
    // Each entry takes two ints, 8 bytes, in the stream.
    entries_.resize(StreamUtil::ReadCount(stream, 2 * sizeof(int32_t)));
    for (Entry& entry : entries_) {
        entry.item = StreamUtil::ReadInt(stream);
        entry.times = StreamUtil::ReadInt(stream);
    }
}

}  // namespace game
