// A sheet to draw on with mouse or fingers, and what keys, text and pads say.

#include <algorithm>
#include <cmath>
#include <deque>
#include <string>

#include "engine/host.h"
#include "examples/showroom/page.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

constexpr std::size_t LONGEST_LINE = 2000;  // dabs

std::string HeldKeys(const engine::InputState& input) {
    std::string keys;
    for (std::size_t key = 0; key < input.held.size(); ++key) {
        if (!input.held[key]) continue;
        if (!keys.empty()) keys += "  ";
        // Codes 33 to 126 are shown as their character and the others by number: 65 gives A, while
        // the space gives #32, as it could not be seen.
        keys += key > ' ' && key < 127 ? std::string(1, static_cast<char>(key)) : "#" + std::to_string(key);
    }
    return keys.empty() ? "−" : keys;
}

class TouchPage : public Page {
public:
    void Update(const Pointer& pointer) override {
        // Kept even when nothing is held, so that the cross in Draw follows a hovering mouse.
        now_ = pointer;
        wheel_ += engine::GetHost().input.State().wheel;
        // A stroke begins where the press is; otherwise a line would run to it from the end of the
        // last stroke.
        if (pointer.pressed) last_ = pointer;
        if (!pointer.held) return;
        // As many dabs as the way needs, however fast the hand is.
        const float way = std::max({std::abs(pointer.x - last_.x), std::abs(pointer.y - last_.y), 1.0f});
        // From (0, 0) to (4, 2) the way is 4, with dabs at x 0, 1, 2 and 3. The end itself is left
        // to the next update, which starts there. The least way of 1 gives a resting hand one dab.
        for (float step = 0; step < way; ++step) {
            const float part = step / way;
            dabs_.push_back({last_.x + (pointer.x - last_.x) * part, last_.y + (pointer.y - last_.y) * part});
        }
        last_ = pointer;
        while (dabs_.size() > LONGEST_LINE) dabs_.pop_front();
    }

    void Draw(Sheet& sheet, Box page) override {
        const engine::InputState& input = engine::GetHost().input.State();
        sheet.Label("筆  Draw with the mouse or a finger", 10, 6, RED_DARK);
        const Box paper = {10, 22, page.width - 170, page.height - 32};
        sheet.Card(paper, WHITE, WHITE, SILK);
        sheet.Enter(paper);
        // Dabs are stored in the page's coordinates, but after Enter positions count from the
        // paper's corner, so that corner is taken off. The further 1 centres the 3 by 3 dab.
        for (const Dab& dab : dabs_) sheet.Fill({dab.x - paper.x - 1, dab.y - paper.y - 1, 3, 3}, INK);
        sheet.Fill({now_.x - paper.x - 4, now_.y - paper.y, 9, 1}, VERMILION);
        sheet.Fill({now_.x - paper.x, now_.y - paper.y - 4, 1, 9}, VERMILION);
        sheet.Leave();
        DrawFacts(sheet, page.width - 150, input);
    }

private:
    struct Dab {
        float x, y;
    };

    void DrawFacts(Sheet& sheet, float x, const engine::InputState& input) const {
        float y = 22;
        // Holds y by reference, so each call writes one line and moves the next one 16 down.
        const auto line = [&](const char* title, const std::string& value) {
            sheet.Label(title, x, y, HEATHER);
            sheet.Label(value, x + 66, y, INK);
            y += 16;
        };
        line("場所 Place", std::to_string(static_cast<int>(now_.x)) + ", " + std::to_string(static_cast<int>(now_.y)));
        line("ボタン", now_.held ? "●" : "○");
        line("指 Fingers", std::to_string(input.touches.size()));
        // Shown in tenths, so that small turns of a fine wheel are seen too: 0.3 gives 3.
        line("車 Wheel", std::to_string(static_cast<int>(std::lround(wheel_ * 10))));
        line("鍵 Keys", HeldKeys(input));
        line("パッド Pad", input.pad.connected ? "あり " + std::to_string(input.pad.buttons.count()) : "なし");
    }

    std::deque<Dab> dabs_;
    Pointer now_, last_;
    float wheel_ = 0;
};

}  // namespace

std::unique_ptr<Page> MakeTouchPage() { return std::make_unique<TouchPage>(); }

}  // namespace showroom
