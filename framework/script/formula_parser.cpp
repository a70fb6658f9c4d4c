// Compiles the text of a formula.
#include <algorithm>
#include <charconv>
#include <limits>

#include "framework/core/data/data_table.h"
#include "framework/script/formula_base.h"
#include "framework/script/formula_text.h"
#include "library/media/text_table.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"

namespace framework {

using library::FormatError;

namespace {

// The length is checked on the text as written, before normalizing, which can make it longer. The
// tokens bound the recursion of Compile, as each level gets at least one token less.
constexpr std::size_t MAX_LENGTH = 10000, MAX_TOKENS = 1000;

using Token = std::string_view;
using Tokens = std::span<const Token>;
using ArgumentsInfo = PropertyFormat::ArgumentsInfo;

bool IsInt(int64_t value) {
    return value >= std::numeric_limits<int32_t>::min() && value <= std::numeric_limits<int32_t>::max();
}

// 5 becomes an Integer, 5000000000 a Long.
Contents MakeWhole(int64_t value) { return {IsInt(value) ? ContentsType::Integer : ContentsType::Long, value}; }

// The number must fill the whole text: "12a", an empty text and a value out of range of the type
// all give nothing. std::from_chars takes no "0x" and no plus sign, so a caller removes the prefix
// first.
template <class Number>
std::optional<Number> ReadAll(std::string_view digits, int base) {
    Number number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, base);
    if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
    return number;
}

// "12", "0x1F", "5L", "1.5f", "1,000".
std::optional<Contents> ReadNumber(Token token) {
    // A name never starts with a digit or a dot here, so whatever does not is left to the later
    // steps of MakeItem.
    if (token.empty() || !((token[0] >= '0' && token[0] <= '9') || token[0] == '.')) return std::nullopt;
    const bool is_long = token.ends_with('L') || token.ends_with('l');
    const std::string_view digits = token.substr(0, token.size() - is_long);
    // Whole numbers are tried before fractions, so the F of "0x1F" is a digit and gives 31 instead
    // of being cut off as a suffix.
    const std::optional<int64_t> whole =
        digits.starts_with("0x") ? ReadAll<int64_t>(digits.substr(2), 16) : ReadAll<int64_t>(digits, 10);
    // A whole number too large for 64 bits has no value here and goes on to be read as a fraction.
    if (whole) return is_long ? Contents{ContentsType::Long, *whole} : MakeWhole(*whole);
    try {
        const bool suffix = token.ends_with('F') || token.ends_with('f');
        return Contents{ContentsType::Single, 0, library::JFloat::ParseFloat(token.substr(0, token.size() - suffix))};
    } catch (const library::Error&) { return std::nullopt; }
}

// "$2", also behind other characters.
std::optional<Contents> ReadArgument(Token token) {
    // The last "$" counts, so "x$2" is argument 2. A "$" without digits behind it is no argument,
    // and the token is then looked up as a property.
    const std::size_t sign = token.rfind('$');
    if (sign == token.npos) return std::nullopt;
    const std::optional<int32_t> number = ReadAll<int32_t>(token.substr(sign + 1), 10);
    if (!number || *number < 0) return std::nullopt;
    return Contents{ContentsType::Argument, *number};
}

// "23", "-1", "$0": where the name of a row may stand, its id or a formula may stand as well. A minus at the start of
// the arguments has become "(0-1)" by now.
bool BeginsAsNumber(std::string_view argument) {
    return argument.starts_with("(0-") || argument.find_first_of("0123456789-$") == 0;
}

// Between the brackets of a token, at commas outside of others.
std::vector<std::string_view> SplitArguments(std::string_view text) {
    // The text starts behind the opening bracket and still holds the closing one, which takes the
    // depth to -1, stores the last argument and ends the loop. "1,(2,3))" gives "1" and "(2,3)":
    // the inner comma is met at depth 1 and skipped.
    std::vector<std::string_view> arguments;
    int32_t depth = 0;
    std::size_t begin = 0, i = 0;
    for (; i < text.size() && depth >= 0; ++i) {
        if (text[i] == '(') ++depth;
        if (text[i] == ')') --depth;
        if ((text[i] != ',' || depth > 0) && depth >= 0) continue;
        arguments.push_back(text.substr(begin, i - begin));
        begin = i + 1;
    }
    // "()" has yielded one empty piece and means no arguments. "(,)" keeps its two empty ones.
    if (arguments.size() == 1 && arguments[0].empty()) arguments.clear();
    return arguments;
}

}  // namespace

