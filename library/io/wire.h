// How each kind of value is stored. See StreamUtil::WriteObject.
#pragma once

#include "library/io/stream_util.h"

namespace library {}
