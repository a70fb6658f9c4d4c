/*
 * Reads packaged files, picking the variant that suits the display and language.
 * GetAccessFilesList turns one name into an ordered list of paths, and GetData and
 * GetCustomResource return the first that can be read. Exist answers from a packaged list of
 * names, loaded on first use and kept under a lock until ClearFileList. GetInputStream asks Exist
 * first, so a file unknown there is not searched for.
 */
#include "library/io/storage/asset_reader.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <set>

#include "engine/host.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/native/display_metrics.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::array<std::string_view, 4> DPI_FOLDERS = {"drawable-ldpi/", "drawable-mdpi/", "drawable-hdpi/",
                                                         "drawable-xhdpi/"};

// Atomic, so SetSecurity can be called while another thread is reading a file.
std::atomic<bool> encrypted = false;

// What the packaged list names, without extensions.
struct FileList {
    // Guards both fields below.
    std::mutex mutex;
    bool loaded = false;
    std::set<std::string, std::less<>> names;
};

FileList& GetFileList() {
    static FileList* const list = new FileList;  // workers may outlive the statics
    return *list;
}

std::string_view WithoutExtension(std::string_view name) { return name.substr(0, name.rfind('.')); }

std::string AssetName(std::string_view name) { return Config::ROOT_FOLDER + std::string(Trim(name)); }

// A file that cannot be read counts as missing: another variant may do.
std::optional<Bytes> ReadAsset(std::string_view name) {
    try {
        // Only a FileError means missing; other exceptions reach the caller.
        return Deref(engine::GetHost().assets).Read(AssetName(name));
    } catch (const engine::FileError& error) {
        Log::Swallowed("The packaged " + std::string(name), error);
        return std::nullopt;
    }
}

// The class whose pictures fit the display best.
std::size_t GetDensityClass() {
    // A density of 1.0 gives 160 and so MDPI, 1.5 gives 240 and HDPI, 2.0 gives 320 and XHDPI. The
    // result serves as an index into DPI_FOLDERS.
    const int32_t dots = ToInt(DisplayMetrics::Density() * 160 + 0.5);
    if (dots < 140) return AssetReader::DPI_LDPI;
    if (dots < 190) return AssetReader::DPI_MDPI;
    return dots < 250 ? AssetReader::DPI_HDPI : AssetReader::DPI_XHDPI;
}

std::vector<std::string> LanguageFolders() {
    // The order is the priority: language packs if they are in use, then the current language,
    // then an empty entry for files outside any language folder.
    std::vector<std::string> folders;
    if (Language::UseResourceLanguage) {
        for (const std::string& folder : Language::GetLanguagePackFolders()) folders.push_back(folder + '/');
    }
    folders.push_back(Language::GetFolder() + '/');
    folders.emplace_back();
    return folders;
}

bool IsEnciphered(std::string_view file) {
    // Only names without a folder qualify: with the flag set, "data.dat" is decoded and
    // "ui/data.dat" is returned as stored.
    if (!encrypted || file.find('/') != std::string_view::npos) return false;
    if (Config::DEBUG && file == "save.bytes") return false;
    return file.ends_with(".dat") || file.ends_with(".bytes");
}

}  // namespace

void AssetReader::SetSecurity(bool encrypt) { encrypted = encrypt; }

std::vector<std::string> AssetReader::GetAccessFilesList(std::string_view file) {
    const std::string converted = Config::ConvertExtension(file);
    const std::size_t name_begin = converted.rfind('/') + 1;  // 0 when there is none
    const std::string folder = converted.substr(0, name_begin);
    const std::string name = converted.substr(name_begin);
    const std::vector<std::string> languages = LanguageFolders();
    std::vector<std::string> files;
    const auto add = [&](std::string_view density) {
        // The density and language folders go between the file's own folder and its name, as in
        // "ui/drawable-hdpi/en/pad.png" for the language folder "en".
        for (const std::string& language : languages) files.push_back(folder + std::string(density) + language + name);
    };
    // Too many dots are better than too few.
    const std::size_t density = GetDensityClass();
    // For density 2 the order is hdpi, xhdpi, mdpi, ldpi and last no density folder. With two
    // language entries that makes ten paths.
    for (std::size_t i = density; i < DPI_FOLDERS.size(); ++i) add(DPI_FOLDERS[i]);
    // The index is unsigned, so it is compared before it is lowered; a test for i >= 0 would never
    // end.
    for (std::size_t i = density; i-- > 0;) add(DPI_FOLDERS[i]);
    add("");
    return files;
}

std::optional<Bytes> AssetReader::GetData(std::string_view file) {
    for (const std::string& name : GetAccessFilesList(file)) {
        if (std::optional<Bytes> data = ReadAsset(name)) {
            // Decided by the name that was asked for, not by the variant that was found. The bytes
            // are decoded in place.
            if (IsEnciphered(file)) Encrypter::Decode(*data);
            return data;
        }
    }
    return std::nullopt;
}

std::unique_ptr<InputStream> AssetReader::GetInputStream(std::string_view file) {
    std::optional<Bytes> data = Exist(file) ? GetData(file) : std::nullopt;
    return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
}

std::optional<Bytes> AssetReader::GetCustomResource(std::string_view customFolder, std::string_view file) {
    for (const std::string& name : GetAccessFilesList(file)) {
        // The custom folder goes in front of every variant. Unlike GetData, this returns the bytes
        // without decoding them.
        std::string path = std::string(customFolder) + '/' + name;
        std::ranges::replace(path, '\\', '/');
        if (std::optional<Bytes> data = ReadAsset(path)) return data;
    }
    return std::nullopt;
}

bool AssetReader::Exist(std::string_view file) {
    const std::string converted = Config::ConvertExtension(file);
    const std::string_view name = Trim(converted);
    FileList& list = GetFileList();
    // Held while the list loads, so that threads asking at the same time neither load it twice nor
    // see half of it.
    const std::lock_guard lock(list.mutex);
    if (!list.loaded) {
        // A list that cannot be read counts as empty and is still marked as loaded, so it is not
        // tried again until ClearFileList.
        const std::string text = JString::New(ReadAsset("filelist").value_or(Bytes()));
        for (const std::string& line : SplitAll(text, "\n")) {
            if (!Trim(line).empty()) list.names.emplace(WithoutExtension(Trim(line)));
        }
        list.loaded = true;
    }
    // Without a list the package itself is asked, for the plain name only and not for its
    // variants.
    if (list.names.empty()) return Deref(engine::GetHost().assets).Exists(AssetName(name));
    // The list has no extensions, but a name may contain other points. "pad.v2.png" is kept as
    // "pad.v2"; asking for "pad.v2" matches only as a whole, since cutting it would leave "pad".
    return list.names.contains(name) || list.names.contains(WithoutExtension(name));
}

void AssetReader::ClearFileList() {
    FileList& list = GetFileList();
    const std::lock_guard lock(list.mutex);
    list.names.clear();
    // Makes the next Exist read the list again.
    list.loaded = false;
}

}  // namespace library
