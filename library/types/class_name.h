// The name of a class as it is written in the code, without what it lies in. For the developer's eyes.
#pragma once

#include <string>
#include <typeinfo>

namespace library {

std::string ClassName(const std::type_info& type);

}  // namespace library
