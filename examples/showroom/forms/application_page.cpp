#include "examples/showroom/forms/application_page.h"

#include "engine/host.h"
#include "engine/system/lockstep.h"

namespace showroom {

ApplicationPage::ApplicationPage(const Factory& make) : program_([this, make] { return make(place_); }) {
    program_.OnCreate();
    program_.OnStart();
}

// The page's application ends, the showroom goes on.
ApplicationPage::~ApplicationPage() {
    engine::Host& host = engine::GetHost();
    const bool quits = host.quit_requested;
    program_.OnQuit();
    host.quit_requested = quits;
    engine::MainThread::Adopt();
    if (host.options.fixed_clock) engine::Lockstep::Start();
}

void ApplicationPage::Update(const Pointer&) {
    program_.OnUpdate();
    program_.OnLateUpdate();
    if (!engine::GetHost().input.State().touches.empty()) program_.OnInput();
}

void ApplicationPage::Draw(Sheet& sheet, Box page) {
    engine::Host& host = engine::GetHost();
    const auto top = [&](const engine::PixelArea& area) { return host.screen->Height() - area.y - area.height; };
    const engine::PixelArea inner = sheet.UseGpu({2, 2, page.width - 4, page.height - 4});
    place_ = {inner.x, top(inner), inner.width, inner.height, sheet.Scale()};
    const engine::PixelArea paper = sheet.UseGpu(page);
    host.gui.EndGroup();  // the application counts from the corner of the screen
    program_.OnDraw();
    host.gui.BeginGroup({static_cast<float>(paper.x), static_cast<float>(top(paper)), static_cast<float>(paper.width),
                         static_cast<float>(paper.height)});
}

}  // namespace showroom
