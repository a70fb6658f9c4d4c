// Compiles what authors write for the game's tables. The texts in it go to the string table; formulas keep their
// numbers. Scripts name rows of tables that wait for their own scripts, so the names are loaded first:
//
//     for (auto& [table, text] : sources) ScriptCompiler::LoadNames(*table, text);
//     ScriptCompiler compiler([&](const std::string& text) { return strings.GetId(text); });
//     cell = compiler.CompileScript("IF お金>=100\n[会話]はじまり\nEND IF");
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace framework {

class DataTable;

class ScriptCompiler {
public:
    // Gives a text its number in "strtbl.txt", 0 to 32767.
    using GetTextId = std::function<int32_t(const std::string& text)>;

    explicit ScriptCompiler(GetTextId text_id) : text_id_(std::move(text_id)) {}

    static void LoadNames(DataTable& table, std::string_view source);  // only the first four columns of a file

    // The text for a cell. Names of properties and rows are those of the running program: the game's language and
    // tables must be there. A mistake is a FormatError that begins with its line: "3: …". In scripts "@2/4" and
    // "@2/4/3" are the date year 2, month 4, week 1 or 3.
    std::string CompileScript(std::string_view source) const { return Compile(source, false); }
    std::string CompileConditions(std::string_view source) const { return Compile(source, true); }
    std::string CompileFormula(std::string_view source) const;

private:
    std::string Compile(std::string_view written, bool conditions) const;

    GetTextId text_id_;
};

}  // namespace framework
