// Runs event scripts. A line that opens a window, makes the forms wait or asks for a pause ends the run; the rest
// is put off until the window closes, the wait ends, or so many ticks have passed. What is put off is saved with
// the game. Main thread only.
//
//     ScriptEngine::Execute(event->execsScript_, std::make_shared<CustomArgs>(…));
//     if (ScriptEngine::Execute(quest->termsScript_)) …
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/script/formula_args.h"
#include "framework/script/formula_value.h"
#include "framework/script/script_data.h"

namespace library {
class FormBase;
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

class DataPointer;
class FormulaBase;

// A run that was put off. Whoever it waits for, a form or the form manager, holds it as well as the queue; it runs
// only once.
class DelayScript {
public:
    std::shared_ptr<ScriptData> script_;
    std::shared_ptr<FormulaArgs> args_;
    std::vector<int32_t> argi_;
    int32_t line_ = 0;                          // where it goes on
    int32_t wait_ = 0;                          // ticks to go
    std::shared_ptr<DelayScript> afterScript_;  // another one that waits for the same form; the queue has it too

    // The line that has opened the form, when that does nothing else: a save begins with it while the form is open, so
    // that the form comes again. −1: there is none.
    int32_t notice_ = -1;
    std::weak_ptr<library::FormBase> form_;

    bool HasOpenNotice() const;

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

private:
    friend class ScriptEngine;

    void WriteOne(library::OutputStream& stream) const;
    bool ReadOne(library::InputStream& stream);  // true: another one follows

    bool done_ = false;
};

// The run in progress. Without one the script is null.
struct ScriptRun {
    std::shared_ptr<ScriptData> script_;
    std::shared_ptr<FormulaArgs> args_;
    std::vector<int32_t> argi_;
    int32_t line_ = -1;
};

class ScriptEngine {
public:
    ScriptEngine() = delete;

    using Script = std::shared_ptr<ScriptData>;
    using Args = std::shared_ptr<FormulaArgs>;
    using Argi = std::span<const int32_t>;

    // The game's language, once at the start; else scripts know no properties.
    static void SetFormulaEngine(FormulaBase& formula);
    static FormulaBase& GetFormulaEngine();

    // --- Running ----------------------------------------------------------------------------------------------

    // The value of RETURN; true for an empty script; else a text that is none. With a delay it begins after so
    // many ticks. An Error of a line ends the run and is passed on.
    static FormulaValue Execute(const Script& script, const Args& args = nullptr, Argi argi = {}, int32_t line = 0,
                                int32_t delay = 0);
    static FormulaValue Execute(std::string_view source, const Args& args = nullptr, Argi argi = {}, int32_t line = 0,
                                int32_t delay = 0);
    // A call of a property by numbers, its id first, or several.
    static FormulaValue Execute(std::span<const int32_t> formula, const Args& args = nullptr, Argi argi = {},
                                int32_t line = 0, int32_t delay = 0) {
        return Execute(std::make_shared<ScriptData>(formula), args, argi, line, delay);
    }
    static FormulaValue Execute(std::span<const std::vector<int32_t>> formulas, const Args& args = nullptr,
                                Argi argi = {}, int32_t line = 0, int32_t delay = 0) {
        return Execute(std::make_shared<ScriptData>(formulas), args, argi, line, delay);
    }
    static void Execute(std::shared_ptr<DelayScript> run);  // now; nothing when it has run already

    // Once in a tick of the game. False: a form came or went, or the forms wait; the tick ends here.
    static bool Update();

    static bool CheckRunning(const ScriptData* script);  // some of it is put off
    static void Kill(const ScriptData* script);
    static int32_t GetDelayScripts();  // how many runs are put off
    static void NewGame();

    static void Serialize(library::OutputStream& stream);
    static void Deserialize(library::InputStream& stream);

    static inline ScriptRun Current;  // for the game's properties

    // For the game's properties: what becomes of the run in progress behind its present line.
    class Controller {
    public:
        Controller() = delete;

        // It goes on with the next line after so many ticks. Null: there is none, or no run.
        static std::shared_ptr<DelayScript> Pause(int32_t waitFrames = 0);
        static void Retry(int32_t waitFrames);  // with the same line
    };

    // --- Texts ------------------------------------------------------------------------------------------------

    static Script Parse(std::string_view source);
    // Lines that must all be true; "[アイテム]3,2" stands for "アイテム(3)>=2".
    static Script ParseConditions(std::string_view source);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static void SetCurrent(const Script& script, const Args& args, Argi argi, int32_t line);
    static Script Read(DataPointer& p);            // a cell with a compiled script
    static Script ReadConditions(DataPointer& p);  // a cell with conditions as a text

private:
    class Runner;

    static std::shared_ptr<DelayScript> PutOff(int32_t line, int32_t wait);  // the run in progress

    static inline FormulaBase* formula_ = nullptr;
    static inline std::vector<std::shared_ptr<DelayScript>> delayScripts_;
    static inline bool pauseRequest_ = false;  // the run in progress ends behind its present line
};

}  // namespace framework
