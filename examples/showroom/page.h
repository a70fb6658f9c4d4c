// A page of the showroom. A new one lives in a file of its own and takes its place in pages.cpp.
#pragma once

#include <memory>
#include <span>

#include "engine/input/input.h"
#include "examples/showroom/sheet.h"

namespace showroom {

// Where the player points, in dots from the upper left corner of the page.
struct Pointer {
    float x = 0, y = 0;
    bool pressed = false, held = false;
};

class Page {
public:
    virtual ~Page() = default;  // the GPU is still there
    virtual void Update(const Pointer& /*pointer*/) {}
    virtual void Draw(Sheet& sheet, Box page) = 0;    // the page begins at (0, 0)
    virtual bool TakesKeys() const { return false; }  // then only the tabs change the page

    // Meanwhile nothing of the showroom is seen or can be touched, and DrawWindow stands for Draw.
    virtual bool FillsWindow() const { return false; }
    virtual void DrawWindow() {}
};

struct PageEntry {
    const char* name;   // of its file among the pictures to compare with
    const char* title;  // for the player
    const char* subtitle;
    std::unique_ptr<Page> (*make)();
};

std::span<const PageEntry> Pages();

}  // namespace showroom
