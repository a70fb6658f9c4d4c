// Evaluates compiled formulas.
#include <array>

#include "framework/script/formula_base.h"
#include "framework/ui/debug.h"
#include "library/io/log.h"
#include "library/media/text_table.h"

namespace framework {

namespace {

// As many values as a formula holds at once. Only unusual ones take memory from the heap.
class ValueStack {
public:
    // Up to four values stay inside the object; a fifth moves them all to far_. That is sized once
    // and does not grow, so values_ stays valid.
    explicit ValueStack(std::size_t size) {
        if (size <= near_.size()) return;
        far_.resize(size);
        values_ = far_.data();
    }
    // values_ may point into this object's own near_, and a copied pointer would still refer to
    // the old object.
    ValueStack(const ValueStack&) = delete;
    ValueStack& operator=(const ValueStack&) = delete;
    FormulaValue& operator[](std::size_t i) { return values_[i]; }
    FormulaBase::Values First(std::size_t count) const { return {values_, count}; }

private:
    std::array<FormulaValue, 4> near_;
    std::vector<FormulaValue> far_;
    FormulaValue* values_ = near_.data();
};

}  // namespace

// Works through the items in postfix order. Operands are pushed unevaluated and get their value
// when an operator or the end of the formula needs it, which is how an assignment can still see
// the property on its left.
class FormulaBase::Evaluator {
public:
    Evaluator(FormulaBase& formula, const FormulaData& data, FormulaArgs* args, Argi argi)
        : formula_(formula), data_(data), args_(args), argi_(argi) {}

    // A statement wants no result: what it assigned is not read again.
    FormulaValue Run(bool statement) {
        const std::span<const Contents> contents = data_.GetContents();
        // An empty formula gives false and is not an error.
        if (contents.empty()) return false;
        if (contents.size() == 1) return Finish(FormulaValue(contents[0]));

        // The constructor of FormulaData worked out this depth and refused operators without
        // enough operands, so the indexes below stay inside the stack without a check.
        ValueStack stack(static_cast<std::size_t>(data_.GetDepth()));
        std::size_t height = 0;
        for (const Contents& item : contents) {
            if (item.Type != ContentsType::Operator) {
                stack[height++] = FormulaValue(item);
            } else if (item.Value == Operator::NOT) {
                // The result takes the place of its operand, so the height stays the same.
                Negate(stack[height - 1], height);
            } else {
                Apply(static_cast<int32_t>(item.Value), stack[height - 2], stack[height - 1], height);
                // The result lies in the left operand's place. For 2 3 4 * + the height reaches 3,
                // then * leaves 12 in the second place and + leaves 14 in the first.
                --height;
            }
        }
        const Contents& last = contents.back();
        // The left side is still the property here, and Finish would read it. That would throw for
        // a property that can be assigned but not read.
        if (statement && last.Type == ContentsType::Operator && last.Value == Operator::SUBSTITUTION) return false;
        return Finish(std::move(stack[0]));
    }

private:
    FormulaValue Finish(FormulaValue value) {
        // Needed for a formula of one item, which no operator has evaluated, and for a property
        // that was just assigned, which is read back here.
        Determine(value);
        value.Keep(data_);
        return value;
    }

    void Negate(FormulaValue& value, std::size_t height) {
        Determine(value);
        if (Debug::Script) Trace(height, "! " + value.ToString());
        value = !value.ToBoolean();
    }

    void Apply(int32_t number, FormulaValue& left, FormulaValue& right, std::size_t height) {
        // The left side of an assignment must stay an item; evaluated, it would be a plain value
        // and Assign could not tell which property to call.
        if (number != Operator::SUBSTITUTION) Determine(left);
        // Both sides are evaluated before the operator is looked at, so || and && do not spare the
        // right side: its properties are read and its commands run even when the left side decides
        // the result.
        Determine(right);
        if (number == Operator::SUBSTITUTION) return Assign(left, right, height);
        if (Debug::Script) {
            Trace(height, left.ToString() + " " + std::string(Operator::data[number].Name) + " " + right.ToString());
        }
        // NOT and SUBSTITUTION have no case, as Run and the lines above have dealt with them.
        switch (number) {
        case Operator::OR: left = left.ToBoolean() || right.ToBoolean(); break;
        case Operator::AND: left = left.ToBoolean() && right.ToBoolean(); break;
        case Operator::EQUAL: left = left == right; break;
        case Operator::NOT_EQUAL: left = !(left == right); break;
        case Operator::GREATER: left = left > right; break;
        case Operator::GREATER_EQUAL: left = left >= right; break;
        case Operator::LESS: left = left < right; break;
        case Operator::LESS_EQUAL: left = left <= right; break;
        case Operator::ADDITION: left.Addition(right); break;
        case Operator::SUBTRACT: left.Subtract(right); break;
        case Operator::MULTIPLY: left.Multiply(right); break;
        case Operator::DIVISION: left.Division(right); break;
        case Operator::SURPLUS: left.Surplus(right); break;
        }
    }

