/*
 * Fills data packs and moves them to and from a save. A pack is written as the name of its class,
 * its data, its count and its two argument lists; the data is an id, a value in place or an index
 * into a list of shared objects. That list lives in the one Store: BeginSerialize empties it,
 * packs add to it while they are written, and EndSerialize turns it into bytes. On loading,
 * BeginDeserialize has to rebuild it before the packs are read. What is saved by id is looked up
 * by callbacks at the end of the load.
 */
#include "framework/ui/vf_data_pack.h"

#include <algorithm>

#include "framework/core/data/data_manager.h"
#include "framework/core/types.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/media/text_table.h"
#include "library/types/class_name.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::FormatError;
using library::InputStream;
using library::OutputStream;
using library::StreamUtil;
using library::TextTable;

namespace {

// Stands where the number of the class name would be and is the whole record of an empty pack.
constexpr int32_t NO_TYPE = -1;
// In the place of an id.
constexpr int32_t VALUE_FOLLOWS = -1, SHARED_OBJECT = -2, LOST_ROW = INT32_MAX;
constexpr int32_t COUNT_BYTES = 4;

std::string FindName(int32_t text) {
    if (std::optional<std::string> name = TextTable::Get(text)) return std::move(*name);
    throw FormatError("a data pack without the name of its class");
}

}  // namespace

// Two type infos are compared by value, since one class may have several at different addresses. A
// table against another class is unequal; two empty types are equal.
bool VfDataPack::DataType::operator==(const DataType& type) const {
    return other && type.other ? *other == *type.other : table == type.table && other == type.other;
}

std::shared_ptr<VfDataPack> VfDataPack::From(IBaseData* row) {
    if (!row) return nullptr;
    const std::shared_ptr<VfDataPack> pack = Types::DataPack.Create();
    pack->Init(row);
    return pack;
}

// The shared pointer has an empty owner, so it points to the row without ever deleting it. It must
// be made from an IBaseData*, because Get casts the void pointer back to just that. A null row
// cannot tell its table and keeps the declared one.
VfDataPack::Packed VfDataPack::PackRow(IBaseData* row, const DataType& declared) {
    if (!row) return {DataType{declared.table}, nullptr};
    return {DataType{&row->GetTable()}, std::shared_ptr<void>(std::shared_ptr<void>(), row)};
}

void VfDataPack::Init(const DataType& type, std::shared_ptr<void> data, int32_t num, Numbers argi, Texts args,
                      int64_t sort) {
    type_ = type;
    data_ = std::move(data);
    // Calls off a lookup that an earlier Deserialize left waiting, which would otherwise overwrite
    // the new data when the load ends.
    seeker_.reset();
    StoreNum(num);
    Argi = std::move(argi);
    Args = std::move(args);
    Sort = sort;
}

bool VfDataPack::operator==(int32_t value) const {
    const int32_t* const number = Get<int32_t>();
    return number && *number == value;
}

std::string VfDataPack::Name() const {
    const IBaseData* const row = Get<IBaseData>();
    return row ? row->name_ : "";
}

// --- Saves --------------------------------------------------------------------------------------------------

// The classes that a save may name, and the shared objects of the save that is being packed or loaded.
struct VfDataPack::Store {
    struct Object {
        const std::type_info* type;
        // Holding the object keeps its address from being used again while the list lasts, so
        // Share can tell objects apart by pointer.
        std::shared_ptr<void> data;
    };
    std::vector<StoredType> types;
    std::vector<Object> objects;
    bool is_reading = false;  // the objects themselves, whose own packs may name one that comes later

    static Store& Get() {
        static Store store;
        return store;
    }

