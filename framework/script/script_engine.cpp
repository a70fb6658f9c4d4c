/*
 * Runs scripts line by line and puts the rest off when a line pauses the run or changes the
 * windows. Runner keeps Current at its line; Controller::Pause and Retry read that, queue a
 * DelayScript through PutOff and raise pauseRequest_, which makes the run stop. A queued run goes
 * on when Update has counted its wait down or when it is handed to Execute, and its done_ flag
 * lets it start only once. Runs can nest, so Runner saves this shared state and puts it back.
 */
#include "framework/script/script_engine.h"

#include <algorithm>
#include <utility>

#include "framework/core/data/data_pointer.h"
#include "framework/core/forms/form_manager.h"
#include "framework/script/formula_base.h"
#include "framework/core/forms/vf_form_base.h"
#include "framework/script/script_parser.h"
#include "framework/ui/debug.h"
#include "library/io/log.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::FormBase;
using library::FormManagerBase;

namespace {

bool IsWait() {
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    return forms && forms->IsWait();
}

}  // namespace

// --- A run --------------------------------------------------------------------------------------------------------

class ScriptEngine::Runner {
public:
    // The arguments are copied, as the span need not outlive the run. rank_ is read through
    // script_, which is declared and so initialised first; the line must exist.
    Runner(const Script& script, const Args& args, Argi argi, int32_t line)
        : script_(script), args_(args), argi_(argi.begin(), argi.end()), line_(line), rank_(GetCode(line).rank_) {}

    FormulaValue Run() {
        // A line may run other scripts, also in a condition; it goes on as if they had not been.
        ScriptRun outer = std::exchange(Current, {script_, args_, argi_, line_});
        // Cleared, so that a pause asked for by this run stops only this run; the outer value
        // comes back on return or on an error.
        const bool outer_pauses = std::exchange(pauseRequest_, false);
        const library::ScopeExit end([&] {
            Current = std::move(outer);
            pauseRequest_ = outer_pauses;
        });
        try {
            while (line_ < script_->Length()) {
                // A lower rank means the branch has ended. With IF at 0, its lines at 1 and ELSE
                // at 0, reaching ELSE after a line of rank 1 jumps to the END IF.
                if (GetCode(line_).rank_ < rank_ && !LeaveBlock()) break;
                Current.line_ = line_;
                const ScriptCode& code = GetCode(line_);
                if (code.type_ == ScriptType::Return) return Calculate(code);
                // Noted before the line runs; GoOn compares with it to see whether the line
                // changed the windows.
                top_form_ = FormManagerBase::FindTopForm();
                if (Debug::Script) library::Log::Info(std::to_string(line_) + " : " + code.ToString());
                if ((code.type_ == ScriptType::If || code.type_ == ScriptType::ElseIf) && !Calculate(code)) {
                    SkipBranch();
                } else {
                    // A true condition, ELSE and END IF come here too, with nothing left to
                    // execute.
                    if (code.type_ == ScriptType::Formula && !Execute(code)) break;
                    if (!GoOn()) break;
                    rank_ = code.rank_;
                    ++line_;
                }
            }
        } catch (const library::Error&) {
            library::Log::Info(script_->ToString());
            throw;
        }
        return nullptr;
    }

private:
    const ScriptCode& GetCode(int32_t line) const { return library::At(script_->Codes, line); }

    FormulaValue Calculate(const ScriptCode& code) const {
        return GetFormulaEngine()._calculate(code.formula_.value_or(FormulaData()), args_.get(), argi_);
    }

    // False: a window has been opened meanwhile, and the line waits for it.
    bool Execute(const ScriptCode& code) const {
        if (top_form_ && FormManagerBase::GetInstance().GetCurrentForm() != top_form_ &&
            !top_form_->CheckMainWindow()) {
            // The line has not run yet, so it is put off itself, not what follows.
            WaitFor(top_form_, PutOff(line_, 0));
            return false;
        }
        if (code.formula_) GetFormulaEngine()._execute(*code.formula_, args_.get(), argi_);
        return true;
    }

