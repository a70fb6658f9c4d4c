/*
 * Turns the text of one table into columns and rows with the shorthands already resolved. Parse
 * gives the text to a SourceReader made for that one table, which goes through it once from top to
 * bottom. The first line that counts sets up the columns. Later shorthand lines change the
 * reader's state, and a row is built from that state as it stands, so a name, default or choice of
 * columns has no effect on the rows above it. A last look over all rows finds columns and flags
 * without use.
 */
#include "tools/tables/table_source.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <map>
#include <set>
#include <span>

#include "library/types/text.h"

namespace pack {

namespace {

using Words = std::span<const std::string>;

bool IsNameLetter(char c) {
    return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_';
}

class SourceReader {
public:
    explicit SourceReader(const std::string& file) : place_{file} { table_.file = file; }

    TableSource Read(std::string_view text) {
        for (const std::string& line : library::SplitAll(library::ReplaceAll(text, "\r", ""), "\n")) {
            // Counted before blank lines and remarks are skipped, so that errors and rows carry
            // the line number of the source.
            ++place_.line;
            if (!library::Trim(line).empty() && !line.starts_with('#')) ReadLine(library::SplitAll(line, "\t"));
        }
        CheckUse();
        return std::move(table_);
    }

private:
    using Cell = TableSource::Cell;
    // These columns are known by position, not by name. Tables with fewer than four columns get
    // neither summed flags nor a filled-in sort.
    static constexpr std::size_t ID = 0, SORT = 1, NAME = 2, FLAG = 3;

    void ReadLine(Words words) {
        const std::string& first = words.front();
        if (table_.columns.empty()) ReadHeader(words);
        else if (first.empty()) ReadFurtherLine(words.subspan(1));
        else if (first == "@columns") ChooseColumns(words.subspan(1));
        else if (first == "@default") SetDefault(words.subspan(1));
        else if (first == "@bits") NameBits(words.subspan(1));
        else if (first == "@define") Define(words.subspan(1));
        else if (first == "@unused") unused_.insert(words.begin() + 1, words.end());
        else ReadRow(words);
    }

    void ReadHeader(Words names) {
        table_.header_line = place_.line;
        std::vector<TableSource::Column>& columns = table_.columns;
        for (std::string name : names) {
            if (name.ends_with(":en")) {
                // A second English column for the same name is refused too, since TakeCell takes
                // just one English cell after the Japanese one.
                if (columns.empty() || columns.back().name + ":en" != name || columns.back().translated) {
                    throw SourceError(place_, name + " must follow its Japanese column");
                }
                columns.back().translated = true;
                continue;
            }
            const bool conditions = name.ends_with('?');
            if (conditions) name.pop_back();
            given_.push_back(columns.size());
            columns.push_back({name, conditions});
        }
        defaults_.resize(columns.size());
    }

    // --- Shorthands ---------------------------------------------------------------------------------------------

    void ChooseColumns(Words names) {
        // Columns left out here keep their defaults in the rows below. With the columns @id,
        // @sort, @name, @flag and price, choosing @id, @name, @name:en and price makes this 0, 2,
        // 4.
        given_.clear();
        for (std::size_t i = 0; i < names.size(); ++i) {
            const std::string& name = names[i];
            given_.push_back(FindColumn(name));
            if (!table_.columns[given_.back()].translated) continue;
            if (++i == names.size() || names[i] != name + ":en") throw SourceError(place_, name + ":en is missing");
        }
    }

    void SetDefault(Words words) {
        if (words.empty()) throw SourceError(place_, "@default needs a column");
        const std::size_t column = FindColumn(words[0]);
        Words rest = words.subspan(1);
        // TakeCell moves `rest` past what it takes, two cells for a translated column. Names are
        // replaced now, so they must be defined above this line.
        defaults_[column] = TakeCell(column, rest);
        if (!rest.empty()) throw SourceError(place_, "@default takes a column and one cell");
    }

    void NameBits(Words names) {
        flags_.assign(names.begin(), names.end());
        // Names become decimal numbers: after "HOT GREEN", HOT is "1" and GREEN is "2".
        for (std::size_t bit = 0; bit < names.size(); ++bit)
            names_[names[bit]] = std::to_string(uint64_t{1} << bit % 64);
    }

    void Define(Words words) {
        if (words.size() != 2) throw SourceError(place_, "@define takes a name and what it stands for");
        // Replaced at once, so a definition can build on earlier ones: with CHEAP as 80,
        // "CHEAP,CHEAP" is kept as "80,80".
        names_[words[0]] = ReplaceNames(words[1]);
    }

    std::string ReplaceNames(std::string_view text) const {
        std::string result;
        while (!text.empty()) {
            // Takes the longest run of name letters, so CHEAP is not found within CHEAPER. Any
            // other character gives a length of 0, which is raised to 1 below so that the loop
            // moves on; bytes of Japanese text pass through this way.
            const auto letters = static_cast<std::size_t>(std::ranges::find_if_not(text, IsNameLetter) - text.begin());
            const std::string word(text.substr(0, std::max<std::size_t>(letters, 1)));
            const auto name = names_.find(word);
            result += name != names_.end() ? name->second : word;
            text.remove_prefix(word.size());
        }
        return result;
    }

