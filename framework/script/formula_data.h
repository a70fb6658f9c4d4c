// Compiled formulas: operators, numbers, texts, arguments and properties of the game, each behind its operands.
// "a+1" is the sequence a 1 +. A formula never changes; copies share it.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace library {
class InputStream;
class OutputStream;
}  // namespace library

namespace framework {

enum class ContentsType : uint8_t {
    Operator = 0,
    Boolean = 1,
    Integer = 2,
    Long = 3,
    Single = 4,
    String = 5,    // a text of the text table
    Property = 6,  // reads a property of the game
    Call = 7,      // calls one
    Argument = 8,  // "$0": a number that the caller gives
};

struct Operator {
    static constexpr int32_t SUBSTITUTION = 0;
    static constexpr int32_t OR = 1;
    static constexpr int32_t AND = 2;
    static constexpr int32_t EQUAL = 3;
    static constexpr int32_t NOT_EQUAL = 4;
    static constexpr int32_t GREATER = 5;
    static constexpr int32_t GREATER_EQUAL = 6;
    static constexpr int32_t LESS = 7;
    static constexpr int32_t LESS_EQUAL = 8;
    static constexpr int32_t ADDITION = 9;
    static constexpr int32_t SUBTRACT = 10;
    static constexpr int32_t MULTIPLY = 11;
    static constexpr int32_t DIVISION = 12;
    static constexpr int32_t SURPLUS = 13;
    static constexpr int32_t NOT = 14;

    std::string_view Name;
    int32_t Priority;  // a higher one binds tighter
    bool Arithmetic;

    static const Operator data[15];                                    // by the numbers above
    static std::optional<int32_t> GetOperator(std::string_view name);  // its number
};

struct Contents;

class FormulaData {
public:
    // What can be stored. Whatever runs may be put off and saved, so larger formulas are refused at once.
    static constexpr int32_t MAX_ITEMS = 127;   // in a formula, and arguments of an item
    static constexpr int32_t MAX_NESTING = 32;  // formulas in arguments of formulas

    FormulaData() = default;  // the empty formula, which is false
    // A FormatError when an operator lacks an operand or something cannot be stored.
    explicit FormulaData(std::vector<Contents> contents);
    // The call of a property: its id, then the arguments.
    explicit FormulaData(std::span<const int32_t> formula);

    std::span<const Contents> GetContents() const;  // in the order of their evaluation
    bool IsEmpty() const { return !program_; }
    int32_t GetDepth() const;                                       // how many values its evaluation holds at once
    std::shared_ptr<const void> Share() const { return program_; }  // keeps the contents

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream) { *this = Read(stream, 0); }
    std::string Pack() const;  // the stored form as a text for a cell
    void UnPack(std::string_view text);
    std::string ToString() const;  // "a 1 +"

private:
    struct Program;

    static FormulaData Read(library::InputStream& stream, int32_t nesting);

    std::shared_ptr<const Program> program_;  // null: empty
};

// One item of a formula.
struct Contents {
    ContentsType Type = ContentsType::Integer;
    int64_t Value = 0;  // the number, or that of the operator, text, property or argument
    float Single = 0;   // of that type
    std::optional<std::vector<FormulaData>> Arguments = {};  // none differs from an empty list

    std::string ToString() const;  // with the names of properties
};

}  // namespace framework
