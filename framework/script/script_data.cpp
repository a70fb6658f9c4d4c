/*
 * Keeps compiled scripts: writes them to streams and cell texts, reads them back, and searches
 * them for uses of a property. Pack wraps Serialize and UnPack goes the other way, but of the two
 * readers only Deserialize tests the property ids against the formula engine. The searches see the
 * formulas as flat lists of items and give each hit as the id followed by numbers.
 */
#include "framework/script/script_data.h"

#include <algorithm>

#include "framework/script/formula_base.h"
#include "framework/script/script_engine.h"
#include "framework/core/vf_util.h"
#include "library/io/codecs/base64.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace framework {

using library::FormatError;
using library::StreamUtil;

namespace {

// In the order of ScriptType, whose value is the index here.
constexpr std::string_view KIND_NAMES[] = {"Formula", "If", "ElseIf", "Else", "EndIf", "Return"};

std::span<const Contents> GetContents(const ScriptCode& code) {
    return code.formula_ ? code.formula_->GetContents() : std::span<const Contents>();
}

bool IsProperty(const Contents& item, ContentsType type, int32_t id) {
    return item.Type == type && (id == -1 || item.Value == id);
}

// A text has no number.
int32_t GetNumber(const FormulaData& argument) {
    const FormulaValue value = ScriptEngine::GetFormulaEngine()._calculate(argument);
    // The order of the types matters: truth values, whole numbers and fractions come up to Single.
    // A text still yields 0, so that the arguments behind it keep their places.
    return value.GetType() <= FormulaValue::Type::Single ? value.ToInt() : 0;
}

void CheckProperties(const FormulaData& formula) {
    for (const Contents& item : formula.GetContents()) {
        const bool is_property = item.Type == ContentsType::Property || item.Type == ContentsType::Call;
        if (is_property && !ScriptEngine::GetFormulaEngine().HasProperty(static_cast<int32_t>(item.Value))) {
            throw FormatError("a script with the unknown property " + std::to_string(item.Value));
        }
        if (item.Arguments) std::ranges::for_each(*item.Arguments, CheckProperties);
    }
}

}  // namespace

// Deserialize must read the same order: type, a flag for the formula, the formula if there is one,
// rank.
void ScriptCode::Serialize(library::OutputStream& stream) const {
    StreamUtil::WriteByte(stream, static_cast<int32_t>(type_));
    StreamUtil::WriteBoolean(stream, formula_.has_value());
    if (formula_) formula_->Serialize(stream);
    StreamUtil::WriteByte(stream, rank_);
}

void ScriptCode::Deserialize(library::InputStream& stream) {
    const uint8_t type = StreamUtil::ReadUnsignedByte(stream);
    // Tested before the cast, since ToString uses the type as an index into KIND_NAMES.
    if (type > static_cast<uint8_t>(ScriptType::Return)) throw FormatError("script line " + std::to_string(type));
    type_ = static_cast<ScriptType>(type);
    // An object that is read into again must not keep its old formula.
    formula_.reset();
    if (StreamUtil::ReadBoolean(stream)) formula_.emplace().Deserialize(stream);
    rank_ = StreamUtil::ReadByte(stream);
}

std::string ScriptCode::ToString() const {
    std::string text;
    for (int32_t i = 0; i < rank_; ++i) text += "    ";
    text.append("[").append(KIND_NAMES[static_cast<std::size_t>(type_)]).append("] ");
    return text + (formula_ ? formula_->ToString() : "");
}

ScriptData::ScriptData(std::span<const int32_t> formula) : Codes{{ScriptType::Formula, FormulaData(formula), 0}} {}

ScriptData::ScriptData(std::span<const std::vector<int32_t>> formulas) {
    for (const std::vector<int32_t>& formula : formulas)
        Codes.push_back({ScriptType::Formula, FormulaData(formula), 0});
}

std::vector<std::vector<int32_t>> ScriptData::FindCalls(int32_t propertyId, bool all) const {
    std::vector<std::vector<int32_t>> calls;
    for (const ScriptCode& code : Codes) {
        // Calls in conditions and RETURN lines are not counted.
        if (code.type_ != ScriptType::Formula) continue;
        for (const Contents& item : GetContents(code)) {
            if (!IsProperty(item, ContentsType::Call, propertyId)) continue;
            std::vector<int32_t>& call = calls.emplace_back(1, static_cast<int32_t>(item.Value));
            if (item.Arguments) {
                // Arguments are calculated, so a call with 1+2 is listed with 3. The reference
                // into calls is used up before the next hit can move the vector.
                for (const FormulaData& argument : *item.Arguments) call.push_back(GetNumber(argument));
            }
            if (!all) return calls;
        }
    }
    return calls;
}

