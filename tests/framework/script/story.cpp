#include "tests/framework/script/story.h"

#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"

namespace framework {

using library::StreamUtil;

const DataFormat& StoryData::GetFormat() {
    static const DataFormat format{DATA_FIELDS(StoryData, script_), "stories.txt"};
    return format;
}

void StoryArgs::OnSerialize(library::OutputStream& stream) { StreamUtil::WriteString(stream, hero); }
void StoryArgs::OnDeserialize(library::InputStream& stream) { hero = StreamUtil::ReadString(stream).value_or(""); }

StoryFormula::StoryFormula() {
    AddProperty(SAY, "say", "s...", nullptr);
    AddProperty(PAUSE, "pause", "i", nullptr);
    AddProperty(RETRY, "retry", "i", nullptr);
    AddProperty(MONEY, "お金", "i", nullptr);
    AddProperty(ITEM, "アイテム", "i", "i");
    AddProperty(HERO, "hero", nullptr, nullptr);
    AddProperty(RUN, "run", nullptr, nullptr);
    AddProperty(NUMBER, "number", "i", nullptr);
    AddProperty(STORY, "story", "Story", nullptr);
}

FormulaValue StoryFormula::GetProperty(int32_t id, Values arguments, StoryArgs* args) {
    switch (id) {
    case MONEY: return money;
    case ITEM: return library::At(arguments, 0).ToInt() * 2;
    case HERO: return args ? FormulaValue(args->hero) : nullptr;
    default: return FormulaFront::GetProperty(id, arguments, args);
    }
}

void StoryFormula::CallProperty(int32_t id, Values value, StoryArgs* args) {
    switch (id) {
    case SAY: said.push_back(value[0].ToString()); break;
    case NUMBER: said.push_back(value[0].ToString()); break;
    case PAUSE: ScriptEngine::Controller::Pause(value[0].ToInt()); break;
    case RETRY:
        said.push_back("retry");
        if (--money > 0) ScriptEngine::Controller::Retry(value[0].ToInt());
        break;
    case MONEY: money += value[0].ToLong(); break;
    case RUN: ScriptEngine::Execute(inner); break;
    default: FormulaFront::CallProperty(id, value, args);
    }
}

StoryFormula& BeginStory() {
    DataManager::SetTables<StoryData>();
    StoryFormula& formula = StoryFormula::instance();
    formula.said.clear();
    formula.money = 0;
    ScriptEngine::SetFormulaEngine(formula);
    ScriptEngine::NewGame();
    return formula;
}

}  // namespace framework
