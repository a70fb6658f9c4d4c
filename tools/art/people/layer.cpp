#include "tools/art/people/layer.h"

#include <stdexcept>
#include <string>

#include "tools/art/base/chance.h"
#include "tools/art/base/typed.h"

namespace art {
namespace {

constexpr std::string_view TRIPLETS = "zsSghH1aA2bB3cC4dDvwWnmMqpPkyYjrRilLftT";

int IndexOf(char letter) {  // of the material; -1 for single letters
    const std::size_t at = TRIPLETS.find(letter);
    return at == TRIPLETS.npos ? -1 : int(at / 3);
}

// The light must not flip with the shape: the tones of every run of one material turn back.
std::string Relit(std::string row) {
    for (std::size_t i = 0; i < row.size();) {
        const int material = IndexOf(row[i]);
        std::size_t end = i + 1;
        while (end < row.size() && material >= 0 && IndexOf(row[end]) == material) ++end;
        std::reverse(row.begin() + long(i), row.begin() + long(end));
        i = end;
    }
    return row;
}

bool IsWoven(Pattern pattern, Point p) {
    switch (pattern) {
    case Pattern::Dots: return (p.y & 1) == 0 && ((p.x + (p.y & 2)) & 3) == 0;
    case Pattern::Stripes: return (p.x & 1) == 0;
    case Pattern::Bands: return Wrap(p.y, 3) == 0;
    case Pattern::Check: return ((p.x ^ p.y) & 1) == 0;
    case Pattern::Waves: return Wrap(p.y + ((p.x >> 1) & 1), 3) == 0;
    default: return false;
    }
}

struct Dot {
    Point at;
    Colour colour;
};

std::vector<Dot> DotsOf(const Art& art, const Dyes& dyes, const Placing& how) {
    std::vector<Dot> dots;
    const Point grip = how.quarter_turns ? GripOf(art) : Point{};
    const auto rows = RowsOf(art.rows, how.frame);
    for (int y = 0; y < int(rows.size()); ++y) {
        const std::string row =
            how.mirrored ? Relit(std::string(rows[std::size_t(y)])) : std::string(rows[std::size_t(y)]);
        for (int x = 0; x < int(row.size()); ++x) {
            const char letter = row[std::size_t(x)];
            Point p{art.x + x, art.y + y};
            const bool pattern = (letter == 'a' || letter == 'A') && IsWoven(dyes.pattern, p);
            for (int turn = 0; turn < (how.quarter_turns & 3); ++turn)
                p = {grip.x - (p.y - grip.y), grip.y + (p.x - grip.x)};
            p = p + how.at;
            if (const Colour c = pattern ? dyes.c[3] : Dyed(letter, dyes))
                dots.push_back({{how.mirrored ? -p.x : p.x, p.y}, c});
        }
    }
    return dots;
}

}  // namespace

Ramp MaterialOf(char letter, const Dyes& d) {
    const Ramp ramps[] = {d.skin,
                          d.hair,
                          d.a,
                          d.b,
                          d.c,
                          d.d,
                          ramp::wood,
                          ramp::iron,
                          ramp::white,
                          ramp::straw,
                          ramp::red,
                          ramp::green,
                          ramp::gold.Paler()};
    const int material = IndexOf(letter);
    return material < 0 ? ramp::soot : ramps[material];
}

Colour Dyed(char letter, const Dyes& dyes) {
    switch (letter) {
    case '#': return Ink;
    case 'x': return Coral;
    case 'o': return RedDark;
    case '!': return dyes.skin[0];
    case '@':
    case '.':
    case ' ': return Clear;
    }
    const std::size_t at = TRIPLETS.find(letter);
    if (at == TRIPLETS.npos) throw std::logic_error(std::string("unknown letter ") + letter);
    return MaterialOf(letter, dyes)[int(at % 3) + 2];
}

Point GripOf(const Art& art) {
    const auto rows = RowsOf(art.rows);
    for (int y = 0; y < int(rows.size()); ++y)
        if (const std::size_t x = rows[std::size_t(y)].find('@'); x != std::string_view::npos)
            return {art.x + int(x), art.y + y};
    throw std::logic_error("nothing to grip");
}

void Shade(Picture& p, int x, int y) {
    if (const Place place = PlaceOf(p.At(x, y)); p.At(x, y) && place.tone > 2) p.Put(x, y, place.ramp[place.tone - 1]);
}

void Stamp(Picture& p, const Art& art, const Dyes& dyes, const Placing& how) {
    const std::vector<Dot> dots = DotsOf(art, dyes, how);
    if (how.casts) {
        Picture own(p.Width(), p.Height(), p.Origin()), shaded = own;
        for (const Dot& d : dots) own.Put(d.at.x, d.at.y, Ink);
        for (const Dot& d : dots)
            for (Point below : {d.at + Point{1, 0}, d.at + Point{0, 1}})
                if (!own.At(below.x, below.y) && !shaded.At(below.x, below.y)) {
                    shaded.Put(below.x, below.y, Ink);
                    Shade(p, below.x, below.y);
                }
    }
    for (const Dot& d : dots) {
        if (!p.Inside(d.at.x, d.at.y)) throw std::logic_error("a layer leaves the picture: " + std::string(art.rows));
        p.Put(d.at.x, d.at.y, d.colour);
    }
}

}  // namespace art
