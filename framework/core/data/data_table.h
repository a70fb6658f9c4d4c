// All rows of one class, by id.
#pragma once

#include <cstdint>
#include <iterator>
#include <memory>
#include <optional>
#include <ranges>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/bytes.h"
#include "library/types/errors.h"

namespace library {
class InputStream;
class JarInflater;
class OutputStream;
}  // namespace library

namespace framework {

class DataPointer;
class IBaseData;
struct DataField;
struct DataFormat;

class DataTable {
public:
    struct RowClass {
        const DataFormat& (*format)();
        std::unique_ptr<IBaseData> (*make)();
        void (*take_over)(IBaseData& row, IBaseData& other);  // becomes what the other is
        void (*on_load_all)();
    };

    explicit DataTable(const RowClass& row_class);
    ~DataTable();
    DataTable(const DataTable&) = delete;
    DataTable& operator=(const DataTable&) = delete;

    const DataFormat& GetFormat() const { return class_.format(); }
    std::string ClassName() const;  // "data.QuestData", as saves name it

    const std::vector<IBaseData*>& GetRows() const { return data_; }  // by id; null: an empty slot
    IBaseData* Find(int32_t id) const;                                // null: no such row
    int32_t SearchID(std::string_view key) const;                     // −1: no row has this name
    int32_t GetId(std::string_view key) const;                        // an Error then
    [[noreturn]] void ThrowNoRow(int32_t id, library::CallPlace place) const;
    IBaseData& Add(int32_t id);  // a new row in that slot
    void Remove(int32_t id);     // who points at the row may go on reading it

    // --- The file ---------------------------------------------------------------------------------------------

    // Lines of cells between tabs, the header first. An error says the file, the line and the column. A row that was
    // there before is the same object afterwards, with what the file says now.
    void LoadAll(const library::JarInflater& jar, std::string_view file);
    void LoadAll(std::optional<std::string_view> source);  // none: an empty table
    void OnLoadAll() { class_.on_load_all(); }
    void UpdateInitialValues();  // what differs between rows by now is not reset

    // --- A play -----------------------------------------------------------------------------------------------

    void SetInitialValues();  // the first values of what is no column
    void OnNewGame();

    // The table's block of the game save. It names its fields, so that older and newer ones load too.
    library::Bytes SerializeAll() const;
    void SerializeAll(library::OutputStream& stream) const;
    void DeserializeAll(std::span<const uint8_t> source);  // nothing for an empty block
    void DeserializeAll(library::InputStream& stream);
    void JoinPlay();  // the rows that the loaded save does not know, when all of it has been read

    void Clear();  // frees all rows: nobody may point at one any more

private:
    class Loader;

    static constexpr int32_t MAX_SLOTS = 100000;

    void Grow(int32_t slots);
    void Load(std::string_view text, std::string_view file);
    void KeepFirstValues(IBaseData& row, std::vector<const DataField*> fields);
    void NarrowInitialValues(IBaseData& row);
    void Deserialize(library::InputStream& stream);

    RowClass class_;
    std::vector<IBaseData*> data_;                  // by id
    std::vector<std::unique_ptr<IBaseData>> rows_;  // also those that were removed, since others point at them
    std::unique_ptr<IBaseData> first_;              // holds the first values
    std::vector<const DataField*> initial_values_;  // the fields that a new game resets
    std::vector<IBaseData*> unsaved_;               // of which the last save that was read has nothing
};

// The id of a row, and the line that asks for it: an error names both.
struct RowId {
    template <class Id>
    constexpr RowId(const Id& row_id, library::CallPlace caller = library::CallPlace::Here())
        : id(row_id), place(caller) {}

    int32_t id;
    library::CallPlace place;
};

// The rows of one table as what they are. A loop over them may add others.
template <class T>
class DataRows {
public:
    explicit DataRows(const DataTable& table) : table_(&table) {}

    T* operator[](RowId row) const {  // null: an empty slot
        const std::vector<IBaseData*>& rows = table_->GetRows();
        if (row.id < 0 || static_cast<std::size_t>(row.id) >= rows.size()) table_->ThrowNoRow(row.id, row.place);
        return static_cast<T*>(rows[static_cast<std::size_t>(row.id)]);
    }
    std::size_t size() const { return table_->GetRows().size(); }  // also the empty slots
    bool empty() const { return table_->GetRows().empty(); }

    class Iterator {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = T*;

        Iterator() = default;
        explicit Iterator(const std::vector<IBaseData*>& rows) : rows_(&rows) { SkipEmpty(); }
        T* operator*() const { return static_cast<T*>((*rows_)[index_]); }
        Iterator& operator++() {
            ++index_;
            SkipEmpty();
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return index_ == other.index_; }
        bool operator==(std::default_sentinel_t) const { return index_ >= rows_->size(); }

    private:
        void SkipEmpty() {
            while (index_ < rows_->size() && !(*rows_)[index_]) ++index_;
        }

        const std::vector<IBaseData*>* rows_ = nullptr;
        std::size_t index_ = 0;
    };
    Iterator begin() const { return Iterator(table_->GetRows()); }
    std::default_sentinel_t end() const { return {}; }

private:
    const DataTable* table_;
};

}  // namespace framework

// Its iterators outlive it.
template <class T>
inline constexpr bool std::ranges::enable_borrowed_range<framework::DataRows<T>> = true;
