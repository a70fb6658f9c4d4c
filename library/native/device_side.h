// The phone's own side of the application: everything that only the platform can do is asked of it, by
// class and method name. DesktopDevice answers on this machine; tests bring a RecordingDevice.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "library/types/errors.h"

namespace library {

class JavaObject;
using JavaObjectRef = std::shared_ptr<JavaObject>;

struct JavaClassRef {
    std::string_view Name;  // a literal
};

// An argument or a result. Nothing at all is std::monostate.
using JValue = std::variant<std::monostate, bool, int32_t, int64_t, float, std::string, std::vector<uint8_t>,
                            std::vector<int64_t>, std::vector<std::string>, JavaObjectRef>;
using JValues = std::vector<JValue>;

// A thing that lives on the device's side.
class JavaObject {
public:
    virtual ~JavaObject() = default;
    virtual JValue Call(std::string_view method, const JValues& arguments) = 0;
    virtual JValue Get(std::string_view field) = 0;
};

// Calls arrive on the main thread (PluginBase sees to that), except those of the clock, which come from
// any. A class, method or field that does not exist is an ArgumentError.
class IDeviceSide {
public:
    virtual ~IDeviceSide() = default;
    virtual JValue CallStatic(JavaClassRef javaClass, std::string_view method, const JValues& arguments) = 0;
    virtual JValue GetStatic(JavaClassRef javaClass, std::string_view field) = 0;
};

// The side that all calls go to: a DesktopDevice made at the first call, unless a test has set its own.
std::shared_ptr<IDeviceSide> GetDeviceSide();

// Returns the one before. None brings a new DesktopDevice.
std::shared_ptr<IDeviceSide> SetDeviceSide(std::shared_ptr<IDeviceSide> device);

[[noreturn]] void ThrowWrongResult(const JValue& value);

// Takes a result out. None gives the empty value of T, which may be an optional; a result of another type
// is a CastError.
template <class T>
struct JResult {
    static T Take(JValue value) {
        if (std::holds_alternative<std::monostate>(value)) return T{};
        if (T* taken = std::get_if<T>(&value)) return std::move(*taken);
        ThrowWrongResult(value);
    }
};
template <class T>
struct JResult<std::optional<T>> {
    static std::optional<T> Take(JValue value) {
        if (std::holds_alternative<std::monostate>(value)) return std::nullopt;
        return JResult<T>::Take(std::move(value));
    }
};
template <>
struct JResult<JValue> {
    static JValue Take(JValue value) { return value; }
};

}  // namespace library
