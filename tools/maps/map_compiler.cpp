// The blocks of a folder, its setting, its merge sets, and what the table must be like.
#include "tools/maps/map_compiler.h"

#include <algorithm>

#include "framework/core/boot/tool_versions.h"
#include "framework/map/merge_chip_set.h"
#include "library/io/streams/stream_util.h"
#include "tools/maps/map_folder.h"

namespace pack {

using framework::MergeChipSet;
using library::OutputStream;
using library::StreamUtil;
using std::to_string;

namespace {

template <class Write>
library::Bytes MakeFile(Write write) {
    const auto stream = framework::ToolVersions::MapEditor.OpenWrite();
    write(*stream);
    return stream->ToByteArray();
}

void CheckNoLines(const Block& block) {
    if (!block.lines.empty()) block.lines[0].Fail("nothing is indented below " + block.head.Keyword());
}

void WriteSetting(OutputStream& stream, Block& block) {
    CheckNoLines(block);
    Line& line = block.head;
    const auto [width, height] = line.ToPair(line.Next("the size of a chip"), "x", "the size of a chip", {2, 1000});
    const bool top = line.Take("top");
    if (!top && (width % 4 != 0 || (height != width / 2 && height != width / 2 - 1))) {
        line.Fail("an isometric chip is a multiple of 4 wide and half as high, or one pixel less");
    }
    const int32_t depth_mode = line.TakeOneOf({"plain", "delux"}).value_or(0);
    const int32_t padding = line.TakeNumber("padding", 0, {0, 100});
    const int32_t ignore_depth = line.TakeNumber("ignore", 0, {-1000, 32767});
    const int32_t queue = line.TakeNumber("queue", 4, {1, 100});
    line.End();
    WriteInts(stream, {top ? 2 : 0, depth_mode, width, height, padding, ignore_depth, queue, queue});
}

// --- Models -----------------------------------------------------------------------------------------------

void CheckRow(const ModelRow& row) {
    const auto check = [&](bool holds, const std::string& what) {
        if (!holds) throw SourceError(row.place, "model " + to_string(row.id) + ": " + what);
    };
    const auto check_frame = [&](int32_t frame, const std::string& what) {
        check(row.frames == 0 || (frame >= 0 && frame < row.frames),
              what + " " + to_string(frame) + " is not among the " + to_string(row.frames) + " of its sprite set");
    };
    check(row.cost_ok >= 0 && row.cost_ok <= 32767 / 20, "the cost of a step must be from 0 to 1638");
    check(row.cost_ng >= 0 && row.cost_ng <= 32767, "the cost of a closed step must be from 0 to 32767");
    if (row.frame != -1) check_frame(row.frame % MIRRORED, "its frame");
    if (row.spaces != std::vector{-1}) {
        for (const int32_t frame : row.spaces) check_frame(frame, "the space frame");
    }
    for (const std::vector<int32_t>& pair : row.random) {
        check(pair.size() == 2 && pair[1] >= 0, "random frames are pairs of a frame and a weight from 0 on");
        check_frame(pair[0] % MIRRORED, "the random frame");
    }
    if (!row.rotation) return;
    for (const int32_t frame : row.rotation->Frames) {
        check(frame < 1000 || frame >= MIRRORED,
              "a mirrored rotation begins at 10000 and its frame, not at " + to_string(frame));
        if (frame != -1) check_frame(frame % MIRRORED, "the rotation's frame");
    }
    check(std::ranges::count(row.rotation->Frames, -1) >= 2,
          "it may have two rotations at most: seats and objects do not turn, they are only mirrored");
}

// Its first line names it and gives its size; what is left there belongs to its structure.
const Model& AddModel(MapFolder& folder, Line& line, std::span<const ModelRow> rows) {
    Model model;
    model.id = line.NextNumber("an id", {0, 32767});
    model.name = line.Next("a name");
    const std::optional<std::string> capacity = line.TakeAfter("capacity");
    if (const std::optional<std::string> size = line.TakeNumeric()) {
        const auto [width, height] = line.ToPair(*size, "x", "a size", {1, 64});
        model.size = {width, height};
    }
    if (capacity) model.capacity = line.ToNumber(*capacity, "capacity", {1, 999});
    for (const auto& [name, other] : folder.models) {
        if (other.id == model.id || name == model.name) {
            line.Fail("model " + to_string(other.id) + " " + name + " is there already");
        }
    }
    if (!rows.empty()) {
        const auto row = std::ranges::find(rows, model.id, &ModelRow::id);
        if (row == rows.end()) line.Fail("the table has no model " + to_string(model.id));
        if (library::Size(row->width, row->height) != model.size) {
            line.Fail(model.name + " is " + to_string(row->width) + "x" + to_string(row->height) + " in the table");
        }
        model.row = &*row;
    }
    return folder.models.emplace(model.name, model).first->second;
}

void WriteStructures(OutputStream& stream, std::vector<Block>& blocks, MapFolder& folder,
                     std::span<const ModelRow> rows) {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(blocks.size()));
    for (Block& block : blocks) {
        const Model& model = AddModel(folder, block.head, rows);
        if (model.row) {
            auto at = block.lines.begin();
            for (const std::string& text : model.row->lines) at = block.lines.emplace(at, block.head.Where(), text) + 1;
        }
        WriteStructure(stream, block, model, folder);
    }
    for (const ModelRow& row : rows) {
        if (std::ranges::any_of(folder.models, [&](const auto& entry) { return entry.second.row == &row; })) continue;
        throw SourceError(row.place, "model " + to_string(row.id) + " has no line \"model " + to_string(row.id) +
                                         " NAME\" in the sources of the maps; nobody could walk on it or leave it");
    }
}

// --- Merge sets -------------------------------------------------------------------------------------------

// The sides first, clockwise from up, with their bits in the key of a pattern.
constexpr std::array<std::pair<std::string_view, int32_t>, 8> NEIGHBOURS = {{
    {"up", 1 << 1},
    {"right", 1 << 7},
    {"down", 1 << 11},
    {"left", 1 << 5},
    {"up-left", 1 << 0},
    {"up-right", 1 << 2},
    {"down-left", 1 << 10},
    {"down-right", 1 << 12},
}};
constexpr int32_t ALONE = 1 << 6;

// Frames by key.
std::map<int32_t, int32_t> ReadMergeLine(Line& line) {
    const std::string& keyword = line.Keyword();
    if (keyword != "sides" && keyword != "patterns" && keyword != "keys" && keyword != "frame") {
        line.Fail("the lines of a merge set are sides, patterns, keys and frame");
    }
    const int32_t first = line.NextNumber("a frame", ALL_FRAMES);
    std::map<int32_t, int32_t> frames;
    if (keyword == "patterns") {
        for (int32_t id = 0; id < MergeChipSet::PATTERNS; ++id) frames[MergeChipSet::GetKey(id)] = first + id;
    } else if (keyword == "keys") {
        for (int32_t frame = first; !line.IsEmpty(); ++frame) {
            const int32_t key = line.NextNumber("a key", {ALONE, MergeChipSet::GetKey(MergeChipSet::PATTERNS - 1)});
            const int32_t id = MergeChipSet::GetIdFromKey(key);
            if (id == -1 || MergeChipSet::GetKey(id) != key) line.Fail("no pattern has the key " + to_string(key));
            frames[key] = frame;
        }
    } else if (keyword == "sides") {
        for (int32_t sides = 0; sides < 16; ++sides) {
            int32_t key = ALONE;
            for (int32_t side = 0; side < 4; ++side) key |= (sides >> side & 1) * library::At(NEIGHBOURS, side).second;
            frames[key] = first + sides;
        }
    } else {
        int32_t key = ALONE;
        for (const auto& [name, bit] : NEIGHBOURS) key |= line.Take(name) ? bit : 0;
        if (MergeChipSet::GetIdFromKey(key) == -1) {
            line.Fail("there is no such pattern: beside other neighbours, a corner needs its two sides");
        }
        frames[key] = first;
    }
    line.End();
    return frames;
}

void WriteMergeSet(OutputStream& stream, int32_t id, Block& block, const MapFolder& folder) {
    std::vector<const Model*> members;
    do {
        members.push_back(&folder.GetModel(block.head, block.head.Next("the names of its models")));
    } while (!block.head.IsEmpty());

    std::map<int32_t, int32_t> frames;
    for (Line& line : block.lines) {
        for (const auto& [key, frame] : ReadMergeLine(line)) {
            if (frame >= MIRRORED) line.Fail("a mirrored frame is never chosen for a pattern");
            members[0]->CheckFrame(line, frame);
            frames[key] = frame;
        }
    }
    if (!frames.contains(ALONE))
        block.head.Fail("without a frame for the lone cell, such as \"frame 0\", it never merges");

    StreamUtil::WriteInt(stream, id);
    StreamUtil::WriteString(stream, members[0]->name);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(members.size()));
    for (const Model* member : members) StreamUtil::WriteInt(stream, member->id);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(frames.size()));
    for (const auto& [key, frame] : frames) WriteInts(stream, {key, frame});
}

}  // namespace

