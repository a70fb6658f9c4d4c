// compile_tables FOLDER SOURCE...    compiles the game's tables and texts into the folder of its packages
#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "game/data/tables.h"
#include "game/state/scripts/custom_formula.h"
#include "library/io/codecs/jar_deflater.h"
#include "library/io/codecs/jar_inflater.h"
#include "tools/packer/disk.h"
#include "tools/tables/table_compiler.h"

namespace {

using library::Bytes;

// The player may change between the two languages.
constexpr std::string_view LANGUAGES = "[language settings]\ncode=ja\nflag=switch\ncode=en\nflag=switch\n";
// Without this a choice of language does not outlast the run.
constexpr std::string_view TRANSLATED_FILES = "text.txt,10,9\n";

Bytes ToBytes(std::string_view text) { return {text.begin(), text.end()}; }

// Translations in an archive apply in every language.
Bytes WithoutEnglish(const Bytes& tables) {
    library::JarInflater all(tables);
    all.UseLanguagePack = false;
    library::JarDeflater japanese;
    for (const std::string& name : all.GetFiles()) {
        if (name != "text.txt" && name != "softkey.txt") japanese.Add(name, all.GetData(name).value());
    }
    return japanese.ToByteArray();
}

Bytes MakeLanguageArchive() {
    library::JarDeflater archive;
    archive.Add("config.inf", ToBytes(LANGUAGES));
    return archive.ToByteArray();
}

}  // namespace

int main(int count, char** arguments) {
    return pack::RunProgram(count, arguments, [](std::span<const std::string> words) {
        if (words.empty()) throw std::runtime_error("compile_tables FOLDER SOURCE...");
        framework::InitFramework();
        game::RegistTables();
        framework::ScriptEngine::SetFormulaEngine(game::CustomFormula::instance());

        std::map<std::string, std::string> sources;
        for (const std::string& path : words.subspan(1)) sources[path] = pack::ReadText(path);
        const Bytes tables = pack::CompileTables(sources);
        pack::WriteFiles(words[0], {{"xls.dat", WithoutEnglish(tables)},
                                    {"English.lproj/xls.dat", tables},
                                    {"language.dat", MakeLanguageArchive()},
                                    {"language_pack_format.txt", ToBytes(TRANSLATED_FILES)}});
    });
}
