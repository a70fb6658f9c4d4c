/*
 * Turns the text of an event script into ScriptData, one ScriptCode for a line or for a group of
 * joined terms. A text with THEN is first rewritten as separate lines, so that the later steps
 * know only one form. ReadLine takes off the keyword, AddLine has the formula object compile the
 * rest, and SetRanks goes over the finished codes for their depth. With conditions, plain terms
 * gather in terms_ until AddTerms makes them a single RETURN.
 */
#include "framework/script/script_parser.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "framework/script/formula_base.h"
#include "library/types/errors.h"
#include "library/types/text/letters.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"

namespace framework {

using library::StringEx;
using library::TrimWhiteSpace;
using std::size_t;

namespace {

bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }
bool IsBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }

// The length of a keyword at the start of the text, in any case; 0: another text, or only the start of a word. A blank
// in the keyword stands for any number of them, also none.
size_t MatchKeyword(std::string_view text, std::string_view keyword) {
    // The mask turns small letters into capitals, so keywords must be given in capitals. "END IF"
    // matches "endif" as well as "End   If".
    size_t length = 0;
    for (const char c : keyword) {
        if (c == ' ') {
            while (length < text.size() && IsBlank(text[length])) ++length;
        } else if (length == text.size() || (text[length++] & ~0x20) != c) {
            return 0;
        }
    }
    // A letter right behind it means a longer word: "IF(a)" gives 2, but "iffy" gives 0.
    return length < text.size() && IsLetter(text[length]) ? 0 : length;
}

struct Keyword {
    size_t begin, end;
    std::string_view name;
};

// The next THEN, ELSE or ELSEIF.
std::optional<Keyword> FindKeyword(std::string_view text, size_t begin) {
    for (size_t i = begin; i < text.size(); ++i) {
        // A place inside a word cannot begin a keyword.
        if (i > 0 && IsLetter(text[i - 1])) continue;
        for (const std::string_view name : {"THEN", "ELSEIF", "ELSE"}) {
            if (const size_t length = MatchKeyword(text.substr(i), name)) return Keyword{i, i + length, name};
        }
    }
    return std::nullopt;
}

// An ELSE without THEN is passed over, so a block written on several lines keeps its lines.
bool HasThen(std::string_view text) {
    std::optional<Keyword> keyword = FindKeyword(text, 0);
    while (keyword && keyword->name != "THEN") keyword = FindKeyword(text, keyword->end);
    return keyword.has_value();
}

// "IF a THEN b ELSE c" becomes the lines IF a, b, ELSE, c, END IF.
std::string SplitOneLiner(std::string_view text) {
    std::vector<std::string> lines;
    size_t begin = 0;
    while (const std::optional<Keyword> keyword = FindKeyword(text, begin)) {
        const std::string piece(TrimWhiteSpace(text.substr(begin, keyword->begin - begin)));
        // "ELSE IF b THEN" is found as ELSE and then THEN. The piece between them is the condition
        // and goes back onto the ELSE line, giving "ELSE IF b".
        if (!lines.empty() && (lines.back() == "ELSE" || lines.back() == "ELSEIF")) lines.back() += " " + piece;
        else lines.push_back(piece);
        if (keyword->name != "THEN") lines.emplace_back(keyword->name);
        begin = keyword->end;
    }
    lines.emplace_back(TrimWhiteSpace(text.substr(begin)));
    lines.emplace_back("END IF");
    std::string result;
    for (const std::string& line : lines) {
        if (!line.empty()) result += line + "\n";
    }
    return result;
}

