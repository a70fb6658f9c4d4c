// A building's side of its queues: who is there, and where seats and places lie.
#include <algorithm>
#include <cmath>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/map_object.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/world/world_component.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::At;
using library::Deref;
using library::Dir;
using library::Location;
using library::Point;
using library::PointF;
using library::Rect;
using library::ToInt;
using library::VelmoMath;

namespace {

using Place = std::array<int32_t, 4>;  // x, y, height, facing
using Places = std::vector<Place>;

Point GetPosition(const Place& place) { return {place[0], place[1]}; }

// Directions form a ring in which two steps are half a turn. The argument has to be a real
// direction: -1 would quietly give 1.
int32_t GetOpposite(int32_t dir) { return (dir + 2) % Dir::END; }

// The 0.1 lifts a coordinate that float error left just under a whole pixel, such as 41.98, over
// it before the conversion. The height of a made place is 0.
Place MakePlace(const PointF& at, int32_t dir) { return {ToInt(at.X + 0.1f), ToInt(at.Y + 0.1f), 0, dir}; }

// The distance is compared squared, so one pixel beside the place still counts, but one pixel off
// in both axes gives 2 and doesn't.
bool IsOn(const PointF& point, const Place& place) { return (point - PointF(GetPosition(place))).Length2() <= 1; }

// So far along a way, or its end.
PointF Walk(const std::vector<PointF>& way, float distance) {
    // The way needs at least one point. With two stretches of 10 pixels, a distance of 15 uses up
    // the first and ends halfway along the second; 30 ends at the last point.
    PointF at = way.front();
    for (std::size_t i = 1; i < way.size() && distance > 0; ++i) {
        const PointF stretch = way[i] - way[i - 1];
        const float step = std::min(distance, stretch.Length());
        distance -= step;
        at += stretch.Normalize() * step;
    }
    return at;
}

// Just outside the building, where a mover from `start` would enter it.
Place MakeEntrancePlace(const VfBuilding& building, MapObject* obj, const Point& start) {
    constexpr float DISTANCE = 10;  // pixels
    const VfMap& map = Deref(building.Map());
    Location outside = map.GetCellLocation(start);
    int32_t dir = Dir::UP;
    const RouteMap::Route route = Deref(map.Route).GetRoute(obj, outside.Xi, outside.Yi, building, -1);
    // The route is searched from its end for the last cell before the building. If its last two
    // cells of four lie in the footprint, the second is taken, and the direction leads from it to
    // the third. Without such a cell, the start's own cell and UP remain.
    for (std::size_t i = route.size(); i-- > 0;) {
        if (building.GetFootprint().Contains(route[i].Xi, route[i].Yi)) continue;
        outside = route[i];
        if (i + 1 < route.size()) dir = Dir::GetDirect(outside, route[i + 1], true);
        break;
    }
    const Point from = map.GetCellCenter(outside), to = map.GetCellCenter(outside + Dir::GetCellOffset(dir));
    // The edge is halfway between the two cell centres, and the place lies 10 pixels before it.
    // Centres at (0, 0) and (40, 20) give an edge at (20, 10) and a place near (11, 5.5), facing
    // the building.
    const Point edge = from + (to - from) / 2;
    return MakePlace(PointF(edge) - (to - edge).Normalize() * DISTANCE, dir);
}

// Finds the place behind the last one of a line.
class LineExtension {
public:
    // An empty line needs a seat, which then counts as its last place; MakeQueuePosition sees to
    // that. The line and the queue data are held by reference, so the object may not outlive them.
    LineExtension(const VfMap& map, MapObject* obj, const ChipStructure::QueueData& data, const Places& line,
                  const std::optional<Place>& seat)
        : map_(map),
          obj_(obj),
          data_(data),
          line_(line),
          seat_(seat),
          last_(line.empty() ? *seat : line.back()),
          interval_(data.Interval > 0 ? data.Interval : Deref(map.Setting).QStriahgt),
          dir_(data.PriorityDir) {
        // The queue's own preferred direction comes first, then the one from the last but one
        // place to the last. A straight line that has neither grows away from the way its seat
        // faces.
        if (dir_ == -1 && line.size() >= 2) dir_ = GetDirect(GetPosition(last_) - GetPosition(line[line.size() - 2]));
        if (dir_ == -1 && IsStraight() && seat) dir_ = GetOpposite((*seat)[3]);
    }

