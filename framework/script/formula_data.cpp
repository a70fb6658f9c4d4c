/*
 * Holds a compiled formula as a list of items in postfix order, checks it, and converts it to
 * bytes, to Base64 text and to a readable form. The constructor that takes contents is the gate:
 * the one for plain numbers and Read both end in it, so the size limits and operand counts hold
 * for what they build as well. The checked items go into a shared program that is not changed
 * afterwards, together with the stack depth that evaluation needs. Writing and reading use paired
 * switches over the item type, which must stay in step.
 */
#include "framework/script/formula_data.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "framework/script/formula_base.h"
#include "framework/core/vf_util.h"
#include "library/io/codecs/base64.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/media/text_table.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"

namespace framework {

using library::FormatError;
using library::StreamUtil;
using library::TextTable;

namespace {

// Stands in the byte for the argument count and means no list, unlike 0, which is an empty list.
// Real counts end at 127, so the two cannot collide.
constexpr int32_t NO_ARGUMENTS = 255;

// Texts that were registered while the program ran have large numbers, which are stored below −1.
int64_t StoredText(int64_t id) { return id >= TextTable::USERHEAD ? -(id - TextTable::USERHEAD) - 2 : id; }
// The reverse of StoredText: USERHEAD + 5 is stored as -7 and comes back as USERHEAD + 5. -1 is
// left as it is in both directions.
int64_t TextOfStored(int64_t id) { return id < -1 ? TextTable::USERHEAD - id - 2 : id; }

template <class Stored>
bool Fits(int64_t value) {
    return value >= std::numeric_limits<Stored>::min() && value <= std::numeric_limits<Stored>::max();
}

// The ranges match the widths that WriteValue writes. Its casts do not check, so an item that
// passed here wrongly would be cut off without notice: property 40000, for instance, does not fit
// into 16 bits and is refused.
bool CanBeStored(const Contents& item) {
    switch (item.Type) {
    case ContentsType::Operator: return item.Value >= 0 && item.Value < std::ssize(Operator::data);
    case ContentsType::Integer: return Fits<int32_t>(item.Value);
    // The stored form has to fit, not the id: USERHEAD + 32766 becomes -32768 and passes, the next
    // one does not.
    case ContentsType::String: return Fits<int16_t>(StoredText(item.Value));
    case ContentsType::Property:
    case ContentsType::Call: return Fits<int16_t>(item.Value);
    case ContentsType::Argument: return Fits<int8_t>(item.Value);
    // Turns away type numbers above Argument, which a byte from a stream may hold.
    default: return item.Type <= ContentsType::Argument;
    }
}

void WriteValue(library::OutputStream& stream, const Contents& item) {
    switch (item.Type) {
    case ContentsType::Integer: StreamUtil::WriteInt(stream, static_cast<int32_t>(item.Value)); break;
    case ContentsType::Long: StreamUtil::WriteLong(stream, item.Value); break;
    case ContentsType::Single: StreamUtil::WriteFloat(stream, item.Single); break;
    case ContentsType::String: StreamUtil::WriteShort(stream, static_cast<int32_t>(StoredText(item.Value))); break;
    case ContentsType::Property:
    case ContentsType::Call: StreamUtil::WriteShort(stream, static_cast<int32_t>(item.Value)); break;
    // Operators, booleans and arguments take one byte.
    default: StreamUtil::WriteByte(stream, static_cast<int32_t>(item.Value)); break;
    }
}

void ReadValue(library::InputStream& stream, Contents& item) {
    switch (item.Type) {
    case ContentsType::Integer: item.Value = StreamUtil::ReadInt(stream); break;
    case ContentsType::Long: item.Value = StreamUtil::ReadLong(stream); break;
    case ContentsType::Single: item.Single = StreamUtil::ReadFloat(stream); break;
    case ContentsType::String: item.Value = TextOfStored(StreamUtil::ReadShort(stream)); break;
    case ContentsType::Property:
    case ContentsType::Call: item.Value = StreamUtil::ReadShort(stream); break;
    // An unknown type is read as one byte as well; the constructor of FormulaData refuses it
    // afterwards.
    default: item.Value = StreamUtil::ReadByte(stream); break;
    }
}

}  // namespace

// The position is the operator's number, which compiled formulas store and the evaluator switches
// on. Moving a row changes the meaning of formulas already stored; the constants in Operator must
// agree with the order.
const Operator Operator::data[15] = {
    {"=", 1, false}, {"||", 2, false}, {"&&", 3, false}, {"==", 4, false}, {"!=", 4, false},
    {">", 4, false}, {">=", 4, false}, {"<", 4, false},  {"<=", 4, false}, {"+", 5, true},
    {"-", 5, true},  {"*", 6, true},   {"/", 6, true},   {"%", 6, true},   {"!", 7, true},
};

std::optional<int32_t> Operator::GetOperator(std::string_view name) {
    const auto found =
        std::find_if(std::begin(data), std::end(data), [&](const Operator& o) { return o.Name == name; });
    // The distance from the start is the number, so "+" gives 9.
    return found == std::end(data) ? std::nullopt : std::optional(static_cast<int32_t>(found - data));
}

// Shared and constant, so an Evaluator can hold its own FormulaData and keep the items alive while
// a command replaces the original.
struct FormulaData::Program {
    std::vector<Contents> contents;
    int32_t depth = 0;
};

FormulaData::FormulaData(std::vector<Contents> contents) {
    // Leaves program_ null, which the accessors below present as no items and depth 0.
    if (contents.empty()) return;
    if (std::ssize(contents) > MAX_ITEMS) throw FormatError("a formula of more than 127 items");
    // Plays the evaluation through with heights alone. For 2 3 4 * + the height goes 1, 2, 3, 2,
    // 1, and the depth is 3.
    int32_t height = 0, depth = 0;
    for (const Contents& item : contents) {
        if (!CanBeStored(item)) throw FormatError("a formula with an item that is too large: " + item.ToString());
        // Both limits keep the counts within the single byte that Serialize writes for them.
        if (item.Arguments && std::ssize(*item.Arguments) > MAX_ITEMS) throw FormatError("more than 127 arguments");
        if (item.Type != ContentsType::Operator) {
            depth = std::max(depth, ++height);
            continue;
        }
        const bool one = item.Value == Operator::NOT;
        // The evaluator takes its operands from the stack without looking, so a missing one has to
        // be found here.
        if (height < (one ? 1 : 2)) throw FormatError("nothing beside " + item.ToString());
        if (!one) --height;
    }
    program_ = std::make_shared<const Program>(Program{std::move(contents), depth});
}

FormulaData::FormulaData(std::span<const int32_t> formula) {
    // The first number is the property, the rest are its arguments: 7, 3, 5 calls property 7 with
    // 3 and 5. At must come before subspan(1), as it throws for an empty span, on which subspan(1)
    // would be undefined.
    Contents call{ContentsType::Call, library::At(formula, 0)};
    // Makes the list even when no numbers follow, so the call then has an empty list and not none.
    call.Arguments.emplace();
    for (const int32_t argument : formula.subspan(1)) {
        call.Arguments->push_back(FormulaData(std::vector{Contents{ContentsType::Integer, argument}}));
    }
    *this = FormulaData(std::vector{std::move(call)});
}

// The span points into the program and is valid only as long as some FormulaData holds it.
std::span<const Contents> FormulaData::GetContents() const {
    return program_ ? std::span<const Contents>(program_->contents) : std::span<const Contents>();
}

int32_t FormulaData::GetDepth() const { return program_ ? program_->depth : 0; }

void FormulaData::Serialize(library::OutputStream& stream) const {
    const std::span<const Contents> contents = GetContents();
    StreamUtil::WriteByte(stream, static_cast<int32_t>(contents.size()));
    for (const Contents& item : contents) {
        StreamUtil::WriteByte(stream, static_cast<int32_t>(item.Type));
        WriteValue(stream, item);
        StreamUtil::WriteByte(stream, item.Arguments ? static_cast<int32_t>(item.Arguments->size()) : NO_ARGUMENTS);
        if (!item.Arguments) continue;
        // Arguments are whole formulas and are written by the same method, directly behind their
        // count.
        for (const FormulaData& argument : *item.Arguments) argument.Serialize(stream);
    }
}

FormulaData FormulaData::Read(library::InputStream& stream, int32_t nesting) {
    // Checked before anything is read, so a stream cannot drive the recursion deeper than
    // MAX_NESTING.
    if (nesting > MAX_NESTING) throw FormatError("formulas that lie too deep in others");
    const uint8_t count = StreamUtil::ReadUnsignedByte(stream);
    // The byte can hold up to 255, and the limit is applied before the items are allocated.
    if (count > MAX_ITEMS) throw FormatError("a formula of " + std::to_string(count) + " items");
    std::vector<Contents> contents(count);
    for (Contents& item : contents) {
        item.Type = static_cast<ContentsType>(StreamUtil::ReadUnsignedByte(stream));
        ReadValue(stream, item);
        const uint8_t arguments = StreamUtil::ReadUnsignedByte(stream);
        // Has to come before the limit check, which would otherwise refuse 255 as too many
        // arguments.
        if (arguments == NO_ARGUMENTS) continue;
        if (arguments > MAX_ITEMS) throw FormatError(std::to_string(arguments) + " arguments");
        item.Arguments.emplace();
        for (int32_t i = 0; i < arguments; ++i) item.Arguments->push_back(Read(stream, nesting + 1));
    }
    // Operand counts and value ranges are checked here for read items too, and for each nested
    // argument in its own call.
    return FormulaData(std::move(contents));
}

// An empty formula still gives a text, since Serialize writes its count of 0.
std::string FormulaData::Pack() const {
    library::ByteArrayOutputStream stream;
    Serialize(stream);
    return VfUtil::Base64EncodePadding(std::move(stream).ToByteArray());
}

void FormulaData::UnPack(std::string_view text) {
    const std::optional<library::Bytes> bytes = library::Base64::Decode(text);
    if (!bytes) throw FormatError("no compiled formula: " + std::string(text));
    library::ByteArrayInputStream stream(*bytes);
    Deserialize(stream);
}

std::string FormulaData::ToString() const {
    std::string text;
    // Shows the items in the order in which they are evaluated, so 2*3 appears as 2 3 *.
    for (const Contents& item : GetContents()) text += (text.empty() ? "" : " ") + item.ToString();
    return text;
}

std::string Contents::ToString() const {
    std::string text;
    switch (Type) {
    case ContentsType::Operator: text = library::At(Operator::data, Value).Name; break;
    case ContentsType::Boolean: text = Value == 1 ? "true" : "false"; break;
    case ContentsType::Single: text = library::JString::ValueOf(Single); break;
    // A text that the table does not have is shown as empty quotes.
    case ContentsType::String: text = "\"" + TextTable::Get(static_cast<int32_t>(Value)).value_or("") + "\""; break;
    case ContentsType::Property:
    case ContentsType::Call: text = FormulaBase::GetPropertyName(static_cast<int32_t>(Value)); break;
    case ContentsType::Argument: text = "$"; break;
    // Whole numbers end up here, and so do unknown types, which lets the constructor name a
    // refused item in its message.
    default: text = std::to_string(Value); break;
    }
    // An empty list still prints its brackets, which tells it apart from an item without a list.
    if (!Arguments) return text;
    text += "(";
    for (std::size_t i = 0; i < Arguments->size(); ++i) text += (i ? "," : "") + (*Arguments)[i].ToString();
    return text + ")";
}

}  // namespace framework
