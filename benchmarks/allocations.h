// Counts what the calling thread takes from the heap, for benchmarks of what should take nothing.
#pragma once

#include <cstddef>

std::size_t CountAllocations();  // since it began