    std::string SumFlags(std::string_view flags) const {
        uint64_t sum = 0;
        for (const std::string& flag : library::SplitAll(flags, " ")) {
            if (flag.empty()) continue;
            uint64_t bits = 0;
            const char* const end = flag.data() + flag.size();
            // Known names are numbers by now, so a word that is not a number all through is an
            // unknown flag.
            if (std::from_chars(flag.data(), end, bits).ptr != end)
                throw SourceError(place_, "there is no flag " + flag);
            // Joined by bits rather than added, so a flag that both the row and the default give
            // counts once.
            sum |= bits;
        }
        return std::to_string(sum);
    }

    // --- What no row asks for -----------------------------------------------------------------------------------

    // What the game can do and the table switches off was mostly forgotten.
    void CheckUse() {
        uint64_t used = 0;
        for (const TableSource::Row& row : table_.rows) {
            if (row.cells.size() > FLAG) used |= std::stoull(row.cells[FLAG].text);
        }
        for (std::size_t bit = 0; bit < flags_.size(); ++bit) CheckUseOf(flags_[bit], (used >> bit % 64 & 1) != 0);
        // The first four columns are exempt, and a single row has nothing to differ from.
        for (std::size_t i = FLAG + 1; i < table_.columns.size() && table_.rows.size() > 1; ++i) {
            const std::string& first = table_.rows.front().cells[i].text;
            const auto differs = [&](const TableSource::Row& row) { return row.cells[i].text != first; };
            CheckUseOf(table_.columns[i].name, std::ranges::any_of(table_.rows, differs));
        }
        // CheckUseOf has taken out each name it was asked about, so this must come after both
        // loops.
        if (!unused_.empty()) throw SourceError({place_.file}, "there is no " + *unused_.begin() + " to be unused");
    }

    void CheckUseOf(const std::string& name, bool is_used) {
        const bool is_unused = unused_.erase(name) > 0;
        if (is_used && is_unused) throw SourceError({place_.file}, name + " is used after all");
        if (!is_used && !is_unused)
            throw SourceError({place_.file}, "no row uses " + name + ": do so, or say @unused and why");
    }

    // --- Rows ---------------------------------------------------------------------------------------------------

    void ReadRow(Words words) {
        std::vector<Cell> cells = defaults_;
        for (const std::size_t column : given_) {
            Cell cell = TakeCell(column, words);
            // Flags add to the default where other cells replace it: GREEN with the default HOT
            // gives "2 1", summed to 3 below.
            if (column == FLAG) cell.text += " " + defaults_[FLAG].text;
            if (!cell.text.empty() || !cell.english.empty()) cells[column] = std::move(cell);
        }
        if (!words.empty()) throw SourceError(place_, "the row has more cells than there are columns");
        if (cells.size() > FLAG) {
            // Done after the loop, so that a row whose line has no flag column still gets its
            // default flags as a number.
            cells[FLAG].text = SumFlags(cells[FLAG].text);
            if (cells[SORT].text.empty()) cells[SORT] = cells[ID];
        }
        table_.rows.push_back({place_.line, std::move(cells)});
    }

    void ReadFurtherLine(Words words) {
        if (table_.rows.empty()) throw SourceError(place_, "there is no row above this line");
        const std::size_t column = FindColumn(words[0]);
        words = words.subspan(1);
        Cell line = TakeCell(column, words);
        if (line.text.empty() || !words.empty()) {
            throw SourceError(place_, "after the tab come a column's name, a tab and one line");
        }
        TableSource::Row& row = table_.rows.back();
        Cell& cell = row.cells[column];
        // A default carries the line of its @default, which is above the row. The first further
        // line replaces it, while a cell written in the row itself has the row's own line and is
        // continued.
        const bool is_default = cell.lines.empty() || cell.lines.front() < row.line;
        if (is_default) {
            cell = std::move(line);
            cell.below = true;
            return;
        }
        // Text, English and line numbers grow together, so the same index finds a line in each.
        cell.text += "\n" + line.text;
        cell.english += "\n" + line.english;
        cell.lines.push_back(place_.line);
    }

    // From the start of `words`, which may be too few.
    Cell TakeCell(std::size_t column, Words& words) const {
        const auto take = [&words] {
            if (words.empty()) return std::string();
            std::string word = words.front();
            words = words.subspan(1);
            return word;
        };
        Cell cell;
        cell.text = take();
        // Translated cells and names are texts for the player, where a word that happens to be a
        // defined name must stay.
        if (table_.columns[column].translated) cell.english = take();
        else if (column != NAME) cell.text = ReplaceNames(cell.text);
        if (!cell.text.empty()) cell.lines.push_back(place_.line);
        return cell;
    }

    std::size_t FindColumn(const std::string& name) const { return table_.FindColumn(name, place_.line); }

    TableSource table_;
    Place place_;
    std::vector<std::size_t> given_;  // the columns that a row's line has
    std::vector<Cell> defaults_;      // for each column
    // Shared by @bits and @define; a later entry replaces an earlier one of the same name.
    std::map<std::string, std::string> names_;
    std::vector<std::string> flags_;  // of @bits
    std::set<std::string> unused_;
};

}  // namespace

TableSource TableSource::Parse(const std::string& file, std::string_view text) { return SourceReader(file).Read(text); }

std::size_t TableSource::FindColumn(std::string_view name, int line) const {
    const auto column = std::ranges::find(columns, name, &Column::name);
    if (column == columns.end()) throw SourceError({file, line}, "there is no column " + std::string(name));
    return static_cast<std::size_t>(column - columns.begin());
}

}  // namespace pack
