/*
 * Reads the "chip.sys" of a folder into one structure per model and answers which frame set holds
 * for a given frame. LoadAll builds each structure with its model and a shared setting,
 * Deserialize fills Frames through ReadFrameSet and AddNode, and GetFrameSet later picks a stored
 * set or derives a mirrored or turned one from it. Derived sets are made on first request and
 * cached in flips_ and rotates_, which Deserialize empties. A set points back to its structure
 * through Parent, so the structure must outlive its sets and keep its address.
 */
#include "framework/map/chip_structure.h"

#include <algorithm>

#include "framework/core/boot/tool_versions.h"
#include "framework/map/folder_lists.h"
#include "framework/map/map_setting.h"
#include "framework/map/model_core.h"
#include "library/io/log.h"
#include "library/io/streams/stream_util.h"
#include "library/media/seb.h"

namespace framework {

using library::At;
using library::Dir;
using library::Grid;
using library::InputStream;
using library::Seb;
using library::StreamUtil;

namespace {

// Checked before AddNode resizes its lists, so that a damaged number in the file cannot demand a
// huge allocation. Valid numbers run from 0 to 999.
constexpr int32_t MAX_NODES = 1000;  // groups of a frame set, and nodes of a group

bool ReadFlag(InputStream& stream) { return StreamUtil::ReadByte(stream) != 0; }

// Each entry takes at least `bytes` of the file.
template <class T, class Read>
Grid<T> ReadGrid(InputStream& stream, int64_t rows, int64_t columns, int32_t bytes, Read read) {
    // The bytes left bound the grid before memory is taken for it. With 100 bytes left and 4 per
    // entry `most` is 25: 5 × 5 passes, 5 × 6 throws. Rows and columns are also bounded singly, so
    // the product is formed only from plausible numbers.
    const int64_t most = stream.Available() / bytes;
    if (rows < 0 || columns < 0 || rows > most || columns > most || rows * columns > most) {
        throw library::EOFException(std::to_string(columns) + " × " + std::to_string(rows) + " cells");
    }
    Grid<T> grid(static_cast<int32_t>(rows), static_cast<int32_t>(columns));
    for (T& entry : grid) read(entry);
    return grid;
}

// Entry (x, y) goes to where `place` says, changed by `change`.
template <class T, class Place, class Change>
Grid<T> Rearrange(const Grid<T>& source, bool transposed, Place place, Change change) {
    // A transposed result swaps the sides: a source 2 wide and 3 high gives 2 rows of 3 columns.
    // `place` must send each cell to a different one inside the result, or entries are lost.
    const int32_t width = source.Columns(), height = source.Rows();
    Grid<T> result = transposed ? Grid<T>(width, height) : Grid<T>(height, width);
    for (int32_t y = 0; y < height; ++y) {
        for (int32_t x = 0; x < width; ++x) {
            const library::Location to = place(x, y);
            result[to.Yi][to.Xi] = change(source[y][x]);
        }
    }
    return result;
}

// Mirrors a grid along its diagonal by sending (x, y) to (y, x). `change` adapts entries that
// themselves depend on direction.
template <class T, class Change = std::identity>
Grid<T> Transpose(const Grid<T>& source, Change change = {}) {
    return Rearrange(
        source, true, [](int32_t x, int32_t y) { return library::Location(y, x); }, change);
}

// Odd numbers of quarter turns swap width and height, even ones keep them.
template <class T, class Change = std::identity>
Grid<T> Rotate(const Grid<T>& source, int32_t rot, Change change = {}) {
    const auto place = [&](int32_t x, int32_t y) {
        return ChipStructure::GetRotateLocation(rot, {x, y}, source.Columns(), source.Rows());
    };
    return Rearrange(source, rot % 2 != 0, place, change);
}

template <class T, std::size_t N>
std::array<T, N> Reversed(std::array<T, N> entries) {
    std::ranges::reverse(entries);
    return entries;
}

}  // namespace

// --- Nodes and queues -------------------------------------------------------------------------------------

ChipStructure::ChipNode ChipStructure::ChipNode::Clone() const { return {Type, Group, Id, Pos, Dir, -1}; }

// The order of the fields is the file format, and Deserialize has to list them in the same order.
void ChipStructure::ChipNode::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteObject(stream, Type);
    for (const int32_t number : {Group, Id, Pos.X, Pos.Y, Pos.H, Dir, Chara}) StreamUtil::WriteInt(stream, number);
}

