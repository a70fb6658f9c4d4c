// The rows of the game's data tables. A row class derives from BaseData with itself as the argument and says
// in GetFormat what it is made of (data_format.h); DataManager gets the list of them:
//
//     class AreaData : public BaseData<AreaData> {
//     public:
//         int32_t map_ = 0;
//         std::string explain_;
//         static const DataFormat& GetFormat();
//     };
//     AreaData::data()[3]->explain_;  AreaData::GetId("京");  for (AreaData* area : AreaData::data()) …
//
// Rows live as long as the program, so that anybody may point at one.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "framework/core/data/data_format.h"
#include "framework/core/data/data_table.h"

namespace library {
class FormBase;
class InputStream;
class JarInflater;
class OutputStream;
}  // namespace library

namespace framework {

class DataPointer;

// Any row, whatever its class.
class IBaseData {
public:
    int32_t id_ = 0;  // the slot in its table
    int32_t sort_ = 0;
    std::string name_;
    int64_t flag_ = 0;
    bool new_ = false;   // the player has not seen it yet
    bool read_ = false;  // change it with SetRead

    virtual ~IBaseData() = default;

    bool Check(int64_t bit) const { return (flag_ & bit) != 0; }

    // The player has seen it. It stays new until the form that showed it finishes.
    void SetRead(bool read);
    static void ReleaseRead(const library::FormBase& form);  // that form has finished

    virtual DataTable& GetTable() const = 0;

    // --- What a row class may bring ---------------------------------------------------------------------------

    virtual void OnNewGame() {}                           // its first values are back
    virtual void OnJoinPlay() {}                          // loaded from a save without it: as if new. All is linked
    virtual void OnLoad(DataPointer& /*cells*/) {}        // its columns have been read
    virtual void OnSerialize(library::OutputStream&) {}   // behind its saved fields
    virtual void OnDeserialize(library::InputStream&) {}  // the same again
    virtual int32_t GetTiming() const { return -1; }      // when it is due
    virtual bool CheckTerm() { return false; }            // its terms are met
    virtual bool CheckNotFind() const { return false; }   // it cannot be found
};

// `Base` is IBaseData or an interface that extends it.
template <class T, class Base = IBaseData>
class BaseData : public Base {
public:
    // By id, with empty slots. A loop over them meets only those that are there.
    static DataRows<T> data() { return DataRows<T>(Table()); }
    static DataTable& Table() {
        static DataTable table(
            {T::GetFormat, []() -> std::unique_ptr<IBaseData> { return std::make_unique<T>(); },
             [](IBaseData& row, IBaseData& other) { static_cast<T&>(row) = std::move(static_cast<T&>(other)); },
             [] { T::OnLoadAll(); }});
        return table;
    }
    DataTable& GetTable() const override { return Table(); }

    // By name: the id. A name that no row has is an Error, but for the last two.
    static int32_t GetId(std::string_view key) { return Table().GetId(key); }
    static int32_t GetId(std::string_view key, int32_t otherwise) { return key.empty() ? otherwise : GetId(key); }
    static bool TryGetId(std::string_view key, int32_t& id) { return (id = SearchID(key)) != -1; }
    static int32_t SearchID(std::string_view key) { return Table().SearchID(key); }

    int32_t ToId() const { return this->id_; }
    static T* FromId(int32_t id) { return static_cast<T*>(Table().Find(id)); }  // null: no such row

    static T& Add(int32_t id) { return static_cast<T&>(Table().Add(id)); }  // a new row in that slot

    static void OnLoadAll() {}  // a row class may have its own: all tables have been read
};

}  // namespace framework
