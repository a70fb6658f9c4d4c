// Settings that the makers of a game change without touching its code. Each component has a packaged text,
// "SerializedObjects/" and its class name, with a line "field = value" for what differs from the default, and hands
// its fields to those who use them.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "library/types/color.h"
#include "library/types/geometry/rect.h"

namespace framework {

class InterfaceBase {
public:
    virtual ~InterfaceBase() = default;

    void OnCreate();  // before anything is made
    void OnStart();   // once the first form waits

protected:
    using Value = std::variant<std::monostate, bool*, int32_t*, float*, std::string*, library::RectF*, library::Color*>;
    struct Field {
        std::string_view Name;
        Value Target;  // none: no text changes it
        std::function<void()> Set;
        bool OnCreate = true;  // else at the start
    };
    virtual const char* ClassName() const = 0;
    virtual std::vector<Field> GetFields() = 0;

    // Whether the game's own configuration has the value. Then it wins.
    static bool IsInMyConfig(std::string_view name);

private:
    void LoadSerializedObjects();
    void InitField(bool onCreate);
};

}  // namespace framework