// One sign at most, then digits only: "-3" is one, "1.5" and "-" are not.
bool IsInteger(std::string_view text) {
    text = TrimWhiteSpace(text);
    if (text.starts_with('-') || text.starts_with('+')) text.remove_prefix(1);
    return !text.empty() && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace

std::shared_ptr<ScriptData> ScriptParser::Parse(std::string_view source) {
    const std::string_view trimmed = TrimWhiteSpace(source);
    line_ = static_cast<int32_t>(std::count(source.data(), trimmed.data(), '\n')) + 1;
    std::string text = library::ReplaceAll(trimmed, ";", " ");
    // Conditions without any term hold.
    if (conditions_ && text.empty()) text = "return true";
    const bool one_line = HasThen(text);
    if (one_line && check_ && text.find('\n') != text.npos) {
        throw library::FormatError("THEN makes one statement of all lines");
    }
    if (one_line) text = SplitOneLiner(text);
    for (const std::string& line : library::SplitAll(text, "\n")) {
        ReadLine(TrimWhiteSpace(line));
        // The lines made from a THEN statement all belong to the place where it begins, so the
        // number stands still for them.
        line_ += !one_line;
    }
    // The last terms have no line behind them that would close them. Their RETURN must be there
    // before ranks are set and lines are counted.
    AddTerms();
    SetRanks();
    if (codes_.size() > ScriptData::MAX_LINES) throw library::FormatError("a script of more than 127 lines");
    return std::make_shared<ScriptData>(std::move(codes_));
}

void ScriptParser::ReadLine(std::string_view line) {
    // ELSE IF must stand before ELSE, which would otherwise match first and leave "IF a" as its
    // formula.
    static constexpr std::pair<ScriptType, std::string_view> keywords[] = {
        {ScriptType::If, "IF"},        {ScriptType::ElseIf, "ELSE IF"}, {ScriptType::Else, "ELSE"},
        {ScriptType::EndIf, "END IF"}, {ScriptType::Return, "RETURN"},
    };
    for (const auto& [type, keyword] : keywords) {
        const size_t length = MatchKeyword(line, keyword);
        if (length > 0) return AddLine(type, TrimWhiteSpace(line.substr(length)));
    }
    if (!line.empty()) AddLine(ScriptType::Formula, line);
}

void ScriptParser::AddLine(ScriptType type, std::string_view text) {
    const bool brackets = conditions_ && text.find('[') != text.npos;
    const std::string formula = brackets ? ExpandBrackets(text) : std::string(text);
    // The check sees the formula with its brackets already expanded, and before the compiler can
    // throw on it.
    if (check_) check_(type, formula);
    if (formula.empty()) {
        codes_.push_back({type, std::nullopt, 0});
    } else if (conditions_ && type == ScriptType::Formula) {
        // The terms a and b become "(a) && (b)"; the parentheses keep an || inside a term from
        // spreading to its neighbours.
        terms_ += (terms_.empty() ? "(" : " && (") + formula + ")";
    } else {
        AddTerms();
        codes_.push_back({type, formula_._parse(formula), 0});
    }
}

// Taking the text out leaves terms_ empty, so a further call adds nothing.
void ScriptParser::AddTerms() {
    if (terms_.empty()) return;
    codes_.push_back({ScriptType::Return, formula_._parse(std::exchange(terms_, {})), 0});
}

// IF, ELSE, ELSE IF and END IF of one block share a rank, and the lines inside have one more: IF
// 0, a 1, ELSE 0, b 1, END IF 0.
void ScriptParser::SetRanks() {
    int32_t depth = 0;
    for (ScriptCode& code : codes_) {
        const bool closes = code.type_ == ScriptType::EndIf;
        const bool between = code.type_ == ScriptType::Else || code.type_ == ScriptType::ElseIf;
        if (closes) --depth;
        code.rank_ = between ? depth - 1 : depth;
        if (code.type_ == ScriptType::If) ++depth;
    }
}

// "[アイテム]3>=2" and "[アイテム]3,2" both become アイテム(3)>=2.
std::string ScriptParser::ExpandBrackets(std::string_view term) const {
    for (const std::string_view sign : {"==", "!=", ">=", "<=", ">", "<"}) {
        const size_t place = term.rfind(sign);
        if (place == term.npos) continue;
        std::string left(term.substr(0, place));
        std::erase(left, '[');
        // "[A]3>=2" is cut into "[A]3" and ">=2"; the left side becomes "A(3", then gets its
        // closing parenthesis.
        return library::ReplaceAll(left, "]", "(") + ")" + std::string(term.substr(place));
    }
    std::string text(term);
    // This must come before the bracket is looked for, since it shortens the text: "[A]3,2"
    // becomes "[A]3" and gives " >= 2".
    const std::string comparison = ExpandComparison(text);
    const size_t bracket = text.find(']');
    std::string name = text.substr(0, bracket);
    std::erase(name, '[');
    if (bracket != text.npos && bracket + 1 < text.size()) name += "(" + text.substr(bracket + 1) + ")";
    return name + comparison;
}

// A last argument more than the property has is what it is compared with. It goes from the text.
std::string ScriptParser::ExpandComparison(std::string& term) const {
    const size_t begin = term.find('['), end = term.find(']');
    if (end == term.npos || begin > end) return {};
    // The bracket counts as the first place, so there are as many places as values: two for
    // "[A]3,2".
    std::vector<size_t> places{end};
    for (size_t comma = term.find(',', end); comma != term.npos; comma = term.find(',', comma + 1)) {
        places.push_back(comma);
    }
    const PropertyFormat* const property = formula_.FindProperty(term.substr(begin + 1, end - begin - 1));
    size_t arguments = 0;
    // Only arguments ahead of the first one with dot_ are counted. An unknown property counts as
    // having none.
    if (property && property->GetArgs) {
        while (arguments < property->GetArgs->size() && !(*property->GetArgs)[arguments].dot_) ++arguments;
    }
    // With one argument "[A]3,2" has a value to spare, with two it has not. With none, "[A]2" ends
    // up as "A >= 2".
    if (arguments >= places.size()) return {};
    const std::string value(TrimWhiteSpace(std::string_view(term).substr(places.back() + 1)));
    const bool truth = StringEx::EqualsIgnoreCase(value, "true") || StringEx::EqualsIgnoreCase(value, "false");
    if (!truth && !IsInteger(value)) return {};
    term.resize(places.back());
    return (truth ? " == " : " >= ") + value;
}

}  // namespace framework