    Place Make(const Point& start) const {
        // A straight line that can go on needs no route, so where the mover comes from has no
        // influence here.
        if (IsStraight() && dir_ != -1 && CanGo(dir_)) return Behind(dir_);
        PointF next = Towards(start);
        if (line_.empty()) {
            // The step ended on the seat itself, as it does when the mover stands there or no way
            // is found. The first place is then behind the seat.
            if (IsOn(next, last_)) return Behind(GetOpposite(last_[3]));
        } else if (const std::optional<Place> second = line_.size() >= 2 ? line_[line_.size() - 2] : seat_) {
            // The second is whoever stands before the last one, or the seat if only one stands in
            // line. Equal positions have no direction between them, hence the test of the length.
            const PointF ahead = GetPosition(*second), back = ahead - PointF(GetPosition(last_));
            if (IsOn(next, *second) && back.Length2() > 0) {  // the line would fold back on itself
                // The new target lies from the second towards the last. With the second at (0, 0),
                // the last at (20, 10) and an interval of 10, it is about (8.9, 4.5).
                next = Towards(Point(ahead - back.Normalize() * static_cast<float>(interval_)));
            }
        }
        // If no direction has room either, the taken place is used all the same, so a place always
        // results and people may overlap.
        if (const std::optional<Place> aside = IsTaken(next) ? FindRoom() : std::nullopt) return *aside;
        // Everyone faces the one ahead. If both stand on one spot, GetDirect may give -1, and the
        // facing of the one ahead is taken over.
        const int32_t facing = GetDirect(PointF(GetPosition(last_)) - next);
        return MakePlace(next, facing == -1 ? last_[3] : facing);
    }

private:
    bool IsStraight() const { return data_.Logic == ChipStructure::QueueLogics::Straight; }
    int32_t GetDirect(const PointF& way) const { return map_.GetDirect(way.X, way.Y); }
    Location GetLastCell() const { return map_.GetCellLocation(GetPosition(last_)); }

    Place Behind(int32_t dir) const {
        // An interval of 10 puts the place 20 pixels across and 10 down or up from the last one.
        // It faces back towards that one.
        const Point at = GetPosition(last_) + Dir::GetIsometricOffset(dir) * interval_;
        return {at.X, at.Y, 0, GetOpposite(dir)};
    }

    bool CanGo(int32_t dir) const {
        const Location cell = GetLastCell();
        const VfMapChip* const chip = map_.GetChipFromLocation(cell.Xi, cell.Yi);
        // A step within the cell is always possible. One that leaves it needs a chip there that
        // lets movers out in this direction, so a cell without a chip blocks it.
        return map_.GetCellLocation(GetPosition(Behind(dir))) == cell || (chip && chip->CheckRoute(dir));
    }

    bool IsTaken(const PointF& point) const {
        return std::ranges::any_of(line_, [&](const Place& place) {
            // The radius is interval_ in plain pixels, while neighbours stand about 2.24 times as
            // far apart. At an interval of 10 that is 22.4 against 10, so a regular neighbour
            // doesn't block. The seat is not part of the line and isn't tested.
            return (point - PointF(GetPosition(place))).Length() < static_cast<float>(interval_);
        });
    }

