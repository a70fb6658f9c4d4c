// The application object: starts the framework, drives the forms in each frame, and deals with what went wrong.
//
//     library::ApplicationProgram program([] { return std::make_unique<VfMain>(); });
#pragma once

#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "library/app/application.h"
#include "library/app/application_manager.h"

namespace framework {

class VfMain : public library::IApplication {
public:
    VfMain();
    ~VfMain() override;

    static VfMain* GetInstance() { return instance_; }

    // What a program that runs on the framework registers: the game adds its configuration to it.
    static library::ApplicationModule Module(std::string name);

    // Tells what was at work, for the report when this frame ends in a crash.
    static void AddErrorInfo(std::string_view text);
    static void ClearErrorInfo() { errorExtention_ = ""; }

protected:
    void OnAwake() override;
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDraw() override;
    void OnSuspend() override;
    void OnDestroy() override;

private:
    void ShowRefusal(const std::string& reason);
    void Crash(const std::exception_ptr& error);
    std::string MakeCrashText(const std::exception_ptr& error) const;

    static inline VfMain* instance_ = nullptr;
    static inline std::optional<std::string> errorExtention_;

    bool crash_ = false;  // one has been reported; later ones are not
};

}  // namespace framework
