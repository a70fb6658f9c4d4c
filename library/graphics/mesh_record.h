// Remembers what some draws added to a kept batch, so that just these can be taken out again.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "library/graphics/mesh_builder.h"

namespace library {

class MeshRecord {
public:
    struct Entry {
        std::shared_ptr<MeshBuilder::Group> group;
        uint32_t index;   // first of its indices in the group
        uint32_t length;  // number of indices
    };

    void Add(std::shared_ptr<MeshBuilder::Group> group, uint32_t index, uint32_t length);
    bool Delete();  // takes effect when the alteration of the batch ends; false when the batch was drawn anew
    void Combine(const MeshRecord& record);  // both then describe the same entries
    // `record1` with the entries of `record2`; either may be null.
    static std::shared_ptr<MeshRecord> Combine(std::shared_ptr<MeshRecord> record1,
                                               std::shared_ptr<MeshRecord> record2);
    void Dispose();

    const std::vector<std::shared_ptr<Entry>>& GetEntries() const { return entries_; }

private:
    std::vector<std::shared_ptr<Entry>> entries_;
    bool isDisposed_ = false;
};

}  // namespace library