    // For one who comes from the head of the line, or stands at its end already: straight on, or else to a side.
    std::optional<Place> FindRoom() const {
        // The last one faces the place ahead of it, so a turn of 2 leads away from the line, and 1
        // and 3 lead to its sides. A turn of 0 would lead back into the line and is left out.
        for (const int32_t turn : {2, 1, 3}) {
            const int32_t dir = (last_[3] + turn) % Dir::END;
            const PointF at = GetPosition(Behind(dir));
            // Behind and CanGo know nothing of buildings as such, so a place that lies in one is
            // refused here.
            if (CanGo(dir) && !IsTaken(at) && !map_.GetBuilding(at.X, at.Y)) return Behind(dir);
        }
        return std::nullopt;
    }

    // One interval along the way that somebody would walk there.
    PointF Towards(const Point& target) const {
        const PointF from = GetPosition(last_);
        const Location cell = GetLastCell(), goal = map_.GetCellLocation(target);
        // Off the map there is no route to ask for. Returning the last one's own place makes Make
        // see it as taken, or as the seat, and choose a place by direction instead.
        if (!map_.CheckDataRange(cell.Xi, cell.Yi) || !map_.CheckDataRange(goal.Xi, goal.Yi)) return from;
        RouteMap& finder = Deref(map_.Route);
        const RouteMap::Route route = finder.GetRoute(obj_, cell.Xi, cell.Yi, goal.Xi, goal.Yi, dir_);
        // The third cell of the route is far enough to aim at: a route of five cells gives index
        // 2, one of two cells index 1, and an empty one the cell itself.
        const Location near = route.empty() ? cell : route[std::min<std::size_t>(route.size() - 1, 2)];
        // The root of 5 is the length of one step of two pixels across and one down, so an
        // interval of 10 means a walk of 22.4 pixels, as far as Behind goes.
        return Walk(finder.GetObstacleRoute(obj_, from.X, from.Y, near, dir_),
                    std::sqrt(5.f) * static_cast<float>(interval_));
    }

    const VfMap& map_;
    MapObject* const obj_;
    const ChipStructure::QueueData& data_;
    const Places& line_;
    const std::optional<Place> seat_;
    const Place last_;
    const int32_t interval_;  // in steps of two pixels across and one down
    int32_t dir_;             // in which it had best go on; −1: any
};

bool Stays(const MapObject& mover, bool onlyArrived) {
    // A mover still on its way to its seat counts as staying unless onlyArrived is set.
    return !mover.IsWaiting() && (!onlyArrived || mover.targetNodeArrived_);
}

bool HasArrived(const MapObject& mover, bool includingStay) {
    // Without includingStay, only those who wait and have reached their place in the queue count;
    // with it, those who have reached their seat do too.
    return includingStay ? mover.targetNodeArrived_ || mover.targetQueueArrived_
                         : mover.IsWaiting() && mover.targetQueueArrived_;
}

bool StandsIn(const MapObject& mover, int32_t line) {
    return mover.IsWaiting() && mover.targetOuterQueueLocation_ == line;
}

}  // namespace

// --- Seats and places ---------------------------------------------------------------------------------------

int32_t VfBuilding::GetNodeGroupNum() const {
    // A building without a frame set simply has no seats or queues: the getters here answer 0 or
    // null, and callers have to expect that.
    return frameSet_ ? static_cast<int32_t>(frameSet_->UsageNodes().size()) : 0;
}

int32_t VfBuilding::GetUsageNodeNum(int32_t nodeGroup) const {
    return frameSet_ ? static_cast<int32_t>(frameSet_->GetUsageNodes(nodeGroup).size()) : 0;
}

int32_t VfBuilding::GetQueueNodeNum(int32_t nodeGroup) const {
    return frameSet_ ? static_cast<int32_t>(frameSet_->GetQueueNodes(nodeGroup).size()) : 0;
}

int32_t VfBuilding::GetUsageCapacity(int32_t nodeGroup) const {
    return frameSet_ ? frameSet_->GetUsageCapacity(nodeGroup) : 0;
}

