// What a menu row, a reward or a message is about: a row of a table, another object or a plain value, with a count.
// The game has its own class, of which all packs are:
//
//     class DataPack : public VfDataPackOf<DataPack> { … };
//     const std::shared_ptr<DataPack> reward = DataPack::Make(item, 3);
//     if (ItemData* const item = reward->Get<ItemData>()) …
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "framework/core/data/base_data.h"
#include "library/io/streams/stream_util.h"

namespace framework {

class VfDataPack : public std::enable_shared_from_this<VfDataPack> {
public:
    enum class Directions : int32_t { Left, Front, Right };
    using Numbers = std::optional<std::vector<int32_t>>;
    using Texts = std::optional<std::vector<std::string>>;

    // The class of what is packed: that of a table's rows, or another one. Neither: the pack is empty.
    struct DataType {
        DataTable* table = nullptr;
        const std::type_info* other = nullptr;

        template <class T>
        static DataType Of() {
            if constexpr (requires { T::Table(); }) {
                return {&T::Table(), nullptr};
            } else {
                return {nullptr, &typeid(T)};
            }
        }
        explicit operator bool() const { return table || other; }
        bool operator==(const DataType& type) const;
    };

    VfDataPack() = default;
    virtual ~VfDataPack() = default;
    VfDataPack(const VfDataPack&) = delete;
    VfDataPack& operator=(const VfDataPack&) = delete;

    static std::shared_ptr<VfDataPack> From(IBaseData* row);  // one of it, in the game's class; null for null

    // `data` is a pointer to a row, a shared pointer to an object, or a value.
    template <class T>
    void Init(T data, int32_t num = 1, Numbers argi = {}, Texts args = {}, int64_t sort = 0) {
        auto [type, packed] = Pack(std::move(data));
        Init(type, std::move(packed), num, std::move(argi), std::move(args), sort);
    }
    virtual void Init(const DataType& type, std::shared_ptr<void> data, int32_t num, Numbers argi, Texts args,
                      int64_t sort);

    const DataType& Type() const { return type_; }
    const void* Data() const { return data_.get(); }  // packs with the same are about the same thing
    template <class T>
    bool Is() const {
        return type_ == DataType::Of<T>();
    }
    // Null when it is something else. A row is also found by any class that it derives from.
    template <class T>
    T* Get() const {
        if constexpr (std::is_polymorphic_v<T>) {
            if (type_.table) return dynamic_cast<T*>(static_cast<IBaseData*>(data_.get()));
        }
        return Is<T>() ? static_cast<T*>(data_.get()) : nullptr;
    }
    bool operator==(int32_t value) const;  // it holds that number

    virtual int32_t Num() const { return num_; }
    void SetNum(int32_t num) { StoreNum(num); }
    virtual std::string Name() const;  // of a row; else empty
    virtual std::shared_ptr<VfDataPack> Clone() const { return nullptr; }

    Numbers Argi;
    Texts Args;
    int64_t Sort = 0;  // its place in a list; not saved

    // --- Saves --------------------------------------------------------------------------------------------------

    // Rows and int32_t can be saved; other classes once they have a name, which never changes. At the start of the
    // program. An object, with Serialize and Deserialize, is saved once for all packs that hold it.
    template <class T>
    static void RegistType(std::string_view name) {
        using library::StreamUtil;
        constexpr bool IS_OBJECT = library::wire::Serializable<T>;
        RegistType({std::string(name), &typeid(T), IS_OBJECT,
                    [](library::OutputStream& stream, void* data) {
                        if constexpr (IS_OBJECT) {
                            StreamUtil::WriteObject(stream, static_cast<T*>(data));
                        } else {
                            StreamUtil::WriteObject(stream, library::Deref(static_cast<T*>(data)));
                        }
                    },
                    [](library::InputStream& stream) -> std::shared_ptr<void> {
                        if constexpr (IS_OBJECT) {
                            return StreamUtil::ReadObject<std::shared_ptr<T>>(stream);
                        } else {
                            return std::make_shared<T>(StreamUtil::ReadObject<T>(stream));
                        }
                    }});
    }

    // Only while a game is packed or loaded. Rows are there again when all of the save has been read; one that the
    // table has lost is null. What cannot be read is a FormatError.
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    // For the save manager, around all packs: the bytes are the objects that packs share.
    static void BeginSerialize();
    static library::Bytes EndSerialize();
    static void BeginDeserialize(std::span<const uint8_t> data);
    static void EndDeserialize() {}

protected:
    virtual void StoreNum(int32_t num) { num_ = num; }
    // An object that the game can find again by a number is saved as that. −1: it cannot.
    virtual int32_t DataToId(const DataType& /*type*/, const void* /*data*/) const { return -1; }
    virtual std::shared_ptr<void> DataFromId(const DataType& /*type*/, int32_t /*id*/) const { return nullptr; }
    void CopyTo(VfDataPack& pack) const { pack.Init(type_, data_, Num(), Argi, Args, Sort); }

private:
    struct StoredType {
        std::string name;
        const std::type_info* type;
        bool is_object;
        void (*write)(library::OutputStream& stream, void* data);
        std::shared_ptr<void> (*read)(library::InputStream& stream);
    };
    struct Store;
    static void RegistType(StoredType type);

    using Packed = std::pair<DataType, std::shared_ptr<void>>;
    static Packed PackRow(IBaseData* row, const DataType& declared);
    template <std::derived_from<IBaseData> T>
    static Packed Pack(T* row) {
        return PackRow(row, DataType::Of<T>());
    }
    template <class T>
    static Packed Pack(std::shared_ptr<T> object) {
        return {DataType::Of<T>(), std::move(object)};
    }
    template <class T>
    requires(!std::is_pointer_v<T>) static Packed Pack(T value) { return Pack(std::make_shared<T>(std::move(value))); }

    void WriteData(library::OutputStream& stream) const;
    void ReadData(library::InputStream& stream);
    void FindLater(std::function<std::shared_ptr<void>(const VfDataPack& pack)> find);

    DataType type_;
    std::shared_ptr<void> data_;  // a row is not owned
    int32_t num_ = 0;
    std::shared_ptr<VfDataPack*> seeker_;  // while the end of a load is to find its data
};

// The base of the game's class T.
template <class T>
class VfDataPackOf : public VfDataPack {
public:
    using Ptr = std::shared_ptr<T>;

    template <class U>
    static Ptr Make(U data, int32_t num = 1, Numbers argi = {}, Texts args = {}, int64_t sort = 0) {
        const Ptr pack = std::make_shared<T>();
        pack->VfDataPack::Init(std::move(data), num, std::move(argi), std::move(args), sort);
        return pack;
    }
    std::shared_ptr<VfDataPack> Clone() const override {  // about the same thing
        const Ptr pack = std::make_shared<T>();
        CopyTo(*pack);
        return pack;
    }

    // Each returns the pack.
    Ptr SetNum(int32_t num) { return StoreNum(num), Self(); }
    Ptr SetArgi(Numbers arg) { return Argi = std::move(arg), Self(); }
    Ptr SetArgs(Texts arg) { return Args = std::move(arg), Self(); }
    Ptr SetSort(int64_t sort) { return Sort = sort, Self(); }

private:
    Ptr Self() { return std::static_pointer_cast<T>(shared_from_this()); }
};

}  // namespace framework
