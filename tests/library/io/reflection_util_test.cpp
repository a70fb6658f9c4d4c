/*
 * Looks up classes and members by name, and sets fields back to values recorded earlier. A class
 * with static members is registered once under its name, while an object derived from Reflected
 * supplies its own member table. FieldInitializer records on its first run and restores on later
 * ones. Registrations and records last beyond a single test, so the tests share one registering
 * helper and must leave the shared variables as they found them.
 */
#include "library/io/reflection_util.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/system/log.h"
#include "library/io/field_initializer.h"

namespace library {
namespace {

int32_t count = 1;
std::string title = "old";
std::vector<int32_t> list = {1, 2};
std::shared_ptr<int> nothing;
std::shared_ptr<int> something = std::make_shared<int>(1);

struct Pad : Reflected {
    float size = 1.5f;
    int32_t width = 0;
    // The functions capture this, so the table must not be used after the object is gone. The
    // setter of Width doubles its value, which proves that a write went through it: 3 reads back
    // as 6.
    Members GetMembers() override {
        return Members()
            .Field("size", size)
            .Property(
                "Width", [this] { return width; }, [this](int32_t value) { width = value * 2; })
            .Method("Add", [](int32_t a, int32_t b) { return a + b; })
            .Method("Add", [](const std::string& a) { return a + "!"; })
            .Method("Reset", [this] { size = 0; });
    }
};

// The registered classes last as long as the program.
void RegisterOnce() {
    // A local static is initialised once, so each test can call this helper and run alone or in
    // any order.
    static const bool done = [] {
        ReflectionUtil::Register("game.ui.Pad+State", Members()
                                                          .Field("count", count)
                                                          .Field("title", title)
                                                          .Field("list", list)
                                                          .Field("nothing", nothing)
                                                          .Field("something", something));
        return true;
    }();
    EXPECT_TRUE(done);
}

TEST(ReflectionUtil, FindsClassesByName) {
    RegisterOnce();
    // A dot in the requested name also finds the plus sign of a nested class.
    EXPECT_EQ(ReflectionUtil::GetType("game.ui.Pad.State").name, "game.ui.Pad+State");
    EXPECT_EQ(ReflectionUtil::GetType("[game] game.ui.Pad.State").module, "game");
    // The module in brackets must be that of the class, which is the first part of its name here.
    EXPECT_THROW(ReflectionUtil::GetType("[other] game.ui.Pad.State"), Error);
    EXPECT_THROW(ReflectionUtil::GetType("game.ui.Pad"), Error);
    EXPECT_THROW(ReflectionUtil::GetType("Pad"), RangeError);
}

TEST(ReflectionUtil, ReadsWritesAndCalls) {
    RegisterOnce();
    ReflectionUtil::SetValue("game.ui.Pad.State", "count", 5);
    EXPECT_EQ(ReflectionUtil::GetValue<int32_t>("game.ui.Pad.State", "count"), 5);
    // The type must match exactly: a double is not converted for an int32_t field.
    EXPECT_THROW(ReflectionUtil::SetValue("game.ui.Pad.State", "count", 5.0), Error);
    // The first ExecuteAll records whatever count holds, and the test for it expects 1.
    count = 1;

    Pad pad;
    ReflectionUtil::SetValue(pad, "Width", 3);
    EXPECT_EQ(ReflectionUtil::GetValue<int32_t>(pad, "Width"), 6);
    // A parameter list in the name picks one overload. Without it the arguments decide, as the
    // string in the next call does.
    EXPECT_EQ(ReflectionUtil::Invoke<int32_t>(pad, "Add(int, int)", {1, 2}), 3);
    EXPECT_EQ(ReflectionUtil::Invoke<std::string>(pad, "Add", {std::string("a")}), "a!");
    ReflectionUtil::Invoke(pad, "Reset");
    EXPECT_EQ(pad.size, 0);
    EXPECT_THROW(ReflectionUtil::Invoke(pad, "Reset", {1}), Error);
    EXPECT_THROW(ReflectionUtil::Invoke<float>(pad, "Add", {1, 2}), CastError);
}

TEST(FieldInitializer, BringsRecordedValuesBack) {
    RegisterOnce();
    std::string log;
    const engine::LogSink before = engine::SetLogSink([&](std::string_view line) { log += line; });
    // This first run only records. The two rounds that follow show that restoring leaves the
    // record intact, even for a list that was changed in place.
    FieldInitializer::ExecuteAll();
    for (int i = 0; i < 2; ++i) {
        count = 7;
        list[1] = 9;
        nothing = std::make_shared<int>(2);
        something = nullptr;
        log.clear();
        FieldInitializer::ExecuteAll();
        EXPECT_EQ(count, 1);
        EXPECT_EQ(list, (std::vector<int32_t>{1, 2}));
        EXPECT_EQ(nothing, nullptr);
        EXPECT_EQ(something, nullptr);  // was an object, and is not recorded
    }
    // Three fields differed and are listed. The title had not changed, and the field that held an
    // object was not recorded.
    EXPECT_EQ(log,
              "[RESTORE FIELDS]  State (3)\n"
              "int             : count                ( 7 ⇒ 1 )\n"
              "list            : list                 ( 1,2 )\n"
              "object          : nothing              ( an object ⇒ null )");
    log.clear();
    FieldInitializer::ExecuteAll();
    EXPECT_EQ(log, "");
    // The sink refers to the local log, so the earlier one must be back before this test ends.
    engine::SetLogSink(before);
}

TEST(FieldInitializer, KeepsTheObjectsThatItRecorded) {
    const auto pad = std::make_shared<Pad>();
    FieldInitializer::Execute(pad);
    // NaN is unequal even to itself, yet it must count as a change and be restored.
    pad->size = std::numeric_limits<float>::quiet_NaN();
    FieldInitializer::Execute(pad);
    EXPECT_EQ(pad->size, 1.5f);
    FieldInitializer::Execute(FieldInitializer::Object());
    EXPECT_FALSE(FieldInitializer::IsBackupFields(FieldInitializer::Object()));
}

}  // namespace
}  // namespace library