void ChipStructure::ChipNode::Deserialize(InputStream& stream) {
    Type = StreamUtil::ReadObject<NodeType>(stream);
    for (int32_t* number : {&Group, &Id, &Pos.X, &Pos.Y, &Pos.H, &Dir, &Chara}) *number = StreamUtil::ReadInt(stream);
}

// Deserialize reads these fields in the same order; a change here needs the same change there.
void ChipStructure::QueueData::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, Group);
    StreamUtil::WriteObject(stream, Point);
    StreamUtil::WriteObject(stream, Logic);
    StreamUtil::WriteInt(stream, Interval);
    StreamUtil::WriteInt(stream, PriorityDir);
}

void ChipStructure::QueueData::Deserialize(InputStream& stream) {
    Group = StreamUtil::ReadInt(stream);
    Point = StreamUtil::ReadObject<QueuePoints>(stream);
    Logic = StreamUtil::ReadObject<QueueLogics>(stream);
    Interval = StreamUtil::ReadInt(stream);
    PriorityDir = StreamUtil::ReadInt(stream);
}

// --- Frame sets -------------------------------------------------------------------------------------------

ChipStructure::FrameSet::FrameSet(const ChipStructure& parent, library::Size size)
    : Parent(&parent),
      Frame{{0, 999}},
      Route(size.Height + 2, size.Width + 2),
      Height(size.Height, size.Width),
      Groups(size.Height, size.Width),
      Obstacle(size.Height * 3, size.Width * 3),
      Borders(size.Height + 1, size.Width + 1) {}

// The count is made on the first call and kept; −1 means not counted yet. ApplyPreset resets it,
// but a direct write to Route does not, so fill Route before asking.
int32_t ChipStructure::FrameSet::GetMoveRouteNum() const {
    if (moveRouteNum_ != -1) return moveRouteNum_;
    moveRouteNum_ = 0;
    for (const Costs& costs : Route) {
        // Every direction counts by itself, so a cell that can be left through four sides adds 4.
        // Stop and None add nothing.
        for (const Cost cost : costs) moveRouteNum_ += cost == Cost::Move || cost == Cost::Harf || cost == Cost::Weak;
    }
    return moveRouteNum_;
}

// The span looks into the vectors of the set and ends with any change to their size.
std::span<const ChipStructure::ChipNode> ChipStructure::FrameSet::GetGroup(const NodeGroups& groups, int32_t group) {
    if (group < 0 || group >= std::ssize(groups)) return {};
    return At(groups, group);
}

// Compares the stored Id instead of using the position, because AddNode fills gaps with default
// nodes. If a group holds only id 2, asking for 1 gives null although there is an entry at
// position 1.
const ChipStructure::ChipNode* ChipStructure::FrameSet::FindNode(std::span<const ChipNode> nodes, int32_t id) {
    const auto node = std::ranges::find(nodes, id, &ChipNode::Id);
    return node == nodes.end() ? nullptr : &*node;
}

// With a UsageCapacity of 4, a group of 6 seats gives 4 and one of 3 seats gives 3.
int32_t ChipStructure::FrameSet::GetUsageCapacity(int32_t group) const {
    const auto seats = static_cast<int32_t>(GetUsageNodes(group).size());
    return Parent->UsageCapacity == -1 ? seats : std::min(seats, Parent->UsageCapacity);
}

// A set without any group of nodes has no queue data, even if Queue has entries. Otherwise the
// group is the position in Queue; the Group field of the entry is not looked at.
const ChipStructure::QueueData* ChipStructure::FrameSet::GetQueueData(int32_t group) const {
    if (UsageNodes().empty() && QueueNodes().empty()) return nullptr;
    return group >= 0 && group < std::ssize(Queue) ? &At(Queue, group) : nullptr;
}