// Compiles one text: the constructor normalizes it, Tokenize cuts it up, and Compile writes the
// items in the order of evaluation. Arguments that are formulas themselves get a Parser of their
// own, one level deeper. An object serves for a single Parse, which moves the items out.
class FormulaBase::Parser {
public:
    Parser(const FormulaBase& formula, std::string_view expression, int32_t nesting)
        : formula_(formula), nesting_(nesting) {
        if (expression.size() > MAX_LENGTH) throw FormatError("a formula of more than 10000 bytes");
        // The outermost formula has level 0, so level 32 still passes and 33 is refused. This also
        // bounds the recursion through ParseArgument.
        if (nesting > FormulaData::MAX_NESTING) throw FormatError("formulas that lie too deep in others");
        text_ = NormalizeFormula(expression);
    }

    FormulaData Parse() {
        // A text that normalizing leaves empty, such as ";", is the empty formula and no error.
        if (text_.empty()) return {};
        const std::vector<Token> tokens = Tokenize();
        if (tokens.size() > MAX_TOKENS) throw FormatError("a formula of too many parts");
        Compile(tokens);
        return FormulaData(std::move(contents_));
    }

private:
    [[noreturn]] void Fail(std::string_view token) const {
        throw FormatError("数式の解析に失敗 : " + std::string(token) + " By " + text_);
    }

    // --- Tokens: operators, brackets, texts in quotes, and operands with their arguments ------------------------

    std::vector<Token> Tokenize() const {
        std::vector<Token> tokens;
        for (std::string_view rest = text_; !rest.empty();) {
            // This has to come before the operands: no byte of the mark is an operator sign, so
            // "{！}a" would otherwise be read as one name. The mark also ends a run of signs, so
            // "&&{！}a" gives "&&", "!" and "a".
            if (rest.starts_with(NOT_MARK)) {
                tokens.push_back("!");
                rest.remove_prefix(NOT_MARK.size());
                continue;
            }
            std::size_t length = 1;
            // A bracket right behind an operand opens its list of arguments and becomes part of
            // that token. Behind an operator, another bracket or at the start it groups and is a
            // token of its own.
            if (rest[0] == '(' && !tokens.empty() && IsOperand(tokens.back())) {
                length = FindBracket(rest);
                if (length == rest.npos) break;  // an open list counts for nothing
                // The operand ends exactly where the rest begins, both in text_, so a longer view
                // covers the two. The "!" pushed above lies outside text_, but it is no operand
                // and is never extended.
                tokens.back() = Token(tokens.back().data(), tokens.back().size() + length);
                rest.remove_prefix(length);
                continue;
            }
            if (rest[0] == '"') {
                length = FindQuote(rest);
                if (length == rest.npos) break;
            } else if (IsOperatorSign(rest[0])) {
                // Signs in a row are one operator, so ">=" is not cut into two. A run that the
                // table does not know as a whole is refused.
                length = std::min(rest.find_first_not_of("!=|&><+-*/%"), rest.size());
                if (!Operator::GetOperator(rest.substr(0, length))) Fail(rest.substr(0, length));
            } else if (rest[0] != '(' && rest[0] != ')') {
                length = std::min(rest.find_first_of("!=|&><+-*/%()"), rest.size());
            }
            tokens.push_back(rest.substr(0, length));
            rest.remove_prefix(length);
        }
        return tokens;
    }

    static bool IsOperand(Token token) { return token.find_first_not_of("!=|&><+-*/%()") != token.npos; }

    // These give the length up to the other end, −1 when there is none.
    static std::size_t FindBracket(std::string_view text) {
        // Gives the length including the closing bracket: 7 for "(1,(2))+3".
        int32_t depth = 0;
        for (std::size_t i = 0; i < text.size(); ++i) {
            if (text[i] == '(') ++depth;
            if (text[i] == ')' && --depth == 0) return i + 1;
        }
        return text.npos;
    }
    // Starts behind the opening quote. A quote after a backslash belongs to the text.
    static std::size_t FindQuote(std::string_view text) {
        for (std::size_t i = 1; i < text.size(); ++i) {
            if (text[i] == '"' && text[i - 1] != '\\') return i + 1;
        }
        return text.npos;
    }

