// The marks that displayed texts carry, as far as a translation must know them: "<po=c>" at the beginning is
// where the text stands, "<co=ff0000>…</co>" its colour, "<br>" a new line.
#pragma once

#include <string>
#include <string_view>

namespace library {

// "<po=…>" at the beginning, or nothing.
std::string_view GetPositionMark(std::string_view text);

std::string_view WithoutPositionMark(std::string_view text);  // "<po=c>a" becomes "a"
std::string RemovePositionMarks(std::string_view text);       // all of them, and their ends

// "</co>" at the end, or nothing.
std::string_view GetClosingMark(std::string_view text);

// Colours are written as "<co=3C64C8>", "<co=3c64c8>" or "<co=60,100,200>".
std::string LowerColorMarks(std::string_view text);      // only those written with capitals and digits
std::string ToHexColorMarks(std::string_view text);      // all in the second way
std::string ToDecimalColorMarks(std::string_view text);  // those of the second way in the third
std::string AdjustMacroScope(std::string_view src);      // closes colours, sizes and styles that are open
std::string LineBreaksToMarks(std::string_view text);    // "<br>"

}  // namespace library
