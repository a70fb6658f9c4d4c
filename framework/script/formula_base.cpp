/*
 * Keeps the list of properties that a formula language offers and supplies the defaults that a
 * language class falls back on. AddProperty turns the short argument descriptions into
 * ArgumentsInfo and stores the result in the formula object, while the name also goes into one map
 * shared by all languages. FindProperty and HasProperty look at the object's own list;
 * GetPropertyName reads the shared map and so needs no language object. The arguments object of a
 * run is written and read here too, around hooks that a derived class fills.
 */
#include "framework/script/formula_base.h"

#include <algorithm>
#include <map>

#include "framework/core/data/data_manager.h"
#include "library/io/streams/stream_util.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/text/letters.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"

namespace framework {

using ArgumentsInfo = PropertyFormat::ArgumentsInfo;

namespace {

// The names of all languages, for the texts of formulas.
std::map<int32_t, std::string>& PropertyNames() {
    // Built on first use, so a language object that is created during static initialisation
    // already finds the map.
    static std::map<int32_t, std::string> names;
    return names;
}

ArgumentsInfo MakeArgument(std::string_view kind) {
    ArgumentsInfo info{ArgumentsInfo::Type::Data};
    // The dots are taken off before the name is compared, so "s..." becomes a String with dot_
    // set.
    info.dot_ = kind.ends_with("...");
    if (info.dot_) kind.remove_suffix(3);
    const std::string name = library::ToLowerCase(kind);
    if (name == "i" || name == "int" || name == "integer") {
        info.type_ = ArgumentsInfo::Type::Integer;
    } else if (name == "s" || name == "str" || name == "string") {
        info.type_ = ArgumentsInfo::Type::String;
    } else if (name == "?") {
        info.type_ = ArgumentsInfo::Type::User;
    } else {
        // Uses the spelling as given, not the lower-case name: "Talk" looks for "data.Talk" and
        // then "data.TalkData". The table must already be known to DataManager when the property
        // is added, or this throws.
        const std::string table = "data." + std::string(kind);
        info.method_ = DataManager::FindTable(table);
        if (!info.method_) info.method_ = DataManager::FindTable(table + "Data");
        if (!info.method_) {
            throw library::ArgumentError("AddProperty で指定された " + std::string(kind) + " クラスが見つかりません。");
        }
    }
    return info;
}

PropertyFormat::Arguments MakeArguments(const char* kinds) {
    // No list at all is kept apart from a list, since nullptr means that the property takes no
    // argument list.
    if (!kinds) return std::nullopt;
    std::vector<ArgumentsInfo> arguments;
    for (const std::string& kind : library::SplitAll(kinds, ",")) {
        arguments.push_back(MakeArgument(library::Trim(kind)));
    }
    return arguments;
}

}  // namespace

bool PropertyFormat::EqualsName(std::string_view name) const { return library::StringEx::EqualsIgnoreCase(Name, name); }

void FormulaBase::AddProperty(int32_t id, std::string_view name, const char* callArgs, const char* getArgs) {
    propertyFormats_.push_back({id, std::string(name), MakeArguments(callArgs), MakeArguments(getArgs)});
    // A number registered twice, even by two languages, keeps the later name here, while
    // propertyFormats_ keeps both entries.
    PropertyNames()[id] = name;
}

const PropertyFormat* FormulaBase::FindProperty(std::string_view name) const {
    const auto property = std::find_if(propertyFormats_.begin(), propertyFormats_.end(),
                                       [&](const PropertyFormat& format) { return format.EqualsName(name); });
    // Points into the vector, so a later AddProperty can leave it dangling. Among equal names the
    // first one registered is found.
    return property == propertyFormats_.end() ? nullptr : &*property;
}

bool FormulaBase::HasProperty(int32_t id) const {
    return std::ranges::find(propertyFormats_, id, &PropertyFormat::Id) != propertyFormats_.end();
}

std::string FormulaBase::GetPropertyName(int32_t id) {
    const auto name = PropertyNames().find(id);
    return name == PropertyNames().end() ? std::to_string(id) : name->second;
}

const std::string& FormulaBase::LT(std::string_view text, std::string_view arg) {
    return library::Language::LT(text, arg);
}
const std::string& FormulaBase::LT(std::string_view text, int64_t arg) { return library::Language::LT(text, arg); }

// The end of the search: FormulaFront compares with its own arguments class first and then asks
// here.
std::shared_ptr<FormulaArgs> FormulaBase::MakeArgs(std::string_view class_name) const {
    return class_name == FormulaArgs::CLASS_NAME ? std::make_shared<FormulaArgs>() : nullptr;
}

// Reached when a language declares a "?" argument without overriding this.
FormulaValue FormulaBase::ReadPropertyArgument(int32_t /*id*/, int32_t /*index*/, std::string_view value,
                                               bool /*isCall*/) const {
    throw library::FormatError("プロパティ引数の解析に失敗しました : " + std::string(value));
}

void FormulaBase::ThrowCannotCall(int32_t id) {
    throw library::StateError("プロパティの実行に失敗しました : " + std::to_string(id));
}

void FormulaBase::ThrowCannotGet(int32_t id) {
    throw library::StateError("プロパティの取得に失敗しました : " + std::to_string(id));
}

// Deserialize reads this number and drops it, which keeps the hook at the right place in the
// stream. OnDeserialize must read exactly what OnSerialize wrote, because DelayScript puts its own
// data directly behind.
void FormulaArgs::Serialize(library::OutputStream& stream) {
    library::StreamUtil::WriteInt(stream, 0);
    OnSerialize(stream);
}

void FormulaArgs::Deserialize(library::InputStream& stream) {
    library::StreamUtil::ReadInt(stream);
    OnDeserialize(stream);
}

}  // namespace framework
