// The structure of a model out of its block.
#include <algorithm>
#include <cmath>
#include <set>

#include "framework/map/chip_structure.h"
#include "library/io/streams/stream_util.h"
#include "library/types/jnumbers.h"
#include "library/types/geometry/rect.h"
#include "library/types/text.h"
#include "tools/maps/map_folder.h"

namespace pack {

using framework::ChipObject;
using framework::ChipStructure;
using library::At;
using library::Dir;
using library::OutputStream;
using library::Point;
using library::Rect;
using library::StreamUtil;
using std::to_string;
using Cost = ChipStructure::Cost;
using FrameSet = ChipStructure::FrameSet;
using NodeType = ChipStructure::NodeType;
using RouteType = ChipStructure::RouteType;

namespace {

// Serves for the route groups of cells as well as for the groups of seats.
constexpr Range GROUPS{0, 31};

// In the order of RouteType.
constexpr std::array<std::string_view, 4> KINDS = {"solid", "open", "closed", "clear"};

bool IsKind(const Line& line) { return std::ranges::count(KINDS, line.Keyword()) > 0; }

// Lines of one sort in a later frame set take the place of those in the first.
std::string_view GetSort(const Line& line) {
    // Kinds, doors and routes all set the same costs, so they count as one sort: a later frame set
    // with a single door takes over none of the common kinds, doors or routes. The view points
    // into the line, which must outlive it.
    return IsKind(line) || line.Keyword() == "door" ? "route" : std::string_view(line.Keyword());
}

int32_t NextSide(Line& line) {
    const std::optional<int32_t> side = line.TakeSide();
    if (!side) line.Fail(line.Keyword() + " needs a side: up, right, down or left");
    return *side;
}

// The cells of an area along one of its sides.
Rect GetSide(const Rect& area, int32_t side) {
    // The up and left sides are the first row and column, down and right the last. For a 2x1 area
    // at 0,0, down gives both cells and right gives only cell 1,0.
    if (side == Dir::UP || side == Dir::DOWN)
        return {area.X, side == Dir::UP ? area.Y : area.Bottom() - 1, area.Width, 1};
    return {side == Dir::LEFT ? area.X : area.Right() - 1, area.Y, 1, area.Height};
}

template <class Visit>
void ForEach(const Rect& area, Visit visit) {
    for (int32_t y = area.Y; y < area.Bottom(); ++y) {
        for (int32_t x = area.X; x < area.Right(); ++x) visit(x, y);
    }
}

// Builds one frame set from its lines and is used up by Read. The kind comes first, as it fills
// all routes; doors, single routes, seats and queues then change or extend what is there. Each
// line is emptied by its own method, and Read has End check that nothing is left.
class FrameSetReader {
public:
    FrameSetReader(const ChipStructure& parent, const Model& model, const framework::ViewMode& view)
        : set_(parent, model.size), model_(model), view_(view), cells_(0, 0, model.size.Width, model.size.Height) {}

    FrameSet Read(std::vector<Line> lines) && {
        // The kind must be applied before any other line, wherever it stands, or its preset would
        // wipe out the doors and routes.
        ReadKind(lines);
        // Single routes lie over the doors, and queues need their seats.
        std::ranges::stable_sort(lines, {}, [](const Line& line) {
            // Routes and places rank 1, queues 2 and the rest, with doors and seats, 0. The sort
            // is stable because seats, places and objects are numbered in the order of their
            // lines, and of two routes for one step the later one holds.
            return (line.Keyword() == "route" || line.Keyword() == "place") + 2 * (line.Keyword() == "queue");
        });
        for (Line& line : lines) {
            ReadLine(line);
            line.End();
        }
        // Waits until all seats are known, since group 1 may be written before group 0. The kept
        // pointers go into `lines`, which is neither sorted nor resized after they are taken.
        for (const auto& [group, line] : group_lines_) {
            if (group > 0 && !group_lines_.contains(group - 1)) {
                line->Fail("group " + to_string(group - 1) + " has no seat: groups are numbered from 0 without gaps");
            }
        }
        return std::move(set_);
    }

private:
    void ReadKind(const std::vector<Line>& lines) {
        const Line* said = nullptr;
        for (const Line& line : lines) {
            // exchange gives back the kind found before, so the second one fails, whether it stood
            // in the head of the block or on a line of its own.
            if (IsKind(line) && std::exchange(said, &line))
                line.Fail("only one of closed, open, clear and solid holds");
        }
        const auto type =
            !said ? RouteType::Stop : static_cast<RouteType>(std::ranges::find(KINDS, said->Keyword()) - KINDS.begin());
        // `said` is not null in here: without a kind the type is Stop, so None can only come from
        // a line "clear".
        if (type == RouteType::None && model_.row && model_.row->frames > 0 && model_.row->spaces.empty()) {
            said->Fail(model_.name + " has no space frames in the table, so what lies below it never counts");
        }
        set_.ApplyPreset(type);
        if (std::ranges::count(lines, "door", &Line::Keyword) == 0) return;
        // With a door, all four sides are shut over the preset first; ReadDoor then opens its own
        // cells again. The steps between cells inside the model keep the preset.
        for (int32_t side = 0; side < Dir::END; ++side) SetPassage(GetSide(cells_, side), side, Cost::Stop);
    }

