// The door through which the game starts its scripts, and the ticker.
#include "framework/script/script_engine.h"
#include "game/data/character.h"
#include "game/data/event_data.h"
#include "game/save/s.h"
#include "game/shared/data_pack.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/scripts/custom_formula.h"
#include "library/io/log.h"
#include "library/media/text_layout.h"

namespace game {

using framework::ScriptEngine;

// Events are started through ExecuteScript, which hands the script engine the arguments and the
// speakers found in S::TalkChara and S::TalkHuman. ExecEvent looks an event up by its id, ignores
// an unknown one, and sets executed_ before the script starts. The Try methods test that flag to
// run an event a single time, and ExecRepeatingEvent passes it on to the script. Without args the
// text is S::strName as plain text.
void AppData::ExecEvent(int32_t id, const OptionalText& args, const Argi& argi, int32_t delay) {
    EventData* const event = EventData::FromId(id);
    if (!event) return;
    event->executed_ = true;
    if (framework::ScriptData::CheckEmpty(event->execsScript_)) {
        library::Log::Info("ID[" + std::to_string(id) + "] のイベントは存在しません");
    }
    ExecuteScript(event->execsScript_, args ? *args : library::TextLayout::PlainText(S::strName.Value()), argi, 0,
                  delay);
}

// The speaker is set before the id is looked up, so S::TalkChara changes even for an unknown
// event.
void AppData::ExecEvent(const Character& chara, int32_t id, const OptionalText& args, const Argi& argi, int32_t delay) {
    S::TalkChara = chara.id_;
    ExecEvent(id, args, argi, delay);
}

bool AppData::TryExecEvent(int32_t id, const OptionalText& args, const Argi& argi, int32_t delay) {
    if (!EventData::FromId(id) || CheckAlreadyEvent(id)) return false;
    ExecEvent(id, args, argi, delay);
    return true;
}

bool AppData::TryExecEvent(const Character& chara, int32_t id, const OptionalText& args, const Argi& argi,
                           int32_t delay) {
    // Asked before ExecEvent, so a refused event leaves S::TalkChara as it was.
    if (!EventData::FromId(id) || CheckAlreadyEvent(id)) return false;
    ExecEvent(chara, id, args, argi, delay);
    return true;
}

void AppData::ExecRepeatingEvent(int32_t id, const OptionalText& args, Argi argi) {
    // The script's first number is 0 on the first run and 1 later, and the caller's numbers follow
    // it. The flag must be read before ExecEvent sets it.
    argi.insert(argi.begin(), CheckAlreadyEvent(id) ? 1 : 0);
    ExecEvent(id, args, argi);
}

bool AppData::CheckAlreadyEvent(int32_t id) const {
    const EventData* const event = EventData::FromId(id);
    return event && event->executed_;
}

bool AppData::CheckAlreadyEvent(int32_t id1, int32_t id2) const {
    // False whenever id1 is unknown, even if id2 has been executed.
    return EventData::FromId(id1) && (CheckAlreadyEvent(id1) || CheckAlreadyEvent(id2));
}

bool AppData::CheckRunningEvent(int32_t id) const {
    const EventData* const event = EventData::FromId(id);
    return event && ScriptEngine::CheckRunning(event->execsScript_.get());
}

void AppData::KillEvent(int32_t id) {
    // Leaves executed_ as it is, so an event that was started still counts as executed.
    if (const EventData* const event = EventData::FromId(id)) ScriptEngine::Kill(event->execsScript_.get());
}

// The walker who speaks is named for one run; the character stays until another is named.
void AppData::ExecuteScript(const Script& script, const OptionalText& args, const Argi& argi, int32_t line,
                            int32_t delay) {
    ScriptEngine::Execute(script, std::make_shared<CustomArgs>(args, S::TalkChara, S::TalkHuman), argi, line, delay);
    S::TalkHuman = -1;
}

void AppData::ExecuteScript(std::span<const int32_t> code, const OptionalText& args, const Argi& argi, int32_t delay) {
    ExecuteScript(std::make_shared<framework::ScriptData>(code), args, argi, 0, delay);
}

void AppData::ExecuteScript(const Character& chara, const Script& script, const OptionalText& args, const Argi& argi,
                            int32_t line, int32_t delay) {
    // Takes the speaker from chara and names no walker. S::TalkChara and S::TalkHuman are neither
    // read nor changed, unlike in the overload above.
    ScriptEngine::Execute(script, std::make_shared<CustomArgs>(args, chara.id_, -1), argi, line, delay);
}

void AppData::Announce(std::string text, int32_t charaId) {
    library::Deref(popup_).Add(std::move(text), DataPack::Make(&Character::Get(charaId)));
}

}  // namespace game