const ChipStructure::QueueData* VfBuilding::GetQueueData(int32_t nodeGroup) const {
    return frameSet_ ? frameSet_->GetQueueData(nodeGroup) : nullptr;
}

const ChipStructure::ChipNode* VfBuilding::GetUsageNode(int32_t nodeGroup, int32_t nodeId) const {
    return frameSet_ ? frameSet_->GetUsageNode(nodeGroup, nodeId) : nullptr;
}

void VfBuilding::GetUsagePosition(int32_t nodeGroup, int32_t nodeId, Point& pos, int32_t& dir) const {
    const ChipStructure::ChipNode* const node = GetUsageNode(nodeGroup, nodeId);
    // Node positions are relative to the anchor. If the node doesn't exist, the building's centre
    // and UP stand in for it, so callers get a position in either case.
    pos = node ? GetAnchorPosition() + node->Pos : GetCenter();
    // The height is cleared on purpose of both branches; GetUsageHeight gives a seat's height
    // separately.
    pos.H = 0;
    dir = node ? node->Dir : Dir::UP;
}

Point VfBuilding::GetUsagePosition(int32_t nodeGroup, int32_t nodeId) const {
    Point pos;
    int32_t dir;
    GetUsagePosition(nodeGroup, nodeId, pos, dir);
    return pos;
}

int32_t VfBuilding::GetUsageHeight(int32_t nodeGroup, int32_t nodeId) const {
    const ChipStructure::ChipNode* const node = GetUsageNode(nodeGroup, nodeId);
    return node ? node->Pos.H : 0;
}

void VfBuilding::GetQueuePosition(MapObject* obj, const Point& start, int32_t nodeGroup, int32_t nodeId, Point& pos,
                                  int32_t& dir) {
    // Places are kept once made, so start matters only to the first caller for an index. Later
    // callers get the same place, wherever they come from.
    MakeQueuePosition(obj, start, nodeGroup, nodeId);
    const Place& place = At(At(queuePositions_, nodeGroup), nodeId);
    pos = {place[0], place[1], place[2]};
    dir = place[3];
}

void VfBuilding::GetOuterQueuePosition(MapObject* obj, const Point& start, int32_t nodeGroup,
                                       int32_t outerQueueLocation, int32_t outerQueueIndex, Point& pos, int32_t& dir) {
    // A location of -1 means the building's own queue, where the outer index serves as the node
    // id. In any other location the index plays no part: all who stand there share the centre of
    // the cell.
    if (outerQueueLocation == -1) return GetQueuePosition(obj, start, nodeGroup, outerQueueIndex, pos, dir);
    const auto& [xi, yi, facing] = At(outerQueueLocations_, outerQueueLocation);
    pos = Deref(map_).GetCellCenter(xi, yi);
    dir = facing;
}

void VfBuilding::MakeQueuePosition(MapObject* obj, const Point& start, int32_t nodeGroup, int32_t nodeId) {
    constexpr int32_t MOST = 1000;  // only a damaged save asks for more, and all places before it would be made
    for (const int32_t number : {nodeGroup, nodeId}) {
        if (number >= MOST) library::ThrowOutOfRange(number, MOST);
    }
    // This has to come before the reference to the line is taken, since growing the outer vector
    // may move the lines.
    if (nodeGroup >= std::ssize(queuePositions_)) queuePositions_.resize(static_cast<std::size_t>(nodeGroup) + 1);
    Places& line = At(queuePositions_, nodeGroup);
    if (nodeId < std::ssize(line)) return;

    const auto to_place = [anchor = GetAnchorPosition()](const ChipStructure::ChipNode& node) {
        return Place{anchor.X + node.Pos.X, anchor.Y + node.Pos.Y, node.Pos.H, node.Dir};
    };
    const auto nodes = Deref(core_).GetQueueNodes(frame_, nodeGroup);
    const ChipStructure::QueueData* const data = GetQueueData(nodeGroup);
    const ChipStructure::ChipNode* const node = GetUsageNode(nodeGroup, 0);
    // The group's first seat is the head of the line, from which it grows when the model has no
    // queue nodes.
    const std::optional<Place> seat = node ? std::optional(to_place(*node)) : std::nullopt;
    // With data, this holds only if the place asked for is the first after the model's nodes: with
    // 3 nodes, that is nodeId 3. Without data, every place beyond the nodes is at the entrance.
    const bool is_entrance =
        !data || (nodeId == std::ssize(nodes) && data->Point == ChipStructure::QueuePoints::Outside);
    // Each place builds on those before it, so gaps are filled in order: with 2 places made and
    // nodeId 4, the places 2, 3 and 4 are added.
    while (std::ssize(line) <= nodeId) {
        if (line.size() < nodes.size()) line.push_back(to_place(nodes[line.size()]));
        else if (is_entrance || (line.empty() && !seat)) line.push_back(MakeEntrancePlace(*this, obj, start));
        else line.push_back(LineExtension(Deref(map_), obj, *data, line, seat).Make(start));
    }
}

