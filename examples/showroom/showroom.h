// The showroom: what exists of the game so far, on numbered pages.
#pragma once

#include <cstddef>
#include <memory>

#include "engine/host.h"
#include "examples/showroom/page.h"

namespace showroom {

class Showroom : public engine::Program {
public:
    // The first page is 1. A page alone has nothing around it that changes with the others.
    explicit Showroom(int page = 1, bool page_alone = false) : page_alone_(page_alone), wanted_(page - 1) {}

    void OnStart() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnQuit() override;

private:
    void ReadKeys(const engine::InputState& input);
    void ReadPointer(const engine::InputState& input);
    void DrawHead(Sheet& sheet);
    void DrawTabs(Sheet& sheet);

    const bool page_alone_;
    int wanted_;
    int shown_ = -1;
    std::unique_ptr<Page> page_;
    engine::TextureId flower_ = 0, pattern_ = 0;
    Box paper_;            // of the last frame, in dots
    int scale_ = 1;        // likewise
    float tab_width_ = 0;  // likewise
    float screen_bottom_ = 0;
};

}  // namespace showroom
