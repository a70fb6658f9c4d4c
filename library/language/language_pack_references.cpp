// Translations that are made of others.
#include <algorithm>

#include "library/language/language_pack.h"
#include "library/language/text_marks.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

// 4 << 20 is 4194304. A formula may cut the same text twice, so lengths can double from text to
// text, and a short pack could fill the memory without this limit.
constexpr std::size_t BYTES_MAX = 4 << 20;  // that all formulas of a pack may make

// The number behind the first "#" that has one, from `begin` on, which then lies behind it.
std::optional<int32_t> TakeReference(std::string_view text, std::size_t& begin) {
    // In "#a,#12" the first "#" has no digits and is passed over; the result is 12, and begin lies
    // behind the "2". Calling again with the same begin thus finds the next reference.
    for (begin = text.find('#', begin); begin != std::string_view::npos; begin = text.find('#', begin)) {
        const std::size_t end = std::find_if_not(text.begin() + ++begin, text.end(), IsAsciiDigit) - text.begin();
        if (end == begin) continue;
        const std::string_view digits = text.substr(begin, end - begin);
        begin = end;
        return JInteger::TryParseInt(digits).value_or(-1);
    }
    return std::nullopt;
}

// What stands behind the "=", without position marks; none when the line is a text.
std::optional<std::string_view> GetFormula(std::string_view line) {
    std::string_view formula = TrimWhiteSpace(WithoutPositionMark(line));
    if (!formula.starts_with('=')) return std::nullopt;
    if (formula.ends_with("</po>")) formula.remove_suffix(5);
    std::size_t begin = 0;
    // A plain text may begin with "=" too, so only a line with a numbered "#" is a formula.
    // Evaluate counts on this when it takes the first reference unchecked.
    if (!TakeReference(formula, begin)) return std::nullopt;
    return formula.substr(formula.find_first_not_of('='));
}

bool IsPlainReference(std::string_view formula) {
    const std::string_view number = TrimWhiteSpace(formula);
    return number.starts_with('#') && std::all_of(number.begin() + 1, number.end(), IsAsciiDigit);
}

// "(#12,1,-2)" gives "#12,1,-2", and "'+2'" gives "+2".
std::string_view TrimToken(std::string_view token) {
    constexpr std::string_view FRAME = "()'\"";
    token = TrimWhiteSpace(token);
    const std::size_t begin = token.find_first_not_of(FRAME);
    if (begin == std::string_view::npos) return {};
    return token.substr(begin, token.find_last_not_of(FRAME) - begin + 1);
}

// Walks the references depth first on a stack of its own rather than by recursion, so long chains
// don't strain the call stack. A record is evaluated once, after those it refers to, except within
// a circle.
class Resolver {
public:
    explicit Resolver(LangPackTemplate& pack) : pack_(pack) {}

    // First whatever it refers to. Texts that refer to each other in a circle have no translation.
    void Resolve(LangPackRecord& record) {
        std::vector<Visit> visits;
        const auto enter = [&](LangPackRecord& next) {
            states_[&next] = State::Busy;
            visits.push_back({&next, GetReferences(next)});
        };
        if (states_[&record] == State::Open) enter(record);
        while (!visits.empty()) {
            Visit& visit = visits.back();
            if (visit.references.empty()) {
                Evaluate(*visit.record);
                states_[visit.record] = State::Done;
                visits.pop_back();
                continue;
            }
            LangPackRecord* const next = Find(visit.references.back());
            visit.references.pop_back();
            // enter may move the elements of visits, so visit must not be used after it; the
            // reference is popped before. A Busy record isn't entered again, which keeps circles
            // from running on.
            if (next && states_[next] == State::Open) enter(*next);
        }
    }

private:
    // Open has to stay the first value: states_ creates missing records with zero.
    enum class State { Open, Busy, Done };
    struct Visit {
        LangPackRecord* record;
        std::vector<int32_t> references;
    };

    LangPackRecord* Find(int32_t number) const {
        const auto found = pack_.numbers.find(number);
        return found == pack_.numbers.end() ? nullptr : found->second;
    }

    static std::vector<int32_t> GetReferences(const LangPackRecord& record) {
        std::vector<int32_t> references;
        for (const std::string& line : record.To) {
            const std::optional<std::string_view> formula = GetFormula(line);
            std::size_t begin = 0;
            while (const std::optional<int32_t> number = formula ? TakeReference(*formula, begin) : std::nullopt) {
                references.push_back(*number);
            }
        }
        return references;
    }

