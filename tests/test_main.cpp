// The main() of every test program. A test fails when an error was swallowed while it ran; one that provokes such an
// error says so with EXPECT_SWALLOWED (tests/swallowed.h).

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/system/swallowed_errors.h"

namespace {

class SwallowedErrorsFail : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        for (const std::string& error : engine::SwallowedErrors::Take()) ADD_FAILURE() << "Swallowed: " << error;
    }
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(new SwallowedErrorsFail);
    return RUN_ALL_TESTS();
}
