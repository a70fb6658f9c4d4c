#include "library/media/resource_manager.h"

#include <algorithm>
#include <map>
#include <mutex>
#include <numeric>

#include "engine/system/main_thread.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/storage/record_store.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/media/resource_list.h"
#include "library/media/sound_ogg.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

using engine::MainThread;

namespace {

constexpr int64_t STEP_MILLISECONDS = 200;

struct Packages {
    std::mutex mutex;
    std::vector<ResourceManager*> loaded;
    struct Archive {
        int32_t rsId, rcId;
        std::shared_ptr<JarInflater> jar;
    };
    std::vector<Archive> archives;  // of records
};

// Never freed: packages may end after everything else.
Packages& ThePackages() {
    static Packages* const packages = new Packages;
    return *packages;
}

template <class List>
bool Has(const List& list, int32_t index) {
    return index >= 0 && static_cast<std::size_t>(index) < list.size();
}

Bytes Require(std::optional<Bytes> data) {
    if (!data) throw IoError("no such file");
    return std::move(*data);
}

// How a picture is put together from others; none for most.
std::optional<Bytes> ReadOptions(const JarInflater& jar, const std::string& picture) {
    if (picture.find('.') == std::string::npos) return std::nullopt;
    const std::string file = Image::GetOptionFile(picture);
    if (!jar.Exist(file)) return std::nullopt;
    std::optional<Bytes> data = jar.GetData(file);
    // Packaged files are found without their extension too: that is the picture itself.
    if (data && !Image::GetFileFormat(*data).empty()) data.reset();
    return data;
}

}  // namespace

std::shared_ptr<ResourceManager> ResourceManager::Create(const Name& imgList, const Name& sebList, const Name& sndList,
                                                         const Name& figList, const Name& actList, const Name& texList,
                                                         const Name& grpList) {
    const std::shared_ptr<ResourceManager> package(new ResourceManager);
    const std::array<const Name*, LIST_KINDS> names = {&imgList, &sebList, &sndList, &figList,
                                                       &actList, &texList, &grpList};
    for (std::size_t i = 0; i < LIST_KINDS; ++i) {
        std::string& file = package->listFile_[i];
        file = names[i]->value_or(LIST_FILE[i]);
        if (!file.empty() && file.find('.') == std::string::npos) file += ".inf";
    }
    return package;
}

ResourceManager::~ResourceManager() {
    Packages& packages = ThePackages();
    const std::lock_guard lock(packages.mutex);
    std::erase(packages.loaded, this);
}

std::vector<std::shared_ptr<ResourceManager>> ResourceManager::All() {
    Packages& packages = ThePackages();
    const std::lock_guard lock(packages.mutex);
    std::vector<std::shared_ptr<ResourceManager>> all;
    for (ResourceManager* package : packages.loaded) {
        if (auto living = package->weak_from_this().lock()) all.push_back(std::move(living));
    }
    return all;
}

void ResourceManager::Init(bool keepFileList) {
    img.clear();
    seb.clear();
    sound.clear();
    CustomImages.Clear();
    if (!keepFileList) list_ = {};
    loaded_ = false;
    loadNum_ = loadCnt_ = 0;
}

// --- Loading ----------------------------------------------------------------------------------------------

void ResourceManager::Load(std::string_view directory) {
    JarInflater jar(directory.substr(0, directory.rfind('.')));
    rsId_ = rcId_ = -1;
    Load(jar);
}

void ResourceManager::Load(std::vector<uint8_t> data) {
    JarInflater jar(std::move(data));
    rsId_ = rcId_ = -1;
    Load(jar);
}

void ResourceManager::Load(int32_t rsId, int32_t rcId) {
    JarInflater jar(RecordStore::ReadRecord(rsId, rcId));
    rsId_ = rsId;
    rcId_ = rcId;
    Load(jar);
}

void ResourceManager::LoadEmbedded(std::string_view name) {
    const std::unique_ptr<JarInflater> jar = JarInflater::OpenPackaged(name);
    rsId_ = rcId_ = -1;
    Load(*jar);
}

void ResourceManager::Load(JarInflater& jar) {
    LoadReady(jar);
    LoadStart(jar);
}

std::vector<std::string> ResourceManager::ReadList(JarInflater& jar, const std::string& file) {
    std::vector<std::string> lines = StringUtil::LoadStringArray(jar, file).value_or(std::vector<std::string>{});
    for (std::string& line : lines) line = std::string(Trim(line));
    return lines;
}

