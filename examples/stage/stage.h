// The stage: a whole application in a window of its own, with a menu of the library's forms and components,
// to see them as the game shows them. `build/…/stage` takes the options of the game.
#pragma once

#include <memory>
#include <string>

#include "engine/host.h"
#include "library/app/forms/form_base.h"

namespace stage {

int Run(const engine::Options& options);

struct Act {
    const char* title;
    void (*play)();  // pushes a form, or asks something
};
void Note(std::string text);  // the menu shows it

std::shared_ptr<library::FormBase> MakeMenu();
std::shared_ptr<library::FormBase> MakeTown();   // components and tasks
std::shared_ptr<library::FormBase> MakeTexts();  // in the present language

}  // namespace stage
