/*
 * Loads packages of pictures and sounds into the static fields of Resource and gives out what is
 * in them. A package is recognised by the address of its field, which leads through GROUPS to a
 * record name and to the way it is read, as one archive or as a folder. The four seasons are kept
 * apart: all are loaded together, and seasonChip only points to the current one. Init must have
 * named the records before anything is read by name.
 */
#include "game/resources/resource.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <vector>

#include "library/graphics/image.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/storage/record_store.h"
#include "library/io/storage/storage.h"
#include "library/media/resource_manager.h"
#include "library/types/errors.h"

namespace game {

using library::At;
using library::Deref;

namespace {

// The order is that of the RSRES enum, since the id is the index: RSRES_SEASON_CHIP is 16 and so
// "season_chip". A name put in the middle must be put at the same place in both.
constexpr std::array<const char*, Resource::RSRES_END> RECORD_NAMES = {
    "background", "body",        "build",    "buildui",     "chip",
    "com",        "effect",      "event",    "game",        "head",
    "load",       "map",         "resident", "sound",       "title",
    "seasonchip", "season_chip", "xls",      "lamp",        "新しいフォルダー",
    "newgame",    "monster",     "cap",      "competition", "gyoji",
    "area",       "bag",         "battle",   "bullet",      "ranking",
    "num",        "gadget",      "atlas"};

enum class Source { Archive, Folder };  // a folder's files may also lie in an archive of its name

struct GroupSource {
    Resource::Package* package;
    int32_t record;
    Source source = Source::Archive;
};

// Each package field needs an entry here, or Load, Open and GetFolder throw for it.
constexpr GroupSource GROUPS[] = {
    {&Resource::area, Resource::RSRES_AREA},
    {&Resource::atlas, Resource::RSRES_ATLAS, Source::Folder},
    {&Resource::background, Resource::RSRES_BACKGROUND, Source::Folder},
    {&Resource::bag, Resource::RSRES_BAG},
    {&Resource::battle, Resource::RSRES_BATTLE},
    {&Resource::body, Resource::RSRES_BODY},
    {&Resource::build, Resource::RSRES_BUILD},
    {&Resource::buildUI, Resource::RSRES_BUILDUI},
    {&Resource::bullet, Resource::RSRES_BULLET},
    {&Resource::cap, Resource::RSRES_CAP},
    {&Resource::chip, Resource::RSRES_CHIP},
    {&Resource::com, Resource::RSRES_COM},
    {&Resource::competition, Resource::RSRES_COMPETITION},
    {&Resource::effect, Resource::RSRES_EFFECT},
    {&Resource::event, Resource::RSRES_EVENT, Source::Folder},
    {&Resource::gadget, Resource::RSRES_GADGET},
    {&Resource::game, Resource::RSRES_GAME},
    {&Resource::gyoji, Resource::RSRES_GYOJI},
    {&Resource::head, Resource::RSRES_HEAD},
    {&Resource::lamp, Resource::RSRES_LAMP},
    {&Resource::load, Resource::RSRES_LOAD},
    {&Resource::map, Resource::RSRES_MAP},
    {&Resource::monster, Resource::RSRES_MONSTER},
    {&Resource::newgame, Resource::RSRES_NEWGAME},
    {&Resource::num, Resource::RSRES_NUM},
    {&Resource::ranking, Resource::RSRES_RANKING},
    {&Resource::resident, Resource::RSRES_RESIDENT},
    {&Resource::seasonChip, Resource::RSRES_SEASON_CHIP, Source::Folder},
    {&Resource::sound, Resource::RSRES_SOUND, Source::Folder},
    {&Resource::title, Resource::RSRES_TITLE},
    {&Resource::xls, Resource::RSRES_XLS},
};

// It compares addresses, not pointers held, so it works for an unloaded package. A local copy or
// an element of seasons_ is not found and throws an ArgumentError.
const GroupSource& FindGroup(const Resource::Package& package) {
    const auto group = std::ranges::find(GROUPS, &package, &GroupSource::package);
    if (group == std::end(GROUPS)) throw library::ArgumentError("no field of Resource");
    return *group;
}

// Smaller pictures are read within half a millisecond. Ready on the GPU, all of them would fill fifty megabytes.
constexpr int32_t DEAR_PIXELS = 100'000;

library::Bytes ReadArchive(std::string_view folder) {
    const std::string file = std::string(folder) + ".dat";
    std::optional<library::Bytes> data = library::Storage::Read(library::Storage::MEDIA_RESOURCE, false, file);
    if (!data) throw library::NullError(file + " is not in the package");
    return std::move(*data);
}

}  // namespace

void Resource::Init() {
    for (int32_t id = 0; id < RSRES_END; ++id) library::RecordStore::RegistResource(id, At(RECORD_NAMES, id));
}

// seasonChip shares its manager with one of seasons_, so that manager is disposed of through both
// pointers. The season goes back to −1, as before the first load.
void Resource::DisposeAll() {
    for (const GroupSource& group : GROUPS) Dispose(*group.package);
    for (Package& season : seasons_) Dispose(season);
    loadedChipResourceSeason_ = -1;
}

void Resource::LoadSeasons() {
    for (std::size_t season = 0; season < seasons_.size(); ++season) {
        Dispose(seasons_[season]);
        // The seasons share one folder and differ in their picture list, "img0" to "img3". The
        // folder is asked of seasonChip because the elements of seasons_ have no entry in GROUPS.
        seasons_[season] = library::ResourceManager::Create("img" + std::to_string(season));
        seasons_[season]->Load(GetFolder(seasonChip));
    }
    // Until this line seasonChip may still hold a manager from an earlier load that has been
    // disposed of.
    UseSeason(0);
}

// Only the pointer changes, so nothing is read. A season outside 0 to 3 throws before either field
// is touched.
void Resource::UseSeason(int32_t season) {
    seasonChip = At(seasons_, season);
    loadedChipResourceSeason_ = season;
}

void Resource::PreparePictures() {
    std::vector<Package> unseen = {title};
    // In season 3 the next one is (3 + 1) % 4 = 0; before the first load, −1 leads to 0 as well.
    const Package& next = seasons_[static_cast<std::size_t>(loadedChipResourceSeason_ + 1) % seasons_.size()];
    // In season 1, for example, 0 and 3 are far, while 1 and 2 keep their pictures.
    std::ranges::copy_if(seasons_, std::back_inserter(unseen),
                         [&](const Package& season) { return season != seasonChip && season != next; });
    library::ImageList images = library::Image::All();
    for (const Package& package : unseen) {
        if (!package) continue;
        package->UnuseAllImages();
        // Without this the pictures just given up would be decoded again in the pauses.
        std::erase_if(images, [&](const auto& image) { return image->Resource.lock() == package; });
    }
    // A picture of 400 by 250 has exactly 100,000 pixels and stays; one of 300 by 300 has 90,000
    // and is left to its first draw.
    std::erase_if(images, [](const auto& image) { return image->GetWidth() * image->GetHeight() < DEAR_PIXELS; });
    library::Image::UseInPauses(images);
}

std::string_view Resource::GetFolder(const Package& package) { return At(RECORD_NAMES, FindGroup(package).record); }

// The old package goes before the new one is read, so the two are never in memory together. If
// reading throws, the old one is already gone.
void Resource::Load(Package& package, const ListName& imgList, const ListName& sebList) {
    Dispose(package);
    package = library::ResourceManager::Create(imgList, sebList);
    if (FindGroup(package).source == Source::Folder) package->Load(GetFolder(package));
    else package->Load(ReadArchive(GetFolder(package)));
}

// The contents end for everyone who shares the manager, not just for this field, which becomes
// null. An unloaded package is left as it is.
void Resource::Dispose(Package& package) {
    if (package) package->Dispose();
    package.reset();
}

std::unique_ptr<library::JarInflater> Resource::Open(const Package& package) {
    const std::string folder(GetFolder(package));
    if (FindGroup(package).source == Source::Folder) return std::make_unique<library::JarInflater>(folder);
    return std::make_unique<library::JarInflater>(ReadArchive(folder));
}

// A null entry in the list is passed to the manager, which supplies the empty set.
library::Seb& Resource::GetSeb(const Package& package, int32_t index) {
    const auto& set = At(Deref(package).seb, index);
    return set ? *set : *package->GetSeb(index);
}

const std::shared_ptr<library::Image>& Resource::GetImage(const Package& package, int32_t index) {
    return At(Deref(package).img, index);
}

const std::shared_ptr<library::SoundBase>& Resource::GetSound(const Package& package, int32_t index) {
    return At(Deref(package).sound, index);
}

}  // namespace game