    void Evaluate(LangPackRecord& record) {
        for (std::string& line : record.To) {
            const std::optional<std::string_view> formula = GetFormula(line);
            if (!formula) continue;
            std::size_t begin = 0;
            const LangPackRecord* const target = Find(*TakeReference(*formula, begin));
            // An unknown number leaves this line and those behind it as they stand.
            if (!target) return;
            // Take text 1 "=#2" and text 2 "=#1", starting from 1: text 2 is evaluated while 1 is
            // still Busy and is cleared, then 1 finds 2 empty and is cleared too.
            if (target->To.empty() || states_[target] != State::Done) return record.To.clear();
            if (IsPlainReference(*formula)) {
                for (const std::string& text : target->To) Spend(text);
                // A plain reference puts the lines of its target in place of the record's own. The
                // loop must end here, since the lines it runs over are gone.
                record.To = std::vector(target->To);
                return;
            }
            std::string result = EvaluateExpression(*formula);
            if (!result.empty()) line = std::move(result);
        }
    }

    // With text 12 as "Sword+1", MID(#00012,1,-2)&'+3' goes like this: "MID" switches to Mid, the
    // part up to ")" is cut to "Sword", "&" switches to Literal, and '+3' adds "+3", which makes
    // "Sword+3".
    std::string EvaluateExpression(std::string_view expression) {
        enum class Mode { None, Literal, Mid } mode = Mode::None;
        std::string result, token;
        for (std::size_t i = 0; i < expression.size();) {
            const char32_t c = NextCharacter(expression, i);
            if (token.empty() && (c == U' ' || c == U'　')) continue;
            AppendCharacter(token, c);
            // In a literal, the test for more than one character keeps the opening mark from
            // ending what it begins.
            if (mode == Mode::None) {
                if (token == "&") mode = Mode::Literal;
                if (token.size() == 3 && ToLowerCase(token) == "mid") mode = Mode::Mid;
                if (mode != Mode::None) token.clear();
            } else if (mode == Mode::Literal ? c == U'\'' && token.size() > 1 : c == U')') {
                result += mode == Mode::Mid ? Cut(TrimToken(token)) : TrimToken(token);
                token.clear();
                mode = Mode::None;
            }
        }
        Spend(result);
        return result;
    }

    // "#12,3,2": 2 characters of text 12 from the third on. Negative numbers count from the end.
    std::string Cut(std::string_view arguments) const {
        const std::vector<std::string> parts = SplitAll(arguments, ",");
        std::string text(TrimWhiteSpace(parts[0]));
        std::size_t reference = 0;
        if (const std::optional<int32_t> number = TakeReference(text, reference)) {
            const LangPackRecord* const source = Find(*number);
            if (source && !source->To.empty()) text = source->To[0];
        }
        const int32_t length = Length(text);
        const int32_t start = JInteger::ParseInt(At(parts, 1));
        const int32_t begin = start < 0 ? length + start : start - 1;
        if (parts.size() == 2) return Substring(text, begin);
        const int32_t count = JInteger::ParseInt(parts[2]);
        // For "Sword+1", with seven characters, "1,-2" has begin 0 and end 7 - 2 = 5, and "3,2"
        // has begin 2 and end 4. A negative count is thus measured from the end of the text and
        // not from begin.
        return Substring(text, begin, count < 0 ? length + count : begin + count);
    }

    void Spend(std::string_view made) {
        // The extra 1 makes empty texts count as well, so a great many of them reach the limit
        // too.
        spent_ += made.size() + 1;
        if (spent_ > BYTES_MAX) throw FormatError("The references of a language pack never end");
    }

    LangPackTemplate& pack_;
    std::unordered_map<const LangPackRecord*, State> states_;
    std::size_t spent_ = 0;
};

}  // namespace

void ResolveReferences(LangPackTemplate& pack) {
    // One Resolver serves the whole pack, so that records done on behalf of an earlier one aren't
    // evaluated again and the limit covers their sum.
    Resolver resolver(pack);
    for (const auto& [number, record] : pack.numbers) resolver.Resolve(*record);
}

}  // namespace library
