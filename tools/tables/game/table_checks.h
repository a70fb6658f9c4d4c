// What only the game knows to be wrong with its tables. Each check needs the tables compiled and loaded, and throws
// with the file and line of what it finds.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "tools/tables/table_source.h"

namespace pack {

// The texts that go into the tables or that they must agree with, by their paths: the tables' own sources, the list.txt
// of each package of pictures, and the headers of the row classes.
class GameSources {
public:
    explicit GameSources(std::map<std::string, std::string> texts);

    const std::map<std::string, std::string>& Texts() const { return texts_; }
    std::map<std::string, std::string> ToCompile() const;  // without the lists and the headers

    const TableSource& GetTable(const std::string& file) const;                                        // "chips.txt"
    Place Find(const std::string& file, int id, std::string_view column, std::size_t line = 0) const;  // of a cell
    const std::string& GetPictureList(std::string_view package) const;

private:
    std::map<std::string, std::string> texts_;
    mutable std::map<std::string, TableSource> tables_;  // those that were asked for
};

void CheckRowsOfTheCode(const GameSources& sources);  // each constant ID_… of a row class has its row
void CheckReferences(const GameSources& sources);     // to rows, in cells and in scripts
void CheckPictures(const GameSources& sources);       // sprite sets, pictures and frames
void CheckTextsFit(const GameSources& sources);       // their boxes, in both languages; names all that do not

inline void CheckGameTables(const GameSources& sources) {
    CheckRowsOfTheCode(sources);
    CheckReferences(sources);
    CheckPictures(sources);
    CheckTextsFit(sources);
}

}  // namespace pack
