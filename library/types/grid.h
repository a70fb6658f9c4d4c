// A table of rows and columns in one block, read as grid[row][column]. An index outside it is a RangeError.
#pragma once

#include <cstdint>
#include <vector>

#include "library/types/errors.h"

namespace library {

// Cells lie row after row in one vector. Indexing yields a Row, which checks the column in turn. T
// cannot be bool there, as std::vector<bool> has no data().
template <class T>
class Grid {
public:
    // A view that owns nothing: it must not outlive the grid or an assignment to it.
    template <class Element>
    class Row {
    public:
        Row(Element* first, int32_t size) : first_(first), size_(size) {}
        Element& operator[](int32_t column) const {
            Check(column, size_);
            return first_[column];
        }

    private:
        Element* first_;
        int32_t size_;
    };

    Grid() = default;
    // Offset reads columns_, so that member has to stay declared before cells_.
    Grid(int32_t rows, int32_t columns, const T& value = {})
        : rows_(rows), columns_(columns), cells_(Offset(rows), value) {}

    int32_t Rows() const { return rows_; }
    int32_t Columns() const { return columns_; }
    // True as well for 3 rows of 0 columns, though Rows() is then 3.
    bool IsEmpty() const { return cells_.empty(); }

    Row<T> operator[](int32_t row) {
        Check(row, rows_);
        return {cells_.data() + Offset(row), columns_};
    }
    Row<const T> operator[](int32_t row) const {
        Check(row, rows_);
        return {cells_.data() + Offset(row), columns_};
    }

    // All entries, row by row.
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }

    // The shape counts too: 2 by 3 differs from 3 by 2 with equal cells.
    bool operator==(const Grid&) const = default;

private:
    static void Check(int32_t index, int32_t size) {
        if (index < 0 || index >= size) ThrowOutOfRange(index, static_cast<std::size_t>(size));
    }
    std::size_t Offset(int32_t row) const { return static_cast<std::size_t>(row) * static_cast<std::size_t>(columns_); }

    int32_t rows_ = 0, columns_ = 0;
    std::vector<T> cells_;
};

}  // namespace library
