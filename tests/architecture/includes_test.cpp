// Calls and includes go down only: game, framework, library, engine. Within a layer a table says which room may include
// which. It only ever gets shorter: an entry that nothing needs any more fails too.

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <set>
#include <string>

#include "tests/folders.h"

namespace {

using Rooms = std::map<std::string, std::set<std::string>>;

// Reads the source files of the four layers line by line and holds their quoted includes against
// the order of this array and the table in Allowed. ForEachLine supplies the lines, ReadIncludes
// makes pairs of file and header from them, and HeightOf and RoomOf reduce a path to its layer and
// its room. The order matters: a layer's index is its height, so engine is 0 and game is 3.
constexpr std::array<std::string_view, 4> LAYERS = {"engine", "library", "framework", "game"};

// The key is the including room, the set holds the rooms of the same layer that it may include.
// Includes into a lower layer need no entry. A room without one, such as engine/gpu, may include
// no other room of its layer.
Rooms Allowed() {
    return {
        {"engine/dialogs", {"gpu", "text"}},
        {"engine/sound", {"system"}},
        {"engine/testing", {"dialogs", "gpu", "sound", "system", "text"}},
        {"engine/text", {"gpu", "system"}},
        {"library/app", {"graphics", "io", "language", "media", "native", "types"}},
        {"library/graphics", {"app", "io", "language", "media", "native", "types"}},
        {"library/io", {"app", "graphics", "language", "media", "native", "types"}},
        {"library/language", {"app", "graphics", "io", "media", "native", "types"}},
        {"library/media", {"app", "graphics", "io", "language", "native", "types"}},
        {"library/native", {"graphics", "io", "language", "media", "types"}},
        {"library/online", {"app", "graphics", "io", "language", "media", "native", "types"}},
        {"library/types", {"graphics", "io", "native"}},
        {"framework/core", {"script", "service", "ui"}},
        {"framework/map", {"core", "mapobjects", "ui", "world"}},
        {"framework/mapobjects", {"core", "map", "ui", "world"}},
        {"framework/script", {"core", "ui"}},
        {"framework/service", {"core", "ui"}},
        {"framework/ui", {"core", "map", "mapobjects", "script", "world"}},
        {"framework/world", {"core", "map", "mapobjects", "ui"}},
        {"game/battle", {"data", "people", "resources", "save", "shared", "state", "town"}},
        {"game/competition", {"data", "forms", "people", "resources", "save", "shared", "state", "town"}},
        {"game/data", {"people", "resources", "save", "shared", "state", "town"}},
        {"game/forms",
         {"battle", "competition", "data", "online", "people", "resources", "save", "shared", "state", "town"}},
        {"game/online", {"data", "forms", "resources", "state"}},
        {"game/people", {"battle", "data", "resources", "save", "shared", "state", "town"}},
        {"game/save", {"data", "people", "resources", "shared", "state", "town"}},
        {"game/shared", {"data", "people", "resources", "save", "state", "town"}},
        {"game/state", {"battle", "data", "people", "resources", "save", "shared", "town"}},
        {"game/town", {"battle", "data", "people", "resources", "save", "shared", "state"}},
    };
}

struct Include {
    std::string file, header;
};

// With the file's path from the top of the sources.
void ForEachLine(const std::function<void(const std::string& file, const std::string& line)>& read) {
    // The cut has to leave the layer's name in front, because HeightOf and RoomOf read it from
    // there.
    const std::size_t root = std::string(tests::SourcePath()).size();
    for (const std::string_view layer : LAYERS) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(tests::SourcePath(layer))) {
            std::ifstream file(entry.path());
            const std::string path = entry.path().string().substr(root);
            // The iterator yields folders too; the test for a regular file stops the loop before a
            // line is read from them.
            for (std::string line; entry.is_regular_file() && std::getline(file, line);) read(path, line);
        }
    }
}

// Sees only includes with quotes that start in the first column. Headers in angle brackets are
// passed over, and so is whatever follows the closing quote.
std::vector<Include> ReadIncludes() {
    const std::string opening = "#include \"";
    std::vector<Include> includes;
    ForEachLine([&](const std::string& file, const std::string& line) {
        if (!line.starts_with(opening)) return;
        const std::string header = line.substr(opening.size());
        includes.push_back({file, header.substr(0, header.find('"'))});
    });
    return includes;
}

// 4 for what lies outside the layers.
std::ptrdiff_t HeightOf(std::string_view path) {
    // find returns the end when no layer has that name, so "tests/folders.h" gives 4, more than
    // any layer, and fails the comparison in the first test.
    return std::ranges::find(LAYERS, path.substr(0, path.find('/'))) - LAYERS.begin();
}

// "library/app" of "library/app/input/keypad.h"; empty for a file that lies in the layer's own folder.
std::string RoomOf(const std::string& path) {
    // The second slash ends the room. "engine/a.h" has none, so the result is empty; without any
    // slash npos + 1 is 0 and the search again finds nothing.
    const std::size_t end = path.find('/', path.find('/') + 1);
    return end == std::string::npos ? "" : path.substr(0, end);
}

TEST(Architecture, NoLayerIncludesAHigherOneNorATestNorATool) {
    const std::vector<Include> includes = ReadIncludes();
    // Without this, a wrong source path that yields no includes would let the loop below pass with
    // nothing checked.
    EXPECT_GT(includes.size(), 1000u);
    for (const auto& [file, header] : includes) EXPECT_LE(HeightOf(header), HeightOf(file)) << file << ": " << header;
}

TEST(Architecture, RoomsIncludeOnlyWhatTheTableAllows) {
    // unused starts as the whole table and loses each entry that some include needs.
    Rooms allowed = Allowed(), unused = allowed;
    for (const auto& [file, header] : ReadIncludes()) {
        const std::string from = RoomOf(file), to = RoomOf(header);
        // Other layers are the business of the test above. Files in a layer's own folder have no
        // room and are not held to the table.
        if (HeightOf(header) != HeightOf(file) || from == to || from.empty() || to.empty()) continue;
        const std::string room = to.substr(to.find('/') + 1);
        // For library/app including "library/io/x.h", from is "library/app" and room is "io". A
        // room missing from the table gets an empty set here, so the include fails.
        EXPECT_TRUE(allowed[from].contains(room)) << file << ": " << header;
        unused[from].erase(room);
    }
    // What is left was allowed but never used, and has to be struck from Allowed.
    for (const auto& [from, rooms] : unused)
        EXPECT_EQ(rooms, std::set<std::string>()) << "no longer needed by " << from;
}

TEST(Architecture, TheTownsRulesIncludeNoScreen) {
    for (const auto& [file, header] : ReadIncludes()) {
        if (!header.starts_with("game/forms/screens/")) continue;
        // The table gives none of these five rooms an entry for forms either; this test would
        // still fail if one were added there.
        const std::set<std::string> rules = {"game/data", "game/state", "game/town", "game/people", "game/battle"};
        EXPECT_FALSE(rules.contains(RoomOf(file))) << file << " opens screens through game/state/screens.h: " << header;
    }
}

// A folder is compiled as one unit: what one file opened could change what a name means in the next.
TEST(Architecture, NoFileOpensANamespaceForItsWholeFolder) {
    ForEachLine([](const std::string& file, const std::string& line) {
        // Only lines that begin with it count, so an indented one inside a function passes.
        EXPECT_FALSE(line.starts_with("using namespace")) << file << ": " << line;
    });
}

}  // namespace