// Custom has no pattern to write, so the routes stay as they are.
void ChipStructure::FrameSet::ApplyPreset(RouteType type) {
    if (type != RouteType::Move && type != RouteType::Stop && type != RouteType::None) return;
    // The outermost rows and columns are the ring around the model; its own cells start at 1.
    const auto is_inside = [this](int32_t x, int32_t y) {
        return x > 0 && y > 0 && x < Route.Columns() - 1 && y < Route.Rows() - 1;
    };
    for (int32_t y = 0; y < Route.Rows(); ++y) {
        for (int32_t x = 0; x < Route.Columns(); ++x) {
            for (int32_t dir = 0; dir < Dir::END; ++dir) {
                const bool from_inside = is_inside(x, y);
                const bool to_inside = is_inside(x + At(DIRECT, dir)[0], y + At(DIRECT, dir)[1]);
                Cost& cost = At(Route[y][x], dir);
                // The order of these cases matters. Steps that do not touch the model are Stop
                // under each preset. After that, Move opens the rest and None leaves it to what
                // lies below. Under Stop, a step from the ring inwards is None, one within the
                // model Harf and one outwards Move; in a model of a single cell, all ways out of
                // that cell are therefore Move.
                if (!from_inside && !to_inside) cost = Cost::Stop;
                else if (type == RouteType::Move) cost = Cost::Move;
                else if (type == RouteType::None || !from_inside) cost = Cost::None;
                else cost = to_inside ? Cost::Harf : Cost::Move;
            }
        }
    }
    moveRouteNum_ = -1;
}

// Positions are mirrored about x = XStep.X: with a step of 16, `width` is 32 and a node at x = 10
// goes to 22. Directions are counted from the other end, so the first and the last change places.
void ChipStructure::FrameSet::CopyMirroredNodes(const FrameSet& source) {
    const int32_t width = 2 * library::Deref(Parent->Setting).ViewMode.XStep.X;
    Nodes = source.Nodes;
    for (NodeGroups& groups : Nodes) {
        for (std::vector<ChipNode>& nodes : groups) {
            for (ChipNode& node : nodes) {
                node = node.Clone();
                node.Pos.X = width - node.Pos.X;
                node.Dir = Dir::END - 1 - node.Dir;
            }
        }
    }
}

ChipStructure::FrameSet ChipStructure::FrameSet::MakeFlip() const {
    // An empty size is enough, since all the grids are replaced below.
    FrameSet flip(*Parent, {});
    flip.Frame = Frame;
    // Swapping x and y also changes what a direction means: the cost at index d moves to END − 1 −
    // d, just as CopyMirroredNodes does with the directions of nodes.
    flip.Route = Transpose(Route, Reversed<Cost, Dir::END>);
    flip.Height = Transpose(Height);
    flip.Groups = Transpose(Groups);
    flip.Obstacle = Transpose(Obstacle);
    // Left and upper edge trade places when x and y do.
    flip.Borders = Transpose(Borders, Reversed<bool, 2>);
    flip.CopyMirroredNodes(*this);
    flip.Queue = Queue;
    flip.Objects = Objects;
    return flip;
}

// Only the cells turn: nodes are mirrored, edges keep their sides, and objects are left out.
ChipStructure::FrameSet ChipStructure::FrameSet::MakeRotate(int32_t rot) const {
    // The caller passes a difference that may be negative: from base 3 to rotation 0 is −3, which
    // becomes 1 quarter turn.
    rot &= 3;
    FrameSet turned(*Parent, {});
    turned.Frame = Frame;
    turned.Route = Rotate(Route, rot, [rot](Costs costs) {
        // Moves the last `rot` costs to the front, so each direction advances by `rot`: one turn
        // makes a, b, c, d into d, a, b, c.
        std::rotate(costs.begin(), costs.end() - rot, costs.end());
        return costs;
    });
    turned.Height = Rotate(Height, rot);
    turned.Groups = Rotate(Groups, rot);
    turned.Obstacle = Rotate(Obstacle, rot);
    turned.Borders = Rotate(Borders, rot);
    turned.CopyMirroredNodes(*this);
    turned.Queue = Queue;
    return turned;
}