void VfBuilding::RemoveQueuePositions(int32_t nodeGroup, int32_t beginQueueIndex) {
    if (nodeGroup < 0 || nodeGroup >= std::ssize(queuePositions_)) return;
    Places& line = At(queuePositions_, nodeGroup);
    // Places are only cut off, never added: of 5 places, a begin of 2 leaves 2, a begin of 9
    // leaves all, and a negative one leaves none. Those removed are made anew when next asked for.
    line.resize(std::min(line.size(), static_cast<std::size_t>(std::max(beginQueueIndex, 0))));
}

// --- Who is there -------------------------------------------------------------------------------------------

void VfBuilding::AddVisitor(MapObject& mover) {
    // Inserting before the first one with a greater order keeps the visitors sorted by WorldOrder;
    // among equals, the newcomer goes last.
    const auto later = [&](const MapObject* other) { return other->WorldOrder() > mover.WorldOrder(); };
    visitors_.insert(std::ranges::find_if(visitors_, later), &mover);
    NoteVisitors();
}

void VfBuilding::NoteLineChange() {
    // The counter marks that lines may have changed, and visitors are woken so that they can
    // react. ResetObjects and StartWorking both rely on it.
    ++lineChanges_;
    for (MapObject* const visitor : visitors_) visitor->Wake();
}

void VfBuilding::RemoveVisitor(const MapObject& mover) {
    // Erasing a mover that isn't listed does nothing, though NoteVisitors still runs.
    std::erase(visitors_, &mover);
    NoteVisitors();
}

template <class Test>
int32_t VfBuilding::CountVisitors(std::optional<int32_t> nodeGroup, bool searchTask, bool seats, Test test) const {
    int32_t total = 0;
    const auto count = [&](const MapObject& mover) {
        total += seats ? mover.GetRequiredSeats(*this, nodeGroup.value_or(-1)) : 1;
    };
    // Returning false makes FindVisitor go on to the next one, so it serves as a loop here and its
    // result is ignored.
    FindVisitor(nodeGroup, [&](const MapObject& mover) {
        if (test(mover)) count(mover);
        return false;
    });
    if (!searchTask) return total;
    for (const MapObject* const mover : Deref(map_).GetObjects<MapObject>()) {
        // Those who already head for this building and group were dealt with above and would count
        // twice. One who heads for another group of it can still count here if its task searches
        // this one. The test isn't applied to searchers.
        const bool is_visitor = mover->TargetBuild() == this && (!nodeGroup || mover->targetNodeGroup_ == *nodeGroup);
        if (!is_visitor && mover->task_ && mover->task_->SearchQueue(this, nodeGroup.value_or(-1))) count(*mover);
    }
    return total;
}

