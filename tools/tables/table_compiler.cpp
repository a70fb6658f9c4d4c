/*
 * Turns the sources of the tables into the files of the game and packs files into an archive.
 * CompileTables sorts the sources by file name, loads the names of the rows of each table, and
 * only then compiles the tables one after another. Each is written as tab-separated text and
 * loaded through the framework itself, so its errors come up here and are traced back to a line of
 * the source. The Compiler gathers translations, strings of scripts and finished files on the way;
 * Finish writes out what was gathered and has to come last.
 */
#include "tools/tables/table_compiler.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <filesystem>
#include <set>

#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/map/chip_rotation.h"
#include "framework/script/script_compiler.h"
#include "framework/script/script_data.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/types/errors.h"
#include "library/types/text.h"
#include "tools/tables/table_source.h"

namespace pack {

namespace {

using framework::DataField;
using framework::DataTable;
using Texts = std::vector<std::string>;

// Each table begins with these, in this order. The fields of the row class are counted from the
// column after them.
constexpr std::array<std::string_view, 4> SYSTEM_COLUMNS = {"@id", "@sort", "@name", "@flag"};
constexpr std::string_view TEXTS_FILE = "text.txt", LABELS_FILE = "softkey.txt";

// A field points to the FIELD_TYPE of its C++ type, so comparing addresses tells the type. A null
// field, as the system's columns have, is of no type.
template <class... Types>
bool IsOf(const DataField* field) {
    return field && ((field->type == &framework::FIELD_TYPE<Types>) || ...);
}

// The framework begins its messages with the line of the text that it was given: `lines` has the source's for each.
SourceError AtSourceLine(const std::string& file, const std::vector<int>& lines, std::string_view message) {
    // With "3: bad value" the number selects lines[2], and the digit, the colon and the blank are
    // cut from the message. Without a number the line stays 0 and is raised to 1, so the first
    // line is named and the message is kept whole. `lines` must not be empty.
    std::size_t line = 0;
    const auto [end, error] = std::from_chars(message.data(), message.data() + message.size(), line);
    if (error == std::errc())
        message.remove_prefix(std::min(message.size(), static_cast<std::size_t>(end - message.data()) + 2));
    return SourceError({file, lines[std::clamp<std::size_t>(line, 1, lines.size()) - 1]}, message);
}

// What the game fills in, such as "<0>" and "<name>".
std::set<std::string> Blanks(std::string_view text) {
    // As a set, so a translation may fill the blanks in another order or use one twice.
    std::set<std::string> blanks;
    for (const char* blank : {"<0>", "<1>", "<2>", "<3>", "<4>", "<5>", "<6>", "<7>", "<8>", "<9>", "<name>"}) {
        if (text.find(blank) != text.npos) blanks.insert(blank);
    }
    return blanks;
}

// Every "<" has its ">", and what changes the look of the letters ends again.
void CheckTags(std::string_view text, const Place& place) {
    int open = 0;
    for (std::size_t at = text.find('<'); at != text.npos && open >= 0; at = text.find('<', at + 1)) {
        const std::string_view tag = text.substr(at + 1);
        if (tag.find('>') == tag.npos) open = -1;
        // An opening such as "<co=1>" adds one and "</co>" takes one away. A closing that comes
        // first makes the count -1, which ends the loop and is reported.
        for (const std::string name : {"co", "bo", "si", "st", "bl"}) {
            open += tag.starts_with(name + "=") - tag.starts_with("/" + name + ">");
        }
    }
    if (open != 0) throw SourceError(place, "\"" + std::string(text) + "\" has an open tag");
}

// A Japanese text has one English text in the whole game.
class Translations {
public:
    void Add(const std::string& japanese, const std::string& english, const Place& place) {
        // An empty cell in both languages is no text and leaves no entry.
        if (japanese.empty() && english.empty()) return;
        if (japanese.empty() || english.empty())
            throw SourceError(place, "\"" + japanese + english + "\" lacks its other language");
        if (Blanks(japanese) != Blanks(english)) {
            throw SourceError(place, "\"" + english + "\" has other blanks to fill than its Japanese");
        }
        CheckTags(japanese, place);
        CheckTags(english, place);
        // try_emplace keeps the entry that is there, so the first English stays. The same pair may
        // come again from another table; a different English is an error that names the place of
        // the first.
        const auto& [first, first_place] = english_.try_emplace(japanese, english, place).first->second;
        if (first == english) return;
        throw SourceError(place, "\"" + japanese + "\" is \"" + first + "\" in " + first_place.file + ":" +
                                     std::to_string(first_place.line));
    }

