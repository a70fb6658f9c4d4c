// The files that the packer's programs read and write. What fails is a SourceError.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <vector>

namespace pack {

using Files = std::map<std::string, std::vector<uint8_t>>;  // by their paths

std::string ReadText(const std::string& path);
void WriteFiles(const std::string& folder, const Files& files);

// The frame of such a program: it hands over the arguments, and prints what goes wrong.
int RunProgram(int count, char** arguments, const std::function<void(std::span<const std::string>)>& program);

}  // namespace pack
