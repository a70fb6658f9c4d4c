// The block of a table in the game save: the fields it holds by name and type, then each row's bytes.
#include <algorithm>

#include "framework/core/data/base_data.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/core/data/data_table.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/log.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::FormatError;
using library::StreamUtil;

namespace {

// A field as a save names it.
struct SavedField {
    // How the bytes in the save are laid out. It differs from the type of the field when an
    // int32_t has since become an int64_t.
    const FieldType* type;
    const DataField* field;  // null: the class has it no more
};

// Types of fields that a class no longer has. Whatever else the game's tables save is an enumeration.
const FieldType& FindType(std::string_view name) {
    // Needed even for a field that is gone, because its bytes can only be passed over by a type
    // that knows how to read them.
    static constexpr const FieldType* types[] = {
        &FIELD_TYPE<bool>,           &FIELD_TYPE<int16_t>,
        &FIELD_TYPE<int32_t>,        &FIELD_TYPE<int64_t>,
        &FIELD_TYPE<float>,          &FIELD_TYPE<double>,
        &FIELD_TYPE<std::string>,    &FIELD_TYPE<library::XInt>,
        &FIELD_TYPE<library::XLong>, &FIELD_TYPE<std::vector<int32_t>>,
    };
    const auto type = std::find_if(std::begin(types), std::end(types), [&](auto* t) { return t->name() == name; });
    if (type != std::end(types)) return **type;
    // An enumeration is read as an int32_t. A name that ends in "]" is an array and goes on to the
    // error.
    if (name.starts_with("data.") && !name.ends_with("]")) return FIELD_TYPE<int32_t>;
    throw FormatError("unknown type " + std::string(name));
}

const DataField* FindField(const DataFormat& format, std::string_view name) {
    const std::vector<DataField>& fields = format.Members.fields;
    const auto field = std::find_if(fields.begin(), fields.end(), [&](const DataField& f) { return f.name == name; });
    return field == fields.end() ? nullptr : &*field;
}

// The order of format.Fields becomes the order of the bytes in every row. A name that the class
// lacks, or whose type cannot be written, stops the save.
std::vector<const DataField*> GetSavedFields(const DataFormat& format) {
    std::vector<const DataField*> fields;
    for (const std::string_view name : format.Fields) {
        const DataField* const field = FindField(format, name);
        if (!field || !field->type->write) {
            throw library::StateError("SerializeAll: " + std::string(format.Members.row_class) + " に \"" +
                                      std::string(name) + "\" が定義されていません。");
        }
        fields.push_back(field);
    }
    return fields;
}

// LoadRow must read in this very order: new_, the fields, then whatever OnSerialize adds.
Bytes SaveRow(IBaseData& row, const std::vector<const DataField*>& fields) {
    ByteArrayOutputStream stream;
    StreamUtil::WriteBoolean(stream, row.new_);
    for (const DataField* field : fields) field->type->write(stream, field->place(row));
    row.OnSerialize(stream);
    return std::move(stream).ToByteArray();
}

// Matches the fields named in the save with those the class has now. Each entry stays in the list,
// even without a field, since its value still occupies bytes in every row.
std::vector<SavedField> LoadFields(library::InputStream& stream, const DataFormat& format) {
    std::vector<SavedField> fields(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 8)));
    for (SavedField& saved : fields) {
        const std::string type = StreamUtil::ReadString(stream).value_or("");
        const std::string name = StreamUtil::ReadString(stream).value_or("");
        saved.field = FindField(format, name);
        const bool same = saved.field && saved.field->type->load && saved.field->type->name() == type;
        saved.type = same ? saved.field->type : &FindType(type);
        // The only change of type that is accepted. An int32_t in the save fits an int64_t field,
        // but the reverse throws.
        const bool widened =
            saved.field && saved.type == &FIELD_TYPE<int32_t> && saved.field->type == &FIELD_TYPE<int64_t>;
        if (saved.field && !same && !widened) {
            throw FormatError(type + " does not fit " + std::string(format.Members.row_class) + "." + name);
        }
    }
    return fields;
}

