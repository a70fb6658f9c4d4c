#include "tools/art/town/catalogue.h"

#include <stdexcept>
#include <string>

#include "tools/art/town/models.h"

namespace art {

Sprite Thing(std::string_view name, bool turned) {
    for (const NamedModel& model : AllModels())
        if (model.name == name) return SpriteOf(turned ? model.build().Turned() : model.build());
    throw std::runtime_error("nothing is called " + std::string(name));
}

}  // namespace art
