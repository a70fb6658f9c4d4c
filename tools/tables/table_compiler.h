// Makes the archive of a game's data tables from their sources (table_source.h).
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "tools/packer/disk.h"

namespace pack {

// `sources` are texts by their paths: one named like the file of each table that the DataManager has, and for what the
// code says any number in a folder "texts", with lines "Japanese, tab, English" ("softkey.txt" is for soft keys). The
// game's tables and its script language must be in place, since they decide what is right; afterwards the tables hold
// the compiled rows.
//
// Scripts are compiled, their texts go to "strtbl.txt" and all English to "text.txt". A mistake is a SourceError.
Files CompileTables(const std::map<std::string, std::string>& sources);

std::vector<uint8_t> MakeArchive(const Files& files);

}  // namespace pack
