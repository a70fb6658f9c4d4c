// The formula language: conditions and commands of tables and scripts, such as "price*2<お金". Texts are
// compiled once and evaluated as often as needed, which takes memory from the heap only for texts.
//
// The game says what scripts can read and do:
//
//     class CustomFormula : public FormulaFront<CustomFormula, CustomArgs> {
//     public:
//         CustomFormula() {
//             AddProperty(MONEY, "お金", "i", nullptr);             // [お金]100   お金>=100
//             AddProperty(TALK, "会話", "Talk,s...", nullptr);      // [会話]はじまり,こんにちは
//         }
//         FormulaValue GetProperty(int32_t id, Values arguments, CustomArgs* args) override;
//         void CallProperty(int32_t id, Values value, CustomArgs* args) override;
//     };
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/data/data_pointer.h"
#include "framework/script/formula_args.h"
#include "framework/script/formula_data.h"
#include "framework/script/formula_value.h"
#include "framework/script/property_format.h"

namespace framework {

class FormulaBase {
public:
    static constexpr int32_t Version = 0;
    using Values = std::span<const FormulaValue>;  // At(values, 1) throws when there are fewer
    using Argi = std::span<const int32_t>;         // for "$0", "$1" …; a missing one is 0

    virtual ~FormulaBase() = default;

    // A text that cannot be compiled is an Error with a text for the developer. Parse on one thread at a time.
    FormulaData _parse(std::string_view expression) const;
    FormulaValue _calculate(const FormulaData& data, FormulaArgs* args = nullptr, Argi argi = {});
    FormulaValue _calculate(std::string_view expression, FormulaArgs* args = nullptr, Argi argi = {}) {
        return _calculate(_parse(expression), args, argi);
    }
    // A command, whose value nobody wants: the property that it assigns need not be readable.
    void _execute(const FormulaData& data, FormulaArgs* args = nullptr, Argi argi = {});

    const std::vector<PropertyFormat>& GetPropertyFormats() const { return propertyFormats_; }
    const PropertyFormat* FindProperty(std::string_view name) const;  // null: there is none
    bool HasProperty(int32_t id) const;
    static std::string GetPropertyName(int32_t id);  // its number when nobody registered it

    // A translated text, for properties that make texts.
    static const std::string& LT(std::string_view text, std::string_view arg);
    static const std::string& LT(std::string_view text, int64_t arg);

    // A new object of the class that a save names; null when this language does not use it.
    virtual std::shared_ptr<FormulaArgs> MakeArgs(std::string_view class_name) const;

    // Its call only opens a form. What that announces is done when it closes, and so may be called again until then.
    virtual bool IsNotice(int32_t /*property*/) const { return false; }

protected:
    // Arguments are "i" for a number, "s" for a text, "?" for what ReadPropertyArgument reads, or a data table,
    // whose rows are then given by name. The last may end in "..." and so stand for all that follow. nullptr:
    // no argument list.
    void AddProperty(int32_t id, std::string_view name, const char* callArgs, const char* getArgs);

    virtual FormulaValue ReadPropertyArgument(int32_t id, int32_t index, std::string_view value, bool isCall) const;
    virtual void InvokeCallProperty(int32_t id, Values value, FormulaArgs* args) = 0;
    virtual FormulaValue InvokeGetProperty(int32_t id, Values arguments, FormulaArgs* args) = 0;

    [[noreturn]] static void ThrowCannotCall(int32_t id);
    [[noreturn]] static void ThrowCannotGet(int32_t id);

private:
    class Parser;
    class Evaluator;

    std::vector<PropertyFormat> propertyFormats_;
};

// What a formula class derives from: T1 is the class itself, T2 its arguments.
template <class T1, class T2>
class FormulaFront : public FormulaBase {
public:
    static T1& instance() {
        static T1 formula;
        return formula;
    }
    static FormulaData Parse(std::string_view expression) { return instance()._parse(expression); }
    static FormulaData Read(DataPointer& p) { return Parse(p.Read()); }  // of a cell
    static FormulaValue Calculate(std::string_view expression, FormulaArgs* args = nullptr, Argi argi = {}) {
        return instance()._calculate(expression, args, argi);
    }
    static FormulaValue Calculate(const FormulaData& data, FormulaArgs* args = nullptr, Argi argi = {}) {
        return instance()._calculate(data, args, argi);
    }

    std::shared_ptr<FormulaArgs> MakeArgs(std::string_view class_name) const override {
        if (class_name == T2::CLASS_NAME) return std::make_shared<T2>();
        return FormulaBase::MakeArgs(class_name);
    }

protected:
    // By the number of the property. No arguments in the text, no values here.
    virtual void CallProperty(int32_t id, Values /*value*/, T2* /*args*/) { ThrowCannotCall(id); }
    virtual FormulaValue GetProperty(int32_t id, Values /*arguments*/, T2* /*args*/) { ThrowCannotGet(id); }

private:
    void InvokeCallProperty(int32_t id, Values value, FormulaArgs* args) final { CallProperty(id, value, Cast(args)); }
    FormulaValue InvokeGetProperty(int32_t id, Values arguments, FormulaArgs* args) final {
        return GetProperty(id, arguments, Cast(args));
    }
    static T2* Cast(FormulaArgs* args) {
        T2* const own = dynamic_cast<T2*>(args);
        if (args && !own) throw library::CastError(args->ClassName());
        return own;
    }
};

// The language without any property, for the formulas in data tables.
class Formula final : public FormulaFront<Formula, FormulaArgs> {};

}  // namespace framework