void LoadRow(IBaseData& row, const std::vector<SavedField>& fields, const Bytes& blob) {
    ByteArrayInputStream stream(blob);
    row.new_ = StreamUtil::ReadBoolean(stream);
    for (const SavedField& saved : fields) {
        // With a null place the type reads the value and stores it nowhere.
        void* const place = saved.field ? saved.field->place(row) : nullptr;
        // The else branch is the widened case alone: LoadFields has refused all other differences,
        // so the place is known to hold an int64_t.
        if (!saved.field || saved.type == saved.field->type) saved.type->load(stream, place);
        else *static_cast<int64_t*>(place) = StreamUtil::ReadInt(stream);
    }
    row.OnDeserialize(stream);
}

}  // namespace

Bytes DataTable::SerializeAll() const {
    ByteArrayOutputStream stream;
    SerializeAll(stream);
    return std::move(stream).ToByteArray();
}

// Writes the number of slots, the list of fields with type before name, the number of rows, then
// the id and bytes of each row.
void DataTable::SerializeAll(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(data_.size()));
    const auto rows = static_cast<int32_t>(std::count_if(data_.begin(), data_.end(), [](auto* row) { return row; }));
    // A table without rows saves its slot count alone. Deserialize recognizes this by the stream
    // ending there.
    if (rows == 0) return;
    const std::vector<const DataField*> fields = GetSavedFields(GetFormat());
    StreamUtil::WriteInt(stream, static_cast<int32_t>(fields.size()));
    for (const DataField* field : fields) {
        StreamUtil::WriteString(stream, field->type->name());
        StreamUtil::WriteString(stream, field->name);
    }
    StreamUtil::WriteInt(stream, rows);
    for (IBaseData* row : data_) {
        if (!row) continue;
        // The id stands outside the row's bytes, so that Deserialize can choose or drop a row
        // before decoding it.
        StreamUtil::WriteInt(stream, row->id_);
        StreamUtil::Write(stream, SaveRow(*row, fields), true);
    }
}

void DataTable::DeserializeAll(std::span<const uint8_t> source) {
    ByteArrayInputStream stream(source);
    DeserializeAll(stream);
}

// Adds the class to the log and passes the error on. Rows loaded before the error keep their new
// values.
void DataTable::DeserializeAll(library::InputStream& stream) {
    try {
        Deserialize(stream);
    } catch (const library::Error& error) {
        library::Log::Info("DeserializeAll Error : " + ClassName(), error);
        throw;
    }
}

void DataTable::Deserialize(library::InputStream& stream) {
    // Starts with every row and strikes out those found in the save. If slots 0, 1 and 3 are
    // filled and the save has only row 1, the rows 0 and 3 remain.
    unsaved_ = data_;
    // Runs on early returns and errors too, so the list never ends up with gaps. After an empty
    // block it holds all rows.
    const library::ScopeExit end([this] { std::erase(unsaved_, nullptr); });
    if (stream.Available() <= 0) return;
    const int32_t slots = StreamUtil::ReadInt(stream);
    if (slots == -1 || stream.Available() <= 0) return;
    // Without this rule the table grows to the saved size at once and takes every new id below it.
    // With the rule, each new row is asked about on its own.
    const auto may_add = DataManager::MayAddSavedRow;
    if (!may_add) Grow(slots);
    const std::vector<SavedField> fields = LoadFields(stream, GetFormat());
    for (int32_t rows = StreamUtil::ReadCount(stream, 8); rows > 0; --rows) {
        const int32_t id = StreamUtil::ReadInt(stream);
        // Read even for a row that is then dropped, so that the stream stands at the next id.
        const Bytes blob = StreamUtil::Read(stream, true).value_or(Bytes());
        if (id < 0) throw FormatError("row " + std::to_string(id));
        IBaseData* const row = static_cast<std::size_t>(id) < data_.size() ? Find(id) : nullptr;
        if (row) library::At(unsaved_, id) = nullptr;
        // A row the table already has is loaded in any case. An unknown id must lie below the
        // saved slot count: with 10 slots, row 12 is passed over.
        if (row || (id < slots && (!may_add || may_add(*this, id)))) LoadRow(row ? *row : Add(id), fields, blob);
    }
}

}  // namespace framework
