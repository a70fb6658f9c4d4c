// Maps out of grids of letters.
#include <algorithm>
#include <random>

#include "library/io/streams/stream_util.h"
#include "library/types/grid.h"
#include "library/types/text.h"
#include "tools/maps/map_folder.h"

namespace pack {

using library::Size;
using library::StreamUtil;
using std::to_string;

namespace {

// The number of layers goes out as a single byte, and 127 is the most that a signed byte holds.
constexpr std::size_t MAX_SIDE = 4096, MAX_LAYERS = 127;

// One layer of a cell. The model is owned by the MapFolder, which must outlive the layer.
// turned_frame is for a block that lies the other way, and is_random leaves the choice of the
// frame to Write.
struct CellLayer {
    const Model* model;
    int32_t frame;
    int32_t turned_frame;
    bool is_random;
};
using Layers = std::vector<CellLayer>;  // the top one first
using Legend = std::map<char32_t, Layers>;

std::string QuotedLetter(char32_t letter) { return Quoted(library::ToUtf8(std::u32string(1, letter))); }

CellLayer ReadLayer(Line& line, const MapFolder& folder) {
    const std::vector<std::string> parts = library::SplitAll(line.Next("a model"), ":");
    if (parts.size() > 3) line.Fail("a layer is NAME, NAME:FRAME or NAME:FRAME:TURNED");
    const Model& model = folder.GetModel(line, parts[0]);
    // Without a table, or with a negative frame in the row, a layer without a frame means frame 0.
    const int32_t usual = model.row ? std::max(model.row->frame, 0) : 0;
    const int32_t frame = parts.size() > 1 ? line.ToNumber(parts[1], "a frame", ALL_FRAMES) : usual;
    const int32_t turned =
        parts.size() > 2 ? line.ToNumber(parts[2], "a frame", ALL_FRAMES) : model.GetTurnedFrame(frame);
    model.CheckFrame(line, frame);
    model.CheckFrame(line, turned);
    // Two frames that lie the same way would leave the other direction of the block without a
    // picture of its shape.
    if (parts.size() > 2 && model.IsTurned(frame) == model.IsTurned(turned) && model.row) {
        line.Fail("the frames " + parts[1] + " and " + parts[2] + " of " + model.name + " lie the same way");
    }
    // Only a 1x1 model that is named without a frame may vary. A frame that is written out stays,
    // even if it is the row's own.
    return {&model, frame, turned, parts.size() == 1 && model.row && model.size == Size(1, 1)};
}

// A map that is being loaded draws no random frames itself.
int32_t PickFrame(const CellLayer& layer, std::mt19937& chance) {
    // Leaving before `chance` is asked keeps fixed layers from using up its numbers.
    if (!layer.is_random) return layer.frame;
    // Each pair is a frame and its weight. With the pairs {3, 2} and {4, 1} the sum is 3; if
    // `chance` gives 5, 2 is left, the first pair brings it to 0 and the second to -1, so frame 4
    // is taken.
    int64_t sum = 0;
    for (const std::vector<int32_t>& pair : layer.model->row->random) sum += pair[1];
    int64_t left = library::Mod(static_cast<int64_t>(chance()), sum);
    for (const std::vector<int32_t>& pair : layer.model->row->random) {
        if ((left -= pair[1]) < 0) return pair[0];
    }
    return layer.frame;
}

Legend ReadLegend(std::span<const Line> lines, const MapFolder& folder) {
    Legend legend;
    // A copy, since reading takes the words out of a line, and legends from the margin must stay
    // whole for the next map.
    for (Line line : lines) {
        const std::u32string letter = library::ToUtf32(line.Next("a letter"));
        if (letter.size() != 1) line.Fail("a legend is for one letter, and a blank follows that");
        if (legend.contains(letter[0])) line.Fail(QuotedLetter(letter[0]) + " has a legend already");
        Layers& layers = legend[letter[0]];
        // A legend without layers is allowed: its letter makes a cell with nothing in it.
        while (!line.IsEmpty()) {
            layers.push_back(ReadLayer(line, folder));
            const Model& model = *layers.back().model;
            // IsBuilding is true for every model larger than 1x1, so this keeps large models on
            // top, and GridReader has to look for blocks in the first layer only.
            if (model.IsBuilding() && layers.size() > 1) line.Fail(model.name + " is a building: it must come first");
            if (model.IsBuilding() && line.IsEmpty())
                line.Fail(model.name + " is a building: name the ground below it too");
        }
        if (layers.size() > MAX_LAYERS) line.Fail("a cell has 127 layers at most");
    }
    return legend;
}

// Finds the layers of each cell. The constructor fills every cell or throws, which is why Write
// may use the optionals unchecked. It needs at least one row and rows of one width, as WriteMap
// makes sure, and it refers to the rows and the legend instead of copying them.
class GridReader {
public:
    GridReader(const std::vector<Block::GridRow>& rows, const Legend& legend)
        : rows_(rows),
          legend_(legend),
          cells_(static_cast<int32_t>(rows.size()), static_cast<int32_t>(rows[0].letters.size())) {
        // Going row by row from the upper left, the first unset cell is taken as the upper left
        // corner of a block; the cells of a block that was found are set and passed over. So
        // "bbbb" in one row gives two models of 2x1.
        for (int32_t y = 0; y < cells_.Rows(); ++y) {
            for (int32_t x = 0; x < cells_.Columns(); ++x) {
                if (!cells_[y][x]) Read(x, y);
            }
        }
    }