// Width and height are those of the grid before the turn. In a grid 3 wide and 2 high, one turn
// sends (0, 0) to (1, 0) and (2, 1) to (0, 2), which fits the turned grid of 2 × 3.
library::Location ChipStructure::GetRotateLocation(int32_t rot, library::Location loc, int32_t width, int32_t height) {
    switch (rot & 3) {
    case 1: return {height - 1 - loc.Yi, loc.Xi};
    case 2: return {width - 1 - loc.Xi, height - 1 - loc.Yi};
    case 3: return {loc.Yi, width - 1 - loc.Xi};
    default: return loc;
    }
}

// --- Structures -------------------------------------------------------------------------------------------

ChipStructure::ChipStructure(const ModelCore* core, std::shared_ptr<const MapSetting> setting)
    : Setting(std::move(setting)), Model(core) {
    // With a model there is at once one default set, which serves models that the file does not
    // mention.
    if (!core) return;
    Folder = core->folder_;
    Frames.emplace_back(*this, ModelSize());
}

library::Size ChipStructure::ModelSize() const { return Model ? Model->size_ : library::Size(); }

void ChipStructure::SetType(RouteType type) {
    // Deserialize sets type_ directly instead of calling this, so that routes read from the file
    // are not overwritten by a preset.
    type_ = type;
    if (!Model) return;
    for (FrameSet& set : Frames) set.ApplyPreset(type);
}

// `exact`: a range names this very frame alone, so that its set is taken as it is.
std::size_t ChipStructure::FindFrameSet(int32_t frame, bool& exact) const {
    // Set 0 is the fallback and is not searched. `Frames` must not be empty, and `exact` must come
    // in as false, because it is written only on a hit.
    const auto find = [this](std::size_t index, int32_t number) {
        const auto& ranges = Frames[index].Frame;
        const auto range = std::ranges::find_if(ranges, [=](auto& r) { return r[0] <= number && number <= r[1]; });
        return range == ranges.end() ? nullptr : &*range;
    };
    std::size_t found = 0;
    // Runs from the back, so that of several matching sets the last one wins.
    for (std::size_t index = Frames.size() - 1; index > 0 && found == 0; --index) {
        if (const auto* range = find(index, frame)) {
            exact = (*range)[0] == (*range)[1];
            found = index;
        }
    }
    if (exact) return found;
    // A match by a wider range is only provisional: the frame without its flip is looked up from
    // the front, and `found` is used if that gives nothing.
    for (std::size_t index = 1; index < Frames.size(); ++index) {
        if (find(index, Seb::GetRemoveFlipFrame(frame))) return index;
    }
    return found;
}

const ChipStructure::FrameSet* ChipStructure::GetFrameSet(int32_t frame) const {
    if (Frames.empty()) return nullptr;
    bool exact = false;
    // A single set serves all frames, whatever its ranges say, and can still be mirrored or
    // turned.
    const std::size_t index = Frames.size() == 1 ? 0 : FindFrameSet(frame, exact);
    if (exact) return &Frames[index];

    if (IsFlip(frame)) {
        flips_.resize(Frames.size());
        if (!flips_[index]) {
            // The mirror image of a flipped frame is made from the set of its plain frame. That
            // inner call may already fill flips_[index], if the plain frame is itself mirrored
            // because of its rotation; the second check then keeps this set instead of mirroring
            // it back.
            const FrameSet* const plain =
                Seb::IsFlipFrame(frame) ? GetFrameSet(Seb::GetRemoveFlipFrame(frame)) : &Frames[index];
            if (!flips_[index]) flips_[index] = std::make_unique<FrameSet>(plain->MakeFlip());
        }
        return flips_[index].get();
    }
    if (!Model || !Model->rotation_) return &Frames[index];
    const int32_t base = Model->GetRotationBase(), rotation = Model->GetRotation(frame);
    // No turn is needed at the base rotation, and none can be worked out when either number is −1.
    if (rotation == base || rotation == -1 || base == -1) return &Frames[index];
    std::unique_ptr<FrameSet>& turned = At(rotates_, rotation);
    if (!turned) turned = std::make_unique<FrameSet>(Frames[index].MakeRotate(rotation - base));
    return turned.get();
}

