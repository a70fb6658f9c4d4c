// A package of pictures and sprite sets while it is being painted. Each folder of content/pictures has a painter:
//
//     void art::content::Paint(pack::Package& package) {
//         pack::Sheet& sheet = package.Image("Finger");
//         const pack::Piece finger = sheet.Add(Finger());
//         package.Set("FingerL", {{finger}, {finger.Moved({-1, 0})}});
//     }
//
// Names are those of the package's list. Whatever is wrong is a SourceError that names the painter's line.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/packer/disk.h"
#include "tools/packer/package_list.h"
#include "tools/packer/sheet.h"

namespace pack {

class Package {
public:
    struct NamedSheet {
        std::string name;
        Sheet sheet;
        Place place;
        std::map<std::string, Bitmap> translations = {};  // by the language's folder
    };
    struct NamedSet {
        std::string name;
        Frames frames;
        Place place;
    };

    Package(std::string name, PackageList list) : name_(std::move(name)), list_(std::move(list)) {}

    // The same sheet for the same name or number. A name beside a number is for what the list does not have.
    Sheet& Image(std::string_view name, const Place& place = Place::Here());
    Sheet& Image(int number, std::string_view name = {}, const Place& place = Place::Here());
    // The same for a number that the list may have under another name.
    Sheet& Numbered(int number, std::string_view name, const Place& place = Place::Here());
    void Set(std::string_view name, Frames frames, const Place& place = Place::Here());
    void Set(int number, std::string_view name, Frames frames, const Place& place = Place::Here());
    // A set with one of these in each frame, on the picture of the same name.
    void Simple(std::string_view name, const std::vector<Bitmap>& frames, const Place& place = Place::Here());
    // What stands for that picture in the language with this folder. The sets cut both alike, so it is laid out alike.
    void Translate(std::string_view name, const std::string& folder, const Bitmap& whole,
                   const Place& place = Place::Here());
    // A picture that the game reads by its path, outside the archive.
    void Loose(const std::string& path, const Bitmap& bitmap) { loose_[path] = bitmap.ToPng(); }

    // Puts placeholders where the list has more than was painted, and answers a line for each.
    std::vector<std::string> FillGaps();
    Files Write() const;  // the archive and the loose pictures

    const std::string& Name() const { return name_; }
    bool HasSeasons() const { return list_.seasons; }
    const std::map<int, NamedSheet>& Images() const { return images_; }
    const std::map<int, NamedSet>& Sets() const { return sets_; }

private:
    void Check(const NamedSheet& image) const;
    void Check(const NamedSet& set) const;

    std::string name_;
    PackageList list_;
    std::map<int, NamedSheet> images_;
    std::map<int, NamedSet> sets_;
    Files loose_;
};

}  // namespace pack

namespace art::content {

void Paint(pack::Package& package);

}  // namespace art::content
