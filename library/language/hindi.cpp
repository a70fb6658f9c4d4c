#include "library/language/language.h"

namespace library {

std::string Language::UnicodeToChanakya(std::string_view str) { return std::string(str); }

}  // namespace library
