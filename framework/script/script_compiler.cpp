/*
 * Turns what authors write into the packed text of a table cell and refuses what the engine would
 * misread. Compile replaces the dates, then lets the parser hand statements to a Checker, whose
 * depth and branch flag carry over from line to line. The parsed formulas refer to texts
 * registered under a passing tag, so TextMover swaps those numbers for the ones of the string
 * table before the script is packed.
 */
#include "framework/script/script_compiler.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "framework/core/data/data_table.h"
#include "framework/script/formula_base.h"
#include "framework/script/script_engine.h"
#include "framework/script/script_parser.h"
#include "library/media/text_table.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::FormatError;
using library::TextTable;

namespace {

// Texts of the source that the formulas refer to get the numbers of the string table.
class TextMover {
public:
    explicit TextMover(const ScriptCompiler::GetTextId& text_id) : text_id_(text_id) {}

    // Rebuilds the formula from a copy of its contents and goes down into the arguments, since a
    // text can stand at any depth.
    FormulaData Move(const FormulaData& formula) const {
        std::vector<Contents> contents(formula.GetContents().begin(), formula.GetContents().end());
        for (Contents& item : contents) {
            if (item.Type == ContentsType::String) item.Value = MoveText(static_cast<int32_t>(item.Value));
            if (!item.Arguments) continue;
            for (FormulaData& argument : *item.Arguments) argument = Move(argument);
        }
        return FormulaData(std::move(contents));
    }

private:
    // The new number must lie in 0 to 32767: 32767 passes, while 32768 or -1 from the function
    // ends the compilation.
    int32_t MoveText(int32_t id) const {
        const std::string text = TextTable::Get(id).value_or("");
        const int32_t moved = text_id_(text);
        if (moved < 0 || moved > 32767) throw FormatError("no more room for texts: " + text);
        return moved;
    }

    const ScriptCompiler::GetTextId& text_id_;
};

void CheckHalves(std::string_view formula) {
    int32_t depth = 0, quotes = 0;
    for (const char c : formula) {
        depth += (c == '(') - (c == ')');
        quotes += c == '"';
        // Stops at once, so that ")(" stays at -1 and is refused instead of coming back to 0.
        if (depth < 0) break;
    }
    if (depth != 0 || quotes % 2 != 0) throw FormatError("a bracket or a quote without its other half");
}

// The compiled texts must be those of the author: blanks, commas and signs of arithmetic do not stay as they are.
void CheckTexts(std::string_view source, const FormulaData& formula) {
    for (const Contents& item : formula.GetContents()) {
        if (item.Type == ContentsType::String) {
            const std::string text = TextTable::Get(static_cast<int32_t>(item.Value)).value_or("");
            // A text counts as kept if it stands anywhere in the whole source. Should "a b" come
            // back as "ab", it is not found and the author is told.
            if (source.find(text) == source.npos) throw FormatError("a text would become \"" + text + "\"");
        }
        if (!item.Arguments) continue;
        for (const FormulaData& argument : *item.Arguments) CheckTexts(source, argument);
    }
}

void CheckFormula(std::string_view source, std::string_view text, bool command) {
    CheckHalves(text);
    const FormulaData formula = ScriptEngine::GetFormulaEngine()._parse(text);
    CheckTexts(source, formula);
    // A command may assign, so it is done before its operators are looked at.
    if (command) return;
    for (const Contents& item : formula.GetContents()) {
        if (item.Type != ContentsType::Operator || item.Value != Operator::SUBSTITUTION) continue;
        throw FormatError("= assigns, == compares");
    }
}

// What the engine would pass over, or take for something else than its author meant.
class Checker {
public:
    Checker(std::string_view source, bool conditions) : source_(source), conditions_(conditions) {}

