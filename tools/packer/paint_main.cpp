// paint_NAME pack LIST ASSETS MISSING    paints a package into the game's files, and lists its placeholders
// paint_NAME sheet LIST FOLDER           writes its contact sheets
#include <filesystem>

#include "tools/packer/contact_sheet.h"
#include "tools/packer/package.h"

int main(int count, char** arguments) {
    return pack::RunProgram(count, arguments, [](std::span<const std::string> words) {
        const bool packs = words.size() == 4 && words[0] == "pack";
        if (!packs && !(words.size() == 3 && words[0] == "sheet")) {
            throw std::runtime_error("pack LIST ASSETS MISSING, or sheet LIST FOLDER");
        }
        const std::string& list = words[1];
        pack::Package package(std::filesystem::path(list).parent_path().filename(),
                              pack::PackageList::Parse(list, pack::ReadText(list)));
        art::content::Paint(package);
        std::string missing;
        for (const std::string& line : package.FillGaps()) missing += line + "\n";
        const pack::Files files = package.Write();
        pack::WriteFiles(words[2], packs ? files : pack::ContactSheets(package));
        if (packs) pack::WriteFiles("", {{words[3], {missing.begin(), missing.end()}}});
    });
}
