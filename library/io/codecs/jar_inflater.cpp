/*
 * Reads a packed archive into memory, indexes its entries by lower-case name and hands out their
 * bytes. Load parses the header into files_ and index_, keeps the archive in data_ and marks in
 * block_ where the contents begin. A lookup runs through Search, which tries the name's variants
 * in turn, and ReadEntry checks the entry's bounds before it copies the bytes. With a directory,
 * GetInputStream, GetData and GetSize first look for a loose packaged file and fall back to the
 * archive.
 */
#include "library/io/codecs/jar_inflater.h"

#include "library/io/storage/asset_reader.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/byte_order.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"

namespace library {

namespace {

// The least that an entry takes in front of the contents: the length of its name, offset, size and flag.
constexpr int32_t ENTRY_BYTES = 13;

// Packaged files may carry ".bytes" behind their name. One that cannot be reached counts as missing.
std::optional<std::string> FindPackaged(const std::string& file) {
    try {
        // The plain name is tried first, so it wins when both files are there.
        for (const std::string& name : {file, file + ".bytes"}) {
            if (AssetReader::Exist(name)) return name;
        }
    } catch (const std::exception&) {}
    return std::nullopt;
}

}  // namespace

std::unique_ptr<InputStream> JarInflater::GetResourceAsStream(const std::string& file) {
    const std::optional<std::string> name = FindPackaged(file);
    // Null has two causes here: no such name was found, or the name was found but gave no data.
    std::optional<Bytes> data = name ? AssetReader::GetData(*name) : std::nullopt;
    return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

bool JarInflater::CheckResourceAsStream(const std::string& file) { return FindPackaged(file).has_value(); }

JarInflater::JarInflater(Bytes data) { Load(std::move(data)); }

JarInflater::JarInflater(InputStream& stream) { Load(StreamUtil::Read(stream)); }

JarInflater::JarInflater(std::string_view directory) : directory_(directory) {
    // Other methods put file names straight behind directory_, so the slash must be there.
    // "res/abc" and "res/abc/" end up the same.
    if (!directory.ends_with('/')) *directory_ += '/';
    const std::string folder = directory_->substr(0, directory_->size() - 1);
    // For "res/abc/" this is "res/abc.dat", and the loop tries that and then "res/abc/abc.dat".
    // Without any slash, rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept.
    const std::string archive = folder + ".dat";
    // Beside the folder, or inside it.
    for (const std::string& file : {archive, *directory_ + archive.substr(archive.rfind('/') + 1)}) {
        // The first archive found ends the search. Finding none is no error: files_ stays empty
        // and only loose files are served.
        if (const std::unique_ptr<InputStream> stream = GetResourceAsStream(file)) {
            Load(StreamUtil::Read(*stream));
            break;
        }
    }
}

std::unique_ptr<JarInflater> JarInflater::OpenPackaged(std::string_view name) {
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, name);
    if (!data) throw IoError("No resource assmbly. \"" + std::string(name) + "\"");
    return std::make_unique<JarInflater>(std::move(*data));
}

void JarInflater::Load(Bytes data) {
    ByteArrayInputStream stream(data);
    // Read only to get past it; the value is not used.
    StreamUtil::ReadInt(stream);
    const int32_t block_size = StreamUtil::ReadInt(stream);
    const int32_t count = StreamUtil::ReadInt(stream);
    // Must come before the casts to std::size_t below, where a negative number would turn into a
    // huge one.
    if (count < 0 || block_size < 0) throw FormatError("Jarファイルが破損しています");
    // Limits the count before memory is reserved for it: with 130 bytes left, at most 10 entries
    // can follow. Dividing avoids the overflow that count * ENTRY_BYTES could run into.
    if (count > stream.Available() / ENTRY_BYTES) throw EOFException(std::to_string(count) + " entries do not fit");

    std::vector<std::string> names(static_cast<std::size_t>(count));
    for (std::string& name : names) {
        name = StringEx::ToLowerCase(JString::New(StreamUtil::Read(stream, true).value_or(Bytes())));
    }
    std::vector<FileInfo> infos(names.size());
    // The table is stored by column, all offsets, then all sizes, then all flags, so these loops
    // cannot be merged into one.
    for (FileInfo& info : infos) info.offset = StreamUtil::ReadInt(stream);
    for (FileInfo& info : infos) info.size = StreamUtil::ReadInt(stream);
    for (FileInfo& info : infos) info.flag = StreamUtil::ReadUnsignedByte(stream);
    if (stream.Available() < block_size) {
        throw EOFException("request[" + std::to_string(block_size) + "] read[" + std::to_string(stream.Available()) +
                           "]");
    }

    index_.reserve(names.size());
    for (std::size_t i = 0; i < names.size(); ++i) {
        // Of two names that differ only in case the later one counts.
        const auto [place, added] = index_.try_emplace(names[i], files_.size());
        // try_emplace has copied the name into index_ by now. Moving it out any earlier would
        // index an empty key.
        infos[i].key = std::move(names[i]);
        if (added) {
            files_.push_back(std::move(infos[i]));
        } else {
            // The later entry takes over the slot of the earlier one, so index_ stays right. "A",
            // "b", "a" leave two files: the third entry in place 0 and "b" in place 1.
            files_[place->second] = std::move(infos[i]);
        }
    }
    block_ = static_cast<std::size_t>(stream.Position());
    // Cuts off whatever follows the contents, so that the end of data_ is the end of the block and
    // ReadEntry can check against it. A header of 100 bytes and a block of 500 leave 600.
    data.resize(block_ + static_cast<std::size_t>(block_size));
    data_ = std::move(data);
}

// block_ keeps its old value. ReadEntry does not get to use it, because Search returns null as
// soon as files_ is empty.
void JarInflater::Close() {
    data_ = Bytes();
    files_.clear();
    index_.clear();
    directory_.reset();
}

std::string JarInflater::ConvertExtension(std::string_view file) const {
    std::string converted = Config::ConvertExtension(file);
    if (!directory_) return converted;
    const std::size_t point = converted.rfind('.');
    if (point == std::string::npos) return converted;
    const std::string extension = StringEx::ToLowerCase(std::string_view(converted).substr(point));
    // Only in folder mode: "list.INI" becomes "list.txt", whatever the case of its extension.
    if (extension == ".inf" || extension == ".ini") converted.replace(point, std::string::npos, ".txt");
    return converted;
}

const JarInflater::FileInfo* JarInflater::Search(std::string_view name) const {
    if (files_.empty()) return nullptr;
    const auto find = [this](const std::string& key) -> const FileInfo* {
        for (const std::string& variant : AssetReader::GetAccessFilesList(StringEx::ToLowerCase(key))) {
            const auto found = index_.find(StringEx::ToLowerCase(variant));
            // The pointer leads into files_, so it must not be kept beyond Close.
            if (found != index_.end()) return &files_[found->second];
        }
        return nullptr;
    };
    // In folder mode "list.ini" is sought as "list.txt" first, and as "list.ini" only if no
    // variant of that is found.
    const FileInfo* const file = find(ConvertExtension(Trim(name)));
    // The archive of a folder may have its lists under their own names.
    return file || !directory_ ? file : find(Config::ConvertExtension(Trim(name)));
}

bool JarInflater::Exist(std::string_view name) const {
    if (!directory_) return Search(name) != nullptr;
    return CheckResourceAsStream(*directory_ + ConvertExtension(name));
}

std::optional<Bytes> JarInflater::ReadEntry(std::string_view name) const {
    const FileInfo* const file = Search(name);
    if (!file) return std::nullopt;
    const std::span<const uint8_t> block = std::span(data_).subspan(block_);
    // Taken as unsigned, so a negative offset becomes a very large one: -8 turns into 4294967288
    // and fails the check below.
    const auto offset = static_cast<std::size_t>(static_cast<uint32_t>(file->offset));
    if (offset + 4 > block.size()) throw EOFException("\"" + file->key + "\" lies outside of its archive");
    // Each content starts with its own length in four bytes, high byte first. This length, not
    // file->size, decides how much is copied.
    const std::size_t size = LoadBig<uint32_t>(&block[offset]);
    // The check above ensures that this subtraction cannot go below zero. In a block of 100 bytes,
    // offset 90 leaves room for 6.
    if (size > block.size() - offset - 4) throw EOFException("\"" + file->key + "\" lies outside of its archive");
    if ((file->flag & FLAG_DEFLATE) != 0 && file->size > 0) {
        throw FormatError("JarInflater.getInputStream() 圧縮には対応していません");
    }
    const std::span<const uint8_t> content = block.subspan(offset + 4, size);
    Bytes data(content.begin(), content.end());
    return UseLanguagePack ? Language::ConvertLanguagePack(ConvertExtension(name), std::move(data)) : std::move(data);
}

std::unique_ptr<InputStream> JarInflater::GetInputStream(std::string_view name) const {
    if (directory_) {
        if (auto stream = GetResourceAsStream(*directory_ + ConvertExtension(name))) return stream;
    }
    std::optional<Bytes> data = ReadEntry(name);
    return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

std::optional<Bytes> JarInflater::GetData(std::string_view name) const {
    std::optional<Bytes> data;
    if (directory_) data = Storage::Read(Storage::MEDIA_RESOURCE, false, *directory_ + ConvertExtension(name));
    if (!data) data = ReadEntry(name);
    if (!data && Config::PRINT) Log::Info("JarInflater.getData: [" + std::string(name) + "]が見つかりません");
    return data;
}

int64_t JarInflater::GetSize(std::string_view name) const {
    if (directory_) {
        const auto data = Storage::Read(Storage::MEDIA_RESOURCE, false, *directory_ + ConvertExtension(name));
        if (data) return static_cast<int64_t>(data->size());
    }
    const FileInfo* const file = Search(name);
    return file ? file->size : -1;
}

std::vector<std::string> JarInflater::GetFiles() const {
    std::vector<std::string> names;
    if (directory_) return names;
    for (const FileInfo& file : files_) names.push_back(file.key);
    return names;
}

std::optional<std::vector<std::string>> StringUtil::LoadStringArray(JarInflater& jar, std::string_view fileName,
                                                                    bool zeroSkip) {
    const std::unique_ptr<InputStream> stream = jar.GetInputStream(fileName);
    // A missing file gives nullopt, which callers can tell from a list without lines.
    if (!stream) return std::nullopt;
    return LoadStringArray(*stream, zeroSkip);
}

std::vector<std::string> StringUtil::LoadStringArray(InputStream& stream, bool zeroSkip) {
    return Split(JString::New(StreamUtil::Read(stream)), "\n", false, zeroSkip, false);
}

}  // namespace library
