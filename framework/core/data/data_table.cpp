/*
 * Keeps the rows of one class in slots by id, along with the first values that a new game gives
 * back. rows_ owns the objects and data_ points at them, so a removed row leaves its slot but
 * lives on until Clear. KeepFirstValues copies a row's fields into the spare row first_,
 * NarrowInitialValues drops those in which rows differ, and SetInitialValues copies the remaining
 * ones into every row.
 */
#include "framework/core/data/data_table.h"

#include <algorithm>
#include <utility>

#include "framework/core/data/base_data.h"
#include "framework/core/data/data_fields.h"

namespace framework {

DataTable::DataTable(const RowClass& row_class) : class_(row_class) {}
DataTable::~DataTable() = default;

std::string DataTable::ClassName() const { return "data." + std::string(GetFormat().Members.row_class); }

IBaseData* DataTable::Find(int32_t id) const {
    return id >= 0 && static_cast<std::size_t>(id) < data_.size() ? data_[static_cast<std::size_t>(id)] : nullptr;
}

// Scans in slot order, so the lowest slot wins among equal names. A row whose own id is −1 answers
// with its slot.
int32_t DataTable::SearchID(std::string_view key) const {
    const auto row = std::find_if(data_.begin(), data_.end(), [&](const IBaseData* r) { return r && r->name_ == key; });
    if (row == data_.end()) return -1;
    return (*row)->id_ != -1 ? (*row)->id_ : static_cast<int32_t>(row - data_.begin());
}

int32_t DataTable::GetId(std::string_view key) const {
    const int32_t id = SearchID(key);
    if (id == -1) {
        throw library::ArgumentError(std::string(GetFormat().Members.row_class) + " に\"" + std::string(key) +
                                     "\"と一致するデータが見つかりません。");
    }
    return id;
}

void DataTable::ThrowNoRow(int32_t id, library::CallPlace place) const {
    throw library::RangeError(std::string(GetFormat().Members.row_class) + " has no row " + std::to_string(id) +
                              " (of " + std::to_string(data_.size()) + "), asked for in " + place.file + ":" +
                              std::to_string(place.line));
}

IBaseData& DataTable::Add(int32_t id) {
    Grow(id + 1);
    IBaseData& row = *rows_.emplace_back(class_.make());
    row.id_ = id;
    // A row that held this slot before is no longer found by id, but rows_ still owns it.
    return *(data_[static_cast<std::size_t>(id)] = &row);
}

void DataTable::Remove(int32_t id) {
    // Empty slots at the end go as well: with rows at 0, 1 and 4, removing 4 leaves two slots.
    library::At(data_, id) = nullptr;
    while (!data_.empty() && !data_.back()) data_.pop_back();
}

void DataTable::Grow(int32_t slots) {
    if (slots < 0 || slots > MAX_SLOTS) {
        throw library::FormatError(ClassName() + " with " + std::to_string(slots) + " slots");
    }
    // The table only grows here: asking for 3 slots when there are 10 keeps 10.
    data_.resize(std::max(data_.size(), static_cast<std::size_t>(slots)));
}

void DataTable::Clear() {
    data_.clear();
    rows_.clear();
    first_.reset();
    initial_values_.clear();
    unsaved_.clear();
}

// --- First values -------------------------------------------------------------------------------------------

void DataTable::KeepFirstValues(IBaseData& row, std::vector<const DataField*> fields) {
    initial_values_ = std::move(fields);
    first_ = class_.make();
    for (const DataField* field : initial_values_) field->type->copy(field->place(*first_), field->place(row));
}

// A field that drops out stays out for the whole table: if first_ holds 5 and one row 7, no row is
// reset in it. Lists count as the same only when both are empty, so one filled list is enough to
// drop its field.
void DataTable::NarrowInitialValues(IBaseData& row) {
    std::erase_if(initial_values_,
                  [&](const DataField* field) { return !field->type->same(field->place(*first_), field->place(row)); });
}

void DataTable::UpdateInitialValues() {
    for (IBaseData* row : data_) {
        if (row) NarrowInitialValues(*row);
    }
}

void DataTable::SetInitialValues() {
    for (IBaseData* row : data_) {
        if (!row) continue;
        for (const DataField* field : initial_values_) field->type->copy(field->place(*row), field->place(*first_));
    }
}

void DataTable::JoinPlay() {
    // The exchange empties unsaved_ before the first call, so a second JoinPlay does not call
    // these rows again.
    for (IBaseData* const row : std::exchange(unsaved_, {})) row->OnJoinPlay();
}

void DataTable::OnNewGame() {
    // An index stays valid when data_ grows, and the size is read anew each round, so rows added
    // in higher slots get their OnNewGame too.
    for (std::size_t i = 0; i < data_.size(); ++i) {  // a row may add others
        if (data_[i]) data_[i]->OnNewGame();
    }
}

}  // namespace framework
