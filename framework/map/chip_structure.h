// What a model is like to walk on and to visit: its ways, heights, seats, queues and moving parts, for each group of
// its frames. The structures of a folder are its file "chip.sys"; those of turned models are derived when asked for.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/map/chip_object.h"
#include "library/types/geometry/dir.h"
#include "library/types/geometry/size.h"
#include "library/types/grid.h"

namespace library {
class JarInflater;
}

namespace framework {

class MapSetting;
class ModelCore;

class ChipStructure {
public:
    enum class RouteType : int32_t {
        Custom,
        Move,  // open everywhere
        Stop,  // who is inside gets out, nobody gets in
        None,  // what lies below decides
    };
    enum class Cost : int32_t {
        Stop,
        Move,
        Harf,  // ten times the cost
        None,  // what lies below decides
        Weak,  // twenty times the cost
    };
    enum class QueuePoints : int32_t { Outside, Node };
    enum class QueueLogics : int32_t { Auto, Meandering, Straight };
    enum class NodeType : int32_t { Usage, Queue };
    enum class BlindStyles : int32_t { None, Half, All, Custom };

    static constexpr library::Dir::Table DIRECT = library::Dir::CELL_OFFSET;

    // A seat, or a place in a queue.
    struct ChipNode {
        NodeType Type = NodeType::Usage;
        int32_t Group = 0, Id = 0;
        library::Point Pos;  // pixels from the position of the anchor cell
        int32_t Dir = 0;
        int32_t Chara = 0;

        ChipNode Clone() const;  // without its character
        void Serialize(library::OutputStream& stream) const;
        void Deserialize(library::InputStream& stream);
    };

    // How the queue of a group of seats goes on behind its last node.
    struct QueueData {
        int32_t Group = 0;
        QueuePoints Point = QueuePoints::Outside;
        QueueLogics Logic = QueueLogics::Meandering;
        int32_t Interval = 6;  // below 1: as the map's setting says
        int32_t PriorityDir = -1;

        QueueData Clone() const { return *this; }
        void Serialize(library::OutputStream& stream) const;
        void Deserialize(library::InputStream& stream);
    };

    using Costs = std::array<Cost, library::Dir::END>;  // of leaving a cell, by direction
    using NodeGroups = std::vector<std::vector<ChipNode>>;

    // For a model of W × H cells.
    class FrameSet {
    public:
        FrameSet(const ChipStructure& parent, library::Size size);  // for all frames, closed and flat

        const ChipStructure* Parent;
        std::vector<std::array<int32_t, 2>> Frame;  // ranges: first and last
        library::Grid<Costs> Route;                 // with a ring of cells around: (x, y) is [y + 1][x + 1]
        library::Grid<int32_t> Height;
        library::Grid<std::vector<int32_t>> Groups;
        library::Grid<uint8_t> Obstacle;             // 3 × 3 places a cell; empty in place of a stored one without any
        library::Grid<std::array<bool, 2>> Borders;  // (H + 1) × (W + 1): the left and the upper edge
        std::array<NodeGroups, 2> Nodes;             // [type][group][id]
        std::vector<QueueData> Queue;
        std::vector<ChipObject> Objects;

        const NodeGroups& UsageNodes() const { return Nodes[0]; }
        const NodeGroups& QueueNodes() const { return Nodes[1]; }
        int32_t GetMoveRouteNum() const;  // entries that can be passed

        // Nothing, null or 0 for a group that it lacks.
        std::span<const ChipNode> GetUsageNodes(int32_t group) const { return GetGroup(UsageNodes(), group); }
        std::span<const ChipNode> GetQueueNodes(int32_t group) const { return GetGroup(QueueNodes(), group); }
        const ChipNode* GetUsageNode(int32_t group, int32_t id) const { return FindNode(GetUsageNodes(group), id); }
        const ChipNode* GetQueueNode(int32_t group, int32_t id) const { return FindNode(GetQueueNodes(group), id); }
        const QueueData* GetQueueData(int32_t group) const;
        int32_t GetUsageCapacity(int32_t group) const;

        void ApplyPreset(RouteType type);
        FrameSet MakeFlip() const;
        FrameSet MakeRotate(int32_t rot) const;

    private:
        static std::span<const ChipNode> GetGroup(const NodeGroups& groups, int32_t group);
        static const ChipNode* FindNode(std::span<const ChipNode> nodes, int32_t id);
        void CopyMirroredNodes(const FrameSet& source);

        mutable int32_t moveRouteNum_ = -1;
    };

    // By model id; null where there is no model. The list of a folder stays where it is.
    using List = std::vector<std::unique_ptr<ChipStructure>>;
    static List& Data(std::string_view folder);
    static void LoadAll(std::string_view folder, const library::JarInflater& jar);

    // Without a model it only serves to read past its entry.
    ChipStructure(const ModelCore* core, std::shared_ptr<const MapSetting> setting);
    ChipStructure(const ChipStructure&) = delete;
    ChipStructure& operator=(const ChipStructure&) = delete;

    void Deserialize(library::InputStream& stream);

    RouteType Type() const { return type_; }
    void SetType(RouteType type);  // writes the routes of all stored frame sets anew

    const FrameSet* GetFrameSet(int32_t frame) const;  // null: it has none at all
    bool IsFlip(int32_t frame) const;                  // that frame's set is a mirror image

    // Where an entry of a grid lies after so many quarter turns to the right.
    static library::Location GetRotateLocation(int32_t rot, library::Location loc, int32_t width, int32_t height);

    std::string Folder;
    std::shared_ptr<const MapSetting> Setting;
    const ModelCore* Model;
    std::vector<FrameSet> Frames;  // as they are stored
    bool Passing = false;
    bool InPriority = false;
    int32_t UsageCapacity = -1;  // seats that are used at once; −1: all
    BlindStyles BlindStyle = BlindStyles::None;
    int32_t BlindX = 0, BlindY = 0, BlindW = 0, BlindH = 0;  // percent

private:
    library::Size ModelSize() const;
    FrameSet ReadFrameSet(library::InputStream& stream, library::Size size, library::Size route_size) const;
    void AddNode(FrameSet& set, const ChipNode& node) const;
    std::size_t FindFrameSet(int32_t frame, bool& exact) const;

    RouteType type_ = RouteType::Stop;
    mutable std::vector<std::unique_ptr<FrameSet>> flips_;  // beside Frames
    mutable std::array<std::unique_ptr<FrameSet>, library::Dir::END> rotates_;
};

}  // namespace framework