bool ChipStructure::IsFlip(int32_t frame) const {
    if (Seb::IsFlipFrame(frame)) return true;
    // A model with one stored set and at most two rotations shows its other side as a mirror
    // image. With base 0, rotation 1 is mirrored; rotation 2 has the same parity and is not.
    if (!Model || !Model->rotation_ || Frames.size() != 1 || Model->GetRotationNum() > 2) return false;
    const int32_t base = Model->GetRotationBase();
    return base != -1 && base % 2 != Model->GetRotation(frame) % 2;
}

// --- The file ---------------------------------------------------------------------------------------------

ChipStructure::List& ChipStructure::Data(std::string_view folder) { return GetFolderList<List>(folder); }

// The list changes only when all was read: a map that finds it empty loads it again.
void ChipStructure::LoadAll(std::string_view folder, const library::JarInflater& jar) {
    // The models of the folder must be loaded before, as their list fixes the size of this one and
    // ids are looked up in it.
    const ModelCore::List& models = ModelCore::Data(folder);
    const auto setting = std::make_shared<MapSetting>();
    setting->Load(jar);

    List structures(models.size());
    if (const auto stream = ToolVersions::MapEditor.OpenRead(jar, "chip.sys")) {
        for (int32_t count = StreamUtil::ReadCount(*stream, 50); count > 0; --count) {
            const int32_t id = StreamUtil::ReadInt(*stream);
            if (id < 0) throw library::FormatError("chip.sys names the model " + std::to_string(id));
            // An id without a model still gets a temporary structure, because its entry has to be
            // read for the stream to reach the next one.
            const ModelCore* const model = id < std::ssize(models) ? At(models, id).get() : nullptr;
            auto structure = std::make_unique<ChipStructure>(model, setting);
            structure->Deserialize(*stream);
            if (model) At(structures, id) = std::move(structure);
        }
    }
    // Models without an entry, or all of them if the file cannot be opened, get the default
    // structure.
    for (std::size_t id = 0; id < models.size(); ++id) {
        if (models[id] && !structures[id]) structures[id] = std::make_unique<ChipStructure>(models[id].get(), setting);
    }
    // Only the owning pointers move; the structures keep their addresses, and with them the Parent
    // pointers of their sets.
    Data(folder) = std::move(structures);
}

void ChipStructure::Deserialize(InputStream& stream) {
    type_ = StreamUtil::ReadObject<RouteType>(stream);
    Passing = ReadFlag(stream);
    InPriority = ReadFlag(stream);
    UsageCapacity = StreamUtil::ReadInt(stream);
    BlindStyle = StreamUtil::ReadObject<BlindStyles>(stream);
    for (int32_t* number : {&BlindX, &BlindY, &BlindW, &BlindH}) *number = StreamUtil::ReadInt(stream);
    const library::Size size = StreamUtil::ReadSize(stream);
    const library::Size route_size = StreamUtil::ReadSize(stream);

    // Drops the default set from the constructor and all derived sets, so pointers from an earlier
    // GetFrameSet are no longer valid.
    Frames.clear();
    flips_.clear();
    rotates_ = {};
    for (int32_t count = StreamUtil::ReadCount(stream, 16); count > 0; --count) {
        Frames.push_back(ReadFrameSet(stream, size, route_size));
    }
}