    // Behind a line that has run. False: the rest waits.
    bool GoOn() const {
        // The line has already queued its own continuation through Pause or Retry; queuing here
        // again would run the rest twice.
        if (pauseRequest_) return false;
        if (IsWait()) {
            WaitForForms(Controller::Pause());
            return false;
        }
        FormBase* const top_form = FormManagerBase::FindTopForm();
        if (top_form == top_form_) return true;
        std::shared_ptr<DelayScript> rest = Controller::Pause();
        if (top_form && OnlyOpensNotice()) {
            // Nothing follows, but the notice still needs a run to be noted in. One that starts at
            // the script's length executes nothing.
            if (!rest) rest = PutOff(script_->Length(), 0);
            rest->notice_ = line_;
            rest->form_ = top_form->weak_from_this();
        }
        WaitFor(top_form, rest);
        return false;
    }

    bool OnlyOpensNotice() const {
        const ScriptCode& code = GetCode(line_);
        if (code.type_ != ScriptType::Formula || !code.formula_) return false;
        const std::span<const Contents> contents = code.formula_->GetContents();
        return contents.size() == 1 && contents[0].Type == ContentsType::Call &&
               GetFormulaEngine().IsNotice(static_cast<int32_t>(contents[0].Value));
    }

    // Other forms than the framework's hold nothing; the queue has the run anyway.
    static void WaitFor(FormBase* form, const std::shared_ptr<DelayScript>& run) {
        if (VfFormBase* const own = dynamic_cast<VfFormBase*>(form)) Hold(own->script_, run);
    }
    static void WaitForForms(const std::shared_ptr<DelayScript>& run) {
        FormManager* const forms = dynamic_cast<FormManager*>(FormManagerBase::FindInstance());
        if (forms) Hold(forms->waitScript_, run);
    }
    static void Hold(std::shared_ptr<DelayScript>& place, const std::shared_ptr<DelayScript>& run) {
        if (!run) return;
        // A run still waiting in this place keeps it, and the new one is hung behind; one that is
        // done is replaced.
        if (place && !place->done_) place->afterScript_ = run;
        else place = run;
    }

    // The branch that ran is over: behind it goes on what follows the END IF. False: nothing does.
    bool LeaveBlock() {
        while (line_ < script_->Length()) {
            const ScriptCode& code = GetCode(line_);
            // END IFs of inner blocks have a rank no lower than the branch and are passed over.
            if (code.type_ == ScriptType::EndIf && code.rank_ < rank_) {
                rank_ = code.rank_;
                return true;
            }
            ++line_;
        }
        return false;
    }

    // To the next ELSE IF, ELSE or END IF.
    void SkipBranch() {
        // Set to the rank of the condition, so that the ELSE IF or ELSE reached next does not look
        // like the end of a branch.
        rank_ = GetCode(line_).rank_;
        do ++line_;
        while (line_ < script_->Length() && GetCode(line_).rank_ > rank_);
    }

    const Script script_;
    const Args args_;
    const std::vector<int32_t> argi_;
    int32_t line_;
    int32_t rank_;  // of the block that is running
    FormBase* top_form_ = nullptr;
};

void ScriptEngine::SetCurrent(const Script& script, const Args& args, Argi argi, int32_t line) {
    Current.script_ = script;
    Current.args_ = args;
    Current.argi_.assign(argi.begin(), argi.end());
    Current.line_ = line;
}

void ScriptEngine::SetFormulaEngine(FormulaBase& formula) { formula_ = &formula; }

FormulaBase& ScriptEngine::GetFormulaEngine() { return formula_ ? *formula_ : Formula::instance(); }

FormulaValue ScriptEngine::Execute(const Script& script, const Args& args, Argi argi, int32_t line, int32_t delay) {
    // A missing or empty script counts as true, so as a condition it holds.
    if (ScriptData::CheckEmpty(script)) return true;
    if (line >= script->Length()) return nullptr;
    if (delay < 1) return Runner(script, args, argi, line).Run();
    // Not through PutOff, which would take the script in Current and stop the one that is running.
    auto run = std::make_shared<DelayScript>();
    run->script_ = script;
    run->args_ = args;
    run->argi_.assign(argi.begin(), argi.end());
    run->line_ = line;
    run->wait_ = delay;
    delayScripts_.push_back(std::move(run));
    return nullptr;
}

