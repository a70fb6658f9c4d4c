// The application object: starts the framework, drives the forms in each frame, and deals with what went wrong.
//
//     library::ApplicationProgram program([] { return std::make_unique<VfMain>(); });
#pragma once

#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/boot/velmo_interfaces.h"
#include "library/app/application.h"

namespace framework {

class VfMain : public library::IApplication {
public:
    VfMain();
    ~VfMain() override;

    static VfMain* GetInstance() { return instance_; }

    // Tells what was at work, for the report when this frame ends in a crash.
    static void AddErrorInfo(std::string_view text);
    static void ClearErrorInfo() { errorExtention_ = ""; }
    bool HasCrashed() const { return crash_; }

    int32_t GetBannerHeight() const override;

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
    void Crash(const std::exception& error);
    static std::string MakeCrashText(const std::exception& error);
    static void RemoveNewForms();

    static inline VfMain* instance_ = nullptr;
    static inline std::optional<std::string> errorExtention_;

    VelmoEngineInterface engineInterface_;
    VelmoGameInterface gameInterface_;
    VelmoServiceInterface serviceInterface_;
    bool crash_ = false;  // one has been reported; later ones are not
};

}  // namespace framework
