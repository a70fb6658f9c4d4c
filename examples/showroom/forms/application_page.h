// A page that is an application of its own: with forms, surfaces and workers, and only the page to draw on.
#pragma once

#include <functional>
#include <memory>

#include "library/app/application.h"
#include "library/app/application_program.h"
#include "examples/showroom/page.h"

namespace showroom {

// The page on the screen.
struct PagePlace {
    int x = 0, y = 0, width = 0, height = 0;  // pixels from the upper left corner
    int scale = 1;                            // pixels for a dot
};

class ApplicationPage : public Page {
public:
    using Factory = std::function<std::unique_ptr<library::IApplication>(const PagePlace& place)>;

    // The place is known from the first frame on, and stays where it is.
    explicit ApplicationPage(const Factory& make);
    ~ApplicationPage() override;

    void Update(const Pointer& pointer) override;
    void Draw(Sheet& sheet, Box page) override;
    bool TakesKeys() const override { return true; }

protected:
    library::ApplicationProgram& Program() { return program_; }

private:
    PagePlace place_;
    library::ApplicationProgram program_;
};

}  // namespace showroom
