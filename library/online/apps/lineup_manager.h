// Banners of the maker's other apps. They are chosen by weight, those first that the player has never seen.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class Image;

class LineupData {
public:
    LineupData(int32_t gameId, std::string_view src);  // "text@link@picture@priority@weights"

    int32_t GetGameId() const { return gameId_; }
    int32_t GetPriority() const { return priority_; }
    int32_t GetRatio() const;  // its weight in this game; 0: it is never shown
    std::string GetFileName() const { return "gm" + std::to_string(gameId_) + file_ + ".png"; }

    bool LoadImage();  // from the device; false: it is not there
    void UnloadImage() { image_ = nullptr; }

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    const std::string& GetExplain() const { return explain_; }
    const std::string& GetURL() const { return url_; }
    const std::shared_ptr<Image>& GetImage() const { return image_; }

private:
    int32_t gameId_;
    std::string explain_, url_, file_;
    int32_t priority_ = 0;
    std::vector<std::pair<int32_t, int32_t>> ratio_;  // a game and the weight there; the first is that for all others
    std::shared_ptr<Image> image_;
};

class LineupManager {
public:
    using Lineups = std::vector<std::shared_ptr<LineupData>>;

    virtual ~LineupManager() = default;

    void LoadLineupList(std::span<const uint8_t> data);
    void UnloadImage();

    void Load(std::span<const uint8_t> data);  // how often each was shown
    Bytes Write() const;

    // What was received, on the device.
    static std::optional<Bytes> GetPreferences(const std::string& key);
    static void PutPreferences(const std::string& key, std::span<const uint8_t> data);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void Start(int32_t num);  // on a worker: chooses so many, or leaves the last choice
    bool CheckShowableLineup() const { return !showLineups_.empty(); }
    const Lineups& GetShowableLineups() const { return showLineups_; }
    const Lineups& GetLineups();  // all that the device has for this language
    static bool ExistPreferences(const std::string& key);

private:
    bool LoadStoredList();
    Lineups Choose(int32_t num);

    Lineups lineupList_, showLineups_;
    std::vector<int32_t> showCount_;  // by product
};

}  // namespace library
