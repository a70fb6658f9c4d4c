/*
 * Checks that bounds and null checks throw errors naming the caller's source file, and for an
 * index also its line.
 */
#include "library/types/errors.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>

namespace library {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(Errors, NameThePlaceThatAskedForTooMuch) {
    const std::array list = {1, 2, 3};
    const int* const nothing = nullptr;
    // The message holds the line of the At call, so that call must stay directly below.
    const std::string next_line = "index 3 of 3 in tests/library/types/errors_test.cpp:" + std::to_string(__LINE__ + 1);
    EXPECT_THAT([&] { At(list, 3); }, ThrowsMessage<RangeError>(next_line));
    EXPECT_THAT([&] { Deref(nothing); }, ThrowsMessage<NullError>(HasSubstr("errors_test.cpp")));
    EXPECT_EQ(At(list, 2), 3);
}

}  // namespace
}  // namespace library