    // --- The order of evaluation --------------------------------------------------------------------------------

    // The operator that binds loosest comes last, behind both of its sides.
    void Compile(Tokens tokens) {
        // The outer brackets must go first. Otherwise the loosest operator would be found inside
        // them, and the split would part "(" from its ")". "(a-b)*2" splits at "*", then its left
        // side loses the brackets, which gives a b - 2 *.
        tokens = RemoveScope(tokens);
        const std::size_t place = FindLowestOperator(tokens);
        if (place == tokens.size()) {
            if (tokens.empty()) Fail("()");
            contents_.push_back(MakeItem(tokens[0]));
            return;
        }
        const std::optional<int32_t> number = Operator::GetOperator(tokens[place]);
        const Tokens left = tokens.first(place), right = tokens.subspan(place + 1);
        // Only "!" does without a left side; "*5" and "5*" both fail here.
        if (right.empty() || (left.empty() && *number != Operator::NOT)) Fail(tokens[place]);
        // The left side is written first, as subtraction and division depend on the order of their
        // operands.
        if (*number != Operator::NOT) Compile(left);
        Compile(right);
        contents_.push_back({ContentsType::Operator, *number});
    }

    // Removes a pair only when the first bracket closes at the very last token, and repeats that:
    // "((a))" becomes a, while "(a)+(b)" stays, since its first bracket closes at the third token.
    static Tokens RemoveScope(Tokens tokens) {
        while (tokens.size() >= 2 && tokens[0] == "(") {
            int32_t depth = 0;
            std::size_t end = 0;
            for (; end < tokens.size(); ++end) {
                if (tokens[end] == "(") ++depth;
                if (tokens[end] == ")" && --depth == 0) break;
            }
            if (end + 1 != tokens.size()) break;
            tokens = tokens.subspan(1, tokens.size() - 2);
        }
        return tokens;
    }

    // Of equals the last one, so that "a-b-c" is (a-b)-c, but the first "!". Brackets bind tighter than anything
    // outside of them.
    static std::size_t FindLowestOperator(Tokens tokens) {
        // The number of tokens as the result means that there is no operator.
        std::size_t place = tokens.size();
        int32_t lowest = std::numeric_limits<int32_t>::max(), bonus = 0;
        for (std::size_t i = 0; i < tokens.size(); ++i) {
            // Each open bracket adds 100, so the priorities in Operator::data must lie less than
            // 100 apart for brackets to win.
            if (tokens[i] == "(") bonus += 100;
            if (tokens[i] == ")") bonus -= 100;
            const std::optional<int32_t> number = Operator::GetOperator(tokens[i]);
            if (!number) continue;
            const int32_t priority = Operator::data[*number].Priority + bonus;
            // In "!!a" the first "!" has to be taken, so that the second stays in its right side;
            // the left side of a "!" is not compiled.
            if (priority > lowest || (priority == lowest && *number == Operator::NOT)) continue;
            lowest = priority;
            place = i;
        }
        return place;
    }

    // --- Operands -----------------------------------------------------------------------------------------------

    Contents MakeItem(Token token) const {
        // Quotes are checked first, so that "true" or "12" in quotes stays a text. Properties come
        // last, because an unknown name ends in an error there.
        if (token.size() >= 2 && token.front() == '"' && token.back() == '"') {
            return MakeText(token.substr(1, token.size() - 2));
        }
        if (library::StringEx::EqualsIgnoreCase(token, "true")) return {ContentsType::Boolean, 1};
        if (library::StringEx::EqualsIgnoreCase(token, "false")) return {ContentsType::Boolean, 0};
        if (std::optional<Contents> number = ReadNumber(token)) return *std::move(number);
        if (std::optional<Contents> argument = ReadArgument(token)) return *std::move(argument);
        return MakeProperty(token);
    }

    static Contents MakeText(std::string_view text) {
        return {ContentsType::String, library::TextTable::Regist(std::string(text))};
    }

