#pragma once

#include <cstdint>

namespace game::screens {

int32_t CountLaboratoryWork();  // that is offered there, or under way

}  // namespace game::screens
