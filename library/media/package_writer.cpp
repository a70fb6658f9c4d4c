/*
 * Collects numbered entries and file contents, then packs them into one archive. Numbers and names
 * are checked as entries come in, but whether a named file is present is checked only in
 * ToByteArray, so files and entries may be added in either order.
 */
#include "library/media/package_writer.h"

#include "library/types/errors.h"

namespace library {

void PackageWriter::Add(List& list, int32_t index, const std::string& file, const std::string& text) {
    if (index < 0 || index > ResourceList::MAX_INDEX) throw ArgumentError("no number: " + std::to_string(index));
    // Commas part the options, tabs the columns and line ends the entries, so a name with one of
    // these would be read back as something else.
    if (file.empty() || file.find_first_of(",\t\r\n") != std::string::npos || ResourceList::IsForeign(file)) {
        throw ArgumentError("no name for a list: \"" + file + "\"");
    }
    if (!list.emplace(index, Entry{file, text}).second) {
        throw ArgumentError("number " + std::to_string(index) + " is taken: " + file);
    }
}

void PackageWriter::AddImage(int32_t index, const ImageEntry& entry, const std::string& list) {
    Add(images_[list], index, entry.file, entry.ToString());
}

void PackageWriter::AddSeb(int32_t index, const SebEntry& entry) { Add(sebs_, index, entry.file, entry.ToString()); }

void PackageWriter::AddSound(int32_t index, const std::string& name) { Add(sounds_, index, name, name); }

void PackageWriter::AddFile(std::string_view name, std::span<const uint8_t> data) {
    // A name added twice keeps its first contents, as `emplace` does not replace.
    files_.emplace(name, std::vector<uint8_t>(data.begin(), data.end()));
}

std::vector<uint8_t> PackageWriter::ToByteArray() const {
    JarDeflater archive;
    const auto add_list = [&](std::string_view name, const List& list, bool has_files) {
        std::string lines;
        for (const auto& [index, entry] : list) {
            if (has_files && !files_.contains(entry.file)) throw ArgumentError("a list names " + entry.file);
            // The line end stands between entries, with none after the last.
            lines += (lines.empty() ? "" : "\n") + std::to_string(index) + "\t" + entry.text;
        }
        // A list without entries is left out.
        if (!list.empty()) archive.Add(name, {reinterpret_cast<const uint8_t*>(lines.data()), lines.size()});
    };
    for (const auto& [name, list] : images_) add_list(name, list, true);
    add_list("seb.inf", sebs_, true);
    add_list("snd.inf", sounds_, false);
    for (const auto& [name, data] : files_) archive.Add(name, data);
    return archive.ToByteArray();
}

}  // namespace library
