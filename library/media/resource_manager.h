// A resource package: an archive whose list files give each picture, sprite set and sound its number.
// An entry that cannot be loaded is logged and its place stays empty.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/graphics/image.h"
#include "library/media/custom_images.h"
#include "library/media/seb.h"

namespace library {

class JarInflater;
class SoundBase;

class ResourceManager : public std::enable_shared_from_this<ResourceManager> {
public:
    enum ListKind : int32_t { RES_IMAGE, RES_SEB, RES_SOUND, RES_FIGURE, RES_ACT_TABLE, RES_TEXTURE, RES_GROUP };
    static constexpr int32_t LIST_KINDS = 7;
    static constexpr int32_t SOUND_OGG = 6;  // index into SOUND_EXT
    static constexpr std::array<const char*, 7> SOUND_EXT = {"mld", "mmf", "spf", "mid", "wav", "jet", "ogg"};
    static constexpr std::array<const char*, LIST_KINDS> LIST_FILE = {"img.inf", "seb.inf", "snd.inf", "fig.inf",
                                                                      "act.inf", "tex.inf", "grp.inf"};

    // Returns false when there is no item `index`.
    using AsyncProcessMethod = std::function<bool(int32_t index)>;
    using Name = std::optional<std::string>;

    // Other names for the list files; ".inf" is added to a name without extension.
    static std::shared_ptr<ResourceManager> Create(const Name& imgList = {}, const Name& sebList = {},
                                                   const Name& sndList = {}, const Name& figList = {},
                                                   const Name& actList = {}, const Name& texList = {},
                                                   const Name& grpList = {});
    ~ResourceManager();

    // Loading works in short steps on the main thread; a worker may call it and waits.
    void Load(const std::string& directory);   // the archive of that folder
    void Load(std::span<const uint8_t> data);  // an archive in memory
    void Load(int32_t rsId, int32_t rcId);     // an archive in a record
    void Load(JarInflater& jar);
    void LoadEmbedded(const std::string& name);  // one of the program's own packages
    void LoadReady(JarInflater& jar);            // the list files
    void LoadStart(JarInflater& jar);            // what they name
    void Dispose(bool keepFileList = false);

    int32_t GetProgTotal() const { return loadNum_; }
    int32_t GetProgNow() const { return loadCnt_; }
    int32_t GetProgLevel() const;  // percent

    // What is missing is null for a picture or sound and an empty set for a sprite set; never an error.
    std::shared_ptr<Image> GetImage(int32_t texId) const;  // a custom picture first
    const std::shared_ptr<Seb>& GetSeb(int32_t index) const;
    std::shared_ptr<SoundBase> GetSound(int32_t index) const;

    ImageList img;
    std::vector<std::shared_ptr<Seb>> seb;
    std::vector<std::shared_ptr<SoundBase>> sound;
    library::CustomImages CustomImages;

    void SetLoadFileList(int32_t type, const std::optional<std::vector<std::string>>& list);
    ResourceManager& SetRecordNameBits(int32_t bits);
    int32_t GetRecordNameBits() const { return recordNameBits_; }
    void SetFolderName(const std::string& folderName);
    const std::string& GetFolderName() const { return folderName_; }

    void UseAllImages();
    void UnuseAllImages();
    void LoadJarImages();
    void DisposeJarImages();

    static std::shared_ptr<JarInflater> OpenJarCache(int32_t rsId, int32_t rcId);
    static void CloseJarCache();
    static std::vector<std::shared_ptr<ResourceManager>> All();  // the loaded ones
    static int64_t GetYieldTime() { return yieldTime_; }
    static void SetYieldTime(int64_t milliseconds) { yieldTime_ = milliseconds; }
    static void StartAsyncTask(int64_t yieldTime, const AsyncProcessMethod& method);

    // Drawing of a sprite set by its number, as the members of Seb do it.
    void DrawSeb(Graphics& g, float x, float y, int32_t seb);
    void DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame);
    void DrawSeb(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer);
    void RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb);
    void RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame);
    void RenderSeb(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t layer);
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t anchor);
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t anchor);
    void DrawSebAnchor(Graphics& g, float x, float y, int32_t seb, int32_t frame, int32_t layer, int32_t anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t anchor);
    void RenderSebAnchor(Graphics& g, float x, float y, float depth, int32_t seb, int32_t frame, int32_t layer,
                         int32_t anchor);
    std::array<float, 2> GetSebAnchorPosition(float x, float y, int32_t seb, int32_t frame, int32_t anchor) const;
    std::array<float, 2> GetSebAnchorPositionF(float x, float y, int32_t seb, int32_t frame, int32_t anchor) const {
        return GetSebAnchorPosition(x, y, seb, frame, anchor);
    }

private:
    ResourceManager() = default;

    static int64_t yieldTime_;

    std::string folderName_;
    int32_t rsId_ = -1, rcId_ = -1;
    int32_t loadNum_ = 0, loadCnt_ = 0;
    int32_t recordNameBits_ = 255;
    bool loaded_ = false;
};

}  // namespace library
