/*
 * Opens the keyboard form and types into it from a second thread, once accepting and once
 * cancelling, then checks which text the form keeps and that the menu can be reached again.
 */
#include "game/online/keyboard_form.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "tests/tea_house/tea_house_program.h"

namespace tea_house {
namespace {

using game::KeyboardForm;

TEST(KeyboardForm, ClosesWithWhatThePlayerTyped) {
    TeaHouse house;
    house.Start();
    ASSERT_TRUE(house.RunToMenu());
    for (const bool accepted : {true, false}) {
        const auto form = KeyboardForm::MakeKeyboardForm(3, "都の名前", "ほがらか京", 14);
        framework::FormManager::GetInstance().Push(form);
        // The form waits within one frame, so somebody else must type.
        std::jthread player([&](std::stop_token stop) {
            while (!stop.stop_requested()) {
                // Posted, so that the dialogs are touched on the main thread alone.
                engine::MainThread::Post([&] {
                    if (house.host.dialogs.IsTextEntryOpen()) house.host.dialogs.entry_result = {accepted, "みやこ"};
                });
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
            }
        });
        ASSERT_TRUE(house.RunUntil([&] { return !form->resultText.empty(); }));
        // Assigning an empty jthread stops and joins the old one. Posts still queued refer to
        // accepted, so they are run before it goes out of scope.
        player = {};
        engine::MainThread::RunPending();
        EXPECT_EQ(form->isChange, accepted);
        EXPECT_EQ(form->resultText, accepted ? "みやこ\b" : "ほがらか京");
        house.Frames(2);
        EXPECT_TRUE(house.RunToMenu());
    }
}

}  // namespace
}  // namespace tea_house
