// The framework on a host of doubles, with its real pictures and a form on which a test puts widgets. Positions are
// in the units of the view.
#pragma once

#include <fstream>
#include <functional>
#include <iterator>
#include <memory>
#include <string>
#include <utility>

#include "engine/testing/test_host.h"
#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/vf_game_view.h"
#include "library/app/application_program.h"
#include "library/app/canvas.h"
#include "examples/showroom/forms/kit_application.h"
#include "tests/folders.h"

namespace framework {

// Runs the real form framework on a test host, so that a test can place widgets and work them as a
// user would. The constructor fills the host's assets, starts the program and makes one bare form
// current. A test then adds components to that form or sets its two hooks, sends touches and keys,
// and lets frames pass. Input and drawing meet in the frame loop, so a change to a hook or a
// component shows after the next frame. The host keeps the texts and GPU calls of the last frame
// for the checks.
class WidgetForm : public VfFormBase {
public:
    explicit WidgetForm(FormStyles style = FormStyles::Game) : VfFormBase(style) {}
    bool Init() override {
        static constexpr Setting STATE{0, "STATE", VfSoftLabel::NONE, VfSoftLabel::MODORU};
        ChangeState(STATE);
        return true;
    }
    bool Update() override {
        UpdateComponents();
        // The hook runs after the components, so it can read a press in the frame in which they
        // noticed it.
        if (update) update();
        return true;
    }
    void Draw(library::Graphics& g) override {
        if (draw) draw(g);
        DrawComponents(g);
    }
    int32_t GetTouchValue(int32_t /*type*/, int32_t /*index*/) override { return select; }
    void SetTouchValue(int32_t type, int32_t value) override {
        if (type == VfGameView::VALUE_SELECT) select = value;
    }

    std::function<void()> update;
    std::function<void(library::Graphics&)> draw;
    int32_t select = -1;
};

class WidgetScreen {
public:
    using Point = library::Point;

    explicit WidgetScreen(int width = 480, int height = 800) : host(width, height) {
        for (const std::string name : {"component.dat", "system.dat", "dedazive.dat"}) {
            // A file that cannot be opened gives an empty asset and no error here.
            std::ifstream file(tests::BuildPath("assets/") + name, std::ios::binary);
            host.assets.files[name] = {std::istreambuf_iterator<char>(file), {}};
        }
        engine::MainThread::Adopt();
        program.OnCreate();
        program.OnStart();
        form = std::make_shared<WidgetForm>();
        FormManager::GetInstance().ChangeCurrentForm(form);
        Frames(12);  // the first frames take no touches
    }
    ~WidgetScreen() {
        // The fixture drops its own hold on the form before the program quits. The host is
        // declared before the program and so outlives it.
        form.reset();
        program.OnQuit();
    }

    // Of 50 ms each. What they drew before is forgotten.
    void Frames(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            host.fonts.texts.clear();
            host.gpu.calls.clear();
            host.loop.RunFrame(program);
        }
    }
    template <class T, class... Args>
    std::shared_ptr<T> Add(Args&&... args) {
        return form->AddComponent(std::make_shared<T>(std::forward<Args>(args)...));
    }
    static VfGameView& View() { return VfGameView::GetInstance(); }

    void Press(int32_t key) {
        library::Canvas::GetInstance().KeyClick(key);
        Frames(3);
    }
    void Touch(engine::TouchPhase phase, const Point& at) {
        const auto [x, y] = View().LocalTouchToScreen(at.X, at.Y);
        // The host counts y from the bottom, and the half aims at the middle of a pixel: on a
        // screen 800 high, y = 100 becomes 699.5.
        host.host.input.OnTouch(0, phase, x + 0.5F, host.screen.height - y - 0.5F);
        Frames();
    }
    void Hold(const Point& at) {
        Touch(engine::TouchPhase::Began, at);
        Frames();
    }
    void MoveTo(const Point& at) { Touch(engine::TouchPhase::Moved, at); }
    void Lift(const Point& at) {
        Touch(engine::TouchPhase::Ended, at);
        Frames();
    }
    void Tap(const Point& at) {
        // A tap lasts six frames, or 300 ms: two down, two after lifting and two to settle.
        Hold(at);
        Lift(at);
        Frames(2);
    }

    // Of the last frame. Null: it was not drawn.
    const engine::DrawnText* FindText(std::string_view text) const {
        // The pointer leads into the host's list, which the next frame clears, so use it before
        // calling Frames again.
        for (const engine::DrawnText& drawn : host.fonts.texts) {
            if (drawn.text == text) return &drawn;
        }
        return nullptr;
    }

    engine::TestHost host;
    library::ApplicationProgram program{[] { return std::make_unique<showroom::KitApplication>(); }};
    std::shared_ptr<WidgetForm> form;
};

}  // namespace framework
