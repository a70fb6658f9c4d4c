#include "tools/tables/table_source.h"

#include <algorithm>

#include "library/types/text.h"

namespace pack {

namespace {

using Texts = std::vector<std::string>;

void ReadHeader(TableSource& table, const Texts& names, const Place& place) {
    table.header_line = place.line;
    for (std::string name : names) {
        if (name.ends_with(":en")) {
            if (table.columns.empty() || table.columns.back().name + ":en" != name || table.columns.back().translated) {
                throw SourceError(place, name + " must follow its Japanese column");
            }
            table.columns.back().translated = true;
            continue;
        }
        const bool conditions = name.ends_with('?');
        if (conditions) name.pop_back();
        table.columns.push_back({name, conditions});
    }
}

void ReadRow(TableSource& table, const Texts& texts, const Place& place) {
    TableSource::Row& row = table.rows.emplace_back(TableSource::Row{place.line, {}});
    std::size_t read = 0;
    const auto next = [&] { return read < texts.size() ? texts[read++] : std::string(); };
    for (const TableSource::Column& column : table.columns) {
        TableSource::Cell& cell = row.cells.emplace_back();
        cell.text = next();
        if (column.translated) cell.english = next();
        if (!cell.text.empty()) cell.lines.push_back(place.line);
    }
    if (read < texts.size()) throw SourceError(place, "the row has more cells than there are columns");
}

void ReadFurtherLine(TableSource& table, const Texts& texts, const Place& place) {
    if (table.rows.empty()) throw SourceError(place, "there is no row above this line");
    if (texts.size() != 3) throw SourceError(place, "after the tab come a column's name, a tab and one line");
    const auto column = std::ranges::find(table.columns, texts[1], &TableSource::Column::name);
    if (column == table.columns.end()) throw SourceError(place, "there is no column " + texts[1]);
    TableSource::Cell& cell = table.rows.back().cells[static_cast<std::size_t>(column - table.columns.begin())];
    cell.text += (cell.lines.empty() ? "" : "\n") + texts[2];
    cell.lines.push_back(place.line);
}

}  // namespace

TableSource TableSource::Parse(const std::string& file, std::string_view text) {
    TableSource table;
    table.file = file;
    Place place{file};
    for (const std::string& line : library::SplitAll(library::ReplaceAll(text, "\r", ""), "\n")) {
        ++place.line;
        if (library::Trim(line).empty() || line.starts_with('#')) continue;
        const Texts texts = library::SplitAll(line, "\t");
        if (table.columns.empty()) ReadHeader(table, texts, place);
        else if (line.starts_with('\t')) ReadFurtherLine(table, texts, place);
        else ReadRow(table, texts, place);
    }
    return table;
}

}  // namespace pack
