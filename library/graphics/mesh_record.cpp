/*
 * Notes which index ranges of which groups some draws filled, so that Delete can mark exactly
 * these for removal until Dispose makes the record void.
 */
#include "library/graphics/mesh_record.h"

#include <utility>

namespace library {

void MeshRecord::Add(std::shared_ptr<MeshBuilder::Group> group, uint32_t index, uint32_t length) {
    entries_.push_back(std::make_shared<Entry>(Entry{std::move(group), index, length}));
}

bool MeshRecord::Delete() {
    if (isDisposed_) return false;
    for (const std::shared_ptr<Entry>& entry : entries_) {
        for (uint32_t i = 0; i < entry->length; ++i) entry->group->RemoveIndex(entry->index + i);
    }
    return true;
}

void MeshRecord::Combine(const MeshRecord& record) {
    // A disposed record that takes in entries can be deleted again.
    isDisposed_ = false;
    // Inserting a vector's own range into itself is not allowed, hence the copy.
    const auto added = record.entries_;  // it may be this one
    entries_.insert(entries_.end(), added.begin(), added.end());
}

std::shared_ptr<MeshRecord> MeshRecord::Combine(std::shared_ptr<MeshRecord> record1,
                                                std::shared_ptr<MeshRecord> record2) {
    if (!record1) return record2;
    if (record2) record1->Combine(*record2);
    return record1;
}

void MeshRecord::Dispose() {
    entries_.clear();
    isDisposed_ = true;
}

}  // namespace library
