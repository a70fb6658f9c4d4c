// The packages of pictures and sounds that are loaded. R names what is in them.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace library {
class Image;
class JarInflater;
class ResourceManager;
class Seb;
class SoundBase;
}  // namespace library

namespace game {

class Resource {
public:
    Resource() = delete;

    using Package = std::shared_ptr<library::ResourceManager>;  // null: it is not loaded
    using ListName = std::optional<std::string>;                // none: the usual list

    // The records of the resource store, which serves each as the package's file.
    enum : int32_t {
        RSRES_BACKGROUND,
        RSRES_BODY,
        RSRES_BUILD,
        RSRES_BUILDUI,
        RSRES_CHIP,
        RSRES_COM,
        RSRES_EFFECT,
        RSRES_EVENT,
        RSRES_GAME,
        RSRES_HEAD,
        RSRES_LOAD,
        RSRES_MAP,
        RSRES_RESIDENT,
        RSRES_SOUND,
        RSRES_TITLE,
        RSRES_SEASONCHIP,
        RSRES_SEASON_CHIP,
        RSRES_XLS,
        RSRES_LAMP,
        RSRES_NEW_FOLDER,
        RSRES_NEWGAME,
        RSRES_MONSTER,
        RSRES_CAP,
        RSRES_COMPETITION,
        RSRES_GYOJI,
        RSRES_AREA,
        RSRES_BAG,
        RSRES_BATTLE,
        RSRES_BULLET,
        RSRES_RANKING,
        RSRES_NUM,
        RSRES_GADGET,
        RSRES_ATLAS,
        RSRES_END
    };

    static constexpr int32_t BARBG_SATISFACTION_LHAPPY = 2;  // the frame of R::Com::Face for a delighted guest

    static inline int32_t loadedChipResourceSeason_ = -1;  // of seasonChip; −1: none yet

    static inline Package buildUI, background, body, build, chip, com, effect, event, game, head, load, map, resident,
        seasonChip, sound, title, xls, lamp, newgame, monster, cap, competition, gyoji, area, bag, battle, bullet,
        ranking, num, gadget, atlas;

    static void Init();        // names the records
    static void DisposeAll();  // the program ends

    // The chips of all four seasons are read at the start: it takes longer than a frame may.
    static void LoadSeasons();
    static void UseSeason(int32_t season);  // seasonChip becomes that one's
    // For a play: large pictures are decoded in the pauses between frames, ahead of their first draw. The title and far
    // seasons give up theirs.
    static void PreparePictures();

    // Each takes one of the fields above.
    static std::string_view GetFolder(const Package& package);
    static void Load(Package& package, const ListName& imgList, const ListName& sebList);
    static void Dispose(Package& package);
    static std::unique_ptr<library::JarInflater> Open(const Package& package);

    // A NullError without the package, a RangeError beyond its list. A gap in the list is an empty set, or null.
    static library::Seb& GetSeb(const Package& package, int32_t index);
    static const std::shared_ptr<library::Image>& GetImage(const Package& package, int32_t index);
    static const std::shared_ptr<library::SoundBase>& GetSound(const Package& package, int32_t index);

private:
    static inline std::array<Package, 4> seasons_;
};

}  // namespace game
