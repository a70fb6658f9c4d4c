// A resource package: an archive whose list files give each picture, sprite set and sound its number.
// An entry that cannot be loaded is logged and its place stays empty.
//
// Loading may run on a worker while the screen is drawn: the package shows its content when all is there.
#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/graphics/image.h"
#include "library/media/custom_images.h"
#include "library/media/seb.h"

namespace library {

class InputStream;
class JarInflater;
class SoundBase;

class ResourceManager : public std::enable_shared_from_this<ResourceManager> {
public:
    enum ListKind : int32_t { RES_IMAGE, RES_SEB, RES_SOUND, RES_FIGURE, RES_ACT_TABLE, RES_TEXTURE, RES_GROUP };
    static constexpr std::size_t LIST_KINDS = 7;
    static constexpr std::array<const char*, LIST_KINDS> LIST_FILE = {"img.inf", "seb.inf", "snd.inf", "fig.inf",
                                                                      "act.inf", "tex.inf", "grp.inf"};
    static constexpr std::array<std::string_view, 7> SOUND_EXT = {"mld", "mmf", "spf", "mid", "wav", "jet", "ogg"};
    static constexpr int32_t SOUND_OGG = 6;

    // Other names for the list files; ".inf" is added to a name without extension.
    using Name = std::optional<std::string>;
    static std::shared_ptr<ResourceManager> Create(const Name& imgList = {}, const Name& sebList = {},
                                                   const Name& sndList = {}, const Name& figList = {},
                                                   const Name& actList = {}, const Name& texList = {},
                                                   const Name& grpList = {});
    ~ResourceManager();
    ResourceManager(const ResourceManager&) = delete;
    ResourceManager& operator=(const ResourceManager&) = delete;

    // A loaded package that is given another archive takes from it what its lists name with "../".
    void Load(std::string_view directory);  // the archive of that folder of the packaged data
    void Load(const char* directory) { Load(std::string_view(directory)); }
    void Load(std::vector<uint8_t> data);   // an archive in memory
    void Load(int32_t rsId, int32_t rcId);  // an archive in a record
    void Load(JarInflater& jar);
    void LoadEmbedded(std::string_view name);  // one of the program's own packages
    void LoadReady(JarInflater& jar);          // the list files
    void LoadReady(std::vector<uint8_t> data);
    void LoadStart(JarInflater& jar);  // what they name
    void LoadStart(std::vector<uint8_t> data);
    void Dispose(bool keepFileList = false);  // ends all its pictures, sprite sets and sounds

    // What is missing is null for a picture or a sound, and an empty set for a sprite set; never an error.
    std::shared_ptr<Image> GetImage(int32_t texId) const;  // a custom picture first
    const std::shared_ptr<Seb>& GetSeb(int32_t index) const;
    std::shared_ptr<SoundBase> GetSound(int32_t index) const;

    ImageList img;
    std::vector<std::shared_ptr<Seb>> seb;
    std::vector<std::shared_ptr<SoundBase>> sound;
    library::CustomImages CustomImages;

    void SetFolderName(std::string_view folderName);  // without extension
    const std::string& GetFolderName() const { return folderName_; }

    void UnuseAllImages();

    static std::shared_ptr<JarInflater> OpenJarCache(int32_t rsId, int32_t rcId);  // archives in records
    static void CloseJarCache();
    static std::vector<std::shared_ptr<ResourceManager>> All();  // the loaded ones

    // Calls `method` with 0, 1, 2 … on the main thread until it returns false, a step of some
    // `yieldTime` milliseconds in each frame.
    static void StartAsyncTask(int64_t yieldTime, const std::function<bool(int32_t index)>& method);

    // Sprite sets by their number. Frames wrap around; a layer of −1 stands for all.
    void DrawSeb(Graphics& g, float x, float y, int32_t seb);
    void DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer = -1);
    void RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb);
    void RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t layer = -1);
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t anchor);
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t anchor) {
        DrawSebAnchor(g, x, y, seb, frame, -1, anchor);
    }
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer, int32_t anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t anchor) {
        RenderSebAnchor(g, x, y, depth, seb, frame, -1, anchor);
    }
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t layer,
                         int32_t anchor);
    std::array<float, 2> GetSebAnchorPosition(float x, float y, int32_t seb, int32_t frame, int32_t anchor) const;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    int32_t GetProgTotal() const { return loadNum_; }
    int32_t GetProgNow() const { return loadCnt_; }
    void SetLoadFileList(int32_t type, const std::optional<std::vector<std::string>>& list);
    // Which get their file's name: pictures 1, sprite sets 2, sounds 4.
    ResourceManager& SetRecordNameBits(int32_t bits);
    int32_t GetRecordNameBits() const { return recordNameBits_; }
    void UseAllImages();
    int32_t GetProgLevel() const;  // percent
    // The bytes of all pictures of a record's archive are held in memory, or no longer.
    void LoadJarImages();
    void DisposeJarImages();
    // Of a file, by its place in SOUND_EXT; null for formats that cannot be played.
    static std::shared_ptr<SoundBase> LoadSound(const std::string& file, int32_t format);
    // Sounds are only read by name: these throw.
    [[noreturn]] static void LoadSound(std::span<const uint8_t> data, int32_t format);
    [[noreturn]] static void LoadSound(InputStream& stream, int32_t format);
    std::array<float, 2> GetSebAnchorPositionF(float x, float y, int32_t seb, int32_t frame, int32_t anchor) const {
        return GetSebAnchorPosition(x, y, seb, frame, anchor);
    }

private:
    using Offset = std::array<float, 2>;

    ResourceManager() = default;
    using SebFiles = std::map<std::string, std::shared_ptr<Seb>>;  // those that are loaded

    void Init(bool keepFileList);
    static std::vector<std::string> ReadList(JarInflater& jar, const std::string& file);
    std::shared_ptr<Image> LoadImage(JarInflater& jar, const std::string& line);
    std::shared_ptr<Image> FindInAtlas(const std::string& file, std::span<const uint8_t> data) const;
    std::shared_ptr<Seb> LoadSeb(JarInflater& jar, const std::string& line, SebFiles& files);
    std::shared_ptr<SoundBase> LoadSound(const std::string& line);
    void LoadOptions(JarInflater& jar);
    void PackAtlases();
    void ForEachImage(const std::function<void(Image&)>& action);
    void DrawLayers(Graphics& g, float x, float y, Offset offset, Seb& seb, int32_t frame, int32_t layer);
    void RenderLayers(Graphics& g, float x, float y, float depth, Offset offset, Seb& seb, int32_t frame,
                      int32_t layer);

    std::array<std::vector<std::string>, LIST_KINDS> list_;  // lines; once loaded, the entries at their places
    std::array<std::string, LIST_KINDS> listFile_;
    std::string directory_;  // of the sound files
    std::string folderName_;
    int32_t rsId_ = -1, rcId_ = -1;  // the record that it came from
    std::atomic<int32_t> loadNum_ = 0, loadCnt_ = 0;
    int32_t recordNameBits_ = 255;
    bool loaded_ = false;
};

}  // namespace library
