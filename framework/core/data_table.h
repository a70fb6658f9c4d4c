// All rows of one class, by id.
#pragma once

#include <cstdint>
#include <iterator>
#include <memory>
#include <optional>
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
        void (*on_load_all)();
    };

    explicit DataTable(const RowClass& row_class);
    ~DataTable();
    DataTable(const DataTable&) = delete;
    DataTable& operator=(const DataTable&) = delete;

    const DataFormat& GetFormat() const { return class_.format(); }
    std::string ClassName() const;  // "data.QuestData", as saves name it

    std::span<IBaseData* const> GetRows() const { return data_; }  // null: an empty slot
    IBaseData* Find(int32_t id) const;                             // null: no such row
    int32_t SearchID(std::string_view key) const;                  // −1: no row has this name
    int32_t GetId(std::string_view key) const;                     // an Error then
    IBaseData& Add(int32_t id);                                    // a new row in that slot

    // --- The file ---------------------------------------------------------------------------------------------

    // Lines of cells between tabs, the header first. An error says the file, the line and the column.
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
    std::vector<std::unique_ptr<IBaseData>> rows_;  // all that were ever made, since others point at them
    std::unique_ptr<IBaseData> first_;              // holds the first values
    std::vector<const DataField*> initial_values_;  // the fields that a new game resets
};

// The rows of one table as what they are.
template <class T>
class DataRows {
public:
    explicit DataRows(const DataTable& table) : rows_(table.GetRows()) {}

    T* operator[](int32_t id) const { return static_cast<T*>(library::At(rows_, id)); }  // null: an empty slot
    std::size_t size() const { return rows_.size(); }                                    // also the empty slots
    bool empty() const { return rows_.empty(); }

    class Iterator {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = T*;

        Iterator() = default;
        Iterator(IBaseData* const* place, IBaseData* const* end) : place_(place), end_(end) { SkipEmpty(); }
        T* operator*() const { return static_cast<T*>(*place_); }
        Iterator& operator++() {
            ++place_;
            SkipEmpty();
            return *this;
        }
        Iterator operator++(int) {
            const Iterator before = *this;
            ++*this;
            return before;
        }
        bool operator==(const Iterator& other) const { return place_ == other.place_; }

    private:
        void SkipEmpty() {
            while (place_ != end_ && !*place_) ++place_;
        }

        IBaseData* const* place_ = nullptr;
        IBaseData* const* end_ = nullptr;
    };
    Iterator begin() const { return Iterator(rows_.data(), rows_.data() + rows_.size()); }
    Iterator end() const { return Iterator(rows_.data() + rows_.size(), rows_.data() + rows_.size()); }

private:
    std::span<IBaseData* const> rows_;
};

}  // namespace framework