    // Calls a property with the one value; the left side stays that property.
    void Assign(FormulaValue& left, FormulaValue& right, std::size_t height) {
        const Contents* const item = left.GetContents();
        // Without a property on the left nothing is called and the right value just takes its
        // place: 1=2 gives 2.
        if (!item || (item->Type != ContentsType::Property && item->Type != ContentsType::Call)) {
            if (Debug::Script) Trace(height, right.ToString());
            left = right;
            return;
        }
        if (Debug::Script) library::Log::Info(" Call " + item->ToString());
        right.Keep(data_);
        formula_.InvokeCallProperty(static_cast<int32_t>(item->Value), Values(&right, 1), args_);
    }

    // Evaluates an item. A command stays as it is: it has no value.
    void Determine(FormulaValue& value) {
        const Contents* const item = value.GetContents();
        // No item means that the value is already worked out, so the result of an operator passes
        // through Finish without being evaluated again.
        if (!item) return;
        switch (item->Type) {
        case ContentsType::Boolean: value = item->Value != 0; break;
        case ContentsType::Integer:
        case ContentsType::Long: value = item->Value; break;
        case ContentsType::Single: value = item->Single; break;
        case ContentsType::String: value = library::TextTable::Get(static_cast<int32_t>(item->Value)); break;
        case ContentsType::Argument: value = GetArgument(item->Value); break;
        // Properties and calls end up here. Operators do not, because Run never pushes them.
        default: Invoke(*item, value); break;
        }
    }

    int32_t GetArgument(int64_t index) const {
        // With two numbers in argi_, "$1" gives the second and "$2" gives 0. A negative index
        // gives 0 too.
        return index >= 0 && index < std::ssize(argi_) ? argi_[static_cast<std::size_t>(index)] : 0;
    }

    void Invoke(const Contents& item, FormulaValue& value) {
        const std::size_t count = item.Arguments ? item.Arguments->size() : 0;
        ValueStack arguments(count);
        for (std::size_t i = 0; i < count; ++i) {
            // Each argument is a formula of its own, evaluated from left to right with the same
            // args_ and argi_ and with a stack of its own, before the property is called.
            arguments[i] = formula_._calculate((*item.Arguments)[i], args_, argi_);
        }
        const auto id = static_cast<int32_t>(item.Value);
        if (item.Type == ContentsType::Property) {
            value = formula_.InvokeGetProperty(id, arguments.First(count), args_);
            if (Debug::Script) library::Log::Info(" Get " + item.ToString() + " -> " + value.ToString());
        } else {
            formula_.InvokeCallProperty(id, arguments.First(count), args_);
            if (Debug::Script) library::Log::Info(" Call " + item.ToString());
        }
    }

    static void Trace(std::size_t height, const std::string& step) {
        // The number is the left operand's place: height 2 prints [0]. A negation at height 1
        // prints [-1], so the height is made signed before the subtraction.
        library::Log::Info(" [" + std::to_string(static_cast<int64_t>(height) - 2) + "] = " + step);
    }

    FormulaBase& formula_;
    const FormulaData data_;  // a command may replace the script that it stands in
    FormulaArgs* const args_;
    const Argi argi_;
};

FormulaValue FormulaBase::_calculate(const FormulaData& data, FormulaArgs* args, Argi argi) {
    // A new Evaluator for each call keeps nested evaluations apart, as when a property calculates
    // another formula.
    return Evaluator(*this, data, args, argi).Run(false);
}

void FormulaBase::_execute(const FormulaData& data, FormulaArgs* args, Argi argi) {
    Evaluator(*this, data, args, argi).Run(true);
}

}  // namespace framework