    void Write(library::OutputStream& stream) const {
        WriteInts(stream, {cells_.Columns(), cells_.Rows()});
        StreamUtil::WriteByte(stream, 0);  // stages
        std::mt19937 chance;               // the same in every run
        for (const std::optional<Layers>& layers : cells_) {
            StreamUtil::WriteByte(stream, static_cast<int32_t>(layers->size()));
            for (const CellLayer& layer : *layers) {
                StreamUtil::WriteShort(stream, layer.model->id);
                StreamUtil::WriteShort(stream, PickFrame(layer, chance));
            }
        }
    }

    // Uses the letters, not cells_, because a large model is only in the last cell of its block
    // there. The lookup cannot miss, as the constructor has refused letters without a legend.
    // Cells without layers get -1.
    library::Grid<int32_t> TopModels() const {
        library::Grid<int32_t> ids(cells_.Rows(), cells_.Columns(), -1);
        for (int32_t y = 0; y < cells_.Rows(); ++y) {
            for (int32_t x = 0; x < cells_.Columns(); ++x) {
                if (const Layers& layers = legend_.at(Letter(x, y)); !layers.empty()) ids[y][x] = layers[0].model->id;
            }
        }
        return ids;
    }

private:
    char32_t Letter(int32_t x, int32_t y) const { return library::At(library::At(rows_, y).letters, x); }

    // The column counts from 1 in the row as it was kept, without the blanks before it.
    [[noreturn]] void Fail(int32_t x, int32_t y, const std::string& what) const {
        throw SourceError(library::At(rows_, y).place,
                          QuotedLetter(Letter(x, y)) + " in column " + to_string(x + 1) + what);
    }

    bool IsBlock(int32_t left, int32_t top, Size size) const {
        if (left + size.Width > cells_.Columns() || top + size.Height > cells_.Rows()) return false;
        for (int32_t y = top; y < top + size.Height; ++y) {
            for (int32_t x = left; x < left + size.Width; ++x) {
                // A cell that is set already belongs to an earlier block, even if its letter is
                // the same.
                if (cells_[y][x] || Letter(x, y) != Letter(left, top)) return false;
            }
        }
        return true;
    }

    // A large model goes to the last cell of its block; the others keep what is below it.
    void Read(int32_t left, int32_t top) {
        const auto entry = legend_.find(Letter(left, top));
        if (entry == legend_.end()) Fail(left, top, " has no legend");
        Layers layers = entry->second;
        if (layers.empty()) {
            cells_[top][left] = layers;
            return;
        }
        const Model& model = *layers[0].model;
        Size size = model.size;
        // A frame that is itself turned makes the turned shape the first one to try.
        if (model.IsTurned(layers[0].frame)) std::swap(size.Width, size.Height);
        // For a 2x1 model in a map 5 wide, two letters side by side fit at once. One in the last
        // column with another below it does not, as 4 + 2 is more than 5, so 1x2 is tried with the
        // turned frame.
        if (!IsBlock(left, top, size)) {
            std::swap(size.Width, size.Height);
            layers[0].frame = layers[0].turned_frame;
        }
        if (!IsBlock(left, top, size)) {
            Fail(left, top,
                 " begins " + model.name + ", which needs a block of " + to_string(model.size.Width) + "x" +
                     to_string(model.size.Height) + " of that letter");
        }
        for (int32_t y = top; y < top + size.Height; ++y) {
            for (int32_t x = left; x < left + size.Width; ++x) cells_[y][x] = Layers(layers.begin() + 1, layers.end());
        }
        // Must follow the loop, which has given this cell only the lower layers too. For a 1x1
        // model it is the sole cell.
        cells_[top + size.Height - 1][left + size.Width - 1] = layers;
    }

    const std::vector<Block::GridRow>& rows_;
    const Legend& legend_;
    library::Grid<std::optional<Layers>> cells_;
};

}  // namespace

void WriteMap(library::OutputStream& stream, Block& block, std::span<const Line> legends, const MapFolder& folder) {
    const bool is_land = block.head.Take("land");
    block.head.End();
    std::vector<Line> own;
    bool has_grid = false;
    for (const Line& line : block.lines) {
        if (line.Keyword() == "legend") own.push_back(line);
        else if (line.Keyword() != "grid")
            line.Fail("the lines of a map are legend and grid; an empty line ends the grid");
        else if (std::exchange(has_grid, true)) line.Fail("this map has a grid already");
        else line.End();
    }
    Legend legend = ReadLegend(own, folder);
    // merge leaves out letters that are there already, so the map's own must be read first.
    legend.merge(ReadLegend(legends, folder));  // its own letters stay

    // Must come before grid[0] is used: a "grid" line with an empty line right below it gives no
    // rows.
    if (block.grid.empty()) block.head.Fail("a map needs a line \"grid\" with rows of letters below it");
    const std::size_t width = block.grid[0].letters.size();
    if (width > MAX_SIDE || block.grid.size() > MAX_SIDE) block.head.Fail("a side of a map has 4096 cells at most");
    for (const Block::GridRow& row : block.grid) {
        if (row.letters.size() == width) continue;
        throw SourceError(row.place, "this row has " + to_string(row.letters.size()) + " letters, the first one " +
                                         to_string(width) + "; an empty line ends the grid");
    }
    // The grid is resolved and checked in full before Write, so a map with a mistake in its text
    // puts nothing into the stream.
    const GridReader grid(block.grid, legend);
    if (is_land) CheckLand(grid.TopModels(), block);
    grid.Write(stream);
}

}  // namespace pack
