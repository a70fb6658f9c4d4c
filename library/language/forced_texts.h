// Texts that a developer wants to see replaced, by regular expressions.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class ForcedTexts {
public:
    void Add(std::string_view pattern, std::string_view replacement);  // throws a FormatError

    // Replacements may need a translation themselves.
    std::string Apply(std::string text, const std::function<std::string(std::string_view)>& translate) const;

private:
    struct Text;
    std::vector<std::shared_ptr<const Text>> texts_;
};

}  // namespace library
