// pack_maps FOLDER SUMMARY CHIPS SOURCE...    compiles the sources into a map folder, with what the table CHIPS says of
//                                             the models and what their pictures know
//
// SUMMARY gets a line for each model, for programs that lack the game's tables: id, sprite set, width, height, whether
// it is a building, whether a space, and its rotation's four frames and priority.
#include <algorithm>
#include <sstream>

#include "library/io/string_util.h"
#include "library/types/jnumbers.h"
#include "tools/art/town/chips/models.h"
#include "tools/art/town/chips/terrain.h"
#include "tools/maps/map_compiler.h"
#include "tools/tables/table_source.h"

namespace {

using art::Plot;
using art::chip::Entry;
using framework::ChipRotation;
using library::StringUtil;
using pack::ModelRow;
using pack::SourceError;
using pack::TableSource;
using std::to_string;

// --- What the table says ----------------------------------------------------------------------------------

class TableRow {
public:
    // Keeps references to the table and the row, so both must outlive this object; in main they
    // belong to `chips`, which lasts through the loop.
    TableRow(const TableSource& table, const TableSource::Row& row) : table_(table), row_(row) {}

    pack::Place Where() const { return {table_.file, row_.line}; }
    // Searches the columns by name on each call and takes the cell at the same index. An unknown
    // column throws a SourceError that names file and line.
    const std::string& Text(std::string_view column) const {
        const auto found = std::ranges::find(table_.columns, column, &TableSource::Column::name);
        if (found == table_.columns.end()) throw SourceError(Where(), "there is no column " + std::string(column));
        return row_.cells.at(static_cast<std::size_t>(found - table_.columns.begin())).text;
    }
    int32_t Number(std::string_view column) const { return ToNumber(Text(column)); }
    std::vector<int32_t> List(std::string_view column) const { return ToList(Text(column)); }
    // Two levels of list: "1,2&3" gives {1,2} and {3}.
    std::vector<std::vector<int32_t>> Lists(std::string_view column) const {
        std::vector<std::vector<int32_t>> lists;
        for (const std::string& list : StringUtil::Split(Text(column), "&", /*zeroSkip=*/true))
            lists.push_back(ToList(list));
        return lists;
    }

private:
    int32_t ToNumber(const std::string& text) const {
        const std::optional<int32_t> number = library::JInteger::TryParseInt(text);
        if (!number) throw SourceError(Where(), '"' + text + "\" is no number");
        return *number;
    }
    std::vector<int32_t> ToList(const std::string& text) const {
        std::vector<int32_t> list;
        for (const std::string& word : StringUtil::Split(text, ",", /*zeroSkip=*/true)) list.push_back(ToNumber(word));
        return list;
    }