    void AddFile(const std::string& file, std::string_view text) {
        Place place{file};
        // Carriage returns are dropped, or they would stay at the end of the English.
        for (const std::string& line : library::SplitAll(library::ReplaceAll(text, "\r", ""), "\n")) {
            // Counted before the empty lines and remarks are skipped, so that errors name the true
            // line.
            ++place.line;
            if (line.empty() || line.starts_with('#')) continue;
            const Texts pair = library::SplitAll(line, "\t");
            if (pair.size() != 2) throw SourceError(place, "a line is Japanese, a tab and English");
            Add(pair[0], pair[1], place);
        }
    }

    // One pair to a line, Japanese, tab, English, with line breaks inside a text written as "\n".
    // The map keeps the pairs sorted by their Japanese, so the order in which they were added does
    // not show.
    std::string ToText() const {
        std::string text;
        for (const auto& [japanese, english] : english_) {
            text += (text.empty() ? "" : "\n") + library::ReplaceAll(japanese + "\t" + english.first, "\n", "\\n");
        }
        return text;
    }

private:
    std::map<std::string, std::pair<std::string, Place>> english_;
};

// The field that each column is read into; null for the system's columns, and for further pages of a last text.
std::vector<const DataField*> BindColumns(const TableSource& source, const framework::DataFormat& format) {
    const Place header{source.file, source.header_line};
    // The size is tested first because first() needs that many columns to be there.
    if (source.columns.size() < SYSTEM_COLUMNS.size() ||
        !std::ranges::equal(SYSTEM_COLUMNS, std::span(source.columns).first(SYSTEM_COLUMNS.size()), {}, {},
                            &TableSource::Column::name)) {
        throw SourceError(header, "a table begins with the columns @id, @sort, @name and @flag");
    }
    std::vector<const DataField*> bound(source.columns.size());
    const std::vector<DataField>& fields = format.Members.fields;
    // Such a table has no column read into a field, so the rest of the header is not checked.
    if (format.LoadMode == framework::DataLoad::None) return bound;
    for (std::size_t i = SYSTEM_COLUMNS.size(); i < bound.size(); ++i) {
        const std::string& name = source.columns[i].name;
        const std::size_t place = i - SYSTEM_COLUMNS.size();
        // Read by position, columns after the last field have no field of their own. They stay
        // null and are not errors.
        if (format.LoadMode == framework::DataLoad::FieldOrder && place >= fields.size()) break;
        const auto field = std::ranges::find(fields, name + "_", &DataField::name);
        if (field == fields.end())
            throw SourceError(header, std::string(format.Members.row_class) + " has no field " + name + "_");
        // In this mode the position decides which field is filled, not the name. The first column
        // after @flag must therefore be the first field, or values would land in the wrong one.
        if (format.LoadMode == framework::DataLoad::FieldOrder && &*field != &fields[place]) {
            throw SourceError(header, name + " stands in the place of " + std::string(fields[place].name));
        }
        bound[i] = &*field;
    }
    return bound;
}

// What the game would read without a word, but not as its author meant it.
void CheckValue(const DataField* field, const std::string& text, const Place& place) {
    const bool truth = IsOf<bool, std::vector<bool>>(field);
    if (!truth && !IsOf<library::FixedFloat, std::vector<library::FixedFloat>>(field)) return;
    for (const std::string_view value : framework::SplitList(text, ',')) {
        const std::size_t point = value.find('.');
        // Whole numbers pass; with a point there must be exactly two digits after it. In "1.50"
        // the point is at 1 and the size is 4, which agrees; in "1.5" the size is 3, and it is
        // refused.
        if (truth ? value == "0" || value == "1" : point == value.npos || point + 3 == value.size()) continue;
        throw SourceError(place, std::string(field->name) +
                                     (truth ? " is 1 or 0, not " : " has two decimals, unlike ") + std::string(value));
    }
}

// "-1,9,0,-1,2": the frames for up, right, down and left, and the side that the model first faces.
std::string PackRotation(const std::string& text, const Place& place) {
    if (text.empty()) return "";
    std::vector<int32_t> numbers;
    try {
        // ReadCell does not know the place in the source, so its error is thrown again with it.
        framework::ReadCell(text, numbers);
    } catch (const library::Error& error) { throw SourceError(place, error.what()); }
    if (numbers.size() != 5) throw SourceError(place, "a rotation is four frames and a side");
    return framework::ChipRotation{{numbers[0], numbers[1], numbers[2], numbers[3]}, numbers[4]}.Pack();
}

// "3|5&1,2" becomes "3&1,2@5&1,2".
std::string SpreadEntries(const std::string& text) {
    if (text.find('|') == text.npos) return text;
    std::string entries;
    for (const std::string_view entry : framework::SplitList(text, '@')) {
        // Just the part before the first "&" is spread, and a "|" after it is left alone. An entry
        // without "&" is all head, so "3|5" becomes "3@5".
        const std::size_t end = std::min(entry.find('&'), entry.size());
        for (const std::string_view head : framework::SplitList(entry.substr(0, end), '|')) {
            entries.append(entries.empty() ? "" : "@").append(head).append(entry.substr(end));
        }
    }
    return entries;
}

// Collects over all tables what they share: the translations, the ids of the strings in scripts
// and the finished files.
class Compiler {
public:
    void AddTable(DataTable& table, const TableSource& source) {
        const std::vector<const DataField*> fields = BindColumns(source, table.GetFormat());
        const std::string text = ToText(source, [&](const TableSource::Row& row, std::size_t i) {
            const TableSource::Cell& cell = row.cells[i];
            // A list written over several lines under its column has its own rules, so it is taken
            // before CompileCell, which refuses a second line outside of scripts.
            if (cell.below && IsOf<Texts>(fields[i])) return CompileList(table, source.columns[i], cell, source.file);
            // An empty cell may have no line, so the line of the row stands in for it.
            const int line = cell.lines.empty() ? row.line : cell.lines.front();
            return CompileCell(source.columns[i], fields[i], cell, {source.file, line});
        });
        Load(table, source, [&] { table.LoadAll(text); });
        // Rows are counted after loading. Fewer than the source has means that two of them share
        // an id, and ReportDoubleId looks for the second.
        if (std::ranges::count_if(table.GetRows(), [](const auto* row) { return row; }) != std::ssize(source.rows))
            ReportDoubleId(source);
        AddFile(table.GetFormat().File, text);
    }

