// Event scripts: lines of formulas with IF, ELSE IF, ELSE, END IF and RETURN. In tables and saves they stand
// compiled.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/script/formula_data.h"

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

class IBaseData;

enum class ScriptType : uint8_t { Formula = 0, If = 1, ElseIf = 2, Else = 3, EndIf = 4, Return = 5 };

// One line.
struct ScriptCode {
    ScriptType type_ = ScriptType::Formula;
    std::optional<FormulaData> formula_;  // none behind a bare keyword
    int32_t rank_ = 0;                    // how many blocks it lies in

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);
    std::string ToString() const;
};

class ScriptData {
public:
    static constexpr int32_t MAX_LINES = 127;  // of a script that is stored

    std::vector<ScriptCode> Codes;
    IBaseData* BelongData = nullptr;  // the row that has it; null for scripts made while the program runs
    std::string_view BelongField;     // and the name of the field

    ScriptData() = default;
    explicit ScriptData(std::vector<ScriptCode> codes) : Codes(std::move(codes)) {}
    // A call of a property, by its id and its arguments, and several, one in a line.
    explicit ScriptData(std::span<const int32_t> formula);
    explicit ScriptData(std::span<const std::vector<int32_t>> formulas);

    int32_t Length() const { return static_cast<int32_t>(Codes.size()); }
    bool IsEmpty() const { return Codes.empty(); }
    static bool CheckEmpty(const std::shared_ptr<ScriptData>& script) { return !script || script->IsEmpty(); }

    // The calls of a property (−1: of any), each as the property's id and its arguments. When there is none,
    // the conditions that read it: "アイテム(3)>=2" gives {11, 3, 2}. The first one, or all.
    std::optional<std::vector<int32_t>> GetProperty(int32_t propertyId) const;
    std::vector<std::vector<int32_t>> GetProperties(int32_t propertyId) const;

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);  // refuses properties that the game does not have
    std::string Pack() const;                        // the stored form as a text for a cell; empty for an empty script
    void UnPack(std::string_view source);
    std::string ToString() const;

private:
    void ReadCodes(library::InputStream& stream);
    std::vector<std::vector<int32_t>> Find(int32_t propertyId, bool all) const;
    std::vector<std::vector<int32_t>> FindCalls(int32_t propertyId, bool all) const;
    std::vector<std::vector<int32_t>> FindReads(int32_t propertyId, bool all) const;
};

}  // namespace framework
