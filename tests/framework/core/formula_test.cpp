/*
 * Runs small formulas through a toy language and compares the postfix text, the value, the
 * recorded calls or the error that comes out. Text goes through _parse into FormulaData, which
 * _calculate or _execute works through, asking GetProperty and CallProperty on the way. The
 * language is a singleton, so its variables and recorded calls live on from one test to the next.
 * The later tests send formulas to bytes and back, then feed damaged input to the reader and the
 * parser.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/script/formula_base.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/media/text_table.h"
#include "tests/fuzz.h"

namespace framework {
namespace {

using library::Bytes;
using library::Error;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

class TownData : public BaseData<TownData> {
public:
    static const DataFormat& GetFormat() {
        static const DataFormat format{DATA_FIELDS(TownData), "towns.txt"};
        return format;
    }
};

class ShopArgs : public FormulaArgs {
public:
    static constexpr const char* CLASS_NAME = "formula.ShopArgs";
    const char* ClassName() const override { return CLASS_NAME; }
    int32_t discount = 0;
};

// A small language. It keeps what it was asked.
class ShopFormula : public FormulaFront<ShopFormula, ShopArgs> {
public:
    // Messages name a property by its id, so the order counts: reading 在庫(1) fails with 3 and b=1
    // with 1.
    enum { A, B, PRICE, STOCK, TOWN, TALK, ORDER, NESTED, TWICE };

    // The last two texts of AddProperty describe the arguments, first for a call or an assignment,
    // then for a read. The parser checks against them, so 在庫 without arguments fails on the i of
    // its second text. The table is set first, since AddProperty throws for a table name it cannot
    // find.
    ShopFormula() {
        TownData::Table().LoadAll("@id\t@sort\t@name\n4\t0\t京\n");
        DataManager::SetTables<TownData>();
        AddProperty(A, "a", "?", nullptr);
        AddProperty(B, "b", nullptr, nullptr);
        AddProperty(PRICE, "Price", "i", nullptr);
        AddProperty(STOCK, "在庫", "i", "i,s...");
        AddProperty(TOWN, "町", "Town,s...", "Town...");
        AddProperty(TALK, "会話", "s", nullptr);
        AddProperty(ORDER, "order", "?", nullptr);
        AddProperty(NESTED, "nested", nullptr, "i");
        AddProperty(TWICE, "twice", nullptr, "i,i");
    }

    std::vector<std::string> calls;
    int64_t a = 1, b = 2;

private:
    // Ids without a case, such as STOCK and ORDER, go to the base class, which throws with the id.
    // NESTED calculates a new text from inside a calculation: nested(3) runs nested(3-1)+1 and so
    // on down to nested(0), which is 0, and gives 3. TWICE puts its arguments into different
    // digits, so a swap would turn 12 into 21.
    FormulaValue GetProperty(int32_t id, Values arguments, ShopArgs* args) override {
        switch (id) {
        case A: return a;
        case B: return b;
        case PRICE: return 100 - (args ? args->discount : 0);
        case NESTED: return arguments[0] > 0 ? Calculate("nested(" + (arguments[0]).ToString() + "-1)+1") : 0;
        case TWICE: return arguments[0].ToInt() * 10 + arguments[1].ToInt();
        case TOWN: return arguments[0];
        default: return FormulaFront::GetProperty(id, arguments, args);
        }
    }
    // Writes down the name and the calculated arguments, so a test can see what ran and in which
    // order. Only a is really stored, which is why a=5+1 can be read back as 6.
    void CallProperty(int32_t id, Values value, ShopArgs*) override {
        // b passes the parser although it takes no call, so the refusal comes from here, before
        // anything is recorded.
        if (id == B) ThrowCannotCall(id);
        std::string call = GetPropertyName(id);
        for (const FormulaValue& v : value) call += " " + v.ToString();
        calls.push_back(call);
        if (id == A) a = value[0].ToLong();
    }
};

// The table must be there before the language names it.
ShopFormula& Shop() {
    DataManager::SetTables<TownData>();
    return ShopFormula::instance();
}

std::string Compile(std::string_view text) { return Shop()._parse(text).ToString(); }
FormulaValue Calculate(std::string_view text, std::vector<int32_t> argi = {}) {
    return Shop()._calculate(text, nullptr, argi);
}

TEST(FormulaParser, PutsOperatorsBehindTheirOperands) {
    // A null expectation means that the text must throw. A minus in front of a term gets a 0 to
    // subtract from, a line break joins like &&, and AND binds tighter than OR. A percentage after
    // + or - is taken of what stands on its left, so with a price of 100 price-10%*2 is (100-10)*2
    // = 180.
    const std::pair<const char*, const char*> cases[] = {
        {"1+2*3", "1 2 3 * +"},
        {"(1+2)*3", "1 2 + 3 *"},
        {"((1+2))*(3)", "1 2 + 3 *"},
        {"a-b-1", "a b - 1 -"},
        {"!a==b", "a ! b =="},
        {"!(a==b)", "a b == !"},
        {"a==1&&!b||!!a", "a 1 == b ! && a ! ! ||"},
        {"a<>b", "a b !="},
        {"a=>b", "a b >="},
        {"a =< b", "a b <="},
        {"-3", "0 3 -"},
        {"a*-b", "a 0 b - *"},
        {"a-=1", "a a 1 - ="},
        {"a+=2*b", "a a 2 b * + ="},
        {"a=b=1", "a b = 1 ="},
        {"a==1\nb==2", "a 1 == b 2 == &&"},
        {"(a==1)AND(b==2)", "a 1 == b 2 == &&"},
        {"a==1 OR 2==1AND 3==a", "a 1 == 2 1 == 3 a == && ||"},
        {"a　×２", nullptr},
        {"a　×b÷3＋1－2", "a b * 3 / 1 + 2 -"},
        {"price+10%", "Price Price 10 * 100 / +"},
        {"price-10%*2", "Price Price 10 * 100 / - 2 *"},
        {"priceの10%", "Price 10 * 100 /"},
        {"0x1F", "31"},
        {"-0x10", "0 16 -"},
        {"3000000000", "3000000000"},
        {"5L", "5"},
        {"1.5f", "1.5"},
        {"\"a b\"", "\"ab\""},
        {"$2+TRUE", "$ true +"},
        {"[会話]x", "会話(\"x\")"},
        {"[Price]-500", "Price(0 500 -)"},
        {"在庫(a+1,x,y)", "在庫(a 1 +,\"x\",\"y\")"},
        {"町(京)", "町(4)"},
        {"twice(twice(1,2),(3))", "twice(twice(1,2),3)"},
        {" \n ", ""},
    };
    for (const auto& [text, expected] : cases) {
        if (expected) EXPECT_EQ(Compile(text), expected) << text;
        else EXPECT_THROW(Compile(text), Error) << text;
    }
    // The printed text drops the L and the index behind $, so the items themselves are checked.
    EXPECT_EQ(Shop()._parse("5L").GetContents()[0].Type, ContentsType::Long);
    EXPECT_EQ(Shop()._parse("$2").GetContents()[0].Value, 2);
}

TEST(FormulaParser, SaysWhatIsWrong) {
    const std::pair<const char*, const char*> cases[] = {
        {"unknown + 1", "数式の解析に失敗 : unknown By unknown+1"},
        {"在庫", "プロパティ引数の数が足りません : 0/1 By 在庫"},
        {"[Price]\"x\"", "プロパティ引数が数値じゃありません : \"x\""},
        {"[a]x", "プロパティ引数の解析に失敗しました : x"},
        {"町(奈良)", "TownData に\"奈良\"と一致するデータが見つかりません。"},
        {"a>=b+10%&&b==1", "数式の解析に失敗 : %&&"},
        {"(a>=b+10%)", "数式の解析に失敗 : %"},
        {"a+=1\nb+=2", "数式の解析に失敗 : +="},
        {"()", "数式の解析に失敗"},
        {"1+", "数式の解析に失敗 : +"},
        {"*2", "数式の解析に失敗 : *"},
        {"!", "数式の解析に失敗 : !"},
        {"$200", "too large"},
    };
    for (const auto& [text, message] : cases) {
        EXPECT_THAT([text = text] { Compile(text); }, ThrowsMessage<Error>(HasSubstr(message))) << text;
    }
    EXPECT_THROW(Compile(std::string(400, '(') + "a" + std::string(400, ')') + "+" + std::string(9999, '1')), Error);
    // A hundred calls inside one another are refused when parsed, before any of them could recurse
    // in GetProperty.
    std::string nested = "1";
    for (int i = 0; i < 100; ++i) nested = "nested(" + nested + ")";
    EXPECT_THROW(Compile(nested), Error);
    std::string sum = "1";
    for (int i = 0; i < 100; ++i) sum += "+1";
    EXPECT_THROW(Compile(sum), Error);  // it could not be stored
}

TEST(FormulaParser, RefusesPropertiesOfUnknownTables) {
    class Broken : public FormulaFront<Broken, FormulaArgs> {
    public:
        Broken() { AddProperty(1, "x", "Village", nullptr); }
    };
    EXPECT_THAT([] { Broken(); }, ThrowsMessage<Error>("AddProperty で指定された Village クラスが見つかりません。"));
}

TEST(Formula, Calculates) {
    // The order of the operands counts when their types differ: "5"==5 is true and 5=="5" is
    // false. Whole numbers divided by 0 give 0, and the remainder leaves the 7, while 1.0/0 is a
    // float beyond 1. The largest long wraps round when 1 is added.
    const std::pair<const char*, FormulaValue> cases[] = {
        {"", false},
        {"1+2*3", 7},
        {"7/2", 3},
        {"-7/2", -3},
        {"-7%2", -1},
        {"7/0", 0},
        {"7%0", 7},
        {"1+0.5", 1.5f},
        {"\"a\"+1", "a1"},
        {"1+\"a\"", "1a"},
        {"\"5\"==5", true},
        {"5==\"5\"", false},
        {"true==2", true},
        {"1>true", false},
        {"!0", true},
        {"1=2", 2},
        {"$1*2", 12},
        {"$5", 0},
        {"0.5*2==1", true},
        {"7.5%2", 1.5f},
        {"1.0/0>1", true},
        {"町(京)", 4},
        {"twice(1,1+1)", 12},
        {"nested(3)", 3},
        {"9223372036854775807+1<0", true},
    };
    for (const auto& [text, expected] : cases) {
        const FormulaValue value = Calculate(text, {5, 6});
        // A number and a string of the same digits have equal texts, so the type is compared as
        // well.
        EXPECT_EQ(value.GetType(), expected.GetType()) << text;
        EXPECT_EQ(value.ToString(), expected.ToString()) << text;
    }
    ShopArgs args;
    args.discount = 30;
    EXPECT_EQ(ShopFormula::Calculate("price", &args).ToInt(), 70);
}

TEST(Formula, RefusesWhatHasNoMeaning) {
    const std::pair<const char*, const char*> cases[] = {
        {"true+1", "不正な計算が発生しました。true + 1"},  {"true>0", "不正な計算が発生しました。true > 0"},
        {"1-\"a\"", "不正な計算が発生しました。1 - a"},    {"!\"a\"", "boolean型への変換に失敗:a"},
        {"在庫(1)", "プロパティの取得に失敗しました : 3"}, {"b=1", "プロパティの実行に失敗しました : 1"},
    };
    for (const auto& [text, message] : cases) {
        EXPECT_THAT([text = text] { Calculate(text); }, ThrowsMessage<Error>(HasSubstr(message))) << text;
    }
    FormulaArgs other;
    // a does not look at its args, so the error comes from the conversion to ShopArgs itself.
    EXPECT_THROW(ShopFormula::Calculate("a", &other), library::CastError);
}

TEST(Formula, CallsProperties) {
    ShopFormula& shop = Shop();
    shop.calls.clear();
    EXPECT_EQ(Calculate("a=5+1").ToInt(), 6);  // what was assigned is read again
    // A command gives itself as its value, with its arguments still uncalculated, and that value
    // is no number. The recorded call has them worked out: 1+2 is 3 and $0 is the 8 from argi.
    const FormulaValue command = Calculate("[Price]1+2,$0", {8});
    EXPECT_EQ(command.ToString(), "Price(1 2 +,$)");
    EXPECT_THROW(command.ToInt(), Error);
    EXPECT_THAT(shop.calls, ElementsAre("a 6", "Price 3 8"));
    // Nobody can read this one.
    EXPECT_THROW(Calculate("order=7"), Error);
    // _execute does not read the property back, so an order that has no read case goes through.
    shop._execute(shop._parse("order=8"));
    EXPECT_EQ(shop.calls.back(), "order 8");
}

Bytes Store(const FormulaData& formula) {
    library::ByteArrayOutputStream stream;
    formula.Serialize(stream);
    return stream.ToByteArray();
}

FormulaData Restore(std::span<const uint8_t> bytes) {
    library::ByteArrayInputStream stream(bytes);
    FormulaData formula;
    formula.Deserialize(stream);
    return formula;
}

TEST(FormulaData, IsStored) {
    const int32_t call[] = {3, 10, 20};
    // One item of type 7, the property id 3 in two bytes, then 2 arguments. Each argument is a
    // formula of its own: one item of type 2, its value in four bytes with the highest first, and
    // 255 where the property had its argument count.
    EXPECT_EQ(Store(FormulaData(call)), (Bytes{1, 7, 0, 3, 2, 1, 2, 0, 0, 0, 10, 255, 1, 2, 0, 0, 0, 20, 255}));
    EXPECT_EQ(Store(FormulaData()), Bytes{0});
    EXPECT_EQ(FormulaData().Pack(), "AA==");

    const FormulaData formula = Shop()._parse("3000000000+1.5*町(京,京)>=-5&&(\"あ\"==\"あ\")||false");
    FormulaData unpacked;
    unpacked.UnPack(formula.Pack());
    EXPECT_EQ(unpacked.ToString(), formula.ToString());
    // The bytes are compared too, since the printed text leaves out whether a number is a long.
    EXPECT_EQ(Store(unpacked), Store(formula));
    EXPECT_THROW(unpacked.UnPack("no formula"), Error);
}

TEST(FormulaData, TextsOfTheRunningGameSurviveTheirStorage) {
    const FormulaData formula = Shop()._parse("\"only at run time\"");
    const int64_t id = formula.GetContents()[0].Value;
    EXPECT_GE(id, library::TextTable::USERHEAD);
    const Bytes stored = Store(formula);
    // Text added while running is stored as a negative 16-bit number: the id USERHEAD becomes -2,
    // the next one -3. USERHEAD + 32766 is the last that fits, as -32768, so the one after it is
    // refused below.
    EXPECT_EQ(static_cast<int16_t>(stored[2] << 8 | stored[3]), -(id - library::TextTable::USERHEAD) - 2);
    EXPECT_EQ(Restore(stored).GetContents()[0].Value, id);
    EXPECT_THROW(FormulaData({{ContentsType::String, library::TextTable::USERHEAD + 32767}}), Error);
}

TEST(FormulaData, SurvivesDamage) {
    ShopFormula& shop = Shop();
    const std::vector<Bytes> samples = {Store(shop._parse("a=b+1*町(京,京)")),
                                        Store(shop._parse("!twice(1,nested(2))||$1>=2.5")),
                                        Store(shop._parse("3000000000%7-5/2"))};
    library::Fuzz(samples, [&](std::span<const uint8_t> bytes) {
        const FormulaData formula = Restore(bytes);
        formula.ToString();
        for (const Contents& item : formula.GetContents()) {  // so deep would be the game's own fault
            // A damaged number could ask nested for an immense depth, one level for each 1 it
            // counts down. Formulas with arguments are restored and printed but not run, as a
            // nested could hide among the arguments.
            if (item.Type == ContentsType::Property && item.Value == ShopFormula::NESTED) return;
            if (item.Arguments) return;
        }
        shop._calculate(formula);
    });
    shop.calls.clear();
}

TEST(FormulaParser, SurvivesDamage) {
    const auto bytes = [](std::string_view text) { return Bytes(text.begin(), text.end()); };
    const std::vector<Bytes> samples = {
        bytes("a+=2*b AND(!a==-b)"),    bytes("[在庫]1,\"x\",price+10%*2"), bytes("priceの10%-5%"),
        bytes("twice(1,(2+3))<>0x1FL"), bytes("町(京)>=1.5f\nb"),
    };
    library::Fuzz(samples, [&](std::span<const uint8_t> bytes) {
        Shop()._parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    });
}

}  // namespace
}  // namespace framework
