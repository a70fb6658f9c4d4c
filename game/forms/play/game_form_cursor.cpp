// The cursor: which cell it means, how keys move it, and how it glides to what the game wants to show.
#include <algorithm>

#include "framework/script/script_engine.h"
#include "framework/world/world_component.h"
#include "game/data/chip_model.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "library/app/canvas.h"
#include "library/types/graph.h"

namespace game {

using library::Location;
using library::Point;

namespace {

// The glide reaches its target when catchFrame_ equals this, so the value has to stay below
// CATCH_FRAMES or the state would end before the cursor arrives.
constexpr int32_t GLIDE_FRAMES = 5;
constexpr int32_t CATCH_FRAMES = 6, ARRIVAL_FRAMES = 30;  // until the state ends
constexpr int32_t CURSOR_HUMAN_TICKS = 100;
constexpr int32_t FOCUS_TICKS = 6;  // that a walker keeps the focus after the cursor has left him

// The bars at the top and the bottom of the screen.
constexpr int32_t TOP_MARGIN = 20, BOTTOM_MARGIN = 18;

constexpr int32_t SCROLL_EDGE = 24, SCROLL_BOTTOM_BAR = 22;  // pixels of the screen

Point GetChest(const Human& human) {
    const Point feet(human.Position);
    return {feet.X, feet.Y - feet.H - 10};
}

// Faster the longer it lasts. Two directions together run along the streets.
Point GetScrollStep(int32_t sign_x, int32_t sign_y, int32_t ticks) {
    // Diagonal steps keep two across to one down: at tick 10, signs 1 and -1 give (8, -4). The
    // divisor needs even step values to hold that slope exactly.
    if (sign_x != 0 && sign_y != 0) {
        const int32_t step = ticks <= 3 ? 4 : ticks <= 20 ? 8 : 10;
        return {sign_x * step, sign_y * (step / 2)};
    }
    return Point(sign_x, sign_y) * (ticks <= 3 ? 3 : ticks <= 20 ? 6 : 12);
}

}  // namespace

// The zoom is a percentage, so 300 free pixels at zoom 200 show 150 units of the world.
// Multiplying before dividing keeps the integer result exact to the last unit.
int32_t GameForm::GetGameWidth() const { return (view_->GetGameWidth() - VIEW_X) * 100 / world_->Camera.Zoom(); }

int32_t GameForm::GetGameHeight() const { return (view_->GetGameHeight() - VIEW_Y) * 100 / world_->Camera.Zoom(); }

library::Rect GameForm::GetOpenScreen() const {
    return {0, TOP_MARGIN, view_->GetGameWidth(), view_->GetGameHeight() - TOP_MARGIN - BOTTOM_MARGIN};
}

Point GameForm::GetCursorPoint() const {
    return world_->Cursor() + (drag_.touchBuildDrag_ ? drag_.buildDragOffset_ : Point());
}

// A finger means the raised cell that it covers. A mouse and keys hit the ground itself.
Location GameForm::GetPointedCell(const Point& place) const {
    return apdat_->Map().GetCellLocation(place, GetCanvas().IsPlayedByFinger());
}

// A dragged building goes by its foot.
Location GameForm::GetCursorLocation() const {
    const Point cursor = world_->Cursor();
    const GameMap& map = apdat_->Map();
    // While the cursor still rests where the drag ended, the ground cell counts even for a finger.
    // As soon as it moves elsewhere, the usual reading in GetPointedCell is back.
    if (drag_.touchBuildDragEnd_ && drag_.touchBuildDragEnd_ == cursor) return map.GetCellLocation(cursor, false);
    return drag_.touchBuildDrag_ ? map.GetCellLocation(GetCursorPoint(), false) : GetPointedCell(cursor);
}

MapChip* GameForm::GetCursorChip() const { return apdat_->Map().GetMapChipFromLocation(GetCursorLocation()); }

// A touched chip overrides the cell under the cursor until UpdateKeyCursor sees a movement or
// SelectAtCursor uses it up. The result can be null when the cursor is over no chip.
MapChip* GameForm::GetFocusChip() const { return pointing_.onTouchChip_ ? pointing_.onTouchChip_ : GetCursorChip(); }

bool GameForm::IsDraggingCursor() const {
    return IsCursorState() && drag_.touchBuildDrag_ && !glide_.isBuildTrack_ && world_->Camera.IsTouch();
}

bool GameForm::IsBlinkOn() const { return display_.constructBlinkWait_ < BLINK_FRAMES / 2; }

bool GameForm::IsBuildEffectCell(const Location& cell) const {
    return display_.buildEffectWait_ > 0 && cell == display_.buildEffectCell_;
}

// --- Keys and mouse -----------------------------------------------------------------------------------------

void GameForm::UpdateKeyCursor() {
    framework::Cursor& pointer = library::Deref(world_->CursorObject());
    const bool follows_mouse = state_ == STATE_MAIN;
    if (follows_mouse) pointer.BeginMouse();

    moveCursor_ = world_->Camera.MoveCursor(GetOpenScreen(), true);
    // Each movement refills the wait, and each call without one takes a tick off, down to zero.
    pointing_.cursorHideWait_ = moveCursor_.IsMove() ? CURSOR_HIDE_WAIT : std::max(pointing_.cursorHideWait_ - 1, 0);
    // Counted down before FocusAtCursor can refill it. A walker found in one call leaves 6, so the
    // focus outlasts five more moving calls and goes in the sixth. It may fall below zero, hence
    // the test for less than 1.
    --focusWait_;
    if (follows_mouse && pointer.changeMouse_) {  // what was clicked stays chosen
        if (!FocusAtCursor()) pointing_.focus_ = nullptr;
    } else if (moveCursor_.IsMove()) {
        // Moving the cursor withdraws whatever an earlier touch chose. This must come before
        // GetCursorChip and the focus test, so that both judge the new place alone.
        choice_.touchChoiceOn_ = false;
        display_.buildEffectWait_ = 0;
        pointing_.onTouchHuman_ = nullptr;
        pointing_.onTouchChip_ = nullptr;
        const MapChip* const chip = GetCursorChip();
        // A walker under the cursor wins over the chip. Without one, the old focus survives until
        // focusWait_ runs out, but a selectable chip takes it away at once.
        if (!FocusAtCursor() && (focusWait_ < 1 || (chip && chip->Check(ChipModel::FLAG_SELECT))))
            pointing_.focus_ = nullptr;
    } else if (pointing_.cursorHideWait_ > 0 && IsKeyMode() && !world_->Camera.FollowTarget()) {
        // The cursor stands still here but people walk beneath it, so the focus is sought again
        // while the cursor shows. Finding nobody keeps the former focus.
        FocusAtCursor();
    }
    if (follows_mouse) pointer.EndMouse();
}

// False: nobody is there.
bool GameForm::FocusAtCursor() {
    const Point cursor = world_->Cursor();
    Human* const human = GetHuman(cursor.X, cursor.Y);
    // The old focus is left untouched, because the callers differ in when they drop it.
    if (!human) return false;
    pointing_.focus_ = human;
    focusWait_ = FOCUS_TICKS;
    return true;
}

void GameForm::ScrollAtEdge() {
    framework::Camera& camera = world_->Camera;
    int32_t sign_x = 0, sign_y = 0;
    if (IsDraggingCursor()) {
        const Point at = world_->Cursor() - Point(camera.Position());
        // The border is given in screen pixels while the cursor is in world units: 24 pixels at
        // zoom 200 make 12 units.
        const int32_t edge = SCROLL_EDGE * 100 / camera.Zoom();
        sign_x = at.X > camera.GetGameWidth() - edge ? 1 : at.X < edge ? -1 : 0;
        sign_y = at.Y < edge ? -1 : at.Y > camera.GetGameHeight() - SCROLL_BOTTOM_BAR - edge ? 1 : 0;
    }
    if (sign_x == 0 && sign_y == 0) {
        // Leaving the border or ending the drag resets the count, so the next scroll starts slowly
        // again.
        cursorPressCnt_ = 0;
        return;
    }
    // The count is raised after use, so the first step is computed with 0 ticks and gets the
    // lowest speed.
    camera.SetPosition(camera.Position() + library::PointF(GetScrollStep(sign_x, sign_y, cursorPressCnt_++)));
}

// --- Following somebody -------------------------------------------------------------------------------------

Human* GameForm::GetFollowedHuman() const { return dynamic_cast<Human*>(world_->Camera.FollowTarget()); }

void GameForm::Follow(Human* human) { world_->Camera.SetFollowTarget(human, 1, 6, 0); }

void GameForm::StartCatch(Human& human) {
    BeginGlide(nullptr);
    // BeginGlide clears catchHuman_, so it has to run before this assignment. cursorHuman_ must
    // name the same person that Follow gets, or WatchFollowedHuman drops it on its next call.
    glide_.catchHuman_ = glide_.cursorHuman_ = &human;
    glide_.cursorHumanFrame_ = 0;
    Follow(&human);
}

// The camera does not leave the town with a traveller.
void GameForm::WatchFollowedHuman() {
    const Human* const followed = GetFollowedHuman();
    // The mark on the caught person ends after 100 ticks, or sooner if the camera turns to
    // somebody else.
    if (glide_.cursorHuman_ && (++glide_.cursorHumanFrame_ >= CURSOR_HUMAN_TICKS || followed != glide_.cursorHuman_))
        glide_.cursorHuman_ = nullptr;
    if (!followed || followed->type_ != Human::TYPE_TRAVELLER || !followed->Check(Human::FLAG_EXIT)) return;
    const Location cell = followed->GetLocation();
    // Only a traveller on his way out gets here, and the camera lets go once his cell fails
    // CheckLot. Until then it stays with him.
    if (!apdat_->Map().CheckLot(cell.Xi, cell.Yi)) Follow(nullptr);
}

// --- Gliding ------------------------------------------------------------------------------------------------

void GameForm::BeginGlide(MapChip* chip) {
    glide_.catchHuman_ = nullptr;
    glide_.catchMapChip_ = chip;
    glide_.catchFrame_ = 0;
    // The start is stored once, since GlideCursor moves the cursor itself and would otherwise ease
    // from a point that keeps shifting.
    glide_.catchStartCursor_ = world_->Cursor();
    pointing_.focus_ = nullptr;
}

void GameForm::StartCatch(MapChip& mc) {
    // A camera target left over from before would pull the view away from the chip.
    Follow(nullptr);
    BeginGlide(&mc);
    ChangeState(STATE_CATCH);
}

void GameForm::StartCatch2(MapChip& mc) {
    BeginGlide(&mc);
    // The current state stays as it is; this flag alone makes UpdateGlide move the cursor, so
    // there is no state to go back to at the end.
    glide_.isBuildTrack_ = true;
}

void GameForm::ArriveMode(Human& h) {
    BeginGlide(nullptr);
    glide_.arrivedHuman_ = &h;
    ChangeState(STATE_ARRIVED);
}

// Every call places the cursor, but only those with is_first advance the frame. The result is
// false while a build track is still running.
bool GameForm::UpdateGlide(bool is_first) {
    if (state_ == STATE_CATCH || glide_.isBuildTrack_) {
        if (glide_.catchHuman_) GlideCursor(GetChest(*glide_.catchHuman_));
        else if (glide_.catchMapChip_)
            GlideCursor({glide_.catchMapChip_->X() + GameMap::STEP_X, glide_.catchMapChip_->Y() + GameMap::STEP_Y});
        // Frames 0 to 5 are drawn: at 5 the easing is complete, then the count becomes 6 and the
        // glide ends.
        if (is_first && ++glide_.catchFrame_ >= CATCH_FRAMES) {
            if (state_ == STATE_CATCH) ChangeBack();
            glide_.isBuildTrack_ = false;
            EndGlide();
        }
        // Read after the flag may have been cleared, so the call that finishes the track already
        // returns true.
        return !glide_.isBuildTrack_;
    }
    if (state_ != STATE_ARRIVED) return true;
    if (glide_.arrivedHuman_) GlideCursor(GetChest(*glide_.arrivedHuman_));
    if (!is_first || ++glide_.catchFrame_ < ARRIVAL_FRAMES) return true;
    EndGlide();
    ChangeBack();
    // The person is released after the form has left STATE_ARRIVED. The script engine then runs in
    // the same call and its answer becomes the result.
    if (glide_.arrivedHuman_) glide_.arrivedHuman_->ChangeState(Human::STATE_NORMAL);
    return framework::ScriptEngine::Update();
}

void GameForm::GlideCursor(const Point& target) {
    const auto ease = [&](int32_t from, int32_t to) {
        return library::Graph::Easing(from, to, GLIDE_FRAMES, glide_.catchFrame_, 0);
    };
    // The target is worked out anew by the caller each time, so a glide towards a walking person
    // still ends on him.
    world_->SetCursor(ease(glide_.catchStartCursor_.X, target.X), ease(glide_.catchStartCursor_.Y, target.Y));
    pointing_.cursorHideWait_ = CURSOR_HIDE_WAIT;
}

void GameForm::EndGlide() {
    // GlideCursor has just filled this wait, so clearing it must follow the last glide step. The
    // frame drawn by ShowSelectFrame then marks the place instead.
    pointing_.cursorHideWait_ = 0;
    ShowSelectFrame();
}

// The next key press decides upon what is left of it.
void GameForm::ForgetStaleSelection() {
    framework::Camera& camera = world_->Camera;
    // A person who is no longer visible must not be picked by the next press.
    if (pointing_.onTouchHuman_ && !pointing_.onTouchHuman_->Visible()) pointing_.onTouchHuman_ = nullptr;
    // Three cases in order: following somebody hides the frame, key mode ties it to the cursor's
    // wait, and otherwise it lasts until the camera leaves the position stored by ShowSelectFrame.
    if (camera.FollowTarget()) pointing_.drawSelectFrame_ = false;
    else if (pad_->IsKeyMode()) pointing_.drawSelectFrame_ = pointing_.cursorHideWait_ > 0;
    else if (camera.Position() != pointing_.selectTouchCamera_) pointing_.drawSelectFrame_ = false;
}

void GameForm::ShowSelectFrame() {
    pointing_.drawSelectFrame_ = true;
    pointing_.selectTouchCamera_ = world_->Camera.Position();
}

}  // namespace game
