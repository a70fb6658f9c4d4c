/*
 * Runs scripted scenes and remembers which have run. Both forms of CheckAndExecute end in Execute,
 * which marks the scene, sets the speaker and hands the script to the engine.
 */
#include "game/data/event_data.h"

#include "framework/core/data/data_fields.h"
#include "framework/script/script_engine.h"
#include "game/data/character.h"
#include "game/data/talk_data.h"
#include "game/save/s.h"
#include "game/state/scripts/custom_formula.h"
#include "library/io/log.h"

namespace game {

using framework::ScriptData;
using framework::ScriptEngine;

const framework::DataFormat& EventData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(EventData, termsScript_, execsScript_, executed_),
                                              "events.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_EVENTS,
                                              SAVED_FIELDS(EventData, executed_)};
    return format;
}

void EventData::OnLoadAll() {
    autoEvents_ = Select([](const EventData& event) { return !ScriptData::CheckEmpty(event.termsScript_); });
}

void EventData::Execute(const std::string& args, std::span<const int32_t> argi) { Execute(S::TalkChara, args, argi); }

void EventData::Execute(int32_t chara, const std::string& args, std::span<const int32_t> argi) {
    // Set before the script starts, so a CheckAndExecute of this scene from inside its own script
    // returns false.
    executed_ = true;
    if (ScriptData::CheckEmpty(execsScript_))
        library::Log::Info("ID[" + std::to_string(id_) + "] のイベントは存在しません");
    S::TalkChara = chara;
    ScriptEngine::Execute(execsScript_, std::make_shared<CustomArgs>(args, chara, S::TalkHuman), argi);
    // Cleared after the arguments have taken it, so the next scene does not inherit this one's
    // person. S::TalkChara keeps the new speaker.
    S::TalkHuman = -1;
}

bool EventData::CheckAndExecute(const std::string& args, std::span<const int32_t> argi) {
    return CheckAndExecute(S::TalkChara, args, argi);
}

bool EventData::CheckAndExecute(int32_t chara, const std::string& args, std::span<const int32_t> argi) {
    if (executed_) return false;
    Execute(chara, args, argi);
    return true;
}

void EventData::Kill() {
    executed_ = true;
    ScriptEngine::Kill(execsScript_.get());
}

int32_t EventData::GetCharacter() const {
    int32_t speaker = -1;
    if (!execsScript_) return speaker;
    // Entry 1 of a TALK call is the id of its TalkData row. With speakers advisor, −1, 7 the loop
    // remembers the advisor, skips −1 and returns 7; with the advisor alone it returns the advisor
    // after the loop.
    for (const IntList& call : execsScript_->GetProperties(CustomFormula::TALK)) {
        const int32_t chara = TalkData::Get(library::At(call, 1)).chara_;
        if (chara == Character::ID_ADVISOR) speaker = chara;
        else if (chara != -1) return chara;
    }
    return speaker;
}

}  // namespace game
