// Splitting text.
#pragma once

#include <sstream>
#include <string>
#include <vector>

namespace soundkit {

inline std::vector<std::string> SplitWords(const std::string& text) {
    std::vector<std::string> found;
    std::istringstream stream(text);
    for (std::string word; stream >> word;) found.push_back(word);
    return found;
}

inline std::vector<std::string> Split(const std::string& text, char at) {
    std::vector<std::string> found;
    std::istringstream stream(text);
    for (std::string piece; std::getline(stream, piece, at);) found.push_back(piece);
    return found;
}

}  // namespace soundkit
