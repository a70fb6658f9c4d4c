// Reads the file of a table.
#include <algorithm>
#include <utility>

#include "framework/core/data/base_data.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_pointer.h"
#include "framework/core/data/data_table.h"
#include "framework/script/script_data.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/log.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"

namespace framework {

using library::FormatError;

namespace {

using Texts = std::vector<std::string>;
using ScriptPointer = std::shared_ptr<ScriptData>;

// What every row has. The first four are columns, in this order.
std::span<const DataField> SystemFields() {
    // The array must be static: ReadHeader and BindByOrder keep pointers into it, and
    // KeepFirstValues compares those pointers by address.
    static const DataField fields[] = {
        MakeField<IBaseData, &IBaseData::id_>("id_"),     MakeField<IBaseData, &IBaseData::sort_>("sort_"),
        MakeField<IBaseData, &IBaseData::name_>("name_"), MakeField<IBaseData, &IBaseData::flag_>("flag_"),
        MakeField<IBaseData, &IBaseData::new_>("new_"),   MakeField<IBaseData, &IBaseData::read_>("read_"),
    };
    return fields;
}
// Limits binding by order only. A header that names "@new" still finds new_ through ReadHeader.
constexpr std::size_t SYSTEM_COLUMNS = 4;

const DataField* FindField(std::span<const DataField> fields, std::string_view name) {
    const auto field = std::find_if(fields.begin(), fields.end(), [&](const DataField& f) { return f.name == name; });
    return field == fields.end() ? nullptr : &*field;
}

// The type is compared by the address of its FIELD_TYPE, so the cast is reached only when the
// field really holds a T. A missing field or another type gives null, which callers must check.
template <class T>
T* Value(IBaseData& row, const DataField* field) {
    return field && field->type == &FIELD_TYPE<T> ? static_cast<T*>(field->place(row)) : nullptr;
}

// Texts that were split at commas of their own become one again.
void Join(std::string& text, const std::string& piece) {
    if (!text.empty()) text += ',';
    text += piece;
}

}  // namespace

// One load of one table. Load cuts the text into lines, ReadHeader decides which field each cell
// belongs to, and ReadRow makes and fills the rows. They gather in rows_ and reach the table's
// slots only in PlaceRows, after every line has been read without an error.
class DataTable::Loader {
public:
    // Takes the slots out of the table at once, so an id that the new file lacks is not carried
    // over. The old objects live on in the table's own rows_, and before_ still finds them by id
    // for Keep.
    Loader(DataTable& table, std::string_view file)
        : table_(table),
          format_(table.GetFormat()),
          fields_(format_.Members.fields),
          file_(file),
          before_(std::exchange(table.data_, {})) {}

    void Load(std::string_view text) {
        while (!text.empty()) {
            // Without a further line break, find gives npos and the line runs to the end of the
            // text.
            const std::size_t end = std::min(text.find('\n'), text.size());
            std::string_view line = text.substr(0, end);
            // The last line may have no break to remove: for "a\nb" the first pass drops 2
            // characters, the second min(2, 1) = 1.
            text.remove_prefix(std::min(end + 1, text.size()));
            while (line.ends_with('\r')) line.remove_suffix(1);
            ++line_;
            // Only lines before the first row can be a header, and if there are several, the last
            // one counts. Later on, "@id" is read as an ordinary row.
            if (rows_.empty() && line.starts_with("@id\t")) ReadHeader(line);
            else ReadRow(line);
        }
        PlaceRows();
    }

private:
    [[noreturn]] void Fail(std::string_view what) const {
        throw FormatError(file_ + ":" + std::to_string(line_) + ": " + std::string(what));
    }

    // Binds each cell to a field by its name: "@sort" looks for sort_ among the system fields, any
    // other name among those of the class. An unknown name leaves null in columns_, so that the
    // cells after it keep their places.
    void ReadHeader(std::string_view line) {
        cells_.Reset(line);
        columns_.clear();
        system_columns_ = 0;
        has_header_ = true;
        for (const std::string_view name : cells_.GetCells()) {
            if (name.starts_with('@')) {
                // Counts unknown system columns too, since BindByOrder has to pass over their
                // cells as well.
                ++system_columns_;
                columns_.push_back(FindField(SystemFields(), std::string(name.substr(1)) + "_"));
                continue;
            }
            const DataField* field = FindField(fields_, std::string(name) + "_");
            // The name with an underscore goes first; the bare name is tried only when the class
            // has no such field.
            columns_.push_back(field ? field : FindField(fields_, name));
            if (!columns_.back() && format_.LoadMode == DataLoad::FieldName) {
                library::Log::Info(std::string(format_.Members.row_class) + " に変数 \"" + std::string(name) +
                                   "_\" が定義されていません");
            }
        }
    }