    const TableSource& table_;
    const TableSource::Row& row_;
};

// Turns a row's text into a ModelRow; a cell read as a number that doesn't parse throws with the
// row's place. The lines stay empty here, since AddPlot fills them.
ModelRow ReadRow(const TableRow& source) {
    // Bit 7 is worth 128, so a flag of 130 marks a building and one of 127 does not.
    constexpr uint64_t FLAG_BUILDING = 1 << 7;
    ModelRow row{.place = source.Where(),
                 .id = source.Number("@id"),
                 .width = source.Number("sizeWidth"),
                 .height = source.Number("sizeHeight"),
                 .building = (std::stoull(source.Text("@flag")) & FLAG_BUILDING) != 0,
                 .frame = source.Number("frame"),
                 .spaces = source.List("spaces"),
                 .random = source.Lists("random"),
                 .cost_ok = source.Number("moveCostOK"),
                 .cost_ng = source.Number("moveCostNG")};
    // An empty list leaves the rotation unset, which is different from a wrong count: anything but
    // none or five numbers is refused.
    const std::vector<int32_t> turns = source.List("rotation");
    if (turns.size() == 5) row.rotation = ChipRotation{{turns[0], turns[1], turns[2], turns[3]}, turns[4]};
    else if (!turns.empty()) throw SourceError(row.place, "a rotation is four frames and a side");
    return row;
}

// --- What the pictures add --------------------------------------------------------------------------------

const Entry& FindPicture(const TableRow& source) {
    // Model and set must both match. A row whose id is known but whose set differs is refused too,
    // so table and pictures cannot drift apart unnoticed.
    const int32_t id = source.Number("@id"), set = source.Number("seb");
    for (const Entry& entry : art::chip::Entries()) {
        if (entry.model == id && entry.number == set) return entry;
    }
    throw SourceError(source.Where(), "the set " + to_string(set) + " is not the picture of model " + to_string(id));
}

// The manner counts frames from the object's first one. With first 10, rest 0 and loop 4 the line
// says "object frame 10 play to 13"; a loop of 0 adds no play part, and a negative set is not
// written.
std::string ObjectLine(const Plot::Object& object) {
    const art::Manner& manner = object.manner;
    std::string line = "object frame " + to_string(object.first + manner.rest);
    if (object.set >= 0) line += " set " + to_string(object.set);
    if (manner.loop)
        line += " play to " + to_string(object.first + manner.loop - 1) + " wait " + to_string(manner.wait);
    return manner.shown ? line : line + " hidden";
}

std::string SeatLine(const Plot& plot, const Plot::Place& place) {
    // The order must follow the values of art::Facing, because the facing is used as the index;
    // one beyond the four throws.
    constexpr std::array SIDES = {"right", "left", "down", "up"};  // by art::Facing
    const art::Point at = plot.InChip(place.at);
    return "seat " + to_string(at.x) + "," + to_string(at.y) + " " + SIDES.at(static_cast<std::size_t>(place.facing)) +
           " group " + to_string(place.group);
}

// Checks the table's size and rotation against the picture before it adds anything, so a row that
// is refused gets no lines. Then it appends the objects, the roof snow and the seats, in that
// order.
void AddPlot(ModelRow& row, const Entry& entry, const Plot& plot) {
    if (plot.wide != row.width || plot.deep != row.height) {
        throw SourceError(row.place, "its picture stands on " + to_string(plot.wide) + "x" + to_string(plot.deep));
    }
    const auto frames = row.rotation.value_or(ChipRotation{}).Frames;
    // Each frame of the rotation must be -1, the model's own frame or the picture's turned one.
    for (const int32_t frame : frames) {
        if (frame == -1 || frame == row.frame || frame == plot.TurnedFrame()) continue;
        throw SourceError(row.place, plot.turns ? "it is turned in frame " + to_string(plot.TurnedFrame()) +
                                                      ", not in " + to_string(frame)
                                                : "its picture cannot be turned");
    }
    // The reverse check: a picture that turns must have its turned frame in the rotation. For
    // frame 12 turned in 13 the message proposes -1,13,12,-1,2.
    if (plot.turns && std::ranges::count(frames, plot.TurnedFrame()) == 0) {
        throw SourceError(row.place, "its rotation needs the turned frame: -1," + to_string(plot.TurnedFrame()) + "," +
                                         to_string(row.frame) + ",-1,2");
    }
    for (const Plot::Object& object : plot.objects) row.lines.push_back(ObjectLine(object));
    if (entry.WearsRoofSnow()) {
        // The entry's set number serves as the frame within the ROOF_SNOW set, so that set has to
        // hold its frames under the numbers of the sets that wear it.
        row.lines.push_back("object frame " + to_string(entry.number) + " set " + to_string(art::chip::ROOF_SNOW));
    }
    for (const Plot::Place& place : plot.places) row.lines.push_back(SeatLine(plot, place));
}

std::string SummaryLine(const Entry& entry, const ModelRow& row) {
    std::ostringstream line;
    // The two yes-or-no fields come out as 1 or 0.
    line << row.id << ' ' << entry.number << ' ' << row.width << ' ' << row.height << ' ' << row.building << ' '
         << !row.spaces.empty();
    // A model without rotation writes the default values, so its line has as many fields as the
    // others.
    const ChipRotation rotation = row.rotation.value_or(ChipRotation{});
    for (const int32_t frame : rotation.Frames) line << ' ' << frame;
    line << ' ' << rotation.Priority << '\n';
    return line.str();
}

// Each key is followed by a space, the last one too: keys 3 and 7 give "3 7 ". The search starts
// over after each replacement and ends because digits and spaces never form the word again.
std::string WithMergeKeys(std::string text) {
    constexpr std::string_view WORD = "MERGE_KEYS";
    std::string keys;
    for (const int key : art::chip::MergeKeys()) keys += to_string(key) + " ";
    for (std::size_t at; (at = text.find(WORD)) != text.npos;) text.replace(at, WORD.size(), keys);
    return text;
}

}  // namespace

// Reads the table, pairs each row with its picture, checks the pairing both ways and compiles the
// sources. Files are written only after that, so an error in the table or the sources throws
// before the first WriteFiles.
int main(int count, char** arguments) {
    return pack::RunProgram(count, arguments, [](std::span<const std::string> words) {
        if (words.size() < 4) throw std::runtime_error("pack_maps FOLDER SUMMARY CHIPS SOURCE...");
        const TableSource chips = TableSource::Parse(words[2], pack::ReadText(words[2]));
        std::vector<ModelRow> rows;
        std::string summary;
        for (const TableSource::Row& cells : chips.rows) {
            const TableRow source(chips, cells);
            const Entry& picture = FindPicture(source);
            // This reference is good only until the next emplace_back, which may move the rows; it
            // is not used beyond this pass.
            ModelRow& row = rows.emplace_back(ReadRow(source));
            // A picture without a summer plot adds no lines and skips the checks of AddPlot, but
            // its model still gets a summary line.
            if (const std::optional<Plot> plot = picture.PlotIn(art::Season::Summer)) AddPlot(row, picture, *plot);
            summary += SummaryLine(picture, row);
        }
        // FindPicture made sure that each row has a picture; this makes sure that each picture
        // with a model has a row. Entries with a negative model need none.
        for (const Entry& entry : art::chip::Entries()) {
            if (entry.model < 0 || std::ranges::count(rows, entry.model, &ModelRow::id) > 0) continue;
            throw SourceError({words[2]},
                              "the picture \"" + std::string(entry.title) + "\" needs a row " + to_string(entry.model));
        }
        // Keyed by path, so a source named twice is compiled once, and the sources are ordered by
        // path, not as given.
        std::map<std::string, std::string> sources;
        for (const std::string& path : words.subspan(3)) sources[path] = WithMergeKeys(pack::ReadText(path));
        pack::WriteFiles(words[0], pack::CompileMaps(sources, rows));
        // Comes last, so an exception while the maps are compiled or written leaves the summary as
        // it was.
        pack::WriteFiles("", {{words[1], {summary.begin(), summary.end()}}});
    });
}