bool Model::IsTurned(int32_t frame) const {
    return frame >= MIRRORED || (row && row->rotation && row->rotation->IsTurned(frame, row->frame));
}

int32_t Model::GetTurnedFrame(int32_t frame) const {
    if (row && row->rotation) {
        for (const int32_t first : row->rotation->Frames) {
            if (first != -1 && first < MIRRORED && IsTurned(first) != IsTurned(frame)) return first;
        }
    }
    return (frame + MIRRORED) % (2 * MIRRORED);
}

void Model::CheckFrame(const Line& line, int32_t frame) const {
    if (!row || row->frames == 0 || frame % MIRRORED < row->frames) return;
    line.Fail(name + " has no frame " + to_string(frame % MIRRORED) + ": its sprite set has " + to_string(row->frames));
}

const Model& MapFolder::GetModel(const Line& line, std::string_view name) const {
    const auto found = models.find(name);
    if (found == models.end()) line.Fail("there is no model " + Quoted(name));
    return found->second;
}

void WriteInts(OutputStream& stream, std::initializer_list<int32_t> numbers) {
    for (const int32_t number : numbers) StreamUtil::WriteInt(stream, number);
}

Files CompileMaps(const std::map<std::string, std::string>& sources, std::span<const ModelRow> rows) {
    std::map<std::string, std::vector<Block>> blocks = {
        {"setting", {}}, {"model", {}}, {"merge", {}}, {"legend", {}}, {"map", {}}};
    for (const auto& [file, text] : sources) {
        for (Block& block : ReadBlocks(file, text)) {
            const auto kind = blocks.find(block.head.Keyword());
            if (kind == blocks.end()) {
                block.head.Fail(
                    "a line at the margin begins with setting, model, merge, legend or map; all others are indented");
            }
            kind->second.push_back(std::move(block));
        }
    }
    std::ranges::for_each(rows, CheckRow);

    std::vector<Block>& settings = blocks["setting"];
    if (settings.empty()) {
        throw SourceError({sources.empty() ? "maps" : sources.begin()->first},
                          "a line like \"setting 40x20\" is missing");
    }
    if (settings.size() > 1) settings[1].head.Fail("there is a setting already, in " + settings[0].head.Where().file);
    Files files;
    MapFolder folder;
    files["setting.sys"] = MakeFile([&](OutputStream& stream) { WriteSetting(stream, settings[0]); });
    folder.setting.Load(*framework::ToolVersions::MapEditor.OpenRead(files["setting.sys"]));

    files["chip.sys"] = MakeFile([&](OutputStream& stream) { WriteStructures(stream, blocks["model"], folder, rows); });
    files["merge.sys"] = MakeFile([&](OutputStream& stream) {
        StreamUtil::WriteInt(stream, static_cast<int32_t>(blocks["merge"].size()));
        int32_t id = 0;
        for (Block& block : blocks["merge"]) WriteMergeSet(stream, id++, block, folder);
    });

    std::vector<Line> legends;
    for (const Block& block : blocks["legend"]) {
        CheckNoLines(block);
        legends.push_back(block.head);
    }
    for (Block& block : blocks["map"]) {
        const std::string name = block.head.Next("the name of its file");
        if (files.contains(name)) block.head.Fail("there is a file " + Quoted(name) + " already");
        files[name] = MakeFile([&](OutputStream& stream) { WriteMap(stream, block, legends, folder); });
    }
    return files;
}

}  // namespace pack
