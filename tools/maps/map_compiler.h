// Makes the files of a map folder out of short texts: "setting.sys", "chip.sys", "merge.sys" and the maps.
//
// A line that begins at the margin opens a block, and indented lines belong to it. Blocks may stand in any file and
// order. The words after a line's own arguments may come in any order. A word that begins with # begins a comment.
// Sides are up, right, down and left: up is the upper right on the screen, down the lower left. Cells count from the
// model's back corner, 0,0.
//
// THE SETTING, once:
//
//     setting 40x20 delux             # the chip's size; plain or delux depths. Also: top (not isometric), padding N,
//                                     # ignore N (the depth marker that marks nothing), queue N (distance of places)
// MODELS, one for each row of the table, with a name for the other blocks:
//
//     model 1 ROAD open
//     model 10 PINE
//     model 60 BUN_SHOP 2x1
//         door down 1
//         seat cell 1,0 up
//         seat 4,2 left group 1
//         object frame 1 hidden
//
//   The first line may have a size (1x1), `passing` (walkers may cross it where no door leads), `priority` (routes to
//   it keep inside), `capacity N` (seats used at once), and one of these kinds, which is also a line of its own:
//     closed                          who is inside gets out, nobody gets in; when nothing is said
//     open                            ground or a road: all ways are open, and it is `passing`
//     clear                           what lies below it decides; only for space frames
//     solid                           no way at all
//   door SIDE [N]                     the way in and out, along the whole side or at its Nth cell. With doors it is closed
//                                     elsewhere, and crossing it costs ten times as much unless it is open
//   route X,Y SIDE COST               one step out of a cell, which may be one of the ring around: stop, move, harf (ten
//                                     times the cost), weak (twenty times), none (what lies below decides)
//   height N [at X,Y]                 of the floor, in pixels
//   groups A,B [at X,Y]               the route groups that may enter
//   border SIDE [at X,Y]              a wall along that side, which shades lamps and hides who is behind it
//   obstacle x../.../..x              3 x 3 places for each cell, row by row; x is walked around
//   blind half | all | X,Y,W,H        where it hides people; in percent
//   seat [WHERE] [SIDE] [height N] [group N]     SIDE is where one looks, up if not said. WHERE is X,Y in pixels from the
//   place WHERE [SIDE] [height N] [group N]      upper left of the front cell's picture, or `cell X,Y`, the middle of a
//                                     cell, with fractions if needed; else the model's middle. Places are those of the
//                                     queue. Both are numbered as they come, in each group from 0
//   queue [group N] [outside | nodes] [meandering | straight | auto] [SIDE] [interval N]
//                                     how the queue goes on: from the last place if there are any, else from the door
//   object frame N [set N] [hidden] [back | front] [play [to N] [wait N]]     numbered as they come
//   frames 1,4-7                      what follows is for these frames. They are like all others but for the sorts of
//                                     lines that they have themselves; kinds, doors and routes are one sort
//
// MERGE SETS, of models that join each other:
//
//     merge ROAD BRIDGE
//         sides 0                     # 16 frames from 0 on: add 1 for up, 2 for right, 4 for down, 8 for left
//         patterns 0                  # or 49, in the order of MergeChipSet's patterns
//         keys 0 7399 2114 224        # or a frame for each of these keys, from 0 on
//         frame 16 up right up-right  # or one by one, with the neighbours that must join; the fullest that fits wins
//
// MAPS. A legend gives the layers of a letter, the top one first, as NAME or NAME:FRAME; without a frame it is the
// row's own, or one of its random ones. At the margin a legend is for all maps. A larger model is a block of its letter;
// where the block lies the other way it takes its other rotation, or the last frame of NAME:FRAME:TURNED. The grid ends
// at an empty line and has no comments. With `land` behind its name a map is held against what the game needs to found
// a capital on it: a closed wall on the grid of blocks, a hut, and a gate with its road.
//
//     legend . GROUND
//     map map00.mab
//         legend = ROAD
//         legend b BUN_SHOP GROUND
//         grid
//         .bb..
//         ====b
//         ....b
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "framework/map/chip_rotation.h"
#include "tools/packer/disk.h"
#include "tools/packer/source_error.h"

namespace pack {

// What the game's table says of a model.
struct ModelRow {
    Place place = {};
    int32_t id = 0;
    int32_t width = 1, height = 1;
    bool building = false;
    int32_t frames = 0;  // of its sprite set; 0: it has none
    int32_t frame = 0;   // with which it is built, and what a legend means without one
    std::vector<int32_t> spaces = {};
    std::vector<std::vector<int32_t>> random = {};
    std::optional<framework::ChipRotation> rotation = {};
    int32_t cost_ok = 0, cost_ng = 0;
    std::vector<std::string> lines = {};  // that go before those of its block: what its picture knows
};

// `sources` are texts by the names of their files. With `rows` these are checked too, and the sources against them.
// The first thing that is wrong is a SourceError.
Files CompileMaps(const std::map<std::string, std::string>& sources, std::span<const ModelRow> rows = {});

}  // namespace pack