    // Scripts name rows of tables that are compiled later.
    static void LoadNames(DataTable& table, const TableSource& source) {
        // Called for its errors alone: a wrong header is reported before anything is loaded.
        BindColumns(source, table.GetFormat());
        const std::string text = ToText(source, [](const TableSource::Row& row, std::size_t i) {
            // Other cells are left blank, so no script has to be compiled while names are still
            // being gathered.
            return i < SYSTEM_COLUMNS.size() ? row.cells[i].text : "";
        });
        Load(table, source, [&] { framework::ScriptCompiler::LoadNames(table, text); });
    }

    // Called once, after the last table and text file: the strings and translations are complete
    // only then, and the files are moved out.
    Files Finish() {
        std::string strings;
        // Ordered by text and not by id, so each line carries its id in front.
        for (const auto& [text, id] : string_ids_)
            strings += std::to_string(id) + "\t\t" + library::ReplaceAll(text, "\n", "\\n") + "\n";
        AddFile("strtbl.txt", strings);
        AddFile(TEXTS_FILE, texts.ToText());
        AddFile(LABELS_FILE, labels.ToText());
        return std::move(files_);
    }

    Translations texts, labels;

private:
    template <class CellText>
    static std::string ToText(const TableSource& source, CellText cell_text) {
        std::string text;
        for (const TableSource::Column& column : source.columns) text += (text.empty() ? "" : "\t") + column.name;
        for (const TableSource::Row& row : source.rows) {
            std::string line;
            for (std::size_t i = 0; i < row.cells.size(); ++i) line += (i > 0 ? "\t" : "") + cell_text(row, i);
            text += "\n" + line;
        }
        return text;
    }

