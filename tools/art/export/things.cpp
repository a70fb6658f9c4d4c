#include "tools/art/export/things.h"

#include <cmath>
#include <filesystem>
#include <fstream>

#include "tools/art/base/png.h"
#include "tools/art/town/catalogue.h"
#include "tools/art/town/film.h"
#include "tools/art/town/painted.h"

namespace art {
namespace {

struct NamedPicture {
    std::string name;
    Picture picture;
};
struct NamedLight {
    std::string name;
    Light light;
};
struct Parcel {  // all pictures of one thing
    std::string name;
    std::vector<NamedPicture> pictures;
    std::vector<NamedLight> lights;
    Footprint ground;
};

Parcel ParcelOf(std::string name, const Sprite& s) {
    return {std::move(name),
            {{"", s.day}, {"_before", s.before}, {"_shadow", s.shadow}, {"_snow", s.snow}, {"_floor", s.floor}},
            {{"_windows", s.windows}, {"_lamps", s.lamps}},
            s.ground};
}

Rect FilledArea(const Picture& p) {
    const Picture t = p.Trimmed();
    return t.Width() > 1 ? t.Area() : Rect{};
}
Rect FilledArea(const Light& l) {
    Picture p(l.Width(), l.Height(), l.Origin());
    EachPixel(l.Area(), [&](int x, int y) {
        if (!l.At(x, y).Dark()) p.Put(x, y, Ink);
    });
    return FilledArea(p);
}
Rect Joined(Rect a, Rect b) {
    if (!a.w || !b.w) return a.w ? a : b;
    const int x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Bottom(), b.Bottom()) - y};
}

// Writes the layers that hold something, all cut to the same size. Returns the line of the table.
std::string Write(const Parcel& p, const std::string& folder) {
    Rect area;
    for (const NamedPicture& n : p.pictures) area = Joined(area, FilledArea(n.picture));
    for (const NamedLight& n : p.lights) area = Joined(area, FilledArea(n.light));
    for (const NamedPicture& n : p.pictures)
        if (FilledArea(n.picture).w) SavePng(n.picture.Cropped(area), folder + "/" + p.name + n.name + ".png");
    for (const NamedLight& n : p.lights) {
        if (!FilledArea(n.light).w) continue;
        Light cut(area.w, area.h);
        cut.Add(n.light, {-area.x, -area.y});
        SavePng(cut, folder + "/" + p.name + n.name + ".png");
    }
    std::string line = p.name;
    for (double v : {double(area.w), double(area.h), -double(area.x), -double(area.y), p.ground.x0, p.ground.y0,
                     p.ground.x1, p.ground.y1})
        line += "," + std::to_string(int(std::lround(v)));
    return line;
}

Parcel SolidParcel(const Entry& e, bool turned) {
    Parcel p = ParcelOf(e.name + (turned ? "_right" : "_left"), Thing(e.name, turned));
    if (e.model->kind != Kind::Building) return p;
    for (auto [suffix, stage] : {std::pair{"_scaffold", Stage::Scaffold}, {"_half_built", Stage::HalfBuilt}}) {
        const Model m = AtStage(e.model->build(), stage);
        p.pictures.push_back({suffix, SpriteOf(turned ? m.Turned() : m).day});
    }
    return p;
}

std::vector<Parcel> PaintedParcels() {
    std::vector<Parcel> all;
    for (const NamedPlant& plant : AllPlants())
        for (int season = 0; season < 4; ++season)
            for (int kind = 0; kind < plant.kinds; ++kind)
                all.push_back(ParcelOf(
                    std::string(plant.name) + "_" + std::string(SEASON_NAMES[season]) + "_" + std::to_string(kind),
                    plant.grow(Season(season), kind)));
    for (const NamedPiece& piece : AllPieces()) all.push_back(ParcelOf(std::string(piece.name), piece.paint()));
    return all;
}

}  // namespace

void ExportThings(const std::string& folder) {
    std::filesystem::create_directories(folder);
    const std::vector<Parcel> painted = PaintedParcels();
    const int solids = int(Catalogue().size()) * 2;
    std::vector<std::string> lines(std::size_t(solids) + painted.size());
    Thing(Catalogue().front().name);  // draws them all, on every core
    InParallel(int(lines.size()), [&](int i) {
        const bool solid = i < solids;
        lines[std::size_t(i)] = Write(
            solid ? SolidParcel(Catalogue()[std::size_t(i / 2)], i % 2) : painted[std::size_t(i - solids)], folder);
    });
    std::ofstream table(folder + "/things.csv");
    table << "thing,width,height,origin_x,origin_y,ground_x0,ground_y0,ground_x1,ground_y1\n";
    for (const std::string& line : lines) table << line << '\n';
}

}  // namespace art