void ResourceManager::LoadReady(JarInflater& jar) {
    if (loaded_) return;
    Dispose();
    if (jar.GetDirectory()) {
        directory_ = "Data/" + Config::ROOT_FOLDER + *jar.GetDirectory();
        if (folderName_.empty()) SetFolderName(*jar.GetDirectory());
    }
    int32_t count = 0;
    for (std::size_t kind = 0; kind < LIST_KINDS; ++kind) {
        if (listFile_[kind].empty()) continue;
        list_[kind] = ReadList(jar, listFile_[kind]);
        if (!list_[kind].empty() && !Language::GetLanguagePackFolders().empty()) {
            // The list of a language pack names only what differs.
            const bool use = std::exchange(Language::UseResourceLanguage, false);
            const ScopeExit restore([use] { Language::UseResourceLanguage = use; });
            try {
                ResourceList::Merge(list_[kind], ReadList(jar, listFile_[kind]));
            } catch (const std::exception& error) { Log::Info(error); }
        }
        count += static_cast<int32_t>(list_[kind].size());
    }
    loadNum_ = count;
}

void ResourceManager::LoadReady(std::vector<uint8_t> data) {
    JarInflater jar(std::move(data));
    LoadReady(jar);
}

void ResourceManager::LoadStart(std::vector<uint8_t> data) {
    JarInflater jar(std::move(data));
    LoadStart(jar);
}

void ResourceManager::LoadStart(JarInflater& jar) {
    {
        Packages& packages = ThePackages();
        const std::lock_guard lock(packages.mutex);
        if (std::find(packages.loaded.begin(), packages.loaded.end(), this) == packages.loaded.end()) {
            packages.loaded.push_back(this);
        }
    }
    if (!loaded_) {
        for (auto& list : list_) list = ResourceList::Arrange(list);
    }
    loadCnt_ = 0;
    loadNum_ = std::accumulate(list_.begin(), list_.end(), 0,
                               [](int32_t sum, const auto& list) { return sum + static_cast<int32_t>(list.size()); });
    // Nobody sees these before all is there.
    ImageList images = img;
    std::vector<std::shared_ptr<Seb>> sebs = seb;
    std::vector<std::shared_ptr<SoundBase>> sounds = sound;
    images.resize(list_[RES_IMAGE].size());
    sebs.resize(list_[RES_SEB].size(), Seb::Empty());
    sounds.resize(list_[RES_SOUND].size());

    const auto load = [&](int32_t kind, const char* failure, auto& place, auto load_one) {
        const std::vector<std::string>& entries = list_[static_cast<std::size_t>(kind)];
        for (std::size_t i = 0; i < entries.size(); ++i, ++loadCnt_) {
            if (entries[i].empty() || ResourceList::IsForeign(entries[i]) != loaded_) continue;
            try {
                if (auto loaded = load_one(entries[i])) place[i] = std::move(loaded);
            } catch (const std::exception& error) {
                const std::string text = failure + entries[i].substr(0, entries[i].find(','));
                Log::Error(text, error);
                Log::Swallowed(text, error);
            }
        }
    };
    load(RES_IMAGE, "loadImageに失敗:", images, [&](const std::string& entry) { return LoadImage(jar, entry); });
    SebFiles files;
    load(RES_SEB, "loadSebに失敗:", sebs, [&](const std::string& entry) { return LoadSeb(jar, entry, files); });
    load(RES_SOUND, "loadSoundに失敗:", sounds, [&](const std::string& entry) { return LoadSound(entry); });

    MainThread::Call([&] {
        img = std::move(images);
        seb = std::move(sebs);
        sound = std::move(sounds);
    });
    LoadOptions(jar);
    PackAtlases();
    loaded_ = true;
}

std::shared_ptr<Image> ResourceManager::LoadImage(JarInflater& jar, const std::string& line) {
    const ImageEntry entry = ImageEntry::Parse(line);
    std::shared_ptr<Image> image;
    if (rsId_ != -1) {
        image = Image::Create(rsId_, rcId_, entry.file, entry.palette);
    } else if (entry.res) {
        image = Image::Create(jar.GetDirectory().value_or("") + entry.file, entry.palette);
    } else {
        Bytes data = Require(jar.GetData(entry.file));
        if (!entry.bin) image = FindInAtlas(entry.file, data);
        if (!image) {
            if (!entry.palette.empty()) Image::OverwritePaletteData(data, jar.GetData(entry.palette).value_or(Bytes{}));
            image =
                entry.bin ? Image::Create(std::move(data)) : Image::Load(std::move(data), entry.format, entry.filter);
        }
    }
    image->Resource = weak_from_this();
    image->SetStandardResolution(entry.width, entry.height);
    image->useBin_ = entry.bin;
    image->renderQueue_ = entry.queue;
    if (!image->atlasRegion_) image->imageAtlasId_ = entry.atlas;
    if (recordNameBits_ & 1) image->SetName(entry.file);
    return image;
}

