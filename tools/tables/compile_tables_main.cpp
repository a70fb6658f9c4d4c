// compile_tables FOLDER SOURCE...    compiles the game's tables and texts into the folder of its packages
//
// The lists of the pictures and the headers of the row classes are among the sources: the tables are held against them.
#include "framework/core/types.h"
#include "framework/script/script_engine.h"
#include "game/data/tables.h"
#include "game/state/scripts/custom_formula.h"
#include "library/language/builtin_tables.h"
#include "library/language/text_marks.h"
#include "library/types/bytes.h"
#include "library/types/text.h"
#include "tools/packer/disk.h"
#include "tools/tables/game/table_checks.h"
#include "tools/tables/table_compiler.h"

namespace {

// The player may change between the two languages.
constexpr std::string_view LANGUAGES = "[language settings]\ncode=ja\nflag=switch\ncode=en\nflag=switch\n";
// What a language pack changes, with the codes of their line and column breaks.
constexpr std::string_view TRANSLATED_FILES = "text.txt,10,9\nsoftkey.txt,10,9\n";

using library::ToBytes;

// Translations in an archive apply in every language.
pack::Files WithoutEnglish(pack::Files files) {
    files.erase("text.txt");
    files.erase("softkey.txt");
    return files;
}

// The library's own texts, in rows like those of the game's. Labels come first, since of two texts with the same Japanese
// the reader of packs takes the last one for the screens.
library::Bytes MakeLibraryRows() {
    std::string rows;
    for (const auto table : {library::BUILTIN_SOFTLABEL_TABLE, library::BUILTIN_TRANSLATE_TABLE}) {
        for (const library::BuiltInText& text : table) {
            rows += library::LineBreaksToMarks(text.japanese) + "\t" + library::LineBreaksToMarks(text.english) + "\n";
        }
    }
    return ToBytes(rows);
}

// What translators start from: each text of that column under a number, with the place that its translation takes.
library::Bytes MakePackTemplate(const pack::Files& files, std::size_t column) {
    std::string records;
    int number = 0;
    for (const std::string name : {"text", "softkey", "lib.language"}) {
        const library::Bytes& bytes = files.at(name + ".txt");
        for (int line = 0; const std::string& row : library::SplitAll(std::string(bytes.begin(), bytes.end()), "\n")) {
            const std::vector<std::string> cells = library::SplitAll(row, "\t");
            const std::string place = "," + name + "," + std::to_string(line++) + "-1,";
            if (cells.size() > 1) records += std::to_string(number++) + place + cells[column] + "\n";
        }
    }
    return ToBytes(records);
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
        pack::Files texts_to_translate = tables;
        texts_to_translate["lib.language.txt"] = MakeLibraryRows();
        pack::WriteFiles(words[0], {{"xls.dat", pack::MakeArchive(WithoutEnglish(tables))},
                                    {"English.lproj/xls.dat", pack::MakeArchive(tables)},
                                    {"language.dat", pack::MakeArchive({{"config.inf", ToBytes(LANGUAGES)}})},
                                    {"language_pack_template_ja.txt", MakePackTemplate(texts_to_translate, 0)},
                                    {"language_pack_template_en.txt", MakePackTemplate(texts_to_translate, 1)},
                                    {"language_pack_format.txt", ToBytes(TRANSLATED_FILES)}});
    });
}