FormulaValue ScriptEngine::Execute(std::string_view source, const Args& args, Argi argi, int32_t line, int32_t delay) {
    return Execute(Parse(source), args, argi, line, delay);
}

// --- What is put off ----------------------------------------------------------------------------------------------

void ScriptEngine::Execute(std::shared_ptr<DelayScript> run) {
    // The queue and a form may hold the same run, so it is marked before anything else happens.
    if (!run || std::exchange(run->done_, true)) return;
    std::erase(delayScripts_, run);
    Execute(run->script_, run->args_, run->argi_, run->line_);
}

bool ScriptEngine::Update() {
    const FormBase* const top_form = FormManagerBase::FindTopForm();
    const std::vector<std::shared_ptr<DelayScript>> runs = delayScripts_;  // those that are added now wait
    for (const std::shared_ptr<DelayScript>& run : runs) {
        // Looked up again, as a run before it may have killed or started this one.
        const bool waits = std::find(delayScripts_.begin(), delayScripts_.end(), run) != delayScripts_.end();
        // A wait of 2 passes two updates and runs in the third; 0 runs in the first.
        if (!waits || run->wait_-- >= 1) continue;
        Execute(run);
        // A new window ends this round: the runs behind it are not counted down this time.
        if (IsWait() || FormManagerBase::FindTopForm() != top_form) return false;
    }
    return true;
}

bool ScriptEngine::CheckRunning(const ScriptData* script) {
    return std::any_of(delayScripts_.begin(), delayScripts_.end(),
                       [&](const auto& run) { return run->script_.get() == script; });
}

void ScriptEngine::Kill(const ScriptData* script) {
    std::erase_if(delayScripts_, [&](const auto& run) { return run->script_.get() == script; });
}

int32_t ScriptEngine::GetDelayScripts() { return static_cast<int32_t>(delayScripts_.size()); }

// Forms that are still open may hold some of them.
void ScriptEngine::NewGame() {
    // A run marked done returns at once if it is handed to Execute later.
    for (const std::shared_ptr<DelayScript>& run : delayScripts_) run->done_ = true;
    delayScripts_.clear();
}

std::shared_ptr<DelayScript> ScriptEngine::PutOff(int32_t line, int32_t wait) {
    auto run = std::make_shared<DelayScript>();
    run->script_ = Current.script_;
    run->args_ = Current.args_;
    run->argi_ = Current.argi_;
    run->line_ = line;
    run->wait_ = wait;
    delayScripts_.push_back(run);
    pauseRequest_ = true;
    return run;
}

std::shared_ptr<DelayScript> ScriptEngine::Controller::Pause(int32_t waitFrames) {
    if (!Current.script_) return nullptr;
    const std::vector<ScriptCode>& codes = Current.script_->Codes;
    const int32_t rank = library::At(codes, Current.line_).rank_;
    auto next = codes.begin() + Current.line_ + 1;
    if (next != codes.end() && rank > 0 && next->rank_ < rank) {  // its branch ends here
        next = std::find_if(next, codes.end(), [&](const ScriptCode& code) {
            return code.type_ == ScriptType::EndIf && code.rank_ < rank;
        });
        if (next != codes.end()) ++next;
    }
    if (next == codes.end()) return nullptr;
    return PutOff(static_cast<int32_t>(next - codes.begin()), waitFrames);
}

void ScriptEngine::Controller::Retry(int32_t waitFrames) {
    if (Current.script_) PutOff(Current.line_, waitFrames);
}

// --- Texts --------------------------------------------------------------------------------------------------------

ScriptEngine::Script ScriptEngine::Parse(std::string_view source) {
    return ScriptParser(GetFormulaEngine(), false).Parse(source);
}

ScriptEngine::Script ScriptEngine::ParseConditions(std::string_view source) {
    return ScriptParser(GetFormulaEngine(), true).Parse(source);
}

ScriptEngine::Script ScriptEngine::Read(DataPointer& p) {
    auto script = std::make_shared<ScriptData>();
    // The cell holds the packed form; cells with conditions hold source text and are parsed.
    script->UnPack(p.Read());
    return script;
}

ScriptEngine::Script ScriptEngine::ReadConditions(DataPointer& p) { return ParseConditions(p.Read()); }

}  // namespace framework
