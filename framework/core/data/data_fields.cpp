/*
 * Spells an enumeration's type as saves do: "QuestData::Types" becomes "data.QuestData+Types".
 */
#include "framework/core/data/data_fields.h"

#include "library/types/text.h"

namespace framework::field {

std::string EnumName(const EnumInfo& info) { return "data." + library::ReplaceAll(info.type, "::", "+"); }

}  // namespace framework::field
