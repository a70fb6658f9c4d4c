// Writes the packages that ResourceManager loads: the files and the lists that give them their numbers.
#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/io/codecs/jar_deflater.h"
#include "library/media/resource_list.h"
#include "library/media/seb_data.h"

namespace library {

class PackageWriter {
public:
    // Entries of a list. A number that is taken or a name that a list cannot hold is an ArgumentError.
    // Several may name one file, and a package may have several lists of pictures.
    void AddImage(int32_t index, const ImageEntry& entry, const std::string& list = "img.inf");
    void AddSeb(int32_t index, const SebEntry& entry);
    void AddSound(int32_t index, const std::string& name);

    // What the lists name. Sounds are no part of the archive: they lie beside it.
    void AddFile(std::string_view name, std::span<const uint8_t> data);
    void AddFile(std::string_view name, const SebData::Source& seb) { AddFile(name, SebData::Write(seb)); }

    // The archive with its lists "img.inf", "seb.inf" and "snd.inf". An entry whose file was not added is
    // an ArgumentError.
    std::vector<uint8_t> ToByteArray() const;

private:
    struct Entry {
        std::string file, text;
    };
    using List = std::map<int32_t, Entry>;
    static void Add(List& list, int32_t index, const std::string& file, const std::string& text);

    std::map<std::string, List> images_;
    List sebs_, sounds_;
    std::map<std::string, std::vector<uint8_t>, std::less<>> files_;
};

}  // namespace library
