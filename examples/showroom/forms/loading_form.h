// A boot form with the game's loading screen: the court, and the bar of the framework's loading.
#pragma once

#include <functional>
#include <memory>

#include "framework/core/screens/vf_boot_form_engine.h"
#include "framework/core/forms/vf_form_base.h"

namespace showroom {

class LoadingForm : public framework::VfFormBase {
public:
    // It queues the tasks, and says what follows them.
    using Queue = std::function<void(framework::VfBootFormEngine& engine)>;

    explicit LoadingForm(Queue queue) : VfFormBase(framework::FormStyles::Boot), queue_(std::move(queue)) {}
    const char* ClassName() const override { return "LoadingForm"; }

    bool Init() override;
    void Draw(library::Graphics& g) override;

private:
    const Queue queue_;
    std::shared_ptr<library::ResourceManager> art_;
};

}  // namespace showroom
