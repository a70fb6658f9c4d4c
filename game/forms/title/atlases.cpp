/*
 * Gathers the pictures that are drawn together and gives them one texture. OpenAtlas collects them
 * from loaded packages and sets, then hands them to the main atlas on the UI thread. With
 * CREATE_ATLAS it packs them at once instead and queues MakeLoadAtlas, which writes the main atlas
 * and one atlas for each season as files. LoadPackedAtlas goes the other way and takes the main
 * atlas from a picture and a text file in the package.
 */
#include "game/forms/title/atlases.h"

#include <algorithm>
#include <map>
#include <string>

#include "engine/gpu/picture_codec.h"
#include "game/forms/title/my_config.h"
#include "game/resources/r.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/image_atlas.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/types/text.h"

namespace game {

using library::Image;
using library::ImageAtlasManager;
using library::ImageList;
using library::Log;
using library::Storage;

namespace {

constexpr int32_t MAIN_ATLAS = 0, MAIN_ATLAS_SIZE = 2048;
constexpr int32_t SEASON_ATLAS = 1, SEASON_ATLAS_SIZE = 1024;

// Compares pointers, not pixels: two Image objects with equal contents both go in. Null is
// skipped, and the list keeps the order in which the pictures were first met.
void AddOnce(ImageList& list, const std::shared_ptr<Image>& image) {
    if (image && std::ranges::find(list, image) == list.end()) list.push_back(image);
}

void AddPackage(ImageList& list, const Resource::Package& package) {
    for (const auto& image : library::Deref(package).img) AddOnce(list, image);
}

// Takes only the pictures that some frame of the set uses, whereas AddPackage takes all of a
// package. A piece with a negative TexId has no picture to look up.
void AddSet(ImageList& list, const library::Seb& set) {
    for (int32_t frame = 0; frame < set.Length(); ++frame) {
        for (const library::Sprite& piece : set.GetSprites(frame)) {
            if (piece.TexId >= 0) AddOnce(list, set.GetImage(piece.TexId));
        }
    }
}

// --- The developer's files ----------------------------------------------------------------------------------

constexpr const char* FOLDER = "load_atlas/";

// SavePng has to come first, because the loop reads back the exported files by atlas id. With id 1
// and the name "schip_2", atlas/ImageAtlas1.png becomes load_atlas/schip_2.png, and the .txt goes
// the same way. The copy is needed as the next season exports under the same id again.
void ExportAtlas(int32_t id, const std::string& name) {
    ImageAtlasManager::GetInstance().SavePng(id);
    for (const char* const ending : {".png", ".txt"}) {
        const std::string exported = "atlas/ImageAtlas" + std::to_string(id) + ending;
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, FOLDER + name + ending,
                       Storage::Read(Storage::MEDIA_DATAFOLDER, false, exported).value());
    }
}

// The seasons take each other's place on one texture, so all get the height of the highest.
void AdjustImageAtlas(const std::string& path, const std::string& filePattern) {
    // Only what stands before the star counts: "load_atlas/" and "schip_*" give the beginning
    // "load_atlas/schip_". The .txt files match it too, so they are in the logged number, and the
    // loop below passes over them.
    const std::string beginning = path + filePattern.substr(0, filePattern.find('*'));
    std::vector<std::string> files = Storage::Open(Storage::MEDIA_DATAFOLDER)->GetFiles();
    std::erase_if(files, [&](const std::string& file) { return !file.starts_with(beginning); });
    Log::Info("[AdjustImageAtlas] " + filePattern + " = " + std::to_string(files.size()));

    std::map<std::string, engine::Pixels> pictures;
    int32_t height = 0;
    for (const std::string& file : files) {
        if (!library::AsciiToLower(file).ends_with(".png")) continue;
        const library::Bytes data = Storage::Read(Storage::MEDIA_DATAFOLDER, false, file).value();
        // The decoded pictures are kept, since the common height is known only after the last one
        // has been read.
        height = std::max(height, (pictures[file] = engine::DecodePicture(data).value()).height);
    }
    Log::Info("maxHeight:" + std::to_string(height));
    for (auto& [file, picture] : pictures) {
        picture.height = height;
        // Four bytes make a pixel. The width stays, so the old pixels keep their places and the
        // new zero bytes, which are transparent, follow the last row. A picture 1024 wide that
        // grows from 700 to 800 rows gets 100 * 1024 * 4 = 409600 bytes more.
        picture.rgba.resize(static_cast<std::size_t>(picture.width * height) * 4);
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, file, engine::EncodePng(picture));
        Log::Info("save:" + file);
    }
}

