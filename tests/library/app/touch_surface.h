// A surface for tests: areas that are added anew in each frame, and what they were told.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/testing/test_host.h"
#include "library/app/canvas.h"
#include "library/app/input/motion_event.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/graphics.h"

namespace library {

// "DOWN", or "CLICK 2" for an area with the id 2.
inline std::string Describe(const TouchEvent& event) {
    std::string text = event.ToString();
    text = text.substr(text.find("TYPE_") == std::string::npos ? 11 : 16);
    return text.substr(0, text.find(' '));
}

class TouchSurface : public SurfaceBase {
public:
    TouchSurface() { SetSize(1280, 720); }
    const char* ClassName() const override { return class_name.c_str(); }
    void Draw(Graphics&) override {
        if (draw) draw(*this);
    }
    void OnTouchEvent(const TouchEvent& event) override {
        events.push_back(event);
        if (on_event) on_event(event);
    }
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}

    // What happened since the last call: "ENTER ON DOWN", with the ids of areas other than 1.
    std::string TakeEvents() {
        std::string text;
        for (const TouchEvent& event : events) {
            text += (text.empty() ? "" : " ") + Describe(event);
            if (event.component->id != 1) text += std::to_string(event.component->id);
        }
        events.clear();
        return text;
    }

    std::string class_name = "GameView";
    std::function<void(TouchSurface&)> draw;
    std::function<void(const TouchEvent&)> on_event;
    std::vector<TouchEvent> events;
};

class TouchSurfaces : public SurfaceManagerBase {
public:
    void AdjustSurfaceLayout() override {}
    void DrawComponents(Graphics&) override {}
};

// Surfaces without an application around them.
class TouchWorld {
public:
    TouchWorld() {
        canvas.SetSurfaceManager(manager);
        view = AddSurface();
    }
    ~TouchWorld() {
        view.reset();
        Canvas::Release();
    }

    std::shared_ptr<TouchSurface> AddSurface() {
        auto surface = std::make_shared<TouchSurface>();
        manager->GetSurfaceList().push_back(surface);
        return surface;
    }

    void Draw() {
        Graphics g;
        manager->ClearTouchComponent();
        manager->BeginTouchRegist(g);
        manager->Draw(g);
        manager->EndTouchRegist(g);
    }

    void Tell(int32_t action, std::vector<MotionEvent::Pointer> pointers, bool is_mouse = true) {
        canvas.OnTouchEvent(MotionEvent(action, std::move(pointers), is_mouse));
    }
    void Tell(int32_t action, float x, float y) { Tell(action, {{0, x, y}}); }
    void Down(float x, float y) { Tell(MotionEvent::ACTION_DOWN, x, y); }
    void Move(float x, float y) { Tell(MotionEvent::ACTION_MOVE, x, y); }
    void Up(float x, float y) { Tell(MotionEvent::ACTION_UP, x, y); }

    // The events of one frame, after which everything is drawn again.
    std::string Frame() {
        manager->DoEvents();
        Draw();
        return view->TakeEvents();
    }

    engine::TestHost host;
    Canvas& canvas = Canvas::GetInstance();
    std::shared_ptr<TouchSurfaces> manager = std::make_shared<TouchSurfaces>();
    std::shared_ptr<TouchSurface> view;
};

}  // namespace library
