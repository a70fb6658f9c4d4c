/*
 * Collects painted sheets and sprite sets under the numbers of the package's list, and turns them
 * into one archive. Names are resolved to numbers first, and sheets and sets are then kept in maps
 * by number. Set tests at once what the list demands of a set, while tests that need the finished
 * sheets wait for Write. FillGaps belongs between painting and Write: it adds placeholders for
 * what the list has and the maps lack. Write then renders the sheets, converts frames to keys for
 * each layer, and adds the loose files beside the archive.
 */
#include "tools/packer/package.h"

#include <algorithm>

#include "library/media/package_writer.h"

namespace pack {

namespace {

constexpr int MAX_SIDE = 2048;  // of a texture, on the oldest phones

using Entries = std::vector<PackageList::Entry>;

// The answer points into `entries`, so it holds only while that vector is unchanged; null means
// that the number is not listed.
const PackageList::Entry* FindEntry(const Entries& entries, int number) {
    const auto found = std::ranges::find(entries, number, &PackageList::Entry::number);
    return found == entries.end() ? nullptr : &*found;
}

// For an unknown name the error proposes a line with the next free number, one above the highest:
// a list with 3 and 15 suggests 16.
int NumberOf(const PackageList& list, const std::string& kind, std::string_view name, const Place& place) {
    const Entries& entries = kind == "set" ? list.sets : list.images;
    int free = 0;
    for (const PackageList::Entry& entry : entries) {
        if (entry.name == name) return entry.number;
        free = std::max(free, entry.number + 1);
    }
    throw SourceError(
        place, list.file + " needs a line \"" + kind + " " + std::to_string(free) + " " + std::string(name) + "\"");
}

// A listed number keeps its listed name, and a given name must be empty or equal to it. An
// unlisted number has no other source for a name, so there an empty one is an error.
std::string NameOf(const Entries& entries, int number, std::string_view name, const Place& place) {
    const PackageList::Entry* const entry = FindEntry(entries, number);
    if (entry && !name.empty() && name != entry->name) {
        throw SourceError(place, "the list gives number " + std::to_string(number) + " to " + entry->name);
    }
    if (!entry && name.empty()) throw SourceError(place, "number " + std::to_string(number) + " needs a name");
    return entry ? entry->name : std::string(name);
}

std::size_t CountLayers(const Frames& frames) {
    std::size_t layers = 0;
    for (const Frame& frame : frames) layers = std::max(layers, frame.size());
    return layers;
}

void CheckShown(const Package::NamedSet& set, const PackageList::Entry& needs) {
    using enum PackageList::Fit;
    const auto size = [](int width, int height) { return std::to_string(width) + "x" + std::to_string(height); };
    // Indexing is within range because Set has compared the number of frames with needs.Frames()
    // before, which is the highest shown frame plus one.
    for (int frame : needs.shown) {
        Rect box;
        for (const Piece& piece : set.frames[static_cast<std::size_t>(frame)]) {
            if (piece.image >= 0) box = Union(box, piece.Area());
        }
        const std::string who = "frame " + std::to_string(frame) + " of " + set.name;
        if (box.w == 0) throw SourceError(set.place, who + " is empty, and the game draws it");
        if (needs.fit == Exactly ? box.w != needs.width || box.h != needs.height
                                 : needs.fit == Within && (box.w > needs.width || box.h > needs.height)) {
            throw SourceError(set.place, who + " measures " + size(box.w, box.h) + ", its place in the game " +
                                             size(needs.width, needs.height));
        }
    }
}

Bitmap Placeholder(const PackageList::Entry& entry) {
    Bitmap bitmap({0, 0, entry.width, entry.height});
    // The bit for 4 in x ^ y changes every four pixels in either direction, which gives a
    // chequerboard: (0, 0) is Heather, (4, 0) is Mist and (4, 4) is Heather again.
    art::EachPixel(bitmap.Area(),
                   [&](int x, int y) { bitmap.Set(x, y, Argb((x ^ y) & 4 ? art::Mist : art::Heather)); });
    return bitmap;
}

// A layer's position glides from key to key, so a key stands on both sides of every change.
library::SebData::Source ToKeys(const Frames& frames) {
    library::SebData::Source source{static_cast<int32_t>(frames.size()), {}, {}};
    source.layers.resize(CountLayers(frames));
    for (std::size_t layer = 0; layer < source.layers.size(); ++layer) {
        std::vector<library::Sprite> shown;
        for (const Frame& frame : frames) {
            // Frames may differ in their number of layers; where this one has no such layer, a
            // default Piece fills the place.
            const Piece p = layer < frame.size() ? frame[layer] : Piece{};
            shown.push_back({0, p.image, p.source.x, p.source.y, p.source.w, p.source.h, p.at.x, p.at.y, p.flip_x,
                             p.flip_y, static_cast<uint8_t>(p.blend), p.argb});
        }
        // Empty frames at both ends get no keys. A layer that is empty throughout ends with first
        // == end and stays without any.
        std::size_t first = 0, end = shown.size();
        while (first < end && shown[first].TexId == Piece::NONE) ++first;
        while (first < end && shown[end - 1].TexId == Piece::NONE) --end;
        for (std::size_t i = first; i < end; ++i) {
            // A key is dropped only if both neighbours equal it. For A A A A B B, keys remain at
            // 0, 3, 4 and 5, so A holds still until 3 and nothing glides before the change. The
            // tests for the ends come first and keep i - 1 and i + 1 within range.
            if (i != first && i != end - 1 && shown[i] == shown[i - 1] && shown[i] == shown[i + 1]) continue;
            source.layers[layer].emplace_back(shown[i]).FrameNo = static_cast<int32_t>(i);
        }
    }
    return source;
}

// An archive does not tell capitals from small letters.
std::string FileName(int number, std::string name) {
    for (char& letter : name) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    return std::to_string(number) + "_" + name;
}

}  // namespace

Sheet& Package::Image(std::string_view name, const Place& place) {
    return Image(NumberOf(list_, "image", name, place), name, place);
}

// Creates the sheet at the first call and answers the same one later. The reference stays valid
// while other images are added, since a std::map does not move its elements. An empty name accepts
// whatever name the sheet has.
Sheet& Package::Image(int number, std::string_view name, const Place& place) {
    auto found = images_.find(number);
    if (found == images_.end()) {
        found =
            images_.emplace(number, NamedSheet{NameOf(list_.images, number, name, place), Sheet(number), place}).first;
    } else if (!name.empty() && name != found->second.name) {
        throw SourceError(place, "image " + std::to_string(number) + " is " + found->second.name + " already");
    }
    return found->second.sheet;
}

Sheet& Package::Numbered(int number, std::string_view name, const Place& place) {
    // The given name is dropped when the list has the number, because NameOf would otherwise
    // reject one that differs from the list.
    return Image(number, FindEntry(list_.images, number) ? "" : name, place);
}

void Package::Set(std::string_view name, Frames frames, const Place& place) {
    Set(NumberOf(list_, "set", name, place), name, std::move(frames), place);
}

void Package::Set(int number, std::string_view name, Frames frames, const Place& place) {
    const NamedSet set{NameOf(list_.sets, number, name, place), std::move(frames), place};
    const PackageList::Entry* const listed = FindEntry(list_.sets, number);
    // A set that is not listed is measured against a default entry, so it still needs at least one
    // frame and one layer.
    const PackageList::Entry needs = listed ? *listed : PackageList::Entry{};
    const auto need = [&](std::size_t has, int least, const std::string& what) {
        if (static_cast<int>(has) >= least) return;
        throw SourceError(
            place, set.name + " has " + std::to_string(has) + " " + what + ", the game draws " + std::to_string(least));
    };
    need(set.frames.size(), needs.Frames(), "frames");
    need(CountLayers(set.frames), needs.layers, "layers");
    if (listed) CheckShown(set, needs);
    if (set.frames.size() > MAX_FRAMES) throw SourceError(place, set.name + " has more than 9999 frames");
    // emplace leaves an existing set as it was, and its false answer reveals the second painting.
    if (!sets_.emplace(number, set).second) {
        throw SourceError(place, "set " + std::to_string(number) + " " + set.name + " is painted twice");
    }
}

void Package::Simple(std::string_view name, const std::vector<Bitmap>& frames, const Place& place) {
    Sheet& sheet = Image(name, place);
    Frames pieces;
    for (const Bitmap& frame : frames) pieces.push_back({sheet.Add(frame)});
    Set(name, std::move(pieces), place);
}

void Package::Translate(std::string_view name, const std::string& folder, const Bitmap& whole, const Place& place) {
    const Sheet& sheet = Image(name, place);
    // Compares with the sheet as painted so far, so the original must be complete before its
    // translation is handed over.
    if (whole.Area().w != sheet.Area().w || whole.Area().h != sheet.Area().h) {
        throw SourceError(place, std::string(name) + " has another size in " + folder);
    }
    images_.at(sheet.Number()).translations[folder] = whole;
}

std::vector<std::string> Package::FillGaps() {
    std::vector<std::string> missing;
    const auto note = [&](const std::string& kind, const PackageList::Entry& entry) {
        missing.push_back(name_ + " " + kind + " " + std::to_string(entry.number) + " " + entry.name);
    };
    for (const PackageList::Entry& entry : list_.images) {
        if (images_.contains(entry.number)) continue;
        note("image", entry);
        Image(entry.number).Add(Placeholder(entry));
    }
    // Taken after the missing images are filled in, so it lies above every listed and painted
    // number: with 21 as the highest it is 22. The missing sets share this one sheet, which is
    // created only if there are any.
    const int spare = images_.empty() ? 0 : images_.rbegin()->first + 1;
    for (const PackageList::Entry& entry : list_.sets) {
        if (sets_.contains(entry.number)) continue;
        note("set", entry);
        // One piece is repeated in each layer. Being as large as the entry's size, it meets both
        // `exactly` and `within` when Set checks it.
        const Frame frame(static_cast<std::size_t>(entry.layers), Image(spare, "Placeholders").Add(Placeholder(entry)));
        Set(entry.name, Frames(static_cast<std::size_t>(entry.Frames()), frame));
    }
    return missing;
}

void Package::Check(const NamedSheet& image) const {
    const Rect area = image.sheet.Area();
    if (area.w == 0 || area.h == 0) throw SourceError(image.place, "nothing is painted on " + image.name);
    if (std::max(area.w, area.h) > MAX_SIDE) {
        throw SourceError(image.place, image.name + " has a side of more than 2048 pixels");
    }
    if (image.sheet.IsSeasonal() && !list_.seasons) {
        throw SourceError(image.place, image.name + " changes with the seasons, but the package does not");
    }
}

// Runs from Write and not from Set, because a sheet may still grow, or be created, after a set
// that shows it. Negative image numbers are skipped, since they refer to no sheet.
void Package::Check(const NamedSet& set) const {
    for (std::size_t frame = 0; frame < set.frames.size(); ++frame) {
        for (const Piece& piece : set.frames[frame]) {
            if (piece.image < 0) continue;
            const std::string who = "frame " + std::to_string(frame) + " of " + set.name;
            const auto image = images_.find(piece.image);
            if (image == images_.end()) {
                throw SourceError(set.place,
                                  who + " shows image " + std::to_string(piece.image) + ", which is not there");
            }
            const Rect area = image->second.sheet.Area(), source = piece.source;
            if (std::min({source.x, source.y, source.w, source.h}) < 0 || source.Right() > area.w ||
                source.Bottom() > area.h) {
                throw SourceError(set.place, who + " reaches beyond the edge of " + image->second.name);
            }
        }
    }
}

Files Package::Write() const {
    library::PackageWriter writer;
    for (const auto& [number, image] : images_) {
        Check(image);
        const bool changes = image.sheet.IsSeasonal();
        for (int season = 0; season < (list_.seasons ? SEASONS : 1); ++season) {
            // A seasonal image 21 Icon becomes 21_icon_0.png, 21_icon_1.png and so on. One that
            // does not change is 21_icon.png, stored once in season 0, yet entered in the list of
            // each season.
            library::ImageEntry entry{FileName(number, image.name) + (changes ? "_" + std::to_string(season) : "") +
                                      ".png"};
            entry.bin = true;  // its texture may go while nobody draws it
            if (season == 0 || changes) writer.AddFile(entry.file, image.sheet.Render(season).ToPng());
            if (season == 0) writer.AddImage(number, entry);
            for (const auto& [folder, whole] : image.translations) {
                if (season == 0 || changes) writer.AddFile(folder + "/" + entry.file, whole.ToPng());
            }
            if (list_.seasons) writer.AddImage(number, entry, "img" + std::to_string(season) + ".inf");
        }
    }
    for (const auto& [number, set] : sets_) {
        Check(set);
        const library::SebEntry entry{FileName(number, set.name) + ".seb"};
        writer.AddSeb(number, entry);
        writer.AddFile(entry.file, ToKeys(set.frames));
    }
    Files files = loose_;
    // Assigned after the loose files are copied, so the archive wins if a loose path has the same
    // name.
    files[name_ + ".dat"] = writer.ToByteArray();
    return files;
}

}  // namespace pack