void MakeLoadAtlas() {
    Storage::Delete(Storage::MEDIA_DATAFOLDER, FOLDER);
    ExportAtlas(MAIN_ATLAS, "ImageAtlas0");
    for (int32_t season = 0; season < 4; ++season) {
        // The season is switched before seasonChip is read, so that each round packs its own
        // pictures.
        Resource::UseSeason(season);
        ImageList images;
        AddPackage(images, Resource::seasonChip);
        ImageAtlasManager::GetInstance().Dispose(SEASON_ATLAS);  // the last season's pictures leave it
        ImageAtlasManager::GetInstance().ImageToAtlas(SEASON_ATLAS, 1, SEASON_ATLAS_SIZE, images);
        ExportAtlas(SEASON_ATLAS, "schip_" + std::to_string(season));
    }
    // This waits until all four seasons are exported, because the greatest height is sought among
    // them.
    AdjustImageAtlas(FOLDER, "schip_*");
    library::Canvas::OpenBrowser("file://" + Storage::GetFolder(Storage::MEDIA_DATAFOLDER).value() + "/" + FOLDER);
}

}  // namespace

void LoadPackedAtlas() {
    const auto read = [](const char* file) { return Storage::Read(Storage::MEDIA_RESOURCE, false, file).value(); };
    const library::Bytes hints = read("atlas/ImageAtlas0.txt");
    const auto picture = Image::Load(read("atlas/ImageAtlas0.png"), Image::Format::Default, Image::Filter::Default);
    ImageAtlasManager::GetInstance().LoadImageAtlas(MAIN_ATLAS, picture, std::string(hints.begin(), hints.end()));
}

void OpenAtlas() {
    ImageList images;
    for (const Resource::Package& package :
         {Resource::chip, Resource::body, Resource::head, Resource::bag, Resource::gadget, Resource::cap,
          Resource::monster, Resource::lamp, Resource::bullet}) {
        AddPackage(images, package);
    }
    for (const library::Seb* const set :
         {&R::Num::Money(), &R::Game::Fault(), &R::Com::Calender(), &R::Com::NumCalendar(), &R::Com::Season(),
          &R::Com::Topbar(), &R::Com::Point(), &R::Com::Money(), &R::Num::Develop(), &R::Num::Point(),
          &R::Com::Pointbar(), &R::Game::Wallet(), &R::Game::WaterClock()}) {
        AddSet(images, *set);
    }
    if (MyConfig::CREATE_ATLAS) {
        // The packing happens here, before MakeLoadAtlas is queued, since that function begins by
        // exporting the main atlas. The return leaves out the normal assignment below.
        ImageAtlasManager::GetInstance().ImageToAtlas(MAIN_ATLAS, 1, MAIN_ATLAS_SIZE, images);
        library::IApplication::RunOnUiThread(MakeLoadAtlas);
        return;
    }
    // The list is captured by reference, so this relies on RunOnUiThread having run the lambda
    // before OpenAtlas returns.
    library::IApplication::RunOnUiThread([&] {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        atlases.CheckAtlas(MAIN_ATLAS, MAIN_ATLAS_SIZE);
        atlases.GetAtlas(MAIN_ATLAS)->GetImage()->GetImage()->Id();  // the GPU has it, and no second copy stays here
        for (const auto& image : images) {
            // An image that holds its picture is told its atlas through the setter. One that holds
            // none gets only the number in its field.
            if (image->GetImage()) image->SetImageAtlasId(MAIN_ATLAS);
            else image->imageAtlasId_ = MAIN_ATLAS;
        }
    });
}

}  // namespace game
