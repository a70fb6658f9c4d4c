// People as the game gets them: sheets of layers, and a table that tells how to put them together.
//
// A sheet has cells of one size; the foot point (for tools: the grip) lies at the same place in each.
//   head     plain face | open mouth | open eyes | smiling eyes | closed eyes | hair behind the body
//   clothes  one column for every moment of moments(); rows: as a man, a woman and a child wear them
//   tools    upright | swung ahead | swung ahead, seen from behind
//   others   one column
// Every row comes twice: seen from the front and seen from behind. A second sheet, "turned", shows
// the same for the other two directions with the light put right.
#pragma once
#include <span>
#include <string>

#include "tools/art/people/figure.h"

namespace art {

struct CellSize {
    int w, h;
    Point foot;
};
CellSize CellOf(Layer);  // face overlays and hair behind the body are cells of the head

std::span<const Moment> Moments();  // all a body does, without directions

// The sheet of one layer of this look.
Picture LayerSheet(const Look&, Layer, bool turned);

struct TableRow {
    Layer layer;
    Point at;
    int column;
};
std::vector<TableRow> TableOf(const Moment&, Build);  // in the order of drawing

// What the game does: puts a figure together from the sheets and the table alone.
Picture Assembled(const Look&, Moment);

// Writes sheets of all heads, clothes, hats, tools, loads and mounts, with three tables: assembly.csv
// puts them together, cells.csv has the sizes and foot points, mounts.csv the seats.
void ExportPeople(const std::string& folder);

}  // namespace art