    // Binds the cells to fields, in their order; null: the cell is skipped.
    void BindByOrder() {
        // Done anew for every row, because the cut at the end depends on how many cells this row
        // has.
        columns_.clear();
        for (std::size_t i = 0; i < system_columns_; ++i) {
            columns_.push_back(i < SYSTEM_COLUMNS ? &SystemFields()[i] : nullptr);
        }
        for (const DataField& field : fields_) columns_.push_back(&field);
        const std::size_t cells = cells_.GetCells().size();
        // A short row leaves its last fields unread. With 4 system columns, 6 fields and 8 cells,
        // the 10 entries are cut to 8.
        if (columns_.size() > std::max(cells, system_columns_)) columns_.resize(std::max(cells, system_columns_));
    }

    void ReadRow(std::string_view line) {
        cells_.Reset(line);
        // The row joins rows_ before it is read, since the check for the first row and the number
        // in CheckId's message count it already. The reference stays good when rows_ grows, as the
        // vector holds only pointers.
        IBaseData& row = *rows_.emplace_back(table_.class_.make());
        if (format_.LoadMode != DataLoad::None) {
            // Binding by order needs a header too: it tells how many system columns come first.
            if (!has_header_) {
                Fail(std::string(format_.Members.row_class) + ":定義データのヘッダにフィールド情報が存在しません");
            }
            if (format_.LoadMode == DataLoad::FieldOrder) BindByOrder();
            for (const DataField* field : columns_) ReadField(row, field);
            if (format_.LoadMode == DataLoad::FieldOrder) MendTexts(row);
        }
        // In mode None nothing but OnLoad reads the cells. Its errors pass through Fail to gain
        // the file and the line.
        try {
            row.OnLoad(cells_);
        } catch (const library::Error& error) { Fail(error.what()); }
        if (format_.LoadMode != DataLoad::None) {
            if (rows_.size() == 1) KeepFirstValues(row);
            table_.NarrowInitialValues(row);
        }
        // Comes after OnLoad, which may be what sets the id.
        CheckId(row);
    }

    void ReadField(IBaseData& row, const DataField* field) {
        try {
            const std::string_view cell = field ? cells_.Text() : std::string_view();
            if (field && !field->type->read) {
                throw FormatError("DataPointer.ReadData( BaseData ) では " + field->type->name() +
                                  " 型を読み込めません。");
            }
            if (field) field->type->read(cell, field->place(row));
            // Moves on only after a successful read, so on an error Position still names the bad
            // cell, and adding 1 counts columns from 1.
            ++cells_;
        } catch (const library::Error& error) {
            LogRow(*field);
            Fail("column " + std::to_string(cells_.Position() + 1) + " (" + std::string(format_.Members.row_class) +
                 "." + std::string(field->name) + "): " + error.what());
        }
    }

    void LogRow(const DataField& failed) const {
        const std::string row_class(format_.Members.row_class);
        std::string text = row_class + " Read\n";
        for (int32_t i = 0; i < cells_.Length(); ++i) {
            const auto column = static_cast<std::size_t>(i);
            text += "[" + std::to_string(i) + "] " + std::string(cells_.GetCells()[column]);
            if (i == cells_.Position()) {
                // Cells and columns share their index because ReadField moves one cell per column.
                // The row may have more cells than columns, hence the size check below.
                text += " <-- now! ( " + failed.type->name() + " " + row_class + "." + std::string(failed.name) + " )";
            } else if (column < columns_.size() && columns_[column]) {
                text += " = " + std::string(columns_[column]->name);
            }
            text += "\n";
        }
        library::Log::Info(text);
    }

    // Some tables hold long texts, whose commas the list of their column has eaten.
    void MendTexts(IBaseData& row) {
        const std::string_view row_class = format_.Members.row_class;
        if (row_class == "EventMessageData") {
            MendMessages(row);
        } else if (row_class == "TalkData" || row_class == "ManualData") {
            // When BindByOrder has cut the columns, the last one is not the last field: this row
            // has no cells for the text, and there is nothing to mend.
            if (fields_.empty() || columns_.back() != &fields_.back()) return;
            Texts* const pages = Value<Texts>(row, &fields_.back());
            if (!pages) return;
            // The pieces of a talk's first page become one text again, "a" and "b" giving "a,b".
            // For both classes, each cell left over is then a page of its own.
            if (row_class == "TalkData") {
                std::string page;
                for (const std::string& piece : *pages) Join(page, piece);
                *pages = {page};
            }
            while (cells_.Position() < cells_.Length()) pages->push_back(DataPointer::TextDecode(cells_.Read()));
        }
    }

