#include "engine/gpu/picture_codec.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/media/package_writer.h"
#include "examples/tea_house/tea_house.h"

namespace tea_house {

namespace {

constexpr const char* TEAS =
    "@id\t@sort\t@name\t@flag\tprice\tcolour\n"
    "0\t0\t煎茶\t0\t120\t8959050\n"
    "1\t1\t焙じ茶\t0\t90\t9067050\n"
    "2\t2\t抹茶\t0\t300\t6980160\n";

// A bowl seen from the side, 32 by 20 dots.
std::vector<uint8_t> DrawBowl() {
    engine::Pixels picture{32, 20, {}};
    for (int y = 0; y < picture.height; ++y) {
        const int inset = y < 4 ? 0 : y < 16 ? (y - 4) * (y - 4) / 16 : 10;
        for (int x = 0; x < picture.width; ++x) {
            const bool inside = x >= inset && x < picture.width - inset;
            const uint8_t light = inside && x < picture.width / 3 ? 245 : 215;
            picture.rgba.insert(picture.rgba.end(), {light, light, static_cast<uint8_t>(light - 15),
                                                     static_cast<uint8_t>(inside ? 255 : 0)});
        }
    }
    return engine::EncodePng(picture);
}

}  // namespace

Package MakePackage(Fault fault) {
    Package package;
    library::JarDeflater tables;
    const std::string teas =
        fault == Fault::BrokenTable ? "@id\t@sort\t@name\t@flag\tprice\nzero\t0\t煎茶\t0\t1" : TEAS;
    tables.Add("teas.txt", {reinterpret_cast<const uint8_t*>(teas.data()), teas.size()});
    package["xls.dat"] = tables.ToByteArray();
    if (fault == Fault::MissingPictures) return package;
    library::PackageWriter pictures;
    pictures.AddFile("bowl.png", DrawBowl());
    pictures.AddImage(0, {.file = "bowl.png"});
    package["bowls.dat"] = pictures.ToByteArray();
    return package;
}

}  // namespace tea_house
