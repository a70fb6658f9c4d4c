// One use of a keyword in a script, with its arguments.
#pragma once

#include <cstdint>
#include <string>

#include "game/state/scripts/custom_formula.h"
#include "library/types/errors.h"

namespace game {

using library::Error;
LIBRARY_ERROR(ScriptError, Error);

// Asking for what the script has not given is a ScriptError that names the keyword.
class ScriptCall {
public:
    ScriptCall(int32_t id, CustomFormula::Values values, CustomArgs* args) : id_(id), values_(values), args_(args) {}

    int32_t Count() const { return static_cast<int32_t>(values_.size()); }
    const framework::FormulaValue& Value(int32_t index) const;
    int32_t Int(int32_t index) const { return Value(index).ToInt(); }
    int32_t IntOr(int32_t index, int32_t otherwise) const { return index < Count() ? Int(index) : otherwise; }
    template <class T>
    T& Row(int32_t index) const {
        return RowById<T>(Int(index));
    }
    template <class T>
    T& RowById(int32_t id) const {
        if (T* const row = T::FromId(id)) return *row;
        Fail("there is no row " + std::to_string(id));
    }

    CustomArgs* FindArgs() const { return args_; }  // null: the run is about nobody
    CustomArgs& Args() const;

    [[noreturn]] void Fail(const std::string& reason) const;

private:
    int32_t id_;
    CustomFormula::Values values_;
    CustomArgs* args_;
};

// The keyword SPECIAL, as a command and as a test.
void CallSpecial(const ScriptCall& call);
framework::FormulaValue ReadSpecial(const ScriptCall& call);

}  // namespace game