    // Both ways between those cells and their neighbours on that side.
    void SetPassage(const Rect& cells, int32_t side, Cost cost) {
        const library::Location step = Dir::GetCellOffset(side);
        ForEach(cells, [&](int32_t x, int32_t y) {
            // Route has a ring of one cell around the model, so cell 0,0 is at [1][1]. The step
            // back belongs to the neighbour and has the opposite side: up is 0 and down 2, right 1
            // and left 3.
            At(set_.Route[y + 1][x + 1], side) = cost;
            At(set_.Route[y + 1 + step.Yi][x + 1 + step.Xi], (side + 2) % Dir::END) = cost;
        });
    }

    void ReadLine(Line& line) {
        const std::string& keyword = line.Keyword();
        if (keyword == "door") ReadDoor(line);
        else if (keyword == "route") ReadRoute(line);
        else if (keyword == "height") ReadHeight(line);
        else if (keyword == "groups") ReadGroups(line);
        else if (keyword == "border") ReadBorder(line);
        else if (keyword == "obstacle") ReadObstacle(line);
        else if (keyword == "seat") ReadNode(line, NodeType::Usage);
        else if (keyword == "place") ReadNode(line, NodeType::Queue);
        else if (keyword == "queue") ReadQueue(line);
        else if (keyword == "object") ReadObject(line);
        else if (!IsKind(line)) line.Fail("a model has no line " + Quoted(keyword));
    }

    // Without "at" the line holds for all cells of the model.
    Rect TakeCells(Line& line) const {
        const std::optional<std::string> at = line.TakeAfter("at");
        if (!at) return cells_;
        const auto [x, y] = line.ToPair(*at, ",", "a cell", {});
        if (!cells_.Contains(x, y)) line.Fail(model_.name + " has no cell " + *at);
        return {x, y, 1, 1};
    }

    void ReadDoor(Line& line) {
        const int32_t side = NextSide(line);
        Rect cells = GetSide(cells_, side);
        if (const std::optional<std::string> cell = line.TakeNumeric()) {
            // One of the two measures is 1, so their product is the length of the side. For "door
            // down 1" on a 2x1 model the side is cells 0,0 and 1,0, the number may be 0 or 1, and
            // cell 1,0 is left.
            const int32_t n = line.ToNumber(*cell, "the door's cell", {0, cells.Width * cells.Height - 1});
            cells = cells.Width > 1 ? Rect(n, cells.Y, 1, 1) : Rect(cells.X, cells.Y + n, 1, 1);
        }
        SetPassage(cells, side, Cost::Move);
    }

