// Lets a page draw with the library, and gives it a package to draw from.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "library/graphics/graphics.h"
#include "library/media/package_writer.h"
#include "library/media/resource_manager.h"
#include "examples/showroom/sheet.h"

namespace showroom {

// A batch of the library's drawing, in dots from the upper left corner of the box, cut off there. With
// `percent` a dot is that many hundredths of a screen pixel instead.
class LibraryPaint {
public:
    LibraryPaint(library::Graphics& g, const Sheet& sheet, Box box, float percent = 0);
    ~LibraryPaint();
    LibraryPaint(const LibraryPaint&) = delete;
    LibraryPaint& operator=(const LibraryPaint&) = delete;

private:
    library::Graphics& g_;
};

// A package of typed pictures and the sprite sets made of them, written and loaded like any other.
class PackageOfPictures {
public:
    void AddPicture(std::string_view rows);
    void AddSeb(const library::SebData::Source& seb);
    std::shared_ptr<library::ResourceManager> Load() const;

private:
    library::PackageWriter writer_;
    int pictures_ = 0, sebs_ = 0;
};

}  // namespace showroom
