// Reads the text of an event script.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "framework/script/script_data.h"

namespace framework {

class FormulaBase;

class ScriptParser {
public:
    // With `conditions` plain lines are terms that must all be true.
    ScriptParser(const FormulaBase& formula, bool conditions) : formula_(formula), conditions_(conditions) {}

    std::shared_ptr<ScriptData> Parse(std::string_view source);

    // For those who tell an author of mistakes: gets each line before it is compiled.
    using Check = std::function<void(ScriptType type, std::string_view formula)>;
    void SetCheck(Check check) { check_ = std::move(check); }
    int32_t GetLine() const { return line_; }  // of the source, from 1

private:
    void ReadLine(std::string_view line);
    void AddLine(ScriptType type, std::string_view text);
    void AddTerms();  // as a RETURN
    void SetRanks();

    std::string ExpandBrackets(std::string_view term) const;
    std::string ExpandComparison(std::string& term) const;

    const FormulaBase& formula_;
    const bool conditions_;
    Check check_;
    int32_t line_ = 1;
    std::string terms_;  // that wait for their RETURN
    std::vector<ScriptCode> codes_;
};

}  // namespace framework