    const StoredType& Find(const std::type_info& type) const {
        const auto found = std::ranges::find_if(types, [&](const StoredType& stored) { return *stored.type == type; });
        if (found != types.end()) return *found;
        throw library::StateError("a data pack of " + library::ClassName(type) + " cannot be saved");
    }
    const StoredType& Find(const std::string& name) const {
        const auto found = std::ranges::find(types, name, &StoredType::name);
        if (found == types.end()) throw FormatError("a data pack of the unknown class " + name);
        return *found;
    }
    // Gives the index of the object, adding it at the first request: with two in the list a new
    // one becomes 2, and further packs of it get 2 as well. The type counts too, since an object
    // and its first member can have the same address.
    int32_t Share(const std::type_info& type, const std::shared_ptr<void>& data) {
        const auto found = std::ranges::find_if(
            objects, [&](const Object& object) { return object.data == data && *object.type == type; });
        const auto index = static_cast<int32_t>(found - objects.begin());
        if (found == objects.end()) objects.push_back({&type, data});
        return index;
    }
    // The type has to match because the pack later casts the void pointer to its own type.
    const std::shared_ptr<void>& Shared(const std::type_info& type, int32_t index) const {
        if (index < 0 || index >= std::ssize(objects) || *library::At(objects, index).type != type) {
            throw FormatError("a data pack of an object that is not in the save");
        }
        return library::At(objects, index).data;
    }
};

// The same class under the same name again changes nothing. Under a second name it can be loaded
// by both, but is saved by the one registered first.
void VfDataPack::RegistType(StoredType type) {
    std::vector<StoredType>& types = Store::Get().types;
    const auto found = std::ranges::find(types, type.name, &StoredType::name);
    if (found == types.end()) {
        types.push_back(std::move(type));
    } else if (*found->type != *type.type) {
        throw library::ArgumentError("two classes named " + type.name);
    }
}

// Deserialize reads in exactly this order. The count written is what Num() reports, and loading
// hands it to StoreNum, so a class that overrides one of them has to keep the two in step.
void VfDataPack::Serialize(OutputStream& stream) const {
    if (!type_) return StreamUtil::WriteInt(stream, NO_TYPE);
    const std::string name = type_.table ? type_.table->ClassName() : Store::Get().Find(*type_.other).name;
    StreamUtil::WriteInt(stream, TextTable::Regist(name));
    WriteData(stream);
    StreamUtil::WriteInt(stream, Num());
    StreamUtil::WriteArray(stream, Argi, COUNT_BYTES);
    StreamUtil::WriteArray(stream, Args, COUNT_BYTES);
}

void VfDataPack::WriteData(OutputStream& stream) const {
    // A null row still needs a number that is not one of the two markers, as ReadData takes −1 and
    // −2 for something other than an id.
    if (type_.table) return StreamUtil::WriteInt(stream, data_ ? Get<IBaseData>()->id_ : LOST_ROW);
    const StoredType& stored = Store::Get().Find(*type_.other);
    if (!stored.is_object) {
        StreamUtil::WriteInt(stream, VALUE_FOLLOWS);
        // DataToId must not answer −2, which would be read back as SHARED_OBJECT.
        stored.write(stream, data_.get());
    } else if (const int32_t id = DataToId(type_, Data()); id != -1) {
        StreamUtil::WriteInt(stream, id);
    } else {
        StreamUtil::WriteInt(stream, SHARED_OBJECT);
        StreamUtil::WriteInt(stream, Store::Get().Share(*type_.other, data_));
    }
}

void VfDataPack::Deserialize(InputStream& stream) {
    // Empties the pack but hands Sort back to it, as the save has no value for that.
    Init(DataType(), nullptr, 0, {}, {}, Sort);
    const int32_t text = StreamUtil::ReadInt(stream);
    if (text == NO_TYPE) return;
    const std::string name = FindName(text);
    // Tables are asked first, so a registered class with the name of a table would be read as a
    // row.
    type_.table = DataManager::FindTable(name);
    if (!type_.table) type_.other = Store::Get().Find(name).type;
    ReadData(stream);
    StoreNum(StreamUtil::ReadInt(stream));
    Argi = library::wire::ReadElements<Numbers>(stream, COUNT_BYTES);
    Args = library::wire::ReadElements<Texts>(stream, COUNT_BYTES);
}

