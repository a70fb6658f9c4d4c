// compile_tables FOLDER SOURCE...    compiles the game's tables and texts into the folder of its packages
//
// The lists of the pictures and the headers of the row classes are among the sources: the tables are held against them.
#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "game/data/tables.h"
#include "game/state/scripts/custom_formula.h"
#include "tools/packer/disk.h"
#include "tools/tables/game/table_checks.h"
#include "tools/tables/table_compiler.h"

namespace {

// The player may change between the two languages.
constexpr std::string_view LANGUAGES = "[language settings]\ncode=ja\nflag=switch\ncode=en\nflag=switch\n";
// Without this a choice of language does not outlast the run.
constexpr std::string_view TRANSLATED_FILES = "text.txt,10,9\n";

using library::ToBytes;

// Translations in an archive apply in every language.
pack::Files WithoutEnglish(pack::Files files) {
    files.erase("text.txt");
    files.erase("softkey.txt");
    return files;
}

}  // namespace

int main(int count, char** arguments) {
    return pack::RunProgram(count, arguments, [](std::span<const std::string> words) {
        if (words.empty()) throw std::runtime_error("compile_tables FOLDER SOURCE...");
        framework::InitFramework();
        game::RegistTables();
        framework::ScriptEngine::SetFormulaEngine(game::CustomFormula::instance());

        std::map<std::string, std::string> texts;
        for (const std::string& path : words.subspan(1)) texts[path] = pack::ReadText(path);
        const pack::GameSources sources(std::move(texts));
        const pack::Files tables = pack::CompileTables(sources.ToCompile());
        pack::CheckGameTables(sources);
        pack::WriteFiles(words[0], {{"xls.dat", pack::MakeArchive(WithoutEnglish(tables))},
                                    {"English.lproj/xls.dat", pack::MakeArchive(tables)},
                                    {"language.dat", pack::MakeArchive({{"config.inf", ToBytes(LANGUAGES)}})},
                                    {"language_pack_format.txt", ToBytes(TRANSLATED_FILES)}});
    });
}
