// Asks the player to start the game again, where a program may not end itself. It never closes.
#pragma once

#include "library/app/screens/library_form_base.h"

namespace library {

class GameoverForm : public LibraryFormBase {
public:
    GameoverForm() : LibraryFormBase(FORMID_GAMEOVER) {}
    const char* ClassName() const override { return "GameoverForm"; }

    bool Init() override;
    void Draw(Graphics& g) override;
};

}  // namespace library
