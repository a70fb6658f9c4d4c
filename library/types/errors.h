// The errors of the program. What would be a caught error elsewhere must never be undefined behaviour:
// At and Deref check and throw.
#pragma once

#include <cstddef>
#include <memory>
#include <stdexcept>
#include <string>

#include "engine/system/main_thread.h"

namespace library {

using engine::ThreadAbort;  // ends a worker's thread; no Error, and caught only in its entry function

class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message = "") : std::runtime_error(message) {}
    virtual const char* Name() const { return "Error"; }
};

// A class of errors with its own name; only the catch clauses tell them apart.
#define LIBRARY_ERROR(Class, Base)                           \
    class Class : public Base {                              \
    public:                                                  \
        using Base::Base;                                    \
        const char* Name() const override { return #Class; } \
    }

LIBRARY_ERROR(ArgumentError, Error);
LIBRARY_ERROR(RangeError, ArgumentError);  // outside a list or a text
LIBRARY_ERROR(ArithmeticError, Error);     // no result, as for the direction of nothing
LIBRARY_ERROR(NullError, Error);           // nothing where something is needed
LIBRARY_ERROR(CastError, Error);           // another type than was asked for
LIBRARY_ERROR(StateError, Error);          // not now
LIBRARY_ERROR(FormatError, Error);         // bytes or text that cannot be read
LIBRARY_ERROR(IoError, Error);
LIBRARY_ERROR(EOFException, IoError);  // the data ends too early

// Where the program was. As a default argument it is the line of the call, so that a log says whose index was wrong.
struct CallPlace {
    const char* file;
    int line;

    static constexpr CallPlace Here(const char* file = __builtin_FILE(), int line = __builtin_LINE()) {
        return {file, line};
    }
};

[[noreturn]] void ThrowOutOfRange(long long index, std::size_t size, CallPlace place = CallPlace::Here());
[[noreturn]] void ThrowNull(CallPlace place = CallPlace::Here());

// The element of a vector, array, span or text.
template <class List, class Index>
constexpr decltype(auto) At(List&& list, Index index, CallPlace place = CallPlace::Here()) {
    if (index < Index{0} || static_cast<std::size_t>(index) >= std::size(list)) {
        ThrowOutOfRange(static_cast<long long>(index), std::size(list), place);
    }
    return list[static_cast<std::size_t>(index)];
}

template <class Pointer>
constexpr decltype(auto) Deref(Pointer&& pointer, CallPlace place = CallPlace::Here()) {
    if (!pointer) ThrowNull(place);
    return *pointer;
}

}  // namespace library