// Atlases that were made before have many pictures; those need no texture of their own.
std::shared_ptr<Image> ResourceManager::FindInAtlas(const std::string& file, std::span<const uint8_t> data) const {
    std::shared_ptr<Image> image;
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (!atlases.IsLoadAtlas()) return image;
    MainThread::Call([&] {
        if (!folderName_.empty()) image = atlases.LoadImageFromAtlas(folderName_ + "/" + file, data);
        if (!image) image = atlases.LoadImageFromAtlas(file, data);
    });
    return image;
}

std::shared_ptr<Seb> ResourceManager::LoadSeb(JarInflater& jar, const std::string& line, SebFiles& files) {
    const SebEntry entry = SebEntry::Parse(line);
    std::shared_ptr<Seb>& first = files[entry.file];
    const auto set = first ? std::make_shared<Seb>(*first) : std::make_shared<Seb>(Require(jar.GetData(entry.file)));
    if (!first) first = set;
    if (recordNameBits_ & 2) set->SetName(entry.file);
    set->Resource = weak_from_this();
    set->Reverse(entry.reverse_u, entry.reverse_v);
    return set;
}

std::shared_ptr<SoundBase> ResourceManager::LoadSound(const std::string& line) {
    const std::string name = Config::ConvertExtension(AsciiToLower(line));
    const auto has_ending = [&](std::string_view ending) { return name.ends_with(ending); };
    const auto format = std::find_if(SOUND_EXT.begin(), SOUND_EXT.end(), has_ending);
    std::shared_ptr<SoundBase> loaded;
    MainThread::Call([&] {
        loaded = LoadSound(directory_ + name, static_cast<int32_t>(format - SOUND_EXT.begin()));
        if (loaded && (recordNameBits_ & 4)) loaded->SetName(name);
    });
    return loaded;
}

std::shared_ptr<SoundBase> ResourceManager::LoadSound(const std::string& file, int32_t format) {
    return format == SOUND_OGG ? SoundOGG::Load(Config::ConvertExtension(file)) : nullptr;
}

void ResourceManager::LoadSound(std::span<const uint8_t>, int32_t) {
    throw Error("loadSound:バイナリからのロードは対応していません。");
}

void ResourceManager::LoadSound(InputStream&, int32_t) {
    throw Error("loadSound:ストリームからのロードは対応していません。");
}

void ResourceManager::LoadOptions(JarInflater& jar) {
    for (std::size_t i = 0; i < img.size(); ++i) {
        if (!img[i]) continue;
        const std::string& entry = list_[RES_IMAGE][i];
        const std::optional<Bytes> data = ReadOptions(jar, entry.substr(0, entry.find(',')));
        if (data) MainThread::Call([&] { img[i]->LoadOptimize(*data); });
    }
}

void ResourceManager::PackAtlases() {
    ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
    if (!atlases.IsEnable()) return;
    std::map<int32_t, ImageList> groups;
    for (const auto& image : img) {
        if (image && image->GetImageAtlasId() != -1 && !image->atlasRegion_) {
            groups[image->GetImageAtlasId()].push_back(image);
        }
    }
    for (const auto& [id, images] : groups) atlases.ImageToAtlas(id, 1, -1, images);
}

void ResourceManager::Dispose(bool keepFileList) {
    const auto dispose = [](auto& list) {
        StartAsyncTask(STEP_MILLISECONDS, [&](int32_t index) {
            if (!Has(list, index)) return false;
            if (const auto& entry = list[static_cast<std::size_t>(index)]) entry->Dispose();
            return true;
        });
    };
    dispose(sound);
    dispose(seb);
    dispose(img);
    MainThread::Call([&] { Init(keepFileList); });
    Packages& packages = ThePackages();
    const std::lock_guard lock(packages.mutex);
    std::erase(packages.loaded, this);
}

int32_t ResourceManager::GetProgLevel() const { return Div(loadCnt_ * 100, loadNum_); }

void ResourceManager::SetLoadFileList(int32_t type, const std::optional<std::vector<std::string>>& list) {
    std::vector<std::string>& lines = At(list_, type);
    loadNum_ -= static_cast<int32_t>(lines.size());
    lines = list.value_or(std::vector<std::string>{});
    for (std::string& line : lines) line = std::string(Trim(line));
    loadNum_ += static_cast<int32_t>(lines.size());
}

ResourceManager& ResourceManager::SetRecordNameBits(int32_t bits) {
    recordNameBits_ = bits;
    return *this;
}

