#include "tools/art/town/catalogue.h"

#include <array>
#include <stdexcept>

#include "tools/art/town/film.h"

namespace art {

const std::vector<Entry>& Catalogue() {
    static const std::vector<Entry> all = [] {
        std::vector<Entry> entries;
        for (const NamedModel& m : AllModels()) {
            const std::string name(m.name);
            if (m.kind != Kind::Row) {
                entries.push_back({name, &m, {}});
                continue;
            }
            entries.push_back({name + "_start", &m, {-1e9, CELL}});
            entries.push_back({name + "_middle", &m, {CELL, 2 * CELL}});
            entries.push_back({name + "_end", &m, {2 * CELL, 1e9}});
        }
        return entries;
    }();
    return all;
}

const Sprite& Thing(std::string_view name, bool turned) {
    static const std::vector<std::array<Sprite, 2>> drawn = [] {
        std::vector<std::array<Sprite, 2>> all(Catalogue().size());
        InParallel(int(all.size()) * 2, [&](int i) {
            const Entry& e = Catalogue()[std::size_t(i / 2)];
            const Model m = e.model->build();
            Slice slice = e.slice;
            slice.alongY = i % 2;
            all[std::size_t(i / 2)][std::size_t(i % 2)] = SpriteOf(i % 2 ? m.Turned() : m, slice);
        });
        return all;
    }();
    for (std::size_t i = 0; i < drawn.size(); ++i)
        if (Catalogue()[i].name == name) return drawn[i][turned];
    throw std::runtime_error("nothing is called " + std::string(name));
}

}  // namespace art