    void ReadRoute(Line& line) {
        const auto [x, y] = line.ToPair(line.Next("a cell"), ",", "a cell", {});
        const int32_t side = NextSide(line);
        const std::optional<int32_t> cost = line.TakeOneOf({"stop", "move", "harf", "none", "weak"});
        if (!cost) line.Fail("route needs a cost: stop, move, harf, weak or none");
        const library::Location step = Dir::GetCellOffset(side);
        // One end on the model is enough, so "route -1,0 right move" sets the way into cell 0,0
        // from the ring. Since a step is one cell long, this also keeps the indices below within
        // the ring; its corners fail, as no step from them reaches the model.
        if (!cells_.Contains(x, y) && !cells_.Contains(x + step.Xi, y + step.Yi)) {
            line.Fail("this step neither begins nor ends on " + model_.name);
        }
        // Unlike a door this sets one direction only. The index is cast as it is, so the words
        // above must stay in the order of Cost.
        At(set_.Route[y + 1][x + 1], side) = static_cast<Cost>(*cost);
    }

    void ReadHeight(Line& line) {
        const int32_t height = line.NextNumber("a height", {-1000, 1000});
        ForEach(TakeCells(line), [&](int32_t x, int32_t y) { set_.Height[y][x] = height; });
    }

    void ReadGroups(Line& line) {
        const std::vector<int32_t> groups = line.ToNumbers(line.Next("route groups"), ",", "a route group", GROUPS);
        ForEach(TakeCells(line), [&](int32_t x, int32_t y) { set_.Groups[y][x] = groups; });
    }

    void ReadBorder(Line& line) {
        const int32_t side = NextSide(line);
        ForEach(GetSide(TakeCells(line), side), [&](int32_t x, int32_t y) {
            // Each edge is kept once, as the upper or left edge of a cell: index 1 is for up and
            // down, 0 for left and right. The lower edge of a cell is the upper one of the cell
            // below, so "border right" at 0,0 sets [0][1][0], the same as "border left" at 1,0.
            // Down and right in the last row or column reach one past the model's cells.
            set_.Borders[y + (side == Dir::DOWN)][x + (side == Dir::RIGHT)][side == Dir::UP || side == Dir::DOWN] =
                true;
        });
    }

    void ReadObstacle(Line& line) {
        const std::vector<std::string> rows = library::SplitAll(line.Next("rows of x and ."), "/");
        const int32_t width = set_.Obstacle.Columns(), height = set_.Obstacle.Rows();
        // Every row must have the full width and nothing but x and dots, so the loop below can
        // index it without a further check.
        const auto fits = [&](const std::string& row) {
            return std::ssize(row) == width && row.find_first_not_of("x.") == row.npos;
        };
        if (std::ssize(rows) != height || !std::ranges::all_of(rows, fits)) {
            line.Fail("the obstacle of " + model_.name + " is " + to_string(height) + " rows of " + to_string(width) +
                      " x or . with / between them");
        }
        ForEach({0, 0, width, height}, [&](int32_t x, int32_t y) { set_.Obstacle[y][x] = At(At(rows, y), x) == 'x'; });
    }

    // The middle of a cell, from the position of the anchor.
    Point GetPosition(float x, float y) const {
        // The anchor is the last cell of the model, so steps are counted back from there. In a 2x1
        // model cell 1,0 has 1 + 1 - 2 = 0 steps along x and lies at half the chip's size; cell
        // 0,0 lies one XStep before it, and the middle, x = 0.5, half a step.
        const library::PointF at = library::PointF(view_.XStep) * (x + static_cast<float>(1 - cells_.Width)) +
                                   library::PointF(view_.YStep) * (y + static_cast<float>(1 - cells_.Height));
        return {library::ToInt(std::round(at.X)) + view_.ChipSize.Width / 2,
                library::ToInt(std::round(at.Y)) + view_.ChipSize.Height / 2};
    }

    std::optional<Point> TakePosition(Line& line) const {
        if (const std::optional<std::string> cell = line.TakeAfter("cell")) {
            std::vector<float> at;
            try {
                // A part that is no number empties the list, so that it gets the same message as a
                // wrong count of parts.
                for (const std::string& part : library::SplitAll(*cell, ","))
                    at.push_back(library::JFloat::ParseFloat(part));
            } catch (const library::Error&) { at.clear(); }
            // Written as "not less than" because a NaN fails every comparison and is refused this
            // way too.
            if (at.size() != 2 || !(std::abs(at[0]) < 100 && std::abs(at[1]) < 100)) {
                line.Fail("a cell is written like 1,0.5, not " + Quoted(*cell));
            }
            return GetPosition(at[0], at[1]);
        }
        const std::optional<std::string> pixels = line.TakeNumeric();
        if (!pixels) return std::nullopt;
        const auto [x, y] = line.ToPair(*pixels, ",", "a position", {});
        return Point(x, y);
    }

