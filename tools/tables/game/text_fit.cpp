// Texts are measured in the face of the screen. One that is too long would be shrunk there, or cut.
#include <stdexcept>

#include "engine/text/letters.h"
#include "library/types/text.h"
#include "tools/tables/game/table_checks.h"

namespace pack {

namespace {

// The width is in the units of Letters::Measure, and `font` is handed to it as it stands.
struct TextBox {
    int width, lines, font;
    bool wraps = true;  // false: the author breaks the lines, and each must fit
};

constexpr TextBox BALLOON{84, 1, 12}, NAME{108, 1, 10}, LONG_NAME{140, 1, 10}, FOOTER{190, 1, 10};

// The English box is the Japanese one unless it is given. In biwa.txt the Japanese has 4 lines
// broken by hand, while the English may wrap and has 5.
constexpr struct {
    const char *file, *column;
    TextBox japanese, english = japanese;
} BOXES[] = {
    {"talk.txt", "text", {172, 4, 12, false}},
    {"evtmsgs.txt", "text", {176, 3, 12, false}},
    {"biwa.txt", "text", {140, 4, 10, false}, {140, 5, 10}},
    {"manual.txt", "texts", {146, 7, 12, false}, {186, 7, 10}},
    {"areas.txt", "explain", FOOTER},
    {"charas.txt", "@name", NAME},
    {"chips.txt", "@name", NAME},
    {"chips.txt", "explain", FOOTER},
    {"chips.txt", "fukidashi", BALLOON},
    {"combinations.txt", "explain", {140, 1, 10}},
    {"competitions.txt", "@name", NAME},
    {"competitions.txt", "explain", {180, 2, 10, false}},
    {"gyoji.txt", "@name", NAME},
    {"gyoji.txt", "explain", {140, 2, 10, false}},
    {"items.txt", "@name", LONG_NAME},
    {"items.txt", "explain", FOOTER},
    {"items.txt", "useText", BALLOON},
    {"jobs.txt", "@name", NAME},
    {"jobs.txt", "explain", FOOTER},
    {"monsters.txt", "@name", NAME},
    {"monsters.txt", "feature", {76, 1, 10}},
    {"monsters.txt", "explain", FOOTER},
    {"quest.txt", "@name", LONG_NAME},
    {"quest.txt", "explain", {180, 3, 10, false}, {180, 3, 10}},
    {"specialty_towns.txt", "@name", NAME},
};

// What a reader sees: no tags, and in place of each argument a word of a usual length.
std::string AsShown(std::string_view text, bool english) {
    std::string shown;
    for (std::size_t open; (open = text.find('<')) != text.npos;) {
        // A tag that is not closed is taken to run to the end of the text, so the loop still moves
        // forward and ends.
        const std::size_t close = std::min(text.find('>', open), text.size() - 1);
        const std::string_view tag = text.substr(open + 1, close - open - 1);
        shown += text.substr(0, open);
        // "Hi <name>!<br>Bye" becomes "Hi Greengrocer!", a line break and "Bye". A tag of one
        // character, such as <0>, is an argument as well; the rest are dropped and take no width.
        if (tag == "br") shown += '\n';
        else if (tag == "name" || tag.size() == 1) shown += english ? "Greengrocer" : "手習い所";
        text.remove_prefix(close + 1);
    }
    return shown.append(text);
}

// Keeps one set of letters for the whole run and counts the lines that a text takes in its box.
class Ruler {
public:
    // What is wrong; empty when it fits.
    std::string Check(const std::string& shown, const TextBox& box) {
        int lines = 0;
        for (const std::string& line : library::SplitAll(shown, "\n")) {
            const int taken = CountLines(line, box);
            // Where lines may not wrap, or there is just one, the message can name the line that
            // is too wide. In other boxes the extra lines are added up and judged at the end.
            if (taken > 1 && (!box.wraps || box.lines == 1)) {
                // Adding 1 before cutting off the fraction keeps the printed width above the box:
                // 84.3 in a box of 84 is given as 85.
                return "\"" + line + "\" is " + std::to_string(static_cast<int>(letters_.Measure(line, box.font) + 1)) +
                       " wide, in a box of " + std::to_string(box.width);
            }
            lines += taken;
        }
        if (lines <= box.lines) return "";
        return "the text takes " + std::to_string(lines) + " lines, in a box of " + std::to_string(box.lines);
    }

private:
    int CountLines(const std::string& paragraph, const TextBox& box) {
        const auto fits = [&](const std::string& line) {
            return letters_.Measure(line, box.font) <= static_cast<float>(box.width);
        };
        int lines = 1;
        std::string line;
        for (const std::string& word : library::SplitAll(paragraph, " ")) {
            line += (line.empty() ? "" : " ") + word;
            if (fits(line)) continue;
            // A first word that is too wide by itself also counts a second line. This is how a
            // Japanese line without blanks is found to be too long.
            ++lines;
            line = word;
        }
        return lines;
    }

    engine::Letters letters_;
};

}  // namespace

void CheckTextsFit(const GameSources& sources) {
    Ruler ruler;
    // Findings are gathered instead of thrown one by one, so that a single run names each text
    // that has to be shortened.
    std::string findings;
    for (const auto& use : BOXES) {
        const TableSource& table = sources.GetTable(use.file);
        const std::size_t column = table.FindColumn(use.column);
        for (const TableSource::Row& row : table.rows) {
            const TableSource::Cell& cell = row.cells[column];
            for (const bool english : {false, true}) {
                const auto texts = library::SplitAll(english ? cell.english : cell.text, "\n");
                // A text is reported at the line with the same index in the cell, so the loop
                // stops where the lines do. An empty cell without lines is passed over.
                for (std::size_t i = 0; i < std::min(texts.size(), cell.lines.size()); ++i) {
                    const std::string fault =
                        ruler.Check(AsShown(texts[i], english), english ? use.english : use.japanese);
                    if (fault.empty()) continue;
                    findings += (findings.empty() ? "" : "\n") +
                                std::string(SourceError({table.file, cell.lines[i]}, fault).what());
                }
            }
        }
    }
    if (!findings.empty()) throw std::runtime_error(findings);
}

}  // namespace pack
