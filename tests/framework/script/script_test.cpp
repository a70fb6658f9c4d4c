/*
 * Takes script text through its whole life: parsing into ranked lines, packing, running, pausing,
 * saving and compiling. ScriptEngine parses text into ScriptData and executes it; a run that
 * pauses stays behind as a waiting script, which Update() takes up again tick by tick and
 * Serialize() writes out. The engine is static and the story object is shared, so the fixture
 * calls BeginStory() for each test, and story.said records what a script did. The compiler tests
 * go another way: texts move to a string table, and source that the engine's parser accepts, such
 * as a bare RETURN, can be refused with its line number.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/core/data/data_manager.h"
#include "framework/core/data/data_pointer.h"
#include "framework/script/script_compiler.h"
#include "framework/script/script_engine.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/config.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"
#include "tests/framework/script/story.h"
#include "tests/fuzz.h"

namespace framework {
namespace {

using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::Error;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

class ScriptTest : public testing::Test {
protected:
    static FormulaValue Run(std::string_view source) { return ScriptEngine::Execute(source); }
    // Each tick in which something is said.
    std::vector<std::string> Ticks(int count) {
        std::vector<std::string> ticks;
        for (int i = 1; i <= count; ++i) {
            // Cleared before each update, so what was said by Execute() or an earlier tick is not
            // counted. Ticks are numbered from 1 within one call: "3a" means that a was said in
            // the third update, and silent ticks leave no entry.
            story.said.clear();
            EXPECT_TRUE(ScriptEngine::Update());
            for (const std::string& text : story.said) ticks.push_back(std::to_string(i) + text);
        }
        return ticks;
    }

    StoryFormula& story = BeginStory();
};

using ScriptParserTest = ScriptTest;

// Writes each line as its rank followed by its text. ToString() indents by four characters per
// rank, which are cut off, so the nesting shows as a plain digit.
std::string Lines(const std::shared_ptr<ScriptData>& script) {
    std::string text;
    for (const ScriptCode& code : script->Codes)
        text += std::to_string(code.rank_) + code.ToString().substr(code.rank_ * 4) + "\n";
    return text;
}

TEST_F(ScriptParserTest, ReadsBlocks) {
    // Keywords are read in either case and with or without the inner space, and blank lines leave
    // no code. A body has one rank more than its IF, the matching END IF has the rank of the IF,
    // and expressions come out in postfix order.
    EXPECT_EQ(Lines(ScriptEngine::Parse(
                  "\n if お金>1\n [say]a\n  IF 2\n[say]b\nendif\n\nelse  if 3\n[say]c\nELSE\nEND IF\nreturn 4\n")),
              "0[If] お金 1 >\n1[Formula] say(\"a\")\n1[If] 2\n2[Formula] say(\"b\")\n1[EndIf] \n"
              "0[ElseIf] 3\n1[Formula] say(\"c\")\n0[Else] \n0[EndIf] \n0[Return] 4\n");
    EXPECT_EQ(Lines(ScriptEngine::Parse("RETURN")), "0[Return] \n");
    EXPECT_EQ(ScriptEngine::Parse(" \n\n")->Length(), 0);
}

TEST_F(ScriptParserTest, ReadsOneLiners) {
    // A one-liner becomes the same lines as a written block, with the missing END IF added, so
    // running needs no second form.
    const std::string_view all = "0[If] 1\n1[Formula] 2\n0[Else] \n1[Formula] 3\n0[EndIf] \n";
    EXPECT_EQ(Lines(ScriptEngine::Parse("IF 1 THEN 2 ELSE 3")), all);
    EXPECT_EQ(Lines(ScriptEngine::Parse("IF (1)then 2 else 3")), all);
    // An empty THEN leaves no line at all between If and Else.
    EXPECT_EQ(Lines(ScriptEngine::Parse("IF 1 THEN ELSE 3")), "0[If] 1\n0[Else] \n1[Formula] 3\n0[EndIf] \n");
    const std::string_view chain = "0[If] 1\n1[Formula] 2\n0[ElseIf] 3\n1[Formula] 4\n0[EndIf] \n";
    EXPECT_EQ(Lines(ScriptEngine::Parse("IF 1 THEN 2 ELSEIF 3 THEN 4")), chain);
    // ELSE IF within one line continues the chain instead of opening a nested IF, so a single
    // EndIf closes it.
    EXPECT_EQ(Lines(ScriptEngine::Parse("IF 1 THEN 2 ELSE IF 3 THEN 4")), chain);
}

TEST_F(ScriptParserTest, ReadsConditions) {
    // Plain lines are terms joined by && into one Return, and no terms at all mean true. In the
    // bracket form a last value without an operator becomes a comparison: >= for a number, == for
    // a truth value. Once the text has an IF, the lines stay separate and each condition becomes a
    // Return of its own.
    const std::pair<const char*, const char*> cases[] = {
        {"", "0[Return] true\n"},
        {"お金>1\nhero==2", "0[Return] お金 1 > hero 2 == &&\n"},
        {"[アイテム]3,2", "0[Return] アイテム(3) 2 >=\n"},
        {"[アイテム]3 > 2", "0[Return] アイテム(3) 2 >\n"},
        {"[アイテム]3,True", "0[Return] アイテム(3) true ==\n"},
        {"[アイテム]3", "0[Return] アイテム(3)\n"},
        {"[お金]100", "0[Return] お金 100 >=\n"},
        {"[お金]", "0[Return] お金\n"},
        {"お金\nIF hero\nRETURN 1\nEND IF\nお金",
         "0[Return] お金\n0[If] hero\n1[Return] 1\n0[EndIf] \n0[Return] お金\n"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Lines(ScriptEngine::ParseConditions(text)), expected) << text;
}

TEST_F(ScriptParserTest, StoresScripts) {
    const auto script = ScriptEngine::Parse("IF お金>1\n[say]a,b\nEND IF\nRETURN");
    ScriptData unpacked;
    unpacked.UnPack(script->Pack());
    EXPECT_EQ(unpacked.ToString(), script->ToString());
    EXPECT_THAT(script->Pack(), testing::EndsWith("=="));
    EXPECT_EQ(ScriptData().Pack(), "");
    // Unpacking an empty text into a filled script must clear it rather than leave the old lines.
    unpacked.UnPack("");
    EXPECT_TRUE(unpacked.IsEmpty());
    EXPECT_TRUE(ScriptData::CheckEmpty(nullptr));
    EXPECT_THROW(unpacked.UnPack("?"), Error);
    std::string long_script;
    // Gives 128 lines, which the parser refuses.
    for (int i = 0; i < 128; ++i) long_script += "1\n";
    EXPECT_THROW(ScriptEngine::Parse(long_script), Error);
}

TEST_F(ScriptParserTest, FindsCallsOfAProperty) {
    const auto script = ScriptEngine::Parse("IF アイテム(9)\n[アイテム]3,1+1\nEND IF\n[say]x\n[アイテム]4");
    // Only calls that stand as statements are found, so the one inside the IF condition is passed
    // over. The arguments are evaluated: 1+1 arrives as 2.
    EXPECT_THAT(script->GetProperty(StoryFormula::ITEM), testing::Optional(ElementsAre(StoryFormula::ITEM, 3, 2)));
    EXPECT_THAT(script->GetProperties(StoryFormula::ITEM),
                ElementsAre(ElementsAre(StoryFormula::ITEM, 3, 2), ElementsAre(StoryFormula::ITEM, 4)));
    // -1 stands for calls of whatever property, here two of the item and one of say.
    EXPECT_EQ(script->GetProperties(-1).size(), 3u);
    // A text argument has no number and is given as 0.
    EXPECT_THAT(script->GetProperty(StoryFormula::SAY), testing::Optional(ElementsAre(StoryFormula::SAY, 0)));
    EXPECT_EQ(script->GetProperty(StoryFormula::HERO), std::nullopt);

    // In conditions the compared value joins the arguments: an item 3 of which at least 2 are
    // needed reads as 3, 2, just like the call.
    const auto terms = ScriptEngine::ParseConditions("[アイテム]3,2\nhero==1\n[アイテム]4,5");
    EXPECT_THAT(terms->GetProperty(StoryFormula::ITEM), testing::Optional(ElementsAre(StoryFormula::ITEM, 3, 2)));
    EXPECT_THAT(terms->GetProperties(StoryFormula::ITEM),
                ElementsAre(ElementsAre(StoryFormula::ITEM, 3, 2), ElementsAre(StoryFormula::ITEM, 4, 5)));
}

// --- Running --------------------------------------------------------------------------------------------------

TEST_F(ScriptTest, TakesTheRightBranch) {
    // A branch that has run must skip the later ELSE IF and ELSE, and the inner END IF must not be
    // taken for the outer one. Money 1 takes the first branch and money 2 the second; 0 and 3 fall
    // through to ELSE.
    constexpr std::string_view script =
        "IF お金==1\n[say]one\nIF hero==\"x\"\n[say]x\nEND IF\nELSE IF お金==2\n[say]two\nELSE\n[say]many\nEND IF\n[say]end";
    const std::vector<std::string> expected[] = {{"many", "end"}, {"one", "end"}, {"two", "end"}, {"many", "end"}};
    for (int money = 0; money < 4; ++money) {
        story.said.clear();
        story.money = money;
        Run(script);
        EXPECT_EQ(story.said, expected[money]) << money;
    }
}

TEST_F(ScriptTest, HasAValue) {
    EXPECT_EQ(Run("IF 1\nRETURN 5\nEND IF\nRETURN 6").ToInt(), 5);
    // A script that ends without RETURN gives null, while an empty or missing script counts as
    // true.
    EXPECT_EQ(Run("1").ToString(), "null");
    EXPECT_TRUE(ScriptEngine::Execute(ScriptEngine::Script()));
    EXPECT_TRUE(Run(""));
    EXPECT_EQ(ScriptEngine::Execute("[say]a", nullptr, {}, 1).ToString(), "null");
    const int32_t argi[] = {4, 5};
    // Arguments are numbered from 0, so $1 is the 5.
    EXPECT_EQ(ScriptEngine::Execute("RETURN $1*2", nullptr, argi).ToInt(), 10);
    // Each list is a property followed by its arguments and is called directly, without script
    // text.
    const std::vector<int32_t> calls[] = {{StoryFormula::NUMBER, 7}, {StoryFormula::NUMBER, 8}};
    ScriptEngine::Execute(std::span<const std::vector<int32_t>>(calls));
    EXPECT_THAT(story.said, ElementsAre("7", "8"));
}

TEST_F(ScriptTest, AnErrorEndsTheRun) {
    EXPECT_THROW(Run("[say]a\n1+true\n[say]b"), Error);
    EXPECT_THAT(story.said, ElementsAre("a"));
    // The current run must be cleared on the way out of an error, or the next script would start
    // with a finished one still marked as running.
    EXPECT_EQ(ScriptEngine::Current.script_, nullptr);
}

TEST_F(ScriptTest, BeginsLater) {
    // The last argument is a delay: two ticks pass and the script begins in the third.
    ScriptEngine::Execute("[say]a", nullptr, {}, 0, 2);
    EXPECT_THAT(Ticks(5), ElementsAre("3a"));
}

TEST_F(ScriptTest, PausesAndGoesOn) {
    Run("[say]a\n[pause]3\n[say]b\n[pause]0\n[say]c");
    EXPECT_THAT(story.said, ElementsAre("a"));
    // After a pause of 3 the script goes on in tick 4. A pause of 0 still ends the current tick,
    // so c comes in tick 5.
    EXPECT_THAT(Ticks(9), ElementsAre("4b", "5c"));
    // The rest of a branch is what follows its END IF.
    Run("IF 1\n[pause]0\nELSE\n[say]b\nEND IF\n[say]c");
    EXPECT_THAT(Ticks(3), ElementsAre("1c"));
    // When the pause is the last statement nothing is kept waiting, so the count of waiting
    // scripts stays at 0.
    Run("[say]a\n[pause]0");  // nothing is left
    EXPECT_EQ(ScriptEngine::GetDelayScripts(), 0);
    EXPECT_EQ(ScriptEngine::Controller::Pause(), nullptr);
}

TEST_F(ScriptTest, TriesALineAgain) {
    story.money = 3;
    const auto script = ScriptEngine::Parse("[retry]0");
    ScriptEngine::Execute(script);
    // The script is still running after Execute(), so the same line is tried again in ticks 1 and
    // 2. Then it lets go and the script counts as finished.
    EXPECT_TRUE(ScriptEngine::CheckRunning(script.get()));
    EXPECT_THAT(Ticks(4), ElementsAre("1retry", "2retry"));
    EXPECT_FALSE(ScriptEngine::CheckRunning(script.get()));
}

TEST_F(ScriptTest, RunsInsideOthers) {
    // The inner pause holds only the inner script. The outer one goes straight on to its own pause
    // of 1 and says b in tick 2; had it waited for the inner script, b would come later.
    story.inner = "[say]inner\n[pause]0\n[say]inner2";
    Run("[say]a\nrun=1\n[pause]1\n[say]b");
    EXPECT_THAT(story.said, ElementsAre("a", "inner"));
    EXPECT_THAT(Ticks(3), ElementsAre("1inner2", "2b"));
}

TEST_F(ScriptTest, KillsWhatWaits) {
    const auto script = ScriptEngine::Parse("[pause]0\n[say]a");
    ScriptEngine::Execute(script);
    ScriptEngine::Execute("[say]b", nullptr, {}, 0, 1);
    // Kills by script, so the waiting run of this one goes and the delayed one stays.
    ScriptEngine::Kill(script.get());
    EXPECT_EQ(ScriptEngine::GetDelayScripts(), 1);
    EXPECT_THAT(Ticks(3), ElementsAre("2b"));
}

// --- Saves ----------------------------------------------------------------------------------------------------

Bytes Save() {
    // Writes the engine's static state, so every waiting script is in the bytes; Load() reads them
    // back into the same engine.
    ByteArrayOutputStream stream;
    ScriptEngine::Serialize(stream);
    return stream.ToByteArray();
}

void Load(std::span<const uint8_t> bytes) {
    ByteArrayInputStream stream(bytes);
    ScriptEngine::Deserialize(stream);
}

TEST_F(ScriptTest, GoesOnAfterALoad) {
    // The packed script goes into a table cell, so this run belongs to a row, while the second one
    // is started from free text.
    const std::string cell = ScriptEngine::Parse("[pause]1\nnumber=$0\nIF hero==\"genji\"\n[say]genji\nEND IF")->Pack();
    const std::string table = "@id\t@sort\t@name\n3\t0\ta\t" + cell + "\n";
    StoryData::Table().LoadAll(table);
    const auto args = std::make_shared<StoryArgs>();
    args->hero = "genji";
    const int32_t argi[] = {42};
    ScriptEngine::Execute(StoryData::data()[3]->script_, args, argi);
    Run("[pause]2\n[say]free");
    const Bytes save = Save();

    ScriptEngine::NewGame();
    // Loading the table makes new script objects. The restored run has to be tied to the row's new
    // script, which CheckRunning() asks about, and not merely to a copy of the old one.
    StoryData::Table().LoadAll(table);  // another start of the program
    Load(save);
    EXPECT_EQ(ScriptEngine::GetDelayScripts(), 2);
    EXPECT_TRUE(ScriptEngine::CheckRunning(StoryData::data()[3]->script_.get()));
    EXPECT_EQ(Save(), save);
    // "242" is tick 2 followed by the number 42 from the arguments, and the genji line shows that
    // the argument object came back too.
    EXPECT_THAT(Ticks(4), ElementsAre("242", "2genji", "3free"));

    StoryData::Table().LoadAll("@id\t@sort\n");  // the row is gone, the saved copy is not
    Load(save);
    EXPECT_THAT(Ticks(4), ElementsAre("242", "2genji", "3free"));
}

TEST_F(ScriptTest, ReadsOldAndLinkedRuns) {
    DelayScript first;
    first.script_ = ScriptEngine::Parse("1\n2");
    first.line_ = 1;
    // A linked run is written inside its owner, with its own script, line and wait. Nothing may be
    // left in the stream afterwards, or whatever follows in a save would be read from the wrong
    // place.
    first.afterScript_ = std::make_shared<DelayScript>();
    first.afterScript_->script_ = ScriptEngine::Parse("3");
    first.afterScript_->wait_ = 9;
    ByteArrayOutputStream out;
    first.Serialize(out);
    const Bytes bytes = out.ToByteArray();
    DelayScript read;
    ByteArrayInputStream in(bytes);
    read.Deserialize(in);
    EXPECT_EQ(read.line_, 1);
    EXPECT_EQ(read.afterScript_->wait_, 9);
    EXPECT_EQ(read.afterScript_->script_->ToString(), "{[Formula] 3}");
    EXPECT_EQ(in.Available(), 0);

    // The stream ends with the wait, so reading on for a linked run would fail.
    const Bytes old = {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 5};  // no version: nothing follows the wait
    ByteArrayInputStream old_stream(old);
    read.Deserialize(old_stream);
    EXPECT_EQ(read.wait_, 5);
}

TEST_F(ScriptTest, CreatesOnlyItsOwnArguments) {
    // Arguments are restored by class name, and only for names the engine knows. Saving this one
    // works; loading must throw and name the type.
    class Other : public FormulaArgs {
    public:
        const char* ClassName() const override { return "formula.Other"; }
    };
    // The delay keeps the run waiting, so that there is something to save.
    ScriptEngine::Execute("1", std::make_shared<Other>(), {}, 0, 1);
    const Bytes save = Save();
    EXPECT_THAT([&] { Load(save); }, ThrowsMessage<Error>("unknown type formula.Other"));
}

TEST_F(ScriptTest, SurvivesDamage) {
    library::Config::PRINT = false;
    // Turns printing on again however the test ends, an exception included.
    const library::ScopeExit print([] { library::Config::PRINT = true; });
    const auto args = std::make_shared<StoryArgs>();
    StoryData::Table().LoadAll("@id\t@sort\t@name\n0\t0\ta\t" + ScriptEngine::Parse("[pause]1\n[say]x")->Pack() + "\n");
    ScriptEngine::Execute(StoryData::data()[0]->script_, args);
    Run("IF 1\n[pause]2\nELSE IF hero\n[say]a\nEND IF\nRETURN 1");
    library::Fuzz({Save()}, [](std::span<const uint8_t> bytes) {
        Load(bytes);
        // Three ticks are enough to pass both pauses, so damaged scripts are also run and not
        // merely read.
        for (int i = 0; i < 3; ++i) ScriptEngine::Update();
    });
    const auto bytes = [](std::string_view text) { return Bytes(text.begin(), text.end()); };
    library::Fuzz(
        {bytes("IF お金>1 THEN [say]a ELSE IF 3 THEN 4"), bytes("IF 1\n[アイテム]3,2\nELSEIF hero\nEND IF\nRETURN")},
        [](std::span<const uint8_t> bytes) {
            // The bytes are taken as text as they are, so broken characters reach the parser as
            // well.
            const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
            ScriptEngine::ParseConditions(text);
            ScriptEngine::Parse(text)->ToString();
        });
    // Removes what the last damaged load may have left waiting in the static engine.
    ScriptEngine::NewGame();
}

// --- For the content packer -----------------------------------------------------------------------------------

class ScriptCompilerTest : public ScriptTest {
protected:
    // Index 0 is taken from the start, so the first text of a script gets 1 and a wrong default of
    // 0 would show. The list is declared before the compiler, whose callback appends to it.
    std::vector<std::string> texts{"first"};
    ScriptCompiler compiler{[this](const std::string& text) {
        texts.push_back(text);
        return static_cast<int32_t>(texts.size()) - 1;
    }};
};

TEST_F(ScriptCompilerTest, MovesTextsToTheStringTable) {
    ScriptData script;
    script.UnPack(compiler.CompileScript("\n[say]こんにちは\nIF hero==\"genji\"\n  [お金]100\nEND IF"));
    EXPECT_THAT(texts, ElementsAre("first", "こんにちは", "genji"));
    ASSERT_EQ(script.Length(), 4);
    // The compiled script holds the index in place of the text: 1 for the greeting and 2 for the
    // name compared with hero. The blank first line gives no code, so the greeting is code 0.
    EXPECT_EQ(script.Codes[0].formula_->GetContents()[0].Arguments->at(0).GetContents()[0].Value, 1);
    EXPECT_EQ(script.Codes[1].formula_->GetContents()[1].Value, 2);
    EXPECT_EQ(compiler.CompileScript(""), "");

    script.UnPack(compiler.CompileConditions("[アイテム]3,2\n[お金]100"));
    EXPECT_EQ(script.ToString(), "{[Return] アイテム(3) 2 >= お金 100 >= &&}");
    FormulaData formula;
    formula.UnPack(compiler.CompileFormula("お金*2"));
    EXPECT_EQ(formula.ToString(), "お金 2 *");
}

TEST_F(ScriptCompilerTest, NamesRowsThatHaveNoScriptsYet) {
    // Reads the ids and names before scripts are compiled, so that one can refer to a row by name:
    // end becomes story(3).
    ScriptCompiler::LoadNames(StoryData::Table(), "@id\t@sort\t@name\t@flag\tscript\n3\t0\tend\t0\t[story]end\n");
    ScriptData script;
    script.UnPack(compiler.CompileScript("[story]end"));
    EXPECT_EQ(script.ToString(), "{[Formula] story(3)}");
}

TEST_F(ScriptCompilerTest, NamesTheLineOfAMistake) {
    const std::pair<const char*, const char*> scripts[] = {
        {"\n[say]a\nunknown+1\n[say]b", "3: 数式の解析に失敗 : unknown"},
        {"[say]a\n[say]a b", "2: a text would become \"ab\""},
        {"[say]a;[say]b", "1: a line can hold only one statement"},
        {"IF 1\nELSE\n[say]a\nEND IF", "2: the branch above is empty"},
        {"IF\n[say]a\nEND IF", "1: an expression is missing"},
        {"RETURN", "1: an expression is missing"},
        {"IF 1\n[say]a\nELSE 2\nEND IF", "3: nothing can stand here"},
        {"IF 1\n[say]a", "an IF without its END IF"},
        {"[say]a\nEND IF", "2: there is no IF"},
        {"IF お金=1\n[say]a\nEND IF", "1: = assigns, == compares"},
        {"アイテム((1)", "1: a bracket or a quote without its other half"},
        {"IF 1 THEN [say]a\nIF 2 THEN [say]b", "1: THEN makes one statement of all lines"},
        {"IF お金>1+10% && お金\n[say]a\nEND IF", "1: 数式の解析に失敗 : %&&"},
    };
    for (const auto& [text, message] : scripts) {
        // text is copied by name because a structured binding could not be captured directly
        // before C++20.
        const auto compile = [this, text = text] { compiler.CompileScript(text); };
        EXPECT_THAT(compile, ThrowsMessage<Error>(HasSubstr(message))) << text;
    }
    // The conditions are joined into one Return, yet the message still names the line the faulty
    // term came from.
    EXPECT_THAT([this] { compiler.CompileConditions("[お金]1\nunknown\n[お金]2"); },
                ThrowsMessage<Error>(HasSubstr("2: 数式の解析に失敗 : unknown")));
    EXPECT_THAT([this] { compiler.CompileConditions("お金=1"); }, ThrowsMessage<Error>(HasSubstr("1: = assigns")));
}

}  // namespace
}  // namespace framework
