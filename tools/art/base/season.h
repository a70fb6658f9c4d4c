#pragma once

namespace art {

enum class Season { Spring, Summer, Autumn, Winter };

}  // namespace art