    // Each type owns one text, and the surplus pieces go to the last. With 2 types, the texts "a",
    // "b", "c", "d" become "a" and "b,c,d".
    void MendMessages(IBaseData& row) {
        const auto* const types = Value<std::vector<int32_t>>(row, FindField(fields_, "type_"));
        Texts* const texts = Value<Texts>(row, FindField(fields_, "text_"));
        if (!types || !texts || texts->size() <= types->size()) return;
        // Without a type, the index size() - 1 below would wrap around.
        if (types->empty()) Fail("a message with texts needs a type");
        for (std::size_t i = types->size(); i < texts->size(); ++i) Join((*texts)[types->size() - 1], (*texts)[i]);
        texts->resize(types->size());
    }

    // Whatever the file does not set.
    void KeepFirstValues(IBaseData& row) {
        // Collects the fields that no column fills. Comparing addresses works because columns_
        // points into the same two lists that are walked here.
        std::vector<const DataField*> fields;
        const auto add = [&](const DataField& field) {
            if (std::find(columns_.begin(), columns_.end(), &field) == columns_.end()) fields.push_back(&field);
        };
        for (const DataField& field : SystemFields()) add(field);
        for (const DataField& field : fields_) add(field);
        table_.KeepFirstValues(row, std::move(fields));
    }

    // Keeps ids within 0 to 99999, on which PlaceRows relies when it adds 1 and uses them as
    // indexes. The number in the message counts rows from 0.
    void CheckId(const IBaseData& row) const {
        if (row.id_ >= 0 && row.id_ < MAX_SLOTS) return;
        Fail(std::string(format_.Members.row_class) + " の " + std::to_string(rows_.size() - 1) + "番目のデータIDが " +
             std::to_string(row.id_) + " です。" + row.name_);
    }

    void PlaceRows() {
        // The highest id decides the number of slots: ids 0, 3 and 7 need 8.
        int32_t slots = 0;
        for (const auto& row : rows_) slots = std::max(slots, row->id_ + 1);
        table_.Grow(slots);
        for (auto& row : rows_) {
            // Read before the row is moved away.
            const auto id = static_cast<std::size_t>(row->id_);
            table_.data_[id] = &Keep(std::move(row));
            // Only now is it settled which object stays, the known one or the new one, and scripts
            // need the address of that one.
            NameScripts(*table_.data_[id]);
        }
    }

    // Reuses the object that had this id in the last load and lets it take over the new values, so
    // pointers held elsewhere stay good after a reload. The new object is then freed on return.
    // Rows with a new id go to the table, which owns them from here on.
    IBaseData& Keep(std::unique_ptr<IBaseData> row) {
        const auto id = static_cast<std::size_t>(row->id_);
        IBaseData* const known = id < before_.size() ? before_[id] : nullptr;
        if (!known) return *table_.rows_.emplace_back(std::move(row));
        table_.class_.take_over(*known, *row);
        return *known;
    }

    void NameScripts(IBaseData& row) const {
        for (const DataField& field : fields_) {
            const ScriptPointer* const script = Value<ScriptPointer>(row, &field);
            if (!script || !*script) continue;
            (*script)->BelongData = &row;
            (*script)->BelongField = field.name;
        }
    }

    DataTable& table_;
    const DataFormat& format_;
    const std::vector<DataField>& fields_;
    const std::string file_;
    int32_t line_ = 0;
    bool has_header_ = false;
    std::size_t system_columns_ = 0;
    std::vector<const DataField*> columns_;  // what each cell is read into; null: nothing
    DataPointer cells_;
    std::vector<std::unique_ptr<IBaseData>> rows_;  // in the order of the file
    const std::vector<IBaseData*> before_;          // those of the last load, by id
};

void DataTable::LoadAll(const library::JarInflater& jar, std::string_view file) {
    const std::optional<library::Bytes> data = jar.GetData(file);
    if (!data) throw FormatError(std::string(file) + ": no such file");
    // The text is a temporary that lives until Load returns, which is as long as the Loader's
    // views of it are needed.
    Load(library::JString::New(*data), file);
}

// Without a source the text is empty: no line is read and no row is placed.
void DataTable::LoadAll(std::optional<std::string_view> source) { Load(source.value_or(""), GetFormat().File); }

void DataTable::Load(std::string_view text, std::string_view file) {
    // Which fields belong here depends on the columns of the file, so the list of an earlier load
    // must go.
    initial_values_.clear();
    Loader(*this, file).Load(text);
}

}  // namespace framework
