// A word in the middle of the screen that drifts up and fades: ToastComponent::Add("お金が足りません", Red). Each new one
// appears below the others. It ends after two seconds, or when another form covers its own.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/ui/widgets/component_base.h"

namespace framework {

class ToastComponent : public ComponentBase {
public:
    enum Colors : uint32_t { Red = 0xFFFF1E1E, Blue = 0xFF1E1EFF, Aqua = 0xFF1EFFFF };

    ToastComponent(std::string message, uint32_t color);
    ~ToastComponent() override;
    const char* ClassName() const override { return "ToastComponent"; }

    // Always true, for a caller that has thereby dealt with something.
    static bool Add(std::string_view message, uint32_t color) { return Add(GetToastForm(), message, color); }
    static bool Add(library::FormBase* form, std::string_view message, uint32_t color);
    // False: that text is there already.
    static bool TryAdd(std::string_view message, uint32_t color) { return TryAdd(GetToastForm(), message, color); }
    static bool TryAdd(library::FormBase* form, std::string_view message, uint32_t color);
    static library::FormBase* GetToastForm();  // the highest that is not ending; null without forms
    static void Clear();

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
    void OnDispose() override;

private:
    std::string message_;
    uint32_t color_;
    int64_t time_;      // when it was made
    int64_t lastTime_;  // when it last moved
};

}  // namespace framework
