// Counts what this program takes from the heap, for benchmarks of what should take nothing.
#pragma once

#include <cstddef>

std::size_t CountAllocations();  // since the start
