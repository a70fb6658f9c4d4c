/*
 * Turns the text of one table cell into a typed value, or into the pieces of a list. The overloads
 * of ReadPlain are chosen by the type of the target, enums go through a table of their member
 * names, and the two split functions differ in whether a comma can be part of a piece.
 */
#include "framework/core/data/cell_values.h"

#include <algorithm>

#include "framework/core/data/data_pointer.h"
#include "framework/script/formula_base.h"
#include "framework/script/script_data.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"

namespace framework {

using library::JFloat;
using library::JInteger;
using library::JLong;

// Only the number 1 is true; 0 and 2 are both false.
void ReadPlain(std::string_view cell, bool& value) { value = JInteger::ParseInt(cell) == 1; }
// Keeps the low 16 bits without a range check: 40000 becomes -25536.
void ReadPlain(std::string_view cell, int16_t& value) { value = static_cast<int16_t>(JInteger::ParseInt(cell)); }
void ReadPlain(std::string_view cell, int32_t& value) { value = JInteger::ParseInt(cell); }
void ReadPlain(std::string_view cell, int64_t& value) { value = JLong::ParseLong(cell); }
void ReadPlain(std::string_view cell, float& value) { value = JFloat::ParseFloat(cell); }
void ReadPlain(std::string_view cell, double& value) { value = JFloat::ParseFloat(cell); }
void ReadPlain(std::string_view cell, library::FixedFloat& value) { value = library::FixedFloat::Parse(cell); }
void ReadPlain(std::string_view cell, std::string& value) { value = DataPointer::TextDecode(cell); }
void ReadPlain(std::string_view cell, FormulaData& value) { value = Formula::Parse(cell); }

// Makes a new object each time, so others who share the old one keep it unchanged.
void ReadPlain(std::string_view cell, std::shared_ptr<ScriptData>& value) {
    value = std::make_shared<ScriptData>();
    value->UnPack(cell);
}

int32_t ReadEnum(std::string_view cell, const EnumInfo& info) {
    const std::string_view name = library::Trim(cell);
    const auto member = std::find_if(info.members.begin(), info.members.end(),
                                     [&](const EnumMember& known) { return known.name == name; });
    // A name wins over a number. A number is returned as it is, even if no member has that value.
    if (member != info.members.end()) return member->value;
    try {
        return JInteger::ParseInt(name);
    } catch (const library::Error&) {
        // Names the enum and the untrimmed cell, which the parser's own error could not both know.
        throw library::FormatError("no " + std::string(info.type) + ": " + std::string(cell));
    }
}

// The pieces are views into the cell, so its text must outlive them. An empty cell gives no
// pieces, but "a," gives "a" and an empty one.
std::vector<std::string_view> SplitList(std::string_view cell, char separator) {
    std::vector<std::string_view> pieces;
    if (cell.empty()) return pieces;
    pieces.reserve(static_cast<std::size_t>(std::count(cell.begin(), cell.end(), separator)) + 1);
    for (std::size_t end = cell.find(separator); end != cell.npos; end = cell.find(separator)) {
        pieces.push_back(cell.substr(0, end));
        cell.remove_prefix(end + 1);
    }
    pieces.push_back(cell);
    return pieces;
}

std::vector<std::string> SplitEscaped(std::string_view cell) {
    std::vector<std::string> pieces;
    const auto add = [&](std::string_view piece) { pieces.push_back(library::ReplaceAll(piece, "\\,", ",")); };
    std::size_t begin = 0;
    for (std::size_t comma = cell.find(','); comma != cell.npos; comma = cell.find(',', comma + 1)) {
        // The comma belongs to the piece, and begin stays where it is: "a\,b,c" gives "a,b" and
        // "c". The test for 0 prevents a look before the first character.
        if (comma > 0 && cell[comma - 1] == '\\') continue;
        add(cell.substr(begin, comma - begin));
        begin = comma + 1;
    }
    // Here "a," gives only "a", unlike in SplitList, while "a,,b" keeps its empty middle piece.
    if (begin < cell.size()) add(cell.substr(begin));  // behind a last comma there is nothing more
    return pieces;
}

}  // namespace framework
