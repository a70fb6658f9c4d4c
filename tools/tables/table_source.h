// A data table as its author writes it: cells between tabs, the names of the columns in the first line.
//
//     @id  @sort  @name  @name:en   @flag  price  termsScript?  useScript
//     # Teas. Lines like this one and empty lines count for nothing.
//     0    0      煎茶   Green tea  0      120    [お金]100
//          useScript  IF お金>=200
//          useScript    [会話]1
//          useScript  END IF
//
// "NAME:en" is the English of the column before it. A "?" marks a script of conditions. Empty cells at a row's end may
// be left out. A line that begins with a tab and the name of a column gives that cell of the row above, with its English
// if it has any; several such lines are the lines of a script, or the entries of a list of texts, commas and all.
//
// Wide tables stay readable with these lines, each of which holds from where it stands:
//
//     @columns  @id  @name  @name:en  price    the rows below give only these cells
//     @default  price  100                     for an empty cell. Without one, @sort is the id
//     @bits     HOT  GREEN                     names for the bits of @flag, from the lowest up. A row's flags stand
//                                              between blanks, and are added to the default ones
//     @define   CHEAP  80                      a name in capitals, for cells other than names and translated texts
//     @unused   price  HOT                     columns that are the same in all rows, and flags that none has. Any other
//                                              such is refused, since it was probably forgotten
//
// In a list of tables (entries between @), "3|5&1,2" is short for the two entries "3&1,2@5&1,2". A model's rotation is
// its four frames and its first side, "-1,9,0,-1,2".
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/packer/source_error.h"

namespace pack {

struct TableSource {
    struct Column {
        std::string name;
        bool conditions = false, translated = false;
    };
    struct Cell {
        std::string text, english;
        std::vector<int> lines;  // of the source, for each line of `text`
        bool below = false;      // it stands in lines of its own, below its row
    };
    struct Row {
        int line = 0;
        std::vector<Cell> cells;  // one for each column
    };

    std::string file;
    int header_line = 0;
    std::vector<Column> columns;
    std::vector<Row> rows;

    static TableSource Parse(const std::string& file, std::string_view text);
    std::size_t FindColumn(std::string_view name, int line = 0) const;  // `line`: where an unknown name is reported
};

}  // namespace pack
