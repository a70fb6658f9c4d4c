/*
 * Notes the mouse of each frame or gives noted frames back, and swaps the save folder for the
 * recorded saves meanwhile. Create brings back saves that an earlier run left aside and chooses
 * the mode, Init loads the file, and Start puts the mode in force with the first form. From then
 * on Push fills records_ and Pop empties replay_. Finish writes a recording and returns the
 * player's saves. All state is static, so there is one recording at a time and the calls have to
 * come in this order.
 */
#include "library/app/input/action_replay.h"

#include <string_view>
#include <utility>

#include "engine/host.h"
#include "library/app/forms/form_base.h"
#include "library/app/input/vm_input.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/stream_util.h"
#include "library/native/data_path.h"
#include "library/types/errors.h"
#include "library/types/jrandom.h"

namespace library {

namespace {

constexpr const char* REPLAY_FOLDER = "Assets/Resources/Replay/";
constexpr std::string_view PREF_RECORD = "DEVCMD_REPLAY_RECORD", PREF_PLAY = "DEVCMD_REPLAY_PLAY",
                           PREF_CAPTURE = "DEVCMD_REPLAY_CAPTURE";
// Has to stay below FIRST_OLD_COUNT, or Load would take a new file for an old one and its version
// for a count.
constexpr int32_t VERSION = 1;           // pictures of the screen are noted
constexpr int32_t FIRST_OLD_COUNT = 11;  // a file that begins with this or more is an old one

engine::Files& Files() { return *engine::GetHost().files; }

bool IsOn(std::string_view preference) { return engine::GetHost().preferences->GetString(preference) == "on"; }

std::string GetReplayFile() {
    const std::string name = engine::GetHost().preferences->GetString(PREF_PLAY);
    return name.empty() ? "" : REPLAY_FOLDER + name + ".bin";
}

std::string GetSaveFolder() {
    return NameInDataFolder(Storage::GetFolder(Storage::MEDIA_RECORDSTORE).value_or("")).value_or("rs");
}

// The player's saves lie here while others are in their place, and the mark says that all of them do.
std::string GetPlayerFolder() { return GetSaveFolder() + "_player"; }
// The mark lies beside the folder, not in it, so CopyFolder does not carry it back among the
// saves.
std::string GetPlayerMark() { return GetSaveFolder() + "_player.complete"; }

// Files already in the target stay there, so the callers delete it first; a file that cannot be
// read is left out.
void CopyFolder(const std::string& from, const std::string& to) {
    for (const std::string& file : Files().List(from)) {
        if (const auto data = Files().Read(from + "/" + file)) Files().Write(to + "/" + file, *data);
    }
}

}  // namespace

// --- Life ---------------------------------------------------------------------------------------------------

void ActionReplay::Create() {
    mode_ = chosenMode_ = Modes::None;
    Storage::SuppressWrites(false);
    // Outside the editor both modes stay None, so Init and Finish return at once and Start puts
    // nothing in force.
    if (!Config::NEXA_EDITOR) return;
    Restore();  // a run that ended early has left them
    // Recording wins when both are asked for, and a name without a file leaves the mode at None.
    chosenMode_ = IsOn(PREF_RECORD) ? Modes::Record : CheckReplayFile() ? Modes::Play : Modes::None;
}

bool ActionReplay::CheckReplayFile() {
    const std::string file = GetReplayFile();
    return !file.empty() && Files().Exists(file);
}

void ActionReplay::Init() {
    if (chosenMode_ == Modes::None) return;
    Config::SHOW_DEBUG = Config::SHOW_FPS = Config::SHOW_MEM = Config::DEBUG = false;
    if (CheckReplayFile()) Load(Files().Read(GetReplayFile()).value_or(Bytes()));
    // When recording, a loaded file of the new kind only lends its saves, which Load has put in
    // place by now. An old one keeps its frames, because Push copies them into the new recording.
    if (chosenMode_ == Modes::Record && !oldVersion_) replay_.clear();
    if (oldVersion_) oldReplay_ = std::exchange(replay_, {});
    captureEnable_ = IsOn(PREF_CAPTURE);
    Storage::SuppressWrites(true);
    JRandom::fix_ = true;
}

void ActionReplay::Start(const FormBase& form) {
    const std::string_view name = form.ClassName();
    const bool is_before_game =
        name.find("Boot") != std::string_view::npos || name.find("Title") != std::string_view::npos;
    if (oldReplay_ && !is_before_game) {
        replay_ = std::move(*oldReplay_);
        // An optional that was moved from still counts as filled. Without the reset the next form
        // would overwrite the frames left in replay_, and IsOver would stay false for an old
        // recording.
        oldReplay_.reset();
    }
    mode_ = chosenMode_;
}

void ActionReplay::Finish() {
    if (chosenMode_ == Modes::None) return;
    // A run that ended before its first form has not put Record in force: it writes no file and
    // keeps its switch.
    if (mode_ == Modes::Record) {
        const std::string file = REPLAY_FOLDER + std::string("default.bin");
        // Has to come before Restore, since Save takes the saves from the folder that Restore
        // replaces.
        Files().Write(file, Save());
        Log::Info("リプレイが記録されました。\n" + Files().Folder() + "/" + file);
        engine::GetHost().preferences->Delete(PREF_RECORD);
        engine::GetHost().preferences->Save();
    }
    mode_ = chosenMode_ = Modes::None;
    Storage::SuppressWrites(false);
    Restore();
}

// --- Frames -------------------------------------------------------------------------------------------------

// An old recording that goes on is recorded anew as it is played.
void ActionReplay::Push(bool capture) {
    // The frame is only looked at here and removed by Pop, so Push has to come first in a frame;
    // the other way round the first old frame would be missing from the new recording. Once the
    // old frames are used up, the real input is noted.
    if (oldVersion_ && !replay_.empty()) {
        records_.push_back(replay_.front());
        return;
    }
    const engine::InputState& input = engine::GetHost().input.State();
    Record record;
    record.scrollDelta_ = {0, input.wheel};
    record.position_ = {input.mouse_x, input.mouse_y, 0};
    for (std::size_t i = 0; i < record.button_.size(); ++i) {
        record.button_[i] = input.mouse_held[i];
        record.buttonDown_[i] = input.mouse_pressed[i];
        record.buttonUp_[i] = input.mouse_released[i];
    }
    record.wheel_ = VmInput::GetMouseWheel();
    record.capture_ = capture;
    records_.push_back(record);
}

std::optional<ActionReplay::Record> ActionReplay::Pop() {
    // Empty after the last frame, in a fresh recording, and while an old one still waits in
    // oldReplay_ for its form.
    if (replay_.empty()) return std::nullopt;
    const Record record = replay_.front();
    replay_.pop_front();
    return record;
}

bool ActionReplay::IsOver() {
    // A new recording is over only when it is played. An old one is over in either mode, but not
    // before Start has taken it out of oldReplay_.
    return IsAtWork() && replay_.empty() && (oldVersion_ ? !oldReplay_ : mode_ == Modes::Play);
}

// --- Files --------------------------------------------------------------------------------------------------

Bytes ActionReplay::Save() {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, VERSION);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(records_.size()));
    for (const Record& record : records_) {
        for (const float number : record.scrollDelta_) StreamUtil::WriteFloat(stream, number);
        for (const float number : record.position_) StreamUtil::WriteFloat(stream, number);
        StreamUtil::WriteFloat(stream, record.wheel_);
        StreamUtil::WriteBoolean(stream, record.capture_);
        // All of button 0 comes before button 1, each as held, down, up; LoadRecords reads in the
        // same order.
        for (std::size_t i = 0; i < record.button_.size(); ++i) {
            for (const auto* state : {&record.button_, &record.buttonDown_, &record.buttonUp_}) {
                StreamUtil::WriteBoolean(stream, (*state)[i]);
            }
        }
    }
    const std::string folder = GetSaveFolder();
    const std::vector<std::string> files = Files().List(folder);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(files.size()));
    for (const std::string& file : files) {
        StreamUtil::WriteString(stream, file);
        StreamUtil::Write(stream, Files().Read(folder + "/" + file), true);
    }
    return stream.ToByteArray();
}