ChipStructure::FrameSet ChipStructure::ReadFrameSet(InputStream& stream, library::Size size,
                                                    library::Size route_size) const {
    const auto read_int = [&stream](int32_t& number) { number = StreamUtil::ReadInt(stream); };
    // Kept apart until the end, because the set may be replaced as a whole further down.
    std::vector<std::array<int32_t, 2>> ranges(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 8)));
    for (auto& range : ranges) std::ranges::for_each(range, read_int);

    const int64_t width = size.Width, height = size.Height;
    FrameSet set(*this, {});
    set.Route = ReadGrid<Costs>(stream, route_size.Height, route_size.Width, 16, [&](Costs& costs) {
        for (Cost& cost : costs) cost = StreamUtil::ReadObject<Cost>(stream);
    });
    set.Height = ReadGrid<int32_t>(stream, height, width, 4, read_int);
    // The least size covers only the count, since the list of a cell may be empty.
    set.Groups = ReadGrid<std::vector<int32_t>>(stream, height, width, 4, [&](std::vector<int32_t>& groups) {
        groups.resize(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 4)));
        std::ranges::for_each(groups, read_int);
    });
    set.Obstacle = ReadGrid<uint8_t>(stream, height * 3, width * 3, 1, [&](uint8_t& is) { is = ReadFlag(stream); });
    // ReadFlag makes every byte other than zero a 1, so counting the ones finds each obstacle.
    if (std::ranges::count(set.Obstacle, 1) == 0) set.Obstacle = {};
    // As an entry holds only the left and upper edge, the extra column and row carry the right and
    // lower edges of the model.
    set.Borders = ReadGrid<std::array<bool, 2>>(stream, height + 1, width + 1, 2, [&](std::array<bool, 2>& edges) {
        for (bool& edge : edges) edge = ReadFlag(stream);
    });
    // The grids were read all the same, to keep the place in the stream. The new set gets its
    // routes from type_, which Deserialize has read before; ranges, nodes, queues and objects
    // still come from the file.
    if (size != ModelSize()) {  // made for a model of another size
        set = FrameSet(*this, ModelSize());
        set.ApplyPreset(type_);
    }
    set.Frame = std::move(ranges);

    for (int32_t count = StreamUtil::ReadCount(stream, 32); count > 0; --count) {
        ChipNode node;
        node.Deserialize(stream);
        AddNode(set, node);
    }
    set.Queue.resize(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 20)));
    for (QueueData& queue : set.Queue) queue.Deserialize(stream);
    set.Objects.resize(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 22)));
    for (ChipObject& object : set.Objects) object.Load(stream);
    return set;
}

void ChipStructure::AddNode(FrameSet& set, const ChipNode& node) const {
    // The type becomes an index into the two lists of Nodes, so any other value has to be refused
    // here.
    const bool has_type = node.Type == NodeType::Usage || node.Type == NodeType::Queue;
    if (!has_type || node.Group < 0 || node.Group >= MAX_NODES || node.Id < 0 || node.Id >= MAX_NODES) {
        throw library::FormatError("chip.sys has a node of type " + std::to_string(static_cast<int32_t>(node.Type)) +
                                   ", group " + std::to_string(node.Group) + " and id " + std::to_string(node.Id));
    }
    NodeGroups& groups = At(set.Nodes, static_cast<int32_t>(node.Type));
    if (node.Group >= std::ssize(groups)) groups.resize(static_cast<std::size_t>(node.Group) + 1);
    std::vector<ChipNode>& nodes = At(groups, node.Group);
    // Ids may skip ahead. With 2 nodes present and id 4 arriving, the log names id 2, the first
    // one missing, and the list grows to 5 with default nodes at 2 and 3. A repeated id replaces
    // the earlier node.
    if (node.Id > std::ssize(nodes) && Model) {
        library::Log::Info(Model->Name() + " [" + (node.Type == NodeType::Usage ? "Usage" : "Queue") + "] Group[" +
                           std::to_string(node.Group) + "] Id[" + std::to_string(nodes.size()) +
                           "] のノードがデータにありません");
    }
    if (node.Id >= std::ssize(nodes)) nodes.resize(static_cast<std::size_t>(node.Id) + 1);
    At(nodes, node.Id) = node;
}

}  // namespace framework