    void CheckGroup(const Line& line, int32_t group) const {
        if (!group_lines_.contains(group)) line.Fail("group " + to_string(group) + " has no seat to wait for");
    }

    void ReadNode(Line& line, NodeType type) {
        // Group and height must be taken with their numbers before the position: TakeNumeric takes
        // the first word like a number, and in "seat group 1" that would be the 1.
        const int32_t group = line.TakeNumber("group", 0, GROUPS);
        const int32_t height = line.TakeNumber("height", 0);
        const std::optional<Point> said = TakePosition(line);
        if (type == NodeType::Usage) {
            // The model has a single capacity, with -1 for none, and it could not be shared out
            // among several groups.
            if (group > 0 && model_.capacity != -1)
                line.Fail("a capacity holds only for a model with one group of seats");
            group_lines_.emplace(group, &line);
            while (std::ssize(set_.Queue) <= group) set_.Queue.push_back({static_cast<int32_t>(set_.Queue.size())});
        } else {
            CheckGroup(line, group);
            if (!said) line.Fail("place needs a position");
            // The first place makes the queue start from the places. A queue line is read later
            // and can still say "outside".
            At(set_.Queue, group).Point = ChipStructure::QueuePoints::Node;
        }

        ChipStructure::NodeGroups& groups = At(set_.Nodes, static_cast<int32_t>(type));
        // There must be a list for each group known so far before `group` is used as an index.
        // Seats and places have lists of their own.
        groups.resize(set_.Queue.size());
        const Point middle =
            GetPosition(static_cast<float>(cells_.Width - 1) / 2, static_cast<float>(cells_.Height - 1) / 2);
        // Numbers count from 0 within a type and group, in the order of the lines.
        const auto id = static_cast<int32_t>(At(groups, group).size());
        const Point position = said.value_or(middle) + Point(0, 0, height);
        At(groups, group).push_back({type, group, id, position, line.TakeSide().value_or(Dir::UP), -1});
    }

    void ReadQueue(Line& line) {
        const int32_t group = line.TakeNumber("group", 0, GROUPS);
        CheckGroup(line, group);
        // insert tells whether the group is new; a second queue line would silently replace parts
        // of the first.
        if (!queues_.insert(group).second) line.Fail("group " + to_string(group) + " has its queue already");
        ChipStructure::QueueData& queue = At(set_.Queue, group);
        // What the line does not name keeps its value, except for the side, which becomes -1. Both
        // lists of words must stay in the order of their enums, as the index is cast.
        if (const auto point = line.TakeOneOf({"outside", "nodes"})) queue.Point = ChipStructure::QueuePoints{*point};
        if (const auto logic = line.TakeOneOf({"auto", "meandering", "straight"})) {
            queue.Logic = ChipStructure::QueueLogics{*logic};
        }
        queue.Interval = line.TakeNumber("interval", queue.Interval, {0, 100});
        queue.PriorityDir = line.TakeSide().value_or(-1);
    }

