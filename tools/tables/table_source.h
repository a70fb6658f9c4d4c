// A data table as its author writes it: cells between tabs, the names of the columns in the first line.
//
//     @id  @sort  @name  @name:en   @flag  price  termsScript?  useScript
//     # Teas. Lines like this one and empty lines count for nothing.
//     0    0      煎茶   Green tea  0      120    [お金]100
//          useScript  IF お金>=200
//          useScript    [会話]1
//          useScript  END IF
//
// "NAME:en" is the English of the column before it. A "?" marks a script of conditions. A line that begins with a
// tab and the name of a column adds a line to that cell of the row above. Empty cells at a row's end may be left out.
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
};

}  // namespace pack
