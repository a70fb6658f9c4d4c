/*
 * Demangles a type's name and keeps what follows the last colon.
 */
#include "library/types/class_name.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace library {

std::string ClassName(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> readable(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                          std::free);
    const std::string name = readable ? readable.get() : type.name();
    // Without a colon, npos + 1 wraps to 0 and the whole name stays.
    return name.substr(name.rfind(':') + 1);
}

}  // namespace library
