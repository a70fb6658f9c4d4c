// A player who reads no Japanese meets none: every Japanese text in the game's code has its English.
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "library/language/language.h"
#include "tests/folders.h"
#include "tests/game/content/japanese.h"
#include "tests/support/running_game.h"

namespace game {
namespace {

using library::Language;

struct Literal {
    std::string text;
    int line = 0;
    std::string statement;  // the code before it, since the last ; or {
};

// The texts in quotes, with their \n and \t, and joined where nothing but space is between them.
std::vector<Literal> FindLiterals(std::string_view code) {
    std::vector<Literal> literals;
    std::string statement;
    bool follows_literal = false;
    for (std::size_t at = 0; at < code.size(); ++at) {
        const char c = code[at];
        if (code.substr(at, 2) == "//") {
            at = std::min(code.find('\n', at), code.size());
        } else if (c == '\'' && (code.substr(at, 3) == "'\"'" || code.substr(at, 4) == "'\\\"'")) {
            at = code.find('\'', at + 1);
        } else if (c == '"') {
            if (!follows_literal) {
                literals.push_back({"", static_cast<int>(std::ranges::count(code.substr(0, at), '\n')) + 1, statement});
            }
            for (++at; at < code.size() && code[at] != '"'; ++at) {
                const bool escaped = code[at] == '\\';
                at += escaped;
                literals.back().text += !escaped          ? code[at]
                                        : code[at] == 'n' ? '\n'
                                        : code[at] == 't' ? '\t'
                                                          : code[at];
            }
            follows_literal = true;
        } else if (c != ' ' && c != '\n') {
            follows_literal = false;
            statement = c == ';' ? "" : statement + c;
        }
    }
    return literals;
}

bool IsForDevelopers(const Literal& literal) {
    return literal.statement.find("Log::") != std::string::npos ||
           literal.statement.find("throw") != std::string::npos ||
           literal.statement.find("KEYWORDS[]") != std::string::npos;
}

// Mails to friends have their English beside them.
bool BringsItsEnglish(const Literal& literal) { return literal.statement.ends_with("InOwnLanguage("); }

const std::set<std::string> JAPANESE_ONLY = {
    "新しいフォルダー",  // the name of a resource
    "万",
    "億",  // of large numbers in Japanese
    "第",
    "波",
    "全敗",
    "１勝",
    "２勝",
    "全勝",  // which pictures of words stand for in Japanese
};

bool HasEnglish(const std::string& text) {
    return !HasJapanese(Language::LT(text)) || !HasJapanese(Language::TranslateSoftLabel(text));
}

TEST(EnglishTest, LiteralsAreFoundAsTheCompilerReadsThem) {
    const auto literals = FindLiterals("f('\"', \"あ\\n\"\n  \"い\", \"う\");  // \"え\"\nthrow E(\"お\");");
    ASSERT_EQ(literals.size(), 3u);
    EXPECT_EQ(literals[0].text, "あ\nい");
    EXPECT_EQ(literals[1].line, 2);
    EXPECT_FALSE(IsForDevelopers(literals[1]));
    EXPECT_TRUE(IsForDevelopers(literals[2]));
}

TEST(EnglishTest, EveryTextOfTheGamesCodeHasIt) {
    const RunningGame game({.language = "en"});
    ASSERT_FALSE(HasEnglish("訳のない文"));
    int texts = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(tests::SourcePath("game"))) {
        if (!file.is_regular_file()) continue;
        std::ostringstream code;
        code << std::ifstream(file.path()).rdbuf();
        for (const Literal& literal : FindLiterals(code.str())) {
            if (!HasJapanese(literal.text) || IsForDevelopers(literal) || JAPANESE_ONLY.contains(literal.text))
                continue;
            ++texts;
            if (!BringsItsEnglish(literal) && !HasEnglish(literal.text))
                ADD_FAILURE_AT(file.path().c_str(), literal.line) << "No English: " << literal.text;
        }
    }
    EXPECT_GT(texts, 0);
}

}  // namespace
}  // namespace game
