/*
 * Forwards the cursor's focus to the play screen, which holds it as a Human, so no second copy has
 * to be kept in step.
 */
#include "game/town/map/game_cursor.h"

#include "game/people/human.h"
#include "game/state/play_screen.h"

namespace game {

std::shared_ptr<framework::WorldObject> GameCursor::FocusObject() const {
    Human* const focus = play_screen::GetFocus();
    return focus ? focus->shared_from_this() : nullptr;
}

void GameCursor::SetFocusObject(const std::shared_ptr<framework::WorldObject>& obj) {
    // Null, or an object that is no Human, arrives as null.
    play_screen::SetFocus(dynamic_cast<Human*>(obj.get()));
}

bool GameCursor::CheckFocusable(const framework::WorldObject* obj) const {
    // Objects other than people skip the type test and are left to the base class.
    const auto* const human = dynamic_cast<const Human*>(obj);
    return (!human || human->type_ == Human::TYPE_RESIDENTS) && Cursor::CheckFocusable(obj);
}

}  // namespace game
