// A small game for scripts: a table of events and a language that keeps what happened.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/data/base_data.h"
#include "framework/script/formula_base.h"
#include "framework/script/script_engine.h"

namespace framework {

class StoryData : public BaseData<StoryData> {
public:
    std::shared_ptr<ScriptData> script_;
    static const DataFormat& GetFormat();
};

class StoryArgs : public FormulaArgs {
public:
    static constexpr const char* CLASS_NAME = "formula.StoryArgs";
    const char* ClassName() const override { return CLASS_NAME; }

    std::string hero;

protected:
    void OnSerialize(library::OutputStream& stream) override;
    void OnDeserialize(library::InputStream& stream) override;
};

class StoryFormula : public FormulaFront<StoryFormula, StoryArgs> {
public:
    enum { SAY, PAUSE, RETRY, MONEY, ITEM, HERO, RUN, OPEN, CLOSE, WAIT, NUMBER, STORY };

    StoryFormula();

    std::vector<std::string> said;
    int64_t money = 0;
    std::string inner;  // a script for "run"

private:
    FormulaValue GetProperty(int32_t id, Values arguments, StoryArgs* args) override;
    void CallProperty(int32_t id, Values value, StoryArgs* args) override;
};

// Sets the language and the tables, and forgets what happened before.
StoryFormula& BeginStory();

}  // namespace framework
