// The runs that were put off, as the game save has them.
#include <algorithm>

#include "framework/core/data/base_data.h"
#include "framework/core/data/data_fields.h"
#include "framework/core/data/data_manager.h"
#include "framework/script/formula_base.h"
#include "framework/script/script_engine.h"
#include "library/app/forms/form_base.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace framework {

using library::FormatError;
using library::StreamUtil;

namespace {

constexpr int32_t VERSION = 1;
// Limits the links of one chain while loading. The first run and 100 that follow it are accepted,
// and the flag for one more throws.
constexpr int32_t MAX_LINKS = 100;

// The script that stands in a table; null: there is no such field.
const std::shared_ptr<ScriptData>* FindScript(std::string_view class_name, int32_t id, std::string_view field_name) {
    // A missing table or row ends in null just as a missing field does, so the caller has one case
    // to handle.
    DataTable* const table = DataManager::FindTable(class_name);
    IBaseData* const row = table ? table->Find(id) : nullptr;
    if (!row) return nullptr;
    for (const DataField& field : table->GetFormat().Members.fields) {
        // Name and type must both match. The type is compared by the address of its FIELD_TYPE
        // object, and the cast below is valid only because of that comparison.
        if (field.name != field_name || field.type != &FIELD_TYPE<std::shared_ptr<ScriptData>>) continue;
        // Points at the pointer inside the row, so the caller copies it to share the script with
        // the table.
        return static_cast<const std::shared_ptr<ScriptData>*>(field.place(*row));
    }
    return nullptr;
}

}  // namespace

// A notice_ of -1 stands for no notice. form_ is locked first, because the form may be gone by
// now; a form that is gone or no longer usable counts as closed.
bool DelayScript::HasOpenNotice() const {
    const std::shared_ptr<library::FormBase> form = notice_ == -1 ? nullptr : form_.lock();
    return form && form->CheckUsable();
}

// Follows the chain in a loop. No count is written: the flag that ends each run tells Deserialize
// whether another one follows.
void DelayScript::Serialize(library::OutputStream& stream) const {
    for (const DelayScript* run = this; run; run = run->afterScript_.get()) run->WriteOne(stream);
}

void DelayScript::WriteOne(library::OutputStream& stream) const {
    StreamUtil::WriteVersion(stream, VERSION);
    const ScriptData none;
    // A run without a script is written as an empty one, so the layout stays the same and ReadOne
    // needs no flag for it.
    const ScriptData& script = script_ ? *script_ : none;
    script.Serialize(stream);
    // Besides its content, the script's place in the tables is written as class name, row id and
    // field name, which lets ReadOne take up the table's own script again.
    StreamUtil::WriteBoolean(stream, script.BelongData != nullptr);
    if (script.BelongData) {
        StreamUtil::WriteString(stream, script.BelongData->GetTable().ClassName());
        StreamUtil::WriteInt(stream, script.BelongData->id_);
        StreamUtil::WriteString(stream, script.BelongField);
    }
    StreamUtil::WriteBoolean(stream, args_ != nullptr);
    if (args_) {
        StreamUtil::WriteString(stream, args_->ClassName());
        args_->Serialize(stream);
    }
    StreamUtil::WriteBoolean(stream, !argi_.empty());
    if (!argi_.empty()) StreamUtil::WriteArray(stream, argi_, 4);
    // ReadOne puts this number into line_. With notice_ at 3, line_ at 4 and the form still open,
    // 3 is saved, so the notice comes up again after loading; the form itself is not in the save.
    StreamUtil::WriteInt(stream, HasOpenNotice() ? notice_ : line_);
    StreamUtil::WriteInt(stream, wait_);
    StreamUtil::WriteBoolean(stream, afterScript_ != nullptr);
}

void DelayScript::Deserialize(library::InputStream& stream) {
    int32_t links = 0;
    // ReadOne returns true when another run follows. The next object is made only then, so the
    // last run keeps no empty successor.
    for (DelayScript* run = this; run->ReadOne(stream); run = run->afterScript_.get()) {
        if (++links > MAX_LINKS) throw FormatError("too many runs that wait for the same form");
        run->afterScript_ = std::make_shared<DelayScript>();
    }
}

// Reads in exactly the order in which WriteOne writes; a change to one needs the same change in
// the other.
bool DelayScript::ReadOne(library::InputStream& stream) {
    const auto version = StreamUtil::ReadVersion(stream);
    // Reads into a new object, so a script that is shared with a table is not overwritten. If the
    // table, row or field is no longer found, this copy from the save stays in use.
    script_ = std::make_shared<ScriptData>();
    script_->Deserialize(stream);
    if (StreamUtil::ReadBoolean(stream)) {
        const std::string class_name = StreamUtil::ReadString(stream).value_or("");
        const int32_t id = StreamUtil::ReadInt(stream);
        const std::string field = StreamUtil::ReadString(stream).value_or("");
        if (const auto* const script = FindScript(class_name, id, field)) script_ = *script;
    }
    args_ = nullptr;
    if (StreamUtil::ReadBoolean(stream)) {
        const std::string class_name = StreamUtil::ReadString(stream).value_or("");
        args_ = ScriptEngine::GetFormulaEngine().MakeArgs(class_name);
        // The bytes of an unknown class cannot be skipped, as their length is not stored, so
        // loading stops here.
        if (!args_) throw FormatError("unknown type " + class_name);
        args_->Deserialize(stream);
    }
    argi_.clear();
    if (StreamUtil::ReadBoolean(stream)) {
        argi_.resize(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 4)));
        for (int32_t& number : argi_) number = StreamUtil::ReadInt(stream);
    }
    line_ = StreamUtil::ReadInt(stream);
    if (line_ < 0) throw FormatError("script line " + std::to_string(line_));
    wait_ = StreamUtil::ReadInt(stream);
    // Below version 1 the && stops before the flag is read, so nothing more is taken from the
    // stream and the chain ends with this run.
    return stream.Version() >= 1 && StreamUtil::ReadBoolean(stream);
}

// The count is of chains, not of single runs: each entry writes its followers itself.
void ScriptEngine::Serialize(library::OutputStream& stream) {
    StreamUtil::WriteInt(stream, GetDelayScripts());
    for (const std::shared_ptr<DelayScript>& run : delayScripts_) run->Serialize(stream);
}

void ScriptEngine::Deserialize(library::InputStream& stream) {
    // Comes before the reading, so that the loaded runs are added to the state that NewGame leaves
    // and are not touched by it.
    NewGame();
    for (int32_t count = StreamUtil::ReadCount(stream, 12); count > 0; --count) {
        delayScripts_.push_back(std::make_shared<DelayScript>());
        delayScripts_.back()->Deserialize(stream);
    }
}

}  // namespace framework
