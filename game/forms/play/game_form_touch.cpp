// What a finger on the map means. The camera asks here first, and is told which of its own gestures are left to it.
#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/resources/r.h"
#include "game/state/app_data.h"
#include "game/town/buildings/building.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/canvas.h"
#include "library/app/touch/touch_event.h"
#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/media/seb.h"
#include "library/types/geometry/velmo_math.h"

namespace game {

using library::Location;
using library::Point;
using library::PointF;
using library::ToInt;
using library::TouchEvent;

namespace {

// In pixels of the map, standing on the feet. GetHumans widens it by the finger's margin.
constexpr library::Size WALKER_BOX(16, 26);
// Pixels of the screen.
constexpr library::Size FINGER_MARGIN(12, 8);
constexpr int32_t TIP_REACH = 60;
constexpr int32_t BUTTON_SLIP = 3;  // after which a press becomes a drag

// Sorts the choice from left to right. A cell with a building counts by the middle of the whole
// building. A person must still be there, as the reference is followed without a check.
int32_t GetTargetX(const TouchChoice::Target& target) {
    if (MapChip* const* const chip = std::get_if<MapChip*>(&target))
        return (*chip)->Building() ? (*chip)->Building()->GetCenter().X : (*chip)->GetCenter().X;
    return ToInt(std::get<Human::HumanRef>(target)->Position.X);
}

// A small plant that can be turned four ways fills one quarter of its cell, which its frame names.
bool IsOnPlant(const GameMap& map, const MapChip& chip, const Point& place) {
    const ChipModel* const model = chip.Model();
    if (!model || !model->Check(ChipModel::FLAG_GARDEN) || model->GetSize(chip.Frame()) != library::Size(1, 1))
        return true;
    // Plants with fewer turns than there are directions count for the whole cell.
    if (library::Deref(model->Core()).GetRotationNum() < library::Dir::END) return true;
    const PointF cell = map.GetCellLocationF(place);
    const bool is_right = cell.X - std::floor(cell.X) > 0.5f, is_low = cell.Y - std::floor(cell.Y) > 0.5f;
    // The frames run round the cell from its low corner: 0, then 1 at high X, 2 at high X and Y, 3
    // at high Y. A fraction of 0.7 in X and 0.2 in Y belongs to frame 1. Exactly 0.5 still counts
    // as the lower half.
    return chip.Frame() == (is_low ? (is_right ? 2 : 3) : (is_right ? 1 : 0));
}

// As it is drawn into the map, with whoever stands in it. A building site shows no picture of its own.
bool IsSeenAt(const Building& building, const Point& place) {
    // The picture hangs at the building's right bottom cell, and Covers wants the point relative
    // to it.
    const MapChip* const anchor = building.Map()->GetMapChipFromLocation(building.RightBottom());
    library::Seb* const picture = library::Deref(building.Core()).GetSeb();
    if (!anchor || building.IsWorking() || building.IsBroken()) return false;
    if (building.HasObjectAt(place)) return true;
    if (!picture) return false;
    // A mirrored picture starts one cell's width farther along, which is twice STEP_X.
    const int32_t mirrored = library::Seb::IsFlipFrame(building.Frame()) ? 2 * GameMap::STEP_X : 0;
    return picture->Covers(building.Frame(), place - Point(anchor->X() + mirrored, anchor->Y()));
}

// The foremost wall that is seen there.
MapChip* FindWall(const GameMap& map, const Point& place) {
    constexpr int32_t TALLEST = 40;
    const ChipModel& wall = ChipModel::Get(ChipModel::ID_WALL);
    // A wall stands up from its cell, so the one seen here may have its ground up to 40 pixels
    // lower. The search goes from the lowest, foremost cell upwards, and the first picture that
    // covers the place wins.
    for (int32_t below = TALLEST; below >= 0; below -= GameMap::STEP_Y) {
        MapChip* const chip = map.GetMapChipFromLocation(map.GetCellLocation(place + Point(0, below), false));
        if (!chip || chip->Model() != &wall) continue;
        if (wall.Core()->GetSeb()->Covers(chip->Frame(), place - Point(chip->X(), chip->Y()))) return chip;
    }
    return nullptr;
}

// The diagonal of its foremost cell below that place, or of the nearest one if it leans out over its ground there. What
// stands farther to the front is drawn over it.
int32_t GetFront(const Building& building, int32_t x) {
    // The greater Xi + Yi, the nearer to the viewer. INT32_MIN remains if the footprint yields no
    // cell, which places such a building behind all others.
    int32_t front = INT32_MIN, left = INT32_MAX, right = INT32_MIN;
    const library::Rect cells = building.GetFootprint();
    building.Map()->ForEachCell(cells, [&](const framework::VfMapChip& cell) {
        // A cell is 2 * STEP_X wide. With a STEP_X of 10, one at X 100 would reach from 100 to
        // 119, hence the minus one.
        left = std::min(left, cell.X()), right = std::max(right, cell.X() + 2 * GameMap::STEP_X - 1);
    });
    // Brings a place beside the footprint to its nearest column. The inner max keeps the bounds in
    // order when no cell was visited, as clamp is undefined if the upper one is the smaller.
    x = std::clamp(x, left, std::max(left, right));
    building.Map()->ForEachCell(cells, [&](const framework::VfMapChip& cell) {
        if (x >= cell.X() && x < cell.X() + 2 * GameMap::STEP_X) front = std::max(front, cell.Xi() + cell.Yi());
    });
    return front;
}

}  // namespace

// A new touch is ignored while touchDisableWait_ runs, but leaving and cancelling get through
// regardless, so the camera's gestures are given back.
void GameForm::OnTouchCamera(int32_t type, const TouchEvent& e) {
    switch (type) {
    case TouchEvent::TYPE_DOWN:
        if (drag_.touchDisableWait_ == 0) OnTouchDown({e.x, e.y});
        break;
    case TouchEvent::TYPE_UP:
        if (library::Config::Platform() == library::Config::Platforms::x86) pointing_.drawSelectFrame_ = false;
        break;
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_CANCEL: EndTouch(); break;
    case TouchEvent::TYPE_GRID_DRAG:
        // A finger that began on a tip goes on collecting as it slides over others.
        if (touchPickMode_) PickTip(e.x, e.y);
        if (drag_.touchDisableWait_ > 0) break;
        // Once the finger drags, it no longer means whatever it came down on.
        ForgetTouched();
        pointing_.focus_ = nullptr;
        break;
    case TouchEvent::TYPE_CLICK:
        // The pair of a held cursor and a disabled click comes from TouchCursor, when the finger
        // caught the cursor from just outside. Such a tap must not decide, so the drag is ended
        // instead.
        if (drag_.touchBuildDrag_ && !world_->Camera.ClickEnable && world_->Camera.IsTap()) LetGoOfCursor();
        break;
    case TouchEvent::TYPE_ON: display_.constructBlinkWait_ = 0; break;
    default: break;
    }
}

// Leaves focus_ alone; the callers decide about that themselves.
void GameForm::ForgetTouched() {
    choice_.touchChoiceOn_ = false;
    pointing_.onTouchHuman_ = nullptr;
    pointing_.onTouchChip_ = nullptr;
}

void GameForm::OnTouchDown(const Point& place) {
    ForgetTouched();
    pointing_.onTouchTime_ = library::JSystem::CurrentTimeMillis();
    drag_.touchBuildDragFrame_ = 0;
    drag_.touchBuildDragEnd_ = Point::Null;
    framework::Camera& camera = world_->Camera;
    // TouchCursor or a picked tip may have switched this off during the last touch, and EndTouch
    // does not switch it on again.
    camera.MoveToTouchEnable = true;

    // The order matters. PickTip collects as a side effect of being asked, and it comes before
    // TouchTown so that a medal in reach is taken rather than the building under it selected.
    if (IsCursorState()) {
        TouchCursor(place);
    } else if (state_ == STATE_MAIN && PickTip(place.X, place.Y)) {
        touchPickMode_ = true;
        camera.SwipeEnable = camera.ClickEnable = camera.MoveToTouchEnable = false;
    } else if (state_ == STATE_MAIN) {
        TouchTown(place);
    }
    // The focus survives only if the finger came down on that same person.
    if (pointing_.focus_ != pointing_.onTouchHuman_) pointing_.focus_ = nullptr;
}

void GameForm::TouchTown(const Point& place) {
    const std::vector<Human*> humans = GetHumans(place.X, place.Y);
    // The person whom the camera follows wins over others at the same spot. Returning here skips
    // the Follow(nullptr) at the end, so the camera stays with him.
    if (Human* const followed = GetFollowedHuman(); std::ranges::count(humans, followed) > 0)
        return TouchHuman(*followed);

    framework::Cursor& pointer = library::Deref(world_->CursorObject());
    MapChip* const chip = GetTouchCell(place.X, place.Y);
    const bool has_screen = chip && chip->Check(ChipModel::FLAG_SELECT);
    Human* const kept = dynamic_cast<Human*>(pointer.KeepObject().get());
    // A mouse that has just slipped off somebody still means him.
    const bool means_kept = !world_->Camera.FollowTarget() && !(has_screen && pointer.CheckFocusable(chip->Building()));
    // The nearest person comes first, then the one the cursor still holds, and only then the cell.
    Human* const human = !humans.empty() ? humans.front() : means_kept ? kept : nullptr;
    if (kept && kept != human && pointer.CheckFocusable(human)) pointer.ResetKeepObject();

    const bool is_candidate = has_screen && apdat_->Map().CheckLot(chip->Xi(), chip->Yi());
    // The choice opens in addition to the plain touch below, which still settles on the first
    // person. One person and one selectable cell on the lot make two, and so do two people without
    // a cell.
    if (humans.size() + (is_candidate ? 1 : 0) >= 2) OpenChoice(place, is_candidate ? chip : nullptr, humans);
    if (human) {
        TouchHuman(*human);
    } else if (chip) {
        pointing_.onTouchChip_ = chip;
        ShowSelectFrame();
        if (kept) pointer.ResetKeepObject();
    }
    Follow(nullptr);
}

// The frame around a cell and the effect on a person exclude each other, so the frame goes first.
void GameForm::TouchHuman(Human& human) {
    pointing_.drawSelectFrame_ = false;
    pointing_.onTouchHuman_ = &human;
    MyEffect::AddHuman(human);
}

void GameForm::OpenChoice(const Point& place, MapChip* chip, std::span<Human* const> humans) {
    choice_.touchChoiceOn_ = true;
    choice_.touchChoiceFrame_ = 0;
    choice_.touchChoicePoint_ =
        Point(world_->GetScreenPosition(static_cast<float>(place.X), static_cast<float>(place.Y)));
    choice_.touchChoiceTargets_.clear();
    if (chip) choice_.touchChoiceTargets_.emplace_back(chip);
    for (Human* human : humans) choice_.touchChoiceTargets_.emplace_back(Human::HumanRef(human));
    // Stable, so targets at the same x keep the order in which they were added: the cell first,
    // then the people from the nearest on.
    std::ranges::stable_sort(choice_.touchChoiceTargets_, {}, GetTargetX);
}

void GameForm::CloseStaleChoice() {
    // Counted from the finger's coming down, as OnTouchDown noted it.
    const bool is_over = library::JSystem::MillisecondsSince(pointing_.onTouchTime_) >= TouchChoice::SHOWN;
    if (!IsActive() || state_ != STATE_MAIN || is_over) choice_.touchChoiceOn_ = false;
}

void GameForm::Choose(const TouchChoice::Target& target) {
    choice_.touchChoiceOn_ = false;
    if (MapChip* const* const chip = std::get_if<MapChip*>(&target)) {
        pointing_.onTouchChip_ = nullptr;
        world_->SetCursor((*chip)->GetCenter());
        ShowSelectFrame();
        SelectChip(**chip);
    } else if (Human* const human = std::get<Human::HumanRef>(target)) {
        // Reached only if the reference still yields somebody. Otherwise the choice closes and
        // nothing is selected.
        TouchHuman(*human);
        SelectHuman(*human);
    }
}

// On what hangs at the cursor the finger drags that, and a tap decides. Beside it, it drags the view, and a tap on the
// town's land brings the cursor there. A finger that misses it by a little can drag it too, but taps what it hits.
void GameForm::TouchCursor(const Point& place) {
    const GameMap& map = apdat_->Map();
    framework::Camera& camera = world_->Camera;
    Location anchor = lastCursorLocation_ ? lastCursorLocation_ : GetCursorLocation();
    library::Size size = command_.buildModel_ ? GetCursorSize(GetPlacement()) : library::Size(1, 1);
    // While the player has yet to pick the building to be moved, the whole building under the
    // cursor can be grabbed, not just one cell.
    const bool is_picking = state_ == STATE_REPLACE && !command_.replaceFrom_ && !command_.replaceRangeMode_;
    if (const Building* const building = is_picking ? map.GetBuildingFromLocation(anchor.Xi, anchor.Yi) : nullptr) {
        anchor = building->RightBottom();
        size = building->GetSize();
    }
    const library::Rect cells = GetFootprint(anchor, size);
    const Location touched = GetPointedCell(place);
    const bool is_inside = cells.Contains(touched.Xi, touched.Yi);
    const PointF finger(place);
    // Inside its cells the finger drags and may tap. Just outside, where CheckCellTouch still
    // agrees, it drags but its tap does not decide. Farther off it swipes the view. After a slide
    // from a button it never takes hold of the cursor.
    drag_.touchBuildDrag_ = !drag_.forceTouch_ && (is_inside || map.CheckCellTouch(cells.X, cells.Y, cells.Width,
                                                                                   cells.Height, finger.X, finger.Y));
    if (drag_.touchBuildDrag_) {
        camera.SwipeEnable = false;
        // Keeps the grip where the finger took it. With the centre at (200, 120) and the finger at
        // (190, 125) the offset is (10, -5), which added to the finger gives the centre again.
        drag_.buildDragOffset_ = map.GetCellCenter(anchor) - place;
    }
    if (!drag_.touchBuildDrag_ || !is_inside) {
        camera.ClickEnable = false;
        camera.MoveToTouchEnable = IsWorthTapping(touched);
    }
}

// The wall and the land behind it are, for the commands that work there.
bool GameForm::IsWorthTapping(const Location& cell) const {
    const GameMap& map = apdat_->Map();
    // The player's lot is worth a tap for each command. Beyond it, developing asks about the land,
    // placing a gate accepts a wall, and other commands accept a gate already standing where they
    // are permitted.
    if (map.CheckLot(cell.Xi, cell.Yi)) return true;
    if (state_ == STATE_DEVELOP) return CanDevelop(map, cell);
    const MapChip* const chip = map.GetMapChipFromLocation(cell);
    if (IsPlacing())
        return chip && command_.buildModel_->Check(ChipModel::FLAG_GATE) && chip->ModelId() == ChipModel::ID_WALL;
    return chip && chip->Check(ChipModel::FLAG_GATE) && CheckBuildPermission(cell);
}

void GameForm::LetGoOfCursor() {
    // The cursor's point is asked for before the offset and the flag are cleared; keep this order.
    // On a second call the flag is already down and the cursor stays where it is.
    if (drag_.touchBuildDrag_) world_->SetCursor(GetCursorPoint());
    drag_.buildDragOffset_ = {};
    drag_.touchBuildDrag_ = false;
    world_->Camera.SwipeEnable = true;
}

void GameForm::EndTouch() {
    // Comes first, because touchBuildDragEnd_ records the cursor after it has been set down.
    LetGoOfCursor();
    drag_.forceTouch_ = false;
    drag_.touchBuildDragEnd_ = world_->Cursor();
    world_->Camera.SwipeEnable = world_->Camera.ClickEnable = true;
}

// --- The command's buttons ----------------------------------------------------------------------------------

void GameForm::ClickCommand(int32_t command) {
    switch (command) {
    // Sent as a key press, so the button and the key take the same way. A command not named here
    // returns to the menu.
    case BUILDCMD_OK: GetCanvas().KeyClick(library::Canvas::KEY_SELECT); break;
    case BUILDCMD_ROT: Rotate(); break;
    case BUILDCMD_SHIKIGAMI: ChangeShikigami(); break;
    default: ReturnToMenu();
    }
}

// The buttons lie on the map: a finger that slides off one meant to drag that.
void GameForm::OnTouchCommand(const TouchEvent& e) {
    // Once the slide has gone to the camera, the buttons ignore the rest of the touch. EndTouch
    // clears the flag.
    if (drag_.forceTouch_) return;
    Point& down = touchDownPoint_;
    switch (e.type) {
    case TouchEvent::TYPE_DOWN: down = {e.x, e.y}; break;
    case TouchEvent::TYPE_UP: down = Point::Null; break;
    case TouchEvent::TYPE_CLICK: ClickCommand(e.component->value); break;
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_DRAG:
        // Three pixels on either axis are still a press; four on one of them make a drag. Without
        // a noted start there is nothing to measure from.
        if (!down || (std::abs(e.x - down.X) <= BUTTON_SLIP && std::abs(e.y - down.Y) <= BUTTON_SLIP)) break;
        // The camera gets the way covered since the press in one piece, so the map catches up with
        // the finger.
        world_->Camera.TouchDown();
        world_->Camera.TouchDragCamera(e.x - down.X, e.y - down.Y);
        drag_.forceTouch_ = true;
        down = Point::Null;
        break;
    default: break;
    }
}

// --- What lies at a point -----------------------------------------------------------------------------------

std::vector<Human*> GameForm::GetHumans(int32_t x, int32_t y) const {
    const bool is_mouse = GetCanvas().GetCurrentInputDevice() == library::Canvas::InputDevices::Mouse;
    const auto get_margin = [&](int32_t finger) {
        // Turns pixels of the screen into those of the map. At a zoom of 200 the 12 become 6 for a
        // finger and 3 for a mouse. With the keys there is no margin.
        return IsKeyMode() ? 0 : finger * 100 / world_->Camera.Zoom() / (is_mouse ? 2 : 1);
    };
    const int32_t margin_x = get_margin(FINGER_MARGIN.Width), margin_y = get_margin(FINGER_MARGIN.Height);

    std::vector<Human*> hits;
    for (Human* human : world_->GetObjects<Human>()) {
        const Location cell = human->GetLocation();
        if (!human->Visible() || !human->CanSelect() || !apdat_->Map().CheckLot(cell.Xi, cell.Yi)) continue;
        const PointF& feet = human->Position;
        const int32_t top = ToInt(feet.Y - feet.H) - human->GetFloorHeight() - WALKER_BOX.Height;
        // With the feet at x 100 and a margin of 6, the box starts at 86 and is 28 wide.
        const library::Rect box(ToInt(feet.X) - WALKER_BOX.Width / 2 - margin_x, top - margin_y,
                                WALKER_BOX.Width + 2 * margin_x, WALKER_BOX.Height + 2 * margin_y);
        if (box.Contains(x, y)) hits.push_back(human);
    }
    // The nearest head comes first, and callers that want one person take the front. Squared
    // distances are enough for comparing.
    std::ranges::stable_sort(hits, {}, [&](const Human* human) {
        const PointF head(human->Position.X, human->Position.Y - human->Position.H - WALKER_BOX.Height);
        const Point way(head - PointF(Point(x, y)));
        return way.Dot(way);
    });
    return hits;
}

Human* GameForm::GetHuman(int32_t x, int32_t y) const {
    const std::vector<Human*> humans = GetHumans(x, y);
    return humans.empty() ? nullptr : humans.front();
}

// What is seen there, or else whose ground it is.
MapChip* GameForm::GetTouchCell(int32_t x, int32_t y) const {
    const GameMap& map = apdat_->Map();
    const Building* seen = nullptr;
    for (const Building* building : map.AllBuildings().Copy()) {
        // Of several buildings seen at the point, the one farthest to the front at this very x is
        // meant, since long buildings may overlap differently along their width.
        if (IsSeenAt(*building, {x, y}) && (!seen || GetFront(*building, x) > GetFront(*seen, x))) seen = building;
    }
    MapChip* const wall = FindWall(map, {x, y});
    // A wall must lie strictly farther to the front than the building to win. A building is then
    // named by its right bottom cell, the same one at which its picture hangs.
    if (wall && (!seen || wall->Xi() + wall->Yi() > GetFront(*seen, x))) return wall;
    if (seen) return map.GetMapChipFromLocation(seen->RightBottom());
    MapChip* const chip = map.GetMapChipFromLocation(map.GetCellLocation(Point(x, y), true));
    // Nothing was seen, so the ground counts. Beside a quarter-cell plant the answer is null, not
    // the plant's cell.
    return chip && IsOnPlant(map, *chip, {x, y}) ? chip : nullptr;
}

bool GameForm::PickTip(int32_t x, int32_t y) {
    // The reach stays the same on the screen: at a zoom of 200, 60 pixels there are 30 on the map.
    const int32_t reach = TIP_REACH * 100 / world_->Camera.Zoom();
    const library::Rect medal = R::Game::TipMedal().GetBRect();
    bool has_picked = false;
    for (Building* building : apdat_->Map().AllBuildings().Copy()) {
        if (!building->CheckTip()) continue;
        const Point top(building->GetFukidashiPosition());
        const Point way(x - top.X, y - (top.Y - top.H + medal.Y + medal.Height / 2));
        // The distance is tested first, so a building out of reach is not asked to give up its
        // tip. The loop does not stop at a hit, and one touch can collect from several buildings.
        if (way.Dot(way) < reach * reach && building->PickTip()) has_picked = true;
    }
    return has_picked;
}

}  // namespace game