    void Check(ScriptType type, std::string_view formula) {
        const bool ends_branch = type == ScriptType::ElseIf || type == ScriptType::Else || type == ScriptType::EndIf;
        const bool bare = type == ScriptType::Else || type == ScriptType::EndIf;
        // One comparison finds both mistakes: text behind ELSE or END IF, and nothing behind any
        // other kind of line, RETURN included.
        if (bare != formula.empty()) throw FormatError(bare ? "nothing can stand here" : "an expression is missing");
        if (ends_branch && depth_ == 0) throw FormatError("there is no IF");
        // Set by an IF or ELSE IF just before; ELSE does not set it, so an empty ELSE branch
        // passes.
        if (ends_branch && branch_begins_) throw FormatError("the branch above is empty");
        depth_ += (type == ScriptType::If) - (type == ScriptType::EndIf);
        branch_begins_ = type == ScriptType::If || type == ScriptType::ElseIf;
        const bool command = !conditions_ && type == ScriptType::Formula;
        CheckFormula(source_, formula, command);
    }
    void CheckEnd() const {
        if (depth_ != 0) throw FormatError("an IF without its END IF");
    }

private:
    const std::string_view source_;
    const bool conditions_;
    int32_t depth_ = 0;
    bool branch_begins_ = false;
};

// "@2/4" and "@2/4/3", a year, a month and perhaps a week, become the seconds of the game's clock, whose weeks last a day.
std::string ExpandDates(std::string_view source) {
    constexpr int64_t MONTHS = 12, WEEKS = 4, WEEK_SECONDS = 86400;
    std::string result;
    for (std::size_t at; (at = source.find('@')) != source.npos;) {
        result += source.substr(0, at);
        const char* const end = source.data() + source.size();
        const char* next = source.data() + at;
        std::vector<int64_t> parts;
        for (char sign = '@'; parts.size() < 3 && next != end && *next == sign; sign = '/') {
            int32_t part = 0;
            const auto [behind, error] = std::from_chars(next + 1, end, part);
            if (error != std::errc()) break;
            parts.push_back(part);
            next = behind;
        }
        if (parts.empty()) {  // the sign of a call
            result += '@';
            source.remove_prefix(at + 1);
            continue;
        }
        if (parts.size() == 2) parts.push_back(1);
        if (parts.size() < 3 || parts[0] < 1 || parts[1] < 1 || parts[1] > MONTHS || parts[2] < 1 || parts[2] > WEEKS) {
            // Dates hold no line breaks, so the breaks copied so far give the source line. Compile
            // adds the number only to errors from its own try block, which this one does not
            // reach.
            const auto line = std::ranges::count(result, '\n') + 1;
            throw FormatError(std::to_string(line) + ": a date is @year/month or @year/month/week");
        }
        // For "@2/4" the week is 1: (2 * 12 + 4) * 4 + 1 = 113 weeks, times 86400 is 9763200.
        result += std::to_string(((parts[0] * MONTHS + parts[1]) * WEEKS + parts[2]) * WEEK_SECONDS);
        source = {next, end};
    }
    return result.append(source);
}

// Texts are registered only for the time being.
template <class Compile>
std::string WithOwnTexts(Compile compile) {
    TextTable::SetTag("compiler");
    // Set up before compile runs, so a thrown error cleans up as well. On success the result is a
    // finished string by then and needs the texts no more.
    const library::ScopeExit forget([] {
        TextTable::Clear();
        TextTable::SetTag("");
    });
    return compile();
}

}  // namespace

void ScriptCompiler::LoadNames(DataTable& table, std::string_view source) {
    std::string names;
    int32_t column = 0;
    for (const char c : source) {
        if (c == '\n') column = 0;
        if (c == '\t') ++column;
        // The fourth tab raises column to 4 before this test, so it is dropped with the rest of
        // its line; a line break has just set column to 0 and is kept.
        if (column < 4) names += c;
    }
    table.LoadAll(names);
}

std::string ScriptCompiler::Compile(std::string_view written, bool conditions) const {
    const std::string source = ExpandDates(written);
    ScriptParser parser(ScriptEngine::GetFormulaEngine(), conditions);
    Checker checker(source, conditions);
    parser.SetCheck([&](ScriptType type, std::string_view formula) { checker.Check(type, formula); });
    return WithOwnTexts([&] {
        try {
            if (source.find(';') != source.npos) throw FormatError("a line can hold only one statement");
            const std::shared_ptr<ScriptData> script = parser.Parse(source);
            checker.CheckEnd();
            // Only after the checks, which look the texts up by their passing numbers; moved
            // numbers belong to the string table.
            const TextMover texts(text_id_);
            for (ScriptCode& code : script->Codes) {
                if (code.formula_) code.formula_ = texts.Move(*code.formula_);
            }
            return script->Pack();
        } catch (const library::Error& error) {
            throw FormatError(std::to_string(parser.GetLine()) + ": " + error.what());
        }
    });
}

// Checks the expression like a condition, so = is refused, and parses it again for the moving.
// Dates are not replaced here, and errors get no line number.
std::string ScriptCompiler::CompileFormula(std::string_view source) const {
    return WithOwnTexts([&] {
        CheckFormula(source, source, false);
        return TextMover(text_id_).Move(ScriptEngine::GetFormulaEngine()._parse(source)).Pack();
    });
}

}  // namespace framework