    template <class Loader>
    static void Load(DataTable& table, const TableSource& source, Loader load) {
        try {
            load();
        } catch (const library::Error& error) {
            std::vector<int> lines{source.header_line};
            for (const TableSource::Row& row : source.rows) lines.push_back(row.line);
            std::string_view message = error.what();
            const std::string file = table.GetFormat().File + ":";
            // AtSourceLine expects the line number at the very start: "chips.txt:3: bad" is cut to
            // "3: bad".
            if (message.starts_with(file)) message.remove_prefix(file.size());
            throw AtSourceLine(source.file, lines, message);
        }
    }

    [[noreturn]] static void ReportDoubleId(const TableSource& source) {
        std::set<int> ids;
        // An insertion that fails marks the second row of the pair. The result is used without a
        // test, so this may be called only when a double id is certain.
        const auto row = std::ranges::find_if(
            source.rows, [&](const auto& r) { return !ids.insert(std::stoi(r.cells[0].text)).second; });
        throw SourceError({source.file, row->line}, "id " + row->cells[0].text + " is taken");
    }

    std::string CompileCell(const TableSource::Column& column, const DataField* field, const TableSource::Cell& cell,
                            const Place& place) {
        // Scripts come first, as they may have several lines. For the other cells a second line is
        // an error, reported where that line stands.
        if (IsOf<std::shared_ptr<framework::ScriptData>>(field)) return CompileScript(column, cell, place);
        if (cell.lines.size() > 1)
            throw SourceError({place.file, cell.lines[1]}, column.name + " is no script: it has one line");
        // The value is checked as it was written, before a rotation is packed or entries are
        // spread.
        CheckValue(field, cell.text, place);
        if (column.translated) Translate(field, cell, place);
        if (IsOf<std::shared_ptr<framework::ChipRotation>>(field)) return PackRotation(cell.text, place);
        return IsOf<std::vector<std::vector<std::vector<int32_t>>>>(field) ? SpreadEntries(cell.text) : cell.text;
    }

    // A text for each line. Talks and the manual have their pages in cells of their own, at the end of the row.
    std::string CompileList(const DataTable& table, const TableSource::Column& column, const TableSource::Cell& cell,
                            const std::string& file) {
        const std::string_view row_class = table.GetFormat().Members.row_class;
        // With a tab each text becomes a cell of its own in the row, which is why the list must be
        // the last column there. With a comma they stay together in one cell.
        const char* const separator = row_class == "TalkData" || row_class == "ManualData" ? "\t" : ",";
        const Texts japanese = library::SplitAll(cell.text, "\n"), english = library::SplitAll(cell.english, "\n");
        std::string list;
        for (std::size_t i = 0; i < japanese.size(); ++i) {
            if (column.translated) {
                // Without a field the line is read as one text, so a comma in it does not split
                // it. A missing English line is passed as empty, and Add then complains unless the
                // Japanese is empty as well.
                Translate(nullptr, {japanese[i], i < english.size() ? english[i] : "", {}}, {file, cell.lines[i]});
            }
            // A comma inside a text is written as %2C, since a plain one would end the text in a
            // list.
            list += (i > 0 ? separator : "") + library::ReplaceAll(japanese[i], ",", "%2C");
        }
        return list;
    }

