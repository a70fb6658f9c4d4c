// What the parts of the map compiler share.
#pragma once

#include <map>
#include <span>
#include <string>
#include <vector>

#include "framework/map/map_setting.h"
#include "library/io/streams/stream.h"
#include "library/media/seb.h"
#include "library/types/bytes.h"
#include "library/types/grid.h"
#include "tools/maps/map_compiler.h"
#include "tools/maps/map_source.h"

namespace pack {

constexpr int32_t MIRRORED = library::Seb::MIRRORED;
constexpr Range PLAIN_FRAMES{0, MIRRORED - 1}, ALL_FRAMES{0, 2 * MIRRORED - 1};

struct Model {
    int32_t id = 0;
    std::string name;
    library::Size size{1, 1};
    int32_t capacity = -1;
    const ModelRow* row = nullptr;  // null: the table is not known

    bool IsBuilding() const { return size != library::Size(1, 1) || (row && row->building); }
    bool IsTurned(int32_t frame) const;                      // its width and height change places
    int32_t GetTurnedFrame(int32_t frame) const;             // its other rotation, or else the mirror image
    void CheckFrame(const Line& line, int32_t frame) const;  // it is one of its sprite set's
};

struct MapFolder {
    framework::MapSetting setting;
    std::map<std::string, Model, std::less<>> models;

    const Model& GetModel(const Line& line, std::string_view name) const;
};

void WriteInts(library::OutputStream& stream, std::initializer_list<int32_t> numbers);

// Each writes the record of one block, whose head has lost its name.
void WriteStructure(library::OutputStream& stream, Block& block, const Model& model, const MapFolder& folder);
void WriteMap(library::OutputStream& stream, Block& block, std::span<const Line> legends, const MapFolder& folder);

// `ids` has the topmost model of each cell of the block's grid, a large one in all its cells.
void CheckLand(const library::Grid<int32_t>& ids, const Block& block);

}  // namespace pack