void VfDataPack::ReadData(InputStream& stream) {
    const int32_t id = StreamUtil::ReadInt(stream);
    if (id != VALUE_FOLLOWS && id != SHARED_OBJECT) {
        // Until the callback runs, Data() is null although the type is already known.
        return FindLater([id](const VfDataPack& pack) {
            const DataType& type = pack.type_;
            return type.table ? PackRow(type.table->Find(id), type).second : pack.DataFromId(type, id);
        });
    }
    // From here on type_.other is dereferenced, and it is null for a table.
    if (type_.table) throw FormatError("a data pack of a row without an id");
    const Store& store = Store::Get();
    if (id == VALUE_FOLLOWS) {
        data_ = store.Find(*type_.other).read(stream);
        return;
    }
    // The index is read now, while the stream stands at it; only the lookup may wait.
    const auto find = [&store, index = StreamUtil::ReadInt(stream)](const VfDataPack& pack) {
        return store.Shared(*pack.type_.other, index);
    };
    // Object 0 may hold a pack with index 1, which is not in the list while 0 is being read.
    if (store.is_reading) return FindLater(find);
    data_ = find(*this);
}

// The pack may be gone by then.
void VfDataPack::FindLater(std::function<std::shared_ptr<void>(const VfDataPack& pack)> find) {
    // The pack alone owns the seeker, and the callback has a weak pointer to it. Destroying the
    // pack or calling Init releases the seeker, and the callback then does nothing.
    seeker_ = std::make_shared<VfDataPack*>(this);
    StreamUtil::AddFinalDeserialize([find = std::move(find), waiting = std::weak_ptr(seeker_)] {
        const auto seeker = waiting.lock();
        if (!seeker) return;
        VfDataPack& pack = **seeker;
        pack.data_ = find(pack);
        pack.seeker_.reset();
    });
}

// Objects left from the last save or load would otherwise take the first indexes and be written
// again.
void VfDataPack::BeginSerialize() { Store::Get().objects.clear(); }

// An object may hold packs of further ones, so their number is known only at the end.
library::Bytes VfDataPack::EndSerialize() {
    const Store& store = Store::Get();
    library::ByteArrayOutputStream entries;
    // Call this after the last pack is written. The size is asked again on each pass, because
    // writing an object can add more: one object whose pack holds a new one makes the list grow
    // from 1 to 2, and the loop goes on to it.
    for (std::size_t i = 0; i < store.objects.size(); ++i) {
        // A copy, since an object added during the write may move the vector's elements.
        const Store::Object object = store.objects[i];
        const StoredType& stored = store.Find(*object.type);
        StreamUtil::WriteInt(entries, TextTable::Regist(stored.name));
        stored.write(entries, object.data.get());
    }
    library::ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, static_cast<int32_t>(store.objects.size()));
    stream.Write(std::move(entries).ToByteArray());
    return std::move(stream).ToByteArray();
}

void VfDataPack::BeginDeserialize(std::span<const uint8_t> data) {
    Store& store = Store::Get();
    store.objects.clear();
    // Without bytes the list stays empty, and a pack that names a shared object is then a
    // FormatError.
    if (data.empty()) return;
    store.is_reading = true;
    // Also resets the flag when reading throws; left set, it would make later packs put off
    // lookups they could do at once.
    const library::ScopeExit end([&store] { store.is_reading = false; });
    library::ByteArrayInputStream stream(data);
    for (int32_t left = StreamUtil::ReadInt(stream); left > 0; --left) {
        const StoredType& stored = store.Find(FindName(StreamUtil::ReadInt(stream)));
        std::shared_ptr<void> object = stored.read(stream);
        // The list has to outlive this call: packs read afterwards and the callbacks at the end of
        // the load look in it.
        store.objects.push_back({stored.type, std::move(object)});
    }
}

}  // namespace framework
