#include "game/forms/title/atlases.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/gpu/picture_codec.h"
#include "game/forms/title/my_config.h"
#include "game/resources/r.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/image_atlas.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/io/storage/storage.h"

namespace game {

using library::Image;
using library::ImageAtlasManager;
using library::ImageList;
using library::Storage;

namespace {

constexpr int32_t MAIN_ATLAS = 0, MAIN_ATLAS_SIZE = 2048;
constexpr int32_t SEASON_ATLAS = 1, SEASON_ATLAS_SIZE = 1024;

void AddOnce(ImageList& list, const std::shared_ptr<Image>& image) {
    if (image && std::ranges::find(list, image) == list.end()) list.push_back(image);
}

void AddPackage(ImageList& list, const Resource::Package& package) {
    for (const auto& image : library::Deref(package).img) AddOnce(list, image);
}

void AddSet(ImageList& list, const library::Seb& set) {
    for (int32_t frame = 0; frame < set.Length(); ++frame) {
        for (const library::Sprite& piece : set.GetSprites(frame)) {
            if (piece.TexId >= 0) AddOnce(list, set.GetImage(piece.TexId));
        }
    }
}

// --- The developer's files ----------------------------------------------------------------------------------

struct AtlasFiles {
    library::Bytes picture, hints;
};

AtlasFiles ExportAtlas(int32_t id) {
    ImageAtlasManager::GetInstance().SavePng(id);
    const std::string name = "atlas/ImageAtlas" + std::to_string(id);
    return {Storage::Read(Storage::MEDIA_DATAFOLDER, false, name + ".png").value(),
            Storage::Read(Storage::MEDIA_DATAFOLDER, false, name + ".txt").value()};
}

void WriteAtlas(const std::string& name, const AtlasFiles& files) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "load_atlas/" + name + ".png", files.picture);
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, "load_atlas/" + name + ".txt", files.hints);
}

// The seasons take each other's place on one texture, so all get the height of the highest.
void AdjustImageAtlas(std::span<AtlasFiles> seasons) {
    std::vector<engine::Pixels> pictures;
    for (const AtlasFiles& season : seasons) pictures.push_back(engine::DecodePicture(season.picture).value());
    const int32_t height = std::ranges::max(pictures, {}, &engine::Pixels::height).height;
    for (std::size_t i = 0; i < seasons.size(); ++i) {
        pictures[i].height = height;
        pictures[i].rgba.resize(static_cast<std::size_t>(pictures[i].width * height) * 4);
        seasons[i].picture = engine::EncodePng(pictures[i]);
    }
}

void MakeLoadAtlas() {
    Storage::Delete(Storage::MEDIA_DATAFOLDER, "load_atlas/");
    WriteAtlas("ImageAtlas0", ExportAtlas(MAIN_ATLAS));

    std::array<AtlasFiles, 4> seasons;
    for (std::size_t season = 0; season < seasons.size(); ++season) {
        Resource::UseSeason(static_cast<int32_t>(season));
        ImageList images;
        AddPackage(images, Resource::seasonChip);
        ImageAtlasManager::GetInstance().ImageToAtlas(SEASON_ATLAS, 1, SEASON_ATLAS_SIZE, images);
        seasons[season] = ExportAtlas(SEASON_ATLAS);
    }
    AdjustImageAtlas(seasons);
    for (std::size_t i = 0; i < seasons.size(); ++i) WriteAtlas("schip_" + std::to_string(i), seasons[i]);
    library::Canvas::OpenBrowser("file://" + Storage::GetFolder(Storage::MEDIA_DATAFOLDER).value() + "/load_atlas");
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
        ImageAtlasManager::GetInstance().ImageToAtlas(MAIN_ATLAS, 1, MAIN_ATLAS_SIZE, images);
        library::IApplication::RunOnUiThread(MakeLoadAtlas);
        return;
    }
    library::IApplication::RunOnUiThread([&] {
        ImageAtlasManager& atlases = ImageAtlasManager::GetInstance();
        atlases.CheckAtlas(MAIN_ATLAS, MAIN_ATLAS_SIZE);
        atlases.GetAtlas(MAIN_ATLAS)->GetImage()->GetImage()->Id();  // the GPU has it, and no second copy stays here
        for (const auto& image : images) {
            if (image->GetImage()) image->SetImageAtlasId(MAIN_ATLAS);
            else image->imageAtlasId_ = MAIN_ATLAS;
        }
    });
}

}  // namespace game
