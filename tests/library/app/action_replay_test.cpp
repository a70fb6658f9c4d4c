/*
 * Records mouse input frame by frame, plays it back and checks what happens to the player's saves
 * meanwhile. Preferences choose between recording and playing; Create, Init and Start must follow
 * in that order, after which Push stores a frame and Pop returns one. Everything runs on a test
 * host with files of its own. ActionReplay keeps its state in statics, so each test has to end the
 * replay it began.
 */
#include "library/app/input/action_replay.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/app/forms/form_base.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/types/jrandom.h"
#include "tests/library/io/kept_config.h"

namespace library {
namespace {

// A form that is nothing but a name, which Start uses to decide whether playing may begin. The
// text is not copied and must outlive the form.
class NamedForm : public FormBase {
public:
    explicit NamedForm(const char* name) : FormBase(1), name_(name) {}
    const char* ClassName() const override { return name_; }

private:
    const char* const name_;
};

class Replay : public testing::Test {
protected:
    Replay() { Config::NEXA_EDITOR = true; }
    ~Replay() override {
        // Runs while the host still exists, since members are destroyed after this body. The
        // random generator's switch is static too and would carry over into the next test.
        ActionReplay::Finish();
        JRandom::fix_ = false;
    }

    void Switch(const std::string& preference, const std::string& value) {
        host.host.preferences->Set(preference, value);
    }
    void Begin() {
        ActionReplay::Create();
        ActionReplay::Init();
        ActionReplay::Start(NamedForm("GameForm"));
    }
    // What the mouse does in a frame.
    void Frame(float x, bool down) {
        // The events come first, Update turns them into the state of the frame, and Push records
        // that state.
        host.host.input.OnMouseMove(x, 0);
        host.host.input.OnMouseButton(0, down);
        host.host.input.Update(0.05f);
        ActionReplay::Push(false);
    }
    std::string Read(const std::string& file) {
        const auto bytes = host.files.Read(file);
        // A missing file reads as "none", so its absence can be compared like any content.
        return bytes ? std::string(bytes->begin(), bytes->end()) : "none";
    }
    void Write(const std::string& file, const std::string& text) {
        host.files.Write(file, Bytes(text.begin(), text.end()));
    }

    engine::TestHost host;
    KeptConfig config;
    const std::string folder = [] {
        const std::string path = *Storage::GetFolder(Storage::MEDIA_RECORDSTORE);
        // The host's file store takes paths without the "/memory/" that Storage puts in front.
        return path.substr(std::string("/memory/").size());
    }();
};

TEST_F(Replay, PlaysWhatWasRecordedWithTheSavesOfThen) {
    Write(folder + "/1", "old town");
    Switch("DEVCMD_REPLAY_RECORD", "on");
    Begin();
    EXPECT_EQ(ActionReplay::Mode(), ActionReplay::Modes::Record);
    Frame(10, false);
    Frame(20, true);
    ActionReplay::Finish();
    // Recording writes default.bin; the copy's name is what the play preference selects.
    host.files.Write("Assets/Resources/Replay/walk.bin", *host.files.Read("Assets/Resources/Replay/default.bin"));

    Write(folder + "/1", "new town");
    Write(folder + "/2", "second town");
    Switch("DEVCMD_REPLAY_PLAY", "walk");
    Begin();
    EXPECT_EQ(ActionReplay::Mode(), ActionReplay::Modes::Play);
    // File 1 is back as it was when recording began, and file 2, which did not exist then, is out
    // of the way.
    EXPECT_EQ(Read(folder + "/1"), "old town");
    EXPECT_EQ(Read(folder + "/2"), "none");
    EXPECT_FALSE(ActionReplay::Pop()->button_[0]);
    const auto record = ActionReplay::Pop();
    // The button went down in this second frame, so it is both held and newly pressed.
    EXPECT_TRUE(record->button_[0] && record->buttonDown_[0]);
    EXPECT_EQ(record->position_[0], 20);
    EXPECT_TRUE(ActionReplay::IsOver());

    // The program is killed: the next run finds the player's saves.
    Switch("DEVCMD_REPLAY_PLAY", "");
    // No Finish came before, so Create itself must bring the player's saves back, and it leaves
    // their folder empty.
    ActionReplay::Create();
    EXPECT_EQ(ActionReplay::Mode(), ActionReplay::Modes::None);
    EXPECT_EQ(Read(folder + "/1"), "new town");
    EXPECT_EQ(Read(folder + "/2"), "second town");
    EXPECT_EQ(host.files.List(folder + "_player").size(), 0u);
}

// Files from before the saves were kept with them.
TEST_F(Replay, PlaysOldRecordingsFromTheFirstFormBehindTheTitle) {
    // The old layout: a count, then five floats and three booleans for each frame, with no saves.
    // Only frame 5 has its booleans set, so a shifted or skipped frame would show.
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, 12);
    for (int i = 0; i < 12; ++i) {
        for (const int number : {0, 0, i, 0, 0}) StreamUtil::WriteFloat(stream, static_cast<float>(number));
        for (int state = 0; state < 3; ++state) StreamUtil::WriteBoolean(stream, i == 5);
    }
    host.files.Write("Assets/Resources/Replay/old.bin", stream.ToByteArray());
    Switch("DEVCMD_REPLAY_PLAY", "old");
    ActionReplay::Create();
    ActionReplay::Init();
    ActionReplay::Start(NamedForm("TitleForm"));
    // Behind the title nothing is handed out or used up, so all 12 frames are still there for
    // GameForm.
    EXPECT_FALSE(ActionReplay::Pop());
    EXPECT_FALSE(ActionReplay::IsOver());
    ActionReplay::Start(NamedForm("GameForm"));
    for (int i = 0; i < 12; ++i) EXPECT_EQ(ActionReplay::Pop()->button_[0], i == 5);
    EXPECT_TRUE(ActionReplay::IsOver());
}

}  // namespace
}  // namespace library