// Up to the next property that is read, all numbers belong to the one before.
std::vector<std::vector<int32_t>> ScriptData::FindReads(int32_t propertyId, bool all) const {
    std::vector<std::vector<int32_t>> reads;
    // Stays set across lines, until another property is read.
    bool open = false;
    const auto add_numbers = [&](std::span<const Contents> contents) {
        for (const Contents& item : contents) {
            if (item.Type == ContentsType::Integer) reads.back().push_back(static_cast<int32_t>(item.Value));
        }
    };
    for (const ScriptCode& code : Codes) {
        for (const Contents& item : GetContents(code)) {
            if (item.Type != ContentsType::Property) {
                if (open) add_numbers({&item, 1});
                continue;
            }
            // The first read is complete only now, since numbers behind it still belonged to it.
            if (open && !all) return reads;
            open = IsProperty(item, ContentsType::Property, propertyId);
            if (!open) continue;
            // In "アイテム(3)>=2" the property opens {11}, its argument adds 3, the operator is passed
            // over, and the 2 behind it is added: {11, 3, 2}.
            reads.emplace_back(1, static_cast<int32_t>(item.Value));
            if (!item.Arguments) continue;
            for (const FormulaData& argument : *item.Arguments) add_numbers(argument.GetContents());
        }
    }
    return reads;
}

std::vector<std::vector<int32_t>> ScriptData::Find(int32_t propertyId, bool all) const {
    std::vector<std::vector<int32_t>> calls = FindCalls(propertyId, all);
    // Reads count only where no call of the property was found.
    return calls.empty() ? FindReads(propertyId, all) : calls;
}

std::optional<std::vector<int32_t>> ScriptData::GetProperty(int32_t propertyId) const {
    const std::vector<std::vector<int32_t>> found = Find(propertyId, false);
    return found.empty() ? std::nullopt : std::optional(found.front());
}

std::vector<std::vector<int32_t>> ScriptData::GetProperties(int32_t propertyId) const { return Find(propertyId, true); }

void ScriptData::Serialize(library::OutputStream& stream) const {
    // The count is stored in one signed byte, which ends at 127.
    if (Length() > MAX_LINES) throw FormatError("a script of more than 127 lines");
    StreamUtil::WriteByte(stream, Length());
    for (const ScriptCode& code : Codes) code.Serialize(stream);
}

void ScriptData::Deserialize(library::InputStream& stream) {
    ReadCodes(stream);
    // Comes after the whole script is read, so when a property is refused the stream already
    // stands behind the script and Codes is already replaced.
    for (const ScriptCode& code : Codes) CheckProperties(code.formula_.value_or(FormulaData()));
}

void ScriptData::ReadCodes(library::InputStream& stream) {
    const int8_t lines = StreamUtil::ReadByte(stream);
    if (lines < 0) throw FormatError("a script of " + std::to_string(lines) + " lines");
    Codes.assign(static_cast<std::size_t>(lines), {});
    for (ScriptCode& code : Codes) code.Deserialize(stream);
}

std::string ScriptData::Pack() const {
    // UnPack takes the empty text back as a script without lines.
    if (IsEmpty()) return {};
    library::ByteArrayOutputStream stream;
    Serialize(stream);
    return VfUtil::Base64EncodePadding(std::move(stream).ToByteArray());
}

void ScriptData::UnPack(std::string_view source) {
    // Cleared first, so a text that cannot be decoded leaves no old lines behind.
    Codes.clear();
    if (source.empty()) return;
    const std::optional<library::Bytes> bytes = library::Base64::Decode(source);
    if (!bytes) throw FormatError("no compiled script: " + std::string(source));
    library::ByteArrayInputStream stream(*bytes);
    ReadCodes(stream);
}

std::string ScriptData::ToString() const {
    std::string text;
    for (const ScriptCode& code : Codes) text += (text.empty() ? "{" : "  {") + code.ToString() + "}";
    return text;
}

}  // namespace framework
