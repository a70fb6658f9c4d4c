#!/usr/bin/env python3
"""Writes the tables of library/types/text that come from published character sets:
shift_jis.inc and letters.inc. Run it from the root of the repository."""
import sys
import unicodedata

HEAD = "// Made by tools/make_text_tables.py.\n"


def write(name, lines):
    with open(f"library/types/text/{name}", "w", encoding="utf-8") as file:
        file.write(HEAD + "\n".join(lines) + "\n")


def wrap(cells, width=118):
    """Joins cells with commas in lines of at most that width."""
    lines, line = [], "    "
    for cell in cells:
        if len(line) + len(cell) + 2 > width:
            lines.append(line.rstrip())
            line = "    "
        line += cell + ", "
    return lines + [line.rstrip()]


def shift_jis():
    """Code page 932 without its area for the user's own characters, as runs of codes."""
    codes = {}
    for code in range(1, 0xFD00):
        if code in (0x80, 0xA0) or 0xFD <= code <= 0xFF or 0xF040 <= code <= 0xF9FC:
            continue
        try:
            text = (bytes([code]) if code < 0x100 else code.to_bytes(2, "big")).decode("cp932")
        except UnicodeDecodeError:
            continue
        if len(text) == 1:
            codes[code] = ord(text)
    runs = []
    for code in sorted(codes):
        if runs and runs[-1][1] == code - 1:
            runs[-1][1] = code
        else:
            runs.append([code, code])
    units, rows = [], []
    for first, last in runs:
        rows.append(f"{{0x{first:04X}, 0x{last:04X}, {len(units)}}}")
        units += [f"0x{codes[code]:04X}" for code in range(first, last + 1)]
    write("shift_jis.inc",
          ["// First code, last code, where its characters begin in SJIS_CHARACTERS.",
           "constexpr SjisRange SJIS_RANGES[] = {"] + wrap(rows) + ["};", "",
           "constexpr uint16_t SJIS_CHARACTERS[] = {"] + wrap(units) + ["};"])


def steps(values):
    """Packs {character: value} into (first, last, step, value) with step 1 or 2."""
    rows = []
    for character in sorted(values):
        for row in rows[-2:]:
            step = character - row[1]
            if row[3] == values[character] and step in (1, 2) and row[2] in (0, step):
                row[1], row[2] = character, step
                break
        else:
            rows.append([character, character, 0, values[character]])
    return sorted((first, last, step or 1, value) for first, last, step, value in rows)


def letters():
    everything = [chr(c) for c in range(sys.maxunicode + 1) if not 0xD800 <= c < 0xE000]

    def kind(category):
        return {ord(c): 0 for c in everything if unicodedata.category(c) == category}

    def mapped(change):
        return {ord(c): ord(change(c)) - ord(c) for c in everything if len(change(c)) == 1 and change(c) != c}

    tables = {"DIGITS": kind("Nd"), "LOWER_CASE": kind("Ll"), "UPPER_CASE": kind("Lu"),
              "TO_LOWER": mapped(str.lower), "TO_UPPER": mapped(str.upper)}
    lines = ["// First character, last character, every how many, how far away the other case is."]
    for name, values in tables.items():
        rows = [f"{{0x{first:X}, 0x{last:X}, {step}, {value}}}" for first, last, step, value in steps(values)]
        lines += [f"constexpr LetterRange {name}[] = {{"] + wrap(rows) + ["};"]
    write("letters.inc", lines)


shift_jis()
letters()