    void ReadObject(Line& line) {
        ChipObject& object = set_.Objects.emplace_back();
        // The number is the object's position in the list, so the order of the object lines
        // matters.
        object.Id = static_cast<int32_t>(set_.Objects.size()) - 1;
        object.Seb = line.TakeNumber("set", -1, {0, 99'999});
        object.Frame = line.TakeNumber("frame", -1, PLAIN_FRAMES);
        // -1 can only mean that the word is missing, as the range begins at 0.
        if (object.Frame == -1) line.Fail("object needs \"frame\" and a number");
        object.Show = !line.Take("hidden");
        // Neither word gives 0, "back" 1 and "front" 2.
        object.Layer = static_cast<ChipObject::Layers>(line.TakeOneOf({"back", "front"}).value_or(-1) + 1);
        object.Play = line.Take("play");
        // Must come after the frame, which is the least that "to" may say: with "frame 3", "to 2"
        // fails.
        object.PlayEnd = line.TakeNumber("to", -1, {object.Frame, PLAIN_FRAMES.most});
        object.PlayWait = line.TakeNumber("wait", 0, {0, 32767});
        // With a sprite set of its own the object's frames say nothing about the model's set, so
        // only the model's own are checked. The larger of the two is the furthest frame in use,
        // and without "to" PlayEnd is -1 and Frame wins.
        if (object.Seb == -1) model_.CheckFrame(line, std::max(object.Frame, object.PlayEnd));
    }

    FrameSet set_;
    const Model& model_;
    const framework::ViewMode& view_;
    const Rect cells_;
    std::map<int32_t, const Line*> group_lines_;  // the first seat of each
    std::set<int32_t> queues_;
};

void ReadBlind(ChipStructure& structure, Line& line) {
    if (const std::optional<int32_t> style = line.TakeOneOf({"half", "all"})) {
        // The index is one less than the style: "half" gives 1 and "all" 2.
        structure.BlindStyle = ChipStructure::BlindStyles{*style + 1};
    } else {
        const std::vector<int32_t> area =
            line.ToNumbers(line.Next("half, all or X,Y,W,H"), ",", "a percentage", {0, 100});
        if (area.size() != 4) line.Fail("blind needs half, all or X,Y,W,H");
        structure.BlindStyle = ChipStructure::BlindStyles::Custom;
        structure.BlindX = area[0], structure.BlindY = area[1], structure.BlindW = area[2], structure.BlindH = area[3];
    }
    line.End();
}

// Reads the frames of a later set, such as "1,4-7", as the pairs {1, 1} and {4, 7}, both ends
// included. A single number is a range whose ends are the same.
std::vector<std::array<int32_t, 2>> ReadRanges(Line& line, const ChipStructure& structure, const Model& model) {
    std::vector<std::array<int32_t, 2>> ranges;
    for (const std::string& piece : library::SplitAll(line.Next("frames such as 1,4-7"), ",")) {
        const std::vector<int32_t> ends = line.ToNumbers(piece, "-", "a frame", ALL_FRAMES);
        if (ends.size() > 2 || ends.front() > ends.back()) line.Fail(Quoted(piece) + " is no range of frames");
        model.CheckFrame(line, ends.back());
        // Starts at 1 because set 0 is the one for all frames not named elsewhere. Two ranges
        // overlap if each begins no later than the other ends: 6-9 meets 4-7, since 6 <= 7 and 4
        // <= 9.
        for (std::size_t i = 1; i < structure.Frames.size(); ++i) {
            for (const auto& [first, last] : structure.Frames[i].Frame) {
                if (ends.front() <= last && first <= ends.back())
                    line.Fail("the frames " + piece + " are described already");
            }
        }
        ranges.push_back({ends.front(), ends.back()});
    }
    line.End();
    return ranges;
}

// Makes a later frame set from its own lines and those common lines whose sort it does not have. A
// set with one seat line thus gets none of the common seats, but still the common heights and
// objects.
void AddFrameSet(ChipStructure& structure, Line& head, std::vector<Line> lines, const std::vector<Line>& common,
                 const Model& model, const MapFolder& folder) {
    // A copy from before the common lines are added. If the growing list were asked instead, the
    // first common seat would count as an own one and keep out the second.
    const std::vector<Line> own = lines;
    std::ranges::copy_if(common, std::back_inserter(lines),
                         [&](const Line& line) { return std::ranges::count(own, GetSort(line), GetSort) == 0; });
    FrameSet set = FrameSetReader(structure, model, folder.setting.ViewMode).Read(std::move(lines));
    set.Frame = ReadRanges(head, structure, model);
    if (set.Objects.size() != structure.Frames[0].Objects.size()) {
        head.Fail(
            "all frames need as many objects as the first, or a building that has changed its frame cannot be loaded");
    }
    structure.Frames.push_back(std::move(set));
}

// Writes the length before the items, for lists whose size does not follow from the model's.
template <class List, class Write>
void WriteList(OutputStream& stream, const List& list, Write write) {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(list.size()));
    std::ranges::for_each(list, write);
}

void WriteFrameSet(OutputStream& stream, const FrameSet& set) {
    const auto write = [&](auto value) { StreamUtil::WriteObject(stream, value); };
    const auto serialize = [&](const auto& record) { record.Serialize(stream); };
    WriteList(stream, set.Frame, [&](const auto& range) { std::ranges::for_each(range, write); });
    // Routes, heights, obstacles and borders go out without a length, since the model's size,
    // which WriteStructure writes before the frame sets, settles theirs. The order here is the
    // format of the record.
    for (const ChipStructure::Costs& costs : set.Route) std::ranges::for_each(costs, write);
    std::ranges::for_each(set.Height, write);
    for (const std::vector<int32_t>& groups : set.Groups) WriteList(stream, groups, write);
    std::ranges::for_each(set.Obstacle, write);
    for (const std::array<bool, 2>& edges : set.Borders) std::ranges::for_each(edges, write);

    // The nodes go out as one flat list; type, group and number are set in each node, so the
    // grouping is not lost.
    std::vector<ChipStructure::ChipNode> nodes;
    for (const ChipStructure::NodeGroups& groups : set.Nodes) {
        for (const auto& group : groups) nodes.insert(nodes.end(), group.begin(), group.end());
    }
    WriteList(stream, nodes, serialize);
    WriteList(stream, set.Queue, serialize);
    WriteList(stream, set.Objects, [&](const ChipObject& object) {
        WriteInts(stream, {object.Id, object.Seb, object.Frame});
        write(object.Show), write(object.Play), write(static_cast<uint8_t>(object.Layer));
        WriteInts(stream, {object.PlayEnd, object.PlayWait});
    });
}

}  // namespace

void WriteStructure(OutputStream& stream, Block& block, const Model& model, const MapFolder& folder) {
    ChipStructure structure(nullptr, nullptr);
    std::vector<Line> common;
    for (const std::string_view kind : KINDS) {
        // A kind in the head becomes a line of its own at the same place, so ReadKind treats both
        // forms alike and notices if two are given.
        if (block.head.Take(kind)) common.emplace_back(block.head.Where(), kind);
    }
    structure.Passing = block.head.Take("passing");
    structure.InPriority = block.head.Take("priority");
    block.head.End();

    // Lines above the first "frames" are common, and those below belong to the nearest "frames"
    // above them.
    std::vector<std::pair<Line, std::vector<Line>>> later;
    for (Line& line : block.lines) {
        if (line.Keyword() == "frames") later.emplace_back(line, std::vector<Line>());
        else if (line.Keyword() != "blind") (later.empty() ? common : later.back().second).push_back(line);
        else if (later.empty()) ReadBlind(structure, line);
        else line.Fail("blind holds for all frames: it belongs above the first \"frames\"");
    }
    // Only an "open" among the common lines counts, as passing is kept once for the whole model
    // and not for each frame set. It needs the loop above, since the kind may stand on its own
    // line.
    structure.Passing |= std::ranges::count(common, "open", &Line::Keyword) > 0;
    // Set 0 must be there before the later ones, which are compared with its objects. `common` is
    // passed as a copy because AddFrameSet needs its lines with all their words.
    structure.Frames.push_back(FrameSetReader(structure, model, folder.setting.ViewMode).Read(common));
    for (auto& [head, lines] : later) AddFrameSet(structure, head, lines, common, model, folder);

    // The type is Custom whatever kind was said, as each frame set below carries its routes cell
    // by cell.
    WriteInts(stream, {model.id, static_cast<int32_t>(RouteType::Custom)});
    StreamUtil::WriteBoolean(stream, structure.Passing);
    StreamUtil::WriteBoolean(stream, structure.InPriority);
    WriteInts(stream, {model.capacity, static_cast<int32_t>(structure.BlindStyle), structure.BlindX, structure.BlindY,
                       structure.BlindW, structure.BlindH});
    // The second pair is the size of the routes, with one cell of the ring on every side: a 2x1
    // model has 4x3.
    WriteInts(stream, {model.size.Width, model.size.Height, model.size.Width + 2, model.size.Height + 2});
    WriteList(stream, structure.Frames, [&](const FrameSet& set) { WriteFrameSet(stream, set); });
}

}  // namespace pack
