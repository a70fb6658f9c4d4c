// What a save holds: numbers, texts and blocks of bytes in slots, which the game addresses by their number. All of it
// is written, in the order of the slots. A record with fewer slots leaves the others at their first values; one with
// more loses what is not known here.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "library/io/property.h"
#include "library/types/bytes.h"
#include "library/types/masked/x_property.h"

namespace framework {

// The slots of one class of saves with their first values. The game adds its own once, at the start of the program;
// new ones go behind all others of their kind.
struct SaveSlots {
    std::vector<int32_t> ints = {};
    std::vector<int64_t> lngs = {};
    std::vector<std::string> strs = {};
    library::PropertyBase::Bins bins = {};

    // These return the number of the new slot.
    int32_t Int(int32_t value) { return Add(ints, value); }
    int32_t Long(int64_t value) { return Add(lngs, value); }
    int32_t String(std::string value) { return Add(strs, std::move(value)); }
    int32_t Binary() { return Add(bins, library::Bytes()); }

private:
    template <class List, class Value>
    static int32_t Add(List& list, Value value) {
        list.push_back(std::move(value));
        return static_cast<int32_t>(list.size()) - 1;
    }
};

// A save as it was at one moment. The main thread makes it; its bytes may be put together on a worker.
struct SaveSnapshot {
    library::Property slots;
    library::Bytes rest;

    library::Bytes ToByteArray() const;
};

class SaveDataBase {
public:
    using Bins = library::PropertyBase::Bins;

    SaveDataBase() : SaveDataBase(SaveSlots(), 0) {}
    template <class Int, class Long, class Text>
    SaveDataBase(std::vector<Int> ints, std::vector<Long> lngs, std::vector<Text> strs, Bins bins) {
        SetData(std::move(ints));
        SetData(std::move(lngs));
        SetData(std::move(strs));
        SetData(std::move(bins));
    }
    virtual ~SaveDataBase() = default;
    SaveDataBase(const SaveDataBase&) = delete;
    SaveDataBase& operator=(const SaveDataBase&) = delete;

    std::vector<library::XInt>& ints() { return *property_.ints; }
    std::vector<library::XLong>& lngs() { return *property_.lngs; }
    std::vector<library::XString>& strs() { return *property_.strs; }
    Bins& bins() { return *property_.bins; }                     // filled only while a save is read
    std::vector<library::Bytes>& sysBins() { return sysBins_; }  // the framework's own blocks

    // A list of plain or masked numbers or texts, or of blocks, in place of the slots of that kind.
    template <class Value>
    void SetData(std::vector<Value> data) {
        property_.SetData(std::optional(std::move(data)));
    }
    void DisposeBin() { property_.DisposeBin(); }  // empties the blocks; their number stays

    void Serialize(library::OutputStream& stream);
    void Serialize(library::OutputStream& stream, std::span<const uint8_t> property);  // with these slots
    void Deserialize(library::InputStream& stream);
    library::Bytes Save();
    void Load(std::span<const uint8_t> data);
    SaveSnapshot MakeSnapshot(Bins bins);  // with these blocks

protected:
    SaveDataBase(const SaveSlots& slots, int32_t sysBins);

    // What comes behind the slots: of the framework's layouts, and of the game's.
    virtual void OnInnerSerialize(library::OutputStream& /*stream*/) {}
    virtual void OnInnerDeserialize(library::InputStream& /*stream*/) {}
    virtual void OnSerialize(library::OutputStream& /*stream*/) {}
    virtual void OnDeserialize(library::InputStream& /*stream*/) {}

    void WriteSysBins(library::OutputStream& stream) const;
    void ReadSysBins(library::InputStream& stream);

private:
    void SerializeRest(library::OutputStream& stream);

    library::XProperty property_;
    std::vector<library::Bytes> sysBins_;
};

}  // namespace framework
