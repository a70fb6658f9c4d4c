// What a start spends on data tables, and a tick on a script's condition.
#include <benchmark/benchmark.h>

#include <string>
#include <utility>

#include "benchmarks/allocations.h"
#include "engine/testing/test_host.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/script/formula_base.h"
#include "framework/script/script_engine.h"
#include "library/io/codecs/jar_deflater.h"

namespace framework {
namespace {

// As large as the game's own rows: thirty columns and a few fields of a play.
template <int number>
class Row : public BaseData<Row<number>> {
public:
    // Twenty numbers, five lists, the pairs, two texts and two scripts are the thirty columns. The
    // last four fields have no column in MakeTable.
    int32_t a_ = 0, b_ = 0, c_ = 0, d_ = 0, e_ = 0, f_ = 0, g_ = 0, h_ = 0, i_ = 0, j_ = 0;
    int32_t k_ = 0, l_ = 0, m_ = 0, n_ = 0, o_ = 0, p_ = 0, q_ = 0, r_ = 0, s_ = 0, t_ = 0;
    std::vector<int32_t> list1_, list2_, list3_, list4_, list5_;
    std::vector<std::vector<int32_t>> pairs_;
    std::string explain_, comment_;
    std::shared_ptr<ScriptData> terms_, script_;
    int32_t state_ = 0, stock_ = 0, found_ = -1;
    std::vector<int32_t> used_;

    static const DataFormat& GetFormat() {
        // The fields stand in the order in which MakeTable writes its columns, so a change to one
        // needs the same change in the other. `number` makes each row class a type of its own with
        // its own file: Row<3> belongs to "table3.txt".
        static const DataFormat format{DATA_FIELDS(Row, a_, b_, c_, d_, e_, f_, g_, h_, i_, j_, k_, l_, m_, n_, o_, p_,
                                                   q_, r_, s_, t_, list1_, list2_, list3_, list4_, list5_, pairs_,
                                                   explain_, comment_, terms_, script_, state_, stock_, found_, used_),
                                       "table" + std::to_string(number) + ".txt",
                                       DataLoad::FieldOrder,
                                       number,
                                       {"state_", "stock_", "found_"}};
        return format;
    }
};

constexpr int TABLES = 25, ROWS = 200;

// Unfolds the sequence 0 to 24 into Row<0> to Row<24>, as each table needs its own type at compile
// time.
template <int... number>
void SetTables(std::integer_sequence<int, number...>) {
    DataManager::SetTables<Row<number>...>();
}

std::string MakeTable() {
    // Parsed and packed once, then pasted into each row as text.
    const std::string script = ScriptEngine::Parse("IF $0>=2&&$1<100\n$0+1\nELSE\n$1*2\nEND IF")->Pack();
    std::string text = "@id\t@sort\t@name\t@flag\ta\n";
    for (int row = 0; row < ROWS; ++row) {
        text += std::to_string(row) + "\t100\t花見の宴\t5";
        // Columns a_ to t_: row 3 gets 0, 3, 6 and so on up to 57.
        for (int i = 0; i < 20; ++i) text += "\t" + std::to_string(row * i);
        // The two tabs in a row leave a column empty: first list3_, later terms_. So the reading
        // of empty lists and empty scripts is measured as well.
        text += "\t1,2,3,4\t5,6\t\t100,-1\t7\t1,2&3,4\t都の人々が集まる%0A春の宴\tお花見\t\t" + script + "\n";
    }
    return text;
}

void LoadTables(benchmark::State& state) {
    const engine::TestHost host;
    SetTables(std::make_integer_sequence<int, TABLES>());
    library::JarDeflater jar;
    const std::string text = MakeTable();
    // The same text under 25 names, which makes 5,000 rows for each load.
    for (int i = 0; i < TABLES; ++i) {
        jar.Add("table" + std::to_string(i) + ".txt", {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
    }
    const library::Bytes archive = jar.ToByteArray();
    for (auto _ : state) {
        DataManager::LoadAllData(archive);
        // Emptying the tables is not part of a start, but without it the next iteration would load
        // into full ones.
        state.PauseTiming();
        for (DataTable* table : DataManager::GetTables()) table->Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadTables)->Unit(benchmark::kMillisecond);

void SaveTables(benchmark::State& state) {
    SetTables(std::make_integer_sequence<int, TABLES>());
    const std::string text = MakeTable();
    // Filled straight from the text and before the loop, so only the writing is timed.
    for (DataTable* table : DataManager::GetTables()) table->LoadAll(text);
    for (auto _ : state) {
        for (DataTable* table : DataManager::GetTables()) benchmark::DoNotOptimize(table->SerializeAll());
    }
}
BENCHMARK(SaveTables)->Unit(benchmark::kMillisecond);

// A formula engine with a single property. GetProperty can ignore the id it is given, because 0 is
// the only one that is registered.
class Shop : public FormulaFront<Shop, FormulaArgs> {
public:
    Shop() { AddProperty(0, "price", nullptr, nullptr); }
    FormulaValue GetProperty(int32_t, Values, FormulaArgs*) override { return price; }
    int32_t price = 50;
};

void Condition(benchmark::State& state) {
    // Parsed outside the loop, so only the calculation counts. With 3 for $0 and a price of 50 the
    // left side holds, so the right side has to be worked out too: 3 >= 2, then 50 < 100.
    const FormulaData condition = Shop::Parse("$0>=2&&price<100");
    const int32_t argi[] = {3};
    const std::size_t before = CountAllocations();
    for (auto _ : state) benchmark::DoNotOptimize(Shop::Calculate(condition, nullptr, argi).ToBoolean());
    // The sum of all iterations, so even one allocation for each calculation would grow with their
    // number.
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}
BENCHMARK(Condition);

void ConditionScript(benchmark::State& state) {
    // The name `price` is known only to Shop, so its engine is set before a text that uses the
    // name is parsed.
    ScriptEngine::SetFormulaEngine(Shop::instance());
    // One condition to a line. The price of 50 meets both, so the first does not settle the
    // result.
    const auto script = ScriptEngine::ParseConditions("price>=2\nprice<100");
    const std::size_t before = CountAllocations();
    for (auto _ : state) benchmark::DoNotOptimize(ScriptEngine::Execute(script).ToBoolean());
    state.counters["allocations"] = static_cast<double>(CountAllocations() - before);
}
BENCHMARK(ConditionScript);

}  // namespace
}  // namespace framework
