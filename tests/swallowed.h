// For tests that provoke an error which the program catches and goes on from.
#pragma once

#include <gmock/gmock.h>

#include "engine/system/swallowed_errors.h"

// An error with these words was swallowed, and none without them.
#define EXPECT_SWALLOWED(words)                  \
    EXPECT_THAT(engine::SwallowedErrors::Take(), \
                testing::AllOf(testing::Not(testing::IsEmpty()), testing::Each(testing::HasSubstr(words))))