    std::string CompileScript(const TableSource::Column& column, const TableSource::Cell& cell, const Place& place) {
        if (cell.text.empty()) return "";
        const framework::ScriptCompiler compiler([&](const std::string& text) {
            // A new string gets the number of strings so far, so ids run 0, 1, 2 through all
            // tables, and a string seen before keeps its id.
            return string_ids_.try_emplace(text, static_cast<int32_t>(string_ids_.size())).first->second;
        });
        try {
            return column.conditions ? compiler.CompileConditions(cell.text) : compiler.CompileScript(cell.text);
        } catch (const library::Error& error) { throw AtSourceLine(place.file, cell.lines, error.what()); }
    }

    // The game asks for a text as it has read it, and for each of a list by itself.
    void Translate(const DataField* field, const TableSource::Cell& cell, const Place& place) {
        // Goes through the reader of the framework, so that the key is the text after its escapes
        // are resolved.
        const auto read = [&](const std::string& text) {
            Texts pieces(1);
            if (IsOf<Texts>(field)) framework::ReadCell(text, pieces);
            else framework::ReadCell(text, pieces[0]);
            return pieces;
        };
        const Texts japanese = read(cell.text), english = read(cell.english);
        // Texts are paired by their position, so the two lists must be equally long: "a,b" against
        // "x" is 2 to 1 and is refused.
        if (japanese.size() != english.size()) {
            throw SourceError(place, "the list has " + std::to_string(japanese.size()) + " Japanese texts and " +
                                         std::to_string(english.size()) +
                                         " English ones; a comma inside a text is \\,");
        }
        for (std::size_t i = 0; i < japanese.size(); ++i) texts.Add(japanese[i], english[i], place);
    }

    void AddFile(std::string_view name, std::string_view text) {
        // An empty text makes no file at all.
        if (!text.empty()) files_[std::string(name)].assign(text.begin(), text.end());
    }

    // Ids are already written into compiled scripts, so an entry must not be renumbered or removed
    // before Finish.
    std::map<std::string, int32_t> string_ids_;
    Files files_;
};

}  // namespace

Files CompileTables(const std::map<std::string, std::string>& sources) {
    Compiler compiler;
    const auto tables = framework::DataManager::GetTables();
    std::map<DataTable*, TableSource> parsed;
    // Kept back until the tables are done, so a text that disagrees with a table is reported in
    // the text file.
    Texts text_files;
    for (const auto& [path, text] : sources) {
        const std::string name = std::filesystem::path(path).filename();
        const auto table = std::ranges::find(tables, name, [](const DataTable* t) { return t->GetFormat().File; });
        const bool is_texts = name == TEXTS_FILE || std::filesystem::path(path).parent_path().filename() == "texts";
        if (name == LABELS_FILE) compiler.labels.AddFile(path, text);
        else if (is_texts) text_files.push_back(path);
        else if (table != tables.end()) parsed[*table] = TableSource::Parse(path, text);
        else throw SourceError({path}, "the game has no such table");
    }
    for (DataTable* const table : tables) {
        const std::string& file = table->GetFormat().File;
        // This pass must end before the next begins: a script may name a row of any table, also of
        // one further down.
        if (parsed.contains(table)) Compiler::LoadNames(*table, parsed[table]);
        else if (!file.empty()) throw SourceError({file}, "this table has no source");
    }
    for (DataTable* const table : tables) {
        if (parsed.contains(table)) compiler.AddTable(*table, parsed[table]);
    }
    for (const std::string& path : text_files) compiler.texts.AddFile(path, sources.at(path));
    return compiler.Finish();
}

std::vector<uint8_t> MakeArchive(const Files& files) {
    library::JarDeflater archive;
    // Tables whose text was empty have no entry here, as AddFile left them out.
    for (const auto& [name, bytes] : files) archive.Add(name, bytes);
    return archive.ToByteArray();
}

}  // namespace pack
