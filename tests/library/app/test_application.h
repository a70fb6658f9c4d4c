// A whole application on doubles of the device, for the life of a test. Every hook that runs is written down.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/testing/test_host.h"
#include "library/app/application.h"
#include "library/app/application_program.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/io/config.h"
#include "library/io/system/jthread.h"
#include "library/types/scope_exit.h"

namespace library {

using Calls = std::vector<std::string>;

// Tells which hooks run, and does in them what the test wants.
class TestForm : public FormBase {
public:
    // Each TestForm adds one to living here and takes it away in its destructor, so a test can see
    // whether a form has really gone. The list is held by reference and must outlive the form.
    TestForm(std::string name, Calls& calls) : FormBase(1), name_(std::move(name)), calls_(calls) { ++living; }
    ~TestForm() override { --living; }
    const char* ClassName() const override { return "TestForm"; }
    std::string ToString() const override { return name_; }

    bool Init() override { return Run("Init"); }
    bool Update() override { return Run("Update"); }
    bool Resume() override { return Run("Resume"); }
    bool Finish() override { return Run("Finish"); }
    void Suspend() override { Run("Suspend"); }
    void Draw(Graphics&) override { Run("Draw"); }
    void RefreshSoftLabel() override { Run("RefreshSoftLabel"); }
    // Run answers true when the test set nothing, and the negation turns that into false. An
    // action under this hook therefore has to return false to make ProcessEvent return true. The
    // hook name carries the number of the event type, so a type with the value 3 is looked up and
    // written as "Event3". ProcessBackKey negates in the same way.
    bool ProcessEvent(const AppEvent& event) override { return !Run("Event" + std::to_string(int(event.Type))); }
    bool ProcessBackKey() override { return !Run("Back"); }
    bool IsShowLowerForm() const override { return shows_lower; }
    bool IsFilledScreen() const override { return fills_screen; }
    bool CheckMainWindow() const override { return is_main; }

    // The keys are bare hook names such as "Update", while the written calls carry the form's name
    // in front, as in "first.Update".
    std::map<std::string, std::function<bool()>> on;  // by hook; its answer is that of the hook
    bool shows_lower = false, fills_screen = true, is_main = true;
    static inline int living = 0;

private:
    bool Run(const std::string& hook) {
        // The call is written before the action runs, so a hook whose action throws still shows up
        // in the list.
        engine::MainThread::Call([&] { calls_.push_back(name_ + '.' + hook); });  // it may run on a worker
        const auto found = on.find(hook);
        // A hook without an action succeeds, so a test sets only those it cares about.
        if (found == on.end()) return true;
        // The copy keeps the function alive while it runs, even if it erases or replaces its own
        // entry in the map.
        const std::function<bool()> act = found->second;  // it may change the list
        return act();
    }

    const std::string name_;
    Calls& calls_;
};

class TestSurface : public SurfaceBase {
public:
    const char* ClassName() const override { return "GameView"; }
    void Draw(Graphics& g) override { FormManagerBase::GetInstance().Draw(g); }
    void OnTouchEvent(const TouchEvent&) override {}
    bool IsGameSurface() const override { return true; }
    void RotateClear() override {}
};

class TestSurfaces : public SurfaceManagerBase {
public:
    // AdjustSurfaceLayout takes the first surface without a check, so the list is filled as soon
    // as the manager exists.
    TestSurfaces() { GetSurfaceList().push_back(std::make_shared<TestSurface>()); }
    void AdjustSurfaceLayout() override {
        GetFirstSurface()->SetLocation(0, 0);
        GetFirstSurface()->SetSize(1280, 720);
    }
};

class TestManager : public FormManagerBase {
public:
    TestManager() { SetTargetFps(20); }
};

class TestMain : public IApplication {
public:
    explicit TestMain(std::function<void()> create) : create_(std::move(create)) {}

protected:
    void OnCreate() override {
        // The surfaces are in place before create_ runs, so forms pushed there already find a
        // surface manager on the canvas.
        Canvas::GetInstance().SetSurfaceManager(std::make_shared<TestSurfaces>());
        create_();
    }
    void OnUpdate() override { manager_.Execute(); }
    void OnDraw() override { manager_.OnDraw(); }

private:
    TestManager manager_;
    std::function<void()> create_;
};

class TestApplication {
public:
    // The first form lies on the stack, initialised and drawn.
    explicit TestApplication(std::function<void()> create = {})
        : program([this, create] { return std::make_unique<TestMain>(create ? create : [this] { Push(first); }); }) {
        // The program is created, started and run for one frame before the test body begins. The
        // calls of that setup are then dropped, so a test starts with an empty list.
        program.OnCreate();
        program.OnStart();
        Frame();
        calls.clear();
    }
    // Quitting happens in the destructor body, while the host, the list of calls and the first
    // form still exist for hooks that run on the way out.
    ~TestApplication() { program.OnQuit(); }

    std::shared_ptr<TestForm> Make(const std::string& name) { return std::make_shared<TestForm>(name, calls); }
    // The same form is handed back, so a caller can go on to set its hooks or flags, as in
    // Push("menu")->shows_lower = true.
    std::shared_ptr<TestForm> Push(std::shared_ptr<TestForm> form) {
        Manager().Push(form);
        return form;
    }
    std::shared_ptr<TestForm> Push(const std::string& name) { return Push(Make(name)); }
    FormManagerBase& Manager() { return FormManagerBase::GetInstance(); }

    // What ran in the next frames.
    Calls Frame(int frames = 1) {
        // The list is emptied once, before the loop, so Frame(3) returns the calls of three frames
        // together and none from before.
        calls.clear();
        for (int i = 0; i < frames; ++i) {
            host.loop.RunFrame(program);
            // Tasks left for the main thread, such as the notes of hooks that ran on a worker, are
            // carried out before the next frame starts.
            MainThread::RunPending();
        }
        return calls;
    }

    // The order of these members matters. The program comes last because its factory uses first,
    // and it is destroyed before the forms, the calls and the host it works with.
    engine::TestHost host;
    Calls calls;
    std::shared_ptr<TestForm> first = std::make_shared<TestForm>("first", calls);
    ApplicationProgram program;

private:
    using MainThread = engine::MainThread;
};

}  // namespace library
