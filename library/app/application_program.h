// What the host runs: hands its callbacks to the application object, and ends everything in order.
#pragma once

#include <functional>
#include <memory>

#include "engine/host.h"

namespace library {

class IApplication;

class ApplicationProgram final : public engine::Program {
public:
    using Factory = std::function<std::unique_ptr<IApplication>()>;

    explicit ApplicationProgram(Factory create);
    ~ApplicationProgram() override;

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnInput() override;
    void OnDraw() override;
    void OnFocus(bool focused) override;
    void OnPause(bool paused) override;
    bool MayClose() override;
    void OnQuit() override;
    int GetTargetFrameRate() const override;
    bool KeepsPicture() const override;

private:
    Factory create_;
    std::unique_ptr<IApplication> application_;
};

}  // namespace library
