// pack_maps FOLDER TABLE SOURCE...    compiles the sources into a map folder, with what the chips' pictures know
//
// TABLE gets a line for each model, for programs that lack the game's tables: id, sprite set, width, height, whether it
// is a building, whether a space, and its rotation's four frames and priority.
#include <algorithm>
#include <sstream>

#include "library/media/seb.h"
#include "tools/art/town/chips/models.h"
#include "tools/art/town/chips/terrain.h"
#include "tools/maps/map_compiler.h"

namespace {

using art::Plot;
using art::chip::Entry;
using framework::ChipRotation;
using pack::ModelRow;
using std::to_string;

constexpr int32_t MIRRORED = library::Seb::MIRRORED;

ModelRow Land(int32_t id, std::vector<std::vector<int32_t>> random = {}) { return {.id = id, .random = random}; }
ModelRow Space(int32_t id, std::optional<ChipRotation> rotation = {}) {
    return {.id = id, .building = true, .spaces = {-1}, .rotation = rotation};
}
ModelRow Large(int32_t id, std::optional<ChipRotation> rotation = {}) {
    return {.id = id, .width = 2, .height = 2, .building = true, .rotation = rotation};
}

// The models that are no plots, and the road god, who stands on whatever is there.
std::vector<ModelRow> OtherRows() {
    const std::vector<std::vector<int32_t>> grass = {{0, 3}, {1, 3}, {2, 3}, {3, 1}, {4, 1}, {5, 1}, {6, 1}, {7, 1}};
    const ChipRotation mirrored{{-1, MIRRORED, 0, -1}, 2};
    return {Land(1),
            Land(2),
            Land(3, grass),
            Land(4, grass),
            Land(9),
            Land(19, {{0, 4}, {1, 4}, {2, 4}, {3, 4}, {4, 4}, {5, 4}, {6, 1}}),
            Land(29),
            Land(93),
            Land(96, {{0, 1}, {1, 1}, {2, 1}, {3, 1}}),
            Large(7),
            Large(26),
            Large(89, mirrored),
            Space(24),
            Space(33),
            Space(49, mirrored),
            Space(50),
            Space(51),
            Space(52),
            Space(53),
            Space(95, ChipRotation{{-1, 0, MIRRORED, -1}, 1})};
}

std::string ObjectLine(const Plot::Object& object) {
    const art::Manner& manner = object.manner;
    std::string line = "object frame " + to_string(object.first + manner.rest);
    if (object.set >= 0) line += " set " + to_string(object.set);
    if (manner.loop)
        line += " play to " + to_string(object.first + manner.loop - 1) + " wait " + to_string(manner.wait);
    return manner.shown ? line : line + " hidden";
}

std::string SeatLine(const Plot& plot, const Plot::Place& place) {
    constexpr std::array SIDES = {"right", "left", "down", "up"};  // by art::Facing
    const art::Point at = plot.InChip(place.at);
    return "seat " + to_string(at.x) + "," + to_string(at.y) + " " + SIDES.at(static_cast<std::size_t>(place.facing)) +
           " group " + to_string(place.group);
}

ModelRow MakeRow(const Entry& entry) {
    static const std::vector<ModelRow> others = OtherRows();
    const auto other = std::ranges::find(others, entry.model, &ModelRow::id);
    if (other != others.end()) return *other;

    const Plot plot = entry.PlotIn(art::Season::Summer).value();
    ModelRow row{.id = entry.model, .width = plot.wide, .height = plot.deep, .building = true};
    if (plot.turns) row.rotation = ChipRotation{{-1, plot.TurnedFrame(), 0, -1}, 2};
    else if (plot.walked_over) row.spaces = {-1};  // a plant
    for (const Plot::Object& object : plot.objects) row.lines.push_back(ObjectLine(object));
    if (entry.WearsRoofSnow()) {
        row.lines.push_back("object frame " + to_string(entry.number) + " set " + to_string(art::chip::ROOF_SNOW));
    }
    for (const Plot::Place& place : plot.places) row.lines.push_back(SeatLine(plot, place));
    return row;
}

std::string TableLine(const Entry& entry, const ModelRow& row) {
    std::ostringstream line;
    line << row.id << ' ' << entry.number << ' ' << row.width << ' ' << row.height << ' ' << row.building << ' '
         << !row.spaces.empty();
    const ChipRotation rotation = row.rotation.value_or(ChipRotation{});
    for (const int32_t frame : rotation.Frames) line << ' ' << frame;
    line << ' ' << rotation.Priority << '\n';
    return line.str();
}

std::string WithMergeKeys(std::string text) {
    constexpr std::string_view WORD = "MERGE_KEYS";
    std::string keys;
    for (const int key : art::chip::MergeKeys()) keys += to_string(key) + " ";
    for (std::size_t at; (at = text.find(WORD)) != text.npos;) text.replace(at, WORD.size(), keys);
    return text;
}

}  // namespace

int main(int count, char** arguments) {
    return pack::RunProgram(count, arguments, [](std::span<const std::string> words) {
        if (words.size() < 3) throw std::runtime_error("pack_maps FOLDER TABLE SOURCE...");
        std::vector<ModelRow> rows;
        std::string table;
        for (const Entry& entry : art::chip::Entries()) {
            if (entry.model < 0) continue;
            ModelRow& row = rows.emplace_back(MakeRow(entry));
            row.place = {"tools/art/town/chips/models.cpp"};
            table += TableLine(entry, row);
        }
        std::map<std::string, std::string> sources;
        for (const std::string& path : words.subspan(2)) sources[path] = WithMergeKeys(pack::ReadText(path));
        pack::WriteFiles(words[0], pack::CompileMaps(sources, rows));
        pack::WriteFiles("", {{words[1], {table.begin(), table.end()}}});
    });
}