template <class Test>
std::vector<MapObject*> VfBuilding::ListVisitors(std::optional<int32_t> nodeGroup, Test test) const {
    std::vector<MapObject*> movers;
    FindVisitor(nodeGroup, [&](MapObject& mover) {
        if (test(mover)) movers.push_back(&mover);
        return false;
    });
    // Movers with the same queue index stay in the order in which FindVisitor met them.
    std::ranges::stable_sort(movers, {}, &MapObject::targetQueueIndex_);
    return movers;
}

int32_t VfBuilding::GetStayNum(std::optional<int32_t> nodeGroup, bool onlyArrived, bool includingRequestedSeats) const {
    return CountVisitors(nodeGroup, false, includingRequestedSeats,
                         [=](const MapObject& mover) { return Stays(mover, onlyArrived); });
}

int32_t VfBuilding::GetQueueNum(std::optional<int32_t> nodeGroup, bool includingStay, bool searchTask,
                                bool includingRequestedSeats) const {
    return CountVisitors(nodeGroup, searchTask, includingRequestedSeats,
                         [=](const MapObject& mover) { return includingStay || mover.IsWaiting(); });
}

int32_t VfBuilding::GetQueueArrivedNum(std::optional<int32_t> nodeGroup, bool includingStay, bool searchTask,
                                       bool includingRequestedSeats) const {
    return CountVisitors(nodeGroup, searchTask, includingRequestedSeats,
                         [=](const MapObject& mover) { return HasArrived(mover, includingStay); });
}

int32_t VfBuilding::GetOuterQueueNum(int32_t nodeGroup, int32_t outerLocation) const {
    return CountVisitors(nodeGroup, false, false,
                         [=](const MapObject& mover) { return StandsIn(mover, outerLocation); });
}

int32_t VfBuilding::GetLastQueueIndex(int32_t nodeGroup) const {
    const std::vector<MapObject*> movers = GetQueueObjects(nodeGroup, true);
    // This is the index after the highest one, so 0, 1 and 3 give 4. With nobody there it is -1,
    // not 0, and callers have to tell the two apart.
    return movers.empty() ? -1 : movers.back()->targetQueueIndex_ + 1;
}

int32_t VfBuilding::GetLastOuterQueueIndex(int32_t nodeGroup, int32_t outerLocation) const {
    int32_t last = -1;
    // The list is sorted by the index in the building's own queue, not the outer one, so the
    // highest has to be searched for.
    for (const MapObject* const mover : GetQueueObjects(nodeGroup, false)) {
        if (StandsIn(*mover, outerLocation)) last = std::max(last, mover->targetOuterQueueIndex_ + 1);
    }
    return last;
}

std::vector<MapObject*> VfBuilding::GetQueueObjects(std::optional<int32_t> nodeGroup, bool includingStay) const {
    return ListVisitors(nodeGroup, [=](const MapObject& mover) { return includingStay || mover.IsWaiting(); });
}

MapObject* VfBuilding::GetQueueObject(int32_t nodeGroup) const {
    const std::vector<MapObject*> movers = GetQueueObjects(nodeGroup, true);
    // Those who stay are included, so the one with the lowest index may already have a seat.
    return movers.empty() ? nullptr : movers.front();
}

MapObject* VfBuilding::GetQueueObject(int32_t nodeGroup, int32_t index) const {
    return FindVisitor(nodeGroup, [=](const MapObject& mover) { return mover.targetQueueIndex_ == index; });
}

MapObject* VfBuilding::GetOuterQueueObject(int32_t nodeGroup, int32_t outerLocation, int32_t index) const {
    // Unlike GetOuterQueueNum, this doesn't ask whether the mover is waiting.
    return FindVisitor(nodeGroup, [=](const MapObject& mover) {
        return mover.targetOuterQueueLocation_ == outerLocation && mover.targetOuterQueueIndex_ == index;
    });
}

