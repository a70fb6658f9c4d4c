/*
 * Walks one column from top to bottom and hands its numbers to a check, each with the first line
 * of its cell.
 */
#include "tools/tables/game/numbers.h"

#include "library/types/text.h"

namespace pack {

void ForEachNumber(const GameSources& sources, const std::string& file, std::string_view column, int position,
                   const std::function<void(int number, const Place& place)>& check) {
    const TableSource& table = sources.GetTable(file);
    const std::size_t index = table.FindColumn(column);
    for (const TableSource::Row& row : table.rows) {
        const TableSource::Cell& cell = row.cells[index];
        for (const std::string& list : library::SplitAll(cell.text, "&")) {
            int place = 0;
            for (const std::string& word : library::SplitAll(list, ",")) {
                // The count restarts after each "&": in "3,5&7" position 0 gives 3 and 7, position
                // 1 only 5. An empty word or -1 still takes up a place.
                const bool wanted = position == EVERY_NUMBER || position == place++;
                if (wanted && !word.empty() && word != "-1") check(std::stoi(word), {table.file, cell.lines.front()});
            }
        }
    }
}

}  // namespace pack
