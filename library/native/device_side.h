// The phone's own side of the application: everything that only the platform can do is asked of it, by
// class and method name. DesktopDevice answers on this machine; tests bring a RecordingDevice.
//
// Calls arrive on the main thread, one at a time (VelmoPlugin and PluginBase see to that).
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "library/types/errors.h"

namespace library {

class JavaObject;
using JavaObjectRef = std::shared_ptr<JavaObject>;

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

class IDeviceSide {
public:
    virtual ~IDeviceSide() = default;
    // A class or method that does not exist is an ArgumentError.
    virtual JValue CallStatic(std::string_view class_name, std::string_view method, const JValues& arguments) = 0;
    virtual JValue GetStatic(std::string_view class_name, std::string_view field) = 0;
};

inline bool IsNone(const JValue& value) { return std::holds_alternative<std::monostate>(value); }

// Takes a result out. None gives the empty value of T; another type than T is a CastError.
template <class T>
T Take(JValue value) {
    if (IsNone(value)) return T{};
    if (T* taken = std::get_if<T>(&value)) return std::move(*taken);
    throw CastError("the device answered with another type");
}

// The side that all calls go to: a DesktopDevice made at the first call, unless a test has set its own.
IDeviceSide& GetDeviceSide();

// Returns the one before. None brings back the DesktopDevice.
std::shared_ptr<IDeviceSide> SetDeviceSide(std::shared_ptr<IDeviceSide> device);

}  // namespace library
