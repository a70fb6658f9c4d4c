/*
 * Holds the texts of the sources and finds in them a table, a cell or a package's list of
 * pictures. GetTable parses a table when it is first asked for and keeps the result, so later
 * calls share it. Find goes through GetTable and turns an id and a column into a place that an
 * error can name. Paths are matched by their ends.
 */
#include <algorithm>

#include "tools/tables/game/table_checks.h"

namespace pack {

GameSources::GameSources(std::map<std::string, std::string> texts) : texts_(std::move(texts)) {}

std::map<std::string, std::string> GameSources::ToCompile() const {
    std::map<std::string, std::string> sources = texts_;
    std::erase_if(sources, [](const auto& source) {
        return source.first.ends_with(".h") || source.first.ends_with("/list.txt");
    });
    return sources;
}

const TableSource& GameSources::GetTable(const std::string& file) const {
    if (const auto table = tables_.find(file); table != tables_.end()) return table->second;
    for (const auto& [path, text] : texts_) {
        if (path.ends_with("tables/" + file)) return tables_[file] = TableSource::Parse(path, text);
    }
    throw SourceError({file}, "this table has no source");
}

Place GameSources::Find(const std::string& file, int id, std::string_view column, std::size_t line) const {
    const TableSource& table = GetTable(file);
    // Ids are compared as text: row 7 is found by "7", not by "07".
    const auto row = std::ranges::find(table.rows, std::to_string(id), [](const auto& r) { return r.cells[0].text; });
    if (row == table.rows.end()) return {table.file};
    const std::vector<int>& lines = row->cells[table.FindColumn(column)].lines;
    return {table.file, line < lines.size() ? lines[line] : row->line};
}

const std::string& GameSources::GetPictureList(std::string_view package) const {
    const std::string end = "pictures/" + std::string(package) + "/list.txt";
    for (const auto& [path, text] : texts_) {
        if (path.ends_with(end)) return text;
    }
    throw SourceError({end}, "it is not among the sources");
}

}  // namespace pack
