/*
 * Keeps a table, indexed by sprite set number, of the speed, direction, group and options of each
 * set. Add fills it and the queries read it through Find, where most treat an unknown number as a
 * plain set without a group. Direction and group together let FindFacing swap a set for its
 * counterpart.
 */
#include "framework/ui/seb_set.h"

#include <algorithm>
#include <utility>

#include "library/media/resource_manager.h"
#include "library/types/geometry/dir.h"
#include "library/types/errors.h"

namespace framework {

using library::Dir;

void SebSet::Add(int32_t seb, int32_t speed, int32_t dir, std::vector<int32_t> option) {
    // Numbers skipped by the growth stay empty and count as unknown. Adding a number again
    // replaces its record. The group is the one that group_ holds at this moment.
    if (seb >= std::ssize(records_)) records_.resize(static_cast<std::size_t>(seb) + 1);
    library::At(records_, seb) = Record{speed, dir, group_, std::move(option)};
}

const SebSet::Record* SebSet::Find(int32_t seb) const {
    // A negative number becomes a huge index and fails the range check.
    const auto index = static_cast<std::size_t>(seb);
    return index < records_.size() && records_[index] ? &*records_[index] : nullptr;
}

int32_t SebSet::FindFacing(int32_t seb, int32_t dir) const {
    const Record* const record = Find(seb);
    if (!record || record->group_ == NONE || record->dir_ == dir) return seb;
    // The lowest number wins if several match; without a match the set itself is kept.
    const auto found = std::ranges::find_if(records_, [&](const std::optional<Record>& other) {
        return other && other->group_ == record->group_ && other->dir_ == dir;
    });
    return found == records_.end() ? seb : static_cast<int32_t>(found - records_.begin());
}

int32_t SebSet::FindFrame(int32_t seb, int32_t frame, bool loop) const {
    const Record* const record = Find(seb);
    if (!record) return frame;
    // The speed is the number of ticks per picture. At speed 4, tick 26 is step 6; of 3 pictures
    // that shows 0 in a loop and otherwise the last, 2. Without a package the length is unknown
    // and the bare step is returned.
    const int32_t step = library::Div(frame, record->speed_);
    const library::ResourceManager* const package = GetResource();
    if (!package) return step;
    const int32_t frames = package->GetSeb(seb)->Length();
    return loop ? library::Mod(step, frames) : std::min(step, frames - 1);
}

int32_t SebSet::FindSpeed(int32_t seb) const {
    const Record* const record = Find(seb);
    return record ? record->speed_ : 1;
}

int32_t SebSet::FindLength(int32_t seb) const {
    // In ticks: 3 pictures at speed 4 last 12. This needs the package, unlike FindFrame.
    return library::Deref(library::At(library::Deref(GetResource()).seb, seb)).Length() * FindSpeed(seb);
}

int32_t SebSet::FindOption(int32_t seb, int32_t index) const {
    const Record* const record = Find(seb);
    return record ? library::At(record->option_, index) : NONE;
}

// In a mirror the two ways up the screen change places, and so do the two ways down.
int32_t SebSet::FindDir(int32_t seb, int32_t frame) const {
    const Record* const record = Find(seb);
    if (!record) return NONE;
    const bool is_mirrored = library::Seb::IsFlipFrame(frame) && Dir::UP <= record->dir_ && record->dir_ <= Dir::LEFT;
    return is_mirrored ? Dir::LEFT - record->dir_ : record->dir_;
}

bool SebSet::AreOfOneGroup(int32_t seb1, int32_t seb2) const {
    const Record *const first = Find(seb1), *const second = Find(seb2);
    // A set matches itself even when unknown, while two sets without a group do not match.
    return seb1 == seb2 || (first && second && first->group_ != NONE && first->group_ == second->group_);
}

}  // namespace framework
