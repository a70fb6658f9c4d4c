// The tea house on a host of doubles.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/testing/test_host.h"
#include "framework/core/forms/form_manager.h"
#include "framework/core/boot/vf_main.h"
#include "library/app/application_program.h"
#include "library/app/canvas.h"
#include "examples/tea_house/game.h"
#include "examples/tea_house/tea_house.h"

namespace tea_house {

// Boots the whole program on a test host and lets a test drive it frame by frame. The constructor
// supplies the assets, with a fault if asked, and registers the game; Start then creates the
// program, which Frames, RunUntil and Open need. Stop ends it and leaves the host as it is, so
// another Start can follow on the same files.
class TeaHouse {
public:
    explicit TeaHouse(Fault fault = Fault::None) {
        host.assets.files = MakePackage(fault);
        Register();
    }
    ~TeaHouse() {
        if (program) program->OnQuit();
    }

    void Start() {
        engine::MainThread::Adopt();
        // A quit left over from an earlier run would make RunUntil give up before its first frame.
        host.host.quit_requested = false;
        program = std::make_unique<library::ApplicationProgram>([] { return std::make_unique<framework::VfMain>(); });
        program->OnCreate();
        program->OnStart();
    }
    void Stop() {
        program->OnQuit();
        program.reset();
    }
    void Frames(int frames = 1) {
        for (int i = 0; i < frames; ++i) host.loop.RunFrame(*program);
    }
    // False: the program has ended, or nothing came of it.
    bool RunUntil(const std::function<bool()>& condition) {
        // The condition is tested before each frame, so one that holds already costs none, and one
        // that comes true only in the 1000th frame still gives false.
        for (int i = 0; i < 1000 && !host.host.quit_requested; ++i) {
            if (condition()) return true;
            Frames();
            engine::MainThread::WaitForTask(5);
        }
        return false;
    }
    bool RunToMenu() {
        return RunUntil([] { return TopForm() == "MenuForm"; });
    }

    // Starts at once with that form in place of the boot form.
    template <class T>
    std::shared_ptr<T> Open(std::shared_ptr<T> form) {
        framework::FormManager::GetInstance().ChangeCurrentForm(form);
        Frames();
        return form;
    }
    static std::string TopForm() {
        const library::FormBase* const top = framework::FormManager::GetInstance().GetTopForm();
        return top ? top->ClassName() : "";
    }
    std::string LastQuestion() const {
        return host.dialogs.questions.empty() ? "" : host.dialogs.questions.back().text;
    }

    engine::TestHost host;
    // Declared after the host, so it is destroyed before the host it runs on.
    std::unique_ptr<library::ApplicationProgram> program;
};

}  // namespace tea_house
