#include "library/native/device_side.h"

#include <array>
#include <mutex>

#include "library/native/desktop_device.h"

namespace library {

namespace {

std::mutex device_mutex;
std::shared_ptr<IDeviceSide> the_device;

}  // namespace

std::shared_ptr<IDeviceSide> GetDeviceSide() {
    const std::lock_guard lock(device_mutex);
    if (!the_device) the_device = std::make_shared<DesktopDevice>();
    return the_device;
}

std::shared_ptr<IDeviceSide> SetDeviceSide(std::shared_ptr<IDeviceSide> device) {
    const std::lock_guard lock(device_mutex);
    return std::exchange(the_device, std::move(device));
}

void ThrowWrongResult(const JValue& value) {
    constexpr std::array<const char*, std::variant_size_v<JValue>> names = {
        "nothing", "a truth value", "an int", "a long", "a float", "a text", "bytes", "longs", "texts", "an object"};
    throw CastError(std::string("the device answered ") + names[value.index()]);
}

}  // namespace library
