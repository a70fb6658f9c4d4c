// A whole application in a host of doubles, with forms whose touch areas a test chooses.
#pragma once

#include <functional>
#include <memory>
#include <utility>

#include "library/app/application.h"
#include "library/app/application_program.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/io/config.h"
#include "tests/library/app/touch_surface.h"

namespace library {

// A form whose update and drawing are functions the test may set at any time. An empty function is
// skipped, so a plain TouchForm does nothing in a frame.
class TouchForm : public FormBase {
public:
    TouchForm() : FormBase(1) { ++alive; }
    ~TouchForm() override { --alive; }
    const char* ClassName() const override { return "TouchForm"; }
    bool Update() override {
        if (update) update();
        return true;
    }
    void Draw(Graphics&) override {
        // The function receives the surface being drawn at that moment, which is where touch areas
        // have to be added.
        if (draw) draw(*SurfaceManagerBase::CurrentSurface());
    }
    bool ProcessBackKey() override { return true; }

    std::function<void()> update;
    std::function<void(SurfaceBase&)> draw;
    static inline int alive = 0;
};

class TouchApplication : public IApplication {
public:
    explicit TouchApplication(std::shared_ptr<FormBase> first) : first_(std::move(first)) {
        // The flag outlives this object, so the destructor turns it on again. It is set to true
        // there whatever it was before.
        TerminateCheckEnable = false;
    }
    ~TouchApplication() override { TerminateCheckEnable = true; }

    int errors = 0;  // that left the forms

protected:
    void OnCreate() override {
        const auto surfaces = std::make_shared<TouchSurfaces>();
        const auto view = std::make_shared<TouchSurface>();
        // The surface draws through forms_ of this application by way of the captured pointer, so
        // it must not be drawn once the application has gone.
        view->draw = [this](TouchSurface&) { forms_.Draw(Deref(Canvas::GetInstance().GetGraphicsInstance())); };
        surfaces->GetSurfaceList().push_back(view);
        Canvas::GetInstance().SetSurfaceManager(surfaces);
        forms_.SetTargetFps(20);
        // The exchange leaves first_ null, so the application itself holds no reference that would
        // keep the form alive after it has left the stack.
        forms_.Push(std::exchange(first_, nullptr));
    }
    void OnUpdate() override {
        // An exception derived from std::exception is counted and ends here, so the frame loop
        // goes on and a test can read errors. Anything else still passes through.
        try {
            forms_.Execute();
        } catch (const std::exception&) { ++errors; }
    }
    void OnDraw() override { forms_.OnDraw(); }

private:
    std::shared_ptr<FormBase> first_;
    FormManagerBase forms_;
};

class TouchProgram {
public:
    TouchProgram() {
        program.OnCreate();
        program.OnStart();
        Frames(12);  // the first frames take no touches
    }
    ~TouchProgram() {
        // The reference of the test is given up before quitting, so that it does not keep the form
        // alive past the end of the program.
        form.reset();
        program.OnQuit();
    }

    void Frames(int frames = 1) {
        for (int i = 0; i < frames; ++i) host.loop.RunFrame(program);
    }
    void Touch(int finger, engine::TouchPhase phase, float x, float y) {
        // Tests give y downwards from the top, and the input takes it upwards from the bottom of a
        // screen 720 high: a y of 100 is passed on as 620.
        host.host.input.OnTouch(finger, phase, x, 720 - y);
    }
    TouchSurface& View() {
        // The cast holds because OnCreate puts a TouchSurface first in the list. It needs a
        // program that has been created.
        return static_cast<TouchSurface&>(*Canvas::GetInstance().GetSurfaceManager()->GetFirstSurface());
    }

    engine::TestHost host;
    std::shared_ptr<TouchForm> form = std::make_shared<TouchForm>();
    // Owned by the program, and null until the factory has run. It must not be used after the
    // program has let the application go.
    TouchApplication* application = nullptr;
    // Declared last, since the factory reads form and writes application, which have to be
    // initialised by then.
    ApplicationProgram program{[this] {
        auto made = std::make_unique<TouchApplication>(form);
        application = made.get();
        return made;
    }};
};

}  // namespace library
