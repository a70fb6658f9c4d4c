/*
 * Holds the one device that the whole program shares and replaces it when the host it was made for
 * has gone. One mutex guards the device together with the number of its host. Callers get a share
 * of their own, so a replaced device lives on until they let go.
 */
#include "library/native/device_side.h"

#include <array>
#include <mutex>

#include "engine/host_number.h"
#include "library/native/desktop_device.h"

namespace library {

namespace {

std::mutex device_mutex;
std::shared_ptr<IDeviceSide> the_device;
uint64_t its_host = 0;  // whose clock and files it uses; 0 for a test's own device

}  // namespace

std::shared_ptr<IDeviceSide> GetDeviceSide() {
    const std::lock_guard lock(device_mutex);
    const uint64_t host = engine::HostNumber();
    // A device made under host 1 is replaced under host 2 but kept while the number is 0. One that
    // was set from outside has 0 itself and is never replaced here.
    const bool is_left_over = its_host != 0 && host != 0 && host != its_host;
    if (!the_device || is_left_over) {
        the_device = std::make_shared<DesktopDevice>();
        its_host = host;
    }
    return the_device;
}

std::shared_ptr<IDeviceSide> SetDeviceSide(std::shared_ptr<IDeviceSide> device) {
    const std::lock_guard lock(device_mutex);
    its_host = 0;
    return std::exchange(the_device, std::move(device));
}

void ThrowWrongResult(const JValue& value) {
    // In the order of the alternatives of JValue, because index() picks the name. A new
    // alternative needs its name at the same place.
    constexpr std::array<const char*, std::variant_size_v<JValue>> names = {
        "nothing", "a truth value", "an int", "a long", "a float", "a text", "bytes", "longs", "texts", "an object"};
    throw CastError(std::string("the device answered ") + names[value.index()]);
}

}  // namespace library