void ResourceManager::SetFolderName(std::string_view folderName) {
    std::size_t end = folderName.rfind('.');
    if (end == std::string_view::npos) end = folderName.rfind('/');
    folderName_ = folderName.substr(0, end);
}

// --- Its content ------------------------------------------------------------------------------------------

std::shared_ptr<Image> ResourceManager::GetImage(int32_t texId) const {
    for (const auto& [id, custom] : CustomImages.All()) {
        if (id == texId && custom && !custom->IsDisposed()) return custom;
    }
    return Has(img, texId) ? img[static_cast<std::size_t>(texId)] : nullptr;
}

const std::shared_ptr<Seb>& ResourceManager::GetSeb(int32_t index) const {
    if (Has(seb, index)) {
        if (const auto& found = seb[static_cast<std::size_t>(index)]; found != Seb::Empty()) return found;
    }
    if (index >= 0) Log::Swallowed("The package " + GetFolderName() + " has no sprite set " + std::to_string(index));
    return Seb::Empty();
}

std::shared_ptr<SoundBase> ResourceManager::GetSound(int32_t index) const {
    return Has(sound, index) ? sound[static_cast<std::size_t>(index)] : nullptr;
}

void ResourceManager::ForEachImage(const std::function<void(Image&)>& action) {
    StartAsyncTask(STEP_MILLISECONDS, [&](int32_t index) {
        if (!Has(img, index)) return false;
        if (const auto& image = img[static_cast<std::size_t>(index)]) action(*image);
        return true;
    });
}

void ResourceManager::UseAllImages() {
    ForEachImage([](Image& image) { image.Use(); });
}

void ResourceManager::UnuseAllImages() {
    ForEachImage([](Image& image) { image.Unuse(); });
}

void ResourceManager::LoadJarImages() {
    const std::shared_ptr<JarInflater> jar = rsId_ == -1 ? nullptr : OpenJarCache(rsId_, rcId_);
    StartAsyncTask(STEP_MILLISECONDS, [&](int32_t index) {
        if (!Has(img, index)) return false;
        const auto i = static_cast<std::size_t>(index);
        if (!img[i]) return true;
        if (!jar || !img[i]->useBin_) {
            img[i]->Use();
            img[i]->LockExpiration();
            return true;
        }
        const ImageEntry entry = ImageEntry::Parse(list_[RES_IMAGE][i]);
        Bytes data = jar->GetData(entry.file).value_or(Bytes{});
        if (!entry.palette.empty()) Image::OverwritePaletteData(data, jar->GetData(entry.palette).value_or(Bytes{}));
        img[i]->SetSource(std::move(data), ReadOptions(*jar, entry.file).value_or(Bytes{}));
        return true;
    });
}

void ResourceManager::DisposeJarImages() {
    ForEachImage([&](Image& image) {
        image.Unuse();
        if (rsId_ != -1) image.SetSource({}, {});
        image.LockExpiration();
    });
}

// --- Archives in records ----------------------------------------------------------------------------------

std::shared_ptr<JarInflater> ResourceManager::OpenJarCache(int32_t rsId, int32_t rcId) {
    Packages& packages = ThePackages();
    const auto find = [&]() -> std::shared_ptr<JarInflater> {
        for (const Packages::Archive& archive : packages.archives) {
            if (archive.rsId == rsId && archive.rcId == rcId) return archive.jar;
        }
        return nullptr;
    };
    {
        const std::lock_guard lock(packages.mutex);
        if (std::shared_ptr<JarInflater> jar = find()) return jar;
    }
    // Without the lock, since reading may wait for the main thread.
    auto jar = std::make_shared<JarInflater>(RecordStore::ReadRecord(rsId, rcId));
    const std::lock_guard lock(packages.mutex);
    if (std::shared_ptr<JarInflater> other = find()) return other;
    packages.archives.push_back({rsId, rcId, jar});
    return jar;
}

void ResourceManager::CloseJarCache() {
    Packages& packages = ThePackages();
    const std::lock_guard lock(packages.mutex);
    packages.archives.clear();
}

void ResourceManager::StartAsyncTask(int64_t yieldTime, const std::function<bool(int32_t index)>& method) {
    int32_t index = 0;
    for (bool is_done = false; !is_done;) {
        MainThread::Call([&] {
            const int64_t end = JSystem::CurrentTimeMillis() + yieldTime;
            do {
                is_done = !method(index);
                if (!is_done) ++index;
            } while (!is_done && JSystem::CurrentTimeMillis() < end);
        });
    }
}

}  // namespace library