void ActionReplay::Load(const Bytes& data) {
    ByteArrayInputStream stream{std::span(data)};
    replay_.clear();
    const int32_t begin = StreamUtil::ReadInt(stream);
    // The first number is a version or, in an old file, the count itself: 600 means an old file of
    // 600 frames, while 1 means version 1 with the count as the next number.
    oldVersion_ = begin >= FIRST_OLD_COUNT;
    LoadRecords(stream, oldVersion_ ? begin : StreamUtil::ReadInt(stream), begin);
    if (!oldVersion_) LoadSaves(stream);
}

// An old one knows one button and no wheel.
void ActionReplay::LoadRecords(InputStream& stream, int32_t count, int32_t version) {
    for (int32_t i = 0; i < count; ++i) {
        Record record;
        for (float& number : record.scrollDelta_) number = StreamUtil::ReadFloat(stream);
        for (float& number : record.position_) number = StreamUtil::ReadFloat(stream);
        if (!oldVersion_) record.wheel_ = StreamUtil::ReadFloat(stream);
        // For an old file version holds the count of frames, so oldVersion_ has to be asked as
        // well.
        if (!oldVersion_ && version >= 1) record.capture_ = StreamUtil::ReadBoolean(stream);
        for (std::size_t button = 0; button < (oldVersion_ ? 1 : record.button_.size()); ++button) {
            for (auto* state : {&record.button_, &record.buttonDown_, &record.buttonUp_}) {
                (*state)[button] = StreamUtil::ReadBoolean(stream);
            }
        }
        replay_.push_back(record);
    }
}

// The player's saves are complete in one of the two folders at any moment. All is read before any is replaced.
void ActionReplay::LoadSaves(InputStream& stream) {
    std::vector<std::pair<std::string, Bytes>> saves;
    for (int32_t left = StreamUtil::ReadInt(stream); left > 0; --left) {
        std::string name = engine::CheckedName(StreamUtil::ReadString(stream).value_or(""));
        saves.emplace_back(std::move(name), StreamUtil::Read(stream, true).value_or(Bytes()));
    }
    // With the mark there, the save folder may hold recorded saves already, and copying again
    // would replace the player's with them. Without it, what lies in the player's folder may be
    // half a copy and is thrown away. The mark is written last, so it stands only for a finished
    // copy.
    if (!Files().Exists(GetPlayerMark())) {
        Files().Delete(GetPlayerFolder());
        CopyFolder(GetSaveFolder(), GetPlayerFolder());
        Files().Write(GetPlayerMark(), {});
    }
    Files().Delete(GetSaveFolder());
    for (const auto& [name, bytes] : saves) Files().Write(GetSaveFolder() + "/" + name, bytes);
}

void ActionReplay::Restore() {
    if (!Files().Exists(GetPlayerMark())) return;
    Files().Delete(GetSaveFolder());
    CopyFolder(GetPlayerFolder(), GetSaveFolder());
    // The mark goes after the copy, so a run that breaks off before this repeats it. It goes
    // before the folder, because a mark without its folder would make the next Restore empty the
    // saves.
    Files().Delete(GetPlayerMark());
    Files().Delete(GetPlayerFolder());
}

}  // namespace library