    Contents MakeProperty(Token token) const {
        // The flag for "@" also serves as an offset of 0 or 1: "@x(5)" looks up "x" by skipping
        // one character and ending at the bracket.
        const std::size_t bracket = std::min(token.find('('), token.size());
        const bool call = token.starts_with('@');
        const PropertyFormat* const property = formula_.FindProperty(token.substr(call, bracket - call));
        if (!property) Fail(token);
        const PropertyFormat::Arguments& kinds = call ? property->CallArgs : property->GetArgs;

        Contents item{call ? ContentsType::Call : ContentsType::Property, property->Id};
        if (bracket < token.size()) {
            // Brackets make a list even when nothing stands in them, so "x()" has an empty list
            // and "x" has none.
            item.Arguments.emplace();
            for (const std::string_view text : SplitArguments(token.substr(bracket + 1))) {
                const auto index = static_cast<int32_t>(item.Arguments->size());
                item.Arguments->push_back(ParseArgument(*property, FindKind(kinds, index), index, text, call));
            }
        }
        const std::size_t given = item.Arguments ? item.Arguments->size() : 0;
        // A last kind with dot_ may be left out: of three kinds where the last has it, two
        // arguments are needed. Without kinds nothing is needed.
        const std::size_t needed = kinds ? kinds->size() - (!kinds->empty() && kinds->back().dot_) : 0;
        if (given < needed) {
            throw FormatError("プロパティ引数の数が足りません : " + std::to_string(given) + "/" +
                              std::to_string(needed) + " By " + text_);
        }
        return item;
    }

    // A last kind with dot_ applies to every further argument: with two kinds, index 5 still gets
    // the second. Null means that the argument has no known kind.
    static const ArgumentsInfo* FindKind(const PropertyFormat::Arguments& kinds, int32_t index) {
        if (!kinds || kinds->empty()) return nullptr;
        if (index < std::ssize(*kinds)) return &(*kinds)[static_cast<std::size_t>(index)];
        return kinds->back().dot_ ? &kinds->back() : nullptr;
    }

    FormulaData ParseArgument(const PropertyFormat& property, const ArgumentsInfo* kind, int32_t index,
                              std::string_view text, bool call) const {
        // An argument without a kind is a formula, and so is one of kind Integer. The other kinds
        // take names, but "$0" or "23" in place of a name is compiled too. Kind String takes even
        // "5" as a text.
        if (!kind || kind->type_ == ArgumentsInfo::Type::Integer ||
            (kind->type_ != ArgumentsInfo::Type::String && BeginsAsNumber(text))) {
            // The new Parser normalizes this part again, so whatever NormalizeFormula writes must
            // pass through it a second time unchanged. A minus behind a comma now stands at the
            // start and is written out here.
            FormulaData formula = Parser(formula_, text, nesting_ + 1).Parse();
            // Without a kind any formula will do, even an empty one.
            if (!kind || IsNumber(formula)) return formula;
            throw FormatError("プロパティ引数が数値じゃありません : " + std::string(text));
        }
        switch (kind->type_) {
        case ArgumentsInfo::Type::String: return FormulaData({MakeText(text)});
        case ArgumentsInfo::Type::Data: return FormulaData({MakeWhole(kind->method_->GetId(text))});
        default: break;
        }
        const FormulaValue value = formula_.ReadPropertyArgument(property.Id, index, text, call);
        // ToLong throws a CastError if a text was read.
        if (value.GetType() != FormulaValue::Type::Single) return FormulaData({MakeWhole(value.ToLong())});
        return FormulaData({Contents{ContentsType::Single, 0, value.ToFloat()}});
    }

    // Looks at the first item only, the leftmost operand: "(0-5)" is 0 5 - and passes by its 0.
    // What a property or a call yields is not known before evaluation, so both pass.
    static bool IsNumber(const FormulaData& formula) {
        if (formula.IsEmpty()) return false;
        const ContentsType type = formula.GetContents()[0].Type;
        return type != ContentsType::Operator && type != ContentsType::Boolean && type != ContentsType::String;
    }

    const FormulaBase& formula_;
    const int32_t nesting_;
    // The tokens are views into this text, so it must not change once Tokenize has run.
    std::string text_;
    std::vector<Contents> contents_;
};

FormulaData FormulaBase::_parse(std::string_view expression) const { return Parser(*this, expression, 0).Parse(); }

}  // namespace framework