std::vector<MapObject*> VfBuilding::GetStayObjects(int32_t nodeGroup, bool onlyArrived) const {
    // A mover that isn't waiting but has no seat assigned yet, with a node id of -1, is left out,
    // though GetStayNum counts it.
    return ListVisitors(nodeGroup,
                        [=](const MapObject& mover) { return Stays(mover, onlyArrived) && mover.targetNodeId_ != -1; });
}

MapObject* VfBuilding::GetStayObject(int32_t nodeGroup, bool onlyArrived) const {
    // This gives the first match in FindVisitor's order, which need not be the one with the lowest
    // queue index.
    return FindVisitor(nodeGroup,
                       [=](const MapObject& mover) { return Stays(mover, onlyArrived) && mover.targetNodeId_ != -1; });
}

MapObject* VfBuilding::GetStayObject(int32_t nodeGroup, int32_t nodeId, bool onlyArrived) const {
    return FindVisitor(
        nodeGroup, [=](const MapObject& mover) { return Stays(mover, onlyArrived) && mover.targetNodeId_ == nodeId; });
}

// --- What it hides ------------------------------------------------------------------------------------------

bool VfBuilding::CheckBlindArea(float x, float y) const {
    using Styles = ChipStructure::BlindStyles;
    const ChipStructure* const structure = core_ ? core_->Structure() : nullptr;
    if (!structure || structure->BlindStyle == Styles::None) return false;
    const VfMap& map = Deref(map_);
    const Rect cells = GetFootprint();
    // This style goes by whole cells; the others test a shape drawn over the footprint.
    if (structure->BlindStyle == Styles::All) {
        const Location cell = map.GetCellLocation(x, y);
        return cells.Contains(cell.Xi, cell.Yi);
    }

    // These are the corners of the footprint's diamond. With a step of (20, 10) and a single cell
    // at (0, 0), top is (20, 0), right (40, 10), left (0, 10) and bottom (20, 20).
    const Point step = map.GetViewMode().XStep;
    const Point top = map.GetCellPosition(cells.X, cells.Y) + Point(step.X, 0);
    const Point right = map.GetCellPosition(xi_, cells.Y) + Point(2 * step.X, step.Y);
    const Point left = map.GetCellPosition(cells.X, yi_) + Point(0, step.Y);
    const Point bottom = map.GetCellPosition(xi_, yi_) + Point(step.X, 2 * step.Y);
    // The triangle covers the upper half of the diamond and leaves out the bottom corner.
    if (structure->BlindStyle == Styles::Half)
        return VelmoMath::IsContainPoint(std::array<PointF, 3>{top, right, left}, x, y);
    if (structure->BlindStyle != Styles::Custom) return false;

    int32_t w = structure->BlindW, h = structure->BlindH;
    // A model with only two rotations has its sides exchanged when turned from its base, so the
    // two extents change places too.
    if (GetRotation() != -1 && GetRotation() != GetRotationBase() && core_->GetRotationNum() == 2) std::swap(w, h);
    const auto part = [](const Point& from, const Point& to, int32_t percent) {
        // Multiplying before dividing matters with whole numbers: 25 percent of 40 is 10, while 25
        // / 100 alone would be 0.
        return from + (to - from) * percent / 100;
    };
    // Measured from the other end, 100 - w is the point at w percent from the top. So w is where
    // the area ends, not how long it is: a BlindX of 20 with a w of 60 covers 20 to 60 percent of
    // the edge. The same goes for h.
    const Point a1 = part(top, right, structure->BlindX), a2 = part(right, top, 100 - w);
    const Point c1 = part(left, bottom, structure->BlindX), c2 = part(bottom, left, 100 - w);
    // The corners go round the outline in order, which a polygon test depends on.
    const std::array<PointF, 4> area = {part(a1, c1, structure->BlindY), part(a2, c2, structure->BlindY),
                                        part(c2, a2, 100 - h), part(c1, a1, 100 - h)};
    return VelmoMath::IsContainPoint(area, x, y);
}

}  // namespace framework
